/*
 * Moves a companion figure about behind the formation while the slot's own character is the
 * dragon, and draws a waving line between them during a drag. Events of the campaign choose where
 * he goes, WalkTo moves him there in steps, and Stand sets each position. The place is remembered
 * here, not read from the figure, so it outlasts a change of slot. Update runs each frame and
 * makes or removes the line.
 */
#include "game/effects/heroes/trevask/trevask_drakewarden_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/spline_path.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

#include <numbers>

namespace game
{

// A line in waves, which come and go.
class TrevaskDrakewardenHandler::Link : public SplineLine
{
public:
    Link() : SplineLine(18031) { OverrideSegementLength = 20; }

    // Lays a new path from one end to the other, called each frame while the link shows. The
    // points swing sideways in a sine wave whose number of waves drifts with time.
    void Join(Vector2 from, Vector2 to, float elapsed)
    {
        constexpr float pi = std::numbers::pi_v<float>, loop = 0.36f;
        time += elapsed;
        const Vector2 way = to - from;
        const float length = way.Length();
        // A unit vector square to the way. Ends that nearly coincide have no direction, and
        // dividing by their length would spoil the path, so there is no swing then.
        const Vector2 aside = length > 1e-5f ? Vector2{-way.y, way.x} / length : Vector2();
        // The waves range from 3 to 6. The height grows with the distance up to 50: a length of
        // 400 gives 10, and from 2000 on it stays at 50.
        const float waves = 4.5f + 1.5f * std::sin(time), height = std::min(0.025f * length, 50.f);
        // About three points for each wave: 3 waves give 8 as the last index, 6 give 17. It is
        // never 0, so the division below holds.
        const int last = 3 * static_cast<int>(std::nearbyint(waves)) - 1;
        path.Clear();
        for (int i = 0; i <= last; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(last);
            // The first sine is 0 at both ends, which keeps the line fixed to the two figures
            // while its middle swings most.
            path.Add(
                from + way * part + aside * (height * std::sin(part * pi) * std::sin(waves * part * pi + time * 0.1f)));
        }
        SetPath(path);
        // Runs through the frames once in 0.36 seconds; at 0.45 seconds it is a quarter into the
        // second round.
        SetFrameByPercentOfSequence(std::fmod(time / loop, 1.f));
    }

private:
    engine::SplinePath path;
    float time = 0; // seconds
};

void TrevaskDrakewardenHandler::AddEffect()
{
    using H = TrevaskDrakewardenHandler;
    if (!hero)
        return;
    // He starts beyond the left edge, so that StepBehind has him walk in instead of appearing in
    // place.
    Stand(OutOfSight());
    StepBehind();
    TakeForm("quorrin_graphic_id"_sym, 17963);
    listen(campaignEvents->AreaChanged, Bind<&H::StepBehind>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroMoved>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroLeft>(this));
    listen(campaignEvents->HeroBenched, Bind<&H::HeroLeft>(this));
    listen(campaignEvents->FormationHeroSlotMoved, Bind<&H::SlotMoved>(this));
    listen(campaignEvents->EffectTriggerTriggered, Bind<&H::TriggerHit>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void TrevaskDrakewardenHandler::RemoveEffect()
{
    // Otherwise a further step of the walk could move the figure again after the slot has been put
    // in order.
    walk.Stop();
    if (link)
        link->RemoveFromParent();
    if (FormationSlot* const slot = hero ? hero->Slot() : nullptr)
        slot->SetBasePosition(slot->SlotBasePosition()); // moves the slot's hero back, too
}

// --- His place

Vector2 TrevaskDrakewardenHandler::OutOfSight() const
{
    return {-200, controller->PlayAreaRect().PlayArea().Center().y};
}

void TrevaskDrakewardenHandler::Stand(Vector2 at)
{
    // Kept even when there is no figure, so that one found later can be put here.
    place = at;
    FormationCharacter* const figure = Companion();
    if (!figure)
        return;
    figure->DefaultPosition = at;
    figure->DefaultDepth = at.y;
    figure->RestoreDefaultPosition();
}

void TrevaskDrakewardenHandler::WalkTo(Vector2 to)
{
    // The start is copied, because Stand changes the place with every step. A walk that interrupts
    // another thus sets out from where he has got to.
    const auto step = [this, from = place, to](float part) {
        Stand(Lerp(from, to, part));
        // Renewed at each step, so a drag in the middle of a walk keeps the current distance.
        if (Character())
            fromDragon = place - Character()->DefaultPosition;
    };
    walk.Init(Bind(this, step), engine::SimpleTween::EaseLinear, 0, 1, 0.25f);
    Stand(place); // in a new slot, before the first step
}

void TrevaskDrakewardenHandler::StepBehind()
{
    // The x is fixed and only the y follows the dragon: at y 300 he stands at -40, 320.
    if (Character())
        WalkTo({-40, Character()->DefaultPosition.y + 20});
}

void TrevaskDrakewardenHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        StepBehind();
}

void TrevaskDrakewardenHandler::HeroLeft(ActiveCampaignData&, Hero& left)
{
    // Death and the bench both send him out. A later change of area calls StepBehind, which brings
    // him back if there is a character then.
    if (&left == hero)
        WalkTo(OutOfSight());
}

void TrevaskDrakewardenHandler::SlotMoved(ActiveCampaignData&, Hero& moved)
{
    // He keeps his distance to the dragon while the slot moves. With the distance -140, 20 and the
    // dragon at 150, 280 he stands at 10, 300.
    if (&moved == hero && Character())
        Stand(Character()->Position() + fromDragon);
}

void TrevaskDrakewardenHandler::TriggerHit(ActiveCampaignData&, Effect& triggered)
{
    // Only the effect that the data names counts for this statistic.
    if (triggered.Def().ID == SafeRead::Int(Data(), "maneuvers_effect_id"_sym))
        StatHandler().IncrementStatValue("trevask_keep_away"_sym, gameInstance);
}

// --- The link

void TrevaskDrakewardenHandler::Update(float elapsed)
{
    const FormationSlot* const dragged = formation->DraggingSlot();
    engine::Drawable* const layer = CharacterLayer();
    // The link lives only while this very hero is dragged and there is a layer to draw on.
    if (!dragged || dragged->GetHero() != hero || !layer) {
        // Emptied as well as removed, so the next drag makes a new link whose waves start from the
        // beginning.
        if (link)
            std::exchange(link, nullptr)->RemoveFromParent();
        return;
    }
    if (!link) {
        link = New<Link>();
        layer->addChild(link);
    }
    const auto offset = [this](Symbol name, Vector2 usual) { return SafeRead::Vector2(Data(), name, usual); };
    // The dragon's end is given in the dragged clip's coordinates and must pass through global
    // ones into the layer's. His own place is used as a point of the layer already.
    link->Join(layer->GlobalToLocal(dragged->DragClip().LocalToGlobal(offset("dragon_offset"_sym, {0, -90}))),
        place + offset("trevask_offset"_sym, {60, -220}), elapsed);
}

}
