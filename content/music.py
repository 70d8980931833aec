"""The game's music: tunes written down as chords and notes, played by a few soft voices. sounds.py keeps what comes out."""
import math
import random
from operator import add, mul

TAU = 2 * math.pi


def pitch(name):
    """'F#5' in hertz."""
    step = {'C': 0, 'D': 2, 'E': 4, 'F': 5, 'G': 7, 'A': 9, 'B': 11}[name[0]] + name.count('#') - name[1:].count('b')
    return 440 * 2 ** ((step - 9) / 12 + int(name[-1]) - 4)


class Tune:
    """Voices side by side, and the room that hears them. It is played in a circle: what still sounds at its end goes on at its beginning."""
    RATE = 32000
    ECHO = 2 * RATE                                # the room is silent so long after the last note

    def __init__(self, bars, beats=4, length=90.0):
        self.size = int(length * self.RATE)
        self.beat = self.size / (bars * beats)
        self.dry = [[0.0] * self.size for _ in 'lr']
        self.wet = [0.0] * self.size               # what the room hears
        self.made = {}

    def play(self, voice, hertz, at, beats, loud, side=0.0, room=.4):
        """at, beats: in beats; side: -1 left to 1 right."""
        key = voice, round(hertz, 2), beats
        if key not in self.made:
            self.made[key] = voice(hertz, beats * self.beat / self.RATE, self.RATE)
        sound = self.made[key]
        left, right = loud * math.cos((side + 1) * math.pi / 4), loud * math.sin((side + 1) * math.pi / 4)
        start = int(at * self.beat)
        fits = self.size - start
        for track, k in ((self.dry[0], left), (self.dry[1], right), (self.wet, loud * room)):
            for place, part in ((start, sound[:fits]), (0, sound[fits:])):
                track[place:place + len(part)] = map(add, track[place:place + len(part)], [v * k for v in part])

    def mixed(self):
        """Both sides with their room: echoes of unequal lengths, computed a stretch at a time."""
        heard, damp = [], 0.0
        for v in self.wet[-self.ECHO:] + self.wet:
            damp += .42 * (v - damp)               # walls swallow the high notes
            heard.append(damp)
        out = []
        for side in (0, 1):
            room = [0.0] * len(heard)
            for delay, back in ((1187, .80), (1361, .785), (1511, .77), (1699, .755)):
                delay += 37 * side
                echo = heard[:delay]
                for i in range(delay, len(heard), delay):
                    echo += map(add, heard[i:i + delay], [v * back for v in echo[i - delay:i]])
                room = list(map(add, room, echo))
            for delay, k in ((401, .6), (149, .6)):
                delay += 11 * side
                spread = [-k * v for v in room[:delay]]
                for i in range(delay, len(room), delay):
                    spread += map(lambda now, was, back: -k * now + was + k * back, room[i:i + delay], room[i - delay:i], spread[i - delay:i])
                room = spread
            out.append(list(map(lambda d, r: d + .095 * r, self.dry[side], room[self.ECHO:])))
        return out


def partials(hertz, rate, n, shape):
    """A sum of sines by recursion, each with its own decay: (multiple, loudness, decay a second, detune)."""
    out = [0.0] * n
    for k, loud, decay, off in shape:
        w = TAU * hertz * k * (1 + off) / rate
        if w > 2.6 or loud < .002:
            continue
        r = math.exp(-decay / rate)
        c, d = 2 * r * math.cos(w), -r * r
        a, b = 0.0, loud * r * math.sin(w)
        line = []
        for _ in range(n):
            line.append(a)
            a, b = b, c * b + d * a
        out = list(map(add, out, line))
    return out


def shaped(sound, rate, attack, hold, release):
    """Comes and goes softly."""
    n, a, r = len(sound), int(attack * rate), int(release * rate)
    h = min(n - 1, int(hold * rate))
    env = [math.sin(math.pi / 2 * min(1, i / max(1, a))) ** 2 for i in range(h)] + [math.cos(math.pi / 2 * min(1, i / r)) ** 2 for i in range(n - h)]
    return list(map(mul, sound, env))


