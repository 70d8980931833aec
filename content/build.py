#!/usr/bin/python3
"""Draws and packs the demo content: build.py OUTPUT_FOLDER [--contact PICTURE.png]

    Textures/NAME.json, NAME_0.png …   packaged sheets           splash.bytes, sharedUI.bytes   the same in binary form
    mobile_assets/FOLDER/NAME          what is downloaded        Sounds/, Fonts/                see sounds.py, fonts.py
    settings.json                      what the game starts with

Drawings and packed sheets are kept by the hash of what they are made of, in ~/.cache/ostvars, for all checkouts. --contact shows them all."""
import hashlib
import importlib
import io
import json
import os
import pickle
import shutil
import struct
import subprocess
import sys
import threading
from concurrent.futures import ThreadPoolExecutor, as_completed
from pathlib import Path

from PIL import Image, ImageDraw

HERE = Path(__file__).resolve().parent
CACHE = Path(os.environ.get('XDG_CACHE_HOME', Path.home() / '.cache')) / 'ostvars' / 'pictures'
JOBS = int(os.environ.get('OSTVARS_JOBS', os.cpu_count()))
PAGE = 2048
GAP = 2         # empty pixels round each drawing, so that neighbours don't bleed into it
BINARY = ('splash', 'sharedUI')
LOW = 640       # height of the pages that the game needn't always have in memory
# What the battle shows all the time, by the beginnings of the names. It lies on the first page of its sheet.
ALWAYS = ('AreaComplete', 'AutoProgress', 'BG', 'BorderFlair', 'BottomBar_', 'Button_Save', 'Button_Simple', 'Button_Tiny', 'Button_UpgradeSelf', 'CampaignDialog_MapIcon', 'ContainerBox', 'DPSBar_',
          'HealthBar', 'HeroCircle', 'Icon_Area', 'Icon_Quest', 'Icon_Scroll', 'Icon_UI', 'QuestBar_', 'QuestNotification', 'ToolTip_', 'UI_Inventory', 'UltimatesBar',
          'CloseX', 'Icon_B', 'Icon_C', 'Icon_Gold', 'Icon_I', 'Icon_K', 'Icon_M', 'Icon_P', 'Icon_S', 'adventure_road', 'ability_', 'gem', 'season_', 'ultimate_', 'bust_')
SHARP = {'valdrunsUI': 2, 'shopUI': 2, 'IconPack': 2, 'EquipmentQuestPack': 2}   # enlarged pictures, since large screens enlarge the interface
sys.path[:0] = [str(HERE), str(HERE / 'art')]
import formats  # noqa: E402


def digest(*parts):
    h = hashlib.sha256()
    for part in parts:
        h.update(part if isinstance(part, bytes) else str(part).encode())
        h.update(b'\0')
    return h.hexdigest()[:32]


def write(path, data):
    """Leaves a file alone that is the same already. Tells whether it wasn't."""
    path.parent.mkdir(parents=True, exist_ok=True)
    if path.exists() and path.read_bytes() == data:
        return False
    path.write_bytes(data)
    return True


def keep(path, data):
    """Several checkouts may write it at once."""
    path.parent.mkdir(parents=True, exist_ok=True)
    part = path.with_suffix(f'.{os.getpid()}.{threading.get_ident()}')
    part.write_bytes(data)
    part.replace(path)


