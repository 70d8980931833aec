"""What stands in the country that the maps show: places, lamps, boats and woods, seen from a hill in the evening.

Sizes are those of the foreground; what lies farther away is drawn smaller. Nothing has ink, except the names."""
import math
import random

import bridge
import meadow
import oak
from interface import text
from kit import limb, smooth
from scenery import crown, fir, flower, fog, light, path, pool, puff, stops, tuft

# The dialog covers the left edge, the upper right and the lower right corner of a map.
# Names and places stand between them: from x 335 to 1450, below y 170 and above y 940.
WIDTH, HEIGHT = 1950, 1060


def lens(x, y, w, h, fill, **more):
    """A glint on water."""
    return path(f'M{x-w:.1f},{y:.1f}Q{x:.1f},{y-h:.1f} {x+w:.1f},{y:.1f}Q{x:.1f},{y+h:.1f} {x-w:.1f},{y:.1f}Z', fill, **more)


def shade(x, y, w, h=None):
    """What stands on the ground throws its shadow to the lower right."""
    return f'<ellipse cx="{x+w*.3:.1f}" cy="{y+2:.1f}" rx="{w:.1f}" ry="{h or w*.2:.1f}" fill="#2f5d5c" opacity=".3"/>'


def at(x, y, s, drawing):
    return f'<g transform="translate({x},{y}) scale({s})">{drawing}</g>'


# ---- what stands in the country, each drawn round 0,0 -------------------------------------------------

def cottage(roof='#bf6a55', lit='#f0a27c', window='#fff0a8'):
    return (shade(24, 0, 62, 9) + path('M-26,0V-30L0,-56L26,-30V0Z', '#f9e6bd') + path('M26,0V-30L66,-32V0Z', '#cfae94') + '<rect x="47" y="-88" width="10" height="26" fill="#a3705f"/><rect x="47" y="-88" width="4" height="26" fill="#d99a7f"/>'
            + path('M0,-66L50,-68L80,-28L32,-24Z', roof) + path('M-35,-22L0,-66L8,-62L34,-23L26,-22L2,-50L-27,-17Z', lit) + path('M42,-58L56,-59L62,-50L48,-49Z', '#e6c07a', stroke='#8a5a3c', stroke_width=1.4, stroke_dasharray='3 2')
            + path('M-8,0V-19Q0,-28 8,-19V0Z', '#8a5a4a') + f'<rect x="37" y="-22" width="12" height="12" fill="{window}"/><path d="M43,-22V-10M37,-16H49" stroke="#a97a58" stroke-width="1.600"/>')


def lamp(lit=False):
    """One of the forty-two; most were taken home by the wood."""
    post, edge = ('#5b4a63', '#a98f8c')
    o = shade(6, 0, 14, 3.5) + path(limb('0,0,3.400 -1,-44,2.600 5,-62,2.200 18,-62,1.700 20,-55,1.400'), post) + path(limb('-1.500,-2,1 -2.400,-44,.8 4,-63,.8'), edge)
    if lit:
        o += '<circle cx="20" cy="-42" r="46" fill="url(#window)"/>'
    glass = '#fff3b4' if lit else '#8a83a4'
    return o + path('M12,-50L20,-58L28,-50Z', post) + f'<rect x="13.500" y="-50" width="13" height="16" rx="2" fill="{glass}"/><path d="M20,-50V-34" stroke="{post}" stroke-width="1.400"/>' + path('M12,-35H28V-31H12Z', post)


