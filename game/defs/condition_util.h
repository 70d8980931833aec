#pragma once

#include "base/dictionary.h"
#include "base/json.h"

namespace game
{

// Names that the texts of requirements need: the definitions and the account know them.
class RequirementNames
{
public:
    virtual ~RequirementNames() = default;

    struct Campaign {
        std::string shortName;
        std::int32_t adventuresCompleted; // by the player, without a patron
    };
    virtual std::optional<std::string> FindAdventure(std::int32_t id) const = 0;
    virtual std::optional<std::string> FindHero(std::int32_t id) const = 0;
    virtual std::optional<Campaign> FindCampaign(std::int32_t id) const = 0;
};

// Words what must be done before a campaign or an adventure opens: {"condition": "have_hero", "hero_id": 3}. Whether it
// is done the server says.
namespace ConditionUtil
{

// Callers that don't show campaigns leave out what one of them requires.
enum class Campaigns : std::uint8_t { LeftOut, Named };

// The texts in their order, and whether each is met; `conditionsMet` has a place for those without a text too. A text
// that comes twice is met when both are.
base::Dictionary<std::string, bool> GetRequirementList(const base::Json::List& requirements,
    const std::vector<bool>& conditionsMet, const RequirementNames& names, Campaigns campaigns = Campaigns::LeftOut);

std::optional<std::string> GetRequirementString(
    const base::Json& requirement, const RequirementNames& names, Campaigns campaigns = Campaigns::LeftOut);
std::optional<std::string> GetShortConditionString(const base::Json& requirement, const RequirementNames& names);
std::string GetHeroAvailableString(
    std::int32_t heroID, const RequirementNames& names); // empty when there is no such hero

}

}
