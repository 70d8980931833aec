/*
 * Edits the specializations and feats of a saved formation on a working copy. Show takes the copy
 * and selects the first tab, whose callback fills the page with one card per hero. The cards are
 * built around the same copy, so a switch of tabs can discard them and keep the choices. Saving
 * hands the copy to the opener's callback with a flag that tells whether it differs from the save;
 * this class never writes to the save itself. Hide stands in the way of closing while there are
 * differences, and FinishHide lets go of everything that belonged to the save.
 */
#include "game/dialogs/formation_save/formation_save_edit_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/formation_save/formation_save_hero_feats_chooser.h"
#include "game/dialogs/formation_save/formation_save_spec_box.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/widgets/console_tab_bar.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 1020, height = 664, columns = 4, rows = 3, promptSize = 22;
constexpr float margin = 18, top = 76, bottom = 64, padding = 18;
constexpr Rect pageArea{margin, top, width - 2 * margin, height - top - bottom};
// One padding before each card and one after the last. The page is 984 by 524, so a card is (984 -
// 5 * 18) / 4 = 223.5 wide and (524 - 4 * 18) / 3, about 150.7, high.
constexpr Vector2 cardSize{
    (pageArea.width - float(columns + 1) * padding) / columns, (pageArea.height - float(rows + 1) * padding) / rows};

using Choices = Dictionary<std::int32_t, std::vector<std::int32_t>>;

// Missing choices read as -1.
bool Differ(const Choices& a, const Choices& b)
{
    // A null list and a place past the end both give -1, so {5} and {5, -1} count as equal.
    const auto at = [](const std::vector<std::int32_t>* list, std::size_t place) {
        return list && place < list->size() ? (*list)[place] : -1;
    };
    // Goes only through the heroes of `a`; one that is only in `b` goes unnoticed here.
    for (const auto& [hero, ids] : a) {
        const std::vector<std::int32_t>* const others = b.Find(hero);
        for (std::size_t place = 0; place < std::max(ids.size(), others ? others->size() : 0); ++place)
            if (at(&ids, place) != at(others, place))
                return true;
    }
    return false;
}

// Asks both ways because Differ sees only the heroes of its first argument. With `a` empty and
// hero 7 holding {3} in `b`, the first call finds nothing and the second compares 3 with -1. Had
// hero 7 held {-1}, both would say no difference.
bool Changed(const Choices& a, const Choices& b)
{
    return Differ(a, b) || Differ(b, a);
}

}

FormationSaveEditDialog::FormationSaveEditDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("formation_save_edit_dialog_title"_sym, "Specialization and Feat Choices"),
          {width, height})
{
    AddTabs();
    page = engine::AddPanel(*this, "ContainerBox1", pageArea);
    page->IsGamepadTraversible = true;
    // X reaches the cards through the event, which ShowCards fills anew for the tab on show, so
    // this binding never has to change.
    SetButtonAction(engine::GamepadButton::X, Bind(this, [this] { clearPressed(); }));
    SetButtonAction(engine::GamepadButton::Y, Bind<&FormationSaveEditDialog::SaveClicked>(this));
    saveButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("SAVE_TEXT"_sym, "Save"), {110, 38});
    saveButton->OnClick = Bind<&FormationSaveEditDialog::SaveClicked>(this);
    cancelButton = engine::AddButton(*this, "Button_SimpleRed", game::Text("CANCEL_TEXT"_sym, "Cancel"), {110, 38});
    cancelButton->OnClick = Bind<&FormationSaveEditDialog::Close>(this);
    engine::Row(margin, {engine::Spring(), saveButton, cancelButton})
        .PlaceIn({margin, height - bottom, width - 2 * margin, bottom - 8});
    // Consoles save with Y and show prompts in this strip instead.
    saveButton->SetVisible(!engine::IsConsole());
    cancelButton->SetVisible(!engine::IsConsole());
}

// Makes exactly one of the two tab bars. Show tells them apart by whether `consoleTabs` is set, so
// the other must stay null.
void FormationSaveEditDialog::AddTabs()
{
    const std::string specializations = game::Text("specializations"_sym, "Specializations"),
                      feats = game::Text("feats"_sym, "Feats");
    const Callback<void()> showSpecializations = Bind(this, [this] { ShowCards(false); }),
                           showFeats = Bind(this, [this] { ShowCards(true); });
    if (!engine::IsConsole()) {
        tabs = New<engine::TabBar>();
        addChild(tabs);
        tabs->AddTab(specializations, showSpecializations);
        tabs->AddTab(feats, showFeats);
        tabs->Layout(140, 30, 8);
        tabs->SetPosition({margin + 8, top - 30});
        return;
    }
    consoleTabs = New<ConsoleTabBar>(promptSize, "Zhavarr16", "Zhavarr18");
    addChild(consoleTabs);
    consoleTabs->AddTab(specializations, showSpecializations);
    consoleTabs->AddTab(feats, showFeats);
    consoleTabs->Layout();
    consoleTabs->SetPosition({margin + 3, top - 1 - promptSize});
    // Bound only here, past the early return, because the handlers use `consoleTabs` without a
    // check.
    SetButtonAction(engine::GamepadButton::LeftBump, Bind(this, [this] { consoleTabs->ShiftSelectedTab(false); }));
    SetButtonAction(engine::GamepadButton::RightBump, Bind(this, [this] { consoleTabs->ShiftSelectedTab(true); }));
}

