#!/usr/bin/python3
"""Says what is wrong in the tables: names and ids that lead nowhere or are taken twice, misspelled keys, pictures that nobody draws, or that were drawn anew and keep their version."""
import difflib
import importlib
import json
import re
import subprocess
import sys
import tempfile
from collections import Counter
from pathlib import Path

import build

CONTENT = Path(__file__).resolve().parent
ID = {'affiliation': 'affiliation_id', 'effect_key': 'effect_key_id', 'sound': 'sound_id', 'collection_quest': 'collection_quest_id', 'collection_quest_set': 'collection_quest_id', 'distraction': 'distraction_id'}

# Which table the ids under a key belong to, wherever in a record the key stands; 0 and -1 mean none.
POINTS_TO = {
    'attack_id': 'attack', 'base_attack_id': 'attack', 'ultimate_attack_id': 'attack', 'chain_attack_id': 'attack',
    'hero_id': 'hero', 'required_upgrade_id': 'upgrade', 'quest_id': 'quest', 'background_id': 'background',
    'monsters': 'monster', 'waves': 'monster', 'area_set_id': 'area_set', 'campaign_id': 'campaign', 'location_id': 'location',
    'variant_adventure_id': 'adventure', 'opened_early_by': 'adventure', 'adventure_id': 'adventure', 'adventures': 'adventure', 'map_id': 'map', 'reset_currency_id': 'reset_currency',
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


SHOWN = 'projectile', 'formation_heal_glow', 'electrify_floor', 'character_lightning_stikes', 'thunder_wave', 'animated_clip'   # "effect" of an attack's visual_effect_frames


class Record(dict):
    """Says where a key is missing that the checks below need."""
    def __init__(self, table, found):
        super().__init__(found)
        self.table = table

    def __missing__(self, key):
        sys.exit(f'{self.table}: there is no "{key}" in {json.dumps(self, ensure_ascii=False)[:80]}')


def read(path):
    """A table's records, or the line where a comma is missing or too much."""
    try:
        return json.loads(path.read_text(), object_hook=lambda found: Record(path.stem, found))
    except json.JSONDecodeError as error:
        line = error.doc[:error.pos].rstrip().count('\n') + 1
        sys.exit(f'{path.relative_to(CONTENT.parent)}:{line}: {error.msg}')


def tags(tables, *of):
    return {tag for table in of for record in tables[table] for tag in record.get('tags', ())}


def place(table, record):
    return f'{table} {record.get(ID.get(table, "id")) or record.get("name")}'


def dictionaries(value, way=()):
    """All dictionaries in a record, each with the keys that lead to it; ids and areas among these don't count."""
    if isinstance(value, dict):
        yield way, value
        for key, inner in value.items():
            yield from dictionaries(inner, way if key.isdigit() else (*way, key))
    elif isinstance(value, list):
        for inner in value:
            yield from dictionaries(inner, way)


def misspelled(tables):
    """Keys that don't stand in quotes in any source, and those of a single record that look like one of the others."""
    sources = (path.read_bytes() for folder in ('engine', 'game', 'playserver') for path in (CONTENT.parent / folder).rglob('*.cpp'))
    known = {word.decode() for source in sources for word in re.findall(rb'"(\w+)"', source)} | tags(tables, 'hero', 'monster')
    places = [(record, (table, *way), found) for table, records in tables.items() for record in records for way, found in dictionaries(record)]
    uses = Counter((way, key, type(value)) for _, way, found in places for key, value in found.items())
    count = Counter(way for _, way, _ in places)
    have = Counter((way, key) for _, way, found in places for key in found)
    for record, way, found in places:
        for key, value in found.items():
            other = key[:-1] if key.endswith('s') else f'{key}s'
            if key not in known and not key.isdigit():
                close = difflib.get_close_matches(key, [usual for at, usual, _ in uses if at == way and usual in known], 1)
                yield f'{place(way[0], record)}: the game reads no "{key}"' + ''.join(f', but "{usual}"' for usual in close)
            elif uses[way, key, type(value)] == 1 < uses[way, other, type(value)] and other not in found:
                yield f'{place(way[0], record)}: the others have "{other}", not "{key}"'
            elif have[way, key] == 1:
                lacking = [usual for (at, usual), times in have.items() if at == way and 1 < times == count[way] - 1 and usual not in found]
                for close in difflib.get_close_matches(key, lacking, 1):
                    yield f'{place(way[0], record)}: the others have "{close}", not "{key}"'


def undrawn(graphics):
    """Single pictures and moving figures; scenes and other files are made by functions of their own."""
    sys.path[:0] = [str(CONTENT), str(CONTENT / 'art')]
    drawn = {picture.name for module in CONTENT.glob('*_pictures.py') for picture in importlib.import_module(module.stem).pictures()}
    drawn |= {f'{folder}/{figure.stem}' for folder in ('Heroes', 'Monsters') for figure in (CONTENT / 'art/figures').glob('*.svg')}
    for record in graphics:
        name = record['graphic']
        if record['type'] in (1, 3) and not {name, name.rpartition('/')[2]} & drawn:
            yield f'graphic {record["id"]}: nobody draws "{name}"'


def off_the_map(tables):
    """Places of adventures that their map doesn't show."""
    scenes = importlib.import_module('map_pictures').SCENES
    graphics, maps, places = ({record['id']: record for record in tables[table]} for table in ('graphic', 'map', 'location'))
    with_map = {campaign['id'] for campaign in tables['campaign'] if campaign['properties']['has_map']}
    for id in {adventure['location_id'] for adventure in tables['adventure'] if adventure['campaign_id'] in with_map} & places.keys():
        name, scene = places[id]['map_location_name'], graphics[maps[places[id]['map_id']]['location_graphic_id']]['graphic']
        if name not in scenes[scene]:
            yield f'location {id}: "{name}" has no place in {scene} (content/map_pictures.py)'


def outdated(graphics):
    """Downloaded pictures that differ from main's under the same version: players would keep the old ones."""
    def git(*arguments):
        return subprocess.run(['git', *arguments], cwd=CONTENT.parent, capture_output=True).stdout

    def downloads(records, folder):
        files = ((record, folder / 'mobile_assets' / record['graphic']) for record in records if '/' in record['graphic'])
        return {record['graphic']: [record['v'], build.digest(file.read_bytes())] for record, file in files if file.exists()}

    base = git('merge-base', 'HEAD', 'main').decode().strip()
    if not base or not git('diff', '--name-only', base, '--', 'content', ':!content/tables'):
        return
    kept = build.CACHE / 'main' / git('rev-parse', f'{base}:content').decode().strip()
    if not kept.exists():
        with tempfile.TemporaryDirectory() as folder:       # some seconds, since these pictures were drawn before
            old = Path(folder, 'content')
            subprocess.run(['tar', '-x', '-C', folder], input=git('archive', base, 'content'), check=True)
            subprocess.run([sys.executable, old / 'build.py', f'{folder}/drawn'], stdout=subprocess.DEVNULL, check=True)
            build.keep(kept, json.dumps(downloads(json.loads((old / 'tables/graphic.json').read_text()), Path(folder, 'drawn'))).encode())
    before = json.loads(kept.read_text())
    now = downloads(graphics, CONTENT.parent / 'build/content')
    if same := [name for name in now.keys() & before.keys() if now[name][0] == before[name][0] and now[name] != before[name]]:
        yield f'graphic.json: raise the "v" of what was drawn anew, or players keep the old pictures: {", ".join(sorted(same))}'


def names_in(*sources):
    return {name for source in sources for name in re.findall(r'"(\w+)"', (CONTENT.parent / 'game' / source).read_text())}


def leading_nowhere(where, record, known):
    """known: the ids of each table, and the names of effect keys, targets, rules, rewards, triggers and tags."""
    for way, found in dictionaries(record):
        if way[-1:] in (('game_changes',), ('rules',)) and found.get('type', 'formation') not in known['rules']:
            yield f'{where}: there is no rule "{found["type"]}"'
        for key, value in found.items():
            if target := table_of(where.split()[0], key):
                yield from (f'{where}: {key} {id}: there is no such {target}' for id in numbers(value) if id not in known[target])
            if key in ('effect', 'effects', 'effect_string') and isinstance(value, str):
                for effect in re.findall(r'"effect_string": "([^"]+)"', value) or [value]:
                    name, *parameters = effect.split(',')
                    if name == 'effect_def':
                        yield from (f'{where}: there is no effect "{id}"' for id in parameters or [''] if id not in map(str, known['effect']))
                    elif name not in known['keys'] and name not in SHOWN:
                        yield f'{where}: there is no effect key "{name}"'
                    elif name == 'buff_upgrade' and not {*parameters[1:2]} & {*map(str, known['upgrade'])}:
                        yield f'{where}: "{effect}" names no upgrade'
            if key == 'targets' and isinstance(value, list):
                names = (target.get('type', '') if isinstance(target, dict) else target for target in value)
                yield from (f'{where}: nobody is meant by the target "{name}"' for name in names if name.split(',')[0] not in known['targets'])
            if key == 'reward' and isinstance(value, str) and value not in known['rewards']:
                yield f'{where}: nobody gives the reward "{value}"'
            if key in ('stacks_on_trigger', 'trigger') and isinstance(value, str) and value.split(',')[0] not in known['triggers']:
                yield f'{where}: there is no trigger "{value}"'
            if key == 'tags' and isinstance(value, str):            # "healing|tanking"
                yield from (f'{where}: nobody has the tag "{tag}"' for tag in re.findall(r'\w+', value) if tag not in known['tags'])
            if key == 'event_gems' and (tag := value.get('monster_tag', '')) not in known['monster tags']:
                yield f'{where}: no monster has the monster_tag "{tag}", so none drops event gems'


def faults(tables):
    known = {}
    for table, records in tables.items():
        ids = Counter(record.get(ID.get(table, 'id')) for record in records)
        known[table] = set(ids)
        yield from (f'{table} {id}: taken twice' if id else f'{table}: a record has no "{ID.get(table, "id")}"' for id, count in ids.items() if count > 1 or not id)
    names = Counter(record['graphic'].rpartition('/')[2] for record in tables['graphic'])
    yield from (f'graphic "{name}": two pictures have this name' for name, count in names.items() if count > 1)
    yield from undrawn(tables['graphic'])
    yield from (f'map {record["id"]}: without blank_map_graphic_id, other languages than English show graphic 1 as the map' for record in tables['map'] if 'blank_map_graphic_id' not in record)
    texts = {record['key'] for record in tables['text']}
    faqs = {event['id']: f'event{event["id"]}faqs' for event in tables['special_event'] if 'event_token' in event['details']}
    yield from (f'special_event {id}: text.json lacks "{key}", which its page shows under "How to Play/FAQ"' for id, key in faqs.items() if key not in texts)
    for event in tables['special_event']:
        own = {str(id) for year in event['details'].get('years', ())[:1] for id in year['hero_ids']}
        yield from (f'special_event {event["id"]}: effects_by_ostvar does nothing for hero {id}, who isn\'t in the hero_ids of its first year' for id in event['details'].get('effects_by_ostvar', {}) if id not in own)
    statistics = set(re.findall(r'(?:STAT|RUNTIME)\((\w+)', (CONTENT.parent / 'game/user/stats/user_stat_field.cpp').read_text())) | names_in('user/stats/user_stat_handler.cpp')
    for record in tables['achievement']:
        name = re.match(r'\w*', record['requirements'])[0]
        if name not in statistics and not re.search(r'\d', name):       # Valdrun1001Recruited
            yield f'achievement {record["id"]}: there is no statistic "{name}"'
    levels = {}
    for record in tables['upgrade']:
        levels.setdefault((record['hero_id'], record['required_level'], record.get('required_upgrade_id')), []).append('specialization_name' in record)
    yield from (f'hero {hero}: several upgrades at level {level} are a choice, so each needs a "specialization_name"' for (hero, level, _), named in levels.items() if len(named) > 1 and not all(named))
    counted = names_in('user/stats/challenge_set_stats.cpp')
    for challenge in (challenge for record in tables['challenge_set'] for challenge in record['details']['challenges']):
        if (name := challenge['ref_stat'].split(',')[0]) not in counted:
            yield f'challenge {challenge["challenge_id"]}: nothing counts "{name}"'
    known['keys'] = {record['key'] for record in tables['effect_key']}
    known['targets'] = names_in('defs/battle/formation_targets.cpp', 'effects/keys/effect_target_params.cpp')
    known['rules'] = names_in('rules/game_changes.cpp', 'user/account/user_instance_formation_save_handler.cpp')
    known['rewards'] = names_in('../playserver/adventures.cpp', '../playserver/rewards.cpp', 'defs/battle/distraction_def.cpp')
    known['triggers'] = names_in('effects/keys/effect_trigger_handler.cpp') | {'will_manually_stack'}       # by a handler
    known['tags'], known['monster tags'] = tags(tables, 'hero', 'monster'), tags(tables, 'monster')
    for table, records in tables.items():
        for record in records:
            yield from leading_nowhere(place(table, record), record, known)


def main():
    tables = {path.stem: read(path) for path in sorted((CONTENT / 'tables').rglob('*.json'))}
    found = [*misspelled(tables)] or [*faults(tables)] or [*off_the_map(tables), *outdated(tables['graphic'])]        # one misspelled key can have a hundred consequences
    print(*found, sep='\n', end='\n' * bool(found))
    return 1 if found else 0


if __name__ == '__main__':
    if '-h' in sys.argv or '--help' in sys.argv:
        sys.exit(__doc__)
    sys.exit(main())
