#pragma once

#include "engine/foundation/bit_packer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A field of each area.
class FavoredFoesHandler : public base::Object
{
public:
    FavoredFoesHandler(Area&, OstvarsGameController&);
    void Setup();
    void MonsterActivated(Monster&);
    void MonsterDeactivated(Monster&);
    bool IsMonsterFavoredFoe(Monster*) const;
    bool IsMonsterDefFavoredFoe(MonsterDef&) const;
    std::vector<EffectKey*> GetMonsterFavoredFoeSources(Monster&) const;
    Set<Symbol> GetHeroesFavoredFoeTags(Hero&) const;
    static engine::BitPacker<Symbol>& TagBitPacker(); // over the rule's "tag_types"
};

}
