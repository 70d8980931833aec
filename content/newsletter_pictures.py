"""What invites to the newsletter: the chests for whoever signs up, and the postman who brings it."""
import chests
from cast_pictures import HERE, TOOLS
from kit import GLOW, NS, Figure, inks
from pictures import Frame, Picture

CHEST, POSTMAN = .22, .4    # pixels a unit
SEEN = -290, -670, 620, 510     # what is seen of him; the panel's edge hides the rest


def reward():
    """Two silver chests, the second half behind the first."""
    w, h = 220, 104
    sheet = chests.Sheet()
    o = sheet.soft(w / 2, h * .55, w / 2, h * .5, '#ffd98a', .6)
    for x, y in ((68, 88), (150, 97)):
        o += f'<g transform="translate({x},{y}) scale({CHEST})"><ellipse cx="14" cy="4" rx="300" ry="34" fill="#2a1930" opacity=".45"/>{chests.closed(sheet, "silver")}</g>'
    return [[Frame(sheet.svg(w, h, o), w, h, whole=True)]]


def postman():
    """Down to the belt."""
    figure = Figure(str(HERE / 'art/figures/pelle.svg'))
    x, y, w, h = SEEN
    wide, high = round(w * POSTMAN), round(h * POSTMAN)
    return [[Frame(f'<svg xmlns="{NS}" width="{wide}" height="{high}" viewBox="{x} {y} {w} {h}"><defs>{GLOW}{inks("p", POSTMAN)}{figure.defs()}</defs>{figure.svg(None, "p")}</svg>', wide, high, whole=True)]]


def pictures():
    yield Picture('newsletter_reward', 'shopUI', ('art/chests.py', 'art/interface.py', 'art/kit.py'), reward)
    yield Picture('newsletter_postman', 'shopUI', ('art/figures/pelle.svg', *TOOLS), postman)
