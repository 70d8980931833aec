"""The evening after an adventure: a camp below the Nightlight Oak, and above it a sky that is tall enough to look up into.

Layers of WIDTH x HEIGHT from back to front. The screen begins at their lower end and pans up; nearer layers leave faster."""
import random
from pathlib import Path

import oak
from kit import GLOW, Figure, inks, limb, smooth
from scenery import leaves, path

WIDTH, HEIGHT = 1920, 1500
DOWN = HEIGHT - 1080 + 130      # how far below its own place the landscape stands
FIRE = 960, 1276
SIZE = .36                      # pixels for each unit of a figure
# who sits where, and whether he looks to the left
ROUND = (('orlo', 500, 1218, False), ('hedda', 640, 1260, False), ('marta', 770, 1306, False), ('tamsin', 1420, 1218, True), ('bodo', 1286, 1260, True), ('flick', 1146, 1306, True))


def sky():
    r = random.Random(5)
    o = (oak.sky('0 #141a3f, .3 #26316a, .45 #4a4f93, .56 #8a7fc4, .62 #c0a3d2')
         + oak.light('moon', '0 #fffbe6, .2 #fff4cf, .205 #e6defa .5, 1 #8f8ddc 0')
         + f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#sky)"/>')
    for i in range(330):
        x, y, size = r.uniform(0, WIDTH), 760 * r.random() ** 1.2, r.choice((1.1, 1.3, 1.6, 2.1))
        tone = ('#fff6dc', '#d9dcff', '#ffe2c0')[i % 3]
        o += oak.star(x, y, size * 3.6, tone) if i % 11 == 0 else f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{size}" fill="{tone}" opacity="{1 - y / 900:.2f}"/>'
    o += '<circle cx="236" cy="560" r="360" fill="url(#moon)"/>'
    for i, (x, y, w, h) in enumerate(((420, 640, 210, 22), (1480, 440, 230, 24), (1120, 640, 170, 18), (120, 250, 180, 20), (1760, 180, 190, 20))):
        o += oak.veil(x, y, w, h, i, '#3d4688', '#a9a4e0')
    return o


def village():
    """The oak and the hills at its foot."""
    o = oak.fog('m1', 150, 330, '#5a64a6', '#a993cf') + oak.fog('m2', 220, 350, '#525c9c', '#a592ce') + oak.fog('f1', 250, 360, '#4d5c96', '#9a8cc8') + oak.fog('bark', 60, 350, '#5b5392', '#7f74b2') + oak.glow('window', '#ffb648') + oak.glow('hush', '#c9b8f4', '#e4d8fb', .34)
    line = oak.skyline(326, ((12, 3, 2), (8, 8, 0)))
    o += oak.ridge(oak.skyline(276, ((40, 2, 1), (22, 7, 2), (9, 17, 0))), 'url(#m1)', HEIGHT) + oak.ridge(oak.skyline(300, ((24, 4, 4), (13, 9, 1), (6, 21, 3))), 'url(#m2)', HEIGHT)
    o += oak.wood(line, 'url(#f1)', 74, 26, 54, 3, lambda x: not 800 < x < 1130) + f'<g transform="translate(960,330) scale(.95)">{oak.oak(0, 0)}</g>' + oak.ridge(line, 'url(#f1)', HEIGHT)
    return f'<g transform="translate(0,{DOWN})">{o}</g>'


def meadow():
    return f'<g transform="translate(0,{DOWN})">{oak.middle()}{oak.near()}</g>'


def company():
    """Heroes round the fire, in its light."""
    x, y = FIRE
    o = (f'<defs>{GLOW}{inks("i", SIZE)}<radialGradient id="warm"><stop offset="0" stop-color="#ffcf7a" stop-opacity=".62"/><stop offset=".5" stop-color="#ff9d4a" stop-opacity=".24"/><stop offset="1" stop-color="#ff8a3c" stop-opacity="0"/></radialGradient>'
         '<filter id="dusk" color-interpolation-filters="sRGB"><feColorMatrix values=".80 0 0 0 0  0 .70 0 0 .01  0 0 .84 0 .05  0 0 0 1 0"/></filter></defs>'
         f'<ellipse cx="{x}" cy="{y+10}" rx="600" ry="120" fill="url(#warm)"/>')
    for name, at, ground, mirrored in ROUND:
        figure = Figure(str(Path(__file__).resolve().parent / 'figures' / f'{name}.svg'))
        o += (f'<ellipse cx="{at + (12 if at > x else -12)}" cy="{ground}" rx="56" ry="13" fill="#1f2747" opacity=".4"/><g filter="url(#dusk)"><defs>{figure.defs()}</defs>'
              f'<g transform="translate({at},{ground}) scale({-SIZE if mirrored else SIZE},{SIZE})">{figure.svg()}</g></g>')
    o += f'<ellipse cx="{x}" cy="{y-60}" rx="560" ry="230" fill="url(#warm)" opacity=".3"/><ellipse cx="{x}" cy="{y+8}" rx="86" ry="20" fill="#3a2f50"/>'
    for dx, dy, turn in ((-20, -4, 24), (22, -3, -22), (0, 6, 2)):      # logs
        o += f'<g transform="translate({x+dx},{y+dy}) rotate({turn})">' + path(limb('-50,0,12 50,0,12'), '#35203f') + path(limb('-50,0,9 50,0,9'), '#8a5a3c') + path(limb('-46,-4,2.5 42,-4,2.5'), '#c98a55') + '</g>'
    return o


def grass():
    """Dark leaves at the very front."""
    return f'<g transform="translate(0,{HEIGHT - 900})">{leaves(random.Random(9), "#26385f", "#141a36", "#35507d")}</g>'


def flame(tone, w, h, lean):
    """A tongue that burns upwards from 0,0."""
    d = smooth([(-w * .55, 0, False), (-w, -h * .26, False), (-w * .45 + lean, -h * .62, False), (lean * 1.6, -h, True), (w * .5 + lean * .6, -h * .58, False), (w, -h * .24, False), (w * .55, 0, False)])
    return path(d, tone)


PICTURES = {'sky': sky, 'farground village': village, 'midground meadow': meadow, 'midground company': company, 'foreground grass': grass}
