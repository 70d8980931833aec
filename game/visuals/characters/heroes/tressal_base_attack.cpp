/*
 * Runs an attack in one or two stages on the character's graphic: a cast if a spell is due, then
 * the shot. Start decides which spells are due and works out the extra damage; Play runs a stage,
 * calling one step at a named frame and another at the end of the sequence. Cast replaces the
 * target list that ShootArrows then reads. Arrows do their damage by callback, possibly after the
 * attack has completed.
 */
#include "game/visuals/characters/heroes/tressal_base_attack.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/tressal/tressal_polymorph_handler.h"
#include "game/effects/heroes/tressal/tressal_stoneskin_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::Drawable;
using engine::DrawableAnimator;

namespace
{

template <class T>
TressalSpellHandler* SpellOfThisAttack(Hero* hero)
{
    // CountAttack is called once per attack, from Start, for both spells even if the first is due.
    // The answer is kept as a pointer or null.
    T* const spell = ActiveEffectKeyHandler::GetHandler<T>(hero);
    return spell && spell->CountAttack() ? spell : nullptr;
}

Vector2 Offset(const Json& data, Symbol name)
{
    return {SafeRead::Float(data[name], "x"_sym), SafeRead::Float(data[name], "y"_sym)};
}

}

const Json& FormationCharacterAnimationTressalBaseAttack::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

void FormationCharacterAnimationTressalBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    extraDamage = DamageToFavoredFoes();
    Hero* const hero = attackInstance->GetHero();
    polymorph = SpellOfThisAttack<TressalPolymorphHandler>(hero);
    stoneskin = SpellOfThisAttack<TressalStoneskinHandler>(hero);
    if (!polymorph && !stoneskin)
        return DrawArrow();
    Play("cast_sequence_name"_sym, "cast_frame"_sym, &FormationCharacterAnimationTressalBaseAttack::Cast,
        &FormationCharacterAnimationTressalBaseAttack::DrawArrow);
}

void FormationCharacterAnimationTressalBaseAttack::Play(Symbol sequenceName, Symbol frameName, Step atFrame, Step then)
{
    // A name without a sequence gives a negative number, and the usual attack sequence stands in.
    const std::int32_t named = sequencesDef->GetAnimation(SafeRead::GetSymbol(Data(), sequenceName));
    const std::int32_t sequence = named >= 0 ? named : sequencesDef->Attack();
    // Cast and shot may fall back to the same sequence. Without clearing, the cast's event would
    // fire again during the shot.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(
        sequence, SafeRead::Int(Data(), frameName, 1), WhileRunning([this, atFrame] { (this->*atFrame)(); }));
    PlayWithManagedCallback(Graphic(), sequence, WhileRunning([this, then] { (this->*then)(); }));
}

void FormationCharacterAnimationTressalBaseAttack::PlaySoundOf(Symbol action)
{
    const Symbol all = "attack_sounds"_sym;
    // Without a table of sounds it plays number 1; with one, an entry of 0 or less is silence.
    if (const std::int32_t id = Data().Has(all) ? SafeRead::Int(Data()[all], action) : 1; id > 0)
        PlaySound(id);
}

// --- Spells

// The spells may have changed the monsters, so she looks for targets again.
void FormationCharacterAnimationTressalBaseAttack::Cast()
{
    if (!character->GameController().GameInstance().IsHeadless())
        ShowSpell();
    PlaySoundOf("cast"_sym);
    // A spell that was due at the start may have ended by this frame, so it is checked again.
    for (const Weak<TressalSpellHandler>& cast : {polymorph, stoneskin})
        if (cast && cast->Active())
            cast->Cast();
    // Casting may also have ended this attack; then the targets stay as they are.
    if (!targetSource || !Active())
        return;
    targetSource->Reset();
    targetSource->UpdateTargetList();
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
}

