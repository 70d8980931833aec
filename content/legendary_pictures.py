"""What the legendary forge does to an item."""
from interface import icon
from interface_pictures import still


def pictures():
    for name, sign in (('Legendary_Forge', 'hammer'), ('Legendary_Upgrade', 'up')):
        yield still(name, 64, 64, icon(sign, 0, 0, 64), sheet='shopUI')
