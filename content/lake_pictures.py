"""The map of the country round the lake, and the places that stand on the maps: each painted in a brass frame."""
import random
from concurrent.futures import ThreadPoolExecutor

import bridge
import build as sheets
import formats
import map_pictures as road
import meadow
import oak
from interface import DEFS, INK, icon, text
from kit import GLOW, NS, smooth
from pictures import Frame, Picture
from scenery import path, pool

WIDTH, HEIGHT = 1950, 1060
SOURCES = 'art/interface.py', 'art/kit.py', 'art/scenery.py', 'art/meadow.py', 'art/oak.py', 'art/bridge.py', 'map_pictures.py'
SHORE = [(470, 520, False), (486, 330, False), (560, 190, False), (760, 150, False), (960, 176, False), (1160, 140, False), (1370, 176, False), (1446, 330, False), (1420, 500, False), (1462, 690, False), (1400, 846, False), (1180, 908, False), (960, 884, False), (760, 914, False), (560, 872, False), (488, 720, False)]
ROADS = [(150, 1110), (300, 930), (350, 760), (320, 560), (340, 400)], [(300, 930), (480, 985), (640, 955), (820, 980), (960, 955), (1140, 985), (1290, 955), (1440, 930), (1540, 800), (1530, 600), (1600, 470)]
RUMOURS = [(1600, 470), (1680, 380), (1720, 270), (1690, 190)], [(340, 400), (390, 270), (480, 170), (620, 116), (820, 122), (1000, 104)]
GREEN, BLUE, WHITE = ('#5b8f5c', '#8fb563'), ('#45608f', '#7f9ccc'), ('#6f93b4', '#f4f8fc')


def small(draw, k=.5, dy=24):
    """A painted place at the size of a locket."""
    return lambda x, y: f'<g transform="translate({x},{y+dy}) scale({k})">{draw(0, 0)}</g>'


def quay(x, y):
    """Wet boots drying beside a jetty."""
    o = path(pool(x, y - 4, 90, 16, 3), '#6fb0c0') + ''.join(f'<rect x="{x-48+i*16}" y="{y-22}" width="13" height="9" fill="{("#d9ab6b", "#b98a58")[i%2]}"/>' for i in range(6)) + f'<path d="M{x-42},{y-14}V{y+4}M{x+36},{y-14}V{y+4}" stroke="#8a5a3c" stroke-width="6"/>'
    return o + icon('a-knot', x - 26, y - 76, 60)


def snow(x, y):
    return road.house(x - 30, y, .7, '#fff3f0') + bridge.snowman(x + 44, y + 6, .8)


# part of the scene: name below it, place, picture, sky, ground
PLACES = {
    'location_mill': ('The Humming Mill', (340, 400), small(road.mill, .62, 26), '#bfe0dc', '#a9c46c'), 'location_gate': ('Gate Lane', (300, 930), small(road.gate), '#bfe0dc', '#a9c46c'),
    'location_barley': ('Barley Corner', (350, 680), small(road.barley, .5, 16), '#bfe0dc', '#e0b45a'), 'location_quay': ('Wet Boots Quay', (640, 955), small(quay, .62, 26), '#f3e6bb', '#a9c46c'),
    'location_mile': ('Lampless Mile', (960, 955), small(road.dark_mile, .52, 22), '#a9b4dd', '#7b90c2'), 'location_oak': ('Nightlight Oak', (1290, 955), small(oak.oak, .145, 22), '#5b5392', '#45608f'),
    'location_crossing': ("Knurr's Crossing", (1530, 690), small(road.stump, .7, 26), '#f3e6bb', '#a9c46c'), 'location_snow': ('Late Snow', (1600, 470), small(snow, .52, 20), '#b7b6d8', '#f7f5fa'),
}
ROAD_PLACES = {'location_ford': ('', (386, 626), small(road.ford, .6, 10), '#f3e6bb', '#6fb0c0'), 'location_stairs': ('', (1440, 150), small(road.stairs, .4, 22), '#b7b6d8', '#f7f5fa')}


def way(points, found=True):
    """A road with stitches along it; one that is only rumoured is stitches alone."""
    d = smooth([(x, y, False) for x, y in points], False)
    rows = (('#a87f52', 17, ''), ('#f8e6bc', 11, ''), ('#cf9f66', 3, '3 13')) if found else (('#a87f52', 4, '4 12'),)
    return ''.join(f'<path d="{d}" fill="none" stroke="{c}" stroke-width="{w}" stroke-linecap="round" stroke-dasharray="{dash}"/>' for c, w, dash in rows)


