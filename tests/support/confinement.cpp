#include "tests/support/confinement.h"

#include <fcntl.h>
#include <linux/landlock.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cstdio>

bool ConfineWritingTo(const std::string& folder) {
  constexpr __u64 kWriting = LANDLOCK_ACCESS_FS_WRITE_FILE | LANDLOCK_ACCESS_FS_MAKE_REG |
                             LANDLOCK_ACCESS_FS_MAKE_DIR | LANDLOCK_ACCESS_FS_REMOVE_FILE |
                             LANDLOCK_ACCESS_FS_REMOVE_DIR | LANDLOCK_ACCESS_FS_REFER;
  const landlock_ruleset_attr forbidden{.handled_access_fs = kWriting};
  const landlock_path_beneath_attr allowed{.allowed_access = kWriting,
                                           .parent_fd = open(folder.c_str(), O_PATH | O_CLOEXEC)};
  const long rules = syscall(SYS_landlock_create_ruleset, &forbidden, sizeof forbidden, 0);
  const bool isConfined =
      rules >= 0 &&
      syscall(SYS_landlock_add_rule, rules, LANDLOCK_RULE_PATH_BENEATH, &allowed, 0) == 0 &&
      prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 &&
      syscall(SYS_landlock_restrict_self, rules, 0) == 0;
  if (!isConfined) std::perror("This test needs a kernel with Landlock (Linux 5.19 or later)");
  close(static_cast<int>(rules));
  close(allowed.parent_fd);
  return isConfined;
}
