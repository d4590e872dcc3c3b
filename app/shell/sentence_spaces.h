#pragma once

#include "framework/foundation/string.h"

// Brings a text that is to be typed into its final form. Where a sentence ends and another begins,
// exactly one blank stands between them, or at least two for `spaces` 2. A backslash marks a point
// that ends no sentence, as in "Dr\. Lee", and is taken away. Blanks around the text go, too.
void SetSentenceSpaces(SString& text, int spaces);
