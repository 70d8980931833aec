/*
 * Lets the player choose a hero's specializations for a save. The constructor groups the hero's
 * upgrades by level, makes a button and a clear button for each level, and shows what the choices
 * already hold. Clicked() offers a level's upgrades in a dialog, and its answer goes to Choose(),
 * which clears the old choice before it records the new one. The levels hold what is displayed and
 * choices.Specs the chosen ids, so the two have to change together.
 */
#include "game/dialogs/formation_save/formation_save_spec_box.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float portraitSize = 120, gap = 6;
constexpr std::size_t boxesInColumn = 3;

// Makes a column about as high as the portrait's 120: two boxes take 2 * 56 + 6 = 118, three take
// 3 * 36 + 2 * 6 = 120.
float BoxSize(std::size_t count)
{
    return count < 3 ? 56 : 36;
}

}

FormationSaveSpecBox::FormationSaveSpecBox(
    OstvarsGameController* controller, HeroDef& hero, FormationSaveEditData& choices)
    : controller(controller),
      hero(hero),
      choices(choices)
{
    IsGamepadTraversible = true;
    const Ref<Drawable> name = engine::AddLabel(*this, hero.Name(), "Zhavarr16");
    const float top = std::ceil(name->TextHeight()) + gap;
    engine::AddPanel(*this, "BGThin", {0, top, portraitSize, portraitSize});
    const Hero* const owned = UserData::Instance().HeroHandler().GetHeroByID(hero.ID);
    const Ref<engine::UniformScaledGraphic> portrait
        = engine::AddIcon(*this, "", {portraitSize - 10, portraitSize - 10}, {5, top + 5});
    // A hero that the user owns may show another portrait than its definition; without one the
    // definition's is used.
    portrait->SetGraphicByID(owned ? owned->PortraitGraphic() : hero.PortraitGraphic);
    MakeLevels();
    const float size = BoxSize(levels.size());
    for (std::size_t i = 0; i < levels.size(); ++i) {
        Level& level = levels[i];
        // Fills columns from the top, three to each. With boxes of 36, index 4 is in column 1, row
        // 1: x = 120 + 6 + 42 = 168, y = top + 42.
        const Vector2 at{portraitSize + gap + float(i / boxesInColumn) * (size + gap),
            top + float(i % boxesInColumn) * (size + gap)};
        level.button = engine::AddButton(*this, "Button_TinyDarkGray", "", {size, size}, at);
        level.button->SetMinimumClickRegionSize(std::int32_t(size));
        // The callbacks hold an index into levels, which stays right because no level is added or
        // removed after MakeLevels().
        level.button->OnClick = Bind(this, [this, i] { Clicked(i); });
        level.clearButton
            = engine::AddButton(*this, "NotificationCloseBox", "", {18, 18}, at + Vector2{size - 13, size - 13});
        level.clearButton->SetMinimumClickRegionSize(18);
        level.clearButton->OnClick = Bind(this, [this, i] { Clear(i); });
        // Needs both buttons, so it comes last; it also hides the clear button until something is
        // chosen.
        Show(level, nullptr);
    }
    ShowChosen();
}

void FormationSaveSpecBox::MakeLevels()
{
    for (UpgradeDef* const upgrade : OstvarsGameDataSet::Instance().GetUpgradesByHeroId(hero.ID)) {
        if (!upgrade->IsValidSpecialization(*controller, true))
            continue;
        // Compares with the last level only, so the data set has to deliver upgrades of one level
        // together: required levels 10, 10, 50 make two entries, with two upgrades and one.
        if (levels.empty() || levels.back().required != upgrade->RequiredLevel)
            levels.push_back({.required = upgrade->RequiredLevel});
        levels.back().upgrades.push_back(upgrade);
    }
    // Puts upgrades that depend on no other first, then those with the same prerequisite side by
    // side.
    for (Level& level : levels)
        std::ranges::stable_sort(level.upgrades, {}, &UpgradeDef::RequiredUpgradeID);
}

