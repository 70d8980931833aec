"""What consoles show of the gamepad: its buttons in prompts, and the ring round what is selected."""
from interface import CREAM, INK, TONES, box
from interface_pictures import DRAWN_WITH, path, plate, still

LIME = '#cdf56a'


def own(picture):
    return picture._replace(sources=(*DRAWN_WITH, 'gamepad_pictures.py'))


def label(x, y, size, words, fill=CREAM):
    return f'<text x="{x}" y="{y + size * .35:.1f}" font-size="{size}" text-anchor="middle" font-family="Averia Sans GWF" font-weight="bold" fill="{fill}">{words}</text>'


def disc(inside, tone='dark'):
    """A round button that one looks at from above."""
    a, b = TONES[tone]
    return f'<circle cx="26" cy="26" r="25" fill="{INK}"/><circle cx="26" cy="26" r="22" fill="{b}"/><circle cx="26" cy="24.500" r="20.500" fill="{a}"/>{inside}'


def letter(name, tone):
    return disc(label(26, 25, 28, name, INK if tone == 'yellow' else CREAM), tone)


def sign(d, colour):
    return disc(f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="4.500" stroke-linejoin="round" stroke-linecap="round"/>')


def shoulder(words, high):
    """A bumper, or the higher trigger above it."""
    a, b = TONES['dark']
    y, r = (2, 16) if high else (10, 10)
    return box(1, y, 50, 50 - y, r, INK) + box(4, y + 3, 44, 44 - y, r - 3, b) + box(4, y + 3, 44, 40 - y, r - 3, a) + label(26, y / 2 + 25, 20, words)


def cross(*lit):
    """The D-pad; what one presses is light."""
    a, b = TONES['dark']
    arms = {'up': (19, 3, 14, 18), 'down': (19, 31, 14, 18), 'left': (3, 19, 18, 14), 'right': (31, 19, 18, 14)}
    o = box(16, 0, 20, 52, 6, INK) + box(0, 16, 52, 20, 6, INK) + box(19, 19, 14, 14, 0, a)
    return o + ''.join(box(*arms[k], 3, CREAM if k in lit else a) for k in arms)


def stick(words, pressed=False):
    """A stick from above: pressed down, or with arrows round it when it is moved."""
    if pressed:
        return disc(f'<circle cx="26" cy="25" r="18" fill="none" stroke="{CREAM}" stroke-width="2.500"/>' + label(26, 25, 25, words))
    arrows = ''.join(path('M26,1L31,8H21Z', CREAM, 0, f'transform="rotate({turn} 26 26)"') for turn in (0, 90, 180, 270))
    return f'<circle cx="26" cy="26" r="26" fill="{INK}"/>{arrows}<circle cx="26" cy="26" r="15" fill="{TONES["dark"][0]}"/>' + label(26, 26, 24, words)


def middle(words):
    """Select and Start: flat, and as large as their names need."""
    return box(0, 9, 52, 34, 12, INK) + box(2, 11, 48, 30, 10, TONES['dark'][0]) + label(26, 26, 17, words)


def sheet(name, faces, shoulders, start):
    """The frames have the order that GamepadUtils knows."""
    rest = [cross('down'), cross('left'), cross('up'), cross('right'), stick('L', True), stick('R', True), *(middle(w) for w in start),
            cross('up', 'down', 'left', 'right'), cross('left', 'right'), cross('up', 'down'), stick('L'), stick('R')]
    return own(still(name, 52, 52, *faces, *(shoulder(w, i < 2) for i, w in enumerate(shoulders)), *rest))


def strip():
    """Lies under a dialog's prompts, and hangs from its lower edge by a hook: the left part and the right edge keep their width."""
    edge = 'M4,0H100V{0}H46Q36,{0} 30,{1}L18,10Q13,3 4,0Z'
    return path(edge.format(46, 38), INK) + path(edge.format(43, 35).replace('M4,0', 'M11,0').replace('4,0Z', '11,0Z'), '#eeb552') + path('M15,0H100V40H47Q39,40 34,33L22,9Q19,3 15,0Z', INK) + path('M19,0H100V38H48Q41,38 36,31L25,9Q22,3 19,0Z', TONES['plum'][1]) + box(92, 0, 8, 46, 0, INK) + box(92, 40, 5, 3, 0, '#eeb552') + box(94, 0, 3, 43, 0, '#eeb552')


def pictures():
    yield own(still('ConsoleBorder', 40, 40, plate('night')))
    yield own(still('ConsoleContextBG', 100, 52, strip()))
    yield sheet('UI_Gamepad_Buttons_Xbox', (letter('X', 'blue'), letter('A', 'green'), letter('B', 'red'), letter('Y', 'yellow')), ('LT', 'RT', 'LB', 'RB'), ('Back', 'Start'))
    yield sheet('UI_Gamepad_Buttons_PS4', (sign('M16,15H36V35H16Z', '#e89ad0'), sign('M17,16L35,34M35,16L17,34', '#8fb4ff'), sign('M37,25A11,11 0 1 1 15,25A11,11 0 1 1 37,25Z', '#ff8a7a'), sign('M26,13L37,33H15Z', '#7fe0b0')), ('L2', 'R2', 'L1', 'R1'), ('Share', 'Opt'))
    yield own(still('UI_HoldRing', 64, 64, '<circle cx="32" cy="32" r="28.500" fill="none" stroke="#fff" stroke-width="6"/>'))
    ring = '<path d="{}" fill="{}" fill-rule="evenodd"/>'
    hole = 'M16,9H30Q37,9 37,16V30Q37,37 30,37H16Q9,37 9,30V16Q9,9 16,9Z'
    yield own(still('UI_GamepadFocus', 46, 46, ring.format('M16,0H30Q46,0 46,16V30Q46,46 30,46H16Q0,46 0,30V16Q0,0 16,0Z' + hole, LIME).replace('/>', ' opacity=".16"/>')
                + ring.format('M16,4H30Q42,4 42,16V30Q42,42 30,42H16Q4,42 4,30V16Q4,4 16,4Z' + hole, INK)
                + ring.format('M16,6H30Q40,6 40,16V30Q40,40 30,40H16Q6,40 6,30V16Q6,6 16,6Z' + hole, LIME)))
