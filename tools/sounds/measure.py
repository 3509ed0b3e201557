"""Measures the finished sounds, compares them with what such sounds are known to be, and draws spectrograms.

Needs python3-numpy, python3-scipy, python3-matplotlib and vorbis-tools.

measure.py [folder] [names...]    prints a line for each sound; faults are marked
measure.py --draw picture.png name name ...
"""
import fnmatch, io, pathlib, re, subprocess, sys, wave
import numpy as np
from scipy.signal import lfilter, spectrogram

RATE = 44100
LOOPS = "fire-* engine-* cabin tracks vehicle-alarm fire wind waves rain birds crickets saucer bone-walk drain music-*".split()

# attack: ms from a tenth to nine tenths of the peak; early, late: spectral centroid in Hz of the first 25 ms and of the
# stretch in which the sound falls from -15 to -35 dB; fall: ms until it stays 20 dB below its loudest;
# low, high: share of energy below 200 Hz and above 4 kHz in per cent; crest: dB; treble: dB above 10 kHz
WANTED = [
    ("shot-pistol", dict(attack=(0, 1.5), early=(1100, 3000), late=(200, 1500), fall=(40, 110), low=(5, 40), crest=(10, 20))),
    ("shot-rifle", dict(attack=(0, 1.5), early=(1300, 3500), late=(100, 1200), fall=(80, 180), low=(15, 60), crest=(10, 20))),
    ("shot-marksman", dict(attack=(0, 1.5), early=(1300, 3800), late=(60, 900), fall=(150, 400), low=(25, 70), crest=(10, 20))),
    ("shot-machinegun", dict(attack=(0, 1.5), early=(700, 2200), late=(80, 900), fall=(60, 160), low=(30, 75), crest=(9, 18))),
    ("shot-shotgun", dict(attack=(0, 2.5), early=(500, 1800), late=(60, 700), fall=(130, 320), low=(30, 75), crest=(9, 18))),
    ("shot-launcher", dict(attack=(0, 8), early=(300, 1500), late=(300, 2500), fall=(300, 900), low=(15, 65), crest=(9, 18))),
    ("shot-cannon", dict(attack=(0, 5), early=(300, 2000), late=(30, 400), fall=(350, 1000), low=(50, 95), crest=(8, 18))),
    ("shot-suppressed", dict(attack=(0, 4), early=(900, 3000), fall=(25, 110), low=(0, 35), high=(3, 30), crest=(9, 20))),
    ("far-*", dict(attack=(2, 60), early=(80, 700), late=(50, 500), fall=(150, 2500), high=(0, 0.5), crest=(8, 20))),
    ("echo-open-*", dict(attack=(2, 700), late=(50, 900), fall=(350, 3000), high=(0, 3), crest=(10, 22))),
    ("echo-close-*", dict(attack=(1, 200), late=(50, 2000), fall=(100, 1200), high=(0, 15), crest=(10, 22))),
    ("explosion-small", dict(attack=(0, 8), early=(300, 2200), late=(30, 600), fall=(350, 1000), low=(50, 95), crest=(8, 18))),
    ("explosion-large", dict(attack=(0, 15), early=(150, 1800), late=(25, 400), fall=(900, 2500), low=(60, 97), crest=(8, 18))),
    ("explosion-far", dict(attack=(5, 500), early=(30, 300), late=(25, 200), fall=(1200, 3500), low=(75, 100), high=(0, 0.1))),
    ("explosion-water", dict(attack=(1, 60), early=(40, 400), late=(40, 500), fall=(500, 2500), low=(60, 99), high=(0, 0.5))),
    ("step-grass-*", dict(attack=(2, 60), early=(600, 4000), fall=(100, 300), high=(8, 60), crest=(11, 22))),
    ("step-sand-*", dict(attack=(3, 60), early=(200, 2500), fall=(120, 320), high=(0, 25), crest=(11, 22))),
    ("step-gravel-*", dict(attack=(0, 60), early=(1500, 5000), fall=(120, 320), high=(15, 70), crest=(11, 24))),
    ("step-wood-*", dict(attack=(0, 12), early=(100, 700), fall=(60, 260), low=(35, 97), high=(0, 3), crest=(9, 20))),
    ("step-metal-*", dict(attack=(0, 12), early=(400, 2500), fall=(120, 420), crest=(10, 22))),
    ("step-water-*", dict(attack=(3, 120), early=(500, 3000), fall=(150, 420), crest=(11, 22))),
    ("flyby-*", dict(attack=(0, 30), early=(3000, 8000), late=(800, 4000), fall=(60, 300), high=(15, 80), crest=(9, 22))),
    ("ricochet-*", dict(attack=(0, 60), late=(900, 3500), fall=(200, 600), crest=(8, 20))),
    ("hit-flesh-*", dict(attack=(0, 6), early=(150, 1300), fall=(35, 130), low=(25, 85), high=(0, 8), crest=(8, 18))),
    ("hit-wood", dict(attack=(0, 2), early=(700, 2800), fall=(20, 130), low=(0, 20), crest=(10, 24))),
    ("hit-metal", dict(attack=(0, 2), early=(1500, 5000), late=(700, 3500), fall=(130, 500), low=(0, 5), crest=(10, 24))),
    ("hit-ground", dict(attack=(0, 8), early=(200, 2000), fall=(60, 260), low=(20, 85), crest=(9, 22))),
    ("hit-water", dict(attack=(0, 60), early=(1000, 4500), fall=(130, 450), crest=(10, 24))),
    ("engine-*", dict(low=(25, 92), high=(0, 4), crest=(6, 17), treble=(-99, -42))),
    ("cabin", dict(low=(50, 99), high=(0, 0.5), crest=(6, 17))),
    ("fire", dict(early=(80, 3500), crest=(14, 32))), ("wind", dict(high=(0, 0.5), low=(10, 75), crest=(9, 18))),
    ("waves", dict(high=(0.5, 25), crest=(10, 20))), ("birds", dict(low=(0, 3), crest=(12, 32))),
    ("rain", dict(low=(0, 15), high=(20, 75), crest=(10, 20))), ("saucer", dict(low=(25, 90), high=(0, 3), crest=(6, 17))),
    ("parachute", dict(attack=(20, 500), late=(60, 1200), fall=(250, 1500), crest=(9, 22))),
    ("goggles-on", dict(attack=(0, 3), high=(5, 70), crest=(6, 20))), ("satellite", dict(low=(0, 3), high=(0, 10), crest=(6, 18))),
    ("ghost-?", dict(attack=(50, 1200), low=(0, 20), high=(0, 3), fall=(700, 3000))),
    ("crickets", dict(high=(80, 100), crest=(5, 18))),
    ("radio-*", dict(low=(0, 3), high=(0, 3), crest=(6, 16))), ("death-*", dict(low=(0, 45), high=(0, 5), fall=(200, 700))),
    ("music-*-fight", dict(low=(60, 90), high=(0, 5), crest=(9, 20))),
    ("music-menu music-victory music-*-day music-*-night", dict(low=(3, 65), high=(0, 5), crest=(9, 20))),
    ("click click-empty hit", dict(attack=(0, 3), early=(1000, 7500), fall=(4, 60))),
]


