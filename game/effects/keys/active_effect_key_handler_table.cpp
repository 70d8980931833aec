#include "game/effects/keys/active_effect_key_handler_table.h"

#include "game/defs/effects/i_effect_owner.h"
#include "game/effects/core/active_condition_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/active/gradient_darkness_overlay_effect.h"

namespace game
{

using Row = ActiveEffectKeyHandlerTable::Row;

std::span<const Row> ActiveEffectKeyHandlerTable::Rows()
{
    static const std::vector<Row> rows{
        {"bazzoon_component_scavenger"_sym, Make<BazzoonComponentScavengerHandler>},
        {"gradient_darkness_overlay"_sym, Make<GradientDarknessOverlayEffect>},
        {"stacks_data_binder"_sym, Make<StacksDataBinderHandler>},
        {"stacks_data_binder_safe"_sym, Make<StacksDataBinderHandlerSafe>},
    };
    return rows;
}

std::span<const Row> ActiveEffectKeyHandlerTable::RowsForData()
{
    static const std::vector<Row> rows{
        {"active_condition"_sym, Make<ActiveConditionHandler>, Keeper::Key},
    };
    return rows;
}

const Row* ActiveEffectKeyHandlerTable::Find(Symbol key)
{
    static const Dictionary<Symbol, const Row*> rowsByKey = [] {
        Dictionary<Symbol, const Row*> found;
        for (const Row& row : Rows())
            found.Add(row.Key, &row);
        return found;
    }();
    return rowsByKey.Get(key);
}

Symbol ActiveEffectKeyHandlerTable::KeyOf(ActiveEffectKeyHandlerMaker make)
{
    const std::span<const Row> rows = Rows();
    const auto row = std::ranges::find(rows, make, &Row::Make);
    return row == rows.end() ? Symbol() : row->Key;
}

bool ActiveEffectKeyHandlerTable::OnHero(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Hero>(key.Target());
}

bool ActiveEffectKeyHandlerTable::OnMonster(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Monster>(key.Target());
}

bool ActiveEffectKeyHandlerTable::OnSlot(const EffectKey& key)
{
    return OstvarsObjects::IsThis<FormationSlot>(key.Target());
}

bool ActiveEffectKeyHandlerTable::HasOwner(const EffectKey& key)
{
    return key.ParentEffect().Owner();
}

}
