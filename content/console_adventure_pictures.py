"""What consoles tell of adventures, and the kinds of achievements on the page beside."""
from dialog_pictures import SPARK, mark
from interface import INK, icon
from interface_pictures import DRAWN_WITH, path, plate, still

KINDS = {'MilestonesAll': 'cup', 'MilestonesEarned': 'done', 'MilestonesInProgress': 'hourglass', 'MilestonesEvents': 'ticket'}    # by tables/graphic.json


def flair():
    """Grows to the right out of a frame; the client turns it round for the other side."""
    thread, leaf = 'M0,11H70L96,12L70,13H0Z', 'M6,12Q16,1 30,3Q24,10 34,12Q24,14 30,21Q16,23 6,12Z'
    return path(thread, INK, 4) + path(leaf, INK, 5) + path(thread, 'url(#brass)') + path(leaf, 'url(#brass)')


def pictures():
    def own(*given):
        return still(*given, sheet='shopUI')._replace(sources=(*DRAWN_WITH, 'dialog_pictures.py', 'console_adventure_pictures.py'))
    yield own('ConsoleBulletAsterik', 32, 32, mark(SPARK, '#ffd98a'))
    yield own('ConsoleBulletExclamation', 32, 32, mark('M13,3H19L18,20H14ZM13,23H19V29H13Z', '#ffd765'))
    yield own('ConsoleDarkBorder', 40, 40, plate(('#20163a', '#150d24')))
    yield own('ConsoleFlair', 100, 24, flair())
    for name, drawing in KINDS.items():
        yield own(name, 64, 64, icon(drawing, 0, 0, 64))
