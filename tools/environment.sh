# What the scripts that build and run the game share. It is sourced, not run.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1
# The scripts read what it says. All else speaks the desktop's language.
export DOTNET_CLI_UI_LANGUAGE=en
# Who is offline hears of it soon.
export NUGET_ENHANCED_MAX_NETWORK_TRY_COUNT=2
# Services have none.
export HOME=${HOME:-~}

# The .NET that prepare.sh brings goes before the system's, which may be older.
own_dotnet=$HOME/.dotnet/lanternlake
export PATH=$own_dotnet:$PATH
has_dotnet() { dotnet --list-sdks 2> /dev/null | grep '^10\.' > /dev/null; }

fail() { echo "$1" >&2; exit 1; }
# Some steps go on when they are interrupted, and end well. No other follows.
trap 'exit 130' INT

# Several starts at once would get in each other's way. The folder is open as 9.
wait_for_turn() { flock -n 9 || { echo "The game is being built by another ./play or ./test. Waiting for it to finish."; flock 9; }; }

# Reads what a long step says and shows the last of it: on a terminal in one line that moves, in a log as a line of its own now and then.
tell() { # what is being done
  local line part='' last='' text state width begun=$SECONDS next=$SECONDS every=15
  [ ! -t 1 ] || every=1
  while true; do
    state=0; IFS= read -r -t 1 line || state=$?
    # Whoever waits in vain for the end of a line has its beginning already.
    part+=$line
    if [ "$state" = 0 ]; then last=$part part=''; elif [ "$state" -le 128 ]; then break; fi
    [ "$SECONDS" -ge "$next" ] || continue
    next=$((SECONDS + every))
    text="$1 ... $last" line="${last:+, }$((SECONDS - begun)) s"
    if [ -t 1 ]; then
      { width=$(tput -T xterm cols 2>&3); } 3>&1
      text=${text:0:width - ${#line} - 3} # and room for ^C
      printf '\r\033[K%s' "$text$line"
    else
      echo "$text$line"
    fi
  done
  [ ! -t 1 ] || printf '\r\033[K'
}

# Does something long, shows how it goes, and says why when it fails.
step() { # what is being done, what sed shows of its output, the command
  local said
  # Nothing is written, so this works on a full disk. What shows the progress lives as long as the command does.
  { said=$("${@:3}" 2>&1 | (trap '' INT; tee >(sed -unE "$2" | tell "$1" >&3))); } 3>&1 && return
  # Each project repeats what all of them lack. Errors without numbers stand at the end.
  { printf '%s\n' "$said" | grep -E '(error|warning) [A-Z]*[0-9]*:' \
    | sed -E "s/.* NU1301:.*/Cannot download the NuGet packages. Check your internet connection./; s/ \[[^]]*\]$//; s/^[^(]*proj : //" \
    | awk '!told[$0]++ && lines++ < 50' || printf '%s\n' "$said" | grep -v '^[dp][lm]status:' | tail -20; } >&2
  return 1
}

# Compilers that wait for more would stay behind with over a gigabyte.
build() { # project, further options
  step "Building" 's/^ *Determining projects.*/its packages/p; s/^ *([A-Za-z.]+) -> .*/\1/p; s/^ *(Packing .*)/\1/p' \
    dotnet build "$@" -v:m -nologo -tl:off -nodeReuse:false -p:UseSharedCompilation=false
}
