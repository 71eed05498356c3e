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


def spot_on(face):
    """Where the picture of a face has a point: level faces take it from above, the others as they are seen."""
    x, y, z = normal_of(face)
    if abs(y) > .95:
        return lambda point: (point[0] + .5, .5 - point[2])
    across = math.hypot(x, z)
    return lambda point: (.5 + (point[2] * x - point[0] * z) / across, 1 - point[1])


def write_shape(name, faces, repeats=1, size=(1, 1, 1), from_above=False):
    """The picture is repeated so often for each unit of the size at which the shape will stand. Where it comes from
    above, it has no seams."""
    points, normals, spots, corners = [], [], [], []
    for face in faces:
        # A tip makes two corners of a side the same.
        face = [p for i, p in enumerate(face) if p != face[i - 1]]
        first = len(points)
        points += face
        normals += [normal_of(face)] * len(face)
        grown = placed([face], (0, 0, 0), size)[0]
        spot = (lambda point: (point[0], -point[2])) if from_above else spot_on(grown)
        spots += [[repeats * part for part in spot(point)] for point in grown]
        for i in range(1, len(face) - 1):
            corners += [first, first + i, first + i + 1]
    pack = lambda kind, rows: b"".join(struct.pack("<%d%s" % (len(row), kind), *row) for row in rows)
    parts = [pack("f", points), pack("f", normals), pack("f", spots), pack("H", [corners])]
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


def tufts(count, radius):
    """Four blades of grass together, in units of the world. Without a graphics card each triangle counts."""
    faces = []
    for i in range(count):
        # Each tuft is far from the last ones.
        x, z = (radius * math.sqrt((i + .5) / count) * wave(2.4 * i) for wave in (math.sin, math.cos))
        for blade in range(4):
            turn, height = 1.7 * blade + i, .56 - blade * .07 + i % 3 * .05
            u, v = math.sin(turn), math.cos(turn)
            foot = [(x + .05 * u + side * v, 0, z + .05 * v - side * u) for side in (-.045, .045)]
            face = foot + [(x + .2 * u, height, z + .2 * v)]
            faces += [face, face[::-1]]
    return faces


def placed(faces, middle, size):
    return [[tuple(a * b + c for a, b, c in zip(point, size, middle)) for point in face] for face in faces]


def hills(count=56):
    """All around the ground, where nobody gets to: rising slopes with valleys between them."""
    def place(row, i):
        i %= count
        turn = 2 * math.pi * (i + row % 2 / 2) / count
        far = (72, 84, 97, 112, 134)[row] + (2.5 * math.sin(5.1 * i + 2 * row) if row else 0)
        crest = .62 + .26 * math.sin(5 * turn + 1) + .14 * math.sin(11 * turn + row) + .1 * math.sin(7.7 * i + 3 * row)
        return far * math.sin(turn), 16 * (0, .26, .62, .98, 1.3)[row] * crest - .1, far * math.cos(turn)
    faces = []
    for row in range(4):
        for i in range(count):
            near, next_near, back, next_back = (place(row + up, i + on) for up in (0, 1) for on in (0, 1))
            # Every other row is shifted by half a step.
            faces += ([[near, back, next_near], [next_near, back, next_back]] if row % 2 == 0 else
                      [[near, back, next_back], [near, next_back, next_near]])
    return faces


def boulder():
    """Broad at the ground, and no side like the other."""
    def place(row, i):
        i %= 7
        wide = (.47, .5, .42, .24)[row] * (1 + .13 * math.sin(2.9 * i + 1.7 * row))
        turn, height = 2 * math.pi * (i + row % 2 / 2) / 7, (0, .34, .72, .95)[row] + (row and .06 * math.sin(4.1 * i))
        return wide * math.sin(turn), height, wide * math.cos(turn)
    faces = [[place(3, i) for i in range(7)]]
    for row in range(3):
        for i in range(7):
            low, next_low, high, next_high = (place(row + up, i + on) for up in (0, 1) for on in (0, 1))
            faces += ([[low, next_low, high], [next_low, next_high, high]] if row % 2 == 0 else
                      [[low, next_high, high], [low, next_low, next_high]])
    return faces


