#include "framework/platform/menus/menu.h"

#include <gmock/gmock.h>

#include "framework/platform/menus/menu_bar.h"
#include "tests/framework/platform/test_application.h"

namespace {

using testing::ElementsAre;

std::unique_ptr<SMenuItem> Item(uint16_t command) {
  return std::make_unique<SMenuItem>("item", command);
}

std::vector<int> Commands(const SMenu& menu) {
  std::vector<int> commands;
  for (int i = 0; menu.GetItem(i); ++i) commands.push_back(menu.GetItem(i)->GetCommand());
  return commands;
}

TEST(MenuTest, ItemsKeepTheRulesOfTheirKind) {
  const SMenuItem exit("Quit", kCmdExit, kModCtrl, kKeyA);
  EXPECT_STREQ(exit.GetText(), "E&xit");
  EXPECT_EQ(exit.GetKey(), 0);
  SMenuItem separator("-", 5, kModCtrl, kKeyA, true, true);
  separator.SetEnabled(true);
  separator.SetShortcut(kModCtrl, kKeyA);
  EXPECT_FALSE(separator.IsEnabled() || separator.IsChecked() || separator.GetKey());
}

TEST(MenuTest, ItemsFindTheirPlace) {
  SMenu menu("m", 1);
  menu.AddItem(Item(10));
  menu.InsertItemBefore(Item(11), 0);
  menu.InsertItemBefore(Item(12), 10);
  menu.InsertItemBefore(Item(13), 99);
  menu.InsertItemAfter(Item(14), 11);
  menu.InsertItemAfter(Item(15), 0);
  EXPECT_THAT(Commands(menu), ElementsAre(11, 14, 12, 10, 13, 15));
  EXPECT_FALSE(menu.AddItem(nullptr));
  EXPECT_FALSE(menu.AddItem(std::make_unique<SMenuBar>()));
  EXPECT_EQ(menu.RemoveItemByCommand(12)->GetCommand(), 12);
  EXPECT_EQ(menu.RemoveItemByCommand(12), nullptr);
  EXPECT_EQ(menu.GetItemCommand(1, 3), 10);

  auto sub = std::make_unique<SMenu>("sub", 20);
  sub->AddItem(Item(21));
  menu.InsertItemBefore(std::move(sub), 0);
  EXPECT_EQ(menu.FindItem(21)->GetCommand(), 21);
  EXPECT_EQ(menu.FindSubmenu(21), nullptr);
  EXPECT_EQ(menu.FindItem(20), menu.FindSubmenu(20));
}

TEST(MenuTest, HelpStaysLast) {
  SMenuBar bar;
  SMenu* help = bar.FindSubmenu(kCmdHelpMenu);
  EXPECT_EQ(help, bar.FindSubmenu(kCmdHelpMenu));
  bar.AddItem(std::make_unique<SMenu>("a", 1));
  bar.InsertItemAfter(std::make_unique<SMenu>("b", 2), kCmdHelpMenu);
  bar.InsertItemBefore(std::make_unique<SMenu>("c", 3), 99);
  bar.InsertItemAfter(std::make_unique<SMenu>("d", 4), 1);
  EXPECT_FALSE(bar.AddItem(Item(5)));
  EXPECT_EQ(bar.RemoveItem(help), nullptr);
  EXPECT_THAT(Commands(bar), ElementsAre(1, 4, 2, 3, kCmdHelpMenu));

  EXPECT_EQ(help->GetCount(), 0);
  help->AddItem(Item(50));
  help->InsertItemAfter(Item(51), kCmdAbout);
  EXPECT_THAT(Commands(*help), ElementsAre(50, 51, kCmdHelpSeparator, kCmdAbout));
  EXPECT_EQ(help->GetCount(), 2);
  EXPECT_EQ(help->RemoveItemByCommand(kCmdAbout), nullptr);
  help->RemoveItemByCommand(50);
  help->RemoveItemByCommand(51);
  EXPECT_THAT(Commands(*help), ElementsAre(kCmdAbout));
}

using MenuUseTest = ApplicationTest;

TEST_F(MenuUseTest, CommandsComeByPointerKeyAndShortcut) {
  Play(R"(
    click 30 19
    click 60 50        # File, New
    key Alt+F
    key Return         # New is the first
    key Ctrl+N
    key Ctrl+L         # disabled
    key Alt
    key Return
    key N              # by its letter
    key Alt+F
    key L              # disabled: stays open
    key Escape
    key Escape
    key Alt
    key Ctrl+N         # the bar doesn't keep shortcuts away
  )");
  EXPECT_THAT(app_->commands, ElementsAre(101, 101, 101, 101, 101));
}

TEST_F(MenuUseTest, ArrowsFindNothingInAnEmptyMenu) {
  app_->GetMenuBar()->AddItem(std::make_unique<SMenu>("&Void", 32002));
  Play("key Alt+V\nkey Down\nkey Up\nkey Escape\nkey Ctrl+N");
  EXPECT_THAT(app_->commands, ElementsAre(101));
}

TEST_F(MenuUseTest, AnOpenMenuClosesWhenItIsTakenAway) {
  desktop_.OnCheck("remove", [this] { app_->GetMenuBar()->RemoveItemByCommand(32000); });
  Play("key Alt+F\ncheck remove\nkey Return\nkey Ctrl+F4");
  EXPECT_THAT(app_->commands, ElementsAre(kCmdClose));
}

TEST_F(MenuUseTest, ADragChoosesToo) {
  Play(R"(
    press 30 19
    move 60 50
    drop 60 50
    press 30 19
    drop 300 300       # let go elsewhere: nothing
  )");
  EXPECT_THAT(app_->commands, ElementsAre(101));
}

}  // namespace
