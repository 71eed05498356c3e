"""Writes the files of the sample world: below "resources" what comes in bundles, below "content" what is built in."""
import json
import os
import re
import sys

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
# With --check no file is written; CHANGED lists the files that would change.
CHECKS, CHANGED = "--check" in sys.argv, []


def write(path, data):
    path = os.path.join(ROOT, path)
    if CHECKS:
        if not os.path.exists(path) or open(path, "rb").read() != data:
            CHANGED.append(path)
        return
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "wb") as file:
        file.write(data)


def write_json(path, content):
    # Lists of numbers and short texts on one line.
    text = re.sub(r"\[\s+([^][{}]+?)\s+\]", lambda found: "[%s]" % re.sub(r"\s*\n\s*", " ", found[1]),
                  json.dumps(content, indent=1, ensure_ascii=False))
    write(path, (text + "\n").encode())


def write_clip(path, seconds, target, places, turns=()):
    """Moves what plays it, or the target below that. Keys are (time, (x, y, z)); turns are Euler angles."""
    def curves(keys):
        return [{"Keys": [(time, value[axis]) for time, value in keys]} for axis in range(3)]
    track = {"Path": target, "Position": curves(places), **({"Rotation": curves(turns)} if turns else {})}
    write_json("resources/" + path, {"class": "Clip", "Length": seconds, "Tracks": [track]})
