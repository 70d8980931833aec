#pragma once

#include "engine/display/drop_shadow_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/bottombar/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The first box of the hero panel: what a click deals, and the button that raises it.
class ClickDamageBox : public engine::Drawable
{
public:
    explicit ClickDamageBox(OstvarsGameController* controller);
    engine::DrawableButton& LevelUpButton() const;
    std::int32_t LevelUpAmount() const { return levelUpAmount; }
    void LevelUp();
    void PressLevelUpButton(); // by key, also out of view
    void FamiliarClick() { LevelUp(); }
    virtual void Init(ActiveCampaignData&, Quad gold);
    virtual void AttachChangeListener(ActiveCampaignData&);
    virtual void SetButtonStatesAndLevelUpText(Quad gold);
    virtual void Layout(std::int32_t width, std::int32_t height);
    void Hide(); // it scrolls out of view, or its party goes

protected:
    // From back to front
    Ref<engine::Drawable> background;
    Ref<HeroBoxLevelUpButton> levelUpButton;
    Ref<engine::Drawable> upgradeBarBG;
    Ref<engine::Drawable> levelUpgradeBar;
    Ref<engine::DropShadowText> lvlText;
    Ref<engine::UniformScaledGraphic> iconGraphic;
    Ref<engine::DropShadowText> titleText;
    Ref<engine::DropShadowText> dmgText;

private:
    void GoldChanged();
    void HeroLevelAmountEvent(ActiveCampaignData&, std::int32_t amount);
    void ClickSkinAssigned(ClickSkinDef&);
    void ShowSwapIcon(); // if there is a choice
    void LayoutFamiliarSlot();
    void LayoutTexts();
    float LayoutScale() const;

    OstvarsGameController* controller;
    ActiveCampaignData* campaign = nullptr;
    Ref<SwapHeroIcon> swapIcon;
    Ref<FamiliarSlot> familiarSlot;
    std::int32_t levelUpAmount = 1; // how many levels the player wants
    std::int32_t maxLevelUpAllowed = 1; // how many levels a click buys
    bool eventsAdded = false;
    std::int32_t layoutWidth = 169;
    std::int32_t layoutHeight = 244;
};

}
