"""Music, from the songs in songs/.

A song is text:
  tempo = 100        beats a minute; also: beats = 4 (a bar), swing = 50 to 66, once = 1 for a piece that does not loop
  like = SONG        starts with the words of another song
  word = text        bars stand between |. Each bar is cut into equal steps: 4 tokens are quarters, 8 are eighths
  word: flute5 tune, guitar3 picking*0.8
                     plays the chords `word` from first to last bar with these voices; shorter texts repeat
Tokens: c d# bb notes, c' an octave up, c, down (flute5: plain c is c5)    - hold    . rest    x o hit, soft hit
        0 bass note of the chord, 5 its fifth, 1 2 3 4 its notes upwards    1+2+3 together
"""
import glob
import os
import re

import numpy as np

import sound as s

SONGS = sorted(os.path.basename(path)[:-4] for path in glob.glob(s.HERE + "/songs/*.txt"))
LOUDNESS = -18.0
ROOM = 701      # of some thousand rooms one where no note sticks out, and left and right are about as loud
CHORDS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11),
          "6": (0, 4, 7, 9), "m6": (0, 3, 7, 9), "sus": (0, 5, 7), "9": (0, 4, 7, 14), "dim": (0, 3, 6, 9)}
VOICES = {  # loudness, place from left (-1) to right (1), seconds a note rings after its written end
    "kalimba": (0.32, 0.1, 1.2), "marimba": (0.38, 0.2, 0.8), "glock": (0.11, 0.35, 1.6), "bell": (0.12, 0.4, 1.4),
    "flute": (0.17, 0.1, 0.0), "guitar": (0.19, -0.3, 0.12), "bass": (0.30, 0.0, 0.06), "pad": (0.045, 0.0, 0.0),
    "shaker": (0.14, 0.45, 0.1), "brush": (0.10, 0.3, 0.1), "wood": (0.10, -0.45, 0.1), "thump": (0.22, 0.0, 0.1)}


def read(name):
    words, form = {"tempo": "100", "beats": "4", "swing": "50"}, []
    with open(os.path.join(s.HERE, "songs", name + ".txt")) as file:
        for line in file:
            if "=" in line and line[0] != "#":
                word, text = map(str.strip, line.split("=", 1))
                words.update(read(text)[0] if word == "like" else {word: text})
            elif ":" in line and line[0] != "#":
                form.append(line.strip().split(":"))
    return words, form


def chord(name):
    """'G7/B' -> bass note and notes, as steps above c."""
    root, kind, low = re.fullmatch(r"([A-G][b#]?)([^/]*)/?(.*)", name).groups()
    step = s.midi(root.lower() + "0") - 12
    return (s.midi(low.lower() + "0") - 12 if low else step), [step + i for i in CHORDS[kind]]


def above(floor, step):
    return floor + (step - floor) % 12


