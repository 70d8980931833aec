/*
 * Saves the layout of a core under a name, or loads one of the layouts saved for it. Show puts the
 * core's present grid into a new save object, previews it and requests the saves, which ShowSaves
 * lists when they arrive. Save, Overwrite and Delete don't touch the list themselves: they pass
 * Reload as the callback of their request, and the list changes with what it brings. The selected
 * layout is the one in the preview, and Load hands its grid to OnLoadSave.
 */
#include "game/dialogs/automation/tikkor_layout_manager_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "game/dialogs/automation/tikkor_layout_preview.h"
#include "game/dialogs/automation/tikkor_layout_save_list_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_layout_save_def.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr std::size_t mostSaves = 10; // of a core
constexpr std::int32_t width = 760, height = 520, listWidth = 236;
constexpr float edge = 20, gap = 10, rowHeight = 32;
constexpr Vector2 buttonSize{80, rowHeight};

UserTikkorHandler& Cores()
{
    return UserData::Instance().TikkorHandler();
}

// Above this dialog, which lies above the others.
void Ask(std::string_view question, Callback<void(bool yes)> answered)
{
    GameDialogs::Instance().ShowPrettyMessageBox(question, game::Text("YES_TEXT"_sym, "Yes"),
        game::Text("NO_TEXT"_sym, "No"), std::move(answered), {.overLayer = true});
}

Ref<engine::TextField> MakeNameField()
{
    const std::string hint = game::Text("save_name"_sym, "Save Name");
    if (engine::IsConsole())
        return New<engine::GamepadTextField>(game::Text("save_layout"_sym, "Save Layout"), 0, hint);
    return New<engine::TextField>(0, hint, 4);
}

}

TikkorLayoutManagerDialog::TikkorLayoutManagerDialog(engine::Drawable* parentClip)
    : FramedDialog(
          parentClip, game::Text("TIKKORDIALOG_TIKKOR_LAYOUT_TEXT"_sym, "Tikkor Layout Manager"), {width, height}),
      present(New<TikkorLayoutSaveDef>()),
      list(New<engine::ScrollWindow<Saved, TikkorLayoutSaveListItem>>()),
      listFrame(engine::AddPanel(*this, "ContainerBox1")),
      noSaves(
          engine::AddLabel(*this, game::Text("TIKKORLAYOUTSAVELIST_NO_SAVES_TEXT"_sym, "No Saves Found for this core!"),
              "Zhavarr16", {.width = listWidth - 2 * gap, .align = "center"})),
      previewFrame(engine::AddPanel(*this, "ContainerBox1")),
      preview(New<TikkorLayoutPreview>()),
      saveAs(engine::AddLabel(*this, game::Text("TIKKORLAYOUTMANAGER_SAVE_AS_TEXT"_sym, "Save As:"), "Zhavarr20")),
      nameField(MakeNameField()),
      saveButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("SAVE_TEXT"_sym, "Save"), buttonSize)),
      loadButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("LOAD_TEXT"_sym, "Load"), buttonSize))
{
    SetClickBackgroundToClose(false);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{list, preview, nameField})
        addChild(part);
    // The preview was added after loadButton, and Place puts the button inside the preview's
    // frame, so its place among the children is set anew once all are added.
    setChildIndex(loadButton, -1);
    list->LendFromPool(Bind<&TikkorLayoutManagerDialog::FillItem>(this));
    saveButton->SetName("save layout");
    saveButton->OnClick = Bind<&TikkorLayoutManagerDialog::Save>(this);
    loadButton->OnClick = Bind<&TikkorLayoutManagerDialog::Load>(this);
    SetButtonAction(engine::GamepadButton::A, Bind(this, [this] {
        // Bound once for both modes, so the mode is tested at the press. While saving, A does
        // nothing here.
        if (mode == TikkorLayoutManagerMode::LOAD)
            Load();
    }));
}

