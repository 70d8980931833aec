"""The maps, and the places that can be chosen on them: each painted in a brass frame."""
from concurrent.futures import ThreadPoolExecutor
from functools import partial

import build as sheets
import bridge
import country
import formats
import lake
import lamp_road
import oak
from icon_pictures import scene as square
from interface import DEFS, INK
from kit import GLOW, NS
from interface_pictures import still
from pictures import Frame, Picture

SOURCES = 'art/interface.py', 'art/kit.py', 'art/scenery.py', 'art/meadow.py', 'art/oak.py', 'art/bridge.py', 'art/country.py'


def small(draw, k, dx=0, dy=24):
    return f'<g transform="translate({dx},{dy}) scale({k})">{draw()}</g>'


DAY, DUSK, SNOW, NIGHT = ('#bfe0dc', '#a9c46c'), ('#8d93c8', '#5f8f8a'), ('#ffd9c4', '#f7f5fa'), ('#2b3470', '#4a5a94')
# what can be seen of each place: drawing, sky, ground
LOOKS = {
    'barley': (small(country.barley, .5, -4, 20), *DAY), 'mill': (small(country.mill, .48, 0, 28), *DAY), 'crossing': (small(country.stump, .62, -6, 20), *DAY),
    'mile': (small(country.lamp, .9, -12, 28), *DUSK), 'oak': (small(lambda: oak.oak(0, 0), .17, 0, 26), *DUSK), 'snow': (small(country.snow, .35, -2, 16), *SNOW),
    'bridge': (small(lambda: bridge.town(0, 0), .13, 0, 16), *SNOW), 'stairs': (small(country.stairs, .24), *SNOW), 'hill': (small(country.hill, .19, -2, 24), *DUSK),
}
# part of the scene: where it stands on the map, picture, sky, ground
ON_LAKE = {
    'location_gate': ((450, 864), small(country.gate, .52), *DAY), 'location_barley': ((396, 610), *LOOKS['barley']),
    'location_quay': ((780, 864), small(country.boat, .78, 0, 22), '#f3e6bb', '#6fb0c0'),
    **{f'location_lake_{name}': (at, *LOOKS[name]) for name, at in (('barley', (396, 610)), ('mill', (440, 414)), ('mile', (1076, 816)), ('oak', (1352, 772)), ('crossing', (1372, 538)), ('snow', (1386, 314)))},
}
ON_ROAD = {
    'location_ford': ((676, 868), small(country.ford, .7, -4, 8), '#f3e6bb', '#6fb0c0'),
    **{f'location_road_{name}': (at, *LOOKS[name]) for name, at in (('barley', (1090, 824)), ('mill', (1330, 740)), ('crossing', (1140, 654)), ('mile', (800, 664)), ('oak', (428, 652)), ('snow', (594, 464)), ('bridge', (830, 450)), ('stairs', (1086, 380)), ('hill', (1350, 324)))},
    'location_hill_lit': ((1350, 324), small(lamp_road.hill_lit, .19, -2, 24), *NIGHT),
}
SCENES = {'Scenes/lake_places': ON_LAKE, 'Scenes/road_places': ON_ROAD}     # by the names in tables/graphic.json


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
    return {file: scene(file.removeprefix('Scenes/'), places) for file, places in SCENES.items()}


def pictures():
    w, h = country.WIDTH, country.HEIGHT
    for name, place, draw in (('map_lanterns', lamp_road, lamp_road.draw), ('map_lanterns_lit', lamp_road, partial(lamp_road.draw, lit=True)), ('map_lake', lake, lake.draw), *((event, lake, partial(lake.draw, event)) for event in lake.EVENTS)):
        yield Picture(name, 'UpperBrennalmarMap', (*SOURCES, f'art/{place.__name__}.py'), lambda draw=draw: [[Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}"><defs>{DEFS}</defs>{draw()}</svg>', w, h, whole=True)]])
    for name, (drawing, sky, ground) in LOOKS.items():
        picture = square((sky, '#fff4cf'), (ground, ground), '', f'<g transform="translate(48,52) scale(1.25)">{drawing}</g>')
        yield still(f'adventure_{name}', 96, 96, f'<defs>{country.paints()}</defs>{picture}', sheet='IconPack')._replace(sources=(*SOURCES, 'icon_pictures.py', 'interface_pictures.py', 'map_pictures.py'))
