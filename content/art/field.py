#!/usr/bin/env python3
"""The Borrowed Field: harvest at sundown, below the mill that hums.    field.py FOLDER shows it"""
import math
import random
import sys

from kit import limb, smooth
from scenery import PERIOD, cloud, crown, drifts, flower, fog, ground, hedge, leaves, light, patches, path, rail, ridge, road, shafts, show, sky, skyline, tree_shade, trees, tuft, wood, wrap

NAME = 'field'


def mill(x, y):
    """Stands on its own hill with the sun behind it."""
    o = path(smooth([(x-250, y+70, True), (x-150, y+22, False), (x-40, y-6, False), (x+60, y-4, False), (x+170, y+26, False), (x+270, y+70, True)]), 'url(#hill)')
    o += path(f'M{x-40},{y+4}L{x-25},{y-118}H{x+25}L{x+40},{y+4}Z', '#9c6a86') + path(f'M{x-40},{y+4}L{x-25},{y-118}H{x-8}L{x-14},{y+4}Z', '#e8a58c')
    o += path(smooth([(x-32, y-114, True), (x-24, y-142, False), (x+2, y-160, False), (x+26, y-140, False), (x+34, y-114, True)]), '#7c4f74') + path(smooth([(x-32, y-114, True), (x-24, y-142, False), (x+2, y-160, True), (x-10, y-114, True)]), '#d98578')
    o += f'<circle cx="{x-2}" cy="{y-66}" r="30" fill="url(#window)"/><rect x="{x-9}" y="{y-76}" width="14" height="19" rx="6" fill="#fff0b0"/>' + path(f'M{x-10},{y+4}V{y-22}Q{x},{y-38} {x+11},{y-22}V{y+4}Z', '#5e3d60')
    for k in range(4):                                            # four sails: a spar and its cloth
        a = math.pi * (.19 + k / 2)
        c, s = math.cos(a), math.sin(a)
        at = lambda along, side: f'{x+c*along-s*side:.1f},{y-122+s*along+c*side:.1f}'
        o += path(f'M{at(26,3)}L{at(118,3)} {at(118,27)} {at(26,21)}Z', '#ffd9a6' if k in (1, 2) else '#e9a890') + path(f'M{at(0,-3)}L{at(122,-2)} {at(122,3)} {at(0,4)}Z', '#6d4568')
        o += ''.join(path(f'M{at(d,3)}L{at(d+4,3)} {at(d+4,26)} {at(d,26)}Z', '#a86a74', opacity=.6) for d in (48, 72, 96))
    return o + f'<circle cx="{x}" cy="{y-122}" r="8" fill="#5e3d60"/>'


def far():
    o = sky('0 #5b5f96, .1 #a4749c, .2 #ee9180, .3 #ffc873, .35 #ffe3a0') + light('sun', '0 #fff6cf, .2 #ffe79c, .21 #ffce74 .7, .5 #ffab6a .3, 1 #ff9a6a 0')
    o += light('window', '0 #fff2b0 .9, 1 #ffca70 0') + fog('m1', 150, 330, '#b07a9c', '#ffc187') + fog('m2', 220, 350, '#a66c86', '#ffc07c') + fog('hill', 240, 352, '#b0705f', '#f2b566') + fog('f1', 250, 360, '#a8645f', '#f3b565')
    o += '<rect width="1920" height="1080" fill="url(#sky)"/>' + wrap(1150, 480, lambda x: f'<circle cx="{x}" cy="262" r="380" fill="url(#sun)"/>')
    for i, (x, y, w) in enumerate(((180, 110, 210), (420, 208, 90), (690, 74, 120), (850, 170, 170), (1440, 108, 150), (1690, 190, 190))):
        o += wrap(x, 320, lambda x: f'<g opacity=".55">{cloud(x, y, w, i + 20)}</g>')
    r = random.Random(9)
    for i in range(15):                                           # rooks on their way home
        x, y, s = 560 + 30 * i + r.uniform(-22, 22), 118 + 3 * i + r.uniform(-26, 26), r.uniform(.6, 1.1)
        o += wrap(x, 20, lambda x: path(f'M{x-13*s:.1f},{y-5*s:.1f}Q{x-5*s:.1f},{y-8*s:.1f} {x:.1f},{y:.1f}Q{x+5*s:.1f},{y-8*s:.1f} {x+13*s:.1f},{y-5*s:.1f}Q{x+5*s:.1f},{y-4*s:.1f} {x:.1f},{y+5*s:.1f}Q{x-5*s:.1f},{y-4*s:.1f} {x-13*s:.1f},{y-5*s:.1f}Z', '#6d4a74'))
    o += ridge(skyline(282, ((30, 2, 2), (16, 5, 1), (7, 17, 0))), 'url(#m1)') + ridge(skyline(304, ((18, 3, 4), (12, 8, 1))), 'url(#m2)')
    o += wrap(820, 280, lambda x: mill(x, 300))
    line = skyline(328, ((10, 3, 1), (6, 7, 0)))
    return o + wood(line, 'url(#f1)', 60, 18, 38, 4, lambda x: not 560 < x < 1380) + ridge(line, 'url(#f1)')


