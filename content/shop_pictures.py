"""Small signs that tell what a pack of the shop holds, and the chains and wheels of its locked chest."""
import chests
from dialog_pictures import CARD, card_back
from interface import CREAM, INK, button, icon
from interface_pictures import STATES, path, still
from pictures import Frame, Picture

KINDS = {'GoldenEpic': 'ladle', 'Shiny': 'star', 'Loot': 'g-coat', 'Valdruns': 'people', 'Skins': 'g-hat', 'Familiars': 'paw', 'FamSkins': 'mouse', 'Chests': 'chest', 'Buffs': 'potion', 'Feats': 'cards',
         'TikkorComponents': 'cog', 'Gems': 'gem', 'TimeGate': 'gate'}


def chain(length=700):
    """Links across, one seen from its side and one from above."""
    o = ''
    for i, x in enumerate(range(0, length, 44)):
        for colour, more in ((INK, 10), ('#b9b3c6', 4)):
            o += f'<rect x="{x}" y="14" width="60" height="36" rx="18" fill="none" stroke="{colour}" stroke-width="{more}"/>' if i % 2 else f'<path d="M{x+6},32h48" stroke="{colour}" stroke-width="{more+8}" stroke-linecap="round"/>'
    return o


def turner(up):
    """A button above or below a wheel, for the next or the last letter."""
    d = 'M30,11L42,27H18Z' if up else 'M30,27L42,11H18Z'
    return [button(0, 0, 60, 44, 'yellow', s, r=8) + f'<g transform="translate(0,{3 * s.startswith("toggled")})">' + path(d, INK, 5) + path(d, CREAM) + '</g>' for s in STATES]


SHELF, SHARP = 192, 2       # a ware's picture, and how much finer it is drawn, since it is looked at closely
CLICKS = {'click_spoon': 'wooden-spoon', 'click_mitten': 'mitten', 'click_hat': 'g-hat', 'click_honey': 'u-honey', 'click_boot': 'g-boots', 'click_coins': 'coins', 'click_lamp': 'a-lamp'}
STOCK = {'smith_voucher': 'hammer', 'polish': 'polish', 'resin': 'resin'}
SOURCES = 'art/chests.py', 'art/interface.py', 'art/kit.py', 'dialog_pictures.py'


def ware(name, draw):
    """draw(sheet) draws round 0,0, the middle of the picture."""
    def sequences():
        sheet, side = chests.Sheet(), SHELF * SHARP
        body = draw(sheet)
        return [[Frame(sheet.svg(side, side, f'<g transform="translate({side/2},{side/2}) scale({SHARP})">{body}</g>'), side, side, side / 2, side / 2, True)]]
    return Picture(name, f'Shop/{name}', SOURCES, sequences, SHARP)


def fine(name, folder, drawing, size):
    """An icon that is also shown three times as large."""
    return Picture(name, f'{folder}/{name}', SOURCES, lambda: [[Frame(chests.Sheet().svg(3 * size, 3 * size, icon(drawing, 0, 0, 3 * size)), 3 * size, 3 * size, 0, 0, True)]], 3)


def hit(name, drawing):
    """What the player hits enemies with, round the place that is hit."""
    side = 96 * SHARP
    return Picture(name, f'Clicks/{name}', SOURCES, lambda: [[Frame(chests.Sheet().svg(side, side, icon(drawing, 0, 0, side)), side, side, side / 2, side / 2, True)]], SHARP)


def shade(y, rx):
    return f'<ellipse cx="4" cy="{y}" rx="{rx}" ry="{rx*.12}" fill="#3b3a5c" opacity=".34"/>'


def chest(kind):
    """Two cards look out from behind it."""
    def draw(sheet):
        cards = ''.join(f'<g transform="translate({side*38},-34) rotate({side*13}) scale(.36) translate({-CARD[0]/2},{-CARD[1]/2})">{card_back("red" if kind == "gold" else "blue")}</g>' for side in (-1, 1))
        return cards + shade(76, 86) + f'<g transform="translate(0,76) scale(.31)">{chests.closed(sheet, kind)}</g>'
    return draw


def basket(sheet):
    """Wicker with a checked cloth over its edge, and what one drinks on a meadow."""
    weave = ''.join(f'<path class="on" d="M{x},-150V10" stroke="$brown" stroke-opacity=".6" stroke-width="7"/>' for x in range(-198, 220, 44)) + '<path class="on" d="M-240,-104H240M-240,-56H240" stroke="$brown" stroke-opacity=".7" stroke-width="9"/>'
    cloth = '<path blob="-226,-164! 226,-164! 214,-112! 150,-92! 96,-116! 34,-84! -30,-114! -96,-86! -150,-112! -216,-104!" fill="$white"/>' + f'<path class="on" d="{"".join(f"M{x},-190V0" for x in range(-180, 190, 70))}M-240,-138H240" stroke="$red" stroke-width="15" stroke-opacity=".8"/>'
    potions = ''.join(f'<g transform="translate({x},{y}) rotate({turn})">{sheet.thing("potion", 0, 0, size, colour)}</g>' for x, y, size, turn, colour in ((-38, -18, 74, -14, "#f0525a"), (38, -17, 74, 13, "#5cc8ff"), (0, -28, 86, 0, "#8ed04f")))
    body = f'<path blob="-216,-156! 216,-156! 184,-2! -184,-2!" fill="#d9ab6b"/>{weave}'
    return shade(76, 76) + potions + f'<g transform="translate(0,76) scale(.37)">{sheet.parts([("big", body), ("", cloth)])}</g>'


def season_ticket(sheet):
    return f'<g transform="rotate(-6)">{sheet.thing("ticket", 0, 0, 170)}</g>' + sheet.thing('a-lamp', 42, 36, 74)


def pictures():
    for kind in ('silver', 'gold', 'resin', 'works', 'soup', 'boots'):
        yield ware(f'{kind}_chest', chest(kind))
    for name, drawing in CLICKS.items():
        yield hit(name, drawing)
    for name, drawing in STOCK.items():
        yield fine(name, 'Shop', drawing, 92)       # as large as on its card
    yield ware('picnic', basket)
    yield ware('season_ticket', season_ticket)
    yield still('UI_CodeRedemption_Chain', 720, 64, chain(), sheet='shopUI', pivot=(360, 32))
    yield still('UI_CodeRedemption_TopBtn', 60, 44, *turner(True), sheet='shopUI')
    yield still('UI_CodeRedemption_BottomBtn', 60, 44, *turner(False), sheet='shopUI')
    for kind, sign in KINDS.items():
        yield still(f'ShopIcon_Tags_{kind}', 32, 32, icon(sign, 3, 3, 26), sheet='shopUI')
    yield still('ShopTypeDisc', 32, 32, f'<circle cx="16" cy="16" r="16" fill="{INK}" opacity=".6"/>', sheet='shopUI')
