#pragma once

#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game::ServerActions
{

// Applies one of the small commands that the server sends along with its answers. Unknown names do nothing, and neither
// do commands for what the account doesn't have.
void Apply(UserData&, QuellaneGameInstance* party, const Json& action);

}
