"""Panels, buttons, bars and the other parts of the screen that are stretched or placed by the client.

What is cut in nine is drawn as small as its corners allow: the client never shrinks a corner, so a part must fit the lowest
box it is used for. The middle cell, from .4 to .6 of the picture, is flat or a plain gradient, because it is stretched."""
import math

from interface import CONTROL, CREAM, DEFS, INK, PANEL, RARITY, SMALL, TONES, box, button, icon, inset, nest, panel, pennant
from kit import GLOW, NS, PALETTE, limb, smooth
from pictures import Frame, Picture

DRAWN_WITH = 'art/interface.py', 'art/kit.py', 'interface_pictures.py'
STATES = ('disabled', 'normal', 'hover', 'toggled', 'toggled hover')


def path(d, fill, edge=0, more=''):
    return f'<path d="{d}" fill="{fill}"' + (f' stroke="{fill}" stroke-width="{edge}" stroke-linejoin="round"' if edge else '') + f' {more}/>'


def felt(name, tone, top, height, tall):
    """Paint for the face of a panel. A tall one changes its tone in the stretched middle, so that it does so over the whole height."""
    a, b = tone if isinstance(tone, tuple) else TONES[tone]
    y1, y2 = (height * .4, height * .6) if tall else (top, height - top)
    return f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="0" y1="{y1}" x2="0" y2="{y2}"><stop offset="0" stop-color="{a}"/><stop offset="1" stop-color="{b}"/></linearGradient>'


def plate(tone='plum', w=40, h=40, r=PANEL, rim=3, tall=True, opacity=1):
    """A panel, ready for stretching."""
    return felt('felt', tone, 4 + rim, h, tall) + panel(0, 0, w, h, r=r, rim=rim, paint='url(#felt)', more=f'opacity="{opacity}"')


def clasp():
    """Brass that holds two panels together, or a corner: the same up and down, because the client puts it on both ends of an edge."""
    half = [(0, -3, True), (4, -9, False), (1, -17, False), (6, -19.5, True), (14, -18, False), (18, -12, False), (13, -9.5, False), (10, -12, False), (9.5, -6, False), (13, -3.5, True)]
    d = smooth([(x + 3, y + 20, c) for x, y, c in half] + [(x + 3, 20 - y, c) for x, y, c in half[::-1]])
    return path(d, INK, 5) + path(d, 'url(#brass)') + f'<circle cx="9" cy="20" r="5.200" fill="{INK}"/><circle cx="9" cy="20" r="3.600" fill="#e05a4a"/><circle cx="8" cy="18.800" r="1.200" fill="#ffd0b8"/>'


def hinge():
    """Holds the two panels in the upper corners together. It stands outside of them, because buttons begin right beside the rim."""
    half = [(2, -3, True), (5, -8, False), (1, -13, False), (3, -18.5, True), (10, -19, False), (13.5, -14.5, False), (11, -10.5, False), (8.5, -12, False), (9, -6, False), (12, -3, True)]
    d = smooth([(x + 2, y + 20, c) for x, y, c in half] + [(x + 2, 20 - y, c) for x, y, c in half[::-1]])
    return path(d, INK, 4) + path(d, 'url(#brass)') + f'<circle cx="9" cy="20" r="4.400" fill="{INK}"/><circle cx="9" cy="20" r="3" fill="#e05a4a"/><circle cx="8.200" cy="19" r="1" fill="#ffd0b8"/>'


def sprig(turn=1):
    """A small brass leaf for the corner of a plate; turn -1 for a lower corner."""
    d = smooth([(2, 2, True), (10, 1, False), (16, 5, False), (12.5, 9, False), (9, 6.5, False), (7, 7, False), (6.5, 9, False), (9, 12.5, False), (5, 16, False), (1, 10, False)])
    return f'<g transform="translate(2,{2 if turn > 0 else 19}) scale(1,{turn})">' + path(d, INK, 4) + path(d, 'url(#brass)') + '</g>'


def chain(*links):
    """Links of a chain that hold two panels beside each other, at the given heights."""
    o = ''
    for y in links:
        for colour, w in ((INK, 7), ('#e0a34a', 3.2)):
            o += ''.join(f'<rect x="{k}" y="{y}" width="13" height="9" rx="4.500" fill="none" stroke="{colour}" stroke-width="{w}"/>' for k in (4, 12))
        o += f'<path d="M7,{y+.2}H13M15,{y+.2}H21" stroke="#fff0b8" stroke-width="1.400" stroke-linecap="round"/>'
    return o


