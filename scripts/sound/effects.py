"""Short sounds, from the recipes in effects.txt."""
import os

import numpy as np

import sound as s

LOUDNESS = -19.0    # of the loudest fifth of a second: all effects are equally loud
PEAK = 0.5          # -6 dB
SCALE = "cdega"     # any two of these sound well together


def layer(text):
    """'marimba g5 c6 every 90 at 20 level 0.5 long 300' -> (start in seconds, samples) of each note."""
    instrument, *words = text.split()
    notes = [w for w in words if w[0] in "abcdefg" and w[-1].isdigit() and len(w) == 2]
    options = dict(zip(words[len(notes)::2], map(float, words[len(notes) + 1::2])))
    assert all(n[0] in SCALE for n in notes), f"out of the scale: {text}"
    for i, name in enumerate(notes):
        length = {"seconds": options["long"] / 1000} if "long" in options else {}
        tone = s.INSTRUMENTS[instrument](s.hertz(s.midi(name)), 0.6, **length)
        yield (options.get("at", 0) + i * options.get("every", 90)) / 1000, tone * options.get("level", 1)


def mix(recipe):
    parts = [part for text in recipe.split("|") for part in layer(text)]
    total = np.zeros(int((max(at + len(tone) / s.RATE for at, tone in parts) + 0.3) * s.RATE))
    for at, tone in parts:
        start = int(at * s.RATE)
        total[start:start + len(tone)] += tone
    return s.room(total[None], 0.12, 0.22)[0]


def finish(tone):
    """Equally loud, peak at most -6 dB, cut where nothing is heard any more."""
    for _ in range(4):
        tone = tone * 10 ** ((LOUDNESS - s.punch(tone)) / 20)
        over = np.abs(tone) > PEAK * 0.7
        tone[over] = np.sign(tone[over]) * PEAK * (0.7 + 0.3 * np.tanh((np.abs(tone[over]) / PEAK - 0.7) / 0.3))
    heard = np.nonzero(np.abs(tone) > 0.012 * np.max(np.abs(tone)))[0]
    return s.soften(tone[heard[0]:heard[-1] + 1], 0.001, min(0.12, len(tone) / s.RATE / 3))


def read():
    with open(os.path.join(s.HERE, "effects.txt")) as file:
        lines = [line.split("|", 1) for line in file if line.strip() and line[0] != "#"]
    return {name.strip(): recipe for name, recipe in lines}


RECIPES = read()


def make(name):
    s.save("Effect/" + name, finish(mix(RECIPES[name])))
