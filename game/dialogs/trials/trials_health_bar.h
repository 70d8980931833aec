#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// Zhavarr's remaining health. The part that the party is expected to take off by the end of the day is darker.
class TrialsHealthBar : public engine::Drawable
{
public:
    TrialsHealthBar();
    void Init(Quad left, Quad promised, Quad full);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void ShowParts();

    Ref<engine::Drawable> track;
    Ref<engine::Drawable> fill;
    Ref<engine::Drawable> shade;
    Ref<engine::Drawable> text;
    double part = 0; // of the full health
    double promisedPart = 0;
    Vector2 size;
};

}
