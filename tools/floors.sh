#!/bin/bash
# Each floor includes only from the floors below it. Prints what breaks that.
cd "$(dirname "$0")/.." || exit 1
fault=0
forbid() {  # forbid FOLDER 'what its files may not include'
  [ -d "$1" ] || return 0
  local hits
  hits=$(grep -rnE --include='*.h' --include='*.cpp' "^#include \"($2)" "$1") && { echo "$hits"; fault=1; }
}
forbid engine 'app/|rig/|res/|src/|server/|tests/'
forbid server 'app/|rig/|res/|src/|tests/|engine/(scene|render|audio|platform|App)'
forbid src 'app/|rig/|server/|tests/'
forbid rig 'app/|tests/'
forbid res 'app/|rig/|server/|tests/'

# The client's floors (docs/architecture.md), and no circle between the folders of one floor.
forbid src/Hosts 'src/(Systems|Entrance)/'
forbid src/Systems 'src/Entrance/'
floors=(src/Hosts src/Systems)
for floor in "${floors[@]}"; do
  circle=$(grep -rE --include='*.h' --include='*.cpp' "^#include \"$floor/" "$floor" |
           sed -nE "s#^($floor/[^/]+)/[^:]*:.include \"($floor/[^/]+)/.*#\1 \2#p" | sort -u | tsort 2>&1 >/dev/null)
  [ -z "$circle" ] || { echo "$circle"; fault=1; }
done
# A class's functions stand in its header's folder: otherwise an include that goes down may hide a call that goes up.
strays=$(awk '
  FNR == 1 { split(FILENAME, part, "/"); room = " " part[2] "/" part[3] " " }
  FILENAME ~ /h$/ && /^(class|struct) [A-Za-z_0-9]+( final)?( :.*)? ?\{/ { homes[$2] = homes[$2] room }
  FILENAME ~ /cpp$/ && /^[A-Za-z]/ && match($0, /[A-Za-z_0-9]+::~?[A-Za-z_0-9]+\(/) {
    if (substr($0, 1, RSTART - 1) ~ /[({=]/) next
    name = substr($0, RSTART, RLENGTH)
    sub(/::.*/, "", name)
    if (name in homes && !index(homes[name], room)) print FILENAME ":" FNR ": " $0
  }' $(find "${floors[@]}" -name '*.h') $(find "${floors[@]}" -name '*.cpp'))
[ -z "$strays" ] || { echo "$strays"; fault=1; }

# Heavy headers cost seconds in every file that includes them: they stay behind a .cpp. Two headers hold asio for their
# own folder.
folders=(engine src server res rig app)
hits=$(grep -rnE --include='*.h' '^#include <(nlohmann|asio|spdlog|SDL|epoxy|curl|sqlite3|openssl|zip|pugixml)' "${folders[@]}" |
       grep -vE '^engine/net/(Link|IoThread)\.h:'
       grep -rnE '^#include "engine/net/(Link|IoThread)' "${folders[@]}" | grep -v '^engine/net/')
[ -z "$hits" ] || { echo "$hits"; fault=1; }
exit $fault
