"""The sheets that are put together from moving pieces: a lantern that swings, and two backgrounds.

    Textures/CharacterPack.json              clips: pieces of one picture, placed anew for each frame
    Textures/ChestOpeningBackground.json     scenes: where clips and pictures stand; with their own …Clips and …Pictures. The stump of art/chests.py
    Textures/ResetScreenBackground.json      a camp by night, drawn in art/camp.py"""
import io
import json
import math

from PIL import Image

import build as sheets
import camp
import chests
from interface import DEFS, INK, icon
from kit import GLOW, NS
from pictures import Frame

SWING = 60          # frames of one swing, 30 a second


def svg(w, h, body):
    return Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="0 0 {w} {h}"><defs>{GLOW}{DEFS}</defs>{body}</svg>', w, h, whole=True)


def chain():
    o = ''
    for colour, w in ((INK, 8), ('#e0a34a', 4)):
        o += ''.join(f'<rect x="7" y="{y}" width="10" height="18" rx="5" fill="none" stroke="{colour}" stroke-width="{w}"/>' for y in range(-6, 160, 15))
    return o


def burning(w, h, *tones):
    """Flames in front of each other, the lightest innermost."""
    return svg(w, h, ''.join(f'<g transform="translate({w/2},{h-4})">{camp.flame(tone, (w/2-6) * size, (h-8) * size, (k - 1) * 5)}</g>' for k, (tone, size) in enumerate(zip(tones, (1, .74, .46)))))


# name: drawing, pivot
PIECES = {'chain': (svg(24, 160, chain()), (12, 0)), 'lamp': (svg(96, 96, icon('a-lamp', 0, 0, 96)), (48, 8)), 'light': (svg(220, 220, '<circle cx="110" cy="110" r="108" fill="url(#glow-gold)"/>'), (110, 110)),
          'blaze': (burning(110, 190, '#e8622c', '#f9a03a', '#ffe58a'), (55, 184)), 'tongue': (burning(66, 120, '#f07a32', '#ffc04a', '#fff3b8'), (33, 114))}
NIGHT = svg(320, 180, '<linearGradient id="felt" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#1d2752"/><stop offset=".6" stop-color="#6d6db2"/><stop offset="1" stop-color="#a892cf"/></linearGradient><rect width="320" height="180" fill="url(#felt)"/>'
            + ''.join(f'<circle cx="{(i*83)%317}" cy="{(i*47)%120}" r="{.6+i%3*.35:.2f}" fill="#fff6dc"/>' for i in range(46)) + '<path d="M0,150Q70,120 150,142T320,128V180H0Z" fill="#4d5c96"/>')


def swinging():
    """The lantern as frames of its pieces: the lamp hangs from the chain's end and lags behind it."""
    tracks = {name: [] for name in ('light', 'chain', 'lamp')}
    for i in range(SWING):
        a = .16 * math.sin(2 * math.pi * i / SWING)
        b = .22 * math.sin(2 * math.pi * i / SWING - .5)
        x, y = -154 * math.sin(a), 154 * math.cos(a)
        glow = 1 + .05 * math.sin(6 * math.pi * i / SWING)
        for name, z, turn, at, size in (('light', 0, 0, (x - 50 * math.sin(b), y + 50 * math.cos(b)), glow), ('chain', 1, a, (0, 0), 1), ('lamp', 2, b, (x, y), 1)):
            tracks[name].append({'used': True, 'z': z, 'rot': round(turn, 4), 'sx': round(size, 3), 'sy': round(size, 3), 'tx': round(at[0], 1), 'ty': round(at[1], 1)})
    return tracks


