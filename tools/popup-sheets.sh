#!/bin/bash
# popup-sheets.sh [--portrait] [--language NAME] [--popup PATTERN]: contact sheets of the popups of the rotation,
# in build/popup-sheets/; with a pattern ("deal|fund"), of all popups whose keys match. Needs Debian's python3-pil.
set -euo pipefail
cd "$(dirname "$0")/.."

folder=build/popup-sheets
tools/build.sh dev ravo packages
rm -rf "$folder"
mkdir -p "$folder/single"
build/dev/ravo --popups "$folder/single" "$@" >"$folder/faults.log" 2>&1 || true
/usr/bin/python3 - "$folder" "$*" <<'PYTHON'
import json, sys
from pathlib import Path
from PIL import Image, ImageDraw, ImageFont

folder, options = Path(sys.argv[1]), sys.argv[2]
rotation = [name for lane in sorted(Path("res/config/calendar").glob("*.json")) for name in json.loads(lane.read_text())]
pictures = sorted((folder / "single").glob("*.png"))
if "--popup" not in options:
    owner = lambda key: max((name for name in rotation if key.startswith(name)), key=len, default=rotation[0])
    pictures.sort(key=lambda picture: (rotation.index(owner(picture.stem)), picture.stem))

columns, rows, size = (6, 2, (256, 455)) if "--portrait" in options else (3, 4, (512, 288))
caption = 18
font = ImageFont.truetype("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf", 13)
for start in range(0, len(pictures), columns * rows):
    sheet = Image.new("RGB", (columns * size[0], rows * (size[1] + caption)), "#181620")
    for index, picture in enumerate(pictures[start:start + columns * rows]):
        x, y = index % columns * size[0], index // columns * (size[1] + caption)
        sheet.paste(Image.open(picture).convert("RGB").resize(size, Image.LANCZOS), (x, y + caption))
        ImageDraw.Draw(sheet).text((x + 4, y + 1), picture.stem, "#fff", font)
    sheet.save(folder / f"{start // (columns * rows) + 1:02}.png")
PYTHON
ls "$folder"/*.png
