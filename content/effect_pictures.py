"""What flies, bursts, shines and lies about on the battlefield, thirty drawings a second.

A blow takes three drawings and is remembered for ten. Smoke and dust shrink while they rise. Shadows have no place here:
the client draws them. What is shown additively has no ink, because black adds nothing."""
import math
import random
from functools import partial

from interface import INK, icon
from interface_pictures import drawn, path, still
from kit import PALETTE, burst, limb, smooth

HONEY = ('#fffbe0', '#ffe48a', '#ffc355', '#fba23f', '#f2703a')


def ease(t):
    """Fast at first, then slower."""
    return 1 - (1 - t) ** 2


def puff(x, y, rx, ry, seed=1, n=8, depth=.2):
    return burst(f'{x:.1f},{y:.1f} {rx:.1f},{ry:.1f} {depth} {n} {seed}', True)


def spikes(x, y, r, seed=5, n=9, depth=.55, flat=.92):
    return burst(f'{x:.1f},{y:.1f} {r:.1f},{r*flat:.1f} {depth} {n} {seed}')


def star(x, y, r, fill, turn=0, ink=0):
    pts = [(x + r * k * math.sin(math.radians(turn + a)), y - r * k * math.cos(math.radians(turn + a)), True) for i in range(5) for a, k in ((i * 72, 1), (i * 72 + 36, .46))]
    d = smooth(pts)
    return (path(d, INK, ink) if ink else '') + path(d, fill)


def glint(x, y, r, fill='#fff', opacity=1):
    return path(smooth([(x + (r if i % 2 == 0 else r * .2) * math.sin(i * math.pi / 4), y - (r if i % 2 == 0 else r * .2) * math.cos(i * math.pi / 4), True) for i in range(8)]), fill, 0, f'opacity="{opacity:.2f}"')


def strike(size, n, seed=5, tones=('#ffc845', '#fff8dc'), spread=1.0):
    """A burst that opens in three drawings, then is eaten from the inside."""
    c, out = size / 2, []
    for i in range(n):
        grown = (.55, .86, 1)[min(i, 2)] + .012 * max(0, i - 2)
        gone = max(0, (i - 2) / (n - 2))                               # how far the hole in the middle is
        r = c * .86 * grown * spread
        o = ''
        if gone < .8:
            hole = spikes(c, c, r * (.2 + gone), seed + 2, depth=.4) if gone else ''
            whole = spikes(c, c, r, seed) + hole
            o += path(whole, INK, size * .07 * (1 - gone * .6), 'fill-rule="evenodd"') + path(whole, tones[0], 0, 'fill-rule="evenodd"')
            if gone < .3:
                o += path(spikes(c, c, r * .6, seed, depth=.5) + hole, tones[1], 0, 'fill-rule="evenodd"')
        if gone:                                                       # splinters fly on
            for k in range(7):
                a = k * 2 * math.pi / 7 + seed
                d, s = r * (.75 + .4 * gone), size * .075 * (1 - gone) + .6
                x, y = c + d * math.cos(a), c + d * math.sin(a) * .92
                o += path(spikes(x, y, s * 1.5, k, 4, .4), INK, size * .03) + path(spikes(x, y, s * 1.5, k, 4, .4), tones[k % 2])
        out.append(o)
    return out


def cloud(size, n, tones=('#8a7fa8', '#c9c0d8', '#f4eef6'), seed=3, rise=.22, bits=None):
    """Lobes that burst apart, shrink and rise; the lighter ones lie towards the light."""
    r, lumps = random.Random(seed), []
    for k in range(8):
        a = k * math.pi / 4 + r.uniform(-.2, .2)
        lumps.append((math.cos(a), math.sin(a) * .8, r.uniform(.75, 1.1), k))
    lumps.append((0, 0, 1.5, 9))
    out = []
    for i in range(n):
        t = i / (n - 1)
        far = size * .27 * ease(min(1, t * 1.5 + .22))
        fat = size * .17 * (.55 + .75 * math.sin(math.pi * min(1, t * 1.2 + .24))) * (1 - t ** 3)
        o = ''
        for layer, (tone, dx, dy, f) in enumerate(((INK, 0, 0, 1), (tones[0], 0, 0, 1), (tones[1], -.12, -.16, .8), (tones[2], -.26, -.34, .44))):
            for x, y, s, k in lumps:
                w = fat * s * f * (1 if k < 9 else max(0, 1 - t * 1.5))
                if w < .8:
                    continue
                X, Y = size / 2 + x * far + dx * fat * s, size * .56 + y * far - size * rise * t * (1 + .4 * (k % 3)) + dy * fat * s
                o += path(puff(X, Y, w, w * .88, k), tone, size * .028 if layer == 0 else 0)
        if bits:
            for k in range(6):
                a = k * math.pi / 3 + .4
                d = size * .46 * ease(t)
                o += star(size / 2 + d * math.cos(a), size / 2 + d * math.sin(a) * .8 + size * .2 * t * t, size * .045 * (1 - t * .8), bits[k % len(bits)], 90 * t + k * 40, 2.5)
        out.append(o)
    return out


def dust(w, h, n, tones, loop=False):
    """Low clouds that a foot throws up; they lean away from where it came."""
    out = []
    for i in range(n):
        o = ''
        for back in (True, False):
            for k, (x, s, late) in enumerate(((.3, 1, 0), (.52, .75, .2), (.7, .55, .42), (.16, .5, .6))):
                t = ((i / n + 1 - late) % 1) if loop else min(1, max(0, i / (n - 1) * 1.35 - late * .5))
                size = h * .36 * s * (math.sin(math.pi * (t * .85 + .15)) if loop else (1 - t) * (.6 + .4 * min(1, t * 6 + .3)))
                if size < .8:
                    continue
                X, Y = w * (x + .2 * ease(t)), h * .8 - h * .42 * t * s
                o += path(puff(X, Y, size * 1.25, size, k + 2, 7), tones[0]) if back else path(puff(X - size * .22, Y - size * .26, size * .8, size * .55, k + 3, 7), tones[1])
        out.append(f'<g opacity=".9">{o}</g>')
    return out


