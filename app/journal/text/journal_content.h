#pragma once

#include <memory>
#include <vector>

#include "app/journal/text/rich_text.h"
#include "framework/foundation/rect.h"

class SDib;

// A picture that stands in the text, which flows around it.
struct SJournalPicture {
  std::shared_ptr<SDib> image;  // never null; shared by the copies of a document
  SRect rect;                   // from the top left corner of the first page
  double scale = 1.0;           // of the image within the rectangle

  bool operator==(const SJournalPicture&) const = default;
};

// All that a document of the Journal consists of.
struct SJournalContent {
  SRichText text;
  std::vector<SJournalPicture> pictures;

  bool IsEmpty() const;  // but for blanks

  // Whether this is what somebody made of `before` by writing on and putting words right: no more
  // than half of it is gone.
  bool HoldsMostOf(const SJournalContent& before) const;

  bool operator==(const SJournalContent&) const = default;
};
