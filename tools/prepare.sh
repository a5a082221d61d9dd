#!/usr/bin/env bash
# Brings in what the machine lacks: system packages and the native script library. Where nothing is missing, no package tool runs.
set -euo pipefail
cd "$(dirname "$0")/.."
# Packages are set up with tools that "su" leaves out of the path.
PATH=$PATH:${HOME:-}/.dotnet:/usr/sbin:/sbin
sdk=dotnet-sdk-10.0

fail() { echo "$1" >&2; exit 1; }

missing=()
tool() { command -v "$1" > /dev/null || missing+=("$2"); } # program, package
files() { # package, files any of which will do
  local package=$1 file; shift
  for file in "$@"; do [ ! -e "$file" ] || return 0; done
  missing+=("$package")
}
library() { files "$1" /usr/lib/*/$2 /usr/lib/$2 /usr/lib64/$2; } # package, name

dotnet --list-sdks 2> /dev/null | grep -qE '^[1-9][0-9]+\.' || missing+=("$sdk")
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

install_missing() {
  local as_root= font
  command -v apt-get > /dev/null || fail "Install what these Debian packages hold, then start again: ${missing[*]}"
  if [ "$(id -u)" -ne 0 ]; then as_root=$(command -v sudo || echo none); fi
  if [ "$as_root" != none ]; then
    echo "Installing ${missing[*]} ..."
    $as_root apt-get update -qq || fail "The package lists can't be read; install these packages first: ${missing[*]}"
  fi
  if [[ " ${missing[*]} " = *" $sdk "* ]] && ! apt-cache show "$sdk" > /dev/null 2>&1; then
    fail "The .NET 10 SDK is missing, and this system has no package of it: get it at https://dotnet.microsoft.com/download, then start again."
  fi
  [ "$as_root" != none ] || fail "Somebody with the rights to it must install these packages first: ${missing[*]}"
  # Finer type for titles, where the system has it; without it they use the plain one.
  for font in fonts-lxgw-wenkai fonts-vollkorn; do
    ! apt-cache show "$font" > /dev/null 2>&1 || missing+=("$font")
  done
  $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" > /dev/null \
    || fail "These packages can't be installed: ${missing[*]}"
}
[ ${#missing[@]} -eq 0 ] || install_missing

src/Scripting/native/build.sh