void FormationSaveSpecBox::ShowChosen()
{
    const std::vector<std::int32_t>* const chosen = choices.Specs.Find(hero.ID);
    if (!chosen)
        return;
    // Goes through the hero's upgrades rather than the chosen ids, so an id without an upgrade is
    // passed over. It stays in the choices.
    for (UpgradeDef* const upgrade : OstvarsGameDataSet::Instance().GetUpgradesByHeroId(hero.ID)) {
        if (std::ranges::find(*chosen, upgrade->ID) == chosen->end())
            continue;
        const auto level = std::ranges::find(levels, upgrade->RequiredLevel, &Level::required);
        if (level != levels.end()) // a missing level can't be chosen any more
            Show(*level, upgrade);
    }
}

void FormationSaveSpecBox::Show(Level& level, UpgradeDef* upgrade)
{
    level.chosen = upgrade;
    level.clearButton->SetVisible(upgrade && !engine::IsConsole()); // there the dialog's X clears the selected one
    if (upgrade)
        level.button->SetIcon(upgrade->SpecializationGraphic(), 3);
    else
        level.button->RemoveIcon();
}

// --- Choosing

void FormationSaveSpecBox::Clicked(std::size_t index)
{
    const Level& level = levels[index];
    std::vector<UpgradeDef*> offered = level.upgrades;
    const auto depends = [](const UpgradeDef* upgrade) { return upgrade->RequiredUpgradeID > 0; };
    if (std::ranges::any_of(offered, depends)) {
        // Each level before this one needs a choice, not just the one that holds the prerequisite.
        if (!std::ranges::all_of(std::span(levels).first(index), &Level::chosen)) {
            GameDialogs::Instance().ShowPrettyMessageBox(
                game::Text("FORMATIONSAVESPECIALIZATIONDIALOG_SPECIALIZATION_CHOICES_TEXT"_sym,
                    "Specialization choices at this level depend on your choice at a previous level."),
                game::Text("OK_TEXT"_sym, "Ok"));
            return;
        }
        const std::vector<std::int32_t> chosen = choices.Specs.Get(hero.ID);
        // Upgrades without a prerequisite stay. If two need 7 and 8 and only 7 is chosen, the one
        // that needs 8 is dropped.
        std::erase_if(offered, [&](const UpgradeDef* upgrade) {
            return depends(upgrade) && std::ranges::find(chosen, upgrade->RequiredUpgradeID) == chosen.end();
        });
    }
    if (!offered.empty())
        GameDialogs::Instance().ShowSpecializationDialog(
            controller, offered, nullptr, Bind(this, [this, index](UpgradeDef* upgrade) { Choose(index, upgrade); }));
}

void FormationSaveSpecBox::Choose(std::size_t index, UpgradeDef* upgrade)
{
    // Without an upgrade the former choice stays.
    if (!upgrade)
        return;
    // Has to come before Show(), since Clear() takes the id to remove from the level's chosen
    // upgrade. Choosing the same upgrade again thus also clears what depends on it.
    Clear(index);
    Show(levels[index], upgrade);
    choices.Specs[hero.ID].push_back(upgrade->ID);
}

void FormationSaveSpecBox::ClearSelected()
{
    // Compared by address only; if something else is selected, or nothing, no level is cleared.
    const engine::IGamepadElement* const selected = engine::GamepadManager::Instance().SelectedElement();
    for (std::size_t i = 0; i < levels.size(); ++i)
        if (levels[i].button == selected)
            Clear(i);
}

// Choices that depend on it are gone, too.
void FormationSaveSpecBox::Clear(std::size_t index)
{
    const UpgradeDef* const old = levels[index].chosen;
    if (!old)
        return;
    // Emptying the level before the search makes the recursion end, as each call leaves one chosen
    // level fewer. If 9 needs 7 and 12 needs 9, clearing 7 clears 9, which clears 12.
    Show(levels[index], nullptr);
    for (std::size_t later = 0; later < levels.size(); ++later)
        if (levels[later].chosen && levels[later].chosen->RequiredUpgradeID == old->ID)
            Clear(later);
    // Looked up only now, because the calls above erase from the same vector and would invalidate
    // an iterator.
    if (std::vector<std::int32_t>* const chosen = choices.Specs.Find(hero.ID))
        if (const auto found = std::ranges::find(*chosen, old->ID); found != chosen->end())
            chosen->erase(found);
}

}
