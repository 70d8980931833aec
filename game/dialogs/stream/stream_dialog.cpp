/*
 * Runs the stream's window: an overview tab, then one tab for each week, with marks for locks and
 * news on them. Show opens it through Fill, which rebuilds the tabs from the current stream and
 * runs again whenever the stream's data are refreshed. A tab's action fills its page and gives it
 * to the panel holder, which also supplies the gamepad elements. Lists of weeks, tab buttons and
 * marks share one index, and week i belongs to tab i + 1, as the overview is tab 0. Hide stops the
 * updates, and FinishHide closes the page.
 */
#include "game/dialogs/stream/stream_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/app/ostvars_utils.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/panel_holder.h"
#include "game/dialogs/stream/stream_notification.h"
#include "game/dialogs/stream/stream_overview_tab.h"
#include "game/dialogs/stream/stream_selector.h"
#include "game/dialogs/stream/stream_week_tab.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_stream_handler.h"

namespace game
{

namespace
{

constexpr float width = 1000, height = 620;
// Leaves 14 free at the left, right and bottom: 14 + 972 = 986 of 1000, and 84 + 522 = 606 of 620.
constexpr Rect pageArea{14, 84, width - 28, height - 98};
constexpr std::int32_t widestTab = 110, tabHeight = 38, tabGap = 4;
constexpr float tabsLeft = 22;
constexpr std::int32_t tabsWidth = 760; // the tokens stand beside them
constexpr Vector2 faqSize{150, 32};

}

StreamDialog::StreamDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", {width, height}),
      pageFrame(engine::AddPanel(*this, "FancyInnerContainerBox", pageArea)),
      panels(New<PanelHolder>()),
      tabs(New<engine::TabBar>()),
      faqButton(engine::AddButton(*this, "Button_SimpleGreen",
          game::Text("CHALLENGEDIALOG_HOW_TO_TEXT"_sym, "How to Play/FAQ"), faqSize,
          {Frame().CloseButtonLeft() - faqSize.x - 10, 8})),
      tokenIcon(engine::AddIcon(*this, "", {24, 24})),
      tokens(engine::AddLabel(*this, "", "Zhavarr16", {.outlined = true, .color = Color::FromHex(0xA6E05E)})),
      overview(New<StreamOverviewTab>()),
      week(New<StreamWeekTab>())
{
    panels->SetPosition(pageArea.Position());
    panels->Layout(std::int32_t(pageArea.width), std::int32_t(pageArea.height));
    addChild(panels);
    tabs->SetPosition({tabsLeft, pageArea.y - float(tabHeight)});
    addChild(tabs);
    faqButton->OnClick = Bind<&StreamDialog::ShowFAQ>(this);
    overview->OnVoteNow = Bind<&StreamDialog::GoToVote>(this);
    if (engine::IsConsole())
        AddPrompts();
    // Acts while a day's selector is selected, moving from the row of days into that day's page.
    SetButtonAction(engine::GamepadButton::A, Bind(this, [this] {
        if (dynamic_cast<StreamSelector*>(engine::GamepadManager::Instance().SelectedElement()))
            EnterPage();
    }));
    // One button serves two purposes: a waiting reward comes first, and the FAQ opens when there
    // is none.
    SetButtonAction(engine::GamepadButton::Y, Bind(this, [this] {
        if (!week->ClaimReward())
            ShowFAQ();
    }));
    SetButtonAction(engine::GamepadButton::LeftBump, Bind(this, [this] { tabs->ShiftSelectedTab(-1); }));
    SetButtonAction(engine::GamepadButton::RightBump, Bind(this, [this] { tabs->ShiftSelectedTab(1); }));
}

// The bumpers stand beside the tabs.
void StreamDialog::AddPrompts()
{
    // On consoles Y opens the FAQ without the pointer, so the button shows it.
    faqButton->SetConsoleButton(engine::GamepadButton::Y);
    for (auto& [prompt, button] : {std::pair(&leftBumper, engine::GamepadButton::LeftBump),
             std::pair(&rightBumper, engine::GamepadButton::RightBump)}) {
        *prompt = New<engine::ConsoleButton>();
        (*prompt)->Init(engine::ConsoleButtonData(button, "$", "Zhavarr20", 24));
        (*prompt)->SetY(pageArea.y - (float(tabHeight) + (*prompt)->Height()) / 2);
        addChild(*prompt);
    }
    // The left bumper takes the tabs' place and pushes them right. Later positions are therefore
    // worked out from tabs->X() and not from tabsLeft.
    leftBumper->SetX(tabsLeft);
    tabs->SetX(tabsLeft + leftBumper->Width() + float(tabGap));
}

// Opens with what is known; newer data fill it again.
void StreamDialog::Show()
{
    UserData& user = UserData::Instance();
    UserStreamHandler& handler = user.StreamHandler();
    if (handler.RefreshDataOnDialogOpen)
        handler.RefreshData();
    // Without a stream there is nothing to fill the window with, so it stays closed, though a
    // refresh may have been asked for.
    if (!handler.Def())
        return;
    Fill();
    ShowDialog();
}

void StreamDialog::Hide(bool instant)
{
    // Dropped at once, so that data arriving while the window closes do not fill it again.
    programme.Clear();
    FramedDialog::Hide(instant);
}

void StreamDialog::FinishHide()
{
    FramedDialog::FinishHide();
    // The page is kept until the window has gone, so it does not vanish during the closing.
    panels->Close();
    week->BeginAnew();
}

void StreamDialog::Fill()
{
    stream = UserData::Instance().StreamHandler().Def();
    Frame().SetTitle(stream->Name);
    Resize({width, height});
    faqButton->SetVisible(!stream->FaqKey.IsEmpty());
    tokenIcon->SetGraphicByID(stream->VoteGraphicID);

    // Fill can run many times; without this, handlers would pile up and those of former weeks
    // would stay.
    programme.Clear();
    programme(UserData::Instance().EventDispatcher().StreamDataRefreshed, Bind<&StreamDialog::Fill>(this));
    programme(stream->OnAvailableVotesChanged, Bind<&StreamDialog::ShowMarks>(this));
    weeks.clear();
    // These point to buttons that belong to the tab bar, so they have to go together with its
    // tabs.
    weekTabs.clear();
    tabs->ClearTabs();
    // The owner is refreshed after the page is shown, because the gamepad elements are those of
    // the current page. The week tabs keep the same order.
    tabs->AddTab(game::Text("overview"_sym, "Overview"), Bind(this, [this] {
        week->BeginAnew();
        overview->Init(*stream);
        panels->Show(*overview);
        engine::GamepadManager::Instance().RefreshOwner();
    }));
    for (const auto& [id, shown] : stream->Weeks) {
        weeks.push_back(shown);
        programme(shown->OnLockedChanged, Bind<&StreamDialog::ShowMarks>(this));
        programme(shown->OnRewardChanged, Bind<&StreamDialog::ShowMarks>(this));
        weekTabs.push_back(
            &tabs->AddTab(base::Concat(game::Text("week"_sym, "Week"), " ", id), Bind(this, [this, shown] {
                week->Init(*shown);
                panels->Show(*week);
                engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
                gamepads.RefreshOwner();
                // A selector still selected here belongs to the former week's row, so the
                // selection moves to the day that the new week has chosen.
                if (dynamic_cast<StreamSelector*>(gamepads.SelectedElement())) // of the week before
                    SelectChosenDay();
            })));
    }
    // The overview counts as a tab too. Three weeks would allow 760 / 4 - 4 = 186, which is cut to
    // 110; nine weeks give 760 / 10 - 4 = 72, and ten tabs with their gaps fill 760.
    tabWidth = std::min(widestTab, tabsWidth / std::int32_t(weeks.size() + 1) - tabGap);
    tabs->Layout(float(tabWidth), tabHeight, tabGap);
    // Stands behind the last tab and so moves with their number; it exists on consoles alone.
    if (rightBumper)
        rightBumper->SetX(tabs->X() + float(weeks.size() + 1) * float(tabWidth + tabGap));
    ShowTokens();
    ShowMarks();
    // Comes last, since a tab's action fills its page from the stream and weeks set above.
    tabs->ReselectTab();
}

void StreamDialog::ShowTokens()
{
    engine::ChangeText(*tokens,
        base::Concat(game::Text("vote_tokens"_sym, "Vote Tokens"), ": ",
            engine::Utils::FormatBigNumber(stream->AvailableVoteTokens)));
    // Arranged after the text has changed, because the row is aligned to the right by its size: a
    // row 130 wide starts at 986 - 130 = 856.
    const engine::Arrangement row = engine::Row(6, {tokenIcon, tokens});
    row.PlaceAt({pageArea.x + pageArea.width - row.Size().x, pageArea.y - 32});
}

void StreamDialog::ShowMarks()
{
    // Marks are added when there are more weeks than before and never removed; the loop below
    // hides those without a week.
    while (marks.size() < weeks.size()) {
        marks.push_back({New<StreamNotification>(), engine::AddIcon(*this, "Icon_BigLock", {16, 16})});
        addChild(marks.back().notification);
        marks.back().notification->Pulse(0.4f, 0.6f, 1);
        // The lock lies on top of the tab and would otherwise catch the pointer meant for it.
        marks.back().lock->SetMouseEnabled(false);
    }
    for (std::size_t i = 0; i < marks.size(); ++i) {
        // The + 1 skips the overview. With the tabs at 22 and a tab width of 110, the first week's
        // tab begins at 22 + 114 = 136, its notification at 234 and its lock at 144.
        const float left = tabs->X() + float(i + 1) * float(tabWidth + tabGap);
        const StreamWeekDef* const shown = i < weeks.size() ? weeks[i] : nullptr;
        marks[i].notification->SetVisible(shown && shown->ShowNotification());
        marks[i].notification->SetPosition({left + float(tabWidth) - 12, pageArea.y - tabHeight + 8});
        marks[i].lock->SetVisible(shown && shown->Locked());
        marks[i].lock->SetPosition({left + 8, pageArea.y - tabHeight / 2 - 6});
    }
    // The selected tab is left out, so its look and state do not change while its page is open.
    for (std::size_t i = 0; i < weeks.size(); ++i)
        if (std::int32_t(i) + 1 != tabs->SelectedTab()) {
            engine::DrawableButton& tab = *weekTabs[i];
            // A tab can be disabled for being locked or for being selected, and this frame tells
            // the two apart. It is set before SetEnabled, so that a tab being disabled already has
            // the right one.
            tab.DisabledFrame = weeks[i]->Locked() ? 0 : tab.ToggledStateNormalFrame; // as the selected one looks
            tab.SetEnabled(!weeks[i]->Locked());
        }
}

void StreamDialog::ShowFAQ()
{
    // Checked here as well, because the Y button calls this even when the FAQ button is hidden.
    if (!stream->FaqKey.IsEmpty())
        GameDialogs::Instance().ShowFAQDialog(game::Text("CHALLENGEDIALOG_HOW_TO_TEXT"_sym, "How to Play/FAQ"),
            OstvarsUtils::SwitchSanitizeLinks(game::Text(stream->FaqKey)));
}

void StreamDialog::GoToVote()
{
    const StreamDayDef* const today = stream->ActiveDay();
    // No active day gives the end of the list, the same as a day whose week has no tab, and either
    // way nothing happens.
    const auto found = today ? std::ranges::find(weeks, today->Week) : weeks.end();
    if (found == weeks.end())
        return;
    // The tab comes first, because its action fills the week page; a day chosen before that would
    // be lost. A week found at index 2 means tab 3.
    tabs->SetSelectedTab(std::int32_t(found - weeks.begin()) + 1);
    week->GoToDay(*today);
    EnterPage();
}

void StreamDialog::SelectChosenDay() const
{
    engine::GamepadManager::Instance().SelectElement(week->GetDefaultGamepadElement());
}

void StreamDialog::EnterPage()
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    // The page's first element is set as the owner's selection before the owner is refreshed, so
    // that the refresh finds it.
    gamepads.SetOwnerSelectedElement(*this, week->FirstOfPage());
    gamepads.RefreshOwner();
}

// Each day that the stick passes is shown. From a day's page it comes back to that day, not to the closest one.
bool StreamDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse
        || !gamepads.SelectedElement())
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
    // Read before the move, since Moved changes the selected element.
    const bool wasAmongDays = dynamic_cast<StreamSelector*>(gamepads.SelectedElement());
    // What stands in the same row comes first: clip and offer are far apart, with a button above them.
    const bool moved = gamepads.Moved(stick, true) || gamepads.Moved(stick, false);
    // Null if nothing moved or if the new element is not a day's selector; in both cases the
    // selection stays as the move left it.
    auto* const next = moved ? dynamic_cast<StreamSelector*>(gamepads.SelectedElement()) : nullptr;
    if (next && wasAmongDays)
        week->Choose(*next);
    else if (next)
        SelectChosenDay();
    // The impulse counts as handled even when nothing lay in that direction, so the base class
    // does not act on it too.
    return true;
}

// The tabs and the FAQ button are not among these elements; the bumpers and Y serve them instead.
engine::GamepadElements StreamDialog::GetAllGamepadElements() const
{
    return panels->GetAllGamepadElements();
}

engine::IGamepadElement* StreamDialog::GetDefaultGamepadElement() const
{
    return panels->GetDefaultGamepadElement();
}

}