def harp(hertz, seconds, rate):
    low = (440 / hertz) ** .35
    return shaped(partials(hertz, rate, int(2.6 * rate), ((1, .8, 1.7 / low, 0), (2, .34, 2.9 / low, .0004), (3, .16, 4.4 / low, 0), (4, .06, 6.5, 0), (5, .03, 9, 0))), rate, .003, 2.0, .6)


def pad(hertz, seconds, rate):
    """Three strings slightly apart."""
    n = int((seconds + 1.5) * rate)
    shape = [(k, loud / 3, 0, off) for k, loud in ((1, .8), (2, .26), (3, .12), (4, .05)) for off in (-.0017, 0, .0021)]
    return shaped(partials(hertz, rate, n, shape), rate, .8, seconds, 1.4)


def bass(hertz, seconds, rate):
    return shaped(partials(hertz, rate, int((seconds + .4) * rate), ((1, .9, .7, 0), (2, .42, 1.4, 0), (3, .16, 2.6, 0))), rate, .025, seconds * .9, .4)


def flute(hertz, seconds, rate):
    """Soft, a little late with its vibrato, with breath in it."""
    n, r = int((seconds + .22) * rate), random.Random(int(hertz))
    out, phase, air = [], 0.0, 0.0
    for i in range(n):
        t = i / rate
        sway = min(1, max(0, t - .28) * 2.2)
        phase += TAU * hertz * (1 + .0042 * sway * math.sin(TAU * 4.9 * t)) / rate
        air += .3 * (r.uniform(-1, 1) - air)
        out.append((math.sin(phase) * (.8 + .07 * sway * math.sin(TAU * 4.9 * t)) + .15 * math.sin(2 * phase) + .06 * math.sin(3 * phase)) + air * (.05 + .1 * math.exp(-t * 22)))
    return shaped(out, rate, .07, seconds * .96, .24)


def box(hertz, seconds, rate):
    """A music box."""
    return shaped(partials(hertz, rate, int(2.2 * rate), ((1, .6, 2.4, 0), (2.01, .14, 4, 0), (5.4, .12, 9, 0), (8.2, .04, 16, 0))), rate, .002, 1.6, .6)


def brush(hertz, seconds, rate):
    """A hand on a drum's skin, hardly there."""
    r, low, out = random.Random(3), 0.0, []
    for i in range(int(.16 * rate)):
        x = r.uniform(-1, 1)
        low += .22 * (x - low)
        out.append((x - low) * math.exp(-i / rate * 34) * min(1, i / 200))
    return out


