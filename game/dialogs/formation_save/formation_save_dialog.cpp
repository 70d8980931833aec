/*
 * Joins the form for a new save and the list of existing ones in one dialog that serves saving,
 * loading and choosing a save for another feature. Show and ShowFromAutomation fill the parts,
 * then Layout hides what the mode doesn't need and sizes the dialog, then it opens. Hiding goes in
 * two steps: the name field ends at once, the list when the dialog has gone. On consoles the
 * gamepad works in one part at a time, and choseList with the number of saves decides which.
 */
#include "game/dialogs/formation_save/formation_save_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/formation_save/formation_save_creator.h"
#include "game/dialogs/formation_save/formation_save_scroll_loader.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 930, listHeight = 330;
constexpr float margin = 20, gap = 8, creatorHeight = 150;

}

FormationSaveDialog::FormationSaveDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(game::Text("formation_save_manager"_sym, "Formation Save Manager"), width, 500,
          Bind<&FormationSaveDialog::Close>(this))),
      creator(New<FormationSaveCreator>(Vector2{width - 2 * margin, creatorHeight})),
      loader(New<FormationSaveScrollLoader>())
{
    addChild(frame);
    newCaption = engine::AddLabel(
        *this, game::Text("FORMATIONSAVEDIALOG_CREATE_A_TEXT"_sym, "Create a new Formation Save:"), "Verdana14");
    listCaption = engine::AddLabel(*this, "", "Verdana14");
    addChild(loader);
    addChild(creator);
    creator->OnSaved = Bind<&FormationSaveDialog::Close>(this);
    loader->OnDone = Bind<&FormationSaveDialog::Close>(this);
    loader->Layout(width - std::int32_t(2 * margin), listHeight);
    // The rest is for consoles. Elsewhere switchPrompt stays null, which is why ShowSwitchPrompt,
    // which uses it unchecked, is subscribed below this point.
    if (!engine::IsConsole())
        return;
    SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    switchPrompt = New<engine::ConsoleButton>();
    switchPrompt->Init(engine::ConsoleButtonData(
        base::Concat("[LB] ", game::Text("switch_between_panels"_sym, "Switch between panels")), "Verdana12"));
    addChild(switchPrompt);
    SetButtonAction(engine::GamepadButton::LeftBump, Bind<&FormationSaveDialog::SwitchPart>(this));
    UserData::Instance().EventDispatcher().FormationSaveChanged.Add(Bind<&FormationSaveDialog::ShowSwitchPrompt>(this));
}

// Both parts are filled before Layout, which asks the list for its number of saves. The form is
// filled in load mode too, though it is then hidden.
void FormationSaveDialog::Show(OstvarsGameController* controller, bool saveMode, std::int32_t defaultStar)
{
    creator->Init(controller, defaultStar);
    loader->Init(controller, controller->GameInstance().FormationSaveHandler().FormationSaves(),
        saveMode ? FormationSaveMode::Save : FormationSaveMode::Load, {}, nullptr);
    Layout(saveMode);
    ShowDialog();
}

void FormationSaveDialog::ShowFromAutomation(
    OstvarsGameController* controller, std::int32_t campaignID, Callback<void(FormationSaveV2Def&)> take)
{
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    // Either look-up may find nothing: without known saves the list is empty, and without campaign
    // data the formation is null.
    const Ref<TikkorFormationData>* const campaign = saves.TikkorFormationLookup().Find(campaignID);
    const FormationSaveScrollLoader::Saves* const known = saves.FormationSavesByCampaign().Find(campaignID);
    loader->Init(controller, known ? *known : FormationSaveScrollLoader::Saves(), FormationSaveMode::Select,
        std::move(take), campaign ? (*campaign)->Formation.Get() : nullptr);
    Layout(false);
    ShowDialog();
}

// Visibility is set first because hidden parts take no room: without the form, the list moves up
// by its 150 + 8 and by the height of its caption and another 8.
void FormationSaveDialog::Layout(bool saveMode)
{
    choseList = false;
    newCaption->SetVisible(saveMode);
    creator->SetVisible(saveMode);
    engine::ChangeText(*listCaption,
        saveMode ? game::Text("FORMATIONSAVEDIALOG_OR_OVERRIDE_TEXT"_sym, "Or override an existing one: ")
                 : game::Text("FORMATIONSAVEDIALOG_LOAD_A_TEXT"_sym, "Load a Formation Save: "));
    float y = frame->BottomOfTitleBar() + gap;
    const auto place = [&](engine::Drawable& part, float height) {
        if (!part.Visible())
            return;
        part.SetPosition({margin, y});
        y += height + gap;
    };
    place(*newCaption, newCaption->TextHeight());
    place(*creator, creatorHeight);
    place(*listCaption, listCaption->TextHeight());
    if (switchPrompt) {
        ShowSwitchPrompt();
        // Shares the line of the list's caption, so that caption must have been placed already.
        switchPrompt->SetPosition({width - margin - switchPrompt->Width(), listCaption->Y()});
    }
    place(*loader, listHeight);
    DialogWidth = width;
    // y already includes the gap after the list, so 8 + 20 = 28 remain below it.
    DialogHeight = std::int32_t(y + margin);
    frame->Layout(DialogWidth, DialogHeight);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
}

void FormationSaveDialog::FinishSlide()
{
    Dialog::FinishSlide();
    // Typing begins when the slide is over, and not at all where the form is hidden.
    if (creator->Visible())
        creator->EditName();
}

void FormationSaveDialog::Hide(bool instant)
{
    creator->RemoveTextField();
    Dialog::Hide(instant);
}

void FormationSaveDialog::FinishHide()
{
    // Cleared here rather than in Hide, so that the saves stay in view while the dialog goes away.
    loader->Clear();
    Dialog::FinishHide();
}

// --- Gamepad

bool FormationSaveDialog::GamepadIsInList() const
{
    // Without the form the list has the gamepad even when empty. With it, the list must be chosen
    // and hold a save; when its last one is deleted, the gamepad falls back to the form.
    return !creator->Visible() || (choseList && loader->SaveCount() > 0);
}

// Of one part at a time.
engine::GamepadElements FormationSaveDialog::GetAllGamepadElements() const
{
    engine::Drawable& part = GamepadIsInList() ? static_cast<engine::Drawable&>(*loader) : *creator;
    return engine::GamepadManager::Instance().GetAllChildrenElements(part);
}

engine::IGamepadElement* FormationSaveDialog::GetDefaultGamepadElement() const
{
    return GamepadIsInList() ? loader->GetDefaultGamepadElement() : Dialog::GetDefaultGamepadElement();
}

void FormationSaveDialog::SwitchPart()
{
    // Starts from the part really in use, not from choseList alone. With three saves two presses
    // go to the list and back; with none the form keeps the gamepad.
    choseList = !GamepadIsInList() && loader->SaveCount() > 0;
    creator->RemoveTextField();
    // The set of elements has just changed, so the manager has to ask for it again.
    engine::GamepadManager::Instance().RefreshOwner();
}

void FormationSaveDialog::ShowSwitchPrompt()
{
    switchPrompt->SetVisible(creator->Visible() && loader->SaveCount() > 0);
}

bool FormationSaveDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // The form knows ways just between its own elements, so a selection in the list passes on to
    // the usual search.
    return creator->OnGamepadOwnerAxis(axis, mode, stick) || Dialog::OnGamepadOwnerAxis(axis, mode, stick);
}

}
