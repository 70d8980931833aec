/*
 * Draws a panel with a glow and a wheel at either side, and turns the wheels while the box is
 * pointed at or selected. Pointer events and the gamepad end in the same three virtual methods,
 * Entered, Left and Clicked, so a derived class changes both kinds of input by overriding one
 * method. The derived class also has to call PlaceBox, since the constructor gives nothing a
 * position.
 */
#include "game/dialogs/automation/geared_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float wheelInset = 4, secondsOfTurn = 4;
constexpr Color warmLight{1, 180 / 255.f, 120 / 255.f, 1};

}

GearedBox::GearedBox(Metal metal)
{
    for (Ref<engine::Drawable>& wheel : wheels) {
        wheel = engine::AddGraphic(*this, "TikkorAuto_Gear");
        wheel->gotoAndStop(metal == Metal::Brass ? 1 : 0);
        wheel->SetMouseEnabled(false);
    }
    container = engine::AddPanel(*this, "MultiPlay_TikkorCoreContainer");
    glow = engine::AddIcon(*this, "Collections_HeroGlow", {1, 1});
    glow->SetTint(warmLight);
    glow->SetMouseEnabled(false);
    // On a console the gamepad methods below do this work, so no pointer events are bound.
    if (engine::IsConsole())
        return;
    engine::DrawableEventDispatcher& pointer = container->Events();
    pointer.MouseEnter.Add(Bind<&GearedBox::Entered>(this));
    pointer.MouseExit.Add(Bind<&GearedBox::Left>(this));
    // Clicked has no body yet while this constructor runs; binding it is possible because the
    // virtual call is resolved when the click comes.
    pointer.MouseClick.Add(Bind<&GearedBox::Clicked>(this));
    // A box that is deactivated under the pointer would otherwise keep its wheels turning.
    pointer.Deactivated.Add(Bind<&GearedBox::Left>(this));
}

void GearedBox::PlaceBox(float width, float height)
{
    container->SetWidth(width);
    container->SetHeight(height);
    glow->SetSize(width, height);
    wheels[0]->SetPosition({wheelInset, std::floor(height / 2)});
    wheels[1]->SetPosition({width - wheelInset, std::floor(height / 2)});
}

void GearedBox::Entered()
{
    // Goes on from the angle where the wheels stopped, without letting it grow with each entry:
    // stopped at 450, the next turn runs from 90 to 450. Both ends look alike, so the loop shows
    // no jump.
    const float from = std::fmod(wheels[0]->Rotation(), 360.f);
    turning.Init(Bind<&GearedBox::Turn>(this), engine::SimpleTween::EaseLinear, from, from + 360, secondsOfTurn);
    turning.Loop = true;
}

void GearedBox::Left()
{
    turning.Stop();
}

void GearedBox::Turn(float degrees)
{
    wheels[0]->SetRotation(degrees);
    // Opposite directions, as if the two were geared together.
    wheels[1]->SetRotation(-degrees);
}

bool GearedBox::OnGamepadSelectionChanged(bool selected)
{
    container->SetTint(selected ? UIConstants::GoldBorder : Color::White);
    selected ? Entered() : Left();
    return true;
}

bool GearedBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
