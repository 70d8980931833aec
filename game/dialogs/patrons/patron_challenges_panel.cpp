/*
 * Shows the selected patron's challenge set, or a notice when no set is found for it. Show looks
 * the set up and switches between the two, while Layout places both whichever is visible.
 */
#include "game/dialogs/patrons/patron_challenges_panel.h"

#include "engine/ui/kit.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/patrons/challenge_list_panel.h"
#include "game/game_text.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

PatronChallengesPanel::PatronChallengesPanel()
    : list(New<ChallengeListPanel>(false)),
      noChallenges(engine::AddLabel(
          *this, game::Text("CONSOLEPATRONCHALLENGESPANEL_COMING_VERY_TEXT"_sym, "Coming Very Soon"), "Zhavarr26"))
{
    addChild(list);
}

void PatronChallengesPanel::Show()
{
    // The patron comes from the base class's Init, which therefore has to run before Show.
    ChallengeSet* const set = UserData::Instance().ChallengeHandler().GetChallengeSetByID(patron->ChallengeSetID);
    list->SetVisible(set);
    noChallenges->SetVisible(!set);
    if (set)
        list->Init(*set);
}

std::int32_t PatronChallengesPanel::FullHeight() const
{
    constexpr std::int32_t withoutAny = 100;
    // The answer depends on what Show made visible. Without a set, a fixed height leaves room for
    // the notice.
    return list->Visible() ? list->FullHeight() : withoutAny;
}

void PatronChallengesPanel::Layout(std::int32_t width, std::int32_t height)
{
    list->Layout(width, height);
    engine::Arrangement(noChallenges).PlaceInMiddleOf({0, 0, float(width), float(height)});
}

}
