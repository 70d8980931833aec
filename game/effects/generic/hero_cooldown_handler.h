#pragma once

#include "engine/core/enter_frame_manager.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The time for which an ability must leave each hero alone. A field of its handler.
class HeroCooldownHandler : public base::Object
{
public:
    explicit HeroCooldownHandler(bool clearOnDeactivate) : clearOnDeactivate(clearOnDeactivate) { }

    // Cooldowns run from now on, except while the condition is false.
    void Activate(engine::FrameTime = engine::FrameTime::Game, Callback<bool()> updateCondition = {});
    void Deactivate();
    void SetCooldown(Hero&, float seconds);
    bool IsOnCooldown(Hero&) const;
    void AddToAll(float seconds); // to all cooldowns that run

private:
    void Update(float elapsed);

    const bool clearOnDeactivate;
    Callback<bool()> condition;
    Dictionary<Weak<Hero>, float> cooldowns; // seconds left
};

}
