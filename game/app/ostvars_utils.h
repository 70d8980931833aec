#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class ListType { And, Or };

// Free functions. An effect's text is its key and its parameters: "global_dps_multiplier_mult,100".
namespace OstvarsUtils
{

std::string EffectKey(std::string_view effect);
// The parameter's text, counted from 0; nothing behind the last one.
std::optional<std::string_view> FindEffectParam(std::string_view effect, std::int32_t index);
// The fallback stands for a parameter that is missing or can't be converted.
template <class T>
T EffectParam(std::string_view effect, std::int32_t index, T fallback)
{
    const std::optional<std::string_view> text = FindEffectParam(effect, index);
    if (!text)
        return fallback;
    if constexpr (std::is_same_v<T, Quad>)
        return Quad::Parse(*text).value_or(fallback);
    else
        return Json(*text).To<T>(std::move(fallback));
}
// Whole numbers become the description's "param0", "param1" …; returns the key.
std::string GetKeyAndSetDescriptionParams(std::string_view effect, EffectDescription&);

std::string GetListString(std::span<const std::string>, ListType); // "a, b and c", translated
// The text for one hero or the one for several, with "$valdrunName" or "$valdrunNameList" filled in.
struct HeroText {
    Symbol key;
    std::string_view english;
};
std::string NameHeroes(std::span<Hero* const>, const HeroText& one, const HeroText& several);
std::int32_t GetGoldIconId(double gold);
// One console's shop forbids links to channels elsewhere: there they become their names.
std::string SwitchSanitizeLinks(std::string_view text);

}

}