def load(path):
    data = subprocess.run(["oggdec", "-Q", "-o", "-", str(path)], capture_output=True, check=True).stdout
    with wave.open(io.BytesIO(data)) as file:
        assert (file.getframerate(), file.getnchannels()) == (RATE, 1)
        return np.frombuffer(data[44:], dtype="<i2") / 32768


def is_loop(name):
    return any(fnmatch.fnmatch(name, pattern) for pattern in LOOPS)


def centroid(part):
    power = np.abs(np.fft.rfft(part * np.hanning(len(part)))) ** 2
    return float((power * np.fft.rfftfreq(len(part), 1 / RATE)).sum() / (power.sum() + 1e-20))


def loudness(name, x):
    """As ITU-R BS.1770 weighs it; the loudest 0.4 s, or the whole of a loop."""
    k, q = np.tan(np.pi * 1681.97 / RATE), 0.70718
    v = 10 ** (3.99984 / 20); b = v ** 0.49967
    x = lfilter([v + b * k / q + k * k, 2 * (k * k - v), v - b * k / q + k * k], [1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k], x)
    k, q = np.tan(np.pi * 38.135 / RATE), 0.50033
    x = lfilter([1, -2, 1], [1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k], x)
    size = len(x) if is_loop(name) else int(0.4 * RATE)
    total = np.cumsum(np.concatenate([np.zeros(size), x ** 2]))
    return -0.691 + 10 * np.log10((total[size:] - total[:-size]).max() / size)


def measure(name, x):
    r = dict(seconds=len(x) / RATE, peak=np.abs(x).max(), dc=20 * np.log10(abs(x.mean()) + 1e-6))
    r["loud"] = loudness(name, x)
    fine = np.array([np.abs(x[i:i + 22]).max() for i in range(0, len(x), 22)])
    top = int(fine.argmax())
    start = int(np.argmax(fine > fine.max() * 0.1))
    r["attack"] = (int(np.argmax(fine > fine.max() * 0.9)) - start) * 22 / RATE * 1000
    onset = start * 22
    r["early"] = centroid(x[onset:onset + 1100]) if len(x) > onset + 200 else 0
    width = 220
    level = 10 * np.log10(np.convolve(x ** 2, np.ones(width) / width, "same")[::width] + 1e-12)
    level -= level.max()
    loud = np.nonzero(level > -20)[0]
    r["fall"] = (loud[-1] * width - onset) / RATE * 1000
    last15, last35 = np.nonzero(level > -15)[0][-1] * width, np.nonzero(level > -35)[0][-1] * width
    r["late"] = centroid(x[last15:last35]) if last35 - last15 > 400 else 0
    power = np.abs(np.fft.rfft(x)) ** 2
    f = np.fft.rfftfreq(len(x), 1 / RATE)
    r["low"], r["high"] = 100 * power[f < 200].sum() / power.sum(), 100 * power[f > 4000].sum() / power.sum()
    r["centre"] = float((power * f).sum() / power.sum())
    r["treble"] = 10 * np.log10(power[f > 10000].sum() / power.sum() + 1e-12)
    r["crest"] = 20 * np.log10(r["peak"] / np.sqrt((x[:max(last35, 400)] ** 2).mean()))
    if is_loop(name):  # roughness (second difference) over the seam against the rest of the loop
        twice = np.concatenate([x, x])
        rough = np.abs(np.diff(twice, 2))
        seam = rough[len(x) - 3:len(x) + 2].max()
        r["seam"] = 100 * (np.convolve(rough, np.ones(1), "same")[:len(x) - 4] < seam).mean()
    return r


