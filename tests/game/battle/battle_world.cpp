/*
 * Passes the log taken so far to the stored comparison, and looks up definition records for tests
 * that read them directly.
 */
#include "tests/game/battle/battle_world.h"

#include "tests/support/stored_text.h"

using base::Json;

void BattleWorld::ExpectLog(std::string_view name)
{
    ExpectStored(TakeLog(), name);
}

const Json& BattleWorld::Definition(base::Symbol table, std::int32_t id) const
{
    if (const Json* record = FindDefinition(table, id))
        return *record;
    ADD_FAILURE() << "no " << table.Text() << " " << id;
    // Static, because the caller gets a reference that must outlive this call.
    static const Json none;
    return none;
}
