/*
 * Keeps which achievements are unlocked and what they do in the parties. ReadData takes the
 * account's bits apart, InitActive fills in the progress and unlocks what has been reached, and
 * StatChanged then follows the statistics until ResetActive. Unlocking goes through
 * CheckAchievementUnlocked, which adds effects to the parties already running; InstanceActivated
 * does so for a party that starts later. Simple damage bonuses are multiplied into one effect per
 * party, the others get an effect of their own.
 */
#include "game/user/account/user_achievement_handler.h"

#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t bitsInNumber = 64;

const Dictionary<std::int32_t, Ref<AchievementDef>>& AllAchievements()
{
    return OstvarsGameDataSet::Instance().AchievementDefines();
}

}

Quad UserAchievementHandler::GetCachedGlobalDPSAmountForGameInstance(std::int32_t partyID) const
{
    return globalDPSByParty.Get(partyID);
}

// --- Reading and saving. Unlocked ids are the bits of a list of 64-bit numbers.

void UserAchievementHandler::ReadData(const Json& details)
{
    byStat.Clear(); // the definitions may be newer than at the last reading
    for (const auto& [id, def] : AllAchievements())
        byStat[def->AchievementStatName].push_back(def);
    values.Clear();
    unlocked.Clear();
    unknown.Clear();
    const std::vector<std::int64_t> bits = SafeRead::ListLong(details, "achievement"_sym);
    // Id 67 is bit 3 of number 1, as 67 / 64 = 1 and 67 % 64 = 3. Known ids go to completedBefore
    // and not straight to unlocked, because CheckAchievementUnlocked stops at an id that is
    // already unlocked and would add no effects for it.
    for (std::int32_t id = 0; id < std::ssize(bits) * bitsInNumber; ++id)
        if (std::uint64_t(bits[std::size_t(id / bitsInNumber)]) >> id % bitsInNumber & 1)
            (AllAchievements().Contains(id) ? completedBefore : unknown).Add(id);
}

void UserAchievementHandler::AddSaveData(Json& save, bool)
{
    std::vector<std::uint64_t> bits;
    for (const Set<std::int32_t>* const ids : {&unlocked, &unknown})
        for (const std::int32_t id : *ids) {
            const auto number = std::size_t(id / bitsInNumber);
            // Numbers skipped by growing are 0: if 130 is the lowest id, numbers 0 and 1 stay
            // empty and bit 2 of number 2 is set.
            bits.resize(std::max(bits.size(), number + 1));
            bits[number] |= std::uint64_t(1) << id % bitsInNumber;
        }
    Json list = Json::List();
    for (const std::uint64_t number : bits)
        list.Append(std::int64_t(number));
    save.Set("achievement"_sym, std::move(list));
}

// --- Unlocking

void UserAchievementHandler::InitActive()
{
    UserStatHandler& stats = ParentUser().StatHandler();
    values.Clear();
    for (const auto& [id, def] : AllAchievements()) {
        // An achievement completed before gets its required value as progress, so it does not
        // depend on what the statistic says now.
        values[id] = completedBefore.Contains(id) ? def->RequiredAchievementValue
                                                  : stats.GetStatValue(def->AchievementStatName);
        CheckAchievementUnlocked(*def, Tell::Nobody);
    }
    stats.AchievementsUnlocked = NumUnlockedAchievements();
    // Attached last, so that values is filled before the first change arrives.
    ParentUser().EventDispatcher().StatChanged.Add(Bind<&UserAchievementHandler::StatChanged>(this));
}

void UserAchievementHandler::ResetActive()
{
    ParentUser().EventDispatcher().StatChanged.Remove(Bind<&UserAchievementHandler::StatChanged>(this));
    // The exchange empties the party's dictionary before its effects end. AddAchievementEffect
    // skips ids it finds there, so leftovers would keep the effects from being made again.
    for (auto& [party, ofParty] : effects)
        for (auto& [id, effect] : std::exchange(ofParty.byAchievement, {}))
            effect->UnApplyDestroy();
}

