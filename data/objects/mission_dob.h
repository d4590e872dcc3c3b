#pragma once

#include <vector>

#include "data/objects/activities.h"
#include "data/objects/record.h"

enum SMissionSwitch : int16_t { kActivityOff = 0, kActivityRequired = 1, kActivityOptional = 2 };

// Whether each activity is off, required or optional in one mission.
class STOMissionDob : public SRecord<STOMissionDob> {
 public:
  STOMissionDob() { Start(); }

  SOption<int16_t> notebook;
  SOption<int16_t> rodururu;
  SOption<int16_t> zidoviduziDadeva;
  SOption<int16_t> dareZovez;
  SOption<int16_t> radeduvezOrididu;
  SOption<int16_t> zivAdavevi;

  // The switch of an SActivity; null for those that have none.
  using Switch = SOption<int16_t> STOMissionDob::*;
  static Switch FindSwitch(int activity);
};
extern template class SRecord<STOMissionDob>;

// The missions of a set of options, from mission 1 on. A file may hold fewer or more than there
// are.
class SMissionTable : public SDobClass<SMissionTable, SChangeableDob> {
 public:
  int GetCount() const { return static_cast<int>(missions_.size()); }

  // Null when the table ends before that mission.
  const STOMissionDob* Find(int mission) const;
  // Makes the table as long as needed; null only for a mission that can't be.
  STOMissionDob* FindOrAdd(int mission);

  void Reset() override;
  void SetDirty(bool dirty) override;
  bool IsDirty() const override;
  SDateTime GetChangeStamp() const override;
  void MarkDifferences(const SDob& other) override;
  bool HasDifferences() const override;
  void ConfirmDifferences() override;
  void CopyFrom(const SDob& other) override;
  // Missions that only one of the tables has are in the result, too.
  void Merge(const SDob& other) override;
  void ClearStamps() override;

 protected:
  void TransferValues(IDobArchive& archive) override;
  bool HasEqualValues(const SDob& other) const override;

 private:
  std::vector<STOMissionDob> missions_;
};
