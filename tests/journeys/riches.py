"""Gives a journey's accounts nearly everything that can be owned, while their server doesn't run: riches.py FOLDER

Random play alone doesn't get as far as the forge, the automation, the trials or a redistribution.
"""

import json
import pathlib
import sys

TABLES = pathlib.Path(__file__).parents[2] / "content/tables"
COMPLETED = (901, 23)  # campaigns; events, trials and time gates are still to come


def table(name):
    return json.loads((TABLES / f"{name}.json").read_text())


def heroes(details):
    for hero in details["heroes"]:
        feats = [feat["id"] for feat in table("hero_feat") if feat["hero_id"] == hero["hero_id"]]
        hero |= {"owned": 1, "unlocked_feats": feats[:1], "feat_slots": 2}
        yield hero


def equipment():
    best = max(item["rarity"] for item in table("loot"))
    for item in table("loot"):
        if item["rarity"] == best:
            worn = {key: item[key] for key in ("hero_id", "slot_id", "rarity")}
            yield worn | {"gild": 0, "enchant": 12, "found": {str(best): 1}}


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
    details["tikkor_saves"] = {
        str(core): {"core_id": core, "area_goal": 15, "grid": [], "instance_id": 2 - core} for core in (1, 2)
    }
    details["time_gates"]["time_gate_key_pieces"] = 60
    details["trials_data"] |= {
        "difficulty_token_inventory": {"normal": 30, "any": 9},
        "player_name": "Borrowed Bun",
    }
    purse = {f"{kind}_{part}": 9000 for kind in ("influence", "currency") for part in ("current_amount", "total_earned")}
    details["patrons"] = [{"patron_id": patron["id"], "unlocked": 1} | purse for patron in table("patron")[:2]]
    for party in account["parties"]:
        party["details"] |= {"gold": "1e30"}


for path in pathlib.Path(sys.argv[1]).glob("data/accounts/*[0-9].json"):
    rich = json.loads(path.read_text())
    enrich(rich)
    path.write_text(json.dumps(rich))
