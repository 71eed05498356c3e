"""The cave off the valley, from the entry to the way out.

Two guards hold a fence, a lever opens the door behind it, and the king of stones sleeps in the last hall. What happens
there is in sample/server/dungeon.cpp; the rows are in sample/tables/dungeon.txt.
"""
import random

from effects import decal, material, particles
from figures import BOX, eyes, figure, limbs, on_foot, walker
from files import write_clip, write_json
from motions import HEAD, HIPS, SPINE, SIDES, add_ground_points, biped, biped_clips, pose
from rigs import BALL, CONE, TUBE, Rig, clip, piece
from scenes import air, camera, gate, group, part, scene, see_through
from shapes import BLOCK, SQUARE, write_picture, write_shape
from story import film

DARK, GLOW = (.04, .05, .07), (.62, .68, .8)
# Areas of the walk mesh that can be shut. Each lies under a sill.
FENCE, DOOR, EXIT = 3, 4, 5
HEIGHT = 3.5
# From west to east and from south to north: the halls, and the passages between them.
HALLS = ((42, 12, 58, 36), (40, 40, 60, 60), (36, 64, 64, 90))
PASSAGES = ((36, FENCE), (60, DOOR), (90, EXIT))
WEST, EAST, DEPTH, END = 47, 53, 4, 94
HOLLOWS = HALLS + tuple((WEST, south, EAST, south + DEPTH) for south, _ in PASSAGES)
CAMERAS = "AllPrefabs/Cameras/"


def rock(west, south, east, north, boulders=()):
    """What stands before the player becomes see-through, together with the boulders on it."""
    size = east - west, HEIGHT, north - south
    middle = (west + east) / 2, (south + north) / 2
    shape = "Cliff%dx%d" % (size[0], size[2])
    write_shape(shape, BLOCK, .16, size)
    top = "Crag%dx%d" % (size[0], size[2])
    write_shape(top, [SQUARE], .16, size)
    parts = [part("Cliff", shape, "Rock", (0, 0, 0), size, solid=True),
             part("Top", top, "Crag", (0, HEIGHT + .01, 0), (size[0], 1, size[2]))]
    boxes = [((0, HEIGHT / 2, 0), size)]
    for x, z, scale, turn in boulders:
        x, z = round(x - middle[0], 1), round(z - middle[1], 1)
        parts.append(part("Boulder", "Boulder", "Rock", (x, HEIGHT - .4, z), scale, (0, turn, 0)))
        boxes.append(((x, HEIGHT, z), scale))
    return see_through(group("Rock", *middle, parts), *boxes)


def walls():
    """All that is not hollow. Boulders break the edges on both sides, but for those of the way out, which are seen from
    below, behind the king."""
    dice, made = random.Random(3), [rock(0, 0, 100, 12), rock(0, END, 100, 100)]
    for west, south, east, north in HOLLOWS:
        boulders = {west: [], east: []}
        for z in range(south + 2, north, 4) if south != PASSAGES[-1][0] else ():
            for x, side in ((west, -1), (east, 1)):
                size = round(dice.uniform(1.4, 2.8), 1)
                place = round(x + side * dice.uniform(.3, .8), 1), round(z + dice.uniform(-1, 1), 1)
                scale = size, round(size * .6, 2), round(size * 1.2, 2)
                boulders[x].append((*place, scale, dice.randrange(0, 360, 15)))
        made += [rock(0, south, west, min(north, END), boulders[west]),
                 rock(east, south, 100, min(north, END), boulders[east])]
    return made


def sill(south, area):
    middle, size = ((WEST + EAST) / 2, 0, south + DEPTH / 2), (EAST - WEST, .1, DEPTH - .4)
    made = part("Sill", "Box", "Grey", middle, size, solid=True)
    made["components"].insert(0, {"class": "NavigationArea", "Area": area})
    return made


def pillar(x, z):
    return {"name": "Pillar", "position": (x, 0, z), "rotation": (0, 20, 0), "children": [
        part("Foot", "Box", "Grey", (0, 0, 0), (1.6, .4, 1.6), solid=True),
        part("Shaft", "Pillar", "Grey", (0, .4, 0), (1, 3.2, 1)),
        part("Top", "Box", "Grey", (0, 3.6, 0), (1.5, .35, 1.5))]}


def crystal(x, z, size):
    """Shines by itself, and stands in nobody's way."""
    return {"name": "Crystal", "position": (x, 0, z), "scale": (size,) * 3, "children": [
        part("Point", "Cone", "Crystal", (dx, 0, dz), (.45, height, .45), (tilt, 40 * dx, -2 * tilt * dx))
        for dx, dz, height, tilt in ((0, 0, 1.8, 0), (.35, .1, 1.1, 14), (-.3, .2, 1.3, 10), (0, -.3, .8, -20))]}


