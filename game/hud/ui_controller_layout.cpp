/*
 * Places the parts of the battle screen for a given window size. Layout stores the size and
 * derives one scale, then sets the top and bottom bars before what stands around them, because the
 * later steps read the bottom bar's position and height. PlaceNotifications, LayoutPopups and the
 * quest log's own layout follow, and the first pass after initialisation announces that the screen
 * is ready. Popups opened later count on the stored width and height, so a layout has to come
 * before them.
 */
#include "engine/foundation/engine_settings.h"
#include "engine/ui/widgets/save_indicator.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/hud/boss_powerup_popup.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/bottom_bar_top_piece.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/bottombar/level_up_amount_button.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/boxes/chat_box.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/notices/cinematic_quest_pop_up.h"
#include "game/hud/notices/connection_failed_indicator.h"
#include "game/hud/notices/draggable_ui_box.h"
#include "game/hud/notices/external_link_notification.h"
#include "game/hud/notices/hero_formation_ability_popup.h"
#include "game/hud/notices/hero_summary_popup.h"
#include "game/hud/notices/notification_stack_display.h"
#include "game/hud/notices/quest_dialog_popup.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

// The layout of the battle screen's interface. Sizes are pixels on a screen 1080 high, unless a comment says otherwise.
namespace game
{

namespace
{

constexpr std::int32_t barHeight = 245, consoleBarHeight = 354;
constexpr std::int32_t topBarMargin = 20; // on each side
constexpr std::int32_t chatHeight = 260;
constexpr std::int32_t ultimateSlots = 10; // as many as fit above the bottom bar
// Negative because y grows downwards: the row's origin lies 27 pixels above the bar's top edge, at
// any scale.
constexpr float aboveBottomBar = -27;
constexpr float widestGap = 100; // between what stands there

// While the bar is hidden, messages above it keep their place on the screen.
float ShownTop(const BottomBar& bar, std::int32_t screenHeight)
{
    return static_cast<float>(screenHeight - bar.BarHeight());
}

}

void UIController::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    const GameSettings& settings = GameSettings::Instance();
    // The smaller of the two wins, so the interface never outgrows the play area.
    const float scale = std::min(controller->GameScreen().PlayAreaScale(), static_cast<float>(settings.UIScale));

    topBar->Layout(width - 2 * topBarMargin, height, scale);
    topBar->SetPosition({topBarMargin, engine::IsConsole() ? static_cast<float>(settings.UnsafeSpaceEnd()) : 0});

    // A chatWidth of 0 means that no chat is docked and the bar takes the whole width. With a chat
    // of 400 on a width of 1920 the bar gets 1518, and the chat starts there and ends at 1918.
    const std::int32_t barWidth = width - (chatWidth > 0 ? chatWidth + 2 : 0);
    const auto scaledBarHeight
        = static_cast<std::int32_t>(scale * (engine::IsConsole() ? consoleBarHeight : barHeight));
    bottomBar->SetPosition({0, static_cast<float>(height - scaledBarHeight)}); // before its messages find their places
    bottomBar->Layout(barWidth, scaledBarHeight);

    if (!chatBox->IsPoppedOut()) {
        if (chatWidth > 0) {
            uiLayer->addChild(chatBox);
            chatBox->Layout(chatWidth, chatHeight);
            chatBox->SetPosition({static_cast<float>(barWidth), static_cast<float>(height - chatHeight + 2)});
        } else
            chatBox->RemoveFromParent();
    }
    UpdateActionBarPosition();

    const float barTop = ShownTop(*bottomBar, height);
    leftNotificationStack->SetY(barTop);
    rightNotificationStack->SetPosition({static_cast<float>(width), barTop});
    // Placed before PlaceNotifications, which reads its Y to stay clear of it.
    bossPowerupPopup->Layout(barWidth);
    bossPowerupPopup->SetPosition({bottomBar->X(), barTop + aboveBottomBar - 100 * scale});
    PlaceNotifications();
    LayoutPopups(scale);
    LayoutQuestLog(scale);

    topBar->UpdateDisplay();
    // While inited is false the exchange isn't evaluated, so a layout that comes too early doesn't
    // use up the one announcement.
    if (inited && !std::exchange(initialLayoutComplete, true))
        OnInitialLayoutComplete();
}