def gate():
    stone, sun, dark = '#a9a0b8', '#e6d8d4', '#8a80a2'
    o = shade(24, 0, 112, 13) + at(-92, -8, .95, cottage()) + at(78, -14, .85, cottage('#b5734f', '#e8aa74'))
    for x, w, h in ((-62, 26, 74), (38, 26, 74)):
        o += path(f'M{x},0V{-h}h{w}V0Z', stone) + path(f'M{x},0V{-h}h{w*.4:.0f}V0Z', sun) + path(f'M{x-5},{-h+3}L{x+w/2},{-h-32}L{x+w+5},{-h+3}Z', '#4f6f9e') + path(f'M{x-5},{-h+3}L{x+w/2},{-h-32}L{x+w*.42:.0f},{-h+3}Z', '#8fb0cf') + f'<rect x="{x+w*.42:.0f}" y="{-h+18}" width="7" height="11" rx="3" fill="#ffe9a0"/>'
    o += path('M-36,0V-58H-26V-66H-14V-58H-4V-66H8V-58H18V-66H30V-58H38V0Z', stone) + path('M-36,0V-58H-26V-66H-14V-58H-20V0Z', sun) + path('M-21,0V-24Q0,-54 22,-24V0Z', dark)
    o += path('M-17,0V-23Q0,-47 18,-23V0Z', '#fbe2a4') + path('M-17,0V-23Q-12,-32 -6,-36L-8,4L-17,6Z', '#2c9a96') + path('M18,0V-23Q13,-32 7,-36L9,4L18,6Z', '#1f7478')
    return o + '<path d="M1,-66V-100" stroke="#7a5a4a" stroke-width="2.600"/>' + path('M2,-100L28,-94L20,-88L27,-81L2,-83Z', '#cf4a3c') + path('M2,-100L28,-94L24,-91L2,-94Z', '#f0a27c')


def mill():
    o = shade(20, 0, 46, 9) + path('M-27,0L-17,-80H17L27,0Z', '#cdb6ae') + path('M-27,0L-17,-80H-2L-7,0Z', '#fbeed2') + path('M-23,-78Q-14,-108 0,-110Q14,-108 23,-78Z', '#bf6a55') + path('M-23,-78Q-14,-108 0,-110Q-6,-100 -8,-78Z', '#f0a27c')
    o += path('M-7,0V-17Q0,-25 7,-17V0Z', '#8a5a4a') + '<rect x="3" y="-54" width="8" height="11" rx="3" fill="#ffe9a0"/>' + path('M-14,-40l13,-2l1,11l-13,1Z', '#e6c07a', stroke='#8a5a3c', stroke_width=1.4, stroke_dasharray='3 2')
    for a in (18, 108, 198, 288):
        o += f'<g transform="translate(0,-84) rotate({a})"><path d="M0,0H62" stroke="#7a5a4a" stroke-width="4"/><path d="M15,2H60V19H15Z" fill="#fff6e4"/><path d="M15,10.500H60M26,2V19M37,2V19M48,2V19" stroke="#c9a37c" stroke-width="1.800"/><path d="M15,2H60V19H15Z" fill="none" stroke="#a97a58" stroke-width="2"/></g>'
    return o + '<circle cx="0" cy="-84" r="5" fill="#7a5a4a"/>'


def sheaf(x, y, s=1):
    o = shade(x, y, 9 * s)
    for dx, c in ((-7, '#d99a3f'), (7, '#c9863a'), (-3, '#f2cf74'), (3, '#e9b858'), (0, '#ffe39a')):
        o += path(limb(f'{x+dx*s*.8:.1f},{y:.1f},{2.6*s:.1f} {x+dx*s*.3:.1f},{y-13*s:.1f},{2.2*s:.1f} {x+dx*s*1.3:.1f},{y-27*s:.1f},0'), c)
    return o + path(limb(f'{x-5*s:.1f},{y-12*s:.1f},{1.8*s:.1f} {x+5*s:.1f},{y-12*s:.1f},{1.8*s:.1f}'), '#a8503f')


def barley():
    o = path(pool(4, -8, 112, 30, 4), '#cf9a45') + path(pool(0, -12, 106, 27, 4), '#f0c565')
    for i in range(7):
        o += f'<path d="M{-92+i*8},{-20+i*5}Q0,{-34+i*6} {88-i*4},{-22+i*5}" fill="none" stroke="#d99f48" stroke-width="3" stroke-dasharray="9 5"/>'
    o += at(62, -26, .62, cottage())
    for x, y in ((-70, -18), (-46, -22), (-84, -4), (84, 0), (62, 8), (-60, 6)):
        o += sheaf(x, y)
    return o


