#pragma once

#include "engine/app/forward.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The row of buttons below the party's gold and damage. One tooltip serves them all: while the pointer is on a
// button it tells what stands behind it, and others show notices with it.
//
// Its sources are split: dps_box_menu.cpp, and dps_box_menu_texts.cpp (what the tooltips tell).
class DPSBoxMenu : public engine::Drawable
{
public:
    explicit DPSBoxMenu(OstvarsGameController&);
    void Init(ActiveCampaignData&); // at the start of each run
    void Layout(std::int32_t width, std::int32_t height);
    void GameScreenShown();
    void Clear(); // at the end of each run: its timers, which last for hours, would keep it

    engine::DrawableButton& ShopButton() const { return *shopButton; }
    engine::DrawableButton& ChestOpenButton() const { return *chestButton; }
    engine::DrawableButton& BlessingsButton() const { return *blessingsButton; }
    engine::DrawableButton& PatronButton() const { return *patronButton; }
    engine::DrawableButton& TrialsButton() const { return *trialsButton; }
    engine::DrawableButton& SubMenuButton() const { return *subMenuButton; }
    Vector2 ChestButtonPosition() const; // on the screen, where drops fly
    Callback<void()> OnSubMenuClicked;
    Callback<bool()> IsSubMenuOpen;
    void SubMenuClosed();

    // An empty text is the button's own, −1: until hidden.
    void ShowToolTip(engine::DrawableButton&, std::string_view, float showTime = -1, bool hideInstant = true);
    void HideToolTip(bool instant);
    void SetNoticesVisible(bool); // they wait while an arrow that points at a button would cover them
    void ShowQuestClaimAvailable();
    void HideQuestClaimAvailable() { WithdrawNotice(*subMenuButton); }
    void UpdateObjective(AdventureDef*); // the reset button shines once it is complete

private:
    struct Item {
        Ref<engine::DrawableButton> Button;
        Ref<engine::UniformScaledGraphic> Icon;
        std::string (DPSBoxMenu::*Text)(); // of its tooltip, or none
        std::string Name; // in its place
    };

    engine::DrawableButton* AddItem(
        std::string_view icon, void (DPSBoxMenu::*clicked)(), std::string (DPSBoxMenu::*text)(), std::string name = {});
    const Item& ItemOf(const engine::DrawableButton&) const;

    void MainMenuClicked();
    void SubMenuClicked();
    void StopShopGlow();
    void ShopClicked();
    void ChestsClicked();
    void BlessingsClicked();
    void TimeGatesClicked();
    void PatronsClicked();
    void TrialsClicked();
    void ForgeClicked();
    void ResetClicked();

    std::string InfoText();
    std::string ShopText();
    std::string ChestsText();
    std::string BlessingsText();
    std::string TimeGatesText();
    std::string TrialsText();
    std::string ForgeText();
    std::string ResetText();
    std::string ResetCurrencyLine();
    std::string RewardLine(const AdventureRewardData&) const;

    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void PointerEntered(engine::Drawable& background);
    void PointedAt(engine::Drawable& background);
    void PointerLeft();
    void Released();
    void HideNow();
    void EndFade();
    void ScreenHidden(engine::GameScreen*);
    void ScreenShown(engine::GameScreen*);

    void CheckNotices();
    void CheckFreeShopItem();
    void CheckTimeGates();
    void CheckTrials();
    void WithdrawNotice(const engine::DrawableButton&); // what it speaks of is over
    void NoticeClicked(); // the one that is shown

    void SetResetHighlight(bool);
    void ListenForReset(bool); // keeps the reset button's tooltip up to date
    void GoldGained();
    void ObjectiveMayBeComplete();
    void AreaChanged();
    void StopWaitingForArea();
    void RemindOfReset();
    void ShowResetWarning();

    OstvarsGameController& controller;
    std::vector<Item> items; // from left to right
    engine::DrawableButton* subMenuButton;
    engine::DrawableButton* shopButton;
    engine::DrawableButton* chestButton;
    engine::DrawableButton* blessingsButton;
    engine::DrawableButton* timeGateButton;
    engine::DrawableButton* patronButton;
    engine::DrawableButton* trialsButton;
    engine::DrawableButton* forgeButton;
    engine::DrawableButton* resetButton;
    Ref<engine::ButtonGlowEffect> shopGlow, resetGlow;
    std::int32_t width = 0;
    std::int32_t height = 0;
    bool chestObtained = false;
    bool listensToScreens = false;

    ToolTipData toolTipData;
    Ref<ColoredGameToolTip> toolTip;
    struct Shown {
        engine::DrawableButton* Button = nullptr;
        std::string Text;
        float Time = -1;
        bool HideInstant = true;
    };
    Shown shown; // by the last ShowToolTip
    Shown covered; // the notice that comes back when the pointer leaves the buttons
    Shown waiting; // the notice that came while the information menu was open
    bool noticesVisible = true;
    bool returnsWithScreen = false; // the tooltip was up when the screen was hidden
    engine::SimpleTimer toolTipTimer;
    engine::SimpleTween toolTipFade;
    bool fades = false;
    engine::SimpleTimer shopTimer, timeGateTimer;

    std::int32_t resetParty = 0; // whose objective the highlight and the next two speak of
    bool resetPressed = false; // while it shone; it doesn't shine again for that objective
    bool waitsForArea = false; // to remind of the reset
    Set<std::int32_t> reminded; // parties of which the player knows that their adventure is complete
    bool listensForReset = false;
    Quad resetCurrencyShown;
};

}
