#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A small box between two wheels, which turn while the pointer or the gamepad is on it. They stand out on both sides.
class GearedBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr float GearDefaultSize = 54.35f; // what the wheels take of a width
    base::Object& AsObject() override { return *this; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override; // A clicks it

protected:
    enum class Metal { Steel, Brass };
    explicit GearedBox(Metal metal);
    void PlaceBox(float width, float height); // between the wheels
    virtual void Entered();
    virtual void Left();
    virtual void Clicked() = 0;

    Ref<engine::Drawable> container; // takes the pointer
    Ref<engine::UniformScaledGraphic> glow;
    std::array<Ref<engine::Drawable>, 2> wheels;

private:
    void Turn(float degrees);

    engine::SimpleTween turning;
};

}