def knob(x, y, size, tone, state):
    """A button whose lip is thin: the client centres its text on the whole face."""
    low, down = state == 'disabled', 1 if state.startswith('toggled') else 0
    face = 'grey' if low else tone + '-lit' * ('hover' in state)
    o = nest(x, y, size, size, CONTROL, (0, INK), (2, TONES[face.removesuffix('-lit')][1])) + box(x + 2, y + 2, size - 4, size - 4, CONTROL - 2, INK, f'opacity="{.5 if down else .34}"')
    return o + box(x + 2, y + 2 + down, size - 4, size - 6 - down, CONTROL - 2, f'url(#ui-{face})') + box(x + 4, y + 4 + down, size - 8, 13, CONTROL - 4, 'url(#gloss)', 'opacity=".45"' if down or low else '')


def fill(light, dark, w=10, h=20, r=3):
    """What fills a bar: a lighter upper half."""
    return box(0, 0, w, h, r, dark) + box(1, .5, w - 2, h * .5 - .5, r - 1, light)


def switch(on, lit):
    """A pill with a brass knob, green inside when it is on."""
    x = 33 if on else 11
    o = inset(0, 0, 44, 22, 11, '#4da84a' if on else '#241a38', '#a98fd0' if lit else '#6d5590') + (box(4, 4, 30, 7, 3.5, '#a6e05e', 'opacity=".55"') if on else '')
    o += f'<circle cx="{x}" cy="11" r="11" fill="{INK}"/><circle cx="{x}" cy="11" r="9" fill="#a8662f"/><ellipse cx="{x}" cy="10" rx="9" ry="8" fill="url(#brass)"/>'
    return o + (f'<ellipse cx="{x}" cy="10" rx="9" ry="8" fill="#fff8d8" opacity=".4"/>' if lit else '') + f'<circle cx="{x}" cy="10" r="2.800" fill="{INK}" opacity=".45"/>'


def scroll_arrow(size, state):
    """Without light from above: the client turns it upside down for the other end."""
    face = {'disabled': '#3d3059', 'hover': '#7a68a0', 'toggled': '#453a5c', 'toggled hover': '#54407a'}.get(state, '#5b4a7a')
    d, k = f'M{size/2},{size*.3:.1f}L{size*.74:.1f},{size*.64:.1f}H{size*.26:.1f}Z', '#8f82a6' if state == 'disabled' else CREAM
    return nest(0, 0, size, size, SMALL, (0, INK), (2, face)) + path(d, k, 1)


def health(light, dark):
    """Cut in three: eight pixels at each end stay as they are."""
    return box(0, 0, 40, 10, 5, dark) + box(1.5, .5, 37, 4.5, 2.2, light)


def marker(tone, sunk=False):
    """A stone of the area bar."""
    return button(0, 0, 40, 40, tone, 'toggled' if sunk else 'normal')


def hero_circle():
    """Under a hero: his shade and a thin rim. The client draws health and attack as arcs along the far side."""
    return f'<ellipse cx="60" cy="28" rx="56" ry="24" fill="{INK}" opacity=".32"/><ellipse cx="60" cy="28" rx="55.500" ry="23.500" fill="none" stroke="#f7dc9a" stroke-width="1.500" opacity=".85"/>'


def hover_circle():
    dash = 'stroke-dasharray="13 8"'
    return (f'<ellipse cx="60" cy="28" rx="56" ry="24" fill="#a6e05e" opacity=".3"/><ellipse cx="60" cy="28" rx="54" ry="22.500" fill="none" stroke="{INK}" stroke-width="7" stroke-linecap="round" opacity=".55" {dash}/>'
            f'<ellipse cx="60" cy="28" rx="54" ry="22.500" fill="none" stroke="#d8f59a" stroke-width="3.400" stroke-linecap="round" {dash}/>')


def glow(w, h, colour, depth=26, strength=.85):
    """Light that comes in from the four edges."""
    return (f'<filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="{depth*.36}"/></filter><clipPath id="in"><rect width="{w}" height="{h}" rx="6"/></clipPath>'
            f'<g clip-path="url(#in)"><rect x="{-depth*.3}" y="{-depth*.3}" width="{w+depth*.6}" height="{h+depth*.6}" fill="none" stroke="{colour}" stroke-width="{depth}" opacity="{strength}" filter="url(#soft)"/></g>')


