"""The sheets that are put together from moving pieces: a lantern that swings, and two backgrounds that it hangs in.

    Textures/CharacterPack.json              clips: pieces of one picture, placed anew for each frame
    Textures/ChestOpeningBackground.json     scenes: where clips and pictures stand; with their own …Clips and …Pictures
    Textures/ResetScreenBackground.json"""
import io
import json
import math

from PIL import Image

import build as sheets
from interface import DEFS, INK, icon
from kit import GLOW, NS, limb
from pictures import Frame

SWING = 60          # frames of one swing, 30 a second


def svg(w, h, body):
    return Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="0 0 {w} {h}"><defs>{GLOW}{DEFS}</defs>{body}</svg>', w, h, whole=True)


def chain():
    o = ''
    for colour, w in ((INK, 8), ('#e0a34a', 4)):
        o += ''.join(f'<rect x="7" y="{y}" width="10" height="18" rx="5" fill="none" stroke="{colour}" stroke-width="{w}"/>' for y in range(-6, 160, 15))
    return o


# name: drawing, pivot
PIECES = {'chain': (svg(24, 160, chain()), (12, 0)), 'lamp': (svg(96, 96, icon('a-lamp', 0, 0, 96)), (48, 8)), 'light': (svg(220, 220, '<circle cx="110" cy="110" r="108" fill="url(#glow-gold)"/>'), (110, 110))}
CURTAIN = svg(320, 180, '<linearGradient id="felt" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#5b4272"/><stop offset="1" stop-color="#2a2142"/></linearGradient><rect width="320" height="180" fill="url(#felt)"/>'
              + ''.join(f'<path d="{limb(f"{x},-6,9 {x+6},80,7 {x-2},190,10")}" fill="#7a5a98" opacity=".35"/>' for x in range(12, 330, 34)))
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


def clips(file, name='lantern'):
    """One picture with all pieces, and the clip that moves them."""
    drawn = {n: (Image.open(io.BytesIO(sheets.render(f)[2])), pivot) for n, (f, pivot) in PIECES.items()}
    page = Image.new('RGBA', (sum(im.width + 2 for im, _ in drawn.values()), max(im.height for im, _ in drawn.values())))
    x, where = 0, {}
    for n, (im, pivot) in drawn.items():
        page.paste(im, (x, 0))
        where[n] = {'texture_index': 0, 'x': x, 'y': 0, 'w': im.width, 'h': im.height, 'cx': pivot[0], 'cy': pivot[1]}
        x += im.width + 2
    return page, {'files': [file], 'characters': [{'name': name, 'sequences': [[{**where[n], 'sequence': track} for n, track in swinging().items()]]}]}


def build(folder):
    files = {}

    def text(name, value):
        files[f'Textures/{name}.json'] = json.dumps(value, separators=(',', ':')).encode()

    page, pack = clips('CharacterPack_0.png')
    files['Textures/CharacterPack_0.png'] = sheets.squeeze(page)
    text('CharacterPack', pack)
    for name, back, places in (('ChestOpeningBackground', CURTAIN, ((300, 1), (1620, .9))), ('ResetScreenBackground', NIGHT, ((420, .8), (980, 1.1), (1560, .9)))):
        image = Image.open(io.BytesIO(sheets.render(back)[2]))
        files[f'Textures/{name}Pictures_0.png'] = sheets.whole(image)
        text(f'{name}Pictures', {'files': [f'{name}Pictures_0.png'], 'graphics': [{'name': 'back', 'sequences': [[{'texture': 0, 'tx': 0, 'ty': 0, 'tw': image.width, 'th': image.height, 'x': 0, 'y': 0}]]}]})
        text(f'{name}Clips', pack)
        text(name, {'name': name, 'skeletal_asset': f'{name}Clips.json', 'graphic_asset': f'{name}Pictures.json',
                    'clips': [{'type': 1, 'name': 'back', 'x': 0, 'y': 0, 'sx': 6, 'sy': 6, 'rot': 0}] + [{'type': 3, 'name': 'lantern', 'x': x, 'y': 0, 'sx': s, 'sy': s, 'rot': 0} for x, s in places]})
    for file, data in files.items():
        sheets.write(folder / file, data)
