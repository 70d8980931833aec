#!/usr/bin/python3
"""Plays the road by its formulas: buys the best damage for its gold and says when each area is done.

    balance.py            the table, for three shares of the party's damage that land
    balance.py --check    fails unless half the damage leads to area 50 in 30 to 60 minutes, the first upgrade comes within
                          two, and no area takes much longer than those around it

A change to heroes, upgrades, monsters or rules shows here at once. `tools/bench road` plays the same road in real battles,
and is right where the two differ."""
import json
import math
import sys
from pathlib import Path

TABLES = Path(__file__).resolve().parent / 'tables'
AREAS = 50

# The formation that every adventure begins with: column and neighbours of each slot, front first.
SLOTS = [(0, [1, 2]), (1, [0, 2, 3, 4]), (1, [0, 1, 4, 5]), (2, [1, 4, 6, 7]), (2, [1, 2, 3, 5, 7, 8]), (2, [2, 4, 8, 9]),
         (3, [3, 7]), (3, [3, 4, 6, 8]), (3, [4, 5, 7, 9]), (3, [5, 8])]

# Seconds that pass however strong the party is.
AREA_CHANGE = 6.7  # it runs off, the picture changes, it runs on
REACH = 1.2  # the first of a wave comes near enough
BETWEEN = 0.4  # between two monsters of a wave


def table(name):
    return json.loads((TABLES / f'{name}.json').read_text())


def by_id(name):
    return {record['id']: record for record in table(name)}


# Whom a target's name reaches: slots d columns behind the hero's own (−1 is the next one to the front), the own one (me),
# those beside it (by), those in column c.
TARGETS = {
    'all': lambda d, me, by, c: True, 'all_slots': lambda d, me, by, c: True, 'other': lambda d, me, by, c: not me,
    'self': lambda d, me, by, c: me, 'self_slot': lambda d, me, by, c: me,
    'adj': lambda d, me, by, c: by, 'self_and_adj': lambda d, me, by, c: me or by, 'non_adj': lambda d, me, by, c: not me and not by,
    'adj_ahead': lambda d, me, by, c: by and d == -1, 'adj_behind': lambda d, me, by, c: by and d == 1,
    'adj_above_and_below': lambda d, me, by, c: by and d == 0,
    'col': lambda d, me, by, c: d == 0, 'non_col': lambda d, me, by, c: d != 0, 'other_columns': lambda d, me, by, c: d != 0,
    'next_col': lambda d, me, by, c: d == -1, 'next_two_col': lambda d, me, by, c: -2 <= d < 0, 'next_three_col': lambda d, me, by, c: -3 <= d < 0,
    'prev_col': lambda d, me, by, c: d == 1, 'prev_two_col': lambda d, me, by, c: 0 < d <= 2, 'prev_three_col': lambda d, me, by, c: 0 < d <= 3,
    'prev_and_next_col': lambda d, me, by, c: abs(d) == 1, 'self_and_behind_and_ahead': lambda d, me, by, c: me or abs(d) == 1,
    'col_and_next_col': lambda d, me, by, c: d in (0, -1), 'col_and_prev_col': lambda d, me, by, c: d in (0, 1),
    'self_and_next_col': lambda d, me, by, c: me or d == -1, 'self_and_prev_col': lambda d, me, by, c: me or d == 1,
    'ahead': lambda d, me, by, c: d < 0, 'col_and_ahead': lambda d, me, by, c: d <= 0, 'self_and_ahead': lambda d, me, by, c: me or d < 0,
    'behind': lambda d, me, by, c: d > 0, 'col_and_behind': lambda d, me, by, c: d >= 0, 'self_and_behind': lambda d, me, by, c: me or d > 0,
    'front_column': lambda d, me, by, c: c == 0, 'front_2_columns': lambda d, me, by, c: c < 2, 'front_3_columns': lambda d, me, by, c: c < 3,
    'back_column': lambda d, me, by, c: c == 3, 'back_2_columns': lambda d, me, by, c: c > 1, 'back_3_columns': lambda d, me, by, c: c > 0,
    'middle_columns': lambda d, me, by, c: c in (1, 2),
}
unknown = set()