def outline(colour, light):
    """Frames a portrait; the ink in its corners hides those of the picture."""
    return f'<path d="M0,0H40V40H0ZM8,3Q3,3 3,8V32Q3,37 8,37H32Q37,37 37,32V8Q37,3 32,3Z" fill="{INK}" fill-rule="evenodd"/>' + f'<rect x="2.500" y="2.500" width="35" height="35" rx="6" fill="none" stroke="{colour}" stroke-width="3"/><rect x="2" y="2" width="36" height="36" rx="6.500" fill="none" stroke="{light}" stroke-width="1"/>'


def halo(colour):
    """A frame of light for flashes; the client colours it."""
    return (f'<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="2.600"/></filter><rect x="7" y="7" width="26" height="26" rx="6" fill="none" stroke="{colour}" stroke-width="5" filter="url(#soft)"/>'
            f'<rect x="8" y="8" width="24" height="24" rx="6" fill="none" stroke="{colour}" stroke-width="2"/>')


def flare(colour):
    """For a flash round a card: it shines 30 inside its edge, where what it surrounds ends."""
    rect = f'<rect x="29" y="29" width="42" height="42" rx="11" fill="none" stroke="{colour}"'
    return (f'<filter id="soft" x="-100%" y="-100%" width="300%" height="300%"><feGaussianBlur stdDeviation="6"/></filter>{rect} stroke-width="14" filter="url(#soft)"/>'
            f'<filter id="crisp" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="1.200"/></filter>{rect} stroke-width="5" filter="url(#crisp)"/>')


def tile(name):
    """An icon on parchment."""
    return box(0, 0, 64, 64, 6, '#efd9a8') + box(0, 0, 64, 30, 6, '#fff', 'opacity=".22"') + icon(name, 3, 3, 58)


def toggle(state):
    """Stands for "go on by yourself": while it does its arrows are green, and need a dark ground."""
    tone = 'dark' if state.startswith('toggled') else 'blue'
    return button(0, 0, 30, 30, 'grey' if state == 'disabled' else tone, state.replace('toggled hover', 'hover').replace('toggled', 'normal'), r=7)


def slot(state):
    """A parchment box in which something lies that one can use."""
    face = {'disabled': '#b7ad9c', 'hover': '#fff4cf'}.get(state, '#f0dcae')
    low = 2 if state.startswith('toggled') else 0
    return box(0, 0, 30, 30, 8, INK) + box(2.5, 2.5, 25, 25, 6, '#b98a58') + box(2.5, 2.5 + low, 25, 22.5 - low, 6, face) + box(4.5, 4 + low, 21, 8, 4, '#fff', 'opacity=".35"')


def step(size, state, turn=0):
    """A square button with a pointer; turn 0 points left."""
    k, sunk = size * .165, 2 * state.startswith('toggled')
    c, y, fill = size / 2, size / 2 - 1.5 + sunk, '#e2dcea' if state == 'disabled' else CREAM
    d = f'M{-k*1.1:.2f},0L{k*.75:.2f},{-k*1.25:.2f}V{k*1.25:.2f}Z'
    return button(0, 0, size, size, 'blue', state, r=SMALL) + f'<g transform="translate({c},{y}) rotate({turn})">{path(d, INK, 5)}{path(d, fill, 1.8)}</g>'


def page_dot(fill, size=24):
    return f'<circle cx="{size/2}" cy="{size/2}" r="{size/2}" fill="{INK}"/><circle cx="{size/2}" cy="{size/2}" r="{size/2-3}" fill="{fill}"/>'


def ribbon(tone, name):
    return pennant(0, -2, 62, 92, tone) + (icon(name, 7, 14, 48) if name else '')


def pointer(line, fill='#241a38'):
    """Grows out of the upper rim of a tooltip: ink, the rim's colour, the tooltip's ground."""
    return path('M2,17L13,3L24,17Z', INK, 3) + path('M4,17L13,5.500L22,17Z', line) + path('M8,17L13,10.500L18,17Z', fill)


def tab():
    d = 'M40,1.5H12Q1.5,1.5 1.5,12V28Q1.5,38.5 12,38.5H40Z'
    return felt('felt', 'plum', 4, 40, True) + path(d, INK, 3) + path('M40,4H12Q4,4 4,12V28Q4,36 12,36H40Z', 'url(#brass)') + path('M40,7H13Q7,7 7,13V27Q7,33 13,33H40Z', INK) + path('M40,8.5H13.5Q8.500,8.5 8.5,13.5V26.5Q8.5,31.5 13.5,31.5H40Z', 'url(#felt)')


