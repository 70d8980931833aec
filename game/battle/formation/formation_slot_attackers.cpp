/*
 * Keeps track of who attacks a slot and carries damage, healing, death and revival from its hero
 * to the graphics, displays, texts and sounds. Attackers come from three places: monsters in
 * melee, holders, and ranged attackers that count for a limited time. Adding or removing one
 * changes the stored state first, then tells listeners through AttackersChanged, then recalculates
 * the overwhelm debuff from the new count. Damage and healing are worked out by the hero, and the
 * slot shows the result. HealthChanged compares the hero's state with the remembered heroAlive to
 * notice death and revival.
 */
#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_console_display.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/parry_damage_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/active_hero_ui_overlay.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// The effect of too many attackers on a hero.
EffectDef* OverwhelmEffect()
{
    // Null without the setting. Then no debuff is made, and BaseOverwhelmCount falls back to 15.
    return GameSettings::Instance().TankingAndHealingChanges ? OstvarsGameDataSet::Instance().GetEffectDefByID(242)
                                                             : nullptr;
}

}

// --- Attackers

void FormationSlot::AddAttacker(Monster& monster)
{
    // A monster that is already in the set raises no second event.
    if (!attackingMonsters.Add(&monster))
        return;
    AttackersChanged(AttackingMonsterChangeType::MonsterStartedAttacking);
    UpdateOverwhelmedDebuff();
}

void FormationSlot::AddRangedAttacker(MonsterTarget& attacker, double seconds)
{
    Controller().GetTutorialEvents().FireRangedEnemyAttacked();
    // A repeated shot from a known attacker only restarts its time. The number of attackers stays
    // the same, so listeners aren't told.
    if (!attackingRangedMonsters.Add(&attacker, seconds)) {
        *attackingRangedMonsters.Find(&attacker) = seconds;
        return;
    }
    AttackersChanged(AttackingMonsterChangeType::MonsterStartedAttacking);
    UpdateOverwhelmedDebuff();
}

void FormationSlot::RemoveAttacker(Monster& monster)
{
    // A monster can be in both collections. It is taken out of both, but listeners hear of one
    // change.
    bool removed = attackingMonsters.Remove(&monster);
    removed |= attackingRangedMonsters.Remove(Ref<MonsterTarget>(&monster.TargetReference()));
    if (!removed)
        return;
    // Only melee attackers matter here: holders and ranged attackers don't keep the graphic from
    // going back to normal.
    if (attackingMonsters.IsEmpty())
        SetNormalGraphicState(true);
    AttackersChanged(AttackingMonsterChangeType::MonsterStoppedAttacking);
    UpdateOverwhelmedDebuff();
}

void FormationSlot::AddHolder()
{
    ++holders;
    AttackersChanged(AttackingMonsterChangeType::MonsterStartedAttacking);
    UpdateOverwhelmedDebuff();
}

void FormationSlot::RemoveHolder()
{
    // Must be paired with an earlier AddHolder, since the count has no lower limit of its own.
    --holders;
    AttackersChanged(AttackingMonsterChangeType::MonsterStoppedAttacking);
    UpdateOverwhelmedDebuff();
}

void FormationSlot::ExpireRangedAttackers(float elapsed)
{
    if (attackingRangedMonsters.IsEmpty())
        return;
    // One event covers all attackers whose time runs out in the same step. With 0.5 seconds left,
    // a step of 0.5 gives 0, which already counts as run out.
    bool expired = false;
    for (auto& [attacker, seconds] : attackingRangedMonsters) {
        seconds -= elapsed;
        if (seconds <= 0)
            expired |= attackingRangedMonsters.Remove(Ref<MonsterTarget>(attacker));
    }
    if (expired)
        AttackersChanged(AttackingMonsterChangeType::MonsterStoppedAttacking);
}

void FormationSlot::AttackersChanged(AttackingMonsterChangeType change)
{
    // Any change, even an attacker leaving, cancels a drag of this hero before listeners are told.
    // The hero passed on below may be none, since attackers belong to the slot.
    StopDragging(false);
    OnAttackingMonstersChanged(*this, change);
    Campaign().EventDispatcher().FireNumAttackersChanged(hero, *this, NumAttackers(), change);
}

std::int32_t FormationSlot::NumAttackingMonstersReached() const
{
    return static_cast<std::int32_t>(attackingMonsters.Count()) + holders;
}