def faults(name, r):
    found = []
    if r["peak"] > 0.97: found.append(f"peak {r['peak']:.2f}")
    if r["dc"] > -55: found.append(f"dc {r['dc']:.0f}")
    if r.get("seam", 0) > 99.9: found.append(f"seam {r['seam']:.2f}")
    for patterns, wanted in WANTED:
        if any(fnmatch.fnmatch(name, p) for p in patterns.split()):
            for key, (low, high) in wanted.items():
                if not low <= r[key] <= high:
                    found.append(f"{key} {r[key]:.1f} not {low}..{high}")
    return found


def mel(x, frames=24, seconds=0.6):
    x = np.pad(x, (0, max(0, int(seconds * RATE) - len(x))))[:int(seconds * RATE)]
    f, t, s = spectrogram(x, RATE, nperseg=1024, noverlap=1024 - 512)
    edges = np.geomspace(60, 12000, 25)
    bands = np.array([s[(f >= a) & (f < max(b, a + 44))].sum(0) for a, b in zip(edges, edges[1:])])
    return np.clip(10 * np.log10(bands / bands.max() + 1e-5), -40, 0)


def distance(a, b):
    heard = np.maximum(a, b) > -35
    return float(np.sqrt(((a - b)[heard] ** 2).mean()))


def draw(picture, folder, names):
    import matplotlib; matplotlib.use("Agg")
    import matplotlib.pyplot as plt
    columns = 4 if len(names) > 6 else 3
    rows = -(-len(names) // columns)
    figure, axes = plt.subplots(rows, columns, figsize=(4 * columns, 2.6 * rows), squeeze=False)
    for axis in axes.flat: axis.axis("off")
    for axis, name in zip(axes.flat, names):
        x = load(folder / f"{name}.ogg")
        size = 512 if len(x) < 3 * RATE else 2048
        f, t, s = spectrogram(np.pad(x, (size, size)), RATE, nperseg=size, noverlap=size * 7 // 8, nfft=max(size, 2048))
        s = 10 * np.log10(s + 1e-14)
        axis.axis("on")
        axis.pcolormesh(t, f[1:], s[1:], vmin=s.max() - 70, vmax=s.max(), cmap="magma", rasterized=True)
        axis.set_yscale("log"); axis.set_ylim(40, 16000); axis.set_title(name, fontsize=9); axis.tick_params(labelsize=7)
    figure.tight_layout(); figure.savefig(picture, dpi=70); plt.close(figure)


def main():
    arguments = sys.argv[1:]
    if arguments and arguments[0] == "--draw":
        return draw(arguments[1], pathlib.Path("content/sounds"), arguments[2:])
    folder = pathlib.Path(arguments[0] if arguments else "content/sounds")
    sounds = {p.stem: load(p) for p in sorted(folder.glob("*.ogg"))}
    bad = 0
    for name, x in sounds.items():
        if len(arguments) > 1 and not any(fnmatch.fnmatch(name, a) for a in arguments[1:]): continue
        r = measure(name, x); wrong = faults(name, r); bad += bool(wrong)
        print(f"{name:21}{r['seconds']:6.2f}s att{r['attack']:6.1f} early{r['early']:6.0f} late{r['late']:6.0f} fall{r['fall']:6.0f}"
              f" centre{r['centre']:6.0f} loud{r['loud']:6.1f} low{r['low']:5.1f} high{r['high']:5.1f} crest{r['crest']:5.1f} peak{r['peak']:5.2f}"
              + (f" seam{r['seam']:5.1f}" if "seam" in r else "") + ("   <<< " + "; ".join(wrong) if wrong else ""))
    shots = [n for n in sounds if n.startswith("shot-")]
    pairs = sorted((distance(mel(sounds[a]), mel(sounds[b])), a, b) for i, a in enumerate(shots) for b in shots[i + 1:])
    classes = dict(re.findall(r'\{"([\w-]+)",\s*(\w+),', open(pathlib.Path(__file__).parent / "Sounds.cpp").read()))
    levels = {}
    for name, x in sounds.items():
        levels.setdefault(classes.get(name) or classes.get(name[:-2], "tunes"), []).append(loudness(name, x))
    print("loudness of classes:", ", ".join(f"{c} {min(l):.1f}..{max(l):.1f}" for c, l in levels.items()))
    print("closest shots:", ", ".join(f"{a[5:]}/{b[5:]} {d:.1f} dB" for d, a, b in pairs[:4]), f"   {bad} of {len(sounds)} at fault")


main()
