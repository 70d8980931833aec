#pragma once

#include <string>

namespace game
{

// Makes the graphics of the demo content known, for screens that do without a login. `server`: the play server's
// address.
void ReadDemoGraphics(const std::string& server);

}
