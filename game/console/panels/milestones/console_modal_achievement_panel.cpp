/*
 * Lists achievements by kind, with a summary of progress and damage bonus in the selector column.
 * Show fills the selector; a selected row reaches RowSelected, which initializes the achievements
 * with that kind. Their OnCounted callback leads to Counted, which updates the bar and the bonus
 * text. While the content has the gamepad, X and Y collapse and expand, the left stick selects and
 * the right one scrolls.
 */
#include "game/console/panels/milestones/console_modal_achievement_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/console_progress_bar.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_selector.h"
#include "game/dialogs/achievements/new_achievements_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

struct Kind {
    Symbol key;
    std::string_view english;
    std::int32_t graphicID;
};

// By NewAchievementsPanel::Showing.
std::span<const Kind> Kinds()
{
    // RowSelected casts the row's index straight to Showing, so the order here must match that
    // enumeration; swapped entries would show the wrong achievements under a name.
    static const std::array kinds{Kind{"achievement_category_all"_sym, "All", 4423},
        Kind{"achievement_category_earned"_sym, "Earned", 4424},
        Kind{"achievement_category_in_progress"_sym, "In Progress", 4426}, Kind{"event"_sym, "Event", 4425}};
    return kinds;
}

constexpr std::int32_t columnWidth = 412, barHeight = 34;
constexpr float summaryY = 480, gap = 10, margin = 12;
constexpr float larger = 1.3f; // the achievements are made for the desktop

}

ConsoleModalAchievementPanel::ConsoleModalAchievementPanel(ConsoleModalMenuDialog& menu)
    : ConsoleSelectorPanel(menu),
      achievements(New<NewAchievementsPanel>()),
      completedText(engine::AddLabel(*this, game::Text("completed_colon"_sym, "Completed:"), "Zhavarr20",
          {.width = columnWidth, .align = "center", .outlined = true, .color = ConsoleLook::Title})),
      completedBar(New<engine::ConsoleProgressBar>(
          "MainScreen_AreaBG", "MainScreen_ProgressBar_Yellow", "MainScreen_AreaBorder")),
      bonusText(engine::AddLabel(*this, "", "Verdana18",
          {.width = columnWidth, .align = "center", .outlined = true, .color = ConsoleLook::Value})),
      collapse(ConsoleLook::AddPrompt(*this,
          engine::ConsoleButtonData(engine::GamepadButton::X, "$ " + game::Text("collapse_all"_sym, "Collapse All")))),
      expand(ConsoleLook::AddPrompt(*this,
          engine::ConsoleButtonData(engine::GamepadButton::Y, "$ " + game::Text("expand_all"_sym, "Expand All"))))
{
    addChild(achievements);
    addChild(completedBar);
    completedBar->Layout(columnWidth, barHeight);
    // Bound in the constructor, so it is in place before RowSelected first initializes the
    // achievements.
    achievements->OnCounted = Bind<&ConsoleModalAchievementPanel::Counted>(this);
}

void ConsoleModalAchievementPanel::Show()
{
    List().SetRows(std::int32_t(Kinds().size()), [](ConsoleSelectorRow& row, std::int32_t index) {
        const Kind& kind = Kinds()[std::size_t(index)];
        row.Init({.GraphicID = kind.graphicID, .Name = game::Text(kind.key, kind.english)});
    });
}

void ConsoleModalAchievementPanel::RowSelected(std::int32_t row)
{
    achievements->Init(&Controller(), NewAchievementsPanel::Showing(row));
}

void ConsoleModalAchievementPanel::Counted(std::int32_t completed, double bonus)
{
    const std::int32_t total = NewAchievementsPanel::TotalAchievements();
    // 30 of 120 fill a quarter of the bar, labelled 30/120. The cast keeps the division from being
    // done in integers, and a total of zero gives an empty bar instead of a division by zero.
    completedBar->UpdateBar(total > 0 ? double(completed) / total : 0, false);
    completedBar->OverrideText(base::Concat(completed, "/", total), "Zhavarr20");
    engine::ChangeText(*bonusText,
        game::Text("bonus_percent_increase_to_damage"_sym, "Bonus $amount% increase to all valdrun damage",
            {{"$amount", engine::Utils::FormatBigNumber(bonus)}}));
}

void ConsoleModalAchievementPanel::Update(float elapsed)
{
    achievements->Update(elapsed);
    completedBar->Update(elapsed);
}

// --- Layout

void ConsoleModalAchievementPanel::Layout(std::int32_t width, std::int32_t height)
{
    // The base class arranges its own parts first; the summary and the prompts are then placed in
    // the selector's column.
    ConsoleSelectorPanel::Layout(width, height);
    engine::Column(gap, {completedText, completedBar, bonusText}).PlaceAt({0, summaryY});
    const engine::Arrangement prompts = engine::Column(gap, {collapse, expand});
    // Right-aligned in the column and flush with the bottom: prompts of 200 by 80 on a page 900
    // high start at 212, 820.
    prompts.PlaceAt({columnWidth - prompts.Size().x, float(height) - prompts.Size().y});
}

void ConsoleModalAchievementPanel::LayoutContent(const Rect& area)
{
    // At least 1.3, but more where the menu itself is drawn small: a console scale of 0.5 gives 2,
    // a scale of 1 stays at 1.3.
    const float scale = std::max(larger, 1 / ConsoleLook::Scale());
    achievements->SetScale(scale);
    achievements->SetPosition(area.Position() + Vector2{margin, margin});
    // The size is divided by the scale to fill the area once enlarged. At 1.3, an area 1324 wide
    // loses 24 to the margins and is laid out as 1000.
    achievements->Layout(
        std::int32_t((area.width - 2 * margin) / scale), std::int32_t((area.height - 2 * margin) / scale));
}

// --- Gamepad

engine::GamepadElements ConsoleModalAchievementPanel::ContentElements() const
{
    return achievements->ShownRows();
}

void ConsoleModalAchievementPanel::Entering()
{
    // Picks up the selection that Leaving stored, so the player comes back to where he was.
    achievements->SelectKept();
}

void ConsoleModalAchievementPanel::Leaving()
{
    achievements->KeepSelection();
}

bool ConsoleModalAchievementPanel::ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool collapses = button == engine::GamepadButton::X;
    // Only a press of X or Y counts. X passes true and collapses, Y passes false and expands.
    if (mode != engine::GamepadButtonMode::Down || (!collapses && button != engine::GamepadButton::Y))
        return false;
    achievements->SetCollapseAll(collapses);
    return true;
}

bool ConsoleModalAchievementPanel::ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse) {
        // Snapping leaves a clear direction, in which a sideways part goes first. Left and right
        // select beside the current achievement, up and down in the next line; if that finds
        // nothing, the gamepad manager moves the selection instead.
        const Vector2 direction = engine::GamepadUtils::SnapVector(stick);
        if (direction.x != 0)
            achievements->SelectBeside(direction.x > 0);
        else if (!achievements->SelectInNextLine(direction.y < 0))
            engine::GamepadManager::Instance().Moved(direction, true); // nothing may be selected
        return true;
    }
    // The stick is checked first, so scrolling happens only for a right stick that is held, and
    // the result tells whether the achievements used it.
    return axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain
        && achievements->ScrollByGamepad(stick);
}

}
