/*
 * Fills the screen with one background definition at a time and lets the pointer drag it sideways.
 * Show puts a single tester on the overlay layer, and Open then pauses the game and hooks up the
 * pointer events and the frame update; Close has to undo each of these. The buttons, the arrow
 * keys and the typed ID all lead to LoadBackground, which sets index and rewrites the texts.
 * Dragging only moves the picture that is already loaded.
 */
#include "game/debug/background_seam_tester.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/hot_key_manager.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/visuals/background/paralax_background.h"
#include "platform/input/input.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr float pictureWidth = 1918; // of one piece
constexpr float dragFactor = 4; // of the pointer's way

const std::vector<Ref<BackgroundDef>>& Backgrounds()
{
    return OstvarsGameDataSet::Instance().BackgroundDefines();
}

}

void BackgroundSeamTester::Show(OstvarsGameController& controller)
{
    // Weak, so that this static does not keep a closed tester alive. A tester that still exists
    // but has lost its parent counts as closed, and a new one may open.
    static Weak<BackgroundSeamTester> open;
    // An empty list has to stop here, because Open loads entry 0 without a check.
    if (Backgrounds().empty() || (open && open->Parent()))
        return;
    const auto tester = New<BackgroundSeamTester>(controller);
    open = tester;
    engine::DialogManager::Instance().OverLayer()->addChild(tester);
    tester->Open();
}

BackgroundSeamTester::BackgroundSeamTester(OstvarsGameController& controller) : controller(controller)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    const Ref<engine::Drawable> backboard = engine::AddBox(*this, {0, 0, screen.x, screen.y}, {1, 0, 0, 1});
    background = New<ParalaxBackground>(nullptr);
    // The scenery takes no mouse input itself, so that a press on it reaches the backboard, whose
    // MouseDown starts the drag.
    background->SetMouseEnabled(false);
    background->SetMouseChildren(false);
    addChild(background);
    backboard->Events().MouseDown.Add(Bind<&BackgroundSeamTester::DragStart>(this));

    const engine::LabelLook look{.outlined = true, .color = Color::White};
    indexer = engine::AddLabel(*this, "", "Zhavarr36", look);
    titles = engine::AddLabel(*this, "BgDef ID:\nGraphic ID:\nName:\nFixed:", "Verdana16", look);
    values = engine::AddLabel(*this, "", "Verdana16", look);
    // Sets no position: LoadBackground places these buttons, together with the texts, on every
    // load.
    const auto button = [this](std::string_view label, Vector2 size, Callback<void()> chosen) {
        const Ref<engine::DrawableButton> made = engine::AddButton(*this, "Button_SimpleGreen", label, size);
        made->SetUseDropShadow(true);
        made->OnClick = std::move(chosen);
        return made;
    };
    back = button(game::Text("back"_sym, "Back"), {50, 50}, Bind<&BackgroundSeamTester::Back>(this));
    next = button(game::Text("next"_sym, "Next"), {50, 50}, Bind<&BackgroundSeamTester::Next>(this));
    jump = button(game::Text("go_to_id"_sym, "Go to ID"), {100, 50}, Bind<&BackgroundSeamTester::Jump>(this));
    id = New<engine::TextField>(4, "", 4);
    id->OnTextChanged = Bind<&BackgroundSeamTester::IDTyped>(this);
    id->Layout(50, 22);
    addChild(id);
    engine::AddButton(*this, "Button_SimpleRed", "X", {30, 30}, {screen.x - 31, 1})->OnClick
        = Bind<&BackgroundSeamTester::Close>(this);
}

void BackgroundSeamTester::Open()
{
    // The arrow keys and typed digits are meant for the tester while it is open, so the game's hot
    // keys are off until Close.
    if (HotKeyManager* const keys = controller.GetHotKeyManager())
        keys->Enabled = false;
    controller.Pause(true);
    MouseUpdater::Instance().MouseMove.Add(Bind<&BackgroundSeamTester::Dragging>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&BackgroundSeamTester::DragStop>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&BackgroundSeamTester::Update>(this), engine::FrameTime::Real);
    // No text change has fired yet, so the jump button gets its first state here.
    IDTyped();
    LoadBackground(0);
}

