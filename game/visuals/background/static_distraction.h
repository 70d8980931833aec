#pragma once

#include "engine/core/simple_timer.h"
#include "game/visuals/background/distraction.h"

namespace game
{

// Sits in a spot of the scenery, wakes up now and then, and can be clicked while it is awake. Its graphic has one
// sequence for each state.
class StaticDistraction : public Distraction
{
public:
    StaticDistraction();
    bool SimulateClick() override;
    void Init(Area&, DistractionDef&, Callback<void(Distraction&)> completed) override;
    void Complete() override;
    void OnMouseClick() override;

private:
    enum class State { Normal, Activating, Active, Deactivating, Clicked };

    void Start();
    void Enter(State, void (StaticDistraction::*next)() = nullptr); // plays it; next is called at the end
    void Activate();
    void SetActive();
    void Deactivate();
    void GoBackToNormalState();
    void CleanUp();

    State state = State::Normal;
    engine::SimpleTimer timer;
};

}
