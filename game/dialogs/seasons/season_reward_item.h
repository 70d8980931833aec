/*
 * Declares a reward tile that mouse and gamepad can choose and that tells its owner which reward
 * was chosen.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SeasonRewardGraphic;
class SeasonRewardGround;
class SeasonRewardStateIcon;

// A reward as a tile that can be chosen. It is veiled while the reward can't be had.
class SeasonRewardItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr Vector2 size{140, 98};

    SeasonRewardItem();
    base::Object& AsObject() override { return *this; }
    void Init(const SeasonRewardDef& shown);
    void Clear();
    // Null before the first Init and after Clear.
    const SeasonRewardDef* Reward() const { return reward; }
    void SetSelected(bool to);
    // Called only while the tile holds a reward.
    Callback<void(const SeasonRewardDef&)> OnClick;

    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    void Clicked();
    void Entered() { ShowFrame(true); }
    void Left() { ShowFrame(false); }
    // A selected tile keeps its frame whatever is passed; otherwise the frame follows the mouse.
    void ShowFrame(bool isPointedAt);

    Ref<SeasonRewardGround> ground;
    Ref<SeasonRewardGraphic> graphic;
    Ref<engine::Drawable> veil;
    Ref<SeasonRewardStateIcon> badge;
    Ref<engine::Drawable> frame;
    // A plain pointer that keeps nothing alive: the definition must last until Clear or the next
    // Init.
    const SeasonRewardDef* reward = nullptr;
    bool isSelected = false;
};

}
