#!/bin/bash
# check-feature.sh NAME ...: what ./check does for single features. A NAME is any part of a test's name (Suite.Case) or
# of a journey's; capitals, "_" and "-" make no difference.
set -euo pipefail
cd "$(dirname "$0")/.."
build=build/dev
logs=$build/checked

# Of the lines read, those that hold one of the names.
matching() {
  awk -v names="$*" '
    function plain(text) { gsub(/[-_]/, "", text); return tolower(text) }
    BEGIN { count = split(plain(names), name, " ") }
    { for (i = 1; i <= count; i++) if (index(plain($0), name[i])) { print; next } }'
}

list_tests() {
  "$build/$1" --gtest_list_tests | awk '/^[^ ]+\.( |$)/ { suite = $1 } /^  / { print suite $1 }'
}

# run PROGRAM NAME: each in a process of its own, as under ctest. The log of a failure stays.
run() {
  local log=$logs/${2//\//_}.log
  if [ "$1" = journey ]; then
    timeout 300 "$build/ravo" --journey "tests/journeys/$2.journey" --pictures "$build/pictures"
  else
    SDL_AUDIODRIVER=dummy timeout 300 "$build/$1" --gtest_brief=1 --gtest_filter="$2"
  fi >"$log" 2>&1 && rm "$log"
  return 0
}

targets=(ravo test_client test_server packages)
# The data's checker links the whole client: it is built only when there is something new to check.
if [ ! -e $build/res/.checked ] || [ -n "$(find res tools/checkres* -newer $build/res/.checked -print -quit)" ]; then
  targets+=(checked_resources)
fi
tools/build.sh dev "${targets[@]}"

rm -rf $logs
mkdir -p $logs
chosen=$(
  basename -s .journey tests/journeys/*.journey | matching "$@" | sed 's/^/journey /'
  for program in test_client test_server; do
    list_tests $program | matching "$@" | sed "s/^/$program /"
  done
)
[ -n "$chosen" ] || { echo "no test or journey has this in its name: $*" >&2; exit 1; }

export build logs
export -f run
xargs -P"${RAVO_JOBS:-$(nproc)}" -L1 bash -c 'run "$@"' run <<<"$chosen"

failed=$(find $logs -name '*.log' | sort)
for log in $(head -8 <<<"$failed"); do
  echo "--- $log"
  tail -25 "$log" | cut -c1-300
done
journeys=$(grep -c '^journey ' <<<"$chosen" || true)
echo "ran $(($(wc -l <<<"$chosen") - journeys)) tests and $journeys journeys"
[ -z "$failed" ] || { basename -s .log $failed | sed 's/^/FAILED /'; exit 1; }
tools/floors.sh
echo "all passed"
