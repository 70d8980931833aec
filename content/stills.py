"""Pictures for the news of The Evening Notice: places of the road, and who was there."""
import importlib

import build as sheets
from cast_pictures import HERE
from kit import GLOW, NS, Figure, inks
from pictures import Frame

W, H = 480, 270
SIZE = .2           # pixels for a unit of the figures
# name: place, the corner of what is seen of it, and who stands where
STILLS = {'soup': ('meadow', (480, 200), [('marta', 190, 236), ('bodo', 300, 246)]),
          'bridge': ('bridge', (560, 170), [('tamsin', 250, 244)])}


def still(place, corner, cast):
    """Half as large as on the screen."""
    body = ''.join(f'<g>{getattr(importlib.import_module(place), layer)()}</g>' for layer in ('far', 'middle', 'near'))
    people = ''
    for i, (name, x, y) in enumerate(cast):
        figure = Figure(str(HERE / 'art/figures' / f'{name}.svg'))
        people += (f'<defs>{inks(f"p{i}", SIZE)}{figure.defs()}</defs><ellipse cx="{x}" cy="{y}" rx="26" ry="6" fill="#3b3a5c" opacity=".34"/>'
                   f'<g transform="translate({x},{y}) scale({SIZE})">{figure.svg(None, f"p{i}")}</g>')
    return Frame(f'<svg xmlns="{NS}" width="{W}" height="{H}"><defs>{GLOW}</defs><svg width="{W}" height="{H}" viewBox="{corner[0]} {corner[1]} {2*W} {2*H}">{body}</svg>{people}</svg>', W, H, whole=True)


def files():
    return {f'News/{name}.png': sheets.render(still(*what))[2] for name, what in STILLS.items()}
