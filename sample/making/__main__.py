"""Makes what the sample world shows and plays: python3 sample/making

Run it after a change in this folder, and commit what it wrote. The build does not need it. With --check it only tells
which files would change.
"""
import sys

import bag
import company
import console
import displays
import dungeon
import effects
import figures
import main_screen
import maps
import panels
import scenes
import shapes
import story
from files import CHANGED

shapes.make()
scenes.make()
figures.make()
panels.make()
bag.make()
console.make()
company.make()
story.make()
displays.make()
effects.make()
dungeon.make()
maps.make()
main_screen.make()
if CHANGED:
    sys.exit("Run python3 sample/making, which would change:\n" + "\n".join(CHANGED))
