#!/bin/bash
# build.sh PRESET [TARGET ...]: configures when needed and builds; quiet unless something fails.
set -euo pipefail
cd "$(dirname "$0")/.."
preset=$1
shift
log=build/$preset.log
mkdir -p build
echo "building ($preset) ..."
if ! { cmake --preset "$preset" && cmake --build "build/$preset" ${*:+--target "$@"}; } >"$log" 2>&1; then
  grep -E 'error|undefined reference|FAILED' -A4 "$log" | head -60 || true
  echo "build failed; all of it is in $log" >&2
  exit 1
fi
