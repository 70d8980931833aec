"""What heroes wear and work with: as large as a card of a chest shows it, and made smaller elsewhere."""
from gear import GEAR
from interface import icon
from interface_pictures import drawn
from pictures import Picture

SOURCES = 'art/gear.py', 'art/interface.py', 'art/kit.py', 'interface_pictures.py'
SIZE = 92


def pictures():
    for hero, things in GEAR.items():
        for slot in range(1, len(things) + 1):
            picture = drawn(f'{hero}_gear_{slot}', SIZE, SIZE, [[icon(f'{hero}-{slot}', 0, 0, SIZE)]], sheet='EquipmentQuestPack')
            yield Picture(picture.name, picture.sheet, SOURCES, picture.sequences)
