"""Time gates: the open one, the pieces that make one, and their keeper."""
import math
from pathlib import Path

from interface import CREAM, INK, box
from interface_pictures import DRAWN_WITH, drawn, path, plate, still
from kit import GLOW, NS, Figure, inks
from pictures import Frame, Picture

HERE = Path(__file__).resolve().parent
STONE, SHADE, MISSING = '#9d9ab8', '#6f6a90', '#2b2142'
GATE = 310, 236
KEEPER = 'art/figures/orvannis.svg'


def keeper(high=200):
    """He stands on the panel below him."""
    figure = Figure(str(HERE / KEEPER))
    left, top, right, bottom = figure.covers()
    px = high / (bottom - top)
    w, h = math.ceil((right - left) * px), math.ceil((bottom - top) * px)
    return [[Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="{left} {top} {w/px} {h/px}"><defs>{GLOW}{inks("i", px)}{figure.defs()}</defs>{figure.svg(None)}</svg>', w, h, -left * px, h)]]


def stone(points, held):
    """One of the six stones; a missing one leaves its outline."""
    d = 'M' + 'L'.join(f'{x:.1f},{y:.1f}' for x, y in points) + 'Z'
    if not held:
        return path(d, MISSING) + f'<path d="{d}" fill="none" stroke="#6d5590" stroke-width="2" stroke-dasharray="5 4"/>'
    x, y = (sum(p[k] for p in points) / len(points) for k in (0, 1))
    return path(d, INK, 4) + path(d, STONE) + f'<circle cx="{x:.1f}" cy="{y:.1f}" r="5" fill="#c9a6ff"/><circle cx="{x-1:.1f}" cy="{y-1.5:.1f}" r="2" fill="#fff"/>'


def pieces(held, w=180, h=150):
    """Two posts and four stones of the arch, put up from the ground on both sides."""
    x, y, inner, outer, foot = w / 2, 78, 42, 74, h - 4

    def around(a, b):
        return [(x + r * math.cos(math.radians(t)), y - r * math.sin(math.radians(t))) for r, turns in ((outer, (a, (a + b) / 2, b)), (inner, (b, (a + b) / 2, a))) for t in turns]
    posts = [[(x + k * inner, y + 3), (x + k * outer, y + 3), (x + k * outer, foot), (x + k * inner, foot)] for k in (-1, 1)]
    stones = [*posts, around(137, 179), around(1, 43), around(92, 133), around(47, 88)]
    o = ''
    if held == len(stones):
        o += f'<radialGradient id="door"><stop offset="0" stop-color="#ffe9b0"/><stop offset=".6" stop-color="#ee9a6a"/><stop offset="1" stop-color="#7d56a6"/></radialGradient><path d="M{x-inner},{foot}V{y}A{inner},{inner} 0 0 1 {x+inner},{y}V{foot}Z" fill="url(#door)"/>'
    return o + ''.join(stone(points, i < held) for i, points in enumerate(stones))


def evening():
    """The gate stands in the garden at night; behind it last year's evening is still on."""
    w, h = GATE
    x, y, inner, outer, ground = w / 2, 128, 74, 98, 206
    door = f'M{x-inner},{ground}V{y}A{inner},{inner} 0 0 1 {x+inner},{y}V{ground}Z'
    o = ('<linearGradient id="night" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#211a44"/><stop offset="1" stop-color="#54407a"/></linearGradient>'
         '<linearGradient id="dusk" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#7d6ab4"/><stop offset=".45" stop-color="#f0a07a"/><stop offset=".75" stop-color="#ffd98a"/></linearGradient>'
         f'<clipPath id="in"><rect x="3" y="3" width="{w-6}" height="{h-6}" rx="8"/></clipPath><clipPath id="door"><path d="{door}"/></clipPath>'
         f'<radialGradient id="light"><stop offset="0" stop-color="#ffc98a" stop-opacity=".6"/><stop offset="1" stop-color="#ffc98a" stop-opacity="0"/></radialGradient>')
    o += box(0, 0, w, h, 10, INK) + f'<g clip-path="url(#in)">' + box(0, 0, w, h, 0, 'url(#night)')
    o += ''.join(f'<circle cx="{a}" cy="{b}" r="{r}" fill="#fff3d2" opacity=".8"/>' for a, b, r in ((22, 96, 1.4), (40, 128, 1), (54, 84, 1.8), (262, 90, 1.5), (284, 122, 1.1), (292, 78, 1.7)))
    o += f'<path d="M0,196Q60,176 130,192T{w},184V{h}H0Z" fill="#2f2a58"/><ellipse cx="{x}" cy="{y+20}" rx="150" ry="120" fill="url(#light)"/><path d="M0,{ground}Q{x},{ground-10} {w},{ground}V{h}H0Z" fill="#3b3468"/>'
    o += f'<path d="M{x-inner},{ground}H{x+inner}L{x+inner+40},{h}H{x-inner-40}Z" fill="#ffd98a" opacity=".28"/>'
    o += f'<g clip-path="url(#door)">' + box(0, 0, w, h, 0, 'url(#dusk)') + f'<circle cx="{x+26}" cy="150" r="17" fill="#fff3c4"/><path d="M0,176Q110,150 {x},170T{w},158V{h}H0Z" fill="#b0698a"/><path d="M0,196Q120,176 {x+10},190T{w},184V{h}H0Z" fill="#7d4f7e"/></g>'
    turns = [180 * i / 9 for i in range(10)]
    for a, b in zip(turns, turns[1:]):
        a, b = a + .8, b - .8
        points = [(x + r * math.cos(math.radians(t)), y - r * math.sin(math.radians(t))) for r, t in ((outer, a), (outer, b), (inner, b), (inner, a))]
        d = 'M' + 'L'.join(f'{p:.1f},{q:.1f}' for p, q in points) + 'Z'
        o += path(d, INK, 4) + path(d, STONE if b > 90 else SHADE)
    for k in (-1, 1):
        for i in range(3):
            left = x - outer if k < 0 else x + inner
            o += box(left - 2, y + 1 + i * 26, outer - inner + 4, 27, 3, INK) + box(left, y + 3 + i * 26, outer - inner, 23, 2, STONE if k < 0 else SHADE)
    return o + '</g>' + f'<rect x="2.500" y="2.500" width="{w-5}" height="{h-5}" rx="8.500" fill="none" stroke="url(#brass)" stroke-width="3"/>'


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    yield Picture('Icon_TimeGate_Orvannis', 'shopUI', (KEEPER, *DRAWN_WITH), keeper)
    yield shop('TimeGate_Gate', *GATE, evening())
    yield drawn('TimeGate_GatePieces', 180, 150, [[pieces(n)] for n in range(7)], pivot=(90, 75), sheet='shopUI')
    yield shop('TimeGate_Door', 40, 40, plate(('#2f2856', '#9a6488')))
    yield shop('TimeGate_SortArrow', 16, 14, path('M8,2L14,12H2Z', INK, 3) + path('M8,2L14,12H2Z', CREAM), pivot=(8, 7))
