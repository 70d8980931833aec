#!/usr/bin/python3
"""Chests from somebody's attic, and the old oak's stump on which they are opened.    chests.py OUT.png shows them

Units as for figures; the middle of a chest's foot is 0,0."""
import math
import random
import sys
import xml.etree.ElementTree as ET
import zlib

import meadow
from interface import CHEST_SIGNS, CHESTS, DEFS, box, icon
from kit import GLOW, NS, around, expand, light, reach, render, smooth
from scenery import path

PX = .45        # pixels a unit

# wood, its shade, bands, the sun painted on the front; without one its sign takes the lock's place
KINDS = {'silver': (*CHESTS['silver'], '#eef3fb'), 'gold': ('#c9783f', '#a9592f', '$gold', '#ffe58a'), 'present': ('#cf4a3c', '#a13a3c', '$cream', '#ffe58a'), 'code': ('#8a5a8f', '#6b4274', '$steel', '#ffd34a'),
         **{kind: (*CHESTS[kind], None) for kind in CHEST_SIGNS}}


class Sheet:
    """One drawing with the filters and clip paths that its parts need."""

    def __init__(self):
        self.defs = {}

    def ink(self, kind, px):
        """Light and line of the figures; below the game's scale the line keeps its width."""
        turn, rim, soft = {'': ((11, 15), (6, 8), 20), 'small': ((6, 8), (4, 5), 8), 'big': ((18, 24), (8, 11), 36)}[kind]
        name = f'n{round(px * 1000)}{kind}'
        self.defs[name] = light(name, px, 8.5 * max(1, .3 / px), turn, rim, soft)
        return name

    def parts(self, parts, px=PX):
        """Each is (kind of ink, drawing)."""
        o = ''
        for kind, body in parts:
            clips, g = [], ET.fromstring(f'<g xmlns="{NS}">{body}</g>')
            expand(g, clips)
            tag = f'm{zlib.crc32(body.encode()):08x}'
            for i, c in enumerate(clips):
                self.defs[f'{tag}c{i}'] = f'<clipPath id="{tag}c{i}">{c}</clipPath>'
            if kind != 'none':        # unseen, it tells the filter how far light and line reach
                ET.SubElement(g, f'{{{NS}}}path', {'d': 'M' + 'L'.join(f'{a:.0f},{b:.0f}' for a, b in around(reach(g), 50)) + 'Z', 'fill': 'none'})
            body = ET.tostring(g, encoding='unicode').replace(f' xmlns="{NS}"', '').replace('url(#c', f'url(#{tag}c')
            o += body if kind == 'none' else f'<g filter="url(#{self.ink(kind, px)})">{body}</g>'
        return o

    def thing(self, name, x, y, size, *colour):
        """An icon as a picture: as large as wanted, with a line of two pixels. x, y: its middle."""
        ref = f't{round(size)}'
        line = max(1.4, 210 / size)
        self.defs[ref] = light(ref, size / 72, line, (3.2, 4.2), (1.6, 2.1), 7, 'filterUnits="userSpaceOnUse" x="-20" y="-20" width="104" height="104" color-interpolation-filters="sRGB"')
        drawn = icon(name, x - size / 2, y - size / 2, size, *colour)
        for ink in ('icon-huge', 'icon-large', 'icon'):
            drawn = drawn.replace(f'url(#{ink})', f'url(#{ref})')
        return drawn

    def soft(self, x, y, rx, ry, colour, power=1):
        """A glow without an edge."""
        ref = f's{colour[1:]}'
        self.defs[ref] = f'<radialGradient id="{ref}"><stop offset="0" stop-color="{colour}"/><stop offset=".35" stop-color="{colour}" stop-opacity=".55"/><stop offset=".7" stop-color="{colour}" stop-opacity=".14"/><stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient>'
        return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#{ref})" opacity="{power}"/>'

    def svg(self, w, h, body, x=0, y=0):
        return f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="{x} {y} {w} {h}"><defs>{GLOW}{DEFS}{"".join(self.defs.values())}</defs>{body}</svg>'


# ---- chests ---------------------------------------------------------------------------------------

