/*
 * Lists the party's area progress, gems, event tokens, time gate pieces and chests, a line with an
 * icon for each. The constructor makes a fixed set of rows, and Init refills them from the top and
 * hides the rest. The AddRow functions take the next row, write its text and return its icon, so
 * that the caller can choose the graphic. Chests come last and get whatever rows are left.
 */
#include "game/console/console_inventory_popup.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_time_gate_handler.h"

namespace game
{

namespace
{

constexpr float rowHeight = 48, rowGap = 10;
constexpr std::int32_t usualGoal = 50, goldChest = 2;

}

ConsoleInventoryPopup::ConsoleInventoryPopup()
{
    for (std::size_t i = 0; i < rows.size(); ++i) {
        // Rows are 58 apart, so the third starts at 116.
        const float y = float(i) * (rowHeight + rowGap);
        rows[i].icon = engine::AddIcon(*this, "", {rowHeight, rowHeight}, {0, y});
        rows[i].text = engine::AddLabel(*this, "", "Zhavarr26", {.at = {rowHeight + rowGap, y + 9}, .outlined = true});
    }
}

void ConsoleInventoryPopup::Init(OstvarsGameController& controller)
{
    // Starts again at the top row, so a repeated Init overwrites the old lines.
    shown = 0;
    const UserData& user = controller.GetUserData();
    AddArea(controller);
    AddRow(user.RedRubies(), game::Text("gem"_sym, "Gem"), game::Text("gems"_sym, "Gems"))
        .SetGraphicByName("Shop2GemIcon");
    const SpecialEventHandler* const event = user.SpecialEvents().GetActiveEvent();
    // Without an active event, or with one that has no token, the row is left out and the next
    // line moves up.
    if (const SpecialEventTokenInfo* const token = event ? event->EventToken.Get() : nullptr)
        AddRow(token->DisplayCount(), token->Name, token->NamePlural).SetGraphicByID(token->GraphicID);
    AddRow(user.TimeGateHandler().GatePieces, game::Text("time_gate_piece"_sym, "Time Gate Piece"),
        game::Text("time_gate_pieces"_sym, "Time Gate Pieces"))
        .SetGraphicByName("UI_TimeGateIcon");
    AddChests();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i].icon->SetVisible(i < shown);
        rows[i].text->SetVisible(i < shown);
    }
}

engine::UniformScaledGraphic& ConsoleInventoryPopup::AddRow(std::string_view text)
{
    // Past the end the last row is overwritten, while the count still grows; code that reads it
    // has to cap it.
    Row& row = rows[std::min(shown, rows.size() - 1)];
    ++shown;
    engine::ChangeText(*row.text, text);
    return *row.icon;
}

engine::UniformScaledGraphic& ConsoleInventoryPopup::AddRow(
    std::int64_t count, std::string_view one, std::string_view many)
{
    // Only exactly 1 takes the singular, so none reads as 0 Gems.
    return AddRow(base::Concat(engine::Utils::FormatBigNumber(count), " ", count == 1 ? one : many));
}

void ConsoleInventoryPopup::AddArea(OstvarsGameController& controller)
{
    const ActiveCampaignData& campaign = controller.ActiveCampaign();
    if (!campaign.CurrentArea())
        return;
    // The goal stays at 50 unless the adventure has a CompleteArea condition; of several, the last
    // one counts.
    std::int32_t goal = usualGoal;
    if (const AdventureDef* const adventure = campaign.GetAdventureDef())
        for (const ObjectiveCondition* const condition : adventure->ObjectiveConditions(controller.GameInstance()))
            if (condition->Condition == ConditionType::CompleteArea)
                goal = condition->GetValue();
    // The highest available area isn't completed yet: at 51 the line says 50 / 50 with a tick, at
    // 50 it says 49 / 50 with a cross.
    const std::int32_t completed = campaign.HighestAvailableAreaLevel() - 1;
    AddRow(game::Text("completed_area_required"_sym, "Completed Area $progress Required",
               {{"$progress", base::Concat(engine::Utils::FormatNumber(std::int64_t(completed)), " / ", goal)}}))
        .SetGraphicByName(completed < goal ? "ConsoleBulletCross" : "ConsoleCheckboxSelect");
}

// Gold ones first, then the newest.
void ConsoleInventoryPopup::AddChests()
{
    std::vector<std::pair<std::int32_t, std::int32_t>> chests;
    for (const auto& [type, count] : UserData::Instance().ChestHandler().ChestCounts())
        chests.emplace_back(type, count);
    // The pair puts the gold type before the others and then sorts by descending number: types 1,
    // 2 and 7 come out as 2, 7, 1.
    std::ranges::sort(
        chests, std::greater(), [](const auto& chest) { return std::pair(chest.first == goldChest, chest.first); });
    for (const auto& [type, count] : chests)
        if (const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(type);
            chest && shown < rows.size())
            AddRow(count, chest->Name, chest->NamePlural).SetGraphicByID(chest->GraphicID);
}

float ConsoleInventoryPopup::Width() const
{
    float width = 0;
    // Hidden rows may still hold longer texts from an earlier Init, so they aren't measured.
    for (std::size_t i = 0; i < std::min(shown, rows.size()); ++i)
        width = std::max(width, rows[i].text->X() + rows[i].text->TextWidth());
    return width * ScaleX();
}

}
