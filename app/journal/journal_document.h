#pragma once

#include <string>
#include <string_view>

#include "app/journal/text/journal_content.h"

class SFileSpec;

// A document of the Journal as a file (type 'JRNL'):
//
//   19 bytes  "Journal VeRsIoN 1.0"
//   4 bytes   length of the text with its styles, most significant byte first like all numbers
//   ...       the text, as SRichText writes it; nothing for an empty one
//   ...       the pictures; see SerializePictures
class SJournalDocument {
 public:
  SJournalContent content;
  bool isDamaged = false;  // some of it couldn't be read from its file

  std::string ToBytes();
  // Of a damaged file this gives the text that is still there, and sets `isDamaged`. False when
  // there is none; the content then stays as it was.
  bool FromBytes(std::string_view bytes);

  // The same, with a file. The user is told when that fails. A new file takes the place of the old
  // one in one step, so that a document on the disk is always whole.
  bool ReadFromFile(const SFileSpec& file);
  bool WriteToFile(SFileSpec file);

 private:
  bool Read(std::string_view bytes);
  void Rescue(std::string_view bytes);
};
