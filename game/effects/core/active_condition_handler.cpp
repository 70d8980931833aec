/*
 * Keeps the blocked flag of an effect key in step with a condition named in the key's data. Init
 * reads that data, AddEffect subscribes to the events that can change the answer, and each of them
 * leads to UpdateBlocked, which asks CheckCondition and tells the key if the answer is new.
 * Conditions about ultimates, upgrades or atonement come down to a count that is compared with a
 * number from the data. Two others depend on a hit and are left to whoever calls CheckCondition at
 * that moment.
 */
#include "game/effects/core/active_condition_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/actions/mark_for_death.h"
#include "game/effects/heroes/pazzu/ki_points_handler.h"
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

using engine::EnterFrameManager;

namespace
{

constexpr std::int32_t tuppard = 113;
constexpr std::int32_t kiPointsUpgrade = 902;

}

void ActiveConditionHandler::Init(EffectKey& key)
{
    effectKey = &key;
    details = key.Data()["active_condition"_sym];
    condition = SafeRead::GetSymbol(details, "condition"_sym);
}

// --- When it is asked again

void ActiveConditionHandler::AddEffect()
{
    const auto update = Bind<&ActiveConditionHandler::UpdateBlocked>(this);
    if (condition == "num_ultimates_on_cooldown"_sym)
        listen(campaignEvents->HeroAttackStarted, Bind<&ActiveConditionHandler::HeroAttackStarted>(this));
    else if (condition == "upgrade_targets_comp"_sym || condition == "match_upgrade_tag_comp"_sym)
        listen(campaignEvents->HeroSlotChanged, Bind<&ActiveConditionHandler::HeroSlotChanged>(this));
    else if (condition == "all_marked_for_death"_sym) {
        // AreAllMarkedForDeath compares marks with living monsters, so a change on either side can
        // turn the answer.
        listen(campaignEvents->DavrienneMarkedForDeathOrStunnedChanged, update);
        listen(campaignEvents->NumMonstersChanged, update);
    } else if (condition == "tuppard_atonement"_sym)
        listen(TuppardAtonementForThePastHandler::AtonementPointsChanged(),
            Bind<&ActiveConditionHandler::AtonementPointsChanged>(this));
    // Events report later changes; this call sets the flag for the state the battle is in now.
    UpdateBlocked();
}

// The listeners are gone by now, but the post-frame callback and recheckTimer were started outside
// the base class and could still call this handler. The key is freed whatever the condition says,
// since nothing here updates its flag afterwards.
void ActiveConditionHandler::RemoveEffect()
{
    EnterFrameManager::Instance().RemovePostFrame(this);
    recheckTimer.Stop();
    if (effectKey) {
        effectKey->UpdateBlockedByCondition(false);
        effectKey->AmountUpdated();
    }
}

void ActiveConditionHandler::HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    if (attack.IsUltimate())
        UpdateBlocked();
}

// Upgrades that choose their targets by tags reach the hero after this event.
void ActiveConditionHandler::HeroSlotChanged()
{
    UpdateBlocked();
    EnterFrameManager::Instance().AddPostFrame(this, Bind(this, [this] {
        // Taken off first, so that one slot change brings one late check and not one after each
        // frame.
        EnterFrameManager::Instance().RemovePostFrame(this);
        UpdateBlocked();
    }));
}

void ActiveConditionHandler::AtonementPointsChanged(ActiveCampaignData& campaign)
{
    // The event belongs to the class and not to one party, so points of another party's hero can
    // arrive here too.
    if (IsActiveCampaignDataFromThisGameInstance(campaign))
        UpdateBlocked();
}

// UpdateBlocked has no target to offer, and asking about ki points can spend them, so these two
// must stay out of it.
bool ActiveConditionHandler::IsAskedOnlyAtHits() const
{
    return condition == "target_affected_by_attack_dot"_sym || condition == "has_and_consumes_ki_points"_sym;
}

void ActiveConditionHandler::UpdateBlocked()
{
    if (!effectKey || !controller->Inited() || IsAskedOnlyAtHits())
        return;
    const bool blocked = !CheckCondition();
    // Only a turn of the answer is passed on: if a count goes from 3 to 4 and the condition still
    // holds, the key hears nothing.
    if (blocked == effectKey->BlockedByCondition())
        return;
    effectKey->UpdateBlockedByCondition(blocked);
    effectKey->AmountUpdated();
}

