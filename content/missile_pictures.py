"""What the abilities and attacks of heroes throw, and what it leaves: missiles, blows, sparks, marks on the ground.

Most are one of a few drawings in other colours, each a file of its own that the client fetches when a hero first needs
it. What flies looks to the right; 'falling' drawings look down, 'back' ones and feathers to the left, and one pillar lies,
as the client turns them. A 'blow' is drawn at the middle of the one who is struck, a 'hit' above his feet. A new one is a
line in a table below, and one in tables/graphic.json."""
import math
import random
from functools import cache, partial

from effect_pictures import burning, cloud, ease, flying, glint, puff, spikes, strike, stunned
from interface import INK, icon
from interface_pictures import DRAWN_WITH, drawn, path
from kit import PALETTE, limb, smooth

# From the light to the dark: glow, light, middle, deep.
TONES = {
    'fire': ('#fffbe0', '#ffe48a', '#fba23f', '#d9532c'), 'sun': ('#fffef2', '#fff0b0', '#ffc845', '#e08f2c'), 'ice': ('#ffffff', '#dff6ff', '#7fd0ff', '#3f72b8'),
    'storm': ('#ffffff', '#dfeaff', '#9ab4ff', '#5a5fc0'), 'leaf': ('#f6ffc8', '#d6f08a', '#7fae45', '#3f8a55'), 'plum': ('#f7e6ff', '#d3b0f0', '#9a68cc', '#5a3768'),
    'pink': ('#fff0f6', '#ffc4d8', '#e87a94', '#a33c68'), 'red': ('#ffe9c0', '#ff9a86', '#e0503c', '#962c3c'), 'bone': ('#ffffff', '#fdf8ea', '#d9cfc0', '#8d8ca3'),
    'sea': ('#f0fffc', '#b6f0e2', '#2c9a96', '#1f5f73'), 'earth': ('#f3e2be', '#d2b58c', '#9c7a5c', '#5e3d36'), 'smoke': ('#f4eef6', '#c9c0d8', '#8a7fa8', '#5a4f73'),
}


def comet(tones, n=4):
    """A head of light, and what it leaves behind."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(n):
        o = f'<circle cx="76" cy="24" r="22" fill="{middle}" opacity=".28"/>'
        for k, tone in ((4, deep), (3, deep), (2, middle), (1, middle), (0, light)):
            wob = 2.4 * math.sin(i * math.pi / 2 + k * 1.3)
            o += path(puff(76 - k * 15, 24 + wob * k * .5, 14 - k * 2.5, 11.5 - k * 2, k + i * 5, 8, .3), tone)
        out.append(o + path(puff(79, 23, 8, 6.8, i, 7), glow))
    return out


def turned(frames, how):
    return [f'<g transform="{how}">{frame}</g>' for frame in frames]


def orb(tones, n=8):
    """A ball with something turning in it."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(n):
        a = 2 * math.pi * i / n
        out.append(f'<circle cx="28" cy="28" r="27" fill="{middle}" opacity=".25"/><circle cx="28" cy="28" r="18" fill="{INK}"/><circle cx="28" cy="28" r="15.500" fill="{middle}"/>'
                   f'<path d="M28,12.500A15.500,15.500 0 0 1 28,43.500A19,19 0 0 0 28,12.500Z" fill="{deep}" opacity=".7"/>'
                   + path(puff(28 + 5 * math.cos(a), 28 + 5 * math.sin(a), 7, 6, 3, 6, .35), light) + f'<circle cx="22" cy="21" r="4" fill="{glow}"/>')
    return out


def blow(tones, size=130, bits=True):
    """A burst with coloured smoke in it."""
    glow, light, middle, deep = TONES[tones]
    smoke = cloud(size, 14, (deep, middle, light), 6, .1, bits=(light, glow) if bits else None)
    last = path(spikes(size / 2, size / 2, size * .2, 4), glow, 0, 'opacity=".8"')      # without ink, so that the smoke stays clear
    flash = strike(size, 8, 3, (middle, glow), .8)[:3] + [last]
    return [a + b for a, b in zip(smoke, flash + [''] * 10)]


