"""What moves by its pieces and is downloaded: heroes, monsters, a hero as an avatar, a scene and a clip.

    mobile_assets/Heroes/NAME          pieces and movements in one file; Monsters/NAME too
    mobile_assets/Avatars/drill        movements for everybody who has such pieces, by their names
    mobile_assets/Avatars/NAME_parts   the pieces of one of them
    mobile_assets/Scenes/lamps, Effects/glimmer, News/night.png and those of stills.py"""
import io
import json
import math
import xml.etree.ElementTree as ET
from pathlib import Path

from PIL import Image

import build as sheets
import formats
import map_pictures
import passers_by
import scenes
import stills
from kit import GAME, GLOW, NS, Figure, inks
from pictures import Frame
from pose import clips, frames

GRAPHICS = [record['graphic'] for record in json.loads((Path(__file__).resolve().parent / 'tables/graphic.json').read_text())]
AVATAR = 'greta'        # lends her movements to everybody
SHARP = 2       # pixels of the pages for each of the game's


def drawing(figure, part, heavy):
    """One part at rest. Its pivot stands on a whole pixel of the game. heavy: with the line that goes round the whole figure."""
    px = GAME * SHARP
    pivot = [float(v) for v in part.get('pivot', '0,0').split(',')]
    corners = figure.frames[part.get('id')]
    left, top = (math.ceil((pivot[i] - min(c[i] for c in corners)) * GAME) for i in (0, 1))
    right, bottom = (math.ceil((max(c[i] for c in corners) - pivot[i]) * GAME) for i in (0, 1))
    w, h = (left + right) * SHARP, (top + bottom) * SHARP
    body = ''.join(ET.tostring(e, encoding='unicode') for e in part).replace(f' xmlns="{NS}"', '').replace('url(#c', f'url(#{figure.name}c')
    how = part.get('ink', '')
    body = body if how == 'none' else f'<g filter="url(#i{how})">{body}</g>'
    body = f'<g filter="url(#iout)">{body}</g>' if heavy else body
    return Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="{pivot[0] - left / GAME} {pivot[1] - top / GAME} {w / px} {h / px}">'
                 f'<defs>{GLOW}{inks("i", px)}{figure.defs()}</defs>{body}</svg>', w, h, left, top)


def cut(frame):
    """The picture without its empty edges, in whole pixels of the game, and the pivot from its corner."""
    x, y, png = sheets.render(frame)
    image = Image.open(io.BytesIO(png))
    left, top = x // SHARP, y // SHARP
    size = [math.ceil((at + side) / SHARP) - corner for at, side, corner in zip((x, y), image.size, (left, top))]
    whole = Image.new('RGBA', [s * SHARP for s in size])
    whole.paste(image, (x - left * SHARP, y - top * SHARP))
    return whole, (frame.x - left, frame.y - top)