std::int32_t FormationSlot::NumRangedAttackingMonsters() const
{
    return static_cast<std::int32_t>(attackingRangedMonsters.Count());
}

bool FormationSlot::HaveAttackingMonstersReached() const
{
    return !attackingMonsters.IsEmpty() || holders > 0;
}

std::int32_t FormationSlot::NumAttackers() const
{
    std::int32_t count = NumAttackingMonstersReached();
    // A ranged attacker that also stands in melee is already counted. With A and B in melee, one
    // holder, and B and C ranged, the result is 2 + 1 + 1 = 4. A target without a monster counts
    // too.
    for (const auto& [attacker, seconds] : attackingRangedMonsters)
        if (!attacker->GetMonster() || !attackingMonsters.Contains(attacker->GetMonster()))
            ++count;
    return count;
}

std::int32_t FormationSlot::GetNumAttackingMonstersWithStacks() const
{
    std::int32_t count = NumAttackingMonstersReached();
    // Unlike in NumAttackers, a ranged target without a monster isn't counted here.
    for (const auto& [attacker, seconds] : attackingRangedMonsters)
        if (attacker->GetMonster() && !attackingMonsters.Contains(attacker->GetMonster()))
            ++count;
    // The highest stack count of all living monsters in the area is added once, whether or not
    // that monster attacks this slot. Three attackers and bosses with 2 and 5 stacks give 3 + 5 =
    // 8.
    std::int32_t stacks = 0;
    for (const Ref<Monster>& monster : Controller().GetArea().ActiveMonsters())
        if (monster->IsAlive())
            stacks = std::max(stacks, monster->BossPowerBoostStacks());
    return count + stacks;
}

bool FormationSlot::IsMonsterAttacking(const Monster& monster) const
{
    return attackingMonsters.Contains(const_cast<Monster*>(&monster))
        || attackingRangedMonsters.Contains(Ref<MonsterTarget>(&monster.TargetReference()));
}

void FormationSlot::AddAttackersTo(Set<Monster*>& all) const
{
    for (Monster* monster : attackingMonsters)
        all.Add(monster);
    for (const auto& [attacker, seconds] : attackingRangedMonsters)
        if (attacker->GetMonster())
            all.Add(attacker->GetMonster());
}

bool FormationSlot::Attackable() const
{
    return hero && !hero->Attacking();
}

bool FormationSlot::ContainsTargetableHero() const
{
    return Targetable && hero && hero->Alive() && hero->Type() != HeroType::InvincibleEscort;
}

std::int32_t FormationSlot::AttackX() const
{
    // Adds half of SlotSize to the base position, so a base x of 100 gives 132. The current
    // slotPosition plays no part.
    return static_cast<std::int32_t>(slotBasePosition.x + 32);
}

std::int32_t FormationSlot::AttackY() const
{
    return static_cast<std::int32_t>(slotBasePosition.y + 32);
}

// --- More attackers than the hero holds off

void FormationSlot::MakeOverwhelmedDebuff()
{
    EffectDef* definition = OverwhelmEffect();
    if (!definition)
        return;
    perMonsterOverwhelm = OstvarsUtils::EffectParam(definition->BaseEffectKeyParams->OriginalEffectString, 0, Quad(0));
    // The source given here is a placeholder. UpdateOverwhelmedDebuff replaces it with the
    // overwhelmed hero before it applies the effect.
    overwhelmDebuff = New<Effect>(&Controller(), New<SimpleEffectSource>("Attacking Enemies"), definition, this);
}

std::int32_t FormationSlot::BaseOverwhelmCount()
{
    const EffectDef* definition = OverwhelmEffect();
    return definition ? SafeRead::Int(definition->BaseEffectKeyParams->Data(), "base_overwhelm_count"_sym) : 15;
}

