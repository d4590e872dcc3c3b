#pragma once

#include "app/journal/text/journal_content.h"
#include "app/journal/text/rich_text_layout.h"

class SDrawObj;

// A document as the pages that are printed: the lines break and the pages end where they do in the
// text field.
class SJournalPages {
 public:
  SJournalPages(const SJournalContent& content, const SSize& page);
  SJournalPages(const SJournalPages&) = delete;
  SJournalPages& operator=(const SJournalPages&) = delete;

  bool IsEmpty() const { return content_.IsEmpty(); }
  int GetCount() const { return layout_.GetPageCount(); }
  const SSize& GetSize() const { return layout_.GetPageSize(); }

  // Draws one page (from 1 on) as large as the place allows. Nothing for a page that isn't there.
  void Draw(SDrawObj& port, int page, const SRect& place) const;

 private:
  const SJournalContent content_;
  SRichTextLayout layout_;
};

// What the text has to keep clear of.
std::vector<SRect> GetObstacles(const SJournalContent& content);

// The pictures of a document, each within its rectangle. The corner of the first page is at
// `origin`, and `scale` is the size of one of its pixels.
void DrawPictures(const SJournalContent& content, SDrawObj& port, const SPoint& origin,
                  double scale = 1);