void TikkorLayoutManagerDialog::Show(TikkorLayoutManagerMode wanted, std::int32_t coreID)
{
    // Set first, because Place, ShowSaves and FillItem all go by the mode.
    mode = wanted;
    const bool isSaving = mode == TikkorLayoutManagerMode::SAVE;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{saveAs, nameField, saveButton})
        part->SetVisible(isSaving);
    loadButton->SetVisible(!isSaving && !engine::IsConsole());
    // A new object for each showing instead of a refilled one: Reload compares the references to
    // tell whether an answer still belongs to this showing.
    present = New<TikkorLayoutSaveDef>();
    present->CoreId = coreID;
    present->Grid = Cores().GetTikkorSaveGrid(coreID);
    // Must come before ShowLayout, which takes the size of the preview from the frame placed here.
    Place();
    ShowLayout(present);
    // Empties the list, so that the saves of the core shown before aren't seen during the wait.
    // Being empty, it also leaves the preview on the present grid.
    ShowSaves({});
    noSaves->SetVisible(false); // unknown until the server answers
    saveButton->SetEnabled(false);
    Reload();
    ShowDialog();
}

// The stick shows a layout, so A loads it wherever the stick is.
void TikkorLayoutManagerDialog::NameGamepadButtons()
{
    std::vector<engine::ConsoleButtonData> prompts;
    // ShowSaves comes here on consoles with each new list, so the prompt follows whether there is
    // something to load.
    if (mode == TikkorLayoutManagerMode::LOAD && !saves.empty())
        prompts.emplace_back(engine::GamepadButton::A, "$" + game::Text("LOAD_TEXT"_sym, "Load"));
    SetBottomContextMenu(prompts, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

void TikkorLayoutManagerDialog::Hide(bool instant)
{
    nameField->Deactivate();
    FramedDialog::Hide(instant);
}

// The list takes x from 20 to 256, the right column from 266 to 740. When saving, the row with the
// name takes the first 32 + 10 = 42 of that column, and the preview's frame starts lower by as
// much. The mode must therefore be set before this runs.
void TikkorLayoutManagerDialog::Place()
{
    const float top = Frame().CloseButtonBottom() + gap, bottom = height - edge;
    const Rect left{edge, top, listWidth, bottom - top};
    listFrame->SetPosition(left.Position());
    listFrame->SetWidth(left.width);
    listFrame->SetHeight(left.height);
    list->SetPosition(left.Position() + Vector2{4, 4});
    list->Layout(listWidth - 8, std::int32_t(left.height) - 8);
    engine::Row(0, {noSaves}).PlaceInMiddleOf(left);

    const float x = left.Right() + gap, right = width - edge;
    float y = top;
    if (mode == TikkorLayoutManagerMode::SAVE) {
        saveAs->SetPosition({x, y + (rowHeight - saveAs->TextHeight()) / 2});
        saveButton->SetPosition({right - buttonSize.x, y});
        const float from = x + saveAs->TextWidth() + gap;
        nameField->SetPosition({from, y});
        // The field gets what the label and the button leave over. With a label 70 wide it starts
        // at 346 and is 740 - 80 - 10 - 346 = 304 wide.
        nameField->Layout(right - buttonSize.x - gap - from, rowHeight);
        y += rowHeight + gap;
    }
    previewFrame->SetPosition({x, y});
    previewFrame->SetWidth(right - x);
    previewFrame->SetHeight(bottom - y);
    preview->SetPosition({x + gap, y + gap});
    // Lies in the lower right corner of the preview's frame, at x 650 and y 458.
    loadButton->SetPosition({right - gap - buttonSize.x, bottom - gap - buttonSize.y});
}

// --- Saves

void TikkorLayoutManagerDialog::Reload()
{
    Cores().LayoutManagerGetSavesByCoreId(
        present->CoreId, Bind(this, [this, asked = present](const std::vector<Saved>* loaded) {
            // Drops an answer that comes after the dialog was closed or shown anew. The captured
            // reference keeps the old object alive, so a new one can't get its address and be
            // taken for it.
            if (present != asked || !Active())
                return;
            // A null list leaves the rows as they are, but saving is enabled again either way, so
            // a failed request doesn't lock the button.
            if (loaded)
                ShowSaves(*loaded);
            saveButton->SetEnabled(true);
        }));
}

void TikkorLayoutManagerDialog::ShowSaves(const std::vector<Saved>& loaded)
{
    saves = loaded;
    noSaves->SetVisible(saves.empty());
    const std::int32_t side = listWidth - 8 - list->ScrollBarWidth();
    // Done before the list is filled, so that FillItem already finds the first save selected and
    // highlights it. When saving, the preview is left alone.
    if (mode == TikkorLayoutManagerMode::LOAD && !saves.empty())
        ShowLayout(saves.front());
    list->SetItems(saves, side, side);
    if (engine::IsConsole())
        NameGamepadButtons();
}

// The rows come from a pool and may have shown another layout, so everything is set each time,
// including a highlight that has to go off.
void TikkorLayoutManagerDialog::FillItem(TikkorLayoutSaveListItem& item, const Saved& layout)
{
    item.Init(layout, mode);
    item.Layout(float(listWidth - 8 - list->ScrollBarWidth()));
    item.SetEnableHighlight(layout == selected);
    item.OnSelectClicked = Bind<&TikkorLayoutManagerDialog::Select>(this);
    item.OnUpdateClicked = Bind<&TikkorLayoutManagerDialog::Overwrite>(this);
    item.OnDeleteClicked = Bind<&TikkorLayoutManagerDialog::Delete>(this);
}

void TikkorLayoutManagerDialog::ShowLayout(const Saved& layout)
{
    // Set before the loop, which compares the rows with it. Only rows now shown are updated there;
    // the others get their highlight from FillItem.
    selected = layout;
    preview->Init(TikkorLayoutPreview::PreviewStyle::Detailed, *layout);
    preview->Layout(previewFrame->Width() - 2 * gap, previewFrame->Height() - 2 * gap);
    for (TikkorLayoutSaveListItem* const item : list->ShownRows())
        item->SetEnableHighlight(item->Shown() == selected);
}

// --- The player's actions

void TikkorLayoutManagerDialog::Select(const Saved& layout)
{
    ShowLayout(layout);
    // The layout comes from a listed row, so it is found. The fourth save gives index 3.
    list->ScrollPane().ScrollToItemIndex(std::int32_t(std::ranges::find(saves, layout) - saves.begin()));
}

void TikkorLayoutManagerDialog::Save()
{
    // Judged by the list as last loaded: with 9 saves one more goes through, with 10 the player is
    // told to make room.
    if (saves.size() >= mostSaves) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            base::Concat(
                game::Text("reached_core_save_limit"_sym,
                    "You have reached the limit of $numSaves saves for this core!", {{"$numSaves", mostSaves}}),
                "\n",
                game::Text("delete_or_overwrite_save"_sym,
                    "If you wish to save this layout, please delete or overwrite one of your existing saves.")),
            game::Text("ok_button"_sym, "OK"), {}, {}, {.overLayer = true});
        return;
    }
    nameField->Deactivate();
    // The core and the grid were filled in by Show, so only the name is still needed.
    present->Name = nameField->Text();
    saveButton->SetEnabled(false); // until the list tells of it
    Cores().LayoutManagerCreateSave(*present, Bind<&TikkorLayoutManagerDialog::Reload>(this));
}

