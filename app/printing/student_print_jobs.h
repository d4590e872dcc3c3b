// What students take home: certificates, and what they have finished. All have the same page, with
// a heading, and the date and the maker's name at its foot.
#pragma once

#include <vector>

#include "app/shell/product_font.h"
#include "framework/media/pools/pool_file.h"
#include "framework/platform/printing/print_picture_jobs.h"
#include "framework/platform/printing/print_text_job.h"

// A certificate for each of them, that he has completed the course.
class SPrintFinalCertificate : public SPrintJob {
 public:
  explicit SPrintFinalCertificate(std::vector<SString> names);

  bool Prepare(SPageLayout& layout) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  const std::vector<SString> names_;
  SPoolFile pool_;  // has nothing but the picture
};

// How a lesson went, on a picture of the pool that the Final Challenge has loaded.
struct SChallengeResult {
  SString studentName;
  int16_t mission = 1;
  int16_t lessonAccuracy = 0;  // percent
  int16_t lessonSpeed = 0;     // speeds count from mission 7 on
  int16_t accuracy = 0;        // of the challenge
  int16_t speed = 0;
  std::vector<SString> lines;  // what was to be typed
};
class SPrintFinalChallenge : public SPrintJob {
 public:
  explicit SPrintFinalChallenge(const SChallengeResult& result);

  bool Prepare(SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  const SChallengeResult result_;
};

// An activity as it stands on the screen.
class SPrintActivityScreen : public SPrintScreenJob {
 public:
  SPrintActivityScreen(SOffscreenPort* screen, const SString& title, const SString& heading)
      : SPrintScreenJob(screen, title), heading_(heading) {}

  bool Prepare(SPageLayout& layout) override;

 private:
  const SString heading_;
};

// The facts that were found in Rodururu.
class SPrintRodururuScreen : public SPrintTextJob {
 public:
  SPrintRodururuScreen(const std::vector<SString>& facts, const SString& title,
                       const SString& heading);

  bool Prepare(SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  const SProductFont font_{14, 0};
  const SString heading_;
};