def strip(count=22):
    """A trodden path, from south to north. Both ends are round."""
    def edge(side, i):
        from_end = min(i, count - i) / 3
        narrower = math.sqrt(1 - (1 - from_end) ** 2) if from_end < 1 else 1
        return side * narrower * (.45 + .05 * math.sin(1.1 * i + side)), 0, .5 - i / count
    return [[edge(-1, i), edge(1, i), edge(1, i + 1), edge(-1, i + 1)] for i in range(count)]


def pool(count=28):
    def shore(i):
        turn = 2 * math.pi * i / count
        far = .44 + .04 * math.sin(3 * turn + 1) + .025 * math.sin(5 * turn)
        return far * math.sin(turn), 0, far * math.cos(turn)
    return [[(0, 0, 0), shore(i), shore(i + 1)] for i in range(count)]


# A picture that stands on the ground, one unit high and wide.
SQUARE = [(-.5, 0, .5), (.5, 0, .5), (.5, 0, -.5), (-.5, 0, -.5)]
LIFTED = [(x, 1, z) for x, _, z in SQUARE]
BLOCK = sides(SQUARE, LIFTED) + [LIFTED]


def rising(steps=0):
    """Leads up to the west, since the client looks at x from the other side: stairs, or without steps a ramp."""
    outline = [(.5, 0), (.5, 1)]
    for i in reversed(range(steps)):
        outline += [(i / steps - .5, (i + 1) / steps), (i / steps - .5, i / steps)]
    south, north = ([(x, y, z) for x, y in outline + [(-.5, 0)] * (not steps)] for z in (-.5, .5))
    return sides(south, north) + [north, south[::-1]]


def railing(*runs):
    """Along each run, from one corner to the next, in units of the world."""
    faces = []
    for (x, z), (end_x, end_z) in runs:
        long, wide = end_x - x, end_z - z
        posts = round((long + wide) / 1.25)
        faces += [face for i in range(posts + 1)
                  for face in placed(BLOCK, (x + long * i / posts, 0, z + wide * i / posts), (.12, 1, .12))]
        faces += [face for height in (.45, .85) for face in
                  placed(BLOCK, (x + long / 2, height, z + wide / 2), (long + .08, .08, wide + .08))]
    return faces


def write_shapes():
    square = SQUARE
    write_shape("Plane", [square])
    write_shape("Field", [square], repeats=12)
    write_shape("Box", BLOCK + [SQUARE[::-1]])
    write_shape("Roof", sides(square, [(0, 1, 0)] * 4) + [square[::-1]])
    lower, upper = ring(.5, 0, 8), ring(.5, 1, 8)
    write_shape("Pillar", sides(lower, upper) + [upper])
    write_shape("Cone", sides(lower, [(0, 1, 0)] * 8))
    lower, upper = ring(.5, 0, 32), ring(.5, 1, 32)
    write_shape("Disc", sides(lower, upper) + [upper])
    belts = [ring(.5 * math.sin(math.pi * i / 5), .5 - .5 * math.cos(math.pi * i / 5), 8) for i in range(1, 5)]
    belts = [[(0, 0, 0)] * 8] + belts + [[(0, 1, 0)] * 8]
    ball = [face for i in range(5) for face in sides(belts[i], belts[i + 1])]
    write_shape("Ball", ball)

    # Many things in one are drawn much faster. These have the measures of the world.
    leaves = [((0, 1.9, 0), 2.9), ((.9, 1.7, .5), 2), ((-.7, 2.2, -.6), 2.2), ((.1, 3.4, .1), 1.9)]
    write_shape("Crown", [face for middle, wide in leaves for face in placed(ball, middle, (wide,) * 3)], repeats=.4)
    write_shape("Tufts", tufts(12, 9))
    write_shape("Hills", hills(), repeats=.04, from_above=True)
    write_shape("Boulder", boulder())
    write_shape("Path", strip(), .2, (3, 1, 40))
    write_shape("Pool", pool(), .12, (14, 1, 10))
    # Around the look-out, but not where one comes up.
    write_shape("Rails", railing(((-1.4, -7.4), (1.4, -7.4)), ((-1.4, -5.5), (-1.4, -2.4)), ((1.4, -5.5), (1.4, -2.4)),
                                 ((-2.4, -2.4), (-1.4, -2.4)), ((1.4, -2.4), (2.4, -2.4)), ((-2.4, -2.4), (-2.4, 2.4)),
                                 ((2.4, -2.4), (2.4, 2.4)), ((-2.4, 2.4), (2.4, 2.4))))
    write_shape("Ramp", rising(), .4, (4.5, 2.6, 2))
    write_shape("Stairs", rising(13), .4, (3.5, 2.6, 2))
    write_shape("Land", [placed([square], (100 * x, 0, 100 * z), (100, 1, 100))[0]
                         for x in (-1, 0, 1) for z in (-1, 0, 1) if x or z], repeats=.12)


