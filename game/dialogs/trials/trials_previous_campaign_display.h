#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A campaign that is over: whom it still waits for, or that its rewards can be claimed.
class TrialsPreviousCampaignDisplay : public engine::Drawable
{
public:
    TrialsPreviousCampaignDisplay();
    void Init(TrialsCampaignDef& shown);
    void Layout(std::int32_t width);
    float Height() const override { return height; }
    Callback<void(TrialsCampaignDef&)> OnClaim;

    // Its owner hands it all buttons while it is shown: the right trigger claims.
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    std::string Describe() const;
    void Claim();

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> description;
    Ref<engine::DrawableButton> claimButton;
    TrialsCampaignDef* campaign = nullptr;
    float height = 0;
};

}