def boat(sail=True, hull='#a8503f'):
    o = lens(6, 5, 46, 7, '#2e6f86', opacity=.45)
    if sail:
        o += '<path d="M0,-4V-66" stroke="#7a5a4a" stroke-width="3"/>' + path('M-3,-62Q-10,-30 -32,-14H-3Z', '#e7cfae') + path('M4,-64Q36,-40 38,-13Q20,-17 4,-13Z', '#fff6e0') + path('M4,-64Q12,-38 10,-14L4,-13Z', '#e9cfa4') + path('M17,-35l11,3l-2,11l-11,-3Z', '#e87a6a', stroke='#8a4a4a', stroke_width=1.4, stroke_dasharray='3 2') + path('M0,-66L-15,-71L0,-76Z', '#f2b33d')
    return o + path('M-38,-12Q0,-5 42,-14Q34,7 20,7H-18Q-32,6 -38,-12Z', hull) + path('M-38,-12Q0,-5 42,-14L40,-8Q0,0 -36,-7Z', '#f2c58c') + lens(0, 8, 34, 2.5, '#fff', opacity=.6)


def ferry():
    """Nils with an empty bench: three words a crossing."""
    o = lens(4, 6, 48, 7, '#2e6f86', opacity=.45) + path(limb('10,-20,1.800 38,8,1.800 46,14,3.500'), '#7a5a4a')
    o += path('M-9,-8L-8,-25Q0,-31 9,-25L10,-8Z', '#fdf8ea') + '<path d="M-8,-22H9M-9,-16H10M-9,-11H10" stroke="#37477f" stroke-width="2.400"/>' + path(limb('6,-23,3 14,-17,2.800'), '#37477f')
    o += '<circle cx="1" cy="-34" r="8" fill="#96604a"/>' + path('M-8,-35Q-8,-46 1,-46Q10,-46 10,-36Z', '#2c9a96') + '<circle cx="1" cy="-47" r="3.400" fill="#fbe6b8"/>'
    return o + path('M-40,-10Q0,-4 42,-11Q35,8 22,8H-20Q-34,7 -40,-10Z', '#8a5a3c') + path('M-40,-10Q0,-4 42,-11L40,-6Q0,1 -38,-5Z', '#e0b07c') + lens(0, 9, 36, 2.5, '#fff', opacity=.6)


def quay():
    """A jetty with a shed, wet boots on the rail, and the boats of those who are still out."""
    o = shade(-52, 2, 46, 8) + at(-76, 0, .92, cottage('#4f7f9a', '#93bccb'))
    deck = [(-22, 0), (20, -6), (118, -62), (86, -66)]
    o += lens(66, -26, 74, 15, '#2e6f86', opacity=.35)
    for x, y in ((24, -8), (56, -26), (86, -44), (112, -60)):
        o += f'<path d="M{x},{y}V{y+20}" stroke="#6b4c45" stroke-width="5"/><path d="M{x-1.500},{y}V{y+20}" stroke="#b98a58" stroke-width="1.600"/>'
    o += path('M' + 'L'.join(f'{x},{y}' for x, y in deck) + 'Z', '#e6bf8a') + path('M20,-6L118,-62V-56L20,1Z', '#a97a58')
    for i in range(1, 11):
        k = i / 11
        o += f'<path d="M{-22+108*k:.1f},{-66*k:.1f}L{20+98*k:.1f},{-6-56*k:.1f}" stroke="#b98a58" stroke-width="1.800"/>'
    o += at(116, -60, .9, lamp(True))
    for x, y, c in ((-4, -16, '#cf4a3c'), (10, -25, '#cf4a3c'), (34, -38, '#2c9a96')):
        o += path(f'M{x},{y-13}h7v8l7,2v5h-14Z', c) + path(f'M{x},{y-13}h3v15h-3Z', '#fff', opacity=.35)
    return o