// Above the bar that tells how strong the enemies have grown, if it is there.
void UIController::PlaceNotifications()
{
    constexpr float gap = 10;
    const float bottom = engine::IsConsole() ? bottomBar->Y() : ShownTop(*bottomBar, height) + aboveBottomBar - 20;
    // Of two limits the higher on the screen counts. On a height of 1080 with a bar of 245 and
    // scale 1, bottom is 835 - 27 - 20 = 788. With the popup on the layer at 708, the
    // notifications end at 698 instead.
    notificationManager->Layout(
        width, bossPowerupPopup->HasParent() ? std::min(bottom, bossPowerupPopup->Y() - gap) : bottom);
}

// Hidden popups are placed too, since several Show methods only add them to the layer. The
// familiars and the jukebox are handled only while open, because their own Show methods place
// them.
void UIController::LayoutPopups(float scale)
{
    const auto right = static_cast<float>(width), bottom = static_cast<float>(height);
    const std::int32_t unscaledBarHeight = engine::IsConsole() ? consoleBarHeight : barHeight;

    const Vector2 saveCorner = Vector2{right - 10, bottom - 10} - saveIndicator->Size();
    saveIndicator->SetPosition(saveCorner);
    connectionFailedIndicator->SetPosition(
        Vector2{right - 10, bottom - 10 - scale * float(unscaledBarHeight)} - connectionFailedIndicator->Size());
    externalLinkNotification->SetPosition( // the server may have sent it before there was a layout
        {15, ShownTop(*bottomBar, height) + aboveBottomBar - 15 - externalLinkNotification->Height()});

    heroSummaryPopup->Layout(500, 445);
    // Centred between y = 200 and the bar: for a height of 1080, a bar of 245 and a popup of 445
    // it is 190 / 2 + 200 = 295, which leaves 95 above and below.
    heroSummaryPopup->SetPosition({right - heroSummaryPopup->Width() - 30,
        static_cast<float>((height - unscaledBarHeight - heroSummaryPopup->GetHeight() - 200) / 2 + 200)});
    heroFormationAbilityPopup->SetPosition(
        heroSummaryPopup->Position() - Vector2{HeroFormationAbilityPopup::FixedWidth + 30, 0});
    questDialogPopup->Layout(600, 200);
    questDialogPopup->SetPosition(
        {(right - questDialogPopup->Width()) / 2, bottomBar->Y() - questDialogPopup->Height() - 30});

    if (FamiliarPopupOpen())
        LayoutFamiliarPopup();
    // Starts from where the box is now, not from the centre that ShowJukeboxPopup gives it.
    if (JukeboxOpen())
        jukebox->SetBoxPos(jukebox->Position());

    const auto cinematicTop = static_cast<std::int32_t>(engine::IsConsole() ? topBar->BarHeight() : 40);
    cinematicPopup->Layout(600, height - cinematicTop - bottomBar->BarHeight());
    cinematicPopup->SetPosition({static_cast<float>((width - 600) / 2), static_cast<float>(cinematicTop)});
    const std::int32_t bandHeight = engine::IsConsole() ? 94 : 50;
    cinematicQuestPopup->Layout(width, bandHeight);
    cinematicQuestPopup->SetPosition({0, static_cast<float>((height - bandHeight) / 3)});
}

// The number of levels, the ultimates and the inventory stand above the bottom bar, with equal gaps between them.
void UIController::UpdateActionBarPosition()
{
    const engine::Drawable& background = bottomBar->CenterBackground();
    LevelUpAmountButton& levels = bottomBar->LevelUpButton();
    const float levelsWidth = levels.LevelUpBackground().BackgroundWidth();
    // Four gaps share the free width: two between the parts and one at each end. What the cap
    // takes from the inner gaps goes to the ends: with free = 150, gap is 100 and margin 200, and
    // 2 * 100 + 2 * 200 is again 600.
    const float free = (background.Width() - inventoryButton->BackgroundWidth()
                           - ultimatesBar->GetMaxBackgroundWidth(ultimateSlots) - levelsWidth)
        / 4;
    const float gap = std::min(widestGap, free);
    const float margin = 2 * free - gap;
    const float y = bottomBar->Y() + aboveBottomBar;
    // This button is placed in the bottom bar's own coordinates. The other two are not, so they
    // add the bar's X and Y.
    levels.SetPosition({background.X() + margin, aboveBottomBar});
    ultimatesBar->SetPosition({bottomBar->X() + levels.X() + levelsWidth + gap, y});
    inventoryButton->SetPosition(
        {bottomBar->X() + background.X() + background.Width() - margin - inventoryButton->BackgroundWidth(), y});
}

}
