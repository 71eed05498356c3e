"""Lays out what the missions need: tracker, talk, guide, seal, a film, and the marks over heads."""
import math

from files import write_json
from panels import PAPER, button, dialog, in_corner, label, panel, plate, thing
from scenes import WORLD_LAYERS, part

DARK, GOLD = (.05, .05, .08, .9), (1, .8, .3, 1)
# The order in which the seal's points are joined, as in the table "task".
SEAL = "1351"


def tracker():
    """On the main screen, below the player's bars."""
    return [in_corner("Main", "Left", "Top", 204, thing("Tracker", -500, 106, [plate(250, 70), {"class": "BoxCollider", "Size": (250, 70, 1)}], [
        label("Name", "", 0, 15, 236, 18, MostLines=1), label("Step", "", 0, -15, 236, 16, MostLines=1), thing("Edge", 125, 0, [])]))]


def film():
    def line(time, text):
        return {"class": "SequencePlotDialogEvent", "FireTime": time, "Duration": 2.5, "m_TextId": text}
    write_json("resources/AllPrefabs/Plot/Giant/Giant.prefab", {"components": [{"class": "Sequencer", "Duration": 6}], "children": [
        {"name": "StandIn", "position": (63, 0, 58)},
        {"name": "Eye", "position": (58, 3, 52), "rotation": (8, 30, 0), "components": [
            {"class": "Camera", "Depth": 1, "FieldOfView": 45, "LayerMask": WORLD_LAYERS, "BackgroundColor": (.7, .8, .8, 1)}]},
        {"name": "Timelines for StandIn", "components": [
            {"class": "TimelineContainer", "Index": 1, "AffectedObject": "Giant/StandIn"},
            {"class": "AnimationTimeline", "Cues": [{"Time": 0, "State": "idle"}]}, line(.5, 1240), line(3.2, 1241)]}]})
    panel("MoviePlotPanel", 170, [
        thing("Cover", 0, 0, [{"class": "Widget", "Width": 3000, "Height": 2000}, {"class": "BoxCollider", "Size": (3000, 2000, 1)}]),
        thing("Top", 0, 480, [plate(3000, 400, 1, DARK)]), thing("Bottom", 0, -460, [plate(3000, 400, 1, DARK)]),
        label("Line", "", 0, -305, 1000, 28, PAPER), button("Skip", "跳过 Skip", 520, 318, 180, 52)])


def seal():
    root, radius = "SealPanel/Board", 350

    def place(point):
        angle = math.radians(60 * int(point) + 90)
        return round(radius * math.cos(angle)), round(radius * math.sin(angle))

    def stroke(name, start, turn=0):
        return thing(name, *start, [], [thing("Ink", radius, 0, [plate(2 * radius, 16, 3, GOLD)])], rotation=(0, 0, turn), active=False)

    def stroke_between(one, other):
        (x, y), (to_x, to_y) = place(one), place(other)
        made = stroke(one + other, (x, y), round(math.degrees(math.atan2(to_y - y, to_x - x))))
        return {**made, "scale": (round(math.hypot(to_x - x, to_y - y) / (2 * radius), 3), 1, 1)}

    points = [thing("Point%d" % i, *place(i), [plate(110, 110, 4, (.4, .45, .5, 1)), {"class": "BoxCollider", "Size": (170, 170, 1)}], [
        thing("Light", 0, 0, [plate(90, 90, 5, GOLD)], active=False)]) for i in range(6)]
    dialog("SealPanel", 165, 620, 700, "照着画 Trace the figure", [button("Close", "关闭 Close", 0, -305, 180, 52), thing("Board", 0, 0, [{
        "class": "NewSealMng", "cursor": root + "/Cursor", "guide": root + "/Pen", "linesParent": root + "/Lines", "dragLine": root + "/Drag",
        "pointData": [{"pointObj": "%s/Point%d" % (root, i), "activeEffect": "%s/Point%d/Light" % (root, i)} for i in range(6)]}], points + [
        thing("Lines", 0, 0, [], [stroke_between(one, other) for one, other in zip(SEAL, SEAL[1:])]), stroke("Drag", (0, 0)),
        thing("Cursor", 0, 0, []), thing("Pen", 0, 0, [plate(40, 40, 6, (.85, .3, .25, 1))], active=False)], scale=(.55, .55, 1))])


def make():
    dialog("TalkBeyond3DPanel", 155, 900, 280, "陆村长 Elder Lu", [
        label("Text", "", 0, 10, 840, 22), button("Answer", "", -130, -80, 260), button("Close", "关闭 Close", 150, -80)])
    panel("NewPlayerGuidePanel", 60, [thing("Pointer", 0, 0, [], [
        thing("Bubble", 150, 0, [plate(280, 50, 1, GOLD)]), label("Text", "<< 点这里 Click here", 150, 0, 270, 22)])])
    film()
    seal()
    for name, color in (("PreyMark", "Wood"), ("OfferMark", "Gold"), ("TaskMark", "Blue")):
        write_json("resources/AllPrefabs/Npc/%s.prefab" % name, {"children": [part("Shape", "Cone", color, (0, .5, 0), (.35, .5, .35), (180, 0, 0))]})
