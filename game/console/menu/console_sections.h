#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/names.h"

namespace game
{

class ConsoleSection : public engine::Drawable
{
public:
    virtual void Layout(std::int32_t width) = 0; // chooses its own height, see Height()
    Callback<void()> OnResized; // set by the holder; call it when the height changes later
};

// Sections below each other in one scrolling column. The stick goes from element to element across them, and scrolls
// where there are none.
class ConsoleSections : public engine::Drawable
{
public:
    ConsoleSections();
    void SetSections(std::vector<Ref<ConsoleSection>> sections);
    void Layout(std::int32_t width, std::int32_t height);
    void ScrollTo(ConsoleSection& section, bool instant);
    engine::GamepadElements Elements() const; // of those sections that are in view
    bool StopsAtSections = false; // the stick shows the next section at once, beyond the last row of one
    // Without a selection the one where the stick goes on; none after free scrolling.
    ConsoleSection* SelectedSection() const;
    ConsoleSection* Destination() const { return next ? next.Get() : SelectedSection(); } // also while it scrolls there
    void CenterSelection(bool instant); // as far as the view needn't leave its section for that
    bool OnAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick);

private:
    using List = engine::ScrollWindow<ConsoleSection*, ConsoleSection>;

    void FillList();
    void Measure();
    bool LeaveSection(bool down); // whether it was at its end
    float ScrollRange() const { return float(list->ScrollPane().GetScrollHeight()); }
    float HiddenPart(ConsoleSection& section, bool below) const;
    void Arrived();
    bool IsInView(engine::IGamepadElement* element) const;
    void GoOn(bool down);
    bool SelectInView(bool first); // or the last

    const Ref<List> list;
    std::vector<Ref<ConsoleSection>> sections;
    std::int32_t width = 0;

    Ref<ConsoleSection> current; // where the stick goes on if nothing is selected; none after free scrolling
    Ref<ConsoleSection> next; // the column scrolls there, and then selects in its first or last row
    bool comesFromBelow = false;
};

}
