/*
 * Declares the achievements page as a selector panel whose rows are kinds and whose content is one
 * achievements widget. The overrides for the content pass selection, buttons and sticks on to that
 * widget, while Counted takes the opposite way and brings its totals back into the summary.
 */
#pragma once

#include "game/console/menu/console_selector_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class ConsoleProgressBar;
}

namespace game
{

class NewAchievementsPanel;

// The achievements, by how far they are. Below their kinds stands what all of them together have brought.
class ConsoleModalAchievementPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalAchievementPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

private:
    void RowSelected(std::int32_t row) override;
    void LayoutContent(const Rect& area) override;
    engine::GamepadElements ContentElements() const override;
    // A kind may have no achievements to show. The gamepad then has nothing to select in the
    // content, so entering it is refused.
    bool MayEnter() const override { return !ContentElements().empty(); }
    void Entering() override;
    void Leaving() override;
    bool ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    void Counted(std::int32_t completed, double bonus);

    const Ref<NewAchievementsPanel> achievements;
    const Ref<engine::Drawable> completedText;
    const Ref<engine::ConsoleProgressBar> completedBar;
    const Ref<engine::Drawable> bonusText;
    const Ref<engine::ConsoleButton> collapse, expand;
};

}
