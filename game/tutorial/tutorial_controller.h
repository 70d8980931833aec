#pragma once

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

// controller->GetTutorialController() is none once the tutorial is done.
class TutorialController : public base::Object, public engine::IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }
    bool Option(Symbol);
    bool Active() const;
    bool InActiveState() const;
    bool HasDialogOpen() const;
    bool AtOrPastState(std::string_view name);
    AreaLevel* FakeArea() const;
    void PauseForDialog();
    void ResumeAfterDialog(); // counted
    bool IsGamepadButtonAllowed(engine::GamepadButton, engine::GamepadButtonMode) const;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::TutorialController; }
    Callbacks<void()> OnCurrentStateCleared; // once
    virtual void Init(std::span<TutorialStateDef* const>);
    void Start();
    virtual void CancelTutorial();
    void HardStopTutorial();
};

}
