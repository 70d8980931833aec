#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class ListType { And, Or };

// Free functions.
namespace OstvarsUtils
{
std::string EffectKey(std::string_view effect); // up to the first comma
template <class T>
T EffectParam(std::string_view effect, std::int32_t index, T fallback);
// Numbers become "param0", "param1" ….
std::string GetKeyAndSetDescriptionParams(std::string_view effect, EffectDescription&);
std::string GetListString(std::span<const std::string>, ListType); // "a, b and c", translated
std::int32_t GetGoldIconId(double gold);
std::string SwitchSanitizeLinks(std::string_view); // only if IsSwitch
}

}
