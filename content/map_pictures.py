"""The map of the Lamp Road: ten places from the gate to the last stairs, painted like the places themselves."""
import math
import random

import bridge
import meadow
import oak
from interface import DEFS, INK, icon, text
from kit import NS, limb, smooth
from pictures import Frame, Picture
from scenery import fir, fog, path, pool

WIDTH, HEIGHT = 1600, 900
# where each place lies; its name hangs below it
PLACES = (('Gate Lane', 170, 742), ('Wet Boots Ford', 386, 642), ('Barley Corner', 292, 470), ('The Humming Mill', 470, 330), ("Knurr's Crossing", 680, 470), ('Lampless Mile', 860, 660),
          ('Nightlight Oak', 1080, 560), ('Late Snow', 1010, 318), ('Stitchbridge', 1270, 330), ('The Cold Stairs', 1440, 168))
ROAD = [(60, 800), (170, 752), (280, 690), (386, 642), (440, 570), (392, 504), (312, 474), (352, 396), (470, 344), (590, 384), (682, 478), (740, 588), (862, 668), (985, 650), (1078, 572), (1072, 450), (1012, 334), (1130, 300), (1270, 340), (1392, 290), (1440, 186)]


def house(x, y, s, roof='#bf6a55'):
    return f'<g transform="translate({x},{y}) scale({s})"><path d="M-24,0V-28L0,-54L24,-28V0Z" fill="#f4dfb6"/><path d="M24,0V-28L62,-30V0Z" fill="#d2b494"/><path d="M-32,-22L0,-62L48,-64L76,-28L31,-24L4,-54L-24,-20Z" fill="{roof}"/><path d="M-32,-22L0,-62L6,-60L-24,-20Z" fill="#f0a27c"/><path d="M-7,0V-18Q0,-26 7,-18V0Z" fill="#8a5a4a"/><rect x="34" y="-21" width="11" height="11" fill="#fff0a8"/></g>'


def gate(x, y):
    wall = 'M-58,0V-44H-48V-52H-38V-44H-26V-62H-16V-70H16V-62H26V-44H38V-52H48V-44H58V0Z'
    return house(x - 74, y - 10, .7) + house(x + 60, y - 14, .62) + f'<g transform="translate({x},{y})">{path(wall, "#a9a0b8")}<path d="M-58,0V-44H-48V-52H-38V-44H-26V-62H-16V-70H-4V0Z" fill="#d8ccd2"/><path d="M-17,0V-24Q0,-46 17,-24V0Z" fill="#2c9a96"/><path d="M0,-35V0M-17,-12H17" stroke="#62617c" stroke-width="3"/></g>'


def ford(x, y):
    o = ''
    for dx, dy, r in ((-44, 2, 13), (-20, 9, 15), (8, 5, 14), (34, 11, 13)):
        o += f'<ellipse cx="{x+dx+2}" cy="{y+dy+5}" rx="{r}" ry="{r*.5}" fill="#4f93ad"/><ellipse cx="{x+dx}" cy="{y+dy}" rx="{r}" ry="{r*.55}" fill="#b9b0c8"/><ellipse cx="{x+dx-3}" cy="{y+dy-2}" rx="{r*.6}" ry="{r*.28}" fill="#eee6ee"/>'
    return o


def barley(x, y):
    r, o = random.Random(5), path(pool(x, y + 4, 84, 24, 4), '#e0b45a')
    for i in range(46):
        X, Y = x + r.uniform(-70, 70), y + r.uniform(-14, 18)
        o += path(limb(f'{X},{Y},2 {X+2},{Y-16},2.4 {X+6},{Y-27},0'), '#f2cf74' if i % 3 else '#c9923f')
    return o + house(x + 60, y - 26, .55)


def mill(x, y):
    o = path(f'M{x-24},{y}L{x-15},{y-66}H{x+15}L{x+24},{y}Z', '#d8c6b8') + path(f'M{x-24},{y}L{x-15},{y-66}H{x-3}L{x-6},{y}Z', '#f6ead2') + path(f'M{x-20},{y-64}L{x},{y-92}L{x+20},{y-64}Z', '#bf6a55') + path(f'M{x-6},{y}V{y-14}Q{x},{y-20} {x+6},{y-14}V{y}Z', '#8a5a4a')
    for a in (20, 110, 200, 290):
        o += f'<g transform="translate({x},{y-68}) rotate({a})"><path d="M0,0H52" stroke="#7a5a4a" stroke-width="3.500"/><path d="M12,2H50V16H12Z" fill="#fff6e4" stroke="#b98a58" stroke-width="2"/></g>'
    return o


