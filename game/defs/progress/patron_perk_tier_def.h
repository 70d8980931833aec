/*
 * Declares a tier of perks, which PatronDef finds by PatronID and TierID and not by ID.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class PatronPerkTierDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t PatronID = 0;
    std::int32_t TierID = 0;
    std::vector<Ref<Requirement>> Requirements;
    bool RequirementsMet() const;
};

}
