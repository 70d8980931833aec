#pragma once

namespace game
{

// Asks before the support page opens in the browser, or tells that the server has none.
void AskForSupport();

}
