#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Short bolts all over the battlefield's floor. Calls back once at its end.
class ElectrifyFloor : public base::Object
{
public:
    explicit ElectrifyFloor(OstvarsGameController&);
    void Go(Callback<void()> done);
    void Finished(); // at once
    bool Active() const { return active; }

private:
    void AddBolt();
    void BoltDone(engine::Drawable&);

    OstvarsGameController& controller;
    Callback<void()> onDone;
    std::int32_t boltsToCome = 0;
    std::int32_t boltsShown = 0;
    bool active = false;
};

}
