"""Puts the scenes and small things together out of coloured shapes."""
import random

import surfaces
from files import write_json

COLORS = {
    "Grass": (.45, .62, .38), "Earth": (.62, .52, .38), "Wood": (.45, .3, .2), "Wall": (.88, .84, .74),
    "Tile": (.32, .36, .42), "Leaf": (.3, .5, .3), "Bamboo": (.5, .68, .35), "Rock": (.5, .53, .52),
    "Water": (.35, .6, .72), "Skin": (.95, .82, .68), "Hair": (.15, .13, .14), "Blue": (.28, .4, .62),
    "White": (.93, .93, .9), "Grey": (.6, .58, .55), "Gold": (.88, .7, .3), "Iron": (.75, .8, .84),
    "Red": (.7, .22, .2), "Jade": (.35, .8, .65), "Slate": (.36, .4, .47), "Dark": (.04, .05, .07),
    "Snow": (.7, .75, .81), "Crag": (.2, .22, .25)}
# All layers but "NotRender" and the four of the screen.
WORLD_LAYERS = 0x7fffffff & ~0b11110100000
FLY_AREA, AIR = 9, 24
# How high the look-out is, on which the golden ring lies.
LOOKOUT = 2.6
# Beside a camera: what it shows can be touched, such as a figure that one turns.
TOUCHABLE = {"class": "EventCamera"}
# The ground and what stands on it, of each scene that has been made.
THINGS = {}


def part(name, shape, color, position, scale, rotation=(0, 0, 0), solid=False, layer=None):
    """A coloured shape; a solid one can't be walked through."""
    mesh = "AllPrefabs/Shapes/%s.gltf" % shape
    components = [{"class": "MeshRenderer", "Mesh": mesh, "Materials": ["AllPrefabs/Materials/%s.mat" % color]}]
    if shape in ("Plane", "Path", "Pool", "Field", "Land", "Hills", "Tufts"):
        components[0]["CastsShadows"] = False
    if solid:
        components.append({"class": "MeshCollider", "Mesh": mesh})
    made = {"name": name, "position": position, "scale": scale, "components": components}
    if any(rotation):
        made["rotation"] = rotation
    if layer:
        made["layer"] = layer
    return made


def shadowless(made):
    made["components"][0]["CastsShadows"] = False
    return made


def group(name, x, z, children, turn=0):
    return {"name": name, "position": (x, 0, z), "rotation": (0, turn, 0), "children": children}


def see_through(made, *boxes):
    """The client lets it fade while it stands between the player and the camera. For that its object must be on such a
    layer, and have colliders where it hides something: each box is (middle, size)."""
    boxes = [{"class": "BoxCollider", "Center": middle, "Size": size} for middle, size in boxes]
    return {**made, "layer": "Scene_Occlusion", "components": boxes}


def hut(x, z, turn):
    return see_through(group("Hut", x, z, [
        part("Walls", "Box", "Wall", (0, 0, 0), (6, 3, 5), solid=True),
        part("Roof", "Roof", "Tile", (0, 2.9, 0), (8, 2.7, 7)),
        part("Door", "Box", "Wood", (0, 0, -2.5), (1.3, 2.2, .2)),
        part("Step", "Box", "Rock", (0, 0, -3), (2, .18, 1)),
        *(part("Lantern", "Ball", "Red", (1.3 * side, 1.9, -2.85), (.45, .55, .45)) for side in (-1, 1))], turn),
        ((0, 1.5, 0), (6, 3, 5)), ((0, 4, 0), (6.5, 2, 5.5)))


def tree(x, z):
    size = 1 + (x * 7 + z * 3) % 5 / 10
    return see_through(group("Tree", x, z, [
        part("Trunk", "Pillar", "Wood", (0, 0, 0), (.5, 2.8 * size, .5), solid=True),
        part("Crown", "Crown", "Leaf", (0, 0, 0), (size,) * 3)], x * 40), ((0, 3.5 * size, 0), (2.6, 3 * size, 2.6)))


def pine(x, z):
    branches = [part("Branches", "Cone", color, (0, .9 + i + lift, 0), (wide, 1.7, wide), (0, 25 * i, 0))
                for i in range(4) for color, wide, lift in (("Leaf", 3.2 - .7 * i, 0), ("White", 2.5 - .6 * i, .42))]
    return see_through(group("Pine", x, z, [
        part("Trunk", "Pillar", "Wood", (0, 0, 0), (.5, 1.5, .5), solid=True)] + branches), ((0, 2.8, 0), (2, 4, 2)))