def mote(tones):
    """One spark of many: the client turns, colours and fades it."""
    glow, light, middle, _ = TONES[tones]
    return [f'<circle cx="16" cy="16" r="15" fill="{middle}" opacity=".3"/><circle cx="16" cy="16" r="9" fill="{light}" opacity=".7"/>' + glint(16, 16, 11, glow)]


def wisp(tones, seed=1):
    """A piece of breath or smoke, without ink, since many lie over each other."""
    glow, light, middle, deep = TONES[tones]
    return [path(puff(30, 30, 25, 23, seed, 9), deep, 0, 'opacity=".55"') + path(puff(28, 28, 20, 18, seed + 1, 8), middle, 0, 'opacity=".8"') + path(puff(25, 25, 12, 10, seed + 2, 7), light) + path(puff(23, 23, 5, 4, seed + 3, 6), glow)]


def jag(tones, seed, w=90, h=44):
    """A piece of lightning from the left edge to the right one, so that many make a line."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(4):
        r = random.Random(seed * 9 + i)
        points = [(x, h / 2 + (0 if x in (0, w) else r.uniform(-.34, .34) * h)) for x in (0, w * .2, w * .42, w * .6, w * .82, w)]
        line = 'M' + 'L'.join(f'{x:.1f},{y:.1f}' for x, y in points)
        x, y = points[r.randint(1, 4)]
        twig = f'M{x:.1f},{y:.1f}l{r.uniform(8, 16):.1f},{r.choice((-1, 1)) * r.uniform(8, 13):.1f}'
        out += [''.join(f'<path d="{d}" fill="none" stroke="{c}" stroke-width="{s}" stroke-linejoin="round" opacity="{o}"/>' for d, c, s, o in
                        ((line, middle, 15, .3), (line, deep, 7.5, 1), (twig, middle, 3, .9), (line, light, 4.5, 1), (line, glow, 2, 1)))] * 2
    return out


def ray(tones, w=64, h=36):
    """A piece of a beam; waves run along it."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(8):
        wave = 'M' + 'L'.join(f'{x},{h / 2 + 4 * math.sin(2 * math.pi * (x / w - i / 8)):.1f}' for x in range(0, w + 1, 4))
        out.append(f'<path d="M0,{h/2}H{w}" stroke="{middle}" stroke-width="{h*.8:.0f}" opacity=".28"/><path d="M0,{h/2}H{w}" stroke="{deep}" stroke-width="15"/><path d="M0,{h/2}H{w}" stroke="{light}" stroke-width="9"/><path d="{wave}" fill="none" stroke="{glow}" stroke-width="4"/>')
    return out


def shaft(tones, kind='arrow'):
    """Arrows, spears, knives, bolts."""
    _, light, middle, deep = TONES[tones]
    both = lambda d, fill: path(d, INK, 5) + path(d, fill)
    if kind == 'knife':
        blade, grip = smooth([(88, 14, True), (70, 7, False), (36, 7.5, True), (36, 20.5, True), (70, 20, False)]), limb('10,14,4.500 34,14,4')
        return [both(grip, PALETTE['brown']) + both(blade, PALETTE['steel']) + path(smooth([(88, 14, True), (70, 7, False), (36, 7.5, True), (36, 12, True)]), '#f4f8ff') + both(limb('36,5,2.600 36,23,2.600'), middle)]
    if kind == 'spear':
        tip = smooth([(112, 14, True), (90, 5, True), (78, 14, True), (90, 23, True)])
        return [both(limb('4,14,2.800 84,14,3'), '#b98a58') + both(tip, PALETTE['steel']) + path('M112,14L90,5L84,14Z', '#f4f8ff') + both(limb('70,9,2.400 76,19,2.400'), middle)]
    if kind == 'quill':
        return [both(limb('6,14,2.600 60,14,3.600 92,14,0'), light) + path(limb('22,14,2 34,14,2.800'), deep) + path(limb('46,14,2.600 56,14,3'), deep)]
    if kind == 'hammer':
        return [f'<g transform="rotate({k * 30} 36 36)">' + both(limb('36,62,4 36,24,4'), PALETTE['brown']) + both('M14,8H58V28H14Z', PALETTE['steel']) + path('M14,8H58V14H14Z', '#f4f8ff') + path('M30,8H42V28H30Z', middle) + '</g>' for k in range(12) for _ in (1, 2)]
    feather = smooth([(4, 5, True), (16, 5, True), (25, 14, True), (16, 23, True), (4, 23, True), (11, 14, True)])
    tip = smooth([(90, 14, True), (68, 5.5, True), (72, 14, True), (68, 22.5, True)])
    return [both(feather, middle) + path('M4,5H16L25,14H11Z', light) + both(limb('14,14,2 70,14,2'), '#b98a58') + both(tip, PALETTE['steel']) + path('M90,14L68,5.500L72,14Z', '#f4f8ff')]


