"""Clockwork of the automation grid. The client puts pieces together from tiles, pipes and caps; what has a direction leads upwards. Pipes with flow are light: the client colours them."""
import math

from interface import INK, RARITY, box, icon, nest
from interface_pictures import drawn, path, still

DRY = '#9c7256', '#c9a07a', '#5d4c70', '#7d6a92'
FLOW = '#d9903f', '#ffe0a0', '#ffc23d', '#fff3b0'
STRAIGHT, CURVE, QUARTER = 'M32,0V64', 'M32,0Q32,32 64,32', 'M32,0V32'


def tile(colour):
    return nest(0, 0, 64, 64, 7, (0, INK), (1.3, colour), (3.3, INK)) + box(4.3, 4.3, 55.4, 55.4, 4, '#2c2145') + box(4.3, 4.3, 55.4, 55.4, 4, colour, 'opacity=".3"')


def pipe(d, tones):
    edge, light, body, shine = tones
    o = ''.join(f'<path d="{d}" fill="none" stroke="{c}" stroke-width="{w}"/>' for c, w in ((INK, 24), (edge, 20), (light, 17), (INK, 12), (body, 9)))
    return o + f'<path d="{d}" fill="none" stroke="{shine}" stroke-width="2" opacity=".6"/>'


def quarter(tones):
    """Pointed, so that those of other directions join it."""
    return f'<clipPath id="arm"><path d="M0,0H64L32,32Z"/></clipPath><g clip-path="url(#arm)">{pipe(QUARTER, tones)}</g>'


def joint(tones):
    """Lies below the quarters, and closes the side that has none."""
    edge, light, body, _ = tones
    return ''.join(f'<circle cx="16" cy="16" r="{r}" fill="{c}"/>' for c, r in ((INK, 14.5), (edge, 12.5), (light, 11), (INK, 8.5), (body, 7)))


def plug(fill):
    return box(0, 0, 28, 10, 2.5, INK) + box(1.5, 1.5, 25, 7, 1.5, fill)


def spring():
    d = 'M' + 'L'.join(f'{32 + 64 * (.05 + i * .0027) * math.cos(i * .2):.1f},{32 + 64 * (.05 + i * .0027) * math.sin(i * .2):.1f}' for i in range(100)) + 'L57,40'
    return ''.join(f'<path d="{d}" fill="none" stroke="{c}" stroke-width="{w}" stroke-linecap="round" stroke-linejoin="round"/>' for c, w in ((INK, 4), ('#ffd765', 2.2)))


def arrow(light):
    return path('M8,1L15,12H1Z', INK, 2) + path('M8,2.500L13,11H3Z', '#a6e05e') + path('M8,2.500L13,11H3Z', '#f2ffd0', 0, f'opacity="{light:.2f}"')


def wheel(x, y, r, teeth, tone, turn=0.0):
    """Large and dim, behind everything."""
    ground = '#2a1d40'
    points = [(x + r * k * math.cos(t), y + r * k * math.sin(t)) for i in range(teeth) for a, k in ((-.32, .84), (-.2, 1), (.2, 1), (.32, .84)) for t in [(i + a + .5) / teeth * 2 * math.pi + turn]]
    o = path('M' + 'L'.join(f'{a:.1f},{b:.1f}' for a, b in points) + 'Z', tone) + f'<circle cx="{x}" cy="{y}" r="{r * .66:.1f}" fill="{ground}"/>'
    for i in range(5):
        a = i * 2 * math.pi / 5 + turn
        o += f'<path d="M{x},{y}L{x + r * .72 * math.cos(a):.1f},{y + r * .72 * math.sin(a):.1f}" stroke="{tone}" stroke-width="{r * .11:.1f}"/>'
    return o + f'<circle cx="{x}" cy="{y}" r="{r * .2:.1f}" fill="{tone}"/><circle cx="{x}" cy="{y}" r="{r * .07:.1f}" fill="{ground}"/>'


def board():
    """The squares lie on it; the client stretches its middle."""
    o = nest(0, 0, 60, 60, 11, (0, INK), (1.500, 'url(#brass)'), (4, INK), (5, '#5a4037'), (7, '#40303c'))
    return o + ''.join(f'<circle cx="{x}" cy="{y}" r="3.200" fill="{INK}"/><circle cx="{x}" cy="{y}" r="2.200" fill="#f2c063"/>' for x in (9, 51) for y in (9, 51))


def works():
    """At half its size."""
    o = '<radialGradient id="works"><stop offset="0" stop-color="#4a3350"/><stop offset="1" stop-color="#2a1d40"/></radialGradient>' + box(0, 0, 720, 450, 0, 'url(#works)')
    return o + ''.join(wheel(*w) for w in ((48, 360, 105, 22, '#3b2a52'), (45, 90, 85, 18, '#372750', .1), (675, 60, 95, 20, '#3b2a52', .05), (690, 320, 120, 24, '#372750'), (360, 225, 150, 28, '#3a2a50')))


