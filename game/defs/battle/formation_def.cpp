/*
 * Reads a formation's slots and derives rows, columns, column ends and bounds from them, then
 * measures distances between slots on request. ReadData has to run first, because it gives each
 * slot its index as ID, and SlotByID and the distance caches depend on that. Distances are
 * measured once per starting slot and kept in mutable members, so even a const call may write.
 * IsSlotOnPath combines the step counts of two starting slots.
 */
#include "game/defs/battle/formation_def.h"

#include "game/battle/formation/formation.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/field_reader.h"

namespace game
{

void FormationSlotDef::ReadData(const Json& record)
{
    Location = {float(SafeRead::Int(record, "x"_sym)), float(SafeRead::Int(record, "y"_sym))};
    // A record without "col" gives −1, which the targeting code treats as having no column.
    Column = SafeRead::Int(record, "col"_sym, -1);
    Adjacent = SafeRead::ListInt(record, "adj"_sym);
}

void FormationDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("name"_sym, Name);
    Slots.clear();
    // Columns holds bare pointers to the slots that Slots keeps alive, so the two are emptied
    // together before a reread.
    Columns.Clear();
    ColumnYEdges.Clear();
    std::vector<float> rows;
    for (const Json& data : SafeRead::ListObject(record, "formation"_sym)) {
        const auto slot = New<FormationSlotDef>();
        slot->ReadData(data);
        slot->ID = static_cast<std::int32_t>(Slots.size());
        Slots.push_back(slot);
        Columns[slot->Column].push_back(slot);
        rows.push_back(slot->Location.y);
    }
    // A slot's row is the index of its y among the distinct values. With y of 40, 0, 20 and 20 the
    // list becomes 0, 20, 40, so both slots at 20 get row 1. Duplicates are only removed where
    // they are neighbours, hence the sort first.
    std::ranges::sort(rows);
    rows.erase(std::ranges::unique(rows).begin(), rows.end());

    Vector2 edge;
    for (const Ref<FormationSlotDef>& slot : Slots) {
        slot->Row = static_cast<std::int32_t>(std::ranges::lower_bound(rows, slot->Location.y) - rows.begin());
        edge = {std::max(edge.x, slot->Location.x), std::max(edge.y, slot->Location.y)};
    }
    // Finds the least and greatest value of one slot member. Without slots there is no element to
    // read, and the pair stays 0, 0.
    const auto range = [this](std::int32_t FormationSlotDef::* number) {
        std::pair<std::int32_t, std::int32_t> found;
        if (!Slots.empty()) {
            const auto [least, greatest]
                = std::ranges::minmax_element(Slots, {}, [number](const auto& slot) { return slot.Get()->*number; });
            found = {least->Get()->*number, greatest->Get()->*number};
        }
        return found;
    };
    std::tie(LowestColumn, HighestColumn) = range(&FormationSlotDef::Column);
    std::tie(BottomRow, TopRow) = range(&FormationSlotDef::Row);
    FormationBounds = {Formation::FORMATION_SLOT_OFFSET_X, Formation::FORMATION_SLOT_OFFSET_Y,
        edge.x * Formation::FORMATION_SCALE, edge.y * Formation::FORMATION_SCALE};

    for (auto& [number, column] : Columns) {
        std::ranges::stable_sort(column, {}, [](const FormationSlotDef* slot) { return slot->Location.y; });
        // Among slots that share the greatest y this takes the first, as front() does for the
        // least y; the stable sort keeps such slots in list order. IDs 4, 2, 7 at y 0, 20, 20 give
        // the edges 4 and 2.
        const auto last = std::ranges::find(
            column, column.back()->Location.y, [](const FormationSlotDef* slot) { return slot->Location.y; });
        ColumnYEdges[number] = {column.front()->ID, (*last)->ID};
    }
    // Drops distances measured before, since their keys point to the former slots.
    steps.assign(Slots.size() + 1, {});
    directly.assign(Slots.size() + 1, {});
}

FormationSlotDef* FormationDef::SlotByID(std::int32_t id) const
{
    return id >= 0 && std::size_t(id) < Slots.size() ? Slots[std::size_t(id)].Get() : nullptr;
}

