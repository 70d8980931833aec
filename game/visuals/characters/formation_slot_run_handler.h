#pragma once

#include "engine/core/simple_tween.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Runs a slot with its figures onto the battlefield or off it. The slot owns it.
class FormationSlotRunHandler : public base::Object
{
public:
    explicit FormationSlotRunHandler(FormationSlot& slot) : slot(slot) { }
    void Start(TransitionDirection, Callback<void()> done);
    void Stop(); // without the callback
    void Pause() { run.Pause(); }
    void Resume() { run.Resume(); }
    bool Active() const { return active; }

private:
    template <class Code>
    void ForEachFigure(Code);
    void Finished();

    FormationSlot& slot;
    engine::SimpleTween run;
    Callback<void()> whenDone;
    TransitionDirection direction{};
    bool active = false;
};

}
