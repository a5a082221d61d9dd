#!/usr/bin/env bash
# prepare.sh [NOTICE]: brings in what the machine lacks: system packages, the .NET SDK and the native script library. Where nothing is
# missing, no package tool runs. Says NOTICE first, unless there is no way to go on.
set -euo pipefail
cd "$(dirname "$0")/.."
. tools/environment.sh
# Packages are set up with tools that "su" leaves out of the path.
PATH=$PATH:/usr/sbin:/sbin
sdk=dotnet-sdk-10.0 sdk_script=https://dot.net/v1/dotnet-install.sh

missing=()
tool() { command -v "$1" > /dev/null || missing+=("$2"); } # program, package
files() { # package, files any of which will do
  local package=$1 file; shift
  for file in "$@"; do [ ! -e "$file" ] || return 0; done
  missing+=("$package")
}
library() { files "$1" /usr/lib/*/$2 /usr/lib/$2 /usr/lib64/$2; } # package, name
has_sdk() { dotnet --list-sdks 2> /dev/null | grep -q '^10\.'; }

library libicu-dev 'libicuuc.so.*' # the library's own package is called anew with each version
library libegl1 libEGL.so.1
library libgl1 libGL.so.1
library libxrandr2 libXrandr.so.2 # message boxes crash without it
files ca-certificates /etc/ssl/certs/ca-certificates.crt /etc/ssl/cert.pem
files fonts-wqy-microhei /usr/share/fonts/truetype/wqy/wqy-microhei.ttc
if [ ! -e .cache/native/libgamelua.so ]; then
  tool gcc gcc
  tool make make
  tool dpkg-source dpkg-dev
  files libc6-dev /usr/include/stdio.h
fi

has_package() { apt-cache show "$1" > /dev/null 2>&1; }
may_install() { [ "$(id -u)" -eq 0 ] || command -v sudo > /dev/null; }
if ! has_sdk; then
  if may_install && has_package "$sdk"; then missing+=("$sdk"); else tool curl curl; fi
fi

install_missing() {
  local as_root= log=.cache/apt.log font
  if [ "$(id -u)" -ne 0 ]; then
    as_root=sudo
    echo "These packages are missing: ${missing[*]}"
    sudo true || fail "They can't be installed without your password; start again, or let somebody else install them."
  fi
  $as_root apt-get update -q 2> "$log" | tell "Reading the package lists" || { cat "$log" >&2; fail "The package lists can't be read; install these packages first: ${missing[*]}"; }
  # On a fresh system only the lists tell that there is a package. The fonts are finer type for titles: without them these use the plain one.
  has_sdk || ! has_package "$sdk" || missing+=("$sdk")
  for font in fonts-lxgw-wenkai fonts-vollkorn; do ! has_package "$font" || missing+=("$font"); done
  echo "Installing ${missing[*]}"
  $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends \
    -o APT::Status-Fd=1 -o APT::Keep-Downloaded-Packages=false "${missing[@]}" 2> "$log" \
    | sed -unE 's/^(dl|pm)status:[^:]*:([0-9]+)[^:]*:(.*)/\3, \2 %/p' | tell "Installing packages" \
    || { cat "$log" >&2; fail "These packages can't be installed: ${missing[*]}"; }
}

install_sdk() {
  local script=.cache/dotnet-install.sh
  echo "The .NET 10 SDK comes from its makers, 230 MB from $sdk_script, and goes to $HOME/.dotnet."
  curl -fsSL --proto =https --retry 2 -o "$script" "$sdk_script" \
    && bash "$script" --channel 10.0 --install-dir "$HOME/.dotnet" 2>&1 | sed -u 's/^dotnet-install: //' | tell "Installing the .NET SDK" \
    && use_own_dotnet && has_sdk || fail "The .NET 10 SDK can't be installed: get it at https://dotnet.microsoft.com/download, then start again."
}

if [ ${#missing[@]} -gt 0 ]; then
  command -v apt-get > /dev/null || fail "Install what these Debian packages hold, then start again: ${missing[*]}"
  may_install || fail "Packages are missing that only an administrator can install: apt-get install ${missing[*]}"
fi
[ $# -eq 0 ] || echo "$1"
mkdir -p .cache
[ ${#missing[@]} -eq 0 ] || install_missing
has_sdk || install_sdk
src/Scripting/native/build.sh