const FormationDef::Distances& FormationDef::Known(std::vector<Distances>& known, FormationSlotDef& from,
    void (FormationDef::*measure)(FormationSlotDef&, Distances&) const) const
{
    // Changes nothing after ReadData, so references handed out stay valid; before it, this makes
    // sure that known.back() exists.
    known.resize(Slots.size() + 1);
    // A slot of another formation can have a fitting ID, so the address decides. Such slots share
    // the last entry, which is measured anew on each call and overwritten by the next one.
    const bool own = SlotByID(from.ID) == &from;
    Distances& distances = own ? known[std::size_t(from.ID)] : known.back();
    if (!own)
        distances.Clear();
    // Empty means not measured yet: a measured entry holds at least the starting slot or the
    // formation's slots.
    if (distances.IsEmpty())
        (this->*measure)(from, distances);
    return distances;
}

const FormationDef::Distances& FormationDef::GetSlotDistances(FormationSlotDef& from) const
{
    return Known(steps, from, &FormationDef::MeasureSteps);
}

const FormationDef::Distances& FormationDef::GetSlotDirectDistances(FormationSlotDef& from) const
{
    return Known(directly, from, &FormationDef::MeasureDirectly);
}

// Breadth-first search with `reached` as its queue: the first time a slot is met is also the
// shortest way to it. The loop goes by index because push_back may move the elements.
void FormationDef::MeasureSteps(FormationSlotDef& from, Distances& distances) const
{
    distances[&from] = 0;
    std::vector<FormationSlotDef*> reached{&from};
    for (std::size_t i = 0; i < reached.size(); ++i) {
        // When a new distance begins, everything from i on has that distance, so the sort leaves
        // visited slots in place and makes the walk independent of the order in the adjacency
        // lists.
        if (i > 0 && distances.Get(reached[i]) > distances.Get(reached[i - 1])) // slots at one distance, by their ids
            std::ranges::sort(reached.begin() + std::ptrdiff_t(i), reached.end(), {}, &FormationSlotDef::ID);
        const std::int32_t next = distances.Get(reached[i]) + 1;
        for (const std::int32_t id : reached[i]->Adjacent)
            if (FormationSlotDef* const slot = SlotByID(id); slot && !distances.Contains(slot)) {
                distances[slot] = next;
                reached.push_back(slot);
            }
    }
}

void FormationDef::MeasureDirectly(FormationSlotDef& from, Distances& distances) const
{
    // One move goes 20 along the column, or 20 across and 10 along. Adjacent plays no part here.
    constexpr Vector2 ways[] = {{0, 20}, {0, -20}, {20, 10}, {20, -10}, {-20, 10}, {-20, -10}};
    constexpr std::int32_t most = 10;
    for (const Ref<FormationSlotDef>& slot : Slots) {
        std::int32_t& count = distances[slot];
        count = 0;
        if (slot->Column == from.Column) {
            // The fraction is cut off: 50 apart in one column counts as 2.
            count = static_cast<std::int32_t>(std::abs(from.Location.y - slot->Location.y) / 20);
            continue;
        }
        // The squared distance, rounded down, so a remainder below 1 counts as arrived.
        const auto left = [&slot](Vector2 place) {
            const Vector2 way = slot->Location - place;
            return std::floor(way.x * way.x + way.y * way.y);
        };
        Vector2 place = from.Location;
        // Takes the move that gets nearest each time, the earlier one in `ways` on a tie. From (0,
        // 0) to (40, 0) it goes over (20, 10) or (20, −10), whichever is listed first, and counts
        // 2.
        for (float best = left(place); best > 0 && count < most; ++count) {
            // Used as it is when no move gets nearer; the limit then keeps the walk from running
            // on.
            Vector2 step = ways[0];
            for (const Vector2 way : ways)
                if (left(place + way) < best) {
                    best = left(place + way);
                    step = way;
                }
            place = place + step;
        }
    }
}

bool FormationDef::IsSlotOnPath(std::int32_t start, std::int32_t end, std::int32_t slot) const
{
    FormationSlotDef *const from = SlotByID(start), *const to = SlotByID(end), *const between = SlotByID(slot);
    if (!from || !to || !between || from == to)
        return false;
    const Distances& distances = GetSlotDistances(*from);
    const std::int32_t *const whole = distances.Find(to), *const before = distances.Find(between),
                              *const after = GetSlotDistances(*between).Find(to);
    // Both parts must add up to the whole: 1 step to the slot and 2 from it lie on a way of 3. The
    // two ends themselves pass, with 0 as one part. A missing count means unreachable.
    return whole && before && after && *before + *after == *whole;
}

}
