#!/usr/bin/python3
"""The meadow below Lantern Hill, in the last hour of sun.    meadow.py FOLDER shows it"""
import random
import sys

from kit import smooth
from scenery import cloud, crown, drifts, flower, fog, ground, hedge, leaves, light, patches, path, rail, ridge, road, shafts, show, sky, skyline, tree_shade, trees, tuft, wood, wrap

NAME = 'meadow'

def town(x, y):
    """Lantern Hill: roofs climb a steep rock to a crooked tower with a light."""
    o = path(smooth([(x-190, y+60, True), (x-120, y-18, False), (x-60, y-84, False), (x-6, y-132, False), (x+50, y-110, False), (x+110, y-30, False), (x+210, y+60, True)]), 'url(#town)')
    for dx, dy, s in ((-104, -8, .8), (112, -6, .85), (-74, -44, .9), (78, -50, .9), (-30, -34, 1), (36, -30, 1), (-44, -86, .85), (42, -92, .85), (2, -70, 1), (-132, 24, .7), (146, 24, .75)):
        X, Y = x + dx, y + dy
        o += path(f'M{X-17*s},{Y}V{Y-26*s}L{X},{Y-56*s}L{X+17*s},{Y-26*s}V{Y}Z', '#c3b7c6') + path(f'M{X-21*s},{Y-22*s}L{X},{Y-60*s}L{X+21*s},{Y-22*s}L{X+4*s},{Y-30*s}Z', '#9d8bb0') + path(f'M{X-21*s},{Y-22*s}L{X},{Y-60*s}L{X-2*s},{Y-34*s}Z', '#d9a9a0')
        o += f'<rect x="{X-4*s}" y="{Y-22*s}" width="{7*s}" height="{10*s}" fill="#ffe9a8"/>'
    o += path(smooth([(x-20, y-100, True), (x-15, y-190, False), (x-4, y-236, True), (x+22, y-236, True), (x+20, y-180, False), (x+26, y-100, True)]), '#b9adc4') + path(f'M{x-20},{y-100}Q{x-17},{y-190} {x-4},{y-236}H{x+3}Q{x-4},{y-180} {x-4},{y-100}Z', '#ead0c0')
    o += f'<circle cx="{x+9}" cy="{y-252}" r="80" fill="url(#lamp)"/><rect x="{x-4}" y="{y-264}" width="26" height="28" rx="4" fill="#fff6cf"/>' + path(f'M{x-14},{y-262}L{x+12},{y-304}L{x+33},{y-262}Z', '#9d8bb0') + path(f'M{x-14},{y-262}L{x+12},{y-304}L{x+6},{y-262}Z', '#d9a9a0')
    return o

def far():
    o = sky('0 #4f93ad, .13 #8cc3c2, .24 #f3e6bb, .33 #ffcf93') + light('sun', '0 #fffdf0, .13 #fff7d2, .15 #ffefb4 .75, .45 #ffe2a0 .35, 1 #ffdc9a 0')
    o += light('lamp', '0 #fff2b0 .9, 1 #ffe6a0 0') + fog('m1', 150, 330, '#a9b4cd', '#ffdcae') + fog('m2', 220, 350, '#9aacbf', '#fbdcae') + fog('town', 150, 345, '#9a90b8', '#e3c9b4') + fog('f1', 250, 360, '#8db0ac', '#eed9a6')
    o += '<rect width="1920" height="1080" fill="url(#sky)"/>' + wrap(742, 480, lambda x: f'<circle cx="{x}" cy="206" r="440" fill="url(#sun)"/>')
    for i, (x, y, w) in enumerate(((130, 236, 150), (560, 66, 150), (640, 132, 70), (930, 96, 110), (1290, 74, 210), (1345, 152, 90), (1700, 240, 170))):
        o += wrap(x, 320, lambda x: cloud(x, y, w, i))
    o += ridge(skyline(268, ((44, 3, 1), (26, 7, 2), (9, 19, 0))), 'url(#m1)') + ridge(skyline(296, ((26, 4, 4), (14, 9, 1), (6, 23, 3))), 'url(#m2)')
    o += wrap(1085, 260, lambda x: town(x, 310))
    line = skyline(326, ((12, 3, 2), (8, 8, 0)))
    return o + wood(line, 'url(#f1)', 74, 26, 52, 3, lambda x: not 900 < x < 1260 or x % 3 > 2) + ridge(line, 'url(#f1)')

