/*
 * Shows one button for each debug report and sends the chosen one to the server. Show takes the
 * controller of the active party, if there is one, and pauses its tutorial. A click spends one
 * activation, has the report write its text from the controller, sends that text unless it is
 * empty, and hides the dialog. Hide resumes the tutorial and runs the callback given to Show.
 * Buttons and reports are matched by index, so both must keep the same order.
 */
#include "game/dialogs/features/debug_report_dialog.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"

namespace game
{

namespace
{

constexpr Vector2 size{375, 225}, buttonSize{240, 32}, firstButton{(size.x - buttonSize.x) / 2, 50};
// Leaves a gap of 6 between buttons 32 high. Four of them start at 50, 88, 126 and 164 and end at
// 196; a fifth would end at 234, below the dialog's height of 225.
constexpr float step = 38;

}

std::string DebugReportDialog::Report::GetFullTitle() const
{
    // "Missing Slots (3)" at first, and plain "Missing Slots" once none remain.
    return ActivationsRemaining > 0 ? base::Concat(Title, " (", ActivationsRemaining, ")") : std::string(Title);
}

std::span<DebugReportDialog::Report> DebugReportDialog::Reports()
{
    // Static, so the remaining activations outlive a dialog and are shared by all dialogs of this
    // class.
    static Report reports[] = {
        {"missing_slots", "Missing Slots", "MissingFormationSlots", DescribeFormation},
        {"stuck_monsters", "Stuck Monsters", "StuckMonsters", DescribeMonsters},
        {"area_transition", "Area Transition Log", "AreaTransitionLog",
            [](OstvarsGameController& controller) { return controller.GetArea().GetAreaLog(); }},
        {"save_handler_log", "Save Handler Log", "SaveHandlerLog",
            [](OstvarsGameController&) { return UserData::Instance().SaveHandler().GetJsonLog(); }},
    };
    return reports;
}

DebugReportDialog::DebugReportDialog(engine::Drawable* parentClip) : FramedDialog(parentClip, "Debug", size)
{
    SetClickBackgroundToClose(false);
    Vector2 place = firstButton;
    for (const Report& report : Reports()) {
        const Ref<engine::DrawableButton> button
            = engine::AddButton(*this, "Button_SimpleGreen", report.GetFullTitle(), buttonSize, place);
        // The index is read before push_back, so the first button gets 0, the place of its report.
        button->OnClick = Bind(this, [this, index = buttons.size()] { ClickedButton(index); });
        button->SetEnabled(report.ActivationsRemaining > 0);
        buttons.push_back(button);
        place.y += step;
    }
}

void DebugReportDialog::Show(Callback<void()> whenClosed)
{
    closed = std::move(whenClosed);
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    controller = party ? party->Controller() : nullptr;
    // A second Show without a Hide between them must not pause the tutorial again, as Hide resumes
    // it only once.
    if (controller && controller->TutorialActive() && !pausedTutorial) {
        pausedTutorial = controller->GetTutorialController();
        pausedTutorial->PauseForDialog();
    }
    ShowDialog();
}

void DebugReportDialog::Hide(bool instant)
{
    // The member is emptied before the call, so a second Hide finds nothing to resume.
    if (TutorialController* const tutorial = std::exchange(pausedTutorial, nullptr))
        tutorial->ResumeAfterDialog();
    FramedDialog::Hide(instant);
    // Taken out of the member before it runs, so a callback that calls Show again doesn't lose the
    // new callback.
    std::exchange(closed, {})();
}

void DebugReportDialog::ClickedButton(std::size_t index)
{
    Report& report = Reports()[index];
    if (report.ActivationsRemaining == 0)
        return;
    // Spent before the text is written, so a report with nothing to tell costs an activation too.
    --report.ActivationsRemaining;
    buttons[index]->SetButtonText(report.GetFullTitle(), "Zhavarr14");
    buttons[index]->SetEnabled(report.ActivationsRemaining > 0);
    // Without a controller the text is empty. SendReport depends on this, as it uses the
    // controller unchecked.
    if (const std::string text = controller ? report.Write(*controller) : ""; !text.empty())
        SendReport(report, text);
    Hide();
}

void DebugReportDialog::SendReport(const Report& report, const std::string& text)
{
    const ActiveCampaignData& campaign = controller->ActiveCampaign();
    const AreaLevel* const area = campaign.CurrentArea();
    const AdventureDef* const objective = campaign.CurrentObjective();
    const auto tell = [](std::string_view message) { GameDialogs::Instance().ShowPrettyMessageBox(message, {}, "OK"); };
    // In the text, -1 stands for no area or no objective. If the request is sent, its answer
    // brings the message box; if not, the lines below show one at once.
    const bool isSent = ServerRequests::Instance().ReportException(report.Type,
        base::Concat("DebugReport: ", report.Description, "\n  Area: ", area ? area->Level() : -1,
            "\n  ObjectiveID: ", objective ? objective->ID : -1, "\n\n", text),
        Bind(this, [tell](const Json& answer) {
            tell(answer.AsDictionary() ? "Report Sent!" : "The report could not be sent.");
        }));
    if (!isSent)
        tell("Report Sent!"); // the same one, less than two minutes ago
}

}
