#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"

namespace game
{

// An empty tile whose four pipes are switched on and off, to say which ends a piece must have. With the gamepad A hands
// it the stick, which switches, and B gives it back.
class TikkorPieceBuilder : public engine::Drawable, public engine::IGamepadElement, public engine::IGamepadElementOwner
{
public:
    static constexpr float FixedSize = 64;
    using Ports = std::array<bool, 4>; // by PipeDir

    TikkorPieceBuilder();
    base::Object& AsObject() override { return *this; }
    void Init(); // all are on
    void ToggleSelectPipe(std::size_t side);
    void LeaveStick();
    const Ports& PipeSelectionStatus() const { return selected; }
    Callback<void()> OnLayoutChange;
    float Width() const override { return FixedSize * ScaleX(); }
    float Height() const override { return FixedSize * ScaleY(); }

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowPipe(std::size_t side, bool pointedAt);
    std::size_t SideOf(const engine::Drawable& pipe) const;
    void PipePressed(engine::Drawable& pipe);
    void PipeEntered(engine::Drawable& pipe);
    void PipeLeft(engine::Drawable& pipe);

    Ref<engine::Drawable> frame; // while it has the stick
    std::array<Ref<engine::Drawable>, 4> pipes;
    Ports selected{true, true, true, true};
};

}
