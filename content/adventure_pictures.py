"""What tells of an adventure: its name's ribbon, marks of its rows, its formation and the light behind its rewards."""
from dialog_pictures import CROSS, SPARK, glow, mark
from interface import INK, icon, nest
from interface_pictures import path, still


def ribbon(w=160, h=64):
    """Cloth with folded ends. The client stretches its middle half."""
    o = ''
    for side in ('', f'translate({w},0) scale(-1,1)'):
        o += f'<g transform="{side}"><path d="M38,10H4L15,36L4,62H38Z" fill="#8a2f3c" stroke="{INK}" stroke-width="4" stroke-linejoin="round"/>{path("M22,50L38,62V50Z", INK)}</g>'
    o += nest(22, 0, w - 44, 52, 6, (0, INK), (2, '#cf4a3c'))
    return o + ''.join(f'<rect x="24" y="{y}" width="{w-48}" height="{high}" fill="{colour}" opacity="{a}"/>' for y, high, colour, a in ((2, 20, '#f07a5a', .55), (6, 2, '#ffd9a0', .8), (44, 2, '#ffd9a0', .5)))


def seat(colour, shine, sign=''):
    return f'<circle cx="10" cy="10" r="10" fill="{INK}"/><circle cx="10" cy="10" r="8" fill="{colour}"/>' + (f'<circle cx="8" cy="7.500" r="2.500" fill="{shine}"/>' if shine else '') + sign


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    yield shop('AdventureTitleRibbon', 160, 64, ribbon())
    yield shop('AdventureRestrictionIcon', 32, 32, mark(SPARK, '#ffd98a'))
    yield shop('AdventureRewardIconGlow', 96, 96, glow(96, 96), pivot=(48, 48))
    yield shop('ConsoleIconCircleBorder', 96, 96, f'<circle cx="48" cy="48" r="44" fill="#241a38" stroke="{INK}" stroke-width="8"/><circle cx="48" cy="48" r="44" fill="none" stroke="url(#brass)" stroke-width="4"/>', pivot=(48, 48))
    yield shop('Icon_PaperMap', 48, 48, icon('map', 0, 0, 48))
    # seats of a formation: free, blocked, unknown, taken by a certain hero
    blocked = f'<g transform="scale(.625)">{mark(CROSS, "#f07a5a")}</g>'
    unknown = path('M6.500,7.500Q6.500,4 10,4Q13.500,4 13.500,7Q13.500,9 11,10.500V12H9V9.500Q11.500,8.500 11.500,7Q11.500,6 10,6Q8.500,6 8.500,7.500ZM9,13.500H11V15.500H9Z', '#fff3d2')
    yield shop('UI_FormationDotNew', 20, 20, seat('#eeb552', '#fff0b8'), seat('#453a5c', '', blocked), seat('#7d56a6', '', unknown), seat('#5fb4e6', '#e4f6ff'))
    # the adventures' and monsters' pages of the collections
    yield shop('Collections_VariantStar', 64, 64, icon('star', 0, 0, 64))
    yield shop('Collections_Hidden', 64, 64, icon('lock', 0, 0, 64))
    yield shop('Collections_Nothing', 64, 64, '<path d="M18,32H46" stroke="#8a78ad" stroke-width="8" stroke-linecap="round"/>')
    yield still('Collections_UnknownMonster', 128, 128, icon('beast', 0, 0, 128), sheet='IconPack')
    yield still('Collections_journal', 128, 128, icon('diary', 0, 0, 128), sheet='IconPack')
