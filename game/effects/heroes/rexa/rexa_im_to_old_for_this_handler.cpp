/*
 * Drives two things from battle events: the mood, which switches the spawn key on and off, and the
 * account's count of areas. SetSpawnDelay writes the reduction into the spawn key, while
 * MonstersChanged schedules ChangeMood, which passes the result to the base class. The count grows
 * through CountAreas and falls back to 0 through StartOver, either because she turns patient again
 * or because the bonus check fails. Mood and bonus check each wait in a timer of their own.
 */
#include "game/effects/heroes/rexa/rexa_im_to_old_for_this_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t goodExampleUpgrade = 7177, areasWanted = 100;
constexpr float delay = 0.3f; // joins changes that follow each other at once

}

RexaImToOldForThisHandler::RexaImToOldForThisHandler() : RexaImpatience("decrease_monster_spawn_delay_mult"_sym) { }

void RexaImToOldForThisHandler::AddEffect()
{
    using H = RexaImToOldForThisHandler;
    if (!hero)
        return;
    // An empty value differs from any amount, so SetSpawnDelay writes the reduction again even if
    // the amount is the same as when the effect was last added.
    sass.reset();
    SetSpawnDelay();
    MonstersChanged();
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    listen(campaignEvents->NumMonstersChanged, Bind<&H::MonstersChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::MonstersChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::AreasSkipped>(this));
    listen(campaignEvents->FormationAbilityBonusChanged, Bind<&H::BonusChanged>(this));
}

bool RexaImToOldForThisHandler::HasSpawnDelayReduction(Hero* of)
{
    const auto* const handler = GetHandler<RexaImToOldForThisHandler>(of);
    return handler && handler->IsImpatient();
}

// --- Her mood

void RexaImToOldForThisHandler::AmountChanged(EffectKeyCollection&, EffectKey& changed)
{
    if (&changed == effectKey.Get())
        SetSpawnDelay();
}

void RexaImToOldForThisHandler::SetSpawnDelay()
{
    const Quad now = Quad::Round(effectKey->GetDefaultComputedAmount());
    if (std::exchange(sass, now) == now)
        return;
    if (EffectKeyHandler* const spawns = SpawnKey()) {
        // An amount of 100 gives (1 - 1 / 2) * 100 = 50, and 300 gives 75. The reduction nears 100
        // as the amount grows, so the delay shrinks without turning negative.
        const Quad reduction = (1 - 1 / (1 + now / 100)) * 100;
        spawns->SetEffectAmount(reduction);
        spawns->Parent().CustomDescriptionData().Set("amount___2"_sym, reduction.ToString());
        spawns->Parent().FireDescriptionUpdated();
    }
    MonstersChanged();
}

void RexaImToOldForThisHandler::MonstersChanged()
{
    // Whether few monsters are there is read now, when the lambda is made, not when the timer
    // ends. A further call within the delay brings its own fresh answer.
    StartTimer(mood, delay, Bind(this, [this, toImpatient = SeesFewMonsters()] { ChangeMood(toImpatient); }));
}

void RexaImToOldForThisHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && attack.GetAttackDef() && !attack.IsUltimate())
        MonstersChanged();
}

void RexaImToOldForThisHandler::ChangeMood(bool toImpatient)
{
    // A change refused here isn't remembered. AttackEnded looks at the monsters again after each
    // of her attacks that isn't an ultimate, and so makes up for it.
    if (hero->Attacking() && !SafeRead::Bool(Data(), "can_interrupt_attack"_sym, true))
        return;
    // This must come before SetImpatient, while IsImpatient still tells the old mood. Turning
    // impatient, or staying as she is, costs no areas.
    if (IsImpatient() && !toImpatient)
        StartOver();
    SetImpatient(toImpatient);
}

// --- The achievement

void RexaImToOldForThisHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // CatchUp counts those areas
        CountAreas(1);
}

void RexaImToOldForThisHandler::AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to)
{
    // A skip from area 10 to 15 counts 5. A move backwards gives a negative number, which
    // CountAreas doesn't add.
    CountAreas(to - from);
}

void RexaImToOldForThisHandler::CatchUp(const OfflineSpan& span)
{
    CountAreas(span.EndArea - span.StartArea);
}

void RexaImToOldForThisHandler::CountAreas(std::int32_t more)
{
    if (more > 0)
        StatHandlerInstanced().CountForAccount("RexaMyWorkHereIsDone"_sym, more);
    // The bonus is checked after the areas are added, so a failed check takes away these areas
    // too.
    BonusChanged();
}

void RexaImToOldForThisHandler::BonusChanged()
{
    StartTimer(bonus, delay, Bind(this, [this] {
        if (!GivesMuchBonus())
            StartOver();
    }));
}

bool RexaImToOldForThisHandler::GivesMuchBonus() const
{
    constexpr std::int32_t much = 5; // stacks
    const EffectKeyHandler* const example = hero->GetUpgradeEffectKeyHandler(goodExampleUpgrade, 1);
    // If the upgrade, this key or its stack function is missing, the answer is no and BonusChanged
    // starts the count over.
    const EffectKeyHandler* const counted
        = example ? example->Parent().GetEffectKeyByKey("hero_dps_multiplier_mult"_sym) : nullptr;
    const StackFunction count = counted ? counted->StackCalculator() : StackFunction();
    // A count function exists only if example does, so the && also keeps a null example from being
    // used.
    return count && std::ranges::any_of(example->GetAllCachedSlotTargets(), [&](const FormationSlot* slot) {
        Hero* const target = slot->GetHero();
        EffectKey* const key = target ? target->EffectKeys()
                                            .GetEffectKeysFromEffect(example->Parent(), ParentMode::IncludeParents)
                                            .FirstOrDefault()
                                      : nullptr;
        // One hero with enough stacks will do: 6 pass, 5 don't.
        return key
            && count(key, controller->ControllerQueryParams(), example->Parent().Owner(), 0, activeCampaign) > much;
    });
}

void RexaImToOldForThisHandler::StartOver()
{
    // Once 100 areas are reached the count is no longer reset. An instance in the background
    // doesn't reset it either, since the stat belongs to the account and not to one party.
    if (StatHandler().RexaMyWorkHereIsDone < areasWanted && gameInstance->IsForgroundInstance())
        SetCompletedAreas(0);
}

void RexaImToOldForThisHandler::SetCompletedAreas(std::int32_t to)
{
    // StartOver may run many times in a row, so the change is announced only when the value really
    // differs.
    if (std::exchange(StatHandler().RexaMyWorkHereIsDone, to) != to)
        StatHandler().StatChanged("RexaMyWorkHereIsDone"_sym);
}

}
