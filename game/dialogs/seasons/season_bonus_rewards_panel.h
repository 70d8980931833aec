#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class BonusLootEffectsController;
class SeasonRewardPreviewBox;

// After the last reward each level brings tokens. Each one is drawn against a random reward out of a chest.
class SeasonBonusRewardsPanel : public SeasonsDialogPanel
{
public:
    explicit SeasonBonusRewardsPanel(SeasonsDialog& dialog);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    engine::GamepadElements GetAllGamepadElements() const override { return {}; } // each button has its own prompt
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    struct Offer { // a box with a text and a button
        Ref<engine::Drawable> frame;
        Ref<engine::Drawable> text;
        Ref<engine::DrawableButton> button;
        void Layout(const Rect& area) const;
    };

    Offer AddOffer(std::string_view text, std::string_view button);
    void TokensChanged(std::int32_t season);
    void ShowTokens();
    void Redeem(std::int32_t count);
    void Redeemed(const std::vector<std::int32_t>* rewardIDs);
    void ShowOdds();
    void ViewBoost();

    Ref<engine::Drawable> description;
    std::array<Ref<SeasonRewardPreviewBox>, 5> cards;
    Ref<engine::Drawable> chest;
    Ref<engine::UniformScaledGraphic> tokenIcon;
    Ref<engine::Drawable> tokens;
    Ref<engine::DrawableButton> redeemButton;
    Ref<engine::DrawableButton> redeemMoreButton;
    Offer odds;
    Offer boost;
    Ref<BonusLootEffectsController> effects;
    bool isRedeeming = false;
    bool isShown = false;
    Vector2 size;
    base::Subscriptions account; // while it is shown
};

}