def reached(target, slot):
    """The slots that an effect of the hero in `slot` reaches. Targets that hang on more than places reach nobody here."""
    name = (target.get('type', '') if isinstance(target, dict) else target).split(',')[0]
    if name not in TARGETS:
        unknown.add(name)
        return []
    column, neighbours = SLOTS[slot]
    return [s for s, (c, _) in enumerate(SLOTS) if TARGETS[name](c - column, s == slot, s in neighbours, c)]


class Hero:
    def __init__(self, record, slot, upgrades):
        self.slot, self.level = slot, 0
        self.cost, self.damage = record['base_cost'], record['base_damage']
        self.curve = record['cost_curves']['1']
        self.upgrades = upgrades

    def price(self, levels):
        return sum(self.cost * self.curve ** (max(level, 1) - 1) for level in range(self.level, self.level + levels))


class Party:
    def __init__(self):
        upgrades, self.effects = {}, by_id('effect')
        for upgrade in table('upgrade'):
            levels = upgrades.setdefault(upgrade['hero_id'], {})
            # Of several to choose from, the last: it is the one for damage.
            levels[upgrade['required_level']] = upgrade
        seats = {}
        for record in table('hero'):
            if record['is_available']:
                seats.setdefault(record['seat_id'], record)  # the first of a seat stands, the others wait to swap
        self.heroes = [Hero(seats[seat], slot, upgrades[seats[seat]['id']]) for slot, seat in enumerate(sorted(seats))]
        self.heroes[0].level = 1

    def strength(self):
        """Damage a second, and what gold is multiplied with."""
        own, everybody, gold = [1.0] * len(SLOTS), 1.0, 1.0
        for hero in self.heroes:
            bought = [u for level, u in hero.upgrades.items() if hero.level >= max(level, 1)]
            stronger = {u['effect'].split(',')[2]: 1 + float(u['effect'].split(',')[1]) / 100 for u in bought if u['effect'].startswith('buff_upgrade')}
            for upgrade in bought:
                effects = [(upgrade['effect'], [])]
                if upgrade['effect'].startswith('effect_def'):
                    effects = [(k['effect_string'], k.get('targets', [])) for k in self.effects[int(upgrade['effect'].split(',')[1])]['effect_keys']]
                for effect, targets in effects:
                    key, *parameters = effect.split(',')
                    if key not in ('hero_dps_multiplier_mult', 'global_dps_multiplier_mult', 'gold_multiplier_mult'):
                        continue
                    factor = 1 + float(parameters[0]) / 100 * stronger.get(str(upgrade['id']), 1)
                    if key == 'global_dps_multiplier_mult':
                        everybody *= factor
                    elif key == 'gold_multiplier_mult':
                        gold *= factor
                    else:
                        for slot in reached(targets[0], hero.slot) if targets else [hero.slot]:
                            own[slot] *= factor
        return sum(h.damage * h.level * own[h.slot] for h in self.heroes) * everybody, gold

    def spend(self, gold):
        """Always what gives the most damage for its gold; saves for it when it is nearly there."""
        while True:
            now, _ = self.strength()
            best = None
            for hero in self.heroes:
                due = [level for level in sorted(hero.upgrades) if level > hero.level]
                for levels in {1, 10, due[0] - hero.level if due else 1}:
                    price = hero.price(levels)
                    if price > gold:
                        continue
                    hero.level += levels
                    worth = (self.strength()[0] - now) / price
                    hero.level -= levels
                    if best is None or worth > best[0]:
                        best = (worth, hero, levels, price)
            if not best:
                return gold
            _, hero, levels, price = best
            hero.level += levels
            gold -= price


def healths(rule, count):
    """By level: the level after a boss is as easy as the one before it."""
    growth = {int(level): rate for level, rate in rule['health_growth_rate_curve'].items()}
    plain = [1.0, float(rule['base_health'])]
    for i in range(1, count):
        plain.append(plain[-1] * growth[max(level for level in growth if level <= i)])
    result = [1]
    for i in range(1, count + 1):
        if i % 5 == 0:
            result.append(math.ceil(1.9 * plain[i]))
        elif i < 6 or i % 5 > 2:
            result.append(plain[i])
        elif i % 5 == 1:
            result.append(result[i - 2])
        else:
            result.append(result[i - 3] + (plain[i] - result[i - 3]) / 2)
    return result


