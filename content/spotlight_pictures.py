"""What an event tells of its hero: the hero at home, and the page that is written about them. The game puts a button into the middle, and the name below the page."""
import importlib

from cast_pictures import HERE, PORTRAITS, TOOLS
from interface import CREAM, INK
from interface_pictures import path
from kit import GLOW, NS, Figure, inks, limb
from pictures import Frame, Picture

W, H = 774, 392     # as large as the event's dialog shows it
SHARP = 2
SIZE = .54          # the game's pixels for a unit of the figure
PAGE = 196, 136     # its middle
# name: place, and the corner of what is seen of it
HEROES = {'hedda': ('meadow', (330, 330)), 'tamsin': ('bridge', (560, 330)), 'greta': ('field', (420, 330)), 'fenn': ('oak', (420, 330))}


def page(name, figure):
    """Parchment on a post, with a portrait and lines that nobody has to read."""
    x, y, tone = PORTRAITS[name]
    lines = ''.join(f'M{a},{b}H{c}' for a, b, c in ((14, -84, 78), (14, -62, 70), (14, -40, 78), (14, -18, 60), (-78, 14, 78), (-78, 34, 72), (-78, 54, 78), (-78, 74, 30)))
    sheet = 'M-92,-112L-30,-116L30,-111L94,-114L97,-20L93,60L96,108L20,112L-40,107L-95,111L-91,30L-96,-40Z'
    post = limb(f'{PAGE[0]},18,13 {PAGE[0]+2},374,15')
    return (f'<ellipse cx="{PAGE[0]+8}" cy="376" rx="40" ry="8" fill="#3b3a5c" opacity=".34"/>' + path(post, INK, 6) + path(post, '#8a5a3c') + f'<g transform="translate({PAGE[0]},{PAGE[1]}) rotate(-4)">' + path(sheet, '#2a1740', 0, 'opacity=".35" transform="translate(6,8)"') + path(sheet, INK, 7) + path(sheet, CREAM)
            + f'<path d="{lines}" stroke="#8a5a3c" stroke-width="6" stroke-linecap="round" opacity=".75"/>'
            + f'<rect x="-80" y="-96" width="82" height="92" rx="6" fill="{INK}"/><rect x="-77" y="-93" width="76" height="86" rx="4" fill="{tone}"/>'
            + f'<svg x="-77" y="-93" width="76" height="86" viewBox="{x-165} {y-180} 330 373">{figure.svg(None, "s")}</svg>'
            + f'<circle cy="-106" r="6.500" fill="{INK}"/><circle cy="-107" r="4.500" fill="#b9c3d6"/></g>')


def spotlight(name, place, corner):
    figure = Figure(str(HERE / 'art/figures' / f'{name}.svg'))
    back = ''.join(f'<g>{getattr(importlib.import_module(place), layer)()}</g>' for layer in ('far', 'middle', 'near'))
    return [[Frame(f'<svg xmlns="{NS}" width="{W*SHARP}" height="{H*SHARP}" viewBox="0 0 {W} {H}"><defs>{GLOW}{inks("l", SIZE * SHARP)}{inks("s", .23 * SHARP)}{figure.defs()}</defs>'
                   f'<svg width="{W}" height="{H}" viewBox="{corner[0]} {corner[1]} {W*1.25} {H*1.25}">{back}</svg>'
                   f'<ellipse cx="608" cy="376" rx="88" ry="15" fill="#3b3a5c" opacity=".34"/><g transform="translate(600,376) scale({SIZE})">{figure.svg(None, "l")}</g>{page(name, figure)}</svg>',
                   W * SHARP, H * SHARP, whole=True)]]


def pictures():
    for name, (place, corner) in HEROES.items():
        sources = f'art/figures/{name}.svg', f'art/{place}.py', 'art/scenery.py', 'art/interface.py', 'cast_pictures.py', 'interface_pictures.py', 'spotlight_pictures.py', *TOOLS
        yield Picture(f'spotlight_{name}', f'Events/spotlight_{name}', sources, lambda name=name, place=place, corner=corner: spotlight(name, place, corner), SHARP)
