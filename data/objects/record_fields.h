#pragma once

// The inside of SRecord, for the sources of data objects alone. Each of them lists its members and
// then instantiates its record:
//
//   static auto FieldsOf(const SLessonDob*) {
//     return std::tuple{SField("CurrentExString", &SLessonDob::currentExString, -1), ...,};
//   }
//   template class SRecord<SLessonDob>;
//
// A row holds the key, the member and its default. Without a key (nullptr) the member isn't stored.
// The order is that of the stored form: changing it makes old files unreadable.

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <tuple>

#include "data/objects/record.h"
#include "framework/foundation/dob_archive.h"

// As a default: the member keeps its value when the object is reset.
struct SKept {};

// As the default of an array.
template <class T>
struct SRepeated {
  int count;
  T value;
};

// As the default of a number that has a range. A file with another value is read as if that were
// the default.
struct SWithin {
  int value, least, most;
};

template <class Key, class Owner, class T, class Default = SKept>
struct SField {
  SField(Key k, T Owner::*m, Default d = {}) : key(k), member(m), fallback(d) {}

  Key key;
  T Owner::*member;
  Default fallback;
};

// A member is another data object, an option, an array, or a plain value.
template <class T>
concept SObjectField = std::derived_from<T, SDob>;
template <class T>
concept SOptionField = requires(T field) {
  field.differs;
};
template <class T>
concept SArrayField = requires(T field) {
  field.GetFill();
};

template <class T, class Default>
void ResetField(T& field, const Default& fallback) {
  if constexpr (SObjectField<T>) {
    field.Reset();
  } else if constexpr (SOptionField<T>) {
    field = T();
    ResetField(field.value, fallback);
  } else if constexpr (SArrayField<T>) {
    field = T(fallback.value);
    field.SetSize(fallback.count);
  } else if constexpr (std::is_same_v<Default, SWithin>) {
    field = static_cast<T>(fallback.value);
  } else if constexpr (!std::is_same_v<Default, SKept>) {
    field = static_cast<T>(fallback);
  }
}

template <class T>
void TransferField(IDobArchive& archive, const char* key, T& field) {
  if constexpr (SObjectField<T>) {
    archive.BeginGroup(key);
    field.Transfer(archive);
    archive.EndGroup();
  } else if constexpr (SOptionField<T>) {
    TransferField(archive, key, field.value);
    SDateTime stamp = field.GetStamp();
    archive.TransferStamp(key, stamp);
    if (archive.IsLoading()) field.stamp = stamp;
  } else if constexpr (SArrayField<T>) {
    archive.BeginList(key);
    auto count = static_cast<uint16_t>(field.GetCount());
    archive.Transfer("Count", count);
    field.SetSize(count);
    for (int i = 0; i < field.GetCount() && !archive.HasError(); ++i) {
      archive.BeginList(static_cast<uint16_t>(i));
      TransferField(archive, nullptr, field[i]);
      archive.EndList();
    }
    archive.EndList();
  } else if constexpr (std::is_same_v<T, uint8_t>) {
    bool flag = field != 0;  // arrays keep truth values in bytes
    archive.Transfer(key, flag);
    field = flag;
  } else {
    archive.Transfer(key, field);
  }
}

template <class T, class Default>
void CheckField(T& field, const Default& fallback) {
  if constexpr (std::is_same_v<Default, SWithin>) {
    if (field.value < fallback.least || field.value > fallback.most) {
      field.value = static_cast<decltype(field.value)>(fallback.value);
    }
  }
}

template <class T>
bool IsEqualField(const T& a, const T& b) {
  if constexpr (SOptionField<T>) {
    return a.value == b.value;
  } else {
    return a == b;
  }
}

template <class T>
void CopyField(T& to, const T& from) {
  if constexpr (SObjectField<T>) {
    to.CopyFrom(from);
  } else {
    to = from;
  }
}

template <class T>
void MergeField(T& to, const T& from) {
  if constexpr (SObjectField<T>) {
    to.Merge(from);
  } else if constexpr (SOptionField<T>) {
    if (to.changed && !from.changed) {
      // An unsaved change stays, and will come after the other one. A stamp between them is left
      // free for whoever has read that one before and is about to change it as well.
      to.stamp = std::max(to.stamp, from.stamp.GetNext());
    } else if (to.GetStamp() <= from.GetStamp()) {
      to.value = from.value;
      to.stamp = from.stamp;
      to.changed = from.changed;
    }
  } else {
    to = from;
  }
}

// ---------------------------------------------------------------------------------------------

// Calls `visit` for each member, with the member of every object given.
template <class Self, class Parent>
template <class Visit, class... Objects>
void SRecord<Self, Parent>::VisitMembers(Visit visit, Objects&... objects) {
  const auto visitOne = [&](const auto& field) { visit((objects.*field.member)...); };
  std::apply([&](const auto&... field) { (visitOne(field), ...); },
             FieldsOf(static_cast<const Self*>(nullptr)));
}

// The calls name their class. Left virtual, g++ 12 lets the constructor of a base reach the Reset
// of the derived class, whose members aren't there yet.
template <class Self, class Parent>
void SRecord<Self, Parent>::Start() {
  GetSelf().Self::Reset();
  GetSelf().Self::SetDirty(false);
}

