/*
 * Counts what helping heroes do between two of his regular attacks and spends it on the next one.
 * Their finished attacks raise extraAttacks by steps, and their kills raise kills if the damage
 * upgrade is active. AttackStarted turns both into parts and damage for the running attack and
 * sets the counters back, so help that comes during the attack belongs to the following one.
 * PartFinished then prolongs the animation part by part, and MonsterHit saves some of the extra
 * damage for later. ShowHelp follows changes of the counters to keep overlays and descriptions up
 * to date.
 */
#include "game/effects/heroes/feswick/feswick_extra_attacks_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

namespace
{

constexpr std::int32_t extraDamageUpgrade = 1123, lingeringDamageUpgrade = 1127;
constexpr std::int32_t attacksGraphic = 5837, damageGraphic = 5841;

}

// Clears the target source and the checked effects so that the new part starts afresh with both.
// The damage is raised from its current value, so parts compound: at 50 percent, 100 becomes 150
// and then 225. If no attack animation is active, the damage stays as it is.
void FeswickExtraAttacksHandler::AddPart(HeroAttackInstance& attack, Quad percent)
{
    if (attack.TargetSource())
        attack.TargetSource()->Reset();
    attack.ResetCheckedEffects();
    const FormationCharacter* const figure = attack.Character();
    if (auto* const running
        = figure ? dynamic_cast<FormationCharacterAnimationAttack*>(figure->ActiveAnimation()) : nullptr)
        running->SetDamage(running->Damage() * (1 + percent / 100));
}

void FeswickExtraAttacksHandler::AddEffect()
{
    using H = FeswickExtraAttacksHandler;
    ForgetHelp();
    lingeringPercent = 0;
    // Without a hero nothing is subscribed, which is why the listeners below use hero without a
    // check.
    if (!hero)
        return;
    listen(hero->OnAttackStarted, Bind<&H::AttackStarted>(this));
    listen(hero->OnAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::OtherAttackEnded>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
}

void FeswickExtraAttacksHandler::RemoveEffect()
{
    whileAttacking.Clear();
}

// --- Help of others

bool FeswickExtraAttacksHandler::Helps(Hero* other) const
{
    // Both heroes need a slot, since the test compares formation slots. A null hero is allowed, as
    // a blow may come without one.
    if (!other || other == hero || !other->Slot() || !hero->Slot())
        return false;
    // Adjacent slots are the default; an effect key on him can replace both the target rule and
    // its details.
    Symbol where = "adj"_sym;
    Json details;
    if (const EffectKey* const key = hero->EffectKeys()
            .GetEffectsByKey(
                "feswick_extra_attack_targets"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())
            .FirstOrDefault()) {
        where = SafeRead::GetSymbol(key->Data(), "set_targets"_sym);
        details = key->Data()["set_targets_data"_sym];
    }
    return engine::Utils::Contains(
        formation->ProcessTargetsFromKey(effect, where, hero->Slot(), details), other->Slot());
}

void FeswickExtraAttacksHandler::ForgetHelp()
{
    otherAttacks = extraAttacks = kills = 0;
}

void FeswickExtraAttacksHandler::OtherAttackEnded(ActiveCampaignData&, Hero& other, HeroAttackInstance& ended)
{
    if (!ended.IsRegularHeroAttack() || ended.IsUltimate() || !Helps(&other))
        return;
    ++otherAttacks;
    const std::vector<std::int32_t> required = SafeRead::ListInt(Data(), "required_attacks"_sym);
    // The entries are totals since the last reset, not steps between them. With a list of 2, 5 and
    // 9, the second attack gives one extra part and the fifth gives another. The size check comes
    // first because it guards the index; once the list is used up, further attacks add none.
    if (extraAttacks < std::ssize(required) && otherAttacks >= required[static_cast<std::size_t>(extraAttacks)])
        ++extraAttacks;
    ShowHelp();
}

void FeswickExtraAttacksHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    // Kills count just while the damage upgrade is active, so those made before it are not made
    // good later.
    if (!ExtraDamage() || !Helps(blow.Hero))
        return;
    ++kills;
    ShowHelp();
}

void FeswickExtraAttacksHandler::SlotChanged(ActiveCampaignData&, Hero& changed)
{
    // His own move discards the collected help and the lingering damage; moves of other heroes
    // leave them alone.
    if (&changed != hero)
        return;
    ForgetHelp();
    lingeringPercent = 0;
    ShowHelp();
}

// --- His attack

void FeswickExtraAttacksHandler::AttackStarted(HeroAttackInstance& started, StartParams& start)
{
    // The comparison with attack keeps a repeated start of the same instance from applying the
    // damage and spending the help twice.
    if (!started.IsRegularHeroAttack() || started.IsUltimate() || attack == &started)
        return;
    const EffectKeyHandler* const extra = ExtraDamage();
    extraPercent = extra ? extra->GetSampleEffectAmount() * kills : 0;
    // The two bonuses multiply. With 5 percent lingering and 3 kills at 10 percent each, the
    // damage is multiplied by 1.05 * 1.3 = 1.365. The exchange uses up the lingering part, so that
    // it serves one attack.
    start.Dmg *= (1 + std::exchange(lingeringPercent, 0) / 100) * (1 + extraPercent / 100);
    partsLeft = extraAttacks;
    partsAdded = 0;
    attack = &started;
    whileAttacking.Clear();
    whileAttacking(started.OnAnimationSequenceFinished, Bind<&FeswickExtraAttacksHandler::PartFinished>(this));
    // Must follow the lines above, which read kills and extraAttacks before they go back to zero.
    ForgetHelp();
    ShowHelp();
}

