/*
 * Checks when the damage panel appears, when it goes and when its portraits tell a hero's name.
 * One panel is led through its states: without a campaign, with the pointer inside and far
 * outside, and with dialogs that open while it is shown or leaving. The order matters, as each
 * step starts from the state the last one left, and Run gives the panel time to finish sliding.
 */
#include "game/dialogs/widgets/dps_details_panel.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/transition_type.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/hero_dps_details_entry.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// Goes through the whole tree, depth first. Only the row's own flag is asked, so a visible row
// below a hidden node counts too.
std::vector<HeroDPSDetailsEntry*> VisibleRows(engine::Drawable& in)
{
    std::vector<HeroDPSDetailsEntry*> rows;
    for (engine::Drawable* const child : in.GetAllChildren()) {
        auto* const row = dynamic_cast<HeroDPSDetailsEntry*>(child);
        if (row && row->Visible())
            rows.push_back(row);
        std::ranges::copy(VisibleRows(*child), std::back_inserter(rows));
    }
    return rows;
}

TEST_F(BattleParty, TellsTheDamageOfEachHero)
{
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    MakeDialogLayers(*root);
    const auto panel = New<DPSDetailsPanel>(std::span<engine::Drawable* const>());
    panel->Show(); // of nobody yet
    EXPECT_FALSE(panel->Showing());
    panel->Init(Party().GetActiveCampaignData());
    panel->Show();
    EXPECT_TRUE(panel->Showing() && panel->AttachedToRoot());
    EXPECT_EQ(VisibleRows(*panel).size(), 2u);

    engine::MouseUpdater::Instance().MouseMove(panel->LocalToGlobal({5, 5}));
    EXPECT_TRUE(panel->Showing());
    // Far outside the panel, and a pointer that has left it hides it.
    engine::MouseUpdater::Instance().MouseMove(panel->LocalToGlobal({3000, 5}));
    EXPECT_FALSE(panel->Showing());
    panel->Show();
    engine::DrawableEventDispatcher& pointer = VisibleRows(*panel).front()->Portrait().Events();
    const std::string name = GetHero(1001).Def().Name();
    pointer.FireMouseRollOver();
    EXPECT_THAT(ShownTexts(*root), testing::Not(testing::HasSubstr(name))) << "it still slides in";
    // Ends the first roll over, so that the same portrait can get a new one once the panel stands
    // still.
    pointer.FireMouseRollOut();
    Run(1);
    pointer.FireMouseRollOver();
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr(name));
    GameDialogs::Instance().ShowGenericConfirmationDialog("?", {.yesText = "Yes"});
    // No time has passed since the dialog opened, so the panel must vanish at once and not slide
    // out.
    EXPECT_FALSE(panel->Showing() || panel->Visible());
    panel->Show();
    Run(1);
    // On its way out the panel no longer counts as showing but can still be seen. The dialog has
    // to cut that short as well.
    panel->Hide(true);
    GameDialogs::Instance().ShowGenericConfirmationDialog("?", {.yesText = "Yes"});
    EXPECT_FALSE(panel->Visible()) << "it still slid out";
}

}