def fire():
    """Three tongues of flame that lick at their own pace, and the light round them."""
    tracks = [('light', [])] + [(name, []) for name in ('tongue', 'blaze', 'tongue')]
    for i in range(SWING):
        a = 2 * math.pi * i / SWING
        looks = [(0, -70, 2.5 + .12 * math.sin(3 * a) + .08 * math.sin(5 * a), 1, 0)]
        for x, speed, phase in ((-34, 4, 0), (0, 3, 1), (33, 5, 2)):
            looks.append((x, 0, 1 + .06 * math.sin(speed * a + phase), 1 + .16 * math.sin((speed + 1) * a + phase), .07 * math.sin(2 * a + phase) + x * .003))
        for z, ((_, track), (x, y, wide, tall, turn)) in enumerate(zip(tracks, looks)):
            track.append({'used': True, 'z': z, 'rot': round(turn, 4), 'sx': round(wide, 3), 'sy': round(tall if z else wide, 3), 'tx': x, 'ty': y})
    return tracks


def clips(file):
    """One picture with all pieces, and the clips that move them."""
    drawn = {n: (Image.open(io.BytesIO(sheets.render(f)[2])), pivot) for n, (f, pivot) in PIECES.items()}
    page = Image.new('RGBA', (sum(im.width + 2 for im, _ in drawn.values()), max(im.height for im, _ in drawn.values())))
    x, where = 0, {}
    for n, (im, pivot) in drawn.items():
        page.paste(im, (x, 0))
        where[n] = {'texture_index': 0, 'x': x, 'y': 0, 'w': im.width, 'h': im.height, 'cx': pivot[0], 'cy': pivot[1]}
        x += im.width + 2
    return page, {'files': [file], 'characters': [{'name': name, 'sequences': [[{**where[n], 'sequence': track} for n, track in tracks]]} for name, tracks in (('lantern', swinging().items()), ('fire', fire()))]}


def pictures(name, drawings):
    """A sheet with a page for each drawing."""
    files, graphics = {}, []
    for i, (key, frame) in enumerate(drawings.items()):
        image = Image.open(io.BytesIO(sheets.render(frame)[2]))
        files[f'{name}_{i}.png'] = sheets.whole(image) if not i else sheets.squeeze(image)      # the last one shows steps in a sky
        graphics.append({'name': key, 'sequences': [[{'texture': i, 'tx': 0, 'ty': 0, 'tw': image.width, 'th': image.height, 'x': 0, 'y': 0}]]})
    return files, {'files': list(files), 'graphics': graphics}


def build(folder):
    files = {}

    def text(name, value):
        files[f'Textures/{name}.json'] = json.dumps(value, separators=(',', ':')).encode()

    page, pack = clips('CharacterPack_0.png')
    files['Textures/CharacterPack_0.png'] = sheets.squeeze(page)
    text('CharacterPack', pack)
    night = {name: svg(camp.WIDTH, camp.HEIGHT, layer()) for name, layer in camp.PICTURES.items()}
    # what is drawn, how large, and where the clips stand: they lie behind the nearest layer
    wide, high, left, top = chests.TABLE
    for name, drawings, (x, y), places in (('ChestOpeningBackground', {'table': Frame(chests.table(), wide, high, whole=True)}, (left, top), ()),
                                           ('ResetScreenBackground', night, (0, 0), (('lantern', 170, 0, 1), ('lantern', 1760, 0, .85), ('fire', *camp.FIRE, 1)))):
        pages, sheet = pictures(f'{name}Pictures', drawings)
        files |= {f'Textures/{file}': png for file, png in pages.items()}
        text(f'{name}Pictures', sheet)
        text(f'{name}Clips', pack)
        standing = [{'type': 1, 'name': key, 'x': x, 'y': y, 'sx': 1, 'sy': 1, 'rot': 0} for key in drawings]
        hanging = [{'type': 3, 'name': clip, 'x': a, 'y': b, 'sx': s, 'sy': s, 'rot': 0} for clip, a, b, s in places]
        text(name, {'name': name, 'skeletal_asset': f'{name}Clips.json', 'graphic_asset': f'{name}Pictures.json', 'clips': standing[:-1] + hanging + standing[-1:] if len(standing) > 1 else standing + hanging})
    for file, data in files.items():
        sheets.write(folder / file, data)
