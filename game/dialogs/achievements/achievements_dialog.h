/*
 * A dialog around one achievements panel, which it fills by the chosen tab and whose totals it
 * shows.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace engine
{
class TabBar;
}

namespace game
{

class NewAchievementsPanel;

// The achievements where there are no collections.
class AchievementsDialog : public FramedDialog
{
public:
    explicit AchievementsDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, Callback<void()> onClose); // at the tab of the last time
    void Update(float elapsed) override;

private:
    void AddTab(Symbol key, std::string_view english);
    void ShowTab();
    // Called by the panel each time it collects its contents; the bonus is in percent.
    void Counted(std::int32_t completed, double bonus);

    Ref<engine::TabBar> tabs;
    Ref<NewAchievementsPanel> achievements;
    Ref<engine::DrawableButton> collapseAll;
    Ref<engine::DrawableButton> expandAll;
    Ref<engine::Drawable> completedText;
    Ref<engine::Drawable> bonusText;
    // Not owned; set by each Show and passed on to the panel.
    OstvarsGameController* controller = nullptr;
};

}