def slash(size, n):
    """A crescent that runs along its own curve, with ink behind it."""
    out = []
    for i in range(n):
        head, tail = ease(min(1, (i + 1.6) / (n * .55))), ease(max(0, (i - n * .35) / (n * .68)))
        pts = []
        for k in range(9):
            u = tail + (head - tail) * k / 8
            a = math.radians(-172 + 206 * u)
            fat = size * .058 * math.sin(math.pi * (k / 8) ** 1.5) * (1 - .45 * tail)
            pts.append((size * .5 + size * .4 * math.cos(a), size * .66 + size * .46 * math.sin(a), fat))
        body = ' '.join(f'{x:.1f},{y:.1f},{f:.2f}' for x, y, f in pts)
        thin = ' '.join(f'{x:.1f},{y:.1f},{f*.5:.2f}' for x, y, f in pts)
        o = ''
        if head - tail > .06:
            o = path(limb(body), INK, size * .042) + path(limb(body), '#ffc845') + path(limb(thin), '#fffbe6')
        for k in range(4):                                             # sparks leave the blade
            t = (i - 2 - k) / (n - 4)
            if 0 < t < 1:
                a = math.radians(-120 + 44 * k)
                d = size * (.4 + .1 * t)
                o += star(size * .5 + d * math.cos(a), size * .66 + d * 1.12 * math.sin(a) + size * .1 * t * t, size * .055 * (1 - t) + .5, '#ffe48a', 60 * t + 20 * k, size * .02)
        out.append(o)
    return out


def level_up(n, front):
    """A ring runs up the hero: half of it behind, half before. The ground is 30 above the pivot."""
    w, ground, out = 170, 200, []
    r = random.Random(8)
    bits = [(r.uniform(-62, 62), r.uniform(0, .45), r.uniform(5, 9.5), r.uniform(0, 60)) for _ in range(11)]
    for i in range(n):
        t, o = i / (n - 1), ''
        fade = min(1, (1 - t) * 3.2)
        if not front:
            wide = 62 * ease(min(1, t * 3)) * (1 - .35 * max(0, t - .5) * 2)
            o += (f'<linearGradient id="glowb" x1="0" y1="1" x2="0" y2="0"><stop offset="0" stop-color="#fff3b0" stop-opacity=".9"/><stop offset=".5" stop-color="#ffd65a" stop-opacity=".5"/><stop offset="1" stop-color="#ffc24a" stop-opacity="0"/></linearGradient>'
                  f'<filter id="soft" x="-30%" width="160%"><feGaussianBlur stdDeviation="9 2"/></filter>'
                  f'<path d="M{w/2-wide*.7:.1f},{ground}L{w/2-wide*.8:.1f},{ground-190*ease(min(1,t*2.4)):.0f}H{w/2+wide*.8:.1f}L{w/2+wide*.7:.1f},{ground}Q{w/2},{ground+wide*.3:.1f} {w/2-wide*.7:.1f},{ground}Z" fill="url(#glowb)" opacity="{fade*.9:.2f}" filter="url(#soft)"/>')
            o += f'<ellipse cx="{w/2}" cy="{ground}" rx="{wide*1.25:.1f}" ry="{wide*.5:.1f}" fill="#fff0a8" opacity="{fade*.55:.2f}"/>'
        for late in (0, .16):                                          # two rings, one after the other
            u = (t - late) / .62
            if not 0 < u < 1:
                continue
            y, rx = ground - 168 * ease(u), 58 * (1 - .25 * u)
            half = f'M{w/2-rx:.1f},{y:.1f}A{rx:.1f},{rx*.36:.1f} 0 0 {0 if front else 1} {w/2+rx:.1f},{y:.1f}'
            width = 11 * (1 - u) + 2
            o += ''.join(f'<path d="{half}" fill="none" stroke="{c}" stroke-width="{k:.1f}" stroke-linecap="{end}"/>' for c, k, end in ((INK, width + 4.5, 'butt'), ('#ffc845', width, 'round'), ('#fff6cf', width * .42, 'round')))
        if front:
            for k, (x, late, s, turn) in enumerate(bits):
                u = (t - late) / .55
                if 0 < u < 1:
                    o += star(w / 2 + x * (1 + .12 * u), ground - 20 - 165 * ease(u), s * math.sin(math.pi * min(1, u + .12)), ('#ffe48a', '#fff6cf', '#ffc355')[k % 3], turn + 80 * u, 3.2)
        out.append(o)
    return out


def spinning(draw, n=8):
    """A coin that turns: seen from the front in the last drawing."""
    return [draw(abs(math.cos(math.pi * k / n)), k % n) for k in range(1, n + 1)]


