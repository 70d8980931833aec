"""The binary files that the game reads graphics from. All numbers are little-endian; a picture is a whole PNG.

A bitmap is (page, x, y, width, height, pivot x, pivot y) in the sheet's pixels, the pivot from its own corner. A track has
for each frame of its sequence either None or (depth, turn, scale x, scale y, x, y): where the pivot stands, y down, the turn
clockwise in radians, greater depth nearer. Pages may be larger than the sheet's size says: then they are that much sharper."""
import struct
import zlib


def number(n):
    return struct.pack('<i', n)


def text(s, form='<h'):
    return struct.pack(form, len(s.encode('utf-16-le')) // 2) + s.encode()


def blob(data):
    return struct.pack('<I', len(data)) + data


def track(frames):
    return b''.join(b'\0' if f is None else struct.pack('<?I5d', True, *f) for f in frames)


def sheet(pages, sizes, graphics, more=None, scale=1):
    """Pictures cut into frames. graphics: (name, sequences of bitmaps); more: what else a graphic brings along, by name.

    scale: pixels for each one that the client counts."""
    out = [struct.pack('<4if', -1, 2, -2, len(pages), scale)]
    for png, size in zip(pages, sizes):
        out += [struct.pack('<3i', *(side // scale for side in size), len(png)), png]
    out.append(number(len(graphics)))
    for name, sequences in graphics:
        out += [text(name, '<i'), b'\0', number(len(sequences))]
        for s in sequences:
            out.append(number(len(s)))
            out += [struct.pack('<i6f', f[0], *(x / scale for x in f[1:])) for f in s]
    return b''.join(out) + (text(more, '<i') if more else b'')


def character(sequences):
    """Each sequence: (number of frames, list of (bitmap, track))."""
    out = [number(len(sequences))]
    for length, pieces in sequences:
        out.append(struct.pack('<2i', length, len(pieces)))
        out += [struct.pack('<5I2i', *bitmap) + track(frames) for bitmap, frames in pieces]
    return b''.join(out)


def skeletal(size, pages, characters):
    """Figures whose pieces move. characters: name to sequences."""
    out = [struct.pack('<3I', *size, len(pages)), *map(blob, pages), number(len(characters))]
    out += [text(name) + character(sequences) for name, sequences in characters.items()]
    return zlib.compress(b''.join(out), 9)


def animation_set(records):
    """Movements that many figures share: (avatar, name, number of frames, list of (piece's name, track))."""
    out = [struct.pack('<2I', 2, len(records))]
    for avatar, name, length, pieces in records:
        out += [text(avatar), text(name), struct.pack('<2I', length, len(pieces))]
        out += [text(key) + track(frames) for key, frames in pieces]
    return zlib.compress(b''.join(out), 9)


def animation_pieces(size, pages, tables):
    """What those pieces look like. tables: name to pieces by their names, each a bitmap or sequences of its own."""
    out = [struct.pack('<4I', 3, *size, len(pages)), *map(blob, pages), number(len(tables))]
    for name, pieces in tables.items():
        out += [text(name), number(len(pieces))]
        for key, look in pieces.items():
            moves = isinstance(look, list)
            out += [text(key), struct.pack('<?', moves), character(look) if moves else struct.pack('<5I2i', *look)]
    return zlib.compress(b''.join(out), 9)


def cached_clips(pages, clips):
    """Movie clips as single frames. clips: name to sequences of bitmaps."""
    out = [number(1) + blob(png) for png in pages]
    for name, sequences in clips.items():
        entry = [struct.pack('<2i', 0, len(sequences))]
        for s in sequences:
            entry.append(struct.pack('<2i5di?i2i', 1, 0, *[0] * 5, 0, False, 0, len(s), 0))
            entry += [struct.pack('<?2di4d', True, -cx, -cy, page, x, y, w, h) for page, x, y, w, h, cx, cy in s]
        out.append(number(0) + text(name) + blob(b''.join(entry)))
    return b''.join(out)


def scene(name, elements, skeletal_file, sheet_file):
    """Places for graphics of the two files. elements: (type, name, x, y, scale x, scale y, turn in degrees)."""
    out = [text(name, '<i'), number(len(elements))]
    out += [number(kind) + text(n, '<i') + struct.pack('<2i3d', x, y, sx, sy, turn) for kind, n, x, y, sx, sy, turn in elements]
    return b''.join(out) + blob(skeletal_file) + blob(sheet_file)
