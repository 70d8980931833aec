/*
 * Brings the interface into the state that the current area asks for: bars minimized or restored,
 * quest log and buttons hidden or shown. ApplyEffects and RemoveEffects both go through Hide,
 * which records the wanted state, and Update then carries it out on the interface.
 */
#include "game/rules/active/hide_ui_by_area.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/topbar/console_campaign_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

namespace
{

// How long the bars take to go or come.
constexpr float topBarTime = 1.5f;
constexpr float bottomBarTime = 4.5f;

}

void HideUIByArea::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    if (const HideUIInfo* const now = CurrentChange()) // also before the first area is there
        Hide(now->Hide);
}

void HideUIByArea::RemoveEffects()
{
    if (controller)
        Hide(false);
}

void HideUIByArea::Hide(bool to)
{
    hides = to;
    UIController* const ui = controller->GameScreen().GetUIController();
    // The wanted state is recorded even when there is no interface to change or the game is in
    // offline mode.
    if (!ui || controller->GameInstance().InOfflineMode())
        return;
    // Hiding waits until the interface is initialized. Update reads the state when it runs, so if
    // the rule is removed before then, a late call shows the bars instead of hiding them.
    if (hides)
        ui->CallbackOnInited(Bind<&HideUIByArea::Update>(this));
    else
        Update(); // the rule may be gone when the interface of the next adventure is ready
}

void HideUIByArea::Update()
{
    UIController& ui = *controller->GameScreen().GetUIController();
    const auto show = [this](engine::Drawable* node) {
        if (node)
            node->SetVisible(!hides);
    };
    TopBar& topBar = ui.GetTopBar();
    topBar.SetMinimized(hides, false, topBarTime);
    ui.GetBottomBar().SetMinimized(hides, false, bottomBarTime);
    show(&ui.GetBottomBar().MinimizeButton());
    show(ui.GetQuestLog());
    // Showing the interface again does not bring the familiars back here.
    if (hides)
        controller->GetFamiliarDisplay().RemoveAllFamiliars(false);
    if (!engine::IsConsole())
        return;
    // From here on come the parts that only consoles have to change.
    if (ConsoleCampaignProgressBox* const box = topBar.GetConsoleCampaignProgressBox())
        box->SetMinimized(hides, false, topBarTime);
    show(ui.QuestLogTab());
    show(ui.QuestLogConsoleToggleButton());
}

}
