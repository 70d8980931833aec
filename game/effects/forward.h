/*
 * Lets headers name the effect types through pointers and references without including their
 * definitions, which avoids include cycles. Code that calls into one of these types, derives from
 * it or creates it needs the full header. The small enums further down are defined in full,
 * because using an enumerator such as UnapplyReason::MayReturn takes more than a declaration.
 */
#pragma once

namespace game
{

class ActiveConditionHandler;
class ActiveEffectKeyHandler;
class ActiveEffectKeyHandlerTable;
class AmountExpressionHandler;
class AmountExpressionNode;
class BaseActiveEffectKeyHandler;
class BaseAffiliationStackActiveEffectKeyHandler;
class BaseGharmundelStackActiveEffectKeyHandler;
class BaseThulvaranceStackActiveEffectKeyHandler;
class DummyLevelSource;
class Effect;
class EffectAction;
class EffectActionParser;
class EffectApplyTimer;
class EffectApplyTimerInfo;
class EffectBonusHandler;
class EffectCollectionHandler;
class EffectDescription;
class EffectFilterParams;
class EffectKey;
class EffectKeyCollection;
class EffectKeyData;
class EffectKeyHandler;
class EffectKeyParams;
class EffectKeyRange;
class EffectKeyTimedAction;
class EffectRequirement;
class EffectStackInfo;
class EffectStackWatcher;
class EffectStacks;
class EffectStringLevelingParamInfo;
class EffectTargetParams;
class EffectTriggerHandler;
class FormationStuckHeroAttackHandler;
class GameAction;
class GenericDebuffOnAttackActiveEffectKeyHandler;
class GenericDebuffOnSpawnActiveEffectKeyHandler;
class IActiveEffectKeyHandlerCustomSpecHintString;
class IActiveEffectKeyHandlerTargetCount;
class IEffectLevelSource;
class LevelGrowth;
class MarkForDeath;
class NotBuffableRule;
class ParryDamageHandler;
class ReceiveEffect;
class ResetSpecializationsBuffAction;
class SaveThrowInfo;
class SecondsWorthOfPlayAction;
class SimpleCallbackAction;
class SimpleEffectSource;
class TransformMonsterAction;
class UpgradeEffectWatcher;
struct EffectKeyApplicationGroup;
struct EffectKeyQueryParams;
// A scoped enum has int as its underlying type unless another is given, so these three can already
// be passed and stored by value; just their enumerators are unknown here. A definition with
// another underlying type would clash with these lines.
enum class GrowthType;
enum class PartyDistanceMode;
enum class RoundMode;

enum class ApplyReason { New, Refresh };

// MayReturn suits a key that is switched off but can be applied again, as when
// ApplyEffectsAtStacksHandler finds too few stacks.
enum class UnapplyReason { MayReturn, Removed };

// "include hero-specific multipliers"; Included is the default everywhere.
enum class HeroMultipliers { LeftOut, Included };

// "with event", "fire events"; Listeners is the default everywhere.
enum class Tell { Nobody, Listeners };

// The owner of an ability handler: Key: one for each target ("local", "per key"), Handler: one for all ("shared",
// "persistent").
enum class Keeper { Key, Handler };

enum class ParentMode { IncludeParents, DontIncludeParents };

enum class EffectKeyCombineMode { Additive, Multiplicative, MultiplicativeAddPools, NotUsed };

enum class EventCallbackType { Added, Removed };

enum class StackCombineMode { Add, Mult };

enum class EffectDescriptionType { Normal, Short, Bonus };

enum class RequirementOp { And, Or };

}
