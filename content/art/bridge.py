#!/usr/bin/python3
"""Stitchbridge: a town on a bridge between two peaks, a rosy winter morning.    bridge.py FOLDER shows it"""
import math
import random
import sys

from kit import limb, smooth
from scenery import PERIOD, cloud, drifts, fog, ground, hedge, leaves, light, mix, patches, path, puff, rail, ridge, road, show, sky, skyline, tree_shade, trees, tuft, wood, wrap

NAME = 'bridge'


def peak(x, y, w, h, seed, stone, snow, shade):
    """A mountain in two faces; snow lies on both and ends in teeth."""
    r = random.Random(seed)
    top = x + w * r.uniform(-.12, .12), y - h
    left = [(x - w, y, True)] + [(x - w + (top[0] - x + w) * k, y - h * k * r.uniform(.86, 1.0), True) for k in (.3, .55, .78)]
    right = [(x + w - (x + w - top[0]) * k, y - h * k * r.uniform(.84, 1.0), True) for k in (.8, .52, .26)] + [(x + w, y, True)]
    fold = [(top[0] + w * dx, y - h * k, True) for dx, k in ((.06, .76), (-.04, .56), (.1, .3), (.02, 0))]
    o = path(smooth(left + [(*top, True)] + right), stone) + path(smooth([(*top, True)] + right + fold[::-1]), shade)
    def cap(a, b):                                                # the lower edge of the snow, in teeth
        teeth = []
        for i in range(7):
            t = i / 6
            teeth.append((a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t + (h * .13 if i % 2 else -h * .02) * r.uniform(.6, 1.2), True))
        return teeth
    l, m, q = left[2], fold[1], right[1]
    return o + path(smooth([(*top, True), *left[:1:-1]] + cap(l, m) + [fold[0]]), snow) + path(smooth([(*top, True), fold[0]] + cap(m, q) + [right[0]]), mix(snow, shade, .42))


def gable(x, y, w, h, wall, roof, lit, windows=2):
    """A narrow house: snow on the roof, a lit side, small windows."""
    o = path(f'M{x-w},{y}V{y-h}H{x+w}V{y}Z', wall) + path(f'M{x-w},{y}V{y-h}H{x-w*.3}V{y}Z', lit)
    o += path(f'M{x-w-4},{y-h+3}L{x},{y-h-w*1.5}L{x+w+4},{y-h+3}L{x+w-2},{y-h+6}H{x-w+2}Z', roof) + path(f'M{x-w-5},{y-h+2}L{x},{y-h-w*1.5-3}L{x+w+5},{y-h+2}L{x+w*.4},{y-h-w*.6}L{x},{y-h-w*.9}L{x-w*.5},{y-h-w*.4}Z', '#fff4f2')
    for i in range(windows):
        o += f'<rect x="{x-w*.5 + (i % 2) * w * .7:.1f}" y="{y - h * .78 + (i // 2) * 15:.1f}" width="{w*.36:.1f}" height="{w*.5:.1f}" fill="#ffe28c"/>'
    return o