def pictures():
    def shop(name, w, h, *frames, pivot=(0, 0)):
        return still(name, w, h, *frames, sheet='shopUI', pivot=pivot)
    mid = (32, 32)
    yield shop('TikkorAuto_Tile_Empty', 64, 64, nest(0, 0, 64, 64, 7, (0, INK), (1.3, '#4a3a66'), (2.500, '#1d142e')), pivot=mid)
    yield shop('TikkorAuto_Tile_Locked', 64, 64, nest(0, 0, 64, 64, 7, (0, INK), (1.3, '#3d3055'), (2.500, '#1d142e')) + icon('lock', 21, 11, 22), pivot=mid)
    yield shop('TikkorAuto_Tile_Blocked', 64, 64, nest(0, 0, 64, 64, 7, (0, INK), (1.3, '#6f6380'), (4.500, INK), (5.500, '#2f2644')), pivot=mid)
    yield shop('TikkorAuto_Tile_BlockedSpecial', 64, 64, nest(0, 0, 64, 64, 7, (0, INK), (1.3, 'url(#brass)'), (4.500, INK), (5.500, 'url(#ui-wood)')), pivot=mid)
    yield shop('TikkorAuto_Tile_Target', 64, 64, '<rect x="1.500" y="1.500" width="61" height="61" rx="7" fill="#cdf56a" fill-opacity=".16" stroke="#cdf56a" stroke-width="3"/>')
    for name in ('common', 'uncommon', 'rare', 'epic', 'legendary'):
        yield shop(f'TikkorAuto_Tile_{name.title()}', 64, 64, tile(RARITY[name]), pivot=mid)
    for end, tones in (('NoFlow', DRY), ('', FLOW)):
        yield shop(f'TikkorAuto_Pipe_Straight{end}', 64, 64, pipe(STRAIGHT, tones), pivot=mid)
        yield shop(f'TikkorAuto_Pipe_Curve{end}', 64, 64, pipe(CURVE, tones), pivot=mid)
        yield shop(f'TikkorAuto_Pipe_Quarter{end}', 64, 32, quarter(tones), pivot=mid)
        yield shop(f'TikkorAuto_Pipe_Joint{end}', 32, 32, joint(tones), pivot=(16, 16))
        yield shop(f'TikkorAuto_Pipe_Cap{end}', 28, 10, plug('#7d6a92' if end else '#ffc23d'), pivot=(14, 5))
    yield shop('TikkorAuto_Pipe_Generator', 64, 64, spring(), pivot=mid)
    yield shop('TikkorAuto_Pipe_GeneratorBlob', 12, 12, '<circle cx="6" cy="6" r="5" fill="#ffd765"/><circle cx="5" cy="5" r="2" fill="#fff3b0"/>', pivot=(6, 6))
    yield shop('TikkorAuto_Pipe_Automation', 28, 28, f'<circle cx="14" cy="14" r="14" fill="{INK}"/><circle cx="14" cy="14" r="11.500" fill="#ffd34a"/>' + icon('cog', 4, 4, 20), pivot=(14, 14))
    yield shop('TikkorAuto_Cap', 28, 7, box(0, 0, 28, 7, 2, INK) + box(1.4, 1.4, 25.2, 4.2, 1, '#f2c063'), pivot=(14, 3.500))
    yield drawn('TikkorAuto_FlowArrows', 16, 14, [[arrow(.4 - .4 * math.cos(i * math.pi / 10)) for i in range(20)]], (8, 7), 'shopUI')
    yield shop('TikkorAuto_BuffCircle', 36, 36, f'<circle cx="18" cy="18" r="15.500" fill="{INK}"/><circle cx="18" cy="18" r="14" fill="#a6e05e"/><circle cx="18" cy="18" r="12.400" fill="#2f2347"/>', pivot=(18, 18))
    for name, sign in (('Formation', 'people'), ('Reset', 'u-bell'), ('Buff', 'potion'), ('Gold', 'coin'), ('Dps', 'sword')):
        yield shop(f'TikkorAuto_Icon_{name}', 44, 44, icon(sign, 0, 0, 44), pivot=(19, 22))
    yield shop('TikkorAuto_BreakDownButton', 18, 18, nest(0, 0, 18, 18, 4, (0, INK), (1, '#8a78a8'), (2.500, '#4b3a66')) + icon('hammer', 2, 2, 14))
    for name, d in (('Previous', 'M20,7V25L8,16Z'), ('Next', 'M12,7V25L24,16Z')):
        yield shop(f'TikkorIcon_{name}', 32, 32, path(d, INK, 4) + path(d, '#fff0d0'))
    yield shop('TikkorAuto_Point', 14, 26, path('M14,0V26L0,13Z', '#fff'))
    yield shop('TikkorAuto_Board', 60, 60, board())
    yield shop('TikkorAuto_Background', 720, 450, works())
    for name, sign in (('Tooltip', 'info'), ('Lock', 'lock'), ('Flow', 'ahead')):
        yield shop(f'TikkorIcon_{name}', 32, 32, icon(sign, 0, 0, 32))
