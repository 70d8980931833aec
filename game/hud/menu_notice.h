#pragma once

#include "game/console/forward.h"
#include "game/names.h"

namespace game
{

// Shows a text at an entry of the main menu of the party on the screen: Shop, Patron or Trials, on consoles any. Does
// nothing while the entry isn't there.
void ShowMenuNotice(ConsoleMenuType entry, std::string_view text);
void ShowQuestClaimNotice(); // rewards of guide quests wait; not on consoles
void HideQuestClaimNotice();

}
