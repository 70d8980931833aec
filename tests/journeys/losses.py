"""Watches the accounts of a play server and tells what goes without having been spent: losses.py FOLDER

FOLDER is a journey's. Gems and chests may turn into spent and opened ones, and heroes lose levels when an adventure
ends or another party calls them; nothing else goes. When the game has written what it showed last (shown.txt), the
server must say the same.
Ends with the program that started it.
"""

import itertools
import json
import os
import pathlib
import sys
import time

GOLD_CHEST = "2"
BOSS_LOOT = 18  # in the account's history


def possessions(account):
    details = account["details"]
    stats = details["stats"]
    yield "gems", int(details["red_rubies"]) + int(details["red_rubies_spent"])
    opened = {key.removeprefix("chests_opened_type_") for key in stats if key.startswith("chests_opened_type_")}
    for chest in opened | set(details["chests"]):
        yield f"chests {chest}", int(details["chests"].get(chest, 0)) + int(stats.get(f"chests_opened_type_{chest}", 0))
    for kind in ("familiars", "unlocked_hero_skins", "unlocked_familiar_skins", "clickskins"):
        yield kind, len(details[kind])
    for kind in ("achievement", "guidequest", "redeemed_coupons"):
        yield kind, len(details[kind])
    for item in details["loot"]:
        for key in ("rarity", "gild"):  # a redistribution takes levels and feats back
            yield f"{key} of item {item['slot_id']} of hero {item['hero_id']}", int(item[key])
    for currency in details["reset_currencies"]:
        yield f"favor {currency['currency_id']}", int(currency["total_earned"])
    for patron in details["patrons"]:
        for key in ("unlocked", "influence_total_earned", "currency_total_earned"):
            yield f"{key} of patron {patron['patron_id']}", int(patron.get(key, 0))
    for season in details["season_details"]:
        yield f"level of season {season['id']}, round {season['round']}", int(season["level"])
    yield "completed adventures", len(account["completed_adventures"])
    parties = {party["id"]: party for party in account["parties"]}
    for hero in details["heroes"]:
        yield f"hero {hero['hero_id']}", int(hero["owned"])
        if party := parties.get(hero["game_instance_id"]):
            adventure = f"{party['details']['current_adventure_id']} of party {party['id']}, reset {stats['resets']}"
            yield f"level of hero {hero['hero_id']} in adventure {adventure}", int(hero["level"])


def gems_on_the_road(account):  # what each of the last bosses dropped may lie there until somebody takes it
    bosses = [entry["info"]["loot"] for entry in account["history"] or [] if entry["type"] == BOSS_LOOT]
    gems = [sum(one.get("add_soft_currency", 0) for one in loot) for loot in bosses[:-4:-1]]
    return list(itertools.accumulate(gems, initial=0))


def compare(folder):
    user, *shown = map(int, (folder / "shown.txt").read_text().split())
    account = json.loads((folder / f"data/accounts/{user}.json").read_text())
    details = account["details"]
    kept = [int(details["red_rubies"]), int(details["chests"].get(GOLD_CHEST, 0))]
    if shown not in ([kept[0] - gems, kept[1]] for gems in gems_on_the_road(account)):
        print(f"the game showed {shown} gems and gold chests, the server has {kept}")


def main(folder):
    parent = os.getppid()
    had, seen = {}, {}
    while True:
        ends = os.getppid() != parent or (folder / "over").exists()
        for path in (folder / "data/accounts").glob("*[0-9].json"):
            try:
                written = path.stat().st_mtime_ns
                if seen.get(path) == written:
                    continue
                account = json.loads(path.read_text())
            except FileNotFoundError:  # between two versions
                continue
            seen[path] = written
            now = {(path, name): count for name, count in possessions(account)}
            had = {key: count for key, count in had.items() if key in now or not key[1].startswith("level of hero")}
            for key, count in now.items():
                if count < had.get(key, 0):
                    print(f"lost: {key[1]} of account {path.stem}, {had[key]} -> {count}", flush=True)
            had |= now
        if ends:
            if (folder / "shown.txt").exists():
                compare(folder)
            return
        time.sleep(0.2)


if __name__ == "__main__":
    main(pathlib.Path(sys.argv[1]))
