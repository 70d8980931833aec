/*
 * Runs the shop as a dialog over the whole screen, with a Shop3Panel for the contents and a
 * backdrop behind it. Show prepares and lays out both, then opens the dialog; once it is fully
 * open, ShowFinished pauses the party, and Hide lifts that pause again. The flag pausesParty links
 * the two. The panel steers the dialog through callbacks, and FinishHide empties both parts after
 * closing.
 */
#include "game/dialogs/shop/shop3_dialog.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/shop_category_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/shop3/decor/background.h"
#include "game/dialogs/shop3/shop3_panel.h"
#include "game/tutorial/tutorial_events.h"

namespace game
{

namespace
{

constexpr float baseWidth = 1920, baseHeight = 1080;
constexpr float counterHeight = 124; // below the safe area's upper edge
constexpr float awningPiece = 256; // its width

}

Shop3Dialog::Shop3Dialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(New<ShopBackground>()),
      panel(New<Shop3Panel>())
{
    // Children are added from back to front: backdrop, counter, awning, and the panel on top of
    // them.
    addChild(background);
    counter = engine::AddPanel(*this, "ShopCounter");
    awning = New<engine::Drawable>();
    awning->SetMouseChildren(false);
    addChild(awning);
    addChild(panel);
    panel->ColorModeChanged = Bind<&ShopBackground::Init>(background);
    panel->OnShopLoaded = Bind<&Shop3Dialog::DialogAvailableChanged>(this);
    panel->OnCategoryChanged = Bind<&Shop3Dialog::CategoryChanged>(this);
    panel->HideParentDialog = Bind<&Shop3Dialog::PanelWantsToHide>(this);
    panel->OnLoadFailed = Bind(this, [this] { Hide(); });
    OnShowFinish = Bind<&Shop3Dialog::ShowFinished>(this);
}

void Shop3Dialog::Show(OpenChestDialog* chests, Symbol category, std::string_view itemKey)
{
    background->Init();
    panel->Init(chests, category, itemKey);
    // Sets the dialog's size, so it has to come before ShowDialog.
    Layout();
    ShowDialog();
}

void Shop3Dialog::ShowFinished()
{
    // The dialog may be told to close while it is still opening. Hide has then already run without
    // a pause to lift, so pausing now would leave the party paused.
    if (IsHiding())
        return;
    pausesParty = true;
    OstvarsGameController& controller = *Game::Instance().ActiveValdrunsInstance()->Controller();
    controller.GetFormation().HideFormationOverlays(true);
    controller.Pause();
    if (controller.TutorialActive())
        controller.GetTutorialEvents().FireTutorialClipAvailable("");
}

void Shop3Dialog::Hide(bool instant)
{
    if (!Active() || IsHiding())
        return;
    // A chest dialog marked to close along with the shop goes first, at once. The exchange clears
    // the mark, so it counts for one closing.
    OpenChestDialog* const chests = OpenChestDialog::FindOpen();
    if (chests && std::exchange(chests->ClosesWithShop, false))
        chests->Hide(true);
    panel->Close();
    Dialog::Hide(instant);
    // Closed before ShowFinished ran, the dialog has paused nothing and must leave the party
    // alone.
    if (!std::exchange(pausesParty, false))
        return;
    OstvarsGameController& controller = *Game::Instance().ActiveValdrunsInstance()->Controller();
    controller.GetFormation().HideFormationOverlays(false);
    // An open chest dialog may need the pause for itself; the party then stays paused.
    if (!OpenChestDialog::Pauses(controller))
        controller.Resume();
}

void Shop3Dialog::Leave()
{
    // Doesn't hide the dialog itself: the panel is asked first and can close the dialog through
    // HideParentDialog.
    panel->Leave();
}

void Shop3Dialog::FinishHide()
{
    // Done here and not in Hide, so that the contents remain visible while the dialog closes.
    background->Clear();
    panel->Clear();
    Dialog::FinishHide();
}

void Shop3Dialog::PanelWantsToHide(bool instant, Callback<void()> hidden)
{
    // Registered before Hide, since an instant one may finish within the call.
    OnHideFinish.Add(hidden);
    Hide(instant);
}

void Shop3Dialog::CategoryChanged(ShopCategoryDef* category)
{
    // Without a category the backdrop keeps its colour.
    if (category)
        background->SetColor(category->GetColor());
}

// --- Layout

void Shop3Dialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const auto width = float(screen.ScreenWidth), height = float(screen.ScreenHeight);
    const float scale = engine::Utils::FindScaleToFit(baseWidth, baseHeight, width, height);
    background->Layout(width, height, scale);
    // The backdrop fills the whole screen, but the panel keeps to the safe area. Its position is
    // set before the counter's height is worked out from it.
    panel->SetPosition({float(settings.UnsafeSpaceSide()), float(settings.UnsafeSpaceEnd())});
    panel->Layout(float(settings.SafeScreenWidth()), float(settings.SafeScreenHeight()), scale);
    counter->SetScale(scale);
    // The counter is scaled as a whole, so its size is given in unscaled units: 1280 pixels at a
    // scale of 0.5 make 2560.
    counter->SetWidth(width / scale);
    counter->SetHeight(panel->Y() / scale + counterHeight);
    awning->SetScale(scale);
    // Starts after the pieces already there, so a new layout adds just the missing ones. A width
    // of 1920 units takes 8 pieces, the last at 1792; on a narrower screen the surplus stays.
    for (auto x = float(awning->NumChildren()) * awningPiece; x < width / scale; x += awningPiece)
        engine::AddGraphic(*awning, "ShopAwning", {x, 0});
    DialogWidth = screen.ScreenWidth;
    DialogHeight = screen.ScreenHeight;
}

void Shop3Dialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Layout();
    Dialog::ResolutionChanged(width, height);
}

// --- Gamepad

engine::GamepadElements Shop3Dialog::GetAllGamepadElements() const
{
    return panel->GetAllGamepadElements();
}

engine::IGamepadElement* Shop3Dialog::GetDefaultGamepadElement() const
{
    return panel->GetDefaultGamepadElement();
}

bool Shop3Dialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The panel has the first say, and the dialog gets what the panel doesn't take.
    return panel->OnGamepadOwnerButton(button, mode) || Dialog::OnGamepadOwnerButton(button, mode);
}

bool Shop3Dialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return panel->OnGamepadOwnerAxis(axis, mode, stick) || Dialog::OnGamepadOwnerAxis(axis, mode, stick);
}

}
