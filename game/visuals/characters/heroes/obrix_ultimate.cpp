/*
 * Runs a chain of moves for the character and, if her slot has a companion, for that echo too.
 * Start sends both beyond the left edge, Charge dashes her alone across the field, Return brings
 * both to their default positions, and Land completes the run. LeapTo links the leaps by calling
 * the next step a short rest after her own has finished. The leaps belong to separate animations,
 * so Deactivate has to stop them itself.
 */
#include "game/visuals/characters/heroes/obrix_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

void FormationCharacterAnimationObrixUltimate::Start(const AttackRun& run)
{
    constexpr float beyondEdge = -200;
    FormationCharacterAnimationDashThrough::Start(run);
    const FormationSlot* const slot = character->ParentSlot();
    // Without a slot or a companion she does it all alone, and each later use of echo checks for
    // that.
    echo = slot ? slot->Companion() : nullptr;
    LeapTo({beyondEdge, character->Y()}, {beyondEdge, echo ? echo->Y() : 0}, 2000,
        &FormationCharacterAnimationObrixUltimate::Charge);
}

std::vector<FormationCharacterAnimationLeap*> FormationCharacterAnimationObrixUltimate::Leaps() const
{
    // Her own leap comes first and the echo's last, which LeapTo relies on with front and back.
    std::vector leaps{character->GetAnimation<FormationCharacterAnimationLeap>()};
    if (echo)
        leaps.push_back(echo->GetAnimation<FormationCharacterAnimationLeap>());
    return leaps;
}

void FormationCharacterAnimationObrixUltimate::LeapTo(
    Vector2 own, Vector2 echos, float speed, void (FormationCharacterAnimationObrixUltimate::*then)())
{
    constexpr float height = 50, delay = 0.5f, rest = 0.1f;
    // Only her own leap carries this callback, so the echo never drives the chain. A leap that was
    // broken off, or a run no longer active, ends the chain here.
    const auto arrived = [this, then](bool finished) {
        if (finished && Active())
            StartTimer(rest, Bind(this, [this, then] { (this->*then)(); }));
    };
    const std::vector<FormationCharacterAnimationLeap*> leaps = Leaps();
    // Without an echo, back would be her own leap, so the check is needed.
    if (echo)
        leaps.back()->Start(echos, speed, height, {}, {.ShowDust = true, .Delay = delay});
    leaps.front()->Start(own, speed, height, Bind(this, arrived),
        {.JumpSequence = character->AniFrames().Charge(), .FollowAnimation = 2, .ShowDust = true, .Delay = delay});
}

void FormationCharacterAnimationObrixUltimate::Charge()
{
    constexpr float length = 1920;
    const Vector2 from = character->Position(), way = WayToTarget();
    // From -200 the dash ends at 2120, which is 2320 away. A way of (400, 100) to the target has a
    // slope of 0.25 and so lifts the end's y by 580. With no horizontal way the slope is 0, which
    // avoids a division by zero and keeps the dash level.
    const float endX = std::abs(from.x) + length;
    const float slope = way.x != 0 ? way.y / way.x : 0;
    // Distances count anew from the start of this dash. An old, larger value would hold back the
    // big flames.
    lastFlame = 0;
    Dash({endX, from.y + slope * (endX - from.x)}, 2000, WhileRunning([this] { Return(); }));
    character->GameController().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void FormationCharacterAnimationObrixUltimate::Return()
{
    EndDash();
    Graphic().SetSequence(character->AniFrames().Idle());
    // The echo has stayed beyond the left edge during the charge. Moved to her place, it leaps
    // home from there together with her.
    if (echo)
        echo->SetHeroPos(character->Position(), true);
    LeapTo(character->DefaultPosition, echo ? echo->DefaultPosition : Vector2(), 3000,
        &FormationCharacterAnimationObrixUltimate::Land);
    character->GameController().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void FormationCharacterAnimationObrixUltimate::Land()
{
    character->SetBaseScale(1, {});
    if (echo)
        echo->SetBaseScale(1, {});
    // Last, because Deactivate clears echo, whose scale must be reset before.
    Complete();
}

// --- Her flames

void FormationCharacterAnimationObrixUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    // The base comes first, so the distance is measured from where she stands after its step.
    FormationCharacterAnimationDashThrough::JumpUpdate(start, end, height, percent);
    if (!character->GameController().GameInstance().IsHeadless())
        LeaveFlames((character->Position() - start).Length());
}

void FormationCharacterAnimationObrixUltimate::LeaveFlames(float travelled)
{
    constexpr float apart = 100;
    engine::Drawable* const layer = character->CharacterLayer();
    if (!layer)
        return;
    const auto small = New<engine::DrawableAnimator>();
    small->AppendActionLoadGraphic(2921);
    // The small flames come with each call, scattered around her. They fade from full to nothing,
    // each over its own random time.
    small->AppendActionSetPosition(
        character->Position() + Vector2{engine::LooksJitter(100), engine::LooksJitter(100)}, true);
    small->AppendActionSetParent(layer);
    small->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Repeating);
    small->AppendActionTween(
        [](engine::Drawable& flame, float part) { flame.SetAlpha(1 - part); }, 5 * engine::LooksPart());
    small->StartAnimation();
    // The big clip needs at least 100 since the last one: nothing at 90, one at 130, and the next
    // not before 230.
    if (travelled - lastFlame < apart)
        return;
    lastFlame = travelled;
    PlayOneTimeClip(849, character->Position(), *layer);
}

// --- End

void FormationCharacterAnimationObrixUltimate::Pause()
{
    FormationCharacterAnimationDashThrough::Pause();
    // The echo is a character of its own, so its graphic is stopped here beside hers.
    if (echo)
        echo->HeroGraphic().stop();
}

void FormationCharacterAnimationObrixUltimate::Resume()
{
    FormationCharacterAnimationDashThrough::Resume();
    if (echo)
        echo->HeroGraphic().play();
}

void FormationCharacterAnimationObrixUltimate::StopInternal()
{
    Graphic().SetSequence(character->AniFrames().Idle());
    FormationCharacterAnimationDashThrough::StopInternal();
}

void FormationCharacterAnimationObrixUltimate::Deactivate(bool finished)
{
    // Must come before echo is cleared, as Leaps finds the echo's animation through it.
    for (FormationCharacterAnimationLeap* const leap : Leaps())
        if (leap->Active())
            leap->Stop();
    // Does not depend on finished: an echo caught halfway by an interruption is brought back as
    // well.
    if (echo && attackDef->AnimationInfo()->ReturnToFormation)
        echo->RestoreDefaultPosition();
    echo = nullptr;
    FormationCharacterAnimationDashThrough::Deactivate(finished);
}

}
