#!/bin/bash
# check-feature.sh NAME ...: what ./check does for single features. A NAME is any part of a test's name (Suite.Case) or
# of a journey's; capitals, "_" and "-" make no difference. Only the test files that hold such a test are compiled.
set -euo pipefail
cd "$(dirname "$0")/.."
. tools/lock-tree.sh
build=build/dev
logs=$build/checked
# They hold every feature to its server side, its samples, its rows and what it owes.
always="RoutesTest. DialogSamplesTest. ActivityRegistryTest. OwedTest.Each MonthTest.Each"

# Of the lines read, those whose last word holds one of the names.
matching() {
  awk -v names="$*" '
    function plain(text) { gsub(/[-_]/, "", text); return tolower(text) }
    BEGIN { count = split(plain(names), name, " ") }
    { for (i = 1; i <= count; i++) if (index(plain($NF), name[i])) { print; next } }'
}

# "FILE Suite.Case" for each test that is written down, and for each family of cases.
declared_tests() {
  grep -rzoP --include='*Test.cpp' '\n\K\w*TEST\w*\(\s*\w+,\s*\w+' tests | tr -d ' \n' | tr '\0' '\n' |
    sed -E 's/:\w+\(/ /; s/,/./'
}

# The test files to compile. Those called Every...Test.cpp learn the names of their cases from data.
choose_files() {
  declared_tests | matching "$@" | cut -d' ' -f1
  find tests -name 'Every*Test.cpp'
}

# "PROGRAM TEST" for each test that was built, and "journey NAME".
list_tests() {
  basename -s .journey tests/journeys/*.journey | sed 's/^/journey /'
  for program in "$@"; do
    "$build/$program" --gtest_list_tests | awk -v program="$program" '
      /^[^ ]+\.( |$)/ { suite = $1 }
      /^  / { print program, suite $1 }' || { echo "$program can't list its tests" >&2; return 1; }
  done
}

# run PROGRAM NAME: each in a process of its own, as under ctest. The log of a failure stays. In the foreground, Ctrl-C
# ends the tests too.
run() {
  local log=$logs/${2//\//_}.log
  if [ "$1" = journey ]; then
    timeout --foreground 300 "$build/ravo" --journey "tests/journeys/$2.journey" --pictures "$build/pictures"
  else
    SDL_AUDIODRIVER=dummy timeout --foreground 300 "$build/$1" --gtest_brief=1 --gtest_filter="$2"
  fi >"$log" 2>&1 && rm "$log"
}

files=$(choose_files "$@" $always | sort -u)
mkdir -p $build
cmp -s $build/chosen-tests.txt <(echo "$files") || echo "$files" >$build/chosen-tests.txt
programs=$(cut -sd/ -f2 <<<"$files" | uniq | sed 's/^/chosen_/')

# The tools that pack and check resources link the whole client: they are built only when they have something to do.
targets=(ravo $programs)
made=$build/resources-made
if [ ! -e $made ] || [ -n "$(find res cmake tools -newer $made -print -quit)" ]; then
  targets+=(packages checked_resources)
fi
touch $made.now
tools/build.sh dev "${targets[@]}"
mv $made.now $made

rm -rf $logs
mkdir -p $logs
tests=$(list_tests $programs)
chosen=$({ matching "$@" <<<"$tests"; matching $always <<<"$tests"; } | awk '!seen[$0]++')

export build logs
export -f run
status=0
xargs -P"${RAVO_JOBS:-$(nproc)}" -L1 bash -c 'run "$@"' run <<<"$chosen" || status=1

failed=$(find $logs -name '*.log' | sort)
for log in $(head -8 <<<"$failed"); do
  echo "--- $log"
  tail -25 "$log" | cut -c1-300
done
journeys=$(grep -c '^journey ' <<<"$chosen" || true)
echo "ran $(($(wc -l <<<"$chosen") - journeys)) tests and $journeys journeys"
[ -z "$failed" ] || basename -s .log $failed | sed 's/^/FAILED /'
# A new feature has none at first: the tests above have named what else it lacks.
for name in "$@"; do
  [ -n "$(matching "$name" <<<"$tests")" ] || { echo "no test or journey has this in its name: $name" >&2; status=1; }
done
[ $status = 0 ] || exit 1
tools/floors.sh
echo "all passed"
