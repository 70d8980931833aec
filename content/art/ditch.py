#!/usr/bin/env python3
"""The Polite Ditch: reeds, willows and still water, before anybody is up.    ditch.py FOLDER shows it"""
import random
import sys

from kit import limb, smooth
from scenery import PERIOD, drifts, fog, ground, leaves, light, patches, path, pool, puff, ridge, road, shafts, show, sky, skyline, tree_shade, trees, tuft, wood, wrap

NAME = 'ditch'


def bank(x, y, w, tone):
    """A bar of mist: flat, long, thin at both ends."""
    return path(smooth([(x - w, y, True), (x - w*.5, y - 9, False), (x + w*.1, y - 12, False), (x + w*.6, y - 6, False), (x + w, y, True), (x + w*.4, y + 8, False), (x - w*.4, y + 9, False)]), tone, opacity=.6)


def stilts(x, y, s):
    """A house that has lifted its skirts out of the water."""
    return (''.join(path(f'M{x+dx*s:.1f},{y-30*s:.1f}L{x+dx*1.25*s:.1f},{y+16*s:.1f}h{5*s:.1f}L{x+(dx+6)*s:.1f},{y-30*s:.1f}Z', '#587f86') for dx in (-38, -12, 12, 36))
            + path(f'M{x-48*s},{y-28*s}h{100*s}v{6*s}h{-100*s}Z', '#6d9a98') + path(f'M{x-38*s},{y-28*s}V{y-66*s}H{x+40*s}V{y-28*s}Z', '#a9c9bb') + path(f'M{x-38*s},{y-28*s}V{y-66*s}H{x-8*s}V{y-28*s}Z', '#e4ead0')
            + path(smooth([(x-54*s, y-60*s, True), (x-26*s, y-84*s, False), (x-6*s, y-116*s, True), (x+18*s, y-114*s, True), (x+34*s, y-82*s, False), (x+58*s, y-60*s, True)]), '#6f8f8a') + path(smooth([(x-54*s, y-60*s, True), (x-26*s, y-84*s, False), (x-6*s, y-116*s, True), (x-6*s, y-84*s, False), (x-14*s, y-60*s, True)]), '#c3c89c')
            + f'<circle cx="{x+14*s}" cy="{y-46*s}" r="{34*s}" fill="url(#window)"/><rect x="{x+6*s}" y="{y-55*s}" width="{15*s}" height="{15*s}" rx="3" fill="#fff2b4"/>' + path(f'M{x-30*s},{y-28*s}V{y-48*s}Q{x-22*s},{y-58*s} {x-14*s},{y-48*s}V{y-28*s}Z', '#4d7079'))


def far():
    o = sky('0 #5fa8b5, .12 #93cdc6, .23 #d5e9cf, .33 #fbe9cc') + light('sun', '0 #fffef4, .12 #fffbe2, .125 #fff4cf .8, .5 #ffeec2 .35, 1 #f8efcf 0')
    o += light('window', '0 #fff0a8 .9, 1 #ffe08a 0') + fog('m1', 150, 330, '#9cc9cb', '#e9ecd3') + fog('m2', 220, 350, '#86b9ba', '#dfe9d0') + fog('f1', 250, 360, '#72aaa8', '#d3e4c8')
    o += '<rect width="1920" height="1080" fill="url(#sky)"/>' + wrap(690, 480, lambda x: f'<circle cx="{x}" cy="236" r="420" fill="url(#sun)"/>')
    o += ridge(skyline(276, ((26, 2, 1), (15, 5, 2), (6, 19, 0))), 'url(#m1)') + wood(skyline(306, ((9, 3, 4), (6, 9, 1))), 'url(#m2)', 88, 34, 62, 6) + ridge(skyline(306, ((9, 3, 4), (6, 9, 1))), 'url(#m2)')
    for i, (x, y, w) in enumerate(((150, 92, 190), (470, 150, 150), (930, 70, 230), (1240, 168, 180), (1600, 104, 240), (1040, 286, 260), (300, 292, 240), (1640, 282, 250))):
        o += wrap(x, 270, lambda x: bank(x, y, w, '#fffbe8'))
    for i in range(9):                                            # geese, in the order of the ticket numbers
        x, y = 1180 + 34 * abs(i - 3), 118 + 19 * (i - 3)
        o += wrap(x, 20, lambda x: path(f'M{x-15},{y-6}Q{x-6},{y-9} {x},{y-1}Q{x+7},{y-10} {x+16},{y-8}Q{x+7},{y-4} {x+2},{y+4}L{x-12},{y+3}Q{x-4},{y} {x-15},{y-6}Z', '#5e8f9b'))
    line = skyline(326, ((7, 3, 2), (5, 8, 0)))
    return o + wood(line, 'url(#f1)', 60, 20, 46, 3, lambda x: not 760 < x < 1180) + ridge(line, 'url(#f1)')