CHORDS = {   # from the bass upwards; the pad finds its own way through the rest
    'D': 'D2 A F# D', 'Dmaj9': 'D2 F# A C# E', 'Dadd9': 'D2 A F# E', 'Bm7': 'B1 D F# A', 'G': 'G1 B D G', 'G/B': 'B1 G D B', 'A/G': 'G1 A C# E', 'Asus': 'A1 D E A', 'A': 'A1 C# E A', 'A7': 'A1 C# E G', 'F#m7': 'F#1 A C# E',
    'F#m/C#': 'C#2 A F# C#', 'Em7': 'E2 G B D', 'Em9': 'E2 G D F#', 'Gm6': 'G1 Bb D E', 'D/A': 'A1 D F# A', 'D/F#': 'F#1 D A F#', 'Bm': 'B1 F# D B',
    'Am': 'A1 E C A', 'Am/C': 'C2 A E', 'Am7': 'A1 G C E', 'Em': 'E2 B G E', 'Em/G': 'G1 E B', 'F': 'F1 C A F', 'C': 'C2 G E C', 'C/E': 'E2 C G', 'Dm': 'D2 A F', 'E7': 'E2 G# D B', 'D7': 'D2 C F# A', 'G7': 'G1 F B D',
}
ROAD = '''
D     F#5:1.5 E5:.5 D5:1 A4:1
Bm7   B4:1 D5:1 F#5:2
G     G5:1.5 F#5:.5 E5:1 D5:1
Asus,A  E5:1.5 D5:.5 C#5:2
F#m7  C#5:1.5 E5:.5 A5:2
Bm7   F#5:1 A5:.5 F#5:.5 D5:2
Em7   E5:1 G5:1 B5:1 A5:1
A7    G5:1 E5:1 C#5:2
D     F#5:1.5 E5:.5 D5:1 A4:1
F#m/C#  A4:1 C#5:1 F#5:2
G/B   G5:1.5 A5:.5 B5:1 G5:1
Gm6   Bb5:1.5 A5:.5 G5:1 E5:1
D/A   F#5:2 A5:1 F#5:1
Bm7   D5:1.5 E5:.5 F#5:2
Em9,A7  G5:1 F#5:1 E5:1 C#5:1
D     D5:3.5
G     B4:1 D5:1 G5:2
A/G   A5:1.5 G5:.5 E5:2
F#m7  A5:1 C#5:1 E5:2
Bm    D5:3 F#5:1
Em7   G5:1 B5:1 E5:2
Gm6   D5:1 G5:1 Bb5:2
D/F#  A5:2 F#5:1 D5:1
Asus,A7  E5:2 C#5:2
Dmaj9 F#5:1.5 E5:.5 C#5:1 E5:1
Bm7   F#5:1 A5:1 D5:2
G     B5:1.5 A5:.5 G5:1 D5:1
Gm6   Bb5:1.5 A5:.5 G5:2
D/A   F#5:2 E5:1 D5:1
Em7,A7  G5:1 E5:1 C#5:1 E5:1
Dadd9 D5:3.5
Dadd9
'''.strip().splitlines()


def finished(tune):
    """Both sides of it, as loud as all music: below the battle's sounds."""
    sides = tune.mixed()
    top = max(max(map(abs, s)) for s in sides)
    return [[v * .25 / top for v in s] for s in sides], Tune.RATE


def led(held, name):
    """The chord's bass, and where the pad's four voices go from the keys that they hold: each as near as it can."""
    order = ['C', 'C#', 'D', 'Eb', 'E', 'F', 'F#', 'G', 'G#', 'A', 'Bb', 'B']
    root, *upper = CHORDS[name].split()
    keys = [order.index(u) for u in upper]
    near = [min((k + 12 * o for k in keys for o in range(3, 7) if 52 <= k + 12 * o <= 76), key=lambda k: (abs(k - was) + (5 if k in held[:v] else 0), k)) for v, was in enumerate(held)]
    for key in keys:                               # every note of the chord is heard: the voice that can spare its own takes it
        if all(k % 12 != key for k in near):
            spare = [v for v, k in enumerate(near) if sum(k % 12 == o % 12 for o in near) > 1] or [0]
            v = min(spare, key=lambda v: min(abs(key + 12 * o - near[v]) for o in range(3, 7)))
            near[v] = min((key + 12 * o for o in range(4, 7)), key=lambda k: abs(k - near[v]))
    return root, sorted(near)


