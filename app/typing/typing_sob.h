#pragma once

#include "app/typing/caret_sob.h"
#include "framework/media/objects/sob.h"
#include "framework/platform/events/msg_receiver.h"

// What all objects have in common on which a student types: one character is expected at a time,
// only the right key goes on, and the owner hears of every key. It never has the focus: the owner
// hands it the keys that have a character, so shortcuts don't come here.
class STypingSob : public SSob {
 public:
  // The codes of three messages; 0 or no receiver: none is sent.
  //   wrong key  at once, before `KeyDown` returns; the owner may set a new text. The parameter is
  //              (expected << 8) | typed. For a key that types nothing, such as Backspace, it is 0,
  //              and the message comes later.
  //   line done  later, through the queue, after the last character
  //   advance    later, after every other right key
  void SetNotify(SMsgReceiver* receiver, uint32_t wrongKey, uint32_t lineDone, uint32_t advance);

  void SetLayer(int layer);  // the caret lies one above

  // The caret blinks from the moment at which the object joins a screen until the text is typed.
  void SetCaretActive(bool on) { caret_.SetActive(on); }

  char GetExpected() const { return expected_; }  // 0: the text is typed, or there is none
  int GetErrors() const { return errors_; }       // since the text was set

  void ContainerChanged() override;
  void VisibilityChanged(bool visible) override;

 protected:
  // For a new text.
  void Expect(char first);
  // The right key was typed: `next` is expected now, 0 after the last one. Tells the owner.
  void GoOn(char next);
  // Counts it, and tells the owner. Several wrong keys in a row count as one error unless `each`.
  void TakeWrongKey(char ch, bool each = false);
  static bool TypesSomething(char ch);
  void TakeUselessKey() { PostNotify(wrongKey_); }  // one that types nothing

  SCaretSob caret_;

 private:
  void PostNotify(uint32_t code);

  SWeakRef<SMsgReceiver> receiver_;
  uint32_t wrongKey_ = 0;
  uint32_t lineDone_ = 0;
  uint32_t advance_ = 0;
  char expected_ = 0;
  bool erredHere_ = false;
  uint16_t errors_ = 0;
};
