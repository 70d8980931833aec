"""The country round the lake, from the gate to Lantern Hill, in the last hour of sun: the first map.

The lamps at places that aren't open on the first day are out.

Each event has this map too, and nobody takes it for the usual one: there is soup in the lake, or boots sail on it."""
import random

import bridge
import oak
from country import HEIGHT, WIDTH, arch, at, barley, below, boat, bushes, fade, ferry, field, flowers, gate, glints, goose, hill, horizon, hut_island, lamp, lens, light_island, mile, mill, names, paints, quay, reeds, roads, sheep, skyline, snow, stroke, stump, woods
from interface import text
from kit import limb, smooth
from scenery import cloud, fog, light, path, puff, sky

SHORE = [(700, 350, False), (800, 330, False), (930, 342, False), (1040, 326, False), (1150, 346, False), (1206, 392, False), (1150, 446, False), (1180, 510, False), (1238, 576, False), (1216, 660, False), (1108, 700, False), (1050, 752, False), (900, 740, False),
         (800, 770, False), (660, 742, False), (584, 690, False), (572, 620, False), (640, 560, False), (606, 500, False), (560, 446, False), (606, 384, False)]
# x, y, half width
OPEN_ROAD = '120,1100,23 230,1000,19 330,910,16 450,866,14 610,858,13 780,862,13 900,858,12'
LEFT_ROAD = '452,864,12 452,826,11 486,770,10 524,716,9 496,640,7.500 512,560,6.400 488,470,5 510,400,4.200 580,340,3.400 690,306,2.800 786,270,2'
RIGHT_ROAD = '900,858,12 1040,836,11.500 1170,790,10.500 1272,716,9 1306,620,7.800 1268,530,6.600 1270,450,5.400 1272,380,4.400 1180,318,3.400 1000,294,2.600 880,270,2'
RIVER = '1160,440,17 1240,470,13 1330,462,10 1410,446,8 1490,424,6 1540,384,4.500 1620,356,3 1660,316,2'
WOODS = ((130, 600, 130, 40, 20, 'leaf'), (150, 720, 150, 60, 26, 'leaf'), (90, 850, 110, 60, 20, 'leaf'), (250, 830, 50, 26, 6, 'gold'), (300, 590, 24, 14, 5, 'fir'), (346, 326, 70, 16, 16, 'fir'), (540, 312, 46, 8, 9, 'fir'), (1104, 290, 44, 3, 8, 'fir'),
         (1560, 580, 120, 50, 26, 'fir'), (1780, 640, 160, 70, 34, 'fir'), (1560, 760, 120, 50, 24, 'dusk'), (1780, 850, 160, 70, 34, 'night'), (1530, 900, 120, 44, 18, 'night'), (1470, 372, 36, 16, 8, 'white'), (1600, 450, 120, 26, 22, 'white'), (1790, 470, 130, 44, 26, 'white'),
         (596, 560, 14, 8, 3, 'leaf'))
FIELDS = ((150, 350, 92, 30, -30, '#e9c46a'), (252, 346, 88, 28, -26, '#b3cc66'), (340, 342, 60, 24, -20, '#f2d98a'), (120, 392, 108, 38, -36, '#a3c45e'), (238, 386, 100, 36, -30, '#f0cf76'), (84, 444, 126, 48, -42, '#f2d98a'), (220, 436, 112, 44, -36, '#8fb555'), (60, 506, 140, 56, -48, '#c3d472'), (210, 494, 118, 52, -40, '#e0b45a'))

# what is in the lake, from its far end to the near one; its dark glints; the river; the rims of the shore
WATER = '0 #ffe0a8, .16 #d5e2c0, .42 #86c3c6, 1 #3b87a0', '#2e6f86', '#a6d2ca', ('#f8eac0', '#e4f3e6')
SOUP = '0 #ffe9a8, .16 #fbcf72, .42 #f0a145, 1 #c9622f', '#a8452a', '#f3b45c', ('#fbdc9a', '#fff0c4')


