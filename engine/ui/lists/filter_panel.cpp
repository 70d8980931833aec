/*
 * Opens and closes a box of pickers from a button. The box is built once and is a child just while
 * it is open, which is how Expanded knows; on consoles Expand and Collapse also push and remove
 * the panel as the gamepad's owner, so the two must stay paired. While closed, the panel is a
 * single gamepad element that opens on A; while open, it offers the reset button and the pickers
 * as elements and closes on B. Layout stacks the contents, then PlaceBox finds room for them on
 * the screen.
 */
#include "engine/ui/lists/filter_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/text_defines.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/titled_filter_sort_item.h"

namespace engine
{

namespace
{

constexpr float gap = 8, edge = 14;
constexpr Vector2 buttonSize{128, 32}, resetSize{28, 28};

Ref<Drawable> AddTitle(Drawable& to, Symbol key, std::string_view fallback)
{
    return AddLabel(to, TextDefines::Instance().GetTextDefineByKey(key, fallback), "Zhavarr16");
}

}

// Members are initialised in the order of their declaration: closed must come before showButton,
// and box before the parts that are added to it.
FilterPanel::FilterPanel(const FilterGroups& groups, const SortKeys& sorts, Callback<void(TitledFilterItem*)> onFilter,
    Callback<void(TitledFilterSortItem*)> onSort)
    : FilterDisplayItem(groups, sorts, std::move(onFilter), std::move(onSort)),
      closed(New<Drawable>()),
      showButton(AddButton(*closed, "Button_SimpleYellow",
          TextDefines::Instance().GetTextDefineByKey("sort_and_filter"_sym, "Sort & Filter"), buttonSize)),
      box(New<Drawable>()),
      background(AddPanel(*box, "BGStandard")),
      resetButton(AddButton(*box, "Button_TinyDarkGray", "", resetSize)),
      sortTitle(AddTitle(*box, "sort"_sym, "Sort")),
      rule(AddPanel(*box, "LineFade")),
      filterTitle(AddTitle(*box, "filter_category_title"_sym, "Filters"))
{
    addChild(closed);
    // The base constructor put the pickers on the panel itself. In the box they show and hide with
    // it.
    box->addChild(pickers);
    showButton->OnClick = Bind<&FilterPanel::Toggle>(this);
    resetButton->SetIcon("Icon_Refresh");
    resetButton->OnClick = Bind<&FilterPanel::ResetAll>(this);
    // X turns the direction, which leaves up and down free for moving between the pickers.
    sortItem->ConsoleButtonActivated = true;
    Events().Deactivated.Add(Bind<&FilterPanel::Collapse>(this)); // an open panel would keep the gamepad's selection
}

float FilterPanel::Width() const
{
    return showButton->Width();
}

float FilterPanel::Height() const
{
    return showButton->Height();
}

// --- Open and closed

void FilterPanel::Expand()
{
    // A second call must not push the owner again.
    if (Expanded())
        return;
    if (Parent())
        Parent()->setChildIndex(this, -1); // over what stands beside it; a move closes it
    addChild(box);
    // The box's place depends on where the button is on the screen now, so it is worked out at
    // each opening.
    if (lastWidth > 0)
        Layout(lastWidth);
    if (IsConsole()) {
        GamepadManager::Instance().PushOwner(*this);
        showButton->OnGamepadSelectionChanged(false); // its A does nothing until the filters are closed
    }
}

void FilterPanel::Collapse()
{
    if (!Expanded())
        return;
    removeChild(box);
    if (IsConsole())
        GamepadManager::Instance().RemoveOwner(*this);
}

void FilterPanel::Toggle()
{
    Expanded() ? Collapse() : Expand();
}

void FilterPanel::ResetAll()
{
    // With sorts, the owner is called twice, each time with null: first for the sort, while the
    // filters still have their old values, then for the filters.
    ResetSort();
    ResetFilterStates();
}

// --- Layout

void FilterPanel::Layout(std::int32_t width, std::int32_t)
{
    lastWidth = width;
    // A width of 300 gives an inner width of 270 and a left margin of 15.
    const float inner = std::trunc(float(width) * 0.9f), left = (float(width) - inner) / 2;
    float y = edge;
    // Centres a node in the inner width and moves y below it. A node 40.4 high at y 14 puts the
    // next one at 14 + 40 + 8 = 62.
    const auto put = [&](Drawable& node, float nodeWidth, float nodeHeight) {
        node.SetPosition({left + (inner - nodeWidth) / 2, y});
        y += std::round(nodeHeight) + gap;
    };
    // The picker is laid out before its height is read, since its title and scale affect it.
    const auto putPicker = [&](TitledFilterItem& picker) {
        picker.Layout(inner, 1);
        put(picker, inner, picker.Height());
    };
    sortTitle->SetVisible(HasSort());
    rule->SetVisible(HasSort());
    if (HasSort()) {
        put(*sortTitle, sortTitle->TextWidth(), sortTitle->TextHeight());
        // Must come before the picker's layout, which leaves room for a title that has text.
        // MakePickers sets the title again through Init, so it is removed at every layout.
        sortItem->RemoveTitle(); // the panel already shows a title for it
        putPicker(*sortItem);
        rule->SetWidth(inner);
        put(*rule, inner, rule->Height());
    }
    put(*filterTitle, filterTitle->TextWidth(), filterTitle->TextHeight());
    for (const Ref<TitledFilterItem>& picker : filterItems)
        putPicker(*picker);

    // y already includes a gap after the last node, which is swapped for the edge: if that node
    // ends at 200, y is 208 and the box is 214 high.
    const Vector2 size{float(width), y - gap + edge};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    resetButton->SetPosition({edge - 2, edge - 2});
    PlaceBox(size);
    LayoutPrompt();
}

// Under the button, or beside it where it doesn't fit.
void FilterPanel::PlaceBox(Vector2 size)
{
    const Rect shown = showButton->ScreenBounds();
    const Vector2 button = showButton->Size();
    // The factor between screen and local units: a button 128 wide that covers 64 on the screen
    // gives 0.5. Dividing by it below brings the screen and the corner into the button's units.
    const float scale = shown.width > 0 ? shown.width / button.x : 1; // dialogs may have one
    const Vector2 screen = EngineSettings::Instance().ScreenSize() / scale, corner = shown.Position() / scale;
    // Shifts a span back into the room, and to 0 if it is longer than the room. A span of 300 at
    // 900 in a room of 1000 starts at 700.
    const auto within = [](float at, float length, float room) { return std::max(0.f, std::min(at, room - length)); };
    Rect area{within(corner.x + (button.x - size.x) / 2, size.x, screen.x),
        within(corner.y + button.y + gap, size.y, screen.y), size.x, size.y};
    // Near the lower edge the shift upwards can make the box cover its button. It then goes to the
    // left, or to the right if that would leave the screen: for a button at 100 and a box 300
    // wide, 100 - 300 - 8 is negative, so x becomes 100 + 128 + 8 = 236.
    if (area.Overlaps({corner.x, corner.y, button.x, button.y})) {
        area.x = corner.x - size.x - gap;
        if (area.x < 0)
            area.x = corner.x + button.x + gap;
    }
    // The box is placed relative to the panel, so the button's corner on the screen is taken off
    // again.
    box->SetPosition(area.Position() - corner);
}

void FilterPanel::LayoutPrompt()
{
    const bool prompts = ConsoleButtonActivated && IsConsole();
    // Made when first needed and kept from then on. If the flag is turned off later, the next
    // layout hides it.
    if (prompts && !prompt) {
        prompt = New<ConsoleButton>();
        prompt->Init(ConsoleButtonData(GamepadButton::X));
        prompt->SetScale(0.75f);
        addChild(prompt);
    }
    if (!prompt)
        return;
    prompt->SetVisible(prompts);
    prompt->SetPosition({-prompt->Width() - 6, (showButton->Height() - prompt->Height()) / 2});
}

// --- Gamepad

// From above to below.
GamepadElements FilterPanel::GetAllGamepadElements() const
{
    GamepadElements all{resetButton};
    if (HasSort())
        all.push_back(sortItem);
    all.insert(all.end(), filterItems.begin(), filterItems.end());
    return all;
}

IGamepadElement* FilterPanel::GetDefaultGamepadElement() const
{
    if (lastSelected)
        return lastSelected;
    // Element 0 is the reset button, so the selection starts at the first picker, and at the reset
    // button just where there are no pickers.
    return GetAllGamepadElements()[HasSort() || !filterItems.empty() ? 1 : 0];
}

// The pickers use left and right. The reset button stands in a corner, where no other direction leads.
bool FilterPanel::OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    if (axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse
        || (direction != AxisDirection::Up && direction != AxisDirection::Down))
        return false;
    GamepadManager::Instance().ShiftElement(direction == AxisDirection::Up ? -1 : 1, false);
    return true;
}

bool FilterPanel::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != GamepadButton::B || mode != GamepadButtonMode::Down)
        return false;
    // Read before Collapse, which removes this owner from the manager. The next opening starts
    // from this element.
    lastSelected = GamepadManager::Instance().SelectedElement();
    Collapse();
    return true;
}

bool FilterPanel::OnGamepadSelectionChanged(bool selected)
{
    return showButton->OnGamepadSelectionChanged(selected);
}

bool FilterPanel::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != GamepadButton::A || mode != GamepadButtonMode::Down)
        return false;
    Expand();
    return true;
}

}
