/*
 * Holds what the columns share: title, explanation, and a switch with a text for the state of one
 * task. Layout sets the common parts and gives the rest of the column to the subclass through
 * Place. Init then stores the core and controller, shows the state and calls the subclass's Show.
 * The player's wish and the task's being active are separate facts, and the switch shows the first
 * while the text combines both.
 */
#include "game/dialogs/automation/settings/tikkor_auto_config_panel.h"

#include "engine/display/drawable_toggle_switch.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/widgets/ui_constants.h"

#include <ranges>

namespace game
{

namespace
{

constexpr float edge = 12, gap = 8;

// The components that do tasks are fixed in the grids of their cores: players can reach them, but not add them.
std::string WhatIsMissing(const TikkorCoreData& core, TikkorAutoTask task)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Looks through the rows of the core's base grid, joined into one sequence, for the first
    // piece that does the task, and names it. Ids without a piece definition are passed over.
    if (const TikkorCoreDef* const def = definitions.GetTikkorCoreDefByID(core.CoreID))
        for (const std::int32_t id : def->GridBase | std::views::join)
            if (const TikkorPieceDef* const piece = definitions.GetTikkorPieceDefByID(id);
                piece && std::ranges::count(piece->Automations, task) > 0)
                return game::Text("tikkor_task_not_connected"_sym, "Connect $component", {{"$component", piece->Name}});
    return game::Text("tikkor_task_not_in_core"_sym, "Not in This Core");
}

}

TikkorAutoConfigPanel::TikkorAutoConfigPanel(TikkorAutoTask task, std::string_view name, std::string_view explanation)
    : task(task),
      border(engine::AddPanel(*this, "ContainerBox1")),
      title(engine::AddLabel(*this, name, "Zhavarr18", {.width = 1, .align = "center"})),
      line(engine::AddGraphic(*this, "WeeklyChallenge_Swipe")),
      indicator(engine::AddLabel(*this, "", "Zhavarr16", {.color = Color::White})),
      toggleButton(New<engine::DrawableToggleSwitch>()),
      description(engine::AddLabel(
          *this, explanation, "Verdana12", {.width = 1, .align = "center", .color = Color::FromHex(0xddd2ec)}))
{
    IsGamepadTraversible = true;
    addChild(toggleButton);
    toggleButton->OnClick = Bind<&TikkorAutoConfigPanel::Toggled>(this);
}

void TikkorAutoConfigPanel::Init(TikkorCoreData& shown, OstvarsGameController* of)
{
    // Both pointers are set first because SetIndicator and the subclass's Show read them.
    core = &shown;
    controller = of;
    SetIndicator();
    Show();
}

void TikkorAutoConfigPanel::Layout(float width, float height)
{
    border->SetWidth(width);
    border->SetHeight(height);
    title->SetTextAreaWidth(width);
    title->SetPosition({0, edge});
    line->SetPosition({width / 2, title->Y() + title->TextHeight() + gap});
    description->SetTextAreaWidth(width - 2 * edge);
    description->SetPosition({edge, line->Y() + 44});
    // Text heights depend on the wrapping width, so each width is set before the height is read. A
    // longer explanation pushes the room down and makes it smaller.
    const float top = description->Y() + description->TextHeight() + edge;
    Place({edge, top, width - 2 * edge, height - edge - top});
}

void TikkorAutoConfigPanel::Toggled()
{
    // Without an active task the preference cannot be changed. SetIndicator still runs, to put the
    // switch back to the stored preference after the click.
    if (core->HasActiveTask(task)) {
        const bool on = !core->UserPreferenceForTask(task);
        core->TogglePreferences[task] = on;
        UserData::Instance().EventDispatcher().FireTikkorTaskEnabledChanged(task, on);
    }
    SetIndicator();
}

void TikkorAutoConfigPanel::SetIndicator()
{
    const bool wanted = core->UserPreferenceForTask(task), works = wanted && core->HasActiveTask(task);
    toggleButton->SetState(wanted);
    // A missing piece takes precedence over the preference: a wanted task that is not active shows
    // what to connect, in red.
    engine::ChangeText(*indicator,
        !core->HasActiveTask(task) ? WhatIsMissing(*core, task)
            : works                ? game::Text("ENABLED_TEXT"_sym, "Enabled")
                                   : game::Text("DISABLED_TEXT"_sym, "Disabled"));
    indicator->SetTint(works ? Color{0, 1, 0, 1} : UIConstants::RedText);
    // Placed again on every change because the text's width varies. The row ends 38 below the
    // line, 6 above the explanation, and needs the positions from Layout.
    engine::Row(14, {indicator, toggleButton}).PlaceInMiddleOf({0, line->Y() + gap, border->Width(), 30});
}

}