def lamp_road():
    """The Lamp Road: four times eight bars at a walking pace. The flute tells it, a music box answers in the third part."""
    tune = Tune(len(ROAD))
    held = [57, 62, 66, 69]                        # where the pad's four voices stand, as keys of a piano
    r = random.Random(5)
    for bar, line in enumerate(ROAD):
        names, *melody = line.split()
        names, part = names.split(','), bar // 8
        for i, name in enumerate(names):
            at, beats = bar * 4 + i * 4 / len(names), 4 / len(names)
            root, held = led(held, name)
            hertz = [440 * 2 ** ((k - 69) / 12) for k in held]
            for v, f in enumerate(hertz):
                tune.play(pad, f, at, beats, .07, (-.6, .35, -.25, .6)[v], .8)
            tune.play(bass, pitch(root), at, beats * .75, .13, 0, .12)
            if beats == 4 and part != 2:
                tune.play(bass, pitch(root) * (1.5 if pitch(root) < 62 else 1), at + 3, .9, .075, 0, .12)
            # the harp walks up the chord and back; in the third part it only marks the half bars
            steps = (0, 2, 1, 3, 2, 3, 1, 2) if beats == 4 else (0, 2, 1, 3)
            for k, v in enumerate(steps):
                if part == 2 and k % 4:
                    continue
                f = hertz[v] * (2 if v == 3 and bar % 2 else 1)
                tune.play(harp, f, at + k * .5 + r.uniform(0, .014), .5, (.125 if k == 0 else .088) * r.uniform(.85, 1.1), -.35 + .2 * v, .5)
        when = bar * 4
        for word in melody:
            name, beats = word.split(':')
            beats, f = float(beats), pitch(name)
            if part == 2:
                tune.play(box, f * 2, when, 1, .19, .25, .9)
                if bar % 2:
                    tune.play(flute, f / 2, when, beats, .06, -.2, .8)
            else:
                tune.play(flute, f, when + .02, beats, .118, .1, .8)
                if part == 3 and when % 4 == 0:
                    tune.play(box, f * 2, when, 1, .08, .45, .9)
            when += beats
        if part in (1, 3):
            for at in (1, 3):
                tune.play(brush, 1, bar * 4 + at, 1, .1, .25, .3)
    for i, name in enumerate(('A4', 'D5', 'E5', 'A5', 'D6', 'E6')):        # good night
        tune.play(box, pitch(name), 31 * 4 + i * .5 * (1 + .05 * i), 1, .12 - .009 * i, -.3 + .12 * i, .9)
    return finished(tune)


EARLY = '''
Am    E5:2 A4:1
Em/G  B4:2 D5:1
F     C5:2 A4:1
C/E   G4:3
Dm    F5:2 D5:1
Am/C  E5:1 C5:1 A4:1
E7    B4:2 G#4:1
Am    A4:3
Am    E5:2 A5:1
Em/G  G5:2 E5:1
F     F5:1 E5:1 C5:1
C/E   E5:3
Dm    D5:1 F5:1 A5:1
Am/C  G5:1 E5:1 C5:1
E7    D5:1 B4:1 G#4:1
Am    A4:3
C     G5:2 E5:1
G/B   D5:2 B4:1
F     A5:2 F5:1
C/E   G5:3
F     C6:2 A5:1
C/E   G5:1 E5:1 C5:1
Dm    F5:1 E5:1 D5:1
E7    E5:3
Am    E5:2 A4:1
Em/G  B4:2 D5:1
F     C5:2 F5:1
C/E   E5:2 G5:1
Dm    F5:2 D5:1
Am/C  C5:2 A4:1
E7    B4:1 D5:1 G#4:1
Am    A4:3
Am
'''.strip().splitlines()
OPEN = '''
G     D5:1 G5:1 B5:1.5 A5:.5
C/E   G5:1 E5:1 C5:2
D/F#  D5:1 F#5:1 A5:1.5 G5:.5
G     B4:1 D5:1 G5:2
Em    G5:1 B5:1 E5:2
C     E5:1.5 G5:.5 C6:2
Am7   C6:1 B5:.5 A5:.5 G5:1 E5:1
D7    F#5:1 A5:1 D5:2
G     D5:1 G5:1 B5:1.5 A5:.5
C/E   G5:1 E5:1 C5:2
D/F#  D5:1 F#5:1 A5:1 C6:1
Em    B5:1.5 A5:.5 G5:2
C     E5:1 G5:1 C6:1 B5:1
G/B   D5:1 G5:1 B5:2
D7    A5:1 F#5:1 E5:1 F#5:1
G     G5:3.5
Em    B5:1 G5:1 E5:2
Bm    D5:1 F#5:1 B5:2
C     C6:1 B5:.5 A5:.5 G5:2
G/B   D5:1 G5:1 B5:2
Am7   E5:1 G5:1 C6:1 A5:1
Em    G5:1 B5:1 E5:2
A7    C#5:1 E5:1 G5:2
D7    F#5:2 A5:1 D5:1
G     D5:1 G5:1 B5:1.5 A5:.5
C/E   G5:1 E5:1 C5:2
D/F#  D5:1 F#5:1 A5:1 C6:1
Em    B5:1.5 A5:.5 G5:2
C     E5:1 G5:1 C6:1 B5:1
G/B   D5:1 G5:1 B5:2
D7    A5:1 F#5:1 E5:1 F#5:1
G     G5:3.5
G
'''.strip().splitlines()
HELPING = '''
C     G4:.5 C5:.5 E5:1 G5:1 E5:1
F     A5:1 F5:1 C5:2
C/E   G5:.5 A5:.5 G5:1 E5:1 C5:1
G7    D5:1 B4:1 G4:2
C     G4:.5 C5:.5 E5:1 G5:1 C6:1
F     A5:1 C6:1 A5:1 F5:1
G7    G5:1 F5:.5 D5:.5 B4:1 D5:1
C     C5:3
'''.strip().splitlines()
HELPING = HELPING * 2 + '''
Am    C6:1 A5:1 E5:2
Em/G  B5:1 G5:1 E5:2
F     A5:.5 G5:.5 F5:1 C5:1 F5:1
C/E   E5:1 G5:1 C5:2
Dm    F5:1 A5:1 D5:1 F5:1
Am/C  E5:1 A5:1 C5:2
D7    F#5:1 A5:1 D5:1 C5:1
G7    B4:1 D5:1 G5:2
'''.strip().splitlines() + HELPING + ['C']


