#pragma once

#include "maker/people/store_host.h"

// The box that stands there while another computer has a shared file. It goes as soon as the lock
// is had, when the lock's time is over, or when the user gives up.
SLockWait ShowLockWaitScreen(SSharedFileLock& lock);
