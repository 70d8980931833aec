/*
 * Runs an attack whose moments hang on fixed frames of one sequence: a leap to the first target, a
 * bite and a jump home. The sequence is halted for the flight and its frames are picked by the
 * progress of the jump, so a long flight can't let the bite come early. The bite hurts the target,
 * then sends a projectile to each hero who shares in it, and these heal on arrival.
 */
#include "game/visuals/characters/heroes/fizzet_ultimate.h"

#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t vampiricGaze = 6905; // an upgrade; who has it takes part
constexpr std::int32_t leapFrame = 25, landFrame = 36, biteFrame = 40, backFrame = 60;

// Fast at both ends, slow in the middle.
float PartOfFrames(float t)
{
    // The distance from the middle, 1 at both ends and 0 halfway. Squared, it flattens the curve
    // there: t = 0.25 gives 0.375, t = 0.5 gives 0.5 and t = 0.75 gives 0.625.
    const float near = 2 * t < 1 ? 1 - 2 * t : 2 * t - 1;
    return 0.5f + (t < 0.5f ? -0.5f : 0.5f) * near * near;
}

}

void FormationCharacterAnimationFizzetUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Deactivate doesn't reset this, so after a leap cut short it could still be set and would
    // pick frames in the wrong jump.
    leaps = false;
    if (targets.empty() || !targets.front()->Target)
        return Stop();
    AnnounceDamage(*targets.front());
    const std::int32_t sequence = sequencesDef->Ultimate();
    // Events are replaced before the sequence starts, so that none left on the graphic fires along
    // with the new ones.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequence, leapFrame, WhileRunning([this] { Leap(); }));
    Graphic().SetFrameEvent(sequence, biteFrame, WhileRunning([this] { Bite(); }));
    Graphic().SetFrameEvent(sequence, backFrame, WhileRunning([this] { JumpToDefault(); }));
    PlayWithManagedCallback(Graphic(), sequence, WhileRunning([this] { Complete(); }));
}

void FormationCharacterAnimationFizzetUltimate::Leap()
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Vector2 to = targets.front()->Target->Position()
        + Vector2{static_cast<float>(SafeRead::Int(data, "target_offset_x"_sym)),
            static_cast<float>(SafeRead::Int(data, "target_offset_y"_sym))};
    // The leap's height grows with the horizontal distance: 300 units with the default divisor of
    // 10 give 30. A divisor of 0 makes the jump flat instead of dividing by zero.
    const auto divisor = static_cast<float>(SafeRead::Int(data, "jump_distance_to_height_divisor"_sym, 10));
    const float distance = std::abs(targets.front()->Target->X() - character->X());
    leaps = true;
    // Halted at the leap frame until he arrives. Playing on, the sequence would reach the bite
    // frame after 15 more frames, wherever he is.
    Graphic().stop();
    JumpTo(to, static_cast<float>(SafeRead::Int(data, "jump_speed"_sym, 2000)), divisor != 0 ? distance / divisor : 0,
        {.OnArrived = WhileRunning([this] {
            leaps = false;
            Graphic().play();
        })});
}

void FormationCharacterAnimationFizzetUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    // Only the leap towards the target picks frames; in other jumps the sequence runs on by
    // itself. A quarter of the way gives 25 + 11 * 0.375 = 29.125, so frame 29, and the end gives
    // frame 36, from where play goes on to the bite.
    if (leaps)
        Graphic().gotoAndStop(base::ToInt32(
            base::RoundEven(leapFrame + (landFrame - leapFrame) * PartOfFrames(std::clamp(percent, 0.f, 1.f)))));
}

void FormationCharacterAnimationFizzetUltimate::Bite()
{
    // Holds on to the target, since the damage below may end the run and change the target list.
    const Ref<MonsterTarget> target = targets.front()->Target;
    const Vector2 wound = target->Position() - Vector2{0, 50};
    if (attackInstance && target->IsAlive() && target->GetMonster())
        target->GetMonster()->DamageMonster(dmg, MonsterDamageCategory::Other, attackInstance->Source(),
            {.NumUniqueHits = attackDef->AnimationInfo()->UniqueHitMultiplier, .PopDamage = true});
    // A target that is already dead takes no damage but still gives blood. If the damage has ended
    // the run, there is no source left for the projectiles.
    if (!Active() || !attackInstance)
        return;
    for (FormationSlot* const slot : character->GameController().GetFormation().Slots())
        if (slot->GetHero() && SharesBlood(*slot->GetHero()))
            SendBlood(wound, *slot);
}

bool FormationCharacterAnimationFizzetUltimate::SharesBlood(Hero& hero) const
{
    if (&hero == attackInstance->GetHero())
        return true;
    // The others qualify by a key from the upgrade's first effect, not by the purchase itself. If
    // the upgrade is unknown or has no effects, the biter alone is healed.
    const UpgradeDef* const gaze = OstvarsGameDataSet::Instance().GetUpgradeDefByID(vampiricGaze);
    return gaze && gaze->HasEffects()
        && hero.EffectKeys().GetEffectKeysFromEffectDef(*gaze->EffectDefs.front(), ParentMode::IncludeParents).Any();
}

void FormationCharacterAnimationFizzetUltimate::SendBlood(Vector2 from, FormationSlot& to) const
{
    static const Json looks = *Json::Parse(R"({"projectile_graphic_id": -1, "impact_graphic_id": 1701,
        "trail_tint": "#ff1111", "trail_particles": ["Effect_KesperahHellishRebukeParticle"]})");
    // A copy, because the parsed looks are shared by all calls while the speed is drawn anew for
    // each projectile.
    Json details = looks;
    details.Set("speed"_sym, engine::Utils::GetRandom(1000, 1400));
    Hero* const biter = attackInstance->GetHero();
    // Runs when the projectile arrives, perhaps after this run has ended, so it uses the biter and
    // nothing of the animation. The slot is found from the figure that was reached, and the amount
    // is the biter's maximum health at that moment. An empty slot or a benched biter means no
    // healing.
    const auto heal = [biter](Target& reached) {
        const auto* const friendly = dynamic_cast<const CharacterTarget*>(&reached);
        FormationSlot* const slot
            = friendly && friendly->GetCharacter() ? friendly->GetCharacter()->ParentSlot() : nullptr;
        if (slot && slot->GetHero() && !biter->Benched())
            slot->HealHero(biter->MaxHealth());
    };
    ProjectileManager::Instance().FireProjectile(character->GameController(), "drunken_magic_missile"_sym, from,
        character->GameController().GameScreen().CharacterLayer(), *New<CharacterTarget>(to.HeroGraphic()),
        {.Source = attackInstance->Source(), .Details = details, .DamageCallback = Bind(biter, heal)});
}

void FormationCharacterAnimationFizzetUltimate::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
