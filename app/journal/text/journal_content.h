#pragma once

#include <map>
#include <memory>
#include <vector>

#include "app/journal/text/rich_text.h"
#include "framework/foundation/data_stream.h"

class SDib;

// A picture that stands in the text, which flows around it.
struct SJournalPicture {
  std::shared_ptr<SDib> image;  // never null; shared by the copies of a document
  SRect rect;                   // from the top left corner of the first page
  double scale = 1.0;           // of the image within the rectangle

  bool CanBeShown() const { return !rect.IsEmpty() && scale > 0 && scale < 100; }
  bool operator==(const SJournalPicture&) const = default;
};

// Reads or writes a number, as the stream does.
template <typename Number>
void Exchange(SDataStream& stream, Number& number) {
  stream.IsReading() ? stream.ReadValue(&number) : stream.WriteValue(number);
}

struct SJournalImages {
  std::vector<std::shared_ptr<SDib>> list;
  std::map<const SDib*, size_t> numbers;  // in the list
};

// Reads or writes pictures, as the stream does: their number in 2 bytes, and for each its rectangle
// (four 16-bit numbers), its scale (a double), and its image. Of those in `images` and the ones
// that it gets here each is stored once, and then called by its number. `areMissing`: the number is
// -1, which says more than that there are none.
void SerializePictures(SDataStream& stream, std::vector<SJournalPicture>& pictures,
                       SJournalImages* images = nullptr, bool* areMissing = nullptr);

// All that a document of the Journal consists of.
struct SJournalContent {
  SRichText text;
  std::vector<SJournalPicture> pictures;

  bool IsEmpty() const { return pictures.empty() && text.IsBlank(); }  // but for blanks

  bool operator==(const SJournalContent&) const = default;
};