def stook(x, y, s):
    """Sheaves that lean together, and keep the sun on their left."""
    o = f'<ellipse cx="{x+16*s:.1f}" cy="{y:.1f}" rx="{34*s:.1f}" ry="{6*s:.1f}" fill="#8c5040" opacity=".4"/>'
    for dx, lean, c in ((16, -8, '#b3703e'), (8, -3, '#cf8e45'), (-14, 9, '#f2be5f'), (-4, 3, '#e6a850')):
        X = x + dx * s
        top = X + lean * s
        o += path(smooth([(X-11*s, y, True), (top-5*s, y-30*s, False), (top-13*s, y-50*s, True), (top-4*s, y-46*s, True), (top+1*s, y-56*s, True), (top+6*s, y-46*s, True), (top+14*s, y-49*s, True), (top+6*s, y-30*s, False), (X+11*s, y, True)]), c)
        o += path(f'M{top-7*s:.1f},{y-32*s:.1f}h{13*s:.1f}v{4*s:.1f}h{-13*s:.1f}Z', '#8c5040', opacity=.7)
    return o


def rows(line, low, tone, count=26, opacity=.35):
    """Stubble runs down the hill in rows that meet far away."""
    o = ''
    for i in range(count):
        x = i * PERIOD / count
        o += wrap(x, 160, lambda x: path(f'M{x},{line(x % PERIOD)+4:.1f}L{x+5},{line(x % PERIOD)+4:.1f}L{x+26+(i%5)*9},{low}L{x+8+(i%5)*9},{low}Z', tone, opacity=opacity))
    return o


def middle():
    o = fog('f2', 300, 392, '#d08a55', '#f8cd78') + fog('f3', 330, 410, '#c37f48', '#eebd62') + fog('t2', 250, 372, '#8d5560', '#d9925f')
    line = skyline(346, ((13, 2, 1), (6, 5, 3)))
    o += wood(line, 'url(#t2)', 46, 36, 72, 7, lambda x: not 470 < x < 1420) + ridge(line, 'url(#f2)') + rows(line, 400, '#a8623e', 30, .25)
    r = random.Random(3)
    for i in range(17):
        x = (i + r.uniform(-.3, .3)) * PERIOD / 17
        o += wrap(x, 40, lambda x: stook(x, line(x % PERIOD) + 16, r.choice((.42, .5, .56))))
    line = skyline(376, ((8, 2, 5), (4, 7, 1)))
    return o + wood(line, 'url(#t2)', 26, 80, 130, 9, lambda x: not 430 < x < 1450) + ridge(line, 'url(#f3)') + rows(line, 430, '#a05c38', 24, .3)


