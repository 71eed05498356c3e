"""Skeletons, the shapes that hang on them and their clips, written as binary glTF.

Everything here is in the engine's space (x right, y up, z forward) and is mirrored when it is written.
"""
import json
import math
import struct

from files import write
from shapes import SQUARE, normal_of, ring, sides


def tube(top, corners=6):
    lower, upper = ring(.5, -.5, corners), ring(.5 * top, .5, corners)
    return sides(lower, upper) + [lower[::-1]] + ([upper] if top else [])


def box():
    lower, upper = ([(x, y, z) for x, _, z in SQUARE] for y in (-.5, .5))
    return sides(lower, upper) + [lower[::-1], upper]


def ball():
    belts = [ring(.5 * math.sin(math.pi * i / 4), -.5 * math.cos(math.pi * i / 4), 6) for i in range(1, 4)]
    belts = [[(0, -.5, 0)] * 6] + belts + [[(0, .5, 0)] * 6]
    return [face for i in range(4) for face in sides(belts[i], belts[i + 1])]


def skull():
    """Flat in front and steep at the cheeks, which would be in the dark otherwise."""
    belts = [[turned(point, (0, 22.5, 0)) for point in ring(radius, height, 8)]
             for radius, height in ((.42, -.5), (.52, -.2), (.54, .2), (.44, .5))]
    return [face for lower, upper in zip(belts, belts[1:]) for face in sides(lower, upper)] + [
        belts[0][::-1], belts[-1]]


# Shapes of one unit in size, around their middle.
BOX, BALL, TUBE, SKIRT, CONE = box(), ball(), tube(1), tube(.6), tube(0)


def product(a, b):
    (ax, ay, az, aw), (bx, by, bz, bw) = a, b
    return (aw * bx + ax * bw + ay * bz - az * by, aw * by - ax * bz + ay * bw + az * bx,
            aw * bz + ax * by - ay * bx + az * bw, aw * bw - ax * bx - ay * by - az * bz)


def rotation(degrees):
    """About z, then x, then y. A positive x bows what stands up, and swings back what hangs down."""
    x, y, z = (math.radians(angle) / 2 for angle in degrees)
    return product(product((0, math.sin(y), 0, math.cos(y)), (math.sin(x), 0, 0, math.cos(x))),
                   (0, 0, math.sin(z), math.cos(z)))


def turned(point, degrees):
    x, y, z, w = rotation(degrees)
    return product(product((x, y, z, w), (*point, 0)), (-x, -y, -z, w))[:3]


def mirrored(values):
    """A point or a rotation."""
    return (-values[0], *values[1:]) if len(values) == 3 else (values[0], -values[1], -values[2], values[3])


SKULL = skull()


class Rig:
    """Bones by name, parents first. The first one carries the figure: poses move it by their "shift"."""

    def __init__(self, size=1):
        self.size, self.bones = size, {}

    def bone(self, name, parent, place, turn=(0, 0, 0)):
        """The place is where it rests in the figure. Only a bone that bears nothing may be turned."""
        self.bones[name] = {"parent": parent, "place": tuple(self.size * part for part in place), "turn": turn}

    def offset(self, name):
        bone = self.bones[name]
        start = self.bones[bone["parent"]]["place"] if bone["parent"] else (0, 0, 0)
        return tuple(a - b for a, b in zip(bone["place"], start))


def piece(bone, shape, color, offset, size, turn=(0, 0, 0)):
    """A shape that follows one bone, with its middle at this offset from it."""
    return bone, shape, color, offset, size, turn


def clip(seconds, *keys):
    """Keys are (share of the time, pose); a pose gives the angles of some bones, and the others rest."""
    return [(share * seconds, pose) for share, pose in keys]


def cycle(seconds, pose_at):
    """A loop of the poses that a function gives for the sine and cosine of the way round."""
    return clip(seconds, *((i / 8, pose_at(math.sin(math.pi * i / 4), math.cos(math.pi * i / 4))) for i in range(9)))


