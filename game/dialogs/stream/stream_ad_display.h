#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A picture that leads to an offer: one of the shop's that the stream recommends, or else the stream's own outside.
class StreamAdDisplay : public engine::Drawable
{
public:
    StreamAdDisplay();
    bool Init(StreamDef& stream); // whether there is one
    void Clear();
    void Layout(std::int32_t width, std::int32_t height); // fits into this
    Callback<void()> OnPurchased; // something was bought: call Init again

private:
    void Show(std::int32_t graphicID, Callback<void()> to); // 0: no picture
    void Purchased(PremiumItemDef& item);
    void Place();
    void Open() { open(); }

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> picture;
    Ref<engine::DrawableButton> button;
    Callback<void()> open;
    Set<std::int32_t> purchased; // aren't offered again
    Vector2 most;
};

}
