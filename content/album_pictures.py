"""Marks on the pages of the collections: where a thing is sold, and the pointer of the rarity bar."""
from interface import CREAM, INK, icon
from interface_pictures import path, still


def pictures():
    for name, sign in (('Collections_Premium', 'seal'), ('Collections_WildOffer', 'ticket')):
        yield still(name, 32, 32, icon(sign, 0, 0, 32), sheet='shopUI')
    pointer = 'M5,4H21L13,16Z'
    yield still('Collections_BarPointer', 26, 22, path(pointer, INK, 5) + path(pointer, CREAM), sheet='shopUI', pivot=(13, 16))
