#pragma once

#include "game/app/forward.h"

// The notices about saves on the foreground party's screen.
namespace game::SaveNotices
{

void ShowSaving();
void HideSaving();
// A box, and an indicator that stays. Its button saves the party again, or the account without one.
void ShowConnectionProblem(QuellaneGameInstance* party);
void HideConnectionProblem(); // the indicator
void TellClosed(); // says that the server is closed, unless an open box does
void OfferSupport(); // call when trying again doesn't help any more

}