class ModelFile:
    def __init__(self, rig):
        self.rig, self.data, self.known = rig, b"", {}
        self.numbers = {name: i for i, name in enumerate(rig.bones)}
        self.content = {"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": []}], "nodes": [], "meshes": [],
                        "skins": [], "materials": [], "accessors": [], "bufferViews": []}
        for name, bone in rig.bones.items():
            self.add_node({"name": name, "translation": mirrored([round(part, 4) for part in rig.offset(name)]),
                           "rotation": mirrored([round(part, 6) for part in rotation(bone["turn"])])}, bone["parent"])

    def add(self, kind, entry):
        self.content.setdefault(kind, []).append(entry)
        return len(self.content[kind]) - 1

    def add_node(self, node, parent=None):
        number = self.add("nodes", node)
        if parent:
            self.content["nodes"][self.numbers[parent]].setdefault("children", []).append(number)
        else:
            self.content["scenes"][0]["nodes"].append(number)

    def accessor(self, rows, kind="f", bounded=False):
        width = len(rows[0])
        data = b"".join(struct.pack("<%d%s" % (width, kind), *(round(n, 5) + 0 for n in row)) for row in rows)
        key = data, width, kind
        if key not in self.known:
            view = self.add("bufferViews", {"buffer": 0, "byteOffset": len(self.data), "byteLength": len(data)})
            self.data += data + b"\0" * (-len(data) % 4)
            entry = {"bufferView": view, "componentType": {"f": 5126, "H": 5123, "B": 5121}[kind], "count": len(rows),
                     "type": {1: "SCALAR", 16: "MAT4"}.get(width, "VEC%d" % width)}
            if bounded:
                entry["min"], entry["max"] = ([round(end(column), 5) for column in zip(*rows)] for end in (min, max))
            self.known[key] = self.add("accessors", entry)
        return self.known[key]

    def add_part(self, name, mesh_name, pieces, material, spot_of):
        """One skinned mesh. `spot_of` tells where the material's picture has a colour."""
        bones = list(dict.fromkeys(one[0] for one in pieces))
        points, normals, spots, joints, corners = [], [], [], [], []
        for bone, shape, color, offset, size, turn in pieces:
            def placed(point):
                point = turned([a * b for a, b in zip(point, size)], turn)
                return mirrored([start + self.rig.size * (a + b)
                                 for start, a, b in zip(self.rig.bones[bone]["place"], offset, point)])
            for face in shape:
                face = [placed(point) for i, point in enumerate(face) if point != face[i - 1]][::-1]
                corners += [(len(points) + j,) for i in range(1, len(face) - 1) for j in (0, i, i + 1)]
                points += face
                normals += [normal_of(face)] * len(face)
                spots += [spot_of(color)] * len(face)
                joints += [(bones.index(bone), 0, 0, 0)] * len(face)
        attributes = {"POSITION": self.accessor(points, bounded=True), "NORMAL": self.accessor(normals),
                      "TEXCOORD_0": self.accessor(spots), "JOINTS_0": self.accessor(joints, "B"),
                      "WEIGHTS_0": self.accessor([(1, 0, 0, 0)] * len(points))}
        mesh = self.add("meshes", {"name": mesh_name, "primitives": [{
            "attributes": attributes, "indices": self.accessor(corners, "H"),
            "material": self.add("materials", {"name": material})}]})
        rests = [mirrored(self.rig.bones[bone]["place"]) for bone in bones]
        inverses = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -x, -y, -z, 1) for x, y, z in rests]
        skin = self.add("skins", {
            "joints": [self.numbers[bone] for bone in bones], "skeleton": 0,
            "inverseBindMatrices": self.accessor(inverses)})
        self.add_node({"name": name, "mesh": mesh, "skin": skin})

    def add_clips(self, clips):
        # Each clip holds every bone that any clip moves, so that no bone stays where the last clip left it.
        moved = [name for name in self.rig.bones if any(name in pose for keys in clips.values() for _, pose in keys)]
        carrier = next(iter(self.rig.bones))
        for name, keys in clips.items():
            tracks = [(bone, "rotation", [rotation(pose.get(bone, (0, 0, 0))) for _, pose in keys]) for bone in moved]
            tracks.append((carrier, "translation", [
                [a + self.rig.size * b for a, b in zip(self.rig.offset(carrier), pose.get("shift", (0, 0, 0)))]
                for _, pose in keys]))
            times = self.accessor([(time,) for time, _ in keys], bounded=True)
            self.add("animations", {
                "name": name,
                "samplers": [{"input": times, "output": self.accessor([mirrored(value) for value in values])}
                             for _, _, values in tracks],
                "channels": [{"sampler": i, "target": {"node": self.numbers[bone], "path": path}}
                             for i, (bone, path, _) in enumerate(tracks)]})

    def write(self, path):
        self.content["buffers"] = [{"byteLength": len(self.data)}]
        text = json.dumps(self.content, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        chunks = b"".join(struct.pack("<I4s", len(data), kind) + data
                          for kind, data in ((b"JSON", text), (b"BIN", self.data)))
        write(path, struct.pack("<4sII", b"glTF", 2, 12 + len(chunks)) + chunks)
