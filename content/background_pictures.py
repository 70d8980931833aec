"""The places of the adventures: three layers each, as wide as the screen."""
import importlib

from kit import NS
from pictures import Frame, Picture

PLACES = 'meadow', 'oak', 'bridge', 'field', 'ditch'


def layer(place, name):
    body = getattr(importlib.import_module(place), name)()
    return [[Frame(f'<svg xmlns="{NS}" width="1920" height="1080">{body}</svg>', 1920, 1080)]]


def pictures():
    for place in PLACES:
        for name in ('far', 'middle', 'near'):
            yield Picture(f'{place}_{name}', f'Backgrounds/{place}_{name}', (f'art/{place}.py', 'art/scenery.py', 'art/kit.py'),
                          lambda place=place, name=name: layer(place, name))
