#!/usr/bin/python3
"""Makes the sounds from nothing but arithmetic: the same bytes on every machine. Music is in music.py.

    sounds.py FOLDER    writes them to FOLDER/Sounds

A sound is a function without arguments that gives samples from -1 to 1; finish() takes care of loudness and of both ends.
The names are those of content/tables/sound.json. What was made once is kept for all checkouts."""
import hashlib
import math
import os
import random
import struct
import subprocess
import sys
from array import array
from concurrent.futures import ProcessPoolExecutor
from operator import add
from pathlib import Path

import music
from music import TAU, pitch

HERE = Path(__file__).resolve().parent
CACHE = Path(os.environ.get('XDG_CACHE_HOME', Path.home() / '.cache')) / 'ostvars' / 'sounds'
RATE = 44100


# ---- voices ---------------------------------------------------------------------------------------------------------

def put(into, sound, at=0.0, loud=1.0):
    """Adds a sound at a time; the longer of the two says how long the result is."""
    start = int(at * RATE)
    if len(into) < start + len(sound):
        into += [0.0] * (start + len(sound) - len(into))
    into[start:start + len(sound)] = map(add, into[start:start + len(sound)], [v * loud for v in sound])
    return into


def tone(seconds, hertz, decay=6.0, attack=.004, partials=((1, 1),), bend=0.0):
    """A struck or plucked voice. hertz: a number, or (from, to) for a glide; partials: (multiple, loudness), high ones die sooner."""
    a, b = hertz if isinstance(hertz, tuple) else (hertz, hertz)
    n, out = int(seconds * RATE), []
    phase = 0.0
    ratio = (b / a) ** (1 / max(1, n)) if a != b else 1
    f = a
    shape = [(k, loud, decay * (1 + .35 * (k - 1))) for k, loud in partials]
    for i in range(n):
        t = i / RATE
        phase += TAU * f * (1 + bend * math.sin(TAU * 5.5 * t)) / RATE
        f *= ratio
        out.append(min(1, t / attack) * sum(loud * math.exp(-d * t) * math.sin(k * phase) for k, loud, d in shape))
    return out


def noise(seconds, low, high, decay=20.0, attack=.002, seed=1, sweep=1.0):
    """Air between two frequencies; sweep moves both by that factor until the end."""
    r, n, out = random.Random(seed), int(seconds * RATE), []
    slow = fast = slow2 = fast2 = 0.0
    for i in range(n):
        t = i / RATE
        k = sweep ** (i / n)
        a, b = 1 - math.exp(-TAU * high * k / RATE), 1 - math.exp(-TAU * low * k / RATE)
        x = r.uniform(-1, 1)
        fast += a * (x - fast)
        fast2 += a * (fast - fast2)
        slow += b * (fast2 - slow)
        slow2 += b * (slow - slow2)
        out.append(min(1, t / attack) * math.exp(-decay * t) * (fast2 - slow2) * 2)
    return out


WOOD = ((1, 1), (3.93, .28), (9.2, .08))               # a bar of wood on a hollow
BELL = ((1, 1), (2.76, .42), (5.4, .2), (8.9, .07))    # a small bell
COIN = ((1, 1), (2.31, .7), (3.87, .42), (5.6, .2))
REED = ((1, 1), (2, .45), (3, .28), (4, .1), (5, .05))


def chime(notes, gap, length=.7, partials=BELL, decay=7.0, last=1.0):
    """Notes one after the other, each ringing on."""
    o = []
    for i, name in enumerate(notes):
        put(o, tone(length * (1.6 if i == len(notes) - 1 else 1), pitch(name), decay / (last if i == len(notes) - 1 else 1), partials=partials), i * gap, .8 + .2 * i / len(notes))
    return o


# ---- the sounds -----------------------------------------------------------------------------------------------------

def click():
    return put(tone(.07, (980, 760), 55, .001, WOOD), noise(.02, 1500, 6000, 260), 0, .25)


