#include "data/objects/error_dob.h"

#include <string_view>

#include "data/objects/record_fields.h"

static auto FieldsOf(const SDErrorDob*) {
  return std::tuple{
      SField("KeyTypedWrong", &SDErrorDob::keyTypedWrong, SRepeated{SDErrorDob::kKeyCount, 0}),
      SField("KeyTypedTotal", &SDErrorDob::keyTypedTotal, SRepeated{SDErrorDob::kKeyCount, 0}),
  };
}
template class SRecord<SDErrorDob>;

namespace {

// The finger of each key. The 6 counts for the right hand, also where it is taught for the left
// one.
constexpr std::string_view kFingers =
    "03222336767866890313631160"  // A to Z
    "9012336678"                  // 0 to 9
    "9978999909"                  // ; ' , . / [ ] - and both Shift keys
    "95";                         // Enter, space bar
static_assert(kFingers.size() == SDErrorDob::kKeyCount);

constexpr int kFingersPerHand = 5;
constexpr int kLeftHand = 10;
constexpr int kRightHand = 11;

}  // namespace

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
  int32_t sum = 0;
  for (int key = 0; key < std::min<int>(counters.GetCount(), kKeyCount); ++key) {
    const int finger = kFingers[key] - '0';
    const int hand = finger < kFingersPerHand ? kLeftHand : kRightHand;
    if (group == finger || group == hand) sum += counters[key];
  }
  return sum;
}