def tumbling(drawing, size=44):
    return [icon(drawing, 32 - size / 2, 32 - size / 2, size, turn=k * 30) for k in range(12) for _ in (1, 2)]


def stone_ball(tones, n=8):
    """A rock that turns in the air, with or without a tail of fire."""
    glow, light, middle, deep = TONES[tones]
    return [f'<g transform="rotate({360 * i / n:.0f} 32 32)">' + path(spikes(32, 32, 24, 4, 8, .14), INK, 5) + path(spikes(32, 32, 24, 4, 8, .14), middle) + path(spikes(38, 38, 14, 6, 7, .2), deep) + '</g>' + path(puff(25, 24, 9, 6, 3, 6), light) for i in range(n) for _ in (1, 2)]


def bolt_from_above(tones):
    """Lightning that strikes the ground: it comes, stands and goes out."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(14):
        r = random.Random(7 + i // 3)
        reach = min(1, (i + 1) / 3)
        points = [(50 + (0 if y in (0, 300) else r.uniform(-20, 20)), y * reach) for y in (0, 50, 95, 150, 200, 250, 300)]
        line, left = 'M' + 'L'.join(f'{x:.1f},{y:.1f}' for x, y in points), 1 if i < 8 else (14 - i) / 7
        o = ''.join(f'<path d="{line}" fill="none" stroke="{c}" stroke-width="{s * left:.1f}" stroke-linejoin="round" opacity="{a}"/>' for c, s, a in ((middle, 26, .3), (deep, 12, 1), (light, 8, 1), (glow, 3.5, 1)))
        if reach == 1:
            o += f'<ellipse cx="50" cy="301" rx="{26 + 18 * ease(i / 14):.1f}" ry="9" fill="{light}" opacity="{.6 * left:.2f}"/>' + path(spikes(50, 298, 22 * left, i, 9, .5, .6), glow)
        out.append(o)
    return out


def pillar(tones):
    """Light or fire that falls from the sky on one spot."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(18):
        grown, left = ease(min(1, (i + 1) / 5)), min(1, (18 - i) / 8)
        o = f'<ellipse cx="60" cy="262" rx="{54 * grown:.1f}" ry="{17 * grown:.1f}" fill="{middle}" opacity="{.5 * left:.2f}"/>'
        for wide, tone, a in ((40, middle, .45), (27, light, .75), (12, glow, 1)):
            w = wide * grown * left
            o += path(smooth([(60 - w * .6, 0, True), (60 + w * .6, 0, True), (60 + w, 200, False), (60 + w * .8, 262, False), (60, 270, False), (60 - w * .8, 262, False), (60 - w, 200, False)]), tone, 0, f'opacity="{a}"')
        for k in range(5):
            t = (i / 18 + k * .21) % 1
            o += glint(60 + 34 * math.sin(k * 2.3), 250 - 210 * t, 9 * math.sin(math.pi * t) * left + .5, glow)
        out.append(o)
    return out


