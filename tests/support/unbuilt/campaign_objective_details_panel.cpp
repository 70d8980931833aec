#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"

#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "tests/support/unbuilt/unbuilt.h"

// The name of the adventure, what it tells, and the button.
namespace game
{

UNBUILT CampaignObjectiveDetailsPanel::CampaignObjectiveDetailsPanel() { }
UNBUILT void CampaignObjectiveDetailsPanel::Init(
    QuellaneGameInstance& party, AdventureDef& adventure, bool, std::int32_t width, std::int32_t height)
{
    RemoveAllChildren();
    engine::AddPanel(*this, "BGStandard", {0, 0, float(width), float(height)});
    const float textWidth = float(width) - 48;
    engine::AddLabel(*this, adventure.DisplayName(party), "Zhavarr18", {{24, 28}, textWidth, "center"});
    engine::AddLabel(*this, adventure.Description, "Zhavarr14", {{24, 80}, textWidth, "center"});
}
UNBUILT void CampaignObjectiveDetailsPanel::SetupButton(
    std::string_view text, std::string_view, Callback<void()> clicked)
{
    const auto button = engine::AddButton(*this, "Button_SimpleBlue", text, {210, 46});
    button->SetPosition({(Width() - 210) / 2, 380});
    button->OnClick = std::move(clicked);
}

}
