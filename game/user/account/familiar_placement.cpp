/*
 * Translates between placed familiars and the compact number list of a save, in which a negative
 * number stands for a run of empty slots. Write lays the ids out by position and lets Compressed
 * join the gaps; Read walks the list with a running position and returns the occupied places
 * alone. Buffs bypass both steps, as their slots are ids and go in pairs.
 */
#include "game/user/account/familiar_placement.h"

namespace game::FamiliarPlacement
{

namespace
{

constexpr std::size_t ultimatePositions = 12;

constexpr std::string_view names[]
    = {"None", "Ultimates", "Clicks", "Seat", "UltimateSpecific", "BuffType", "BuffSpecific", "AutoProgress"};

// Joins empty slots. A list without familiars becomes empty.
std::vector<std::int32_t> Compressed(std::span<const std::int32_t> ids)
{
    std::vector<std::int32_t> list;
    // A gap grows by counting its last number down: 5, −1, −1, 7 becomes 5, −2, 7.
    for (const std::int32_t id : ids)
        if (id < 0 && !list.empty() && list.back() < 0)
            --list.back();
        else
            list.push_back(std::max(id, -1));
    if (list.size() == 1 && list.front() < 0)
        list.clear();
    return list;
}

}

Symbol NameOf(AssignmentType type)
{
    return Symbol(names[static_cast<std::size_t>(type)]);
}

AssignmentType TypeOf(std::string_view name)
{
    const auto found = std::ranges::find(names, name);
    return found == std::end(names) ? AssignmentType::None : static_cast<AssignmentType>(found - names);
}

std::vector<std::int32_t> Write(AssignmentType type, std::span<const Place> slots)
{
    std::vector<std::int32_t> ids;
    switch (type) {
    case AssignmentType::BuffSpecific: // pairs, since the slots are ids of buffs
        for (const Place& place : slots)
            if (place.FamiliarID >= 0)
                ids.insert(ids.end(), {place.Slot, place.FamiliarID});
        return ids;
    case AssignmentType::Seat:
        // The front is reserved for the familiar of slot 99, wherever it comes in the input; the
        // other seats follow in the order given.
        ids.push_back(-1);
        for (const Place& place : slots)
            if (place.Slot == FirstSeatSlot && place.FamiliarID >= 0)
                ids.front() = place.FamiliarID;
            else
                ids.push_back(place.FamiliarID);
        break;
    case AssignmentType::UltimateSpecific:
        ids.assign(ultimatePositions, -1);
        for (const Place& place : slots)
            if (place.Slot >= 1 && static_cast<std::size_t>(place.Slot) <= ultimatePositions)
                ids[static_cast<std::size_t>(place.Slot - 1)] = place.FamiliarID;
        break;
    default:
        for (const Place& place : slots)
            ids.push_back(place.FamiliarID);
    }
    return Compressed(ids);
}

std::vector<Place> Read(AssignmentType type, std::span<const std::int32_t> list)
{
    std::vector<Place> places;
    if (type == AssignmentType::BuffSpecific) {
        // A last number without a partner is dropped.
        for (std::size_t at = 0; at + 1 < list.size(); at += 2)
            places.push_back({list[at], list[at + 1]});
        return places;
    }
    std::int64_t position = 0; // the numbers come from outside: their sum may be large
    for (std::size_t at = 0; at < list.size(); ++at) {
        if (list[at] < 1) {
            position -= list[at];
            continue;
        }
        // Slot 99 still uses up position 0, so the next seat is 1. Specific ultimates count from
        // 1: in −2, 8 the familiar 8 has position 2 and thus slot 3.
        std::int64_t slot = position++;
        if (type == AssignmentType::Seat && at == 0)
            slot = FirstSeatSlot;
        else if (type == AssignmentType::UltimateSpecific)
            ++slot;
        if (std::in_range<std::int32_t>(slot))
            places.push_back({static_cast<std::int32_t>(slot), list[at]});
    }
    return places;
}

}