def pointer_over():
    return tone(.04, (1250, 1400), 95, .002)


def pointer_out():
    return tone(.04, (1150, 1000), 110, .002)


def purchase():
    o = put(tone(.09, 1568, 30, .001, COIN), noise(.05, 3000, 9000, 70), 0, .3)
    return put(put(o, tone(.6, 2093, 9, .001, COIN), .09, .9), tone(.6, 2637, 10, .001, BELL), .13, .35)


def dialog_opens():
    o = noise(.16, 350, 1400, 14, .06, 4, 2.4)
    return put(put([v * .5 for v in o], tone(.24, pitch('A4'), 17, .002, WOOD), .03, .8), tone(.34, pitch('D5'), 13, .002, WOOD), .1, .8)


def dialog_closes():
    o = noise(.16, 800, 2600, 16, .03, 5, .4)
    return put(put([v * .45 for v in o], tone(.22, pitch('D5'), 19, .002, WOOD), .02, .75), tone(.3, pitch('A4'), 15, .002, WOOD), .09, .75)


def level_up():
    """Short: it comes nine times a second while somebody holds the button."""
    return put(chime(('D5', 'F#5', 'A5', 'D6'), .035, .12, WOOD, 16), chime(('D6', 'A6'), .05, .09, BELL, 18), .1, .22)


def upgrade():
    o = chime(('G4', 'D5', 'B5', 'D6'), .07, .8, BELL, 5.5)
    for name in ('G4', 'B4', 'D5', 'G5'):
        put(o, tone(1.1, pitch(name), 3.4, .03, REED), .2, .2)
    for i in range(7):
        put(o, tone(.25, 2350 * 1.12 ** (i % 5) * (1 + i * .02), 17, .001), .3 + .055 * i, .13)
    return o


def hit():
    o = tone(.2, (190, 62), 20, .001, ((1, 1), (2, .2)))
    return put(put(o, noise(.07, 300, 2600, 60, .001, 7), 0, .8), tone(.05, (620, 380), 70, .001, WOOD), 0, .3)


def click_damage():
    return put(put(tone(.13, (310, 130), 30, .001), noise(.05, 900, 5000, 85, .001, 9), 0, .9), tone(.06, (900, 700), 60, .001, WOOD), 0, .35)


def click_critical():
    o = put(tone(.3, (260, 70), 14, .001, ((1, 1), (2, .3))), noise(.12, 500, 5200, 36, .001, 11), 0, .9)
    return put(o, chime(('A5', 'E6'), .045, .5, BELL, 8), .015, .4)


def no_harm(step):
    """A click that somebody only giggles at."""
    def sound():
        f = (620, 700, 780, 660)[step]
        return put(tone(.07, (f, f * 1.5), 34, .004, ((1, 1), (2, .15))), tone(.09, (f * 1.2, f * 1.7), 30, .004, ((1, 1), (2, .15))), .07, .8)
    return sound


def shot():
    return put(noise(.19, 500, 2200, 17, .012, 13, 3.2), tone(.09, (420, 250), 40, .001, ((1, 1), (2, .5), (3, .3))), 0, .3)


def jump():
    return put(tone(.17, (270, 590), 14, .008, ((1, 1), (2, .12))), noise(.09, 300, 1500, 30, .02, 15, 1.8), 0, .3)


def drop():
    return tone(.1, (360, 980), 32, .004, ((1, 1), (2, .08)))


def pick_up():
    return put(tone(.12, (700, 880), 22, .003, WOOD), tone(.22, pitch('E6'), 18, .002), .055, .6)


def monster_dies():
    o = [v * .8 for v in noise(.42, 180, 1500, 9.5, .015, 17, .45)]
    put(o, tone(.34, (520, 120), 8, .006, ((1, 1), (2, .22), (3, .1)), .05), .01, .5)
    return put(o, tone(.1, (420, 900), 30, .003), .3, .3)


