#!/bin/bash
# readme-pictures.sh: plays four journeys and keeps one picture of each, small, in docs/pictures/.
# Needs Debian's python3-pil.
set -euo pipefail
cd "$(dirname "$0")/.."

shots=$(mktemp -d)
trap 'rm -rf "$shots"' EXIT

# keep JOURNEY PICTURE NAME
keep() {
  build/dev/ravo --journey "tests/journeys/$1.journey" --pictures "$shots"
  /usr/bin/python3 - "$shots/$2.png" "docs/pictures/$3.jpg" <<'PYTHON'
import sys
from PIL import Image
Image.open(sys.argv[1]).convert("RGB").resize((768, 432), Image.LANCZOS).save(sys.argv[2], quality=85, optimize=True)
PYTHON
}

tools/build.sh dev ravo packages
mkdir -p docs/pictures
keep activities activities_lobby lobby
keep slot_circus circus slot
keep daily_slot daily_machine daily-slot
keep atw atw_main around-the-world
