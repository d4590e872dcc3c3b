#pragma once

#include <string_view>

#include "app/journal/text/journal_content.h"

class SDataStream;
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

  // Reads or writes, as the stream does. What can't be read whole leaves the content as it was.
  bool Serialize(SDataStream& stream);

  // Reading and writing tell the user when they fail. A new file takes the place of the old one in
  // one step, so that a document on the disk is always whole. Of one that was damaged all the same,
  // reading gives the text that is still there, and sets `isDamaged`.
  bool ReadFromFile(const SFileSpec& file);
  bool WriteToFile(SFileSpec file);

 private:
  bool Read(SDataStream& stream);
  void Rescue(std::string_view bytes);
};
