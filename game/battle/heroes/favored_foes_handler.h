#pragma once

#include "engine/foundation/bit_packer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Which monsters of an area heroes favor as their foes: those with a tag that a "favored_foe" key on the area names.
// They are marked while they are in play. A field of the area.
class FavoredFoesHandler : public base::Object
{
public:
    FavoredFoesHandler(Area&, OstvarsGameController&);
    void Setup();
    void MonsterActivated(Monster&);
    void MonsterDeactivated(Monster&);
    bool IsMonsterFavoredFoe(Monster*) const;
    bool IsMonsterDefFavoredFoe(MonsterDef&) const;
    std::vector<EffectKey*> GetMonsterFavoredFoeSources(const MonsterDef&) const;
    Set<Symbol> GetHeroesFavoredFoeTags(Hero&) const;
    static Symbol FindFavoredFoe(const Hero&); // the tag of his first formation ability that has one, or empty
    static engine::BitPacker<Symbol>& TagBitPacker(); // over the rule's "tag_types"

private:
    void KeyAdded(EffectKeyCollection& holder, EffectKey&);
    void KeyRemoved(EffectKeyCollection& holder, EffectKey&);
    void TagsOfMonsterChanged(ActiveCampaignData&, Monster&);
    void CollectTags();
    void UpdateMark(Monster&);

    Area& area;
    OstvarsGameController& controller;
    Dictionary<Symbol, std::vector<Ref<EffectKey>>> keysByTag;
    Dictionary<Weak<Monster>, Ref<Effect>> marks;
};

}