# Pictures: functions that give the colour of a point, or nothing.

# Four for a pixel make soft edges.
FOUR = (.25, .25), (.75, .25), (.25, .75), (.75, .75)


def write_picture(name, width, height, paint, built_in=True, samples=FOUR, around=(0, 0, 0)):
    """A colour's fourth part, if it has one, is how much it covers, from 0 to 1. What is around it can't be seen, but
    shines through at soft edges."""
    rows = bytearray()
    for y in range(height):
        rows += b"\0"
        for x in range(width):
            total, count, cover = [0, 0, 0], 0, 0
            for dx, dy in samples:
                color = paint(x + dx, y + dy)
                if color:
                    total, count = [total[i] + color[i] for i in range(3)], count + 1
                    cover += color[3] if len(color) > 3 else 1
            shown = [part // count for part in total] if count else around
            rows += bytes([*shown, int(255 * cover / len(samples))])
    chunk = lambda kind, data: struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    head = struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)
    picture = (b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(bytes(rows), 9)) +
               chunk(b"IEND", b""))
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


def garment(cloth, trim):
    def paint(x, y):
        if line(x, y, 16, 8, 16, 26, 1): return trim
        if 6 < y < 28 and abs(x - 16) < 4 + (y - 6) * .3 or line(x, y, 7, 14, 25, 14, 3): return cloth
    return paint


def wings(x, y):
    far = abs(x - 16)
    for i, (length, drop) in enumerate(((12, 3), (10, 8), (7, 12))):
        if line(far, y, 2, 12 + 2 * i, length + 1, 5 + drop + i, 2.6 - .4 * i):
            return 235 - 18 * i, 240 - 12 * i, 245 - 6 * i


def whistle(x, y):
    if disc(x, y, 12, 19, 2.5): return 90, 65, 35
    if disc(x, y, 12, 19, 7) or line(x, y, 12, 14.5, 26, 14.5, 2.5): return 215, 165, 70
    if disc(x, y, 7, 9, 3) and not disc(x, y, 7, 9, 1.6): return 150, 70, 50


def mask(x, y):
    if line(x, y, 9, 13, 13, 15, 1.6) or line(x, y, 23, 13, 19, 15, 1.6): return 240, 190, 70
    if line(x, y, 11, 22, 21, 22, 1.3): return 60, 68, 70
    if disc(x, y, 16, 15, 10.5) and y < 25 or disc(x, y, 16, 19, 8): return 125, 138, 136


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


# Painted in 32 steps each way, but with more pixels, since they are shown larger.
ICON_SIDE = 96
ICONS = {"medicine": medicine, "sword": sword, "staff": staff, "robe": garment((80, 110, 160), (230, 220, 190)),
         "stone": stone, "coin": coin, "face": face, "coat": garment((180, 58, 52), (235, 190, 90)), "wings": wings,
         "whistle": whistle, "mask": mask}


def icons(x, y):
    """Four in a row. Behind them comes the plate, whose pixels are those of the screen."""
    number, x, y = int(x) // ICON_SIDE + int(y) // ICON_SIDE * 4, x % ICON_SIDE, y % ICON_SIDE
    if number == len(ICONS): return plate(x, y) if x < 32 and y < 32 else None
    return list(ICONS.values())[number](x * 32 / ICON_SIDE, y * 32 / ICON_SIDE)


