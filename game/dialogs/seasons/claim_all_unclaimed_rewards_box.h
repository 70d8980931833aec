#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// Claims all rewards of the season that are ready at once. Hidden while there are none.
class ClaimAllUnclaimedRewardsBox : public engine::Drawable
{
public:
    ClaimAllUnclaimedRewardsBox();
    void Init(std::int32_t seasonID);
    void Layout(float width);
    float Height() const override;
    Callback<void()> OnClaimed; // at least one
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void ClaimAll();
    void Claimed(bool success);

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> text;
    Ref<engine::DrawableButton> button;
    std::int32_t seasonID = 0;
    bool isClaiming = false;
};

}
