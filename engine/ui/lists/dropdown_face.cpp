/*
 * Draws the box with the current text and runs the list that opens from it. Clicks, keys and stick
 * end in Choose, which closes the list and reports an index through OnChosen; the owner answers
 * with ShowChoice, and there chosen changes. Whether the list is open isn't stored but follows
 * from its having a parent, so attaching and detaching it has to come before whatever asks
 * IsOpen(). The rows are pooled: the scroll window borrows them through LendRow and gives them
 * back through ReturnRow.
 */
#include "engine/ui/lists/dropdown_face.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/transition_type.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/dropdown_row.h"
#include "platform/input/key_code.h"

namespace engine
{

namespace
{

constexpr std::string_view arrowGraphic = "UI_DropDownArrow";
constexpr float edge = 4, textEdge = 10, turnArrow = 14, aroundRing = 8;
constexpr float narrowestList = 110; // a row needs room for a word beside tick and scroll bar
constexpr std::int32_t usualRows = 5;
constexpr std::int32_t listMask = 1337; // no dialog's
// Both enums are passed on as frame numbers, so their order has to match the graphics. Rim counts
// from 0, ArrowFrame from 1.
enum Rim { Still, Hovered, Opened }; // frames of the box
enum ArrowFrame { Normal = 1, Lit, Up, UpLit };

// A node without a parent is its own topmost node.
Drawable& TopmostAbove(Drawable& node)
{
    Drawable* top = &node;
    while (top->Parent())
        top = top->Parent();
    return *top;
}

}

// Members are built in the order of the header: list has to be declared before listBackground,
// which is added to it, and box before keys.
DropdownFace::DropdownFace()
    : box(AddPanel(*this, "UI_TextField")),
      arrow(AddIcon(*this, arrowGraphic, {1, 1})),
      text(AddLabel(*this, "", "Verdana12")),
      list(New<Drawable>()),
      listBackground(AddPanel(*list, "UI_TextField")),
      rows(New<ScrollWindow<std::int32_t, DropdownRow>>(listMask)),
      keys(*box, Bind<&DropdownFace::KeyPressed>(this))
{
    // It lies on the box and would otherwise take the pointer from it.
    arrow->SetMouseEnabled(false);
    list->addChild(rows);
    listBackground->gotoAndStop(Still);
    rows->DisplayItemSource = Bind<&DropdownFace::LendRow>(this);
    rows->DisplayItemReturn = Bind<&DropdownFace::ReturnRow>(this);
    rows->IgnoreDragsAndFlicks = true;
    box->Events().MouseClick.Add(Bind<&DropdownFace::Toggle>(this));
    box->Events().MouseEnter.Add(Bind<&DropdownFace::Entered>(this));
    box->Events().MouseExit.Add(Bind<&DropdownFace::Exited>(this));
    Events().Deactivated.Add(Bind<&DropdownFace::Close>(this)); // the list isn't below it
    ShowState();
}

// Shows the first text without choosing it: with three choices the box reads as number 0 while
// chosen is -1, so the Down key then chooses 0.
void DropdownFace::SetChoices(std::int32_t to, Callback<std::string(std::int32_t)> newTextOf)
{
    Close();
    rows->Clear();
    count = to;
    textOf = std::move(newTextOf);
    ShowChoice(-1, count > 0 ? textOf(0) : "");
}

void DropdownFace::ShowChoice(std::int32_t index, std::string_view shown)
{
    chosen = index;
    choice = shown;
    PlaceText();
    // The mark stays where it is; this call repaints the rows in an open list, because chosen has
    // changed.
    Mark(marked);
}

// Ends before the arrow.
void DropdownFace::PlaceText()
{
    // Needs the arrow in its place. In a box of 200 by 30 the arrow is at 174, which leaves the
    // text 164. The lower limit of 1 covers boxes too narrow for both.
    text->SetTextAreaWidth(std::max(1.f, arrow->X() - textEdge));
    ChangeLine(*text, choice);
    text->SetPosition({textEdge, (size.y - text->TextHeight()) / 2});
}

void DropdownFace::Clear()
{
    SetChoices(0, {});
}

// For 200 by 30 the arrow is 22 wide and stands at 174, 4 from the right edge. It is placed before
// PlaceText, which reads its X.
void DropdownFace::Layout(float width, float height)
{
    size = {width, height};
    box->SetWidth(width);
    box->SetHeight(height);
    const float side = height - 2 * edge;
    arrow->SetSize(side, side, 2);
    arrow->SetPosition({width - edge - side, edge});
    PlaceText();
    // The front arrow goes above the box and the other below it: at a height of 30 their tops are
    // at -22 and 38.
    for (const Ref<UniformScaledGraphic>& each : turnArrows)
        each->SetPosition(
            {(width - turnArrow) / 2, each == turnArrows.front() ? -turnArrow - aroundRing : height + aroundRing});
    if (IsOpen())
        LayoutList();
}

// --- The list

void DropdownFace::Toggle()
{
    IsOpen() ? Close() : Open();
}

void DropdownFace::Open()
{
    // From here on IsOpen() is true, which LayoutList, through PlaceList, and ShowState rely on.
    TopmostAbove(*this).addChild(list);
    list->SetZ(9999); // in front, also where nodes are sorted by it
    marked = chosen;
    LayoutList();
    ShowState();
    // The list is no child of the box and doesn't move with it, so it is placed anew each frame.
    EnterFrameManager::Instance().Add(this, Bind<&DropdownFace::PlaceList>(this), FrameTime::Real);
    DialogManager::Instance().DialogOpenOrClosed.Add(Bind<&DropdownFace::DialogMoves>(this));
    if (IsMenu)
        MouseUpdater::Instance().MouseClick.Add(Bind<&DropdownFace::ClickedAnywhere>(this));
}

void DropdownFace::Close()
{
    if (!IsOpen())
        return;
    // Detached before ShowState, which would otherwise still draw the box as open.
    list->RemoveFromParent();
    rows->Clear();
    marked = -1;
    ShowState();
    EnterFrameManager::Instance().Remove(this);
    DialogManager::Instance().DialogOpenOrClosed.Remove(Bind<&DropdownFace::DialogMoves>(this));
    MouseUpdater::Instance().MouseClick.Remove(Bind<&DropdownFace::ClickedAnywhere>(this));
}

// The list would lie over a dialog that opens. It stays when one closes: notices do so by themselves.
void DropdownFace::DialogMoves(Dialog&, TransitionType type)
{
    if (type == TransitionType::Shown)
        Close();
}

void DropdownFace::ClickedAnywhere(Vector2 position)
{
    // The box has toggled it already, and in the list lies a scroll bar.
    if (!box->ScreenBounds().Contains(position) && !listBackground->ScreenBounds().Contains(position))
        Close();
}

void DropdownFace::LayoutList()
{
    // With rows 30 high, a menu of three choices is 3 * 30 + 8 = 98 high; a list that is no menu
    // has 158 whatever its count.
    const std::int32_t rowsShown = IsMenu ? std::min(count, usualRows) : usualRows;
    const float height = float(rowsShown) * size.y + 2 * edge;
    listBackground->SetWidth(std::max(size.x, narrowestList));
    listBackground->SetHeight(height);
    rows->SetPosition({edge, edge});
    const auto width = std::int32_t(listBackground->Width() - 2 * edge), rowHeight = std::int32_t(size.y);
    // Settled before the rows are added, since their width leaves out that of the scroll bar.
    if (count > rowsShown)
        rows->AddScrollBar();
    else
        rows->RemoveScrollBar();
    rows->Layout(width, rowsShown * rowHeight);
    // The list may be open already when the box is laid out again; without this its rows would be
    // there twice.
    rows->Clear();
    for (std::int32_t i = 0; i < count; ++i)
        rows->AddItem(i, width - rows->ScrollBarWidth(), rowHeight);
    if (marked >= 0)
        rows->CenterItem(marked, true);
    PlaceList();
}

// Under the box, or above it where the screen ends. The box may move while the list is open.
void DropdownFace::PlaceList()
{
    if (!IsOpen()) // whoever emptied the tree has taken the list, too
        return EnterFrameManager::Instance().Remove(this);
    const float height = listBackground->Height();
    // The width on the screen over the box's own gives the scale of all its parents together: 300
    // for a box of 200 makes 1.5.
    const float scale = box->ScreenBounds().width / std::max(size.x, 1.f); // of the dialogs that it isn't in
    list->SetScale(scale);
    // A box of 30 at a height of 900, with a list of 158 and a scale of 1.5, would reach down to
    // 900 + 188 * 1.5 = 1182. On a screen 1080 high the list therefore goes above, at -158 in the
    // box's own units.
    const bool fits = float(ScreenY()) + (size.y + height) * scale <= float(EngineSettings::Instance().ScreenHeight);
    // Box and list have different parents, so the point goes from the box to global coordinates
    // and from there into the list's parent.
    list->SetPosition(list->Parent()->GlobalToLocal(LocalToGlobal({0, fits ? size.y : -height})));
}

// The callbacks are bound once, when a row is made, and stay with it in the pool. Index, text,
// size and look are set on each loan, because a spare row still has those of its last use.
Ref<DropdownRow> DropdownFace::LendRow(const std::int32_t& index)
{
    Ref<DropdownRow> row;
    if (spareRows.empty()) {
        row = New<DropdownRow>();
        row->OnClick = Bind<&DropdownFace::Choose>(this);
        row->OnEnter = Bind<&DropdownFace::Mark>(this);
    } else {
        row = std::move(spareRows.back());
        spareRows.pop_back();
    }
    row->Init(index, textOf(index));
    row->Layout(listBackground->Width() - 2 * edge - float(rows->ScrollBarWidth()), size.y);
    row->SetLook(index == chosen, index == marked);
    return row;
}

void DropdownFace::ReturnRow(DropdownRow* row)
{
    spareRows.emplace_back(row);
}

// Moves the highlight without choosing. Items without a clip are passed over; they get their look
// in LendRow when a row is lent to them.
void DropdownFace::Mark(std::int32_t index)
{
    marked = index;
    for (const auto* item : rows->ScrollPane().Items())
        if (item->Clip())
            item->Clip()->SetLook(item->Data() == chosen, item->Data() == marked);
}

void DropdownFace::Choose(std::int32_t index)
{
    // Closed before OnChosen, whose listeners may give the box new choices. Closing resets marked,
    // but index is a copy and survives it.
    Close();
    if (index >= 0 && index < count)
        OnChosen(index);
}

// --- Pointer, keys and gamepad

void DropdownFace::SetHovered(bool to)
{
    hovered = to;
    ShowState();
}

void DropdownFace::ShowState()
{
    // Being open outranks hovering for the box, while the arrow shows both: open and hovered is
    // UpLit, frame 4.
    box->gotoAndStop(IsOpen() ? Opened : hovered ? Hovered : Still);
    arrow->SetGraphicByName(arrowGraphic, IsOpen() ? (hovered ? UpLit : Up) : hovered ? Lit : Normal);
}

// Answers false for keys it has no use for, including Up on the first choice and Down on the last.
// Up and Down also work with the list open, and close it.
bool DropdownFace::KeyPressed(platform::KeyCode key)
{
    using platform::KeyCode;
    if (key == KeyCode::Return || key == KeyCode::KeypadEnter)
        Toggle();
    else if (key == KeyCode::Up && chosen > 0)
        Choose(chosen - 1);
    else if (key == KeyCode::Down && chosen + 1 < count)
        Choose(chosen + 1);
    else
        return false;
    return true;
}

// Selection by gamepad borrows the hovered look. The loop does nothing unless TurnByStick has made
// arrows.
bool DropdownFace::OnGamepadSelectionChanged(bool selected)
{
    if (!selected)
        Close();
    SetHovered(selected);
    for (const Ref<UniformScaledGraphic>& each : turnArrows)
        each->SetVisible(selected);
    return true;
}

bool DropdownFace::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    // B counts while the list is open and is otherwise left to others. A box that turns by stick
    // takes no button at all.
    if (turns || mode != GamepadButtonMode::Down
        || (button != GamepadButton::A && (button != GamepadButton::B || !IsOpen())))
        return false;
    if (!IsOpen())
        Open();
    else if (button == GamepadButton::A && marked >= 0)
        Choose(marked);
    else
        Close();
    return true;
}

