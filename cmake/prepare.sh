# Shared by ./play and ./test: installs what is missing and builds a preset.

packages=(
  build-essential clang-16 libclang-rt-16-dev cmake ninja-build ccache mold pkg-config
  libsdl2-dev libsdl2-image-dev libgles-dev libegl-dev libgl1-mesa-dri libegl-mesa0
  libfreetype-dev libopenal-dev libsndfile1-dev libcurl4-openssl-dev libsqlite3-dev
  nlohmann-json3-dev zlib1g-dev libssl-dev librsvg2-dev libgtest-dev libgmock-dev libbenchmark-dev
)

install_missing() {
  local missing=()
  local installed
  installed=$(dpkg-query -W -f '${Package} ${Status}\n' 2>/dev/null | sed -n 's/ install ok installed$//p')
  for package in "${packages[@]}"; do
    grep -qxF "$package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} -eq 0 ] && return
  echo "Installing what is missing: ${missing[*]}"
  local as_root=()
  if [ "$(id -u)" -ne 0 ]; then
    echo "This needs root rights."
    as_root=(sudo)
  fi
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

build() {
  local preset=$1
  shift
  [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null
  cmake --build --preset "$preset" "$@"
}
