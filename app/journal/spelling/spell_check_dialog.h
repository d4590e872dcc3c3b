#pragma once

class SSobCtrlRichText;

// The spelling check of a document: it walks through the selected text, or through all of it, and
// stops at each word that it doesn't know.
//
//   if (!SSpellCheckWindow(editor).Run()) ...  // every word is right
class SSpellCheckWindow {
 public:
  explicit SSpellCheckWindow(SSobCtrlRichText& editor) : editor_(editor) {}

  // Returns when the check has ended, and the student knows how. False: there was nothing to show,
  // so he has yet to be told that all is right.
  bool Run();

 private:
  SSobCtrlRichText& editor_;
};
