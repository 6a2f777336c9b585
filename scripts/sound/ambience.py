"""Loops that lie under the music."""
import numpy as np

import sound as s

LOUDNESS = -30.0


class Scene(s.Circle):
    def bed(self, low, high, level, slope=1):
        """An even rush from all sides; noise shaped on the whole circle has no seam."""
        for side in (0, 1):
            self.sound[side] += level * s.noise(self.seconds, low, high, slope)

    def scatter(self, a_second, make, level=1.0):
        for _ in range(int(a_second * self.seconds)):
            self.put(s.random.uniform(0, self.seconds), make(), s.random.uniform(-0.9, 0.9), level * s.random.uniform(0.2, 1) ** 2)


def waves():
    """Five slow waves: a low roll first, then the foam runs up the sand. Gulls far away."""
    scene = Scene(36)
    scene.bed(120, 700, 0.05)
    for i in range(5):
        at, place, big = i * 7.2 + s.random.uniform(-0.9, 0.9), s.random.uniform(-0.4, 0.4), s.random.uniform(0.6, 1)
        for side in (-0.5, 0.5):
            scene.put(at, s.soften(s.noise(9, 130, 500, 1) * s.swell(9, 3, 12), end=2), place + side, 0.16 * big)
            scene.put(at + 1.9, s.soften(s.noise(9, 450, 2400, 1) * s.swell(9, 1.3, 14), end=2), place + side, 0.12 * big)
    for at, notes in ((5, "e6 d6 d6"), (21.5, "d6 c6"), (23.2, "e6")):
        for i, note in enumerate(notes.split()):
            scene.put(at + i * 0.5, s.gull(s.hertz(s.midi(note)), 0.5, 0.42), 0.5, 0.11)
    return scene


def tweet(pitch, seconds):
    t = s.times(seconds) / seconds
    return s.soften(s.glide(pitch * (1 + 0.16 * np.sin(np.pi * t ** 0.6))) * np.sin(np.pi * t) ** 1.5, 0.004, 0.01)


def birds():
    """Four neighbours in the trees; each has one short song and leaves room for the others."""
    scene = Scene(32)
    scene.bed(200, 1400, 0.012)
    songs = (("g6 e6", 0.24, 0.2, -0.7), ("d7 e7 d7 e7", 0.11, 0.08, 0.6), ("a6 a6 a6 g6", 0.13, 0.09, 0.1), ("c7 a6 d7", 0.19, 0.15, -0.2))
    for bird, (song, gap, long, place) in enumerate(songs):
        at = bird * 2.1
        while at < 31:
            for i, note in enumerate(song.split()):
                scene.put(at + i * gap, tweet(s.hertz(s.midi(note)), long), place, 0.07 * s.random.uniform(0.5, 1))
            at += s.random.uniform(4.5, 8.5)
    return scene


def crickets():
    """Three crickets, each with a pace of its own that fits the circle, and a little night wind."""
    scene = Scene(30)
    scene.bed(150, 700, 0.007)
    pulse = s.times(0.022)
    for pitch, count, place, level in ((3300, 42, -0.6, 0.05), (3700, 55, 0.5, 0.03), (2950, 36, 0.1, 0.025)):
        chirp = np.sin(2 * np.pi * pitch * pulse) * np.sin(np.pi * pulse / 0.022) ** 2
        for i in range(count):
            if s.random.random() < 0.85:
                for j in range(4):
                    scene.put(i * 30 / count + j * 0.034, chirp, place, level * (0.6 + 0.13 * j))
    return scene


def rain():
    """Soft rain on leaves, some fat drops from the roof."""
    scene = Scene(30)
    scene.bed(450, 2400, 0.05, 2)
    scene.bed(150, 500, 0.02)
    scene.scatter(60, lambda: s.pebble(s.random.uniform(1400, 3000), 0.4, 0.05), 0.25)
    scene.scatter(4, lambda: s.drop(s.random.uniform(600, 1300), 0.5, 0.12), 0.35)
    return scene


def stream():
    """Water over stones: hundreds of small bubbles."""
    scene = Scene(28)
    scene.bed(250, 1600, 0.03)
    scene.scatter(45, lambda: s.drop(np.exp(s.random.uniform(np.log(350), np.log(1500))), 0.5, s.random.uniform(0.05, 0.14)), 0.12)
    return scene


def workshop():
    """Somebody saws, somebody taps a peg in, a kettle hums."""
    scene = Scene(32)
    scene.bed(120, 500, 0.006)
    for start in (1, 17):
        for i in range(7):
            scene.put(start + i * 0.62, s.air(700 if i % 2 else 560, 0.4, 0.5), -0.5, 0.08)
    for start, notes in ((7.5, "g4 g4 a4"), (10.2, "g4 g4 g4 c5"), (24, "e4 e4 g4"), (27, "g4 a4 c5")):
        for i, note in enumerate(notes.split()):
            scene.put(start + i * 0.46 + s.random.normal(0, 0.012), s.wood(s.hertz(s.midi(note)), 0.4), 0.4, 0.1)
    scene.scatter(0.5, lambda: s.pebble(s.random.uniform(900, 1600), 0.4), 0.1)
    return scene


def crack():
    """A twig bursts: a dry tick, bright or dull."""
    pitch = s.random.uniform(700, 2600)
    return s.soften(s.noise(0.05, pitch, pitch * 2.2) * s.swell(0.05, 0.002, s.random.uniform(0.02, 0.05)), 0.001)


def fire():
    """A small camp fire: the flames breathe, twigs crackle in little runs, now and then a log shifts."""
    scene = Scene(25)
    for side in (0, 1):
        breath = 1 + 0.3 * np.clip(s.noise(scene.seconds, 0.7, 5), -2, 2)
        scene.sound[side] += breath * (0.02 * s.noise(scene.seconds, 110, 380) + 0.003 * s.noise(scene.seconds, 400, 1200))
    scene.scatter(6, crack, 0.12)
    for _ in range(16):
        at, place = s.random.uniform(0, scene.seconds), s.random.uniform(-0.5, 0.5)
        for _ in range(s.random.integers(3, 9)):
            scene.put(at, crack(), place, s.random.uniform(0.05, 0.16))
            at += s.random.exponential(0.07)
    for at, pitch in ((4.2, 330), (12.9, 262), (19.6, 392)):
        scene.put(at, s.wood(pitch, 0.3), 0.2, 0.1)
        scene.put(at + 0.02, s.air(900, 0.3, 0.7), 0.2, 0.05)
    return scene


SCENES = {"Waves": waves, "Birds": birds, "Crickets": crickets, "Rain": rain, "Stream": stream, "Workshop": workshop, "Fire": fire}


def make(name):
    sound = s.shape(s.room(SCENES[name]().sound, 0.25, 1.2), s.band(90, 6500, 2))
    s.save("Ambience/" + name, sound * 10 ** ((LOUDNESS - s.loudness(sound)) / 20), quality=2)