def willow(x, y, s, seed, tones=('#3f7d74', '#5a9c7d', '#8cc089', '#c4dc9c'), bark=('#55736f', '#93ac94')):
    """A leaning trunk under a curtain that nearly touches the ground."""
    r = random.Random(seed)
    o = path(limb(f'{x},{y+8*s},{17*s} {x+10*s},{y-60*s},{12*s} {x-4*s},{y-128*s},{9*s} {x-24*s},{y-176*s},{5*s}'), bark[0]) + path(limb(f'{x-6*s},{y+7*s},{6*s} {x+3*s},{y-60*s},{4*s} {x-10*s},{y-130*s},{3*s}'), bark[1])
    for k, (tone, f) in enumerate(zip(tones, (1, .86, .62, .34))):
        o += path(puff(x - (8 + 12*k) * s, y - (176 + 7*k) * s, 92 * f * s, 46 * f * s, 9, seed + k), tone)
        for i in range(9 if k < 3 else 5):
            X = x - (8 + 14*k) * s + (i / 8 - .5) * 184 * f * s + r.uniform(-6, 6) * s
            drop = r.uniform(70, 128) * (1 - .14 * k) * s
            top = y - (182 - 26 * abs(i / 4 - 1)) * s
            o += path(limb(f'{X:.1f},{top:.1f},{9*s:.1f} {X+4*s:.1f},{top+drop*.5:.1f},{7.5*s:.1f} {X-2*s:.1f},{top+drop:.1f},0'), tone)
    return o


def middle():
    o = fog('f2', 250, 376, '#5c9a94', '#cfe2bd') + fog('f3', 300, 404, '#4f8e80', '#bfdba6') + fog('pond', 350, 400, '#e9f2dc', '#9fd0cc') + light('window', '0 #fff0a8 .9, 1 #ffe08a 0')
    line = skyline(344, ((9, 2, 1), (6, 7, 3)))
    o += wood(line, 'url(#f2)', 44, 46, 84, 5, lambda x: not 520 < x < 1400) + ridge(line, 'url(#f2)')
    for i, (x, w) in enumerate(((760, 250), (1180, 210), (260, 170))):
        o += wrap(x, 300, lambda x: path(pool(x, 372, w, 15, i + 2), 'url(#pond)') + path(pool(x - w*.2, 368, w*.5, 4, i + 5), '#fffdf0', opacity=.7))
    for x, s in ((655, .86), (812, 1.02), (1215, .9)):
        o += wrap(x, 90, lambda x: stilts(x, 366, s))
    line = skyline(384, ((5, 3, 5), (4, 11, 1)))
    return o + wood(line, 'url(#f3)', 26, 80, 130, 8, lambda x: not 460 < x < 1420) + ridge(line, 'url(#f3)')


def reed(x, y, s):
    """Three stems, two of them with a brown velvet head."""
    o = ''
    for dx, h, head in ((-6, 50, True), (3, 66, True), (11, 40, False)):
        X, top = x + dx * s, x + dx * 1.7 * s
        o += path(limb(f'{X:.1f},{y:.1f},{2.4*s:.1f} {(X+top)/2:.1f},{y-h*.55*s:.1f},{1.9*s:.1f} {top:.1f},{y-h*s:.1f},{.8*s:.1f}'), '#5d8f5e')
        if head:
            o += f'<rect x="{top-3.4*s:.1f}" y="{y-(h-4)*s:.1f}" width="{6.8*s:.1f}" height="{19*s:.1f}" rx="{3.4*s:.1f}" fill="#8a5b4c"/><rect x="{top-3.4*s:.1f}" y="{y-(h-4)*s:.1f}" width="{2.8*s:.1f}" height="{18*s:.1f}" rx="{1.4*s:.1f}" fill="#c48d68"/>'
    return o + path(limb(f'{x:.1f},{y:.1f},{4*s:.1f} {x-14*s:.1f},{y-24*s:.1f},{3*s:.1f} {x-26*s:.1f},{y-30*s:.1f},0'), '#7cb070') + path(limb(f'{x+4*s:.1f},{y:.1f},{4*s:.1f} {x+17*s:.1f},{y-30*s:.1f},{3*s:.1f} {x+28*s:.1f},{y-42*s:.1f},0'), '#a3cb7d')


