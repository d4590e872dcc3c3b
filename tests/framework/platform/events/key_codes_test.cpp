#include "framework/platform/events/key_codes.h"

#include <gtest/gtest.h>

#include "framework/foundation/string.h"
#include "framework/platform/events/key_view.h"

namespace {

TEST(KeyCodesTest, CharactersHaveTheirKeys) {
  struct Case {
    char ch;
    int code;
    bool shift;
  };
  const Case cases[] = {{'a', 29, false}, {'A', 29, true},  {'z', 54, false},  {'0', 18, false},
                        {'!', 19, true},  {')', 18, true},  {'?', 87, true},   {'~', 93, true},
                        {'"', 86, true},  {' ', 28, false}, {'\r', 6, false},  {'\x7F', 4, false},
                        {'\n', 0, false}, {0, 0, false},    {'\xE4', 0, false}};
  for (const Case& c : cases) {
    EXPECT_EQ(CharToKeyCode(c.ch), c.code) << c.ch;
    EXPECT_EQ(CharNeedsShift(c.ch), c.shift) << c.ch;
  }
}

TEST(KeyCodesTest, NamesAndShortcuts) {
  EXPECT_STREQ(GetKeyName(1), "Esc");
  EXPECT_STREQ(GetKeyName(17), "Ins");
  EXPECT_STREQ(GetKeyName(54), "Z");
  EXPECT_STREQ(GetKeyName(88), "\\");
  EXPECT_STREQ(GetKeyName(98), "Control");
  EXPECT_STREQ(GetKeyName(0), "");
  EXPECT_STREQ(GetKeyName(99), "");
  EXPECT_STREQ(ShortcutText({kModCtrl | kModShift}, kKeyF4), "Ctrl+Shift+F4");
  EXPECT_STREQ(ShortcutText({kModCtrl}, kKeyNone), "");
}

}  // namespace
