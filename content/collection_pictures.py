"""Frames, rings and marks of the collections, and a picture for each category."""
from dialog_pictures import TICK, frame, tab
from interface import CREAM, INK, TONES, box, button, flair, icon
from interface_pictures import STATES, path, still
from kit import light

CATEGORIES = {'album': 'album', 'achievements': 'cup', 'blessings': 'bless', 'campaigns': 'map', 'heroes': 'people', 'equipment': 'g-coat', 'events': 'banner', 'familiars': 'paw', 'feats': 'star', 'quests': 'compass',
              'cores': 'cuckoo', 'monsters': 'beast', 'patrons': 'crown', 'seasons': 'petal', 'skins': 'g-hat', 'gates': 'gate', 'trials': 'torch'}


def large(name, size):
    """An icon as a picture, with a line of two or three pixels."""
    line = light('large', size / 72, max(1.4, 210 / size), (3.2, 4.2), (1.6, 2.1), 7, 'filterUnits="userSpaceOnUse" x="-20" y="-20" width="104" height="104" color-interpolation-filters="sRGB"')
    return f'<defs>{line}</defs>' + icon(name, 0, 0, size).replace('url(#icon-huge)', 'url(#large)')


def ring(size=128):
    """Empty: brass round a dark track."""
    c, band = size / 2, round(size * .105)
    return ''.join(f'<circle cx="{c}" cy="{c}" r="{c-i}" fill="{paint}"/>' for i, paint in ((0, INK), (2, 'url(#brass)'), (4.5, INK), (6, '#2b1d38'), (6 + band, INK), (8 + band, 'url(#ui-plum)')))


def ring_fill(size=128):
    c, band = size / 2, round(size * .105)
    middle = c - 6 - band / 2
    return ''.join(f'<circle cx="{c}" cy="{c}" r="{r}" fill="none" stroke="{colour}" stroke-width="{w}"/>' for r, w, colour in ((middle, band, '#eb9a34'), (middle + band * .2, band * .38, '#ffe07a')))


def chain(size=60):
    """Across the corner of a box, which cuts it off. Grey like what it locks."""
    def link(k, colour, w):
        if k % 28:
            return f'<rect x="{k-10}" y="-6" width="20" height="12" rx="6" fill="none" stroke="{colour}" stroke-width="{w}"/>'
        return f'<path d="M{k-9},0h18" stroke="{colour}" stroke-width="{w}" stroke-linecap="round"/>'
    return f'<g transform="translate({size/2},{size/2}) rotate(45)">' + ''.join(link(k, c, w) for k in range(-70, 71, 14) for c, w in ((INK, 8), ('#a9a3b8', 4))) + '</g>'


def knob(size=38):
    c = size / 2
    return f'<circle cx="{c}" cy="{c}" r="{c}" fill="{INK}"/><circle cx="{c}" cy="{c}" r="{c-2}" fill="#a8662f"/><ellipse cx="{c}" cy="{c-1.5}" rx="{c-2}" ry="{c-3.5}" fill="url(#brass)"/><circle cx="{c}" cy="{c-1.5}" r="{c*.26:.1f}" fill="{INK}" opacity=".45"/>'


def track(on, w=76, h=38):
    """The groove that the knob slides in."""
    o = box(0, 0, w, h, h / 2, INK) + box(2, 2, w - 4, h - 4, h / 2 - 2, '#6d5590') + box(4, 4, w - 8, h - 8, h / 2 - 4, '#4da84a' if on else '#241a38')
    return o + (box(8, 5, w - 16, 10, 5, '#a6e05e', 'opacity=".55"') if on else '')


def quest_mark(line, paper):
    return box(0, 0, 18, 18, 5, INK) + box(1.5, 1.5, 15, 15, 3.5, line) + box(4, 4, 10, 10, 1, INK) + box(5, 5, 8, 8, 1, paper)


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    # the client colours the line
    for name, thick in (('RoundedContainerBoxThin', 1), ('RoundedContainerBox', 2), ('RoundedContainerBoxThick', 4)):
        yield shop(name, 40, 40, frame('#fff', 2, thick))
    yield shop('GuideQuests_GoldenBorderDecoration', 110, 110, ''.join(flair(x, y, sx, sy, .85) for x, y, sx, sy in ((8, 8, 1, 1), (102, 8, -1, 1), (8, 102, 1, -1), (102, 102, -1, -1))))    # 11 outside the box
    yield shop('CollectionsArrowLarge', 32, 54, '<path d="M8,9l17,18l-17,18" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>')
    yield shop('CollectionsLockedChains', 60, 60, chain(), pivot=(30, 30))
    yield shop('CircleProgressBarBorder', 128, 128, ring(), pivot=(64, 64))
    yield shop('CircleProgressBarInner', 128, 128, ring_fill(), pivot=(64, 64))
    yield shop('Collections_BarFull', 20, 20, box(0, 0, 20, 20, 10, '#4da84a') + box(3, 1, 14, 8.5, 4.25, '#a6e05e'))
    yield shop('Collections_Switch', 76, 38, track(False), track(True))
    yield shop('Collections_SwitchKnob', 38, 38, knob())
    pointer = 'M12.7,20L25,11.7V28.3Z'
    yield shop('Collections_BackButton', 40, 40, *(button(0, 0, 40, 40, 'dark', s, r=20) + f'<g transform="translate(0,{-2 + 3 * s.startswith("toggled")})">' + path(pointer, INK, 6.5) + path(pointer, CREAM, 2.5) + '</g>' for s in STATES))
    yield shop('Collections_Checkmark', 64, 64, f'<circle cx="32" cy="32" r="32" fill="{INK}"/><circle cx="32" cy="32" r="29" fill="{CREAM}"/><circle cx="32" cy="32" r="25" fill="{TONES["green"][1]}"/><g transform="translate(16,16)">{path(TICK, CREAM)}</g>')
    yield shop('Collections_QuestMark', 18, 18, quest_mark('#b98a58', '#ecd3a0'), quest_mark('#7fa3d6', '#bfd2ee'), quest_mark('#f2a92b', '#f7cd6c'))
    yield shop('Collections_TabWaits', 40, 40, *(tab(s) if s.startswith('toggled') else tab(s).replace('#3d3059', '#c9853a').replace('#54407a', '#dd9a4b').replace('#96704a', 'url(#brass)') for s in STATES))
    for name, sign in CATEGORIES.items():
        size = 192 if name == 'quests' else 128
        yield still(f'Collections_{name}', size, size, large(sign, size), sheet='IconPack')