void FormationSlot::UpdateOverwhelmedDebuff()
{
    if (!overwhelmDebuff)
        return;
    ActiveCampaignEventDispatcher& events = Campaign().EventDispatcher();
    // The hero holds off as many attackers as his Overwhelm value: with 5, the fifth does nothing
    // and the sixth overwhelms him.
    Hero* const overwhelmed = hero && hero->Overwhelm() < NumAttackers() ? hero.Get() : nullptr;
    // The source of the active effect serves as the record of who was overwhelmed, so a change of
    // hero is noticed as well as a change in numbers.
    Hero* const before
        = overwhelmDebuff->EffectActive() ? OstvarsObjects::GetThisAs<Hero>(overwhelmDebuff->Source()) : nullptr;
    if (before != overwhelmed) {
        if (before) // the hero may have left
            events.FireHeroOverwhelmedChanged(*before, false);
        // The effect has to come off the former hero before its source changes to the new one.
        overwhelmDebuff->UnApply();
        if (overwhelmed) {
            overwhelmDebuff->UpdateSource(overwhelmed);
            events.FireHeroOverwhelmedChanged(*overwhelmed, true);
        }
    }
    if (!overwhelmed)
        return;
    // Also reached when the same hero stays overwhelmed, because the amount depends on the current
    // number of attackers.
    overwhelmDebuff->CheckRequirementsAndApply();
    const Quad perMonster = hero->EffectKeys().GetEffectKeyValue("reduce_overwhelm_effect"_sym, {}, perMonsterOverwhelm,
        EffectKeyCombineMode::Multiplicative, {.Controller = &Controller()});
    // Only attackers above the limit count: at 10 per monster, 8 attackers against an Overwhelm of
    // 5 give 10 * 3 = 30.
    overwhelmDebuff->BaseEffectKey().SetEffectAmount(perMonster * (NumAttackers() - hero->Overwhelm()));
}

// --- Damage and healing

double FormationSlot::DamageHero(double amount, IEffectSource* source, HeroDamageType type, const HeroHit& hit)
{
    if (!hero || hero->IsInvincible() || !hero->Alive() || Controller().Transitioning())
        return 0;
    // This reference keeps the struck hero valid even if the slot loses him while the damage is
    // handled.
    const Ref<Hero> struck = hero;
    const bool critical = hit.Crit && hit.Crit->CritHitCount > 0;
    const TakeDamageInfo taken = struck->TakeDamage(amount, source, type, hit.Shot, hit.HeroPopDamage || critical);

    // An evaded hit shows the evasion even if PlayHit is off, and makes no pain sound.
    if (taken.ReductionReason == DamageReductionReason::Evaded) {
        heroGraphic->Evade();
    } else if (hit.PlayHit) {
        heroGraphic->Hit();
        if (struck->Def().HitHitsCompanions)
            for (const Ref<FormationCharacter>& companion : companionGraphics)
                if (companion->HasGraphic())
                    companion->Hit();
        PlayDamagedSound();
    }
    // With hidden circles, a hit brings the slot's UI back at once, except on consoles, and starts
    // the formation's timer for fading the slots.
    if (UserOptions::Instance().HideFormationCircles) {
        if (!engine::IsConsole())
            ShowUI(false);
        parentFormation.StartFadeSlotsTimer();
    }
    // A critical hit is shown by both, beside each other. Usual numbers would add up.
    if ((critical || (hit.PopDamage && !hit.HeroPopDamage)) && taken.Damage != 0) {
        PopTextInfo text;
        text.GroupingCategory = PopTextCategory::NormalDamage;
        text.StyleType = hit.Crit ? PopTextStyle::Crit : PopTextStyle::Normal;
        text.Amount = taken.Damage;
        PopSlotText(text);
    }
    return taken.Damage;
}

double FormationSlot::HealHero(double amount, Effect* from)
{
    if (!hero || !hero->Alive())
        return 0;
    if (consoleDisplay && !inHeadlessMode)
        consoleDisplay->ShowHeal(*hero);
    // The text and the result use what the hero reports as healed, which may differ from the
    // amount asked for.
    const double healed = hero->HealHealthFromSource(amount, from);
    PopTextInfo text;
    text.GroupingCategory = PopTextCategory::Healing;
    text.Amount = healed;
    PopSlotText(text);
    return healed;
}

void FormationSlot::KillHero(bool canReviveIfDead)
{
    if (hero)
        hero->KillHero(canReviveIfDead);
}

void FormationSlot::RestoreHeroHealth(bool areaTransitionHeal)
{
    // Needs a hero in the slot, as there is no check for none.
    hero->RestoreHealth(areaTransitionHeal);
    SetNormalGraphicState(false);
    SetHeroAlpha();
}

void FormationSlot::AddParry(ParryDamageHandler& parry)
{
    parryEffects.Add(&parry);
}