def ford():
    """Stepping stones, and the boots of somebody who missed one."""
    o = ''
    for x, y, r in ((-62, 2, 14), (-32, -7, 15), (2, 4, 16), (36, -5, 15), (68, 5, 14)):
        o += lens(x + 4, y + 7, r * 1.5, 6, '#2e6f86', opacity=.5) + f'<ellipse cx="{x}" cy="{y+3}" rx="{r}" ry="{r*.52:.1f}" fill="#8d83a4"/><ellipse cx="{x}" cy="{y}" rx="{r}" ry="{r*.5:.1f}" fill="#bdb3cc"/><ellipse cx="{x-3}" cy="{y-2}" rx="{r*.62:.1f}" ry="{r*.26:.1f}" fill="#f1e8ee"/>'
    return o + ''.join(path(f'M{x},{y-15}h8v9l8,2v6h-16Z', '#cf4a3c') + path(f'M{x},{y-15}h3v17h-3Z', '#f0a27c') for x, y in ((30, -8), (42, -4)))


def stairs():
    """Nobody has counted them twice."""
    o = bridge.peak(0, 0, 190, 250, 6, '#b7b6d8', '#fff3f0', '#9aa3cf')
    for k in range(17):
        y, half = -4 - k * 12.4, 21 - k * .95
        x = 40 * math.sin(k * .62 - .6) * (1 - k / 19) - 6
        o += f'<rect x="{x-half:.1f}" y="{y:.1f}" width="{2*half:.1f}" height="6.500" fill="#fffdf6"/><rect x="{x-half:.1f}" y="{y+6:.1f}" width="{2*half:.1f}" height="5" fill="#7f7fb0"/>'
    return o + path(pool(6, 1, 172, 9, 5), '#f4f4fb')


def stump():
    o = shade(14, 0, 54, 10) + path(smooth([(-52, 2, True), (-34, -20, False), (-32, -56, True), (-17, -47, True), (-3, -64, True), (10, -47, True), (28, -60, True), (34, -20, False), (54, 2, True), (20, -3, False), (0, 4, False), (-20, -2, False)]), '#6f4a42') + path(smooth([(-52, 2, True), (-34, -20, False), (-32, -56, True), (-17, -47, True), (-20, -22, False), (-22, -1, True)]), '#b5835c')
    o += path(puff(-30, -50, 13, 8, 7, 3), '#7fae45') + path(puff(30, -50, 12, 8, 7, 5), '#5f9a55') + ''.join(f'<circle cx="{x}" cy="-30" r="13" fill="url(#eye)"/><ellipse cx="{x}" cy="-30" rx="5" ry="5.500" fill="#eaf99a"/><ellipse cx="{x+.5}" cy="-29" rx="1.700" ry="2.800" fill="#35203f"/>' for x in (-6, 15)) + path('M-12,-16Q4,-22 22,-16L18,-6Q4,-10 -8,-6Z', '#35203f') + path('M-7,-17l4,5l4,-6ZM8,-18l4,6l4,-5Z', '#fff6dc')
    return o + '<path d="M58,2V-46" stroke="#8a5a3c" stroke-width="5"/>' + path('M44,-46H76L84,-39L76,-32H44Z', '#d9ab6b') + path('M72,-28H46L38,-22L46,-16H72Z', '#c08e58')


def mile():
    """A stretch of road that nobody has lit for a week."""
    o = ''
    for i, x in enumerate((-88, -34, 22, 78)):
        o += at(x, (4, -5, 5, -4)[i], (1.04, .96, 1.04, .96)[i], lamp())
    return o


def snow():
    o = path(pool(10, 0, 100, 20, 6), '#f4f4fb') + path(pool(22, 7, 74, 9, 2), '#c3d0e8') + shade(-8, 0, 46, 8)
    return o + at(-28, 0, .95, cottage('#e3e8f6', '#fffdf8')) + bridge.snowman(64, 6, .62)


def hill():
    return f'<circle cx="9" cy="-252" r="230" fill="url(#halo)"/>' + meadow.town(0, 0)


