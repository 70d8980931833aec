/*
 * Builds a panel that describes one adventure for a party, and offers a start button when the
 * adventure can be begun. Init clears the panel, lays a backdrop, stacks the labels and then
 * decides on the button.
 */
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

// The adventure in a few lines, and the button.
namespace game
{

UNBUILT CampaignObjectiveDetailsPanel::CampaignObjectiveDetailsPanel() { }
UNBUILT void CampaignObjectiveDetailsPanel::Init(
    QuellaneGameInstance& party, AdventureDef& adventure, bool fromTopBar, std::int32_t width, std::int32_t height)
{
    // Lets Init run again for another adventure without stacking new labels on the old ones.
    RemoveAllChildren();
    engine::AddPanel(*this, "BGStandard", {0, 0, float(width), float(height)});
    const auto line = [&](std::string_view text, std::string_view font) {
        // The 56 is a margin of 28 on each side, matching the column's place at 28, 28: a panel
        // 400 wide gets lines of 344.
        return engine::AddLabel(*this, text, font, {.width = float(width) - 56, .align = "center"});
    };
    const std::string restrictions = adventure.GetRestrictionsText(&party);
    engine::Column(16,
        {line(adventure.DisplayName(party), "Zhavarr18"), line(adventure.Description, "Verdana14"),
            line(game::Text("OBJECTIVES_TEXT"_sym, "Objectives"), "Zhavarr14"),
            line(base::Join(adventure.GetObjectiveStrings(party), "\n"), "Verdana13"),
            line(game::Text("RESTRICTIONS_TEXT"_sym, "Restrictions"), "Zhavarr14"), line(restrictions, "Verdana13")})
        .PlaceAt({28, 28});
    // OnStart is handed over by value, so it has to be set before Init runs.
    if (!fromTopBar && !party.ObjectiveHandler().CurrentAdventure() && !adventure.Locked(party))
        SetupButton("Start Objective", "Zhavarr18", OnStart);
}
// The font argument is unnamed and has no effect on the button.
UNBUILT void CampaignObjectiveDetailsPanel::SetupButton(
    std::string_view text, std::string_view, Callback<void()> clicked)
{
    const auto button = engine::AddButton(*this, "Button_SimpleBlue", text, {210, 46});
    // Centred by the panel's own Width(), not the width given to Init: 510 gives (510 - 210) / 2 =
    // 150. The height of 380 is fixed, whatever the text above needs.
    button->SetPosition({(Width() - 210) / 2, 380});
    button->OnClick = std::move(clicked);
}

}