def middle():
    o = fog('f2', 250, 376, '#6f9f90', '#e3dc9e') + fog('f3', 280, 400, '#5b8f74', '#c9d68b')
    line = skyline(348, ((12, 2, 1), (7, 7, 3)))
    o += wood(line, 'url(#f2)', 58, 48, 92, 5, lambda x: not 560 < x < 1290) + ridge(line, 'url(#f2)')
    for x, s in ((620, .8), (676, 1), (1330, .95), (1395, .8)):       # farms at the edge of the mist
        def farm(x):
            return (f'<g transform="translate({x},{line(x)+10}) scale({s})"><path d="M-24,0V-28L0,-54L24,-28V0Z" fill="#f4dfb6"/><path d="M24,0V-28L62,-30V0Z" fill="#d2b494"/><path d="M-32,-22L0,-62L48,-64L76,-28L31,-24L4,-54L-24,-20Z" fill="#bf6a55"/><path d="M-32,-22L0,-62L6,-60L-24,-20Z" fill="#f0a27c"/>'
                    f'<path d="M-7,0V-18Q0,-26 7,-18V0Z" fill="#8a5a4a"/><rect x="34" y="-21" width="11" height="11" fill="#fff0a8"/><rect x="46" y="-82" width="9" height="24" fill="#a3705f"/></g>')
        o += wrap(x, 90, farm)
    line = skyline(372, ((7, 3, 5), (4, 11, 1)))
    return o + wood(line, 'url(#f3)', 34, 90, 150, 8, lambda x: not 500 < x < 1380) + ridge(line, 'url(#f3)')

def near():
    r = random.Random(11)
    o = ground('grass', '0 #d2d987, .16 #b5ca71, .6 #93b45c, 1 #6f9a4e') + fog('road', 500, 730, '#f2dcaa', '#e0bf8a')
    o += trees(r, 13, lambda x, i: crown(x, 404, r.uniform(1.0, 1.35), i * 9 + 3))
    o += hedge(r, ('#4d8156', '#74a653', '#a9c75a')) + ridge(skyline(402, ((4, 4, 1), (3, 13, 2))), 'url(#grass)') + patches(r, '#d7dd86', '#7da353')
    mid = skyline(612, ((26, 2, .6), (9, 5, 2)))
    o += road(r, mid, '#6c8f4c', '#b08a5c', 'url(#road)', '#d3ae7a', '#fdeec4', ('#9c7a58', '#c9b6a2', '#f1e3c6')) + tree_shade(r, '#2f5d5c')
    for x in (500, 1190, 1620):
        o += wrap(x, 300, rail)
    # the signpost that everybody knows
    o += wrap(905, 60, lambda x: path(f'M{x-5},446V366H{x+5}V446Z', '#9c7256') + path(f'M{x-5},446V366H{x}V446Z', '#d9b386') + path(f'M{x-34},372L{x+30},368L{x+44},380L{x+30},391L{x-34},393Z', '#c99f72') + path(f'M{x-34},372L{x+30},368L{x+44},380L{x-34},380Z', '#ebcb9b')
              + path(f'M{x+28},399L{x-28},397L{x-42},408L{x-28},418L{x+28},418Z', '#b78d66') + path(f'M{x+28},399L{x-28},397L{x-42},408H{x+28}Z', '#dfba8a'))
    grass = ('#4f8149', '#5f934a', '#8fb750', '#b6d062')
    o += drifts(r, mid, lambda x, y, s: tuft(x, y, s, grass), flower, ['#fff6dc', '#ffd25a', '#f391a8', '#b79be6', '#fff6dc'])
    o += shafts('#fff0b0', ((250, 60, 190), (380, 34, 210), (1330, 70, 330), (1480, 40, 350)))
    return o + leaves(r, '#4a7a52', '#263c48', '#5f9358')


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    show(sys.modules[__name__], sys.argv[1])
