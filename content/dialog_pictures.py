"""Frames, marks and small buttons of dialogs and of the shop."""
import math

from effect_pictures import star
from interface import CONTROL, CREAM, INK, PANEL, RARITY, SMALL, TONES, box, button, flair, icon, inset, panel
from interface_pictures import STATES, drawn, felt, page_dot, path, plate, still
from kit import PALETTE, limb

CARD = 200, 280     # the client places everything on it by its corner
WINDOW = 14, 60, 172, 126
GRADES = ('common', 'uncommon', 'rare', 'epic', 'legendary', 'mythic')


def line(thick, colour='#fff', size=40, r=8):
    """A frame without a middle, white where the client colours it."""
    return f'<rect x="{thick/2}" y="{thick/2}" width="{size-thick}" height="{size-thick}" rx="{r}" fill="none" stroke="{colour}" stroke-width="{thick}"/>'


def frame(colour='url(#brass)', ink=2, rim=3, size=40, r=9):
    """Ink, metal, ink, and nothing inside."""
    return line(ink * 2 + rim, INK, size, r) + f'<rect x="{ink+rim/2}" y="{ink+rim/2}" width="{size-2*ink-rim}" height="{size-2*ink-rim}" rx="{r-1}" fill="none" stroke="{colour}" stroke-width="{rim}"/>'


def links(places):
    """Chain links at (x, y, turn)."""
    o = ''
    for colour, w in ((INK, 6.5), ('#e0a34a', 3)):
        o += ''.join(f'<rect x="{x-7}" y="{y-4}" width="14" height="8" rx="4" fill="none" stroke="{colour}" stroke-width="{w}" transform="rotate({t} {x} {y})"/>' for x, y, t in places)
    return o


def hanging(n):
    """A chain of n links with a small lantern at its end."""
    y = 11 * n + 3
    glass = f'M5,{y+5}H15L16.500,{y+17}H3.500Z'
    return (f'<circle cx="10" cy="{y+11}" r="10" fill="#ffd34a" opacity=".28"/>' + links([(10, 7 + 11 * k, 90) for k in range(n)])
            + path(glass, INK, 4) + path(glass, '#ffe58a') + path(f'M7,{y+16}Q6,{y+12} 10,{y+7}Q14,{y+12} 13,{y+16}Z', '#ee8b35')
            + ''.join(path(d, INK, 3) + path(d, '#e0a34a') for d in (f'M10,{y-2}L17,{y+5}H3Z', f'M3,{y+17}H17V{y+20}H3Z')))


def glow(w, h, colour='#fff', power=1):
    return f'<radialGradient id="glowb"><stop offset="0" stop-color="{colour}" stop-opacity="{power}"/><stop offset=".35" stop-color="{colour}" stop-opacity="{power*.55}"/><stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient><ellipse cx="{w/2}" cy="{h/2}" rx="{w/2}" ry="{h/2}" fill="url(#glowb)"/>'


def soft(size=60, reach=14, colour='#fff'):
    """Light round a card: the client stretches it."""
    return f'<filter id="soft" x="-40%" y="-40%" width="180%" height="180%"><feGaussianBlur stdDeviation="{reach*.36}"/></filter><rect x="{reach}" y="{reach}" width="{size-2*reach}" height="{size-2*reach}" rx="6" fill="{colour}" filter="url(#soft)"/>'


def mark(d, colour):
    return path(d, INK, 4) + path(d, colour)


TICK, CROSS = 'M3,17L8,11.500L13.500,17.500L25,4.500L30,9.500L14,27Z', 'M8,3L16,11L24,3L29,8L21,16L29,24L24,29L16,21L8,29L3,24L11,16L3,8Z'
PLUS = 'M12,3H20V12H29V20H20V29H12V20H3V12H12Z'
ARROW = 'M2,11H17V3L30,16L17,29V21H2Z'
TRIANGLE = 'M16,4L29,26H3Z'
SPARK = 'M16,3Q18,14 29,16Q18,18 16,29Q14,18 3,16Q14,14 16,3Z'


