/*
 * Shows a hero's upgrades as rows of grouped effects. Init groups the upgrades on his path and
 * fills one row per group that has something unlocked; Layout then places those rows in columns
 * and stores the resulting height.
 */
#include "game/console/panels/heroes/console_valdrun_info_upgrade_panel.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/hero/console/valdrun_info_group_upgrade.h"
#include "game/dialogs/hero/hero_info_upgrade_combined.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float rowScale = 1.5f, barHeight = 20; // of the dialog's rows

}

ConsoleValdrunInfoUpgradePanel::ConsoleValdrunInfoUpgradePanel()
    : ConsoleValdrunInfoPanel(game::Text("UPGRADES_TEXT"_sym, "Upgrades"))
{
}

void ConsoleValdrunInfoUpgradePanel::Init(OstvarsGameController& controller, Hero& hero)
{
    const std::vector<UpgradeDef*> path = hero.PathUpgrades(controller.GameInstance());
    // The first specialization on the path not yet purchased, or null if there is none.
    const auto choice = std::ranges::find_if(
        path, [](const UpgradeDef* upgrade) { return upgrade->IsSpecialization() && !upgrade->IsPurchased; });
    rows.Restart();
    for (const Ref<ValdrunInfoGroupUpgrade>& group : GroupUpgrades(path, choice == path.end() ? nullptr : *choice))
        if (group->Unlocked > 0)
            rows.Next(*this).Init(controller, hero, *group);
    // Restart, Next and RemoveRest belong together: rows are taken in order, and what an earlier
    // hero left over goes last.
    rows.RemoveRest();
}

void ConsoleValdrunInfoUpgradePanel::Layout(std::int32_t width)
{
    std::vector<Part> parts;
    for (const Ref<HeroInfoUpgradeCombined>& row : rows.Shown()) {
        row->SetScale(rowScale);
        // The row is scaled afterwards, so a column of 600 is laid out as 400, and a row height of
        // 100 counts as 150.
        row->Layout(ColumnWidth(width) / rowScale, barHeight);
        parts.push_back({row, row->Height() * rowScale});
    }
    height = PlaceInColumns(parts, width, TitleHeight);
}

}
