#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// A field of the slot.
class FormationSlotRunHandler : public base::Object
{
public:
    explicit FormationSlotRunHandler(FormationSlot&);
    void Start(TransitionDirection, Callback<void()>);
    void Stop();
    void Pause();
    void Resume();
    bool Active() const;
};

}