def boss_falls():
    """Something as large as a house lies down, and what stood on it comes after."""
    o = put(tone(.75, (150, 58), 3.2, .05, ((1, 1), (2, .6), (3, .42), (4, .2), (5, .1)), .02), tone(.7, (95, 34), 6, .003, ((1, 1), (2, .4))), .55, 1.3)
    put(o, noise(.6, 80, 1300, 8, .004, 51, .4), .55, .9)
    for at, high in ((.78, 420), (.9, 350), (1.06, 480), (1.16, 310)):
        put(o, tone(.08, (high, high * .75), 45, .001, WOOD), at, .3)
    return o


def wood_falls():
    """A thing of sticks, in pieces."""
    o = tone(.12, (300, 170), 30, .001, WOOD)
    for at, high in ((.07, 520), (.13, 390), (.2, 610), (.29, 450)):
        put(o, tone(.08, (high, high * .8), 42, .001, WOOD), at, .75 - at)
    return put(o, noise(.3, 200, 1600, 14, .01, 52, .5), .02, .5)


def water_falls():
    """What was wet is a puddle now."""
    o = put([v * .9 for v in noise(.3, 250, 2400, 13, .006, 53, .4)], tone(.16, (420, 110), 16, .003, ((1, 1), (2, .2))), 0, .7)
    for at, high in ((.16, 520), (.24, 760), (.31, 640)):
        put(o, tone(.07, (high, high * 1.7), 40, .004), at, .4)
    return o


def ice_falls():
    o = put(noise(.09, 1800, 8000, 45, .001, 54), tone(.14, (240, 90), 24, .002), 0, .6)
    for at, name in ((.02, 'E6'), (.07, 'B6'), (.11, 'G6'), (.17, 'D7'), (.24, 'A6')):
        put(o, tone(.2, pitch(name), 22, .001, BELL), at, .35)
    return o


def hurts(high, seed):
    """Something soft is hit, and somebody says so, briefly."""
    o = put(tone(.09, (170, 80), 34, .001), noise(.05, 250, 1600, 60, .001, seed), 0, .7)
    return put(o, tone(.13, (high, high * .78), 20, .012, ((1, 1), (2, .5), (3, .3), (4, .1))), .02, .4)


def falls(high, seed):
    """A short complaint, then somebody sits down."""
    o = tone(.3, (high, high * .62), 6, .02, ((1, 1), (2, .55), (3, .38), (4, .12)), .015)
    return put(put([v * .55 for v in o], tone(.22, (130, 55), 17, .002), .27, .9), noise(.14, 120, 1100, 24, .004, seed), .27, .7)


def run_off():
    """Many boots."""
    o = []
    for i in range(9):
        at, loud = .085 * i + (.02 if i % 2 else 0), .45 + .5 * math.sin(math.pi * (i + 1) / 10)
        put(put(o, tone(.08, (165 + 25 * (i % 3), 80), 42, .002), at, loud), noise(.05, 400, 2200, 70, .002, 20 + i), at, loud * .6)
    return o


def gold(step):
    def sound():
        f = pitch(('D6', 'E6', 'F#6', 'A6', 'B6')[step])
        return put(tone(.34, f, 15, .001, COIN), tone(.3, f * 1.5, 18, .001), .035, .4)
    return sound


def area_complete():
    o = []
    for at, length, names in ((0, .28, ('D4', 'A4', 'D5')), (.2, .24, ('F#4', 'A4', 'F#5')), (.36, 1.5, ('D4', 'G4', 'B4', 'G5')), (.8, 1.7, ('D4', 'F#4', 'A4', 'D5', 'A5'))):
        for name in names:
            put(o, tone(length, pitch(name), 3.2 if length > 1 else 8, .018, REED, .002), at, .26)
    return put(o, chime(('A5', 'D6', 'F#6', 'A6'), .07, .9, BELL, 5), .82, .24)


def card_flies():
    return [v * .7 for v in noise(.15, 700, 3600, 20, .03, 31, 1.9)]


