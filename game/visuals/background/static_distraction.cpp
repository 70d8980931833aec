/*
 * Drives a clickable piece of scenery around a circle: it rests in Normal, plays Activating, stays
 * Active while it can be clicked, plays Deactivating and rests again. Enter switches state and
 * sequence together, and the number of the state is that of its sequence. Resting and being active
 * end by the one timer, the transitions by the end of their animation. A click leaves the circle
 * until Start runs again.
 */
#include "game/visuals/background/static_distraction.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "game/defs/battle/distraction_def.h"

namespace game
{

namespace
{

constexpr float LeastWait = 4;
constexpr float MostWait = 20;
constexpr double NeverEnds = -1;

}

StaticDistraction::StaticDistraction()
{
    graphic->SetName("Background Distraction");
    graphic->OnGraphicReady.Add(Bind<&StaticDistraction::Start>(this));
    graphic->Events().MouseDown.Add(Bind<&StaticDistraction::OnMouseClick>(this));
}

void StaticDistraction::Init(Area& area, DistractionDef& of, Callback<void(Distraction&)> completed)
{
    CleanUp();
    Distraction::Init(area, of, std::move(completed));
    if (graphic->GraphicID() != of.Graphic_id)
        graphic->LoadFromGraphicID(of.Graphic_id);
    Start();
}

// Runs from Init and again when the graphic is ready, so it drops the running wait and begins a
// new one.
void StaticDistraction::Start()
{
    CleanUp();
    Enter(State::Normal);
    // A part of 0.5 gives 4 + 16 * 0.5 = 12 seconds.
    timer.Start(LeastWait + (MostWait - LeastWait) * engine::LooksPart(), Bind<&StaticDistraction::Activate>(this));
}

void StaticDistraction::Enter(State to, void (StaticDistraction::*next)())
{
    state = to;
    graphic->AnimationCompleted = {};
    graphic->SetStopAtEnd(next);
    graphic->SetSequence(std::int32_t(to));
    graphic->gotoAndPlay(0);
    if (!next)
        return;
    // A single frame has no end to wait for, so the next step follows at once.
    if (graphic->TotalFrames() <= 1)
        return (this->*next)();
    graphic->AnimationCompleted = Bind(this, [this, next] { (this->*next)(); });
}

void StaticDistraction::Activate()
{
    Enter(State::Activating, &StaticDistraction::SetActive);
}

void StaticDistraction::SetActive()
{
    Enter(State::Active);
    // With NeverEnds no timer starts, and only a click ends the state.
    if (const double time = def->AdditionalProperties.ClickableTime; time != NeverEnds)
        timer.Start(float(time), Bind<&StaticDistraction::Deactivate>(this));
}

void StaticDistraction::Deactivate()
{
    Enter(State::Deactivating, &StaticDistraction::GoBackToNormalState);
}

void StaticDistraction::GoBackToNormalState()
{
    Enter(State::Normal);
    if (const double time = def->AdditionalProperties.SecondsForDeactiveToActive; time != NeverEnds)
        timer.Start(float(time), Bind<&StaticDistraction::Activate>(this));
}

void StaticDistraction::CleanUp()
{
    state = State::Normal;
    graphic->AnimationCompleted = {};
    timer.Stop();
}

void StaticDistraction::OnMouseClick()
{
    if (state != State::Active)
        return;
    timer.Stop();
    // Set before anyone is told, so that a click arriving meanwhile is refused.
    state = State::Clicked;
    TellClicked();
    DropReward(*graphic, -1);
    if (InOfflineMode()) {
        graphic->RemoveFromParent();
        CleanUp();
    } else // shows the last frame until its spot has left the screen
        Enter(State::Clicked, &StaticDistraction::CleanUp);
}

bool StaticDistraction::SimulateClick()
{
    if (state != State::Active)
        return false;
    OnMouseClick();
    return true;
}

void StaticDistraction::Complete()
{
    CleanUp();
    graphic->RemoveFromParent();
    Distraction::Complete();
}

}
