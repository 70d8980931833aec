/*
 * Declares the display node for one chosen reward, with its claim and boost buttons, or for an
 * introduction to a season's track. Init takes the reward and ShowIntroduction a season instead,
 * and OnClaimed lets the owner hear of a claim.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
// Declared with their underlying type, which makes them complete enough to pass by value without
// the engine's gamepad header.
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class SeasonRewardPreviewBox;

// The chosen reward, and the button that claims it; or, before one is chosen, how rewards are earned.
class SeasonRewardPreviewDisplay2 : public engine::Drawable
{
public:
    SeasonRewardPreviewDisplay2();
    void Init(const SeasonRewardDef& reward, bool isOpenOnCampaignMap);
    void ShowIntroduction(std::int32_t seasonID, bool isBonusTrack);
    void Layout(float width, float height);
    void Clear();
    Callback<void()> OnClaimed;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void ShowState();
    bool WouldBoostOpen(const UserSeasonRewardData& data) const;
    void Claim();
    void Claimed(bool success);
    void ViewBoost();

    Ref<engine::Drawable> ground;
    Ref<SeasonRewardPreviewBox> box;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::DrawableButton> claimButton;
    Ref<engine::Drawable> claimedText;
    Ref<engine::Drawable> boostText;
    Ref<engine::DrawableButton> boostButton;
    // A plain pointer that owns nothing: the definition has to live for as long as it is kept
    // here.
    const SeasonRewardDef* reward = nullptr;
    bool isClaiming = false;
    Vector2 size;
};

}
