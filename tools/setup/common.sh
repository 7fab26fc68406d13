# What ./run, ./test and ./bench share. They source it from the project's root folder.

say() { echo "== $*"; }
stop() {
  echo "$*" >&2
  [ "$(df --output=avail -k . | tail -n 1)" -gt 51200 ] || echo "The disk is full. Make some room and try again." >&2
  exit 1
}

# With --help a script says what stands at its head.
tell_help() { sed -n '2,/^[^#]/s/^# \?//p' "$1"; }

# Installs what packages.txt lists and this machine doesn't have.
install_packages() {
  local wanted missing admin=""
  wanted=$(grep -v '^#' packages.txt)
  command -v dpkg-query >/dev/null || { say "This isn't Debian: see packages.txt for what Vorlix needs."; return; }
  missing=$(comm -23 <(sort <<<"$wanted") <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort))
  [ -z "$missing" ] && return
  say "Vorlix needs these packages of Debian, and what they need themselves:" $missing
  if [ "$(id -u)" != 0 ]; then
    admin="sudo"
    [ -t 0 ] || admin="sudo -n"  # nobody is there to type a password
    [ -t 0 ] && say "sudo may ask for your password to install them"
    $admin true || stop "Ask an administrator to run: apt-get install" $missing
  fi
  say "Installing them. That may take some minutes"
  local log
  log=$(mktemp)
  $admin apt-get -qq update >"$log" 2>&1
  $admin env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=300 -o Dpkg::Use-Pty=0 \
    install -y --no-install-recommends $missing >>"$log" 2>&1 && rm "$log" && return
  grep -qE "Temporary failure resolving|Could not (resolve|connect)|Network is unreachable" "$log" &&
    stop "The packages can't be fetched: is this computer connected to the internet?"
  grep '^E:' "$log" | head -n 5
  stop "Some packages couldn't be installed; $log tells all."
}

# configure test|release
configure() {
  local sanitize=OFF log="build/$1/build.log"
  [ "$1" = test ] && sanitize=ON
  mkdir -p "build/$1"
  cmake -S . -B "build/$1" -G Ninja -DSANITIZE=$sanitize >"$log" 2>&1 ||
    { tail -n 40 "$log"; stop "build/$1 can't be configured; all of it is in $log."; }
}

# How far a build is, for whoever watches it.
show_progress() {
  local line
  while read -r line; do
    [[ -t 1 && $line == \[* ]] && printf '\r   %s' "${line%%]*}]"
  done
  [ -t 1 ] && printf '\r\e[K'
}

# build test|release TARGET...: quiet unless something fails.
build() {
  local folder="build/$1" log="build/$1/build.log"
  shift
  say "Building $folder"
  NINJA_STATUS="[%p] " ninja -C "$folder" -j "${JOBS:-$(nproc)}" "$@" 2>&1 | tee "$log" | show_progress
  [ "${PIPESTATUS[0]}" = 0 ] ||
    { grep -m 3 -A 30 -E 'FAILED:|error:' "$log" || tail -n 40 "$log"; stop "The build failed; all of it is in $log."; }
}

# What cards and pages show of the routes. Without photographs they show drawings.
take_photos() {
  tools/photos/photos || say "Drawings stand in for photographs of some routes."
}

# What the app downloads and what the service tells of it. Several journeys may ask for it at once.
pack_content() {
  flock build build/release/vorlix-pack content build/content >build/pack.log 2>&1 ||
    { cat build/pack.log; stop "The content can't be packed."; }
}