// Before the first reset nothing is unlocked during play, only when the account is loaded again.
void UserAchievementHandler::StatChanged(Symbol stat)
{
    const std::vector<AchievementDef*>* const watching = byStat.Find(stat);
    if (!watching)
        return;
    const UserStatHandler& stats = ParentUser().StatHandler();
    const Quad value = stats.GetStatValue(stat);
    for (AchievementDef* const def : *watching) {
        // Progress is also kept up to date for achievements that are already unlocked.
        values[def->ID] = value;
        if (IsAchievementUnlocked(def->ID))
            continue;
        ParentUser().EventDispatcher().FireAchievementUpdated(*def, value);
        if (stats.Resets != 0)
            CheckAchievementUnlocked(*def, Tell::Listeners);
    }
}

void UserAchievementHandler::CheckAchievementUnlocked(AchievementDef& def, Tell tell)
{
    const Quad* const value = values.Find(def.ID);
    // The order matters: Add changes the set, so it may run only after the comparison has
    // succeeded. Its false for an id already present keeps events and effects from being repeated.
    if (!value || !engine::Utils::MakeComparison(*value, def.Comparison, def.RequiredAchievementValue)
        || !unlocked.Add(def.ID))
        return;
    if (tell == Tell::Listeners)
        ParentUser().EventDispatcher().FireAchievementUnlocked(def);
    // Parties without an inited controller are left out here; InstanceActivated gives them their
    // effects.
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (party->Controller() && party->Controller()->Inited())
            AddAchievementEffect(def, *party);
}

// --- Effects

void UserAchievementHandler::AddAchievementEffect(AchievementDef& def, QuellaneGameInstance& party)
{
    if (def.IsSimpleGlobalDPS()) {
        // Stored by achievement id, so a second party asking for the same achievement overwrites
        // the amount instead of counting it twice.
        globalDPSAmounts[def.ID] = SafeRead::Quad(def.GetEffectDef()->DescriptionData, "amount"_sym);
        RecalculateGlobalDPSEffect(party);
        return;
    }
    if (!def.GetEffectDef() || effects[&party].byAchievement.Contains(def.ID))
        return;
    const auto effect = New<Effect>(party.Controller(), &def, def.GetEffectDef(), &party.GetActiveCampaignData(), true);
    effects[&party].byAchievement[def.ID] = effect;
    effect->SetName(def.Name);
    effect->CheckRequirementsAndApply();
}

void UserAchievementHandler::RecalculateGlobalDPSEffect(QuellaneGameInstance& party)
{
    // Bonuses multiply: 10 and 20 percent give 1.1 * 1.2 = 1.32, so amount becomes 32. Without
    // bonuses the factor stays 1 and the amount is 0.
    Quad factor = 1;
    for (const auto& [id, percent] : globalDPSAmounts)
        factor *= 1 + percent / 100;
    const Quad amount = (factor - 1) * 100;

    Ref<Effect> effect = effects[&party].globalDPS;
    if (!effect) {
        const auto source = New<SimpleEffectSource>("Achievements");
        // Made with amount 0 once per party and then reused; the real amount is written below for
        // new and old effects alike.
        source->SetEffectDef(EffectDef::GetEffectDefFromString("global_dps_multiplier_mult,0"));
        effect = New<Effect>(
            party.Controller(), source.Get(), source->GetEffectDef(), &party.GetActiveCampaignData(), true);
        effects[&party].globalDPS = effect;
        effect->CheckRequirementsAndApply();
    }
    effect->BaseEffectKey().SetEffectAmount(amount);
    globalDPSByParty[party.GameInstanceId()] = amount;
    party.Events().FireAchievementGlobalDPSRecalculated(amount);
}

void UserAchievementHandler::InstanceActivated(QuellaneGameInstance& party)
{
    for (const auto& [id, def] : AllAchievements())
        if (IsAchievementUnlocked(id))
            AddAchievementEffect(*def, party);
    // Needed even after the loop, since a party without simple bonuses would otherwise have no
    // shared effect and no cached amount.
    RecalculateGlobalDPSEffect(party);
}

void UserAchievementHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    // Taken out of effects first, so the party's entry is already empty while its effects are
    // being ended.
    const PartyEffects ended = std::exchange(effects[&party], {});
    for (const auto& [id, effect] : ended.byAchievement)
        effect->UnApplyDestroy();
    if (ended.globalDPS)
        ended.globalDPS->UnApplyDestroy();
}

}
