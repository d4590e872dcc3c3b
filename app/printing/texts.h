// The texts of what a child prints.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kFinalCertificate{21108, "Final Certificate"};

inline constexpr STextId kFinalChallenge{22351, "The Final Challenge"};

inline constexpr STextId kStudentLabel{22605, "Student:"};
inline constexpr STextId kClassLabel{22606, "Class:"};
inline constexpr STextId kMissionLabel{22607, "Mission:"};
inline constexpr STextId kAccuracyLabel{22608, "Accuracy:"};
inline constexpr STextId kSpeedLabel{22609, "WPM:"};
inline constexpr STextId kTheText{22610, "The Text:"};
inline constexpr STextId kStudentsWork{22611, "Student's Work:"};
inline constexpr STextId kGoalNote{22612, "  (Goal - %1)"};
inline constexpr STextId kWordsTypedLabel{22615, "# Words Typed:"};
inline constexpr STextId kDateLabel{22616, "Date:"};
inline constexpr STextId kErrorsLabel{22653, "# of errors:"};
inline constexpr STextId kErrorsRemainingLabel{22654, "# of errors remaining:"};

}  // namespace text
