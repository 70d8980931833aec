#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// One entry of a definition's "effect_keys": the key's name and how it is targeted, timed, stacked and described. The
// definition owns it. Running effects get their party's copy from EffectKeyHandler::GetEffectKeyParams and may change
// it.
//
// A Ref or an optional is none, and a text or Symbol empty, when the entry doesn't say anything about it.
class EffectKeyParams : public base::Object
{
public:
    EffectKeyParams(EffectDef&, const Json& entry);
    EffectKeyParams(EffectDef&, std::string_view effectString, const Json& entry);

    Ref<EffectKeyParams> Copy(EffectDef&) const; // for a copy of its definition

    const Json& Data() const; // the entry
    EffectKeyData& SharedData() const { return *data; } // of all effects that use these parameters
    // The copy that a party's effects share and may change. A definition made for a single effect has none.
    EffectKeyParams& OfParty(const OstvarsGameController*);

    EffectDef* ParentEffectDef = nullptr;
    EffectKeyDef* Def = nullptr; // never none
    Symbol OriginalEffectKey; // "hero_dps_mult"
    std::string OriginalEffectString; // "hero_dps_mult,100"

    // Targets
    Ref<EffectTargetParams> Target;
    std::vector<Ref<EffectFilterParams>> TargetFilters;
    std::optional<std::int32_t> ForRandomTargets; // how many of them get the key
    std::optional<std::int32_t> TargetLevelNumPerHero;
    std::optional<bool> SticksToTarget;
    bool SplitEffectAmount = false; // the targets share the amount
    bool SingleInstanceOnly = false; // one key of its kind for each slot
    bool TargetDeadHeroes = true;
    bool TargetEscorts = true;
    bool TargetEmptySlots = true;
    bool FormationArrowsForEffectedOnly = false;
    // Changes after which the effect collects its targets anew
    bool RetargetWhenAnyHeroSlotChanged = false;
    std::vector<std::int32_t> RetargetWhenSlotChangedHeroIds;
    std::vector<std::int32_t> RetargetWhenUpgradePurchasedIds;
    Set<Symbol> RetargetWhenASIFeatChangedStatNames;
    Set<Symbol> RetargetWhenAbilityScoreChangedStatNames;

    // When it acts
    std::string OnTrigger; // a trigger's name, then its parameters after commas
    Ref<EffectApplyTimerInfo> TimerInfo;
    std::optional<float> ForTime; // seconds
    std::optional<EffectKeyTimeStacking> TimeStacking;
    bool StackAcrossEffects = false;
    bool ApplyManually = false; // an ability handler applies it
    bool AlwaysOn = false; // whatever state its owner is in
    bool TurnOffWhenBenched = false;
    Ref<SaveThrowInfo> SaveThrow;

    // Amount and stacks
    Ref<EffectStackInfo> StackInfo;
    bool StacksMultiply = false;
    Symbol AmountFuncName;
    Symbol StackFuncName;
    std::string AmountExpression;
    std::string AmountExpressionStacks;
    std::string AmountExpressionBonus;
    std::optional<Quad> EffectCap;
    bool OutgoingBuffs = true;
    double StaticBaseDPSValue = 0;
    bool UseComputedAmountForStaticDPS = false;
    // An amount that changes with time
    std::vector<Json> AmountTweens; // each with "from", "to" and "time"
    std::optional<std::pair<double, double>> TweenResetRange; // starts anew after so many seconds
    bool RepeatTween = false;
    bool TweenDPS = true;
    // An amount that grows with a level
    Ref<EffectStringLevelingParamInfo> EffectLevelInfo;
    Ref<LevelGrowth> Growth;
    std::string LevelParamReplacementKey() const;

    // Description
    std::optional<std::string> OverrideKeyDescription;
    std::int32_t DescForcedOrder = -1;
    bool ShowDescription = true;
    bool ShowOutgoing = true;
    bool ShowIncoming = true;
    bool ShowOnOwner = true;
    bool ShowStatsOnOwner = true;
    bool ShowStatsOnReceiver = false;
    bool ShowStacks = false;
    std::optional<bool> ForceShowBonus;
    bool UseComputedAmountForDescription = false;

private:
    void ReadData(const Json& entry);
    void ReadTweens(const Json& entry);

    Ref<EffectKeyData> data;
    std::vector<std::pair<Weak<const OstvarsGameController>, Ref<EffectKeyParams>>> copies; // one for each party
};

}
