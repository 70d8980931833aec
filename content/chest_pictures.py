"""Chests that burst open, what flies out of them, and the marks of the dialogs round them."""
import math
import random

import chests
from dialog_pictures import frame, glow
from effect_pictures import puff
from interface import CREAM, INK, box, button, icon, text
from interface_pictures import STATES, drawn, path, still
from pictures import Frame, Picture

DRAWN_WITH = 'art/chests.py', 'art/interface.py', 'art/kit.py'
BELOW = 240     # the client places what is that far above a chest's ground


def chest(name, kind):
    """Two sequences: closed, and how it opens."""
    def sequences():
        def at(svg, up=0):
            return Frame(svg, chests.WIDE, chests.HIGH, chests.WIDE / 2, chests.FOOT - BELOW + up)
        return [[at(chests.frame(kind, chests.closed))], [at(svg, up) for svg, count, up in chests.opening(kind) for _ in range(count)]]
    return Picture(name, f'Chests/{name}', DRAWN_WITH, sequences)


def standing(name, kind, draw, low=BELOW):
    return Picture(name, 'shopUI', DRAWN_WITH, lambda: [[Frame(chests.frame(kind, draw), chests.WIDE, chests.HIGH, chests.WIDE / 2, chests.FOOT - low)]])


def star(size, n, inner, seed):
    """Beams of uneven length round a bright middle."""
    r, c = random.Random(seed), size / 2
    o = '<radialGradient id="beam" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="{0}"><stop offset="0" stop-color="#fffbe6"/><stop offset=".5" stop-color="#ffe08a" stop-opacity=".75"/><stop offset="1" stop-color="#ffc24a" stop-opacity="0"/></radialGradient>'.format(c)
    o += f'<circle r="{c*.8}" fill="url(#glow-gold)"/>'
    for i in range(n):
        a, long, wide = 2 * math.pi * i / n, c * (r.uniform(.82, 1) if i % 2 else r.uniform(.5, .7)), c * inner
        x, y = math.cos(a), math.sin(a)
        o += f'<path d="M{-y*wide:.1f},{x*wide:.1f}L{x*long:.1f},{y*long:.1f}L{y*wide:.1f},{-x*wide:.1f}Z" fill="url(#beam)"/>'
    return f'<g transform="translate({c},{c})">{o}<circle r="{c*.2}" fill="#fffbe6"/></g>'


def stamp(word, colour):
    """A word stamped across a card."""
    w = len(word) * 11.5 + 26
    o = box(0, 0, w, 34, 6, '#fff6e2', 'opacity=".94"') + f'<rect x="1.750" y="1.750" width="{w-3.5}" height="30.500" rx="5" fill="none" stroke="{colour}" stroke-width="3.500"/><rect x="5.500" y="5.500" width="{w-11}" height="23" rx="3" fill="none" stroke="{colour}" stroke-width="1.400"/>'
    return w, o + text(w / 2, 23.5, 18, word, colour, line=0)


