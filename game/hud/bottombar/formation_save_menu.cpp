/*
 * Builds a column of six buttons that save, load or clear the party's formation. Save and load
 * open a dialog, while the favourites and the clear button act at once and are therefore guarded
 * by allowClick. Entering or pressing one of the guarded buttons opens a window of clickTime
 * seconds, and a click that ends after it does nothing. One preview and one tooltip are reused for
 * all hovering, and the number colours follow the account's saves.
 */
#include "game/hud/bottombar/formation_save_menu.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/bottombar/formation_preview.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"

namespace game
{

namespace
{

constexpr float clickTime = 1; // seconds

// An empty icon name leaves the button bare, which the favourites use to show a number instead.
Ref<engine::DrawableButton> AddIconButton(engine::Drawable& to, std::string_view graphic, std::string_view icon)
{
    const Ref<engine::DrawableButton> button = engine::AddButton(to, graphic, "", {36, 36});
    button->SetMinimumClickRegionSize(8);
    if (!icon.empty())
        button->SetIcon(icon, 7);
    return button;
}

}

FormationSaveMenu::FormationSaveMenu(OstvarsGameController* controller)
    : controller(controller),
      clearButton(AddIconButton(*this, "Button_SaveFormationBot", "CloseX")),
      saveButton(AddIconButton(*this, "Button_SaveFormationTop", "Icon_SaveFormation")),
      loadButton(AddIconButton(*this, "Button_SaveFormationMid", "Icon_SaveFolder")),
      preview(New<FormationPreview>(controller)),
      hoverToolTip(New<ColoredGameToolTip>()),
      hoverToolTipData(controller)
{
    saveButton->OnClick = Bind<&FormationSaveMenu::SaveClicked>(this);
    loadButton->OnClick = Bind<&FormationSaveMenu::LoadClicked>(this);
    clearButton->OnClick = Bind<&FormationSaveMenu::ClearClicked>(this);
    clearButton->Background().Events().MouseEnter.Add(Bind<&FormationSaveMenu::ShowClearTooltip>(this));
    clearButton->Background().Events().MouseExit.Add(Bind<&FormationSaveMenu::HideClearTooltip>(this));
    // The press opens the window anew. Without this, a pointer that had rested on the button for
    // longer than clickTime could not click it.
    clearButton->Background().Events().MouseDown.Add(Bind<&FormationSaveMenu::AllowClicksAWhile>(this));
    for (std::int32_t number = 1; number <= 3; ++number) {
        const Ref<engine::DrawableButton> button = AddIconButton(*this, "Button_SaveFormationMid", "");
        button->SetButtonText(base::Concat(number), "Zhavarr14");
        button->SetName(base::Concat("favourite ", number));
        // The number is captured by value, because the loop variable is gone by the time of a
        // click.
        button->OnClick = Bind(this, [this, number] { FavouriteClicked(number); });
        engine::DrawableEventDispatcher& events = button->Background().Events();
        events.MouseEnter.Add(Bind<&FormationSaveMenu::FavouriteEntered>(this));
        // A press runs the same handler as entering: it restarts the time for a click and shows
        // the preview again.
        events.MouseDown.Add(Bind<&FormationSaveMenu::FavouriteEntered>(this));
        events.MouseExit.Add(Bind<&FormationSaveMenu::HidePreview>(this));
        events.MouseUp.Add(Bind<&FormationSaveMenu::HidePreview>(this));
        // Favourites count from 1 and the array from 0, so number 3 is stored at index 2.
        favourites[std::size_t(number - 1)] = button;
    }
    // A save can change without a new layout, so the tints also listen to the account.
    UserData::Instance().EventDispatcher().FormationSaveChanged.Add(
        Bind<&FormationSaveMenu::UpdateOccupiedTints>(this));
}

// --- Clicks

void FormationSaveMenu::SaveClicked()
{
    GameDialogs::Instance().ShowFormationSaveDialog(controller, true);
}

void FormationSaveMenu::LoadClicked()
{
    GameDialogs::Instance().ShowFormationSaveDialog(controller, false);
}

void FormationSaveMenu::FavouriteClicked(std::int32_t favourite)
{
    // The time limit applies to clicks on the button; a direct call of LoadFormation does not pass
    // through it.
    if (allowClick)
        LoadFormation(favourite);
}

void FormationSaveMenu::ClearClicked()
{
    if (allowClick)
        ClearFormation();
}

void FormationSaveMenu::LoadFormation(std::int32_t favourite)
{
    // Drags end before the formation is replaced, so that no slot is still being dragged while its
    // hero changes. This happens even if the load is then refused or the favourite is unassigned.
    for (FormationSlot* const slot : controller->GetFormation().Slots())
        if (slot->IsDragging())
            slot->StopDragging(false);
    UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    // The lookup comes first, so an unassigned favourite does nothing and does not even ask about
    // an attack.
    if (saves.GetFavoriteFormation(favourite) && !saves.RefuseUnderAttackBriefly())
        saves.LoadFavouriteFormationSave(favourite, true);
}

void FormationSaveMenu::ClearFormation()
{
    UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    if (!saves.RefuseUnderAttackBriefly())
        saves.LoadFormation(nullptr, true);
}

// --- Pointer

void FormationSaveMenu::AllowClicksAWhile()
{
    // A press released after 0.4 seconds still finds this true and acts; one released after 1.5
    // seconds finds it false.
    allowClick = true;
    clickTimer.Start(
        clickTime, Bind(this, [this] { allowClick = false; }), engine::Repeat::Once, engine::FrameTime::Real);
}

void FormationSaveMenu::FavouriteEntered(engine::Drawable& background)
{
    // The event hands over the background that was hit, not the button, so the button is found by
    // comparing addresses.
    const auto isOver = [&](const Ref<engine::DrawableButton>& one) { return &one->Background() == &background; };
    const auto button = std::ranges::find_if(favourites, isOver);
    if (button == favourites.end())
        return;
    AllowClicksAWhile();
    // The preview is shown in the tooltip layer, not inside this menu, which is why Layout has to
    // give it screen coordinates.
    engine::DialogManager::Instance().TooltipLayer()->addChild(preview);
    // The index becomes a favourite's number again: the second button is at offset 1 and gives 2.
    preview->Init(std::int32_t(button - favourites.begin()) + 1);
}

void FormationSaveMenu::HidePreview()
{
    // It is merely detached; the member keeps the preview alive for the next button.
    preview->RemoveFromParent();
}

void FormationSaveMenu::ShowClearTooltip()
{
    AllowClicksAWhile();
    // The data is a member used for each showing, so the previous description has to go first.
    hoverToolTipData.Clear();
    hoverToolTipData.BuildFromDescription(game::Text("clear_formation"_sym, "Clear Formation"));
    hoverToolTip->Init(hoverToolTipData, {.reduceSpacing = true});
    hoverToolTip->Show(
        *engine::DialogManager::Instance().GetDialogLayer(), clearButton->ScreenBounds(), ToolTipPosition::Right, 25);
}

// --- Layout

void FormationSaveMenu::Layout(std::int32_t width, std::int32_t height)
{
    const std::int32_t screenHeight = engine::EngineSettings::Instance().ScreenHeight;
    const bool small = screenHeight < 900;
    // On a screen 1080 high, a height of 216 gives (216 - 16) / 5 = 40, and the tops lie at 8, 48,
    // 88, 128, 168 and 208. On a screen 768 high, a height of 179 also gives 40, but the first top
    // is at -7.
    const std::int32_t buttonHeight = (height + (small ? 37 : 0) - 16) / 5;
    auto y = float(small ? -7 : 8);
    for (engine::DrawableButton* const button : std::initializer_list<engine::DrawableButton*>{
             saveButton, loadButton, favourites[0], favourites[1], favourites[2], clearButton}) {
        button->SetDimensions(width, buttonHeight + (button == clearButton ? 4 : 0));
        button->SetY(y);
        y += float(buttonHeight);
    }
    // Sets the preview 12 to the right of the column with its lower edge on the screen's: at 1080
    // its top is 1080 - 225 = 855. It does not follow the menu by itself, so moving the menu calls
    // for another Layout.
    preview->SetPosition({float(ScreenX() + width + 12), float(screenHeight - FormationPreview::Height)});
    UpdateOccupiedTints();
}

// Buttons of filled saves are yellow.
void FormationSaveMenu::UpdateOccupiedTints()
{
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    for (std::size_t i = 0; i < favourites.size(); ++i) {
        const FormationSaveV2Def* const save = saves.GetFavoriteFormation(std::int32_t(i) + 1);
        // The same test as in FormationPreview::Init, so a white number belongs to a preview that
        // says no save was found.
        const bool isOccupied = save && !save->Formation.empty();
        favourites[i]->GetText()->SetTint(isOccupied ? Color(1, 0.92156863f, 0.015686275f) : Color::White);
    }
}

}
