/*
 * Turns the details of chest and loot entries into lists of ChestLootDetails for display. For
 * chests, each loot element is expanded to long keys; items after a compression marker are split
 * into equipped and disenchanted rows, which are also indexed by hero, slot and rarity. Once all
 * elements are read, that index is used to fold replaced items into the disenchanted rows, and
 * only then is the row for further loot placed. Awarded loot takes a simpler path: each reward
 * kind is mapped to details from a definition or made on the spot.
 */
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/campaigns/play_history_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/ui_constants.h"

// The journal's entries for opened chests and awarded loot.
namespace game
{

namespace
{

// Long lists of items come with short keys.
Json WithLongKeys(const Json& entry)
{
    // Pairs of short key and long key; the readers below look up only the long ones, so a new
    // short key must be added here to be seen.
    constexpr std::pair<std::string_view, std::string_view> names[]
        = {{"l", "loot_id"}, {"h", "hero_id"}, {"s", "slot_id"}, {"r", "rarity"}, {"a", "added"}, {"d", "disenchanted"},
            {"els", "enchant_levels"}, {"elsp", "enchant_levels_from_prev"}, {"el", "enchant_level"},
            {"gl", "gild_level"}, {"glb", "gild_level_before"}};
    // All three keys must be present before anything is renamed, so an entry that merely happens
    // to use one of these letters passes through as it is.
    if (!entry.Has("l"_sym) || !entry.Has("h"_sym) || !entry.Has("s"_sym))
        return entry;
    // For example, {"l": 5, "h": 2, "s": 3, "a": 1} becomes {"loot_id": 5, "hero_id": 2,
    // "slot_id": 3, "added": 1}.
    Json expanded = entry;
    for (const auto& [brief, full] : names)
        if (entry.Has(Symbol(brief))) {
            expanded.Set(full, entry[brief]);
            expanded.AsDictionary()->Remove(brief);
        }
    return expanded;
}

// The changes to the items of one rarity in one slot of a hero.
struct ItemChange {
    // Both point to the same objects as the loot list, so a change made through them shows in the
    // list. Either is null when nothing of that sort happened.
    Ref<ChestLootDetails> Added;
    Ref<ChestLootDetails> Disenchanted;
};
using SlotChanges = std::array<ItemChange, 6>; // by rarity

// One entry can yield two rows, one for the equipped item and one for the disenchanted copies.
// With both counts at zero it yields none.
void AddItem(const Json& entry, ChestLootList& loot, Dictionary<std::string, SlotChanges>& slots)
{
    const auto read = [&](std::string_view action, std::int32_t count) {
        const auto details = New<ChestLootDetails>(entry);
        details->CardLootAction = Symbol(action);
        details->Count = count;
        loot.push_back(details);
        return details;
    };
    const std::int32_t added = SafeRead::Int(entry, "added"_sym);
    const std::int32_t disenchanted = SafeRead::Int(entry, "disenchanted"_sym);
    const auto changeOf = [&slots](const ChestLootDetails& details) -> ItemChange& {
        const std::string slot = base::Concat(details.CardHeroID, "_", details.CardSlotID);
        // The rarity is the array index, so it has to lie between 0 and 5. Looking up a new hero
        // and slot creates six empty changes.
        return slots[slot][static_cast<std::size_t>(details.CardRarity)];
    };
    if (added > 0) {
        // A slot can hold one item of a rarity, so a higher count is logged and the row still
        // shows 1.
        if (added > 1)
            base::Log::Error("DOUBLE ADD LOOT???");
        const auto details = read("equip", 1);
        // The levels gained from the item this one replaced; MergeReplaced later moves them to the
        // row of the next lower rarity.
        details->DisenchantForPreviousRarity = SafeRead::Int(entry, "enchant_levels_from_prev"_sym);
        changeOf(*details).Added = details;
    }
    if (disenchanted > 0) {
        const auto details = read("disenchant", disenchanted);
        details->CardDisenchantPoints = SafeRead::Int(entry, "enchant_levels"_sym);
        changeOf(*details).Disenchanted = details;
    }
}

// An item that a better one of the same chest replaced counts as disenchanted.
void MergeReplaced(const SlotChanges& slot, ChestLootList& loot)
{
    // Holds the levels that the item one rarity higher got from its predecessor. Walking from the
    // highest rarity down makes this known before the replaced item is reached.
    std::int32_t carry = 0;
    for (std::size_t rarity = slot.size(); rarity-- > 0;) {
        const auto& [added, disenchanted] = slot[rarity];
        // Suppose rarity 4 was added with 8 levels from its predecessor, and rarity 3 has both an
        // added row and a disenchanted row with count 2 and 20 points. The disenchanted row
        // becomes count 3 with 28 points, and the added row of rarity 3 leaves the list.
        if (added && carry > 0) {
            if (disenchanted) {
                if (disenchanted->CardDisenchantPoints)
                    *disenchanted->CardDisenchantPoints += carry;
                ++disenchanted->Count;
            }
            std::erase(loot, added);
        }
        // Set even when the added row was just erased, so a chain of replacements continues
        // downwards. A rarity without an added item resets it to 0.
        carry = added ? added->DisenchantForPreviousRarity : 0;
    }
}

bool IsItem(const Ref<ChestLootDetails>& details)
{
    return details->Type == LootType::Loot;
}

Ref<ChestLootDetails> Counted(const ChestLootDetails* of, std::int32_t count)
{
    // Null stands for a missing definition and is passed on, so that the caller can leave the
    // reward out.
    if (!of)
        return nullptr;
    const auto details = New<ChestLootDetails>(*of); // the definition keeps the other
    details->Count = count;
    return details;
}

Ref<ChestLootDetails> Made(std::string_view type, std::int32_t count)
{
    return New<ChestLootDetails>(Json::Dictionary{{"type"_sym, Json(type)}, {"count"_sym, Json(count)}});
}

}

void PlayHistoryDef::ReadChests(const Json& info)
{
    const Json& chests = info["chests"_sym];
    if (!info.Has("chest_type_id"_sym) || !info.Has("chests"_sym))
        return;
    PlayHistoryChestInfo& opened = ChestInfoInstance;
    opened.Active = true;
    opened.ChestType = OstvarsGameDataSet::Instance().GetChestTypeDefByID(SafeRead::Int(info, "chest_type_id"_sym));
    opened.ChestsBefore = SafeRead::Int(chests, "before"_sym);
    opened.ChestsAfter = SafeRead::Int(chests, "after"_sym);
    opened.ChestsUsed = SafeRead::Int(chests, "used"_sym);

    Dictionary<std::string, SlotChanges> slots; // by hero and slot
    // The marker affects only the elements that follow it, so the order of the list matters.
    bool compressed = false;
    std::int32_t more = 0;
    for (const Json* data : SafeRead::ListDictStrObj(info, "loot"_sym)) {
        if (data->Has("compressed_loot"_sym)) {
            compressed = true;
            continue;
        }
        if (data->Has("plus_more_loot"_sym)) {
            more = SafeRead::Int(data, "plus_more_loot"_sym);
            continue;
        }
        const Json entry = WithLongKeys(*data);
        const auto details = New<ChestLootDetails>(entry);
        // The details built above serve here only to learn the type; AddItem builds its own rows
        // from the same entry.
        if (compressed && IsItem(details)) {
            AddItem(entry, opened.Loot, slots);
            continue;
        }
        // Compressed buffs carry their number in the entry, and a missing number means one.
        if (compressed && details->Type == LootType::Buff)
            details->Count = SafeRead::Int(entry, "count"_sym, 1);
        opened.Loot.push_back(details);
    }
    // Has to wait until the whole list is read, because the item that replaces another may come
    // after it.
    for (const auto& [key, slot] : slots)
        MergeReplaced(slot, opened.Loot);
    // Searched after the merge, which can erase items. The base() of a reverse iterator points
    // just behind its element: with items at 0 and 1 and gold at 2, the new row goes in at 2,
    // between the last item and the gold. Without any item left, no such row is added.
    const auto lastItem = std::find_if(opened.Loot.rbegin(), opened.Loot.rend(), IsItem);
    if (more > 0 && lastItem != opened.Loot.rend()) {
        const auto rest = New<ChestLootDetails>();
        rest->ShowMoreLoot = more;
        opened.Loot.insert(lastItem.base(), rest);
    }

    if (const Json& currency = info["currency"_sym]; currency.AsDictionary()) {
        // Gems are recognised by their type and use a fixed graphic; other currencies bring their
        // own graphic ID.
        const bool gems = SafeRead::GetString(currency, "type"_sym) == "rubies";
        opened.CurrencyGraphicID = gems ? UIConstants::GemGraphicID : SafeRead::Int(currency, "graphic_id"_sym);
        opened.CurrencyBefore = SafeRead::Double(currency, "before"_sym);
        opened.CurrencyAfter = SafeRead::Double(currency, "after"_sym);
    }
}

// Things without a definition are left out.
void PlayHistoryDef::ReadAwardedLoot(const Json& info)
{
    PlayHistoryAwardedLootInfo& awarded = AwardedLootInstance;
    awarded.Active = true;
    if (info.Has("action"_sym))
        awarded.Title = Text(SafeRead::GetSymbol(info, "action"_sym), "Unknown Loot Award Action");
    const Json::Dictionary* const rewards = info["rewards"_sym].AsDictionary();
    if (!rewards)
        return;
    // Only the compressed form, with rewards grouped by kind, is read. Other entries keep their
    // title but get no loot.
    if (!SafeRead::Bool(info, "compressed"_sym))
        return base::Log::Warning("AwardedLootInfo: Uncompressed data is not supported!");

    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const auto add = [&awarded](Ref<ChestLootDetails> details) {
        if (details)
            awarded.Loot.push_back(std::move(details));
    };
    const auto addFrom
        = [&add](const IChestCardSource* source) { add(source ? source->GetChestLootDetails() : nullptr); };
    using ForCount = std::function<void(std::int32_t id, std::int32_t count)>;
    // Reads objects such as {"12": 3} as ID 12 with count 3. Keys that are not integers are
    // skipped, and a count that can't be converted becomes 0.
    const auto forEachCount = [](const Json& counts, const ForCount& code) {
        if (const Json::Dictionary* const byID = counts.AsDictionary())
            for (const auto& [key, count] : *byID)
                if (const auto id = base::ParseInteger(key.Text()))
                    code(static_cast<std::int32_t>(*id), count.To<std::int32_t>(0));
    };
    for (const auto& [key, value] : *rewards) {
        const std::string_view kind = key.Text();
        // Here the key is a hero ID and the number is a level, not an amount of things.
        if (kind == "award_item_levels")
            forEachCount(value, [&add](std::int32_t hero, std::int32_t level) {
                const auto details = New<ChestLootDetails>(Json::Dictionary{
                    {"type"_sym, Json("set_item_levels")}, {"hero_id"_sym, Json(hero)}, {"count"_sym, Json(level)}});
                details->Count = level;
                add(details);
            });
        else if (kind == "award_chests")
            forEachCount(value, [&](std::int32_t id, std::int32_t count) {
                // The address is taken only when the chest was found, so an unknown ID ends as
                // null and is dropped by add.
                const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(id);
                add(Counted(chest ? &chest->GetChestLootDetails() : nullptr, count));
            });
        else if (kind == "award_buff")
            forEachCount(value, [&](std::int32_t id, std::int32_t count) {
                const BuffDef* const buff = definitions.GetBuffDefByID(id);
                add(Counted(buff ? buff->GetChestLootDetails() : nullptr, count));
            });
        else if (kind == "loot")
            for (const Json& item : value.Items())
                addFrom(definitions.GetLootDefByID(SafeRead::Int(item, "loot_id"_sym)));
        else if (kind == "valdrun_feat")
            for (const Json& id : value.Items())
                addFrom(definitions.GetHeroFeatDefByID(id.To<std::int32_t>(0)));
        else if (kind == "skin")
            for (const Json& id : value.Items())
                addFrom(definitions.GetHeroSkinDefByID(id.To<std::int32_t>(0)));
        else if (kind == "click_skin")
            for (const Json& id : value.Items())
                addFrom(definitions.GetClickSkinDefByID(id.To<std::int32_t>(0)));
        else if (kind == "familiar")
            for (const Json& id : value.Items())
                addFrom(definitions.GetFamiliarDefByID(id.To<std::int32_t>(0)));
        else if (kind == "gems")
            add(Made("gems", value.To<std::int32_t>(0)));
        else if (kind == "time_gate_fragment")
            add(Made("time_gate_piece", value.To<std::int32_t>(0)));
        else if (kind == "trials_legendary_currency") {
            const std::int32_t count = value.To<std::int32_t>(0);
            const auto details = Made("legendary_currency", count);
            details->Count = count;
            add(details);
        } else
            base::Log::Warning(base::Concat("AwardedLootInfo: reward type '", kind, "' is not supported!"));
    }
}

}