def bamboo(x, z):
    stems = [(0, 0, 6), (.7, .3, 5), (-.5, .6, 7), (.2, -.7, 5.5), (-.7, -.3, 4.5)]
    return see_through(group("Bamboo", x, z, [
        part("Stem", "Pillar", "Bamboo", (dx, 0, dz), (.2, height, .2), solid=i < 3)
        for i, (dx, dz, height) in enumerate(stems)] + [
        part("Leaves", "Cone", "Leaf", (dx, height * share, dz), (1.3, 1.1, 1.3)) for dx, dz, height in stems
        for share in (.62, .82)]), ((0, 3, 0), (1.6, 6, 1.6)))


def rock(x, z, size):
    """The camera stays before it. One walks around it as if it were round."""
    made = part("Rock", "Boulder", "Rock", (x, -.05, z), (size * 1.1, size * .8, size * 1.1), (0, x * 50 % 360, 0), True)
    made["components"][1]["Mesh"] = "AllPrefabs/Shapes/Pillar.gltf"
    return {**made, "tag": "SceneOcclusion"}


def gate(x, z):
    return see_through(group("Gate", x, z, [
        part("Left", "Pillar", "Red", (-2.5, 0, 0), (.7, 4.7, .7), solid=True),
        part("Right", "Pillar", "Red", (2.5, 0, 0), (.7, 4.7, .7), solid=True),
        part("Lintel", "Box", "Wood", (0, 3.9, 0), (6, .4, .5)),
        part("Roof", "Roof", "Tile", (0, 4.6, 0), (8, 1.3, 2.4))]),
        ((0, 4.8, 0), (7, 1.8, 1.5)), *(((side, 2.3, 0), (.7, 4.6, .7)) for side in (-2.5, 2.5)))


def well(x, z):
    return group("Well", x, z, [
        part("Wall", "Disc", "Rock", (0, 0, 0), (2, .8, 2), solid=True),
        part("Rim", "Disc", "Wood", (0, .78, 0), (2.15, .12, 2.15)),
        part("Water", "Disc", "Water", (0, .88, 0), (1.6, .04, 1.6)),
        part("Bucket", "Disc", "Wood", (.8, .9, .35), (.42, .4, .42))])


def lookout(x, z):
    """Stairs from the west and a ramp from the east lead up to a bridge, and that to a terrace at the place. Between
    them one walks through below the bridge."""
    def ground(name, shape, color, position, scale, turn=0):
        return part(name, shape, color, position, scale, (0, turn, 0), solid=True, layer="NavMesh")
    # The player may stand a little inside a wall, and from inside a box nothing is in the way. So the boxes begin above
    # his knees. Those of stairs and ramp end below the knees of whoever climbs them.
    return see_through(group("Lookout", x, z, [
        part("Rails", "Rails", "Red", (0, LOOKOUT, 0), (1, 1, 1)),
        ground("Terrace", "Box", "Slate", (0, 0, 0), (5, LOOKOUT, 5)),
        ground("Bridge", "Box", "Wood", (0, LOOKOUT - .2, -4), (3, .2, 3)),
        ground("Pier", "Box", "Slate", (0, 0, -6.5), (3, LOOKOUT, 2)),
        ground("Stairs", "Stairs", "Slate", (-3.25, 0, -6.5), (3.5, LOOKOUT, 2), 180),
        ground("Ramp", "Ramp", "Slate", (3.75, 0, -6.5), (4.5, LOOKOUT, 2))]),
        ((0, 1.6, 0), (5.2, 2, 5.2)), ((0, 1.6, -6.5), (3, 2, 2.2)), ((.25, .95, -6.5), (7, .7, 2.2)))


def tufts(color, places, size=1):
    """Grass and flowers, which nothing runs into: each place has twelve tufts around it."""
    return [part("Tufts", "Tufts", color, (x, 0, z), (size, size, size), (0, x * 50 % 360, 0)) for x, z in places]


def pebbles(places):
    made = [part("Pebble", "Boulder", "Rock", (x, -.03, z), (.3 + x % 1 / 2, .15 + z % 1 / 4, .3 + z % 1 / 2))
            for x, z in places]
    return [shadowless(one) for one in made]


def scattered(count, seed, free):
    """Places on the ground where `free` has nothing against it."""
    dice, places = random.Random(seed), []
    while len(places) < count:
        x, z = (round(dice.uniform(22, 88), 1) for _ in range(2))
        if free(x, z):
            places.append((x, z))
    return places


def cave_mouth(x, z):
    return [gate(x, z), rock(x, z + 7.5, 9), rock(x - 5.5, z + 2, 4), rock(x + 5.5, z + 2, 5),
            part("Dark", "Box", "Dark", (x, 0, z + 1.6), (5, 4.4, 1))]


