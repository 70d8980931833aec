/*
 * Keeps one claimable thing, the parts that show it and the clockwork for its reward. An owner
 * calls one of the Inits and then Layout, as the width depends on the parts that the Init made
 * visible. Refresh repeats the Init but not the layout.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace engine
{
class DrawableButton;
class ScalingText;
class UniformScaledGraphic;
}

namespace game
{

// Claims the shop's free item, or the bonus of a pack that was bought. The gifts float up from it.
class ClaimDisplay : public engine::Drawable, public engine::IGamepadElement
{
public:
    // Unscaled; at this height Layout leaves 72 - 2 * 12 = 48 for the icons.
    static constexpr std::int32_t BaseHeight = 72;

    ClaimDisplay();
    base::Object& AsObject() override { return *this; }
    void Init(std::int32_t freeItemID);
    void Init(PremiumItemDef& bought);
    void Refresh(); // after a claim
    Callback<void()> OnClaimed; // the loot is credited already
    void Layout(float height, float scale);
    void Clear();
    // As of the last Layout; an Init alone doesn't change it.
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Reset();
    void ShowState(bool mayClaim, bool isClaimed);
    void ClaimClicked();
    // A pack, or null and the id of a free item.
    void Claim(PremiumItemDef* ofPack, std::int32_t ofItem);
    void Claimed(const ChestLootList& loot);
    void RiseReward();
    void FadeReward();

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> gift;
    Ref<engine::ScalingText> text;
    Ref<engine::DrawableButton> claimButton;
    Ref<engine::UniformScaledGraphic> check;
    Ref<engine::Drawable> rewardHolder;
    Ref<engine::ScalingText> rewardText;
    // Times both the wait before the rise and the one before the fade, which never overlap.
    engine::SimpleTimer rewardTimer;
    engine::SimpleTween rewardTween;

    // Stays 0 while a pack is shown, as the pack stays null for a free item.
    std::int32_t freeItemID = 0;
    PremiumItemDef* pack = nullptr;
    Vector2 size;
    float scale = 1;
};

}
