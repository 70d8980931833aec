"""The Lamp Road at dusk, from the gate to Lantern Hill: the second map.

Only the lamps up to the ford are lit. Whoever has been on the hill has a third map: the same road by night, and all
forty-two lamps burn."""
import itertools
import math
import random

import bridge
import oak
from country import HEIGHT, WIDTH, at, barley, below, bushes, fade, flowers, ford, gate, glints, goose, hill, horizon, lamp, lens, mill, names, paints, reeds, roads, sheep, skyline, snow, stairs, stroke, stump, track, woods
from interface import INK, text
from kit import smooth
from scenery import fog, light, path, sky

ROAD = '150,1100,23 240,1000,19 330,920,16 460,876,14 620,866,13.500 800,884,13.500 980,872,13 1150,846,12 1290,790,11 1330,720,10 1230,680,9.400 1080,680,9 930,694,8.800 780,676,8.400 640,680,8 500,672,7.600 392,620,7 400,540,6.200 500,494,5.600 620,488,5.200 760,486,4.800 900,456,4.400 1010,416,3.800'
DOORSTEP = '452,876,12 452,842,11'
LAST = '1010,416,3.800 1140,402,3.200 1250,380,2.800 1330,350,2.200'
RIVER = '700,1110,56 730,990,44 780,900,36 850,822,28 930,776,22'
POND = [(900, 776, False), (960, 744, False), (1060, 736, False), (1130, 756, False), (1080, 784, False), (980, 796, False)]
WOODS = ((120, 640, 130, 40, 20, 'night'), (170, 760, 150, 50, 26, 'leaf'), (90, 870, 110, 56, 20, 'leaf'), (260, 850, 40, 22, 5, 'gold'), (650, 794, 50, 10, 8, 'leaf'), (716, 800, 20, 6, 3, 'gold'), (1500, 740, 70, 60, 18, 'fir'), (1700, 760, 160, 80, 40, 'fir'), (1560, 900, 130, 44, 20, 'leaf'), (1790, 930, 150, 50, 26, 'leaf'),
         (560, 590, 60, 18, 14, 'dusk'), (860, 590, 90, 22, 20, 'dusk'), (1180, 590, 90, 26, 20, 'fir'), (1400, 600, 110, 40, 26, 'fir'), (1650, 610, 160, 50, 34, 'fir'), (230, 520, 130, 40, 26, 'white'), (330, 400, 140, 30, 26, 'white'), (1120, 480, 80, 20, 16, 'white'), (1430, 470, 120, 34, 24, 'white'), (1680, 460, 160, 40, 30, 'white'), (520, 372, 60, 10, 10, 'white'))
PLACES = {      # name: where it stands, its size, what is drawn, where its name is
    'Gate Lane': ((450, 840), 1, gate, (450, 926)), 'Wet Boots Ford': ((818, 884), 1, ford, (690, 944)), 'Barley Corner': ((1090, 826), .9, barley, (1104, 896)), 'The Humming Mill': ((1356, 772), .92, mill, (1336, 812)),
    "Knurr's Crossing": ((1140, 656), .84, stump, (1140, 716)), 'Lampless Mile': ((820, 690), 1, lambda: '', (800, 726)), 'Nightlight Oak': ((428, 656), .5, lambda: oak.oak(0, 0), (440, 714)),
    'Late Snow': ((590, 470), .74, snow, (594, 526)), 'Stitchbridge': ((830, 454), .4, lambda: bridge.town(0, 0), (830, 512)), 'The Cold Stairs': ((1086, 396), .8, stairs, (1096, 442)),
    'Lantern Hill': ((1350, 340), .48, hill, (1350, 386)),
}


def own_paints():
    return (sky('0 #39477f, .1 #6d6bb0, .18 #c58fb4, .25 #ffb39a, .29 #ffd39c') + light('sun', '0 #fff3cf .95, .3 #ffd9a0 .5, 1 #ffc090 0') + fog('m1', 130, 290, '#8d86b8', '#f2b0a0') + fog('m2', 200, 300, '#8f93c0', '#e6b9b4')
            + fade('land', 260, 1060, '0 #fbeeee, .06 #fbeeee, .07 #b9c79a, .3 #a3bd78, .6 #93b363, 1 #6a9450') + fade('snow', 280, 560, '0 #fbeeee, .4 #e9e7f2, 1 #c9d6ec') + fade('water', 720, 1060, '0 #f3c9a8, .3 #a9c4c6, 1 #3f7f9c'))


