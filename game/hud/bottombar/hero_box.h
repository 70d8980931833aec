#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/bottombar/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The hero of a seat: portrait, level and the way to the next upgrade, a button that buys levels and one that buys the
// upgrade. A benched hero can be dragged out of it. The hero panel owns one for each seat, and keeps it.
//
// Its sources are split: hero_box.cpp (what it shows), hero_box_levels.cpp (levels and upgrades) and
// hero_box_layout.cpp (places, portrait, dragging).
class HeroBox : public engine::Drawable
{
public:
    explicit HeroBox(OstvarsGameController* controller);
    Hero* GetHero() const { return hero; }
    engine::UniformScaledGraphic& HeroPortrait() const { return *heroPortrait; }
    engine::DrawableButton& LevelUpButton() const;
    engine::DrawableButton& UpgradeButton() const;
    std::int32_t LevelUpAmount() const { return levelUpAmount; }
    void AttachChangeListener(ActiveCampaignData&);
    void Hide(); // the box goes out of view
    void LevelUp();
    void PressLevelUpButton(); // by key, also out of view
    void FamiliarClick(); // what a familiar on the box does
    virtual void Init(OstvarsGameController* controller, Hero&, Quad gold); // also to show another hero
    virtual void UpdateHero(Hero*, Quad gold);
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void Update(float elapsed);
    Callback<void(Hero&)> OnBeginDragHero;

protected:
    virtual void OnLootEquipped(LootDef&);
    virtual std::string HeroLvlFont() const;
    void ShowTooltip();
    void HideTooltip();

    // --- hero_box.cpp
private:
    void AddListeners();
    void HeroChanged(Hero&);
    void SeatChanged(std::int32_t seatID);
    void GoldChanged();
    void HeroLevelAmountEvent(ActiveCampaignData&, std::int32_t amount);
    void LevelToNextUpgradePressed(ActiveCampaignData&, bool buyUpgrade);
    void UpgradeUnlocked();
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);
    void HeroEnchanted(ActiveCampaignData&, Hero&);
    void EquipmentChanged(std::int32_t heroID);
    void FeatsChanged(std::int32_t heroID);
    void HeroInstanceChanged(Hero&);
    void NumberFormatChanged();
    void UpdateMultiPartyBanner();
    void RecallHero();
    bool IsInFormation() const; // of this party
    bool IsInOtherParty() const;
    void ShowLevel();
    void ShowNameOrItemLevel();
    void ShowEquipment();
    void FamiliarChanged();

    // --- hero_box_levels.cpp
    void SetButtonStatesAndLevelUpText(Quad gold);
    void AimAtNextUpgrade(bool buyUpgrade);
    std::vector<UpgradeDef*> NextUpgrades() const;
    bool IsChoosingSpecialization() const;
    void BuyLevels(bool obtainUpgradesToo, bool forceMax);
    void UpdateLevelProgress(bool force);
    void ShowUnlockPurchaseButton(bool specialization);
    void DisableUpgradeButton();
    void SetFlag(bool& isSet, Symbol flag, bool to);
    void OnUpgradeButtonClicked();
    void ShowUnlockedUpgradeNotification(UpgradeDef*);

    // --- hero_box_layout.cpp
    float LayoutScale() const;
    void LayoutFamiliarSlot();
    void LayoutEquipment();
    void SetHeroGraphic(Hero&, engine::GraphicDef* other);
    void ShowPortraitDouble();
    void PositionOverlay(engine::Drawable&);
    void PositionFeatUnblockIcon(engine::Drawable&);
    void PortraitLoaded();
    void ProgressAnimates(bool);
    void HeroPortraitEnter();
    void HeroPortraitExit();
    void ShowSummary();
    void HeroPortraitClicked();
    void HeroPortraitMouseDown();
    void DragMoved(Vector2 pointer);
    void EndDragWait();

protected:
    OstvarsGameController* controller;
    Hero* hero = nullptr;
    Ref<engine::Drawable> background;
    Ref<HeroBoxLevelUpButton> levelUpButton;
    std::int32_t portraitWidth = 170;
    std::int32_t portraitHeight = 160;
    Ref<engine::UniformScaledGraphic> heroPortrait;
    Ref<engine::Drawable> equipmentDisplayShadow;
    Ref<HeroEquipmentCompactDisplay> equipmentDisplay;
    Ref<engine::ProgressBar> progressBar;
    Ref<engine::Drawable> progressBarMouseArea;
    Ref<HeroBoxUpgradeButton> upgradeButton;
    Ref<HeroBoxEffects> boxEffects;
    Ref<MagnificationBanner> magBanner;
    Ref<MultiPartyBanner> multiPartyBanner; // in the tree while the hero is in another party
    Ref<SwapHeroIcon> swapIcon;
    Ref<engine::DropShadowText> nameText; // the hero's, or his items' level where the adventure asks for it
    Ref<PortraitHandler> portraitHandler;
    Ref<engine::UniformScaledGraphic> heroPortraitDouble; // makes the portrait of a hero in the formation brighter
    Ref<engine::CroppedConsolePortrait> consoleHeroPortrait; // made when it is first used
    Ref<FamiliarSlot> familiarSlot;
    Ref<ColoredGameToolTip> toolTip; // of the next upgrade
    ToolTipData toolTipData;
    std::int32_t layoutWidth = 0;
    std::int32_t layoutHeight = 0;

private:
    std::int32_t levelUpAmount = 1; // how many levels the player wants
    std::int32_t maxLevelUpAllowed = 0; // how many levels a click buys
    bool forceMaxLevel = false; // all of them or none
    bool buyUpgradeAutomatically = false;
    Quad lastGold;
    Hero* lastHero = nullptr;
    std::int32_t lastHeroLevel = 0;
    UpgradeDef* nextUpgrade = nullptr;
    std::int32_t lastLevel = -1;
    bool upgradeFlagSet = false; // what this box has told the tutorial
    bool specializationFlagSet = false;
    bool eventsAdded = false;
    bool listenersAdded = false;
    engine::SimpleTimer portraitEnterTimer;
    bool summaryShowing = false;
    float dragStartY = 0;
};

}