def pages(pictures):
    """One sheet for all: its size in the game's pixels, its PNG, and each picture's bitmap."""
    places, sizes = sheets.place([image.size for image, _ in pictures])
    assert len(sizes) == 1
    size = [math.ceil(s / SHARP) for s in sizes[0]]
    page = Image.new('RGBA', [s * SHARP for s in size])
    bitmaps = []
    for (image, pivot), (_, x, y) in zip(pictures, places):
        page.paste(image, (x, y))
        bitmaps.append((0, x // SHARP, y // SHARP, image.width // SHARP, image.height // SHARP, *pivot))
    return size, sheets.squeeze(page), bitmaps


def shade(figure, pose):
    """What a monster casts on the road: middle and radii. It stays there when the monster hops; heroes have their circles."""
    left, _, right, _ = figure.covers()
    root = pose.get('all', {})
    up = min(200, max(0, -root.get('dy', 0)))
    rx = float(figure.root.get('shade', (right - left) * .34)) * (1 - up / 500)
    return (left + right) / 2 + root.get('dx', 0) + 14, rx, rx * .26


def ground(figure):
    """What a monster casts on the road, as one more part. Its pivot is its middle."""
    _, rx, ry = shade(figure, {})
    figure.by['ground'] = ET.fromstring(f'<g xmlns="{NS}" id="ground" ink="none" pivot="0,0"><ellipse rx="{rx:.0f}" ry="{ry:.0f}" fill="#3b3a5c" opacity=".34"/></g>')
    figure.frames['ground'] = [(-rx, -ry), (rx, -ry), (rx, ry), (-rx, ry)]
    return rx


def movements(figure):
    """For each clip its length and the track of each part. The heavy line of every part lies behind all parts.

    Monsters are drawn looking left, but the game wants them to look right and turns them round."""
    wide = ground(figure) if figure.monster else 0
    side = -1 if figure.monster else 1
    for name, (_, held, _) in clips(figure).items():
        tracks, length = {}, 0
        for pose in frames(figure, name):
            shown = {}
            if figure.monster:
                x, rx, _ = shade(figure, pose)
                shown['ground', False] = (0, 0, rx / wide, rx / wide, -x * GAME, -2 * GAME)
            for depth, (part, m) in enumerate(figure.placed(pose)):
                x, y = (float(v) for v in part.get('pivot', '0,0').split(','))
                along = math.hypot(m[0], m[1]) or .001
                at = (math.atan2(m[1], side * m[0]), along, side * (m[0] * m[3] - m[1] * m[2]) / along, side * (m[0] * x + m[2] * y + m[4]) * GAME, (m[1] * x + m[3] * y + m[5]) * GAME)
                shown[part.get('id'), False] = (100 + depth, *at)
                if part.get('ink') != 'none':
                    shown[part.get('id'), True] = (1 + depth, *at)
            for key in shown:
                tracks.setdefault(key, [None] * length)
            for key, track in tracks.items():
                track += [shown.get(key)] * held
            length += held
        yield name, length, tracks


def moving(folder, name):
    """Its file, then for its avatar: the movements, and the page with each part's bitmap."""
    figure = Figure(str(sheets.HERE / 'art/figures' / f'{name}.svg'))
    moves = list(movements(figure))
    keys = list(dict.fromkeys(key for _, _, tracks in moves for key in tracks))
    size, png, bitmaps = pages([cut(drawing(figure, figure.by[part], heavy)) for part, heavy in keys])
    look = dict(zip(keys, bitmaps))
    file = formats.skeletal(size, [png], {name: [(length, [(look[key], track) for key, track in tracks.items()]) for _, length, tracks in moves]})
    return {f'{folder}/{name}': file}, moves, (size, png, look)


def hero(name):
    files, moves, (size, png, look) = moving('Heroes', name)
    if name != AVATAR:
        return files
    label = {key: key[0] + ' line' * key[1] for key in look}
    return files | {
        'Avatars/drill': formats.animation_set([('drill', clip.capitalize(), length, [(label[key], track) for key, track in tracks.items()]) for clip, length, tracks in moves if clip in ('idle', 'walk', 'attack')]),
        f'Avatars/{name}_parts': formats.animation_pieces(size, [png], {f'{name}_parts': {label[key]: bitmap for key, bitmap in look.items()}}),
    }


def lamps():
    """A small night with two lanterns that swing."""
    page, pack = scenes.clips('')
    tracks = [[(f['z'], f['rot'], f['sx'], f['sy'], f['tx'], f['ty']) for f in piece['sequence']] for piece in pack['characters'][0]['sequences'][0]]
    boxes = [(0, *(piece[k] for k in ('x', 'y', 'w', 'h', 'cx', 'cy'))) for piece in pack['characters'][0]['sequences'][0]]
    lantern = formats.skeletal(page.size, [sheets.squeeze(page)], {'lantern': [(scenes.SWING, list(zip(boxes, tracks)))]})
    png = sheets.render(scenes.NIGHT)[2]
    size = Image.open(io.BytesIO(png)).size
    back = formats.sheet([png], [size], [('back', [[(0, 0, 0, *size, 0, 0)]])])
    return formats.scene('lamps', [(1, 'back', 0, 0, 1, 1, 0), (3, 'lantern', 90, 0, .5, .5, 0), (3, 'lantern', 230, 0, .4, .4, 0)], lantern, back)


def glimmer():
    """A light that comes and goes."""
    sizes = [round(34 + 26 * math.sin(math.pi * i / 12)) for i in range(12)]
    page = Image.new('RGBA', (12 * 62, 62))
    light = Image.open(io.BytesIO(sheets.render(scenes.PIECES['light'][0])[2]))
    for i, size in enumerate(sizes):
        page.paste(light.resize((size, size)), (i * 62, 0))
    return formats.cached_clips([sheets.squeeze(page)], {'glimmer': [[(0, i * 62, 0, size, size, size // 2, size // 2) for i, size in enumerate(sizes)]]})


def build(folder):
    files = map_pictures.scenes() | {'Scenes/lamps': lamps(), 'Scenes/lamp_moth': passers_by.lamp_moth(), 'Effects/glimmer': glimmer(), 'News/night.png': sheets.render(scenes.NIGHT)[2]} | stills.files()
    for graphic in GRAPHICS:
        kind, _, name = graphic.rpartition('/')
        if kind == 'Heroes':
            files |= hero(name)
        elif kind == 'Monsters':
            files |= moving(kind, name)[0]
    for file, data in files.items():
        sheets.write(folder / 'mobile_assets' / file, data)