def drop(width, height, dark):
    """The long bar that fills while monsters gather strength."""
    if dark:
        return box(0, 0, width, height, height / 2, INK) + box(2.5, 2.5, width - 5, height - 5, height / 2 - 2.5, '#3a2140') + f'<path d="M{height},{height-3.2}H{width-height}" stroke="#fff" stroke-opacity=".16" stroke-width="1.500"/>'
    return box(3, 3, width - 6, height - 6, height / 2 - 3, '#c23a4a') + box(4.5, 3.8, width - 9, height * .36, height * .18, '#ff9a6a')


def title(x, y, size, words, fill='#ffe9b0', low='#f2a63c', edge=None):
    """Lettering of signs: gold that deepens downwards, on ink."""
    edge = edge or size / 7
    look = f'x="{x}" y="{y}" font-size="{size}" text-anchor="middle" font-family="Averia Serif GWF" font-weight="bold"'
    return (f'<linearGradient id="gilt" x1="0" y1="0" x2="0" y2="1"><stop offset=".25" stop-color="{fill}"/><stop offset=".85" stop-color="{low}"/></linearGradient>'
            f'<text {look} transform="translate(0,{size*.07:.1f})" fill="{INK}" stroke="{INK}" stroke-width="{edge*2}" stroke-linejoin="round">{words}</text><text {look} fill="url(#gilt)">{words}</text>')


# ---- the list: name, sheet, size, pivot, and the frames of each sequence ---------------------------------------------

LARGE = 10000       # these take too much memory to be as sharp as the others: SHARP in build.py


def drawn(name, w, h, sequences, pivot=(0, 0), sheet='valdrunsUI', whole=True):
    """A picture. Each frame is what stands inside an SVG; a function may give those of a sequence, if drawing them takes long."""
    head = f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="0 0 {w} {h}"><defs>{GLOW}{DEFS}</defs>'
    if sheet == 'shopUI' and w * h > LARGE:
        sheet = 'PortraitPack'
    return Picture(name, sheet, DRAWN_WITH, lambda: [[Frame(f'{head}{body}</svg>', math.ceil(w), math.ceil(h), *pivot, whole) for body in (s() if callable(s) else s)] for s in sequences])


def still(name, w, h, *frames, pivot=(0, 0), sheet='valdrunsUI', whole=True):
    return drawn(name, w, h, [frames], pivot, sheet, whole)


def buttons():
    for name, tone in (('Green', 'green'), ('Blue', 'blue'), ('Yellow', 'yellow'), ('Red', 'red')):
        yield still(f'Button_Simple{name}', 40, 40, *(button(0, 0, 40, 40, tone, s) for s in STATES))
        if name != 'Yellow':
            yield still(f'Button_{name}', 40, 40, *(knob(0, 0, 40, tone, s) for s in STATES))
    for name, tone in (('GreenLevelUp', 'green'), ('BlueLevelUp', 'blue')):
        yield still(f'Button_Simple{name}', 40, 40, *(button(0, 0, 40, 40, tone, s) for s in STATES))
    for name, tone in (('UI_GenericBlueButton', 'blue'), ('UI_GenericRedButton', 'red')):
        yield still(name, 40, 40, *(button(0, 0, 40, 40, tone, s) for s in STATES))
    yield still('UI_PickerArrow', 26, 26, *(step(26, s) for s in STATES))
    yield still('UI_DropDownArrow', 26, 26, *(step(26, s.replace('toggled hover', 'hover').replace('toggled', 'normal'), 90 if s.startswith('toggled') else -90) for s in STATES))    # toggled: open
    yield still('UI_CloseButton', 42, 42, *(button(0, 0, 42, 42, 'red', s, r=PANEL) + icon('close', 8, 6 + 3 * s.startswith('toggled'), 26) for s in STATES))
    for name, tone in (('Button_TinyBlue', 'blue'), ('Button_TinyDarkGray', 'dark')):
        yield still(name, 20, 20, *(button(0, 0, 20, 20, tone, s, r=SMALL) for s in STATES))
    # a hero's next upgrade: grey until one can pay for it, then the colour says what kind
    for name, tone in (('SelfDPS', 'yellow'), ('GlobalDPS', 'yellow'), ('UltimateUnlock', 'yellow'), ('AbilityUnlock', 'blue'), ('Ability', 'blue'), ('GoldFind', 'yellow'), ('Specialization', 'blue'), ('IncreaseHealth', 'green'), ('Taunt', 'green')):
        yield still(f'Button_Upgrade{name}', 30, 40, *(button(0, 0, 30, 40, tone, s) for s in STATES))
    yield still('AutoProgress_Toggle', 30, 30, *(toggle(s) for s in STATES))
    yield still('UltimatesBarItem_Button', 37, 38, *(button(0, 0, 37, 38, 'red', s, r=8) for s in STATES))
    yield still('UI_Inventory_ItemBox', 30, 30, *(slot(s) for s in STATES))
    for name, tone in (('Top', 'blue'), ('Mid', 'blue'), ('Bot', 'red')):
        yield still(f'Button_SaveFormation{name}', 36, 36, *(button(0, 0, 36, 36, tone, s, r=8) for s in STATES))
    yield still('AreaCompleteArrow', 92, 80, *(button(6, 4, 80, 70, 'green', s, r=16) + icon('up', 18, 8 + 3 * s.startswith('toggled'), 56, turn=90) for s in STATES))
    yield still('TopBar_AreaCircleButton', 80, 80, *(button(2, 2, 76, 76, 'blue', s, r=38) for s in STATES))
    yield still('FriendsList_CancelBtn', 36, 36, *(button(0, 0, 36, 36, 'red', s, r=9) + icon('close', 7, 5 + 3 * s.startswith('toggled'), 22) for s in STATES), sheet='sharedUI')


