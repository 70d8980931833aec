/*
 * Declares the types of the game rules by name only, so that headers can mention them in pointers,
 * references and signatures without including their definitions. Code that creates such an object,
 * derives from its class or uses its members needs the full header.
 */
#pragma once

namespace game
{

class AdditionalBossInfo;
class AllowedHeroesInfo;
class AreaHeroesBlocked;
class BlockGamepadInputInfo;
class BossDropBuffData;
class CapTimeScaleInfo;
class ChangeAreaQuest;
class ClickDamageData;
class DisableHotkeysInfo;
class DoodadOverrideInfo;
class EscortInfo;
class FamiliarHatGameRule;
class ForceCinematicsInfo;
class ForceUseHeroes;
class ForcedSkinsInfo;
class ForcedSlots;
class FormationRemovalInfo;
class GameRules;
class GlobalEffectsInfo;
class GoldBonusAdjustment;
class GoldMultiplierByAreaInfo;
class GuaranteedMonsterAreaInfo;
class GuaranteedMonsters;
class HeroDeathWipeData;
class HeroEffects;
class HeroEffectsByArea;
class HeroesByArea;
class HideUIInfo;
class IActiveGameChange;
class IChangeByArea;
class IManualActiveGameChange;
class KeyValdrunInfo;
class LockedSlotInfo;
class MinAreaChange;
class MonsterBaseStatsData;
class MonsterDropBuffData;
class MonsterDuplicatesInfo;
class MonsterEffectsInfo;
class MonsterReplacements;
class PermaDeath;
class PermaUnavailable;
class RandomMonsterInfoBase;
class RandomMonsterWaveInfo;
class RemoveHeroOnTimer;
class RestrictAllowedSlotsInfo;
class SkipAreaChangeHealInfo;
class SkipBossLootInfo;
class SlotFormationAbilities;
class SlotOffsetData;
class SlotTargets;
class StatComparison;
class StaticMonstersInfo;
class TryUseHeroes;
class WeatherInfo;
struct AddedPropertyByIDFlags;
struct AddedPropertyFlags;
struct BlockedSlotInfo;
struct DifficultyAdjustmentData;
struct EffectsWhenMonsterKilledInfo;
struct MonsterEffect;
struct MonsterLevelOffsetsData;
struct PotentialWave;
struct SlotEscort;
/* Without a named underlying type these enums are based on int, which makes them complete here:
   they can be stored and passed by value. The definitions have to keep int as well, or the
   declarations no longer match. */
enum class AddedPropertyControlFlag;
enum class AdjustmentType;
enum class AllowedHeroesFlag;

}
