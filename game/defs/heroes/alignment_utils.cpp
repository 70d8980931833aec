/*
 * Works out a character's alignment from its set of tags, and the tags that remain when an effect
 * replaces one part. Both parts go through the same two helpers, ValueOf and Replaced, and differ
 * only in their table and their neutral key. The keys lcneutral and geneutral keep the two
 * neutrals apart, while the plain tag "neutral" belongs to both.
 */
#include "game/defs/heroes/alignment_utils.h"

#include "base/text.h"
#include "game/game_text.h"

namespace game
{

namespace
{

using Part = Dictionary<Symbol, Set<Symbol>>;

// The neutral key is skipped, so that a real value later in the set still counts: lcneutral and
// chaotic together give chaotic. Without such a value the result is the plain "neutral", not the
// key.
Symbol ValueOf(const Part& part, const Set<Symbol>& tags, Symbol neutral)
{
    for (const Symbol tag : tags)
        if (tag != neutral && part.Contains(tag))
            return tag;
    return "neutral"_sym;
}

Symbol LCValue(const Set<Symbol>& tags)
{
    return ValueOf(AlignmentUtils::LCAlignmentTagsByTag(), tags, "lcneutral"_sym);
}

Symbol GEValue(const Set<Symbol>& tags)
{
    return ValueOf(AlignmentUtils::GEAlignmentTagsByTag(), tags, "geneutral"_sym);
}

// A replacement that is a key of the table gives that key's tags, so lcneutral gives lcneutral and
// neutral. The plain "neutral" is no key and counts as no replacement.
Set<Symbol> Replaced(const Part& part, const Set<Symbol>& base, Symbol replacement, Symbol neutral)
{
    if (const Set<Symbol>* tags = part.Find(replacement))
        return *tags;
    // Otherwise collects the tags of the values that the base has, leaving out those of the other
    // part.
    Set<Symbol> all;
    for (const auto& [value, tags] : part)
        if (base.Contains(value))
            for (const Symbol tag : tags)
                all.Add(tag);
    // A base with no value of this part counts as neutral. The neutral key must be in the table,
    // since the result of Find is used unchecked.
    return all.IsEmpty() ? *part.Find(neutral) : all;
}

}

const Set<Symbol>& AlignmentUtils::AllAlignmentTags()
{
    static const Set<Symbol> tags{
        "lawful"_sym, "chaotic"_sym, "lcneutral"_sym, "good"_sym, "evil"_sym, "geneutral"_sym, "neutral"_sym};
    return tags;
}

const Dictionary<Symbol, Set<Symbol>>& AlignmentUtils::LCAlignmentTagsByTag()
{
    static const Part part{{"lawful"_sym, {"lawful"_sym}}, {"chaotic"_sym, {"chaotic"_sym}},
        {"lcneutral"_sym, {"lcneutral"_sym, "neutral"_sym}}};
    return part;
}

const Dictionary<Symbol, Set<Symbol>>& AlignmentUtils::GEAlignmentTagsByTag()
{
    static const Part part{
        {"good"_sym, {"good"_sym}}, {"evil"_sym, {"evil"_sym}}, {"geneutral"_sym, {"geneutral"_sym, "neutral"_sym}}};
    return part;
}

Symbol AlignmentUtils::GetAlignmentTag(const Set<Symbol>& tags)
{
    // A set without alignment tags gives "neutral_neutral".
    return Symbol(base::Concat(LCValue(tags), "_", GEValue(tags)));
}

std::string AlignmentUtils::GetAlignment(const Set<Symbol>& tags)
{
    const auto text = [](Symbol value) { return Text(Symbol(base::Concat("tag_", value))); };
    const Symbol first = LCValue(tags), second = GEValue(tags);
    // The parts share no value but neutral, so they are equal only if both are neutral, and the
    // word is then shown once.
    return first == second ? text(first) : base::Concat(text(first), " ", text(second));
}

Set<Symbol> AlignmentUtils::GetLCAlignmentTagsByReplacementTag(const Set<Symbol>& base, Symbol replacement)
{
    return Replaced(LCAlignmentTagsByTag(), base, replacement, "lcneutral"_sym);
}

Set<Symbol> AlignmentUtils::GetGEAlignmentTagsByReplacementTag(const Set<Symbol>& base, Symbol replacement)
{
    return Replaced(GEAlignmentTagsByTag(), base, replacement, "geneutral"_sym);
}

}