void TikkorLayoutManagerDialog::Overwrite(const Saved& target)
{
    Ask(game::Text("confirm_tikkor_overwrite"_sym, "Are you sure you want to overwrite this tikkor layout save?"),
        Bind(this, [this, target](bool yes) {
            if (!yes)
                return;
            // The overwritten save keeps its name, and what stands in the name field doesn't
            // count. Only then is the present layout sent in its place.
            present->Name = target->Name;
            Cores().LayoutManagerUpdateSave(*present, *target, Bind<&TikkorLayoutManagerDialog::Reload>(this));
        }));
}

// Asks first, as Overwrite does. The row stays until Reload brings a list without it.
void TikkorLayoutManagerDialog::Delete(const Saved& target)
{
    Ask(game::Text("confirm_tikkor_delete"_sym, "Are you sure you want to delete this tikkor layout save?"),
        Bind(this, [this, target](bool yes) {
            if (!yes)
                return;
            Cores().LayoutManagerDeleteSave(*target, Bind<&TikkorLayoutManagerDialog::Reload>(this));
        }));
}

void TikkorLayoutManagerDialog::Load()
{
    // Show selects the present layout before the dialog opens, so there is a selection even if no
    // row was ever clicked.
    OnLoadSave(selected->Grid);
    Hide();
}

}
