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
# Heavy headers cost seconds in every file that includes them: they stay behind a .cpp. Two headers hold asio for their
# own folder.
folders=(engine src server res rig app)
hits=$(grep -rnE --include='*.h' '^#include <(nlohmann|asio|spdlog|SDL|epoxy|curl|sqlite3|openssl|zip|pugixml)' "${folders[@]}" |
       grep -vE '^engine/net/(Link|IoThread)\.h:'
       grep -rnE '^#include "engine/net/(Link|IoThread)' "${folders[@]}" | grep -v '^engine/net/')
[ -z "$hits" ] || { echo "$hits"; fault=1; }
exit $fault
