"""Lays out the log console, which is built in."""
import json

from files import write_json
from panels import ATLAS, button, plate, thing, touchable

ROOT = "DebugPanel/"
WIDTH, HEIGHT = 1200, 520


def tab(name, x):
    made = button(name, name, x, 310, 190, 56)
    made["children"].append(thing("Toggle", 0, 0, [plate(198, 64, 4, (.5, .75, .6, 1))]))
    return made


def log_window():
    """A line grows when a click unfolds its stack trace."""
    line = thing("Line", 0, 0, [
        {"class": "BoxCollider"}, {"class": "UIListCell", "m_SizeMode": "Update", "m_Padding": (10, 3, 10, 3)}], [
        thing("Content", 0, 0, [{"class": "Label", "Width": WIDTH - 20, "FontSize": 20, "Pivot": "TopLeft",
                                 "Alignment": "Left", "Overflow": "ResizeHeight", "ReadsMarks": False}])],
                 active=False)
    return thing("Log", 0, 0, [
        {"class": "Panel", "Depth": 1001, "Clipping": "Hard", "BaseRegion": (0, 0, WIDTH, HEIGHT)}], [
        thing("List", 0, 0, [
            {"class": "UIListView", "m_CellTemplates": [ROOT + "Log/Line"], "clickToSelect": False},
            {"class": "BoxCollider", "Center": (WIDTH / 2, -HEIGHT / 2, 0), "Size": (WIDTH, HEIGHT, 1)},
            {"class": "Widget", "Depth": -1}]), line])


def make():
    tabs = ["All", "Error", "Assert", "Warning", "Log", "Exception"]
    buttons = ["Clear", "DisableLog", "Test", "GM", "Close"]
    fields = {"m_List": ROOT + "Log/List", **{"m_%sTab" % name: ROOT + "Tabs/" + name for name in tabs},
              **{"m_%sButton" % name: ROOT + name for name in buttons}}
    children = [thing("Background", 0, 0, [plate(1280, 720, 0, (.15, .15, .18, .95)), touchable(1280, 720)]),
                thing("Tabs", 0, 0, [], [tab(name, -500 + 200 * i) for i, name in enumerate(tabs)]), log_window()]
    children += [button(name, name, -480 + 240 * i, -310, 220, 56) for i, name in enumerate(buttons)]
    fits = {"class": "MyStrech", "base_width": 1280, "base_height": 720}
    components = [{"class": "Panel", "Depth": 1000}, {"class": "DebugPanel", **fields}, fits]
    text = json.dumps({"layer": "UI(2D)", "components": components, "children": children})
    write_json("content/System/UI/DebugPanel.prefab", json.loads(text.replace(ATLAS, "Atlases/Start.prefab")))
