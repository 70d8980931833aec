"""Familiars with all their sequences, and portraits. Heroes and monsters move by their pieces: skeletons.py."""
import json
import math
from pathlib import Path

from kit import GLOW, NS, Figure, inks
from pictures import Frame, Picture
from pose import clips, frames

HERE = Path(__file__).resolve().parent
TOOLS = 'art/kit.py', 'art/pose.py'
# The middle of the head, and what stands behind it.
PORTRAITS = {'hedda': (0, -430, '#e9b87a'), 'hedda_off_duty': (20, -440, '#f3c9d6'), 'orlo_good_hat': (16, -440, '#d9e3a4'), 'tamsin': (6, -440, '#f0a9b8'), 'orlo': (16, -430, '#8fb0dd'), 'marta': (6, -430, '#f7d98a'),
             'flick': (10, -420, '#b7a5dd'), 'bodo': (20, -440, '#a9cf8c'), 'nils': (10, -460, '#9ad6e6'), 'bramble': (40, -390, '#f2b98f'), 'ilse': (6, -440, '#c9b2e6'),
             'pelle': (30, -450, '#a9c8ee'), 'greta': (10, -440, '#f2b49a'), 'fenn': (16, -440, '#f7bfd0'),
             'blot': (0, -450, '#a9c8ee', .42), 'ladle': (24, -430, '#f7d98a', .42),
             'knurr': (0, -600, '#a9cf8c', .2), 'sleet': (-30, -860, '#c9b2e6', .27)}     # from further away


def poses(name, px):
    figure = Figure(str(HERE / 'art/figures' / f'{name}.svg'))
    defs = f'<defs>{GLOW}{inks("i", px)}{figure.defs()}</defs>'

    def drawing(pose):
        left, top, right, bottom = figure.covers(pose)
        left, top = math.floor(left * px), math.floor(top * px)
        w, h = math.ceil(right * px) - left, math.ceil(bottom * px) - top
        return Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="{left / px} {top / px} {w / px} {h / px}">{defs}{figure.svg(pose)}</svg>', w, h, -left, -top)
    return [[frame for pose in frames(figure, clip) for frame in [drawing(pose)] * held] for clip, (_, held, _) in clips(figure).items()]


def portrait(name, large=False):
    """The large ones are for the heroes' boxes, which cut them to their frame; they stand on the middle of its edge."""
    figure = Figure(str(HERE / 'art/figures' / f'{name}.svg'))
    x, y, tone, *far = PORTRAITS[name]
    w, h, px = 170, 160, *(far or [.46])
    if large:
        w, h, px = 284, 268, px / .6
    return [[Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}"><defs>{GLOW}{inks("p", px)}{figure.defs()}</defs><rect width="{w}" height="{h}" fill="{tone}"/>'
                   f'<circle cx="{w*.36}" cy="{h*.3}" r="{h*.75}" fill="#fff" opacity=".3"/><circle cx="{w*.36}" cy="{h*.3}" r="{h*.42}" fill="#fff" opacity=".3"/>'
                   f'<svg width="{w}" height="{h}" viewBox="{x-w/px/2} {y-h/px*.48} {w/px} {h/px}">{figure.svg(None, "p")}</svg></svg>', w, h, *((w / 2, h) if large else ()))]]


def pictures():
    """Whoever the tables name and somebody has drawn."""
    for record in json.loads((HERE / 'tables/graphic.json').read_text()):
        folder, _, name = record['graphic'].rpartition('/')
        figure = name.removeprefix('portrait_').removeprefix('familiar_').removeprefix('bust_').removeprefix('patron_')
        source = f'art/figures/{figure}.svg'
        if not (HERE / source).exists() or name.startswith(('portrait_', 'bust_', 'patron_')) and figure not in PORTRAITS:
            continue
        if folder == 'Familiars':       # as large as the others, but sharp where they are looked at
            yield Picture(name, record['graphic'], (source, *TOOLS), lambda name=name: poses(name, .54), 3)
        elif name.startswith('familiar_'):
            yield Picture(name, 'PortraitPack', (source, *TOOLS), lambda figure=figure: poses(figure, .18))     # they hang 100 apart
        elif name.startswith('bust_'):
            yield Picture(name, 'PortraitPack', (source, *TOOLS), lambda figure=figure: portrait(figure, large=True))
        elif name.startswith('patron_'):        # sharp, since they are shown large
            yield Picture(name, 'valdrunsUI', (source, *TOOLS), lambda figure=figure: portrait(figure))
        elif not folder and figure in PORTRAITS:
            yield Picture(name, 'PortraitPack', (source, *TOOLS), lambda figure=figure: portrait(figure))
