/*
 * Shows live what the gamepad reports and lets one try the selector wheel. Two paths lead in:
 * Update reads the state of sticks and triggers in each call and rewrites the readings and knobs,
 * while OnGamepadOwnerButton receives single button events. For those the test registers itself as
 * an owner in its constructor, and Close has to take it off again. The left trigger opens the
 * wheel when pressed and removes it when released.
 */
#include "base/number.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/shape_drawer.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_selector_wheel.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/kit.h"
#include "game/debug/screen_test.h"

namespace game
{

using engine::Drawable;
using engine::GamepadButton;
using engine::GamepadButtonMode;
using engine::GamepadManager;

namespace
{

// Indexed by the numeric value of the button, so the order must match the enumeration. A value
// added there needs a name here, or the lookup leaves the array. The same holds for the modes
// below.
constexpr std::string_view buttonNames[]{"None", "A", "B", "X", "Y", "LeftBump", "RightBump", "LeftTrigger",
    "RightTrigger", "DPadUp", "DPadLeft", "DPadRight", "DPadDown", "L3", "R3", "Select", "Start", "DPadAll",
    "DPadLeftRight", "DPadUpDown"};
constexpr std::string_view modeNames[]{"Down", "Hold", "Up"};
constexpr std::string_view wheelIcons[]{"Icon_GoldFind", "Icon_Settings", "Icon_Store", "Icon_GoldFind",
    "Icon_Settings", "Icon_Store", "Icon_GoldFind", "Icon_Settings"};
// Radius of the rings, and also how far a knob travels at full deflection.
constexpr float reach = 70;

// One digit behind the point.
float Rounded(float value)
{
    // 0.27 becomes 2.7, is rounded to 3 and gives 0.3.
    return float(base::RoundEven(value * 10) / 10);
}

// The state of the gamepad: its sticks and triggers, and the last button. While the left trigger is held there is a
// wheel to choose from. Needs the consoles' interface: others ignore gamepads.
class GamepadTest : public ScreenTest, public engine::IGamepadElementOwner
{
public:
    GamepadTest()
        : readings(engine::AddLabel(*this, "", "Zhavarr26", {.at = {100, 130}})),
          lastButton(engine::AddLabel(*this, "", "Zhavarr26", {.at = {100, 100}}))
    {
        engine::AddLabel(*this, "button action", "Zhavarr36",
            {.at = {0, 5},
                .width = engine::EngineSettings::Instance().ScreenSize().x,
                .align = "center",
                .color = Color::White});
        for (std::size_t i = 0; i < std::size(knobs); ++i) {
            // The rings stand at x = 500, 700 and 900, in the order of the axes in Update.
            const Vector2 middle{500 + 200 * float(i), 230};
            const auto ring = New<Drawable>();
            engine::ShapeDrawer::DrawCircle(*ring, reach, 4, 40);
            ring->SetPosition(middle);
            addChild(ring);
            knobs[i] = engine::AddBox(*ring, {0, 0, 20, 20}, {1, 0.3f, 0.2f, 1});
        }
        // Comes last, when the labels that the button events write to exist.
        GamepadManager::Instance().PushOwner(*this);
    }
    base::Object& AsObject() override { return *this; }
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Default; }

    void Update(float) override
    {
        const engine::GamepadInput& now = GamepadManager::Instance().Input();
        const std::pair<std::string_view, Vector2> axes[]{
            {"L Stick", now.LeftStick()}, {"R Stick", now.RightStick()}, {"D Pad", now.DPad()}};
        std::string text;
        for (std::size_t i = 0; i < std::size(axes); ++i) {
            const auto& [name, axis] = axes[i];
            text += base::Concat(name, " -> (", Rounded(axis.x), ", ", Rounded(axis.y), ")\n");
            // Screen y grows downwards, so y of the stick is negated. The knob is 20 wide, and
            // taking off 10 puts its middle on the spot: a stick at (1, 0) gives the position (60,
            // -10).
            knobs[i]->SetPosition(Vector2{axis.x, -axis.y} * reach - Vector2{10, 10});
        }
        engine::ChangeText(*readings,
            base::Concat(text, "Ltrigger -> (", Rounded(now.LeftTrigger()), ")\nRTrigger -> (",
                Rounded(now.RightTrigger()), ")"));
    }

    // Shows each event, but reports only press and release of the left trigger as handled.
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override
    {
        engine::ChangeText(
            *lastButton, base::Concat(buttonNames[std::size_t(button)], " -> ", modeNames[std::size_t(mode)]));
        if (button != GamepadButton::LeftTrigger || mode == GamepadButtonMode::Hold)
            return false;
        // Hold has already returned, so what is not Down here is Up.
        mode == GamepadButtonMode::Down ? ShowWheel() : GamepadManager::Instance().RemoveSelectorWheel();
        return true;
    }

    // The wheel may still be open if the test is closed while the trigger is held, so it is
    // removed here too.
    void Close() override
    {
        GamepadManager::Instance().RemoveSelectorWheel();
        GamepadManager::Instance().RemoveOwner(*this);
    }

private:
    static Ref<Drawable> MakeIcon(std::string_view graphic) // with its middle at its position
    {
        const auto icon = New<Drawable>();
        engine::AddIcon(*icon, graphic, {50, 50}, {-25, -25});
        return icon;
    }
    void ShowWheel()
    {
        std::vector<engine::GamepadSelectorWheelDetails> items;
        // Each entry gets two icons of its own rather than one drawable used twice, and its index
        // as its number.
        for (std::size_t i = 0; i < std::size(wheelIcons); ++i)
            items.emplace_back(MakeIcon(wheelIcons[i]), MakeIcon(wheelIcons[i]), std::int32_t(i), true);
        GamepadManager::Instance().AddSelectorWheel(
            engine::EngineSettings::Instance().ScreenSize() / 2, items, 250, 100);
    }

    Ref<Drawable> readings;
    Ref<Drawable> lastButton;
    std::array<Ref<Drawable>, 3> knobs; // of both sticks and the D-pad
};

}

Ref<ScreenTest> MakeGamepadTest()
{
    return New<GamepadTest>();
}

}
