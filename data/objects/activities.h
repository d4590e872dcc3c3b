#pragma once

#include <cstdint>

// The activities by the numbers under which results and options are stored.
enum SActivity : int16_t {
  kRadeduvezOrididu = 0,
  kZivAdavevi = 1,
  kLesson = 2,
  kMissionCompleted = 3,
  kJournal = 4,
  kRodururu = 5,
  kDareZovez = 6,
  kZidoviduziDadeva = 7,
};

constexpr int kMissionCount = 25;  // numbered from 1