def card_turns():
    return put(noise(.09, 1200, 6000, 40, .008, 33, .6), noise(.03, 2500, 8000, 110, .001, 34), .1, .7)


def chest_opens():
    """It lands, rattles, and its lid flies up."""
    o = put(tone(.2, (170, 60), 18, .002, ((1, 1), (2, .3))), noise(.1, 200, 1800, 40, .001, 35), 0, .8)
    for at in (.32, .39, .46, .53):
        put(o, tone(.06, (480, 360), 60, .001, WOOD), at, .35)
    put(o, noise(.3, 400, 3800, 9, .02, 36, 2.6), .76, .6)
    return put(o, chime(('G5', 'B5', 'D6', 'G6'), .055, .9, BELL, 5), .8, .7)


def cards_leave():
    return put([v * .6 for v in noise(.3, 500, 3000, 9, .08, 37, 2.2)], chime(('D6', 'G6'), .08, .4, BELL, 10), .08, .3)


def stamp():
    return put(tone(.13, (210, 80), 28, .001, ((1, 1), (2, .3))), noise(.05, 400, 3000, 70, .001, 38), 0, .9)


def chest_bought():
    """The price is paid, and something heavy is put down."""
    return put(put(purchase(), tone(.16, (180, 75), 22, .002, ((1, 1), (2, .3))), .3, .8), noise(.07, 300, 2400, 55, .001, 39), .3, .5)


def gold_counted():
    """One coin of many: it comes nine times a second."""
    return tone(.1, pitch('B6'), 32, .001, COIN)


def moth_falls():
    return put(put(tone(.22, (150, 50), 15, .002, ((1, 1), (2, .3))), noise(.18, 200, 1600, 18, .002, 40), 0, .8), noise(.3, 1500, 6000, 12, .03, 41, .5), .03, .25)


def adventure_complete():
    """A gate falls shut, and the next road calls."""
    o = put(tone(.5, (120, 48), 7, .002, ((1, 1), (2, .35))), noise(.2, 150, 1400, 18, .002, 42), 0, .7)
    for name in ('D4', 'A4', 'D5', 'F#5'):
        put(o, tone(1.5, pitch(name), 3, .03, REED, .002), .12, .2)
    return put(o, chime(('D5', 'A5', 'D6'), .1, .9, BELL, 5), .15, .35)


def item_improved():
    return put(chime(('A5', 'C#6', 'E6'), .05, .5, BELL, 8), noise(.2, 3000, 9000, 16, .04, 43, 1.5), 0, .15)


def counts(names):
    return lambda: chime(names, .045, .16, WOOD, 24)


def rain():
    """Many small drops on leaves, without a beginning: it is played in a circle."""
    r, seconds, turn = random.Random(44), 6, 1
    o = noise(seconds + turn, 900, 6500, 0, .002, 45)
    for _ in range(260):
        high = r.uniform(900, 2600)
        put(o, tone(.03, (high, high * 1.3), 110, .001), r.uniform(0, seconds + turn - .05), r.uniform(.05, .3))
    n, start = int(turn * RATE), o[:int(turn * RATE)]
    o = o[n:int((seconds + turn) * RATE)]
    for i, v in enumerate(start):                           # the end goes over into what came before the beginning
        part = i / n
        o[i - n] = o[i - n] * math.sqrt(1 - part) + v * math.sqrt(part)
    return o


