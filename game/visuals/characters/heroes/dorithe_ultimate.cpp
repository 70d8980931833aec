/*
 * Plays an optional power-up, dashes her through the target, and brings her home again. A run goes
 * from Start to DashOff, by timer to GoHome, and then to LookBack, which completes it. The
 * power-up sequence frames the run: forwards before the dash, backwards at the end. While she
 * dashes, DoDamage adds the shaking and reports how many were struck.
 */
#include "game/visuals/characters/heroes/dorithe_ultimate.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationDoritheUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationDashThrough::Start(run);
    poses = engine::Utils::RandomDouble() > 0.5;
    if (const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence)
        DoAnimationSequence(*powerUp, Bind(this, [this] { DashOff(); }), powerUp->Repeat, "powerup_");
    else
        DashOff();
}

std::int32_t FormationCharacterAnimationDoritheUltimate::GetSpecialUltimateSequence() const
{
    // An index of 11 needs a figure with at least 12 sequences; with fewer, or when the draw in
    // Start fell the other way, the answer is -1.
    constexpr std::int32_t special = 11;
    return poses && Graphic().NumSequences() > special ? special : -1;
}

void FormationCharacterAnimationDoritheUltimate::DashOff()
{
    constexpr float length = 2200;
    const Vector2 way = WayToTarget();
    // The way is scaled to 2200 units however near the target is, so she passes through it. The
    // lower bound on the length keeps the division finite when she stands exactly on the target.
    const float seconds = Dash(character->Position() + way * (length / std::max(way.Length(), 1e-5f)), 6400);
    StartTimer(seconds + 0.8f, Bind<&FormationCharacterAnimationDoritheUltimate::GoHome>(this));
}

void FormationCharacterAnimationDoritheUltimate::DoDamage(TargetList& struck)
{
    ShakeOnHit(); // as long as she dashes
    FormationCharacterAnimationDashThrough::DoDamage(struck);
    character->GameController().ActiveCampaign().EventDispatcher().FireDoritheUltHits(
        static_cast<std::int32_t>(struck.size()));
}

void FormationCharacterAnimationDoritheUltimate::GoHome()
{
    EndDash();
    if (attackDef->AnimationInfo()->ReturnToFormation)
        JumpTo(character->DefaultPosition, 2000, 200,
            {.OnArrived = WhileRunning([this] { LookBack(); }), .MatchDirection = true, .SpeedIn2D = true});
    else
        LookBack();
}

void FormationCharacterAnimationDoritheUltimate::LookBack()
{
    character->SetBaseScale(1, {});
    const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence;
    if (!powerUp)
        return Complete();
    const std::int32_t sequence = GetAnimationDrawableSequence(*powerUp);
    // Playing backwards must begin where the power-up stopped: with 20 frames and an EndFrame of
    // 14, 5 are skipped. An EndFrame past the last frame gives 0 instead of a negative count.
    const std::int32_t skipped = std::max(0, Graphic().GetSequenceLength(sequence) - 1 - powerUp->EndFrame);
    PlayWithManagedCallback(
        Graphic(), sequence, Bind(this, [this](bool) { Complete(); }), engine::Drawable::PlayMode::Backwards, skipped);
}

}
