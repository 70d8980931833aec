#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

// Sends the developers what the party's battle looks like when something in it is stuck. Each report can be sent three
// times in a run of the program.
class DebugReportDialog : public FramedDialog
{
public:
    struct Report {
        std::string_view Type; // for the server
        std::string_view Title;
        std::string_view Description;
        std::string (*Write)(OstvarsGameController&); // empty: there is nothing to tell
        std::int32_t ActivationsRemaining = 3;

        std::string GetFullTitle() const;
    };

    explicit DebugReportDialog(engine::Drawable* parentClip);
    void Show(Callback<void()> closed);
    void Hide(bool instant = false) override;

private:
    static std::span<Report> Reports();
    void ClickedButton(std::size_t index);
    void SendReport(const Report& report, const std::string& text);

    std::vector<Ref<engine::DrawableButton>> buttons; // in the order of the reports
    OstvarsGameController* controller = nullptr; // of the party on the screen, or none
    Callback<void()> closed;
    Weak<TutorialController> pausedTutorial;
};

// The texts of the reports
std::string DescribeFormation(OstvarsGameController& controller);
std::string DescribeMonsters(OstvarsGameController& controller);

}