def panels():
    yield still('BGStandard', 40, 40, plate('plum'))
    yield still('BGThin', 40, 40, plate('plum', r=CONTROL, rim=2))
    yield still('GameList_PopUpBg', 40, 40, plate('plum'), sheet='sharedUI')
    yield still('ContainerBox1', 40, 40, inset(0, 0, 40, 40), *(inset(0, 0, 40, 40, line=c) for c in (RARITY[k] for k in ('common', 'uncommon', 'rare', 'epic', 'legendary', 'mythic'))))
    yield still('UI_TextField', 24, 24, *(inset(0, 0, 24, 24, line=c) for c in ('#6d5590', '#a98fd0', '#ffd765')))    # still, hovered, typed into
    yield still('UI_NumberPlate', 20, 20, box(0, 0, 20, 20, 5, '#fff'))    # the client colours it
    yield still('ContainerBox2', 40, 40, inset(0, 0, 40, 40, fill='#33264d'))
    yield still('ContainerBox1Transparent', 40, 40, box(0, 0, 40, 40, 8, INK, 'opacity=".62"') + '<rect x=".750" y=".750" width="38.500" height="38.500" rx="7.500" fill="none" stroke="#8d7ab0" stroke-opacity=".7" stroke-width="1.500"/>')
    yield still('UIStarBox', 40, 40, plate('plum', r=CONTROL, rim=2))
    yield still('circle_14', 28, 28, '<circle cx="14" cy="14" r="14" fill="#fff"/>')    # the client colours it
    yield still('GlowBox', 40, 40, halo('#ffffff'), sheet='sharedUI')
    yield still('GlowBox_Corner', 100, 100, flare('#ffffff'), sheet='sharedUI')
    yield still('GlowBox_CornerSmall', 100, 100, flare('#ffffff'), sheet='sharedUI')
    yield still('DPSBar_BGTop', 40, 40, plate('plum'))
    yield still('DPSBar_BGBottom', 40, 40, plate('night'))
    yield still('QuestBar_BGTop', 30, 30, plate('night', 30, 30, tall=False))
    yield still('QuestBar_BGMid', 40, 40, plate('plum'))
    yield still('QuestBar_BGBottom', 100, 40, plate('night', 100, 40, 10, tall=False))
    yield still('QuestBar_BGDivider', 10, 30, box(3, 5, 4, 20, 1, INK) + box(4, 5, 2, 20, 1, '#eeb552'))
    yield still('AutoProgressHolder', 30, 50, plate('night', 30, 50, 9, tall=False))
    yield still('BottomBar_BG', 40, 40, plate('night'))
    yield still('BottomBar_Background', 40, 40, box(0, 0, 40, 40, 9, '#2a2142'))
    yield still('BottomBar_AbilityBG', 30, 30, plate('plum', 30, 30, 9, tall=False))
    # four pixels of frame: the rest is covered by the portrait
    yield still('BottomBar_HeroContainerTop', 40, 40, felt('felt', 'plum', 4, 40, True) + box(0, 0, 40, 40, 8, INK) + box(1.8, 1.8, 36.4, 36.4, 6.5, 'url(#brass)') + box(4, 4, 32, 32, 4, 'url(#felt)'))
    yield still('BottomBar_HeroContainerBottom', 20, 20, box(0, 0, 20, 20, 7, INK) + box(2, 2, 16, 16, 5, '#2b1d38'))
    yield still('BottomBar_HeroContainerTopHighlighted', 40, 40, outline('#a6e05e', '#e6ffb0'))
    yield still('BottomBar_UpgradeHighlight', 40, 40, outline('#7fe06a', '#dcffc0'))
    yield still('BottomBar_LevelUpHighlight', 40, 40, outline('#ffd34a', '#fff3c0'))
    yield still('HeroContainerTop_LevelUpGlow', 170, 160, glow(170, 160, '#ffd65a'))
    yield still('HeroContainerTop_UpgradeGlow', 170, 160, glow(170, 160, '#8ff06a', 14, .7))    # it breathes on all who can learn something: faces stay clear
    yield still('UI_CharacterSheet_Tab', 40, 40, tab())
    for name in ('BorderFlair_1', 'BorderFlair_2'):
        yield still(name, 26, 41, clasp(), pivot=(0, 0))
    yield still('BorderFlair_3', 18, 41, hinge(), pivot=(4, 0))
    yield still('BorderFlair_4', 21, 21, sprig())
    yield still('BorderFlair_5', 21, 21, sprig(-1))
    yield still('BottomBar_ChainLeft', 29, 214, chain(48, 108, 168))
    yield still('BottomBar_ChainRight', 29, 214, chain(48, 108, 168))
    yield still('BottomBar_AbilitiyBGChain', 18, 30, ''.join(f'<rect x="{x}" y="{y}" width="8" height="12" rx="4" fill="none" stroke="{c}" stroke-width="{w}"/>' for c, w in ((INK, 6), ('#e0a34a', 2.8)) for x, y in ((5, 4), (5, 13))))
    yield still('ToolTip_AboveArrow', 26, 17, *(pointer(c) for c in ('#6d5590', *(RARITY[k] for k in ('common', 'uncommon', 'rare', 'epic', 'legendary', 'mythic')))), pivot=(13, 17))
    yield still('UI_Tooltip_Arrow', 26, 17, pointer('#eeb552', TONES['plum'][1]), pivot=(0, 10))