def stump(x, y):
    return (path(smooth([(x-44, y, True), (x-30, y-20, False), (x-28, y-52, True), (x-14, y-44, True), (x-2, y-58, True), (x+10, y-44, True), (x+26, y-54, True), (x+30, y-20, False), (x+46, y, True)]), '#7a5446') + path(smooth([(x-44, y, True), (x-30, y-20, False), (x-28, y-52, True), (x-14, y-44, True), (x-16, y, True)]), '#a87a58')
            + ''.join(f'<ellipse cx="{x+dx}" cy="{y-28}" rx="5" ry="6" fill="#e6f79a"/>' for dx in (-4, 14)) + path(f'M{x-6},{y-12}L{x},{y-18}L{x+5},{y-12}L{x+10},{y-18}L{x+17},{y-12}L{x+12},{y-5}H{x}Z', INK))


def dark_mile(x, y):
    o = path(pool(x, y + 2, 90, 26, 8), '#5b6a9c', opacity=.6)
    for dx, lit in ((-56, False), (-18, False), (20, False), (58, True)):
        o += path(limb(f'{x+dx},{y+6},3 {x+dx},{y-34},2.4 {x+dx+10},{y-42},2'), '#4a4478') + (f'<circle cx="{x+dx+12}" cy="{y-34}" r="22" fill="url(#window)"/>' if lit else '') + f'<rect x="{x+dx+7}" y="{y-41}" width="10" height="13" rx="3" fill="{"#ffe9a0" if lit else "#7d78a8"}"/>'
    return o


def stairs(x, y):
    o = bridge.peak(x + 10, y + 12, 110, 128, 6, '#b7b6d8', '#fff3f0', '#9aa3cf')
    for k in range(9):
        X, Y = x + 8 + 24 * math.sin(k * .8 - 1) * (1 - k / 9), y + 4 - k * 11
        o += f'<rect x="{X-13+k*.8:.1f}" y="{Y:.1f}" width="{26-k*1.6:.1f}" height="5" fill="#fffdf6"/><rect x="{X-13+k*.8:.1f}" y="{Y+5:.1f}" width="{26-k*1.6:.1f}" height="4" fill="#8d8bb4"/>'
    return o


def wood(x, y, w, h, n, seed, tones):
    r, o = random.Random(seed), ''
    for px, py in sorted(((x + w * r.gauss(0, .5), y + h * r.gauss(0, .5)) for _ in range(n)), key=lambda p: p[1]):
        size = r.uniform(30, 46)
        o += fir(px, py, size, tones[0]) + path(f'M{px-size*.2:.1f},{py:.1f}L{px:.1f},{py-size:.1f}L{px-size*.02:.1f},{py:.1f}Z', tones[1], opacity=.8)
    return o


def land():
    r = random.Random(3)
    o = ('<radialGradient id="paper" cx=".46" cy=".42" r=".8"><stop offset="0" stop-color="#fdf0cf"/><stop offset=".7" stop-color="#f0d9a6"/><stop offset="1" stop-color="#cfa873"/></radialGradient>'
         + oak.glow('window', '#ffb648') + oak.glow('hush', '#c9b8f4', '#e4d8fb', .3) + fog('bark', 60, 350, '#5b5392', '#7f74b2').replace('y1="60"', 'y1="-260"').replace('y2="350"', 'y2="40"') + fog('town', 150, 345, '#9a90b8', '#cdb6c4').replace('y1="150"', 'y1="-160"').replace('y2="345"', 'y2="60"')
         + fog('rock', 190, 360, '#a19bc2', '#d9c3d2').replace('y1="190"', 'y1="-120"').replace('y2="360"', 'y2="70"') + '<radialGradient id="lamp"><stop offset="0" stop-color="#fff2b0" stop-opacity=".9"/><stop offset="1" stop-color="#ffe6a0" stop-opacity="0"/></radialGradient>')
    o += f'<rect width="{WIDTH}" height="{HEIGHT}" fill="url(#paper)"/>'
    coast = smooth([(34, 590, False), (70, 500, True), (58, 420, False), (150, 356, False), (176, 262, True), (250, 214, False), (350, 236, True), (430, 168, False), (560, 190, False), (612, 228, True), (700, 176, False), (800, 196, True), (862, 128, False), (990, 142, False), (1040, 104, True),
                    (1170, 118, False), (1262, 62, False), (1390, 74, True), (1470, 36, False), (1562, 120, False), (1530, 226, True), (1560, 320, False), (1480, 400, False), (1492, 480, True), (1392, 540, False), (1372, 640, True), (1270, 700, False), (1150, 706, True), (1090, 778, False),
                    (960, 766, False), (880, 822, True), (760, 778, False), (640, 822, False), (560, 800, True), (470, 862, False), (330, 836, False), (250, 868, True), (110, 852, False), (60, 760, False), (74, 690, True)])
    for grow, tone in ((26, '#dfc48e'), (15, '#c9dccb'), (6, '#9cc4c4')):
        o += f'<path d="{coast}" fill="{tone}" stroke="{tone}" stroke-width="{grow*2}" stroke-linejoin="round"/>'
    o += path(coast, '#cdd58c') + f'<clipPath id="in"><path d="{coast}"/></clipPath><g clip-path="url(#in)">'
    o += path(pool(1080, 640, 330, 190, 2), '#8fa3cf') + path(pool(1070, 630, 270, 150, 5), '#7b90c2', opacity=.7) + path(pool(1290, 230, 420, 190, 3), '#e6edf6') + path(pool(1330, 210, 320, 140, 7), '#f7f5fa')
    for i in range(60):
        x, y = r.uniform(40, 1560), r.uniform(120, 860)
        o += path(pool(x, y, r.uniform(30, 80), r.uniform(5, 11), i), '#fff' if i % 2 else '#6f8f5a', opacity=.16)
    river = (372, 190, 7), (300, 300, 8), (206, 400, 10), (216, 520, 12), (330, 596, 15), (392, 650, 17), (470, 740, 21), (440, 900, 26)
    for tone, k in (('#6fb0c0', 1), ('#b9e0e0', .45)):
        o += path(limb(' '.join(f'{x},{y},{w*k:.1f}' for x, y, w in river)), tone)
    return o + '</g>'


