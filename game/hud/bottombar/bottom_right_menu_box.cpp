/*
 * Fills a column with four icon buttons for news, change log, support and a forced save, and bobs
 * a mark over the second while changes are unread. The buttons are kept in order of creation
 * together with their names; Layout stacks them in that order, and the tooltip code searches the
 * same list. UserData's UnseenChangeLog callback starts the mark and a click on the change log
 * ends it. Layout also stores the resting height about which the tween swings the mark.
 */
#include "game/hud/bottombar/bottom_right_menu_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/support_question.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t buttonWidth = 37, buttonHeight = 36, top = 13, widestGap = 5;
constexpr std::int32_t beyondScreen = 8;
constexpr float bounceHeight = 4;

}

BottomRightMenuBox::BottomRightMenuBox(OstvarsGameController* controller)
    : background(engine::AddPanel(*this, "BottomBar_BG")),
      unreadMark(New<engine::Drawable>()),
      tooltip(New<ColoredGameToolTip>()),
      tooltipData(controller)
{
    // The order of these calls is the order on screen, and Layout takes the second button for the
    // change log.
    AddMenuButton("Icon_Social_News", "News")->OnClick = Bind<&BottomRightMenuBox::NewsClicked>(this);
    AddMenuButton("Icon_Social_Forums", game::Text("change_log_dialog_title"_sym, "Change Log"))->OnClick
        = Bind<&BottomRightMenuBox::ChangeLogClicked>(this);
    AddMenuButton("Icon_Social_Social", "Support")->OnClick = &AskForSupport;
    AddMenuButton("Icon_SaveFormation", "Force Save")->OnClick = Bind<&BottomRightMenuBox::ForceSaveClicked>(this);

    // Added before the second copy, so this one lies behind it as its shadow.
    const Ref<engine::Drawable> shadow = engine::AddGraphic(*unreadMark, "BlessingDialog_Note", {3, 3});
    shadow->SetTint(Color::Black);
    shadow->SetScale(0.6f);
    engine::AddGraphic(*unreadMark, "BlessingDialog_Note")->SetScale(0.6f);
    unreadMark->SetTint({1, 0, 0, 1});
    unreadMark->SetScale(0.6f);
    // The mark lies on top of the change log button, so it must not take the pointer from it.
    unreadMark->SetMouseEnabled(false);
    unreadMark->SetMouseChildren(false);
    tooltip->SetMouseEnabled(false);
    tooltip->SetMouseChildren(false);
    bounce.Loop = true;
    UserData::Instance().UnseenChangeLog = Bind<&BottomRightMenuBox::ShowUnseenChangelogIndicator>(this);
}

Ref<engine::DrawableButton> BottomRightMenuBox::AddMenuButton(std::string_view icon, std::string text)
{
    const Ref<engine::DrawableButton> button
        = engine::AddButton(*this, "Button_SimpleBlue", "", {buttonWidth, buttonHeight});
    button->SetMinimumClickRegionSize(8);
    button->ClicksAfterLongPress = false;
    button->SetIcon(icon, 6);
    button->SetName(text);
    // ShowName recognises a button by the address of this background, so the listeners have to sit
    // on the same node that it compares.
    engine::DrawableEventDispatcher& events = button->Background().Events();
    events.MouseEnter.Add(Bind<&BottomRightMenuBox::ShowName>(this));
    // A press shows the name as well, even if no hover came first.
    events.MouseDown.Add(Bind<&BottomRightMenuBox::ShowName>(this));
    events.MouseExit.Add(Bind<&BottomRightMenuBox::HideName>(this));
    // The text may be moved from here, since SetName above has already used it.
    buttons.emplace_back(button, std::move(text));
    return button;
}

// --- Layout

