"""Marks on the pages of the consoles' menu."""
from interface import CREAM, INK, icon, text
from interface_pictures import DRAWN_WITH, still


def disc(number):
    return (f'<circle cx="18" cy="18" r="18" fill="{INK}"/><circle cx="18" cy="18" r="15.500" fill="url(#brass)"/><circle cx="18" cy="18" r="12.500" fill="#3f2d5c"/>'
            + text(18, 24, 17, str(number), CREAM, line=0))


def pictures():
    made = [
        still('ConsoleTierIcon', 36, 36, *(disc(n) for n in range(1, 13)), sheet='shopUI'),
        # what a familiar does: it attacks, fires ultimates, levels heroes, drinks, walks on
        still('UI_FamiliarTypeIcon', 64, 64, *(icon(name, 0, 0, 64) for name in ('sword', 'star', 'up', 'potion', 'ahead')), sheet='shopUI'),
    ]
    return [picture._replace(sources=(*DRAWN_WITH, 'console_page_pictures.py')) for picture in made]
