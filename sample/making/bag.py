"""Lays out the bag, and the popup of the combat power."""
from panels import button, icon, in_corner, label, note, panel, plate, thing, touchable

GOLD, GREEN, RED = (1, .8, .3, 1), (.4, .9, .5, 1), (.95, .4, .35, 1)
WIDTH, LINE, LINES = 520, 72, 6


def potions():
    """On the main screen."""
    return [in_corner("Main", "Left", "Top", 194, note("Main/Potions", "", -500, 158), aside=30)]


def cell():
    return thing("Cell", 0, 0, [
        plate(WIDTH, LINE, 3, (.98, .93, .8, 1)), touchable(WIDTH, LINE), {"class": "UIListCell"}], [
        icon("Icon", "stone", -220, 0, 48), label("Name", "", -25, 13, 320, 22), label("Hint", "", -25, -15, 320, 16),
        label("Count", "", 195, 0, 110, 20)], active=False)


def bag():
    """The figure stands on the left, and both have room on a narrow screen."""
    middle = 175
    window = thing("Window", middle, 20, [
        {"class": "Panel", "Depth": 151, "Clipping": "Hard", "BaseRegion": (0, 0, WIDTH, LINE * (LINES + .5))}], [
        thing("List", 0, 0, [
            {"class": "UIListView", "clickToSelect": False, "m_CellTemplates": ["BagPanel/Window/Cell"]}]), cell()])
    panel("BagPanel", 150, [
        thing("Background", middle, 0, [plate(580, 680), touchable(580, 680)]),
        label("Title", "背包 Bag", middle, 295, 400, 36), window, label("Money", "", middle, -240, 520, 22),
        button("Close", "关闭 Close", middle, -295, 220, 56)])


def power():
    root = "FightValueShowPanel/"
    digits = [label("Digit%d" % place, "0", -28 * place, 0, 28, 44, GOLD, Effect="Outline") for place in range(4)]

    def change(name, color, rise):
        made = label(name, "", 0, 0, 120, 32, color, Effect="Outline")
        made["components"] += [
            {"class": "AlphaTween", "From": 1, "To": 0, "Duration": 1, "enabled": False},
            {"class": "CTweenPositionEx", "from": (0, 0, 0), "to": (0, rise, 0), "Duration": 1, "enabled": False}]
        return made
    fields = {"m_tableComp": root + "Power/Change", "m_ZhanLiSprite": root + "Power/Title", "m_WaitTime": 1.5,
              "NumObjs": [root + "Power/Digit%d" % place for place in range(len(digits))]}
    for name, label_field, way in (("Up", "m_Highlabel", "high"), ("Down", "m_Lowlabel", "low")):
        place = root + "Power/Change/Place/" + name
        fields.update(dict.fromkeys((label_field, "m_%sAlpha" % way, "m_%sPosition" % way), place))
    anchors = {side + "Anchor": {"Relative": 0, "Offset": offset} for side, offset in (("Left", -170), ("Right", -10))}
    title = thing("Title", -200, 0, [{**plate(160, 48, 5), **anchors}], [label("Text", "战力 Power", 0, 0, 150, 26)])
    changes = thing("Change", 40, 22, [{"class": "TableLayout"}], [
        thing("Place", 0, 0, [], [change("Up", GREEN, 40), change("Down", RED, -40)])])
    panel("FightValueShowPanel", 300, [thing("Power", -190, 262, [], digits + [title, changes])],
          [{"class": "CFightValueShow", **fields}])


def make():
    bag()
    power()