def bars():
    yield still('ScrollBG', 18, 40, nest(2, 0, 14, 40, 7, (0, INK), (2, '#2b1d38')))
    for name in ('ScrollButtonUp', 'Chat_ScrollButton'):
        yield still(name, 18, 18, *(scroll_arrow(18, s) for s in STATES))
    # wider ones for a television; the slim one has no track
    yield still('ConsoleScroller', 10, 20, nest(0, 0, 10, 20, 5, (0, INK), (2, '#a98fd0')))
    yield still('ConsoleScrollerBackground', 28, 40, nest(0, 0, 28, 40, 9, (0, INK), (2, '#2b1d38')))
    yield still('ConsoleScrollerArrow', 28, 28, *(scroll_arrow(28, s) for s in STATES))
    yield still('ConsoleScrollerButton', 28, 28, *(button(0, 0, 28, 28, 'dark', s, r=SMALL) for s in STATES))
    yield still('InventoryScroller', 18, 20, *(button(0, 0, 18, 20, 'dark', s, r=SMALL) for s in STATES))
    yield still('Icon_ScrollBar', 10, 14, ''.join(f'<rect x="1" y="{y}" width="8" height="2" rx="1" fill="{CREAM}" opacity=".6"/>' for y in (2, 6, 10)))
    yield still('Icon_ScrollArrow', 22, 28, path('M7,14L15,6.500V21.500Z', INK, 6.5) + path('M7,14L15,6.500V21.500Z', CREAM, 2.5))
    yield still('LoadingScreenProgressBarBG', 40, 40, box(0, 0, 40, 40, 14, INK) + box(2.5, 2.5, 35, 35, 11.5, 'url(#brass)') + box(5.5, 5.5, 29, 29, 9, INK) + box(6.5, 6.5, 27, 27, 8, '#2b1d38'), sheet='sharedUI')
    yield still('LoadingScreenProgressBarBGInner', 20, 20, fill('#ffe07a', '#eb9a34', 20, 20, 7), sheet='sharedUI')
    # scaled to the height of the bar and stretched to its width
    yield still('QuestBar_QuestProgressBorder', 40, 24, nest(0, 0, 40, 24, 12, (0, INK), (2, '#2b1d38')))
    yield still('QuestBar_QuestProgressBar', 20, 20, box(0, 0, 20, 20, 10, '#eb9a34') + box(3, 1, 14, 8.5, 4.25, '#ffe07a'))
    yield still('UI_Switch', 44, 22, *(switch(on, lit) for on in (False, True) for lit in (False, True)))
    # the client colours it and makes it as high as the bar that it lies in: the margins keep it off the rims
    yield still('QuestBar_ProgressBar', 10, 30, f'<g transform="translate(0,8)">{box(-4, -1.5, 18, 16, 0, INK)}{box(0, 0, 10, 13, 0, "#a2a2a2")}{box(0, 0, 10, 6.5, 0, "#cfcfcf")}</g>')
    yield still('HealthBarBG', 40, 16, box(2, 0, 36, 16, 8, INK) + box(4, 2, 32, 12, 6, '#2b1d38'))
    yield still('HealthBarBG_Short', 40, 13, box(2, 0, 36, 13, 6.5, INK) + box(4, 1.5, 32, 10, 5, '#2b1d38'))
    yield still('FavorHealthBarBG', 100, 46, box(4, 11, 92, 24, 12, INK) + box(6, 13, 88, 20, 10, 'url(#brass)') + box(9, 15.5, 82, 15, 7.5, INK))
    for name, a, b in (('HealthBarRed', '#ff8a6a', '#d8324a'), ('HealthBarRedLight', '#fff6e0', '#ffe9c0'), ('HealthBarYellow', '#ffe07a', '#eb9a34'), ('HealthBarYellowLight', '#fff6e0', '#ffe9c0'),
                       ('HealthBarPurple', '#d9a0ff', '#9a52d0'), ('HealthBarLightPurple', '#f6e6ff', '#e6c8ff'), ('HealthBarDarkGrey', '#9a92ac', '#6c6482')):
        yield still(name, 40, 10, health(a, b))
    yield still('HealthBarRed_Short', 40, 10, health('#ff8a6a', '#d8324a'))
    yield still('HealthBarCounter', 52, 52, f'<circle cx="26" cy="26" r="25" fill="{INK}"/><circle cx="26" cy="26" r="20" fill="#3a2a52"/>', pivot=(26, 26))
    yield still('HealthBarCounterBG', 52, 52, '<circle cx="26" cy="26" r="21.500" fill="none" stroke="#fff" stroke-width="4"/>', pivot=(26, 26))
    yield still('HealthBarBGLine', 3, 10, box(.7, 0, 1.6, 10, 0, INK), pivot=(1.5, 0))
    yield still('HealthBarBGArmorLine', 6, 10, box(0, 0, 6, 10, 0, INK) + box(2, 0, 2, 10, 0, '#b9c3d6'), pivot=(3, 0))
    yield still('BossPowerupBarDark', 420, 20, drop(420, 20, True), pivot=(210, 10))
    yield still('BossPowerupBar', 420, 20, drop(420, 20, False), pivot=(210, 10))