def town(x, y):
    """Two rocks, three arches, a street of houses above a frozen fall."""
    rock, lit = 'url(#rock)', '#e9cfd8'
    o = ''
    for s, dx in ((1, -196), (-1, 206)):
        pts = [(-120, 70, True), (-96, -30, False), (-66, -96, True), (-30, -112, True), (22, -112, True), (30, -60, False), (40, 0, False), (64, 70, True)]
        o += path(smooth([(x + dx + s * a, y + b, c) for a, b, c in pts]), rock)
    o += path(smooth([(x-316, y+70, True), (x-292, y-30, False), (x-262, y-96, True), (x-226, y-112, True), (x-244, y-40, False), (x-236, y+70, True)]), lit, opacity=.75) + path(smooth([(x+168, y+70, True), (x+176, y-40, False), (x+186, y-112, True), (x+204, y-112, True), (x+196, y-30, False), (x+206, y+70, True)]), lit, opacity=.6)
    # the fall, long frozen, behind the arches
    o += path(smooth([(x-26, y-104, True), (x-38, y-30, False), (x-30, y+70, True), (x+52, y+70, True), (x+44, y-20, False), (x+34, y-104, True)]), '#cfe3f4')
    for dx, w, low in ((-18, 6, 30), (2, 8, 56), (22, 5, 12), (34, 4, 40)):
        o += path(limb(f'{x+dx},{y-100},{w} {x+dx-3},{y-40+low*.4},{w*.8} {x+dx-2},{y+low},0'), '#ffffff', opacity=.8)
    # arches
    d = f'M{x-184},{y-114}H{x+194}V{y-20}'
    for left, right in ((96, 180), (-40, 46), (-172, -90)):
        d += f'H{x+right}C{x+right},{y-104} {x+left},{y-104} {x+left},{y-20}'
    o += path(d + f'H{x-184}Z', '#a9a2c4') + path(f'M{x-190},{y-118}H{x+200}v11H{x-190}Z', '#fff2ef') + path(f'M{x-190},{y-109}H{x+200}v4H{x-190}Z', '#8d8bb4', opacity=.5)
    for left, right in ((96, 180), (-40, 46), (-172, -90)):
        o += path(f'M{x+left},{y-20}C{x+left},{y-104} {x+right},{y-104} {x+right},{y-20}H{x+right+7}C{x+right+7},{y-114} {x+left-7},{y-114} {x+left-7},{y-20}Z', '#d9c9da')
    walls = ('#b3a3c4', '#c7a9ba', '#a9a0c8', '#bda6c0')
    for i, (dx, w, h, n) in enumerate(((-150, 15, 30, 2), (-118, 13, 44, 3), (-86, 16, 32, 2), (-52, 13, 52, 4), (-20, 15, 38, 2), (46, 14, 46, 3), (78, 16, 30, 2), (110, 13, 56, 4), (142, 15, 36, 2), (170, 12, 28, 1), (-214, 14, 30, 1), (216, 15, 34, 2))):
        o += gable(x + dx, y - 116, w, h, walls[i % 4], '#8f7fae', '#ecd0d4', n)
    # a clock tower, patched with planks
    o += path(smooth([(x-4, y-116, True), (x, y-190, False), (x-3, y-232, True), (x+27, y-232, True), (x+25, y-180, False), (x+28, y-116, True)]), '#a99fc6') + path(smooth([(x-4, y-116, True), (x, y-190, False), (x-3, y-232, True), (x+7, y-232, True), (x+8, y-116, True)]), '#ecd0d4')
    o += path(f'M{x-12},{y-229}L{x+12},{y-284}L{x+36},{y-229}Z', '#8f7fae') + path(f'M{x-13},{y-229}L{x+12},{y-287}L{x+37},{y-229}L{x+22},{y-243}L{x+12},{y-236}L{x},{y-245}Z', '#fff4f2') + f'<circle cx="{x+12}" cy="{y-208}" r="54" fill="url(#lamp)"/><circle cx="{x+12}" cy="{y-208}" r="11" fill="#fff0b4"/><path d="M{x+12},{y-215}v7l5,3" fill="none" stroke="#8f7fae" stroke-width="2.200"/>'
    for dx, dy, k in ((-118, -186, 1), (78, -172, 2), (142, -176, 3)):              # smoke of breakfast fires
        o += ''.join(path(puff(x + dx + 4 * i * i * .7, y + dy - 15 * i, 6 + 3.4 * i, 5 + 2.6 * i, 7, i + k), '#fff6f4', opacity=round(.8 - .17 * i, 2)) for i in range(4))
    return o


def far():
    o = sky('0 #6c9bd0, .12 #a9c3e6, .23 #f6dcdc, .34 #ffc7b8') + light('sun', '0 #fffaf2, .1 #fff3e0, .105 #ffe6cf .8, .4 #ffd8c4 .4, 1 #ffd0c0 0')
    o += light('lamp', '0 #fff2b0 .9, 1 #ffe6a0 0') + fog('m2', 160, 350, '#9aa2cc', '#f4ccca') + fog('rock', 190, 360, '#a19bc2', '#eac6cc') + fog('f1', 250, 360, '#93a6cb', '#eecdd2')
    o += '<rect width="1920" height="1080" fill="url(#sky)"/>' + wrap(640, 480, lambda x: f'<circle cx="{x}" cy="232" r="430" fill="url(#sun)"/>')
    for i, (x, y, w) in enumerate(((240, 96, 160), (700, 70, 120), (1500, 84, 190), (1580, 130, 80), (1010, 60, 80))):
        o += wrap(x, 320, lambda x: cloud(x, y, w, i))
    for i, (x, w, h) in enumerate(((60, 260, 210), (330, 220, 160), (560, 180, 110), (860, 250, 220), (1340, 280, 240), (1640, 240, 190), (1820, 170, 130))):
        o += wrap(x, 320, lambda x: peak(x, 330, w, h, i + 4, '#b7b6d8', '#fff3f0', '#9aa3cf'))
    o += fog('haze', 190, 330, '#ffd2c4', '#ffd2c4').replace('stop offset="0" stop-color="#ffd2c4"', 'stop offset="0" stop-color="#ffd2c4" stop-opacity="0"') + '<rect y="190" width="1920" height="160" fill="url(#haze)"/>'
    o += ridge(skyline(306, ((16, 4, 4), (10, 9, 1), (5, 21, 3))), 'url(#m2)')
    line = skyline(328, ((10, 3, 2), (7, 8, 0)))
    o += wrap(1094, 360, lambda x: f'<g transform="translate({x},322) scale(.86)">{town(0, 0)}</g>')
    return o + wood(line, 'url(#f1)', 74, 24, 46, 3, lambda x: not 800 < x < 1390, False) + ridge(line, 'url(#f1)')


