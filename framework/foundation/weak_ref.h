// A reference that knows when its object is gone, for whatever may outlive what it points to: a
// playing sound, a queued message, the view that has the keyboard.
//
// An address can't tell: the next object of the same size is usually made in the very same place.
//
//   class SSound : public SWeakTarget { ... };
//
//   SWeakRef<SSound> last = &sound;
//   ...
//   if (last) last->Play();
//
// It owns nothing, and is used like the pointer that it stands for. For one thread only.
#pragma once

#include <concepts>
#include <cstddef>
#include <memory>

// The base of everything that can be referred to. It is gone once its destructors have all run.
// Interfaces that meet in one object derive from it virtually.
class SWeakTarget {
 protected:
  SWeakTarget() = default;
  ~SWeakTarget() = default;
  // References stay with the object: a copy is another one.
  SWeakTarget(const SWeakTarget&) {}
  SWeakTarget& operator=(const SWeakTarget&) { return *this; }

 private:
  template <class T>
  friend class SWeakRef;

  std::weak_ptr<const void> WatchLife() const {
    if (!life_) life_ = std::make_shared<char>();
    return life_;
  }

  mutable std::shared_ptr<const void> life_;  // made for the first reference
};

// `T` may be void, for an object that is only handed on.
template <class T>
class SWeakRef {
 public:
  SWeakRef() = default;
  SWeakRef(std::nullptr_t) {}

  // The object is alive, or null.
  template <class Object>
  requires std::convertible_to<Object*, T*> SWeakRef(Object* object) : object_(object) {
    if (object) life_ = static_cast<const SWeakTarget*>(object)->WatchLife();
  }

  template <class Object>
  requires std::convertible_to<Object*, T*> SWeakRef(const SWeakRef<Object>& other)
      : object_(other.Get()), life_(other.life_) {}

  // Null once the object is gone.
  T* Get() const { return life_.expired() ? nullptr : object_; }
  operator T*() const { return Get(); }
  T* operator->() const { return Get(); }

 private:
  template <class Other>
  friend class SWeakRef;

  T* object_ = nullptr;
  std::weak_ptr<const void> life_;
};
