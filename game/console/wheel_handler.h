#pragma once

#include "engine/ui/gamepad/gamepad_selector_wheel.h"
#include "game/names.h"

namespace engine
{
struct ConsoleButtonData;
}

namespace game
{

// The items of a GamepadSelectorWheel, and what choosing one does. The wheel's owner sets Active, and asks for the
// items again whenever IsDirty. Nothing in the game makes one yet.
class WheelHandler : public base::Object
{
public:
    static constexpr std::int32_t Radius = 275, Thickness = 100;

    using Wedges = std::vector<engine::GamepadSelectorWheelDetails>;
    virtual Wedges GetWheelDetails() = 0;
    virtual Color WedgeTint() const { return engine::GamepadSelectorWheelColors::WedgeBase; }
    virtual void Update(float) { } // while it is active
    bool Active = false;
    bool IsDirty = false;

protected:
    // The middle of the wheel: texts and prompts below each other.
    struct Line {
        std::string text;
        std::string_view font;
        Color color = Color::White;
    };
    static Ref<engine::Drawable> MakeCenter(
        std::span<const Line> lines, std::span<const engine::ConsoleButtonData> prompts);
    static Ref<engine::Drawable> MakeIcon(std::int32_t graphicID, std::string_view graphic, float size);
};

}
