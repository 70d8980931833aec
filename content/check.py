#!/usr/bin/python3
"""Says what in the tables names something that isn't there, and which ids or pictures' names are taken twice."""
import json
import re
import sys
from pathlib import Path

TABLES = {path.stem: json.loads(path.read_text()) for path in sorted((Path(__file__).resolve().parent / 'tables').rglob('*.json'))}
ID = {'affiliation': 'affiliation_id', 'effect_key': 'effect_key_id', 'sound': 'sound_id', 'collection_quest': 'collection_quest_id', 'collection_quest_set': 'collection_quest_id', 'distraction': 'distraction_id'}

# Which table the ids under a key belong to, wherever in a record the key stands; 0 and -1 mean none.
POINTS_TO = {
    'attack_id': 'attack', 'base_attack_id': 'attack', 'ultimate_attack_id': 'attack', 'chain_attack_id': 'attack',
    'hero_id': 'hero', 'required_upgrade_id': 'upgrade', 'quest_id': 'quest', 'background_id': 'background',
    'monsters': 'monster', 'waves': 'monster', 'area_set_id': 'area_set', 'campaign_id': 'campaign', 'location_id': 'location',
    'variant_adventure_id': 'adventure', 'adventure_id': 'adventure', 'adventures': 'adventure', 'map_id': 'map', 'reset_currency_id': 'reset_currency',
    'music_id': 'sound', 'hit_sound': 'sound', 'jump_sound': 'sound', 'shoot_sound': 'sound', 'death': 'sound', 'pain_sounds': 'sound', 'sound_frames': 'sound',
    'add_tile_id': 'tikkor_tile',
    'valdrun_id': 'hero', 'event_id': 'special_event', 'premium_item_id': 'premium_item', 'premium_item_ids': 'premium_item', 'coupon_id': 'coupon', 'loot_id': 'loot', 'patron_id': 'patron', 'challenge_set_id': 'challenge_set', 'chest_type_id': 'chest_type', 'premium_chest_type_id': 'chest_type',
    'chest_ids': 'chest_type', 'hero_ids': 'hero', 'for_ostvars': 'hero', 'ostvar_id': 'hero', 'adventure_ids': 'adventure', 'add_inventory_buff_id': 'buff', 'buff_ids': 'buff', 'title_graphic': 'graphic',
    'console_portrait': 'graphic', 'card_graphic': 'graphic', 'icon_id': 'graphic', 'console_icon_id': 'graphic',
}


def table_of(table, key):
    if table == 'music_track' and key == 'sound_id':
        return 'sound'
    if table == 'season_reward' and key == 'buff_ids':
        return 'season_buff'
    return 'graphic' if key.endswith('graphic_id') else POINTS_TO.get(key)


def numbers(value):
    if isinstance(value, dict):                             # frames and their sounds
        value = list(value.values())
    if isinstance(value, list):
        return [n for v in value for n in numbers(v)]
    return [value] if isinstance(value, int) and value > 0 else []


def entries(value):
    """All keys with their values, however deep."""
    if isinstance(value, dict):
        for key, inner in value.items():
            yield key, inner
            yield from entries(inner)
    elif isinstance(value, list):
        for inner in value:
            yield from entries(inner)


SHOWN = 'projectile', 'formation_heal_glow', 'electrify_floor', 'character_lightning_stikes', 'thunder_wave', 'animated_clip'   # "effect" of an attack's visual_effect_frames


def main():
    faults = []
    known = {}
    for table, records in TABLES.items():
        ids = [record[ID.get(table, 'id')] for record in records]
        known[table] = set(ids)
        faults += [f'{table} {id}: taken twice' for id in known[table] if ids.count(id) > 1]
    pictures = [record['graphic'].rsplit('/')[-1] for record in TABLES['graphic']]
    faults += [f'graphic "{name}": two pictures have this name' for name in set(pictures) if pictures.count(name) > 1]
    faults += [f'map {record["id"]}: without blank_map_graphic_id, other languages than English show graphic 1 as the map' for record in TABLES['map'] if 'blank_map_graphic_id' not in record]
    keys = {record['key'] for record in TABLES['effect_key']}

    for table, records in TABLES.items():
        for record in records:
            where = f'{table} {record[ID.get(table, "id")]}'
            for key, value in entries(record):
                target = table_of(table, key)
                if target:
                    faults += [f'{where}: {key} {id}: there is no such {target}' for id in numbers(value) if id not in known[target]]
                if key in ('effect', 'effects', 'effect_string') and isinstance(value, str):
                    for effect in re.findall(r'"effect_string": "([^"]+)"', value) or [value]:
                        name, *parameters = effect.split(',')
                        if name == 'effect_def':
                            faults += [f'{where}: there is no effect {id}' for id in parameters if int(id) not in known['effect']]
                        elif name not in keys and name not in SHOWN:
                            faults.append(f'{where}: there is no effect key "{name}"')
                        elif name == 'buff_upgrade' and int(parameters[1]) not in known['upgrade']:
                            faults.append(f'{where}: there is no upgrade {parameters[1]}')
    for fault in faults:
        print(fault)
    return 1 if faults else 0


if __name__ == '__main__':
    if '-h' in sys.argv or '--help' in sys.argv:
        sys.exit(__doc__)
    sys.exit(main())
