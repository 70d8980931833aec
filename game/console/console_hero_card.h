#pragma once

#include "engine/ui/forward.h"
#include "game/battle/formation/forward.h"
#include "game/console/console_card.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The hero of a seat. X recruits or levels him, Y opens his menu, and the screen lets A pick him up. A player who
// clicks or touches his portrait gets his sheet.
class ConsoleHeroCard : public ConsoleCard
{
public:
    explicit ConsoleHeroCard(OstvarsGameController*);
    void Init(Hero*); // none: an empty seat, which shows nothing
    Hero* GetHero() const override { return hero; }
    engine::Drawable* ProgressBar() const override;
    void LevelUp() override;
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    void Update(float elapsed) override;

private:
    void AddListeners();
    void HeroChanged(Hero&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void UpgradeAdded(ActiveCampaignData&, Hero&, UpgradeDef&);
    void DragHeroChanged(ActiveCampaignData&, FormationSlot*);
    void FeatsChanged(std::int32_t heroID);
    void LootGained(std::int32_t heroID);
    void LootChanged(LootDef&);
    void DialogOpenOrClosed(engine::Dialog&, engine::TransitionType);

    void Arrange() override;
    void ShowPrice() override;
    void ShowLevel(bool animate);
    void ShowEquipment();
    void ShowHints(bool carried);
    void SetPortrait(Hero&, engine::GraphicDef* other);
    void PlaceOverlay(engine::Drawable&);
    bool IsInOtherParty() const;
    void Recall();
    bool WaitsForChoice() const; // of a specialization, or of an upgrade whose level is reached
    std::vector<UpgradeDef*> NextUpgrades() const;
    void FamiliarClick();
    void PortraitClicked();
    void TellUpgrades(std::int32_t fromLevel);

    Hero* hero = nullptr;
    const Ref<engine::CroppedConsolePortrait> portrait;
    const Ref<engine::Drawable> overlays;
    const Ref<PortraitHandler> portraitHandler;
    const Ref<HeroEquipmentCompactDisplay> equipment;
    const Ref<engine::ConsoleProgressBar> levelBar;
    const Ref<engine::Drawable> upgradeArrow;
    const Ref<engine::UniformScaledGraphic> upgradeIcon;
    const Ref<engine::Drawable> itemLevel; // only in adventures that ask for item levels
    const Ref<engine::ConsoleButton> menuHint, pickUpHint;
    const Ref<engine::Drawable> featMark; // a feat could be assigned
    std::vector<UpgradeDef*> upgradesShown; // only to compare: a new start makes a hero's upgrades anew
    bool isFull = false; // the level bar, without a next upgrade or until a specialization is chosen
    bool levelIsOld = false; // shown anew at the next update
    std::int32_t levelsToBuy = 0;
    bool choiceShown = false; // of a specialization; while it is open, familiars wait
    bool isAttacked = false; // as pickUpHint tells
    bool listens = false;
};

}