def coin(size, tones=('#f2b33d', '#ffe07a', '#fff3c0', '#c9772c')):
    def draw(flat, k):
        c, r = size / 2, size * .42
        w, rim = max(r * flat, size * .07), size * .07 * (1 - flat)
        o = f'<ellipse cx="{c}" cy="{c}" rx="{w+rim+size*.055:.2f}" ry="{r+size*.055:.2f}" fill="{INK}"/><ellipse cx="{c+rim:.2f}" cy="{c}" rx="{w:.2f}" ry="{r:.2f}" fill="{tones[3]}"/><ellipse cx="{c-rim*.5:.2f}" cy="{c}" rx="{w:.2f}" ry="{r:.2f}" fill="{tones[0]}"/>'
        if flat > .3:
            o += f'<ellipse cx="{c-rim*.5:.2f}" cy="{c}" rx="{w*.68:.2f}" ry="{r*.68:.2f}" fill="{tones[3]}" opacity=".55"/>' + path(smooth([(c, c - r * .46, True), (c + w * .34, c, False), (c, c + r * .46, True), (c - w * .34, c, False)]), tones[2])
            o += f'<path d="M{c-w*.78:.2f},{c-r*.1:.2f}Q{c-w*.7:.2f},{c-r*.72:.2f} {c-w*.05:.2f},{c-r*.84:.2f}" fill="none" stroke="{tones[2]}" stroke-width="{size*.055:.2f}" stroke-linecap="round"/>'
        return o
    return spinning(draw)


def heap(size, tones):
    """More gold than one coin: three, of which one turns."""
    top, back = coin(size * .62, tones), coin(size * .56, tones)[-1]
    return [f'<g transform="translate({size*.02},{size*.4})">{back}</g><g transform="translate({size*.42},{size*.42})">{back}</g><g transform="translate({size*.19},{size*.02})">{f}</g>' for f in top]


def needle():
    """Point to the right, thread behind."""
    d, thread = limb('30,14,2.4 70,14,3 94,14,0'), smooth([(2, 19, False), (14, 8, False), (24, 17, False), (33, 14, False)], False)
    return (f'<path d="{thread}" fill="none" stroke="{INK}" stroke-width="5.500" stroke-linecap="round"/><path d="{thread}" fill="none" stroke="#e8478a" stroke-width="2.600" stroke-linecap="round"/>'
            + path(d, INK, 5) + path(d, '#dfe8f5') + path(limb('40,13.2,.8 84,13.4,.4'), '#fff') + f'<ellipse cx="35" cy="14" rx="3.200" ry="1" fill="{INK}"/>')


def arrow():
    shaft, tip, feather = limb('14,14,2 70,14,2'), smooth([(90, 14, True), (68, 5.5, True), (72, 14, True), (68, 22.5, True)]), smooth([(4, 5, True), (16, 5, True), (25, 14, True), (16, 23, True), (4, 23, True), (11, 14, True)])
    return path(feather, INK, 5) + path(shaft, INK, 5) + path(tip, INK, 5) + path(feather, PALETTE['red']) + path('M4,5H16L25,14H11Z', '#ef8a78') + path(shaft, '#b98a58') + path(tip, PALETTE['steel']) + path('M90,14L68,5.500L72,14Z', '#eef4fb')


def flame(n=4):
    """The lamplighter's spark: a head of light and what it leaves behind."""
    out = []
    for i in range(n):
        o = '<circle cx="78" cy="24" r="23" fill="url(#glow-gold)"/>'
        for k in (4, 3, 2, 1, 0):
            wob = 2.4 * math.sin(i * math.pi / 2 + k * 1.3)
            o += path(puff(78 - k * 15, 24 + wob * k * .5, 14 - k * 2.6, 11.5 - k * 2.1, k + i * 5, 8, .3), HONEY[k])
        out.append(o + path(puff(81, 23, 8, 6.8, i, 7), '#fffef2'))
    return out


def bee(n=4):
    out = []
    for i in range(n):
        turn = (-34, -6, 22, -6)[i]
        o = ''.join(f'<ellipse cx="{x}" cy="13" rx="6.500" ry="11.500" fill="#fdf8ea" stroke="{INK}" stroke-width="2.500" opacity=".92" transform="rotate({t} {x} 22)"/>' for x, t in ((20, turn - 8), (27, turn + 12)))
        d = smooth([(5, 28, False), (12, 20, False), (27, 19, False), (38, 23, False), (43, 29, False), (37, 35, False), (25, 38, False), (12, 36, False)])
        o += path(smooth([(6, 25, True), (0, 28, True), (6, 31, True)]), INK, 2) + path(d, INK, 5) + path(d, PALETTE['gold']) + f'<clipPath id="in"><path d="{d}"/></clipPath><g clip-path="url(#in)"><path d="M14,14V44M24,14V44" stroke="{INK}" stroke-width="5"/><path d="M8,23Q20,17 36,22" fill="none" stroke="#fff0b0" stroke-width="3" opacity=".7"/></g>'
        out.append(o + f'<circle cx="36.500" cy="27" r="2.400" fill="{INK}"/><circle cx="37.300" cy="26.200" r=".9" fill="#fff"/>')
    return out


def splat(seed, tones, n=8):
    """No blood: a knock shakes leaves, burrs and straw out of a monster."""
    r = random.Random(seed)
    bits = [(r.uniform(-1, 1), r.uniform(-1.2, .1), r.uniform(.7, 1.2), r.uniform(0, 360)) for _ in range(7)]
    out = []
    for i in range(n):
        t, o = (i + 1) / n, ''
        for k, (x, y, s, turn) in enumerate(bits):
            X, Y, size = 40 + 34 * x * ease(t), 40 + 30 * y * ease(t) + 34 * t * t, 7.5 * s * (1 - t * t * .9)
            leaf = smooth([(-size, 0, True), (0, -size * .5, False), (size, 0, True), (0, size * .5, False)])
            o += f'<g transform="translate({X:.1f},{Y:.1f}) rotate({turn + 260*t*(1 if k % 2 else -1):.0f})">{path(leaf, INK, 3)}{path(leaf, tones[k % len(tones)])}</g>'
        out.append(o)
    return out