def bands(metal, top, foot, rim):
    o = ''.join(f'<path class="on" blob="{x-24},{top}! {x+24},{top}! {x*.95+22},{foot}! {x*.95-22},{foot}!" fill="{metal}"/>' for x in (-168, 168))
    return o + ''.join(f'<circle cx="{x*k}" cy="{y}" r="7" fill="$ink" opacity=".55"/>' for x in (-168, 168) for y, k in ((rim + 34, .99), (-36, .96)))


def trunk(kind):
    """What open and closed ones have in common: rope handles behind, then planks, bands, a painted sun, one board replaced, feet."""
    wood, shade, metal, paint = KINDS[kind]
    front = f'<path blob="-258,-206! 258,-206! 242,-2! -242,-2!" fill="{wood}"/><path class="on" d="M-300,-134H300M-300,-68H300" stroke="$ink" stroke-opacity=".34" stroke-width="6"/>' + bands(metal, -240, 20, -206)
    if paint:
        front += '<path class="on" blob="62,-134! 132,-134! 130,-68! 60,-68!" fill="#d9ab6b"/><path d="M74,-122L76,-80M118,-122L117,-80" stroke="$bark" stroke-width="7" stroke-linecap="round" stroke-dasharray="1 40"/>'
        front += f'<path burst="-82,-66 38,38 .34 10 3" fill="{paint}" opacity=".85"/><circle cx="-82" cy="-66" r="16" fill="{shade}"/>'
    ropes = [('small', f'<path line="{s*250},-150 {s*292},-128 {s*288},-84 {s*246},-88" stroke="#d9ab6b" stroke-width="17"/>') for s in (-1, 1)]
    feet = [('small', f'<path blob="{s*250-26},-30! {s*250+22},-30! {s*250+20},8! {s*250-24},8!" fill="{metal}"/>') for s in (-1, 1)]
    return ropes, [('big', front), ('', f'<path blob="-266,-216! 266,-216! 264,-184! -264,-184!" fill="{metal}"/>'), *feet]


def closed(sheet, kind, leak=0):
    """leak: how much light comes out under the lid, up to 1."""
    wood, _, metal, paint = KINDS[kind]
    ropes, body = trunk(kind)
    lid = (f'<path blob="-264,-206! -270,-286 -232,-350 -120,-374 120,-374 232,-350 270,-286 264,-206!" fill="{wood}"/><path class="on" d="M-300,-266H300M-300,-322H300" stroke="$ink" stroke-opacity=".3" stroke-width="6"/>'
           + ''.join(f'<path class="on" blob="{x-24},-200! {x+24},-200! {x*.9+22},-400! {x*.9-22},-400!" fill="{metal}"/>' for x in (-168, 168)))
    lock = f'<path blob="-40,-250! 40,-250! 44,-176 0,-146 -44,-176" fill="{metal}"/><circle cx="0" cy="-208" r="13" fill="$ink"/><path d="M0,-206V-178" stroke="$ink" stroke-width="11" stroke-linecap="round"/>'
    if kind == 'present':       # a bow in place of the lock
        lock = ''.join(f'<path blob="0,-366! {s*36},-440 {s*112},-456 {s*126},-398 {s*70},-362" fill="{paint}"/>' for s in (-1, 1)) + f'<circle cx="0" cy="-374" r="25" fill="{metal}"/>'
    if kind == 'code':          # chained up, with three wheels for the code
        wheels = ''.join(f'<path blob="{x-42},-142! {x+42},-142! {x+42},-34! {x-42},-34!" fill="$cream"/><path d="M{x-17},-104Q{x-17},-122 {x},-122Q{x+18},-122 {x+18},-104Q{x+18},-92 {x},-84V-76" fill="none" stroke="$ink" stroke-width="13" stroke-linecap="round"/><circle cx="{x}" cy="-53" r="8" fill="$ink"/>' for x in (-96, 0, 96))
        lock = f'<path blob="-160,-160! 160,-160! 160,-16! -160,-16!" fill="{metal}"/>' + wheels
        lock += ''.join(f'<ellipse cx="{x}" cy="-196" rx="27" ry="15" fill="none" stroke="$gold" stroke-width="13"/>' for x in (-232, -184, -136, -88, 88, 136, 184, 232))
    up = 52 * leak
    shine = f'<path d="M-262,-200H262L240,{-206-up:.0f}H-240Z" fill="#fff6c8"/><ellipse cx="0" cy="-220" rx="{380*leak**.5:.0f}" ry="{190*leak:.0f}" fill="url(#glow-gold)"/>' if leak else ''
    lock = sheet.parts([('small', lock)]) if paint else sheet.thing(CHEST_SIGNS[kind], 0, -184, 230)
    return sheet.parts(ropes) + f'<g transform="translate(0,{-up:.0f})">{sheet.parts([("big", lid)])}</g>' + shine + sheet.parts(body) + f'<g transform="translate(0,{-up:.0f})">{lock}</g>'


