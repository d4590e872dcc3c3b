# Sourced by ./run and ./test: what both need in order to build.
#   need PACKAGE...      installs the Debian packages that are missing, as root or through sudo
#   need_servers         has a print server and a sound server ready for the tests
#   in_turn COMMAND...   runs it while nobody else builds in this checkout
#   show_progress        passes on what a build or apt-get says, and shows how far it is

need() {
  local missing=() package
  for package in "$@"; do
    dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed ||
      missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return 0

  echo "Installing packages: ${missing[*]}"
  local as_root=()
  if [ "$(id -u)" -ne 0 ]; then
    as_root=(sudo)
    # It asks for the password in the open, and once for all that follows.
    if ! command -v sudo >/dev/null || ! sudo true; then
      echo "This account may not install them. Ask whoever looks after this computer to type this as" >&2
      echo "root, and then start $0 again:" >&2
      echo "  apt-get update; apt-get install ${missing[*]}" >&2
      return 1
    fi
  fi
  # The package list of a fresh system may be empty or old, so a first failure brings a new one.
  # Without a network that only warns, and the packages then seem to be unknown.
  local warned=
  install_packages || { apt_get update && warned=$apt_said && install_packages; } && return 0
  local cause=$(sed -n 's/^E: //p' <<<"$apt_said" | tail -n 1)
  case $warned$apt_said in
    *'Temporary failure resolving'* | *'Could not connect'* | *'Could not resolve'*)
      cause="The servers of Debian can't be reached. Is there a network?" ;;
    *'not valid yet'*) cause="The clock of this computer is wrong: it says $(date)." ;;
  esac
  echo "These packages could not be installed: ${missing[*]}" >&2
  echo "$cause" >&2
  return 1
}

# For `need`. On a disk that is too small they would stay half installed, so it is measured first.
install_packages() {
  # Nobody is asked, so nothing that the computer has may make way for them.
  local install=(install -y --no-remove "${missing[@]}")
  apt_get --print-uris "${install[@]}" || return 1
  local size=$(sed -nE 's/^After this operation, (.*) ([kMG]?)B of add.*/\1\2/p' <<<"$apt_said")
  local wanted=$(tr -d , <<<"${size:-0}" | tr k K | numfmt --from=si)
  wanted=$((wanted * 4 / 3))  # with the files that are fetched
  local free=$(df -B1 --output=avail /usr | tail -n 1)
  if [ "$free" -lt "$wanted" ]; then
    apt_said="E: They take $((wanted / 1000000)) MB, and the disk has $((free / 1000000)) MB left."
    return 1
  fi
  apt_get -o APT::Status-Fd=1 "${install[@]}"
}

# Runs apt-get for `need`, and waits while another program installs packages, as a fresh Debian does
# by itself after its first start. What it says stays in apt_said.
apt_get() {
  local waits=
  until apt_said=$("${as_root[@]}" env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -q "$@" 2>&1 |
      show_progress); do
    [[ $apt_said == *'Could not get lock'* ]] || return 1
    [ -n "$waits" ] || echo "Another program is installing packages. Waiting until it is done."
    waits=yes
    sleep 2
  done
}

# In place on a terminal, else every tenth.
show_progress() {
  local line percent shown=0 step=10 end='\n'
  if [ -t 2 ]; then step=1 end='\r'; fi
  while IFS= read -r line; do
    printf '%s\n' "$line"
    if [[ $line =~ ^\[([0-9]+)/([0-9]+)\]\ (Building|Linking) ]]; then
      percent=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2]))
    elif [[ $line =~ ^(dl|pm)status:[^:]*:([0-9]+) ]]; then
      percent=$((BASH_REMATCH[2] / 2))  # the first half is to fetch them
      [ "${BASH_REMATCH[1]}" = dl ] || percent=$((50 + percent))
    else
      continue
    fi
    percent=$((percent / step * step))
    [ "$percent" -le "$shown" ] || printf "  %3d %%$end" "$percent" >&2
    shown=$percent
  done
  [ ! -t 2 ] || [ "$shown" -eq 0 ] || echo >&2
}

# unpack PACKAGE FOLDER: its files go into that folder, its own libraries and modules also into
# FOLDER/libraries. Only the libraries of others that it needs are installed.
unpack() {
  local draft=$2.draft
  rm -rf "$draft"
  mkdir -p "$draft/libraries"
  if ! (cd "$draft" && apt-get download -qq "$1" && dpkg-deb -x ./*.deb .); then
    echo "The package $1 could not be fetched; 'apt-get update' may help." >&2
    return 1
  fi
  find "$draft/usr" -name '*.so' -exec cp -t "$draft/libraries" {} +
  need $(dpkg-deb -f "$draft"/*.deb Depends | tr , '\n' | awk '$1 ~ /^lib/ { print $1 }') &&
    mv -T "$draft" "$2"
}

# Installed, the one would leave this computer with a running print server, and the other would
# throw out the sound server of its desktop.
need_servers() {
  [ -x /usr/sbin/cupsd ] || [ -d build/print_server ] || unpack cups-daemon build/print_server
  [ -x /usr/bin/pulseaudio ] || [ -d build/sound_server ] || unpack pulseaudio build/sound_server
}

in_turn() {
  local top=$(readlink -f "$(dirname "${BASH_SOURCE[0]}")/..")
  can_build_in "$top" || return 1
  mkdir -p "$top/build"
  {
    if ! flock -n 9; then
      echo "The program is being built already. Waiting until that is done."
      flock 9 || true  # some network folders have no locks
    fi
    "$@"
  } 9>"$top/build/lock"
}

# Says what would only show after minutes, or to the next one who builds here.
can_build_in() {
  local owner=$(stat -c %U "$1") build=$1/build newer
  if [ "$(id -u)" -eq 0 ] && [ "$owner" != root ]; then
    echo "This folder belongs to $owner, who could not go on with what root builds in it." >&2
    echo "Please start $0 without sudo." >&2
    return 1
  fi
  # Installing leaves a list of root's there, which nobody else writes.
  local foreign=(! -type l ! -writable ! -name 'install_manifest*')
  if [ -d "$build" ] && [ -n "$(find "$build" "${foreign[@]}" -print -quit)" ]; then
    echo "Somebody else has built here, perhaps root. This gives the files to you:" >&2
    echo "  sudo chown -R $(id -un): '$build'" >&2
    return 1
  fi
  # The build would begin anew for ever, since what it makes is older than what it is made of.
  newer=$(find "$1" -path "$build" -prune -o -newermt '1 minute' -print -quit)
  if [ -n "$newer" ]; then
    echo "The clock of this computer is wrong: it says $(date), but this file is newer:" >&2
    echo "  $newer" >&2
    return 1
  fi
}

# What a program that was built on another computer needs.
run_packages=(libsdl2-2.0-0 libfreetype6 libfontconfig1 libcairo2 libcups2 fonts-liberation)
build_packages=(g++ cmake ninja-build pkg-config libsdl2-dev libfreetype-dev libfontconfig-dev
                libcairo2-dev libcups2-dev fonts-liberation flite librsvg2-bin scowl python3-pil
                python3-numpy python3-shapely)
test_packages=(libgtest-dev libgmock-dev python3-dbf xvfb xdotool xclip openbox weston
               poppler-utils)
