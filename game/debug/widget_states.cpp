/*
 * Builds a debug page that shows widgets in a grid, one row for each kind and one column for each
 * state. The constructor adds the panel and the column titles, then calls the three methods that
 * add rows. These pass a callback to AddRow, which makes a cell for each wanted state, lets the
 * callback fill it, and then fires pointer events or gives gamepad focus. All rows share nextRow,
 * so the order of the calls is the order down the page. Focus keeps pairs of ring and element, and
 * Update places those rings again on each call.
 */
#include "game/debug/widget_states.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_toggle_switch.h"
#include "engine/ui/gamepad/gamepad_focus_ring.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/lists/page_dots.h"
#include "engine/ui/scroll/button_scrollable.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "engine/ui/widgets/numeric_text_field.h"
#include "engine/ui/widgets/tab_bar.h"
#include "engine/ui/widgets/text_arrow_display_horizontal.h"
#include "game/dialogs/settings/titled_checkbox.h"

namespace game
{

using engine::Drawable;
using engine::DrawableButton;

namespace
{

// A cell starts at 160 + 215 × state, so Normal is at 160 and Focused, state 4, at 1020. A width
// of 180 leaves 35 free before the next column.
constexpr float firstColumn = 160, columnStep = 215, cellWidth = 180, rowGap = 10;
constexpr std::int32_t typedInto = 2; // frame of a field

// Returns the widget with its own type, so that a caller can add it and go on setting it up in one
// statement.
template <class T>
Ref<T> Add(Drawable& to, const Ref<T>& widget, float x = 0)
{
    widget->SetX(x);
    to.addChild(widget);
    return widget;
}

// Visits the node before its children. The number of children is read again on each pass, so
// children that act adds to a node are visited too.
template <class Act>
void ForAll(Drawable& node, const Act& act)
{
    act(node);
    for (std::int32_t i = 0; i < node.NumChildren(); ++i)
        ForAll(*node.getChildAt(i), act);
}

// Fires both kinds of event, so a handler for either one runs.
void Hover(Drawable& node)
{
    node.Events().FireMouseOver();
    node.Events().FireMouseRollOver();
}

// Changes only the picture: nodes with the field graphic go to the typed-into frame, and no
// keyboard focus is asked for. That lets several cells show this state at once.
void ShowTypedInto(Drawable& field)
{
    ForAll(field, [](Drawable& node) {
        if (node.GraphicName() == "UI_TextField")
            node.gotoAndStop(typedInto);
    });
}

// Searches depth first and tests a node before its children, so the outermost, leftmost element in
// child order wins. Gives nullptr if the tree has none.
engine::IGamepadElement* FindElement(Drawable& node)
{
    if (auto* element = dynamic_cast<engine::IGamepadElement*>(&node))
        return element;
    for (std::int32_t i = 0; i < node.NumChildren(); ++i)
        if (auto* element = FindElement(*node.getChildAt(i)))
            return element;
    return nullptr;
}

}

WidgetStates::WidgetStates()
{
    AddPanel(*this, "BGStandard", {10, 10, 1260, 700});
    float x = firstColumn;
    // This order must match enum State, because AddRow places a cell by the number of its state.
    // Disabled is 3, so its cells start at 160 + 3 × 215 = 805, below the fourth title.
    for (const char* state : {"Normal", "Hovered", "Pressed", "Disabled", "Gamepad focus"}) {
        AddLabel(*this, state, "Zhavarr14", {.at = {x, 24}, .color = Color::FromHex(0xffd765)});
        x += columnStep;
    }
    AddButtons();
    AddFields();
    AddLists();
}

void WidgetStates::Update()
{
    // The rectangle is asked for anew on each call, so a ring follows an element whose place or
    // size has changed.
    for (const Ringed& each : focused)
        each.ring->Surround(engine::GamepadUtils::GetRingedRect(*each.element));
}

// A state left out of the list leaves a gap, since a cell's x comes from the state's number and
// not from its position in the list. AddRow itself acts only on Hovered and Focused; make has to
// bring about Pressed and Disabled.
template <class Make>
void WidgetStates::AddRow(std::string_view name, float height, std::initializer_list<State> all, const Make& make)
{
    // Centres a text taken as 16 high in the first 30 units of the row at most. A row of 22 puts
    // it 3 down; one of 130 puts it 7 down, so the name of a tall row stays near its top.
    AddLabel(*this, name, "Verdana12",
        {.at = {30, nextRow + (std::min(height, 30.f) - 16) / 2}, .color = Color::FromHex(0xcdbfe0)});
    for (const State state : all) {
        const Ref<Drawable> cell = Add(*this, New<Drawable>(), firstColumn + columnStep * float(state));
        cell->SetY(nextRow);
        make(*cell, state);
        // This has to come after make, as both branches walk the widgets that make has put into
        // the cell.
        if (state == Hovered)
            ForAll(*cell, Hover);
        else if (state == Focused)
            Focus(*cell);
    }
    // The first row, 34 high, moves this from 56 to 100. The 13 rows add up to 485 and their gaps
    // to 130, so it ends at 671; a new row has to fit below that.
    nextRow += height + rowGap;
}

// The cell must hold at least one gamepad element. Only the first one found is told of the
// selection, so in a cell with two buttons the one added first gets the ring. The stored pointer
// does not own the element, which must stay in the cell as long as Update runs.
void WidgetStates::Focus(Drawable& cell)
{
    engine::IGamepadElement* const element = FindElement(cell);
    element->OnGamepadSelectionChanged(true);
    focused.push_back({New<engine::GamepadFocusRing>(), element});
}

void WidgetStates::AddButtons()
{
    // Sets the states that AddRow leaves to the callback. Hovered needs nothing here, because
    // AddRow fires those events once the cell is filled.
    const auto show = [](DrawableButton& button, State state) {
        button.SetEnabled(state != Disabled);
        if (state != Pressed)
            return;
        // The pointer comes over the button before it presses, in the order a real one would.
        Hover(button.Background());
        button.Background().Events().FireMouseDown();
    };
    const auto pair = [&](std::string_view left, std::string_view right) {
        // Captures by copy, because left and right are gone once pair has returned, while AddRow
        // calls this later. The copied views still point to string literals, which live on.
        return [=](Drawable& cell, State state) {
            show(*AddButton(cell, left, "Hire", {84, 34}), state);
            show(*AddButton(cell, right, "Open", {84, 34}, {96, 0}), state);
        };
    };
    const auto all = {Normal, Hovered, Pressed, Disabled, Focused};
    AddRow("Buttons", 34, all, pair("Button_SimpleGreen", "Button_SimpleBlue"));
    AddRow("", 34, all, pair("Button_SimpleYellow", "Button_SimpleRed"));
    AddRow("Close, step", 42, all, [&](Drawable& cell, State state) {
        show(*AddButton(cell, "UI_CloseButton", "", {42, 42}), state);
        show(*AddButton(cell, "UI_PickerArrow", "", {26, 26}, {96, 8}), state);
    });
    AddRow("Tabs", 36, {Normal, Hovered, Focused}, [](Drawable& cell, State) {
        const auto tabs = Add(cell, New<engine::TabBar>());
        tabs->AddTab("Heroes", {});
        tabs->AddTab("Skins", {});
        tabs->Layout(86, 36, 6);
        tabs->SetSelectedTab(1);
    });
    AddRow("Checkbox", 26, all, [&](Drawable& cell, State state) {
        for (const bool on : {false, true}) {
            if (on && state == Focused)
                break; // the gamepad's button takes this place
            const auto box = Add(cell, New<TitledCheckbox>(TitledCheckbox::TitleSide::Right), on ? 96 : 0);
            box->Init(on ? "On" : "Off", "Verdana12");
            box->SetSelected(on);
            show(box->CheckBox(), state);
        }
    });
    AddRow("Toggle", 22, {Normal, Hovered}, [](Drawable& cell, State) {
        Add(cell, New<engine::DrawableToggleSwitch>());
        Add(cell, New<engine::DrawableToggleSwitch>(), 96)->SetState(true);
    });
}

void WidgetStates::AddFields()
{
    AddRow("Text field", 30, {Normal, Hovered, Pressed, Focused}, [](Drawable& cell, State state) {
        // The cast gives both branches of the conditional the same type, so that the field can be
        // handled as a TextField from here on.
        const Ref<engine::TextField> field = state == Focused
            ? Ref<engine::TextField>(New<engine::GamepadTextField>("Name", 20, "Your name"))
            : New<engine::TextField>(20, "Your name", 3);
        cell.addChild(field);
        field->Layout(cellWidth, 30);
        if (state != Focused)
            field->SetText("Ada");
        if (state == Pressed)
            ShowTypedInto(*field);
    });
    AddRow("Numbers", 30, {Normal, Hovered, Pressed}, [](Drawable& cell, State state) {
        const auto field = Add(cell, New<engine::NumericTextField>());
        // The type is set inside Init, ahead of the value, so the widget already stands for two
        // numbers when 12 and 40 arrive.
        field->Init(
            [](engine::NumericTextField& made) { made.SetTextFieldType(engine::NumericTextFieldType::Vector2Int); });
        field->SetVector2Int({12, 40});
        field->Layout(cellWidth, 30);
        if (state == Pressed) // only one field at a time has the keyboard
            ShowTypedInto(*field->getChildAt(0));
    });
    AddRow("Picker", 30, {Normal, Hovered, Focused}, [](Drawable& cell, State) {
        const auto picker = Add(cell, New<engine::TextArrowDisplayHorizontal>());
        picker->Init({"rare"_sym, "epic"_sym});
        picker->Layout(cellWidth, 1);
    });
    AddRow("Steps", 30, {Normal, Hovered, Disabled, Focused}, [](Drawable& cell, State state) {
        const auto steps = Add(cell, New<engine::ButtonScrollable<std::string>>());
        steps->Layout(std::int32_t(cellWidth), 30);
        // The third argument is false only in the Disabled column; this is how that state reaches
        // the widget, as AddRow does nothing for it.
        steps->Init({"1280 x 720"}, 0, state != Disabled, "Verdana12");
    });
}

void WidgetStates::AddLists()
{
    AddRow("Page dots", 14, {Normal, Hovered}, [](Drawable& cell, State) {
        const auto dots = Add(cell, New<engine::CarouselDots>("Shop2PageButton"));
        dots->SetPageCount(5);
        dots->SetCurrentPage(1);
        dots->SetSize(14);
    });
    AddRow("Drop-down", 27, {Normal, Hovered, Pressed, Focused}, [](Drawable& cell, State state) {
        const auto order = Add(cell, New<engine::DropdownBox<std::string>>());
        order->Init({{"Strongest first", "Fastest first", "Hungriest first", "By height of hat", "By name", "By age"},
                        [](const std::string& text) { return text; }},
            std::int32_t(cellWidth), 27);
        order->SetSelectedItem("Fastest first");
        if (state == Pressed)
            ShowTypedInto(*order); // the open list would cover other cells
    });
    AddRow("Scroll bar", 130, {Normal, Hovered}, [this](Drawable& cell, State) {
        const auto list = Add(cell, New<engine::ScrollWindow<std::string>>());
        // Set before SetItems, so the function that makes a line is in place when the items
        // arrive.
        list->DisplayItemSource = Bind(this, [](const std::string& text) {
            const auto line = New<Drawable>();
            AddLabel(*line, text, "Verdana12");
            return line;
        });
        list->Layout(std::int32_t(cellWidth), 130);
        const std::vector<std::string> places{
            "Gate Lane", "Barley Corner", "Late Snow", "Stitchbridge", "Cold Stairs", "Lampless Mile", "Humming Mill"};
        list->SetItems(places, 150, 22);
    });
}

}
