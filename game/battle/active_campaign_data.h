#pragma once

#include "engine/core/simple_timer.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/user/forward.h"

namespace game
{

enum class AnimateDPSMode { Default, DontAnimate, Animate };

// The running adventure of a party: gold, damage, areas, events and the effects that act on all. The party owns it for
// the whole run, and has it without an adventure too.
//
// Its sources are split by subject: active_campaign_data.cpp (set-up, areas, gold), active_campaign_damage.cpp (damage
// per second, highest hit), active_campaign_rates.cpp (gold and kills over time, offline too) and
// active_campaign_effect_keys.cpp.
class ActiveCampaignData : public base::Object, public IEffectSource, public IEffectOwner
{
public:
    explicit ActiveCampaignData(QuellaneGameInstance&);

    QuellaneGameInstance& GameInstance() const;
    OstvarsGameController* GameController() const; // none until the party is initialised
    ActiveCampaignEventDispatcher& EventDispatcher() { return *events; }
    EffectKeyCollection& EffectKeys() override; // every slot and hero of the party sees them
    InstrumentationHandler& GetInstrumentationHandler();
    UserHeroHandler& HeroHandler() const; // the account's

    // The adventure; none without one
    AdventureDef* GetAdventureDef() const;
    AdventureDef* CurrentObjective() const; // another name for GetAdventureDef
    GameRules* CurrentRules() const { return rules; }
    AreaLevel* CurrentArea() const;
    FormationDef* GetFormationDef() const;
    void SetCurrentArea(AreaLevel&); // sets the area's number too
    std::int32_t CurrentAreaID() const; // the area's number, −1 for none
    void SetCurrentAreaID(std::int32_t);
    std::int32_t HighestAvailableAreaLevel() const; // at most what the rules allow
    void SetHighestAvailableAreaLevel(std::int32_t);
    std::int32_t LoadTimeHighestAvailableAreaLevel() const;
    bool GetIsFormationFull() const;

    // Gold
    Quad Gold() const;
    void SetGold(Quad);
    void AddGold(Quad amount, bool gainedAtCurrentTime); // may be negative; events follow at the end of the pass
    void DoGoldUpdates(); // raises them now
    Quad GoldMultiplier() const;
    Quad GoldGainedThisSession() const;
    void SetGoldGainedThisSession(Quad);

    // Values that are shown. Call DisplayValuesUpdated after any change of effects, heroes or levels: they are computed
    // anew once, later in the pass.
    void DisplayValuesUpdated(
        AnimateDPSMode = AnimateDPSMode::Default, bool forceAnimateDPSValue = false, bool userActionEffect = false);
    void ForceDisplayValuesUpdate(); // at once, not at the end of the pass
    Quad BaseDPS() const;
    Quad AttackBasedDPS() const { return attackBasedDPS; }
    Quad ModifiedAttackBasedDPS() const;
    Quad DisplayModifiedAttackBasedDPS() const;
    Quad StaticAttackBasedDPS() const;
    std::optional<Quad> AveragedDPS() const; // measured
    void CheckAveragedDPSUpdate();
    Quad PowerScore() const;
    Quad ClickDamage() const;
    double CritChance() const; // of clicks, 0 to 1
    double CritMultiplier() const;

    // Ultimates deal damage by the party's highest hit, which loses its worth with time.
    Quad UltimateDamageDPS() const;
    double GlobalUltimateDamageMultiplier() const;
    Hero* HighestHitHero() const; // or none
    Quad HighestHitDamage() const;
    double HighestHitCooldown() const;
    double TimeSinceHighestHit() const; // seconds
    double HighestHitDecay() const; // what is left of it, from 1 down
    void ManuallySetBUD(HeroAttackInstance&, Quad amount, const CritInstance* = nullptr); // for attacks without hits

    // Clicks
    Quad FutureClickLevelCost(std::int32_t levels) const;
    bool BuyClickLevels(std::int32_t levels); // false if the gold doesn't suffice
    void AddStoredClick(Quad);
    Quad ConsumeStoredClick();