bool DropdownFace::OnGamepadAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    if (!IsOpen())
        return turns && axis == GamepadAxis::LeftStick && Turn(mode, stick);
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    if (mode != GamepadAxisMode::Impulse || count == 0
        || (direction != AxisDirection::Up && direction != AxisDirection::Down))
        return true; // the selection stays while the list is open
    // With nothing marked, marked is -1, and either direction leads to row 0. The check of count
    // above also keeps the upper limit from falling below 0.
    Mark(std::clamp(marked + (direction == AxisDirection::Up ? -1 : 1), 0, count - 1));
    rows->ScrollPane().ScrollToItemIndex(marked);
    return true;
}

// To be called once for a box, as each call adds two more arrows. The one made first, with the
// frame Up, is the one that Layout puts above.
void DropdownFace::TurnByStick(Ends to)
{
    turns = to;
    for (const ArrowFrame frame : {Up, Normal}) {
        turnArrows.push_back(AddIcon(*this, "", {turnArrow, turnArrow}));
        turnArrows.back()->SetGraphicByName(arrowGraphic, frame);
        turnArrows.back()->SetVisible(false);
    }
    Layout(size.x, size.y);
}

bool DropdownFace::Turn(GamepadAxisMode mode, Vector2 stick)
{
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    if (mode != GamepadAxisMode::Impulse || count == 0
        || (direction != AxisDirection::Up && direction != AxisDirection::Down))
        return false;
    // Up counts forwards here, the reverse of the open list.
    const std::int32_t next = chosen + (direction == AxisDirection::Up ? 1 : -1);
    // With four choices Join leads from 3 up to (4 + 4) % 4 = 0 and from 0 down to (-1 + 4) % 4 =
    // 3; adding count keeps the remainder from being negative. Stop holds at the ends, where the
    // same choice is reported again.
    Choose(turns == Ends::Join ? (next + count) % count : std::clamp(next, 0, count - 1));
    return true;
}

}
