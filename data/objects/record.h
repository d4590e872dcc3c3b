#pragma once

#include <type_traits>

#include "framework/foundation/arrays.h"
#include "framework/foundation/dob.h"

// One setting among options that several people edit: when two copies are merged, the value that
// was changed later wins.
//
// Later is what has the higher stamp, and a change gets the stamp after the one that it replaces.
// No clock takes part, for it may be wrong, or that of another computer.
template <class T>
struct SOption {
  T value{};
  SDateTime stamp;       // of the last change that was stored
  bool changed = false;  // since then
  bool differs = false;  // from another set, as SDob::MarkDifferences found; never stored

  SDateTime GetStamp() const { return changed ? stamp.GetNext() : stamp; }
  operator const T&() const { return value; }
};

// What all data objects below have in common. Their values are public to be read; change them by
// Set, so that the object knows.
class SChangeableDob : public SDob {
 public:
  // Marks the object as changed if the value differs.
  template <class T>
  void Set(T& member, const std::type_identity_t<T>& value) {
    if (member == value) return;
    member = value;
    SetDirty(true);
  }

  // Confirming a value that differed among several edited sets counts as a change, too: so it
  // reaches every one of them.
  template <class T>
  void Set(SOption<T>& option, const std::type_identity_t<T>& value) {
    if (option.value == value && !option.differs) return;
    option.value = value;
    MarkChanged(option);
  }

  template <class T>
  void MarkChanged(SOption<T>& option, bool changed = true) {
    option.changed = changed;
    if (!changed) return;
    option.differs = false;
    SetDirty(true);
  }

  // Every option that differs counts as changed from now on.
  virtual void ConfirmDifferences() {}
};

// A data object whose members are listed in a table: everything that SDob asks for is done member
// by member, in the order of the table. record_fields.h tells how to write one. The table stays in
// the source file, so the header says `extern template` behind the class.
template <class Self, class Parent = SChangeableDob>
class SRecord : public SDobClass<Self, Parent> {
 public:
  void Reset() override;  // leaves the object dirty
  void SetDirty(bool dirty) override;
  bool IsDirty() const override;
  SDateTime GetChangeStamp() const override;
  void MarkDifferences(const SDob& other) override;
  bool HasDifferences() const override;
  void ConfirmDifferences() override;
  void CopyFrom(const SDob& other) override;
  void Merge(const SDob& other) override;
  void ClearStamps() override;

 protected:
  void Start();  // for constructors: a new object has its default values and is clean
  void TransferValues(IDobArchive& archive) override;
  bool HasEqualValues(const SDob& other) const override;

 private:
  Self& GetSelf() { return static_cast<Self&>(*this); }
  const Self& GetSelf() const { return static_cast<const Self&>(*this); }
  template <class Visit, class... Objects>
  static void VisitMembers(Visit visit, Objects&... objects);
};
