#pragma once

#include <string>

// From now on this process can make, change and remove files only below that folder, even as root:
// for tests in which nobody knows beforehand what will be typed into a file dialog. False, with a
// line on the standard error output, when the kernel can't do that (it needs Landlock).
bool ConfineWritingTo(const std::string& folder);
