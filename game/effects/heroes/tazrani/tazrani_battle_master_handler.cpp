/*
 * Turns the monsters hit by each finished attack of the hero into stacks of the key at index 1.
 * The lifetime of the stacks is worked out anew every time, from the cooldown of her base attack,
 * even if another attack has ended. Without a base attack or a stacking key nothing happens.
 */
#include "game/effects/heroes/tazrani/tazrani_battle_master_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void TazraniBattleMasterHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&TazraniBattleMasterHandler::AttackEnded>(this));
}

void TazraniBattleMasterHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    constexpr std::int32_t demonSickness = 3433; // an upgrade
    EffectKeyHandler* const counted = effect->GetEffectKeyAtIndex(1);
    EffectStacks* const stacks = counted ? counted->Stacks() : nullptr;
    if (&attacker != hero || !hero->BaseAttack() || !stacks)
        return;
    // Half the cooldown, times the mastery keys: 6 seconds and a factor of 1 give 3. An upgrade
    // amount of 150 makes that 4.5, while a missing or zero one changes nothing.
    Quad seconds = hero->EffectKeys().GetEffectKeyValue("tazrani_mastery_of_battle"_sym, {}, 1,
                       EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams())
        * hero->BaseAttack()->CooldownTime() / 2;
    const EffectKeyHandler* const sickness
        = gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(demonSickness, 1);
    if (const Quad percent = sickness ? sickness->GetSampleEffectAmount() : 0; percent > 0)
        seconds *= percent / 100;
    // The new duration has to be in place before the timer is recalculated from it.
    stacks->Info().StackDuration = static_cast<float>(seconds);
    stacks->RecalculateTimer();
    stacks->AddStackCount(attack.HitMonsterCount());
}

}
