#!/bin/bash
# Installs what is missing to build and run ravo on Debian 12. Says nothing when all is there.
set -euo pipefail

packages=(
  clang-16 clang-format-16 g++ cmake ninja-build pkg-config ccache mold ca-certificates
  libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libepoxy-dev libegl1 libgl1-mesa-dri
  nlohmann-json3-dev libzip-dev libcurl4-openssl-dev libssl-dev libsqlite3-dev libasio-dev libpugixml-dev
  libfmt-dev libspdlog-dev libgtest-dev libgmock-dev libsecret-1-dev libnotify-dev
  librsvg2-dev libfreetype-dev libharfbuzz-dev libpng-dev fonts-dejavu-core fonts-wqy-microhei
)

missing=()
for package in "${packages[@]}"; do
  [ "$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
done
[ ${#missing[@]} -gt 0 ] || exit 0

as_root=()
if [ "$(id -u)" -ne 0 ]; then
  command -v sudo >/dev/null || { echo "setup: run as root, or install sudo, to install: ${missing[*]}" >&2; exit 1; }
  as_root=(sudo)
fi
echo "setup: installing ${missing[*]}"
"${as_root[@]}" apt-get update -qq
"${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
