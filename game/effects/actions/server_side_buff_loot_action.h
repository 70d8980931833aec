#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Which heroes the player may choose from, and what he sees of them.
struct ChooseHero {
    std::string Desc;
    Callback<bool(Hero&)> Filter;
    HeroSelectorDisplayType HeroDisplay{};
    bool ShowLoot = false;
    bool ShowSpecializations = false;
    std::uint32_t ShowPigmentFlags = 0;
};

// Uses a buff of the inventory on an item; the server decides what comes of it. One action shows its dialogs at a time:
// others wait, and those of the same buff add to its uses.
class ServerSideBuffLootAction : public GameAction
{
public:
    ServerSideBuffLootAction(std::int32_t buffId, std::optional<ChooseHero>, std::string_view title,
        std::string_view upgradeDesc, std::string_view confirmText, CardUpgradeBGMode, std::string_view doAgainText,
        Callback<bool(LootDef&)> lootFilter = {});
    bool Execute(OstvarsGameController&, bool) override;

private:
    struct Shown;

    void Start();
    void SelectHero();
    void HeroSelected(Hero*);
    void ShowUpgrade();
    void ShowMultiUpgrade();
    void Use(std::int32_t slotID, std::int32_t uses);
    void Answered(const Json&);
    void ReadAnswer(const Json&);
    void Closed();
    void Cancel();

    BuffDef* const buff;
    const std::optional<ChooseHero> chooseHero;
    const std::string title;
    std::string upgradeDesc;
    const std::string confirmText;
    const CardUpgradeBGMode background;
    const std::string doAgainText;
    const Callback<bool(LootDef&)> lootFilter;
    OstvarsGameController* controller = nullptr;
    std::int32_t uses = 1;
    Hero* hero = nullptr;
    Weak<CardUpgradeDialog> dialog;
    Weak<MultiCardUpgradeDialog> multiDialog;
};

}