def checkbox(state, size=26):
    off = state.endswith('disabled')
    line = '#453a5c' if off else '#ffd765' if state.endswith('held') else '#a98fd0' if 'hover' in state else '#6d5590'
    o = inset(0, 0, size, size, SMALL, line=line)
    if state.startswith('toggled'):
        k, tick = size / 28, '#8f82a6' if off else '#a6e05e'
        o += f'<path d="M{8*k},{14.5*k}L{12.5*k},{19*k}L{20.5*k},{9*k}" fill="none" stroke="{tick}" stroke-width="{4.4*k:.1f}" stroke-linecap="round" stroke-linejoin="round"/>'
    return o


def round_mark(tone, d, size=32):
    """A small round button with a sign."""
    a, b = TONES[tone]
    c = size / 2
    return f'<circle cx="{c}" cy="{c}" r="{c}" fill="{INK}"/><circle cx="{c}" cy="{c}" r="{c-2.5}" fill="{b}"/><circle cx="{c}" cy="{c-1}" r="{c-4}" fill="{a}"/><g transform="translate({c-8},{c-8.5}) scale(.5)">{path(d, INK, 6)}{path(d, CREAM)}</g>'


def knob(lit, size=28):
    """Brass handle of sliders."""
    r = size / 2
    o = f'<circle cx="{r}" cy="{r}" r="{r}" fill="{INK}"/><circle cx="{r}" cy="{r}" r="{r-2}" fill="#a8662f"/><ellipse cx="{r}" cy="{r-1.5}" rx="{r-2}" ry="{r-3.5}" fill="url(#brass)"/>'
    return o + (f'<ellipse cx="{r}" cy="{r-1.5}" rx="{r-2}" ry="{r-3.5}" fill="#fff8d8" opacity=".4"/>' if lit else '') + f'<circle cx="{r}" cy="{r-1.5}" r="{r*.26:.1f}" fill="{INK}" opacity=".45"/>'


def bin_():
    body, lid = 'M8,11H24L22.500,29H9.500Z', 'M5,6H12V3H20V6H27V10H5Z'
    return path(body, INK, 4) + path(lid, INK, 4) + path(body, CREAM) + path(lid, CREAM) + f'<path d="M13,14V26M16,14V26M19,14V26" stroke="{INK}" stroke-width="1.500" opacity=".6"/>'


def lamp_ornament(head):
    """At the ends of a title: a lamp that burns, and the hook it hangs from."""
    if not head:
        d = limb('6,40,3 10,22,3.5 26,16,3.5 36,26,3 30,36,2.5 22,32,0')
        return path(d, INK, 5) + path(d, 'url(#brass)')
    d = limb('8,64,4 6,36,4 14,14,4 32,8,3.5 42,18,3')
    return path(d, INK, 5) + path(d, 'url(#brass)') + icon('a-lamp', 26, 17, 34)


def title_plate():
    """Straddles the upper edge of a box."""
    return felt('felt', 'wood', 7, 50, False) + panel(0, 0, 40, 50, paint='url(#felt)')


def tab(state):
    """Grows out of the plate below it. The chosen one has the plate's colour and its brass rim."""
    on = state.startswith('toggled')
    tone = '#5b4272' if on else {'hover': '#54407a', 'disabled': '#332a48'}.get(state, '#3d3059')
    rim = 'url(#brass)' if on else {'hover': '#c99a58', 'disabled': '#62566f'}.get(state, '#96704a')

    def shape(i):
        r = CONTROL - i
        return f'M{i},40V{i+r}a{r},{r} 0 0 1 {r},{-r}H{40-i-r}a{r},{r} 0 0 1 {r},{r}V40Z'
    return ''.join(path(shape(i), c) for i, c in ((0, INK), (2, rim), (5, INK), (7, tone)))


def titled_box():
    """A panel with its title strip in one piece."""
    return plate('plum', 60, 60) + box(7, 7, 46, 32, 5, TONES['night'][0]) + box(7, 38, 46, 2, 0, '#eeb552') + box(7, 40, 46, 1.5, 0, INK)


def hero_box(tone):
    return felt('felt', tone, 4, 40, True) + box(0, 0, 40, 40, 8, 'url(#felt)')


