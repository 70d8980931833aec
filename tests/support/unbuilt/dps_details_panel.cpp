#include "game/dialogs/widgets/dps_details_panel.h"

#include "tests/support/unbuilt/unbuilt.h"

// Nobody sees the damage of each hero.
namespace game
{

UNBUILT DPSDetailsPanel::DPSDetailsPanel(std::span<engine::Drawable* const>) { }
UNBUILT void DPSDetailsPanel::Init(ActiveCampaignData&) { }
UNBUILT void DPSDetailsPanel::Show() { }
UNBUILT void DPSDetailsPanel::Layout() { }

}
