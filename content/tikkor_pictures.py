"""Pieces of the automation grid. The client puts them together from tiles, pipes and caps; pipes lead upwards."""
from interface import INK, RARITY, box, icon, inset
from interface_pictures import path, still


def tile(colour):
    return box(0, 0, 64, 64, 9, INK) + box(2, 2, 60, 60, 7.5, colour) + box(5, 5, 54, 54, 5, '#33264d') + box(5, 5, 54, 54, 5, colour, 'opacity=".22"')


def pipe():
    """From the middle to the upper edge."""
    return box(10, 0, 20, 42, 9, INK) + box(12.5, 0, 15, 39.5, 7, '#a8662f') + box(14, 0, 6, 38, 3, '#f7d08a')


def pictures():
    def shop(name, w, h, *frames, pivot):
        return still(name, w, h, *frames, sheet='shopUI', pivot=pivot)
    yield shop('TikkorAuto_Tile_Empty', 64, 64, inset(0, 0, 64, 64), pivot=(32, 32))
    for name in ('common', 'uncommon', 'rare', 'epic', 'legendary'):
        yield shop(f'TikkorAuto_Tile_{name.title()}', 64, 64, tile(RARITY[name]), pivot=(32, 32))
    yield shop('TikkorAuto_Pipe_QuarterNoFlow', 40, 42, pipe(), pivot=(20, 32))
    yield shop('TikkorAuto_Pipe_Automation', 28, 28, f'<circle cx="14" cy="14" r="14" fill="{INK}"/><circle cx="14" cy="14" r="11.500" fill="#ffd34a"/>' + icon('cog', 4, 4, 20), pivot=(14, 14))
    yield shop('TikkorAuto_Cap', 26, 6, box(0, 0, 26, 6, 2, INK) + box(1.5, 1.5, 23, 3, 1, '#eeb552'), pivot=(13, 3))
    yield shop('TikkorAuto_FlowArrows', 16, 14, path('M8,1L15,12H1Z', INK, 2) + path('M8,2.500L13,11H3Z', '#a6e05e'), pivot=(8, 7))
    yield shop('TikkorAuto_BuffCircle', 36, 36, f'<circle cx="18" cy="18" r="18" fill="{INK}"/><circle cx="18" cy="18" r="15.500" fill="#2f2347"/>', pivot=(18, 18))
