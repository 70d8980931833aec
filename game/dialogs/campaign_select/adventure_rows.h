#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class RowIcon { None, Complete, Bullet, Pending, Incomplete };

struct AdventureRow {
    std::string Text;
    RowIcon Icon{};
    std::optional<Color> Tint;
};

// The lines of text about an adventure.
namespace AdventureRows
{

std::vector<AdventureRow> Requirements(AdventureDef&, QuellaneGameInstance&);
std::vector<AdventureRow> Objectives(AdventureDef&, QuellaneGameInstance&);
std::vector<AdventureRow> Restrictions(AdventureDef&, QuellaneGameInstance&); // without any: a row that says so

}

}
