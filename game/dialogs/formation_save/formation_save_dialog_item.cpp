/*
 * Shows one save as a card with its preview, name and counts, and lets the player load, overwrite,
 * delete, rename, edit or favourite it. Init puts a save on the card and may be called again with
 * another; Clear takes it off. Questions and requests can end after that, so their callbacks
 * capture the save they began with and compare it with the present one before they redraw the
 * card. Results go to the owner through the On… callbacks. While a name is edited, nameField is
 * set, and the buttons and the gamepad behave differently until EndRename.
 */
#include "game/dialogs/formation_save/formation_save_dialog_item.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/formation_save/formation_favourite_menu.h"
#include "game/dialogs/formation_save/formation_save_creator.h"
#include "game/dialogs/formation_save/formation_save_preview_portrait.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr float edge = 6, head = 30, column = 168; // where the right column begins
constexpr float columnWidth = FormationSaveDialogItem::FullWidth - column - edge;
constexpr float nameLeft = 36, penSize = 26, promptSize = 24;
constexpr float editSize = 16, iconSize = 18, lowerTop = FormationSaveDialogItem::FullHeight - 36 - edge;

// The pen stands right of the name, on consoles with its prompt before it.
float NameWidth()
{
    // Off consoles 36 + 26 + 6 + 4 = 72 is taken from the full width, on consoles 36 + 26 + 6 + 26
    // = 94.
    return FormationSaveDialogItem::FullWidth - nameLeft - penSize - edge - (engine::IsConsole() ? 2 + promptSize : 4);
}

// Counts the ids above 0 over all heroes; others are empty places. The lists {101, 0, 102} and
// {-1} give 2.
std::int32_t CountOf(const Dictionary<std::int32_t, std::vector<std::int32_t>>& choices)
{
    std::int32_t count = 0;
    for (const auto& [hero, ids] : choices)
        count += std::int32_t(std::ranges::count_if(ids, [](std::int32_t id) { return id > 0; }));
    return count;
}

}

FormationSaveDialogItem::FormationSaveDialogItem()
{
    engine::AddPanel(*this, "ContainerBox1", {0, 0, FullWidth, FullHeight});
    preview = New<FormationSavePreviewPortrait>(false);
    addChild(preview);
    const auto add = [this](std::string_view graphic, std::string_view icon, Vector2 size, Vector2 at) {
        const Ref<engine::DrawableButton> button = engine::AddButton(*this, graphic, "", size, at);
        button->SetMinimumClickRegionSize(std::int32_t(size.y));
        if (!icon.empty())
            button->SetIcon(icon, 3);
        return button;
    };
    starButton = add("Button_TinyDarkGray", "WeeklyChallenge_Star", {26, 26}, {edge, 5});
    starButton->OnClick = Bind<&FormationSaveDialogItem::FavouriteClicked>(this);
    digit = engine::AddLabel(
        *starButton, "", "Zhavarr12", {.at = {0, 4}, .width = 26, .align = "center", .outlined = true});
    name = engine::AddLabel(*this, "", "Zhavarr14", {.at = {nameLeft, 8}, .width = NameWidth(), .align = "center"});
    renameButton = add("Button_TinyDarkGray", "Icon_SaveEdit", {penSize, penSize}, {FullWidth - penSize - edge, 5});
    renameButton->OnClick = Bind<&FormationSaveDialogItem::RenameClicked>(this);
    // Lies exactly over the pen. RenameClicked and EndRename show one of the two and hide the
    // other.
    submitButton
        = add("Button_SimpleGreen", "Collections_Checkmark", {penSize, penSize}, {FullWidth - penSize - edge, 5});
    submitButton->SetName("submit name");
    // The click comes too late: by then the field has ended, since it lies elsewhere.
    submitButton->Background().Events().MouseDown.Add(Bind<&FormationSaveDialogItem::SubmitName>(this));

    choicesButton = add("Button_TinyDarkGray", "", {columnWidth, 46}, {column, head + 6});
    choicesButton->OnClick = Bind<&FormationSaveDialogItem::EditClicked>(this);
    const auto count = [](engine::Drawable& to, std::string_view icon, float y) {
        const Ref<engine::UniformScaledGraphic> picture = engine::AddIcon(to, icon, {iconSize, iconSize}, {8, y});
        // Otherwise the picture would take the pointer from the button beneath it.
        picture->SetMouseEnabled(false);
        picture->SetMouseChildren(false);
        return engine::AddLabel(to, "", "Verdana11", {.at = {32, y + 2}});
    };
    specCount = count(*choicesButton, "Icon_ValdrunUpgrades", 3);
    featCount = count(*choicesButton, "Icon_ValdrunFeats", 23);
    // The pen exists off consoles alone, so its two handlers, which use it unchecked, are
    // subscribed in here.
    if (!engine::IsConsole()) {
        editIcon
            = engine::AddIcon(*choicesButton, "Icon_SaveEdit", {editSize, editSize}, {columnWidth - editSize - 8, 4});
        editIcon->SetMouseEnabled(false);
        editIcon->SetMouseChildren(false);
        choicesButton->Background().Events().MouseEnter.Add(Bind<&FormationSaveDialogItem::ChoicesEntered>(this));
        choicesButton->Background().Events().MouseExit.Add(Bind<&FormationSaveDialogItem::ChoicesLeft>(this));
        ChoicesLeft();
    }
    familiarIcon = engine::AddIcon(*this, "Icon_Familiar", {iconSize, iconSize}, {column + 8, head + 57});
    familiarCount = engine::AddLabel(*this, "", "Verdana11", {.at = {column + 32, head + 59}});

    deleteButton = add("Button_SimpleRed", "Icon_Trashcan", {34, 34}, {FullWidth - 34 - edge, lowerTop});
    deleteButton->OnClick = Bind<&FormationSaveDialogItem::DeleteClicked>(this);
    // The 38 are the delete button's 34 and a gap of 4.
    mainButton = engine::AddButton(*this, "Button_SimpleGreen", " ", {columnWidth - 38, 34}, {column, lowerTop});
    mainButton->SetMinimumClickRegionSize(34);
    mainButton->OnClick = Bind<&FormationSaveDialogItem::MainClicked>(this);

    if (engine::IsConsole()) {
        using enum engine::GamepadButton;
        // A belongs to both the main and the submit button. While a name is edited, the main
        // button is disabled and OnGamepadButton sends A to the name.
        mainButton->SetConsoleButton(A);
        deleteButton->SetConsoleButton(X);
        starButton->SetConsoleButton(Y);
        submitButton->SetConsoleButton(A);
        const auto prompt = [](engine::Drawable& to, engine::GamepadButton button, Vector2 at) {
            ConsoleLook::AddPrompt(to, engine::ConsoleButtonData(button, "$", "Zhavarr20", std::int32_t(promptSize)))
                ->SetPosition(at);
        };
        // Ends 2 before the pen, in the room that NameWidth leaves free on consoles.
        prompt(*renameButton, RightBump, {-promptSize - 2, 1});
        prompt(*choicesButton, RightTrigger, {columnWidth - promptSize - 4, 18});
    }
}

