/*
 * A draggable window over the battle for leafing through monsters and spawning them. It keeps a
 * list of monsters and an index into it; opening fills the list with the whole data set, and the
 * filter panel replaces it with its finds. Each change of list or index goes through LoadMonster,
 * which brings the buttons, the counter and both detail panels into line. Opening also changes
 * state outside the window, namely hot keys, the area's pause and mouse listeners, and closing has
 * to undo it.
 */
#include "game/debug/monster_tester.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/hot_key_manager.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/monster_graphic_panel.h"
#include "game/debug/monster_info_panel.h"
#include "game/debug/monster_sort_panel.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr std::int32_t width = 400, height = 680;
constexpr std::int32_t spawnMany = 100;

}

bool MonsterTester::Show(OstvarsGameController& controller)
{
    static Weak<MonsterTester> open;
    // Closing takes the window off its parent, so one that is still referenced after that counts
    // as closed.
    if (open && open->Parent())
        return false;
    const auto tester = New<MonsterTester>(controller);
    open = tester;
    controller.GameScreen().UILayer().addChild(tester);
    tester->Open();
    return true;
}

// The initialisers run in the order in which the members are declared, and many add their part to
// the window at once. The shade and the background must therefore be declared first, or they would
// cover the buttons.
MonsterTester::MonsterTester(OstvarsGameController& controller)
    : controller(controller),
      shade(engine::AddBox(*this, {0, 0, width, height}, {0, 0, 0, 0.5f})),
      background(engine::AddPanel(*this, "ContainerBox1Transparent", {0, 0, width, height})),
      close(AddAction("Button_SimpleRed", "X", {30, 30}, Bind<&MonsterTester::Close>(this))),
      next(AddAction("Button_SimpleYellow", "Next", {50, 38}, Bind<&MonsterTester::Next>(this))),
      back(AddAction("Button_SimpleYellow", "Back", {50, 38}, Bind<&MonsterTester::Back>(this))),
      jump(AddAction("Button_SimpleGreen", "Goto ID", {56, 28}, Bind<&MonsterTester::Jump>(this))),
      spawn(AddAction("Button_SimpleGreen", "Spawn", {65, 38}, Bind<&MonsterTester::SpawnOne>(this))),
      spawnMax(AddAction("Button_SimpleGreen", "Spawn Max", {}, Bind<&MonsterTester::SpawnMany>(this))),
      id(New<engine::TextField>(4, "", 4)),
      place(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true, .color = Color::White})),
      infoPanel(New<MonsterInfoPanel>()),
      graphicPanel(New<MonsterGraphicPanel>(controller)),
      sortPanel(New<MonsterSortPanel>())
{
    id->OnTextChanged = Bind<&MonsterTester::IDTyped>(this);
    id->Layout(38, 22);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{id, infoPanel, graphicPanel, sortPanel})
        addChild(part);
    sortPanel->OnClicked = Bind<&MonsterTester::Walk>(this);
    // Leaves 10 on each side: the panel is 380 wide, and 250 high from y 420 to 670 in a window of
    // 680.
    graphicPanel->Layout(width - 20, 250);
    sortPanel->Layout(width - 20);
}

Ref<engine::DrawableButton> MonsterTester::AddAction(
    std::string_view graphic, std::string_view label, Vector2 size, Callback<void()> chosen)
{
    const Ref<engine::DrawableButton> button = engine::AddButton(*this, graphic, label, size);
    button->SetUseDropShadow(true);
    button->OnClick = std::move(chosen);
    return button;
}

// --- Opening and closing

void MonsterTester::Open()
{
    // With the hot keys off, typing into the ID and filter fields can't set them off.
    if (HotKeyManager* const keys = controller.GetHotKeyManager())
        keys->Enabled = false;
    controller.GetArea().PauseForMonsterTest();
    // These two listen to the whole screen, since a drag can be released anywhere, while only a
    // press on the background begins one.
    MouseUpdater::Instance().MouseMove.Add(Bind<&MonsterTester::PointerMoved>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&MonsterTester::EndDrag>(this));
    background->Events().MouseDown.Add(Bind<&MonsterTester::BeginDrag>(this));
    const auto& all = OstvarsGameDataSet::Instance().MonsterDefines();
    // The list holds plain pointers; the references in the data set own the monsters.
    Walk({all.begin(), all.end()});
}

// Undoes what Open did, step by step. A listener left behind would go on calling this window after
// it is closed.
void MonsterTester::Close()
{
    if (HotKeyManager* const keys = controller.GetHotKeyManager())
        keys->Enabled = true;
    controller.GetArea().ResumeForMonsterTest();
    // The pointer is over the window when its close button is clicked, so the last move has set
    // this flag. No later move would reset it, and clicks in the area would stay without effect.
    controller.GetArea().DisableClickAttack = false;
    MouseUpdater::Instance().MouseMove.Remove(Bind<&MonsterTester::PointerMoved>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&MonsterTester::EndDrag>(this));
    RemoveFromParent();
}