template <class Self, class Parent>
void SRecord<Self, Parent>::Reset() {
  Parent::Reset();
  const auto reset = [&](const auto& field) {
    ResetField(GetSelf().*field.member, field.fallback);
  };
  std::apply([&](const auto&... field) { (reset(field), ...); },
             FieldsOf(static_cast<const Self*>(nullptr)));
  this->SetDirty(true);
}

template <class Self, class Parent>
void SRecord<Self, Parent>::TransferValues(IDobArchive& archive) {
  Parent::TransferValues(archive);
  const auto transfer = [&](const auto& field) {
    if constexpr (!std::is_null_pointer_v<decltype(field.key)>) {
      TransferField(archive, field.key, GetSelf().*field.member);
      if (archive.IsLoading()) CheckField(GetSelf().*field.member, field.fallback);
    }
  };
  std::apply([&](const auto&... field) { (transfer(field), ...); },
             FieldsOf(static_cast<const Self*>(nullptr)));
}

template <class Self, class Parent>
void SRecord<Self, Parent>::SetDirty(bool dirty) {
  Parent::SetDirty(dirty);
  if (dirty) return;
  const auto clean = []<class T>(T& member) {
    if constexpr (SObjectField<T>) member.SetDirty(false);
    if constexpr (SOptionField<T>) {
      member.stamp = SDateTime::Zero;
      member.changed = false;
    }
  };
  VisitMembers(clean, GetSelf());
}

template <class Self, class Parent>
bool SRecord<Self, Parent>::IsDirty() const {
  bool dirty = Parent::IsDirty();
  const auto ask = [&]<class T>(const T& member) {
    if constexpr (SObjectField<T>) dirty = dirty || member.IsDirty();
  };
  VisitMembers(ask, GetSelf());
  return dirty;
}

template <class Self, class Parent>
SDateTime SRecord<Self, Parent>::GetChangeStamp() const {
  SDateTime latest = Parent::GetChangeStamp();
  const auto ask = [&]<class T>(const T& member) {
    if constexpr (SObjectField<T>) latest = std::max(latest, member.GetChangeStamp());
    if constexpr (SOptionField<T>) latest = std::max(latest, member.GetStamp());
  };
  VisitMembers(ask, GetSelf());
  return latest;
}

template <class Self, class Parent>
void SRecord<Self, Parent>::ClearStamps() {
  Parent::ClearStamps();
  const auto clear = []<class T>(T& member) {
    if constexpr (SObjectField<T>) member.ClearStamps();
    if constexpr (SOptionField<T>) {
      if (!member.changed) member.stamp = SDateTime::Zero;
    }
  };
  VisitMembers(clear, GetSelf());
}

template <class Self, class Parent>
bool SRecord<Self, Parent>::HasDifferences() const {
  bool differs = Parent::HasDifferences();
  const auto ask = [&]<class T>(const T& member) {
    if constexpr (SObjectField<T>) differs = differs || member.HasDifferences();
    if constexpr (SOptionField<T>) differs = differs || member.differs;
  };
  VisitMembers(ask, GetSelf());
  return differs;
}

template <class Self, class Parent>
void SRecord<Self, Parent>::MarkDifferences(const SDob& other) {
  Parent::MarkDifferences(other);
  const auto mark = []<class T>(T& member, const T& theirs) {
    if constexpr (SObjectField<T>) member.MarkDifferences(theirs);
    if constexpr (SOptionField<T>) member.differs = member.differs || member.value != theirs.value;
  };
  if (const auto* theirs = dynamic_cast<const Self*>(&other))
    VisitMembers(mark, GetSelf(), *theirs);
}

template <class Self, class Parent>
void SRecord<Self, Parent>::ConfirmDifferences() {
  Parent::ConfirmDifferences();
  const auto confirm = [this]<class T>(T& member) {
    if constexpr (SObjectField<T>) member.ConfirmDifferences();
    if constexpr (SOptionField<T>) {
      if (member.differs) this->MarkChanged(member);
    }
  };
  VisitMembers(confirm, GetSelf());
}

template <class Self, class Parent>
void SRecord<Self, Parent>::CopyFrom(const SDob& other) {
  Parent::CopyFrom(other);
  const auto copy = []<class T>(T& member, const T& theirs) { CopyField(member, theirs); };
  if (const auto* theirs = dynamic_cast<const Self*>(&other))
    VisitMembers(copy, GetSelf(), *theirs);
}

template <class Self, class Parent>
void SRecord<Self, Parent>::Merge(const SDob& other) {
  Parent::Merge(other);
  const auto merge = []<class T>(T& member, const T& theirs) { MergeField(member, theirs); };
  if (const auto* theirs = dynamic_cast<const Self*>(&other))
    VisitMembers(merge, GetSelf(), *theirs);
}

template <class Self, class Parent>
bool SRecord<Self, Parent>::HasEqualValues(const SDob& other) const {
  bool equal = Parent::HasEqualValues(other);
  const auto compare = [&]<class T>(const T& member, const T& theirs) {
    equal = equal && IsEqualField(member, theirs);
  };
  VisitMembers(compare, GetSelf(), static_cast<const Self&>(other));
  return equal;
}
