/*
 * Runs the ultimate as a chain of frame events on one sequence. Start drives the monsters back and
 * leaps to the line; on landing, Play sets up the events that call Transform and Strike, and
 * subscribes Pin to every frame until the strike. If Transform changes the figure, Play is called
 * again to carry on in the new one. Frame numbers and effects come from the attack's data, with
 * defaults for the numbers. Deactivate undoes what the run has changed on the stage.
 */
#include "game/visuals/characters/heroes/drusemara_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/nightfall.h"

namespace game
{

void FormationCharacterAnimationDrusemaraUltimate::Start(const AttackRun& run)
{
    constexpr float leapSpeed = 6400;
    FormationCharacterAnimationAttack::Start(run);
    OstvarsGameController& party = character->GameController();
    if (!party.GameInstance().IsHeadless()) {
        // Made at the first run and kept for later ones, which only let it fall again.
        if (!night)
            night = New<Nightfall>(party, 190 / 360.f, 220 / 360.f, 0.5f, Nightfall::Clouds::Fluffy);
        night->Fall();
    }
    const Rect field = party.PlayAreaRect().PlayArea();
    const float line = party.GetFormation().FormationBounds().Right() + 25;
    DriveBack(line);
    party.GetArea().GetParalaxBackground().Pause("Drusemara_Ultimate"_sym);
    // She lands on the same line that DriveBack has just measured from, halfway down the play
    // area. The sequence starts only on arrival.
    JumpTo({line, field.y + field.height / 2}, leapSpeed, 0, {.ShowBlur = true, .OnArrived = WhileRunning([this] {
                                                                  Graphic().ClearFrameEvents();
                                                                  Play(0);
                                                              })});
}

std::int32_t FormationCharacterAnimationDrusemaraUltimate::Number(Symbol name, std::int32_t usual) const
{
    return SafeRead::Int(attackDef->AnimationInfo()->AllData, name, usual);
}

// Monsters nearest to the line fly farthest; those that have passed it also return to it.
void FormationCharacterAnimationDrusemaraUltimate::DriveBack(float line)
{
    const auto strength = static_cast<float>(Number("pushback_scale"_sym, 250));
    Area& area = *character->GetArea();
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters()) {
        const float distance = monster->X() - line;
        // With a strength of 250, a monster 100 beyond the line flies 25, and one at a distance of
        // 1 flies 250. One 40 behind the line flies 250 + 40, so it ends up 250 beyond it. The
        // lower bound of 1 keeps the root away from zero and negative numbers.
        const float way = strength / std::sqrt(std::max(1.f, distance)) + std::max(0.f, -distance);
        monster->PushBack(way, true, way / 4);
    }
}

void FormationCharacterAnimationDrusemaraUltimate::Play(std::int32_t fromFrame)
{
    const std::int32_t sequence = sequencesDef->Ultimate();
    // Only a fresh start sets the transform event and forgets who was pinned. When play goes on in
    // the new figure, the subscription to Pin and the set of pinned monsters stay, so nobody is
    // stunned a second time.
    if (fromFrame == 0) {
        Graphic().SetFrameEvent(sequence, Number("transform_frame"_sym, 10), WhileRunning([this] { Transform(); }));
        lastFrame = -1;
        pinned.Clear();
        untilStrike(
            engine::EnterFrameManager::Instance(), Bind<&FormationCharacterAnimationDrusemaraUltimate::Pin>(this));
    }
    // Set on both calls, since after a transformation Graphic() is another figure, which needs the
    // event too.
    Graphic().SetFrameEvent(sequence, Number("end_shoot_frame"_sym, 55), WhileRunning([this] { Strike(); }));
    // A sequence played to its end leads home before the run completes; one that was broken off
    // completes at once.
    const auto played = [this](bool finished) {
        if (finished)
            JumpToDefault(WhileRunning([this] { Complete(); }));
        else
            Complete();
    };
    ClearManagedCallbacksAndPlay(
        Graphic(), sequence, Bind(this, played), engine::Drawable::PlayMode::Forwards, fromFrame);
}

