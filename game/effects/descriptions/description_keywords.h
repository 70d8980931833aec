#pragma once

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/utils_number.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/names.h"

// The keywords of description templates: "$target" or "$(mult_value amount 2)". Each source of this folder has a table
// of them; a keyword that isn't given what it needs shows a text in capitals.
namespace game::DescriptionKeywords
{

using Words = EffectDescription::Words; // the keyword, then its parameters
using Keyword = std::string (*)(const EffectDescription&, Words);

struct Table {
    Dictionary<Symbol, Keyword> Alone;
    Dictionary<Symbol, Keyword> WithOneWord;
    Dictionary<Symbol, Keyword> WithTwoWords;
};
const Table& OfData();
const Table& OfPlay();
const Table& OfHeroTexts();
const Table& OfHeroValues();

// Texts that many of them make
std::string Define(Symbol key, std::string_view fallback = "Text Not Found");
std::string Number(Quad);
template <class T>
std::string Define(Symbol key, std::string_view fallback, std::string_view placeholder, const T& value)
{
    return engine::Utils::Replace(Define(key, fallback), placeholder, value);
}
struct CountTexts {
    Symbol OneKey;
    std::string_view One;
    Symbol ManyKey;
    std::string_view Many;
    std::string_view Placeholder = "$amount";
};
std::string Count(std::int64_t, const CountTexts&);
std::string Seconds(std::int64_t);
std::string Status(bool active); // in colour

// Parameters. What should be a number and isn't is a fault of the template and throws std::invalid_argument.
std::int32_t Whole(std::string_view word);
double Real(std::string_view word);
struct UpgradeReference { // "123" or "123,1"
    explicit UpgradeReference(std::string_view word);
    std::int32_t Id;
    std::optional<std::int32_t> Index;
};

Hero* SourceHero(const EffectDescription&);
UpgradeDef* SourceUpgrade(const EffectDescription&);

}
