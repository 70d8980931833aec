/*
 * Declares the battle types by name alone, so that headers can hold pointers and references to
 * them without including the full definitions. Code that creates such an object, reads its members
 * or deletes it needs the header with the definition.
 */
#pragma once

namespace game
{

class ActiveCampaignData;
class ActiveCampaignEventDispatcher;
class AdditionalMonsterEffects;
class AllMonsterAdditionalEffects;
class Area;
class AreaClickRateController;
class AreaLevel;
class AreaSkipHandler;
class AreaTransitioner;
class AttackTargetsHandler;
class ConstantMonsterGenerator;
class DoodadInfo;
class FamiliarClick;
class GamePlayAreaRect;
class InstrumentationHandler;
class MagicMonsterSpawner;
class Monster;
class MonsterAdditionalGraphicLayer;
class MonsterDeathAnimationHandler;
class MonsterEffectProtection;
class MonsterGenerator;
class MonsterMimicValdrunAbilityHandler;
class MonsterOverrideAttackHandler;
class MonsterSpatialHash;
class MonsterSpawner;
class MonsterSpecialAbilityHandler;
class MonsterSpecialAttackHandler;
class MonsterSpecialHandlerOverrides;
class MonsterSpecialSpawnHandler;
class OfflineProgressHandlerV2;
class OfflineResults;
class OgreHowdahMonsterSpawner;
class OstvarsGameController;
class OstvarsGameScreen;
class PopTextSourceGroup;
class ScreenWipeEffect;
class SimContext;
class StandardMonsterGenerator;
class StandardMonsterSpawner;
class TRexMonsterSpawner;
class TimedOptionMonsterGenerator;
class WeatherKey;
struct LastHitInfo;
struct MonsterHit;
struct MonsterSearch;
struct OfflineAreaChangeResult;
struct SkipResult;
/* An enum class declared without a type uses int, so these can be passed and stored by value even
   here; the named values need the definition. A definition that picks another underlying type
   would not match this declaration and fail to compile. */
enum class AnimateDPSMode;
enum class AreaChangeStatus;
enum class AreaSkipSourceFlag;
enum class AttackFailReason;
enum class BossChestStates;
enum class DoodadPositionType;
enum class EffectChangedType;
enum class FindMonsterSearch;
enum class InstrumentedDPSType;
enum class MonsterDamageCategory;
enum class MonsterState;
enum class MonsterStunState;
enum class OfflineProgressMode;
enum class PCSkipMode;
enum class PushBackMode;
enum class QueniraGraphicState;
enum class StopReason;
enum class TransformType;
enum class WeatherChangeSource;

}
