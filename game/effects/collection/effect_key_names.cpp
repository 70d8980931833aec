/*
 * Gives names of effect keys and value chains small numbers, which serve as bit positions in the
 * sets. The tables are static, so all sets share one numbering.
 */
#include "game/effects/collection/effect_key_names.h"

#include "base/text.h"

namespace game
{

std::uint32_t EffectKeyNames::MakeNumber(Symbol key)
{
    static std::uint32_t last = 0;
    if (key.Index() >= numbers.size())
        numbers.resize(std::max<std::size_t>(Symbol::Total(), key.Index() + 1));
    std::uint16_t& number = numbers[key.Index()];
    // Zero means no number yet, so counting starts at 1; at 2047 `last` stands still and later
    // names share that bit.
    if (number == 0)
        number = static_cast<std::uint16_t>(last = std::min(last + 1, size - 1));
    return number;
}

std::uint32_t EffectKeyNames::AddChain(Symbol chain, bool hasValue)
{
    const std::uint32_t number = MakeNumber(Symbol(base::Concat("any of ", chain)));
    if (chain.Index() >= chains.size())
        chains.resize(chain.Index() + 1);
    chains[chain.Index()] = {static_cast<std::uint16_t>(number), hasValue};
    return number;
}

EffectKeyNames::Part EffectKeyNames::UsedPart() const
{
    // An empty set gives first = 32 and last = 0, so MeetsWithin runs no round.
    Part part{static_cast<std::uint32_t>(words.size()), 0};
    for (std::uint32_t word = 0; word < words.size(); ++word)
        if (words[word]) {
            part.first = std::min(part.first, word);
            part.last = word + 1;
        }
    return part;
}

}
