/*
 * Brings a hero's figure back from an override graphic, either at once or by running the
 * ultimate's sequence backwards. Begin subscribes to the frame event and to two campaign events,
 * Update counts down the delay and sets the frames, and End is where each path finishes: it drops
 * the subscriptions, makes sure the usual figure has been shown and then calls the callbacks. The
 * subscriptions double as the sign that the return is still going on, so a second End does
 * nothing.
 */
#include "game/effects/heroes/ombrel/ombrel_return.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/node/drawable.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/hop.h"
#include "game/visuals/characters/heroes/ombrel_ultimate.h"

namespace game
{

OmbrelReturn::OmbrelReturn(Hero& hero, Way way, Callbacks<void()> then)
    : hero(hero),
      party(*hero.Controller()),
      way(way),
      then(std::move(then))
{
}

void OmbrelReturn::Begin(float seconds)
{
    delay = seconds;
    ActiveCampaignEventDispatcher& events = party.ActiveCampaign().EventDispatcher();
    listen(events.AdventureReset, Bind<&OmbrelReturn::End>(this));
    listen(events.GameControllerPreDeactivate, Bind<&OmbrelReturn::End>(this));
    listen(engine::EnterFrameManager::Instance(),
        Bind<&OmbrelReturn::Update>(this)); // the frame callback keeps this alive
    if (way == Way::AtOnce && delay <= 0)
        End();
}

void OmbrelReturn::Update(float elapsed)
{
    // While the game timers stand still the delay isn't counted down either, as the first test
    // cuts the second short.
    if (!party.ShouldGameTimersRun() || (delay -= elapsed) > 0)
        return;
    FormationCharacter* const figure = hero.Slot() ? &hero.Slot()->HeroGraphic() : nullptr;
    if (!figure || way == Way::AtOnce || (hasStarted && IsBusy(*figure)))
        return End();
    // Before its first frame it waits for another animation to finish; once started, it gives way
    // to one in the test above.
    if (IsBusy(*figure))
        return;
    hasStarted = true;
    engine::Drawable& graphic = figure->HeroGraphic();
    const std::int32_t sequence = figure->AniFrames().Ultimate();
    const auto frames = static_cast<float>(std::max(1, graphic.GetSequenceLength(sequence)));
    const float before = played;
    // One run of the sequence adds 1: at 30 frames a second, 60 frames take 2 seconds. At 0.25 the
    // frame is 59 * 0.75, cut to 44, so it counts down from the end.
    played += elapsed * graphic.Framerate() / frames;
    if (before < 1 && played >= 1)
        ShowUsualFigure();
    if (played >= 2)
        return End();
    graphic.SetSequence(sequence);
    graphic.gotoAndStop(static_cast<std::int32_t>((frames - 1) * (1 - std::fmod(played, 1.f))));
}

// An ultimate that waits for this return doesn't count as busy.
bool OmbrelReturn::IsBusy(const FormationCharacter& figure) const
{
    FormationCharacterAnimation* const other = figure.ActiveAnimation();
    if (!other || !other->Active() || dynamic_cast<FormationCharacterAnimationHop*>(other))
        return false;
    const auto* const ultimate = dynamic_cast<FormationCharacterAnimationOmbrelUltimate*>(other);
    return !ultimate || !ultimate->WaitsForReturn();
}

void OmbrelReturn::ShowUsualFigure()
{
    FormationCharacter* const figure = hero.Slot() ? &hero.Slot()->HeroGraphic() : nullptr;
    FormationCharacterAnimation* const next = figure ? figure->ActiveAnimation() : nullptr;
    if (next)
        next->SetExpectingHeroGraphicChange(true);
    hero.SetOverrideHeroGraphic({});
    if (next)
        next->SetExpectingHeroGraphicChange(false);
    party.ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void OmbrelReturn::End()
{
    if (listen.IsEmpty())
        return;
    // Clearing the subscriptions may drop the last reference to this object, and the lines below
    // still use it.
    const Ref<OmbrelReturn> kept = this;
    listen.Clear();
    if (played < 1)
        ShowUsualFigure();
    if (hero.Slot())
        hero.Slot()->HeroGraphic().SetNormalGraphicState();
    then();
}

}