def speech(tail):
    """A bubble; its tail stands left, below the part that is stretched."""
    d = 'M22,4H88Q96,4 96,12V50Q96,58 88,58H34L37,76L22,58Q14,58 14,50V12Q14,4 22,4Z' if tail else 'M10,4H90Q96,4 96,10V70Q96,76 90,76H10Q4,76 4,70V10Q4,4 10,4Z'
    return path(d, INK, 6) + path(d, '#fdeecb')


def card_back(tone):
    """The back of a card: felt with a sewn edge, and a lantern. What it holds is only hinted at."""
    w, h = CARD
    a, b = TONES[tone]
    x, y = w / 2, h / 2
    o = box(0, 0, w, h, 16, INK) + box(3, 3, w - 6, h - 6, 13, 'url(#brass)') + box(8, 8, w - 16, h - 16, 9, INK) + box(10, 10, w - 20, h - 20, 8, b)
    rays = ''.join(f'<path d="M{x},{y}L{x+260*math.cos(t):.1f},{y+260*math.sin(t):.1f}L{x+260*math.cos(t+.196):.1f},{y+260*math.sin(t+.196):.1f}Z" fill="{a}" opacity=".3"/>' for t in (i * math.pi / 8 for i in range(16)))
    o += f'<clipPath id="in"><rect x="10" y="10" width="{w-20}" height="{h-20}" rx="8"/></clipPath><g clip-path="url(#in)">{rays}</g>'
    thread = '#ffe0a0'
    o += f'<rect x="20" y="20" width="{w-40}" height="{h-40}" rx="8" fill="none" stroke="{thread}" stroke-width="2.500" stroke-dasharray="8 6" stroke-linecap="round" opacity=".85"/>'
    for sx, sy in ((1, 1), (-1, 1), (1, -1), (-1, -1)):     # a sprig in each corner
        leaves = ''.join(f'<path d="M0,0Q{size*.5},{-size*.34} {size},0Q{size*.5},{size*.34} 0,0Z" transform="rotate({turn})" fill="{thread}"/>' for turn, size in ((180, 20), (225, 24), (270, 20)))
        o += f'<g transform="translate({x+sx*(x-36)},{y+sy*(y-36)}) scale({sx},{sy})" opacity=".85">{leaves}<circle r="3.500" fill="{thread}"/></g>'
    return o + f'<circle cx="{x}" cy="{y}" r="52" fill="{INK}"/><circle cx="{x}" cy="{y}" r="48" fill="url(#brass)"/><circle cx="{x}" cy="{y}" r="42" fill="{a}"/>' + icon('a-lamp', x - 34, y - 36, 68)


def card_front():
    """Parchment with a window for the picture, and a dark foot for light words."""
    w, h = CARD
    x, y, wide, high = WINDOW
    o = felt('felt', 'parchment', 4, h, False) + box(0, 0, w, h, 14, INK) + box(2.5, 2.5, w - 5, h - 5, 12, 'url(#felt)') + box(x - 2, y - 2, wide + 4, high + 4, 8, INK) + box(x, y, wide, high, 6, '#f3dfb0')
    o += ''.join(f'<circle cx="76" cy="104" r="{r}" fill="#fff" opacity=".28"/>' for r in (44, 26)) + f'<ellipse cx="104" cy="172" rx="60" ry="8" fill="#3b3a5c" opacity=".22"/>'
    return o + f'<path d="M2.500,194H{w-2.5}V{h-14.5}a12,12 0 0 1 -12,12H14.500a12,12 0 0 1 -12,-12Z" fill="url(#ui-plum)"/>' + box(2.5, 192, w - 5, 3, 0, INK)


def jewel(colour, light):
    d = 'M15,2L28,10V22L15,30L2,22V10Z'
    return path(d, INK, 4) + path(d, colour) + path('M15,2L28,10L15,15L2,10Z', light) + path('M2,10L15,15V30L2,22Z', light, 0, 'opacity=".4"')


def corner_star():
    return star(16, 16, 13, '#ffc845', 0, 5) + star(14.5, 14, 6.5, '#fff3c0')