def middle():
    o = fog('f2', 250, 380, '#7f9cc4', '#e6d3e2') + fog('f3', 280, 404, '#6d8fb8', '#d5d6ea')
    line = skyline(350, ((12, 2, 1), (7, 7, 3)))
    o += wood(line, 'url(#f2)', 58, 48, 92, 5, lambda x: not 560 < x < 1300, False) + ridge(line, 'url(#f2)')
    for x, s in ((560, .95), (1400, 1)):
        def hut(x):
            return (f'<g transform="translate({x},{line(x)+10}) scale({s})"><path d="M-24,0V-28L0,-54L24,-28V0Z" fill="#c9a6a8"/><path d="M24,0V-28L62,-30V0Z" fill="#a58ba6"/><path d="M-34,-20L0,-66L48,-68L78,-26L30,-22L4,-54L-24,-18Z" fill="#fff3f0"/><path d="M4,-54L48,-62L72,-28L31,-24Z" fill="#dbe0f0"/>'
                    '<path d="M-7,0V-18Q0,-26 7,-18V0Z" fill="#7d5f72"/><rect x="34" y="-21" width="11" height="11" fill="#ffe39a"/><rect x="46" y="-86" width="9" height="24" fill="#94799a"/></g>')
        o += wrap(x, 90, hut)
    line = skyline(376, ((7, 3, 5), (4, 11, 1)))
    return o + wood(line, 'url(#f3)', 34, 90, 150, 8, lambda x: not 500 < x < 1390, False) + ridge(line, 'url(#f3)')


def spruce(x, y, s, seed):
    """Tiers of dark green under snow; the snow is thicker on the side of the light."""
    r = random.Random(seed)
    o = path(limb(f'{x},{y+8*s},{11*s} {x+2*s},{y-50*s},{7*s}'), '#5d5470') + path(limb(f'{x-4*s},{y+6*s},{4*s} {x-2*s},{y-50*s},{2*s}'), '#a48fa4')
    for i in range(5):
        w, h, Y = (92 - 15 * i) * s * r.uniform(.94, 1.06), (70 - 5 * i) * s, y - (28 + 42 * i) * s
        hang = [(x + w * (k / 3 - 1), Y + (9 if k % 2 else -3) * s, True) for k in range(7)]
        o += path(smooth([(x, Y - h, True)] + hang[::-1]), '#3d6d83' if i % 2 else '#42758a')
        o += path(smooth([(x, Y - h, True), (x + w * .45, Y - h * .42, False)] + [(x + w * (.72 - .24 * k), Y - (h * .2 if k % 2 else h * .36), True) for k in range(6)] + [(x - w * .86, Y - h * .1, True), (x - w * .5, Y - h * .5, False)]), '#c9dcee')
        o += path(smooth([(x - w * .02, Y - h * .98, True), (x + w * .06, Y - h * .6, True), (x - w * .16, Y - h * .46, True), (x - w * .3, Y - h * .3, True), (x - w * .5, Y - h * .3, True), (x - w * .8, Y - h * .12, True), (x - w * .46, Y - h * .52, False)]), '#fffaf6')
    return o