def fixture(name, pieces, shut, opened, children=(), components=()):
    """What the servers open. It rests in the last pose of either clip, since it has none for idling. It is shut from the
    beginning, so nobody sees it close."""
    rig = Rig()
    rig.bone("Base", None, (0, 0, 0))
    rig.bone("Arm", "Base", (0, .9, 0))
    add_ground_points(rig)
    moves = {"close": clip(.6, (0, shut), (1, shut)), "open": clip(1.6, (0, shut), (1, opened))}
    components = components or [{"class": "NavigationAgent"}]
    # On any other layer the client would move it to this one, and what stands below it, too.
    figure(name, rig, {"Body": pieces}, "Creature", moves, components, "Monster", children, "Item")


def fixtures():
    sunk, up = {"shift": (0, -HEIGHT - .2, 0)}, {"shift": (0, 0, 0)}
    bars = [piece("Base", TUBE, "Jade", (-2.6 + .65 * i, 1.2, 0), (.16, 2.4, .16)) for i in range(9)]
    rails = [piece("Base", BOX, "Gold", (0, height, 0), (6, .12, .2)) for height in (.5, 1.9)]
    fixture("Fence", bars + rails, up, sunk)
    slab = [piece("Base", BOX, "Tile", (0, HEIGHT / 2, 0), (6, HEIGHT, .7)),
            piece("Base", BOX, "Gold", (0, 1.9, 0), (.16, 3, .8))]
    slab += [piece("Base", BALL, "Jade", (x, 1.9, 0), (1.1, 1.1, 1)) for x in (-1.4, 1.4)]
    slab += [piece("Base", BOX, "Grey", (0, height, 0), (5.9, .25, .8)) for height in (.5, 3.1)]
    fixture("Slab", slab, up, sunk)
    post = [piece("Base", BOX, "Grey", (0, .2, 0), (1, .4, 1)), piece("Base", TUBE, "Tile", (0, .6, 0), (.4, .8, .4)),
            piece("Arm", TUBE, "Wood", (0, .45, 0), (.12, .9, .12)),
            piece("Arm", BALL, "Red", (0, .95, 0), (.3, .3, .3))]
    # Clicks go through it, to the lever or to the ground.
    reach = {"name": "Reach", "layer": "Effect", "components": [
        {"class": "BoxCollider", "IsTrigger": True, "Center": (0, 1, 0), "Size": (5, 2, 5)},
        {"class": "CTriggerDoorButton"}]}
    fixture("Lever", post, {"Arm": (-40, 0, 0)}, {"Arm": (40, 0, 0)}, [reach], walker(1.2, .5))


def king():
    """In his entrance he is seen by an eye of his own, below the world's camera. Afterwards it looks into the void: late
    enough also where the frames are few, since the entrance begins some of them later than the eye."""
    body = [piece(SPINE, BALL, "Tile", (0, .15, 0), (1.25, .95, .9)),
            piece(SPINE, BOX, "Gold", (0, .1, .4), (.3, .4, .2)),
            piece(HIPS, BOX, "Grey", (0, 0, 0), (.7, .35, .5)), piece(HEAD, BOX, "Tile", (0, .18, .1), (.42, .36, .4)),
            piece(HEAD, BOX, "Gold", (0, .38, .1), (.5, .08, .48))]
    body += [piece(HEAD, CONE, "Gold", (x, .5, z), (.1, .24, .1))
             for x, z in ((-.2, .3), (0, .32), (.2, .3), (-.2, -.1), (.2, -.1))]
    body += [piece("Upperarm_" + side, CONE, "Jade", (.1 * x, .15, 0), (.3, .5, .3), (0, 0, -25 * x))
             for side, x in SIDES.items()]
    clips = on_foot(biped_clips())
    asleep = pose(shift=(0, -.42, 0), spine=(55, 0, 0), head=25, arms=(20, 20), legs=(75, 75), knees=(120, 120))
    roaring = pose(spine=(-18, 0, 0), head=-25, arms=(60, 60), spread=70, elbows=(60, 60))
    clips["birth"] = clip(3.2, (0, asleep), (.3, asleep), (.55, roaring), (.8, roaring), (1, pose()))
    sight = CAMERAS + "KingSight.asset"
    write_clip(sight, 6, "", [(0, (2.6, 1, 8)), (3.4, (-.6, 1.7, 6.2)), (5, (-.6, 1.7, 6.2)), (5.05, (0, -500, 0))],
               [(0, (-9, 198, 0)), (3.4, (-6, 175, 0)), (5, (-6, 175, 0)), (5.05, (90, 180, 0))])
    write_json("resources/" + CAMERAS + "King.asset", {"class": "StateMachineAsset", "Clips": [sight]})
    eye = camera("Sight", (0, -500, 0), (90, 180, 0), DARK)
    eye["components"][0].update(Depth=-1, Far=60)
    eye["components"].append({"class": "StateMachine", "Asset": CAMERAS + "King.asset"})
    figure("King", biped(1.55, shoulders=.7, stance=.24), {"Body": body + eyes(HEAD, .2, .3, .1, .07, "Red")
           + limbs(BOX, .32, "Tile", "Gold", "Grey", "Tile")}, "Creature", clips, walker(2.9, 1.2), "Monster", [eye])