def song(score, beats, length, bass_at, harp_at, leads, brush_at=(), soft=.05):
    """Parts of eight bars, each with the voice that tells it. harp_at: the beat, and which of the pad's voices the harp takes then."""
    tune, held, r = Tune(len(score), beats, length), [57, 62, 66, 69], random.Random(7)
    for bar, line in enumerate(score):
        (name, *melody), at = line.split(), bar * beats
        lead = leads[min(bar // 8, len(leads) - 1)]
        root, held = led(held, name)
        hertz = [440 * 2 ** ((k - 69) / 12) for k in held]
        for v, f in enumerate(hertz):
            tune.play(pad, f, at, beats, soft, (-.6, .35, -.25, .6)[v], .8)
        for k, beat in enumerate(bass_at):
            tune.play(bass, pitch(root) * (1.5 if k else 1), at + beat, .9, .09 if k else .13, 0, .12)
        for beat, v in harp_at:
            tune.play(harp, hertz[v], at + beat + r.uniform(0, .014), .5, .1 * r.uniform(.85, 1.1), -.35 + .2 * v, .5)
        for beat in brush_at:
            tune.play(brush, 1, at + beat, 1, .1, .25, .3)
        for word in melody:
            note, held_for = word.split(':')
            held_for, f = float(held_for), pitch(note)
            if lead in ('flute', 'both'):
                tune.play(flute, f, at + .02, held_for, .115, .1, .8)
            if lead in ('box', 'both'):
                tune.play(box, f * 2, at, 1, .17 if lead == 'box' else .06, .3, .9)
            at += held_for
    return finished(tune)


def early_nights():
    """A slow waltz for whoever has to light the lamps at four."""
    return song(EARLY, 3, 78, (0,), ((0, 0), (1, 1), (1.5, 2), (2, 3), (2.5, 2)), ('box', 'flute', 'both', 'box'), soft=.07)


def open_windows():
    """Quick and light."""
    return song(OPEN, 4, 72, (0, 2), ((0, 0), (.5, 2), (1, 1), (1.5, 3), (2, 2), (2.5, 3), (3, 1), (3.5, 2)), ('flute', 'flute', 'box', 'both'), (1, 3), .045)


def second_helping():
    """A dance round the kitchen table: bass and chord in turns."""
    return song(HELPING, 4, 64, (0, 2), ((1, 1), (1, 3), (3, 1), (3, 3), (3.5, 2)), ('flute', 'box', 'flute', 'both'), (1, 3, 3.5), .03)


MUSIC = {'lamp_road': lamp_road, 'early_nights': early_nights, 'open_windows': open_windows, 'second_helping': second_helping}