def special_star():
    return star(20, 20, 17, '#ffc845', 0, 5) + star(20, 20, 10, '#5fb4e6') + star(18.5, 18, 5, '#e4f6ff')


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    # frames of dialogs: as thick as the client reckons with
    for name in ('BGThick', 'BGThick_Solid'):
        yield shop(name, 40, 40, plate('plum', rim=5))
    yield shop('UI_TitleBox', 40, 50, title_plate())
    yield shop('UI_Event_TitleBox', 40, 50, title_plate())
    yield shop('TitledBackgroundBoxSolid', 60, 60, titled_box())
    yield shop('UI_TitleBoxDragon_Head', 64, 70, lamp_ornament(True))
    yield shop('UI_TitleBoxDragon_Tail', 42, 46, lamp_ornament(False))
    left = [(30, 6, 18), (20, 11, 40), (12, 19, 58)]
    yield shop('UI_BorderChain_TopLeft', 40, 28, links(left))
    yield shop('UI_BorderChain_TopRight', 40, 28, links([(40 - x, y, -t) for x, y, t in left]))
    for name, n in (('UI_BorderChain_BottomLeft', 2), ('UI_BorderChain_BottomRight', 3)):
        yield shop(name, 20, 11 * n + 25, hanging(n))
    for name, fill in (('ContainerBox3', '#3f3060'), ('ContainerBox4', '#2f2347'), ('ContainerBox1_NoShadow', '#241a38'), ('ContainerBox2_SideBar', '#2a1f40'), ('MultiPlay_TikkorCoreContainer', '#2f2347')):
        yield shop(name, 40, 40, inset(0, 0, 40, 40, fill=fill))
    yield shop('FancyInnerContainerBox', 40, 40, box(0, 0, 40, 40, 9, INK) + box(1.8, 1.8, 36.4, 36.4, 7.5, '#a8662f') + box(3.4, 3.4, 33.2, 33.2, 6, '#2b1f44'))
    yield shop('AchievementIcon_Container', 40, 40, frame())
    yield shop('NPCDialogPortrait', 40, 40, box(3, 3, 34, 34, 8, '#5b4272') + frame())
    yield shop('UI_BorderGreenSelect', 40, 40, frame('#a6e05e', 1.5, 3))
    for name, thick in (('ShopBorder2px', 2), ('ShopBorder4px', 4), ('ShopBorderHighlight', 2), ('RoundBorderGold', 2), ('FormationCircle', 3)):
        yield shop(name, 40, 40, line(thick, r=0 if name.startswith('Shop') else 9))
    # a hero's box: frame in four moods, body and shade
    yield moods('UI_ValdrunBorder', ('url(#brass)', '#a6e05e', '#ffd34a', '#cdf56a'))
    yield moods('PatronChestBackground', ('url(#brass)', '#b9c3d6', '#b072e0', '#5fb4e6'))
    yield shop('UI_ValdrunBG', 40, 40, hero_box('plum'))
    yield shop('UI_ValdrunBorderGlow', 60, 60, soft())
    yield shop('UI_EquipmentBox', 40, 40, frame('#716a86', rim=2.5), *(frame(RARITY[g], rim=2.5) for g in GRADES))
    yield shop('UI_CharacterScreen_CharacterBox', 40, 40, frame(), frame('#a6e05e'))
    for name in ('ShopFilterBG', 'SliderBarBackground', 'Shop2ButtonBanner'):
        yield shop(name, 30, 30, box(0, 0, 30, 30, 8, '#fff'))
    yield shop('PointedBanner', 24, 24, path('M0,12L7,0H24V24H7Z', '#fff'))
    yield shop('SliderTrack', 30, 14, box(0, 0, 30, 14, 7, INK) + box(2, 2, 26, 10, 5, '#2b1d38'))
    yield shop('SliderBarFilled', 30, 14, box(0, 0, 30, 14, 7, INK) + box(2, 2, 26, 10, 5, '#eb9a34') + box(3, 2.5, 24, 5, 3, '#ffe07a'))
    yield shop('SliderButton', 28, 28, knob(False), knob(True))
    yield shop('Icon_Trashcan', 32, 32, bin_())
    yield shop('LineFade', 60, 3, '<linearGradient id="felt"><stop offset="0" stop-color="#eeb552" stop-opacity="0"/><stop offset=".5" stop-color="#eeb552"/><stop offset="1" stop-color="#eeb552" stop-opacity="0"/></linearGradient><rect width="60" height="3" fill="url(#felt)"/>')
    yield shop('BlessingsDialog_ProgressBar', 20, 20, box(0, 0, 20, 20, 7, INK) + box(1.5, 1.5, 17, 17, 5.5, '#2b1d38'))
    yield shop('UI_Event_ProgressBar', 30, 30, box(0, 0, 30, 30, 11, INK) + box(2, 2, 26, 26, 9, 'url(#brass)') + box(4.5, 4.5, 21, 21, 7, '#2b1d38'))
    yield shop('UI_Event_ProgressBar_Fill', 20, 20, box(0, 0, 20, 20, 6, '#eb9a34') + box(1, .5, 18, 9.5, 5, '#ffe07a'))
    yield shop('UI_Tab', 40, 40, *(tab(s) for s in STATES))
    yield shop('SpeechBubble', 100, 80, speech(True))
    yield shop('TimeGate_SpeechBubble', 100, 80, speech(False))
    # light
    yield shop('RadialGlow', 128, 128, glow(128, 128), pivot=(64, 64))
    yield shop('GlowCircle20', 40, 40, glow(40, 40))
    yield shop('RadialGlowNineTile', 60, 60, soft(60, 16))
    yield shop('Collections_HeroGlow', 128, 128, glow(128, 128, power=.7))
    yield shop('DivineFavorIconBackground', 128, 128, glow(128, 128))
    yield shop('DivineFavorGainBackground', 128, 128, glow(128, 128))
    yield shop('ShopAwning', 256, 52, awning())
    yield shop('ShopCounter', 60, 60, stall())
    yield shop('ShopCategoryButton', 56, 56, *(category(s) for s in STATES))
    yield shop('Shop2BubbleBack', 64, 64, glow(64, 64, power=.8), pivot=(32, 32))
    # small buttons
    yield shop('CornerCloseButton', 42, 42, *(button(0, 0, 42, 42, 'red', s, r=PANEL) + icon('close', 8, 6 + 3 * s.startswith('toggled'), 26) for s in STATES))
    yield shop('NotificationCloseBox', 26, 26, *(button(0, 0, 26, 26, 'red', s, r=SMALL) + icon('close', 4.5, 3 + 2 * s.startswith('toggled'), 17) for s in STATES))
    yield shop('ResolutionCheckbox', 26, 26, *(checkbox(s) for s in (*STATES, 'held', 'toggled held', 'toggled disabled')))
    yield shop('MultiPlay_RemoveButton', 32, 32, round_mark('red', CROSS))
    yield shop('MultiPlay_EditButton', 26, 26, icon('quill', 0, 0, 26))
    yield shop('MultiPlay_AutoProgressIcon', 50, 50, f'<circle cx="25" cy="25" r="25" fill="{INK}"/><circle cx="25" cy="25" r="22" fill="#3a2a52"/>')
    # marks: coloured, or white for the client to colour
    for name, d, colour in (('CheckIcon', TICK, '#a6e05e'), ('AdventureCompleteIcon', TICK, '#a6e05e'), ('UI_Event_Icon_Checkmark', TICK, '#a6e05e'), ('WeeklyChallenge_Checkmark', TICK, '#a6e05e'), ('CrossIcon', CROSS, '#f07a5a'), ('FormationX', CROSS, '#f07a5a'), ('AsterikIcon', SPARK, '#ffd98a')):
        yield shop(name, 32, 32, mark(d, colour))
    for name, d in (('PlusWhite', PLUS), ('Icon_UI_ArrowHorz', ARROW), ('UI_AdventureItemBox_Arrow', 'M10,3L24,16L10,29L10,21L15,16L10,11Z'), ('WeeklyChallenge_Arrow', 'M10,3L24,16L10,29Z'), ('Icon_ScrollUp', TRIANGLE), ('MiniHeroEquipmentBoxNoItemIcon', CROSS)):
        yield shop(name, 32, 32, path(d, '#fff'))
    yield shop('ShopFilterArrow', 32, 32, f'<g transform="rotate(180 16 16)">{path(TRIANGLE, "#fff")}</g>', pivot=(16, 16))
    yield shop('Icon_ScrollDown', 32, 32, f'<g transform="rotate(180 16 16)">{path(TRIANGLE, "#fff")}</g>')
    yield shop('BlessingsDialog_Convert_Arrow', 53, 30, path('M1,10H31V1L52,15L31,29V20H1Z', '#fff'))
    yield shop('CompleteAdventureArrow', 90, 70, path('M4,24H50V6L86,35L50,64V46H4Z', '#fff'))
    yield shop('ShopPagePip', 14, 14, '<circle cx="7" cy="7" r="7" fill="#fff"/>')
    yield shop('Shop2PageButton', 24, 24, *(page_dot(c) for c in ('#6d5590', 'url(#brass)', '#a98fd0')))    # another page, the shown one, hovered
    yield shop('RedUnderlineShort', 110, 8, path(limb('4,4,0 30,3.5,2.6 74,4.5,2.8 106,3.500,0'), PALETTE['red']), pivot=(55, 4))
    # faces: what it does, and what it does next
    yield faces('Icon_PlayPause', ('M9,4L28,16L9,28Z', 'M7,4H14V28H7ZM18,4H25V28H18Z', 'M4,5L21,16L4,27ZM22,5H28V27H22Z', 'M28,5L11,16L28,27ZM4,5H10V27H4Z'))    # then the next track, and the one before
    yield faces('Icon_Volume', ('M3,12H9L17,5V27L9,20H3ZM21,10Q26,16 21,22L23,24Q30,16 23,8Z', 'M3,12H9L17,5V27L9,20H3ZM21,12L23,10L30,20L28,22ZM28,10L30,12L23,22L21,20Z'))
    yield shop('Icon_Social_Youtube', 32, 32, path('M4,6H15V10H8V24H22V17H26V28H4Z', '#fff') + path('M18,3H29V14L25,10L16,19L13,16L22,7Z', '#fff'))    # leads outside
    refresh = 'M16,4A12,12 0 1 0 28,16H23A7,7 0 1 1 16,9V14L26,6.500L16,-1Z'
    yield shop('Icon_Refresh', 32, 32, f'<g transform="translate(0,2)">{path(refresh, "#fff")}</g>', pivot=(16, 16))
    yield shop('Icon_BigLock', 64, 64, icon('lock', 0, 0, 64))
    for name, d in (('Icon_DockChat', 'M3,3H14V7H10L18,15L15,18L7,10V14H3Z'), ('Icon_ChatMove', 'M10.5,0L15,5H12V9H16V6L21,10.500L16,15V12H12V16H15L10.500,21L6,16H9V12H5V15L0,10.500L5,6V9H9V5H6Z')):
        yield shop(name, 21, 21, path(d, '#fff'), pivot=(10.5, 10.5) if name == 'Icon_DockChat' else (0, 0))    # it turns
    # drawings that exist already
    for name, drawing in {'Shop2GemIcon': 'gem', 'DPSBar_Coin': 'coin', 'DPSBar_Sword': 'blades', 'DPSBar_Favor': 'wick', 'Icon_ValdrunUpgrades': 'up', 'Icon_ValdrunFeats': 'cup', 'Icon_WelcomeBackArea': 'map', 'Icon_Tip': 'info', 'Icon_TipLocked': 'lock',
                          'Icon_Pen': 'quill', 'Icon_SaveEdit': 'quill', 'Icon_InfoBubble': 'info', 'AdventureQuestIcon': 'star', 'QuestNotificationIcon': 'news', 'Icon_SwapCostume': 'people', 'Icon_UltimateLarge': 'star', 'Icon_TikkorAuto_Component': 'works',
                          'TabIcon_Achieves': 'cup', 'TabIcon_Stats': 'news', 'TabIcon_Inventory': 'bag', 'TabIcon_Ostvars': 'people', 'TabIcon_Quests': 'compass', 'ChestTabIcon': 'chest'}.items():
        yield shop(name, 64, 64, icon(drawing, 0, 0, 64))
    for name in ('StarFlairTL', 'StarFlairTR', 'StarFlairBL', 'StarFlairBR'):
        yield shop(name, 32, 32, corner_star(), pivot=(16, 16))    # on the corner
        yield shop('Special' + name, 40, 40, special_star(), pivot=(20, 20))
    yield shop('SpecialStarFlairT', 40, 40, special_star(), pivot=(20, 20))    # in the middle of the upper edge
    yield shop('NPCDialogFlair', 26, 30, flair(4, 5, s=.8), pivot=(7, 8))
    # cards
    yield backs()
    yield shop('CardFront', *CARD, card_front())
    yield shop('CardFront_Border', 208, 288, '<rect x="4" y="4" width="200" height="280" rx="15" fill="none" stroke="#fff" stroke-width="7"/>', pivot=(4, 4))
    yield shop('CardFront_IconMask', *CARD, box(*WINDOW, 6, '#fff'))
    yield shop('CardFront_ShineMask', *CARD, box(0, 0, *CARD, 14, '#fff'))
    yield shop('CardChevron', 16, 12, path('M8,1L13,6L8,11L3,6Z', '#fff'))      # the client colours it
    for name, colour, light in (('Bronze', '#b5562f', '#e79a6a'), ('Silver', '#8d8ca3', '#dfe8f5'), ('Gold', '#e08f2c', '#ffe07a'), ('Feat', '#7d56a6', '#d0a8f4')):
        yield shop(f'CardRarityGem_{name}', 24, 26, f'<g transform="scale(.8)">{jewel(colour, light)}</g>', pivot=(-88, -175))      # on the edge of the foot, above its words
    yield shop('CardShine_Line', 140, 18, glow(140, 18), pivot=(70, 9))
    yield shop('Card_EnchantGlow', 250, 325, f'<filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="10"/></filter><rect x="30" y="30" width="{CARD[0]}" height="{CARD[1]}" rx="16" fill="#c9a6ff" filter="url(#soft)"/>', pivot=(125, 162.5))