void FormationSlot::RemoveParry(ParryDamageHandler& parry)
{
    parryEffects.Remove(&parry);
}

bool FormationSlot::DamageIsParried() const
{
    // The references are weak, so a handler that no longer exists counts as not parrying.
    return std::ranges::any_of(parryEffects, [](const Weak<ParryDamageHandler>& parry) {
        const ParryDamageHandler* handler = parry;
        return handler && handler->ParryActive();
    });
}

void FormationSlot::HealthChanged()
{
    // The new state is stored before Killed or Revived runs. Each therefore runs once per change,
    // and a further health change raised from inside them doesn't start them again.
    const bool wasAlive = std::exchange(heroAlive, hero->Alive());
    if (heroUIOverlay && !inHeadlessMode)
        heroUIOverlay->UpdateHealth();
    if (consoleDisplay && !inHeadlessMode)
        consoleDisplay->HealthChanged(*hero);
    if (wasAlive && !heroAlive)
        Killed();
    else if (!wasAlive && heroAlive)
        Revived();
}

void FormationSlot::TempHPChanged()
{
    if (heroUIOverlay && !inHeadlessMode)
        heroUIOverlay->UpdateTempHP();
}

void FormationSlot::Killed()
{
    MouseExit();
    // Death cancels a drag in progress instead of completing it.
    StopDragging(false);
    SetNormalGraphicState(false);
    SetHeroAlpha();
    UpdateClipsVisibility();
    if (consoleDisplay)
        consoleDisplay->HideHealth();
}

void FormationSlot::Revived()
{
    SetNormalGraphicState(false);
    SetHeroAlpha();
    UpdateClipsVisibility();
}

// --- Texts and sounds

void FormationSlot::PopSlotText(const PopTextInfo& info)
{
    const QuellaneGameInstance& party = Controller().GameInstance();
    if (GameSettings::Instance().HideDamageText || party.InOfflineMode() || party.IsHeadless()
        || (hero && !hero->IsPopTextEnabled()))
        return;
    // Works on a copy, so these two settings apply whatever the caller chose and the caller's info
    // stays unchanged.
    PopTextInfo text = info;
    text.UseNewPopTextEachFrame = true;
    text.UseRealTimeTweens = false;
    PopText::Play(*this, text);
}

Vector2 FormationSlot::GetPopTextSourcePosition() const
{
    // With a base y of 200 and an EyeHeight of 50, the text starts at y 150. An empty slot uses
    // the base position itself.
    return slotBasePosition - Vector2{0, hero ? static_cast<float>(hero->Def().EyeHeight) : 0};
}

float FormationSlot::GetPopTextSourceZDepth() const
{
    // Taken from the base y without EyeHeight, so a tall hero doesn't change the depth of his
    // texts.
    return slotBasePosition.y + 10;
}

engine::Drawable* FormationSlot::GetPopTextParentClip() const
{
    return &Controller().GameScreen().PopTextLayer();
}

void FormationSlot::PlayDamagedSound()
{
    const QuellaneGameInstance& party = Controller().GameInstance();
    if (!party.IsForgroundInstance() || party.IsHeadless())
        return;
    // DamageHero calls this after the damage was taken, so a hero killed by the hit stays silent.
    if (!hero || !hero->Alive() || hero->Def().PainSounds.empty() || painSoundTimer.Active())
        return;
    const std::vector<std::int32_t>& sounds = hero->Def().PainSounds;
    const auto last = static_cast<std::int32_t>(sounds.size()) - 1;
    std::int32_t index = last > 0 ? engine::LooksRandom().Next(0, last) : 0;
    // Avoids playing the same sound twice in a row by moving to the next one, or to the previous
    // one at the end. With three sounds, a repeated 1 becomes 2 and a repeated 2 becomes 1. A
    // single sound has to repeat.
    if (index == lastPainSoundIndex) {
        if (index + 1 <= last)
            ++index;
        else if (index >= 1)
            --index;
    }
    engine::SoundPlayer::Instance().PlaySound(sounds[static_cast<std::size_t>(index)], 0.5f);
    lastPainSoundIndex = index;
    // Has nothing to call when it ends: the running timer itself blocks further pain sounds for a
    // quarter of a second.
    painSoundTimer.Start(0.25f, {});
}

}