def stunned(n=12):
    """Three stars go round a head; those behind are smaller."""
    out = []
    for i in range(n):
        o = []
        for k in range(3):
            a = 2 * math.pi * (i / n / 3 + k / 3)
            o.append((math.sin(a), star(45 + 36 * math.cos(a), 20 + 9 * math.sin(a), 9 + 2.4 * math.sin(a), '#ffe07a', 25 * math.cos(a), 4)))
        ring = f'<ellipse cx="45" cy="20" rx="36" ry="9" fill="none" stroke="#fff6cf" stroke-width="1.600" stroke-dasharray="4 7" opacity=".7"/>'
        out.append(ring + ''.join(s for _, s in sorted(o, key=lambda p: p[0])))
    return out


def chill(n=12):
    """Cold that winds about the feet of whoever is slowed."""
    out = []
    for i in range(n):
        o = ''
        for k in range(5):
            a = 2 * math.pi * (i / n / 5 + k / 5)
            x, y, s = 50 + 38 * math.cos(a), 30 + 13 * math.sin(a), 7 + 2.5 * math.sin(a)
            d = smooth([(x, y - s * 1.7, True), (x + s * .62, y - s * .2, True), (x, y + s, True), (x - s * .62, y - s * .2, True)])
            o += path(d, INK, 3) + path(d, '#7fd0ff') + path(smooth([(x, y - s * 1.7, True), (x, y + s, True), (x - s * .62, y - s * .2, True)]), '#dff6ff')
        out.append(f'<ellipse cx="50" cy="31" rx="44" ry="16" fill="#8fdcff" opacity=".3"/><ellipse cx="50" cy="31" rx="38" ry="13" fill="none" stroke="#e8fbff" stroke-width="2" stroke-dasharray="12 9" stroke-dashoffset="{-21*i/n*2:.1f}" opacity=".8"/>' + o)
    return out


def wave(n=18):
    """A ring that runs over the ground from a great blow, thicker in front, with sparks that hop before it. White: each hero's has a colour."""
    out = []
    for i in range(n):
        t, left = ease(min(1, (i + 2) / n)), 1 - i / n
        rx, ry, thick = 80 + 300 * t, 30 + 112 * t, 2 + 20 * left

        def ring(more, fill, opacity=1):
            """Its hole lies a little higher than its rim does."""
            w = thick + more
            return (f'<path d="M{400-rx-w:.1f},160a{rx+w:.1f},{ry+w*.6:.1f} 0 1 0 {2*(rx+w):.1f},0a{rx+w:.1f},{ry+w*.6:.1f} 0 1 0 {-2*(rx+w):.1f},0Z'
                    f'M{400-rx+more:.1f},{160-thick*.35:.1f}a{rx-more:.1f},{ry-more*.6:.1f} 0 1 0 {2*(rx-more):.1f},0a{rx-more:.1f},{ry-more*.6:.1f} 0 1 0 {-2*(rx-more):.1f},0Z" fill="{fill}" fill-rule="evenodd" opacity="{opacity:.2f}"/>')
        sparks = ''.join(star(400 + rx * 1.02 * math.cos(a), 160 + ry * math.sin(a) - 44 * math.sin(math.pi * min(1, i / n * 1.3)), 5 + 15 * left, '#fff6dc', 40 * k + 14 * i, 4)
                         for k, a in enumerate(.35 + 2 * math.pi * j / 9 for j in range(9)))
        floor = f'<ellipse cx="400" cy="160" rx="{rx:.1f}" ry="{ry:.1f}" fill="#fff" opacity="{.22*left:.2f}"/>'
        out.append(floor + ring(5, INK, min(1, left * 1.4)) + ring(0, '#fff') + (sparks if left > .2 else ''))
    return out


def rays(n=34):
    """Light behind somebody who gathers his strength."""
    out = []
    for i in range(n):
        shine = math.sin(math.pi * min(1, i / (n - 1))) ** .6
        o = f'<ellipse cx="130" cy="140" rx="{96*shine:.1f}" ry="{104*shine:.1f}" fill="#fff" opacity=".28"/>'
        for k in range(9):
            a, r = 2 * math.pi * k / 9 + i * .03, (122 if k % 2 else 98) * shine
            x, y = lambda b, q: 130 + q * math.cos(b), lambda b, q: 140 + q * math.sin(b)
            o += f'<path d="M130,140 L{x(a - .13, r):.1f},{y(a - .13, r):.1f} L{x(a + .13, r):.1f},{y(a + .13, r):.1f} Z" fill="#fff" opacity=".55"/>'
        out.append(o)
    return out


def flakes(kind):
    """A crumb of snow, or a star of it."""
    if not kind:
        return '<circle cx="12" cy="12" r="8" fill="#fff" opacity=".35"/><circle cx="12" cy="12" r="5.500" fill="#fff"/>'
    return ''.join(f'<g transform="rotate({a} 12 12)"><path d="M12,12V2.500M12,6.500L9,4M12,6.500L15,4" stroke="#fff" stroke-width="2.200" stroke-linecap="round" fill="none"/></g>' for a in range(0, 360, 60))


def mist(seed, w=240, h=130):
    """A bank of mist; the client shows it up to seven times as large, so it has no edge."""
    r = random.Random(seed)
    lumps = [(w * (.35 + .3 * i / 4), h * r.uniform(.45, .55), h * r.uniform(.12, .17)) for i in range(5)]
    body = ''.join(f'<ellipse cx="{x:.0f}" cy="{y:.0f}" rx="{s*2:.0f}" ry="{s:.0f}"/>' for x, y, s in lumps)
    return f'<filter id="soft" x="-40%" y="-60%" width="180%" height="220%"><feGaussianBlur stdDeviation="11 9"/></filter><g filter="url(#soft)" fill="#f3eefa" opacity=".8">{body}</g>'