void FormationCharacterAnimationDrusemaraUltimate::Transform()
{
    Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
    if (!hero)
        return;
    OstvarsGameController& party = character->GameController();
    // Giving the effects may or may not change the figure; comparing the ID before and after tells
    // which. If it is unchanged, the sequence simply plays on with its events.
    const std::int32_t before = Graphic().GraphicID();
    SetExpectingHeroGraphicChange(true); // the change of graphic would otherwise end the run
    Give("effects_on_transform"_sym, *hero);
    SetExpectingHeroGraphicChange(false);
    // Fired now and once more when transform_time has run out. It captures the dispatcher and not
    // the attack, because the timer goes on after the run, when the attack may be gone.
    const auto tell = [events = &party.ActiveCampaign().EventDispatcher()] { events->FireThingsTransformed(1); };
    tell();
    transformed.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&party);
    transformed.Start(SafeRead::Float(attackDef->AnimationInfo()->AllData, "transform_time"_sym, 30), Bind(this, tell));
    if (Graphic().GraphicID() != before) // the new figure goes on where the old one was
        Play(Number("transform_frame"_sym, 10) + 1);
}

void FormationCharacterAnimationDrusemaraUltimate::Give(Symbol effects, IEffectOwner& to)
{
    // Needs a live attackInstance, which both callers check first. Records that yield no effect
    // definition are passed over.
    for (const Json& record : attackDef->AnimationInfo()->AllData[effects].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(record)) {
            const auto effect = New<Effect>(&character->GameController(), attackInstance->Source(), def, &to);
            effect->SetOwner(attackInstance->GetHero());
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
}

// Stuns all enemies while she shoots, also those who come meanwhile.
void FormationCharacterAnimationDrusemaraUltimate::Pin()
{
    constexpr std::int32_t stunGraphic = 15563;
    const std::int32_t frame = Graphic().CurrentFrame(), end = Number("end_shoot_frame"_sym, 55);
    if (frame < Number("start_shoot_frame"_sym, 20) || frame >= end)
        return;
    // The stun lasts for the frames left until the strike, plus one so that it doesn't run out
    // just before. At frame 20 of 55 that is 36 frames, or 1.2 s at 30 frames per second; a
    // monster first met at frame 50 gets 6 frames.
    const auto left = static_cast<float>(end - frame + 1);
    // Pin may run several times during one animation frame; comparing with lastFrame lets the
    // monsters flicker once per frame. Without a night there is no flickering.
    const bool flickers = night && std::exchange(lastFrame, frame) != frame;
    Area& area = *character->GetArea();
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters()) {
        if (flickers && engine::LooksPart() > 0.5f)
            monster->DoFakeHitEffect(false, true);
        // Add is true only for a monster not yet in the set, so each is stunned once and newcomers
        // are caught on a later call.
        if (pinned.Add(monster.Get()))
            monster->Stun(left / Graphic().Framerate(), stunGraphic, true,
                attackInstance ? attackInstance->Source() : nullptr, true);
    }
}

void FormationCharacterAnimationDrusemaraUltimate::Strike()
{
    untilStrike.Clear();
    Area& area = *character->GetArea();
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters()) {
        // Checked anew for each monster, as the effects and damage dealt to the one before may
        // have ended the attack.
        if (!attackInstance)
            return;
        Give("effects_on_targets"_sym, *monster);
        monster->DamageMonster(
            dmg, MonsterDamageCategory::Other, attackInstance->Source(), {.PopDamage = true, .IgnoreDebuffs = true});
    }
}

// Has to work at any point of the run, before the landing as well as after the strike. The
// background must be resumed with the key it was paused with in Start. The transformed timer is
// left running on purpose of its second event, and the night is lifted but kept.
void FormationCharacterAnimationDrusemaraUltimate::Deactivate(bool finished)
{
    untilStrike.Clear();
    Graphic().ClearFrameEvents();
    if (night)
        night->Lift();
    character->GetArea()->GetParalaxBackground().Resume("Drusemara_Ultimate"_sym);
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
