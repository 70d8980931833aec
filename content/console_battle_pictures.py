"""The battle's screen on consoles: its bars and boxes at the top, and what lies on the strip and the cards below."""
import interface_pictures
from interface import CREAM, INK, TONES, box, button, flair, icon, inset, text
from interface_pictures import DRAWN_WITH, STATES, drawn, hero_circle, path, plate, still

GREEN, LIME, HONEY = '#a6e05e', '#cdf56a', '#ffc845'


def own(picture):
    return picture._replace(sources=(*DRAWN_WITH, 'console_battle_pictures.py'))


def pill(colour, w=79, h=28):
    return box(0, 0, w, h, h / 2, colour)


def juice(light, dark, w=79, h=28):
    """Fills a bar with round ends."""
    return pill(dark) + box(4, 2.5, w - 8, h * .42, h * .2, light)


def marker(tone):
    return button(0, 0, 52, 52, tone)


def completed():
    return icon('tick', 31, 30, 22)


def here():
    """Points at the number from above."""
    shape = 'M19,4H33L26,12Z'
    return path(shape, INK, 4) + path(shape, CREAM)


def flag(words=''):
    """Hangs over a card's upper edge: enough gold for the next level."""
    wide = 86 if words else 34

    def shape(k):
        return f'M{k+1},{k+1}H{wide-k+1}V{31-k}L{wide/2+1},{38-k}L{k+1},{31-k}Z'
    return path(shape(0), INK, 2) + path(shape(2), GREEN) + path(shape(4), '#3f9a4a') + icon('up', 7, 6, 22) + (text(58, 23, 14, words) if words else '')


def shade(w=26, h=160):
    """Falls on the card below; the client turns it round for the left side."""
    return f'<linearGradient id="shade"><stop offset="0" stop-color="#150d24" stop-opacity=".7"/><stop offset="1" stop-color="#150d24" stop-opacity="0"/></linearGradient><rect width="{w}" height="{h}" fill="url(#shade)"/>'


def disc(r, *layers):
    return ''.join(f'<circle cx="32" cy="32" r="{r-k}" fill="{paint}"/>' for k, paint in layers)


def ring(r, thick, colour):
    return f'<circle cx="32" cy="32" r="{r-thick/2}" fill="none" stroke="{colour}" stroke-width="{thick}"/>'


def chosen_place():
    return (f'<ellipse cx="60" cy="28" rx="59" ry="27" fill="{LIME}" opacity=".3"/><ellipse cx="60" cy="28" rx="54" ry="23" fill="#4f7a3a" stroke="{INK}" stroke-width="7"/>'
            f'<ellipse cx="60" cy="28" rx="54" ry="23" fill="none" stroke="{LIME}" stroke-width="3.500"/>')


def corner():
    """The right end of a box that runs off the screen at the left; cut in nine."""
    return plate('plum', 100, 100) + flair(96, 96, -1, -1, .9) + flair(96, 4, -1, 1, .9)


def stick(words='R'):
    """The right stick, pushed to the right."""
    return f'<circle cx="22" cy="22" r="21" fill="{INK}"/><circle cx="22" cy="21" r="17" fill="{TONES["dark"][0]}"/>' + text(22, 28, 19, words, line=0) + path('M48,12L60,22L48,32Z', INK, 5) + path('M48,12L60,22L48,32Z', CREAM)


def line(fade_left=True):
    start = 0 if fade_left else 1
    return (f'<linearGradient id="thread"><stop offset="0" stop-color="#eeb552" stop-opacity="{start}"/><stop offset=".5" stop-color="#eeb552"/><stop offset="1" stop-color="#eeb552" stop-opacity="0"/></linearGradient>'
            f'<rect width="120" height="2" fill="url(#thread)"/>')


