"""Lays out what the missions need: tracker, talk, guide, seal, a film, and the marks over heads."""
import math

from files import write_clip, write_json
from panels import PAPER, button, cover, dialog, in_corner, label, panel, plate, thing, touchable, shield
from scenes import camera, part, shadowless

DARK, GOLD = (.05, .05, .08, .9), (1, .8, .3, 1)
# The order in which the seal's points are joined, as in the table "task".
SEAL = "1351"


def tracker():
    """On the main screen, below the minimap: on the other side it would cover the elder's mark."""
    return [in_corner("Main", "Right", "Top", 204, thing("Tracker", 500, 106, [plate(250, 70), touchable(250, 70)], [
        label("Name", "", 0, 15, 236, 18, MostLines=1), label("Step", "", 0, -15, 236, 16, MostLines=1),
        thing("Edge", 0, -35, [])]))]


def film(name, start, end, view, sky, stand_in, lines, seconds=6, cast=()):
    """The camera goes from start to end, looking where the view turns it. Each line is (when, text id), and the first
    comes with the first picture. Nobody of the world is seen in it: whom it shows besides the player is its cast."""
    def line(time, text):
        return {"class": "SequencePlotDialogEvent", "FireTime": time, "Duration": 2.5, "m_TextId": text}

    move = "AllPrefabs/Plot/%s/%sMove.asset" % (name, name)
    write_clip(move, seconds, "", [(0, start), (seconds, end)])
    sequencer = {"class": "Sequencer", "Duration": seconds}
    write_json("resources/AllPrefabs/Plot/%s/%s.prefab" % (name, name), {"components": [sequencer], "children": [
        {"name": "StandIn", "position": stand_in}, *cast,
        camera("Eye", start, view, sky, tag="MainCamera"),
        {"name": "Timelines for Eye", "components": [
            {"class": "TimelineContainer", "Index": 2, "AffectedObject": name + "/Eye"},
            {"class": "AnimationTimeline", "Cues": [{"Time": 0, "Clip": move}]}]},
        {"name": "Timelines for StandIn", "components": [
            {"class": "TimelineContainer", "Index": 1, "AffectedObject": name + "/StandIn"},
            {"class": "AnimationTimeline", "Cues": [{"Time": 0, "State": "idle"}]}, *(line(*one) for one in lines)]}]})


def film_panel():
    panel("MoviePlotPanel", 170, [
        shield(), thing("Top", 0, 480, [plate(3000, 400, 1, DARK)]),
        thing("Bottom", 0, -460, [plate(3000, 400, 1, DARK)]),
        label("Line", "", 0, -305, 900, 28, PAPER),
        in_corner("MoviePlotPanel", "Right", "Top", 16, button("Skip", "跳过 Skip", 540, 318, 180, 52))])


def seal():
    root, radius = "SealPanel/Board", 350

    def place(point):
        angle = math.radians(60 * int(point) + 90)
        return round(radius * math.cos(angle)), round(radius * math.sin(angle))

    def stroke(name, start, turn=0):
        ink = thing("Ink", radius, 0, [plate(2 * radius, 16, 3, GOLD)])
        return thing(name, *start, [], [ink], rotation=(0, 0, turn), active=False)

    def stroke_between(one, other):
        (x, y), (to_x, to_y) = place(one), place(other)
        made = stroke(one + other, (x, y), round(math.degrees(math.atan2(to_y - y, to_x - x))))
        return {**made, "scale": (round(math.hypot(to_x - x, to_y - y) / (2 * radius), 3), 1, 1)}

    points = [thing("Point%d" % i, *place(i), [plate(110, 110, 4, (.4, .45, .5, 1)), touchable(170)], [
        thing("Light", 0, 0, [plate(90, 90, 5, GOLD)], active=False)]) for i in range(6)]
    lines = [stroke_between(one, other) for one, other in zip(SEAL, SEAL[1:])]
    board = thing("Board", 0, 0, [{
        "class": "NewSealMng", "cursor": root + "/Cursor", "guide": root + "/Pen", "linesParent": root + "/Lines",
        "dragLine": root + "/Drag",
        "pointData": [{"pointObj": "%s/Point%d" % (root, i), "activeEffect": "%s/Point%d/Light" % (root, i)}
                      for i in range(6)]}], points + [
        thing("Lines", 0, 0, [], lines), stroke("Drag", (0, 0)), thing("Cursor", 0, 0, []),
        thing("Pen", 0, 0, [plate(40, 40, 6, (.85, .3, .25, 1))], active=False)], scale=(.55, .55, 1))
    dialog("SealPanel", 165, 620, 700, "照着画 Trace the figure", [
        cover(),
        label("Hint", "像红点那样，按住拖动。 Hold and drag, the way the red dot goes.", 0, 256, 580, 20),
        button("Close", "关闭 Close", 0, -305, 180, 52), board])


def marks():
    """Over heads: an exclamation mark for an offer, and arrows for the NPC who waits and for what a mission needs."""
    def mark(name, color, *pieces):
        write_json("resources/AllPrefabs/Materials/%s.mat" % name, {
            "shader": "Engine/Marker", "properties": {"_Color": color + (1,)}})
        write_json("resources/AllPrefabs/Npc/%s.prefab" % name, {
            "children": [shadowless(part(*piece[:2], name, *piece[2:])) for piece in pieces]})

    arrow = ("Shape", "Cone", (0, .6, 0), (.5, .6, .5), (180, 0, 0))
    mark("OfferMark", (1.6, 1.3, .1), ("Bar", "Cone", (0, 1.1, 0), (.36, .8, .36), (180, 0, 0)),
         ("Dot", "Ball", (0, 0, 0), (.24, .24, .24)))
    mark("TaskMark", (.5, 1.5, 1.8), arrow)
    mark("PreyMark", (1.8, .4, .3), arrow)


def make():
    # The text stands in the lower third, so that the speaker is seen, and covers the whole width of any screen.
    panel("TalkBeyond3DPanel", 155, [
        thing("Background", 0, -330, [plate(3000, 500), touchable(3000, 500)]),
        label("Title", "陆村长 Elder Lu", 0, -120, 840, 30), label("Text", "", 0, -195, 840, 24, Height=68),
        button("Answer", "", -130, -300, 260, 60), button("Close", "关闭 Close", 150, -300, 220, 60)])
    # Below the tracker: beside it stand names, on a narrow screen.
    panel("NewPlayerGuidePanel", 60, [thing("Pointer", 0, 0, [], [
        thing("Bubble", 0, -34, [plate(250, 50, 1, GOLD), touchable(250, 50)]),
        label("Text", "▲ 点这里 Click here ▲", 0, -34, 240, 20)])])
    film_panel()
    film("Giant", (55.5, 4.5, 47.5), (58.5, 2.8, 52.5), (10, 30, 0), (.8, .82, .78), (63, 0, 58),
         [(0, 1240), (3.2, 1241)], cast=[{
             "name": "Rock", "model": "AllPrefabs/Figures/Rock.glb", "position": (64, 0, 64), "rotation": (0, 205, 0),
             "scale": (1.5, 1.5, 1.5),
             "components": [{"class": "StateMachine", "Asset": "AllPrefabs/Figures/Rock.asset"}]}])
    seal()
    marks()
