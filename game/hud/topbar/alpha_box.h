#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The banner of a test version, with a button for the testers' tools. An administrator clicks it away.
// Nothing in the game makes one yet.
class AlphaBox : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 480, FixedHeight = 150;

    explicit AlphaBox(OstvarsGameController&);
    void Layout(std::int32_t width = FixedWidth, std::int32_t height = FixedHeight);

private:
    void Clicked();
    void ShowTools();

    OstvarsGameController& controller;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> text;
    Ref<engine::DrawableButton> button;
    Ref<engine::Drawable> leftFlair, rightFlair;
};

}