def snowman(x, y, s=1):
    """It wears a mended scarf and somebody's old pot."""
    return (f'<ellipse cx="{x+16*s}" cy="{y+2*s}" rx="{36*s}" ry="{8*s}" fill="#5f74a8" opacity=".35"/>' + path(puff(x, y - 17*s, 26*s, 20*s, 12, 2, .04), '#c3d3ea') + path(puff(x - 4*s, y - 19*s, 21*s, 17*s, 12, 2, .04), '#fffaf7')
            + path(puff(x, y - 48*s, 18*s, 16*s, 12, 5, .04), '#c3d3ea') + path(puff(x - 3*s, y - 50*s, 14*s, 13*s, 12, 5, .04), '#fffaf7') + path(limb(f'{x-17*s},{y-38*s},{4*s} {x},{y-33*s},{5*s} {x+17*s},{y-38*s},{4*s}'), '#d9776c') + path(limb(f'{x+8*s},{y-36*s},{4*s} {x+13*s},{y-18*s},{5*s}'), '#c4605e')
            + path(f'M{x-15*s},{y-60*s}L{x-12*s},{y-80*s}H{x+13*s}L{x+16*s},{y-60*s}Z', '#8f86b0') + path(f'M{x-15*s},{y-60*s}L{x-12*s},{y-80*s}H{x-4*s}L{x-5*s},{y-60*s}Z', '#bdb2d2') + path(limb(f'{x+4*s},{y-48*s},{3.4*s} {x+22*s},{y-45*s},0'), '#ee9a54')
            + f'<circle cx="{x-2*s}" cy="{y-53*s}" r="{2*s}" fill="#4d4468"/><circle cx="{x+8*s}" cy="{y-53*s}" r="{2*s}" fill="#4d4468"/><circle cx="{x+2*s}" cy="{y-24*s}" r="{1.9*s}" fill="#4d4468"/><circle cx="{x+2*s}" cy="{y-15*s}" r="{1.9*s}" fill="#4d4468"/>')


def berries(x, y, s, c):
    """A bare twig; what is left on it is red."""
    return (f'<path d="M{x:.1f},{y:.1f}Q{x-2*s:.1f},{y-12*s:.1f} {x+3*s:.1f},{y-24*s:.1f}M{x-s:.1f},{y-10*s:.1f}L{x-8*s:.1f},{y-19*s:.1f}M{x:.1f},{y-14*s:.1f}L{x+9*s:.1f},{y-20*s:.1f}" fill="none" stroke="#7a6684" stroke-width="{2*s:.1f}" stroke-linecap="round"/>'
            + ''.join(f'<circle cx="{x+dx*s:.1f}" cy="{y+dy*s:.1f}" r="{3*s:.1f}" fill="{c}"/><circle cx="{x+(dx-.9)*s:.1f}" cy="{y+(dy-.9)*s:.1f}" r="{s:.1f}" fill="#fff2ee"/>' for dx, dy in ((3, -25), (-8, -20), (10, -21), (-4, -15))))


def near():
    r = random.Random(17)
    o = ground('snow', '0 #f4e6ec, .16 #dfe4f1, .6 #bfd1e8, 1 #9ab6d8') + fog('road', 500, 730, '#f0dcd8', '#d6c6d2')
    o += trees(r, 13, lambda x, i: spruce(x, 404, r.uniform(1.0, 1.3), i * 9 + 3))
    o += hedge(r, ('#7f9fc2', '#c6d8ec', '#fffaf8')) + ridge(skyline(402, ((4, 4, 1), (3, 13, 2))), 'url(#snow)') + patches(r, '#ffffff', '#9db6da', .4)
    mid = skyline(612, ((24, 2, 4.1), (9, 5, 1)))
    o += road(r, mid, '#8ea8cf', '#f9f6fa', 'url(#road)', '#c2afc2', '#fff4f0', ('#8f86a8', '#b9b0c8', '#f6eef2'))
    for i in range(64):                                           # somebody went ahead
        x = i * PERIOD / 64
        y = mid(x) + 26 * math.sin(2 * math.pi * 2 * x / PERIOD + 1) + (7 if i % 2 else -7)
        o += wrap(x, 20, lambda x: f'<g transform="translate({x:.1f},{y:.1f})"><ellipse rx="8" ry="3.600" fill="#a898b4" opacity=".5"/></g>')
    o += tree_shade(r, '#5570ac', .26)
    for x in (540, 1230):
        o += wrap(x, 300, lambda x: rail(x, ('#a78793', '#fff6f3'), ('#93758a', '#d8b4b0'), '#fffaf8'))
    o += wrap(1010, 60, lambda x: snowman(x, 446, .9))
    grass = ('#b58f7c', '#c9a383', '#dcbb94', '#f0d8b0')
    o += drifts(r, mid, lambda x, y, s: tuft(x, y, s, grass), berries, ['#d8504c', '#d8504c', '#e0705a'], 34)
    return o + leaves(r, '#54799f', '#27375a', '#dbe8f4')


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    show(sys.modules[__name__], sys.argv[1])
