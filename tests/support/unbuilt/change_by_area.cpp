/*
 * Answers that nothing changes from area to area, for 21 kinds of change. The template's five
 * members are defined here once, for any type, and then instantiated by name for each kind, so
 * that other source files can link to them. No member reads or writes the object, so there is no
 * order of calls to respect and the answers agree with one another: no current change, none at a
 * given area, and an empty list.
 */
#include "game/rules/change_by_area.h"

#include "game/rules/byarea/escort_info.h"
#include "game/rules/byarea/global_effects_info.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/byarea/locked_slot_info.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/byarea/random_monster_wave_info.h"
#include "game/rules/byarea/static_monsters_info.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

// Defined outside the header, so a source file that includes only the header cannot instantiate
// this body by itself. It depends on the explicit instantiations further down; a type without them
// fails at link time, not when its caller is compiled.
template <class T>
T* ChangeByArea<T>::CurrentChange() const
{
    return nullptr;
}
// The area is ignored and nothing is stored, so despite not being const this leaves the object as
// it was. Going from area 1 to area 50 gives null both times, the same answer as CurrentChange.
template <class T>
T* ChangeByArea<T>::UpdateAndGetCurrentChange(std::int32_t)
{
    return nullptr;
}
// Null for every number, including zero and negative ones, so no range check is needed before
// asking. Callers have to take null as an ordinary answer.
template <class T>
T* ChangeByArea<T>::GetChangeAtArea(std::int32_t) const
{
    return nullptr;
}
// False goes with the null from CurrentChange: a caller that fetches the change only after hearing
// true does not fetch at all. The new area is not remembered, so repeated calls with the same area
// or a different one behave alike.
template <class T>
bool ChangeByArea<T>::SetNewAreaAndCheckForChange(std::int32_t)
{
    return false;
}
// Returns a reference, so the list has to outlive the call; a local vector would be gone by the
// time the caller looped over it. The static is made on the first call for a given T and then
// shared by every ChangeByArea of that T. Being const, it cannot be filled by one caller and seen
// by another.
template <class T>
const std::vector<Ref<T>>& ChangeByArea<T>::GetAll() const
{
    static const std::vector<Ref<T>> none;
    return none;
}