def at(curve, level):
    """A value that holds from its level on."""
    return curve[max((from_level for from_level in curve if int(from_level) <= level), key=int)]


def gold_of(rules, health, level):
    """What an ordinary monster pays in play."""
    stats = rules['monster_base_stats']
    by_area = {str(entry['min_area']): entry['mult'] for entry in rules['gold_adjustment_by_area']['by_area']}
    base = stats['gold_overrides'].get(str(level), health[level] ** at(stats['health_gold_ratio_curve'], level))
    return base * rules['gold_adjustment']['mult'] * at(by_area, level)


def play(landing):
    """Yields (area, seconds, health of a monster, damage a second) for each area done."""
    rules = {r['rule_name']: r['rule'] for r in table('game_rule')}
    monsters, quests = by_id('monster'), by_id('quest')
    areas = sorted((area for area in table('adventure_area') if area['area_set_id'] == 1), key=lambda area: area['area_id'])
    health = healths(rules['monster_base_stats'], AREAS)
    party, gold, clock = Party(), 0.0, 0.0
    for level in range(1, AREAS + 1):
        area = areas[(level - 1) % len(areas)]
        quest = quests[area['quest_id']]
        if quest['type'] == 3:
            waves = [[monsters[id] for id in wave] for wave in area['waves']]
        else:
            common = [monsters[area['monsters'][i % len(area['monsters'])]] for i in range(quest['goal_amount'])]
            size = {**area['properties'], **area['properties'].get('level_specific_properties', {}).get(str(level), {})}['min_spawns']
            waves = [common[i:i + size] for i in range(0, len(common), size)]
        for wave in waves:
            damage, more = party.strength()
            # What one monster has left over is lost, so each takes one blow at least.
            clock += REACH + BETWEEN * (len(wave) - 1) + sum(max(0.3, health[level] * m.get('health_modifier', 1) / (damage * landing)) for m in wave)
            each = gold_of(rules, health, level)
            gold += sum(max(1, each * m.get('gold_modifier', 1) * more) for m in wave)
            gold = party.spend(gold)
        clock += AREA_CHANGE
        yield level, clock, health[level], party.strength()[0], [hero.level for hero in party.heroes]


def main():
    runs = {landing: list(play(landing)) for landing in (1, 0.5, 0.25)}
    print('area   health   damage/s    100 %    50 %    25 %   levels')
    for rows in zip(*runs.values()):
        level, _, health, damage, levels = rows[0]
        if level % 5 == 0 or level == 1:
            times = '  '.join(f'{int(clock // 60):3}:{int(clock % 60):02}' for _, clock, *_ in rows)
            print(f'{level:4}  {health:7.1e}  {damage:9.1e}  {times}   {" ".join(map(str, levels))}')
    if unknown:
        print('not counted, since it depends on more than places, whom these reach:', ', '.join(sorted(unknown)))
    if '--check' not in sys.argv:
        return 0
    faults = []
    rows = runs[0.5]
    minutes = rows[-1][1] / 60
    if not 30 <= minutes <= 60:
        faults.append(f'area {AREAS} is done after {minutes:.1f} minutes: 30 to 60 were meant')
    times = [row[1] - before for row, before in zip(rows, [0] + [row[1] for row in rows])]
    for i in range(5, AREAS - 5):
        usual = sorted(times[i - 5:i + 6])[5]
        if times[i] > 4 * usual:
            faults.append(f'area {i + 1} takes {times[i]:.0f} s, those around it {usual:.0f}')
    first = min(u['required_level'] for u in table('upgrade'))
    if next(clock for _, clock, _, _, levels in rows if max(levels) >= first) > 120:
        faults.append('no upgrade within the first two minutes')
    for fault in faults:
        print(fault)
    return 1 if faults else 0


if __name__ == '__main__':
    if '-h' in sys.argv or '--help' in sys.argv:
        sys.exit(__doc__)
    sys.exit(main())