def land():
    r = random.Random(11)
    o = road.land().split('<rect width=')[0]                                                # its paints
    o += '<rect x="-40" y="0" width="2000" height="1140" fill="#cdd58c"/>'
    o += path(pool(1700, 260, 420, 230, 3), '#e6edf6') + path(pool(1760, 200, 330, 160, 7), '#f7f5fa') + path(pool(1010, 1060, 560, 110, 2), '#8fa3cf') + path(pool(960, 1070, 430, 80, 5), '#7b90c2', opacity=.7)
    for i in range(70):
        o += path(pool(r.uniform(0, 1920), r.uniform(60, 1090), r.uniform(30, 90), r.uniform(5, 11), i), '#fff' if i % 2 else '#6f8f5a', opacity=.16)
    for i, (x, y, c) in enumerate(((236, 610, '#e0b45a'), (312, 596, '#b9cf72'), (250, 668, '#a9c46c'), (330, 660, '#f2cf74'))):     # fields, sewn together
        o += f'<g transform="translate({x},{y}) rotate({-8+i*3})"><rect x="-38" y="-30" width="76" height="60" rx="6" fill="{c}"/><path d="M-28,-16H28M-28,-2H28M-28,12H28" stroke="#fff" stroke-opacity=".35" stroke-width="4" stroke-linecap="round"/><rect x="-34" y="-26" width="68" height="52" rx="4" fill="none" stroke="#8a5a3c" stroke-opacity=".5" stroke-width="2" stroke-dasharray="6 5"/></g>'
    river, shore = smooth([(1380, 400, False), (1470, 380, False), (1560, 400, False), (1650, 350, False), (1790, 380, False), (1960, 330, False)], False), smooth(SHORE)
    for colour, edge, run in (('#b7c986', 60, 56), ('#dfc48e', 38, 40), ('#c9dccb', 18, 30), ('#7fbcc8', 2, 22)):
        o += f'<path d="{shore}" fill="{colour}" stroke="{colour}" stroke-width="{edge}"/><path d="{river}" fill="none" stroke="{colour}" stroke-width="{run}"/>'
    return o + ''.join(path(pool(r.uniform(540, 1380), r.uniform(200, 860), r.uniform(26, 70), 4, i), '#fff', opacity=.3) for i in range(26))


def country():
    o = land() + ''.join(way(p, False) for p in RUMOURS) + ''.join(way(p) for p in ROADS)
    for x, y, w, h, n, seed, tones in ((250, 330, 34, 60, 14, 2, GREEN), (430, 640, 22, 90, 12, 3, GREEN), (250, 800, 40, 30, 10, 4, GREEN), (560, 1050, 90, 16, 12, 5, GREEN), (1130, 1060, 110, 12, 14, 6, BLUE), (1430, 1040, 70, 20, 14, 7, GREEN), (1680, 650, 60, 60, 20, 8, GREEN), (1840, 560, 30, 70, 14, 9, GREEN),
                                       (1600, 230, 40, 30, 10, 10, WHITE), (1850, 260, 30, 60, 12, 11, WHITE), (700, 110, 120, 12, 14, 12, GREEN), (1100, 108, 120, 12, 14, 13, GREEN)):
        o += road.wood(x, y, w, h, n, seed, tones)
    o += f'<g transform="translate(1770,520) scale(.5)">{meadow.town(0, 0)}</g>' + text(1776, 574, 23, 'Lantern Hill')
    return o + ''.join(text(x, y + 82, 23, name) for name, (x, y), *_ in PLACES.values())


def locket(name, sky, ground, draw, chosen):
    c = 52
    o = f'<ellipse cx="{c+5}" cy="{c+7}" rx="44" ry="42" fill="#2f5d5c" opacity=".3"/>'
    if chosen:
        o += f'<circle cx="{c}" cy="{c}" r="47" fill="{INK}"/><circle cx="{c}" cy="{c}" r="45" fill="#fff0b8"/>'
    o += ''.join(f'<circle cx="{c}" cy="{c}" r="{r}" fill="{paint}"/>' for r, paint in ((42, INK), (40, 'url(#brass)'), (36, INK)))
    o += f'<clipPath id="in"><circle cx="{c}" cy="{c}" r="34"/></clipPath><g clip-path="url(#in)"><rect x="{c-36}" y="{c-36}" width="72" height="72" fill="{sky}"/><ellipse cx="{c}" cy="{c+34}" rx="60" ry="26" fill="{ground}"/>{draw(c, c)}</g>'
    paints = road.land().split('<rect width=')[0]
    return Frame(f'<svg xmlns="{NS}" width="104" height="104"><defs>{GLOW}{DEFS}</defs>{paints}{o}</svg>', 104, 104, c, c, whole=True)


def scene(name, places, corner=(0, 0)):
    """Where the places of a map stand, and their pictures: at rest, and chosen with the gamepad."""
    drawings = [Picture(part, '', (), lambda look=look: [[locket(part, look[3], look[4], look[2], chosen) for chosen in (False, True)]]) for part, look in places.items()]
    with ThreadPoolExecutor(4) as pool:
        pictures = sheets.as_binary(*sheets.pack(drawings, pool))
    at = [(1, part, x - corner[0], y - corner[1], 1, 1, 0) for part, (_, (x, y), *_) in places.items()]
    return formats.scene(name, at, formats.skeletal((1, 1), [], {}), pictures)


CORNER = -15, 39        # of the map, where the rest of the screen counts from


def scenes():
    return {'Scenes/lake_places': scene('lake_places', PLACES, CORNER), 'Scenes/road_places': scene('road_places', ROAD_PLACES)}


def pictures():
    def sequences():
        x, y = CORNER
        return [[Frame(f'<svg xmlns="{NS}" width="{WIDTH}" height="{HEIGHT}" viewBox="{x} {y} {WIDTH} {HEIGHT}"><defs>{DEFS}</defs>{country()}</svg>', WIDTH, HEIGHT)]]
    yield Picture('map_lake', 'UpperBrennalmarMap', SOURCES, sequences)
