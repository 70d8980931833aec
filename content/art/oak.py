#!/usr/bin/python3
"""Nightlight Oak: a village in one tree, a clear night with a low moon.    oak.py FOLDER shows it"""
import random
import sys

from kit import limb, smooth
from scenery import PERIOD, crown, drifts, fog, ground, hedge, leaves, light, patches, path, pool, puff, rail, ridge, road, show, sky, skyline, tree_shade, trees, tuft, wood, wrap

NAME = 'oak'


def glow(name, colour, core='#fff8d8', strength=.8):
    return light(name, f'0 {core} {strength}, .3 {colour} {strength*.5:.2f}, 1 {colour} 0')


def star(x, y, r, tone='#fff6dc'):
    return path(smooth([(x, y - r, True), (x + r * .22, y - r * .22, True), (x + r, y, True), (x + r * .22, y + r * .22, True), (x, y + r, True), (x - r * .22, y + r * .22, True), (x - r, y, True), (x - r * .22, y - r * .22, True)]), tone)


def veil(x, y, w, h, seed, tone, lit):
    """A night cloud: a long flat wisp with moonlight on its upper edge."""
    d = [(-1, 0, True), (-.62, -.5, False), (-.3, -.35, True), (0, -1, False), (.34, -.45, True), (.6, -.62, False), (1, 0, True), (.3, .3, False), (-.4, .22, False)]
    r = random.Random(seed)
    pts = [(x + w * a * r.uniform(.93, 1.05), y + h * b * r.uniform(.8, 1.2), c) for a, b, c in d]
    return path(smooth(pts), lit, opacity=.75) + f'<g transform="translate({w*.03:.1f},{h*.24:.1f})">' + path(smooth(pts), tone) + '</g>'


def house(x, y, s, roof='#4d4384', lit='#8a76b4'):
    """A hut on a branch with a light in it."""
    return (path(f'M{x-15*s},{y}V{y-20*s}H{x+15*s}V{y}Z', '#6b62a2') + path(f'M{x-15*s},{y}V{y-20*s}H{x-4*s}V{y}Z', '#8e84bd')
            + path(f'M{x-22*s},{y-17*s}Q{x-7*s},{y-26*s} {x},{y-50*s}Q{x+7*s},{y-27*s} {x+22*s},{y-17*s}Z', roof) + path(f'M{x-22*s},{y-17*s}Q{x-7*s},{y-26*s} {x},{y-50*s}Q{x-2*s},{y-28*s} {x-6*s},{y-17*s}Z', lit)
            + f'<circle cx="{x+2*s}" cy="{y-10*s}" r="{30*s}" fill="url(#window)"/><rect x="{x-4*s}" y="{y-16*s}" width="{9*s}" height="{11*s}" rx="{3*s}" fill="#ffe9a0"/>')