def opened(sheet, kind, gleam=1):
    """gleam: how far its light reaches."""
    _, shade, metal, paint = KINDS[kind]
    ropes, body = trunk(kind)
    back = (f'<path blob="-262,-208! -282,-330 -246,-408 -120,-436 120,-436 246,-408 282,-330 262,-208!" fill="{shade}"/><path class="on" blob="-234,-200! -250,-322 -218,-378 -110,-402 110,-402 218,-378 250,-322 234,-200!" fill="#a8405a"/>'
            '<path class="on" d="M-250,-390L-60,-190M-130,-410L70,-190M0,-420L210,-190M250,-390L60,-190M130,-410L-70,-190M0,-420L-210,-190" stroke="#7c2c4c" stroke-width="7"/>'
            + ''.join(f'<circle cx="{a}" cy="{b}" r="8" fill="$gold"/>' for a, b in ((-64, -300), (64, -300), (0, -352), (-130, -352), (130, -352), (-190, -300), (190, -300))))
    light = f'<ellipse cx="0" cy="-232" rx="{330*gleam:.0f}" ry="{190*gleam:.0f}" fill="url(#glow-gold)"/><ellipse cx="0" cy="-226" rx="236" ry="{48*gleam:.0f}" fill="#fff6c8"/>'
    hoard = ('<path blob="-236,-196! -214,-238 -150,-262 -84,-248 -30,-278 44,-270 96,-246 158,-264 216,-236 236,-196!" fill="$gold"/>'
             + ''.join(f'<ellipse cx="{a}" cy="{b}" rx="34" ry="19" fill="{c}" stroke="$ink" stroke-width="5" transform="rotate({t} {a} {b})"/>' for a, b, t, c in ((-170, -232, -14, '#ffd97a'), (-104, -242, 10, '$gold'), (-36, -252, -8, '#ffd97a'), (34, -250, 12, '$gold'), (106, -236, -10, '#ffd97a'), (174, -230, 12, '$gold'), (-138, -214, 0, '#ffe9a8'), (2, -222, 4, '#ffe9a8'), (140, -212, -4, '#ffe9a8'))))
    hasp = f'<path blob="-34,-212! 34,-212! 36,-158 0,-134 -36,-158" fill="{metal}"/><circle cx="0" cy="-176" r="12" fill="$ink"/>'
    hasp = sheet.parts([('small', hasp)]) if paint else sheet.thing(CHEST_SIGNS[kind], 0, -120, 230)
    return sheet.parts([*ropes, ('big', back), ('none', light), ('', hoard), *body]) + hasp


WIDE, HIGH, FOOT = 400, 330, 300        # a drawing, and where the ground is in it


def frame(kind, draw, amount=0, wide=1, tall=1, turn=0, hop=0, falls=False):
    """A chest on its ground, squashed or tilted."""
    sheet = Sheet()
    shade = '' if falls else '<ellipse cx="14" cy="4" rx="300" ry="34" fill="#2a1930" opacity=".45"/>'
    body = draw(sheet, kind, amount)
    return sheet.svg(WIDE, HIGH, f'<g transform="translate({WIDE/2},{FOOT}) scale({PX})">{shade}<g transform="translate(0,{-hop}) rotate({turn} {-250 if turn < 0 else 250} 0) scale({wide},{tall})">{body}</g></g>')


