#pragma once

#include "game/defs/items/familiar_def.h"
#include "game/names.h"

namespace game
{

// How saved formations write where familiars sit: for each kind of place a list of familiar ids by slot, in which −n
// stands for n empty slots.
namespace FamiliarPlacement
{
// The seat number of the slot that comes before all others.
inline constexpr std::int32_t FirstSeatSlot = 99;

struct Place {
    std::int32_t Slot = 0;
    std::int32_t FamiliarID = 0;
};

std::vector<std::int32_t> Write(AssignmentType, std::span<const Place> slots); // id −1: empty
std::vector<Place> Read(AssignmentType, std::span<const std::int32_t> list); // without empty slots

Symbol NameOf(AssignmentType);
AssignmentType TypeOf(std::string_view name); // None for others
}

}
