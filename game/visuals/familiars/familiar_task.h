#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class AssignmentType;

// The text for a familiar's task in this slot of the party: "Level Hedda".
std::string FamiliarTask(AssignmentType type, std::int32_t slot, QuellaneGameInstance& party);

}