def pool(tones, w=200, h=70):
    """A puddle on the road, in which bubbles rise."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(12):
        edge = smooth([(w / 2 + w * .43 * (1 + .07 * math.sin(3 * a + 1)) * math.cos(a), h / 2 + h * .42 * (1 + .08 * math.cos(2 * a)) * math.sin(a), False) for a in (2 * math.pi * k / 10 for k in range(10))])
        o = path(edge, INK, 5) + path(edge, deep) + f'<g transform="translate({w*.04:.0f},{h*.03:.0f}) scale(.9,.84)">{path(edge, middle)}</g>'
        for k in range(4):
            t = (i / 12 + k * .27) % 1
            x, y, s = w * (.22 + .19 * k), h * (.42 + .2 * (k % 2)), 8 * math.sin(math.pi * t)
            o += f'<ellipse cx="{x:.0f}" cy="{y:.0f}" rx="{s + .5:.1f}" ry="{s * .6 + .4:.1f}" fill="{light}"/><ellipse cx="{x - s * .3:.1f}" cy="{y - s * .25:.1f}" rx="{s * .3 + .2:.1f}" ry="{s * .2 + .2:.1f}" fill="{glow}"/>'
        out += [o] * 2
    return out


def ring(tones, w=150, h=56):
    """A circle on the ground about somebody; lights go round it."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(24):
        o = f'<ellipse cx="{w/2}" cy="{h/2}" rx="{w*.46:.0f}" ry="{h*.42:.0f}" fill="{middle}" opacity=".25"/><ellipse cx="{w/2}" cy="{h/2}" rx="{w*.44:.0f}" ry="{h*.4:.0f}" fill="none" stroke="{deep}" stroke-width="6"/><ellipse cx="{w/2}" cy="{h/2}" rx="{w*.44:.0f}" ry="{h*.4:.0f}" fill="none" stroke="{light}" stroke-width="3"/>'
        out.append(o + ''.join(glint(w / 2 + w * .44 * math.cos(a), h / 2 + h * .4 * math.sin(a), 8 + 2 * math.sin(a), glow) for a in (2 * math.pi * (i / 24 + k) / 5 for k in range(5))))
    return out


def gathering(tones):
    """Light runs together for 24 drawings, which is when an orb leaves it, and is gone after 6 more."""
    glow, light, middle, _ = TONES[tones]
    out = []
    for i in range(24):
        t = ease(i / 23)
        o = f'<circle cx="65" cy="65" r="{6 + 24 * t:.1f}" fill="{middle}" opacity="{.2 + .3 * t:.2f}"/><circle cx="65" cy="65" r="{2 + 15 * t:.1f}" fill="{light}" opacity="{.4 + .5 * t:.2f}"/>'
        out.append(o + ''.join(glint(65 + far * math.cos(a), 65 + far * math.sin(a), 9 - 3 * t, glow, min(1, .3 + 2 * t)) for far, a in ((54 * (1 - t) + 8, 2 * math.pi * k / 7 + 3 * t + k % 2 * .3) for k in range(7))))
    for i in range(6):
        out.append(f'<circle cx="65" cy="65" r="{26 + 6 * i}" fill="none" stroke="{light}" stroke-width="{6 - i}" opacity="{.8 - .16 * i:.2f}"/>')
    return out


def shell(tones, w=110, h=130):
    """A bubble about somebody that keeps blows off."""
    glow, light, middle, deep = TONES[tones]
    return [f'<ellipse cx="55" cy="65" rx="50" ry="60" fill="{middle}" opacity=".2"/><ellipse cx="55" cy="65" rx="50" ry="60" fill="none" stroke="{middle}" stroke-width="5" opacity=".8"/><ellipse cx="55" cy="65" rx="50" ry="60" fill="none" stroke="{glow}" stroke-width="2"/>'
            f'<path d="M20,{48 + 3 * math.sin(i * math.pi / 8):.1f}Q28,20 54,15" fill="none" stroke="{glow}" stroke-width="6" stroke-linecap="round" opacity=".8"/>' for i in range(16)]


def hole(_):
    """What is cut out of the darkness about a hero; only its shape counts."""
    return ['<ellipse cx="130" cy="130" rx="128" ry="128" fill="#fff"/>']


