/*
 * Fills one year's offers from its JSON record, turning ids into definitions of
 * OstvarsGameDataSet. Year and Unlocked are not read here.
 */
#include "game/user/features/special_event_year_data.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

// Ids without a definition are dropped and the order is kept: of 4, 7, 9 with 7 unknown, two
// pointers remain. Positions therefore needn't match those in the record.
template <class T>
std::vector<T*> Resolve(const Json& record, Symbol key, T* (OstvarsGameDataSet::*find)(std::int32_t) const)
{
    std::vector<T*> found;
    for (const std::int32_t id : SafeRead::ListInt(record, key))
        if (T* const def = (OstvarsGameDataSet::Instance().*find)(id))
            found.push_back(def);
    return found;
}

// Built from the record rather than looked up, so no data set owns it and the Ref must keep it
// alive.
Ref<UpgradeDef> ReadShownUpgrade(const Json& record)
{
    auto upgrade = New<UpgradeDef>();
    upgrade->SetName(SafeRead::GetString(record, "name"_sym));
    upgrade->SetDescription(SafeRead::GetString(record, "description"_sym));
    upgrade->Graphic = SafeRead::Int(record, "graphic_id"_sym);
    return upgrade;
}

}

void SpecialEventYearData::ReadData(const Json& record)
{
    using Definitions = OstvarsGameDataSet;
    PremiumChestTypeID = SafeRead::Int(record, "premium_chest_type_id"_sym, -1);
    ShopDesc = SafeRead::GetString(record, "shop_desc"_sym);
    Chests = Resolve(record, "chest_ids"_sym, &Definitions::GetChestTypeDefByID);
    Heroes = Resolve(record, "hero_ids"_sym, &Definitions::GetHeroDefByID);
    HeroAchievements = Resolve(record, "hero_achievement_ids"_sym, &Definitions::GetAchievementDefByID);
    Achievements = Resolve(record, "achievement_ids"_sym, &Definitions::GetAchievementDefByID);
    Objectives = Resolve(record, "adventure_ids"_sym, &Definitions::GetAdventureDefByID);
    Equipment = Resolve(record, "equipment_to_display"_sym, &Definitions::GetLootDefByID);
    Specializations = Resolve(record, "specializations_to_display"_sym, &Definitions::GetUpgradeDefByID);
    // The other lists are replaced by assignment; this one grows item by item, so a second read
    // would double it.
    Upgrades.clear();
    for (const Json& upgrade : record["upgrades_to_display"_sym].Items())
        Upgrades.push_back(ReadShownUpgrade(upgrade));
    // If the key is absent, the earlier graphics stay; the same goes for the spotlight below.
    if (record.Has("tab_graphics"_sym))
        TabGraphics = SafeRead::ListInt(record, "tab_graphics"_sym);
    if (const Json& spotlight = record["spotlight_data"_sym]; !spotlight.IsNothing())
        SpotlightData = {SafeRead::GetString(spotlight, "url"_sym), SafeRead::GetString(spotlight, "graphic_url"_sym),
            SafeRead::Int(spotlight, "graphic_id"_sym), SafeRead::Bool(spotlight, "show_hero_name"_sym)};
}

}
