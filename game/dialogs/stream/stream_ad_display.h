#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// A picture that leads to an offer: one of the shop's that the stream recommends, or else the stream's own outside.
class StreamAdDisplay : public engine::Drawable, public engine::IGamepadElement
{
public:
    StreamAdDisplay();
    base::Object& AsObject() override { return *this; }
    bool Init(StreamDef& stream); // whether there is one
    void Clear();
    void Layout(std::int32_t width, std::int32_t height); // fits into this
    Callback<void()> OnPurchased; // something was bought: call Init again

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Show(std::int32_t graphicID, Callback<void()> to); // 0: no picture
    void Purchased(PremiumItemDef& item);
    void Place();
    void Open() { open(); }

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> picture;
    Ref<engine::DrawableButton> button;
    Ref<engine::ConsoleButton> prompt; // only on consoles, instead of the button
    Callback<void()> open;
    Set<std::int32_t> purchased; // aren't offered again
    Vector2 most;
};

}
