#!/bin/bash
# build.sh PRESET [TARGET ...]: configures when needed and builds; quiet unless something fails, and then it shows the
# errors of all files. RAVO_JOBS bounds the compilers; RAVO_PROGRESS=1 shows the build as it goes.
set -euo pipefail
cd "$(dirname "$0")/.."
preset=$1
shift
log=build/$preset.log
# A compiler fills some hundred megabytes of memory. In huge pages that takes a fifth less processor time.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=$((16 << 20))
mkdir -p build
. tools/lock-tree.sh

# Ninja takes a source that was edited while it compiled for compiled: its output is newer. So is that of an older file
# that was put in its place. These are made newer; other sources keep their times, for the editors that have them open.
begun=build/$preset.begun
finished=build/$preset/.ninja_log  # written to after each output
if [ -e "$begun" ] && [ -e "$finished" ]; then
  find . \( -path ./build -o -path ./.git \) -prune -o \
    -type f -cnewer "$begun" ! -newer "$finished" -exec touch -c {} + || true
fi
touch "$begun"

build() {
  local home  # the tree that was configured: another one where this is a copy, or was moved
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || true)
  if [ ! "$home" -ef . ] || [ ! "build/$preset/build.ninja" -nt CMakePresets.json ]; then
    cmake --fresh --preset "$preset" || return
  fi
  ninja -C "build/$preset" -j"${RAVO_JOBS:-$(nproc)}" -k0 "$@"
}

# Each error once, with the line of ours that led to it; the whole log where no compiler spoke.
show_errors() {
  sed -E "s#(\.\./)+##g; s#$PWD/##g" "$log" |
    grep -E 'error[: ]|required from here|^>>> |note: .*(previous|originally|declared private)' |
    grep -vE '^(env |: && |collect2|ninja: )' | cut -c1-300 | awk '!seen[$0]++' | head -60 | grep . ||
    grep -v '^\[' "$log" | cut -c1-300 | tail -40
}

echo "building ($preset) ..."
if [ -n "${RAVO_PROGRESS:-}" ]; then
  build "$@"
elif ! build "$@" >"$log" 2>&1; then
  show_errors
  echo "build failed; all of it is in $log" >&2
  exit 1
fi
