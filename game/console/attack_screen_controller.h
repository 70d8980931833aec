#pragma once

#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class GamepadTarget;
class UltimatesWheelHandler;

// Lets the gamepad select the monsters and distractions of the battlefield. Nothing in the game makes one yet.
class AttackScreenController : public base::Object
{
public:
    explicit AttackScreenController(OstvarsGameController& controller);
    void Init(); // follows the battle until Clear
    void Clear();
    void Update(float elapsed);
    engine::GamepadElements ActiveElements() const;
    UltimatesWheelHandler& WheelHandler() const { return *wheel; }

private:
    void AddMonster(ActiveCampaignData&, Monster& monster);
    void RemoveMonster(ActiveCampaignData&, Monster& monster);
    void AddDistraction(ActiveCampaignData&, Distraction& distraction);
    void RemoveDistraction(ActiveCampaignData&, Distraction& distraction);
    void Remove(const base::Object& target);
    void ClearElements();

    OstvarsGameController& controller;
    const Ref<UltimatesWheelHandler> wheel;
    std::vector<Ref<GamepadTarget>> targets;
    bool active = false;
};

}