def stack(x, y, s):
    """A haystack with a ladder; somebody sleeps up there."""
    return (f'<ellipse cx="{x+34*s:.1f}" cy="{y+2*s:.1f}" rx="{118*s:.1f}" ry="{13*s:.1f}" fill="#7c4440" opacity=".35"/>'
            + path(smooth([(x-84*s, y+4*s, True), (x-82*s, y-56*s, False), (x-40*s, y-112*s, False), (x+4*s, y-138*s, True), (x+46*s, y-108*s, False), (x+86*s, y-52*s, False), (x+84*s, y+4*s, True)]), '#c07e3e')
            + path(smooth([(x-84*s, y+4*s, True), (x-82*s, y-56*s, False), (x-40*s, y-112*s, False), (x+4*s, y-138*s, True), (x+14*s, y-104*s, False), (x+36*s, y-46*s, False), (x+26*s, y+4*s, True)]), '#e2a64e')
            + path(smooth([(x-78*s, y-8*s, True), (x-74*s, y-56*s, False), (x-38*s, y-104*s, False), (x, y-130*s, True), (x-18*s, y-84*s, False), (x-34*s, y-40*s, False), (x-38*s, y-8*s, True)]), '#f6cb6c')
            + ''.join(path(limb(f'{x+dx*s:.1f},{y-h*s:.1f},{3*s:.1f} {x+(dx+9)*s:.1f},{y-(h-10)*s:.1f},{2*s:.1f} {x+(dx+12)*s:.1f},{y-(h-22)*s:.1f},0'), '#a5652f', opacity=.7) for dx, h in ((-50, 60), (-24, 96), (12, 74), (40, 50), (-6, 40), (56, 30)))
            + path(f'M{x+44*s},{y+4*s}L{x+10*s},{y-112*s}h{6*s}L{x+51*s},{y+4*s}ZM{x+68*s},{y+4*s}L{x+32*s},{y-112*s}h{6*s}L{x+75*s},{y+4*s}Z', '#7a4a45')
            + ''.join(path(f'M{x+(14+i*6.4)*s:.1f},{y-(100-i*21)*s:.1f}h{26*s:.1f}v{5*s:.1f}h{-26*s:.1f}Z', '#a8705a') for i in range(5)))


def near():
    r = random.Random(17)
    o = ground('grass', '0 #f3cb76, .16 #e3b460, .6 #c8934c, 1 #9f6c42') + fog('road', 500, 730, '#f4d3b4', '#dba98c')
    o += trees(r, 11, lambda x, i: crown(x, 404, r.uniform(.95, 1.3), i * 9 + 5, ('#8a4a4c', '#b8604a', '#e08a4c', '#f7bd62'), ('#5e3b45', '#a86a58')))
    o += hedge(r, ('#8c5548', '#b57a4a', '#e0ad5a')) + ridge(skyline(402, ((4, 4, 1), (3, 13, 2))), 'url(#grass)') + patches(r, '#f8d98c', '#a8703f')
    for x, y, s in ((560, 446, .8), (1330, 448, .92), (70, 452, .9)):
        o += wrap(x, 160, lambda x: stack(x, y, s))
    for i, x in enumerate((690, 760, 838, 1010, 1092, 1168, 1500, 1580)):
        o += wrap(x, 60, lambda x: stook(x, 444 + 7 * (i % 3), .95 + .1 * (i % 3)))
    mid = skyline(612, ((22, 2, 1.7), (9, 5, 4)))
    o += road(r, mid, '#9c6a3e', '#a8694f', 'url(#road)', '#c98f74', '#ffe9cf', ('#8f5f52', '#c99f8c', '#f5dcc8')) + tree_shade(r, '#6b3450', .26)
    for x in (1560, 330):
        o += wrap(x, 300, lambda x: rail(x, ('#a06a55', '#efb88a'), ('#84524c', '#d99a78')))
    straw = ('#a3713c', '#bd8843', '#dcab55', '#f2cd78')
    o += drifts(r, mid, lambda x, y, s: tuft(x, y, s, straw), lambda x, y, s, c: flower(x, y, s, c, '#8f7238', '#5d3a4a'), ['#e2574c', '#ee7a52', '#7f8fd8', '#fff0d0', '#e2574c'])
    return o + shafts('#ffd890', ((250, 70, 250), (1320, 60, 300))) + leaves(r, '#7c4a42', '#40284a', '#a86a4a')


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    show(sys.modules[__name__], sys.argv[1])