def air():
    """The unseen floor of those who fly. Taps meet it as well, so it lies above all cameras that follow a walker."""
    return {"name": "Air", "position": (50, AIR, 50), "scale": (100, 1, 100), "layer": "NavMesh", "components": [
        {"class": "MeshCollider", "Mesh": "AllPrefabs/Shapes/Plane.gltf"},
        {"class": "NavigationArea", "Area": FLY_AREA}, {"class": "NavigationMesh", "CellSize": 1}]}


def flight_door(*points):
    """A ring at the first point. Who steps into it flies along the others; the server knows the last."""
    x, ground, z = points[0]
    steady = {"Keys": [{"Time": at, "Value": at, "InSlope": 1, "OutSlope": 1} for at in (0, 1)]}
    line = [{"TransformMovePoint": "FlightDoor/Line/Point%d" % i, "m_fMoveSpeed": 10,
             "m_VecCameraAngle2Direction": (32, 0), "m_CurveCameraMove": steady, "m_CurvePlayerMove": steady}
            for i in range(len(points))]
    places = [{"name": "Point%d" % i, "position": (px - x, py - ground, pz - z)}
              for i, (px, py, pz) in enumerate(points)]
    return {"name": "FlightDoor", "position": (x, ground, z), "components": [
        {"class": "BoxCollider", "IsTrigger": True, "Center": (0, 2, 0), "Size": (1.4, 4, 1.4)},
        {"class": "CTransferDoor", "m_FlyRoot": "FlightDoor/Line", "m_bAutoFly": True, "m_ListMovePathPoint": line}],
        "children": [
            part("Rim", "Disc", "Gold", (0, 0, 0), (3, .06, 3)),
            part("Pool", "Disc", "Water", (0, 0, 0), (2.5, .08, 2.5)), {"name": "Line", "children": places}]}


def camera(name, position, rotation, sky, **more):
    return {"name": name, "position": position, "rotation": rotation, **more, "components": [
        {"class": "Camera", "FieldOfView": 45, "Far": 250, "LayerMask": WORLD_LAYERS, "BackgroundColor": sky + (1,)}]}


def scene(name, ground, things, sky, cameras, ways=(), light=None, far="Leaf", height=22):
    """Where there is no sky, the light has a colour of its own, and there is no land around."""
    THINGS[name] = ground, things
    floor = part("Floor", "Field", ground, (50, 0, 50), (100, 1, 100), solid=True, layer="NavMesh")
    around = [] if light else [
        part("Land", "Land", ground, (50, 0, 50), (1, 1, 1), layer="Scene_Far"),
        part("Hills", "Hills", far, (50, 0, 50), (1, height / 16, 1), layer="Scene_Far")]
    ambient = {"Ambient" + side: tuple(round(share * part, 2) for part in light or sky) + (1,)
               for side, share in (("Sky", .6), ("Equator", .55), ("Ground", .35))}
    write_json("resources/Scenes/%s.scene" % name, {
        "render": {**ambient, "Fog": True, "FogColor": sky + (1,), "FogStart": 60, "FogEnd": 160},
        "objects": [
            cameras,
            {"name": "Sun", "rotation": (50, 30, 0), "components": [{"class": "Light", "Color": (.75, .72, .66, 1)}]},
            {"name": "Ground", "components": [{"class": "NavigationMesh", "CellSize": .5}],
             "children": [floor] + things}, *around, *ways]})


def thing(name, folder, children):
    write_json("resources/AllPrefabs/%s/%s.prefab" % (folder, name),
               {"components": [], "children": [{"name": "Body", "children": children}]})


