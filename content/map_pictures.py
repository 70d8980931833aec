"""The maps, and the places that can be chosen on them: each painted in a brass frame."""
from concurrent.futures import ThreadPoolExecutor
from functools import partial

import build as sheets
import country
import formats
import lake
import lamp_road
from interface import DEFS, INK
from kit import GLOW, NS
from pictures import Frame, Picture

SOURCES = 'art/interface.py', 'art/kit.py', 'art/scenery.py', 'art/meadow.py', 'art/oak.py', 'art/bridge.py', 'art/country.py'


def small(draw, k, dx=0, dy=24):
    return f'<g transform="translate({dx},{dy}) scale({k})">{draw()}</g>'


# part of the scene: where it stands on the map, picture, sky, ground
ON_LAKE = {
    'location_gate': ((450, 864), small(country.gate, .52), '#bfe0dc', '#a9c46c'), 'location_barley': ((396, 634), small(country.barley, .5, -4, 20), '#bfe0dc', '#a9c46c'),
    'location_quay': ((780, 864), small(country.boat, .78, 0, 22), '#f3e6bb', '#6fb0c0'),
}
ON_ROAD = {'location_ford': ((676, 868), small(country.ford, .7, -4, 8), '#f3e6bb', '#6fb0c0'), 'location_stairs': ((1086, 380), small(country.stairs, .24), '#ffd9c4', '#f7f5fa')}


def locket(sky, ground, drawing, chosen):
    c = 52
    o = f'<ellipse cx="{c+5}" cy="{c+7}" rx="44" ry="42" fill="#2f5d5c" opacity=".3"/>'
    if chosen:
        o += f'<circle cx="{c}" cy="{c}" r="47" fill="{INK}"/><circle cx="{c}" cy="{c}" r="45" fill="#fff0b8"/>'
    o += ''.join(f'<circle cx="{c}" cy="{c}" r="{r}" fill="{paint}"/>' for r, paint in ((42, INK), (40, 'url(#brass)'), (36, INK)))
    o += f'<clipPath id="in"><circle cx="{c}" cy="{c}" r="34"/></clipPath><g clip-path="url(#in)"><rect x="{c-36}" y="{c-36}" width="72" height="72" fill="{sky}"/><ellipse cx="{c}" cy="{c+34}" rx="60" ry="26" fill="{ground}"/><g transform="translate({c},{c})">{drawing}</g></g>'
    return Frame(f'<svg xmlns="{NS}" width="104" height="104"><defs>{GLOW}{DEFS}{country.paints()}</defs>{o}</svg>', 104, 104, c, c, whole=True)


def scene(name, places):
    """Where the places of a map stand, and their pictures: at rest, and chosen with the gamepad."""
    drawings = [Picture(part, '', (), lambda look=look: [[locket(look[2], look[3], look[1], chosen) for chosen in (False, True)]]) for part, look in places.items()]
    with ThreadPoolExecutor(4) as pool:
        pictures = sheets.as_binary(*sheets.pack(drawings, pool))
    at = [(1, part, x, y, 1, 1, 0) for part, ((x, y), *_) in places.items()]
    return formats.scene(name, at, formats.skeletal((1, 1), [], {}), pictures)


def scenes():
    return {'Scenes/lake_places': scene('lake_places', ON_LAKE), 'Scenes/road_places': scene('road_places', ON_ROAD)}


def pictures():
    w, h = country.WIDTH, country.HEIGHT
    for name, place, draw in (('map_lanterns', lamp_road, lamp_road.draw), ('map_lake', lake, lake.draw), *((event, lake, partial(lake.draw, event)) for event in lake.EVENTS)):
        yield Picture(name, 'UpperBrennalmarMap', (*SOURCES, f'art/{place.__name__}.py'), lambda draw=draw: [[Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}"><defs>{DEFS}</defs>{draw()}</svg>', w, h, whole=True)]])
