#!/usr/bin/env bash
# prepare.sh [NOTICE]: installs what is missing on this machine: system packages, the .NET SDK and the native scripting library. Does not call the
# package manager if nothing is missing. Prints NOTICE first, unless the installation is impossible.
set -euo pipefail
cd "$(dirname "$0")/.."
. tools/environment.sh
# The package manager needs the tools in these folders, which are not in PATH after "su".
PATH=$PATH:/usr/sbin:/sbin
sdk=dotnet-sdk-10.0 sdk_script=https://dot.net/v1/dotnet-install.sh

as_root=
[ "$(id -u)" = 0 ] || as_root=sudo
may_install() { [ ! "$as_root" ] || command -v sudo > /dev/null; }
may_install_unasked() { [ ! "$as_root" ] || sudo -n true 2> /dev/null; }

has_package() { apt-cache show "$1" > /dev/null 2>&1; }
is_there() { local file; for file in "$@"; do [ ! -e "$file" ] || return 0; done; return 1; }
need() { is_there "${@:2}" || needed+=("$1"); } # package, files that it provides (one of them is enough)
need_program() { need "$2" "$(command -v "$1")"; } # program, package
need_library() { need "$1" /usr/lib{/*,,64}/$2; } # package, library
need_optional() { is_there "${@:2}" || ! has_package "$1" || optional+=("$1"); } # package, files that it provides (one of them is enough)

look_for_packages() {
  needed=() optional=()
  need_library libicu-dev 'libicuuc.so.*' # The name of the runtime package changes with every version, so install this one, which depends on it.
  need_library libegl1 libEGL.so.1
  need_library libgl1 libGL.so.1
  need_library libxrandr2 libXrandr.so.2 # Message boxes crash without it.
  need ca-certificates /etc/ssl/certs/ca-certificates.crt /etc/ssl/cert.pem
  need fonts-wqy-microhei /usr/share/fonts/truetype/wqy/wqy-microhei.ttc
  if [ ! -e .cache/native/libgamelua.so ]; then
    need_program gcc gcc
    need_program make make
    need_program dpkg-source dpkg-dev
    need libc6-dev /usr/include/stdio.h
  fi
  if ! has_dotnet; then
    if may_install && has_package "$sdk"; then needed+=("$sdk"); else need_program curl curl; fi
  fi
  # Optional packages. Users are not asked for a password if only these are missing.
  need_optional fonts-lxgw-wenkai /usr/share/fonts/truetype/lxgw-wenkai # A calligraphic font for titles.
  need_optional fonts-vollkorn /usr/share/fonts/truetype/vollkorn
  need_optional fonts-dejavu-core /usr/share/fonts/truetype/dejavu/DejaVuSans.ttf # Covers letters in names that the other fonts do not contain.
  need_optional ffmpeg "$(command -v ffmpeg)" # Plays the intro film.
  need_optional libdecor-0-plugin-1-cairo /usr/lib/*/libdecor/plugins-1/*.so # Draws the title bar on desktops that leave this to applications.
}

# Runs apt-get. If another package manager is running, as on freshly installed desktops, waits up to ten minutes. Installations that were
# interrupted are completed first.
apt() {
  # Changed configuration files are kept, because nobody would see the prompt. The other two options are the defaults of dpkg.
  local run="$as_root env LC_ALL=C.UTF-8 DEBIAN_FRONTEND=noninteractive DPKG_FORCE=confold,security-mac,downgrade" why tries=0
  trap : INT # apt-get handles interrupts itself and only stops when it is safe.
  until why=$({ $run dpkg --configure -a; $run apt-get -q "$@"; } 2>&1 >&3); do
    [[ $why == *"get lock"* && $((tries += 1)) -lt 120 ]] || { echo "$why"; return 1; }
    echo "Waiting for another package manager"
    sleep 5 || return
  done 3>&1
}

install() { # packages
  [ $# -gt 0 ] || return 0
  echo "Installing $*"
  step "Installing packages" 's/^(dl|pm)status:[^:]*:([0-9]+)[^:]*:(.*)/\3, \2 %/p; /^Waiting /p' \
    apt install -y --no-install-recommends -o APT::Status-Fd=1 -o APT::Keep-Downloaded-Packages=false "$@"
}

install_packages() {
  if [ ${#needed[@]} -gt 0 ] && ! may_install_unasked; then
    echo "These packages have to be installed: ${needed[*]}"
    sudo true || fail "Cannot install them without administrator rights."
  fi
  # If this fails, the existing package lists may still be good enough.
  step "Reading the package lists" p apt update || true
  # A new system had no package lists until now, so check again which packages are available.
  look_for_packages
  # Install everything with one command. If optional packages came second and the script was interrupted before that, they would never be installed.
  install "${needed[@]}" "${optional[@]}" \
    || { [ ${#optional[@]} -gt 0 ] && install "${needed[@]}" && echo "Optional packages that could not be installed: ${optional[*]}"; } \
    || fail "Cannot install these packages: ${needed[*]}"
}

install_sdk() {
  local new=$own_dotnet.new
  echo "Downloading the .NET 10 SDK (230 MB) from $sdk_script to $own_dotnet"
  # Install into a temporary folder and rename it at the end so that an interrupted installation is never used.
  rm -rf "$own_dotnet" "$new"
  mkdir -p "$new"
  curl -fsSL --proto =https --retry 2 -o "$new/install.sh" "$sdk_script" \
    && TMPDIR=$new step "Installing the .NET SDK" 's/^dotnet-install: //p' bash "$new/install.sh" --channel 10.0 --install-dir "$new/sdk" \
    && mv "$new/sdk" "$own_dotnet" && rm -r "$new" && has_dotnet \
    || { rm -rf "$new"; fail "Cannot install the .NET 10 SDK, which needs 2 GB of free disk space. Free some up, or install \
the SDK from https://dotnet.microsoft.com/download, then try again."; }
}

look_for_packages
if [ ${#needed[@]} -gt 0 ]; then
  command -v apt-get > /dev/null || fail "This system does not use apt-get. Install the equivalents of these Debian packages, then try again: ${needed[*]}"
  may_install || fail "Some packages are missing. Ask an administrator to run: apt-get install ${needed[*]} ${optional[*]}"
fi
[ $# -eq 0 ] || echo "$1"
if [ ${#needed[@]} -gt 0 ] || { [ ${#optional[@]} -gt 0 ] && may_install_unasked; }; then install_packages; fi
has_dotnet || install_sdk
src/Scripting/native/build.sh
