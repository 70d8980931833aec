"""What the loading screen shows: the cast by the road, the name of the game on its board, and who made it."""
from pathlib import Path

import meadow
from interface import CREAM, INK, icon
from interface_pictures import path, still, title
from kit import GLOW, NS, PALETTE, Figure, inks, smooth
from pictures import Frame, Picture

HERE = Path(__file__).resolve().parent
SIZE = 1920, 1080
CROWD = ('orlo', 118, 672), ('tamsin', 1592, 668), ('nils', 1786, 688), ('marta', 296, 716), ('flick', 1428, 752), ('hedda', 474, 784), ('bodo', 1640, 806), ('bramble', 166, 812), ('ilse', 1822, 838)


def welcome():
    """Everybody waits by the road in the last hour of sun, and leaves the middle to the sign."""
    land = ''.join(f'<g>{part()}</g>' for part in (meadow.far, meadow.middle, meadow.near))
    px = .5
    crowd, defs = '', GLOW + inks('i', px) + '<linearGradient id="dusk" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#2a1c40" stop-opacity=".2"/><stop offset=".2" stop-color="#2a1c40" stop-opacity="0"/><stop offset=".78" stop-color="#2a1c40" stop-opacity="0"/><stop offset="1" stop-color="#1d1430" stop-opacity=".8"/></linearGradient>'
    for name, x, y in CROWD:
        figure = Figure(str(HERE / 'art/figures' / f'{name}.svg'))
        defs += figure.defs()
        turn = -1 if x > 960 else 1
        crowd += f'<ellipse cx="{x+16}" cy="{y+3}" rx="84" ry="20" fill="#3b3a5c" opacity=".34"/><g transform="translate({x},{y}) scale({px*turn},{px})">{figure.svg(None)}</g>'
    return [[Frame(f'<svg xmlns="{NS}" width="{SIZE[0]}" height="{SIZE[1]}"><defs>{defs}</defs>{land}{crowd}<rect width="100%" height="100%" fill="url(#dusk)"/></svg>', *SIZE)]]


def maker(name, mark):
    return icon(mark, 2, 4, 56) + f'<text x="70" y="43" font-size="34" font-family="Averia Serif GWF" font-weight="bold" fill="{INK}" stroke="{INK}" stroke-width="9" stroke-linejoin="round">{name}</text><text x="70" y="42" font-size="34" font-family="Averia Serif GWF" font-weight="bold" fill="{CREAM}">{name}</text>'


def signboard():
    """The name of the game on a mended board, hung from two chains."""
    board = smooth([(70, 78, True), (300, 70, False), (620, 74, False), (834, 66, True), (850, 150, False), (838, 236, True), (600, 244, False), (300, 238, False), (62, 246, True), (50, 160, False)])
    o = ''
    for x in (200, 700):
        for c, w in ((INK, 13), ('#e0a34a', 6)):
            o += ''.join(f'<rect x="{x-8}" y="{y}" width="16" height="26" rx="8" fill="none" stroke="{c}" stroke-width="{w}"/>' for y in range(-426, 40, 22))
    o += path(board, INK, 14) + '<linearGradient id="wood" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#c98d5c"/><stop offset="1" stop-color="#8a5a44"/></linearGradient>' + path(board, 'url(#wood)')
    o += f'<clipPath id="board"><path d="{board}"/></clipPath><g clip-path="url(#board)"><path d="{board}" transform="translate(-10,-12)" fill="none" stroke="{INK}" stroke-opacity=".28" stroke-width="14"/><path d="M40,124Q300,116 480,126T860,118M40,184Q260,192 460,182T860,188" fill="none" stroke="#6b4238" stroke-width="5" opacity=".75"/>'
    o += '<path d="M120,98Q300,92 420,98M560,214Q680,210 780,216M100,216Q160,212 230,218M640,96Q720,92 800,98" fill="none" stroke="#e9b27c" stroke-width="4" opacity=".6" stroke-linecap="round"/></g>'
    for x, y in ((92, 96), (812, 88), (90, 224), (816, 218)):
        o += f'<circle cx="{x}" cy="{y}" r="9" fill="{INK}"/><circle cx="{x}" cy="{y}" r="6" fill="#eeb552"/><circle cx="{x-2}" cy="{y-2}" r="2" fill="#fff0b8"/>'
    patch = path('M-30,-24L30,-28L33,26L-28,30Z', INK, 8) + path('M-30,-24L30,-28L33,26L-28,30Z', PALETTE['teal']) + f'<path d="M-22,-16L22,-20L25,18L-20,22Z" fill="none" stroke="{PALETTE["cream"]}" stroke-width="4" stroke-dasharray="9 7"/>'
    o += f'<g transform="translate(786,196) rotate(8)">{patch}</g>'
    return o + title(440, 200, 150, 'Ostvars', edge=17)


def pictures():
    yield Picture('SplashBackground', 'splash', ('art/meadow.py', 'art/scenery.py', 'art/kit.py', *(f'art/figures/{name}.svg' for name, _, _ in CROWD)), welcome)
    yield still('LoadScreen_Ostvars', 900, 710, f'<g transform="translate(0,410)">{signboard()}</g>', pivot=(450, 560), sheet='splash', whole=False)
    yield still('BrindlewickLogo', 300, 64, maker('Brindlewick', 'wick'), sheet='splash', whole=False)
    yield still('HexcairnLogo', 240, 64, maker('Hexcairn', 'anvil'), sheet='splash', whole=False)
