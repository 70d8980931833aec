/*
 * Shows the formation's damage in its current mode, and below it the button that changes the mode.
 * Init names the formation and subscribes to its campaign. From then on events, the layout and the
 * owner lead to UpdateMode, which reads the amount anew and keeps no copy.
 */
#include "game/console/console_dps_prompt.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"

namespace game
{

ConsoleDPSPrompt::ConsoleDPSPrompt()
    : damage(engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .outlined = true})),
      hint(New<engine::ConsoleButton>())
{
    addChild(hint);
    hint->Init(engine::ConsoleButtonData(
        game::Text("press_to_change_dps_mode"_sym, "Press $button to change DPS mode", {{"$button", "[R]"}}),
        "Zhavarr18", 30));
    hint->Layout();
}

void ConsoleDPSPrompt::Init(Formation& of)
{
    formation = &of;
    // Dropped first, so that a second Init does not leave the former formation's events connected.
    listen.Clear();
    ActiveCampaignEventDispatcher& events = formation->ActiveCampaign().EventDispatcher();
    listen(events.DPSChanged, Bind<&ConsoleDPSPrompt::Changed>(this));
    listen(events.DisplayModifiedDPSChanged, Bind<&ConsoleDPSPrompt::Changed>(this));
    listen(UserOptions::Instance().OnForceScientificChanged, Bind<&ConsoleDPSPrompt::Changed>(this));
}

void ConsoleDPSPrompt::Layout(std::int32_t width, std::int32_t)
{
    FitScreen();
    // Children are placed in units before scaling: a width of 600 at scale 0.5 gives 1200. Height
    // multiplies by the scale to get back.
    const float room = float(width) / Scale();
    damage->SetTextAreaWidth(room);
    hint->SetPosition({(room - hint->Width()) / 2, 34});
    UpdateMode();
}

float ConsoleDPSPrompt::Height() const
{
    return (hint->Y() + hint->Height()) * ScaleY();
}

void ConsoleDPSPrompt::UpdateMode()
{
    // While detached the text is left as it is, so it has to be laid out or hear an event once it
    // has a parent.
    if (!formation || !HasParent())
        return;
    const ActiveCampaignData& campaign = formation->ActiveCampaign();
    const auto with = [](std::string name, Quad amount) {
        return base::Concat(name, " - ", engine::Utils::FormatBigNumber(amount));
    };
    // A mode other than 1 and 2 shows the bare word, without an amount.
    const auto mode = std::int32_t(formation->CurrentDPSDisplayMode());
    engine::ChangeText(*damage,
        mode == 1       ? with(game::Text("calculated_dps"_sym, "Calculated DPS"), campaign.AttackBasedDPS())
            : mode == 2 ? with(game::Text("average_dps"_sym, "Average DPS"), campaign.ModifiedAttackBasedDPS())
                        : game::Text("damage"_sym, "Damage"));
}

}
