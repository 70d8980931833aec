/*
 * Shows the current quest and the bar of area levels in the top right corner of the battle screen.
 * Everything is driven by a check on each frame, which hides the corner when no party's screen is
 * active, makes the parts on first need and compares the campaign with what was shown last.
 * Changes of the quest and of the auto progress switch arrive in between through callbacks.
 */
#include "game/debug/objective_corner.h"

#include "engine/app/screen_controller.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/quest_objective_display.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 520, questHeight = 103, areasHeight = 50;

}

ObjectiveCorner::ObjectiveCorner()
{
    SetName("objective corner");
    engine::EnterFrameManager::Instance().Add(this, Bind<&ObjectiveCorner::Update>(this), engine::FrameTime::Real);
}

// Runs on the first visible frame and not in the constructor, because it needs the controller and
// the screen of a party that is ready.
void ObjectiveCorner::MakeParts(QuellaneGameInstance& party)
{
    engine::AddPanel(*this, "QuestBar_BGMid", {0, 0, width, questHeight});
    quest = New<QuestObjectiveDisplay>(*party.Controller());
    quest->SetPosition({24, 6});
    quest->Layout(width - 48, questHeight - 3);
    addChild(quest);
    party.Events().AreaQuestUpdated.Add(Bind<&ObjectiveCorner::QuestUpdated>(this));

    // This bar isn't made here but taken from the party's top bar, then given its own callback,
    // place and size in this corner.
    areas = &party.Screen()->GetUIController()->GetTopBar().GetObjectiveProgressBox().GetAreaLevelBar();
    areas->AutoProgressChanged = Bind<&ObjectiveCorner::AutoProgressChanged>(this);
    areas->SetY(questHeight);
    areas->Layout(width, areasHeight);
    addChild(areas);
}

void ObjectiveCorner::Update(float elapsed)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    SetVisible(party && party->FullUI() && party->Inited()
        && Game::Instance().GetScreenController().ActiveScreen() == party->Screen());
    // While hidden, nothing below runs, so the parts are neither made nor updated.
    if (!Visible())
        return;
    if (!quest)
        MakeParts(*party);
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // Sizes are meant for a height of 1080. The scale is set first because the x position uses it:
    // at 1280 by 720 it is 2/3, and the corner starts at 1280 - 520 * 2/3, about 933.
    SetScale(float(settings.ScreenHeight) / 1080);
    SetX(float(settings.ScreenWidth) - width * Scale());

    const ActiveCampaignData& campaign = party->GetActiveCampaignData();
    const std::pair now(Weak<AreaLevel>(campaign.CurrentArea()), campaign.HighestAvailableAreaLevel());
    // Stores the new state and compares it with the old one in one step, so the parts are set up
    // again only when the area or the highest available level has changed, not on each frame.
    if (std::exchange(shown, now) != now) {
        areas->Init(campaign.CurrentArea(), now.second);
        quest->Init(campaign.CurrentArea());
    }
    quest->Update(elapsed);
    // The stored option leads and the bar follows, so a change made elsewhere shows up here too.
    // The bar is touched only if the two differ.
    const bool goesOn = UserOptions::Instance().ShouldAutoProgress(party);
    if (areas->AutoProgress() != goesOn)
        areas->SetAutoProgress(goesOn);
}

void ObjectiveCorner::QuestUpdated()
{
    quest->UpdateDisplay();
}

// A party whose area is done goes on at once.
void ObjectiveCorner::AutoProgressChanged(bool on)
{
    QuellaneGameInstance& party = *Game::Instance().ActiveValdrunsInstance();
    UserOptions::Instance().AutoProgressManualToggle(party, on);
    const ActiveCampaignData& campaign = party.GetActiveCampaignData();
    // Switching off, or switching on in an area that isn't complete, changes only the option.
    if (on && campaign.CurrentArea() && campaign.CurrentArea()->IsComplete())
        party.Controller()->SetActiveAreaByID(campaign.HighestAvailableAreaLevel(), true);
}

}
