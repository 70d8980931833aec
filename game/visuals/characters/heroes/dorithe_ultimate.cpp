#include "game/visuals/characters/heroes/dorithe_ultimate.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationDoritheUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    poses = engine::Utils::RandomDouble() > 0.5;
    dashes = false;
    ahead.clear();
    aim = targets.empty() ? nullptr : targets.front()->Target;
    targetSource->ClearTargets();
    if (const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence)
        DoAnimationSequence(*powerUp, Bind(this, [this] { Dash(); }), powerUp->Repeat, "powerup_");
    else
        Dash();
}

std::int32_t FormationCharacterAnimationDoritheUltimate::GetSpecialUltimateSequence() const
{
    constexpr std::int32_t special = 11;
    return poses && Graphic().NumSequences() > special ? special : -1;
}

void FormationCharacterAnimationDoritheUltimate::Dash()
{
    constexpr float length = 2200, reach = 120;
    const Vector2 from = character->Position();
    const Vector2 way = aim ? aim->Position() + Vector2{0, 1} - from : Vector2{1, 0};
    const Vector2 end = from + way * (length / std::max(way.Length(), 1e-5f));
    for (MonsterTarget* const near : targetSource->GetLineTargets(from, end, reach, false))
        ahead.push_back({(near->Position() - from).Length(), New<TargetInfo>(near)});
    std::ranges::reverse(ahead);
    std::ranges::stable_sort(ahead, std::greater(), &Passed::Distance);
    dashes = true;
    const float seconds = JumpTo(end, 6400, 0, {.ShowBlur = true, .MatchDirection = true, .SpeedIn2D = true});
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), {}, true);
    StartTimer(seconds + 0.8f, Bind<&FormationCharacterAnimationDoritheUltimate::GoHome>(this));
}

void FormationCharacterAnimationDoritheUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    if (!dashes)
        return;
    const float travelled = (character->Position() - start).Length();
    const auto passed = New<TargetList>();
    for (; !ahead.empty() && ahead.back().Distance <= travelled; ahead.pop_back())
        if (ahead.back().Info->Target->GetMonster())
            passed->push_back(ahead.back().Info);
    DoDamage(*passed);
}

void FormationCharacterAnimationDoritheUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    if (!struck.empty())
        ShakeOnHit();
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i)
        DealDamage(*struck[i]);
    character->GameController().ActiveCampaign().EventDispatcher().FireDoritheUltHits(
        static_cast<std::int32_t>(struck.size()));
}

void FormationCharacterAnimationDoritheUltimate::GoHome()
{
    dashes = false;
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
    const std::int32_t skipped = std::max(0, Graphic().GetSequenceLength(sequence) - 1 - powerUp->EndFrame);
    PlayWithManagedCallback(
        Graphic(), sequence, Bind(this, [this](bool) { Complete(); }), engine::Drawable::PlayMode::Backwards, skipped);
}

void FormationCharacterAnimationDoritheUltimate::StopInternal()
{
    Graphic().SetSequence(sequencesDef->Idle());
    Graphic().gotoAndStop(0);
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationDoritheUltimate::Deactivate(bool finished)
{
    dashes = false;
    ahead.clear();
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
