/*
 * Runs the form that stores the party's formation under a typed name, with a star for a favourite
 * number and a checkbox for feats. Init ties the form to a controller, makes a new name field,
 * fills the preview and picks the star. SaveClicked checks the name and the room left, disables
 * the button and sends the request. The answer announces the change to all listeners, but touches
 * the form only if the name field is still the one that sent it. The chosen star lives in
 * selectedStar, where 0 means an ordinary save.
 */
#include "game/dialogs/formation_save/formation_save_creator.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/formation_save/formation_save_dialog_preview.h"
#include "game/dialogs/formation_save/formation_save_star.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr float previewScale = 0.9f, previewWidth = 230, margin = 16, gap = 8;
constexpr float fieldWidth = 380, fieldHeight = 36, buttonWidth = 110;

}

FormationSaveCreator::FormationSaveCreator(Vector2 size)
    : size(size),
      preview(New<FormationSaveDialogPreview>()),
      withFeats(New<TitledCheckbox>())
{
    IsGamepadTraversible = true;
    engine::AddPanel(*this, "ContainerBox1", {0, 0, size.x, size.y});
    preview->SetScale(previewScale);
    // Moves it right by half of the width lost to scaling, (1 - 0.9) / 2 * 230 = 11.5, to centre
    // it in its column.
    preview->SetPosition({(1 - previewScale) / 2 * previewWidth, 3}); // room for the heads of the upper row
    addChild(preview);
    const Ref<Drawable> caption
        = engine::AddLabel(*this, game::Text("FORMATIONSAVECREATOR_SAVE_AS_TEXT"_sym, "Save As: "), "Zhavarr22");
    message = engine::AddLabel(*this, "", "Verdana12", {.width = 360, .color = Color::FromHex(0xff9a6a)});
    saveButton = engine::AddButton(
        *this, "Button_SimpleGreen", game::Text("SAVE_TEXT"_sym, "Save"), {buttonWidth, fieldHeight});
    saveButton->OnClick = Bind<&FormationSaveCreator::SaveClicked>(this);
    // Star 0 stands for no favourite and comes last. The order counts: it gives the places from
    // left to right, and the gamepad's ways rely on the first and last star.
    for (const std::int32_t number : {1, 2, 3, 0}) {
        const auto star = New<FormationSaveStar>(number);
        star->OnClick = Bind(this, [this, number] { StarClicked(number); });
        addChild(star);
        stars.push_back(star);
    }
    addChild(withFeats);
    UserData::Instance().EventDispatcher().FormationSaveChanged.Add(
        Bind<&FormationSaveCreator::UpdateOccupiedSlots>(this));

    const float x = previewWidth + margin;
    caption->SetPosition({x, margin});
    message->SetPosition({x + caption->TextWidth() + gap, margin + gap});
    const float fieldTop = margin + caption->TextHeight() + gap;
    // Kept because Init makes the field anew at the same place. It must be set before
    // MakeNameField, which also needs the save button to be a child already.
    fieldPlace = {x, fieldTop};
    MakeNameField();
    saveButton->SetPosition({x + fieldWidth + gap, fieldTop});
    for (std::size_t i = 0; i < stars.size(); ++i)
        stars[i]->SetPosition({x + float(i) * (FormationSaveStar::Size + gap), fieldTop + fieldHeight + gap});
}

// The controller comes first: without it the stars aren't updated, and the formation can't be
// read.
void FormationSaveCreator::Init(OstvarsGameController* of, std::int32_t defaultStar)
{
    controller = of;
    MakeNameField();
    nameField->SetText(game::Text("FORMATIONSAVECREATOR_NEW_FORMATION_TEXT"_sym, "New Formation Save"));
    Say("");
    // An answer still under way for an earlier field no longer enables the button, so it is done
    // here.
    saveButton->SetEnabled(true);
    std::vector<std::int32_t> heroes;
    // Empty slots give -1 rather than being skipped, so that an index stays the slot's: heroes 5
    // and 9 in the first and third of three slots give 5, -1, 9.
    for (const FormationSlot* const slot : controller->GetFormation().Slots())
        heroes.push_back(slot->GetHero() ? slot->GetHero()->Def().ID : -1);
    preview->Init(*controller, heroes, {previewWidth, size.y});
    // Turns 0 … 2 into the star numbers 1 … 3, and -1 into 0 for no favourite.
    StarClicked(defaultStar + 1);
    InitFeatsCheckbox();
}

// Each showing has a field of its own: a late answer belongs to an earlier one.
void FormationSaveCreator::MakeNameField()
{
    if (nameField) {
        nameField->Deactivate();
        removeChild(nameField);
    }
    nameField = New<engine::GamepadTextField>("", MaxNameLength, "");
    nameField->Layout(fieldWidth, fieldHeight);
    nameField->SetPosition(fieldPlace);
    nameField->TellsEachEnter = true; // there may be room by now
    nameField->OnEnterPressed = Bind<&FormationSaveCreator::SaveClicked>(this);
    addChildAt(nameField, getChildIndex(saveButton)); // the gamepad comes to it first
}