// --- The conditions

bool ActiveConditionHandler::CheckCondition(Monster* target)
{
    if (!controller->Inited())
        return false;
    if (condition == "all_marked_for_death"_sym)
        return AreAllMarkedForDeath();
    if (condition == "target_affected_by_attack_dot"_sym) {
        Set<std::int32_t> attacks;
        if (target)
            target->GetDoTAttackSources(attacks);
        return details.Has("attack_id"_sym) && attacks.Contains(SafeRead::Int(details, "attack_id"_sym));
    }
    if (condition == "has_and_consumes_ki_points"_sym) {
        // The answer comes from the call that spends the points, so asking twice for one hit could
        // spend twice.
        auto* const points = gameInstance->HeroHandler().GetUpgradeHandler<KiPointsHandler>(kiPointsUpgrade);
        return points && points->ConsumeKiPoints(SafeRead::Int(details, "points"_sym));
    }
    // No count means that the condition can't be judged, and it fails. A count of 0 is an answer
    // like any other and goes into the comparison, say 0 against a "value" of 0.
    const std::optional<std::int32_t> count = CountForCondition();
    return count
        && engine::Utils::MakeComparison(
            *count, SafeRead::GetString(details, "comparison"_sym), SafeRead::Int(details, "value"_sym));
}

std::optional<std::int32_t> ActiveConditionHandler::CountForCondition()
{
    if (condition == "num_ultimates_on_cooldown"_sym)
        return CountUltimatesOnCooldown();
    if (condition == "tuppard_atonement"_sym) {
        const FormationSlot* const slot = formation->GetSlotByHeroID(tuppard);
        return slot ? TuppardAtonementForThePastHandler::GetAtonementPoints(slot->GetHero()) : 0;
    }
    UpgradeDef* const upgrade = GetUpgrade();
    if (!upgrade || !details.Has("value"_sym))
        return {};
    if (condition == "upgrade_targets_comp"_sym)
        return CountSlots([&](Hero& hero) { return hero.IncomingUpgrades().HasSource(upgrade); });
    if (condition == "match_upgrade_tag_comp"_sym)
        if (const auto tags = upgrade->TryGetAnyTagFilter())
            return CountSlots([&](Hero& hero) { return hero.ParseTagExpression(*tags); });
    return {};
}

std::int32_t ActiveConditionHandler::CountSlots(const std::function<bool(Hero&)>& test) const
{
    return static_cast<std::int32_t>(std::ranges::count_if(
        formation->Slots(), [&](FormationSlot* slot) { return slot->GetHero() && test(*slot->GetHero()); }));
}

// Finds the count and the longest remaining cooldown in one pass. With cooldowns of 4 and 9
// seconds and a third ultimate ready, count is 2 and longest is 9.
std::int32_t ActiveConditionHandler::CountUltimatesOnCooldown()
{
    float longest = 0;
    const std::int32_t count = CountSlots([&](Hero& hero) {
        const AttackDef* const ultimate = hero.UltimateAttack();
        if (!ultimate || ultimate->Ready())
            return false;
        longest = std::max(longest, ultimate->CooldownTimer());
        return true;
    });
    // With nothing cooling down, longest stays 0 and no timer starts; the next ultimate gets the
    // checks going again through HeroAttackStarted.
    if (longest > 0)
        recheckTimer.Start(longest, Bind<&ActiveConditionHandler::UpdateBlocked>(this));
    return count;
}

bool ActiveConditionHandler::AreAllMarkedForDeath() const
{
    // Compares two totals instead of looking for a mark on each monster: 5 alive and 4 marked
    // fails, 5 and 5 holds, and so does 0 and 0.
    const auto alive = std::ranges::count_if(controller->GetArea().ActiveMonsters(),
        [](const Ref<Monster>& monster) { return monster->Active() && monster->IsAlive(); });
    return alive == MarkForDeath::GetNumMarkedForDeathMonsters(*activeCampaign);
}

UpgradeDef* ActiveConditionHandler::GetUpgrade() const
{
    return OstvarsObjects::GetThisAs<UpgradeDef>(effectKey ? effectKey->FirstCollection() : nullptr);
}

}
