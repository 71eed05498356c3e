"""Writes the files of the sample world: below "resources" what comes in bundles, below "content" what is built in."""
import json
import os
import re
import sys

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
# With --check nothing is written; these are the files that would change.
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
