#pragma once

#include "app/journal/text/journal_content.h"
#include "framework/media/screens/screen_dialog.h"

// Shows a document as it will be printed, page by page, and prints it.
//
//   SPrintPreviewDialog(content, page, title).DoModal();
class SPrintPreviewDialog : public SScreenDialog {
 public:
  // `page` is the size of a page of the text field. The title stands above each page.
  SPrintPreviewDialog(const SJournalContent& content, const SSize& page, const SString& title);
};
