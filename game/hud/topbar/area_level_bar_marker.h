#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/drawable_button.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// One area in the level bar: a number, a skull for the boss, or a lock. Only areas that are open and not the party's
// own can be clicked.
class AreaLevelBarMarker : public engine::Drawable
{
public:
    struct Look {
        std::int32_t Level = 1;
        bool Available = false; // the party may go there
        bool Current = false; // the party is in this area
        bool IsBoss = false;
        bool Completed = false;
        bool Glows = false; // newly opened
    };

    explicit AreaLevelBarMarker(OstvarsGameController&);
    void Init(const Look&);
    void Layout(float width, float height);
    std::int32_t Level() const { return look.Level; }
    bool CurrentlySelected() const { return look.Current; }
    Callback<void(AreaLevelBarMarker&)> OnClick;

private:
    void Clicked();
    void Pulse();
    void PlaceNumber();

    OstvarsGameController& controller;
    Look look;
    Vector2 size;
    Ref<engine::Drawable> openBox; // marks the party's area
    Ref<engine::Drawable> currentBox;
    Ref<engine::DrawableButton> lockedBox;
    Ref<engine::DrawableButton> greenBox;
    Ref<engine::Drawable> completedBox;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> lock;
    Ref<engine::UniformScaledGraphic> openLock;
    Ref<engine::UniformScaledGraphic> skull;
    Ref<engine::Drawable> number;
    engine::SimpleTween pulse;
    bool pulses = false; // a pulsing marker can't be baked
};

}