def sack():
    """What a boss leaves behind."""
    d = smooth([(14, 32, False), (24, 22, True), (44, 22, True), (56, 34, False), (62, 52, False), (50, 64, False), (20, 64, False), (7, 52, False)])
    top = smooth([(20, 22, True), (13, 8, True), (25, 12, True), (34, 5, True), (43, 12, True), (56, 8, True), (48, 22, True)])
    return (path(top, INK, 6) + path(d, INK, 6) + path(top, '#b98a58') + path(d, '#a5764c') + f'<clipPath id="in"><path d="{d}"/></clipPath><g clip-path="url(#in)">' + path(d, '#d9ab6b', 0, 'transform="translate(-7,-8)"') + '</g>'
            + f'<path d="M19,23H49" stroke="{INK}" stroke-width="8" stroke-linecap="round"/><path d="M20,23H48" stroke="{PALETTE["red"]}" stroke-width="4" stroke-linecap="round"/>'
            + f'<g transform="translate(35,45) rotate(-8)">{path("M-10,-9L10,-10L11,9L-9,11Z", PALETTE["teal"])}<path d="M-7,-6L7,-7L8,6L-6,8Z" fill="none" stroke="{PALETTE["cream"]}" stroke-width="2" stroke-dasharray="4 3"/></g>')


def blur():
    """What is left of somebody who is too fast to be seen; he is at the right end. The client makes it as long as his way."""
    return ''.join(path(limb(f'0,{y},0 {(a+120)/2},{y},{w*.6} 119,{y},{w}'), c, 0, f'opacity="{o}"') for y, a, w, c, o in
                   ((45, 0, 24, '#fff6dc', .4), (26, 50, 3.5, '#fff', .8), (40, 20, 5, '#fff', .9), (54, 40, 4, '#fff', .8), (68, 60, 3, '#fff', .7)))


def spore(t):
    """A cloud of dust that breathes, with what glows in it."""
    grown = 1 + .12 * math.sin(t * 2 * math.pi)
    cloud = puff(22, 22, 13 * grown, 12 * grown, 4, 7)
    seeds = ''.join(f'<circle cx="{22+7*math.cos(a+t*6.283):.1f}" cy="{22+6*math.sin(a+t*6.283):.1f}" r="2.200" fill="#f6ffc8"/>' for a in (0, 2.1, 4.2))
    return '<circle cx="22" cy="22" r="21" fill="url(#glow-green)" opacity=".7"/>' + path(cloud, INK, 4) + path(cloud, '#c4567e') + path(puff(20, 20, 8 * grown, 7 * grown, 4, 7), '#e58aa8') + seeds


def scatter(size, draw, n=16, seed=2, count=8):
    """What a projectile leaves where it struck, around the star of the blow: things that fly apart and fall. draw(k): one of them, about 0,0."""
    r, c = random.Random(seed), size / 2
    bits = [(k * 2 * math.pi / count + r.uniform(-.3, .3), r.uniform(.75, 1), r.uniform(-200, 200), r.uniform(1.1, 1.6)) for k in range(count)]
    out = []
    for i in range(n):
        t, o = (i + 1) / n, ''
        for k, (a, far, turn, fat) in enumerate(bits):
            x, y = c + c * .86 * far * (.35 + .65 * ease(t)) * math.cos(a), c + c * ((.35 + .4 * ease(t)) * far * math.sin(a) - .3 * t + .55 * t * t)
            o += f'<g transform="translate({x:.1f},{y:.1f}) rotate({turn*t:.0f}) scale({fat * (1 - max(0, t - .6) * 2.4):.2f})">{draw(k)}</g>'
        out.append(o)
    return out


def thread(k):
    return path(limb('-11,4,0 -4,-4,1.900 4,4,1.900 11,-4,0'), INK, 4) + path(limb('-11,4,0 -4,-4,1.900 4,4,1.900 11,-4,0'), ('#ef6a5a', '#fbe6b8', '#e87a94')[k % 3])


def ember(k):
    return path(spikes(0, 0, 8, k, 5, .35), INK, 3) + path(spikes(0, 0, 8, k, 5, .35), HONEY[4 - k % 3]) + f'<circle r="3" fill="{HONEY[0]}"/>'


def flying(draw, size, still_for=1):
    """One sequence for each of eight directions: to the right, up and to the right, and so on."""
    return [[f'<g transform="rotate({-45 * way} {size / 2} {size / 2})">{frame}</g>' for frame in draw for _ in range(still_for)] for way in range(8)]


def burning(n=12):
    """Small flames that lick about whoever has caught fire."""
    out = []
    for i in range(n):
        o = '<ellipse cx="40" cy="66" rx="36" ry="20" fill="url(#glow-gold)" opacity=".7"/>'
        for k, (x, tall) in enumerate(((14, 26), (64, 30), (27, 40), (52, 46), (39, 34))):
            a = 2 * math.pi * (i / n + k * .37)
            top, lean = tall * (.84 + .16 * math.sin(a)), 4 * math.cos(a)
            for fat, f, tone in ((1.25, 1.1, INK), (1, 1, HONEY[3 + k % 2]), (.56, .6, HONEY[1])):
                w = 9 * fat
                o += path(smooth([(x + lean, 74 - top * f, True), (x + w, 70 - top * .3, False), (x, 74 + 1.5 * fat, False), (x - w, 70 - top * .3, False)]), tone)
        out.append(o)
    return out


def bees_about(n=24):
    """Three bees round a head; one is always behind it."""
    small, out = bee(), []
    for i in range(n):
        o = []
        for k in range(3):
            a = 2 * math.pi * (i / n + k / 3)
            x, y, ahead = 50 + 37 * math.cos(a), 30 + 11 * math.sin(a) + 3 * math.sin(2 * a + k), -1 if math.sin(a) > 0 else 1
            s = .5 + .08 * math.sin(a)
            o.append((math.sin(a), f'<g transform="translate({x:.1f},{y:.1f}) scale({ahead * s:.2f},{s:.2f}) translate(-24,-28)">{small[(i + k) % 4]}</g>'))
        out.append(''.join(s for _, s in sorted(o, key=lambda p: p[0])))
    return out


