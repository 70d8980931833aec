/*
 * Extends the map entrance with a warning for closed trials and a notification beside the box.
 * Init combines the settings with the campaign list: the system must be enabled, and either a
 * trials campaign or the unlock makes the box visible. With a trials campaign but no unlock, it
 * appears grey with its warning.
 */
#include "game/dialogs/campaign_map/console_trials_indicator.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/campaign_map/trials_waiting_notification.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float padding = 10;

}

ConsoleTrialsIndicator::ConsoleTrialsIndicator()
    : ConsoleMapEntrance("TrialsMapBox", game::Text("trials"_sym, "Trials"), engine::GamepadButton::Select),
      waiting(New<TrialsWaitingNotification>())
{
    const std::string text
        = game::Text("trials_unavailable_warning"_sym, "Complete \"Yrsavel's Last Stand\" to Unlock");
    warning = engine::AddLabel(*this, text, "Zhavarr16", {.width = FixedWidth - 2 * padding, .align = "center"});
    warning->SetPosition({padding, (FixedHeight - warning->TextHeight()) / 2});
    // The backdrop takes its place and height from the warning, so it can only be made afterwards.
    // It would then cover the text, which is why the warning is moved to the front.
    warningBackdrop = engine::AddBox(
        *this, {2, warning->Y() - padding / 2, FixedWidth - 4, warning->TextHeight() + padding}, Color::Black);
    warningBackdrop->SetAlpha(0.75f);
    setChildIndex(warning, -1);
    // The notification stands outside the box, 4 beyond its right edge and centred on its height.
    waiting->SetPosition({FixedWidth + 4, (FixedHeight - waiting->Height()) / 2});
    addChild(waiting);
}

void ConsoleTrialsIndicator::Init(const std::vector<Ref<CampaignDef>>& campaigns)
{
    const GameSettings& settings = GameSettings::Instance();
    const bool hasTrials
        = std::ranges::any_of(campaigns, [](const Ref<CampaignDef>& campaign) { return campaign->IsTrials(); });
    const bool isOpen = settings.TrialsSystemUnlocked;
    SetVisible(settings.TrialsSystemEnabled && (hasTrials || isOpen));
    SetGreyscale(!isOpen);
    warning->SetVisible(!isOpen);
    warningBackdrop->SetVisible(!isOpen);
    waiting->Init(hasTrials);
}

}
