/*
 * Reads a tier of a patron's perks and its requirements, which PatronDef tests before a perk of
 * that tier can be bought.
 */
#include "game/defs/progress/patron_perk_tier_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/requirement.h"

namespace game
{

void PatronPerkTierDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    PatronID = SafeRead::Int(record, "patron_id"_sym);
    TierID = SafeRead::Int(record, "tier_id"_sym);
    Requirements.clear();
    for (const Json* requirement : SafeRead::ListDictStrObj(record, "requirements"_sym))
        Requirements.push_back(New<Requirement>(*requirement));
}

bool PatronPerkTierDef::RequirementsMet() const
{
    // A tier without requirements is open from the start.
    return std::ranges::all_of(Requirements, &Requirement::Met);
}

}
