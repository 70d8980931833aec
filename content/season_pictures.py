"""The seasons' dialog: what stands behind its pages, its frames, badges and the signs of its quests."""
import random
from pathlib import Path

from interface import CONTROL, CREAM, INK, PANEL, SMALL, box, icon, nest, text
from interface_pictures import DEFS, felt, path, plate, still
from kit import GLOW, NS, Figure, inks
from pictures import Frame, Picture

HERE = Path(__file__).resolve().parent
WIDE = 1224
BADGES = ('#d04a4e', 'lock'), ('#4da84a', 'done'), ('#4a86d8', 'again'), ('#8a4fb4', 'lock'), ('#e0b33a', 'info')
# sky from the top down, what floats in it, hills from far to near, tree and its light side
SKIES = {
    'nights': (('#2b2654', '#6a4f86'), '#fff3d2', ('#41376c', '#8a83b8'), ('#2f4a5e', '#9db4d8')),
    'windows': (('#7fb6d8', '#f3dcb8'), '#fffaf0', ('#8fb98a', '#b9d48c'), ('#6f9e6a', '#e6ef9e')),
}


def soft(x, y, rx, ry, colour, power):
    """A glow without an edge."""
    stops = ''.join(f'<stop offset="{at}" stop-color="{colour}" stop-opacity="{o}"/>' for at, o in ((0, 1), (.35, .55), (.7, .14), (1, 0)))
    return f'<radialGradient id="soft">{stops}</radialGradient><ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#soft)" opacity="{power}"/>'


def tree(x, y, h, season, tone, light):
    if season == 'windows':     # in leaf
        r = h * .3
        return f'<path d="M{x},{y}V{y-h*.5}" stroke="#7a5a4a" stroke-width="5"/><ellipse cx="{x}" cy="{y-h*.62:.1f}" rx="{r:.1f}" ry="{r*1.15:.1f}" fill="{tone}"/><ellipse cx="{x-r*.3:.1f}" cy="{y-h*.72:.1f}" rx="{r*.55:.1f}" ry="{r*.5:.1f}" fill="{light}" opacity=".5"/>'
    o = ''
    for i in range(4):
        t, b, wide = y - h + i * h * .2, y - h + h * (.36 + i * .2), h * (.1 + i * .062)
        o += f'<path d="M{x:.1f},{t:.1f}L{x+wide:.1f},{b:.1f}Q{x:.1f},{b+h*.05:.1f} {x-wide:.1f},{b:.1f}Z" fill="{tone}"/><path d="M{x:.1f},{t:.1f}L{x-wide:.1f},{b:.1f}L{x-wide*.3:.1f},{b-h*.03:.1f}Z" fill="{light}" opacity=".5"/>'
    return o


def cat(x, y, px=.3):
    """Latch doesn't mind the hour."""
    figure = Figure(str(HERE / 'art/figures/latch.svg'))
    return figure.defs() + inks('i', px), f'<ellipse cx="{x+4}" cy="{y+40}" rx="52" ry="9" fill="#2b2654" opacity=".35"/><g transform="translate({x},{y}) scale({px})">{figure.svg(None)}</g>'