def barrel_rolling(n=6):
    """From its side, with its head towards us; the staves turn."""
    out = []
    for i in range(n):
        staves = ''.join(f'<path d="M-20,{19 * math.sin(math.pi * (k + i / n) / 4 - math.pi / 2):.1f}H20" stroke="{PALETTE["brown"]}" stroke-width="2.200"/>' for k in range(5))
        body = smooth([(-21, -17, True), (0, -21, False), (21, -17, True), (21, 17, True), (0, 21, False), (-21, 17, True)])
        out.append(f'<g transform="translate(30,30) rotate(90)">{path(body, INK, 6)}{path(body, "#d9ab6b")}{staves}<path d="M-13,-19V19M13,-19V19" stroke="{PALETTE["iron"]}" stroke-width="5.500"/><path d="M-18,-12Q0,-16 18,-12" fill="none" stroke="#fff0c0" stroke-width="3" opacity=".6"/></g>')
    return out


def drop_of_honey(k):
    d = smooth([(0, -10, True), (6, 2, False), (0, 8, False), (-6, 2, False)])
    return path(d, INK, 4) + path(d, PALETTE['gold']) + '<circle cx="-2" cy="2" r="1.800" fill="#fff8dc"/>'


def letter(k):
    return path('M-11,-7H11V7H-11Z', INK, 4) + path('M-11,-7H11V7H-11Z', ('#fdf8ea', '#fbe6b8')[k % 2]) + f'<path d="M-11,-7L0,1.500L11,-7" fill="none" stroke="{PALETTE["red"]}" stroke-width="2"/>'


def quaver(k):
    return icon('a-tune', -11, -11, 22)


def stone(kind):
    """A piece of the road that the earth threw up; the first is a slab that leans."""
    wide, tall = ((15, 34), (13, 10), (17, 15), (11, 18), (20, 12), (14, 22), (9, 8), (18, 20))[kind]
    lean, left, right = (9, 0, 0)[kind > 0], 30 - wide, 30 + wide
    d = smooth([(left, 52, True), (left + wide * .25 + lean, 52 - tall * .8, True), (30 + lean, 52 - tall, True), (right - wide * .3 + lean, 52 - tall * .7, True), (right, 52, True), (30, 56, False)])
    light = smooth([(left + 2, 50, True), (left + wide * .25 + lean, 52 - tall * .8, True), (30 + lean, 52 - tall, True), (30 - wide * .1, 50, True)])
    return f'<ellipse cx="33" cy="53" rx="{wide*1.25:.0f}" ry="5" fill="#3b3a5c" opacity=".3"/>' + path(d, INK, 5) + path(d, '#9c8a86') + path(light, '#d2c0ab')


def raindrop():
    return path(limb('5,2,0 5,56,3 5,74,3.6'), '#cfe8ff', 0, 'opacity=".8"') + path(limb('5,30,0 5,60,1.4 5,73,1.8'), '#fff')


def tumbling(tones, turn):
    """A dry leaf that the wind rolls over: eight drawings, each for two frames."""
    frames = []
    for i in range(8):
        a = 2 * math.pi * i / 8
        flat = .35 + .65 * abs(math.cos(a))
        leaf = smooth([(-12, 0, True), (-3, -6.5 * flat, False), (11, -1, True), (-2, 6.5 * flat, False)])
        body = path(leaf, INK, 3) + path(leaf, tones[math.cos(a) < 0]) + path(limb('-16,1,1.2 -8,0,1 7,-1,0'), INK, 0, 'opacity=".7"')
        frames += [f'<g transform="translate(18,18) rotate({turn + 45 * i})">{body}</g>'] * 2
    return frames


def pebble(k):
    return path(spikes(0, 0, 7, k, 6, .16), INK, 3) + path(spikes(0, 0, 7, k, 6, .16), ('#b9a58c', '#8a6a58', '#d2c0ab')[k % 3])


def heart(k):
    d = 'M0,11C-15,0 -12,-10 -6,-10C-2,-10 0,-7 0,-5C0,-7 2,-10 6,-10C12,-10 15,0 0,11Z'
    return path(d, INK, 4) + path(d, ('#8ed04f', '#c9f58a')[k % 2])


def healing(n=20):
    """Hearts rise about somebody."""
    out = []
    for i in range(n):
        o = ''
        for k, (x, late) in enumerate(((28, 0), (70, .15), (48, .3), (84, .4), (16, .45))):
            t = (i / n - late) / .55
            if 0 < t < 1:
                o += f'<g transform="translate({x+5*math.sin(t*6+k):.1f},{112-84*ease(t):.1f}) scale({math.sin(math.pi*min(1, t+.12)):.2f})">{heart(k)}</g>'
        out.append(o)
    return out


def rain_splash(n=6):
    return [f'<ellipse cx="16" cy="12" rx="{3+11*ease((i+1)/n):.1f}" ry="{1+3.600*ease((i+1)/n):.1f}" fill="none" stroke="#e6f4ff" stroke-width="{2.4*(1-i/n):.2f}"/>' + ''.join(f'<circle cx="{16+dx*(i+1)*1.5:.1f}" cy="{11-6*math.sin(math.pi*(i+1)/(n+1)):.1f}" r="{1.7*(1-i/n):.2f}" fill="#fff"/>' for dx in (-1, 1)) for i in range(n)]


GOLD, BONUS = ('#f2b33d', '#ffe07a', '#fff3c0', '#c9772c'), ('#ee8bb0', '#ffc4d8', '#fff0f6', '#b0508c')