// The save is stored before the name and counts are shown, since both are read from it. An edit
// begun for the previous save is dropped without being sent.
void FormationSaveDialogItem::Init(
    OstvarsGameController* of, const Ref<FormationSaveV2Def>& shown, FormationSaveMode inMode, FormationDef* formation)
{
    controller = of;
    save = shown;
    mode = inMode;
    EndRename();
    ShowName(save->Name);
    ShowCounts();
    const bool isFavourite = save->Favorite > 0;
    starButton->Icon()->SetGreyscale(!isFavourite);
    if (engine::IsConsole() && isFavourite)
        starButton->OnGamepadSelectionChanged(false); // hides the prompt: Y does nothing
    else if (engine::IsConsole())
        starButton->SetConsoleButton(engine::GamepadButton::Y);
    engine::ChangeText(*digit, isFavourite ? base::Concat(save->Favorite) : "");
    const bool isSelecting = mode == FormationSaveMode::Select;
    starButton->SetVisible(!isSelecting);
    deleteButton->SetVisible(!isSelecting);
    // Without the delete button beside it, the main button takes the whole column.
    mainButton->SetDimensions(std::int32_t(isSelecting ? columnWidth : columnWidth - 38), 34);
    const std::string verb = isSelecting  ? game::Text("SELECT_TEXT"_sym, "Select")
        : mode == FormationSaveMode::Save ? game::Text("OVERWRITE_TEXT"_sym, "Overwrite")
                                          : game::Text("LOAD_TEXT"_sym, "Load");
    mainButton->SetButtonText(verb, "Zhavarr14");

    preview->Init(controller, save->Formation, -1, formation);
    const Vector2 room{column - 2 * edge, FullHeight - head - 2 * edge};
    preview->Layout(std::int32_t(room.x), std::int32_t(room.y));
    // The bounds are read after the layout that determines them. Rounding down keeps the offset
    // whole: of 156 across, a formation 101 wide leaves 27.5 on a side and starts at 6 + 27 = 33.
    preview->SetPosition({edge + std::floor((room.x - preview->FormationBoundsWidth()) / 2),
        head + edge + std::floor((room.y - preview->FormationBoundsHeight()) / 2)});
}

void FormationSaveDialogItem::Clear()
{
    EndRename();
    if (favouriteMenu)
        favouriteMenu->Close();
    // Answers still under way no longer match the card's save and so leave its name and counts
    // alone.
    save = nullptr;
}

