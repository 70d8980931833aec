/*
 * Turns one token of a template into the text that replaces it, and holds the helpers that
 * keywords share for texts, numbers and parameters. MakeReplacement splits the token into words
 * and looks for a keyword in four tables, then for a data value, and at last shows the token
 * itself in capitals.
 */
#include "game/effects/descriptions/description_keywords.h"

#include "base/number.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/game_text.h"

namespace game
{

std::string EffectDescription::MakeReplacement(std::string_view token) const
{
    using namespace DescriptionKeywords;
    const std::vector<std::string_view> words = base::Split(token, " ");
    // Recorded before the lookup, so UsedParam also knows tokens that find nothing. The words are
    // views into the token, hence the copies. With two words each counts as used by itself too;
    // with three only the whole token does.
    usedParams.Add(std::string(token));
    if (words.size() == 2) {
        usedParams.Add(std::string(words[0]));
        usedParams.Add(std::string(words[1]));
    }
    const std::optional<Symbol> name = Symbol::Existing(words[0]);
    // More than three words would otherwise land in WithTwoWords. The first table with an entry
    // for this number of words wins, so their order matters.
    if (name && words.size() <= 3)
        for (const Table* const table : {&OfData(), &OfPlay(), &OfHeroTexts(), &OfHeroValues()}) {
            const auto& keywords = words.size() == 1 ? table->Alone
                : words.size() == 2                  ? table->WithOneWord
                                                     : table->WithTwoWords;
            if (const Keyword keyword = keywords.Get(*name))
                return keyword(*this, words);
        }
    // Comes after the tables, so a keyword hides a data key of the same name.
    if (words.size() == 1 && data.AsDictionary()->Find(token))
        return GetValue(token).Text;
    return base::ToUpper(token); // shows what is wrong with the template
}

namespace DescriptionKeywords
{

std::string Define(Symbol key, std::string_view fallback)
{
    return Text(key, fallback);
}

std::string Number(Quad value)
{
    return engine::Utils::FormatBigNumber(value);
}

// Only exactly 1 takes the singular; 0 and negative counts use the plural text.
std::string Count(std::int64_t count, const CountTexts& texts)
{
    return TextIf(count == 1, {texts.OneKey, texts.One}, {texts.ManyKey, texts.Many}, {{texts.Placeholder, count}});
}

std::string Seconds(std::int64_t seconds)
{
    return Count(seconds, {"1_second"_sym, "1 second", "amount_seconds"_sym, "$amount seconds"});
}

std::string Status(bool active)
{
    return active ? base::Concat("[{", Define("ACTIVE_TEXT"_sym, "Active"), "}#0F0]")
                  : base::Concat("[{", Define("inactive"_sym, "Inactive"), "}#F00]");
}

// The range check keeps a number such as 3000000000, above the limit of 2147483647, from being cut
// to a wrong id by the cast.
std::int32_t Whole(std::string_view word)
{
    const auto number = base::ParseInteger(word);
    if (!number || !std::in_range<std::int32_t>(*number))
        throw std::invalid_argument(base::Concat("a description has \"", word, "\" where a whole number belongs"));
    return static_cast<std::int32_t>(*number);
}

double Real(std::string_view word)
{
    if (const auto number = base::ParseReal(word))
        return *number;
    throw std::invalid_argument(base::Concat("a description has \"", word, "\" where a number belongs"));
}

// "123,1" gives Id 123 and Index 1, while "123" leaves Index empty. Parts after the second are
// ignored.
UpgradeReference::UpgradeReference(std::string_view word)
{
    const auto parts = base::Split(word, ",");
    Id = Whole(parts[0]);
    if (parts.size() > 1)
        Index = Whole(parts[1]);
}

// Null when the source isn't a hero; callers have to check.
Hero* SourceHero(const EffectDescription& text)
{
    return OstvarsObjects::GetThisAs<Hero>(text.Source());
}

UpgradeDef* SourceUpgrade(const EffectDescription& text)
{
    return OstvarsObjects::GetThisAs<UpgradeDef>(text.Source());
}

}

}
