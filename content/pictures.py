"""What build.py draws and packs. Each module content/…_pictures.py has a function pictures() that yields Picture."""
from typing import Callable, NamedTuple


class Frame(NamedTuple):
    """One drawing: a whole SVG of this size in pixels, and the point in it (from the top left) that stands at a node's place.

    whole: its empty edges stay, because the client stretches, fits or measures it."""
    svg: str
    width: int
    height: int
    x: float = 0
    y: float = 0
    whole: bool = False


class Picture(NamedTuple):
    """A graphic by the name that the client asks for.

    sheet      'IconPack': a packaged JSON sheet, Textures/IconPack.json; 'splash' and 'sharedUI' are binary ones;
               'Heroes/hedda': a binary sheet that is downloaded from mobile_assets/
    sources    files below content/ whose change draws it anew
    sequences  gives the frames of each sequence, 30 a second; called only when something has changed. A drawing that is
               held for two frames stands twice in the list and once in the sheet.
    scale      pixels of the picture for each one that the client counts; only downloaded sheets have that, one for all
               their pictures
    more       what else it brings along; only binary sheets have that
    """
    name: str
    sheet: str
    sources: tuple[str, ...]
    sequences: Callable[[], list[list[Frame]]]
    scale: float = 1
    more: dict = {}
