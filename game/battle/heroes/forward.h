/*
 * Declares the hero code's types and small enums, so that headers can name them without including
 * their definitions.
 */
#pragma once

namespace game
{

class AdditionalAttackDelay;
class AttackSource;
class CharacterTarget;
class CritHandler;
class CritInfo;
class FavoredFoesHandler;
class Hero;
class HeroAttackInstance;
class HeroDoTManager;
class HeroHealthHandler;
class HeroScaleHandler;
class HeroStatParams;
class HeroTrialsEffectSource;
class LevelUpProperties;
class MonsterTarget;
class MonsterTargetSource;
class Overlay;
class OverlayGraphic;
class QueuedDamageHelper;
class QueuedDamageToken;
class Target;
class TargetInfo;
class TargetList;
struct AttackEffectOptions;
struct ChanceBuff;
struct CooldownChange;
struct CritInstance;
struct DamageResult;
struct HPOptions;
struct HitOptions;
struct HitStun;
struct OverlaySource;
struct StartParams;
struct TakeDamageInfo;
// Declared without its values; the definition must keep the default underlying type, int.
enum class SumQueuedMode;

// Hero::InitEscort makes an escort invincible when its health is below 1. Only the type Hero is
// marked for saving.
enum class HeroType { Hero, Escort, InvincibleEscort };

// Saved as a number under "use_random_skin", so the order must stay: 1 and 2 are read back,
// anything else becomes None.
enum class RandomSkinMode { None, RandomSkin, RandomSkinOrDefault };

// Other is for damage whose source is no monster.
enum class HeroDamageType { Melee, Ranged, Other };

enum class DamageReductionReason { None, Evaded, Immune };

enum class DamageDPSMode { UseFieldedStatus, ForceAsIfFielded, StaticDPS };

enum class TargetsMode { ForSingleTarget, ForNumAttackTargets };

enum class ChainedAttacksMode { ThisAttackOnly, IncludeChainedAttacks, HighestDamageAttackOnly };

// Bits: All is Base and Ultimate together, 1 + 2.
enum class AttacksPausedFlags { Base = 1, Ultimate = 2, All = 3 };

// To be joined with |.
enum class OverlayShowFlags { None = 0, Hero = 1, Portrait = 2, Slot = 4 };

enum class HitType { Direct, AOE };

enum class ArmorHitStatus { NA, NoArmor, BrokeArmor, FailedToBreakArmor };

enum class MonsterHitMode { BeforeDamage, AfterDamage, ApplyLast };

}
