#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"

namespace game
{

class ConsoleSelectorRow;

// A hero's portrait, which stays up to date, with what effects show on it, and his name. The row has its size already.
void ShowHeroIn(
    ConsoleSelectorRow& row, QuellaneGameInstance& party, Hero& hero, std::optional<std::string> prompt = {});

}
