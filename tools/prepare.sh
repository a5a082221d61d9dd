#!/usr/bin/env bash
# Brings in what the machine lacks: system packages, the native script library. Quick when nothing is missing.
set -euo pipefail
cd "$(dirname "$0")/.."

fail() { echo "$1" >&2; exit 1; }

command -v dotnet > /dev/null || fail "The .NET SDK is missing: install version 10 or newer first."
command -v gcc > /dev/null || fail "A C compiler is missing: install gcc first."

missing=()
need() { # command or file, package
  command -v "$1" > /dev/null || [ -e "$1" ] || missing+=("$2")
}
need xvfb-run xvfb
need /usr/share/fonts/truetype/wqy/wqy-microhei.ttc fonts-wqy-microhei
need make make
need dpkg-source dpkg-dev
ldconfig -p | grep -q 'libEGL\.so\.1' || missing+=(libegl1)
ldconfig -p | grep -q 'libGL\.so\.1' || missing+=(libgl1)
ls /usr/lib/*/dri/swrast_dri.so > /dev/null 2>&1 || ls /usr/lib/*/libgallium*.so > /dev/null 2>&1 || missing+=(libgl1-mesa-dri)

if [ ${#missing[@]} -gt 0 ]; then
  as_root=
  if [ "$(id -u)" -ne 0 ]; then
    command -v sudo > /dev/null || fail "Install these packages first: ${missing[*]}"
    as_root=sudo
  fi
  echo "Installing ${missing[*]} ..."
  $as_root apt-get update -qq || fail "The package lists can't be read; install these packages first: ${missing[*]}"
  # Finer type for titles, where the system has it; without it they use the plain one.
  for font in fonts-lxgw-wenkai fonts-vollkorn; do
    apt-cache show "$font" > /dev/null 2>&1 && missing+=("$font")
  done
  DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -qq --no-install-recommends "${missing[@]}" > /dev/null \
    || fail "These packages can't be installed: ${missing[*]}"
fi

[ ! -x src/Scripting/native/build.sh ] || src/Scripting/native/build.sh