def dozing(tones, n=36):
    """Three letters rise from somebody asleep."""
    out = []
    for i in range(n):
        o = ''
        for k in range(3):
            t = (i / n + k / 3) % 1
            s, z = 8 + 16 * t, 'M-1,-1H1L-1,1H1'
            o += f'<g transform="translate({24 + 52 * t + 8 * math.sin(2 * math.pi * t):.1f},{100 - 76 * t:.1f})" opacity="{min(1, 5 * t, 4 - 4 * t):.2f}">' + ''.join(
                f'<path transform="scale({s:.1f})" d="{z}" fill="none" stroke="{c}" stroke-width="{w / s:.2f}" stroke-linejoin="round" stroke-linecap="round"/>' for c, w in ((INK, 13), (TONES[tones][1], 6))) + '</g>'
        out.append(o)
    return out


def wave(tones, n=12):
    """A gust that runs to the right."""
    glow, light, middle, deep = TONES[tones]
    out = []
    for i in range(n):
        t = i / (n - 1)
        o = ''
        for k, (c, s) in enumerate(((INK, 15), (middle, 10), (glow, 4))):
            for j in range(3):
                x, tall = 20 + 26 * j + 22 * ease(t), (24 + 12 * j) * (.6 + .4 * ease(t))
                o += f'<path d="M{x - tall * .25:.1f},{65 - tall:.1f}Q{x + tall * .45:.1f},65 {x - tall * .25:.1f},{65 + tall:.1f}" fill="none" stroke="{c}" stroke-width="{s * (1 - t * .75):.1f}" stroke-linecap="round"/>'
        out.append(o)
    return out


def wall(tones, w=70, h=150):
    """Bricks that were laid in a hurry; it rises from the road."""
    _, light, middle, deep = TONES[tones]
    bricks = ''
    for row in range(7):
        for k in range(3):
            x, y = 8 + k * 20 - 8 * (row % 2), 132 - row * 19
            left, right = max(6, x), min(64, x + 18)
            if right - left > 5:
                bricks += path(f'M{left},{y - 16}H{right}V{y}H{left}Z', INK, 4) + path(f'M{left},{y - 16}H{right}V{y}H{left}Z', (middle, light, middle)[(row + k) % 3]) + path(f'M{left},{y - 4}H{right}V{y}H{left}Z', deep)
    return [f'<ellipse cx="37" cy="136" rx="34" ry="9" fill="#3b3a5c" opacity=".34"/>' + bricks]


KINDS = {   # drawing: (frames of the tones, width, height, the point that stands at the place)
    'comet': (comet, 100, 48, (76, 24)), 'falling': (lambda tones: turned(comet(tones), 'translate(48,0) rotate(90)'), 48, 100, (24, 76)),
    'comet_back': (lambda tones: turned(comet(tones), 'translate(100,0) scale(-1,1)'), 100, 48, (24, 24)), 'wave_back': (lambda tones: turned(wave(tones), 'translate(130,0) scale(-1,1)'), 130, 130, (90, 65)),
    'hit': (blow, 130, 130, (65, 113)), 'clap': (blow, 130, 130, (155, 33)), 'shower': (pillar, 120, 282, (60, 182)), 'pillar_lying': (lambda tones: turned(pillar(tones), 'translate(282,0) rotate(90)'), 282, 120, (20, 60)),
    'feather': (lambda tones: turned(shaft(tones, 'quill'), 'rotate(180 48 14)'), 96, 28, (36, 14)), 'orb': (orb, 56, 56, None), 'blow': (blow, 130, 130, None), 'mote': (mote, 32, 32, None), 'wisp': (wisp, 60, 60, None),
    'ray': (ray, 64, 36, (64, 18)), 'beam': (ray, 64, 36, (0, 18)), 'arrow': (shaft, 94, 28, (60, 14)), 'stone': (stone_ball, 64, 64, None), 'strike': (bolt_from_above, 100, 320, (50, 300)),
    'pillar': (pillar, 120, 282, (60, 262)), 'spotlight': (lambda tones: turned(pillar(tones)[6:7], 'scale(1 1.4)'), 120, 395, (60, 0)), 'pool': (pool, 200, 70, None),
    'slick': (lambda tones: turned(pool(tones, 228, 270), 'skewX(19.8)'), 325, 270, None), 'ring': (ring, 150, 56, None), 'gathering': (gathering, 130, 130, (42, 119)), 'shell': (shell, 110, 130, (55, 125)), 'wave': (wave, 130, 130, (40, 65)),
    'hole': (hole, 260, 260, (130, 185)), 'doze': (dozing, 110, 120, None), 'bubble': (lambda tones: turned(shell(tones), 'scale(1.35)'), 149, 176, None),
    'wall': (wall, 70, 150, (35, 134)), 'flames': (lambda _: burning(), 80, 80, (40, 74)), 'dizzy': (lambda _: stunned(), 90, 46, (45, 20)),
    **{kind: (lambda tones, kind=kind: shaft(tones, kind), w, h, pivot) for kind, w, h, pivot in (('knife', 92, 28, (50, 14)), ('spear', 116, 28, (70, 14)), ('quill', 96, 28, (60, 14)), ('hammer', 72, 72, None))},
    **{f'jag{k}': (lambda tones, k=k: jag(tones, k), 90, 44, (0, 22)) for k in (1, 2, 3)},
}
WHOLE = 'ray', 'beam', 'jag1', 'jag2', 'jag3'   # laid end to end

