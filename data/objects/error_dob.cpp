#include "data/objects/error_dob.h"

#include "data/objects/record_fields.h"

static auto FieldsOf(const SDErrorDob*) {
  return std::tuple{
      SField("KeyTypedWrong", &SDErrorDob::keyTypedWrong, SRepeated{kKeyCount, 0}),
      SField("KeyTypedTotal", &SDErrorDob::keyTypedTotal, SRepeated{kKeyCount, 0}),
  };
}
template class SRecord<SDErrorDob>;

void SDErrorDob::Repair() {
  constexpr int32_t kMost = 1'000'000;
  for (SArray<int32_t>* counters : {&keyTypedWrong, &keyTypedTotal}) {
    counters->SetSize(kKeyCount);
    for (int key = 0; key < kKeyCount; ++key) {
      (*counters)[key] = std::clamp((*counters)[key], 0, kMost);
    }
  }
}

int32_t SDErrorDob::SumByFinger(const SArray<int32_t>& counters, int group) {
  constexpr int kLeftHand = 10, kRightHand = 11;
  int32_t sum = 0;
  for (int key = 0; key < std::min<int>(counters.GetCount(), kKeyCount); ++key) {
    const FingerCode finger = kKeys[key].finger;
    const int hand = IsLeftHand(finger) ? kLeftHand : kRightHand;
    if (group == finger || group == hand) sum += counters[key];
  }
  return sum;
}
