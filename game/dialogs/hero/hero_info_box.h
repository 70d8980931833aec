#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/countdown_text.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class RedistributeDef;

// The contents of the hero sheet for one hero. It follows the hero while the sheet is open.
class HeroInfoBox : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 1160;

    HeroInfoBox();
    void Init(Hero&, OstvarsGameController&, Callback<void()> closeClicked);
    Hero* GetHero() const { return hero; }
    HeroInfoTopSelectorBox& TopSelectorBox() const { return *topSelectorBox; }
    void CloseClicked();
    bool CloseHeroSwap(); // whether it was open
    engine::DrawableButton& SwapButton() const { return *swapButton; }
    Callback<void()> RefreshCallback; // asks to show the hero again

    // When the sheet opens and closes. Feats that were assigned between them are saved.
    void AddListeners();
    void RemoveListeners();
    void SaveFeats(); // those assigned since it was opened, if any

private:
    Ref<engine::DrawableButton> AddHeroButton(std::string_view icon, std::int32_t inset, Callback<void()> clicked);
    void ShowGraphic();
    void ShowSwapButton();
    void ShowSkinButton();
    void ShowRedistribution();
    void Layout();

    void ShowSwapPanel();
    void ShowSkinPanel();
    void ShowSpotlight();
    void RedistributeClicked();
    void RedistributeClosed();

    void HealthChanged(ActiveCampaignData&, Hero&);
    void SkinChanged(ActiveCampaignData&, Hero&);
    void TempHPChanged();
    void FeatAssigned() { featAssigned = true; }

    Ref<HeroInfoTopSelectorBox> topSelectorBox;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> inner; // all below the top selector
    Ref<HeroInfoStatsDisplay> statBox;
    Ref<HeroInfoEquipmentDisplay> equipment;
    Ref<engine::Drawable> graphic;
    Ref<HeroInfoNameBox> nameBox;
    Ref<HeroInfoDetailsDisplay> details;
    Ref<HeroInfoHealthBox> healthBox;
    Ref<HeroInfoDamageBox> damageBox;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::Drawable> redistributePanel;
    Ref<engine::DrawableButton> redistributeButton;
    Ref<engine::Drawable> timeLeft;
    Ref<engine::DrawableButton> swapButton;
    Ref<engine::DrawableButton> skinButton;
    Ref<engine::DrawableButton> spotlightButton;
    std::optional<HoverTip> swapTip;
    std::optional<HoverTip> skinTip;
    std::optional<HoverTip> spotlightTip;
    Ref<HeroDialogSwapSeatPanel2> swapPanel;

    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    Ref<RedistributeDef> redistribute;
    std::optional<CountdownText> countdown;
    Callback<void()> onClose;
    bool featAssigned = false;
    base::Subscriptions listenToHero;
    base::Subscriptions listenWhileOpen;
};

}
