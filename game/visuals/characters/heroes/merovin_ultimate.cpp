/*
 * Sends one bolt through a chain of targets. Shoot takes the first target and sets the flight
 * going; the flight's end calls Strike, which deals the damage, asks ChooseNext and flies on,
 * until the count is reached or nobody is found. The flight is a tween that runs in headless
 * parties too, where just the drawing is left out. Once the bolt flies, it is the chain and not
 * the animation that completes the attack.
 */
#include "game/visuals/characters/heroes/merovin_ultimate.h"

#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

const Json& FormationCharacterAnimationMerovinUltimate::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

Vector2 FormationCharacterAnimationMerovinUltimate::Offset(Symbol x, Symbol y, float usualY) const
{
    return {SafeRead::Float(Data(), x), SafeRead::Float(Data(), y, usualY)};
}

// Worked out anew at each call, so the bolt follows a target that moves. The point lies 30 above
// the target's position unless the data says otherwise.
Vector2 FormationCharacterAnimationMerovinUltimate::PlaceOfTarget() const
{
    return target->Target->Position() + Offset("target_position_offset_x"_sym, "target_position_offset_y"_sym, -30);
}

bool FormationCharacterAnimationMerovinUltimate::IsDrawn() const
{
    return !character->GameController().GameInstance().IsHeadless();
}

void FormationCharacterAnimationMerovinUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    tint = MerovinSurpriseMoodAngryHandler::MoodTint(*attackInstance->GetHero(), Data());
    // Clears what an earlier start has left: an old target would keep the callback below from
    // completing an attack that finds nobody.
    target = nullptr;
    struck.clear();
    strikes = 0;
    const std::int32_t sequence = sequencesDef->Ultimate();
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(
        sequence, SafeRead::Int(Data(), "fan_open_frame"_sym, 11), WhileRunning([this] { OpenFan(); }));
    Graphic().SetFrameEvent(
        sequence, SafeRead::Int(Data(), "shoot_frame"_sym, 4), WhileRunning([this] { Shoot(); }), true);
    // With a bolt under way the last Strike completes the attack; without one nothing else here
    // would.
    PlayWithManagedCallback(Graphic(), sequence, WhileRunning([this] {
        if (!target)
            Complete();
    }));
}

void FormationCharacterAnimationMerovinUltimate::OpenFan()
{
    if (IsDrawn()) {
        fan = New<engine::Drawable>(SafeRead::Int(Data(), "fan_lightning_graphic_id"_sym, 16683));
        fan->SetMouseEnabled(false);
        fan->SetAdditive(true);
        fan->SetTint(tint);
        fan->SetPosition(Offset("fan_lightning_position_x"_sym, "fan_lightning_position_y"_sym, 0));
        fan->gotoAndPlay(0);
        Graphic().addChild(fan);
    }
    // Outside the check, as the weather changes in headless parties too.
    character->GameController().SetWeather(WeatherType::Thunderstorm, {}, WeatherChangeSource::HeroUlt);
}

// --- The bolt

void FormationCharacterAnimationMerovinUltimate::Shoot()
{
    // Leaves target empty, so the end of the sequence completes the attack.
    if (targets.empty() || !targets.front()->Target)
        return;
    target = targets.front();
    from = character->Position() + Offset("start_position_offset_x"_sym, "start_position_offset_y"_sym, -30);
    if (IsDrawn()) {
        bolt = New<engine::Drawable>(SafeRead::Int(Data(), "projectile_graphic_id"_sym, 16684));
        bolt->SetMouseEnabled(false);
        bolt->SetAdditive(true);
        bolt->SetTint(tint);
        bolt->SetScale(SafeRead::Float(Data(), "projectile_scale"_sym, 2));
        bolt->gotoAndPlay(0);
        character->GameController().GameScreen().CharacterLayer().addChild(bolt);
    }
    const float speed = SafeRead::Float(Data(), "initial_projectile_speed"_sym, 1000);
    // 500 away at speed 1000 makes half a second. A speed of 0 or less gives no flight time
    // instead of dividing by it.
    FlyToTarget(speed > 0 ? (PlaceOfTarget() - from).Length() / speed : 0, true);
}

