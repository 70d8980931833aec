/*
 * Shows a notice on the map while the trials have something left to play today. Init tells whether
 * the map has trials at all, and Refresh combines that with IsDue, at first and again at each
 * opening or closing of a dialog. IsDue is static and reads only the user's data and the settings,
 * so it can be asked without a notice.
 */
#include "game/dialogs/campaign_map/trials_waiting_notification.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float width = 200, padding = 8;

}

TrialsWaitingNotification::TrialsWaitingNotification()
{
    const float x = engine::IsConsole() ? padding : 0;
    const Ref<Drawable> background = engine::AddPanel(*this, "ContainerBox2", {x, 0, width, 1});
    const Ref<Drawable> text = engine::AddLabel(*this,
        game::Text("trials_notification_campaign_map"_sym, "A Trials Adventure is waiting for you!"), "Zhavarr16",
        {.at = {x + padding, padding - 1}, .width = width - 2 * padding, .align = "center"});
    // The panel starts with a height of 1, because the height of the wrapped text is known only
    // once the label exists.
    background->SetHeight(text->TextHeight() + 2 * padding);
    engine::DialogManager::Instance().DialogOpenOrClosed.Add(Bind<&TrialsWaitingNotification::Refresh>(this));
}

void TrialsWaitingNotification::Init(bool areTrialsOnMap)
{
    hasTrials = areTrialsOnMap;
    Refresh();
}

void TrialsWaitingNotification::Refresh()
{
    SetVisible(hasTrials && IsDue());
}

bool TrialsWaitingNotification::IsDue()
{
    const UserTrialsHandler& trials = UserData::Instance().TrialsHandler();
    const TrialsCampaignDef* const campaign = trials.ActiveCampaign();
    if (!GameSettings::Instance().TrialsRevampEnabled || !campaign || !campaign->Started
        || trials.UserHasPlayedTrialsToday())
        return false;
    const std::vector<bool>& earned = campaign->WeekResetGoalBonusesEarned;
    // Days count from 1 and the list from 0, so day 3 looks at entry 2. A day outside the list,
    // such as day 0 with its index of -1, counts as not yet earned, and the notice shows.
    const std::int32_t today = campaign->CurrentDay - 1;
    return today < 0 || today >= std::ssize(earned) || !earned[std::size_t(today)];
}

}