def oak(x, y):
    """The village tree: a trunk as wide as a street, a spiral of steps, huts among four crowns."""
    o = f'<circle cx="{x}" cy="{y-170}" r="330" fill="url(#hush)"/>'
    trunk = [(x-118, y+40, True), (x-66, y-18, False), (x-48, y-84, False), (x-62, y-140, False), (x-112, y-176, True), (x-104, y-190, True), (x-50, y-170, False), (x-18, y-196, False), (x-14, y-246, True), (x+8, y-248, True), (x+16, y-200, False),
             (x+52, y-172, False), (x+112, y-200, True), (x+120, y-186, True), (x+66, y-140, False), (x+50, y-84, False), (x+70, y-18, False), (x+128, y+40, True)]
    back = ((-128, -226, 74, 52), (120, -236, 80, 54), (-6, -296, 100, 62), (-70, -268, 80, 56), (66, -280, 80, 56))
    for i, (dx, dy, rx, ry) in enumerate(back):
        o += path(puff(x + dx, y + dy, rx, ry, 11, i + 3), '#4a4c8a')
    o += path(smooth(trunk), 'url(#bark)')
    o += path(smooth([(x-118, y+40, True), (x-66, y-18, False), (x-48, y-84, False), (x-62, y-140, False), (x-112, y-176, True), (x-104, y-190, True), (x-50, y-164, False), (x-26, y-120, False), (x-30, y-40, False), (x-50, y+40, True)]), '#8f86bf', opacity=.8)
    for k in range(9):                                            # steps wind round the trunk
        a = k / 8
        sx, sy = x - 70 + 112 * a, y + 14 - 112 * a
        o += path(f'M{sx-11:.1f},{sy:.1f}h24v6h-24Z', '#c9b7d8') + path(f'M{sx-9:.1f},{sy+6:.1f}h20v5h-20Z', '#564f8c')
    o += f'<circle cx="{x-6}" cy="{y+2}" r="64" fill="url(#window)"/>' + path(f'M{x-22},{y+30}V{y-4}Q{x-22},{y-24} {x-5},{y-24}Q{x+12},{y-24} {x+12},{y-4}V{y+30}Z', '#ffe08c') + path(f'M{x-5},{y+30}V{y-24}Q{x+12},{y-24} {x+12},{y-4}V{y+30}Z', '#f7b864')
    for i, (dx, dy, rx, ry) in enumerate(((-128, -226, 74, 52), (120, -236, 80, 54), (-6, -296, 100, 62))):
        o += path(puff(x + dx - 10, y + dy - 11, rx * .8, ry * .74, 10, i + 9), '#5d62a3') + path(puff(x + dx - 20, y + dy - 21, rx * .5, ry * .42, 9, i + 5), '#7f88c4') + path(puff(x + dx - 28, y + dy - 28, rx * .24, ry * .2, 7, i + 2), '#aab4e0')
    for dx, dy, s in ((-110, -176, .95), (112, -186, 1), (-46, -196, .8), (40, -216, .85), (0, -258, .9), (-152, -214, .7), (158, -226, .72), (74, -112, .74)):
        o += house(x + dx, y + dy, s)
    o += path(f'M{x-110},{y-176}Q{x-78},{y-160} {x-46},{y-194}M{x+40},{y-214}Q{x+80},{y-180} {x+112},{y-186}', 'none', stroke='#c9b7d8', stroke_width=3, stroke_dasharray='6 3')
    for dx, dy, drop in ((-132, -176, 26), (-88, -170, 34), (136, -184, 30), (94, -178, 40), (20, -160, 18)):      # lanterns on threads
        o += f'<path d="M{x+dx},{y+dy}v{drop}" stroke="#3a3670" stroke-width="1.600"/><circle cx="{x+dx}" cy="{y+dy+drop+4}" r="20" fill="url(#window)"/><circle cx="{x+dx}" cy="{y+dy+drop+4}" r="4.500" fill="#fff0b0"/>'
    return o


