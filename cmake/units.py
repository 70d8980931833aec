#!/usr/bin/env python3
"""Writes the units of a build: sources that #include some ten others, since most of a compiler's time goes into headers.

  cmake/units.py BUILD    writes BUILD/units/FOLDER/….cpp, one folder for each library or test program

Sources whose file-level names would meet are put into different units. A unit depends on few neighbours in the
alphabet, so that a new source changes few of them, and every checkout forms the same ones. CMake and tools/build call it.
"""
import pickle
import re
import sys
import zlib
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
LINES, SOURCES = 1200, 10  # at most in one unit: a changed line must be compiled within some seconds
NOISE = re.compile(r'''R"(\w*)\(.*?\)\1"|"(?:[^"\\\n]|\\.)*"|(?<!\w)'(?:[^'\\\n]|\\.)+'|//[^\n]*|/\*.*?\*/''', re.S)


class Source:
    """What a source or a header declares outside of classes and functions. Of a header only its types count."""
    def __init__(self, path):
        self.path = path.relative_to(ROOT).as_posix()
        self.changed = path.stat().st_mtime_ns
        text = NOISE.sub('""', path.read_text(errors='replace'))
        if path.suffix == '.h':
            self.types = set(re.findall(r'^(?:template <.*> )?(?:class|struct|enum class|enum|using) (\w+)(?=[ \n])(?!.*;$)|^using (\w+) =', text, re.M))
            self.types = {first or second for first, second in self.types}
            return
        self.lines = text.count('\n')
        self.opened = set(re.findall(r'^using namespace .*', text, re.M))
        self.constants, self.others = set(), set()  # in a source only what no other may see
        self.find_names(text)
        self.words = {sys.intern(word) for word in re.findall(r'\w+', text)}

    def find_names(self, text):
        spaces = []  # of the open braces: False for a namespace, True for an unnamed one, None for any other
        opening = None
        for line in re.sub(r'\n +', ' ', text).splitlines():
            if match := re.match(r'(?:inline )?namespace( [\w:]+)?\s*$', line):
                opening = not match[1]
                continue
            if line and line[0] not in '{})' and None not in spaces:
                self.find_name(line, True in spaces)
            for brace in re.findall('[{}]', line):
                if brace == '{':
                    spaces.append(opening)
                elif spaces:
                    spaces.pop()
                opening = None

    def find_name(self, line, hidden):
        if match := re.match(r'TEST\w*\((\w+), (\w+)', line):
            self.others.add(f'{match[1]}_{match[2]}')  # the class that GoogleTest makes
        elif match := re.match(r'(?:#define |MATCHER\w*\()(\w+)', line):
            self.others.add(match[1])
        elif hidden or re.match(r'static |const|using \w+ =|(?:template <.*?> )?(?:class|struct|enum|union) ', line):
            if match := re.match(r'(?:template <.*?> )?(?:using|class|struct|enum class|enum|union) (\w+)(?!\w*::)', line):
                self.others.add(match[1])
            elif match := re.match(r'[^={]*?(\w+)\(', line):
                self.others.add(match[1])
            elif not line.startswith('using'):  # "constexpr float width = 30, height = 20;"
                while line != (line := re.sub(r'\{[^{}]*\}|\([^()]*\)|<[^<>]*>', '', line)):
                    pass
                self.constants.update(match[1] for part in line.split(',') if (match := re.search(r'(\w+)\s*(?:[=;].*)?$', part)))


def fit(old, new):
    """A constant only hides another one; a function or type could be taken for another that the neighbour means."""
    return (old.opened == new.opened and not old.others & new.words and not new.others & old.words
            and not old.constants & new.constants)


def stretches(sources):
    """Cuts the list at names that only depend on themselves: what changes in one stretch leaves the others as they are."""
    stretch = []
    for source in sources:
        stretch.append(source)
        if len(stretch) >= 32 and zlib.crc32(source.path.encode()) % 16 == 0 or len(stretch) == 64:
            yield stretch
            stretch = []
    yield stretch


def units_of(sources, declared):
    """Lists of sources. One with a name of its own that is also a type in some header stays alone: a neighbour may include it."""
    found = []
    for stretch in stretches(sources):
        units = []
        for new in stretch:
            alone = new.others & declared
            unit = next((unit for unit in units if not alone and len(unit) < SOURCES and sum(old.lines for old in unit) + new.lines <= LINES
                         and all(fit(old, new) for old in unit)), None)
            if unit:
                unit.append(new)
            else:
                found.append([new])
                if not alone:
                    units.append(found[-1])
    return found


def read_all(kept):
    """Every source and header by its path. `kept` has those of the last time."""
    try:
        known = pickle.loads(kept.read_bytes()) if kept.stat().st_mtime > Path(__file__).stat().st_mtime else {}
    except (OSError, EOFError, pickle.UnpicklingError):
        known = {}
    paths = [path for folder in ('base', 'platform', 'engine', 'game', 'playserver', 'tests') for path in (ROOT / folder).rglob('*.*')
             if path.suffix in ('.h', '.cpp')]
    found = {path: known[path] if path in known and known[path].changed == path.stat().st_mtime_ns else Source(path) for path in sorted(paths)}
    if found != known:
        kept.parent.mkdir(parents=True, exist_ok=True)
        kept.write_bytes(pickle.dumps(found))
    return found


def main():
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    units = Path(sys.argv[1]).resolve() / 'units'
    types, folders = {}, {}
    for path, source in read_all(units / 'sources').items():
        top, part = path.relative_to(ROOT).parts[:2]
        if path.suffix == '.h':
            types.setdefault(top, set()).update(source.types)
        elif top != 'base' and path.name != 'main.cpp' and (top, part) != ('tests', 'support'):
            folders.setdefault(f'{top}/{part}' if top in ('game', 'tests') else top, []).append(source)
    wanted = {}
    for folder, sources in folders.items():
        for unit in units_of(sources, set().union(*types.values()) if folder.startswith('tests') else types[folder.split('/')[0]]):
            name = unit[0].path.removeprefix(folder + '/').replace('/', '-')
            wanted[units / folder / name] = ''.join(f'#include "{source.path}"\n' for source in unit)
    for old in set(units.rglob('*.cpp')) - set(wanted):
        old.unlink()
    for path, text in wanted.items():
        if not path.exists() or path.read_text() != text:
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(text)


if __name__ == '__main__':
    main()
