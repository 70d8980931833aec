#!/usr/bin/python3
"""Makes the clips of the demo's programme from the figures and places of the game: pictures as JPEG, sound as plain samples, in one AVI file.

    videos.py FOLDER [--sheet PICTURE.png]    writes FOLDER/mobile_assets/Videos/NAME.avi and its still picture NAME.png; --sheet shows a frame of each half second

A clip is kept for all checkouts by what it is made of."""
import hashlib
import io
import struct
import sys
import tempfile
from array import array
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

from PIL import Image

HERE = Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE / 'art')]
import background_pictures  # noqa: E402
import build as sheets  # noqa: E402
import kit  # noqa: E402
import pose  # noqa: E402
import sounds  # noqa: E402
from music import pitch  # noqa: E402

CACHE = sheets.CACHE.parent / 'videos'
SOURCES = 'videos.py', 'sounds.py', 'music.py', 'art/kit.py', 'art/pose.py', 'art/meadow.py', 'art/scenery.py', 'art/figures/hedda.svg', 'art/figures/magpilfer.svg'
W, H, FPS, RATE = 640, 360, 15, 22050
PLACE = .46             # of a background's size
FIGURE = .3             # pixels for each unit of a figure
GROUND = 238
BELOW = 66              # of a background isn't seen


# ---- pictures -------------------------------------------------------------------------------------------------------