def pictures():
    def show(name, w, h, frames, pivot=None, sheet='EffectLevelUp'):
        return drawn(name, w, h, [frames], pivot or (w / 2, h / 2), sheet, False)
    # blows
    yield show('Effect_MeleeHit', 104, 104, strike(104, 12), sheet='Effect_ClickDamage')
    for name in ('Effect_ClickDamage', 'click_slash'):
        yield show(name, 132, 136, slash(130, 14), pivot=(65, 64), sheet='Effect_ClickDamage')
    yield show('critical_hit', 150, 150, strike(150, 11, seed=9, tones=('#ffb52e', '#fff3c0')), sheet='Effect_ClickDamage')
    yield show('UI_CriticalStrike', 120, 70, [path(spikes(60, 35, 54, 6, 13, .42, .56), INK, 6) + path(spikes(60, 35, 54, 6, 13, .42, .56), '#e0503c') + path(spikes(60, 35, 40, 6, 13, .4, .56), '#f2833a')], sheet='Effect_ClickDamage')
    # level-up: the client sets it 30 below the ground
    yield show('Effect_LevelUpBack', 170, 236, level_up(24, False), pivot=(85, 230))
    yield show('Effect_LevelUpFront', 170, 236, level_up(24, True), pivot=(85, 230))
    # smoke and dust
    yield show('death_cloud', 160, 160, partial(cloud, 160, 18, bits=('#ffe07a', '#fff6dc')))
    yield show('EffectSmoke', 150, 150, partial(cloud, 150, 18, ('#a79d94', '#d9cfc0', '#fbf5ea'), 5))
    for name in ('EffectExplosion', 'Effect_FireballHit'):
        yield show(name, 180, 180, lambda: [a + b for a, b in zip(cloud(180, 16, ('#c9503a', '#f2833a', '#ffd65a'), 7, .12), strike(180, 7, 3) + [''] * 9)])
    yield show('Effect_Smoke_Bomb', 190, 190, partial(cloud, 190, 20, ('#5a3768', '#7d56a6', '#c9b2e6'), 8, bits=('#ffe07a', '#e87a94')), pivot=(95, 130))
    yield show('Effect_OozeHit1', 110, 110, partial(cloud, 110, 14, ('#3f8a55', '#7fae45', '#d6f08a'), 6))
    # the earth bursts open
    for k in (1, 2, 3):
        yield show(f'Effect_TamsivaleEruptingEarth{k}', 130, 130, partial(cloud, 130, 18, ('#8a6a58', '#c9a883', '#f3e2be'), k + 10, .3), pivot=(65, 95))
    for k in (1, 2):
        yield show(f'Particle_TamsivaleDebris{k}', 130, 130, partial(scatter, 130, pebble, 18, k + 4, 9), pivot=(65, 95))
    for k in range(8):
        yield show(f'Doodad_TamsivaleRock{k+1}', 66, 62, [stone(k)], pivot=(30, 52))
    yield show('EffectStars', 130, 130, [''.join(star(65 + 56 * ease(i / 13) * math.cos(k * 1.05), 65 + 50 * ease(i / 13) * math.sin(k * 1.05), 11 * (1 - i / 14), ('#ffe48a', '#fff6cf')[k % 2], i * 12 + k * 30, 3.5) for k in range(6)) for i in range(14)])
    yield show('Effect_MonsterDust', 64, 34, dust(64, 34, 8, ('#d2b58c', '#f3e2be'), True), pivot=(20, 30))
    yield show('dust_dirt', 90, 50, dust(90, 50, 12, ('#d2b58c', '#f7e6c0')), pivot=(45, 40))
    yield show('dust_stone', 90, 50, dust(90, 50, 12, ('#a9aec6', '#eef0f8')), pivot=(45, 40))
    yield still('jump_blur', 120, 90, blur(), sheet='EffectLevelUp')   # the client centres it
    for k, tones in enumerate((('#7fae45', '#3f8a55', '#c6d768'), ('#d9ab6b', '#f2b33d', '#8a5a3c'), ('#7d56a6', '#b79be6', '#5a3768'), ('#ee8b35', '#cf4a3c', '#ffd25a'))):
        yield show(f'splat_{k+1}', 80, 90, splat(k + 3, tones), pivot=(40, 40))
    yield show('BloodGroundSplat', 90, 30, [''.join(path(smooth([(x - 6, y, True), (x, y - 2.4, False), (x + 6, y, True), (x, y + 2.4, False)]), c, 0, 'opacity=".8"') for x, y, c in ((20, 12, '#7fae45'), (36, 20, '#5f8f4a'), (48, 9, '#a9c75a'), (62, 18, '#7fae45'), (74, 11, '#5f8f4a')))])
    # ultimate attacks
    yield show('ultimate_wave', 800, 320, wave(), pivot=(400, 160), sheet='Effects/ultimate_wave')
    yield show('ultimate_rays', 260, 270, rays(), pivot=(130, 210), sheet='Effects/ultimate_rays')
    # what stays about somebody
    yield show('stunned', 90, 46, stunned(), pivot=(45, 20))
    yield show('burning', 80, 80, [f for f in burning() for _ in (1, 2)], pivot=(40, -30)) # on the enemy's head, below its health bar
    yield show('bees_about', 100, 60, bees_about(), pivot=(50, 30))
    yield show('Effect_ShardRevealBlue', 100, 52, chill(), pivot=(50, 30))
    yield show('Effect_KillingBlow_Gold', 150, 150, [a + ''.join(f'<g transform="translate({75+62*ease(i/15)*math.cos(k*1.05)-9:.1f},{66+50*ease(i/15)*math.sin(k*1.05)+26*(i/15)**2-9:.1f})">{coin(18)[(i+k)%8]}</g>' for k in range(6) if i < 14) for i, a in enumerate(strike(150, 9, 4) + [''] * 7)])
    yield show('Effect_Heal', 100, 124, healing(), pivot=(50, 116))
    yield still('Ultimate_TivarelHeal_Glow', 200, 200, '<linearGradient id="up" x1="0" y1="1" x2="0" y2="0"><stop offset="0" stop-color="#c9f58a" stop-opacity="0"/><stop offset=".2" stop-color="#c9f58a" stop-opacity=".5"/><stop offset=".8" stop-color="#fff6c8" stop-opacity=".35"/><stop offset="1" stop-color="#fff6c8" stop-opacity="0"/></linearGradient><rect width="200" height="200" fill="url(#up)"/>', sheet='EffectLevelUp')
    yield show('Effect_DivinityStar', 32, 32, [glint(16, 16, 15, '#ffe48a') + glint(16, 16, 8, '#fff')])
    yield show('Effect_NibboSpark1', 24, 24, [glint(12, 12, 11, '#ffb84a') + '<circle cx="12" cy="12" r="3" fill="#fff6cf"/>'])
    yield show('Effect_PinkQuompSmokeCloud1', 60, 60, [path(puff(30, 30, 26, 24, 3, 9), '#e9a0c0') + path(puff(26, 25, 18, 15, 4, 8), '#ffd3e2')])
    yield show('Shop2BubbleGold1', 24, 24, ['<circle cx="12" cy="12" r="10" fill="#ffe48a" opacity=".3"/><circle cx="12" cy="12" r="10" fill="none" stroke="#ffe9a0" stroke-width="1.600"/><circle cx="8.500" cy="8.500" r="2.200" fill="#fff"/>'], sheet='shopUI')
    # weather
    yield show('Effect_Rain', 240, 130, [''.join(f'<g transform="translate({x},{y}) scale(1,{long})" opacity="{bright}">{raindrop()}</g>' for x, y, long, bright in ((115, 25, 1, 1), (18, 2, .7, .6), (66, 62, .8, .75), (168, 4, .6, .55), (214, 48, .85, .7)))])
    yield show('Effect_Rain_Splash', 32, 18, rain_splash())
    yield show('Effect_Snowflake1', 24, 24, [flakes(0)])
    yield show('Effect_Snowflake2', 24, 24, [flakes(1)])
    yield show('Effect_WindParticle', 240, 18, [path(limb('4,9,0 80,6,3 170,11,2 236,8,0'), '#fff', 0, 'opacity=".85"')])
    for k, tones in ((1, ('#ee8b35', '#b5562f')), (2, ('#d9ab3f', '#9aa04a'))):
        yield show(f'Effect_WindRock{k}', 36, 36, tumbling(tones, 60 * k))
        yield still(f'Effect_FluffyCloud{k}', 240, 130, mist(k * 7), pivot=(120, 65), sheet='EffectLevelUp')
    # projectiles fly to the right
    yield show('needle', 96, 28, [needle()], pivot=(62, 14))
    yield show('arrow', 94, 28, [arrow()], pivot=(60, 14))
    for name in ('spark', 'Effect_FireBolt_Projectile'):
        yield show(name, 102, 48, flame(), pivot=(78, 24))
    yield show('Effect_CurseSpit', 50, 40, [path(puff(25, 20, 18 + k, 12 - k, 5, 7), INK, 5) + path(puff(25, 20, 18 + k, 12 - k, 5, 7), '#7fae45') + path(puff(21, 16, 9, 5, 5, 7), '#d6f08a') for k in (0, 1, 2, 1) for _ in (1, 2)])
    yield show('bee', 48, 42, bee(), pivot=(24, 27))
    for name, drawing, size in (('parcel', 'u-parcel', 40), ('spoon', 'spoon', 44)):
        yield show(name, 60, 60, [icon(drawing, 30 - size / 2, 30 - size / 2, size, turn=k * 30) for k in range(12) for _ in (1, 2)])
    yield show('note', 56, 56, [f'<circle cx="28" cy="28" r="27" fill="url(#glow-violet)" opacity=".6"/>' + icon('a-tune', 12, 12 + 3 * math.sin(k * math.pi / 4), 32, turn=14 * math.cos(k * math.pi / 4)) for k in range(8) for _ in (1, 2)])
    yield drawn('stitch', 96, 96, flying([f'<g transform="translate(0,34)">{needle()}</g>'], 96), (48, 48), 'EffectLevelUp', False)
    yield drawn('rolling_barrel', 60, 60, flying(barrel_rolling(), 60, 2), (30, 30), 'EffectLevelUp', False)
    yield show('spore', 44, 44, [spore(k / 8) for k in range(8) for _ in (1, 2)])
    for name, what in (('needle', thread), ('spark', ember), ('bee', drop_of_honey), ('parcel', letter), ('note', quaver)):
        yield show(f'{name}_hit', 170, 170, partial(scatter, 170, what))
    yield show('spore_hit', 110, 110, partial(cloud, 110, 14, ('#9c3f68', '#c4567e', '#f0a9c0'), 5, bits=('#c6e86a', '#f6ffc8')))
    # what is dropped
    drop = lambda name, size, frames: still(name, size, size, *frames, sheet='EquipmentQuestPack')
    yield drop('gold_small', 24, coin(24, GOLD))
    yield drop('gold_large', 40, heap(40, GOLD))
    yield drop('bonus_gold_small', 24, coin(24, BONUS))
    yield drop('bonus_gold_large', 40, heap(40, BONUS))
    yield still('boss_sack', 70, 70, sack(), pivot=(35, 0), sheet='EquipmentQuestPack')     # its content comes out in the middle, and an arrow points at it
