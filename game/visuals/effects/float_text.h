#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

class FloatText : public base::Object
{
public:
    void Play(std::string_view, Color, Vector2, Callback<void()> done, engine::Drawable& parent);
    void Play(Quad amount, std::string_view withAmountMark, Vector2, Callback<void()> done, engine::Drawable& parent);
    void AddAmount(Quad, bool showOutline);
    bool Active() const;
    float TextAlpha() const;
    float DistanceTo(Vector2);
    void Finish();
};

}
