#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class AssignmentType;

// What a familiar does in this slot of the party, for players: "Level Hedda".
std::string FamiliarTask(AssignmentType type, std::int32_t slot, QuellaneGameInstance& party);

}