def make():
    surfaces.make(COLORS)

    village = [
        hut(40, 54, -90), hut(62, 56, 90), hut(36, 66, -120), hut(66, 68, 120), gate(50, 80),
        part("Path", "Path", "Earth", (50, .02, 60), (3.4, 1, 44)),
        well(37, 43), lookout(60, 46)]
    village += [tree(x, z) for x, z in ((30, 40), (34, 74), (70, 78), (74, 50), (28, 58), (44, 84), (58, 86), (76, 62))]
    valley = [
        gate(38, 26), gate(62, 24), *cave_mouth(56, 82),
        part("Bank", "Pool", "Grey", (38, .02, 56), (17, 1, 13)),
        part("Pond", "Pool", "Water", (38, .04, 56), (16, 1, 12)), rock(60, 70, 4), rock(70, 60, 3),
        rock(58, 58, 2)]
    valley += [bamboo(x, z) for x, z in (
        (28, 32), (32, 38), (28, 44), (66, 30), (70, 36), (72, 44), (48, 76), (42, 80), (36, 74))]

    # The ridge, where one comes out of the valley's pass.
    ridge = [gate(50, 22), part("Path", "Path", "Rock", (50, .02, 38), (3.4, 1, 32)), rock(60, 58, 5), rock(40, 60, 4)]
    ridge += [pine(x, z) for x, z in ((34, 34), (64, 36), (70, 50), (32, 50), (44, 68), (58, 70))]

    beside_path = lambda x, z: abs(x - 50) > 10.5
    beside_pond = lambda x, z: abs(x - 38) > 16 or abs(z - 56) > 14
    meadow = tufts("Leaf", scattered(7, 1, beside_path)) + tufts("Gold", scattered(2, 5, beside_path), .6)
    meadow += tufts("White", scattered(2, 6, beside_path), .6)

    day, mist, evening, frost = (.72, .84, .93), (.8, .82, .78), (.93, .8, .7), (.82, .87, .92)
    main = {"tag": "MainCamera"}
    scene("village", "Grass", village, day, camera("Main Camera", (50, 14, 30), (35, 0, 0), day, **main),
          [air(), *meadow,
           flight_door((60, LOOKOUT, 46), (56, 6, 42), (44, 8, 48), (44, 8, 64), (53, 5, 73), (57, 0, 76))])
    scene("valley", "Earth", valley, mist, camera("Main Camera", (50, 14, 6), (35, 0, 0), mist, **main),
          [air(), *tufts("Leaf", scattered(8, 2, beside_pond)), *pebbles(scattered(16, 4, beside_pond))],
          far="Rock", height=30)
    scene("ridge", "Snow", ridge, frost, camera("Main Camera", (50, 14, 10), (35, 0, 0), frost, **main),
          [air(), *tufts("Leaf", scattered(2, 3, beside_path), .7), *pebbles(scattered(16, 7, beside_path))],
          far="Snow", height=34)
    # The login looks at the village from the path; where one makes and chooses roles, one of the figures stands there.
    near = ((51.5, 1.4, 15.6), (5, 0, 0))
    views = {"LoginCamera": ((46, 5, 28), (2, 8, 0)), "SelectRoleCamera": near, "CreateRoleCamera": near}

    def model(name, look, moves, **more):
        return {"name": name, "model": "AllPrefabs/Figures/%s.glb" % look, "active": False, **more,
                "components": [{"class": "StateMachine", "Asset": "AllPrefabs/Figures/%s.asset" % moves}]}
    # The clothes of a role stand in the same place as its figure, and move like it.
    figures = [model(name, name, name, position=(50, 0, 20), rotation=(0, 165, 0), children=[
        model("WornWeapon", weapon, name), model("WornBody", "RedCoat", name),
        model("WornWings", "Wings", "Wings", position=(0, 1.3, -.16))])
        for name, weapon in (("Swordsman", "JadeSword"), ("Mage", "GoldStaff"))]
    for figure in figures:
        figure["components"] += [{"class": "BoxCollider", "Center": (0, 1, 0), "Size": (1.2, 2, 1.2)},
                                 {"class": "DragSpin"}]
    eyes = [camera(name, *view, evening, active=name == "LoginCamera", **main) for name, view in views.items()]
    for eye in eyes:
        eye["components"].append(TOUCHABLE)
    scene("scene_start", "Grass", village, evening, {
        "name": "Login", "components": [{"class": "LoginManager", **{name: "Login/" + name for name in views}}],
        "children": eyes + figures}, meadow)
    write_json("resources/Scenes/Loading.scene", {
        "objects": [{"name": "Loading", "components": [{"class": "CUILoading"}]}]})
    # The room in which panels show models.
    even = {"Ambient" + side: (.5, .5, .5, 1) for side in ("Sky", "Equator", "Ground")}
    wall = part("Wall", "Box", "Grey", (0, -10, 9), (30, 20, 1), layer="UI(3D)")
    write_json("resources/Scenes/scene_UI.scene", {"render": even, "objects": [
        {"name": "SceneUINeedShow", "survives": True, "children": [
            {"name": "Models", "active": False, "children": [wall]},
            {"name": "Background", "children": [{"name": "UI_beijing02"}]}]},
        {"name": "Camera3D", "tag": "Camera3D", "survives": True,
         "components": [{"class": "Camera", "Depth": 5, "LayerMask": 1792}, TOUCHABLE]}]})

    thing("Bag", "Item", [
        part("Cloth", "Ball", "Earth", (0, 0, 0), (.6, .6, .6)),
        part("Knot", "Box", "Wood", (0, .5, 0), (.15, .15, .15))])
    thing("Coins", "Item", [part("Coin", "Disc", "Gold", (0, .05 * i, 0), (.4 - .05 * i, .05, .4)) for i in range(3)])
