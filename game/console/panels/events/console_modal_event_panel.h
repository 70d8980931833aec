#pragma once

#include "engine/core/simple_tween.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/dialogs/forward.h"
#include "game/user/forward.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

class ConsoleEventProgressPanel;
class ConsoleEventValdrunPanel;
class ConsoleSelectorRow;
class EventDescriptionBox;
class EventStatusDisplay;
class EventYearLockedPanel;

// The special event that runs now: its years, the latest first. Each has two pages below each other: what there is to
// do, or what it costs to unlock the year, and its hero. The stick goes from one to the other.
class ConsoleModalEventPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalEventPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Hide() override;
    void Update(float elapsed) override;

private:
    enum class Page : std::uint8_t { Event, Hero };

    SpecialEventYearData& YearOf(std::int32_t row) const;
    void FillRow(ConsoleSelectorRow& row, std::int32_t index);
    void RowSelected(std::int32_t row) override;
    void YearAnswered();
    void TurnTo(Page page, bool instant);
    void LayoutContent(const Rect& area) override;

    engine::GamepadElements ContentElements() const override;
    void Entering() override;
    bool ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

    const Ref<engine::Drawable> nothing; // told when no event runs
    const Ref<engine::Drawable> content; // measured like the dialog
    const Ref<EventStatusDisplay> status;
    const Ref<engine::UniformScaledGraphic> helpIcon;
    const Ref<engine::ConsoleButton> help;
    const Ref<engine::Drawable> window, pages;
    const Ref<EventDescriptionBox> description;
    const Ref<PanelHolder> progressHolder, heroHolder;
    const Ref<ConsoleEventProgressPanel> progress;
    const Ref<EventYearLockedPanel> locked;
    const Ref<ConsoleEventValdrunPanel> hero;
    const Ref<engine::Drawable> below; // shown if there is a second page

    SpecialEventHandler* event = nullptr;
    Page page = Page::Event;
    engine::SimpleTween turning;
};

}
