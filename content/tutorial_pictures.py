"""What the tutorial points with: an arrow, a ring and a light."""
from interface import INK
from interface_pictures import still
from scenery import path

ARROW = 'M35,6L65,46H48V88H22V46H5Z'      # stands below its target, the tip on it


def corner(size=128):
    """The upper left quarter of the light. It is clear round the middle, which is its pivot, and black where the covers begin."""
    stops = ''.join(f'<stop offset="{at}" stop-color="#000" stop-opacity="{dark}"/>' for at, dark in ((.6, 0), (.78, .6), (1, 1)))
    shade = f'<radialGradient id="light" gradientUnits="userSpaceOnUse" cx="{size}" cy="{size}" r="{size}">{stops}</radialGradient>'
    return f'{shade}<rect width="{size}" height="{size}" fill="url(#light)"/>'


def pictures():
    ring = ''.join(f'<circle cx="24" cy="24" r="21" fill="none" stroke="{colour}" stroke-width="{wide}"/>' for colour, wide in ((INK, 6), ('#fff', 3)))
    yield still('TutorialCircle', 48, 48, ring, pivot=(24, 24))
    yield still('TutorialArrow', 70, 94, path(ARROW, INK, stroke=INK, stroke_width=9, stroke_linejoin='round') + path(ARROW, '#eb9a34') + path('M35,12L56,42H42V84H26V42H14Z', '#ffe07a'), pivot=(35, 4))
    yield still('TutorialHighlightCorner', 128, 128, corner(), pivot=(128, 128))
