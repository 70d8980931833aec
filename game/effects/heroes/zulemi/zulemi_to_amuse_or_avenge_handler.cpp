/*
 * Keeps a stack count that rises by one for a base attack about to kill and falls by one for any
 * other base attack, and turns it into two opposed buffs of the same effect. Attacks touch only
 * the stacks; the stack update event then recomputes both buffs and the overlay's frame. Without a
 * hero and effect stacks nothing is set up.
 */
#include "game/effects/heroes/zulemi/zulemi_to_amuse_or_avenge_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

namespace
{

constexpr std::int32_t overlayGraphic = 15115;
constexpr std::int32_t damageKey = 1, questKey = 2; // of the effect

}

void ZulemiToAmuseOrAvengeHandler::AddEffect()
{
    using H = ZulemiToAmuseOrAvengeHandler;
    if (!hero || !effectStacks)
        return;
    OverlayDef look;
    look.GraphicID = overlayGraphic;
    look.OffsetY = -50;
    overlay = &ShowOverlay(*hero, overlayGraphic, look);
    // Run once by hand, before the listener exists, so that buffs and frame fit the present count
    // from the start.
    StacksChanged();
    listen(campaignEvents->HeroAttackDamageCalculated, Bind<&H::AttackComes>(this));
    listen(effectStacks->OnStacksUpdated, Bind<&H::StacksChanged>(this));
}

void ZulemiToAmuseOrAvengeHandler::RemoveEffect()
{
    SetBuffs(0, 0);
}

void ZulemiToAmuseOrAvengeHandler::AttackComes(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || attack.IsUltimate())
        return;
    const auto willDie = [&attack](const Ref<TargetInfo>& one) {
        const Monster* const monster = one->Target ? one->Target->GetMonster() : nullptr;
        return monster && one->Target->DamageWillHit()
            && monster->Health() <= attack.CalculatedDamage() * monster->GetTakeDamageMod();
    };
    // One doomed target is enough, and several still add a single stack. With no targets any_of is
    // false and a stack is lost.
    if (std::ranges::any_of(attack.TargetSource()->Targets(), willDie))
        effectStacks->AddStackCount(1);
    else
        effectStacks->RemoveStacks(1);
}

void ZulemiToAmuseOrAvengeHandler::StacksChanged()
{
    const std::int64_t now = effectStacks->StackCount();
    // With a maximum of 10, 4 initial stacks and 3 now, damage gets 7 and quest gets -1, which
    // SetBuffs raises to 0.
    SetBuffs(effectStacks->MaxStacks().value_or(0) - now, now - effectStacks->Info().InitialStacks);
    if (overlay) {
        overlay->Properties.Frame = static_cast<std::int32_t>(now);
        hero->OverlayUpdated(*overlay);
    }
}

void ZulemiToAmuseOrAvengeHandler::SetBuffs(std::int64_t damage, std::int64_t quest)
{
    for (const auto& [index, count] : {std::pair(damageKey, damage), std::pair(questKey, quest)}) {
        const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index);
        if (buff && buff->Stacks())
            buff->Stacks()->SetStackCount(static_cast<double>(std::max<std::int64_t>(0, count)));
    }
}

}