def draw():
    o = land()
    way = smooth([(x, y, False) for x, y in ROAD], False)
    for colour, w, dash in (('#a87f52', 17, ''), ('#f8e6bc', 11, ''), ('#cf9f66', 3, 'stroke-dasharray="3 13"')):
        o += f'<path d="{way}" fill="none" stroke="{colour}" stroke-width="{w}" stroke-linecap="round" {dash}/>'
    green, blue, white = ('#5b8f5c', '#8fb563'), ('#45608f', '#7f9ccc'), ('#6f93b4', '#f4f8fc')
    o += wood(580, 590, 70, 60, 22, 2, green) + wood(130, 610, 36, 40, 11, 3, green) + wood(560, 760, 110, 34, 20, 4, green) + wood(850, 400, 60, 40, 18, 5, green) + wood(1240, 600, 70, 60, 22, 6, blue) + wood(930, 560, 34, 30, 9, 7, blue) + wood(1150, 190, 60, 34, 14, 8, white) + wood(1400, 420, 60, 34, 14, 9, white) + wood(880, 240, 40, 26, 10, 10, white)
    o += f'<g transform="translate(760,262) scale(.46)">{meadow.town(0, 0)}</g>'
    put = {'Gate Lane': gate, 'Wet Boots Ford': ford, 'Barley Corner': barley, 'The Humming Mill': mill, "Knurr's Crossing": stump, 'Lampless Mile': dark_mile, 'The Cold Stairs': stairs,
           'Nightlight Oak': lambda x, y: f'<g transform="translate({x},{y-4}) scale(.5)">{oak.oak(0, 0)}</g>', 'Late Snow': lambda x, y: house(x - 30, y, .7, '#fff3f0') + bridge.snowman(x + 44, y + 6, .8), 'Stitchbridge': lambda x, y: f'<g transform="translate({x},{y-6}) scale(.42)">{bridge.town(0, 0)}</g>'}
    for name, x, y in sorted(PLACES, key=lambda p: p[2]):
        o += put[name](x, y)
    for name, x, y in PLACES:
        o += text(x, y + 40, 23, name)
    o += text(760, 320, 23, 'Lantern Hill', '#ffe9b0')
    o += text(1010, 860, 46, 'The Lamp Road', '#ffe9b0') + icon('compass', 1440, 730, 110) + icon('a-lamp', 1180, 806, 64) + icon('a-lamp', 776, 806, 64)
    o += f'<rect x="8" y="8" width="{WIDTH-16}" height="{HEIGHT-16}" rx="14" fill="none" stroke="{INK}" stroke-width="9"/><rect x="9" y="9" width="{WIDTH-18}" height="{HEIGHT-18}" rx="13" fill="none" stroke="#eeb552" stroke-width="4"/>'
    return o


def pictures():
    def sequences():
        return [[Frame(f'<svg xmlns="{NS}" width="{WIDTH}" height="{HEIGHT}"><defs>{DEFS}</defs>{draw()}</svg>', WIDTH, HEIGHT)]]
    yield Picture('map_lanterns', 'UpperBrennalmarMap', ('art/interface.py', 'art/kit.py', 'art/scenery.py', 'art/meadow.py', 'art/oak.py', 'art/bridge.py'), sequences)
