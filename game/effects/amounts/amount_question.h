#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The context in which a named function computes the amount of a key, or how often it counts. Fields
// for missing objects are none.
struct AmountQuestion {
    EffectKey* Key; // none when an attack asks
    const EffectKeyQueryParams& Query;
    IEffectOwner* Owner; // owner of the collection that is asked
    Quad Amount;
    ActiveCampaignData* Campaign;

    const Json& Data() const; // the key's
    const Json& StackData() const; // what stands under "stack_func_data" there, else all
    std::string_view Text(Symbol name) const; // of the key's data; empty for none
    Symbol Name(Symbol name) const { return NameOf(Data()[name]); } // the same for a text that names something
    Symbol NameOf(const Json& text) const; // the symbol of a text somewhere in the data

    OstvarsGameController* Controller() const { return Query.Controller; }
    OstvarsGameController* RunningController() const; // none before its party is set up
    OstvarsGameController* CampaignController() const; // the campaign's, once it is set up
    Area* GetArea() const; // the area of Controller(), whether that runs or not
    Monster* AskedMonster() const;
    IEffectOwner* Target() const; // of the key
    Hero* TargetHero() const;
    FormationSlot* TargetSlot() const;
    Hero* SourceHero() const;
    Hero* EffectOwner() const; // the hero whose ability the effect is
    FormationSlot* EffectOwnerSlot() const;

    bool IsNegative() const; // the key reduces
    bool IsFunction(Symbol amountFunction) const; // the one that the key names
    bool LeavesOutOwner() const; // by its definition
    bool IsOwnersKind(const Hero&) const; // of the effect's owner's definition

    // The same with another amount, or for another key.
    AmountQuestion With(Quad amount) const { return {Key, Query, Owner, amount, Campaign}; }
    AmountQuestion For(EffectKey& key) const { return {&key, Query, Owner, Amount, Campaign}; }
    Quad Stacks() const; // how often the key counts

    void ReportData(std::string_view problem) const; // once for each key: a pass asks for amounts many times
};

}
