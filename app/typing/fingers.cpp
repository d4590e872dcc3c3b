#include "app/typing/fingers.h"

#include "app/shell/tpw_app.h"

FingerCode KeyFinger(char ch) {
  const int key = CharToKeyIndex(ch);
  if (key == kNoKey) return kLeftPinky;
  if (ch == '6' && STPWApp::Get().GetOptions().teach6Key == 0) return kLeftIndex;
  return kKeys[key].finger;
}

const char* FingerName(FingerCode finger) { return kFingers[finger].picture; }

SString FingerHomeKey(char ch) {
  const char key = kFingers[KeyFinger(ch)].homeKey;
  return key == ' ' ? SString("spacebar") : SString(key, 1);
}

int ShiftKeyFor(char ch) { return ShiftKeyFor(KeyFinger(ch)); }
