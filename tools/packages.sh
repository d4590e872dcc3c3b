# Sourced by ./run and ./test: makes sure that Debian packages are there.
#   need PACKAGE...   installs those that are missing, as root or through sudo
#   need_print_server   has the program cupsd ready for the tests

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
  # The package list of a fresh system may be empty or old, so a first failure brings a new one.
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}" \
      >/dev/null 2>&1 && return 0
  "${as_root[@]}" apt-get update -qq &&
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}" \
        >/dev/null && return 0
  echo "These packages could not be installed: ${missing[*]}" >&2
  return 1
}

# Installing the package would leave this computer with a running print server, so it is only
# unpacked, into build/. (Of the libraries that it needs, libpaper-utils brings the last one.)
need_print_server() {
  local folder=build/print_server
  [ -x /usr/sbin/cupsd ] || [ -x $folder/usr/sbin/cupsd ] && return 0
  mkdir -p $folder
  (cd $folder && rm -f ./*.deb && apt-get download -qq cups-daemon && dpkg-deb -x ./*.deb .) && return 0
  echo "The package cups-daemon could not be fetched; 'apt-get update' may help." >&2
  return 1
}

# What a program that was built on another computer needs.
run_packages=(libsdl2-2.0-0 libfreetype6 libfontconfig1 libcairo2 libcups2 fonts-liberation)
build_packages=(g++ cmake ninja-build pkg-config libsdl2-dev libfreetype-dev libfontconfig-dev
                libcairo2-dev libcups2-dev fonts-liberation flite librsvg2-bin scowl python3-pil
                python3-numpy python3-shapely)
test_packages=(libgtest-dev libgmock-dev python3-dbf xvfb xdotool xclip openbox weston
               pulseaudio poppler-utils libpaper-utils)