def own_paints(lake):
    return (sky('0 #4f93ad, .09 #8cc3c2, .17 #f3e6bb, .22 #ffcf93') + light('sun', '0 #fffdf0, .12 #fff7d2, .14 #ffefb4 .75, .45 #ffe2a0 .35, 1 #ffdc9a 0') + fog('m1', 130, 262, '#a9b4cd', '#ffdcae') + fog('m2', 180, 276, '#93abb8', '#f6dca8')
            + fade('land', 240, 1060, '0 #dfe0a0, .22 #cbd680, .6 #a9c763, 1 #7fa852') + fade('water', 320, 810, lake))


def far():
    o = f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#sky)"/><circle cx="560" cy="190" r="420" fill="url(#sun)"/>'
    for i, (x, y, w) in enumerate(((420, 118, 90), (1010, 104, 90), (1180, 190, 70), (240, 190, 110), (1560, 130, 150))):
        o += cloud(x, y, w, i)
    o += below(skyline(222, ((18, 170, 1), (10, 66, 2))), 'url(#m1)')
    for x, w, h, seed in ((1300, 150, 130, 5), (1470, 190, 190, 6), (1680, 210, 170, 8), (1880, 180, 210, 9)):
        o += bridge.peak(x, 300, w, h, seed, '#b7b6d8', '#fff3f0', '#9aa3cf')
    return o + below(skyline(250, ((10, 140, 4), (5, 50, 1))), 'url(#m2)') + at(833, 268, .5, hill())


def land():
    r = random.Random(4)
    o = horizon(r, ('#93b08f', '#a9bf96'), (720, 940)) + below(skyline(274, ((7, 150, 1), (4, 47, 0))), 'url(#land)')
    o += path(smooth([(1196, 330, True), (1330, 298, False), (1600, 288, False), (1960, 280, True), (1960, 560, True), (1760, 540, False), (1640, 470, False), (1440, 462, False), (1300, 420, False)]), '#eef1f6') + path(smooth([(1400, 352, False), (1600, 330, False), (1960, 330, True), (1960, 480, True), (1700, 430, False), (1520, 400, False)]), '#d3def0')
    return o + glints(r, '#fff7c0', '#5c8f4e') + '<ellipse cx="1440" cy="900" rx="720" ry="270" fill="url(#dusk)"/>'      # it is always night round the oak


def water(deep, river, rims):
    r = random.Random(8)
    shore = smooth(SHORE)
    o = ''
    for colour, edge in (('#b9c76c', 34), ('#ecd8a2', 22), (rims[0], 13), (rims[1], 5)):
        o += f'<path d="{shore}" fill="{colour}" stroke="{colour}" stroke-width="{edge}"/>' + stroke(RIVER, colour, 1 + edge * .022)
    o += path(shore, 'url(#water)') + stroke(RIVER, river) + f'<clipPath id="lake"><path d="{shore}"/></clipPath><g clip-path="url(#lake)">'
    o += f'<path d="{shore}" fill="none" stroke="#d9f0e4" stroke-opacity=".4" stroke-width="26"/>' + f'<path d="{shore}" fill="none" stroke="#e9f8ee" stroke-opacity=".45" stroke-width="13"/>'
    for i in range(52):                                           # the sun's road
        y = 346 + 320 * (i / 52) ** 1.25
        o += lens(682 + r.gauss(0, 12 + i * .8), y, r.uniform(14, 36) * (.5 + i / 50), 2.2 + i * .05, '#fff6cf', opacity=round(.95 - i * .013, 2))
    for i in range(56):
        y = 350 + 400 * r.random()
        s = .4 + (y - 340) / 500
        o += lens(r.uniform(580, 1230), y, r.uniform(16, 44) * s, 2.8 * s, '#fff' if i % 3 else deep, opacity=.42 if i % 3 else .24)
    return o + '</g>'


