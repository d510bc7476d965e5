#!/bin/bash
# Each floor includes only from the floors below it; the client's folders never include each other in a circle, and a
# class lies in one of them. Prints what breaks that.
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

# The client's floors, from below. A folder is src/UI/Language, or src/UI for what lies directly in it.
client=(
  'Absent Common Event HControllers Include Journey Network RavoPlugins UI'
  'Controllers Model'
  Hosts
  Systems
  Entrance
)
includes=$(grep -rE --include='*.h' --include='*.cpp' '^#include "src/' src | awk -F'[:"]' '
  function folder(path,  n, p) { n = split(path, p, "/"); return p[1] "/" p[2] (n > 3 ? "/" p[3] : "") }
  folder($1) != folder($3) { print folder($1), folder($3), $1 }')
for ((i = 0; i < ${#client[@]}; i++)); do
  floor=$(grep -E "^src/(${client[i]// /|})[/ ]" <<<"$includes")
  higher="${client[*]:i+1}"
  hits=$(grep -E "^\S+ src/(${higher// /|})[/ ]" <<<"$floor") && {
    awk '{ print $3 ": includes from " $2 ", a higher floor" }' <<<"$hits"
    fault=1
  }
  circle=$(cut -d' ' -f1,2 <<<"$floor" | sort -u | tsort 2>&1 >/dev/null) || {
    echo "these include each other in a circle:" $(sed -n 's/^tsort: src/src/p' <<<"$circle")
    fault=1
  }
done

# A class has its sources in the folder of its header: src/Systems/Badge, or a whole folder like src/Model.
hits=$(grep -rE --include='*.h' --include='*.cpp' '^(class|struct) \w+.*[^;]$|^[A-Za-z][^(={]*::~?\w+\(' src | awk -F: '
  function home(path,  n, p) { n = split(path, p, "/"); return p[2] ~ /^(Controllers|Hosts|Systems)$/ && n > 3 ? p[2] "/" p[3] : p[2] }
  { path = $1; text = substr($0, length(path) + 2) }
  path ~ /h$/ && sub(/^(class|struct) /, "", text) { sub(/[^A-Za-z0-9_].*/, "", text); homes[text] = homes[text] " " home(path) " " }
  path ~ /cpp$/ && sub(/::~?[A-Za-z0-9_]+\(.*/, "", text) { sub(/.*[^A-Za-z0-9_]/, "", text); parts[path " " text] }
  END {
    for (part in parts) {
      split(part, p, " ")
      if (p[2] in homes && !index(homes[p[2]], " " home(p[1]) " ")) print p[1] ": is part of " p[2] ", of" homes[p[2]]
    }
  }' | sort)
[ -z "$hits" ] || { echo "$hits"; fault=1; }

# Heavy headers cost seconds in every file that includes them: they stay behind a .cpp. Two headers hold asio for their
# own folder.
folders=(engine src server res rig app)
hits=$(grep -rnE --include='*.h' '^#include <(nlohmann|asio|spdlog|SDL|epoxy|curl|sqlite3|openssl|zip|pugixml)' "${folders[@]}" |
       grep -vE '^engine/net/(Link|IoThread)\.h:'
       grep -rnE '^#include "engine/net/(Link|IoThread)' "${folders[@]}" | grep -v '^engine/net/')
[ -z "$hits" ] || { echo "$hits"; fault=1; }
exit $fault
