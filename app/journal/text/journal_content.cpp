#include "app/journal/text/journal_content.h"

#include <algorithm>

bool SJournalContent::IsEmpty() const {
  return pictures.empty() && text.GetChars().find_first_not_of(" \t\n") == std::string::npos;
}

bool SJournalContent::HoldsMostOf(const SJournalContent& before) const {
  return text.HoldsMostOf(before.text) && 2 * pictures.size() >= before.pictures.size();
}
