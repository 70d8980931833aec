#pragma once

namespace game
{

// Asks whether this installation shall begin a new account, and begins it.
void OfferAccountReset();

}