CIRCLES = {'rain': .2}      # sounds that are played over and over, and how loud
SOUNDS = {
    'chest_bought': chest_bought, 'gold_counted': gold_counted, 'moth_falls': moth_falls, 'adventure_complete': adventure_complete, 'item_improved': item_improved, 'rain': rain,
    'counts_up': counts(('E5', 'A5')), 'counts_down': counts(('A5', 'E5')),
    'card_flies': card_flies, 'card_turns': card_turns, 'chest_opens': chest_opens, 'cards_leave': cards_leave, 'stamp': stamp,
    'click': click, 'pointer_over': pointer_over, 'pointer_out': pointer_out, 'purchase': purchase, 'dialog_opens': dialog_opens, 'dialog_closes': dialog_closes, 'level_up': level_up, 'upgrade': upgrade, 'hit': hit,
    'click_damage': click_damage, 'click_critical': click_critical, 'shot': shot, 'jump': jump, 'drop': drop, 'pick_up': pick_up, 'monster_dies': monster_dies, 'run_off': run_off, 'area_complete': area_complete,
    'boss_falls': boss_falls, 'wood_falls': wood_falls, 'water_falls': water_falls, 'ice_falls': ice_falls,
    'hero_hurts_1': lambda: hurts(560, 61), 'hero_hurts_2': lambda: hurts(490, 62), 'hero_hurts_3': lambda: hurts(285, 63), 'hero_hurts_4': lambda: hurts(235, 64),
    'hero_falls_1': lambda: falls(620, 31), 'hero_falls_2': lambda: falls(540, 32), 'hero_falls_3': lambda: falls(300, 33), 'hero_falls_4': lambda: falls(245, 34),
} | {f'gold_{i+1}': gold(i) for i in range(5)} | {f'no_harm_{i+1}': no_harm(i) for i in range(4)}


def finish(samples, peak=.72, has_ends=True):
    """No offset, no clicks at the ends, one loudness."""
    middle = sum(samples) / len(samples)
    out = [v - middle for v in samples]
    top = max(map(abs, out))
    rise, fall = (int(.0015 * RATE), min(len(out) // 3, int(.025 * RATE))) if has_ends else (0, 0)
    for i in range(rise):
        out[i] *= i / rise
    for i in range(fall):
        out[-1 - i] *= (i / fall) ** 1.5
    return [v * peak / top for v in out]


def wav(file, channels, rate=RATE):
    data = array('h', [round(32767 * max(-1, min(1, v))) for frame in zip(*channels) for v in frame])
    if sys.byteorder == 'big':
        data.byteswap()
    n = len(channels)
    with open(file, 'wb') as out:
        out.write(b'RIFF' + struct.pack('<I', 36 + len(data) * 2) + b'WAVEfmt ' + struct.pack('<IHHIIHH', 16, 1, n, rate, rate * n * 2, n * 2, 16) + b'data' + struct.pack('<I', len(data) * 2) + data.tobytes())


def vorbis(file, channels, rate):
    """The same input gives the same file: the number of the stream is no dice."""
    part = file.with_suffix(f'.{os.getpid()}.wav')
    wav(part, channels, rate)
    subprocess.run(['oggenc', '--quiet', '--serial', '1', '-q', '2', '-o', file, part], check=True)
    part.unlink()


def make(name, file):
    """In a process of its own."""
    part = file.with_name(f'{os.getpid()}.{file.name}')
    if name in SOUNDS:
        wav(part, [finish(SOUNDS[name](), CIRCLES.get(name, .72), name not in CIRCLES)])
    else:
        vorbis(part, *music.MUSIC[name]())
    part.replace(file)


def build(folder):
    mine, theirs = (hashlib.sha256((HERE / f).read_bytes()).hexdigest()[:24] for f in ('sounds.py', 'music.py'))
    files = [(name, CACHE / f'{name}-{mine}.wav') for name in SOUNDS] + [(name, CACHE / f'{name}-{theirs}.ogg') for name in music.MUSIC]
    missing = [job for job in files if not job[1].exists()]
    CACHE.mkdir(parents=True, exist_ok=True)
    if missing:
        print(f'sounds: {len(missing)} to make', flush=True)
        with ProcessPoolExecutor() as pool:
            list(pool.map(make, *zip(*reversed(missing))))         # music takes longest: it goes first
    for name, kept in files:
        target, data = Path(folder) / 'Sounds' / f'{name}{kept.suffix}', kept.read_bytes()
        if not target.exists() or target.read_bytes() != data:
            target.parent.mkdir(parents=True, exist_ok=True)
            target.write_bytes(data)


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    build(sys.argv[1])