# kind and colour: the names that the client asks for, or that tables/graphic.json gives to its ids
SHOWN = {
    'falling fire': 'falling_fire fire_bolt_large',
    'comet fire': 'fireball_flame Effect_Fireball_Projectile flaming_ball Effect_KessimFireFist Effect_VyndraScorchingRayProjectile', 'comet leaf': 'green_flame Effect_GreenFireball_projectile Effect_OsselsAcidArrow_Projectile',
    'comet plum': 'Effect_KesperahHellishRebukeParticle necrotic_bolt', 'comet red': 'Effect_KesperahInfernalAspectParticle hellish_chain', 'comet sun': 'holy_bolt Projectile_Voshkai_Tail',
    'comet ice': 'Effect_IceStorm_Projectile cold_hand', 'comet sea': 'slime', 'orb ice': 'Effect_ChromaticOrbBlue_Projectile', 'orb red': 'Effect_ChromaticOrbRed_Projectile',
    'orb leaf': 'Effect_ChromaticOrbGreen_Projectile', 'orb plum': 'Effect_BelizzraPlaneShift_Projectile mind_orb', 'orb pink': 'wonder_ball',
    'blow fire': 'Effect_MalverexFireOrbHit Effect_ScorchingRay_Hit Effect_VyndraScorchingRayHit Effect_Basimel_UltimateHit Effect_FlameStrike_Impact Effect_CannonballBlast small_explosion large_explosion rock_hit arrow_blast large_fire',
    'blow leaf': 'Effect_OmbriscaBlightHit slime_hit plague_burst',
    'blow plum': 'Effect_ShirvainSkullCarvedArrowHit Effect_EldritchBlast_Hit Effect_LindrowEldritchBlast_Hit necrotic_hit carved_hit',
    'blow red': 'Effect_Impale_Hit stake_hit soul_taken drain', 'blow storm': 'Effect_LindrowLightningHit',
    'blow ice': 'magic_hit Effect_IceStorm_Hit Effect_ShorvickSleetStormHit Effect_Gazer_FrostBeam_Hit cold_burst', 'blow sun': 'Effect_Gazer_DazeBeam_Hit slap_hit', 'blow smoke': 'smoke_hit grey_smoke',
    'blow pink': 'whisper_hit charm_hit mind_hit song_hit confetti', 'mote ice': 'Effect_SnowflakeParticle',
    'mote fire': 'Effect_FireBolt_HitParticle Effect_ScorchingRay_Particle Effect_FlameStrike_Particle1 spark_of_fire wing_spark Effect_OsselsMinuteMeteorSummon', 'mote sun': 'Effect_FlameStrike_Particle2 spark_of_light',
    'mote pink': 'Effect_ViciousMockery_Particle', 'wisp smoke': 'Effect_Firebolt_Smoke Effect_TrialsSmokeParticle_1 Effect_TrialsSmokeParticle_2 Effect_FluffyCloud3 Effect_FluffyCloud4', 'wisp earth': 'Particle_DirraskDust Particle_DirraskDust2',
    'wisp fire': 'Effect_FlameBreath_Particle1 Effect_FlameBreath_Particle2copy Effect_FlameBreath_Particle3 Effect_FlameBreath_Particle4 Effect_FlameBreath_Particle5 Effect_Basimel_FlameBreath_Particle1_NoGlow Effect_Basimel_FlameBreath_Particle2_NoGlow Effect_Basimel_FlameBreath_Particle3_NoGlow Effect_Basimel_FlameBreath_Particle4_NoGlow Effect_Basimel_FlameBreath_Particle5_NoBlur Effect_Basimel_RainingFire',
    'wisp leaf': 'Effect_PoisonBreath_Particle2 Effect_PoisonBreath_Particle3 Effect_PoisonBreath_Particle4',
    'wisp ice': 'Effect_ColdBreath_Particle1 Effect_ColdBreath_Particle2 Effect_ColdBreath_Particle3 Effect_ColdBreath_Particle4 Effect_ColdBreath_Particle5 Effect_ColdBreath_Particle6 Effect_Zhavarr_WhiteHead_ColdBreath_Particle5 Effect_Zhavarr_WhiteHead_ColdBreath_Particle6 Effect_ShorvickSleetStorm',
    'jag1 storm': 'Effect_WitchBolt_Segment1 Effect_FezzorkLightningLauncher Effect_ShockingGrasp', 'jag2 storm': 'Effect_WitchBolt_Segment2', 'jag3 storm': 'Effect_WitchBolt_Segment3', 'beam plum': 'Effect_EldritchBlast',
    'beam pink': 'Effect_LindrowEldritchBlast', 'ray sun': 'Effect_Gazer_DazeBeam Effect_RayYellow', 'ray ice': 'breath_of_snow Effect_Gazer_FrostBeam', 'ray leaf': 'breath_of_acid Effect_RayGreen', 'ray bone': 'Effect_RayWhite', 'ray red': 'Effect_RayRed',
    'arrow leaf': 'leaf_arrow', 'arrow smoke': 'smoke_arrow', 'arrow red': 'heavy_bolt', 'arrow plum': 'carved_arrow', 'arrow sun': 'gilded_arrow', 'arrow sea': 'long_arrow', 'arrow storm': 'charged_arrow', 'knife red': 'knife',
    'knife sun': 'flurry_knife', 'knife plum': 'dark_knife', 'spear red': 'Projectile_BullySpear', 'spear leaf': 'short_spear', 'quill earth': 'quill', 'hammer sun': 'thrown_hammer', 'stone earth': 'rough_boulder Projectile_Rock',
    'stone smoke': 'falling_boulder rolling_boulder Effect_Cannonball cannonball Effect_RovethStoneFoot', 'stone fire': 'burning_mud Effect_OsselsMinuteMeteor meteor', 'strike storm': 'lightning_strike lightning_on_ground',
    'pillar sun': 'Effect_BelizzraPlaneshift_Glow', 'spotlight sun': 'light_shaft', 'pillar_lying fire': 'fire_pillar', 'slick leaf': 'Effect_Vostrag_VomitPool', 'pool earth': 'grease', 'pool ice': 'Effect_ShorvickIcyGround', 'ring sun': 'shine flash_ring',
    'gathering storm': 'Effect_ChromaticOrbBlue_Casting', 'gathering red': 'Effect_ChromaticOrbRed_Casting', 'gathering leaf': 'Effect_ChromaticOrbGreen_Casting', 'shell storm': 'storm_shield', 'shell smoke': 'steel_skin', 'wave sun': 'sound_wave',
    'wave bone': 'gust shockwave Effect_ThunderClap', 'wave storm': 'thunder_wave', 'comet bone': 'wax', 'comet smoke': 'ghost', 'blow sea': 'splash', 'arrow earth': 'plain_arrow', 'arrow fire': 'blast_arrow', 'knife sea': 'thin_knife',
    'knife ice': 'bright_knife', 'spear earth': 'stake', 'flames fire': 'aflame', 'ring smoke': 'weakened', 'dizzy sun': 'dizzy_cold dizzy_charmed dizzy_proud', 'wall earth': 'Effect_WezzoWallofBricks', 'wall smoke': 'Effect_WallofStone',
    'pool plum': 'Effect_HungerOfVhurl', 'feather bone': 'Projectile_ZwikkaFeather', 'mote red': 'Effect_ChromaticPowerRed1 Effect_ChromaticPowerRed2 Effect_ChromaticPowerRed3', 'mote leaf': 'Effect_Vostrag_VomitPoolBubble',
    'beam red': 'GiantToad_Tongue1 Projectile_Tobbelmurro_Scarf', 'beam smoke': 'breath_of_darkness Effect_FezzorkChainLink',
    'comet_back ice': 'chill_touch', 'comet_back pink': 'laser', 'shower sun': 'holy_pillar', 'clap storm': 'Effect_ThunderClap_Hit',
    'hit leaf': 'Effect_GreenFireballHit Effect_OsselsAcidArrow_Hit Effect_ChromaticOrbGreen_Hit leaf_hit needle_blight vine_blight', 'hit plum': 'Effect_KesperahHellishRebukeHit Effect_CircleofDeath_Hit death_hit',
    'hit red': 'Effect_KesperahInfernalAspectHit chain_hit', 'hit fire': 'Effect_ChromaticOrbRed_Hit meteor_hit', 'hit ice': 'Effect_ChromaticOrbBlue_Hit', 'hit storm': 'Effect_WitchBolt_Hit', 'hit sun': 'knife_hit',
    'mote bone': 'MagicMissileParticle01 MagicMissileParticle02 MagicMissileParticle03', 'mote storm': 'GlowBall01', 'stone bone': 'open_fist closed_fist', 'wave_back sea': 'water_wave',
    'wave leaf': 'vine_lash', 'ray fire': 'breath_of_fire', 'ray storm': 'breath_of_lightning', 'beam sun': 'ExplosionBitEffect', 'orb bone': 'magic_missile HugeQueenSpiderWeb_WebSpit', 'spear sun': 'MekoriGoblinSpearThrower_Spear',
    'hole bone': 'FormationSlotCutout', 'doze ice': 'asleep', 'bubble storm': 'time_out',
}
THROWN = {'clinging_resin': 'resin', 'thrown_lace': 'lace', 'thrown_gear': 'works', 'wasp_bag': 'bag', 'Projectile_Gear': 'works', 'Effect_MonkeySkull': 'pot', 'Projectile_Caltrop': 'resin', 'Doodad_ClockworkSquirrel': 'cuckoo', 'Effect_AppleSnack': 'acorn', 'Effect_BreadSnack': 'a-bread', 'Effect_CheeseSnack': 'crouton', 'Effect_DrumstickSnack': 'ladle', 'Effect_ToeMuffinSnack': 'a-dough', 'Effect_VedbreadSnack': 'chestnut'}