void FeswickExtraAttacksHandler::PartFinished(HeroAttackInstance& running)
{
    // With two parts left, the first two calls each add one and the third ends the subscription,
    // so the animation isn't prolonged again.
    if (partsLeft < 1)
        return whileAttacking.Clear();
    --partsLeft;
    AddPart(running, effectKey->GetDefaultComputedAmount());
    campaignEvents->FireFeswickExtraAttacks(++partsAdded);
}

void FeswickExtraAttacksHandler::AttackEnded(HeroAttackInstance& ended)
{
    // An ultimate or another instance may end too, and must not stop the parts of the tracked
    // attack.
    if (attack != &ended)
        return;
    attack = nullptr;
    whileAttacking.Clear();
}

void FeswickExtraAttacksHandler::MonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster&, HeroAttackInstance& by, const DamageResult& hit)
{
    const EffectKeyHandler* const lingering = LingeringDamage();
    if (&attacker != hero || !by.IsRegularHeroAttack() || by.IsUltimate() || hit.Killed || !lingering)
        return;
    // Each hit that doesn't kill adds a share of extraPercent, up to the whole of it. With 40
    // percent extra and a share of 25, the hits give 10, 20, 30 and 40, and then no more.
    // extraPercent still holds the value from AttackStarted, although kills has been reset since.
    lingeringPercent
        = Quad::Min(extraPercent, lingeringPercent + extraPercent * lingering->GetSampleEffectAmount() / 100);
    ShowHelp();
}

EffectKeyHandler* FeswickExtraAttacksHandler::ExtraDamage() const
{
    // Looked up anew at each call, so callers see an upgrade that has come or gone during the
    // battle.
    return gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(extraDamageUpgrade);
}

EffectKeyHandler* FeswickExtraAttacksHandler::LingeringDamage() const
{
    return gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(lingeringDamageUpgrade);
}

// --- Looks and texts

void FeswickExtraAttacksHandler::ShowHelp()
{
    OverlayDef above;
    above.OffsetY = -150;
    above.Frame = extraAttacks;
    ShowCount(attacksOverlay, attacksGraphic, extraAttacks, above);
    OverlayDef below;
    below.SortBottom = true;
    // One kill gives frame 11, and five or more give 19. For no kills the frame doesn't matter,
    // because ShowCount hides the overlay.
    below.Frame = 9 + 2 * std::min(kills, 5); // five kills are all that its frames can show
    ShowCount(damageOverlay, damageGraphic, kills, below);
    effect->FireDescriptionUpdated();
    for (const EffectKeyHandler* const upgrade : {ExtraDamage(), LingeringDamage()})
        if (upgrade)
            upgrade->Parent().FireDescriptionUpdated();
}

// Creates the overlay at the first count and from then on changes it just when the frame differs.
// An overlay that has vanished meanwhile leaves shown empty, and the next count makes a new one.
void FeswickExtraAttacksHandler::ShowCount(
    Weak<OverlayGraphic>& shown, std::int32_t graphicID, std::int32_t count, const OverlayDef& look)
{
    if (count < 1) {
        HideOverlay(shown);
    } else if (!shown) {
        shown = &ShowOverlay(*hero, graphicID, look);
    } else if (shown->Properties.Frame != look.Frame) {
        shown->Properties.Frame = look.Frame;
        hero->OverlayUpdated(*shown);
    }
}

std::string FeswickExtraAttacksHandler::GetDescription() const
{
    // Singular and plural are chosen separately for the two numbers, and zero takes the plural: no
    // extra attacks from one other attack use the third text.
    const bool one = extraAttacks == 1, fromOne = otherAttacks == 1;
    const auto [key, english] = one && fromOne
        ? std::pair("feswick_extra_attacks_desc_1"_sym, "Next Attack: 1 Extra Attack, from 1 other Valdrun Attack")
        : one     ? std::pair("feswick_extra_attacks_desc_2"_sym,
                        "Next Attack: 1 Extra Attack, from $otherValdrunAttackCount other Valdrun Attacks")
        : fromOne ? std::pair("feswick_extra_attacks_desc_3"_sym,
                        "Next Attack: $extraAttacksCount Extra Attacks, from 1 other Valdrun Attack")
                  : std::pair("feswick_extra_attacks_desc_4"_sym,
                        "Next Attack: $extraAttacksCount Extra Attacks, from $otherValdrunAttackCount other Valdrun "
                        "Attacks");
    return Text(key, english, {{"$extraAttacksCount", extraAttacks}, {"$otherValdrunAttackCount", otherAttacks}});
}

std::string FeswickExtraAttacksHandler::GetExtraDamageDescription() const
{
    const EffectKeyHandler* const extra = ExtraDamage();
    if (!extra)
        return {};
    const std::string amount
        = engine::Utils::FormatBigNumber(extra->GetSampleEffectAmount() * kills + lingeringPercent, false, 4, 4, 3);
    return kills == 1
        ? Text("feswick_extra_damage_desc_1"_sym, "$amount% Extra Damage, from 1 Valdrun Kill", {{"$amount", amount}})
        : Text("feswick_extra_damage_desc_2"_sym, "$amount% Extra Damage, from $count Valdrun Kills",
              {{"$amount", amount}, {"$count", kills}});
}

}
