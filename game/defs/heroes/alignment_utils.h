#pragma once

#include "game/names.h"

namespace game
{

// Alignments have two parts: lawful, neutral or chaotic, and good, neutral or evil. Of each part the first tag in the
// set's order counts.
class AlignmentUtils
{
public:
    static const Set<Symbol>& AllAlignmentTags();
    static Symbol GetAlignmentTag(const Set<Symbol>& tags); // "lawful_good"
    static std::string GetAlignment(const Set<Symbol>& tags); // the text for the player

    // Which tags a part's value stands for.
    static const Dictionary<Symbol, Set<Symbol>>& LCAlignmentTagsByTag();
    static const Dictionary<Symbol, Set<Symbol>>& GEAlignmentTagsByTag();
    // The tags of a part once an effect has replaced it. A replacement that is none of the part's values changes
    // nothing.
    static Set<Symbol> GetLCAlignmentTagsByReplacementTag(const Set<Symbol>& base, Symbol replacement);
    static Set<Symbol> GetGEAlignmentTagsByReplacementTag(const Set<Symbol>& base, Symbol replacement);
};

}
