#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// controller->GetTutorialController() is none once the tutorial is done.
class TutorialController : public base::Object
{
public:
    bool Option(Symbol);
    bool Active() const;
    bool InActiveState() const;
    bool HasDialogOpen() const;
    bool AtOrPastState(std::string_view name);
    AreaLevel* FakeArea() const;
    void PauseForDialog();
    void ResumeAfterDialog(); // counted
    bool IsGamepadButtonAllowed(engine::GamepadButton, engine::GamepadButtonMode) const;
    Callbacks<void()> OnCurrentStateCleared; // once
    virtual void Init(std::span<TutorialStateDef* const>);
    void Start();
    virtual void CancelTutorial();
    void HardStopTutorial();
};

}
