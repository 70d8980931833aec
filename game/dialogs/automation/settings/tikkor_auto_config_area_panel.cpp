/*
 * Lets the player set the goal area of a core, by a button or a typed number. Both ways end in
 * SetArea, which stores the goal in the core, redraws the panel from it and tells listeners. Show
 * does the same redraw when the dialog opens and adds the count of automatic resets. The base
 * class must have set core and controller before that, since ShowArea reads both.
 */
#include "game/dialogs/automation/settings/tikkor_auto_config_area_panel.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/settings/area_field.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

namespace
{

constexpr std::int32_t areas[]{15, 25, 30, 50, 75, 100, 125, 150, 200, 250, 300, 350};
constexpr std::size_t inRow = 4;
constexpr Vector2 choiceSize{59, 40}, fieldSize{72, 32};
constexpr float gap = 6, markEdge = 3;
// The upper limit of the field while the controller has no current rules.
constexpr std::int32_t mostWithoutRules = 2000;

}

TikkorAutoConfigAreaPanel::TikkorAutoConfigAreaPanel()
    : TikkorAutoConfigPanel(TikkorAutoTask::Reset, game::Text("set_area_goal"_sym, "Set Area Goal"),
          game::Text("choose_area_auto_reset"_sym,
              "Choose an area in which your run will be automatically reset and restarted.")),
      customLabel(
          engine::AddLabel(*this, game::Text("TIKKORAUTOCONFIGAREAPANEL_CUSTOM_TEXT"_sym, "Custom: "), "Zhavarr14")),
      customMark(engine::AddPanel(*this, "circle_16")),
      custom(New<AreaField>(4)),
      resets(engine::AddLabel(*this, "", "Zhavarr14", {.width = 1, .align = "center"}))
{
    for (const std::int32_t area : areas) {
        choices.push_back(engine::AddButton(*this, "Button_SimpleBlue", base::Concat(area), choiceSize));
        // The handler copies area, because the loop variable is gone by the time of a click.
        choices.back()->OnClick = Bind(this, [this, area] { SetArea(area); });
    }
    customMark->SetNineRect(CenterNineRect);
    customMark->SetTint({0, 1, 0, 1});
    addChild(custom);
    custom->Layout(fieldSize.x, fieldSize.y);
    custom->OnChanged = Bind<&TikkorAutoConfigAreaPanel::SetArea>(this);
}

void TikkorAutoConfigAreaPanel::Show()
{
    ShowArea();
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(core->InstanceID);
    // Without party data the count is 0, which leaves the label empty.
    const std::int32_t count = party ? party->GetInstanceSummary().ResetsSinceLastManual : 0;
    engine::ChangeText(*resets,
        count < 1 ? ""
                  : TextIf(count == 1, {"1_auto_reset"_sym, "1 automatic reset since last manual reset"},
                        {"num_auto_resets"_sym, "$num automatic resets since last manual reset"}, {{"$num", count}}));
}

void TikkorAutoConfigAreaPanel::Close()
{
    // The dialog closes its panels before it saves, so a number that the field reports on stopping
    // still reaches the core.
    custom->StopTyping();
}

void TikkorAutoConfigAreaPanel::SetArea(std::int32_t area)
{
    core->SetTargetArea(area);
    ShowArea();
    // Listeners get the goal as read back from the core, so they see what was stored even if that
    // differs from the argument.
    UserData::Instance().EventDispatcher().FireTikkorTargetAreaChanged(core->TargetArea());
}

void TikkorAutoConfigAreaPanel::ShowArea()
{
    const GameRules* const rules = controller->CurrentRules();
    custom->Init(
        core->TargetArea(), TikkorCoreData::LeastTargetArea, rules ? rules->MaxTikkorAutoResetArea : mostWithoutRules);
    // Buttons and areas share their index, so the constructor must add buttons in the order of the
    // array.
    for (std::size_t i = 0; i < choices.size(); ++i)
        choices[i]->SetBackgroundGraphic(areas[i] == core->TargetArea() ? "Button_SimpleGreen" : "Button_SimpleBlue");
    customMark->SetVisible(std::ranges::find(areas, core->TargetArea()) == std::end(areas));
}

void TikkorAutoConfigAreaPanel::Place(const Rect& room)
{
    std::vector<engine::Arrangement> rows;
    // Twelve choices give rows starting at 0, 4 and 8; std::min keeps a shorter last row inside
    // the vector.
    for (std::size_t first = 0; first < choices.size(); first += inRow)
        rows.push_back(engine::Row(gap,
            {choices.begin() + std::ptrdiff_t(first),
                choices.begin() + std::ptrdiff_t(std::min(first + inRow, choices.size()))}));
    const engine::Arrangement all = engine::Column(gap, std::move(rows));
    // In the dialog's columns the room is 254 wide, which four buttons of 59 and three gaps of 6
    // fill exactly.
    all.PlaceAt({std::floor(room.x + (room.width - all.Size().x) / 2), room.y});
    const float below = room.y + all.Size().y + 2 * gap;
    const float labelWidth = customLabel->TextWidth() + markEdge, width = labelWidth + fieldSize.x;
    const float left = std::floor(room.x + (room.width - width) / 2);
    customLabel->SetPosition({left, below + (fieldSize.y - customLabel->TextHeight()) / 2});
    custom->SetPosition({left + labelWidth, below});
    // The mark stands out by 3 on each side of the 72 by 32 field, so it measures 78 by 38.
    customMark->SetPosition(custom->Position() - Vector2{markEdge, markEdge});
    customMark->SetWidth(fieldSize.x + 2 * markEdge);
    customMark->SetHeight(fieldSize.y + 2 * markEdge);
    resets->SetTextAreaWidth(room.width);
    resets->SetPosition({room.x, below + fieldSize.y + 2 * gap});
}

}
