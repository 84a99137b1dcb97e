# What ./run and ./test share: packages that this machine lacks, and the build. Source it from the
# root of the project. JOBS says how many processors to use; all unless set.

packages="clang-19 llvm-19 libclang-rt-19-dev lld-19 ccache ninja-build cmake pkg-config libsdl2-dev libsdl2-image-dev
  libgles2-mesa-dev libegl1-mesa-dev libgl1-mesa-dri libsimdjson-dev libcurl4-openssl-dev libssl-dev
  zlib1g-dev libzip-dev liblua5.2-dev libvorbis-dev libfreetype-dev libharfbuzz-dev
  libcpp-httplib-dev libsqlite3-dev libtheora-dev libtinygltf-dev
  vorbis-tools
  libgtest-dev libbenchmark-dev fonts-noto-cjk ca-certificates
  python3-shapely python3-numpy python3-pil fonts-dejavu-core"

say() { printf '\n\033[1m%s\033[0m\n' "$*"; }

stop() {
  printf '\n%s\n' "$*" >&2
  exit 1
}

install_packages() {
  local missing=() package installed
  installed=" $(dpkg-query -W -f '${db:Status-Abbrev}${Package} ' $packages 2>/dev/null)"
  for package in $packages; do
    [[ $installed == *" ii $package "* ]] || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  command -v apt-get >/dev/null ||
    stop "This needs Debian 12 or later. On another system, install what ${missing[*]} bring."
  local as_root=()
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null ||
      stop "Packages are missing. As root: apt-get install ${missing[*]}"
    as_root=(sudo)
  fi
  say "Installing ${#missing[@]} packages"
  "${as_root[@]}" apt-get update -q || stop "The package lists could not be fetched."
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends \
    "${missing[@]}" || stop "The packages could not be installed; the reason stands above."
}

# build FOLDER TYPE "TARGETS" [cmake options]
build() {
  local folder=$1 type=$2 targets=$3
  shift 3
  export CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
  export CCACHE_SLOPPINESS=pch_defines,time_macros
  say "Building in $folder"
  # Ninja sets the build up anew by itself when the list of sources changes.
  local call="$type $*"
  [ "$(cat "$folder/call" 2>/dev/null)" = "$call" ] || set_up "$folder" "$type" "$@"
  echo "$call" >"$folder/call"
  ninja -C "$folder" -k 12 -j "${JOBS:-$(nproc)}" $targets ||
    stop "The build failed; the reason stands above."
}

set_up() {
  local folder=$1 type=$2
  shift 2
  cmake -S . -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER=clang++-19 \
    -DCMAKE_CXX_COMPILER_LAUNCHER=ccache -DCMAKE_BUILD_TYPE="$type" "$@" >"$folder.log" 2>&1 ||
    { cat "$folder.log"; stop "The build could not be set up; the reason stands above."; }
  rm "$folder.log"
}