def battle():
    yield drawn('DPSBar_RedBanner', 62, 92, [[ribbon('red', 'coins')], [ribbon('red', None)]])
    yield still('DPSBar_BlueBanner', 62, 92, ribbon('blue', 'blades'))
    yield still('UltBar_RedBanner', 30, 30, icon('bud', 0, 0, 30))
    for name, tone in (('Green', 'green'), ('Locked', 'grey')):
        yield still(f'QuestBar_AreaMarker{name}', 40, 40, *(button(0, 0, 40, 40, tone, 'normal' if s == 'disabled' else s) for s in STATES))
    yield still('QuestBar_AreaMarkerOpen', 40, 40, marker('yellow'))
    yield still('QuestBar_AreaMarkerGreenGlow', 40, 40, *(box(2.5, 2.5, 35, 30.5, 9, '#f2ffc0') for _ in STATES))
    yield still('QuestBar_CompletedBox', 12, 5, box(0, 0, 12, 5, 2.5, INK) + box(1.2, 1, 9.6, 3, 1.5, '#e6ffb0'))
    yield still('QuestBar_SelectedBox', 16, 10, path('M1,1H15L8,9Z', INK, 2) + path('M3,1.2H13L8,6.800Z', '#fff3c0'))
    yield still('QuestBar_QuestContainer', 56, 56, f'<path d="M9,0H47Q56,0 56,9V47Q56,56 47,56H9Q0,56 0,47V9Q0,0 9,0ZM10,7Q7,7 7,10V46Q7,49 10,49H46Q49,49 49,46V10Q49,7 46,7Z" fill="{INK}" fill-rule="evenodd"/>'
                '<path d="M9,2H47Q54,2 54,9V47Q54,54 47,54H9Q2,54 2,47V9Q2,2 9,2ZM9,5.5Q5.5,5.500 5.5,9V47Q5.5,50.500 9,50.5H47Q50.5,50.500 50.5,47V9Q50.5,5.500 47,5.5Z" fill="url(#brass)" fill-rule="evenodd"/>')
    yield still('HeroCircle', 120, 56, hero_circle(), pivot=(60, 28))
    yield still('HeroCircleHover', 120, 56, hover_circle(), pivot=(60, 28))
    yield still('HeroCircleBackMask', 150, 96, '<ellipse cx="75" cy="48" rx="74" ry="47" fill="#fff"/>', pivot=(75, 48))
    yield still('HeroCircleDividingLine', 60, 4, box(18, 1, 34, 2, 1, '#fff3d2', 'opacity=".5"'))
    for name, tone, turn in (('Green', ('#c9f58a', '#4da84a'), ''), ('Red', ('#ff9a7a', '#c23a4a'), 'rotate(180 16 16)')):
        arrow = 'M16,3L29,17H21.500V29H10.500V17H3Z'
        yield still(f'UIPhone_Buff{name}_', 32, 32, f'<g transform="{turn}">' + path(arrow, INK, 4) + path(arrow, tone[1]) + path('M16,3L3,17H10.500V29H14V8Z', tone[0]) + '</g>')
    yield still('CampaignDialog_MapIcon_Arrow_Clip', 70, 70, f'<g transform="rotate(90 35 35)">' + path('M35,6L62,36H46V62H24V36H8Z', INK, 7) + path('M35,6L62,36H46V62H24V36H8Z', '#eb9a34') + path('M35,6L8,36H24V62H32V14Z', '#ffe07a') + '</g>', pivot=(35, 35))
    yield still('FamiliarPedestal', 400, 200, ''.join(f'<ellipse cx="200" cy="{y}" rx="{rx}" ry="{ry}" fill="{colour}"/>' for y, rx, ry, colour in ((116, 184, 70, INK), (116, 180, 66, '#7a4c45'), (94, 184, 70, INK), (94, 180, 66, '#a8683f'), (92, 170, 59, '#e0b070'), (91, 164, 56, '#ecc68c')))
                + ''.join(f'<ellipse cx="{200+k}" cy="{91-k/2}" rx="{rx}" ry="{rx*.34}" fill="none" stroke="#b9805a" stroke-width="2.500" opacity=".6"/>' for k, rx in ((0, 134), (6, 100), (10, 66), (14, 32))), pivot=(200, 100))    # what a familiar stands on in the shop
    yield still('AdventureIncompleteX', 100, 60, path(limb('22,12,7 78,48,7'), INK, 6) + path(limb('78,12,7 22,48,7'), INK, 6) + path(limb('22,12,7 78,48,7'), PALETTE['red']) + path(limb('78,12,7 22,48,7'), PALETTE['red']), pivot=(50, 30))
    yield still('AreaCompleteText', 560, 76, title(280, 56, 54, 'AREA COMPLETE!'))
    yield still('BottomBar_SwapIcon', 44, 42, button(0, 0, 44, 42, 'blue', 'normal') + icon('swap', 5, 3, 34), pivot=(22, 21))
    ear = path('M1.5,0V24Q1.5,32.500 13,32.5Q24.500,32.500 24.500,24V0Z', INK, 3) + path('M2.5,0V24Q2.5,31.500 13,31.5Q23.500,31.500 23.500,24V0Z', 'url(#brass)') + path('M5,0V23.500Q5,29 13,29Q21,29 21,23.500V0Z', TONES['plum'][0])
    yield still('BottomBar_HeroDetailsButton', 26, 34, *(ear + icon('glass', 3.5, 7, 19) for _ in (0, 1)))
    yield still('Icon_Banner_MultiParty', 26, 34, *(ear + icon('people', 3.5, 7, 19) for _ in (0, 1)))
    yield still('TikkorBuffLight', 10, 10, *(f'<circle cx="5" cy="5" r="4.800" fill="{INK}"/><circle cx="5" cy="5" r="3.400" fill="{c}"/><circle cx="4" cy="4" r="1.200" fill="#fff" opacity=".8"/>' for c in ('#a6e05e', '#8a5566')))


def pictures():
    for group in (buttons, panels, bars, battle):
        yield from group()
