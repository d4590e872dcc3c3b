// Commands of the framework's own menus and windows, by number.
#pragma once

#include <cstdint>

inline constexpr uint16_t kCmdEditMenu = 32001;
inline constexpr uint16_t kCmdHelpMenu = 49046;
inline constexpr uint16_t kCmdExit = 60006;        // asks whether it may
inline constexpr uint16_t kCmdExitForced = 60007;  // the application is told that it must
inline constexpr uint16_t kCmdClose = 60008;       // the front window
inline constexpr uint16_t kCmdCancel = 60009;
inline constexpr uint16_t kCmdHelpSeparator = 60010;
inline constexpr uint16_t kCmdAbout = 60011;
inline constexpr uint16_t kCmdPrint = 60012;
inline constexpr uint16_t kCmdUndo = 60101;
inline constexpr uint16_t kCmdCut = 60103;
inline constexpr uint16_t kCmdCopy = 60104;
inline constexpr uint16_t kCmdPaste = 60105;
inline constexpr uint16_t kCmdClear = 60106;
inline constexpr uint16_t kCmdSelectAll = 60107;
inline constexpr uint16_t kCmdSeparator = 65535;