# Each drawing with its number of frames: it falls, rattles, holds its breath, and bursts open on frame 24. From 32 on it gleams.
def opening(kind):
    """(drawing, frames, pixels above the ground)."""
    still = frame(kind, closed)
    fall = [(frame(kind, closed, falls=True), 1, up) for up in (620, 430, 220, 60)] + [(frame(kind, closed, 0, 1.1, .84), 1, 0), (frame(kind, closed, 0, .95, 1.06), 1, 0), (still, 3, 0)]
    rattle = [(frame(kind, closed, leak, 1, 1, turn, 10), 2, 0) for turn, leak in ((-3, 0), (3, 0), (-4, .3), (4, .45))]
    breath = [(frame(kind, closed, .5, 1.05, .92), 2, 0), (frame(kind, closed, .6, 1.1, .84), 3, 0), (frame(kind, closed, 1, .95, 1.1), 2, 0)]
    burst_open = [(frame(kind, opened, 1.5, .95, 1.1), 2, 0), (frame(kind, opened, 1.35, 1.05, .94), 3, 0), (frame(kind, opened, 1.2), 3, 0)]
    return fall + rattle + breath + burst_open + [(frame(kind, opened, g), 6, 0) for g in (1.1, 1, 1.06, 1.16)]


# ---- the stump --------------------------------------------------------------------------------------

def stump(x, y, rx, ry):
    """A table for everybody: its rings are worn smooth."""
    r = random.Random(3)
    bark = [(x - rx, y, True), (x - rx - 6, y + 90, False), (x - rx - 54, 1110, True), (x + rx + 54, 1110, True), (x + rx + 6, y + 90, False), (x + rx, y, True)]
    o = path(smooth(bark), '#3a2440')
    for i in range(2, 23):
        t = math.pi * (i + .5 + r.uniform(-.25, .25)) / 25
        a, b, long = x + rx * math.cos(t), y + ry * math.sin(t), r.uniform(90, 230)
        o += f'<path d="M{a:.0f},{b+16:.0f}q{(a-x)*.012:.1f},{long*.5:.0f} {(a-x)*.05:.1f},{long:.0f}" fill="none" stroke="{"#533252" if i % 3 else "#2a1930"}" stroke-width="{r.uniform(5,13):.0f}" stroke-linecap="round"/>'
    o += '<radialGradient id="stump" cx=".5" cy=".42" r=".62"><stop offset="0" stop-color="#e9b071"/><stop offset=".34" stop-color="#bb7a5a"/><stop offset=".75" stop-color="#7f4c55"/><stop offset="1" stop-color="#5c3550"/></radialGradient>'
    o += f'<ellipse cx="{x}" cy="{y+7}" rx="{rx+4}" ry="{ry+7}" fill="#2a1930"/><ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="#8a5660"/><ellipse cx="{x}" cy="{y+2}" rx="{rx-13}" ry="{ry-7}" fill="url(#stump)"/>'
    for i in range(1, 9):
        k = i / 9
        ring = [(x + (rx - 13) * k * math.cos(a) * r.uniform(.985, 1.015) + 14, y + 2 + (ry - 7) * k * math.sin(a) * r.uniform(.975, 1.025), False) for a in (j * math.pi / 7 for j in range(14))]
        o += f'<path d="{smooth(ring)}" fill="none" stroke="#5a3048" stroke-width="{3.4 if i % 3 else 5}" opacity=".3"/>'
    return o


def blue_hour():
    """The meadow an hour after sunset: no sun, lamps lit. It goes on at both sides."""
    dusk = ('<filter id="dusk" filterUnits="userSpaceOnUse" x="-700" y="-140" width="3300" height="1260" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="1.4"/>'
            '<feColorMatrix values=".38 .04 -.06 0 .035  .06 .32 .04 0 .01  .02 .16 .40 0 .12  0 0 0 1 0"/></filter>')
    land = meadow.far().replace('r="440" fill="url(#sun)"', 'r="1" fill="none"') + meadow.middle() + meadow.near()
    return f'{dusk}<g filter="url(#dusk)"><rect x="-700" y="-140" width="3300" height="1260" fill="#4f93ad"/><clipPath id="one"><rect width="1919" height="1080"/></clipPath><g id="land" clip-path="url(#one)">{land}</g><use href="#land" x="-1918"/><use href="#land" x="1918"/></g>'