void FormationSaveDialogItem::ShowName(std::string_view to)
{
    // A save without a name is shown by its number: with ID 12 and the default text it reads
    // "Formation Save 12".
    const std::string shown = !to.empty()
        ? std::string(to)
        : game::Text("FORMATIONSAVEDIALOGITEM_FORMATION_SAVE_TEXT"_sym, "Formation Save ") + base::Concat(save->SaveID);
    // The doubled width keeps a long name from wrapping while it is measured. The real width must
    // come back at the end, or the name would be centred in the wrong space.
    name->SetTextAreaWidth(2 * NameWidth()); // on one line
    std::string_view kept = shown;
    engine::ChangeText(*name, WithoutMarkup(shown));
    // Takes one unit off the end and measures again with the dots, until it fits or at most three
    // bytes are left. The cut is made on the raw name, before the markup is dealt with. The view
    // points into shown, which has to live as long as the loop.
    while (name->TextWidth() > NameWidth() && kept.size() > 3) {
        kept = base::FirstUnits(kept, base::CountUnits(kept) - 1);
        engine::ChangeText(*name, WithoutMarkup(kept) + "...");
    }
    name->SetTextAreaWidth(NameWidth());
}

void FormationSaveDialogItem::ShowCounts()
{
    const UserData& user = UserData::Instance();
    std::int32_t featSlots = 0;
    // Ids of 0 or below are places without a hero. Two heroes with 4 slots each and 5 feats saved
    // give "5 / 8".
    for (const std::int32_t hero : save->Formation)
        if (hero > 0)
            featSlots += user.FeatHandler().GetHeroFeatSlotCount(hero);
    engine::ChangeText(*specCount, base::Concat(CountOf(save->Specializations)));
    engine::ChangeText(*featCount, base::Concat(CountOf(save->Feats), " / ", featSlots));
    const std::int32_t owned = user.FamiliarHandler().FamiliarsByID().Count();
    engine::ChangeText(*familiarCount, base::Concat(save->GetFamiliarCount(), " / ", owned));
    // A player without familiars doesn't see this count at all.
    familiarIcon->SetVisible(owned > 0);
    familiarCount->SetVisible(owned > 0);
}

// --- Overwriting, loading, deleting

void FormationSaveDialogItem::MainClicked()
{
    // Loading and selecting go ahead at once, with no feats flag; overwriting asks first.
    if (mode != FormationSaveMode::Save) {
        OnSelected(*save, false);
        return;
    }
    // The box starts ticked if the save already holds feats. This has to be set before the box
    // opens, as its callback reports just the later changes.
    withFeats = CountOf(save->Feats) > 0;
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("FORMATIONSAVEDIALOGITEM_OVERWRITE"_sym, "Are you sure you want to overwrite this formation save?"),
        game::Text("OVERWRITE_TEXT"_sym, "Overwrite"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this,
            [this, asked = save](bool yes) {
                // Acts on the save the question was about, even if the card shows another by now.
                // The tick is read at this moment, so it includes what the player changed in the
                // box.
                if (yes)
                    OnSelected(*asked, withFeats);
            }),
        {.checkboxText = game::Text("include_feats_with_save"_sym, "Include currently equipped Feats with save"),
            .checkboxCallback = Bind(this, [this](bool ticked) { withFeats = ticked; }),
            .checkboxDefaultSelected = withFeats});
}

// As with overwriting, the question keeps its own save, and without a yes nothing happens.
void FormationSaveDialogItem::DeleteClicked()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("FORMATIONSAVEDIALOGITEM_DELETE"_sym, "Are you sure you want to delete this formation save?"),
        game::Text("DELETE_TEXT"_sym, "Delete"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this, [this, asked = save](bool yes) {
            if (yes)
                OnRemove(*asked);
        }));
}

// --- Favourite

void FormationSaveDialogItem::FavouriteClicked()
{
    if (save->Favorite > 0)
        return; // only another save may take over the number
    // Made at the first use and then kept, so Clear has to reckon with there being none.
    if (!favouriteMenu)
        favouriteMenu = New<FormationFavouriteMenu>();
    favouriteMenu->Show(starButton->ScreenBounds(), Bind(this, [this, chosen = save](std::int32_t number) {
        controller->GameInstance().FormationSaveHandler().SaveFavorite(
            *chosen, number, Bind(this, [this, chosen] { OnFavorite(*chosen); }));
        // The star lights up without waiting for the answer; OnFavorite is told when the answer
        // comes.
        if (save == chosen)
            starButton->Icon()->SetGreyscale(false); // until the list is made anew
    }));
    if (engine::IsConsole())
        mainButton->OnGamepadSelectionChanged(false); // hides the prompt: A chooses a number now
}

// --- Specializations and feats

