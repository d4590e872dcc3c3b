#include "tools/content/texts.h"

#include "tools/content/builder.h"
#include "tools/content/texts_activities.h"
#include "tools/content/texts_drills.h"
#include "tools/content/texts_lessons.h"
#include "tools/content/texts_lexicon.h"
#include "tools/content/texts_pages.h"
#include "tools/content/texts_rude.h"
#include "tools/content/texts_source.h"

void BuildTexts(Builder& builder) {
  BuildLessons(builder);
  BuildDrills(builder);
  BuildActivityTexts(builder);
  BuildPages(builder);
  BuildLexicon(builder);
  CheckForRudeWords(builder);

  // What accuracy and speed weigh in a student's combined result, in hundredths.
  IniText weights;
  weights.AddSection("Formula");
  weights.Add("Accuracy", "50");
  weights.Add("WPM", "50");
  builder.Write("DAT/TPWVars.ini", weights.Get());
}