    // Effect keys. Only the runtime of effects calls these: everybody else makes an Effect.
    bool AddEffectKey(EffectKey&, IEffectOwner* target); // false if no collection took it
    void RemoveEffectKey(EffectKey&);
    std::vector<IEffectOwner*> DetermineCollectionOwners(const EffectKeyDef&, const Json& data, IEffectOwner* target);
    // The keys that the party keeps for an upgrade, buff, item or permanent hero effect, made at the first call.
    EffectKeyCollection& KeysOf(const IEffectSource&);
    EffectKeyCollection& KeysHere(IEffectOwner&); // the party's keys of the owner, or the owner's own
    void RetargetGameRuleGlobalEffects();

    // Rates, for the catch-up and for rewards
    Quad CalculateIdleGoldRateModified(bool includeBuffs, AreaLevel* = nullptr); // without an area: the current one
    Quad CalculateOfflineGoldMultiplier(bool includeBuffs);
    Quad FailsafeGoldRate() const;
    void SanityCheckGoldRateFromInstrumentedStats(Quad gold, double seconds, bool includeBuffs); // only reports
    double CalculateKillsPerSecondModified(AreaLevel&);
    double CalculateKillsPerSecondModified(AreaLevel&, Hero&, std::optional<Quad> monsterHealth); // of one hero
    Quad CalculateGlobalDPSMultiplier();
    Quad CalculateClickDamageFromDPSMod(); // a fraction
    Quad CalculateGlobalAbilityCooldownMod();
    Quad CalculateBonusIdolPercent();
    Quad GetBonusPatronCurrencyPercent() const; // a fraction
    Quad GetAdditionalPatronChallengePoints(std::int32_t points) const;
    Quad GetCompanionBountyAmount(const EffectKeyQueryParams&) const; // percent
    Quad AdminGoldRatePerMinute() const;

    // For the party and its controller
    void Init(AdventureDef*, std::int32_t currentAreaID, std::int32_t highestAvailableAreaID);
    void SetGameController(OstvarsGameController&);
    void InitActive();
    void SetNewArea(AreaLevel&, OstvarsGameController&);
    void AreaCompleted(AreaLevel&);
    void Update(float elapsed);
    void ResetActive();
    void Clear();

    // The levels that AdventureDef::GetAreaByLevel has made for the party
    Dictionary<std::int32_t, Ref<AreaLevel>>& AreaLevels() { return areaLevels; }

    base::Object& AsObject() override { return *this; }

private:
    enum class UltDecayMode { Original, Exponential };
    // The rule "ultimate_damage_params": how ultimates follow from the highest hit.
    struct UltimateRule {
        UltDecayMode Mode{};
        double MinHighestHitMultiplier = 0.1;
        double FalloffExponent = 5;
        double FalloffCooldownMultiplier = 1;
        bool BasedOnDPS = true;
        double GlobalDamageMultiplier = 1;
        double MinDPS = 100;
        double FalloffExponent2 = 10;
        double FalloffDelay = 15;
        double FalloffPeriod = 15;
    };

    const std::vector<Hero*>& Heroes() const; // of the party
    void DoDisplayValuesUpdate();
    bool CountUpNumbers() const { return animateDPS != AnimateDPSMode::DontAnimate; }

    Quad CalculateClickDamage() const;
    double CalculateCritChance() const;
    double CalculateCritMultiplier() const;
    Quad CalculateGoldMultiplier() const;
    void SetClickDamage(Quad);
    Quad PercentOfStoredClicks(Symbol amountKey) const; // a fraction

