"""The hero sheet: the rail with the party's portraits, the stage on which the hero stands, and what is written on."""
import meadow
from interface import INK, PANEL, box, icon, nest, panel
from interface_pictures import path, still


def sheet(name, w, h, *frames, **more):
    return still(name, w, h, *frames, sheet='shopUI', **more)


def edged(name, d, face, shine=''):
    """Any outline with the edge of a panel: ink, brass, ink."""
    def edge(colour, w):
        return f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{2*w}" stroke-linejoin="round"/>'
    return f'<clipPath id="{name}"><path d="{d}"/></clipPath><g clip-path="url(#{name})"><path d="{d}" fill="{face}"/>{shine}{edge(INK, 7)}{edge("url(#brass)", 5.5)}{edge(INK, 2.5)}</g>'


def rail(w=300, h=104):
    """Carved wood; its middle is stretched."""
    d = f'M0,{h}C40,{h-8} 44,46 52,26Q60,0 84,0H{w-84}Q{w-60},0 {w-52},26C{w-44},46 {w-40},{h-8} {w},{h}Z'
    grain = ''.join(f'<path d="M0,{y}H{w}" stroke="{c}" stroke-opacity="{a}" stroke-width="{t}"/>' for y, t, c, a in ((8.5, 3, '#fff', .28), (30, 2, INK, .13), (34, 1, '#fff', .08), (58, 1.5, INK, .13), (88, 2, INK, .16), (92, 1, '#fff', .08)))
    return edged('rail', d, 'url(#ui-wood)', grain)


def stage(w=290, h=220, scale=.43):
    """The evening meadow in a frame."""
    land = f'<svg x="6" y="6" width="{w-12}" height="{h-12}" viewBox="{960-(w-12)/scale/2} {520-(h-12)/scale} {(w-12)/scale} {(h-12)/scale}">{meadow.far()}{meadow.middle()}</svg>'
    return panel(0, 0, w, h) + f'<clipPath id="stage"><rect x="7" y="7" width="{w-14}" height="{h-14}" rx="6"/></clipPath><g clip-path="url(#stage)">{land}</g>'


def paper():
    """Parchment with small printed corners."""
    corners = ''.join(f'<path d="M0,11V4Q0,0 4,0H11" transform="translate({x},{y}) scale({sx},{sy})" fill="none" stroke="#cfa56b" stroke-width="2" stroke-linecap="round"/>' for x, y, sx, sy in ((12, 12, 1, 1), (12, 48, 1, -1), (48, 48, -1, -1)))
    return panel(0, 0, 60, 60, 'parchment', PANEL) + corners


def score(w=60, h=42):
    """An ability score: a box, and a brass tag for the bonus that hangs from its edge."""
    return nest(0, 0, w, h, 9, (0, INK), (2, 'url(#brass)'), (4, INK), (5, 'url(#ui-plum)')) + nest(w / 2 - 16, h - 6, 32, 17, 8.5, (0, INK), (2, 'url(#brass)'))


def bar(light, dark):
    return box(0, 0, 30, 23, 7, INK) + box(1.5, 1.5, 27, 20, 5.5, dark) + box(3, 2.5, 24, 9, 4, light)


def damage_type(drawing):
    """As large as it is shown: a coin of parchment on the corner of an attack."""
    return f'<circle cx="13" cy="13" r="13" fill="{INK}"/><circle cx="13" cy="13" r="11.500" fill="url(#brass)"/><circle cx="13" cy="13" r="9.500" fill="#efd9a8"/>' + icon(drawing, 4, 4, 18)


def arrow(light, dark, turn=0):
    d = 'M16,3L29,17H21.500V29H10.500V17H3Z'
    return f'<g transform="rotate({turn} 16 16)">{path(d, INK, 4)}{path(d, dark)}{path("M16,3L3,17H10.500V29H14V8Z", light)}</g>'


def pictures():
    yield sheet('AchievementNotificationIconHolder', 300, 104, rail())
    yield sheet('CharacterSheetGlow', 290, 220, stage())
    yield sheet('UI_CharacterScreen_NameBoxBackground', 60, 60, paper())
    yield sheet('UI_CharacterScreen_Stat', 60, 59, score())
    yield sheet('UI_EquipmentBox_TextBackground', 40, 40, box(0, 0, 40, 40, 10, INK) + box(2, 2, 36, 36, 8.5, '#4a3866'))
    bag = ''.join(f'<g transform="translate({22+k},{23+k}) scale(.7)"><path d="M-26,-14H26L30,20Q30,28 22,28H-22Q-30,28 -30,20Z" fill="{c}"/><path d="M-14,-14Q-14,-30 0,-30T14,-14" fill="none" stroke="{c}" stroke-width="6"/></g>' for k, c in ((1.5, '#6b5890'), (0, '#1f1632')))
    yield sheet('EmptyEquipment', 46, 46, bag, pivot=(23, 23))
    yield sheet('HealthBarFill', 30, 23, bar('#ff8a6a', '#d8324a'))
    yield sheet('ShieldBarFill', 30, 23, bar('#8fdcff', '#3a7fd0'))
    for name, drawing in (('Melee', 'sword'), ('Ranged', 'u-needles'), ('Magic', 'wand')):
        yield sheet(f'Icon_DamageType_{name}', 26, 26, damage_type(drawing), pivot=(13, 13))    # sits on the corner of its box
    yield sheet('UIPhone_BuffGreenArrow', 32, 32, arrow('#c9f58a', '#4da84a'))
    yield sheet('UIPhone_BuffRedArrow', 32, 32, arrow('#ff9a7a', '#c23a4a', 180))
    yield sheet('Icon_ValdrunBio', 64, 64, icon('book', 0, 0, 64))
    yield sheet('Icon_ValdrunShowUpcoming', 64, 64, icon('hourglass', 0, 0, 64))
    dots = ''.join(f'<circle cx="{x}" cy="{y}" r="11" fill="{INK}"/><circle cx="{x}" cy="{y}" r="9" fill="{c}"/>' for x, y, c in ((46, 18, '#ffc845'), (46, 46, '#ffc845'), (18, 18, '#2fa39c'), (18, 46, '#2fa39c')))
    yield sheet('Icon_ValdrunFormationBuffs', 64, 64, dots)