void FormationSaveEditDialog::Show(
    OstvarsGameController* of, FormationSaveV2Def& edited, Callback<void(const FormationSaveEditData&, bool)> confirmed)
{
    controller = of;
    save = &edited;
    onConfirmed = std::move(confirmed);
    // Copies both dictionaries, so the save stays as it was and can be compared with the choices
    // later. This and `save` must be set before a tab is selected, since ShowCards reads them.
    choices = {save->Specializations, save->Feats};
    if (consoleTabs)
        consoleTabs->SelectTab(0);
    else
        tabs->SetSelectedTab(0);
    ShowDialog();
}

// Each tab is made anew from the choices.
void FormationSaveEditDialog::ShowCards(bool feats)
{
    // The exchange empties `cards` before the new ones come, and their number gives each new card
    // its place.
    for (const Ref<engine::Drawable>& old : std::exchange(cards, {}))
        page->removeChild(old);
    // Without this, X would still call the cards just taken off the page.
    clearPressed.Clear();
    for (const std::int32_t id : save->Formation) {
        HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
        if (!hero)
            continue;
        // Counts cards, not slots of the formation: an id without a hero definition is skipped and
        // leaves no gap.
        const auto place = std::int32_t(cards.size());
        if (feats) {
            const auto card = New<FormationSaveHeroFeatsChooser>(*hero, choices, cardSize);
            clearPressed.Add(Bind<&FormationSaveHeroFeatsChooser::ClearSelected>(card));
            cards.push_back(card);
        } else {
            const auto card = New<FormationSaveSpecBox>(controller, *hero, choices);
            clearPressed.Add(Bind<&FormationSaveSpecBox::ClearSelected>(card));
            cards.push_back(card);
        }
        // Fills row by row. Place 5 is column 1 of row 1: x = 18 + 241.5 = 259.5 and y = 18 +
        // 168.7, about 186.7.
        cards.back()->SetPosition({padding + float(place % columns) * (cardSize.x + padding),
            padding + float(place / columns) * (cardSize.y + padding)});
        page->addChild(cards.back());
    }
    if (engine::IsConsole())
        ShowPrompts(feats);
    // Comes last, when the new cards are on the page, as the gamepad's selection may have been on
    // one that is gone.
    engine::GamepadManager::Instance().RefreshOwner();
}

// The prompts take the place of the buttons.
void FormationSaveEditDialog::ShowPrompts(bool feats)
{
    using engine::ConsoleButtonData;
    using engine::GamepadButton;
    const std::string change = feats ? game::Text("change_feat"_sym, "Change Feat")
                                     : game::Text("change_specialization"_sym, "Change Specialization");
    // Set again with each tab, because the text for A depends on what the cards hold.
    SetBottomContextMenu(std::array{ConsoleButtonData(GamepadButton::A, "$" + change),
                             ConsoleButtonData(GamepadButton::X, "$" + game::Text("clear"_sym, "Clear")),
                             ConsoleButtonData(GamepadButton::Y, "$" + game::Text("SAVE_TEXT"_sym, "Save"))},
        true, "", false, game::Text("CANCEL_TEXT"_sym, "Cancel"));
    // Layout goes before the centring, which needs the width of the finished menu.
    BottomContextMenu()->Layout(0, std::int32_t(margin));
    BottomContextMenu()->SetPosition({std::floor((width - BottomContextMenu()->Width()) / 2), height - bottom + 14});
}

bool FormationSaveEditDialog::HasUnsavedChanges() const
{
    // Compares contents, so a choice changed and then changed back is no change. Without a save,
    // as after FinishHide, there is nothing to lose.
    return save && (Changed(save->Specializations, choices.Specs) || Changed(save->Feats, choices.Feats));
}

// --- Closing

void FormationSaveEditDialog::SaveClicked()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("formation_save_save_confirmation"_sym, "Are you sure you want to save?"),
        game::Text("SAVE_TEXT"_sym, "Save"), game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, [this](bool yes) {
            if (!yes)
                return;
            // A copy of its own, so that the callback's reference stays good whatever happens to
            // `choices` meanwhile.
            const FormationSaveEditData saved = choices;
            // The flag is worked out before the callback runs, while the save still has its old
            // values. The callback is called even when nothing changed.
            onConfirmed(saved, HasUnsavedChanges());
            // Goes past the override of Hide, which would otherwise ask about losing changes if
            // the save still differs from the choices.
            HideForReal();
        }));
}

void FormationSaveEditDialog::Hide(bool instant)
{
    // An instant hide, one already under way and a transitioner that dismisses are not held up by
    // a question.
    if (instant || IsHiding() || Transitioner->Dismisses || !HasUnsavedChanges()) {
        FramedDialog::Hide(instant);
        return;
    }
    // The dialog stays open for now. The answer leads to HideForReal and not to Hide, which would
    // find the same changes and ask again.
    GameDialogs::Instance().Ask(game::Text("formation_save_cancel_confirmation"_sym,
                                    "Unsaved changes will be lost. Are you sure you want to cancel?"),
        Bind<&FormationSaveEditDialog::HideForReal>(this));
}

void FormationSaveEditDialog::FinishHide()
{
    for (const Ref<engine::Drawable>& old : std::exchange(cards, {}))
        page->removeChild(old);
    // From here HasUnsavedChanges is false. Clearing the callback also lets go of whatever the
    // opener bound into it.
    save = nullptr;
    choices = {};
    onConfirmed = nullptr;
    FramedDialog::FinishHide();
}

}