void FormationSaveCreator::InitFeatsCheckbox()
{
    // Escorts and empty slots are left out, so the numbers in the caption cover the remaining
    // heroes alone.
    std::vector<Hero*> heroes;
    for (const FormationSlot* const slot : controller->GetFormation().Slots())
        if (Hero* const hero = slot->GetHero(); hero && !hero->IsEscort())
            heroes.push_back(hero);
    const auto [assigned, available]
        = UserData::Instance().FeatHandler().GetNumberOfAssignedAndAvailableFeatSlots(heroes);
    withFeats->Init(
        base::Concat(game::Text("include_feats_with_save"_sym, "Include currently equipped Feats with save"), "\n",
            assigned, " / ", available),
        "Zhavarr13");
    withFeats->SetSelected(true);
    // Right-aligned with the save button, whose right edge is at 634 + 110 = 744: a checkbox 200
    // wide starts at 544. Its width depends on the caption, so Init has to come before.
    withFeats->SetPosition({saveButton->X() + buttonWidth - withFeats->Width(), stars.front()->Y()});
}

// The player can type at once; with a gamepad he selects the field first.
void FormationSaveCreator::EditName()
{
    if (!engine::IsConsole())
        nameField->Activate();
}

void FormationSaveCreator::RemoveTextField()
{
    nameField->Deactivate();
}

// By distance alone the checkbox and the cross would come first: they begin nearer to the middle of the name.
bool FormationSaveCreator::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // False leaves the move to the caller, which can then search in its usual way.
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return false;
    using enum engine::AxisDirection;
    struct Way {
        engine::IGamepadElement* from;
        engine::AxisDirection direction;
        engine::IGamepadElement* to;
    };
    // Built on each call, since Init replaces the name field and an older pointer would be stale.
    // Steps from one star to the next aren't listed and so fall to the caller.
    std::vector<Way> ways{{nameField, Right, saveButton}, {nameField, Down, stars.front()},
        {saveButton, Left, nameField}, {saveButton, Down, withFeats}, {withFeats, Left, stars.back()},
        {withFeats, Up, saveButton}, {stars.back(), Right, withFeats}};
    for (const Ref<FormationSaveStar>& star : stars)
        ways.emplace_back(star, Up, nameField);
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    const auto way = std::ranges::find_if(
        ways, [&](const Way& each) { return each.from == gamepads.SelectedElement() && each.direction == direction; });
    return way != ways.end() && gamepads.SelectElement(way->to);
}

void FormationSaveCreator::Say(std::string_view problem)
{
    engine::ChangeText(*message, problem);
}

// --- Favourites

void FormationSaveCreator::StarClicked(std::int32_t number)
{
    selectedStar = number;
    UpdateOccupiedSlots();
}

void FormationSaveCreator::UpdateOccupiedSlots()
{
    // The event is subscribed to in the constructor and may arrive before the first Init.
    if (!controller)
        return;
    using enum FormationSaveStar::StarState;
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    for (const Ref<FormationSaveStar>& star : stars) {
        const std::int32_t number = star->Number();
        const bool isOccupied = number > 0 && saves.GetFavoriteFormation(number);
        // Selected goes before Occupied: a chosen star 2 shows as selected even if a save holds
        // that number. Star 0 shows as empty even when it is the choice.
        star->SwitchState(number > 0 && number == selectedStar ? Selected : isOccupied ? Occupied : Empty);
    }
}

// --- Saving

void FormationSaveCreator::SaveClicked()
{
    // Enter in the name field leads here too, past the disabled button, so the button's state has
    // to be asked.
    if (!saveButton->Enabled()) // the server hasn't answered yet
        return;
    const std::string name(base::Trim(nameField->Text()));
    if (name.empty()) {
        Say(game::Text("FORMATIONSAVECREATOR_YOU_MUST_TEXT"_sym, "You must specify a name for your save."));
        return;
    }
    if (base::CountUnits(name) > std::size_t(MaxNameLength)) {
        Say(game::Text("FORMATIONSAVECREATOR_NAME_FIELD_TEXT"_sym, "Name field cannot exceed 24 characters."));
        return;
    }
    UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    const std::int32_t most = saves.FormationSaveMax(); // 0 if the server doesn't tell
    // With a maximum of 10, nine saves let another through and ten don't. The check covers
    // favourites as well, as it stands before the two requests part.
    if (most > 0 && std::int32_t(saves.FormationSaves().size()) >= most) {
        Say(game::Text("formation_saves_full"_sym, "No room. Delete a save or overwrite one."));
        return;
    }
    // Disabled before the request goes out, so that even an immediate answer can enable it again.
    saveButton->SetEnabled(false);
    // The captured field marks the showing that sent the request. If Init has made another since,
    // the answer still fires the event but neither enables the button nor reports a save.
    const auto answered = Bind(this, [this, form = nameField](bool success) {
        UserData::Instance().EventDispatcher().FireFormationSaveChanged(nullptr);
        if (form == nameField) // else the form has been opened anew
            Answered(success);
    });
    if (selectedStar > 0)
        saves.SaveFavorite(selectedStar, name, answered, true, withFeats->Selected());
    else
        saves.SaveFormation(0, 0, name, answered, true, withFeats->Selected());
}

// Refused, the form stays as it is, for another try.
void FormationSaveCreator::Answered(bool success)
{
    saveButton->SetEnabled(true);
    if (success)
        OnSaved();
}

}
