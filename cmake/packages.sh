# Installs the Debian packages that are missing. Sourced by ./play and ./check.
packages="clang-16 libclang-rt-16-dev mold ninja-build cmake pkg-config ca-certificates \
  libsdl2-dev libsdl2-image-dev libepoxy-dev libgl1-mesa-dri libegl-dev libgles-dev libfreetype-dev libharfbuzz-dev \
  libfribidi-dev libbox2d-dev libopenal-dev libvorbis-dev libcurl4-openssl-dev libcpp-httplib-dev libssl-dev \
  fonts-bebas-neue fonts-lato fonts-dejavu-core libgtest-dev libgmock-dev libbenchmark-dev"

missing=
command -v apt-get >/dev/null || {
  echo "This isn't Debian, so nothing is installed. What the build misses is among: $packages" >&2
  packages=
}
for package in $packages; do
  dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
done
if [ -n "$missing" ]; then
  by_hand="apt-get update && apt-get install$missing"
  as_root=
  [ "$(id -u)" = 0 ] || as_root=$(command -v sudo) || {
    echo "Some packages are missing. Run this once as root: $by_hand" >&2
    exit 1
  }
  echo "Installing:$missing"
  # sudo keeps no variables, so they are set inside.
  $as_root sh -c "apt-get update -q && DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends \
      -o DPkg::Lock::Timeout=600 $missing" || {
    echo "The packages could not be installed. Connected to a network, run this once as root: $by_hand" >&2
    exit 1
  }
fi
