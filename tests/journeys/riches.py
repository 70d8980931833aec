"""Gives a journey's accounts nearly everything that can be owned, while their server doesn't run: riches.py FOLDER

Random play alone doesn't get as far as a reforge, the automation, the end of a trials campaign or a redistribution.
"""

import copy
import json
import pathlib
import sys

TABLES = pathlib.Path(__file__).parents[2] / "content/tables"
COMPLETED = (901, 23)  # campaigns; events, trials and time gates are still to come
FORMATION_PLACES = 10
SECOND_PARTY = {"1": 1011, "2": 1012}  # by seats; the first party has others there


def table(name):
    return json.loads((TABLES / f"{name}.json").read_text())


def heroes(details):
    for hero in details["heroes"]:
        feats = [feat["id"] for feat in table("hero_feat") if feat["hero_id"] == hero["hero_id"]]
        hero |= {"owned": 1, "unlocked_feats": feats[:1], "feat_slots": 2}
        if hero["hero_id"] in SECOND_PARTY.values():
            hero |= {"game_instance_id": 2, "level": 50}
        yield hero


def equipment():
    best = max(item["rarity"] for item in table("loot"))
    for item in table("loot"):
        if item["rarity"] == best:
            worn = {key: item[key] for key in ("hero_id", "slot_id", "rarity")}
            yield worn | {"gild": 0, "enchant": 12, "found": {str(best): 1}}


def legendary_items():
    """One for each hero; another reforge gives it another effect."""
    favor = {"reset_currency_id": 1, "upgrade_favor_required": 25, "upgrade_favor_cost": 5}
    for hero in table("hero"):
        for effect in hero["properties"].get("legendary_effect_id", [])[:1]:
            yield str(hero["id"]), {"1": {"level": 1, "upgrade_cost": 2000.0, "effect_id": effect} | favor}


def trials_campaign(account):
    """Begun alone; over and won when the game is started eight hours later."""
    host, now = account["id"], account["saved"]
    player = {"account": host, "name": "Borrowed Bun", "role_id": 1, "hero_id": 1012, "dps": 9000, "checked_in": True}
    campaign = {"campaign_id": host * 1000 + 1, "difficulty_id": 1, "join_key": "ABCDEF", "players": [player]}
    campaign |= {"started_at": now, "updated": now, "day": 0, "sending_stone_messages": []}
    return {"host": host, "campaigns_opened": 1, "campaign_id": campaign["campaign_id"], "campaigns": [campaign]}


def formation():
    heroes = [hero["id"] for hero in table("hero")[:3]]
    places = heroes + [-1] * (FORMATION_PLACES - len(heroes))
    kept = {"formation_save_id": 1, "campaign_id": COMPLETED[0], "name": "Evening", "favorite": 1}
    return kept | {"formation": places, "familiars": {}, "specializations": {}, "feats": {}}


def second_party(first):
    """On another adventure, with two heroes; others must be called from the first party."""
    party = copy.deepcopy(first)
    adventure = next(adventure for adventure in table("adventure") if adventure["id"] == 9002)
    run = {"current_adventure_id": adventure["id"], "goal_area": adventure["objectives"][0]["area"]}
    run |= {"current_area": 1, "highest_area": 1, "hero_in_seats": SECOND_PARTY}
    heroes = list(SECOND_PARTY.values())
    party["details"] |= run | {"formation": heroes + [-1] * (FORMATION_PLACES - len(heroes))}
    return party | {"id": 2}


def enrich(account):
    details = account["details"]
    adventures = {adventure["id"] for adventure in table("adventure") if adventure["campaign_id"] in COMPLETED}
    account["completed_adventures"] = sorted(adventures | set(account["completed_adventures"]))
    details["red_rubies"] = 30000
    details["stats"] |= {"corrupted_gems_earned": "9000", "multiplayer_points": "90000", "resets": 9}
    details["heroes"] = list(heroes(details))
    details["loot"] = list(equipment())
    details["chests"] = {str(chest["id"]): 25 for chest in table("chest_type")}
    details["buffs"] = [{"buff_id": potion["id"], "inventory_amount": 9} for potion in table("buff")]
    details["reset_currencies"][0] |= {"current_amount": 5000.0, "total_earned": 5000.0}
    details["tikkor_components"] = 5000
    details["tiles"] = [{"tile_id": tile["id"], "count": 5} for tile in table("tikkor_tile") if tile["id"] > 100]
    works = [[0, 0, 0, 141, 0], [0, 101, 101, 161, 0], [0, 0, 0, 0, 0]]  # complete, so that they can be set up
    resets = {"properties": {"toggle_preferences": {"reset": True}}}
    details["tikkor_saves"] = {
        "1": {"core_id": 1, "area_goal": 15, "grid": [], "instance_id": 2},
        "2": {"core_id": 2, "area_goal": 15, "grid": works, "instance_id": 1} | resets,
    }
    details["time_gates"]["time_gate_key_pieces"] = 60
    details["trials_data"] |= {
        "difficulty_token_inventory": {"normal": 30, "any": 9},
        "player_name": "Borrowed Bun",
    } | trials_campaign(account)
    details["legendary_details"] = {"legendary_items": dict(legendary_items())}
    details["familiars"] = [{"familiar_id": familiar["id"], "assignment": {}} for familiar in table("familiar")[:2]]
    account["formations"] = [formation()]
    purse = {f"{kind}_{part}": 9000 for kind in ("influence", "currency") for part in ("current_amount", "total_earned")}
    details["patrons"] = [{"patron_id": patron["id"], "unlocked": 1} | purse for patron in table("patron")[:2]]
    account["parties"] = [account["parties"][0], second_party(account["parties"][0])]
    for party in account["parties"]:
        party["details"] |= {"gold": "1e30"}


for path in pathlib.Path(sys.argv[1]).glob("data/accounts/*[0-9].json"):
    rich = json.loads(path.read_text())
    enrich(rich)
    beside = path.with_suffix(".new")
    beside.write_text(json.dumps(rich))
    beside.replace(path)  # losses.py reads it meanwhile
