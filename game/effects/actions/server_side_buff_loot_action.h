#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class ServerSideBuffLootAction : public GameAction
{
public:
    bool Execute(OstvarsGameController&, bool) override;
    ServerSideBuffLootAction(std::int32_t buffId, std::optional<ChooseHero>, std::string_view title,
        std::string_view upgradeDesc, std::string_view confirmText, CardUpgradeBGMode, std::string_view doAgainText,
        Callback<bool(LootDef&)> lootFilter = {});
};

struct ChooseHero {
    std::string Desc;
    Callback<bool(Hero&)> Filter;
    HeroSelectorDisplayType HeroDisplay{};
    bool ShowLoot = false;
    bool ShowSpecializations = false;
    std::uint32_t ShowPigmentFlags = 0;
};

}
