"""Cards of parties and their automation cores: wheels, signs and shields, and the small pieces of saved layouts."""
import math

from dialog_pictures import CROSS
from interface import INK, PANEL, box, icon, nest
from interface_pictures import path, still


def gear(tone, teeth=11, r=27):
    """Its middle is that of the picture: it turns."""
    points = [(r * k * math.cos(t), r * k * math.sin(t)) for i in range(teeth) for a, k in ((-.32, .84), (-.2, 1), (.2, 1), (.32, .84)) for t in [(i + a + .5) / teeth * 2 * math.pi]]
    d = 'M' + 'L'.join(f'{x + 30:.1f},{y + 30:.1f}' for x, y in points) + 'Z'
    return path(d, INK, 5) + path(d, tone) + f'<circle cx="30" cy="30" r="9" fill="{INK}"/><circle cx="30" cy="30" r="6.500" fill="#221738"/>'


def shield():
    """For the number of an area."""
    outer, inner = 'M4,4H46V36L25,48L4,36Z', 'M9,9H41V33L25,42L9,33Z'
    return path(outer, INK, 4) + path(outer, 'url(#brass)') + path(inner, '#3a2a52')


def well(tone, ground):
    return nest(0, 0, 40, 40, 7, (0, INK), (2, tone), (4, ground))


def card(rim, left, right):
    """Its tone changes from left to right in the middle, which the client stretches."""
    paint = f'<linearGradient id="card" gradientUnits="userSpaceOnUse" x1="16" y1="0" x2="24" y2="0"><stop offset="0" stop-color="{left}"/><stop offset="1" stop-color="{right}"/></linearGradient>'
    return paint + nest(0, 0, 40, 40, PANEL, (0, INK), (2, rim), (5, INK), (7, 'url(#card)'))


def on_its_own(part):
    """Fills from below as the area is cleared; without a part the party stays where it is."""
    o = ''.join(f'<circle cx="25" cy="25" r="{r}" fill="{f}"/>' for r, f in ((25, INK), (23, 'url(#brass)'), (19.5, INK), (18, '#2b1d38')))
    if part is None:
        return o + icon('ahead', 11, 11, 28) + path(CROSS, '#f07a5a', 0, 'transform="translate(9,9)" stroke="#2b1d38" stroke-width="1.5"')
    return o + f'<clipPath id="clear"><rect x="7" y="{43 - 36 * part:.1f}" width="36" height="{36 * part + 1:.1f}"/></clipPath><g clip-path="url(#clear)"><circle cx="25" cy="25" r="17" fill="#4da84a"/></g>' + icon('ahead', 11, 11, 28)


def small_piece(ports):
    """White, for the client to colour. Bits from 1: left, up, right, down."""
    ends = (0, 16), (16, 0), (32, 16), (16, 32)
    d = ''.join(f'M16,16L{x},{y}' for i, (x, y) in enumerate(ends) if ports >> i & 1)
    return f'<path d="{d}" fill="none" stroke="#fff" stroke-width="10" stroke-linejoin="round"/><circle cx="16" cy="16" r="5" fill="#fff"/>' if d else ''


def small_pieces():
    """By ports, then what lies on a pipe: signs of five kinds of effects, a ring, a square, a filled cell."""
    dots = [f'<circle cx="16" cy="16" r="10" fill="{INK}"/><circle cx="16" cy="16" r="8" fill="{c}"/>' for c in ('#b072e0', '#ffc845', '#f0525a', '#7fc257', '#4f9fe0')]
    return [*map(small_piece, range(16)), *dots, '<circle cx="16" cy="16" r="8" fill="#fff"/>', box(7, 7, 18, 18, 3, '#fff'), box(1, 1, 30, 30, 3, '#fff')]


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    yield shop('TikkorAuto_Gear', 60, 60, gear('#b9a9d6'), gear('url(#brass)'), pivot=(30, 30))
    yield shop('MultiPlay_AreaShield', 50, 50, shield())
    yield shop('MultiPlay_Card', 40, 40, card('#cdf56a', '#4b3864', '#4f6650'), card('url(#brass)', '#4b3864', '#4b3864'), card('#7d718f', '#33284a', '#33284a'))
    yield shop('MultiPlay_AutoProgress', 50, 50, *(on_its_own(i / 18) for i in range(19)), on_its_own(None))
    yield shop('MultiPlay_TargetArea', 40, 40, well('#4da84a', '#2f6a44'), well('#6f6380', '#3a2f4c'))
    yield shop('MultiPlay_Nobody', 64, 64, icon('nobody', 0, 0, 64))
    yield shop('Tikkor_Preview_Piece', 32, 32, *small_pieces())