def render(frame, zoom=1):
    """The drawing, without its empty edges unless they count: (left, top, PNG); kept by its text. Enlarged ones end with a whole pixel of the small one."""
    kept = CACHE / 'frames' / digest(frame.svg, *['whole'] * frame.whole, *[zoom] * (zoom != 1))
    if not kept.exists():
        png = subprocess.run(['rsvg-convert', '--zoom', str(zoom)], input=frame.svg.encode(), stdout=subprocess.PIPE, check=True).stdout
        image = Image.open(io.BytesIO(png)).convert('RGBA')
        box = (0, 0, *image.size) if frame.whole else image.getbbox() or (0, 0, 1, 1)
        box = [edge // zoom * zoom for edge in box[:2]] + [-(-edge // zoom) * zoom for edge in box[2:]]
        out = io.BytesIO()
        image.crop(box).save(out, 'PNG')
        keep(kept, struct.pack('<2i', *box[:2]) + out.getvalue())
    data = kept.read_bytes()
    return (*struct.unpack('<2i', data[:8]), data[8:])


def place(sizes, high=PAGE):
    """Rows of falling height: for each size the page and the corner; then the pages' sizes."""
    order = sorted(range(len(sizes)), key=lambda i: (-sizes[i][1], -sizes[i][0]))
    places, pages, x, y, row = [None] * len(sizes), [], 0, 0, 0
    for i in order:
        w, h = sizes[i][0] + GAP, sizes[i][1] + GAP
        if x + w > PAGE:
            x, y, row = 0, y + row, 0
        if not pages or y and y + h > high:
            pages.append([1, 1])
            x = y = row = 0
        places[i] = len(pages) - 1, x, y
        x, row = x + w, max(row, h)
        pages[-1] = [max(pages[-1][0], x), max(pages[-1][1], y + h)]
    return places, pages


def place_pictures(pictures, sizes):
    """Each picture's frames side by side and in the pictures' order, so that few pages hold what is shown together.

    pictures: name and numbers of the frames. Gives what place() does."""
    places, pages, page = [None] * len(sizes), [], []

    def fill(frames, high):
        found, made = place([sizes[i] for i in frames], high)
        for i, (number, x, y) in zip(frames, found):
            places[i] = len(pages) + number, x, y
        pages.extend(made)

    first = list(dict.fromkeys(i for name, frames in pictures if name.startswith(ALWAYS) for i in frames))
    fill(first, PAGE)
    known = set(first)
    for _, frames in pictures:
        new = [i for i in dict.fromkeys(frames) if i not in known]
        known.update(new)
        if page and len(place([sizes[i] for i in page + new], LOW)[1]) > 1:
            fill(page, LOW)
            page = []
        page += new
    fill(page, LOW)
    return places, pages


def whole(image):
    out = io.BytesIO()
    image.save(out, 'PNG')
    return out.getvalue()


def squeeze(image):
    """With a palette of its own: a quarter of the size. Kept by its pixels."""
    kept = CACHE / 'pages' / digest(image.mode, image.size, image.tobytes())
    if not kept.exists():
        png = whole(image)
        small = subprocess.run(['pngquant', '--quality', '80-98', '--speed', '3', '-'], input=png, stdout=subprocess.PIPE)
        keep(kept, small.stdout if small.returncode == 0 else png)      # 99: it would look worse
    return kept.read_bytes()


def pack(pictures, pool, unit=1, zoom=1, packaged=False):
    """The pages as PNGs, their sides multiples of the unit, and for each picture its sequences of frames (page, x, y, w, h, pivot x, pivot y)."""
    drawn = [(p, p.sequences()) for p in pictures]
    frames = list({f: None for _, sequences in drawn for s in sequences for f in s})
    pixels = [(left, top, Image.open(io.BytesIO(png))) for left, top, png in pool.map(lambda frame: render(frame, zoom), frames)]
    sizes = [image.size for _, _, image in pixels]
    number = {frame: i for i, frame in enumerate(frames)}
    places, sizes = place_pictures([(p.name, [number[f] for s in sequences for f in s]) for p, sequences in drawn], sizes) if packaged else place(sizes)
    sizes = [[-(-side // unit) * unit for side in size] for size in sizes]
    pages = [Image.new('RGBA', size) for size in sizes]
    at = {}
    for frame, (left, top, image), (page, x, y) in zip(frames, pixels, places):
        pages[page].paste(image, (x, y))
        at[frame] = page, x, y, *image.size, frame.x * zoom - left, frame.y * zoom - top
    # what is stretched shows every dot of a reduced palette
    save = whole if any(f.whole for f in frames) else squeeze
    return list(pool.map(save, pages)), sizes, [(p, [[at[f] for f in s] for s in sequences]) for p, sequences in drawn]


def as_json(name, pages, graphics, scale):
    files = [f'{name}_{i}.png' for i in range(len(pages))]
    keys = 'texture', 'tx', 'ty', 'tw', 'th', 'x', 'y'
    sheet = {'files': files, 'texture_scale': scale, 'graphics': [{'name': p.name, 'sequences': [[dict(zip(keys, (f[0], *(n / scale for n in f[1:])))) for f in s] for s in sequences]} for p, sequences in graphics]}
    return {f'Textures/{name}.json': json.dumps(sheet, separators=(',', ':')).encode(), **{f'Textures/{f}': png for f, png in zip(files, pages)}}


def as_binary(pages, sizes, graphics):
    more = {p.name: p.more for p, _ in graphics if p.more}
    return formats.sheet(pages, sizes, [(p.name, sequences) for p, sequences in graphics], json.dumps(more) if more else None, graphics[0][0].scale)


def build(sheet, pictures, folder, pool, hashes):
    """One sheet, kept by all that it is made of. Tells whether the folder had another: an older checkout may have left it."""
    def source(name):
        if name not in hashes:
            hashes[name] = digest((HERE / name).read_bytes())
        return hashes[name]
    zoom = SHARP.get(sheet, 1)
    own = ('build.py', 'formats.py', 'pictures.py')
    key = digest(sheet, *(f'{p.name} {p.scale} ' + ' '.join(source(s) for s in p.sources) for p in pictures), *map(source, own))
    kept = CACHE / 'sheets' / key
    if kept.exists():
        files = pickle.loads(kept.read_bytes())
    else:
        packaged = '/' not in sheet and sheet not in BINARY
        pages, sizes, graphics = pack(pictures, pool, max(zoom, pictures[0].scale), zoom, packaged)
        if packaged:
            files = as_json(sheet, pages, graphics, zoom)
        else:
            files = {f'mobile_assets/{sheet}' if '/' in sheet else f'{sheet}.bytes': as_binary(pages, sizes, graphics)}
        keep(kept, pickle.dumps(files))
    return any([write(folder / name, data) for name, data in files.items()])


def contact(sheets, pool, png):
    """All pictures with their names, a frame of each sequence."""
    cells = [(p, [s[len(s) // 3] for s in p.sequences()]) for pictures in sheets.values() for p in pictures]
    drawn = list(pool.map(render, [f for _, frames in cells for f in frames]))
    sheet = Image.new('RGB', (2000, 20000), '#6f9a4e')
    pen, x, y, row, i = ImageDraw.Draw(sheet), 8, 8, 0, 0
    for p, frames in cells:
        images = [Image.open(io.BytesIO(d[2])) for d in drawn[i:i + len(frames)]]
        i += len(frames)
        for image in images:
            image.thumbnail((300, 220))
        width = max(sum(im.width + 4 for im in images), 6 * len(p.name) + 6)
        if x + width > 1990:
            x, y, row = 8, y + row + 20, 0
        pen.text((x, y), p.name, fill='white')
        left = x
        for image in images:
            sheet.paste(image, (left, y + 13), image.convert('RGBA'))
            left += image.width + 4
            row = max(row, image.height)
        x += width + 10
    sheet.crop((0, 0, 2000, min(20000, y + row + 24))).save(png)


def main():
    folder = Path(sys.argv[1]).resolve()
    shutil.rmtree(folder / '.made', ignore_errors=True)     # notes by which older checkouts would leave newer sheets in place
    sheets, hashes = {}, {}
    for module in sorted(HERE.glob('*_pictures.py')):
        for picture in importlib.import_module(module.stem).pictures():
            sheets.setdefault(picture.sheet, []).append(picture._replace(sources=(*picture.sources, module.name)))
    with ThreadPoolExecutor(JOBS) as pool:
        if '--contact' in sys.argv:
            contact(sheets, pool, sys.argv[sys.argv.index('--contact') + 1])
            return
        # Several at a time: while one waits for its last drawing or is being packed, the others keep all cores busy.
        with ThreadPoolExecutor(min(6, JOBS)) as packers:
            made = {packers.submit(build, sheet, pictures, folder, pool, hashes): sheet for sheet, pictures in sheets.items()}
            drawn = 0
            for i, job in enumerate(as_completed(made), 1):
                drawn += job.result()
                if job.result() and (drawn <= 10 or drawn % 50 == 0):      # the first time it is all of them
                    print(f'drawn: {made[job]} ({i} of {len(sheets)} sheets)', flush=True)
    write(folder / 'settings.json', (HERE / 'settings.json').read_bytes())
    for other in ('sounds', 'fonts', 'scenes', 'skeletons', 'videos'):
        importlib.import_module(other).build(folder)


if __name__ == '__main__':
    if len(sys.argv) < 2 or '-h' in sys.argv or '--help' in sys.argv:
        sys.exit(__doc__)
    main()