    void StartDamageRates();
    void UpdateDPS();
    void UpdateStaticDPS();
    void DoModifiedDPSUpdate(bool baseDPSUpdated);
    void CheckModifiedDPS();
    Quad CalculateModifiedDPS() const;
    Quad CalculateStaticDPS() const;
    std::optional<Quad> MeasureAveragedDPS() const;
    void ReadUltimateRule();
    double CalculateHighestHitDecay(double seconds) const;
    void UpdateTimeSinceHighestHit(float elapsed);
    Quad HighestHitScaledDamage() const;
    void SingleTargetHit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&, Quad damage);
    void RecordHit(HeroAttackInstance&, Quad damage);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);

    struct KillsPerSecondInfo;
    static void AllowRateReports();
    Quad CalculateGoldRateAt(AreaLevel&, bool includeBuffs);
    Quad CalculateIdleGoldRate(std::int32_t minimumLevel, bool includeBuffs); // unless rates are measured
    std::int32_t CalculateHighestIdleArea(bool includeBuffs); // where a wave is dead before the next comes
    Quad GetOfflineDPS(bool includeBuffs);
    Quad CalculateOfflineDPS(bool includeBuffs) const;
    double CalculateKillsPerSecond(AreaLevel&, const KillsPerSecondInfo&, Quad monsterHealth);
    double ClampedKillRate(AreaLevel&, double rate);

    void SetupGameChangeGlobalEffects();
    void RemoveGameChangeGlobalEffects();
    void ShowGlobalEffectBoxes();
    void UpdateGlobalEffectBox(Effect&);
    void ClearGlobalEffectBoxes();

    QuellaneGameInstance& gameInstance;
    OstvarsGameController* gameController = nullptr;
    const Ref<ActiveCampaignEventDispatcher> events;
    const Ref<EffectKeyCollection> effectKeys;
    const Ref<InstrumentationHandler> instrumentation;

    AdventureDef* adventure = nullptr;
    Ref<GameRules> rules;
    Ref<AreaLevel> currentArea;
    Dictionary<std::int32_t, Ref<AreaLevel>> areaLevels;
    std::int32_t currentAreaID = 1;
    std::int32_t highestAvailableAreaID = 1;
    std::int32_t loadTimeHighestAvailableAreaID = 1;

    Quad gold;
    Quad goldChanged; // since the last announcement
    Quad goldGained; // since the last announcement
    Quad goldGainedThisSession;
    Quad goldGainedSinceAdminReset;
    double secondsSinceAdminReset = 0;

    Quad clickDamage;
    Quad storedClick;
    Quad goldMultiplier = 1;
    double critChance = 0.01;
    double critMultiplier = 2;

    bool displayValuesNeedUpdate = true;
    bool userActionEffectUpdate = false;
    bool animateDPSLocked = false; // until the values are computed
    AnimateDPSMode animateDPS{};

    Quad baseDPS;
    Quad attackBasedDPS;
    Quad modifiedAttackBasedDPS;
    Quad displayModifiedAttackBasedDPS;
    Quad staticAttackBasedDPS;
    std::optional<Quad> averagedDPS = Quad();
    Quad powerScore;
    engine::SimpleTimer modifiedDPSTimer;
    bool hearsHits = false;

    UltimateRule ultimateRule;
    Hero* highestHitHero = nullptr;
    Quad highestHitDamage;
    double highestHitCooldown = 0;
    double timeSinceHighestHit = 0;
    double shortestUltimateCooldown = 0; // at the time of the highest hit
    mutable double highestHitDecay = 1;
    mutable double decayedSeconds = -1; // that highestHitDecay was calculated for; -1: not yet

    bool needsOfflineDPSUpdate = true;
    Quad offlineDPS;
    Quad offlineDPSWithBuffs;

    std::vector<Ref<Effect>> globalEffects; // of the adventure's rules
    Dictionary<Weak<Effect>, Weak<ActiveBuffBox>> globalEffectBoxes;

    struct DefinitionKeys {
        Ref<IEffectOwner> Owner;
        Ref<EffectKeyCollection> Keys;
    };
    Dictionary<std::uint64_t, DefinitionKeys> definitionKeys;
};

}
