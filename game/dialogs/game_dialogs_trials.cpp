/*
 * Opens the dialogs of the trials. ShowTrialsDialog is the entry point: it reads the user's trials
 * state and picks the username dialog, the running campaign or the general dialog. The methods
 * below it open one given dialog each, without such checks, so their callers must know that it
 * fits the state.
 */
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/trials/trials_campaign_dialog.h"
#include "game/dialogs/trials/trials_complete_dialog.h"
#include "game/dialogs/trials/trials_cost_select_dialog.h"
#include "game/dialogs/trials/trials_create_dialog.h"
#include "game/dialogs/trials/trials_dialog.h"
#include "game/dialogs/trials/trials_hero_select_dialog.h"
#include "game/dialogs/trials/trials_pick_username_dialog.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

using engine::UseLayer;

engine::Dialog& GameDialogs::ShowTrialsDialog()
{
    UserTrialsHandler& trials = UserData::Instance().TrialsHandler();
    // The name is checked first, so even a running campaign is not shown until the user has one.
    if (trials.NeedsUsername()) {
        TrialsPickUsernameDialog& picker = ShowTrialsPickUsernameDialog(trials);
        // Once named, the choice is made anew from the current state, which may lead to the
        // campaign. Assigning replaces an earlier handler rather than adding one. The callback
        // keeps this, so the object must still exist when it runs.
        picker.OnNamed = Bind(this, [this] { ShowTrialsDialog(); });
        return picker;
    }
    // A campaign that exists but has not started falls through to the general dialog, as does
    // having none. The null test must come first.
    if (trials.ActiveCampaign() && trials.ActiveCampaign()->Started)
        return ShowTrialsCampaignDialog(trials);
    return OpenDialog<TrialsDialog>(UseLayer::Dialogs, trials);
}

TrialsPickUsernameDialog& GameDialogs::ShowTrialsPickUsernameDialog(UserTrialsHandler& trials)
{
    return OpenDialog<TrialsPickUsernameDialog>(UseLayer::Dialogs, trials);
}

TrialsCreateDialog& GameDialogs::ShowTrialsCreateDialog(UserTrialsHandler& trials)
{
    return OpenDialog<TrialsCreateDialog>(UseLayer::Dialogs, trials);
}

TrialsCampaignDialog& GameDialogs::ShowTrialsCampaignDialog(UserTrialsHandler& trials)
{
    return OpenDialog<TrialsCampaignDialog>(UseLayer::Dialogs, trials);
}

TrialsHeroSelectDialog& GameDialogs::ShowTrialsHeroSelectDialog(std::vector<Hero*> heroes)
{
    return OpenDialog<TrialsHeroSelectDialog>(UseLayer::Dialogs, std::move(heroes));
}

TrialsCompleteDialog& GameDialogs::ShowTrialsCompleteDialog(TrialsCampaignDef& campaign, bool force)
{
    return OpenDialog<TrialsCompleteDialog>(UseLayer::Dialogs, campaign, force);
}

TrialsCostSelectDialog& GameDialogs::ShowTrialsCostSelectDialog(
    TrialsDifficultyDef& difficulty, std::string_view message, Callback<void(Cost&)> selected)
{
    return OpenDialog<TrialsCostSelectDialog>(UseLayer::Dialogs, difficulty, message, std::move(selected));
}

}