def far():
    o = (sky('0 #1d2752, .13 #374382, .25 #6d6db2, .34 #a892cf')
         + light('moon', '0 #fffbe6, .2 #fff4cf, .205 #e6defa .55, .45 #b9b2ee .26, 1 #8f8ddc 0')
         + glow('window', '#ffb648') + glow('hush', '#c9b8f4', '#e4d8fb', .34))
    o += fog('m1', 150, 330, '#5a64a6', '#a993cf') + fog('m2', 220, 350, '#525c9c', '#a592ce') + fog('f1', 250, 360, '#4d5c96', '#9a8cc8') + fog('bark', 60, 350, '#5b5392', '#7f74b2')
    o += '<rect width="1920" height="1080" fill="url(#sky)"/>'
    r = random.Random(21)
    for i in range(120):
        x, y = r.uniform(0, PERIOD), 290 * r.random() ** 1.4
        size = r.choice((1.1, 1.3, 1.6, 1.6, 2.2))
        o += wrap(x, 12, lambda x: star(x, y, size * 3.4) if i % 9 == 0 else f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{size}" fill="{("#fff6dc", "#d9dcff", "#ffe2c0")[i % 3]}" opacity="{.95 - y / 420:.2f}"/>')
    o += wrap(760, 480, lambda x: f'<circle cx="{x}" cy="170" r="430" fill="url(#moon)"/>' + path(pool(x - 26, 150, 17, 12, 3), '#efe0b4', opacity=.7) + path(pool(x + 30, 186, 24, 15, 5), '#efe0b4', opacity=.7) + path(pool(x + 20, 128, 10, 7, 8), '#efe0b4', opacity=.7) + path(pool(x - 34, 206, 12, 8, 9), '#efe0b4', opacity=.7))
    for i, (x, y, w, h) in enumerate(((560, 214, 190, 22), (880, 122, 120, 15), (1330, 90, 210, 24), (1420, 250, 150, 18), (180, 236, 190, 22), (1780, 214, 140, 18))):
        o += wrap(x, 260, lambda x: veil(x, y, w, h, i, '#575fa4', '#c3b9ec'))
    o += ridge(skyline(276, ((40, 2, 1), (22, 7, 2), (9, 17, 0))), 'url(#m1)') + ridge(skyline(300, ((24, 4, 4), (13, 9, 1), (6, 21, 3))), 'url(#m2)')
    line = skyline(326, ((12, 3, 2), (8, 8, 0)))
    o += wood(line, 'url(#f1)', 74, 26, 54, 3, lambda x: not 930 < x < 1250)
    return o + wrap(1090, 300, lambda x: f'<g transform="translate({x},328) scale(.84)">{oak(0, 0)}</g>') + ridge(line, 'url(#f1)')


def middle():
    o = fog('f2', 250, 380, '#3f5488', '#8f88c8') + fog('f3', 280, 404, '#37537f', '#7f8cc0') + glow('window', '#ffb648')
    line = skyline(348, ((12, 2, 1), (7, 7, 3)))
    o += wood(line, 'url(#f2)', 58, 48, 92, 5, lambda x: not 560 < x < 1300) + ridge(line, 'url(#f2)')
    for x, s in ((606, .85), (664, 1.05), (1352, .95)):
        def farm(x):
            return (f'<g transform="translate({x},{line(x)+10}) scale({s})"><path d="M-24,0V-28L0,-54L24,-28V0Z" fill="#8d86bf"/><path d="M24,0V-28L62,-30V0Z" fill="#6a659f"/><path d="M-32,-22L0,-62L48,-64L76,-28L31,-24L4,-54L-24,-20Z" fill="#4a4684"/><path d="M-32,-22L0,-62L6,-60L-24,-20Z" fill="#a598d2"/>'
                    '<circle cx="0" cy="-8" r="46" fill="url(#window)"/><path d="M-7,0V-18Q0,-26 7,-18V0Z" fill="#ffe39a"/><circle cx="40" cy="-15" r="34" fill="url(#window)"/><rect x="34" y="-21" width="11" height="11" fill="#ffe9a8"/><rect x="46" y="-82" width="9" height="24" fill="#5a558f"/></g>')
        o += wrap(x, 130, farm)
    line = skyline(374, ((7, 3, 5), (4, 11, 1)))
    return o + wood(line, 'url(#f3)', 34, 90, 150, 8, lambda x: not 500 < x < 1390) + ridge(line, 'url(#f3)')


def lamp(x, y, s):
    """A lantern on a crook beside the road; its light lies on the ground as a flat pool."""
    return (f'<ellipse cx="{x+14*s}" cy="{y+5*s}" rx="{118*s}" ry="{24*s}" fill="#ffe0a0" opacity=".2"/><ellipse cx="{x+14*s}" cy="{y+4*s}" rx="{68*s}" ry="{14*s}" fill="#fff0c0" opacity=".3"/>'
            + path(limb(f'{x},{y},{5*s} {x-2*s},{y-58*s},{4*s} {x+8*s},{y-86*s},{3.5*s} {x+26*s},{y-84*s},{2.5*s} {x+28*s},{y-74*s},{2*s}'), '#4a4478') + path(limb(f'{x-2*s},{y},{2*s} {x-4*s},{y-58*s},{1.6*s} {x+6*s},{y-88*s},{1.4*s}'), '#9186c0')
            + f'<circle cx="{x+28*s}" cy="{y-60*s}" r="{64*s}" fill="url(#window)"/><rect x="{x+20*s}" y="{y-70*s}" width="{16*s}" height="{20*s}" rx="{5*s}" fill="#fff1b4"/>' + path(f'M{x+17*s},{y-69*s}L{x+28*s},{y-80*s}L{x+39*s},{y-69*s}Z', '#4a4478') + path(f'M{x+19*s},{y-50*s}h{18*s}v{4*s}h{-18*s}Z', '#4a4478'))


def toadstool(x, y, s, c):
    """Shines by itself; they grow where flowers would."""
    return (f'<circle cx="{x:.1f}" cy="{y-10*s:.1f}" r="{17*s:.1f}" fill="{c}" opacity=".16"/>' + path(limb(f'{x:.1f},{y:.1f},{2.6*s:.1f} {x+s:.1f},{y-8*s:.1f},{2*s:.1f}'), '#d6e6f2')
            + path(smooth([(x - 8*s, y - 8*s, True), (x - 5*s, y - 15*s, False), (x + s, y - 17*s, False), (x + 7*s, y - 14*s, False), (x + 10*s, y - 8*s, True), (x + s, y - 6*s, False)]), c) + f'<circle cx="{x-2*s:.1f}" cy="{y-12*s:.1f}" r="{1.7*s:.1f}" fill="#fff"/>')


def near():
    r = random.Random(7)
    o = ground('grass', '0 #8b9fcb, .16 #7390bd, .6 #547aa6, 1 #3d628f') + fog('road', 500, 730, '#c3c0e4', '#a09fd0') + glow('window', '#ffb648')
    o += trees(r, 13, lambda x, i: crown(x, 404, r.uniform(1.0, 1.35), i * 9 + 3, ('#2f4a78', '#3f6392', '#5c85b0', '#93b2d4'), ('#3c3766', '#7f78b0')))
    o += hedge(r, ('#34557f', '#4c759f', '#7ea2c6')) + ridge(skyline(402, ((4, 4, 1), (3, 13, 2))), 'url(#grass)') + patches(r, '#a4b9dc', '#46699a', .3)
    mid = skyline(612, ((20, 2, 2.6), (10, 5, 0)))
    o += road(r, mid, '#3f618f', '#7a77b2', 'url(#road)', '#908ec6', '#dcd9f4', ('#6f6ca8', '#9c9ac8', '#e2dff5')) + tree_shade(r, '#25305f', .28)
    for x in (610, 1240):
        o += wrap(x, 300, lambda x: rail(x, ('#655f9c', '#a79fd4'), ('#534d88', '#968dc6')))
    for x, y, s in ((470, 458, .9), (1100, 452, .86), (1545, 460, .9)):
        o += wrap(x, 160, lambda x: lamp(x, y, s))
    grass = ('#2f5580', '#3a648f', '#557fa9', '#7ba3c8')
    o += drifts(r, mid, lambda x, y, s: tuft(x, y, s, grass), toadstool, ['#8ff0d8', '#ffd98a', '#c9a6ff', '#8fd8ff', '#8ff0d8'])
    for i in range(46):                                           # fireflies in three swarms
        x, y = (330, 1010, 1700)[i % 3] + r.gauss(0, 130), 400 + r.gauss(0, 48)
        size = r.uniform(1.6, 2.8)
        o += wrap(x, 20, lambda x: f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{size*4.5:.1f}" fill="#fff2a0" opacity=".2"/><circle cx="{x:.1f}" cy="{y:.1f}" r="{size:.1f}" fill="#fffbd8"/>')
    return o + leaves(r, '#35567f', '#1f2747', '#4f7aa4')


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    show(sys.modules[__name__], sys.argv[1])