// From here each type takes five lines, one for each member above, in the same order. These are
// instantiation definitions: they make the compiler emit the code in this object file, and they
// must follow the template bodies to have something to emit. Members are named one by one instead
// of instantiating the class as a whole, so other members of ChangeByArea are left alone. The
// signatures must match the template with T filled in, down to const and the reference on GetAll.
template GoldMultiplierByAreaInfo* ChangeByArea<GoldMultiplierByAreaInfo>::CurrentChange() const;
template GoldMultiplierByAreaInfo* ChangeByArea<GoldMultiplierByAreaInfo>::UpdateAndGetCurrentChange(std::int32_t);
template GoldMultiplierByAreaInfo* ChangeByArea<GoldMultiplierByAreaInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<GoldMultiplierByAreaInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<GoldMultiplierByAreaInfo>>& ChangeByArea<GoldMultiplierByAreaInfo>::GetAll() const;
// A second type means second copies: ChangeByArea<WeatherInfo>::GetAll has its own static list,
// separate from the one for GoldMultiplierByAreaInfo, since their element types differ.
template WeatherInfo* ChangeByArea<WeatherInfo>::CurrentChange() const;
template WeatherInfo* ChangeByArea<WeatherInfo>::UpdateAndGetCurrentChange(std::int32_t);
template WeatherInfo* ChangeByArea<WeatherInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<WeatherInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<WeatherInfo>>& ChangeByArea<WeatherInfo>::GetAll() const;
template DoodadOverrideInfo* ChangeByArea<DoodadOverrideInfo>::CurrentChange() const;
template DoodadOverrideInfo* ChangeByArea<DoodadOverrideInfo>::UpdateAndGetCurrentChange(std::int32_t);
template DoodadOverrideInfo* ChangeByArea<DoodadOverrideInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<DoodadOverrideInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<DoodadOverrideInfo>>& ChangeByArea<DoodadOverrideInfo>::GetAll() const;
template ForceCinematicsInfo* ChangeByArea<ForceCinematicsInfo>::CurrentChange() const;
template ForceCinematicsInfo* ChangeByArea<ForceCinematicsInfo>::UpdateAndGetCurrentChange(std::int32_t);
template ForceCinematicsInfo* ChangeByArea<ForceCinematicsInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<ForceCinematicsInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<ForceCinematicsInfo>>& ChangeByArea<ForceCinematicsInfo>::GetAll() const;
template SkipBossLootInfo* ChangeByArea<SkipBossLootInfo>::CurrentChange() const;
template SkipBossLootInfo* ChangeByArea<SkipBossLootInfo>::UpdateAndGetCurrentChange(std::int32_t);
template SkipBossLootInfo* ChangeByArea<SkipBossLootInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<SkipBossLootInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<SkipBossLootInfo>>& ChangeByArea<SkipBossLootInfo>::GetAll() const;
template HideUIInfo* ChangeByArea<HideUIInfo>::CurrentChange() const;
template HideUIInfo* ChangeByArea<HideUIInfo>::UpdateAndGetCurrentChange(std::int32_t);
template HideUIInfo* ChangeByArea<HideUIInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<HideUIInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<HideUIInfo>>& ChangeByArea<HideUIInfo>::GetAll() const;
template CapTimeScaleInfo* ChangeByArea<CapTimeScaleInfo>::CurrentChange() const;
template CapTimeScaleInfo* ChangeByArea<CapTimeScaleInfo>::UpdateAndGetCurrentChange(std::int32_t);
template CapTimeScaleInfo* ChangeByArea<CapTimeScaleInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<CapTimeScaleInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<CapTimeScaleInfo>>& ChangeByArea<CapTimeScaleInfo>::GetAll() const;
template DisableHotkeysInfo* ChangeByArea<DisableHotkeysInfo>::CurrentChange() const;
template DisableHotkeysInfo* ChangeByArea<DisableHotkeysInfo>::UpdateAndGetCurrentChange(std::int32_t);
template DisableHotkeysInfo* ChangeByArea<DisableHotkeysInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<DisableHotkeysInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<DisableHotkeysInfo>>& ChangeByArea<DisableHotkeysInfo>::GetAll() const;
template BlockGamepadInputInfo* ChangeByArea<BlockGamepadInputInfo>::CurrentChange() const;
template BlockGamepadInputInfo* ChangeByArea<BlockGamepadInputInfo>::UpdateAndGetCurrentChange(std::int32_t);
template BlockGamepadInputInfo* ChangeByArea<BlockGamepadInputInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<BlockGamepadInputInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<BlockGamepadInputInfo>>& ChangeByArea<BlockGamepadInputInfo>::GetAll() const;
// The GlobalEffectsInfo constructor in change_area_quest.cpp ignores its record too, so neither
// building one nor asking for one here brings in any effect.
template GlobalEffectsInfo* ChangeByArea<GlobalEffectsInfo>::CurrentChange() const;
template GlobalEffectsInfo* ChangeByArea<GlobalEffectsInfo>::UpdateAndGetCurrentChange(std::int32_t);
template GlobalEffectsInfo* ChangeByArea<GlobalEffectsInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<GlobalEffectsInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<GlobalEffectsInfo>>& ChangeByArea<GlobalEffectsInfo>::GetAll() const;
// The bodies use no member of T, so a type needs no common base or field to be listed. It does
// need to be declared by the headers above.
template MonsterReplacements* ChangeByArea<MonsterReplacements>::CurrentChange() const;
template MonsterReplacements* ChangeByArea<MonsterReplacements>::UpdateAndGetCurrentChange(std::int32_t);
template MonsterReplacements* ChangeByArea<MonsterReplacements>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<MonsterReplacements>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<MonsterReplacements>>& ChangeByArea<MonsterReplacements>::GetAll() const;
template AdditionalBossInfo* ChangeByArea<AdditionalBossInfo>::CurrentChange() const;
template AdditionalBossInfo* ChangeByArea<AdditionalBossInfo>::UpdateAndGetCurrentChange(std::int32_t);
template AdditionalBossInfo* ChangeByArea<AdditionalBossInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<AdditionalBossInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<AdditionalBossInfo>>& ChangeByArea<AdditionalBossInfo>::GetAll() const;
// GameRules::GetRandomMonster in game_rules.cpp also gives null, so random monsters come neither
// from the waves by area nor from the rules themselves.
template RandomMonsterWaveInfo* ChangeByArea<RandomMonsterWaveInfo>::CurrentChange() const;
template RandomMonsterWaveInfo* ChangeByArea<RandomMonsterWaveInfo>::UpdateAndGetCurrentChange(std::int32_t);
template RandomMonsterWaveInfo* ChangeByArea<RandomMonsterWaveInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<RandomMonsterWaveInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<RandomMonsterWaveInfo>>& ChangeByArea<RandomMonsterWaveInfo>::GetAll() const;
template StaticMonstersInfo* ChangeByArea<StaticMonstersInfo>::CurrentChange() const;
template StaticMonstersInfo* ChangeByArea<StaticMonstersInfo>::UpdateAndGetCurrentChange(std::int32_t);
template StaticMonstersInfo* ChangeByArea<StaticMonstersInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<StaticMonstersInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<StaticMonstersInfo>>& ChangeByArea<StaticMonstersInfo>::GetAll() const;
template MonsterEffectsInfo* ChangeByArea<MonsterEffectsInfo>::CurrentChange() const;
template MonsterEffectsInfo* ChangeByArea<MonsterEffectsInfo>::UpdateAndGetCurrentChange(std::int32_t);
template MonsterEffectsInfo* ChangeByArea<MonsterEffectsInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<MonsterEffectsInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<MonsterEffectsInfo>>& ChangeByArea<MonsterEffectsInfo>::GetAll() const;
template LockedSlotInfo* ChangeByArea<LockedSlotInfo>::CurrentChange() const;
template LockedSlotInfo* ChangeByArea<LockedSlotInfo>::UpdateAndGetCurrentChange(std::int32_t);
template LockedSlotInfo* ChangeByArea<LockedSlotInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<LockedSlotInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<LockedSlotInfo>>& ChangeByArea<LockedSlotInfo>::GetAll() const;
template EscortInfo* ChangeByArea<EscortInfo>::CurrentChange() const;
template EscortInfo* ChangeByArea<EscortInfo>::UpdateAndGetCurrentChange(std::int32_t);
template EscortInfo* ChangeByArea<EscortInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<EscortInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<EscortInfo>>& ChangeByArea<EscortInfo>::GetAll() const;
template SlotOffsetData* ChangeByArea<SlotOffsetData>::CurrentChange() const;
template SlotOffsetData* ChangeByArea<SlotOffsetData>::UpdateAndGetCurrentChange(std::int32_t);
template SlotOffsetData* ChangeByArea<SlotOffsetData>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<SlotOffsetData>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<SlotOffsetData>>& ChangeByArea<SlotOffsetData>::GetAll() const;
template HeroDeathWipeData* ChangeByArea<HeroDeathWipeData>::CurrentChange() const;
template HeroDeathWipeData* ChangeByArea<HeroDeathWipeData>::UpdateAndGetCurrentChange(std::int32_t);
template HeroDeathWipeData* ChangeByArea<HeroDeathWipeData>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<HeroDeathWipeData>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<HeroDeathWipeData>>& ChangeByArea<HeroDeathWipeData>::GetAll() const;
template FormationRemovalInfo* ChangeByArea<FormationRemovalInfo>::CurrentChange() const;
template FormationRemovalInfo* ChangeByArea<FormationRemovalInfo>::UpdateAndGetCurrentChange(std::int32_t);
template FormationRemovalInfo* ChangeByArea<FormationRemovalInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<FormationRemovalInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<FormationRemovalInfo>>& ChangeByArea<FormationRemovalInfo>::GetAll() const;
// To add another kind of change, repeat this block of five with the new type. Leaving one out goes
// unnoticed until some caller uses that member. A program may hold just one explicit instantiation
// definition of each member for each type, so the same block must not be repeated in another
// source file.
template ForcedSkinsInfo* ChangeByArea<ForcedSkinsInfo>::CurrentChange() const;
template ForcedSkinsInfo* ChangeByArea<ForcedSkinsInfo>::UpdateAndGetCurrentChange(std::int32_t);
template ForcedSkinsInfo* ChangeByArea<ForcedSkinsInfo>::GetChangeAtArea(std::int32_t) const;
template bool ChangeByArea<ForcedSkinsInfo>::SetNewAreaAndCheckForChange(std::int32_t);
template const std::vector<Ref<ForcedSkinsInfo>>& ChangeByArea<ForcedSkinsInfo>::GetAll() const;

}
