#pragma once

#include "game/defs/condition_util.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The names for texts of requirements: from the definitions and a party's campaigns, which must outlive it.
class AccountRequirementNames final : public RequirementNames
{
public:
    explicit AccountRequirementNames(const std::vector<Ref<CampaignDef>>& campaigns) : campaigns(campaigns) { }

    std::optional<std::string> FindAdventure(std::int32_t id) const override;
    std::optional<std::string> FindHero(std::int32_t id) const override;
    std::optional<Campaign> FindCampaign(std::int32_t id) const override;

private:
    const std::vector<Ref<CampaignDef>>& campaigns;
};

}
