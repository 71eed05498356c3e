"""What follows from a scene's things: the picture of its map, and the grid of where one can walk."""
import math
import struct
import sys

from files import write
from scenes import COLORS, THINGS
from shapes import write_picture

# The ground's side; the picture shows a margin around it, so that the minimap never reaches its edge.
SIDE, MARGIN = 100, 25


def footprints(things, x=0, z=0, turn=0):
    """Of each shape: a test whether it covers a point, its colour, and whether it stands in the way."""
    for thing in things:
        dx, _, dz = thing["position"]
        if "children" in thing:
            yield from footprints(thing["children"], dx, dz, math.radians(thing["rotation"][1]))
            continue
        # A model file has no colour for the map, and may have no components.
        renderer = {} if "model" in thing else thing["components"][0]
        if "Mesh" not in renderer:
            continue
        color = renderer.get("Materials", [""])[0].split("/")[-1][:-4]
        if color not in COLORS:
            sys.exit('"%s" at %s has no picture for the map: its first component must be a "MeshRenderer", with one of '
                     "the COLORS of scenes.py." % (thing["name"], thing["position"]))
        rounded = any(name in renderer["Mesh"] for name in ("Ball", "Boulder", "Pool", "Pillar", "Disc", "Cone"))

        def covers(px, pz, dx=dx, dz=dz, size=thing["scale"], is_round=rounded):
            u = ((px - x) * math.cos(turn) - (pz - z) * math.sin(turn) - dx) / size[0]
            v = ((px - x) * math.sin(turn) + (pz - z) * math.cos(turn) - dz) / size[2]
            return (math.hypot(u, v) if is_round else max(abs(u), abs(v))) < .5
        # One walks on what is ground.
        yield covers, color, len(thing["components"]) > 1 and thing.get("layer") != "NavMesh"


def write_map(name, ground, shapes):
    def paint(px, py):
        x, z = px - MARGIN, SIDE + MARGIN - py
        if not (0 < x < SIDE and 0 < z < SIDE):
            return 60, 70, 70
        color = next((color for covers, color, _ in reversed(shapes) if covers(x, z)), ground)
        return [round(255 * part) for part in COLORS[color]]
    write_picture("Maps/" + name, SIDE + 2 * MARGIN, SIDE + 2 * MARGIN, paint, built_in=False)


def write_grid(name, shapes):
    free = [not any(solid and covers(x + .5, z + .5) for covers, _, solid in shapes)
            for z in range(SIDE) for x in range(SIDE)]
    bits = sum(bit << i for i, bit in enumerate(free)).to_bytes(len(free) // 8, "little")
    head = struct.pack("<ffiifi", 0, 0, SIDE, SIDE, 1, len(bits))
    write("resources/AllPrefabs/Configs/SceneData/%s.bytes" % name, head + bits + bytes(4))


def make():
    for name in ("village", "valley", "ridge", "cave"):
        ground, things = THINGS[name]
        shapes = list(footprints(thing for thing in things if "position" in thing))
        write_map(name, ground, shapes)
        write_grid(name, shapes)
