"""Reads a song as a teacher would and names what may sound wrong. A hint is no order."""
import itertools
import re

import music

NAMES = "c c# d eb e f f# g g# a bb b".split()


def sections(words, form):
    """(chords, voice, its notes) of every voice that has pitches, section by section."""
    for chords, voices in form:
        parts = []
        for voice in voices.split(","):
            octave, text = re.match(r"\s*[a-z]+(\d?) (\w+)", voice).groups()
            notes = [e for e in music.events(words, chords, text, int(octave or 0)) if e[2]]
            parts += [(text, notes)] if notes else []
        yield chords, parts


def harmony(words, chords, beat):
    beats = float(words["beats"])
    names = words[chords].split("|")[int(beat // beats)].split()
    name = names[int(beat % beats / beats * len(names) + 1e-6)]
    low, notes = music.chord(name)
    return name, {n % 12 for n in notes} | {low % 12}


def remarks(words, form):
    beats = float(words["beats"])
    for chords, parts in sections(words, form):
        for text, notes in parts:
            if notes[0][3][0].isdigit():
                continue
            pitches = [n[2] for n in notes]
            if max(pitches) - min(pitches) > 17:
                yield f"{text}: wider than an octave and a half"
            for a, b, c in zip(pitches, pitches[1:], pitches[2:]):
                if abs(b - a) > 9 and (c - b) * (b - a) > 0:
                    yield f"{text}: a leap of {abs(b - a)} half steps that runs on"
            for beat, held, pitch, *_ in notes:
                name, fitting = harmony(words, chords, beat)
                if beat % beats < 0.01 and held > 1.5 and pitch % 12 not in fitting:
                    yield f"{text}, bar {int(beat // beats) + 1}: long {NAMES[pitch % 12]} over {name}"
        for (one, ones), (two, twos) in itertools.combinations(parts, 2):
            for a, b in itertools.product(ones, twos):
                together = min(a[0] + a[1], b[0] + b[1]) - max(a[0], b[0])
                if together > 0.9 and abs(a[2] - b[2]) in (1, 13):
                    yield f"{one} and {two}, bar {int(max(a[0], b[0]) // beats) + 1}: {NAMES[a[2] % 12]} rubs against {NAMES[b[2] % 12]}"


def proofread(name):
    for remark in dict.fromkeys(remarks(*music.read(name))):
        print(f"    {remark}")
