#include "data/objects/mission_dob.h"

#include <algorithm>
#include <iterator>

#include "data/objects/record_fields.h"

static auto FieldsOf(const STOMissionDob*) {
  using Dob = STOMissionDob;
  return std::tuple{
      SField("Notebook", &Dob::notebook, kActivityOptional),
      SField("Rodururu", &Dob::rodururu, kActivityOptional),
      SField("ZidoviduziDadeva", &Dob::zidoviduziDadeva, kActivityOptional),
      SField("DareZovez", &Dob::dareZovez, kActivityOptional),
      SField("RadeduvezOrididu", &Dob::radeduvezOrididu, kActivityOptional),
      SField("ZivAdavevi", &Dob::zivAdavevi, kActivityOptional),
  };
}
template class SRecord<STOMissionDob>;

STOMissionDob::Switch STOMissionDob::FindSwitch(int activity) {
  static constexpr Switch kSwitches[] = {
      &STOMissionDob::radeduvezOrididu,
      &STOMissionDob::zivAdavevi,
      nullptr,  // kLesson
      nullptr,  // kMissionCompleted
      &STOMissionDob::notebook,
      &STOMissionDob::rodururu,
      &STOMissionDob::dareZovez,
      &STOMissionDob::zidoviduziDadeva,
  };
  static_assert(IsFilledForAllActivities(kSwitches));
  return activity >= 0 && activity < std::ssize(kSwitches) ? kSwitches[activity] : nullptr;
}

const STOMissionDob* SMissionTable::Find(int mission) const {
  return mission >= 1 && mission <= GetCount() ? &missions_[mission - 1] : nullptr;
}

STOMissionDob* SMissionTable::FindOrAdd(int mission) {
  if (mission < 1 || mission > INT16_MAX) return nullptr;
  if (mission > GetCount()) missions_.resize(mission);
  return &missions_[mission - 1];
}

void SMissionTable::Reset() { missions_.assign(kMissionCount, STOMissionDob()); }

void SMissionTable::SetDirty(bool dirty) {
  SDob::SetDirty(dirty);
  if (dirty) return;
  for (STOMissionDob& mission : missions_) mission.SetDirty(false);
}

bool SMissionTable::IsDirty() const {
  return SDob::IsDirty() || std::any_of(missions_.begin(), missions_.end(),
                                        [](const auto& mission) { return mission.IsDirty(); });
}

SDateTime SMissionTable::GetChangeStamp() const {
  SDateTime latest = SDob::GetChangeStamp();
  for (const STOMissionDob& mission : missions_) {
    latest = std::max(latest, mission.GetChangeStamp());
  }
  return latest;
}

void SMissionTable::MarkDifferences(const SDob& other) {
  const auto* const theirs = dynamic_cast<const SMissionTable*>(&other);
  for (int i = 0; theirs && i < std::min(GetCount(), theirs->GetCount()); ++i) {
    missions_[i].MarkDifferences(theirs->missions_[i]);
  }
}

bool SMissionTable::HasDifferences() const {
  return std::any_of(missions_.begin(), missions_.end(),
                     [](const auto& mission) { return mission.HasDifferences(); });
}

void SMissionTable::ConfirmDifferences() {
  for (STOMissionDob& mission : missions_) mission.ConfirmDifferences();
}

void SMissionTable::CopyFrom(const SDob& other) {
  SDob::CopyFrom(other);
  const auto* const theirs = dynamic_cast<const SMissionTable*>(&other);
  if (theirs) missions_ = theirs->missions_;
}

void SMissionTable::Merge(const SDob& other) {
  SDob::Merge(other);
  const auto* const theirs = dynamic_cast<const SMissionTable*>(&other);
  for (int i = 0; theirs && i < theirs->GetCount(); ++i) {
    if (i < GetCount()) {
      missions_[i].Merge(theirs->missions_[i]);
    } else {
      missions_.push_back(theirs->missions_[i]);
    }
  }
}

void SMissionTable::ClearStamps() {
  for (STOMissionDob& mission : missions_) mission.ClearStamps();
}

void SMissionTable::TransferValues(IDobArchive& archive) {
  auto count = static_cast<uint16_t>(missions_.size());
  archive.Transfer("Count", count);
  missions_.resize(count);
  for (uint16_t i = 0; i < count && !archive.HasError(); ++i) {
    archive.BeginList(i);
    missions_[i].Transfer(archive);
    archive.EndList();
  }
}

bool SMissionTable::HasEqualValues(const SDob& other) const {
  return missions_ == static_cast<const SMissionTable&>(other).missions_;
}