// --- The monsters

void MonsterTester::Walk(std::vector<MonsterDef*> through)
{
    monsters = std::move(through);
    // Every new list starts at its first monster.
    LoadMonster(0);
    // The typed ID may be in the new list though it wasn't in the old one, or the reverse.
    IDTyped();
}

// The index must be within the list, except for 0 with an empty list, which hides the panels and
// shows "0 / 0".
void MonsterTester::LoadMonster(std::size_t which)
{
    index = which;
    const bool any = !monsters.empty();
    // Next and Back change the index without a check and rely on these two: at index 0 a step back
    // would wrap round to a huge number. The test for Next adds to the index rather than
    // subtracting from the size, which would wrap for an empty list.
    back->SetEnabled(index > 0);
    next->SetEnabled(index + 1 < monsters.size());
    spawn->SetEnabled(any);
    spawnMax->SetEnabled(any);
    infoPanel->SetVisible(any);
    graphicPanel->SetVisible(any);
    engine::ChangeText(*place, base::Concat(any ? index + 1 : 0, " / ", monsters.size()));
    if (any) {
        infoPanel->Init(*monsters[index]);
        graphicPanel->Init(*monsters[index]);
    }
    // Comes last because the counter is centred by its text width, which has just changed.
    Layout();
}

std::optional<std::size_t> MonsterTester::FindTyped() const
{
    const auto wanted = base::ParseInteger(id->Text());
    // Text that is no number leaves wanted empty, and an empty optional equals no ID. Only the
    // current list is searched, so a monster that was filtered out can't be jumped to.
    const auto found = std::ranges::find_if(monsters, [&](const MonsterDef* monster) { return monster->ID == wanted; });
    return found != monsters.end() ? std::optional(std::size_t(found - monsters.begin())) : std::nullopt;
}

void MonsterTester::IDTyped()
{
    jump->SetEnabled(FindTyped().has_value());
}

void MonsterTester::Jump()
{
    if (const auto found = FindTyped())
        LoadMonster(*found);
}

void MonsterTester::SpawnMany()
{
    Spawn(spawnMany);
}

void MonsterTester::Spawn(std::int32_t count)
{
    // Needs a monster at the index; LoadMonster disables both spawn buttons when the list is
    // empty.
    for (std::int32_t i = 0; i < count; ++i)
        controller.GetArea().AdminSpawnMonster(*monsters[index], -1);
}

// --- The window

void MonsterTester::Layout()
{
    close->SetPosition({width - close->Width() - 1, 1});
    infoPanel->SetPosition({10, 0});
    sortPanel->SetPosition({10, height / 2 - 90});
    graphicPanel->SetPosition({10, height - 260});
    // The row of buttons ends where the graphic panel begins: y is 420 - 38 = 382 for a button 38
    // high. Back and Next meet in the middle at x 200.
    const float y = graphicPanel->Y() - next->Height();
    place->SetPosition({(width - place->TextWidth()) / 2, y - place->TextHeight()});
    back->SetPosition({width / 2 - back->Width(), y});
    next->SetPosition({width / 2, y});
    engine::Row(0, {jump, id}).PlaceInMiddleOf({0, y, back->X(), back->Height()});
    // Centred between Next and the right edge: with widths of 50 and 65 that is 250 + (200 - 50 -
    // 65) / 2 = 292.5.
    spawn->SetPosition({next->X() + next->Width() + (width / 2 - next->Width() - spawn->Width()) / 2, y});
    spawnMax->SetPosition({spawn->X(), y - 50});
}

void MonsterTester::BeginDrag()
{
    isDragging = true;
    draggedFrom = MouseUpdater::Instance().MousePos;
}

void MonsterTester::PointerMoved(Vector2 pointer)
{
    // Has to come before the early return, as the area must learn on each move, dragging or not,
    // whether a click would hit the window. A pointer that leaves the window ends the drag.
    const bool inside = background->ScreenBounds().Contains(pointer);
    isDragging = isDragging && inside;
    controller.GetArea().DisableClickAttack = inside;
    if (!isDragging)
        return;
    // Moves by the step since the last event and stores the new pointer in the same go: from (100,
    // 100) to (110, 95), a window at (50, 60) goes to (60, 55).
    const Vector2 room = engine::EngineSettings::Instance().ScreenSize() - Vector2{width, height},
                  to = Position() + pointer - std::exchange(draggedFrom, pointer);
    // On a screen smaller than the window, room is negative. The inner max then keeps the upper
    // bound at 0, since clamp needs it not to be below the lower one; the window stays at the
    // edge.
    SetPosition({std::clamp(to.x, 0.f, std::max(0.f, room.x)), std::clamp(to.y, 0.f, std::max(0.f, room.y))});
}

}
