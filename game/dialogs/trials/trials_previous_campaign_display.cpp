/*
 * Describes a finished campaign in a framed box, with a button to claim its rewards once they are
 * ready. Init chooses the text and whether the button shows, and Layout then measures both and
 * sets the height that Height returns. A click and the right trigger both end in Claim, which
 * hands the campaign to OnClaim.
 */
#include "game/dialogs/trials/trials_previous_campaign_display.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float padding = 16;
constexpr Vector2 buttonSize{152, 44};

}

TrialsPreviousCampaignDisplay::TrialsPreviousCampaignDisplay()
    : frame(engine::AddPanel(*this, "Trials_Frame")),
      description(engine::AddLabel(*this, "", "Verdana12", {.align = "center"})),
      claimButton(engine::AddButton(*this, "Button_SimpleYellow",
          game::Text("trials_previous_campaign_claim_rewards"_sym, "Claim Rewards"), buttonSize))
{
    if (engine::IsConsole())
        claimButton->SetConsoleButton(engine::GamepadButton::RightTrigger);
    claimButton->OnClick = Bind<&TrialsPreviousCampaignDisplay::Claim>(this);
}

void TrialsPreviousCampaignDisplay::Init(TrialsCampaignDef& shown)
{
    // Describe and Claim read this pointer, so Init comes before either. The new text may have
    // another height, so a Layout has to follow.
    campaign = &shown;
    engine::ChangeText(*description, Describe());
    claimButton->SetVisible(shown.RewardsLocked);
}

std::string TrialsPreviousCampaignDisplay::Describe() const
{
    // RewardsLocked is true when the rewards wait to be claimed, and false while players are still
    // missing.
    if (campaign->RewardsLocked)
        return game::Text("trials_previous_campaign_ready"_sym, "Your previous campaign rewards are ready!");
    std::string waits = game::Text("trials_previous_campaign_waiting"_sym,
                            "Your previous campaign is waiting on players to complete!")
        + "\n" + game::Text("trials_previous_campaign_waiting_on"_sym, "Waiting on") + ":";
    // Adds one line for each player who has not checked in. Names become part of the label's text,
    // so their markup is taken out first.
    for (const TrialsPlayerDef* const player : campaign->FilledPlayers())
        if (!player->CheckedIn)
            waits += "\n" + WithoutMarkup(player->Name());
    return waits;
}

void TrialsPreviousCampaignDisplay::Layout(std::int32_t width)
{
    // The text wraps at this width, so it is set before the column is measured. A width of 240
    // leaves 208 for the text.
    description->SetTextAreaWidth(float(width) - 2 * padding);
    const engine::Arrangement content = engine::Column(12, {description, claimButton}, engine::Across::Middle);
    height = content.Size().y + 2 * padding;
    frame->SetWidth(float(width));
    frame->SetHeight(height);
    content.PlaceAt({std::floor((float(width) - content.Size().x) / 2), padding});
}

void TrialsPreviousCampaignDisplay::Claim()
{
    OnClaim(*campaign);
}

bool TrialsPreviousCampaignDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // False leaves the button to the owner. That includes the right trigger while there is nothing
    // to claim.
    if (button != engine::GamepadButton::RightTrigger || mode != engine::GamepadButtonMode::Down
        || !claimButton->Visible())
        return false;
    claimButton->Clicked();
    return true;
}

}
