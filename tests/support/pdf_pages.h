#pragma once

#include <cstdio>
#include <string>

// How many pages a PDF file has; -1 when it can't be read. A reader is asked, because newer
// versions of cairo compress the part of the file that says it.
inline int CountPdfPages(const std::string& path) {
  FILE* const answer = popen(("pdfinfo '" + path + "' | grep ^Pages:").c_str(), "r");
  if (!answer) return -1;
  int pages = 0;
  const bool isTold = std::fscanf(answer, "Pages: %d", &pages) == 1;
  pclose(answer);
  return isTold ? pages : -1;
}

// What is written in a PDF file, roughly where it stands on its pages.
inline std::string ReadPdfText(const std::string& path) {
  FILE* const answer = popen(("pdftotext -layout '" + path + "' -").c_str(), "r");
  std::string text;
  if (!answer) return text;
  for (int ch; (ch = std::fgetc(answer)) != EOF;) text += static_cast<char>(ch);
  pclose(answer);
  return text;
}
