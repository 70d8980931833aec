#!/usr/bin/env python3
"""Joins what GCC's -fprofile-generate wrote for each object: cmake/merge_record.py FOLDER TO.gcda

One record then serves all sources, whichever of them are compiled together. What never ran is left out.
"""
import struct
import sys
from pathlib import Path

FUNCTION, SUMMARY = 0x01000000, 0xa1000000  # tags of GCC's format (gcov-io.h)
ARCS, FIRST_RUN = 0x01a10000, 0x01af0000
LISTS = {0x01a70000, 0x01a90000}  # counters that can't be added up


def read(path):
    """The file's head, its greatest counter, and {function's key: {tag: (size, counters)}}."""
    data = path.read_bytes()
    functions, greatest, at = {}, 0, 16
    while at + 8 <= len(data):
        tag, size = struct.unpack_from('<Ii', data, at)
        content = data[at + 8:at + 8 + max(size, 0)]
        at += 8 + len(content)
        if tag == SUMMARY:
            greatest = struct.unpack('<2I', content)[1]
        elif tag == FUNCTION:
            counters = functions.setdefault(content, {})
        else:
            counters[tag] = size, content  # a negative size: so many bytes of zeros
    return data[:16], greatest, functions


def numbers(content):
    return struct.unpack(f'<{len(content) // 8}Q', content)


def runs(counters):
    return sum(numbers(counters[ARCS][1]))


def earlier(a, b):
    return min(a or b, b or a)  # 0: never


def fit(a, b):
    """Whether both have the same counters. Those that are all zero have no content."""
    return a.keys() == b.keys() and all(
        tag in LISTS or not content or not b[tag][1] or len(content) == len(b[tag][1])
        for tag, (_, content) in a.items())


def join(a, b):
    """Inline functions are in many objects, and may have been compiled in different ways."""
    more = max(a, b, key=runs)
    if not fit(a, b):
        return more
    joined = {}
    for tag, (size, content) in a.items():
        other = b[tag][1]
        if tag in LISTS:
            joined[tag] = more[tag]
        elif not content or not other:
            joined[tag] = a[tag] if content else b[tag]
        else:
            combine = earlier if tag == FIRST_RUN else int.__add__
            counters = map(combine, numbers(content), numbers(other))
            joined[tag] = size, struct.pack(f'<{len(content) // 8}Q', *counters)
    return joined


def main():
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    folder, to = map(Path, sys.argv[1:])
    known, greatest = {}, 0
    for path in sorted(folder.rglob('*.gcda')):
        head, highest, functions = read(path)
        greatest = max(greatest, highest)
        for key, counters in functions.items():
            if key and counters and runs(counters) > 0:
                name = key[:4]  # the compiler takes two functions of one name for damage
                if name not in known:
                    known[name] = key, counters
                elif known[name][0] == key:
                    known[name] = key, join(known[name][1], counters)
                elif runs(counters) > runs(known[name][1]):
                    known[name] = key, counters
    record = [head, struct.pack('<4I', SUMMARY, 8, 1, greatest)]
    for key, counters in sorted(known.values(), key=lambda function: function[0]):
        record.append(struct.pack('<2I', FUNCTION, len(key)) + key)
        record += [struct.pack('<Ii', tag, size) + content for tag, (size, content) in sorted(counters.items())]
    to.write_bytes(b''.join(record) + bytes(4))


main()
