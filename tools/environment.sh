# Settings and functions shared by the scripts that build and run the game. Source this file instead of running it.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1
# The scripts parse the output of dotnet, so it has to be in English. Everything else uses the system's language.
export DOTNET_CLI_UI_LANGUAGE=en
# Fail quickly when there is no internet connection.
export NUGET_ENHANCED_MAX_NETWORK_TRY_COUNT=2
# HOME is not set in services, but dotnet needs it.
export HOME=${HOME:-~}

# The SDK that prepare.sh installs takes precedence over the system's, which may be older.
own_dotnet=$HOME/.dotnet/lanternlake
export PATH=$own_dotnet:$PATH
has_dotnet() { dotnet --list-sdks 2> /dev/null | grep '^10\.' > /dev/null; }

fail() { echo "$1" >&2; exit 1; }
# Some commands exit successfully when they are interrupted. Without this trap, the script would continue with the next one.
trap 'exit 130' INT

# Waits until no other script is building. The caller has to open the project folder as file descriptor 9.
wait_for_turn() { flock -n 9 || { echo "The game is being built by another ./play or ./test. Waiting for it to finish."; flock 9; }; }

# Reads the output of a long command and shows its latest line. A terminal shows a single line that is updated, and a log gets a new line every
# 15 seconds.
show_progress() { # description
  local line part='' last='' text state width begun=$SECONDS next=$SECONDS every=15
  [ ! -t 1 ] || every=1
  while true; do
    state=0; IFS= read -r -t 1 line || state=$?
    # After a timeout, "line" contains the part of the line that has been received so far.
    part+=$line
    if [ "$state" = 0 ]; then last=$part part=''; elif [ "$state" -le 128 ]; then break; fi
    [ "$SECONDS" -ge "$next" ] || continue
    next=$((SECONDS + every))
    text="$1 ... $last" line="${last:+, }$((SECONDS - begun)) s"
    if [ -t 1 ]; then
      { width=$(tput -T xterm cols 2>&3); } 3>&1
      text=${text:0:width - ${#line} - 3} # Leave room for ^C.
      printf '\r\033[K%s' "$text$line"
    else
      echo "$text$line"
    fi
  done
  [ ! -t 1 ] || printf '\r\033[K'
}

# Runs a long command, shows its progress, and prints its errors if it fails.
step() { # description, sed script that selects the lines to show, command
  local output
  # The output is kept in memory so that this works when the disk is full. The progress display ignores interrupts, because it must not end before
  # the command.
  { output=$("${@:3}" 2>&1 | (trap '' INT; tee >(sed -unE "$2" | show_progress "$1" >&3))); } 3>&1 && return
  # Errors that affect all projects are repeated for each of them, so remove duplicates. If no line has an error code, print the end of the output.
  { printf '%s\n' "$output" | grep -E '(error|warning) [A-Z]*[0-9]*:' \
    | sed -E "s/.* NU1301:.*/Cannot download the NuGet packages. Check your internet connection./; s/ \[[^]]*\]$//; s/^[^(]*proj : //" \
    | awk '!seen[$0]++ && lines++ < 50' || printf '%s\n' "$output" | grep -v '^[dp][lm]status:' | tail -20; } >&2
  return 1
}

# Builds a project without leaving compiler servers behind, which would keep using more than a gigabyte of memory.
build() { # project, more options
  step "Building" 's/^ *Determining projects.*/its packages/p; s/^ *([A-Za-z.]+) -> .*/\1/p; s/^ *(Packing .*)/\1/p' \
    dotnet build "$@" -v:m -nologo -tl:off -nodeReuse:false -p:UseSharedCompilation=false
}
