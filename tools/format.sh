#!/bin/bash
# format.sh          formats every source
# format.sh --check  only names what differs; says nothing when all is well
cd "$(dirname "$0")/.." || exit 1
how=(-i)
[ "${1:-}" != --check ] || how=(--dry-run --Werror)
find app bench engine res rig server src tests tools -name '*.cpp' -o -name '*.h' |
  xargs -P"${RAVO_JOBS:-$(nproc)}" -n40 clang-format-16 "${how[@]}"
