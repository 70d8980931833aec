#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/user/forward.h"

namespace game
{

enum class AnimateDPSMode { Default, DontAnimate, Animate };

// Owned by the party; there without an adventure too. As owner and target of effects it stands for "global".
class ActiveCampaignData : public base::Object, public IEffectSource, public IEffectOwner
{
public:
    QuellaneGameInstance& GameInstance() const;
    OstvarsGameController* GameController() const; // none until the party's Init
    ActiveCampaignEventDispatcher& EventDispatcher();
    EffectKeyCollection& EffectKeys();
    InstrumentationHandler& GetInstrumentationHandler();
    UserHeroHandler& HeroHandler(); // the account's
    AdventureDef* GetAdventureDef() const;
    AdventureDef* CurrentObjective() const; // the same one
    GameRules* CurrentRules() const;
    AreaLevel* CurrentArea() const; // none without an adventure
    FormationDef* GetFormationDef() const;
    // −1: none.
    std::int32_t CurrentAreaID() const;
    void SetCurrentAreaID(std::int32_t to);
    // Read, it is capped by the rules (highestAvailableAreaID isn't).
    std::int32_t HighestAvailableAreaLevel() const;
    void SetHighestAvailableAreaLevel(std::int32_t to);
    std::int32_t LoadTimeHighestAvailableAreaLevel() const;
    Quad Gold() const;
    void SetGold(Quad);
    void AddGold(Quad amount, bool gainedAtCurrentTime); // may be negative; told at the end of the pass
    void DoGoldUpdates(); // tells now
    Quad GoldGainedThisSession() const;
    void SetGoldGainedThisSession(Quad to);
    Quad ClickDamage() const;
    Quad GoldMultiplier() const;
    Quad PowerScore() const;
    Quad BaseDPS() const;
    Quad AttackBasedDPS() const;
    Quad ModifiedAttackBasedDPS() const;
    Quad DisplayModifiedAttackBasedDPS() const;
    Quad StaticAttackBasedDPS() const;
    Quad UltimateDamageDPS() const;
    std::optional<Quad> AveragedDPS() const;
    double CritChance() const; // a fraction
    double CritMultiplier() const;
    double GlobalUltimateDamageMultiplier() const;
    Hero* HighestHitHero() const;
    Quad HighestHitDamage() const;
    double HighestHitCooldown() const;
    double TimeSinceHighestHit() const; // seconds
    double HighestHitDecay() const; // what is left, 1 is all
    // For attacks without single hits.
    void ManuallySetBUD(HeroAttackInstance&, Quad amount, const CritInstance* = nullptr);
    // Call it after any change of effects; the figures are computed later in the pass.
    void DisplayValuesUpdated(
        AnimateDPSMode = AnimateDPSMode::Default, bool forceAnimateDPSValue = false, bool userActionEffect = false);
    void ForceDisplayValuesUpdate(); // at once
    bool AddEffectKey(EffectKey&, IEffectOwner* target); // false: no collection took it
    void RemoveEffectKey(EffectKey&);
    // For the kind Buff the party's own copies.
    std::vector<IEffectOwner*> DetermineCollectionOwners(const EffectKeyDef&, const Json& data, IEffectOwner* target);
    // Of an upgrade, buff, item or permanent hero effect, made when first asked; its parent is the campaign's.
    EffectKeyCollection& KeysOf(const IEffectSource&);
    void RetargetGameRuleGlobalEffects();
    Quad FutureClickLevelCost(std::int32_t levels) const;
    bool BuyClickLevels(std::int32_t levels); // false: too dear
    Quad ConsumeStoredClick();
    void AddStoredClick(Quad);
    Quad CalculateIdleGoldRateModified(bool includeBuffs, AreaLevel* area = nullptr); // none: the current
    Quad FailsafeGoldRate() const;
    Quad CalculateOfflineGoldMultiplier(bool includeBuffs);
    void SanityCheckGoldRateFromInstrumentedStats(Quad gold, double seconds, bool includeBuffs); // only reports
    double CalculateKillsPerSecondModified(AreaLevel&);
    double CalculateKillsPerSecondModified(AreaLevel&, Hero&, std::optional<Quad> monsterHealth); // one hero's
    Quad CalculateGlobalDPSMultiplier();
    Quad CalculateClickDamageFromDPSMod(); // a fraction
    Quad CalculateGlobalAbilityCooldownMod();
    Quad CalculateBonusIdolPercent();
    Quad GetBonusPatronCurrencyPercent() const; // fractions
    Quad GetAdditionalPatronChallengePoints(std::int32_t points) const;
    Quad GetCompanionBountyAmount(const EffectKeyQueryParams&) const; // percent
    bool GetIsFormationFull() const;
    void CheckAveragedDPSUpdate();
    Quad AdminGoldRatePerMinute() const;
    void Init(AdventureDef*, std::int32_t currentAreaID, std::int32_t highestAvailableAreaID);
    void SetGameController(OstvarsGameController&);
    void InitActive();
    void StartGoldTimer();
    void SetNewArea(AreaLevel&, OstvarsGameController&);
    void AreaCompleted(AreaLevel&);
    void Update(float elapsed);
    void ResetActive();
    void Clear();

    // It also keeps the adventure's area levels, see AdventureDef::GetAreaByLevel.

    base::Object& AsObject() override { return *this; }
};

}