void FormationCharacterAnimationMerovinUltimate::FlyToTarget(float seconds, bool turns)
{
    turnsBolt = turns;
    flight.Init(Bind<&FormationCharacterAnimationMerovinUltimate::MoveBolt>(this), engine::SimpleTween::EaseLinear, 0,
        1, seconds);
    flight.OnFinish = Bind<&FormationCharacterAnimationMerovinUltimate::Strike>(this);
    // Puts the bolt at its start at once rather than at the tween's first tick. MoveBolt reads
    // turnsBolt, which is therefore set first.
    MoveBolt(0);
}

void FormationCharacterAnimationMerovinUltimate::MoveBolt(float part)
{
    if (!bolt)
        return;
    const Vector2 to = PlaceOfTarget(), way = to - from;
    bolt->SetXYUnrounded(Lerp(from, to, std::clamp(part, 0.f, 1.f)));
    // atan gives the tilt of the line, between -90 and 90 degrees: a way of (100, -100) and one of
    // (-100, 100) both give 45.
    if (turnsBolt && way.Length() > 0.00001f)
        bolt->SetRotation(std::atan(-way.y / way.x) * 180 / std::numbers::pi_v<float>);
}

void FormationCharacterAnimationMerovinUltimate::Strike()
{
    constexpr float turnsFrom = 50;
    const Vector2 place = target->Target->Position();
    from = PlaceOfTarget();
    if (IsDrawn())
        ShowImpact();
    struck.push_back(target->Target->GetMonster());
    DealDamage(*target);
    // The hit may have ended the attack, and then there is no chain to go on with.
    if (!Active())
        return;
    // strikes already counts the strike just done: with 20 the chain ends after the twentieth.
    const Ref<TargetInfo> next
        = ++strikes < SafeRead::Int(Data(), "chain_target_amount"_sym, 20) ? ChooseNext() : nullptr;
    if (!next)
        return Complete();
    target = next;
    // Hops take the same time whatever their length. One of 50 or less keeps the bolt's last
    // angle.
    FlyToTarget(SafeRead::Float(Data(), "duration_to_next_target"_sym, 0.1f),
        (target->Target->Position() - place).Length() > turnsFrom);
}

Ref<TargetInfo> FormationCharacterAnimationMerovinUltimate::ChooseNext()
{
    if (!targetSource)
        return nullptr;
    // References to monsters that are gone are empty and are left out.
    std::vector<Monster*> except;
    for (const Weak<Monster>& monster : struck)
        if (monster)
            except.push_back(monster);
    const auto find = [this](Monsters without) {
        targetSource->Reset();
        const std::vector<Ref<TargetInfo>> found = targetSource->GetNewTargets(without);
        return found.empty() ? nullptr : found.front();
    };
    if (const Ref<TargetInfo> fresh = find(except))
        return fresh;
    // Nobody new is to be had, so a new round begins without exceptions. A monster that stands
    // alone and lives on is struck again and again until the count is reached.
    struck.clear();
    return find({});
}

void FormationCharacterAnimationMerovinUltimate::ShowImpact() const
{
    const auto impact = New<engine::DrawableAnimator>();
    engine::Drawable& node = impact->GetDrawable();
    node.SetAdditive(true);
    node.SetTint(tint);
    node.SetScaleX(SafeRead::Float(Data(), "impact_graphic_scale_x"_sym, 1));
    impact->AppendActionLoadGraphic(SafeRead::Int(Data(), "projectile_impact_graphic_id"_sym, 16685));
    impact->AppendActionSetPosition(PlaceOfTarget());
    impact->AppendActionSetZ(target->Target->Y() + 5);
    impact->AppendActionSetParent(&character->GameController().GameScreen().CharacterLayer());
    impact->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    impact->StartAnimation();
}

void FormationCharacterAnimationMerovinUltimate::Deactivate(bool finished)
{
    // Stopped before the clean-up, as the end of the flight would call Strike.
    flight.Stop();
    Graphic().ClearFrameEvents();
    for (Ref<engine::Drawable>* const shown : {&fan, &bolt})
        if (const Ref<engine::Drawable> node = std::exchange(*shown, nullptr))
            node->RemoveFromParent();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