void FormationCharacterAnimationTressalBaseAttack::ShowSpell()
{
    const Vector2 start = character->Position() + Offset(Data(), "cast_offset"_sym);
    spell = New<DrawableAnimator>();
    // Yellow for polymorph alone, orange for both, red for stoneskin alone.
    spell->GetDrawable().SetTint({1, !stoneskin ? 235 / 255.f : polymorph ? 0.65f : 0, !stoneskin ? 4 / 255.f : 0, 1});
    spell->AppendActionLoadGraphic(17128);
    spell->AppendActionSetPosition(start);
    spell->AppendActionSetParent(character->CharacterLayer());
    // Over half a second the picture moves by (50, -50), grows from 1 to 3 times its size and runs
    // through its frames once. With 11 frames, half way shows frame 5; without frames it stays at
    // 0.
    spell->AppendActionTween(Bind(this,
                                 [this, start](Drawable& node, float part) {
                                     node.SetPosition(start + Vector2{50, -50} * part);
                                     node.SetZ(character->Z() + 5);
                                     node.SetScale(1 + 2 * part);
                                     node.gotoAndStop(static_cast<std::int32_t>(
                                         part * static_cast<float>(std::max(0, node.TotalFrames() - 1))));
                                 }),
        0.5f);
    const auto runs = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController());
    spell->StartAnimation(runs, runs);
}

// --- Arrows

void FormationCharacterAnimationTressalBaseAttack::DrawArrow()
{
    // The attack completes when the sequence ends, whether or not the arrows have landed.
    Play("shoot_sequence_name"_sym, "shoot_frame"_sym, &FormationCharacterAnimationTressalBaseAttack::ShootArrows,
        &FormationCharacterAnimationTressalBaseAttack::Complete);
}

// 0 without one of the upgrades.
Quad FormationCharacterAnimationTressalBaseAttack::DamageToFavoredFoes() const
{
    const Json& extra = Data()["extra_bud_damage"_sym];
    const Hero* const hero = attackInstance->GetHero();
    const bool hasUpgrade = hero
        && std::ranges::any_of(SafeRead::ListInt(extra, "if_has_any_upgrade"_sym),
            [hero](std::int32_t id) { return hero->IsUpgradePurchased(id); });
    if (!hasUpgrade)
        return {};
    // With a rate of 1000 a second and 5 seconds' worth, this gives 5000. Owning several of the
    // upgrades gives no more than owning one.
    return character->GameController().ActiveCampaign().UltimateDamageDPS()
        * SafeRead::Float(extra, "seconds_worth"_sym, 1);
}

void FormationCharacterAnimationTressalBaseAttack::ShootArrows()
{
    if (!attackInstance)
        return;
    if (!targets.empty())
        PlaySoundOf("shoot"_sym);
    const Vector2 start = character->Position() + Offset(Data(), "shoot_offset"_sym);
    // Goes over a copy, so that the list may change while arrows are fired.
    for (const Ref<TargetInfo>& one : TargetList(targets)) {
        if (!one->Target)
            continue;
        const std::int32_t hits
            = ShouldDoTargetUniqueHit(*one->Target) ? attackDef->AnimationInfo()->UniqueHitMultiplier : 0;
        // Damage, extra and hits are copied now, so a later Start doesn't change arrows in the
        // air. HeldAttack keeps the attack for as long as the callback needs it.
        const auto strike = [attack = HeldAttack(attackInstance), damage = dmg, extra = extraDamage, hits](
                                Target& struck, float, Projectile& arrow, bool, ProjectileDamageType type) {
            auto* const target = dynamic_cast<MonsterTarget*>(&struck);
            // An arrow may come too late, to a dead monster or after the attack is gone, or not be
            // a real one. It then does nothing.
            if (!target || !target->IsAlive() || !attack.Get() || type != ProjectileDamageType::Real)
                return;
            const bool killed = attack->DamageMonsterTarget(New<TargetInfo>(target), damage, hits, &arrow).Killed;
            Monster* const monster = target->GetMonster();
            // The extra is a second hit on a favored foe that survived the first. The attack is
            // tested again because the first hit may have ended it.
            if (!killed && monster && extra > Quad() && attack.Get()
                && monster->IsHeroFavoredFoeSource(attack->GetHero()))
                monster->DamageMonster(
                    extra, MonsterDamageCategory::Other, attack->Source(), {.PopDamage = true, .IgnoreDebuffs = true});
        };
        ProjectileManager::Instance().FireProjectile(character->GameController(), "generic"_sym, start,
            *character->CharacterLayer(), *one->Target,
            {.Source = attackInstance->Source(),
                .Details = Data()["arrow_details"_sym],
                .Attack = attackInstance,
                .DamageCallback = Bind(this, strike)});
    }
}

void FormationCharacterAnimationTressalBaseAttack::Deactivate(bool finished)
{
    // Taken out of the member first, so that the member is empty whatever finishing sets off.
    if (const Ref<DrawableAnimator> shown = std::exchange(spell, nullptr)) {
        shown->ForceFinish();
        shown->ForceRemoveFromParent();
    }
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
