/*
 * A row of fixed height that takes gamepad input itself and hands it to its visible claim button;
 * a list reuses it by calling Init and then Layout for each new referral.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace engine
{
class ProgressBar;
}

namespace game
{

class Referral;

// A friend who was invited: his code, how far he is, and the rewards to claim for him.
class ReferralListItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    // The dialog gives this height to its list and Layout centres by it, so the two agree.
    static constexpr std::int32_t FixedHeight = 58;

    ReferralListItem();
    base::Object& AsObject() override { return *this; }
    void Init(const Ref<Referral>& of, Callback<void(Referral&)> claim);
    void Layout(float width);
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Claim();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> code;
    Ref<engine::Drawable> codeStatus;
    Ref<engine::DrawableButton> claimForCode;
    Ref<engine::ProgressBar> progress;
    Ref<engine::DrawableButton> claimForProgress;
    Ref<engine::Drawable> allClaimed;
    // Null until the first Init; Claim reads it unchecked.
    Ref<Referral> referral;
    // Replaced together with the referral at each Init.
    Callback<void(Referral&)> onRewardClaim;
};

}
