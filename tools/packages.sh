# Sourced by ./run and ./test: what both need in order to build.
#   need PACKAGE...      installs the Debian packages that are missing, as root or through sudo
#   need_servers         has a print server and a sound server ready for the tests
#   in_turn COMMAND...   runs it while nobody else builds in this checkout

need() {
  local missing=() package
  for package in "$@"; do
    dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed ||
      missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return 0

  local as_root=()
  if [ "$(id -u)" -ne 0 ]; then
    if ! command -v sudo >/dev/null; then
      echo "These packages are missing; please have them installed: ${missing[*]}" >&2
      return 1
    fi
    as_root=(sudo)
  fi
  echo "Installing packages: ${missing[*]}"
  # Nobody is asked, so nothing that the computer has may make way for them.
  local install=(install -y --no-remove "${missing[@]}")
  # The package list of a fresh system may be empty or old, so a first failure brings a new one.
  # Without a network that only warns, and the packages then seem to be unknown.
  local warned=
  apt_get "${install[@]}" || { apt_get update && warned=$apt_said && apt_get "${install[@]}"; } && return 0
  local cause=$(grep '^E: ' <<<"$apt_said" | tail -n 1)
  case $warned$apt_said in
    *'Temporary failure resolving'* | *'Could not connect'* | *'Could not resolve'*)
      cause="The servers of Debian can't be reached. Is there a network?" ;;
  esac
  echo "These packages could not be installed: ${missing[*]}" >&2
  echo "$cause" >&2
  return 1
}

# Runs apt-get for `need`, and waits while another program installs packages, as a fresh Debian does
# by itself after its first start. What it says stays in apt_said.
apt_get() {
  local waits=
  until apt_said=$("${as_root[@]}" env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq "$@" 2>&1); do
    [[ $apt_said == *'Could not get lock'* ]] || return 1
    [ -n "$waits" ] || echo "Another program is installing packages. Waiting until it is done."
    waits=yes
    sleep 2
  done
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
  local build=$(dirname "${BASH_SOURCE[0]}")/../build
  mkdir -p "$build"
  {
    if ! flock -n 9; then
      echo "The program is being built already. Waiting until that is done."
      flock 9 || true  # some network folders have no locks
    fi
    "$@"
  } 9>"$build/lock"
}

# What a program that was built on another computer needs.
run_packages=(libsdl2-2.0-0 libfreetype6 libfontconfig1 libcairo2 libcups2 fonts-liberation)
build_packages=(g++ cmake ninja-build pkg-config libsdl2-dev libfreetype-dev libfontconfig-dev
                libcairo2-dev libcups2-dev fonts-liberation flite librsvg2-bin scowl python3-pil
                python3-numpy python3-shapely)
test_packages=(libgtest-dev libgmock-dev python3-dbf xvfb xdotool xclip openbox weston
               poppler-utils)
