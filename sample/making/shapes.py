"""Computes shapes, pictures and sounds."""
import base64
import json
import math
import struct
import zlib

from files import write

# Shapes: lists of faces, each a list of points. Every face is flat and has vertices of its own.

def normal_of(face):
    (ax, ay, az), (bx, by, bz), (cx, cy, cz) = face[0], face[1], face[2]
    ux, uy, uz, vx, vy, vz = bx - ax, by - ay, bz - az, cx - ax, cy - ay, cz - az
    x, y, z = uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx
    length = math.sqrt(x * x + y * y + z * z)
    return x / length, y / length, z / length


def ring(radius, height, count):
    turns = [2 * math.pi * i / count for i in range(count)]
    return [(radius * math.sin(a), height, radius * math.cos(a)) for a in turns]


def sides(lower, upper):
    count = len(lower)
    return [[lower[i], lower[(i + 1) % count], upper[(i + 1) % count], upper[i]] for i in range(count)]


def write_shape(name, faces):
    points, normals, corners = [], [], []
    for face in faces:
        # A tip makes two corners of a side the same.
        face = [p for i, p in enumerate(face) if p != face[i - 1]]
        first = len(points)
        points += face
        normals += [normal_of(face)] * len(face)
        for i in range(1, len(face) - 1):
            corners += [first, first + i, first + i + 1]
    pack = lambda kind, rows: b"".join(struct.pack("<%d%s" % (len(row), kind), *row) for row in rows)
    # On the ground a picture lies flat; that is enough for all.
    parts = [pack("f", points), pack("f", normals), pack("f", [(x + .5, .5 - z) for x, _, z in points]),
             pack("H", [corners])]
    views, start = [], 0
    for part in parts:
        views.append({"buffer": 0, "byteOffset": start, "byteLength": len(part)})
        start += len(part)
    kinds = [(5126, "VEC3", len(points)), (5126, "VEC3", len(points)), (5126, "VEC2", len(points)),
             (5123, "SCALAR", len(corners))]
    accessors = [{"bufferView": i, "componentType": c, "type": t, "count": n} for i, (c, t, n) in enumerate(kinds)]
    accessors[0]["min"] = [min(p[i] for p in points) for i in range(3)]
    accessors[0]["max"] = [max(p[i] for p in points) for i in range(3)]
    data = base64.b64encode(b"".join(parts)).decode()
    content = {
        "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}], "nodes": [{"name": name, "mesh": 0}],
        "meshes": [{"primitives": [{"attributes": {"POSITION": 0, "NORMAL": 1, "TEXCOORD_0": 2}, "indices": 3}]}],
        "accessors": accessors, "bufferViews": views,
        "buffers": [{"byteLength": start, "uri": "data:application/octet-stream;base64," + data}]}
    write("resources/AllPrefabs/Shapes/%s.gltf" % name, json.dumps(content, separators=(",", ":")).encode())


def write_shapes():
    """All stand on the ground, one unit high and wide."""
    square = [(-.5, 0, .5), (.5, 0, .5), (.5, 0, -.5), (-.5, 0, -.5)]
    lifted = [(x, 1, z) for x, _, z in square]
    write_shape("Plane", [square])
    write_shape("Box", sides(square, lifted) + [lifted])
    write_shape("Roof", sides(square, [(0, 1, 0)] * 4) + [square[::-1]])
    lower, upper = ring(.5, 0, 8), ring(.5, 1, 8)
    write_shape("Pillar", sides(lower, upper) + [upper])
    write_shape("Cone", sides(lower, [(0, 1, 0)] * 8))
    belts = [ring(.5 * math.sin(math.pi * i / 5), .5 - .5 * math.cos(math.pi * i / 5), 8) for i in range(1, 5)]
    belts = [[(0, 0, 0)] * 8] + belts + [[(0, 1, 0)] * 8]
    write_shape("Ball", [face for i in range(5) for face in sides(belts[i], belts[i + 1])])


# Pictures: functions that give the colour of a point, or nothing.

def write_picture(name, width, height, paint, built_in=True):
    rows = b""
    for y in range(height):
        rows += b"\0"
        for x in range(width):
            total = [0, 0, 0, 0]
            for dx, dy in ((.25, .25), (.75, .25), (.25, .75), (.75, .75)):
                color = paint(x + dx, y + dy)
                if color:
                    total = [total[i] + color[i] for i in range(3)] + [total[3] + 1]
            rows += bytes([total[i] // max(1, total[3]) for i in range(3)] + [total[3] * 255 // 4])
    chunk = lambda kind, data: struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    head = struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)
    picture = b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b"")
    write("resources/AllPrefabs/Textures/%s.png" % name, picture)
    # The start of the game is shown before there are bundles.
    if built_in:
        write("content/Textures/%s.png" % name, picture)


def disc(x, y, cx, cy, radius):
    return math.hypot(x - cx, y - cy) < radius


def line(x, y, x1, y1, x2, y2, width):
    t = ((x - x1) * (x2 - x1) + (y - y1) * (y2 - y1)) / ((x2 - x1) ** 2 + (y2 - y1) ** 2)
    t = min(1, max(0, t))
    return math.hypot(x - x1 - t * (x2 - x1), y - y1 - t * (y2 - y1)) < width