def lily(x, y, s, c):
    """Its leaf, and a cup that closes at noon."""
    return (path(pool(x, y, 11*s, 4*s, int(x) % 7 + 1), '#5d9f74') + ''.join(path(smooth([(x+dx*.3*s, y-s, True), (x+dx*s, y-7*s, False), (x+dx*1.1*s, y-13*s, True), (x+dx*.2*s, y-8*s, False)]), tone) for dx, tone in ((-7, c), (7, c), (-2.5, '#fffdf4'), (3, '#fffdf4')))
            + f'<circle cx="{x:.1f}" cy="{y-5*s:.1f}" r="{2*s:.1f}" fill="#ffd25a"/>')


def near():
    r = random.Random(29)
    o = ground('grass', '0 #b9dba2, .16 #98c791, .6 #6fa981, 1 #4d8774') + fog('road', 500, 730, '#e6e2c6', '#c3c5a8') + fog('water', 420, 476, '#d8f0e2', '#74bdbd')
    o += trees(r, 9, lambda x, i: willow(x, 408, r.uniform(1.1, 1.45), i * 9 + 3))
    for i in range(34):                                           # reeds instead of a hedge
        x = (i + r.uniform(-.4, .4)) * PERIOD / 34
        o += wrap(x, 60, lambda x: reed(x, 410, r.uniform(.6, .95)))
    o += ridge(skyline(402, ((4, 4, 1), (3, 13, 2))), 'url(#grass)') + patches(r, '#cbe6ac', '#5a9a80')
    for i, (x, w) in enumerate(((640, 190), (1120, 230), (1700, 170), (170, 150))):      # the ditch itself, wherever it likes
        o += wrap(x, 320, lambda x: path(pool(x, 450, w*1.05, 25, i + 3), '#4f8e7c') + path(pool(x, 450, w, 21, i + 3), 'url(#water)')
                  + path(pool(x - w*.3, 444, w*.34, 4, i + 7), '#fffdf0', opacity=.75) + path(pool(x + w*.36, 458, w*.24, 3, i + 9), '#fffdf0', opacity=.6)
                  + ''.join(path(pool(x + dx * w, 450 + dy, 15, 5, i + k), ('#5fa473', '#82c07e')[k % 2]) for k, (dx, dy) in enumerate(((-.55, 4), (-.1, 9), (.12, -7), (.58, 2)))) + lily(x - w*.5, 452, .9, '#f7a9bd') + lily(x + w*.13, 444, .8, '#fff0dc'))
    for x, s in ((850, .95), (905, 1.1), (1400, 1.05), (470, 1), (1345, .85)):
        o += wrap(x, 60, lambda x: reed(x, 474, s))
    # it says "After you" on both sides
    o += wrap(985, 60, lambda x: path(f'M{x-5},474V396H{x+5}V474Z', '#6d7f70') + path(f'M{x-5},474V396H{x}V474Z', '#b9bf98') + path(f'M{x-40},400L{x+38},396L{x+40},424L{x-38},427Z', '#93a384') + path(f'M{x-40},400L{x+38},396L{x+39},409L{x-39},413Z', '#d6d9ae'))
    mid = skyline(612, ((18, 2, 3), (9, 5, 1)))
    o += road(r, mid, '#4f8a72', '#8b9272', 'url(#road)', '#a9b092', '#f7f5df', ('#7f8b7c', '#b3bcab', '#e8ecd9')) + tree_shade(r, '#1f5a63', .26)
    grass = ('#3d7d69', '#4f9070', '#7fb67d', '#aed48c')
    o += drifts(r, mid, lambda x, y, s: tuft(x, y, s, grass), lambda x, y, s, c: reed(x, y, s * .62) if c == 'reed' else lily(x, y, s, c), ['#fff6e4', 'reed', '#f7a9bd', '#cdb7ee', 'reed'])
    return o + shafts('#fffbe0', ((300, 60, 260), (1260, 80, 300), (1430, 40, 320))) + leaves(r, '#3c7468', '#1b3d4c', '#569480')


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    show(sys.modules[__name__], sys.argv[1])
