/*
 * Starts a holy cloud and plays the hero's ultimate sequence, whose end completes the animation
 * without waiting for the cloud. The cloud has its own clock: Update adds the elapsed time to
 * passed and sets off the strike, the damage and the leave when their moments come. The pictures
 * are computed from the same clock, so targets, damage and events don't depend on whether anything
 * is drawn.
 */
#include "game/visuals/characters/heroes/tuppard_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/one_time_clip.h"

#include <numbers>

namespace game
{

using engine::Drawable;

void FormationCharacterAnimationTuppardUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    New<HolyCloud>(*attackInstance, dmg, SafeRead::Float(attackDef->AnimationInfo()->AllData, "cloud_duration"_sym, 5))
        ->Go();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

Event<void(std::int32_t)>& FormationCharacterAnimationTuppardUltimate::UltimateStarted()
{
    // The static local makes one event for the whole program, so listeners need the id to tell the
    // parties apart.
    static Event<void(std::int32_t)> event;
    return event;
}

Event<void(std::int32_t)>& FormationCharacterAnimationTuppardUltimate::UltimateEnded()
{
    static Event<void(std::int32_t)> event;
    return event;
}

// --- The cloud

namespace
{

constexpr float gatherTime = 0.5f, fallTime = 0.5f, openTime = 0.5f, flashTime = 0.6f; // seconds
constexpr float strikesAt = gatherTime + fallTime + openTime;

}

HolyCloud::HolyCloud(HeroAttackInstance& attack, Quad damage, float seconds)
    : Aftermath(attack),
      damage(damage),
      seconds(std::max(0.f, seconds))
{
    if (IsDrawn())
        AddPictures();
}

void HolyCloud::Go()
{
    // With 5 seconds: strike at 1.5, damage at 2.1, leave at 6.5, end at 7.5. Even with 0 seconds
    // the damage at 2.1 comes before the end at 2.5.
    Begin(strikesAt + seconds + openTime + fallTime, AftermathLimit::Adventure);
}

void HolyCloud::Update(float elapsed)
{
    passed += elapsed;
    // The flags let each step happen once. Strike stands before Hurt because one long update may
    // reach both, and Hurt needs the targets that Strike collects.
    if (passed >= strikesAt && !std::exchange(hasStruck, true))
        Strike();
    if (passed >= strikesAt + flashTime && !std::exchange(hasHurt, true))
        Hurt();
    if (passed >= strikesAt + seconds)
        Leave();
    if (cloud)
        Draw();
}

void HolyCloud::Strike()
{
    const float shake = Attack().GetAttackDef()->AnimationInfo()->ShakeOnHit;
    if (shake > 0 && IsDrawn())
        Party().GameScreen().ShakeScreen(10, shake);
    // The targets are picked here, at the strike, not when the cloud was made.
    Attack().TargetSource()->Reset();
    for (const Ref<TargetInfo>& info : Attack().TargetSource()->GetNewTargets()) {
        if (!info->Target)
            continue;
        struck.push_back(info->Target);
        if (!IsDrawn())
            continue;
        const Vector2 place = info->Target->Position();
        PlayOneTimeClip(438, place - Vector2{0, 50}, Party().GameScreen().CharacterLayer(), {.Depth = place.y + 5});
    }
    FormationCharacterAnimationTuppardUltimate::UltimateStarted()(Party().GameInstance().GameInstanceId());
}

void HolyCloud::Hurt()
{
    const AttackAnimationInfo& info = *Attack().GetAttackDef()->AnimationInfo();
    std::int32_t uniqueLeft = info.MaxUniqueHits.value_or(std::numeric_limits<std::int32_t>::max());
    // The list is moved out first, so nothing the damage sets off can change it during the loop.
    for (const Ref<MonsterTarget>& target : std::exchange(struck, {})) {
        // Counts down even for a target whose monster is gone. With MaxUniqueHits 2 the first two
        // targets get UniqueHitMultiplier and the third gets 0.
        const std::int32_t uniqueHits = uniqueLeft-- > 0 ? info.UniqueHitMultiplier : 0;
        Monster* const monster = target->GetMonster();
        if (!monster || !Running())
            continue;
        monster->FlashMonster();
        monster->DamageMonster(damage, MonsterDamageCategory::Other, Attack().Source(),
            {.NumUniqueHits = uniqueHits, .PopDamage = true, .IgnoreDebuffs = true});
    }
}

void HolyCloud::Leave()
{
    // Reached from Update and again from Ended. The two flags pair the events: no end without a
    // start, and no second end.
    if (hasStruck && !std::exchange(hasLeft, true))
        FormationCharacterAnimationTuppardUltimate::UltimateEnded()(Party().GameInstance().GameInstanceId());
}

void HolyCloud::Ended()
{
    Leave();
    // The darkness was added to the world layer directly, not through Show, so it is taken out
    // here.
    if (darkness)
        Party().GameScreen().GameWorldLayer().RemoveLiveEffect(darkness);
}

// --- Appearance

void HolyCloud::AddPictures()
{
    Drawable& layer = Party().GameScreen().CharacterLayer();
    const auto add = [&](std::int32_t graphic) {
        const auto made = New<Drawable>(graphic);
        made->SetMouseEnabled(false);
        made->SetAlpha(0);
        Show(*made, layer);
        return made;
    };
    cloud = add(16116);
    cloud->SetFlattenedAlpha(true);
    cloud->SetScaleX(-1);
    for (int i = 0; i < 8; ++i) {
        lights.push_back(add(11867));
        lights.back()->SetTint({0.9607843f, 0.85882354f, 0.49803922f, 1});
    }
    darkness = New<LightningEffect>();
    darkness->ApplyPercent = 0;
    Party().GameScreen().GameWorldLayer().AddLiveEffect(darkness);
}

void HolyCloud::Draw()
{
    const float leaving = strikesAt + seconds;
    // 0 is above the field, 1 in place. With 5 seconds it is 0.5 at 0.75 on the way down, and
    // again at 7.25 on the way up.
    const float down
        = std::clamp(std::min(passed - gatherTime, leaving + openTime + fallTime - passed) / fallTime, 0.f, 1.f);
    // Reaches 1 at the strike and falls from 1 again after the leave. In between it is larger,
    // which counts as fully open.
    const float open = std::min(passed - gatherTime - fallTime, leaving + openTime - passed) / openTime;
    const Rect field = Party().PlayAreaRect().PlayArea();
    const Vector2 middle{field.x + field.width / 2, field.y + field.height / 2};
    cloud->SetXYUnrounded(Lerp(Vector2{middle.x, -100}, middle - Vector2{0, 250}, down));
    cloud->SetZ(cloud->Y());
    cloud->SetRotation(-25 * down);
    cloud->SetAlpha(down);
    darkness->ApplyPercent = 0.075f * down;
    if (open < 1) {
        cloud->SetSequence(1);
        cloud->gotoAndStopByPercentOfSequence(std::max(0.f, open));
    } else if (cloud->GetSequence() != 2) {
        // Entered once per opening; calling gotoAndPlay in each update would hold the sequence at
        // its start.
        cloud->SetSequence(2);
        cloud->gotoAndPlay(0);
    }
    TurnLights();
}

void HolyCloud::TurnLights()
{
    const float since = passed - strikesAt;
    // Before the strike since is negative, so the lights stay dark. With 5 seconds they brighten
    // during the first second and fade during the last: at 4.6 the strength is 0.4.
    const float strength = std::clamp(since < 1 ? since : seconds - since, 0.f, 1.f);
    const float angle = 2 * std::numbers::pi_v<float> * since;
    for (std::size_t i = 0; i < lights.size(); ++i) {
        const float flicker = i % 2 ? std::cos(angle / 2) : std::sin(angle / 2);
        const float sway = i % 2 ? std::cos(angle / 4) : std::sin(angle / 4);
        Drawable& light = *lights[i];
        light.SetPosition(cloud->Position());
        light.SetZ(cloud->Z() - 5);
        light.SetRotation(360 * (seconds > 0 ? since / seconds : 0) + 360 * float(i) / float(lights.size()));
        light.SetAlpha(since < seconds ? strength * (0.375f + 0.125f * flicker) : 0);
        light.SetScaleX(1 + 0.25f * sway);
    }
}

}