def far():
    o = f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#sky)"/><ellipse cx="640" cy="280" rx="620" ry="220" fill="url(#sun)"/>'
    r = random.Random(9)
    for i in range(90):
        x, y = r.uniform(0, WIDTH), 190 * r.random() ** 1.5
        o += oak.star(x, y, r.uniform(4, 7)) if i % 8 == 0 else f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{r.choice((1.2, 1.6, 2.1))}" fill="#fff6dc" opacity="{.95-y/230:.2f}"/>'
    for i, (x, y, w, h) in enumerate(((560, 150, 170, 18), (860, 110, 130, 14), (300, 210, 180, 18), (1250, 190, 150, 15))):
        o += oak.veil(x, y, w, h, i, '#a988bd', '#ffd9c4')
    o += below(skyline(246, ((18, 170, 1), (10, 66, 2))), 'url(#m1)')
    for x, w, h, seed in ((90, 190, 150, 3), (300, 170, 110, 4), (560, 150, 90, 7), (820, 160, 120, 8), (1500, 190, 150, 6), (1700, 210, 190, 5), (1890, 180, 150, 9)):
        o += bridge.peak(x, 300, w, h, seed, '#a9a6d0', '#ffe9e4', '#8a90c4')
    return o + below(skyline(276, ((8, 140, 4), (4, 50, 1))), 'url(#m2)')


def drifts():
    """The snow ends in tongues; its lower edge lies in the shade."""
    edge = [(-60, 590), (60, 600), (170, 574), (270, 586), (360, 548), (470, 538), (600, 548), (740, 540), (860, 552), (1010, 520), (1130, 528), (1240, 500), (1370, 530), (1500, 508), (1640, 540), (1800, 520), (2010, 550)]
    o = path(smooth([(x, y + 9, False) for x, y in edge], False) + 'L2010,292L-60,292Z', '#9fb4d4') + path(smooth([(x, y, False) for x, y in edge], False) + 'L2010,292L-60,292Z', 'url(#snow)')
    r = random.Random(2)
    return o + ''.join(lens(r.uniform(0, WIDTH), r.uniform(310, 510), r.uniform(60, 150), r.uniform(3, 7), '#fff' if i % 2 else '#aebfdd', opacity=.5) for i in range(34))


def water():
    pond, o = smooth(POND), ''
    for colour, edge in (('#b9c76c', 26), ('#e3cc9c', 17), ('#f3e2bd', 9)):
        o += f'<path d="{pond}" fill="{colour}" stroke="{colour}" stroke-width="{edge}"/>' + stroke(RIVER, colour, 1 + edge * .012)
    o += path(pond, 'url(#water)') + stroke(RIVER, 'url(#water)')
    r = random.Random(6)
    for i in range(30):
        k = i / 29
        o += lens(716 + 214 * k ** 1.5 + r.uniform(-16, 16) * (1 - k * .5), 1050 - 270 * k, r.uniform(8, 20) * (1.2 - k * .6), 2.4, '#fff', opacity=.5)
    return o + ''.join(lens(r.uniform(930, 1100), r.uniform(748, 782), r.uniform(10, 22), 2, '#fff', opacity=.5) for _ in range(10))


def lamps():
    """x, y and size; the last ones are up where one can't see them."""
    lit = (330, 884, 1), (590, 846, .95), (910, 862, .92)
    out = (1210, 806, .86), (1262, 700, .74), (1020, 668, .7), (940, 682, .7), (870, 676, .7), (800, 664, .68), (730, 666, .68), (660, 668, .66), (590, 668, .64), (404, 560, .54), (500, 488, .48), (700, 484, .46), (960, 430, .4), (1120, 392, .34), (1220, 376, .32)
    return ''.join(at(x, y, s, lamp(True)) for x, y, s in lit) + ''.join(at(x, y, s, lamp()) for x, y, s in out)