def icon_sprites():
    def place(number, size, border):
        return {"X": number % 4 * ICON_SIDE, "Y": number // 4 * ICON_SIDE, "Width": size, "Height": size,
                "Border": [border] * 4}
    return [{"Name": name, **place(i, ICON_SIDE, 0)} for i, name in enumerate(ICONS)] + [
        {"Name": "plate", **place(len(ICONS), 32, 10)}]


# Behind loading bars: fills the widest screens, and narrower ones show its middle.
LOADING_SIZE = 1760, 720
# Hills behind each other, the nearest first: where they end, how high they rise, how wide they are, and their colour.
HILLS = [(640, 45, .0042, (38, 66, 62)), (545, 62, .0061, (64, 100, 92)), (460, 70, .0079, (106, 142, 136)),
         (385, 52, .0103, (152, 178, 176))]


def mixed(one, other, share):
    share = min(1, max(0, share))
    return [a + (b - a) * share for a, b in zip(one, other)]


def landscape(sky, horizon, light, shade):
    """The light is a colour and a function of how much of it there is at a point; the shade is mixed into the hills."""
    ridges = []
    for i, (level, height, width, color) in enumerate(HILLS):
        waves = [(height, width, 1.7 * i), (.35 * height, 2.7 * width, i), (.06 * height, 17 * width, 2 * i)]
        ridges.append(([level - sum(rise * math.sin(x * slope + start) for rise, slope, start in waves)
                        for x in range(LOADING_SIZE[0])], mixed(color, *shade)))

    def paint(x, y):
        covered, color = 0, [0, 0, 0]
        for tops, hill in ridges:
            # A border of one pixel is soft; mist rises between the hills.
            share = min(1, max(0, y - tops[int(x)] + .5)) * (1 - covered)
            if share > 0:
                misty = mixed(hill, horizon, (y // 4 * 4 - 330) / 900)
                color, covered = [a + share * b for a, b in zip(color, misty)], covered + share
            if covered >= 1: return [round(part) for part in color]
        shining = mixed(mixed(sky, horizon, y / 420), light[0], light[1](x, y))
        return [round(a + (1 - covered) * b) for a, b in zip(color, shining)]
    return paint


def halo(x, y, radius):
    return .45 * max(0, 1 - math.hypot(x - 1190, y - 170) / (5 * radius)) ** 2


def ball_of_light(x, y, cx, cy, radius):
    return min(1, max(0, radius - math.hypot(x - cx, y - cy) + .5))


def sun(x, y):
    return max(halo(x, y, 62), ball_of_light(x, y, 1190, 170, 62))


def moon(x, y):
    """A crescent."""
    return max(halo(x, y, 50), min(ball_of_light(x, y, 1190, 170, 58), 1 - ball_of_light(x, y, 1164, 154, 54)))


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
    write_picture("Icons", 4 * ICON_SIDE, 3 * ICON_SIDE, icons)
    evening = landscape((118, 158, 190), (246, 214, 184), ((255, 240, 200), sun), ((118, 158, 190), .06))
    night = landscape((14, 22, 44), (62, 84, 116), ((245, 240, 215), moon), ((12, 20, 40), .66))
    for name, painted in (("Loading", evening), ("LoadingPrompt/UI_Loading_000", night)):
        write_picture(name, *LOADING_SIZE, painted, samples=[(.5, .5)])
    # A scale of five tones.
    LOW, SECOND, THIRD, FIFTH, SIXTH = 262, 294, 330, 392, 440
    write_sound("Login", 4, [(0, LOW), (.5, THIRD), (1, FIFTH), (2, SIXTH), (2.5, FIFTH), (3, THIRD)])
    write_sound("World", 4, [(0, FIFTH), (1, THIRD), (1.5, SECOND), (2, LOW), (3, SECOND)])
    write_sound("Gong", 1, [(0, LOW / 2), (0, LOW * .72)])
