/*
 * Turns a formation record into numbered slots grouped by column, and looks slots up by number.
 * FormationDef::ReadData creates each slot and lets FormationSlotDef::ReadData fill it in. The
 * base slot questions have fixed answers: none is needed, and any is accepted.
 */
#include "game/defs/battle/formation_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/battle/formation_slot_def.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void FormationDef::ReadData(const Json& record)
{
    for (const Json& slot : record["formation"_sym].Items()) {
        Slots.push_back(New<FormationSlotDef>());
        // The ID is the slot's place in the list, which is what lets SlotByID index directly: the
        // third slot gets 3 - 1 = 2.
        Slots.back()->ID = std::int32_t(Slots.size()) - 1;
        // Must run before the two lines below, which use the Column it reads.
        Slots.back()->ReadData(slot);
        Columns[Slots.back()->Column].push_back(Slots.back());
        HighestColumn = std::max(HighestColumn, Slots.back()->Column);
    }
}
UNBUILT FormationSlotDef* FormationDef::SlotByID(std::int32_t id)
{
    return id >= 0 && id < std::int32_t(Slots.size()) ? Slots[std::size_t(id)].Get() : nullptr;
}
UNBUILT bool FormationDef::IsFormationTarget(Symbol)
{
    return false;
}
UNBUILT bool FormationDef::NeedsBaseSlot(Symbol)
{
    return false;
}
UNBUILT bool FormationDef::BaseSlotIsOK(const FormationSlot*, Symbol)
{
    return true;
}
UNBUILT void FormationSlotDef::ReadData(const Json& record)
{
    Location = {SafeRead::Float(record, "x"_sym), SafeRead::Float(record, "y"_sym)};
    Column = SafeRead::Int(record, "col"_sym, -1);
    // Derived from y, not read from the record, and cut to a whole number: y 30 gives row 3, and
    // 35 would too.
    Row = std::int32_t(Location.y / 10);
    Adjacent = SafeRead::ListInt(record, "adj"_sym);
}
UNBUILT std::int32_t FormationSlotDef::SlotID() const
{
    return ID;
}
UNBUILT Vector2 FormationSlotDef::Position() const
{
    return Location;
}

}
