/*
 * Sends blades from the character's place to a ragged column near the far end of the attackable
 * area and plays the figure's animation over it. The run ends with that animation, while the
 * barrier counts its own time and needs nothing more from the run. Each update first moves the
 * blades along waved paths and strikes what they pass. When the last has arrived, the barrier
 * switches to listening for monster moves, and at the end it shrinks the drawings.
 */
#include "game/visuals/characters/heroes/quivan_ultimate.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

// Comes on top of the barrier's duration: with the default 10 seconds the aftermath is begun for
// 10.5, and the last half second is for shrinking.
constexpr float shrinkTime = 0.5f;

}

void FormationCharacterAnimationQuivanUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    SendBlades();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationQuivanUltimate::SendBlades()
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Hero* const hero = attackInstance->GetHero();
    const HeroSkinDef* const skin = hero ? hero->SkinDef() : nullptr;
    // The skin's graphic wins over the attack's, and 17723 stands in when neither names one.
    const std::int32_t usual = SafeRead::Int(data, "blade_graphic_id"_sym, 17723);
    // A negative duration becomes 0. The flights are then 0 as well, and the blades are at their
    // ends with the first update.
    const float seconds = std::max(0.f, SafeRead::Float(data, "barrier_duration"_sym, 10));
    New<BladeBarrier>(*attackInstance, character->Position(), dmg, seconds,
        skin ? SafeRead::Int(skin->Properties, "blade_graphic_id"_sym, usual) : usual)
        ->Begin(seconds + shrinkTime);
}

void FormationCharacterAnimationQuivanUltimate::Deactivate(bool finished)
{
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The blades

BladeBarrier::BladeBarrier(HeroAttackInstance& attack, Vector2 start, Quad damage, float seconds, std::int32_t graphic)
    : Aftermath(attack),
      start(start),
      damage(damage),
      seconds(seconds)
{
    using engine::Utils::RandomFloatInRange;
    constexpr float apart = 50;
    const Rect field = Party().PlayAreaRect().PlayArea();
    // With the jitter of 50 either way the blades end 50 to 150 short of the last attackable x.
    const float front = Party().GetArea().GetMaxAttackableXPosition() - 100;
    // A field 600 high gets 12 blades. One lower than 50 gets none, and the barrier then stands at
    // its first update.
    const auto count = static_cast<std::int32_t>(field.height / apart);
    for (std::int32_t i = 0; i < count; ++i) {
        // Runs from 0 at the top to 1 at the bottom. A single blade divides by 1 instead of 0.
        const float part = static_cast<float>(i) / static_cast<float>(count < 3 ? 1 : count - 1);
        // No flight outlasts the duration, so a blade has arrived before the shrinking starts. The
        // phase is 0 or pi, which mirrors the wave.
        Blade blade{
            .end = {front + RandomFloatInRange(-50, 50), field.y + part * field.height + RandomFloatInRange(-15, 15)},
            .flight = std::min(RandomFloatInRange(0.75f, 1.25f), seconds),
            .phase = engine::Utils::RandomFloat() > 0.5f ? std::numbers::pi_v<float> : 0,
            .place = start};
        // Only the picture depends on this. The place is kept in the blade itself, so strikes work
        // without a node.
        if (IsDrawn()) {
            blade.node = New<engine::Drawable>(graphic);
            blade.node->SetMouseEnabled(false);
            blade.node->SetScale(0);
            blade.node->SetZ(99999);
            blade.node->gotoAndPlayByPercentOfSequence(engine::LooksPart());
            Show(*blade.node, Party().GameScreen().CharacterLayer());
        }
        blades.push_back(blade);
    }
}

void BladeBarrier::Update(float elapsed)
{
    // Blades that arrive early are still flown at their end until the slowest is there, and go on
    // striking monsters not yet struck.
    passed += elapsed;
    if (!stands) {
        for (Blade& blade : blades)
            Fly(blade);
        if (std::ranges::all_of(blades, [this](const Blade& blade) { return passed >= blade.flight; }))
            Stand();
    }
    // At 10.25 of 10 seconds the scale is 1 - 0.25 / 0.5 = 0.5. This changes the drawing alone,
    // not the strikes.
    if (passed > seconds)
        for (const Blade& blade : blades)
            if (blade.node)
                blade.node->SetScale(std::max(0.f, 1 - (passed - seconds) / shrinkTime));
}

void BladeBarrier::Fly(Blade& blade)
{
    constexpr float wave = 100, reach = 100;
    const float time = blade.flight > 0 ? std::min(1.f, passed / blade.flight) : 1;
    const float part = engine::SimpleTween::QuadEaseInOut(time, 0, 1, 1);
    // The old place includes its wave, so the line from it to the new one covers the whole step,
    // however long the update was.
    const Vector2 before = std::exchange(blade.place, Lerp(start, blade.end, part));
    // At a quarter of the way the wave is 100 to one side. It is 0 at both ends, so the blade
    // still arrives at its end.
    blade.place.y += wave * std::sin(2 * std::numbers::pi_v<float> * part + blade.phase);
    if (blade.node) {
        blade.node->SetXYUnrounded(blade.place);
        blade.node->SetScale(part);
    }
    // The circle round the middle of the step holds all within reach of it: a step of 60 asks for
    // a radius of 130. The distance to the line then decides, and it is tested before a monster is
    // marked as struck.
    for (Monster* const monster : Party().GetArea().GetActiveMonstersInArea(
             (before + blade.place) * 0.5f, reach + (blade.place - before).Length() / 2, {1, 1}))
        if (engine::Utils::DistanceToLine(before, blade.place, monster->Position(), true) <= reach
            && struck.Add(monster))
            Strike(*monster);
}

void BladeBarrier::Stand()
{
    stands = true;
    // From here the set means something else. Without clearing it, monsters struck in flight would
    // be taken for ones already inside a blade.
    struck.Clear();
    listen(Party().ActiveCampaign().EventDispatcher().MonsterMoved, Bind<&BladeBarrier::MonsterMoved>(this));
}

void BladeBarrier::MonsterMoved(ActiveCampaignData&, Monster& monster)
{
    constexpr Vector2 size = {50, 100};
    const bool inside = std::ranges::any_of(blades, [&](const Blade& blade) {
        return Rect{blade.place.x - size.x / 2, blade.place.y - size.y / 2, size.x, size.y}.Contains(
            monster.Position());
    });
    // A monster is struck on entering and not again while it moves about inside, even from one
    // blade into an overlapping one. Leaving them all makes it liable to a new strike.
    if (!inside)
        struck.Remove(&monster);
    else if (struck.Add(&monster))
        Strike(monster);
}

void BladeBarrier::Strike(Monster& monster)
{
    if (!Running() || !monster.IsAlive())
        return;
    monster.DoFakeHitEffect(true, true);
    monster.DamageMonster(damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true});
}

}