void BottomRightMenuBox::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width + beyondScreen));
    background->SetHeight(float(height));
    // The 4 must match the number of buttons. At height 168 the room is 168 - 2 - 157 = 9, so the
    // gap is 3 and the column starts at 13. At height 150 the room is -9, so the gap is 0 and the
    // column starts at 4.
    const std::int32_t room = height - 2 - (4 * buttonHeight + top);
    const std::int32_t gap = std::clamp(room / 3, 0, widestGap);
    auto y = float(top + std::min(0, room / 3 * 3)); // a low bar pushes them upwards
    for (const auto& [button, text] : buttons) {
        button->SetPosition({float(width + 7 - buttonWidth) / 2, y});
        y += float(buttonHeight + gap);
    }
    const engine::DrawableButton& changeLog = *buttons[1].first;
    const Rect mark = unreadMark->GetBounds();
    // Centres the mark on the button with a small offset. Its height is kept apart from the node's
    // own Y, which Bounce overwrites while the tween runs.
    markY = changeLog.Y() + (buttonHeight - mark.height * unreadMark->Scale()) / 2 - 3;
    unreadMark->SetPosition({changeLog.X() + (buttonWidth - mark.width * unreadMark->Scale()) / 2 + 2, markY});
}

// --- Changes that the player hasn't read

void BottomRightMenuBox::ShowUnseenChangelogIndicator()
{
    addChild(unreadMark);
    // Applies the player's option and the resting height at once, before the tween's first step.
    Bounce(0);
    // A repeated notice leaves a running tween alone, so the mark doesn't jump. The angle runs
    // through a full circle, and as the sine is the same at both ends, the loop has no visible
    // seam.
    if (!bounce.Active())
        bounce.Init(Bind<&BottomRightMenuBox::Bounce>(this), engine::SimpleTween::EaseLinear, 0, 6.2831855f, 2);
}

void BottomRightMenuBox::ClearChangelogWarning()
{
    unreadMark->RemoveFromParent();
    bounce.Stop();
}

void BottomRightMenuBox::Bounce(float angle)
{
    // The tween goes on while the mark is hidden, so turning the option back on shows it again
    // without a new notice.
    unreadMark->SetVisible(UserOptions::Instance().NotifyUnreadChangelog); // the player may change it at any time
    if (unreadMark->Visible())
        unreadMark->SetY(markY + std::sin(angle) * bounceHeight);
}

// --- Pointer

void BottomRightMenuBox::ShowName(engine::Drawable& pointedAt)
{
    // Entering and then pressing a button comes here twice; hiding first takes the earlier MouseUp
    // listener away, so they don't pile up.
    HideName();
    for (const auto& [button, text] : buttons) {
        if (&button->Background() != &pointedAt)
            continue;
        tooltipData.Clear();
        tooltipData.BuildFromDescription(text);
        tooltip->Init(tooltipData, {.reduceSpacing = true});
        tooltip->SetBackground("BGThin");
        tooltip->SetArrow(true, "ToolTip_AboveArrow");
        tooltip->SetGarnishes(false, false);
        tooltip->Show(
            *engine::DialogManager::Instance().TooltipLayer(), button->ScreenBounds(), ToolTipPosition::Left, 25);
        // Listens to the mouse as a whole, not to the button, so a release elsewhere also hides
        // the name.
        engine::MouseUpdater::Instance().MouseUp.Add(Bind<&BottomRightMenuBox::HideName>(this));
    }
}

void BottomRightMenuBox::HideName()
{
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&BottomRightMenuBox::HideName>(this));
    tooltip->Hide();
}

void BottomRightMenuBox::NewsClicked()
{
    GameDialogs::Instance().ShowNewsDialog(UserData::Instance());
}

void BottomRightMenuBox::ChangeLogClicked()
{
    ClearChangelogWarning();
    GameDialogs::Instance().ShowChangelogDialog(UserData::Instance());
}

void BottomRightMenuBox::ForceSaveClicked()
{
    UserData::Instance().SaveAccountAndParties(
        {.ShowErrorBox = true, .Done = Bind<&BottomRightMenuBox::Saved>(this), .Source = "bottom_menu_quit"});
}

void BottomRightMenuBox::Saved(bool success)
{
    if (!success)
        return; // the save has told so
    engine::DialogManager::Instance().ShowMessageBox(
        "Manual Save Completed...\n\n(The game also autosaves every 2 minutes, and immediately after boss kills, area "
        "changes, and resets)",
        "", "Great!");
}

}