PIPS = {1: [(0, 0)], 2: [(-1, -1), (1, 1)], 3: [(-1, -1), (0, 0), (1, 1)], 4: [(-1, -1), (1, -1), (-1, 1), (1, 1)], 5: [(-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)], 6: [(-1, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (1, 1)]}


def die(value, turn=0, up=0, wide=1):
    """A wooden one, cut by hand."""
    pips = ''.join(f'<circle cx="{x*20}" cy="{y*20}" r="8" fill="{INK}"/>' for x, y in PIPS[value])
    shade = f'<ellipse cx="84" cy="138" rx="{46-up*.12:.0f}" ry="9" fill="#2a1930" opacity=".45"/>'
    return shade + f'<g transform="translate(80,{96-up}) rotate({turn}) scale({wide},1)">' + box(-42, -42, 84, 84, 16, INK) + box(-38, -38, 76, 76, 13, '#b98a58') + box(-38, -38, 70, 70, 13, '#e9c98a') + pips + '</g>'


def rolls(value):
    """It is thrown until frame 15, tumbles until 25, and lies still from 34 on."""
    faces = (3, 6, 2, 5, 1, 4)
    thrown = [die(faces[i // 3 % 6], i * 36, 50 * math.sin(math.pi * i / 15)) for i in range(15)]
    tumbling = [die(faces[i // 2 % 6], i * 36, 14 * abs(math.sin(math.pi * i / 5))) for i in range(10)]
    settling = [die(value, turn, up, wide) for turn, up, wide in ((-40, 10, 1), (-24, 14, 1), (-10, 10, 1), (0, 0, 1.08), (6, 0, 1.03), (3, 0, 1), (0, 0, 1), (0, 0, 1), (0, 0, 1), (0, 0, 1))]
    return thrown + tumbling + settling


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    for name, kind in (('OpeningSilver', 'silver'), ('OpeningGold', 'gold'), ('OpeningSoup', 'soup'), ('OpeningBoots', 'boots'), ('OpeningWorks', 'works'), ('OpeningResin', 'resin'), ('PresentChest', 'present'), ('CodeRedemptionChest', 'code')):
        yield chest(name, kind)
    yield standing('CodeRedemptionChest_Store', 'code', chests.closed)
    yield standing('GoldChest', 'gold', chests.closed)
    yield drawn('Die', 160, 160, [rolls(value) for value in PIPS], (80, 96), 'Chests/Die', False)
    # the burst, and what it throws out: white where the client colours it
    yield shop('ChestOpenEffect_Burst', 220, 220, star(220, 18, .07, 4), pivot=(110, 110))
    yield shop('UI_ChestOpen_Explosion', 220, 220, star(220, 14, .09, 7), pivot=(110, 110))
    yield shop('ChestOpenEffect_Haze', 200, 200, glow(200, 200, '#ffe6a8', .8), pivot=(100, 100))
    for i, (w, h) in enumerate(((46, 6), (34, 5), (26, 7), (56, 4)), 1):
        yield shop(f'ChestOpenEffect_Streak{i}', w, h, path(f'M0,{h/2}Q{w*.7},0 {w},{h/2}Q{w*.7},{h} 0,{h/2}Z', '#fff'), pivot=(w / 2, h / 2))
    yield shop('ChestOpenEffect_Dot1', 14, 14, glow(14, 14), pivot=(7, 7))
    yield shop('ChestOpenEffect_Dot2', 12, 18, path('M6,0Q6,9 12,9Q6,9 6,18Q6,9 0,9Q6,9 6,0Z', '#fff', .8), pivot=(6, 9))
    yield shop('ChestOpenEffect_Dot3', 8, 8, '<circle cx="4" cy="4" r="3" fill="#fff"/>', pivot=(4, 4))
    # cards
    for name, word, colour, sign in (('Duplicate', 'Duplicate', '#cf3f4a', 'swap'), ('Upgrade', 'Upgraded', '#3f8a55', 'up')):
        w, drawn_stamp = stamp(word, colour)
        yield shop(f'LootCard_{name}Stamp', w, 34, drawn_stamp, pivot=(w / 2, 17))
        yield shop(f'LootCard_{name}Stamp_Icon', 56, 56, f'<circle cx="28" cy="28" r="28" fill="#fff6e2"/><circle cx="28" cy="28" r="26" fill="none" stroke="{colour}" stroke-width="4"/>' + icon(sign, 11, 11, 34), pivot=(28, 28))
    # the more gold or gems, the more of them; as large as fits, since a card is drawn small in a list
    def heap(name, count, size):
        places = sorted([(32, 64), (82, 70), (56, 36), (14, 34), (98, 38)][:count], key=lambda p: p[1])
        lines = tuple(zip(*places))
        scale = min(2, *((whole - 8) / (size + max(line) - min(line)) for whole, line in zip((160, 128), lines)))
        left, top = ((whole - scale * (size + min(line) + max(line))) / 2 for whole, line in zip((160, 128), lines))
        return ''.join(icon(name, scale * x + left, scale * y + top, scale * size) for x, y in places)

    yield shop('gold_card', 64, 64, icon('coin', 0, 0, 64))
    for i in range(1, 6):
        yield shop(f'gold_card_{i}', 160, 128, heap('coins', i, 54))
    for i in (1, 2):
        yield shop(f'gems_card_{i}', 160, 128, heap('gem', 2 * i + 1, 52))
    w, h = 200, 280
    yield shop('CardGlow', w + 80, h + 80, f'<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="13"/></filter><rect x="32" y="32" width="{w+16}" height="{h+16}" rx="20" fill="#fff" filter="url(#soft)"/>', pivot=(40, 40))
    yield shop('SmokeEffect', 72, 72, '<filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="2.500"/></filter>' + f'<g filter="url(#soft)" opacity=".55">{path(puff(36, 36, 24, 22, 3), "#fff")}</g>', pivot=(36, 36))
    yield shop('UI_HeroHolder', 64, 64, f'<circle cx="32" cy="32" r="32" fill="{INK}"/><circle cx="32" cy="32" r="30" fill="url(#brass)"/><circle cx="32" cy="32" r="27.500" fill="{INK}"/><circle cx="32" cy="32" r="27" fill="#f3d9a6"/>')
    yield drawn('CompactHeroEquipment_Shine', 40, 40, [[frame(colour, 0, 2)] for colour in ('#eef6ff', '#ffc93c')], sheet='shopUI')    # shiny, golden
    # the sidebar
    yield shop('BGThick_Solid_BreakLine', 12, 40, box(0, 0, 12, 40, 0, INK) + '<linearGradient id="felt"><stop offset="0" stop-color="#fff0b8"/><stop offset=".35" stop-color="#eeb552"/><stop offset="1" stop-color="#a8662f"/></linearGradient>' + box(2.5, 0, 7, 40, 0, 'url(#felt)'))
    yield shop('Button_ScrollArrow', 24, 24, *(button(0, 0, 24, 24, 'blue', s) + path('M9,6L17,12L9,18Z', CREAM, 1.5) for s in STATES))