def reeds(x, y, s, seed, n=9):
    r, o = random.Random(seed), ''
    for i in range(n):
        X, h, lean = x + r.uniform(-24, 24) * s, r.uniform(24, 44) * s, r.uniform(-6, 8) * s
        Y = y + r.uniform(-4, 5) * s
        o += path(limb(f'{X:.1f},{Y:.1f},{1.9*s:.1f} {X+lean*.4:.1f},{Y-h*.6:.1f},{1.6*s:.1f} {X+lean:.1f},{Y-h:.1f},0'), ('#4d7f4c', '#6f9f4b', '#a9c75a')[i % 3])
        if i % 3 == 0:
            o += path(limb(f'{X+lean*.7:.1f},{Y-h*.84:.1f},{2.7*s:.1f} {X+lean:.1f},{Y-h*1.12:.1f},{2.7*s:.1f}'), '#7a4f3c')
    return o + lens(x, y + 6 * s, 30 * s, 3 * s, '#fff', opacity=.45)


def island(w, h, seed):
    """Its shore, cliff and meadow."""
    o = path(pool(6, h * .55, w * 1.12, h * 1.05, seed), '#2e6f86', opacity=.35) + path(pool(0, h * .34, w * 1.06, h * 1.02, seed), '#dff2ea', opacity=.8)
    return o + path(pool(0, h * .26, w * 1.01, h * .98, seed), '#b98f66') + path(pool(-1, h * .12, w * 1.01, h * .96, seed), '#f0d9a2') + path(pool(-3, -1, w * .93, h * .84, seed), '#8fb555') + path(pool(-w * .12, -h * .14, w * .72, h * .56, seed), '#bcd06a')


def light_island():
    """The beacon that guides everybody home."""
    o = island(112, 32, 5) + at(-58, -12, .3, crown(0, 0, 1, 4)) + at(-82, -4, .24, crown(0, 0, 1, 9)) + at(48, -4, .92, cottage('#4f7f9a', '#93bccb'))
    o += shade(4, -6, 26, 6) + path('M-20,-6L-12,-108H14L22,-6Z', '#d9c2b8') + path('M-20,-6L-12,-108H-1L-4,-6Z', '#fff6e4')
    for y in (-88, -54, -20):
        k = (y + 108) / 102
        o += path(f'M{-12-8*k:.1f},{y}H{14+8*k:.1f}L{14+8*k+1:.1f},{y+15}H{-12-8*k-1:.1f}Z', '#c9503f') + path(f'M{-12-8*k:.1f},{y}H{-1-3*k:.1f}v15H{-12-8*k-1:.1f}Z', '#ec8a68')
    o += '<circle cx="1" cy="-122" r="130" fill="url(#beam)"/><circle cx="1" cy="-122" r="50" fill="url(#window)"/>' + path('M-18,-108H20V-103H-18Z', '#6d5a6e') + '<rect x="-10" y="-132" width="22" height="24" rx="3" fill="#fff8cf"/><path d="M1,-132V-108M-10,-132V-108M12,-132V-108" stroke="#6d5a6e" stroke-width="2.400"/>' + path('M-16,-130Q1,-160 18,-130Z', '#bf6a55') + path('M-16,-130Q1,-160 1,-130Z', '#f0a27c')
    o += path('M70,10L122,30L112,36L60,14Z', '#e6bf8a') + ''.join(f'<path d="M{x},{y}v12" stroke="#6b4c45" stroke-width="4"/>' for x, y in ((92, 26), (112, 34)))
    return o


def hut_island():
    """A hut with a washing line, and a landing."""
    o = island(70, 21, 8) + at(-40, -6, .27, crown(0, 0, 1, 12)) + at(2, -2, .78, cottage('#b5734f', '#e8aa74'))
    return o + '<path d="M-28,-32Q-16,-25 -6,-33" fill="none" stroke="#7a5a4a" stroke-width="1.400"/>' + path('M62,2L96,18L88,22L54,6Z', '#e6bf8a') + '<path d="M74,13v9M90,20v9" stroke="#6b4c45" stroke-width="3.500"/>'


# ---- the country ---------------------------------------------------------------------------------------

