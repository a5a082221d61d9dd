# What the scripts that build and run the game share. It is sourced, not run.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1
# Who is offline hears of it soon.
export NUGET_ENHANCED_MAX_NETWORK_TRY_COUNT=2

# A .NET of one's own goes before the system's, which may be older.
use_own_dotnet() {
  local own=${HOME:-/nowhere}/.dotnet
  ! compgen -G "$own/sdk/10.*" > /dev/null || export PATH=$own:$PATH DOTNET_ROOT=$own
}
use_own_dotnet

fail() { echo "$1" >&2; exit 1; }

# Reads what a long step says and shows the last of it: on a terminal in one line that moves, in a log as a line of its own now and then.
tell() { # what is being done
  local line part='' last='' text state begun=$SECONDS next=$SECONDS every=15
  [ ! -t 1 ] || every=1
  while true; do
    state=0; IFS= read -r -t 1 line || state=$?
    # Whoever waits in vain for the end of a line has its beginning already.
    part+=$line
    if [ "$state" = 0 ]; then last=$part part=''; elif [ "$state" -le 128 ]; then break; fi
    [ "$SECONDS" -ge "$next" ] || continue
    next=$((SECONDS + every))
    text="$1 ... $last${last:+, }$((SECONDS - begun)) s"
    if [ -t 1 ]; then printf '\r\033[K%s' "${text:0:$(($(tput cols 2> /dev/null || echo 80) - 1))}"; else echo "$text"; fi
  done
  [ ! -t 1 ] || printf '\r\033[K'
}

# Builds a project with all that it needs, and says what is at work. Compilers that wait for more would stay behind with over a gigabyte.
build() { # project, further options
  local log=.cache/build.log
  mkdir -p .cache
  dotnet build "$@" -v:m -nologo -tl:off -nodeReuse:false -p:UseSharedCompilation=false 2>&1 | tee "$log" \
    | sed -unE 's/^ *Determining projects.*/its packages/p; s/^ *([A-Za-z.]+) -> .*/\1/p; s/^ *(Packing .*)/\1/p' | tell "Building" && return
  ! grep -q NU1301 "$log" || { echo "Packages from nuget.org are missing, and it can't be reached. Is this machine online?" >&2; return 1; }
  # Each project repeats what all of them lack.
  grep -E '(error|warning) [A-Z]*[0-9]*:' "$log" | sed -E 's/ \[[^]]*\]$//; s/^[^(]*proj : //' | awk '!told[$0]++' | head -50 >&2
  return 1
}
