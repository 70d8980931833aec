/*
 * Fills the legendary record of an item from JSON and works out its effect, its bonus and whether
 * it can go up a level. The effect and the reset currency are kept as ids and looked up at each
 * call, so nothing is cached here. The upgrade checks set stored costs against the handler's
 * points, the user's currency and the settings.
 */
#include "game/defs/items/legendary_loot_def.h"

#include "game/app/game_settings.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_reset_currency_handler.h"

namespace game
{

void LegendaryLootDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("level"_sym, Level);
    read("effect_id"_sym, EffectID);
    read("reset_currency_id"_sym, ResetCurrencyID);
    read("upgrade_cost"_sym, UpgradeCost);
    read("upgrade_favor_cost"_sym, UpgradeFavorCost);
    read("upgrade_favor_required"_sym, UpgradeFavorRequired);
}

LootDef* LegendaryLootDef::GetLootDef() const
{
    return loot;
}

void LegendaryLootDef::SetLootDef(LootDef& to)
{
    loot = &to;
}

Hero* LegendaryLootDef::AsHero()
{
    return loot ? loot->AsHero() : nullptr;
}

LegendaryEffectDef* LegendaryLootDef::GetEffectDef() const
{
    return OstvarsGameDataSet::Instance().GetLegendaryEffectDefByID(EffectID);
}

double LegendaryLootDef::GetMultBonus() const
{
    // Level 1 gives 2^0 = 1, level 2 gives 2 and level 4 gives 8. Level 0 needs its own case,
    // since exp2(-1) would give 0.5 to an item that isn't legendary.
    return Level == 0 ? 0 : std::exp2(Level - 1);
}

ResetCurrencyDef* LegendaryLootDef::GetResetCurrencyDef() const
{
    return UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(ResetCurrencyID);
}

bool LegendaryLootDef::CanUpgradeCost() const
{
    return handler.Points() >= UpgradeCost;
}

bool LegendaryLootDef::CanUpgradeFavourCost() const
{
    const ResetCurrencyDef* const currency = GetResetCurrencyDef();
    // A currency that isn't found counts as an amount of 0.
    return Quad(currency ? currency->CurrentAmount : 0) >= UpgradeFavorRequired;
}

bool LegendaryLootDef::CanUpgradeLevelCap() const
{
    const GameSettings& settings = GameSettings::Instance();
    // The cap holds only with the revamp enabled: with a cap of 20, level 19 can go up and level
    // 20 can't.
    return !settings.LegendaryRevampEnabled || Level < settings.LegendaryLevelCap;
}

}