PLACES = {      # name: where it stands, its size, what is drawn, where its name is
    'Gate Lane': ((450, 822), 1.04, gate, (450, 944)), 'Wet Boots Quay': ((790, 816), 1.04, quay, (780, 944)), 'Lampless Mile': ((1076, 838), 1, mile, (1064, 892)),
    'Nightlight Oak': ((1352, 800), .46, lambda: oak.oak(0, 0), (1350, 850)), "Knurr's Crossing": ((1372, 572), .86, stump, (1346, 612)), 'Late Snow': ((1386, 350), .78, snow, (1376, 390)),
    'Barley Corner': ((412, 640), .84, barley, (416, 684)), 'The Humming Mill': ((436, 446), .82, mill, (442, 486)),
}


def boats():
    return at(868, 410, .46, boat()) + at(1090, 404, .42, boat(True, '#37477f')) + at(742, 628, .95, boat()) + at(1030, 680, .85, ferry())


def vegetables():
    """Slices of carrot and leek, a spoon for many, and steam."""
    o = ''
    for i, (x, y, s) in enumerate(((820, 380, .5), (1010, 392, .5), (1130, 470, .7), (700, 520, .8), (860, 500, .8), (1180, 610, 1), (660, 660, 1.1), (900, 640, 1.1), (1110, 655, 1.1), (960, 690, 1.2), (1150, 400, .5), (640, 580, .9))):
        rim, inside, heart = (('#d9632b', '#ff9a3d', '#ffc06a'), ('#5d9440', '#a9d468', '#f1f7c0'))[i % 2]
        o += at(x, y, s, lens(3, 6, 32, 8, '#8a3b22', opacity=.4) + f'<ellipse cx="0" cy="3" rx="23" ry="11" fill="{rim}"/><ellipse cx="0" cy="0" rx="23" ry="11" fill="{inside}"/><ellipse cx="0" cy="0" rx="11" ry="5" fill="{heart}"/>')
    o += lens(770, 622, 70, 12, '#8a3b22', opacity=.4) + path(limb('776,612,9 690,556,7 606,500,10'), '#8a5a3c') + path(limb('772,607,5 689,553,4 605,500,6'), '#e0b07c') + '<ellipse cx="782" cy="616" rx="46" ry="20" fill="#8a5a3c"/><ellipse cx="782" cy="612" rx="44" ry="18" fill="#e0b07c"/><ellipse cx="784" cy="615" rx="34" ry="12" fill="#e8913c"/>'
    for i, (x, y, s) in enumerate(((760, 330, 1), (900, 350, 1.2), (1060, 330, 1.1), (850, 560, 1.1), (1130, 540, 1.2), (1010, 440, .9), (690, 600, 1))):
        for k in range(3):
            o += path(puff(x + k * 13 * s, y - k * 30 * s, (40 - k * 9) * s, (20 - k * 4) * s, 8, i + k), '#fffaf0', opacity=.55 - k * .12)
    return o


def fleet():
    """Whoever had one boot left came in it."""
    o = ''
    for x, y, s, colour, lit in ((868, 414, .5, '#37477f', '#7f93d0'), (1090, 408, .5, '#2c9a96', '#7fd0c4'), (742, 632, 1.1, '#cf4a3c', '#f0a27c'), (1030, 686, .95, '#d99a3f', '#ffe09a'), (880, 520, .75, '#8a5fb0', '#c9a6e6'), (1150, 470, .6, '#cf4a3c', '#f0a27c')):
        boot = lens(8, 4, 62, 9, '#2e6f86', opacity=.45) + path('M-34,-62H6V-26Q10,-18 34,-16Q54,-12 52,4H-34Z', colour) + path('M-34,-62H-20V4H-34Z', lit, opacity=.7) + path('M-38,-70H10V-58H-38Z', '#fff3dc')
        o += at(x, y, s, '<path d="M-12,-60V-128" stroke="#7a5a4a" stroke-width="4"/>' + path('M-9,-124Q40,-100 38,-74H-9Z', '#fff6e0') + path('M-12,-128L-34,-121L-12,-113Z', '#f2b33d') + boot)
    return o + fair()