def paints():
    return (light('lamp', '0 #fff2b0 .9, 1 #ffe6a0 0') + light('halo', '0 #fff6c8 .55, .3 #ffe6a0 .25, 1 #ffe6a0 0') + light('beam', '0 #fff6c8 .7, .4 #ffe9a8 .22, 1 #ffe9a8 0') + light('eye', '0 #f2ffc0 .8, 1 #9be23c 0')
            + light('dusk', '0 #3f6d80 .9, .45 #4f8086 .7, 1 #7fa98a 0') + oak.glow('window', '#ffb648') + oak.glow('hush', '#c9b8f4', '#e4d8fb', .2) + fog('bark', -260, 40, '#5b5392', '#7f74b2') + fog('town', -160, 60, '#9a90b8', '#d9bcb8') + fog('rock', -120, 70, '#a19bc2', '#d9c3d2'))


def fade(name, top, bottom, colours):
    """Paint that changes from top to bottom: '0 #dfe0a0, 1 #7fa852'."""
    return f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="0" y1="{top}" x2="0" y2="{bottom}">{stops(colours)}</linearGradient>'


def skyline(base, hills):
    """Points along the top of the hills: height, width and phase of each wave."""
    return [(x, base - sum(h * math.sin(x / w + p) for h, w, p in hills), False) for x in range(-60, WIDTH + 121, 60)]


def below(line, paint):
    return path(smooth(line, False) + f'L{WIDTH+60},{HEIGHT}L-60,{HEIGHT}Z', paint)


def horizon(r, tones, gap):
    """Firs in groups along the edge of the land; none in the gap."""
    o = ''
    for i in range(260):
        x = i * 7.6 + r.uniform(-4, 4)
        if math.sin(x / 61) + math.sin(x / 23 + 1) > .1 and not gap[0] < x < gap[1]:
            o += fir(x, 284, r.uniform(14, 30), tones[1 if i % 3 else 0])
    return o


def glints(r, light, dark, opacity=.2):
    """Light and shade on the meadows."""
    o = ''
    for i in range(70):
        y = 300 + 720 * r.random() ** .8
        s = .3 + (y - 280) / 620
        o += lens(r.uniform(0, WIDTH), y, r.uniform(70, 150) * s, 9 * s, light if i % 2 else dark, opacity=opacity)
    return o


def field(x, y, w, h, skew, colour):
    """One strip, sewn to its neighbours."""
    d = f'M{x},{y}L{x+w},{y-4}L{x+w+skew*.4:.0f},{y+h-5}L{x+skew*.4:.0f},{y+h}Z'
    furrows = ''.join(f'<path d="M{x+w*k:.0f},{y+3-4*k:.0f}L{x+w*k+skew*.4:.0f},{y+h-4:.0f}" stroke="#fff" stroke-opacity=".3" stroke-width="3"/>' for k in (.2, .4, .6, .8))
    return path(d, colour, stroke=colour, stroke_width=5, stroke_linejoin='round') + furrows + path(d, 'none', stroke='#8a5a3c', stroke_opacity=.45, stroke_width=1.8, stroke_dasharray='6 5')


def track(line):
    """'x,y,half width …'"""
    return [tuple(map(float, point.split(','))) for point in line.split()]


def stroke(line, colour, k=1, drop=0):
    return path(limb(' '.join(f'{x},{y+w*drop:.1f},{w*k:.2f}' for x, y, w in track(line))), colour)


def roads(*lines):
    """All rims lie below all roads, so that they join; stitches run along the middle."""
    o = ''.join(stroke(line, '#b08a5c', 1.28, .16) for line in lines) + ''.join(stroke(line, '#f8e6bc') for line in lines)
    return o + ''.join(f'<path d="{smooth([(x, y, False) for x, y, _ in track(line)], False)}" fill="none" stroke="#cf9f66" stroke-width="2.600" stroke-linecap="round" stroke-dasharray="4 13"/>' for line in lines)


def arch():
    """The road to the snow crosses the river on it."""
    o = lens(8, 14, 52, 8, '#2e6f86', opacity=.35) + path('M-50,12Q-46,-12 0,-20Q46,-12 50,12H26Q22,-4 0,-4Q-22,-4 -26,12Z', '#a9a0b8') + path('M-50,12Q-46,-12 0,-20L0,-15Q-36,-8 -40,12Z', '#e6d8d4')
    return o + path('M-54,6Q-46,-17 0,-25Q46,-17 54,6L48,7Q40,-11 0,-18Q-40,-11 -48,7Z', '#d3c6d0')