def sequence(name, *clips):
    """The frames of a figure's movements at this clip's pace, and where its feet are in them."""
    figure = kit.Figure(HERE / f'art/figures/{name}.svg')
    poses = {clip: pose.frames(figure, clip)[::2 // pose.clips(figure)[clip][1]] for clip in clips}
    sides = zip(*(figure.covers(p) for frames in poses.values() for p in frames))
    left, top, right, bottom = (most(side) for most, side in zip((min, min, max, max), sides))
    area = left, top, right - left, bottom - top
    with tempfile.TemporaryDirectory() as tmp, ThreadPoolExecutor(sheets.JOBS) as pool:
        def drawn(job):
            file = f'{tmp}/{job[0]}-{job[1]}.png'
            kit.draw(figure, file, FIGURE, poses[job[0]][job[1]], area)
            return Image.open(file).convert('RGBA')
        jobs = [(clip, i) for clip in clips for i in range(len(poses[clip]))]
        pictures = dict(zip(jobs, pool.map(drawn, jobs)))
    return {clip: [pictures[clip, i] for i in range(len(poses[clip]))] for clip in clips}, (left * FIGURE, top * FIGURE)


def layers():
    for name in ('far', 'middle', 'near'):
        left, top, png = sheets.render(background_pictures.layer('meadow', name)[0][0])
        whole = Image.new('RGBA', (1920, 1080))
        whole.paste(Image.open(io.BytesIO(png)).convert('RGBA'), (left, top))
        yield whole.resize((round(1918 * PLACE), round(1080 * PLACE)), Image.LANCZOS)


STROLL, MEETING, END = 4.0, 6.2, 9.0     # seconds: until they meet, until she walks on, until it ends


def stroll():
    """Hedda on her way to the gate, and somebody who would rather have her shopping."""
    places = list(layers())
    hedda, feet = sequence('hedda', 'walk', 'idle', 'attack')
    thief, claws = sequence('magpilfer', 'idle', 'hit', 'ko')
    way = 0
    for n in range(round(END * FPS)):
        t = n / FPS
        walks = t < STROLL or t >= MEETING
        way += 7 * walks
        frame = Image.new('RGBA', (W, H), '#cfe3e6')
        for place, speed in zip(places, (.15, .5, 1)):
            x = -round(way * speed) % place.width
            for left in (x - place.width, x):
                from_, to = max(0, -left), min(place.width, W - left)
                if from_ < to:
                    frame.alpha_composite(place.crop((from_, place.height - H - BELOW, to, place.height - BELOW)), (max(0, left), 0))
        blow = round((t - STROLL - .5) * FPS)              # frames since she strikes
        fallen = blow - 4
        clip, i = ('idle', n) if fallen < 0 else ('hit', fallen) if fallen < 3 else ('ko', min(fallen - 3, len(thief['ko']) - 1))
        put(frame, thief[clip][i % len(thief[clip])], 385 + 7 * STROLL * FPS - way, claws)
        clip, i = ('walk', n) if walks else ('attack', blow) if 0 <= blow < len(hedda['attack']) else ('idle', n)
        put(frame, hedda[clip][i % len(hedda[clip])], 210, feet)
        yield frame.convert('RGB')


def put(frame, figure, x, feet):
    layer = Image.new('RGBA', frame.size)
    layer.paste(figure, (round(x + feet[0]), round(GROUND + feet[1])))
    frame.alpha_composite(layer)


def tune():
    o = [0.0] * round(END * sounds.RATE)
    notes = 'D4 A4 F#4 A4 G4 B4 A4 F#4 E4 G4 F#4 D4 E4 A4 D5 A4'.split()
    for i, name in enumerate(notes * 2):
        if (at := i * .28) < END - 1:
            sounds.put(o, sounds.tone(.8, pitch(name), 7, .002, sounds.WOOD), at, .5)
    for i in range(round(END * 3)):
        if (at := i / 3) < STROLL or MEETING < at < END - .2:
            sounds.put(o, sounds.noise(.08, 200, 900, 60, seed=i), at, .5)
    sounds.put(o, sounds.noise(.25, 500, 4000, 18, .03, 9, 2), STROLL + .6, .8)
    return sounds.finish(o[:round(END * sounds.RATE)], .5)


# ---- the file -------------------------------------------------------------------------------------------------------

def chunk(name, data):
    return name + struct.pack('<I', len(data)) + data + b'\0' * (len(data) % 2)


def avi(pictures, samples):
    """Every picture with the sound of its time behind it."""
    each, movie, index = RATE // FPS, [b'movi'], []
    at = 4

    def add(name, data):
        nonlocal at
        index.append(struct.pack('<4sIII', name, 16, at, len(data)))
        movie.append(chunk(name, data))
        at += len(movie[-1])

    for i, jpeg in enumerate(pictures):
        add(b'00dc', jpeg)
        sound = array('h', samples[i * each:(i + 1) * each])
        if sys.byteorder == 'big':
            sound.byteswap()
        add(b'01wb', sound.tobytes())
    count, most = len(pictures), max(map(len, pictures))

    def stream(kind, handler, scale, rate, length, size, form):
        return chunk(b'LIST', b'strl' + chunk(b'strh', kind + handler + struct.pack('<10I', 0, 0, 0, scale, rate, 0, length, most, 0xffffffff, size) + bytes(8)) + chunk(b'strf', form))
    head = chunk(b'avih', struct.pack('<14I', 1000000 // FPS, 0, 0, 16, count, 0, 2, most, W, H, 0, 0, 0, 0))
    head += stream(b'vids', b'MJPG', 1, FPS, count, 0, struct.pack('<IiiHH4sIiiII', 40, W, H, 1, 24, b'MJPG', W * H * 3, 0, 0, 0, 0))
    head += stream(b'auds', bytes(4), 1, RATE, count * each, 2, struct.pack('<HHIIHH', 1, 1, RATE, RATE * 2, 2, 16))
    return chunk(b'RIFF', b'AVI ' + chunk(b'LIST', b'hdrl' + head) + chunk(b'LIST', b''.join(movie)) + chunk(b'idx1', b''.join(index)))


def encoded(picture, form, **how):
    out = io.BytesIO()
    picture.save(out, form, **how)
    return out.getvalue()


CLIPS = {'stroll': (stroll, tune, 5.0)}          # pictures, sound, the second of the still picture


def build(folder):
    key = hashlib.sha256(b''.join((HERE / f).read_bytes() for f in SOURCES)).hexdigest()[:24]
    for name, (draw, sound, still) in CLIPS.items():
        film, picture = (CACHE / f'{name}-{key}.{ending}' for ending in ('avi', 'png'))
        if not film.exists():
            print(f'videos: {name}', flush=True)
            frames = list(draw())
            loud = sound()
            samples = [round(32767 * (a + b) / 2) for a, b in zip(loud[::2], loud[1::2])]
            sheets.keep(picture, encoded(frames[round(still * FPS)].resize((W // 2, H // 2), Image.LANCZOS), 'PNG'))
            sheets.keep(film, avi([encoded(f, 'JPEG', quality=68) for f in frames], samples))
        for file in (film, picture):
            sheets.write(Path(folder) / 'mobile_assets/Videos' / f'{name}{file.suffix}', file.read_bytes())


def contact(png):
    frames = [f for draw, _, _ in CLIPS.values() for f in list(draw())[::FPS // 2]]
    sheet = Image.new('RGB', (4 * W // 2, -(-len(frames) // 4) * H // 2))
    for i, frame in enumerate(frames):
        sheet.paste(frame.resize((W // 2, H // 2)), (i % 4 * W // 2, i // 4 * H // 2))
    sheet.save(png)


if __name__ == '__main__':
    if len(sys.argv) < 2 or '-h' in sys.argv or '--help' in sys.argv:
        sys.exit(__doc__)
    contact(sys.argv[3]) if '--sheet' in sys.argv else build(sys.argv[1])
