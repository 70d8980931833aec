"""Who crosses the scenery and can be clicked. Each is a scene: "main" (0 as it goes, 1 when it was hit) and "chunk…", what it loses."""
import math

import build as sheets
import formats
from effect_pictures import path
from interface import DEFS, INK, icon
from kit import GLOW, NS, limb, smooth
from pictures import Frame


def frame(w, h, body):
    return Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="0 0 {w} {h}"><defs>{GLOW}{DEFS}</defs>{body}</svg>', w, h, w / 2, h / 2)


def moth(flap, eyes):
    """A moth with somebody's lamp. flap: 1 wings up, -1 down."""
    def wing(x, y, long, wide, tone, light, turn):
        d = smooth([(0, 0, True), (-long * .3, -wide, False), (-long * .9, -wide * 1.1, False), (-long, -wide * .2, False), (-long * .55, wide * .35, False)])
        return (f'<g transform="translate({x},{y}) rotate({turn})">' + path(d, INK, 5) + path(d, tone)
                + f'<g transform="translate({-long*.08:.1f},{-wide*.1:.1f}) scale(.72)">{path(d, light)}</g><circle cx="{-long*.66:.1f}" cy="{-wide*.52:.1f}" r="{wide*.2:.1f}" fill="#7d56a6"/></g>')
    lift = 42 * flap
    body = smooth([(30, 50, False), (40, 42, False), (64, 42, False), (76, 50, False), (62, 60, False), (40, 59, False)])
    o = f'<circle cx="60" cy="86" r="24" fill="url(#glow-gold)"/>' + icon('a-lamp', 46, 68, 30) + path(limb('58,58,1.6 60,72,1.6'), INK)
    o += wing(58, 46, 40, 20, '#b98a58', '#d9ab6b', lift * .7 + 14)
    o += path(body, INK, 5) + path(body, '#8a5a3c') + ''.join(path(limb(f'{x},44,2.6 {x+2},58,2.2'), '#fbe6b8') for x in (42, 52))
    o += path(limb('74,45,1.4 84,36,1.2 92,36,0'), INK) + path(limb('76,47,1.4 88,42,1.2 95,44,0'), INK)
    o += '<circle cx="72" cy="49" r="9.500" fill="#35203f"/><circle cx="72" cy="49" r="7.400" fill="#d9ab6b"/>'
    o += {'open': f'<circle cx="75" cy="48" r="3.600" fill="#fff6b0"/><circle cx="76" cy="48" r="1.800" fill="{INK}"/>', 'hurt': f'<path d="M72,45L78,51M78,45L72,51" stroke="{INK}" stroke-width="2" stroke-linecap="round"/>'}[eyes]
    return frame(110, 118, f'<g transform="translate(2,7)">{o + wing(54, 48, 46, 24, "#f2b33d", "#ffe07a", lift)}</g>')


def scales(tone):
    d = smooth([(2, 8, True), (8, 2, False), (16, 8, True), (8, 13, False)])
    return frame(18, 16, path(d, INK, 3) + path(d, tone))


def lamp_moth():
    """The binary scene."""
    flying = [moth(math.cos(2 * math.pi * i / 6), 'open') for i in range(6)]
    pictures = {'main': [[f for f in flying for _ in (1, 2)], [moth(.9, 'hurt')]], 'chunk1': [[scales('#f2b33d')]], 'chunk2': [[scales('#d9ab6b')]]}
    pages, sizes, graphics = sheets.pack([Drawn(name, s) for name, s in pictures.items()], Here)
    sheet = formats.sheet(pages, sizes, [(p.name, sequences) for p, sequences in graphics])
    return formats.scene('lamp_moth', [(1, name, 0, 0, 1, 1, 0) for name in pictures], formats.skeletal((1, 1), [], {}), sheet)


class Drawn:
    def __init__(self, name, frames):
        self.name, self.sequences = name, lambda: frames


class Here:
    """As a pool of threads, without any."""
    map = staticmethod(map)
