"""Measures a sound and names its faults."""
import os
import subprocess
import tempfile
import wave

import numpy as np

import sound as s


def load(path):
    """(channels, samples), -1 to 1."""
    if path.endswith(".ogg"):
        with tempfile.TemporaryDirectory() as folder:
            plain = os.path.join(folder, "plain.wav")
            subprocess.run(["oggdec", "-Q", "-o", plain, path], check=True)
            return load(plain)
    with wave.open(path) as file:
        data = np.frombuffer(file.readframes(file.getnframes()), "<i2") / 32768
        return data.reshape(-1, file.getnchannels()).T


def share(tone, low, high):
    """How much of the energy lies between two pitches, in dB."""
    power = np.sum(np.abs(np.fft.rfft(tone)) ** 2, 0)
    f = np.fft.rfftfreq(tone.shape[1], 1 / s.RATE)
    return 10 * np.log10(np.sum(power[(f >= low) & (f < high)]) / np.sum(power) + 1e-12)


def jump(tone):
    """How far the first sample lies from where the last ones were heading, beside what is usual there."""
    off = np.max(np.abs(tone[:, 0] - 2 * tone[:, -1] + tone[:, -2]))
    near = np.concatenate([tone[:, -2000:], tone[:, :2000]], 1)
    usual = np.max(np.abs(np.diff(near[:, :1999], 2))) + np.max(np.abs(np.diff(near[:, 2001:], 2)))
    return off / (usual + 0.03 * np.max(np.abs(tone[:, :s.RATE // 10])))


def lean(tone):
    """How much louder the right side is than the left, in dB."""
    left, right = np.sum(s.shape(tone, s.ear) ** 2, 1)
    return 10 * np.log10(right / left)


def faults(path, tone):
    peak = np.max(np.abs(tone))
    yield "clips", peak > 0.98
    yield "harsh above 6 kHz", share(tone, 6000, 22050) > -14
    yield "rumbles below 60 Hz", share(tone, 0, 60) > -20
    if "/Effect/" in path:
        yield "too loud or soft", abs(s.punch(tone[0]) + 19) > 1.5
        yield "silence before", np.argmax(np.abs(tone[0]) > 0.1 * peak) > 0.06 * s.RATE
        yield "click at an end", max(abs(tone[0, 0]), abs(tone[0, -1])) > 0.01
    else:
        yield "seam can be heard", jump(tone) > 1
        yield "leans to one side", abs(lean(tone)) > 1.5


def measure(path):
    tone = load(path)
    loud = s.punch(tone[0]) if "/Effect/" in path else s.loudness(tone)
    found = [text for text, bad in faults(path, tone) if bad]
    print(f"{os.path.basename(path):38}{tone.shape[1] / s.RATE:7.2f} s {loud:6.1f} LUFS "
          f"peak {20 * np.log10(np.max(np.abs(tone))):5.1f} dB  {', '.join(found)}")