def medicine(x, y):
    if line(x, y, 16, 3, 16, 6, 2): return 110, 70, 40
    if disc(x, y, 12, 20, 3): return 250, 200, 130
    if disc(x, y, 16, 11, 5) or disc(x, y, 16, 21, 8): return 215, 130, 60


def sword(x, y):
    if line(x, y, 8, 18, 14, 24, 1.5): return 200, 160, 70
    if line(x, y, 5, 27, 9, 23, 2): return 120, 80, 50
    if line(x, y, 11, 21, 26, 6, 2): return 190, 205, 215


def staff(x, y):
    if disc(x, y, 24, 8, 5): return 110, 200, 170
    if line(x, y, 6, 28, 22, 10, 1.7): return 130, 85, 50


def robe(x, y):
    if line(x, y, 16, 8, 16, 26, 1): return 230, 220, 190
    if 6 < y < 28 and abs(x - 16) < 4 + (y - 6) * .3 or line(x, y, 7, 14, 25, 14, 3): return 80, 110, 160


def stone(x, y):
    if line(x, y, 11, 14, 17, 11, 1.5): return 170, 190, 185
    if disc(x, y, 14, 19, 8) or disc(x, y, 20, 20, 7): return 110, 135, 130


def coin(x, y):
    if abs(x - 16) < 3.5 and abs(y - 16) < 3.5: return None
    if disc(x, y, 16, 16, 9): return 225, 180, 80
    if disc(x, y, 16, 16, 11): return 180, 130, 50


def face(x, y):
    if disc(x, y, 12, 14, 1.6) or disc(x, y, 20, 14, 1.6): return 50, 40, 40
    if disc(x, y, 16, 18, 5) and y > 19: return 190, 80, 70
    if disc(x, y, 16, 16, 12): return 245, 215, 175


def plate(x, y):
    """A plate with a rim, whose corners are kept when it is stretched."""
    dx, dy = max(0, abs(x - 16) - 8), max(0, abs(y - 16) - 8)
    distance = math.hypot(dx, dy)
    return None if distance > 7 else (170, 140, 90) if distance > 5.5 else (245, 240, 225)


ICONS = [medicine, sword, staff, robe, stone, coin, face, plate]


def icons(x, y):
    return ICONS[int(x) // 32 + int(y) // 32 * 4](x % 32, y % 32)


def valley(x, y):
    """Hills behind each other, the nearer the darker, under an evening sky."""
    hills = [(84, 10, .05, 0, (150, 170, 180)), (100, 12, .04, 2, (105, 140, 140)), (120, 8, .07, 4, (60, 95, 85))]
    for level, height, width, start, color in reversed(hills):
        if y > level - height * math.sin(x * width + start): return color
    if disc(x, y, 190, 45, 14): return 255, 235, 190
    return 235 - int(y / 4), 205 - int(y / 3), 180


# Behind loading bars: fills the widest screens, and narrower ones show its middle.
LOADING_SIZE = 352, 144


def write_backdrop(name, paint):
    write_picture(name, *LOADING_SIZE, lambda x, y: paint(x - (LOADING_SIZE[0] - 256) / 2, y))


def night(x, y):
    """The same hills under the moon."""
    if disc(x, y, 190, 45, 14) and not disc(x, y, 183, 41, 13): return 245, 240, 215
    color = valley(x, y)
    # The sun is gone from the sky.
    if color == (255, 235, 190): color = valley(0, y)
    return color[0] // 4, color[1] // 3, color[2] // 2


def write_sound(name, seconds, tones):
    """Plucked strings: (when, pitch) each."""
    rate, samples = 8000, b""
    for i in range(int(rate * seconds)):
        now = i / rate
        value = sum(math.exp(-5 * (now - at)) * math.sin(2 * math.pi * pitch * (now - at))
                    for at, pitch in tones if now >= at)
        samples += bytes([int(128 + 50 * max(-1, min(1, value)))])
    head = struct.pack("<IHHIIHH", 16, 1, 1, rate, rate, 1, 8)
    write("resources/AllPrefabs/Sounds/%s.wav" % name, b"RIFF" + struct.pack("<I", 36 + len(samples)) + b"WAVEfmt " +
          head + b"data" + struct.pack("<I", len(samples)) + samples)


def make():
    write_shapes()
    write_picture("Icons", 128, 64, icons)
    write_backdrop("Loading", valley)
    write_backdrop("LoadingPrompt/UI_Loading_000", night)
    # A scale of five tones.
    LOW, SECOND, THIRD, FIFTH, SIXTH = 262, 294, 330, 392, 440
    write_sound("Login", 4, [(0, LOW), (.5, THIRD), (1, FIFTH), (2, SIXTH), (2.5, FIFTH), (3, THIRD)])
    write_sound("World", 4, [(0, FIFTH), (1, THIRD), (1.5, SECOND), (2, LOW), (3, SECOND)])
    write_sound("Gong", 1, [(0, LOW / 2), (0, LOW * .72)])
