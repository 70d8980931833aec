/*
 * Runs the time of what an attack leaves behind. Begin listens to the events that end it and to
 * the frames; each frame goes through Pass, which hands Update its share of the time and calls End
 * when none is left. End takes back the listeners, effects, nodes and scenery pause gathered on
 * the way. Show, HoldScenery and Apply check that the attack is still held, so late calls do
 * nothing.
 */
#include "game/visuals/characters/aftermath.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

Aftermath::Aftermath(HeroAttackInstance& of) : party(of.Controller()), attack(&of) { }

void Aftermath::Begin(float seconds, AftermathLimit until)
{
    // Zero and negative seconds mean no time limit. A second Begin gets this far and no further,
    // so the first limit stays.
    secondsLeft = seconds > 0 ? std::optional(seconds) : std::nullopt;
    if (std::exchange(running, true))
        return;
    limit = until;
    ActiveCampaignEventDispatcher& events = party.ActiveCampaign().EventDispatcher();
    if (limit == AftermathLimit::Level)
        listen(events.AreaChanged, Bind<&Aftermath::End>(this));
    listen(events.AdventureReset, Bind<&Aftermath::End>(this));
    listen(events.GameControllerPreDeactivate, Bind<&Aftermath::End>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&Aftermath::Pass>(this)); // the frame callback keeps this alive
}

void Aftermath::Pass(float elapsed)
{
    if (!attack.Get())
        return End();
    if (!running || Waits())
        return;
    // The last step is cut to what remains: with 0.1 seconds left and 0.25 elapsed, Update gets
    // 0.1.
    const float step = secondsLeft ? std::min(elapsed, *secondsLeft) : elapsed;
    Update(step);
    if (secondsLeft && (*secondsLeft -= step) <= 0)
        End();
}

// A wave that waited until the next area comes would hang in the air for seconds.
bool Aftermath::Waits() const
{
    const bool leaves = limit == AftermathLimit::Level && !party.GetArea().Active();
    return leaves ? party.Paused() || !party.GameInstanceRunning() : !party.ShouldGameTimersRun();
}

void Aftermath::End()
{
    if (!std::exchange(running, false))
        return;
    listen.Clear();
    begun.End();
    for (const Ref<engine::Drawable>& node : std::exchange(shown, {}))
        node->RemoveFromParent();
    if (!sceneryHold.IsEmpty())
        party.GetArea().GetParalaxBackground().Resume(sceneryHold);
    // The attack goes last, as Ended may still use it.
    Ended();
    attack.LetGo();
}

bool Aftermath::IsDrawn() const
{
    return !party.GameInstance().IsHeadless();
}

void Aftermath::Show(engine::Drawable& node, engine::Drawable& layer)
{
    if (!attack.Get())
        return;
    shown.push_back(&node);
    layer.addChild(&node);
}

// Several may hold it, each with a key of its own.
void Aftermath::HoldScenery()
{
    // A second key would overwrite the first, whose pause End could then not lift.
    if (!attack.Get() || !sceneryHold.IsEmpty())
        return;
    ParalaxBackground& scenery = party.GetArea().GetParalaxBackground();
    sceneryHold = scenery.NewPauseKey();
    scenery.Pause(sceneryHold);
}

Ref<Effect> Aftermath::Apply(EffectDef* def, IEffectOwner& on, const EffectStart& start)
{
    return attack.Get() ? begun.Begin(party, def, attack->Source(), on, start) : nullptr;
}

}
