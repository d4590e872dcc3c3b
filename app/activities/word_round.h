#pragma once

#include "app/activities/activity_screen.h"
#include "app/typing/timer_sobs.h"
#include "app/typing/type_sob2.h"

// An activity in which a list of words is typed, one after the other. A word is right when it was
// typed without a mistake; in the end all are typed.
class WordRound : public ActivityScreen {
 public:
  void Opened() override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  using ActivityScreen::ActivityScreen;

  void Type(uint8_t code, const KeyEvent& event, char ch) override;

  // The words of the present mission, as resource of that type in a text file, and where they are
  // typed. The first one shows at once.
  void SetUpWords(const char* file, uint32_t type, const SRect& target, const SRect& typed);
  void RestartWord();
  void HideLine() { line_.SetContainer(nullptr); }

  int GetWordCount() const { return static_cast<int>(words_.size()); }
  int GetWord() const { return word_; }
  int GetRightWords() const { return rightWords_; }
  int GetSlips() const { return slips_; }  // in the present word, however often it began anew
  double GetProgress() const;              // of the word: 0 to 1

  virtual void WordBegins() {}
  // The name of the missed key has been spoken already.
  virtual void LetterMissed() {}
  virtual void LetterTyped() {}  // also the last one
  virtual void WordTyped(bool /*right*/) {}
  virtual void RoundOver() = 0;
  virtual void WordsMissing();  // instead of the round

 private:
  void ShowWord();

  SProductFont font_{22};
  STypeSob2 line_;
  STimerSob2 pause_;  // behind each word
  const char* file_ = "";
  std::vector<SString> words_;
  int word_ = 0;
  int rightWords_ = 0;
  int slips_ = 0;  // the line forgets them with every new text
};