def pitch(token, octave, harmony):
    if token in "xo":
        return None
    if token[0] in s.STEPS:
        return s.midi(token.rstrip("',") + str(octave)) + 12 * (token.count("'") - token.count(","))
    low, notes = harmony
    if token in "05":
        return above(40, low if token == "0" else notes[0] + notes[2] - notes[0])
    ladder = sorted(above(12 * octave + 16, n) for n in notes[-3:])     # the root of a seventh chord stays in the bass
    index = int(token) - 1
    return ladder[index % len(ladder)] + 12 * (index // len(ladder))


def events(words, chords, text, octave):
    """(start in beats, length in beats, midi or None, token, strum place) of one voice through one section."""
    beats = float(words["beats"])
    harmony, bars = [bar.split() for bar in words[chords].split("|")], [bar.split() for bar in words[text].split("|")]
    for number, names in enumerate(harmony):
        bar = bars[number % len(bars)]
        for i, token in enumerate(bar):
            if token in "-.":
                continue
            held = 1
            while i + held < len(bar) and bar[i + held] == "-":
                held += 1
            part = i * len(names) // len(bar)
            change = (part + 1) * len(bar) // len(names) - i
            if token[0].isdigit() and octave > 2:       # chord notes ring until the string is struck again or the chord changes
                held = next((k for k in range(1, change) if set(token) & set(bar[i + k]) - {"+"}), change)
            for place, single in enumerate(token.split("+")):
                yield (number * beats + i * beats / len(bar), held * beats / len(bar),
                       pitch(single, octave, chord(names[part])), single, place)


def swung(beat, swing):
    whole, part = divmod(beat + 1e-9, 1)
    return whole + (part * 2 * swing if part < 0.5 else swing + (part - 0.5) * 2 * (1 - swing))


def touch(beat, beats, number):
    """Loud on the first beat, softer between beats; phrases of four bars breathe; high notes sing."""
    inside = beat % beats
    accent = 1 if inside < 0.01 else 0.9 if abs(inside - round(inside)) < 0.01 else 0.8
    breath = 0.92 + 0.1 * np.sin(np.pi * (beat / beats % 4) / 4)
    return accent * breath * (1 + 0.006 * ((number or 76) - 76)) * s.random.normal(1, 0.05)


def sing(circle, words, begin, chords, voice, cache):
    """One voice through one section."""
    instrument, octave, text, level = re.fullmatch(r"\s*([a-z]+)(\d?) (\w+)\*?([\d.]*)\s*", voice).groups()
    loud, place, tail = VOICES[instrument]
    second, swing = 60 / float(words["tempo"]), float(words["swing"]) / 100
    for beat, held, number, token, strum in events(words, chords, text, int(octave or 0)):
        force = touch(beat, float(words["beats"]), number) * (0.6 if token == "o" else 1)
        note = instrument, number, round(force, 1), round(held * second + tail, 2)
        if note not in cache:
            pitched = (s.hertz(number), 0.65 * note[2], note[3]) if number else ()
            cache[note] = s.INSTRUMENTS[instrument](*pitched)
        human = np.clip(s.random.normal(0, 0.005), -0.012, 0.012)
        circle.put(swung(begin + beat, swing) * second + 0.014 + 0.014 * strum + human,
                   cache[note], place, loud * float(level or 1) * force)


def play(words, form):
    """The whole song, left and right."""
    bars = [len(words[chords].split("|")) for chords, _ in form]
    length = sum(bars) * float(words["beats"]) * 60 / float(words["tempo"])
    circle, cache = s.Circle(length + (3 if "once" in words else 0)), {}
    for section, (chords, voices) in enumerate(form):
        for voice in voices.split(","):
            sing(circle, words, sum(bars[:section]) * float(words["beats"]), chords, voice, cache)
    return circle.sound


def level(stereo, ceiling=0.75, block=256):
    """Turns the loudest moments down, slowly enough that nobody notices."""
    size = stereo.shape[1]
    peaks = np.maximum.reduceat(np.max(np.abs(stereo), 0), np.arange(0, size, block))
    gain = np.minimum(1, ceiling / peaks)
    gain = np.min([np.roll(gain, k) for k in range(-4, 5)], 0)
    gain = np.mean([np.roll(gain, k) for k in range(-4, 5)], 0)
    return stereo * np.interp(np.arange(size), np.arange(len(gain)) * block + block / 2, gain)


def master(stereo):
    """Room, no rumble, a little air, a soft top, equal loudness, and peaks that never clip."""
    tilt = s.band(55, 10000, 2)
    stereo = s.shape(s.room(stereo, 0.35, 0.9, ROOM), lambda f: tilt(f) * (1 + f / (f + 3000)))
    for _ in range(3):
        stereo = level(stereo * 10 ** ((LOUDNESS - s.loudness(stereo)) / 20))
    return stereo


def place(name):
    """Below Assets/Audios. Film_WayHome is what the film of that name sounds like."""
    return f"../Videos/{name[5:]}/sound" if name.startswith("Film_") else "BGM/" + name


def make(name):
    s.save(place(name), master(play(*read(name))), quality=3)
