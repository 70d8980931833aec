#pragma once

#include "playserver/world.h"

// Short reading for the player's browser, which the game only opens at full addresses.
namespace playserver
{

// One page as HTML, by its name. Nothing where there is no such page.
std::optional<std::string> PageText(const World&, std::string_view name);

// Tables name pages as "pages/NAME"; a client gets the address of this server before it.
void CompleteLink(const World&, Json& record, base::Symbol key);

}