def sheep(x, y, s, flip=1):
    return f'<g transform="translate({x},{y}) scale({s*flip},{s})">' + shade(2, 0, 15, 3) + '<path d="M-7,-5V0M-2,-5V0M5,-5V0M9,-5V0" stroke="#6b4c55" stroke-width="2.400"/>' + path(puff(0, -11, 15, 9, 9, 4), '#e2d3d2') + path(puff(-2, -13, 12, 7, 9, 4), '#fffaf0') + '<ellipse cx="15" cy="-14" rx="5" ry="4" fill="#6b4c55"/></g>'


def goose(x, y, s, flip=1):
    return f'<g transform="translate({x},{y}) scale({s*flip},{s})">' + lens(2, 2, 16, 3, '#2e6f86', opacity=.4) + path(smooth([(-15, -9, True), (-8, -8, False), (4, -9, False), (8, -20, False), (13, -25, False), (17, -20, False), (13, -16, False), (13, -5, False), (4, 2, False), (-9, 1, False)]), '#fffaf0') + path('M16,-22L24,-19L16,-17Z', '#ee8b35') + '<circle cx="13.500" cy="-21" r="1.300" fill="#35203f"/>' + path('M-13,-7Q-2,-8 5,-4Q-2,1 -9,0Z', '#d9d3e0') + '</g>'


TREES = {'leaf': ('#3f7657', '#5f9a55', '#93bd53', '#c6d768'), 'gold': ('#a8663f', '#d08c3f', '#efb851', '#fbdc86'), 'night': ('#35557f', '#4a7196', '#6b97b0', '#a3c3cc')}
FIRS = {'fir': ('#4a8060', '#83ad62'), 'white': ('#6f93b4', '#f6f8fc'), 'dusk': ('#3f668a', '#7ba0b4')}


def woods(places):
    """places: the middle of each wood, its spread, how many trees, and which."""
    r, o, every = random.Random(5), '', []
    for x, y, w, h, n, kind in places:
        every += [(y + h * r.uniform(-1, 1), x + w * r.uniform(-1, 1), kind, r.uniform(.85, 1.2)) for _ in range(n)]
    for i, (y, x, kind, k) in enumerate(sorted(every)):
        s = (.3 + (y - 280) / 900) * k
        if kind in TREES:
            o += shade(x, y, 30 * s, 8 * s) + at(round(x), round(y), round(s * .42, 3), crown(0, 0, 1, i % 9, TREES[kind]))
        else:
            a, b = FIRS[kind]
            h = 84 * s
            o += shade(x, y, 15 * s, 4 * s) + fir(x, y, h, a) + path(f'M{x-h*.2:.1f},{y:.1f}L{x-h*.05:.1f},{y-h*.34:.1f}L{x-h*.14:.1f},{y-h*.34:.1f}L{x:.1f},{y-h:.1f}L{x-h*.01:.1f},{y:.1f}Z', b, opacity=.85)
    return o


def flowers(places):
    r, plants = random.Random(12), []
    for x, y, c in places:
        plants += [(y + r.uniform(-12, 12), x + r.gauss(0, 34), c if k % 3 else None) for k in range(9)]
    o = ''
    for y, x, c in sorted(plants, key=lambda p: p[0]):
        s = .3 + (y - 500) / 900
        o += flower(x, y, s, c) if c else tuft(x, y, s, ('#4f8149', '#5f934a', '#8fb750', '#b6d062'))
    return o


def bushes(places, tones):
    """Dark leaves along the lower edge. places: x, y, half the width."""
    a, b, c = tones
    return ''.join(path(puff(x, y, w, w * .56, 12, i), a) + path(puff(x - w * .12, y - 10, w * .8, w * .42, 11, i + 4), b) + path(puff(x - w * .24, y - 22, w * .5, w * .24, 9, i + 7), c) for i, (x, y, w) in enumerate(places, 1))


def names(places):
    """places: by name, the last of what is known of each is where its name stands."""
    return ''.join(text(x, y, 25, name, '#fff3d2') for name, (*_, (x, y)) in places.items())
