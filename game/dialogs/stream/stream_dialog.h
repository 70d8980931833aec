#pragma once

#include "base/subscriptions.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class StreamNotification;
class StreamOverviewTab;
class StreamWeekTab;

// A programme that asks the players something every day: an overview, and a page for each week.
class StreamDialog : public FramedDialog
{
public:
    explicit StreamDialog(engine::Drawable* parentClip);
    void Show();

    void Hide(bool instant = false) override;
    void FinishHide() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    struct WeekMark { // on its tab
        Ref<StreamNotification> notification;
        Ref<engine::UniformScaledGraphic> lock;
    };

    void AddPrompts();
    void Fill();
    void ShowMarks();
    void ShowTokens();
    void ShowFAQ();
    void GoToVote();
    void SelectChosenDay() const; // with the gamepad
    void EnterPage(); // so, too: what stands beside the days

    Ref<engine::Drawable> pageFrame;
    Ref<PanelHolder> panels;
    Ref<engine::TabBar> tabs;
    Ref<engine::ConsoleButton> leftBumper; // only on consoles
    Ref<engine::ConsoleButton> rightBumper;
    Ref<engine::DrawableButton> faqButton;
    Ref<engine::UniformScaledGraphic> tokenIcon;
    Ref<engine::Drawable> tokens;
    Ref<StreamOverviewTab> overview;
    Ref<StreamWeekTab> week; // of all weeks
    std::vector<StreamWeekDef*> weeks; // by tab, after the overview
    std::vector<engine::DrawableButton*> weekTabs;
    std::int32_t tabWidth = 0;
    std::vector<WeekMark> marks;
    Ref<StreamDef> stream;
    base::Subscriptions programme; // while it is open
};

}