void BackgroundSeamTester::Close()
{
    if (HotKeyManager* const keys = controller.GetHotKeyManager())
        keys->Enabled = true;
    controller.Resume(true);
    // Remove needs the same bindings that Open added, so the two lists must change together.
    MouseUpdater::Instance().MouseMove.Remove(Bind<&BackgroundSeamTester::Dragging>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&BackgroundSeamTester::DragStop>(this));
    engine::EnterFrameManager::Instance().Remove(this);
    background->Clear();
    // Stays last: the layer holds the tester and Show keeps only a weak reference, so this may
    // destroy it.
    RemoveFromParent();
}

// --- Which one

void BackgroundSeamTester::Update()
{
    if (platform::Input::GetKeyDown(platform::KeyCode::Right))
        Next();
    else if (platform::Input::GetKeyDown(platform::KeyCode::Left))
        Back();
}

void BackgroundSeamTester::Next()
{
    // With 20 sceneries the last index is 19, and 20 < 20 fails, so Next stays there instead of
    // wrapping round.
    if (index + 1 < Backgrounds().size())
        LoadBackground(index + 1);
}

void BackgroundSeamTester::Back()
{
    // index is unsigned: 0 - 1 would become a huge number and read far outside the list.
    if (index > 0)
        LoadBackground(index - 1);
}

// Gives the place in the list, not the ID: if the third scenery has ID 12, typing 12 gives 2. Of
// equal IDs the first wins.
std::optional<std::size_t> BackgroundSeamTester::FindTyped() const
{
    const auto wanted = base::ParseInteger(id->Text());
    const auto found = std::ranges::find_if(Backgrounds(), [&](const BackgroundDef* def) { return def->ID == wanted; });
    return found != Backgrounds().end() ? std::optional(std::size_t(found - Backgrounds().begin())) : std::nullopt;
}

void BackgroundSeamTester::IDTyped()
{
    jump->SetEnabled(FindTyped().has_value());
}

void BackgroundSeamTester::Jump()
{
    if (const auto found = FindTyped())
        LoadBackground(*found);
}

void BackgroundSeamTester::LoadBackground(std::size_t which)
{
    // The callers keep the index within the list; it is not checked again here.
    index = which;
    BackgroundDef& shown = *Backgrounds()[index];
    background->InitBackground(shown);
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // Puts the join of the first two pieces in the middle of the screen. On a screen 1280 wide, x
    // is -319 - 959 = -1278, and the first piece ends at -1278 + 1918 = 640.
    background->SetPosition({(screen.x - pictureWidth) / 2 - pictureWidth / 2, 0});

    engine::ChangeText(*indexer, base::Concat(index + 1, "/", Backgrounds().size()));
    const std::string& name = engine::GraphicFactory::Instance().GetGraphicDefByID(shown.NearGraphicID)->Name();
    // One line for each title in the constructor's label, in the same order.
    engine::ChangeText(*values,
        base::Concat(shown.ID, "\n", shown.NearGraphicID, "\n", name.empty() ? "unknown" : name, "\n",
            shown.IsFixed ? "True" : "False"));
    indexer->SetPosition({30, 30});
    // Laid out anew on each load, since the width of the values changes with the name. Rounding
    // down keeps the texts on whole pixels.
    engine::Column(15,
        {engine::Row(8, {titles, values}, engine::Across::Start), engine::Row(0, {back, next}),
            engine::Column(1, {jump, id}, engine::Across::Middle)})
        .PlaceAt({std::floor(screen.x / 3), std::floor((screen.y - titles->TextHeight()) / 3)});
}

// --- Dragging

void BackgroundSeamTester::DragStart()
{
    isDragging = true;
    draggedFrom = MouseUpdater::Instance().MousePos.x;
}

void BackgroundSeamTester::Dragging(Vector2 pointer)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // Leaving the screen ends the drag for good; coming back does not resume it without a new
    // press.
    isDragging = isDragging && Rect{0, 0, screen.x, screen.y}.Contains(pointer);
    if (!isDragging)
        return;
    // The exchange makes this pointer position the start of the next step, so each move counts
    // once: from 100 to 110 gives 40. At the least x, 1280 - 3836 = -2556 on a screen 1280 wide,
    // the second piece ends at the screen's right edge.
    const float way = dragFactor * (pointer.x - std::exchange(draggedFrom, pointer.x)),
                least = screen.x - 2 * pictureWidth;
    // std::clamp needs its lower bound not above the upper one, which holds for screens up to 3 *
    // 1918 = 5754 wide.
    background->SetPosition({std::clamp(background->X() + way, least, pictureWidth), 0});
}

}
