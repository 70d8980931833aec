/*
 * Gives names to the states, reasons and sources that go with events of a campaign, and declares
 * two helpers for the one enum whose values can be combined.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

enum class MonsterStunState { Added, AddedKilled, Extended, ExtendedKilled, Finished };

enum class AttackFailReason { NoTargets };

enum class EffectChangedType { Added, Removed };

// Each source has its own bit, so a value of 3 holds both.
enum class AreaSkipSourceFlag { None = 0, Tarvu_UnnaturalHaste = 1, Quinnavel_PlateausOfPellowbrim = 2 };

enum class WeatherChangeSource { Admin, NewAreaSet, TempWeatherEffectAction, HeroUlt };

enum class QueniraGraphicState { Default = 0, NoArm = 1, NoSword = 4 };

enum class TransformType { NormalForm, SlayerForm };

// Free functions for these flags.
namespace AreaSkipSourceFlags
{
bool IsSet(AreaSkipSourceFlag value, AreaSkipSourceFlag flags); // all of them; None always is
std::vector<AreaSkipSourceFlag> SplitCompoundFlag(AreaSkipSourceFlag value);
}

}
