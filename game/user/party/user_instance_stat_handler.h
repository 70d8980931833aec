#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/party_stats.h"
#include "game/user/party/user_instance_data_handler.h"

#include <deque>

namespace game
{

class HeroDeedCounter;

// The result of boss fights for a party that stayed on a boss area offline. Lost: its bosses don't count as killed.
enum class BossFights { Won, Lost };

// One party's statistics, used like UserStatHandler: PartyStats has a public field for each. What is counted for the
// account is counted there.
//
// Its sources are split: user_instance_stat_handler.cpp (names, life, catch-up), _saving (what is saved) and _events
// (what the battle counts). HeroDeedCounter counts the deeds of single heroes.
class UserInstanceStatHandler : public UserInstanceDataHandler, public PartyStats
{
public:
    UserInstanceStatHandler(UserData&, QuellaneGameInstance&);

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void ResetData(bool gameWasActive) override;
    void Update(float elapsed, bool paused) override;
    void AddSaveData(Json& save, bool includeAll) override; // only what has changed since the last one
    void SaveFailed() override;
    std::int64_t GetFieldValue(Symbol name) const override;
    void SetFieldValue(Symbol name, std::int64_t value) override;

    void StatChanged(Symbol name, Quad amount = 1); // tells party and account
    Quad GetStatValue(Symbol name) const; // only statistics that the server defines, else 0: read fields directly
    bool SetStatValue(Symbol name, Quad value); // false: no field here, the account's was set
    void IncrementStatValue(Symbol name);
    void AddToStatValue(Symbol name, Quad amount);
    bool SetStatMax(Symbol name, Quad amount); // only when greater; whether it was
    // Change a statistic of the account, and tell the party, too.
    void CountForAccount(Symbol name, Quad amount = 1); // for a party in the background once it is saved
    void RaiseForAccount(Symbol name, Quad to = 1);

    std::int32_t SkovvalCombineAreas() const { return SkovvalVlorpAreas + SkovvalTribbAreas + SkovvalOzzelAreas; }
    Quad GetValdrunBaseDamageThisReset(std::int32_t heroID) const;
    Quad GetValdrunUltimateDamageThisReset(std::int32_t heroID) const;
    Quad GetValdrunTotalDamageThisReset(std::int32_t heroID) const;
    std::int32_t GetHighestBaseDamageValdrunThisReset() const; // the hero's id, or 0; so the next one
    std::int32_t GetHighestTotalDamageValdrunThisReset() const;
    void MonsterKilled(MonsterDef&, std::int32_t count = 1);
    void DoOfflineStatCatchup(std::int32_t firstArea, std::int32_t lastArea);
    void DoOfflineStatCatchupBySeconds(std::int32_t area, std::int32_t seconds, BossFights = BossFights::Won);
    void ClearInstrumentedStats();
    Json GetInstrumentationStats() const;

private:
    // The damage of a hero's attacks of one kind since the last reset.
    struct HeroDamage {
        Quad Amount;
        Symbol Stat;
    };
    using HeroDamages = Dictionary<std::int32_t, HeroDamage>; // by hero id
    struct GoldGain {
        std::int64_t Second = 0;
        Quad Amount;
    };

    UserStatHandler& Account() const;
    Quad FindValue(Symbol name) const;
    void CountMonsters(AreaLevel&, std::int32_t monsterID, std::int32_t count);
    Quad MeasureL120Gold() const;
    void UpdateL120Gold();

    // _saving
    void ReadKeyedStat(std::string_view key, const Json& value);
    Json GetAllStats() const;

    // _events
    void Listen();
    Quad PartyDPS(Quad unmeasured) const;
    void DPSChanged(ActiveCampaignData&);
    void UpdateHighestPercentDPSFromFemales();
    void ClickDamageChanged(ActiveCampaignData&);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void AreaFailed(ActiveCampaignData&, AreaLevel&);
    void MonsterOnScreen(ActiveCampaignData&, std::int32_t count);
    void MonsterWasKilled(ActiveCampaignData&, Monster&);
    void MonsterClicked(ActiveCampaignData&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    HeroDamage& EnsureDamage(HeroDamages&, std::int32_t heroID);
    void GoldWasGained(ActiveCampaignData&, Quad amount, bool now);
    void ForgetOldGold();
    void GoldChanged(ActiveCampaignData&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void Recovered(ActiveCampaignData&);
    void HeroBenched(ActiveCampaignData&);
    void HeroSlotChanged(ActiveCampaignData&);
    void HeroDamaged(ActiveCampaignData&, Hero&, double amount, double lost);
    void HealApplied(ActiveCampaignData&, Hero& healer, double amount, double gained);
    void EffectKeyChanged(ActiveCampaignData&, EffectKey&);
    void DistractionClicked(ActiveCampaignData&);
    void AdventureReset(ActiveCampaignData&, ResetInfo&);
    void RedRubiesFound(std::int32_t count);
    void SilverChestsFound(std::int32_t count);
    void GoldChestsFound(std::int32_t count);

    const Ref<HeroDeedCounter> deeds;
    base::Subscriptions listen;
    Dictionary<Symbol, Quad> serverStats; // by name
    HeroDamages baseDamage;
    HeroDamages ultimateDamage;
    std::deque<GoldGain> goldGains; // of the last minute
    double playTime = 0; // part of a second
    Set<Symbol> countedByReset; // each once, however often the reset is tried
    bool heroHasDied = false; // in this area, so going on is a recovery
    Quad initialL120Gold = -1; // as it was loaded
    engine::SimpleTimer l120GoldTimer;
    Json lastSavedStats; // as they went into the last save; empty after a failed one
};

}
