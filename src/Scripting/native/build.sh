#!/usr/bin/env bash
# Builds libgamelua, which contains the script interpreter, its JSON, socket and Protocol Buffers modules, and the client's own code (gate.c,
# budget.c, long.c, protocol.c). The interpreter and its modules are built from the distribution's source packages.
#
# The library is written to .cache/native/ and rebuilt only when a file in this folder changes. The source packages are downloaded there once.
# Requires gcc, make and dpkg-dev, but not root. Errors are reported in one line, with details in .cache/native/build.log.
set -euo pipefail

here=$(cd "$(dirname "${BASH_SOURCE[0]}")" && pwd)
out=$(cd "$here/../../.." && pwd)/.cache/native
library=$out/libgamelua.so
. "$here/../../../tools/environment.sh"
sources=$out/sources
log=$out/build.log

fail() { echo "Cannot build the script library: $1. Details: $log" >&2; exit 1; }

hash=$(cd "$here" && cat ./*.c ./*.h ./*.sh | sha256sum | cut -d' ' -f1)
is_current() { [ -s "$library" ] && [ "$(cat "$out/hash" 2>/dev/null)" = "$hash" ]; }
# If the library is up to date, exit before writing anything. The folder may be read-only for this user.
! is_current || exit 0
mkdir -p "$out"
exec 9>"$out/lock"
flock 9
! is_current || exit 0

: > "$log"
for tool in gcc make apt-get dpkg-source flock; do
  command -v "$tool" >/dev/null || fail "$tool is missing (install gcc, make and dpkg-dev)"
done

work=$(mktemp -d)
exec > >(trap '' INT; show_progress "Building the script library")
teller=$!
trap 'rm -rf "$work"; exec >&-; wait "$teller"' EXIT

# Source packages are disabled on a fresh machine. This uses a copy of the machine's package lists with source packages enabled so that its package
# manager is not changed.
fetch_sources() {
  mkdir -p "$work/parts" "$work/lists/partial" "$work/cache/archives/partial"
  local file
  for file in /etc/apt/sources.list.d/*.sources; do
    [ -f "$file" ] && sed -E 's/^Types:.*/Types: deb-src/' "$file" > "$work/parts/$(basename "$file")"
  done
  for file in /etc/apt/sources.list /etc/apt/sources.list.d/*.list; do
    [ -f "$file" ] && sed -nE 's/^[[:space:]]*deb[[:space:]]/deb-src /p' "$file" > "$work/parts/$(basename "$file" .list).list"
  done
  local options=(-o Dir::Etc::SourceList=/dev/null -o "Dir::Etc::SourceParts=$work/parts"
    -o "Dir::State::Lists=$work/lists" -o "Dir::Cache=$work/cache" -o "APT::Sandbox::User=$(id -un)")
  rm -rf "$sources" "$sources.new"
  mkdir "$sources.new"
  cd "$sources.new"
  # Errors in individual lists do not matter as long as all source packages are found.
  apt-get "${options[@]}" -q update >> "$log" 2>&1 || true
  apt-get "${options[@]}" -q --only-source source luajit lua-cjson luasocket >> "$log" 2>&1 \
    && mv "$sources.new" "$sources"
}
echo "downloading sources"
[ -d "$sources" ] || (fetch_sources) || fail "the source packages luajit, lua-cjson and luasocket could not be downloaded"

# Build in a copy so that an interrupted build leaves the original sources unchanged.
cp -r "$sources"/*/ "$work"
jit=$(echo "$work"/luajit-*/); json=$(echo "$work"/lua-cjson-*/); socket=$(echo "$work"/luasocket-*/)

# Let pattern matching check the script's time limit (see budget.c).
sed -i 's/^  if (++ms->depth > LJ_MAX_XLEVEL)$/  void gate_check_time(lua_State *); gate_check_time(ms->L);\n &/' "$jit/src/lib_string.c"
# Scripts are downloaded content, so the interpreter is built without access to native code (FFI).
echo "interpreter"
make -C "$jit/src" -j"$(nproc)" libluajit.a BUILDMODE=static \
  XCFLAGS="-fPIC -DLUAJIT_DISABLE_FFI" >> "$log" 2>&1 || fail "the interpreter does not compile"

echo "modules"
flags=(-O2 -fPIC -fvisibility=hidden -I"$jit/src" -DNDEBUG -DLUAJIT_DISABLE_FFI)
objects=()
compile() { # folder, further flags, files
  local folder=$1 extra=$2 file object; shift 2
  for file in "$@"; do
    object=$work/$(basename "$folder")-${file%.c}.o
    # shellcheck disable=SC2086
    gcc "${flags[@]}" $extra -c "$folder/$file" -o "$object" >> "$log" 2>&1 || fail "$file does not compile"
    objects+=("$object")
  done
}
compile "$here" "-std=gnu11 -Wall -Wextra -Werror" gate.c budget.c long.c protocol.c
# Rename luaL_setfuncs, because the interpreter has its own. Limit the size of encoded JSON, because it is outside the interpreter's memory limit and
# running out of memory ends the process.
sed -i -e 's/luaL_setfuncs/json_setfuncs/g' \
  -e 's/^    switch (lua_type(l, -1)) {$/    if (strbuf_length(json) > 64 << 20) luaL_error(l, "the text is too long");\n &/' "$json/lua_cjson.c"
compile "$json" "" lua_cjson.c strbuf.c fpconv.c
compile "$socket/src" "-DLUASOCKET_NODEBUG" auxiliar.c buffer.c compat.c except.c inet.c io.c luasocket.c mime.c \
  options.c select.c tcp.c timeout.c udp.c usocket.c

# budget.c replaces or extends three functions of the interpreter.
gcc -shared -Wl,-Bsymbolic,--wrap=lj_vm_call,--wrap=lj_record_setup,--wrap=lj_str_find -o "$work/libgamelua.so" "${objects[@]}" \
  -Wl,--whole-archive "$jit/src/libluajit.a" -Wl,--no-whole-archive -lm -ldl >> "$log" 2>&1 || fail "the linker failed"

for notice in "$jit/COPYRIGHT" "$json/LICENSE" "$socket/LICENSE"; do
  printf '== %s ==\n' "$(basename "$(dirname "$notice")")"; cat "$notice"; echo
done > "$out/libgamelua.notices.txt"

# Replace the library in one step. Running programs keep using the old file.
mv -f "$work/libgamelua.so" "$library"
echo "$hash" > "$out/hash"
