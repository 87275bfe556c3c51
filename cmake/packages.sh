# Installs the Debian packages that are missing. Sourced by ./play and ./check.
packages="clang-16 libclang-rt-16-dev mold ninja-build cmake pkg-config ca-certificates \
  libsdl2-dev libsdl2-image-dev libepoxy-dev libgl1-mesa-dri libegl-dev libgles-dev libfreetype-dev libharfbuzz-dev \
  libbox2d-dev libopenal-dev libvorbis-dev libcurl4-openssl-dev libcpp-httplib-dev libssl-dev \
  fonts-bebas-neue fonts-lato fonts-dejavu-core libgtest-dev libgmock-dev libbenchmark-dev"

missing=
for package in $packages; do
  dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
done
if [ -n "$missing" ]; then
  echo "Installing:$missing"
  as_root=
  [ "$(id -u)" = 0 ] || as_root=sudo
  if [ -n "$as_root" ] && ! command -v sudo >/dev/null; then
    echo "Run this once as root: apt-get install$missing" >&2
    exit 1
  fi
  $as_root apt-get update -q
  # shellcheck disable=SC2086
  DEBIAN_FRONTEND=noninteractive $as_root apt-get install -q -y --no-install-recommends $missing
fi
