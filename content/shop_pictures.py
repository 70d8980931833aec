"""Small signs that tell what a pack of the shop holds, and the chains and wheels of its locked chest."""
from interface import CREAM, INK, button, icon
from interface_pictures import STATES, path, still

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


def pictures():
    yield still('UI_CodeRedemption_Chain', 720, 64, chain(), sheet='shopUI', pivot=(360, 32))
    yield still('UI_CodeRedemption_TopBtn', 60, 44, *turner(True), sheet='shopUI')
    yield still('UI_CodeRedemption_BottomBtn', 60, 44, *turner(False), sheet='shopUI')
    for kind, sign in KINDS.items():
        yield still(f'ShopIcon_Tags_{kind}', 32, 32, icon(sign, 3, 3, 26), sheet='shopUI')
    yield still('ShopTypeDisc', 32, 32, f'<circle cx="16" cy="16" r="16" fill="{INK}" opacity=".6"/>', sheet='shopUI')