def land(season, high, low, light, pet=None):
    """Quiet, with nothing that must be seen behind the dialog's boxes. low: how much further down the ground begins; light: the place of moon or sun."""
    (above, below), mote, (far, near), firs = SKIES[season]
    r, defs = random.Random(5), f'<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="{above}"/><stop offset=".6" stop-color="{below}"/></linearGradient>'
    o = box(0, 0, WIDE, high, 0, 'url(#sky)')
    a, b = light
    for i in range(60 + low // 3):
        x, y, s = r.uniform(0, WIDE), r.uniform(0, 230 + low), r.uniform(.8, 2.2)
        if abs(x - a - 12) > 62 or abs(y - b) > 66:
            o += f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{s:.1f}" fill="{mote}" opacity="{r.uniform(.25, .8):.2f}"/>'
    o += soft(a, b, 190, 170, '#ffd98a', .42)
    o += f'<path d="M{a-16},{b-48}A50,50 0 1 0 {a+44},{b+22}A42,42 0 1 1 {a-16},{b-48}Z" fill="#ffe9b0"/>' if season == 'nights' else f'<circle cx="{a}" cy="{b}" r="44" fill="#fff3c4"/>'
    o += f'<path d="M0,{low+236}C120,{low+196} 210,{low+214} 330,{low+232}S700,{low+190} 900,{low+226}S1130,{low+206} {WIDE},{low+222}V{high}H0Z" fill="{far}"/>'
    trees = ((16, 74), (52, 96), (92, 70), (176, 84), (214, 112), (246, 86), (980, 80), (1012, 108), (1050, 74), (1150, 92), (1190, 118), (1216, 84))
    for x, h in trees + (((330, 76), (372, 104), (560, 82), (640, 112), (700, 78), (790, 96)) if low else ()):
        o += tree(x, low + 262 + x % 7 * 2, h, season, *firs)
    o += f'<path d="M0,{low+278}C150,{low+246} 260,{low+262} 400,{low+280}S900,{low+270} 1000,{low+262}S1170,{low+252} {WIDE},{low+268}V{high}H0Z" fill="{near}"/>'
    if pet:
        more, drawn = cat(*pet)
        defs, o = defs + more, o + drawn
    clip = f'<clipPath id="page"><rect width="{WIDE}" height="{high}" rx="5"/></clipPath>'
    return [[Frame(f'<svg xmlns="{NS}" width="{WIDE}" height="{high}"><defs>{GLOW}{DEFS}{defs}{clip}</defs><g clip-path="url(#page)">{o}</g></svg>', WIDE, high, whole=True)]]


BANNER, SHARP = (460, 128), 2       # the client draws it larger than that


def banner(season, written):
    """Hangs over what the season pass brings: a strip of the season's land, with a sheet of paper for title and note."""
    w, h = BANNER
    (above, below), mote, (far, near), firs = SKIES[season]
    r = random.Random(8)
    o = box(0, 0, w, h, 14, INK) + box(2, 2, w - 4, h - 4, 12, 'url(#brass)') + box(5, 5, w - 10, h - 10, 9, INK) + '<g clip-path="url(#strip)">' + box(0, 0, w, h, 0, 'url(#sky)')
    o += ''.join(f'<circle cx="{r.uniform(0, w):.0f}" cy="{r.uniform(6, 70):.0f}" r="{r.uniform(.7, 1.600):.1f}" fill="{mote}" opacity=".7"/>' for _ in range(46))
    o += f'<path d="M0,92Q70,74 150,88T320,84T{w},78V{h}H0Z" fill="{far}"/>'
    for x, high in ((18, 44), (44, 60), (70, 40), (396, 42), (420, 62), (446, 46), (118, 30), (352, 32)):
        o += tree(x, 112, high, season, *firs)
    o += f'<path d="M0,108Q110,94 230,106T{w},102V{h}H0Z" fill="{near}"/></g>'
    sheet = f'M52,12Q{w/2},5 {w-52},12L{w-46},52L{w-52},92Q{w/2},99 52,92L46,52Z'
    o += path(sheet, INK, 5) + path(sheet, '#fdeecb') + f'<path d="M62,19Q{w/2},13 {w-62},19M62,85Q{w/2},91 {w-62},85" fill="none" stroke="#c99a58" stroke-width="1.600" stroke-dasharray="6 4" stroke-linecap="round"/>'
    o += icon({'nights': 'moon', 'windows': 'window'}[season], w / 2 - 17, 90, 34)
    if written:
        o += text(w / 2, 49, 30, 'Season Pass') + text(w / 2, 73, 13.5, 'Finish the season\'s quests, and all this is yours.', INK, line=0, family='Averia Sans GWF')
    defs = f'<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="{above}"/><stop offset=".8" stop-color="{below}"/></linearGradient><clipPath id="strip"><rect x="7" y="7" width="{w-14}" height="{h-14}" rx="7"/></clipPath>'
    svg = f'<svg xmlns="{NS}" width="{w*SHARP}" height="{h*SHARP}" viewBox="0 0 {w} {h}"><defs>{GLOW}{DEFS}{defs}</defs>{o}</svg>'
    return [[Frame(svg, w * SHARP, h * SHARP, w * SHARP / 2, h * SHARP / 2, True)]]


def card_back():
    """A reward that nobody knows yet: felt with a sewn edge, ready for stretching."""
    return felt('felt', 'plum', 6, 60, True) + box(0, 0, 60, 60, 8, INK) + box(2, 2, 56, 56, 6, 'url(#felt)') + '<rect x="10" y="10" width="40" height="40" rx="5" fill="none" stroke="#ffe0a0" stroke-opacity=".4" stroke-width="2"/>'


def question():
    d = 'M43,49C43,32 54,24 66,24C80,24 89,33 89,46C89,64 66,63 66,83'
    return (f'<circle cx="64" cy="64" r="62" fill="#fff3d2" opacity=".07"/><circle cx="64" cy="64" r="55" fill="none" stroke="#ffe0a0" stroke-width="2.500" stroke-dasharray="8 6" stroke-linecap="round" opacity=".4"/>'
            f'<g opacity=".42"><path d="{d}" fill="none" stroke="#ffe0a0" stroke-width="12" stroke-linecap="round"/><circle cx="66" cy="102" r="7.500" fill="#ffe0a0"/></g>')


def badge(tone, sign, wide=28, high=24):
    turn = 'M16,4A12,12 0 1 0 28,16H23A7,7 0 1 1 16,9V14L26,6.500L16,-1Z'
    mark = f'<g transform="translate({wide/2-8},{high/2-7}) scale(.5)">{path(turn, INK, 5)}{path(turn, CREAM)}</g>' if sign == 'again' else icon(sign, wide / 2 - 9, high / 2 - 9, 18)
    return nest(0, 0, wide, high, SMALL, (0, INK), (2, tone)) + box(4, 4, wide - 8, 5, 2, '#fff', 'opacity=".3"') + mark


def level(on):
    return nest(0, 0, 104, 24, 12, (0, INK), (2, 'url(#brass)' if on else '#5b4c77'), (4, '#3a2a52' if on else '#2b2142'))


def ribbon():
    """Hangs over the edge of a box, for a number."""
    d = 'M2,2H34V37L18,29L2,37Z'
    return path(d, INK, 3) + path(d, '#ffc23d') + path('M2,2H34V9H2Z', '#ffe07a', 0, 'opacity=".7"')


def shelf():
    return box(0, 0, 40, 40, 0, '#2a1f44') + box(0, 0, 40, 2, 0, INK) + box(0, 2, 40, 4, 0, '#c98a42') + box(0, 2, 40, 1.5, 0, '#eeb552') + box(0, 6, 40, 2, 0, INK)


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    sources = 'art/interface.py', 'art/kit.py', 'interface_pictures.py', 'art/figures/latch.svg'
    for season in SKIES:
        yield Picture(f'{season}_summary', f'Seasons/{season}_summary', sources, lambda season=season: land(season, 591, 215, (757, 313)))
        yield Picture(f'{season}_rewards', f'Seasons/{season}_rewards', sources, lambda season=season: land(season, 320, 0, (123, 99), (187, 235)))
        yield Picture(f'{season}_banner', f'Seasons/{season}_banner', sources, lambda season=season: banner(season, True), SHARP)
        yield Picture(f'{season}_banner_blank', f'Seasons/{season}_banner_blank', sources, lambda season=season: banner(season, False), SHARP)
    yield shop('Seasons_CardBack', 60, 60, card_back())
    yield shop('Seasons_Question', 128, 128, question())
    yield shop('Seasons_Page', 40, 40, nest(0, 0, 40, 40, CONTROL, (0, INK), (2, 'url(#brass)'), (5, INK)) + box(7, 7, 26, 26, 3, '#2a1f40'))
    yield shop('Seasons_Shelf', 40, 40, shelf())
    yield shop('Seasons_Note', 40, 40, box(0, 0, 40, 40, 14, '#1d142e', 'opacity=".66"') + '<rect x="1" y="1" width="38" height="38" rx="13" fill="none" stroke="#8a6a9c" stroke-opacity=".55" stroke-width="2"/>')
    yield shop('Seasons_Wood', 40, 40, plate('wood', r=PANEL))
    yield shop('Seasons_Badge', 28, 24, *(badge(*b) for b in BADGES))
    yield shop('Seasons_Level', 104, 24, level(False), level(True))
    yield shop('Seasons_Ribbon', 36, 40, ribbon())
    for name, drawing in (('season_pass', 'ticket'), ('season_blog', 'news'), ('season_xp', 'up'), ('quests_daily', 'hourglass'), ('quests_milestones', 'signpost')):
        yield still(name, 128, 128, icon(drawing, 0, 0, 128), sheet='IconPack')
