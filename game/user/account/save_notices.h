#pragma once

// The notices about saves on the foreground party's screen.
namespace game::SaveNotices
{

void ShowSaving();
void HideSaving();
void ShowConnectionProblem(); // a box, and an indicator that stays
void HideConnectionProblem(); // the indicator
void OfferSupport(); // call when trying again doesn't help any more

}