# The client lays the point 975, 765 of the picture where cards come from, and 420 pixels below it the lower edge of the screen.
TABLE = 2010, 985, -30, 200     # size and corner of what can be seen of it


def table():
    """Where chests are opened, as it stands on a screen of 1920 x 1080 whose cards come from 1050, 580."""
    sheet, x, y = Sheet(), 1050, 850
    o = blue_hour() + box(-700, -140, 3300, 1260, 0, '#1d1238', 'opacity=".2"') + sheet.soft(x, 760, 900, 420, '#a04f7a', .42)
    r = random.Random(9)
    clouds = (560, 66, 190), (640, 132, 110), (930, 96, 150), (1290, 74, 260), (1345, 152, 130)
    stars = [(r.uniform(-300, 2200), r.uniform(-60, 150), r.choice((1.2, 1.6, 2.3)), r.uniform(.35, .8)) for _ in range(110)]
    o += ''.join(f'<circle cx="{a:.0f}" cy="{b:.0f}" r="{s}" fill="#fff3d2" opacity="{t:.2f}"/>' for a, b, s, t in stars if all(abs(a - u) > w or abs(b - v) > 62 for u, v, w in clouds))
    o += sheet.soft(1095, 57, 190, 140, '#ffd98a', .8) + box(1084, 43, 23, 27, 3, '#fff3c4') + path('M1071,47L1097,3L1120,47Z', '#5d5488') + path('M1071,47L1097,3L1091,47Z', '#8a76a6')       # Lantern Hill keeps its light on
    o += stump(1326, 655, 215, 42)      # the locked chest stands here
    # in high windows an opened chest stands at its far edge
    o += stump(x, y, 690, 165) + sheet.soft(x, 840, 520, 140, '#ffd98a', .75)
    r, count = random.Random(6), 26
    while count:        # fireflies in the dark grass
        a, b, s = r.uniform(-280, 2200), r.uniform(430, 1060), r.uniform(2, 3.6)
        if abs(a - x) > 760 or b < 700 and abs(a - x) > 460:
            o, count = o + sheet.soft(a, b, s * 7, s * 7, '#ffd98a', .8) + f'<circle cx="{a:.0f}" cy="{b:.0f}" r="{s:.1f}" fill="#fff6cf"/>', count - 1
    for name, dx, dy, size, glow in (('wick', -500, -36, 92, .9), ('a-bread', 500, -22, 100, 0), ('a-spool', 590, -52, 58, 0)):        # the heroes' supper
        o += f'<ellipse cx="{x+dx+8}" cy="{y+dy+size*.42}" rx="{size*.46}" ry="{size*.12}" fill="#2a1930" opacity=".45"/>' + (sheet.soft(x + dx, y + dy - 26, 130, 120, '#ffd98a', glow) if glow else '') + sheet.thing(name, x + dx, y + dy, size)
    w, h, left, top = TABLE
    return sheet.svg(w, h, f'<g transform="translate(975,765) scale({420/500}) translate(-1050,-580)">{o}</g>', left, top)


def main(png):
    cells = [frame(kind, draw, 1 if draw is opened else 0) for draw in (closed, opened) for kind in KINDS] + [svg for svg, *_ in opening('gold')]
    inner = ''.join(c.replace('<svg ', f'<svg x="{i%6*WIDE}" y="{i//6*HIGH}" ', 1) for i, c in enumerate(cells))
    render(f'<svg xmlns="{NS}" width="{6*WIDE}" height="{-(-len(cells)//6)*HIGH}"><rect width="100%" height="100%" fill="#7f4c55"/>{inner}</svg>', png)
    render(table(), png.replace('.png', '_table.png'))


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    main(sys.argv[1])
