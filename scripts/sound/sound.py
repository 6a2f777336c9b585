"""Instruments, room, loudness and files. An instrument is a function (pitch in Hz, loudness 0..1, seconds) -> samples."""
import os
import subprocess
import wave
import zlib

import numpy as np

RATE = 44100
HERE = os.path.dirname(os.path.abspath(__file__))
AUDIOS = os.path.join(HERE, "../../Assets/Audios")
STEPS = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}
random = np.random.default_rng(1)


def seed(name):
    """The same name gives the same random numbers: a sound changes only when its recipe does."""
    global random
    random = np.random.default_rng(zlib.crc32(name.encode()))


def midi(name):
    """'c5' is 72, 'bb4' is 70, 'f#4' is 66."""
    step = STEPS[name[0]] + name.count("#") - name[1:].count("b")
    return 12 * (int(name[-1]) + 1) + step


def hertz(number):
    return 440 * 2 ** ((number - 69) / 12)


def times(seconds):
    return np.arange(int(seconds * RATE)) / RATE


# ---------------------------------------------------------------- building stones

def ring(pitches, amounts, decays, seconds):
    """Sines that start together and die away; a decay is the time to fall by 60 dB."""
    pitches, amounts, decays = np.broadcast_arrays(np.asarray(pitches, float), amounts, decays)
    heard = (pitches > 30) & (pitches < 14000)
    speed = (2j * np.pi * pitches[heard] - 6.9 / decays[heard]) / RATE
    count, block = int(seconds * RATE), 512
    starts = np.exp(np.outer(np.arange(-(-count // block)) * block, speed)) * amounts[heard]
    return (starts @ np.exp(np.outer(speed, np.arange(block)))).imag.ravel()[:count]


def shape(sound, gain):
    """A filter: gain(frequencies) says how loud each frequency stays."""
    spectrum = np.fft.rfft(sound) * gain(np.fft.rfftfreq(sound.shape[-1], 1 / RATE) + 1e-9)
    return np.fft.irfft(spectrum, sound.shape[-1])


def band(low, high, slope=2):
    return lambda f: 1 / np.sqrt((1 + (low / f) ** (2 * slope)) * (1 + (f / high) ** (2 * slope)))


def noise(seconds, low, high, slope=2):
    sound = shape(random.standard_normal(int(seconds * RATE)), band(low, high, slope))
    return sound / (np.std(sound) + 1e-9)


def swell(seconds, rise, fall):
    """Up over `rise`, then down over `fall` seconds (to -60 dB)."""
    t = times(seconds)
    return np.sin(np.pi / 2 * np.minimum(t / rise, 1)) ** 2 * np.exp(-6.9 * np.maximum(t - rise, 0) / fall)


def glide(pitch):
    """A sine that follows a list of pitches, one a sample."""
    return np.sin(2 * np.pi * np.cumsum(pitch) / RATE)


def soften(sound, start=0.002, end=0.03):
    """No click at either end."""
    sound = sound.copy()
    a, b = int(start * RATE), min(int(end * RATE), len(sound) // 2)
    sound[:a] *= np.sin(np.linspace(0, np.pi / 2, a)) ** 2
    sound[len(sound) - b:] *= np.cos(np.linspace(0, np.pi / 2, b)) ** 2
    return sound


# ---------------------------------------------------------------- instruments

def marimba(pitch, loud=0.7, seconds=1.0):
    low = (440 / pitch) ** 0.5
    tone = ring([pitch, pitch * 3.93, pitch * 9.5], [1, 0.34 * loud, 0.14 * loud],
                [0.9 * low, 0.24 * low, 0.08 * low], seconds)
    return soften(tone + ring([190, 330, 1900], [0.12 * loud, 0.12 * loud, 0.05 * loud], [0.06, 0.06, 0.02], seconds), 0.0015)


def kalimba(pitch, loud=0.7, seconds=1.6):
    low = (440 / pitch) ** 0.4
    tone = ring([pitch, pitch * 1.0015, pitch * 2, pitch * 3.01, pitch * 5.6],
                [0.7, 0.3, 0.2 * loud, 0.1 * loud, 0.16 * loud], [1.5 * low, 1.9 * low, 0.8 * low, 0.5 * low, 0.2 * low], seconds)
    return soften(tone + ring([210, 470, 2300], [0.16 * loud, 0.08 * loud, 0.05 * loud], [0.09, 0.05, 0.015], seconds), 0.001)


def bell(pitch, loud=0.7, seconds=1.4):
    """A small glass."""
    return soften(ring([pitch, pitch * 1.002, pitch * 2.32, pitch * 4.25], [0.6, 0.4, 0.16 * loud, 0.05 * loud],
                       [1.3, 1.6, 0.5, 0.15], seconds), 0.003)


def glock(pitch, loud=0.7, seconds=1.8):
    return soften(ring([pitch, pitch * 2.76, pitch * 5.4], [1, 0.15 * loud, 0.05 * loud ** 2],
                       [1.8, 0.5, 0.12], seconds), 0.002)


def string(pitch, loud, seconds, place, loss, softness):
    """An ideal string, plucked at `place` of its length; high partials lose their strength first."""
    k = np.arange(1, int(min(45, 7500 / pitch)) + 1)
    f = pitch * k * np.sqrt(1 + 3e-5 * k * k)
    strength = np.sin(np.pi * k * place) / k * np.exp(-f / (softness * (0.45 + loud)))
    body = 0.75 + 0.5 / (1 + ((f - 115) / 40) ** 2) + 0.45 / (1 + ((f - 230) / 60) ** 2) + 0.2 / (1 + ((f - 420) / 90) ** 2)
    decay = 6.9 / (loss + 2.6 * (f / 1000) ** 1.4)
    return ring(f, 0.7 * strength * body, decay, seconds) + ring(f * 1.0008, 0.3 * strength * body, decay * 1.5, seconds)


def guitar(pitch, loud=0.7, seconds=2.0):
    finger = ring([118, 232, 900, 2600], [0.12, 0.08, 0.03, 0.02], [0.16, 0.1, 0.02, 0.012], seconds) * loud
    return soften(string(pitch, loud, seconds, 0.19, 1.9, 2400) + finger, 0.002, 0.08)


def bass(pitch, loud=0.7, seconds=1.2):
    thumb = ring([95, 160], 0.08 * loud, 0.08, seconds)
    return soften(string(pitch, loud, seconds, 0.3, 3.2, 750) + thumb, 0.005, 0.09)


def flute(pitch, loud=0.7, seconds=1.0):
    """Soft wooden flute: comes from a little below, trembles only on long notes."""
    seconds += 0.09
    t = times(seconds)
    tremble = np.clip((t - 0.25) / 0.5, 0, 1) * np.sin(2 * np.pi * 4.8 * t + random.uniform(0, 6))
    phase = 2 * np.pi * np.cumsum(pitch * (1 + 0.0035 * tremble - 0.012 * np.exp(-t / 0.025))) / RATE
    breath = noise(seconds, pitch * 0.9, pitch * 3) * (0.012 + 0.05 * np.exp(-t / 0.04))
    full = loud * min(1, (600 / pitch) ** 0.7)       # low notes are fuller
    tone = sum(a * np.sin(k * phase) for k, a in ((1, 1), (2, 0.45 * full), (3, 0.26 * full), (4, 0.08 * full), (5, 0.05 * full)))
    return soften((tone * (1 + 0.07 * tremble) + breath) * (0.82 + 0.18 * np.exp(-t / 0.3)), 0.035, 0.13)


def pad(pitch, loud=0.7, seconds=2.0):
    """Far, warm, hardly there: three slow reeds."""
    t = times(seconds + 0.6)
    tone = sum(np.sin(2 * np.pi * pitch * k * d * t + 6 * random.random()) / k ** 1.8
               for k in (1, 2, 3, 4) for d in (0.9985, 1, 1.0017))
    return soften(tone / 3, min(0.5, seconds / 2), 0.9)


def shaker(pitch=5000, loud=0.7, seconds=0.16):
    return soften(noise(0.16, 2600, 5600, 3) * swell(0.16, 0.03, 0.13) * 0.3)


def brush(pitch=2500, loud=0.7, seconds=0.3):
    return soften(noise(0.3, 900, 4200) * swell(0.3, 0.05, 0.3) * 0.3)


def wood(pitch=784, loud=0.7, seconds=0.2):
    """A knock on a box of that pitch."""
    return soften(ring([pitch, pitch * 1.52, pitch * 2.7, pitch / 2], [1, 0.4, 0.2 * loud, 0.3],
                       [0.13, 0.07, 0.04, 0.09], seconds), 0.0015)


def thump(pitch=98, loud=0.7, seconds=0.3):
    t = times(seconds)
    return soften(glide(pitch * (1 + 0.8 * np.exp(-t / 0.02))) * np.exp(-t / 0.055), 0.003)


def pop(pitch=784, loud=0.7, seconds=0.12):
    """Soft bubble that ends on its pitch."""
    t = times(seconds)
    return soften(glide(pitch * (1 - 0.5 * np.exp(-t / 0.018))) * np.exp(-t / 0.03), 0.003)


def drop(pitch=1046, loud=0.7, seconds=0.22):
    """Water drop: the bubble shrinks, its pitch climbs."""
    t = times(seconds)
    return soften(glide(pitch * (0.92 + 0.9 * t / seconds)) * np.exp(-t / 0.045), 0.002)


def pebble(pitch=1568, loud=0.7, seconds=0.1):
    return soften(ring(pitch * np.array([1, 1.37, 1.83, 2.4]), [1, 0.7, 0.4, 0.2], [0.07, 0.05, 0.04, 0.03], seconds), 0.001)


def paper(pitch=1800, loud=0.7, seconds=0.2):
    """A sheet that moves: a soft rush with small cracks in it."""
    cracks = 0.35 + 0.65 * np.repeat(random.random(int(seconds * 90) + 1) ** 2, RATE // 90 + 1)[:int(seconds * RATE)]
    smooth = np.convolve(cracks, np.ones(150) / 150, "same")
    return soften(noise(seconds, pitch * 0.5, pitch * 1.5, 3) * smooth * swell(seconds, seconds * 0.3, seconds * 1.2) * 0.4, 0.004)


def air(pitch=900, loud=0.7, seconds=0.35):
    """A rush of air or water that opens and closes."""
    bright = noise(seconds, pitch, pitch * 2.6) * swell(seconds, seconds * 0.5, seconds * 0.9)
    return soften((noise(seconds, pitch * 0.4, pitch) * swell(seconds, seconds * 0.3, seconds) + bright) * 0.25, 0.01, 0.06)


def chirp(pitch=1046, loud=0.7, seconds=0.13):
    """One friendly syllable: up, a little down, a mouth that opens."""
    t = times(seconds) / seconds
    line = pitch * 2 ** ((3.5 * np.sin(np.pi * t ** 0.7) - 2) / 12)
    voice = sum(glide(line * k) * a for k, a in ((1, 1), (2, 0.45), (3, 0.2), (4, 0.06)))
    return soften(voice * np.sin(np.pi * t ** 0.6) ** 1.3, 0.006, 0.03)


def gull(pitch=1400, loud=0.7, seconds=0.45):
    t = times(seconds) / seconds
    line = pitch * (0.72 + 0.38 * np.sin(np.pi * np.minimum(t * 1.25, 1) ** 0.55)) * (1 + 0.012 * np.sin(2 * np.pi * 24 * t * seconds))
    voice = sum(glide(line * k) * a for k, a in ((1, 1), (2, 0.6), (3, 0.25), (4, 0.08)))
    return soften(voice * np.sin(np.pi * t ** 0.7), 0.02, 0.08)


INSTRUMENTS = {f.__name__: f for f in (
    marimba, kalimba, bell, glock, guitar, bass, flute, pad, shaker, brush,
    wood, thump, pop, drop, pebble, paper, air, chirp, gull)}


# ---------------------------------------------------------------- room and loudness

class Circle:
    """A loop, left and right: what passes the end comes in at the start, so nobody hears the seam."""

    def __init__(self, seconds):
        self.seconds, self.sound = seconds, np.zeros((2, int(seconds * RATE)))

    def put(self, at, tone, place=0.0, level=1.0):
        """place: -1 is left, 1 is right."""
        where = (int(at * RATE) + np.arange(len(tone))) % self.sound.shape[1]
        angle = (np.clip(place, -1, 1) + 1) * np.pi / 4
        self.sound[:, where] += level * np.outer([np.cos(angle), np.sin(angle)], tone)


def room(stereo, amount, seconds=0.8, number=7):
    """A small wooden room. What rings past the end comes back at the start: loops stay seamless.
    As in any room, a held note is louder on one side, each on its own; the room's number says which."""
    count = int(seconds * 1.3 * RATE)
    dice, t = np.random.default_rng(number), times(seconds * 1.3)[:count]
    echo = dice.standard_normal((2, count)) * np.exp(-6.9 * t / seconds) * np.minimum(t / 0.02, 1)
    echo = shape(echo, band(180, 2800, 1))
    echo = np.roll(np.pad(echo, ((0, 0), (0, 700))), 500, 1)
    echo /= np.sqrt(np.sum(echo ** 2, 1, keepdims=True))
    size = stereo.shape[1]
    wet = np.fft.irfft(np.fft.rfft(stereo) * np.fft.rfft(echo, size), size)
    return stereo + amount * wet


def ear(f):
    """How loud the ear takes each frequency (K weighting of ITU-R BS.1770)."""
    s, high, low = 1j * f, 1681.97, 38.1
    shelf = (1.5849 * s * s + 1.2589 * s * high / 0.7072 + high ** 2) / (s * s + s * high / 0.7072 + high ** 2)
    return np.abs(shelf * (s / (s + low)) ** 2)


def loudness(sound, window=0.4):
    """Integrated loudness in LUFS; silence and very soft blocks do not count."""
    sound = np.atleast_2d(sound)
    power = np.cumsum(np.pad(np.sum(shape(sound, ear) ** 2, 0), (1, 0)))
    size = min(int(window * RATE), len(power) - 1)
    starts = np.arange(0, len(power) - size, max(size // 4, 1))
    blocks = (power[starts + size] - power[starts]) / size + 1e-12
    blocks = blocks[blocks > 1e-7]
    return -0.691 + 10 * np.log10(np.mean(blocks[blocks > 0.1 * np.mean(blocks)])) if len(blocks) else -70.0


def punch(sound):
    """Loudness of the loudest fifth of a second: what counts in a short effect."""
    power = np.cumsum(np.pad(shape(np.pad(sound, (0, RATE // 2)), ear) ** 2, (1, 0)))
    size = RATE // 5
    return -0.691 + 10 * np.log10(np.max(power[size:] - power[:-size]) / size + 1e-12)


# ---------------------------------------------------------------- files

def save(name, sound, quality=None):
    """Writes AUDIOS/<name>.wav, or .ogg when a quality is given."""
    path = os.path.join(AUDIOS, name + ".wav")
    sound = np.atleast_2d(sound)
    with wave.open(path, "wb") as file:
        file.setnchannels(len(sound))
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes((np.clip(sound.T, -1, 1) * 32767).round().astype("<i2").tobytes())
    if quality is not None:
        subprocess.run(["oggenc", "-Q", "-s", "1", "-q", str(quality), path], check=True)
        os.remove(path)