def pictures():
    made = [
        # bars and boxes at the top
        still('MainScreen_AreaBG', 79, 28, pill('#2b1d38')),
        still('MainScreen_AreaBorder', 85, 34, '<rect x="1.500" y="1.500" width="82" height="31" rx="15.500" fill="none" stroke="%s" stroke-width="3"/>' % INK),
        still('MainScreen_ProgressBar_Green', 79, 28, juice(GREEN, '#4da84a')),
        still('MainScreen_ProgressBar_Yellow', 79, 28, juice('#ffe07a', '#eb9a34')),
        drawn('MainScreen_AreaCircle', 52, 52, [[marker(t)] for t in ('green', 'yellow', 'dark')], pivot=(26, 26)),
        drawn('MainScreen_AreaMarker', 52, 52, [[completed()], [here()]], pivot=(26, 26)),
        drawn('MainScreen_Icon_Area', 38, 38, [[icon(name, 0, 0, 38)] for name in ('padlock-open', 'lock', 'skull')], pivot=(19, 19)),
        still('MainScreen_QuestDPSBG', 100, 100, corner()),
        still('ConsoleActiveBuffBackground', 46, 46, box(0, 0, 46, 46, 9, '#f0dcae') + box(2, 2, 42, 18, 7, '#fff', 'opacity=".25"'), pivot=(23, 23)),
        still('ConsoleActiveBuffBorder', 46, 46, ''.join(f'<rect x="{k}" y="{k}" width="{46-2*k}" height="{46-2*k}" rx="{9-k/2}" fill="none" stroke="{c}" stroke-width="{t}"/>' for k, t, c in ((2.5, 5, INK), (2.75, 2.5, 'url(#brass)'))), pivot=(23, 23)),
        still('ConsoleRightArrow', 92, 80, *(button(6, 4, 80, 70, 'green', s, r=16) + icon('up', 18, 8 + 3 * s.startswith('toggled'), 56, turn=90) for s in STATES)),
        still('Button_XBOX_RSRight', 64, 44, stick()),
        # cards
        still('LevelUpdateIcon', 90, 42, flag('LEVEL')),
        still('LevelUpdateIcon_NoText', 38, 42, flag()),
        still('ConsoleValdrunBarSideFade', 26, 160, shade()),
        still('MainScreen_BorderLittleArrow', 20, 24, path('M3,3L16,12L3,21Z', INK, 5) + path('M3,3L16,12L3,21Z', HONEY)),
        still('ConsoleBuffBackground', 40, 40, inset(0, 0, 40, 40, 9, '#33264d')),
        still('ConsoleUpgradeArrow', 20, 20, path('M10,2L18,11H13V18H7V11H2Z', INK, 3) + path('M10,2L18,11H13V18H7V11H2Z', GREEN)),
        still('ConsoleSeperatorLine', 120, 2, line()),
        still('ConsoleSeperatorLineLeft', 120, 2, line(False)),
        still('ConsoleUpgradeUnlockedBG', 40, 40, plate('plum')),
        still('ConsoleUpgradeUnlockArrow', 34, 20, path('M0,0H34L17,20Z', INK) + path('M4,0H30L17,16Z', '#eeb552') + path('M8,0H26L17,11Z', TONES['plum'][1])),
        # the strip of ultimates; the client colours border and ring
        still('UltimateCircleBG', 64, 64, disc(26, (0, 'url(#ui-red)')), pivot=(32, 32)),
        still('UltimateCircleBorder', 64, 64, ring(32, 7, INK) + ring(30, 3, '#fff'), pivot=(32, 32)),
        still('UltimateCircleMask', 64, 64, ring(31.5, 6, '#fff'), pivot=(32, 32)),
        still('UltimateCooldownDot', 14, 14, f'<circle cx="7" cy="7" r="6.500" fill="{INK}"/><circle cx="7" cy="7" r="4" fill="{CREAM}"/>', pivot=(7, 7)),
        still('ConsoleUltimateDamageIcon', 64, 64, icon('swords', 0, 0, 64)),
        still('ConsoleUltimateCooldownIcon', 64, 64, icon('clock', 0, 0, 64)),
        # the battlefield
        still('ConsoleHeroCircleHover', 120, 56, hero_circle(), chosen_place(), pivot=(60, 28)),
        still('ConsoleEnemyCircleHover', 120, 56, chosen_place().replace(LIME, '#ff8a6a').replace('#4f7a3a', '#7a3a3a'), pivot=(60, 28)),
        still('AreaCompleteCheck', 48, 48, icon('tick', 0, 0, 48), pivot=(24, 24)),
    ]
    made += [p._replace(name='Console' + p.name) for p in interface_pictures.pictures() if p.name.startswith('HealthBar')]    # the same ones
    yield from map(own, made)