def fair():
    """Tents round Barley Corner and along the road."""
    o = ''
    for x, y, s, colour in ((300, 668, 1, '#cf4a3c'), (548, 912, .9, '#2c9a96'), (1040, 1004, .8, '#cf4a3c'), (925, 1000, .8, '#8a5fb0'), (560, 300, .5, '#2c9a96')):
        stripes = ''.join(path(f'M{a*.9:.0f},0L{a},-44L0,-84L{a+16},-44L{(a+16)*.9:.0f},0Z', colour) for a in (-48, -16, 16))
        o += at(x, y, s, '<ellipse cx="14" cy="2" rx="60" ry="11" fill="#2f5d5c" opacity=".3"/>' + path('M-43,0L-48,-44L0,-84L48,-44L43,0Z', '#fff3dc') + stripes + path('M-12,0Q-10,-26 0,-32Q10,-26 12,0Z', '#5a3768') + '<path d="M0,-82V-108" stroke="#7a5a4a" stroke-width="3"/>' + path('M1,-108L26,-101L1,-93Z', '#f2b33d'))
    return o


def sign(words):
    """Stands where the map can be seen from the start."""
    o = '<ellipse cx="10" cy="52" rx="190" ry="12" fill="#2f5d5c" opacity=".3"/>' + path('M-160,52V-34H-146V52ZM146,52V-34H160V52Z', '#7a5a4a')
    return at(1320, 920, 1, o + path('M-184,-34Q0,-44 184,-34L178,36Q0,28 -178,36Z', '#8a5a3c') + path('M-178,-29Q0,-38 178,-29L172,30Q0,22 -172,30Z', '#cf4a3c') + text(0, 14, 48, words))


EVENTS = {'map_soup': ('Soup Week', SOUP, vegetables), 'map_boots': ('Boot Fair', WATER, fleet)}     # by the names of the pictures


def draw(event=None):
    words, (lake, *liquid), afloat = EVENTS.get(event, ('', WATER, boats))
    o = paints() + own_paints(lake) + far() + land() + ''.join(field(*strip) for strip in FIELDS) + water(*liquid) + roads(LEFT_ROAD, RIGHT_ROAD, OPEN_ROAD) + at(1266, 474, .62, arch()) + woods(WOODS)
    o += at(706, 452, .72, hut_island()) + at(990, 570, 1, light_island()) + afloat()
    o += goose(850, 690, .9) + goose(890, 702, .8) + goose(818, 704, .7) + sheep(330, 516, .8) + sheep(366, 524, .85, -1) + sheep(300, 530, .8) + sheep(1430, 470, .6) + sheep(1420, 640, .9) + sheep(1462, 652, .9, -1)
    for i, (x, y, s) in enumerate(((590, 620, .85), (612, 722, 1), (660, 746, 1.1), (1228, 600, .85), (1210, 670, .95), (1100, 712, 1.05), (1150, 470, .6), (574, 470, .6), (1196, 400, .5), (1010, 758, 1.1))):
        o += reeds(x, y, s, i)
    for name, (place, s, what, *_) in sorted(PLACES.items(), key=lambda p: p[1][0][1]):
        o += at(*place, s, what())
    for x, y, s, lit in ((612, 838, 1, True), (536, 604, .7, False), (532, 432, .56, False), (1244, 816, .92, False), (1316, 590, .7, False), (1302, 366, .5, False)):
        o += at(x, y, s, lamp(lit))
    o += flowers(((330, 985, '#fff6dc'), (560, 1000, '#f391a8'), (700, 1010, '#ffd25a'), (900, 985, '#fff6dc'), (1010, 960, '#b79be6'), (1180, 960, '#b79be6'), (620, 930, '#fff6dc'), (960, 930, '#ffd25a')))
    o += bushes(((30, 1050, 150), (150, 1078, 110), (420, 1076, 80), (640, 1092, 100), (860, 1088, 80)), ('#3b6b55', '#4f8557', '#74a653')) + bushes(((1900, 1040, 170), (1750, 1080, 130), (1560, 1094, 110), (1080, 1094, 110)), ('#33507a', '#41678f', '#5c88a8'))
    if words:
        o += sign(words)
    return o + names(PLACES)