def awning(stripes=4, w=64, h=52):
    """Cloth over the stall, in stripes that end round. The pieces continue each other."""
    o = ''
    for i in range(stripes):
        light, dark = (('#fbeccb', '#e5c99a'), ('#e2574c', '#a83240'))[i % 2]
        d = f'M{i*w},-4H{(i+1)*w}V{h-24}A{w/2},20 0 0 1 {i*w},{h-24}Z'
        o += path(d, INK, 5) + path(d, dark) + path(f'M{i*w+1.5},-4H{(i+1)*w-1.5}V{h-30}A{w/2-1.5},19 0 0 1 {i*w+1.5},{h-30}Z', light) + f'<path d="M{i*w+7},{h-27}a{w/2-7},15 0 0 0 {w-14},0" fill="none" stroke="{dark}" stroke-width="1.800" stroke-dasharray="5 4"/>'
    return o


def stall(w=60, h=60):
    """Planks in the shade of the awning, with a brass edge below."""
    planks = ''.join(f'<path d="M0,{y}H{w}" stroke="{INK}" stroke-opacity=".35" stroke-width="2"/>' for y in (14, 34))
    return f'<rect width="{w}" height="{h}" fill="#5a3b48"/>{planks}' + box(0, h - 7, w, 7, 0, INK) + box(0, h - 5, w, 3, 0, '#eeb552')


def category(state, size=56):
    """A round sign; green for what is shown."""
    on, c = state.startswith('toggled'), size / 2
    face = '#4da84a' if on else '#4b3a68' if 'hover' in state else '#33264d'
    return f'<circle cx="{c}" cy="{c}" r="{c}" fill="{INK}"/><circle cx="{c}" cy="{c}" r="{c-2}" fill="url(#brass)"/><circle cx="{c}" cy="{c}" r="{c-5}" fill="{INK}"/><circle cx="{c}" cy="{c}" r="{c-6.5}" fill="{face}"/>'


def moods(name, colours):
    return drawn(name, 40, 40, [[frame(c)] for c in colours], sheet='shopUI')


def faces(name, shapes):
    return drawn(name, 32, 32, [[path(d, '#fff')] for d in shapes], sheet='shopUI')


def backs():
    """One sequence for each kind of chest; the fifth is for feats."""
    return drawn('CardBack', *CARD, [[card_back(tone)] for tone in ('blue', 'red', 'green', 'yellow', 'plum')], sheet='shopUI')
