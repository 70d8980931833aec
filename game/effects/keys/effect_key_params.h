#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// One entry of a definition's "effect_keys". The definition owns it; handlers see their party's copy and may write its
// fields.
class EffectKeyParams : public base::Object
{
public:
    EffectKeyParams(EffectDef&, const Json& entry);
    EffectKeyParams(EffectDef&, std::string_view effectString, const Json& entry);
    const Json& Data() const; // the entry
    EffectDef* ParentEffectDef = nullptr;
    EffectKeyDef* Def = nullptr; // never none
    Symbol OriginalEffectKey;
    std::string OriginalEffectString;
    std::string LevelParamReplacementKey() const; // empty for none
    Ref<EffectStringLevelingParamInfo> EffectLevelInfo;
    Ref<LevelGrowth> Growth;
    Ref<EffectTargetParams> Target;
    std::vector<Ref<EffectFilterParams>> TargetFilters;
    Ref<EffectStackInfo> StackInfo;
    Ref<EffectApplyTimerInfo> TimerInfo;
    Ref<SaveThrowInfo> SaveThrow; // none when absent
    std::optional<bool> SticksToTarget;
    std::optional<bool> ForceShowBonus;
    std::optional<std::int32_t> ForRandomTargets;
    std::optional<std::int32_t> TargetLevelNumPerHero;
    std::optional<float> ForTime;
    std::optional<EffectKeyTimeStacking> TimeStacking;
    std::optional<Quad> EffectCap;
    std::optional<std::string> OverrideKeyDescription;
    Symbol AmountFuncName;
    Symbol StackFuncName;
    std::string OnTrigger;
    std::string AmountExpression;
    std::string AmountExpressionStacks;
    std::string AmountExpressionBonus; // empty for none
    std::vector<std::int32_t> RetargetWhenSlotChangedHeroIds;
    std::vector<std::int32_t> RetargetWhenUpgradePurchasedIds;
    Set<Symbol> RetargetWhenASIFeatChangedStatNames;
    Set<Symbol> RetargetWhenAbilityScoreChangedStatNames;
    std::vector<Json> AmountTweens;
    std::optional<std::pair<double, double>> TweenResetRange;
    double StaticBaseDPSValue = 0;
    std::int32_t DescForcedOrder = -1;
    bool SplitEffectAmount = false;
    bool SingleInstanceOnly = false;
    bool FormationArrowsForEffectedOnly = false;
    bool RepeatTween = false;
    bool StackAcrossEffects = false;
    bool TurnOffWhenBenched = false;
    bool AlwaysOn = false;
    bool RetargetWhenAnyHeroSlotChanged = false;
    bool UseComputedAmountForStaticDPS = false;
    bool UseComputedAmountForDescription = false;
    bool ShowStatsOnReceiver = false;
    bool ShowStacks = false;
    bool ApplyManually = false;
    bool StacksMultiply = false;
    bool TargetDeadHeroes = true;
    bool TargetEscorts = true;
    bool TargetEmptySlots = true;
    bool TweenDPS = true;
    bool ShowDescription = true;
    bool ShowOutgoing = true;
    bool ShowIncoming = true;
    bool ShowOnOwner = true;
    bool ShowStatsOnOwner = true;
    bool OutgoingBuffs = true;
};

}
