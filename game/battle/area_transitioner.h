#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/screen_wipe_effect.h"
#include "game/names.h"

namespace game
{

enum class AreaDirection {
    Forward, // the heroes run off to the right and come from the left
    Back,
    InPlace // from one standing scenery to the same one
};

// Takes a party that is watched to another area: an end cinematic, the last monsters, the heroes run off, the screen
// goes dark, the new area is set up, the heroes run on. Owned by the party's controller.
class AreaTransitioner : public base::Object
{
public:
    explicit AreaTransitioner(OstvarsGameController&);

    bool TransitionTo(AreaLevel&, AreaDirection, bool isUserAction); // false while one runs
    bool IsTransitioning() const { return transitioning; }
    void Clear(); // drops it where it is

private:
    void WaitForMonsters();
    void MonsterGone();
    void LeaveArea();
    void HeroesLeft();
    void EnterArea();
    void AreaReady();
    void BringHeroes();
    void HeroesArrived();
    void ActivateArea();
    void ReportUnhealedHeroes() const;
    Callback<void()> Next(void (AreaTransitioner::*step)()); // nothing once the transition was dropped

    OstvarsGameController& controller;
    Ref<AreaLevel> target;
    AreaDirection direction{};
    bool isUserAction = false;
    bool transitioning = false;
    bool waitingForMonsters = false;
    std::uint32_t run = 0; // a new number for each transition, and when one is dropped
    ScreenWipeEffect wipe;
    engine::SimpleTimer backgroundTimer; // for scenery that never comes
};

}
