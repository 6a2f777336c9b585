"""Makes the game's sounds from their recipes, into Assets/Audios/, and names what is wrong with them.

    python3 scripts/sound WORD..            those with these words in their names
    python3 scripts/sound                   all; takes some minutes
    python3 scripts/sound --measure WORD..  only measures: length, loudness, peak, faults

An effect is a line in effects.txt, a piece of music a file in songs/ (music.py explains it), a loop a function in ambience.py.
"""
import os
import shutil
import sys

try:
    import numpy
except ImportError:
    sys.exit("numpy is missing: apt install python3-numpy (or pip install numpy, for a Python of your own)")
if not shutil.which("oggenc"):
    sys.exit("oggenc is missing: apt install vorbis-tools")

import ambience
import effects
import music
import sound
from measure import measure
from proofread import proofread

words = [word for word in sys.argv[1:] if word[0] != "-"]
if {"--help", "-h"} & set(sys.argv):
    sys.exit(__doc__)
found = False
for folder, end, maker, names in (("Effect", "wav", effects, effects.RECIPES), ("BGM", "ogg", music, music.SONGS), ("Ambience", "ogg", ambience, ambience.SCENES)):
    for name in names:
        if not all(word.lower() in name.lower() for word in words):
            continue
        found = True
        if "--measure" not in sys.argv:
            sound.seed(name)
            maker.make(name)
        measure(os.path.join(sound.AUDIOS, f"{music.place(name) if maker is music else f'{folder}/{name}'}.{end}"))
        if maker is music:
            proofread(name)
sys.exit(0 if found else f"No sound has {' and '.join(words)} in its name.")
