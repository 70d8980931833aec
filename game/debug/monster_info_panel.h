#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The definition of a monster, in two columns.
class MonsterInfoPanel : public engine::Drawable
{
public:
    MonsterInfoPanel();
    void Init(const MonsterDef&);

    static Symbol GetMonsterType(const MonsterDef&); // "unknown" for none of the usual ones
    static std::string GetExtraTags(const Set<Symbol>& tags); // tags that aren't told otherwise
    static std::string GetExtraDetails(const MonsterDef&); // a line for each

private:
    Ref<engine::Drawable> titles;
    Ref<engine::Drawable> values;
};

}
