#pragma once

#include <cstdint>
#include <memory>
#include <typeindex>
#include <typeinfo>

#include "framework/foundation/date_time.h"

class IDobArchive;

// A data object: a record of persistent state (a student's game, a class's options) that stores and
// loads itself through an archive.
//
// It knows whether it was changed, and its values may carry change stamps, so that two copies that
// were edited at different times can be merged value by value: SDateTime::Zero means never changed,
// and of two changes the later one has the higher stamp.
//
// Derive with SDobClass (below), which supplies what depends on the class alone.
class SDob {
 public:
  virtual ~SDob() = default;

  // Sets every value to its default.
  virtual void Reset() {}

  // Loads, stores or removes the object's values, as the archive is made for. A value that a store
  // lacks keeps its default, and a loaded object is clean.
  void Transfer(IDobArchive& archive);

  // Clearing also forgets every change stamp, and clears the objects inside this one.
  virtual void SetDirty(bool dirty) { dirty_ = dirty; }
  virtual bool IsDirty() const { return dirty_; }

  // The latest change of any value in here; SDateTime::Max when something isn't stored yet.
  virtual SDateTime GetChangeStamp() const;

  // MarkDifferences marks the values that differ from those of another object of this class;
  // HasDifferences tells whether any is marked.
  virtual void MarkDifferences(const SDob&) {}
  virtual bool HasDifferences() const { return false; }

  // Whether the other object is of exactly the same class and has equal values. Stamps and dirty
  // flags don't count.
  bool IsEqual(const SDob& other) const;
  bool operator==(const SDob& other) const { return IsEqual(other); }

  // Takes over the values of an object of this class or one derived from it. Of any other object
  // they take what both classes have in common, if only the dirty flag.
  virtual void CopyFrom(const SDob& other) { dirty_ = other.dirty_; }

  // Takes over values as CopyFrom does, but keeps each value with a stamp that changed later than
  // the other's.
  virtual void Merge(const SDob& other) { dirty_ = dirty_ || other.dirty_; }

  // Forgets the stamps of changes that were stored; unsaved ones stay marked.
  virtual void ClearStamps() {}

  // One value for all objects of a class.
  std::type_index ClassId() const { return typeid(*this); }

  // Whether `other` is of this object's class or of one that this class derives from.
  virtual bool IsKindOf(const SDob& other) const { return other.ClassId() == typeid(SDob); }

  // A new object of the same class with default values.
  virtual std::unique_ptr<SDob> Clone() const { return std::make_unique<SDob>(); }

  // The version of the stored form. Files of another version are refused.
  virtual uint32_t GetVersion() const { return 0; }

 protected:
  // Passes every value to the archive, each under its key. The order is the layout of binary files:
  // changing it needs a new version. A derived class passes its parent's values first.
  virtual void TransferValues(IDobArchive&) {}

  // `other` is of this class.
  virtual bool HasEqualValues(const SDob&) const { return true; }

 private:
  bool dirty_ = false;
};

// The base of a data object class: `class SGameDob : public SDobClass<SGameDob, SOrbGameDob>`.
template <class Self, class Parent = SDob>
class SDobClass : public Parent {
 public:
  using Parent::Parent;

  bool IsKindOf(const SDob& other) const override {
    return other.ClassId() == typeid(Self) || Parent::IsKindOf(other);
  }
  std::unique_ptr<SDob> Clone() const override { return std::make_unique<Self>(); }
};
