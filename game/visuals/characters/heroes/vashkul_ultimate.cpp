/*
 * Sends the hero charging at his first target, striking the monsters he passes and leaving a
 * burning line behind him. Charge lists the targets on the way by distance and starts the jump.
 * JumpUpdate then lengthens the fire and strikes those he has reached, until Arrive plays the
 * closing sequence and sends him back. The fire line is an object with its own time, and hurts
 * monsters near the stretch between its start and the last end it was given.
 */
#include "game/visuals/characters/heroes/vashkul_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

void FormationCharacterAnimationVashkulUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    charges = false;
    ahead.clear();
    aim = targets.empty() ? nullptr : targets.front();
    if (const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence)
        DoAnimationSequence(*powerUp, Bind(this, [this] { Charge(); }), powerUp->Repeat, "powerup_");
    else
        Charge();
}

void FormationCharacterAnimationVashkulUltimate::Charge()
{
    constexpr float speed = 5000, reach = 120;
    if (!attackInstance || !aim || !aim->Target)
        return Complete();
    AttackFrameSequence& running = attackDef->AnimationInfo()->GetAttackFrameSequence(0, false);
    const Vector2 from = character->Position();
    const Vector2 end = BesideTarget(*aim->Target, {static_cast<float>(running.TargetOffsetX), 0});
    SetFire();
    if (targetSource)
        for (MonsterTarget* const near : targetSource->GetLineTargets(from, end, reach, false))
            ahead.push_back({(near->Position() - from).Length(), New<TargetInfo>(near)});
    // The nearest must be last, where JumpUpdate pops it. Reversing before the stable sort keeps
    // the given order among equals: A and B at 200 and C at 300 become C, B, A, and are popped as
    // A, B, C.
    std::ranges::reverse(ahead);
    std::ranges::stable_sort(ahead, std::greater(), &Passed::Distance);
    // Set before the jump, as JumpUpdate adds nothing of its own without it. Arrive clears it, so
    // the way back neither strikes nor burns.
    charges = true;
    JumpTo(end, speed, 0,
        {.ShowBlur = true, .OnArrived = WhileRunning([this] { Arrive(); }), .MatchDirection = true, .SpeedIn2D = true});
    DoAnimationSequence(running, {}, true);
}

void FormationCharacterAnimationVashkulUltimate::SetFire()
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const float seconds = SafeRead::Float(data, "line_time"_sym), interval = SafeRead::Float(data, "line_interval"_sym);
    if (seconds <= 0)
        return;
    const Hero* const hero = attackInstance->GetHero();
    // The modifier is per second, so a stroke gets its share: with 0.5 and an interval of 0.25 it
    // is 0.125 of dmg, four times a second.
    const auto line = New<VashkulFireLine>(*attackInstance, character->Position(),
        dmg * SafeRead::Double(data, "damage_per_second_modifier"_sym) * interval, interval,
        hero ? hero->SkinGraphic("flame_graphic_id"_sym, 8779) : 8779);
    line->Begin(seconds);
    fire = line;
}

void FormationCharacterAnimationVashkulUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    if (!charges)
        return;
    if (fire)
        fire->Extend(character->Position());
    const float travelled = (character->Position() - start).Length();
    const auto passed = New<TargetList>();
    // With distances 300 and 120 left and 150 travelled, the one at 120 is taken. A target whose
    // monster has gone is dropped without a strike.
    for (; !ahead.empty() && ahead.back().Distance <= travelled; ahead.pop_back())
        if (ahead.back().Info->Target->GetMonster())
            passed->push_back(ahead.back().Info);

    DoDamage(*passed);
}

void FormationCharacterAnimationVashkulUltimate::Arrive()
{
    charges = false;
    DoAnimationSequence(attackDef->AnimationInfo()->GetAttackFrameSequence(1, false),
        Bind(this, [this] { JumpToDefault(WhileRunning([this] { Complete(); })); }), aim.Get());
}

void FormationCharacterAnimationVashkulUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    // attackInstance is tested before each hit, because the hit before may have ended the attack.
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i)
        attackInstance->DamageMonsterTarget(struck[i], dmg, 1);
    DoDamageFinished();
}

void FormationCharacterAnimationVashkulUltimate::Deactivate(bool finished)
{
    charges = false;
    ahead.clear();
    aim = nullptr;
    // An interrupted charge would otherwise leave him standing out in the field.
    character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The fire

VashkulFireLine::VashkulFireLine(
    HeroAttackInstance& attack, Vector2 start, Quad damage, float interval, std::int32_t graphic)
    : Aftermath(attack),
      source(attack.GetSourcePostAttack()),
      start(start),
      end(start),
      damage(damage),
      interval(interval),
      untilStroke(interval),
      graphic(graphic)
{
    HoldScenery();
}

void VashkulFireLine::Extend(Vector2 to)
{
    // The end moves even where nothing is drawn, since Burn measures from it. The flame goes to
    // the former end, one step behind the hero.
    const Vector2 before = std::exchange(end, to);
    if (!IsDrawn())
        return;
    // The flames grow along the way: 0.33, 0.66, 0.99 and so on.
    const float size = 0.33f * static_cast<float>(++flames);
    const auto flame = New<engine::Drawable>(graphic);
    flame->SetMouseEnabled(false);
    flame->SetPosition(before + Vector2{0, engine::LooksJitter(20)});
    flame->SetScaleX(engine::LooksPart() < 0.5f ? -size : size);
    flame->SetScaleY(size);
    // A line without length has no direction to turn to.
    if (const Vector2 line = end - start; line.Length() > 0.00001f)
        flame->SetRotation(std::atan2(-line.y, line.x) * 180 / std::numbers::pi_v<float>);
    flame->gotoAndPlayByPercentOfSequence(engine::LooksPart());
    Show(*flame, Party().GameScreen().AreaBackgroundLayer());
}

void VashkulFireLine::Update(float elapsed)
{
    constexpr float rounding = 0.001f; // without it the last stroke may come after the end
    // One update may owe several strokes: with interval 0.5 and 1.2 elapsed at the start, it burns
    // twice and leaves 0.3 to wait. Interval 0 must not enter the loop, which would then never
    // end.
    for (untilStroke -= elapsed; interval > 0 && untilStroke <= rounding; untilStroke += interval)
        Burn();
}

void VashkulFireLine::Burn()
{
    constexpr float reach = 75;
    // The monsters are looked up anew at each stroke, so one that comes near the line later burns
    // too.
    for (Monster* const monster : Party().GetArea().GetTargetableMonsters()) {
        if (!monster->IsAlive() || !monster->Active()
            || engine::Utils::DistanceToLine(start, end, monster->Position()) >= reach)
            continue;
        monster->DoMonsterHitEffect(damage, false);
        monster->DamageMonster(damage, MonsterDamageCategory::Other, source, {.PopDamage = true});
    }
}

}