def pictures():
    def file(name, w, h, frames, pivot, whole=False):
        return drawn(name, w, h, [frames], pivot or (w / 2, h / 2), f'Effects/{name}', whole)._replace(sources=(*DRAWN_WITH, 'effect_pictures.py', 'missile_pictures.py'))
    for look, names in SHOWN.items():
        kind, tones = look.split()
        draw, w, h, pivot = KINDS[kind]
        frames = cache(partial(draw, tones))        # drawn once, for the first of the names
        for name in names.split():
            yield file(name, w, h, frames, pivot, kind in WHOLE)
    for name, drawing in THROWN.items():
        yield file(name, 64, 64, partial(tumbling, drawing), None)
    fuse = [f'<g transform="translate(33,54)">{stone_ball("smoke")[0]}</g>' + glint(84, 58, 8 + 5 * (k % 2), '#ffe48a') for k in range(2) for _ in range(3)]
    yield drawn('trap_bomb', 130, 130, [fuse, partial(blow, 'fire')], (65, 105), 'Effects/trap_bomb', False)._replace(sources=(*DRAWN_WITH, 'effect_pictures.py', 'missile_pictures.py'))
    yield drawn('ricochet', 94, 94, flying([f'<g transform="translate(0,33)">{shaft("sun")[0]}</g>'], 94), (47, 47), 'Effects/ricochet', False)._replace(sources=(*DRAWN_WITH, 'effect_pictures.py', 'missile_pictures.py'))