def all_lamps():
    """All forty-two burn, closer together where the road is farther away."""
    points = [(x, y, w) for x, y, w in track(ROAD) + track(LAST)[1:] if w < 20]
    steps = [(a, b, math.dist(a[:2], b[:2]) / (a[2] + b[2])) for a, b in itertools.pairwise(points)]
    apart = sum(step for *_, step in steps) / 42
    o, way = '', apart / 2
    for a, b, step in steps:
        while way < step:
            x, y, w = (p + (q - p) * way / step for p, q in zip(a, b))
            o = at(round(x), round(y - w), round(.16 + w * .052, 2), lamp(True)) + o
            way += apart
        way -= step
    return o


def hill_lit():
    """One in each lane, and the tower."""
    lanes = (-168, 48), (-118, 6), (-86, -38), (-22, -22), (52, -20), (120, 0), (178, 44), (-54, -78), (32, -84), (84, -46), (-6, -58)
    return '<ellipse cx="10" cy="-40" rx="330" ry="230" fill="url(#window)"/>' + hill() + ''.join(at(x, y, .62, lamp(True)) for x, y in lanes)


def title(x, y):
    w = 176
    o = path(f'M{x-w-34},{y-10}H{x-w+20}V{y+36}H{x-w-34}L{x-w-16},{y+13}Z', '#8a3a3f', stroke=INK, stroke_width=5, stroke_linejoin='round') + path(f'M{x+w+34},{y-10}H{x+w-20}V{y+36}H{x+w+34}L{x+w+16},{y+13}Z', '#8a3a3f', stroke=INK, stroke_width=5, stroke_linejoin='round')
    o += path(f'M{x-w},{y-24}H{x+w}V{y+26}H{x-w}Z', '#cf4a3c', stroke=INK, stroke_width=5, stroke_linejoin='round') + path(f'M{x-w+5},{y-19}H{x+w-5}V{y+21}H{x-w+5}Z', 'none', stroke='#ffd9a0', stroke_width=2, stroke_dasharray='9 6')
    return o + text(x, y + 13, 36, 'The Lamp Road')


def draw(lit=False):
    r = random.Random(4)
    o = paints() + own_paints() + far() + horizon(r, ('#7f8fb4', '#98a3c2'), (1220, 1440)) + below(skyline(284, ((7, 150, 1), (4, 47, 0))), 'url(#land)')
    o += glints(r, '#fff0d0', '#5a7f62', .17) + '<ellipse cx="600" cy="630" rx="760" ry="170" fill="url(#dusk)"/>' + drifts() + water() + roads(ROAD, LAST, DOORSTEP) + woods(WOODS)
    o += goose(1010, 762, .7) + goose(1044, 768, .7, -1) + sheep(1240, 880, 1) + sheep(1290, 890, 1.05, -1) + ''.join(reeds(x, y, s, i) for i, (x, y, s) in enumerate(((890, 830, .9), (1120, 776, .8), (630, 1040, 1.1))))
    for _, ((x, y), s, what, *_) in sorted(PLACES.items(), key=lambda p: p[1][0][1]):
        o += at(x, y, s, what())
    if not lit:
        o += lamps()
    o += flowers(((350, 990, '#fff6dc'), (540, 985, '#f391a8'), (930, 985, '#fff6dc'), (1060, 960, '#ffd25a'), (1220, 950, '#b79be6'), (600, 960, '#ffd25a')))
    o += bushes(((30, 1050, 150), (150, 1078, 110), (420, 1076, 80), (600, 1100, 80), (900, 1092, 100), (1100, 1088, 80), (1900, 1040, 170), (1750, 1080, 130), (1560, 1094, 110)), ('#345a55', '#467750', '#67964f'))
    if lit:
        (x, y), s, *_ = PLACES['Lantern Hill']
        o += fade('night', 0, HEIGHT, '0 #141a52 .2, .2 #141a52 .35, .32 #121a5c .58, 1 #0f1c50 .5') + f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#night)"/>' + at(x, y, s * 1.25, hill_lit()) + all_lamps()
    return o + names(PLACES) + title(620, 140)
