#pragma once

#include "game/names.h"

namespace game
{

class AlignmentUtils
{
public:
    static const Set<Symbol>& AllAlignmentTags();
    static Symbol GetAlignmentTag(const Set<Symbol>& tags); // "lawful_good"
    static std::string GetAlignment(const Set<Symbol>& tags); // the first of an axis in the set's order counts
    static const Dictionary<Symbol, Set<Symbol>>& LCAlignmentTagsByTag();
    static const Dictionary<Symbol, Set<Symbol>>& GEAlignmentTagsByTag();
    static Set<Symbol> GetLCAlignmentTagsByReplacementTag(const Set<Symbol>& base, Symbol replacement);
    static Set<Symbol> GetGEAlignmentTagsByReplacementTag(const Set<Symbol>& base, Symbol replacement);
};

}