def daylight(z, tilt):
    """Shines in from outside, and is seen only from within."""
    made = part("Daylight", "Plane", "Daylight", ((WEST + EAST) / 2, HEIGHT / 2, z), (5, 1, HEIGHT), (tilt, 0, 0))
    made["components"][0]["ReceivesShadows"] = False
    return made


def depths():
    """The dark rock behind the last hall, higher than any camera looks."""
    made = part("Depths", "Box", "Crag", (50, 0, 98), (160, 30, 2))
    made["components"][0].update(CastsShadows=False, ReceivesShadows=False)
    return made


def cave():
    pillars = [pillar(x, z) for z in (69, 77, 85) for x in (40, 60)] + [pillar(x, 44) for x in (43, 57)]
    carpet = [part("Way", "Plane", "Red", (50, .02, (south + north) / 2), (2.4, 1, north - south))
              for _, south, _, north in HALLS]
    crystals = [crystal(x, z, size) for x, z, size in (
        (46.4, 12.8, .9), (53.8, 13, 1.2), (57, 16.5, 1.3), (43.5, 30, .8), (41, 57, 1.4), (59, 42, .9), (37.5, 66, 1.2), (62.5, 73, 1.5),
        (37.5, 81, 1.4), (62, 88, 1.1))]
    watcher = camera("Main Camera", (50, 14, 4), (35, 0, 0), DARK, tag="MainCamera")
    watcher["components"].append({"class": "StateMachine", "enabled": False, "Asset": CAMERAS + "Cave.asset"})
    scene("cave", "Slate", carpet + walls() + [sill(*one) for one in PASSAGES] + pillars + [gate(50, 92)], DARK, watcher,
          [air(), *crystals, depths(), daylight(END - .2, -90), daylight(12.1, 90)], GLOW)


def actor(figure, x, z, size=1):
    """Stands in the film for one whom the servers send later."""
    model = "AllPrefabs/Figures/" + figure
    return {"name": figure, "model": model + ".glb", "position": (x, 0, z), "rotation": (0, 180, 0),
            "scale": (size,) * 3, "components": [{"class": "StateMachine", "Asset": model + ".asset"}]}


def make():
    for name, color in (("Crystal", (.45, 1.1, 1.05, 1)), ("Daylight", (2.4, 2.3, 1.9, 1))):
        write_json("resources/AllPrefabs/Materials/%s.mat" % name, {
            "shader": "Engine/Marker", "properties": {"_Color": color}})
    write_picture("Arrow", 64, 64, lambda x, y: abs(x - 32) < (.9 * (y - 3) if y < 34 else 9) and y < 61
                  and (255, 255, 255), built_in=False)
    # One before the player and one behind: wherever the camera stands, he hides only one of them.
    gold = material("GuideArrow", "Arrow", (1, .85, .35), .9)
    particles("Guide", children=[decal("Arrow", gold, 1.7, .08, ahead) for ahead in (3.2, -1.8)], Loops=True)
    # Where the king's blow will hit; its radius is in sample/server/monsters.cpp.
    look = "AllPrefabs/Materials/Red%s.mat"
    particles("Wrath", children=[decal("Spot", look % "Spot", 10, .04), decal("Ring", look % "Ring", 10, .05)], Loops=True)
    sight = CAMERAS + "DoorSight.asset"
    write_clip(sight, 5, "", [(0, (50, 6, 47)), (2, (50, 4, 51)), (5, (50, 3.6, 52))],
               [(0, (18, 0, 0)), (2, (10, 0, 0)), (5, (9, 0, 0))])
    write_json("resources/" + CAMERAS + "Cave.asset", {"class": "StateMachineAsset", "Clips": [sight]})
    fixtures()
    king()
    cave()
    film("Cave", (50, 6, 11), (50, 4, 19), (16, 0, 0), DARK, (50, 0, 27), [(0, 1250), (3.2, 1251)],
         cast=[actor("Rock", 47, 32, .75), actor("Rock", 53, 32, .75), actor("Fence", 50, 38), actor("Slab", 50, 62),
               actor("Slab", 50, 91)])
