/*
 * Strikes the attack's targets through the figure's animation and at the same time sends out
 * spirits that live on as an aftermath. Start ends the spirits of the previous run, creates new
 * ones and plays the attack, whose end completes the animation but not the spirits. From then on
 * the aftermath's Update moves them and bursts the oldest at fixed intervals, each burst damaging
 * the monsters around it. The change to the hero's blessings is made when the spirits are created
 * and taken back in Ended, whether the last one has burst or they were ended early.
 */
#include "game/visuals/characters/heroes/ruskel_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

// With one burst every 2 seconds the last of the 15 goes after about 30 seconds.
constexpr std::int32_t count = 15;
constexpr float betweenBursts = 2; // seconds
constexpr float burstRadius = 500;
constexpr float speed = 100;
enum SpiritSequence { Drifts = 1, Appears, Bursts };

// Where monsters walk.
Rect Field(const OstvarsGameController& party)
{
    const GamePlayAreaRect& area = party.PlayAreaRect();
    const float left = party.GetFormation().FormationBounds().Right();
    // Both limits are the same, which leaves no range to choose from: the field's edges are fixed,
    // not random.
    const auto bottom = static_cast<float>(area.GetRandomSpawnY(1, 1));
    const auto top = static_cast<float>(area.GetRandomSpawnY(0.25f, 0.25f));
    return {left, top, area.PlayArea().Right() - left, bottom - top};
}

}

void FormationCharacterAnimationRuskelUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets(); // the spirits look for all
    // The old spirits must end before new ones are created. Their Ended sets the time factor back
    // to 1, and coming later it would undo the 2 that the new ones have just set.
    if (spirits)
        spirits->End();
    // The member is only a weak reference, so this one holds the object until Begin has been
    // called.
    const auto called = New<RuskelSpirits>(*attackInstance, dmg);
    called->Begin(0, AftermathLimit::Adventure);
    spirits = called;
    DoAnimationSequence(
        *attackDef->AnimationInfo()->AttackFrameSequences.front(), WhileRunning([this] { Complete(); }), &targets);
}

void FormationCharacterAnimationRuskelUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamageToAll(struck);
    // The hits above may end the attack, and then there is nothing left to finish.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationRuskelUltimate::Deactivate(bool finished)
{
    // The graphic stays with the character, so a handler left here could still be called after the
    // attack.
    Graphic().AnimationCompleted = nullptr;
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The spirits

RuskelSpirits::RuskelSpirits(HeroAttackInstance& attack, Quad damage)
    : Aftermath(attack),
      damage(damage),
      field(Field(Party())),
      untilBurst(betweenBursts)
{
    // The velocity is left at zero, which Roam takes as a spirit that has no direction yet.
    for (std::int32_t i = 0; i < count; ++i) {
        const Vector2 place = engine::Utils::RandomInRect(field);
        spirits.push_back({.place = place, .node = IsDrawn() ? MakeNode(place) : nullptr});
    }
    StrengthenBlessings();
}

// During the ultimate his blessings last longer. Its newer version strengthens an upgrade instead.
void RuskelSpirits::StrengthenBlessings()
{
    Hero* const hero = Attack().GetHero();
    if (!hero)
        return;
    // Only the other branch sets blessings, so after this one Ended has no time factor to put
    // back.
    if (Attack().GetAttackDef()->AnimationInfo()->Type == AttackType::RUSKEL_ULT_V2)
        Apply(EffectDef::GetEffectDefFromString("buff_upgrade,400,12299"), *hero);
    else if ((blessings = ActiveEffectKeyHandler::GetHandler<RuskelValdrunOfFessaliHandler>(hero)))
        blessings->SetTimeFactor(2);
}

void RuskelSpirits::Ended()
{
    if (blessings)
        blessings->SetTimeFactor(1);
    // Only spirits that haven't burst are still in the list. The others remove their nodes when
    // their last sequence is over.
    for (const Spirit& spirit : spirits)
        if (spirit.node)
            spirit.node->RemoveFromParent();
}

Ref<Drawable> RuskelSpirits::MakeNode(Vector2 place)
{
    // Headless parties never get here. Taking this number from the source that chooses places and
    // turns would make their spirits move differently from drawn ones.
    const auto node = New<Drawable>(engine::LooksRandom().Next(8308, 8311));
    node->SetMouseEnabled(false);
    node->SetXYUnrounded(place);
    Party().GameScreen().CharacterLayer().addChild(node); // it may outlive this object, until it has burst
    engine::PlayWithCallback::Play(*node, Appears, Bind(node, [node = node.Get()] {
        if (node->GetSequence() != Appears)
            return; // the bubble has burst
        node->SetStopAtEnd(false);
        node->SetSequence(Drifts);
        node->gotoAndPlay(0);
    }));
    return node;
}

void RuskelSpirits::Update(float elapsed)
{
    for (Spirit& spirit : spirits)
        Roam(spirit, elapsed);
    untilBurst -= elapsed;
    if (untilBurst > 0)
        return;
    // Adding instead of setting keeps the rhythm: if the time is overrun by 0.04 seconds, the next
    // burst is due in 1.96. At most one spirit bursts in an update, however long it was.
    untilBurst += betweenBursts;
    // Copied and taken out of the list before it bursts, because its hits may end the aftermath.
    // Ended then goes through the list and would remove the node in the middle of its bursting
    // sequence.
    const Spirit oldest = spirits.front();
    spirits.erase(spirits.begin());
    Burst(oldest);
    if (spirits.empty())
        End();
}

// Now and then it turns. One that has left the field heads for its middle again.
void RuskelSpirits::Roam(Spirit& spirit, float elapsed) const
{
    constexpr float turnsPerSecond = 0.6f;
    const bool isInside = field.Contains(spirit.place);
    if (!isInside) {
        spirit.velocity = (field.Center() - spirit.place).Normalized() * speed;
    } else if (spirit.velocity == Vector2() || engine::Utils::RandomFloat() < turnsPerSecond * elapsed) {
        const float angle = 2 * std::numbers::pi_v<float> * engine::Utils::RandomFloat();
        spirit.velocity = Vector2{std::cos(angle), std::sin(angle)} * speed;
    }
    spirit.place += spirit.velocity * elapsed;
    if (!spirit.node)
        return;
    spirit.node->SetXYUnrounded(spirit.place);
    spirit.node->SetScaleX(spirit.velocity.x < 0 ? -1.f : 1.f);
}

void RuskelSpirits::Burst(const Spirit& spirit)
{
    if (spirit.node)
        engine::PlayWithCallback::Play(
            *spirit.node, Bursts, Bind(spirit.node, [node = spirit.node.Get()] { node->RemoveFromParent(); }));
    // The monsters are collected first and damaged afterwards, so that no hit changes anything
    // while the search is still going on.
    MonsterList caught;
    Attack().TargetSource()->GetAOETargets(spirit.place, burstRadius, [&caught](MonsterTarget& found, float) {
        caught.push_back(found.GetMonster());
        return true;
    });
    for (Monster* const monster : caught)
        if (Running())
            monster->DamageMonster(damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true});
}

}
