"""Lays out what stands over the actors' heads."""
from files import write_json
from panels import PAPER, label, plate, thing

FOLDER = "AllPrefabs/HUD/"
FOLLOWER = {"class": "UIFollowTarget"}
# The colours in the order of UIHUDFloatType.
RISING = {"Hit": (1, .35, .3, 1), "CriticalHit": (1, .8, .2, 1), "Heal": (.4, 1, .4, 1), "Experience": (.6, .8, 1, 1)}


def part(name, components, children=()):
    write_json("resources/%s%s.prefab" % (FOLDER, name), {
        "layer": "UI(2D)", "components": components, "children": list(children)})


def line(name, y):
    return label(name, "", 0, y, 240, 20, PAPER, Effect="Outline")


def make():
    part("Fixed", [FOLLOWER, {"class": "UIHUDSorting", "m_SortingParent": "Fixed"}, {
        "class": "UIHUDFix", "_progressBarHp": "Fixed/Health", "_progressBarForeground": "Fixed/Health/Filled",
        "_labelName": "Fixed/Name", "m_LabelGuildName": "Fixed/Label_GuildName", "m_LabelTittle": "Fixed/Title"}], [
        thing("Health", 0, 0, [plate(94, 14, color=(.15, .12, .1, 1)), {
            "class": "ProgressBar", "Background": "Fixed/Health", "Foreground": "Fixed/Health/Filled"}], [
            thing("Filled", 0, 0, [{**plate(90, 10), "AppliesGradient": True}])]),
        line("Name", 30), line("Label_GuildName", 60), line("Title", 60)])
    for name, color in RISING.items():
        part(name, [FOLLOWER, {"class": "UIHUDFloat", "fontSize": 36, "labelColor": color}])
    write_json("resources/%sDisplay.prefab" % FOLDER, {"components": [{
        "class": "UIHUD", "HUDFixProp": {"Prefab": FOLDER + "Fixed.prefab"},
        "HUDFloatProp": [{"Prefab": FOLDER + name + ".prefab"} for name in RISING]}]})
    part("NPCSayBg", [FOLLOWER, {"class": "Panel", "Depth": 2}, {"class": "AlphaTween", "enabled": False}, {
        "class": "UIAirBladderSay", "m_npcSayContent": "NPCSayBg/Text", "m_tweenAlpha": "NPCSayBg"}], [
        thing("Background", 0, 80, [plate(300, 50)]), label("Text", "", 0, 80, 280, 20)])