void FormationSaveDialogItem::ChoicesEntered()
{
    editIcon->SetAlpha(1);
}

void FormationSaveDialogItem::ChoicesLeft()
{
    editIcon->SetAlpha(0.5f);
}

void FormationSaveDialogItem::EditClicked()
{
    GameDialogs::Instance().ShowFormationSaveEditDialog(
        controller, *save, Bind(this, [this, edited = save](const FormationSaveEditData& choices, bool changed) {
            // A dialog closed without a change sends nothing. The counts are redrawn after the
            // answer, and just while this save is still on the card.
            if (changed)
                controller->GameInstance().FormationSaveHandler().ReSpecAndReFeatFormation(
                    *edited, choices.Specs, choices.Feats, Bind(this, [this, edited] {
                        if (save == edited)
                            ShowCounts();
                    }));
        }));
}

// --- Name

void FormationSaveDialogItem::RenameClicked()
{
    // Ends an edit that may still be open; otherwise its field would stay on the card under the
    // new one.
    EndRename();
    name->SetVisible(false);
    renameButton->SetVisible(false);
    submitButton->SetVisible(true);
    if (engine::IsConsole())
        mainButton->SetEnabled(false); // A submits the name
    nameField = New<engine::TextField>(FormationSaveCreator::MaxNameLength, "", 4);
    nameField->NeedsText = true;
    addChild(nameField);
    // Reaches to 2 before the submit button, so that the two don't overlap.
    nameField->Layout(submitButton->X() - 2 - nameLeft, 28);
    nameField->SetPosition({nameLeft, 4});
    nameField->SetText(save->Name);
    // Enter sends the name, while leaving the field merely closes it. Both are set before the
    // field is activated, so that neither is missed.
    nameField->OnEnterPressed = Bind<&FormationSaveDialogItem::Rename>(this);
    nameField->OnExit = Bind<&FormationSaveDialogItem::EndRename>(this);
    nameField->Activate();
}

// A blank name is ignored and the field stays open. Rename has to go first, because it reads the
// text from the field that EndRename takes away.
void FormationSaveDialogItem::SubmitName()
{
    if (base::Trim(nameField->Text()).empty())
        return;
    Rename();
    EndRename();
}

void FormationSaveDialogItem::Rename()
{
    // A copy, because the field can be gone before the name has been used.
    const std::string typed(nameField->Text());
    // Shown at once, ahead of the answer.
    ShowName(typed);
    controller->GameInstance().FormationSaveHandler().RenameFormation(*save, typed, Bind(this, [this, renamed = save] {
        if (save == renamed)
            ShowName(save->Name); // the old one if the server refused
        // Told even if the card has another save by now, since the list as a whole may be
        // affected.
        OnRename();
    }));
}

// Returns the card to its usual look. Init, Clear and RenameClicked call it without knowing
// whether a field is open; with none it just sets the buttons and the name.
void FormationSaveDialogItem::EndRename()
{
    // The member is emptied and OnExit removed before the field is deactivated, so that its end
    // can't lead back here a second time. The local reference keeps the field alive until it has
    // been removed.
    if (const Ref<engine::TextField> ended = std::exchange(nameField, {})) {
        ended->OnExit = nullptr;
        ended->Deactivate();
        removeChild(ended);
    }
    name->SetVisible(true);
    renameButton->SetVisible(true);
    submitButton->SetVisible(false);
    mainButton->SetEnabled(true);
}

// --- Gamepad

bool FormationSaveDialogItem::OnGamepadSelectionChanged(bool selected)
{
    // A cleared card has no save to report.
    if (selected && save) {
        if (engine::IsConsole())
            mainButton->SetConsoleButton(engine::GamepadButton::A); // the menu of favourites may have hidden its prompt
        OnGamepadSelected(*save);
    }
    return true;
}

bool FormationSaveDialogItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // While a name is edited the field has the gamepad: A submits on being pressed, and other
    // buttons are swallowed so that they don't delete or load. B is reported as unhandled and left
    // to the caller.
    if (nameField) {
        if (button == engine::GamepadButton::A && mode == engine::GamepadButtonMode::Down)
            SubmitName();
        return button != engine::GamepadButton::B;
    }
    if (mode == engine::GamepadButtonMode::Down && button == engine::GamepadButton::RightBump)
        return RenameClicked(), true;
    if (mode == engine::GamepadButtonMode::Down && button == engine::GamepadButton::RightTrigger)
        return EditClicked(), true;
    // The first visible button that takes the press ends the search. Where a save is being
    // selected, the delete button and the star are hidden, so X and Y reach neither.
    return std::ranges::any_of(
        std::array{mainButton, deleteButton, starButton}, [&](const Ref<engine::DrawableButton>& each) {
            return each->Visible() && each->OnGamepadButton(button, mode);
        });
}

}
