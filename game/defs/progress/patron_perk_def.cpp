/*
 * Reads a perk's definition and the level the account has bought, and works out prices and texts
 * from the two. Level counts the levels owned, so the cost at index Level is that of the next one.
 * ReadData leaves Level and IsPurchased alone, which is what lets Renew keep them.
 */
#include "game/defs/progress/patron_perk_def.h"

#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/effects/level_effect.h"

namespace game
{

void PatronPerkDef::ReadData(const Json& record)
{
    data = record;
    ID = SafeRead::Int(record, "id"_sym);
    PatronID = SafeRead::Int(record, "patron_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    Type = SafeRead::Int(record, "type"_sym);
    TierID = SafeRead::Int(record, "tier_id"_sym);
    cost = ScalingCost(record["cost"_sym]);
    Levels = SafeRead::Int(record, "levels"_sym);
    Effects.clear();
    // Each effect is built with this perk, so a copy needs effects of its own and gets them by
    // reading the record again.
    for (const Json* effect : SafeRead::ListDictStrObj(record, "effects"_sym))
        Effects.push_back(New<LevelEffect>(*this, *effect));
}

void PatronPerkDef::ReadUserData(const Json& record)
{
    // Having a record at all marks the perk as purchased, whatever its level.
    IsPurchased = true;
    Level = SafeRead::Int(record, "level"_sym);
}

std::string PatronPerkDef::PurchaseCostString() const
{
    return engine::Utils::FormatBigNumber(PurchaseCost(), false, 5, 4, 3);
}

double PatronPerkDef::CostOfLast(std::int32_t levels) const
{
    double sum = 0;
    // At level 5, the last 2 levels cost what indexes 3 and 4 give; index 5 is the next purchase.
    // More levels than Level would ask for negative indexes.
    for (std::int32_t level = Level - levels; level < Level; ++level)
        sum += cost.GetLevelCost(level);
    return sum;
}

std::string PatronPerkDef::EffectDescription(QuellaneGameInstance& party) const
{
    return Effects.empty() ? std::string() : Effects.front()->GetEffectDescription(party, Level);
}

Ref<PatronPerkDef> PatronPerkDef::Copy() const
{
    const auto copy = New<PatronPerkDef>();
    copy->ReadData(data);
    return copy;
}

void PatronPerkDef::Renew(const PatronPerkDef& definition)
{
    // An unchanged record is not read again, which would replace the effects.
    if (data != definition.data)
        ReadData(definition.data);
}

}
