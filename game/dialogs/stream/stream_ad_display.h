#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A picture that leads to an offer, in the shop or outside.
class StreamAdDisplay : public engine::Drawable
{
public:
    StreamAdDisplay();
    void Init(std::int32_t graphicID, Callback<void()> open); // 0: no picture
    void Layout(std::int32_t width, std::int32_t height); // fits into this

private:
    void Place();
    void Open() { open(); }

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> picture;
    Ref<engine::DrawableButton> button;
    Callback<void()> open;
    Vector2 most;
};

}
