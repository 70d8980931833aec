/*
 * Shows how the player's damage per second adds up: the errand and its daily bonuses above, the
 * damage totals below, and the combined sum at the foot. Init fills the texts from the campaign
 * and its active player, and Layout places them from top to bottom and works out the panel's
 * height. Text sizes drive the positions, so Init calls Layout again once a width is known.
 */
#include "game/dialogs/trials/trials_dps_breakdown.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/dialogs/trials/trials_day_goal_item.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float edge = 12, dayGap = 2, doneSize = 18;
constexpr float totalHeight = 42;

}

TrialsDPSBreakdown::TrialsDPSBreakdown()
    : frame(engine::AddPanel(*this, "Trials_Frame")),
      errandHeading(TrialsLook::AddHeading(*this, game::Text("trials_complete_for_dps"_sym))),
      errand(engine::AddLabel(*this, "", "Verdana12", {.align = "center", .color = TrialsLook::Sky})),
      errandDone(engine::AddIcon(*this, "Icon_QuestCompleteArrow", {doneSize, doneSize})),
      daysTitle(engine::AddLabel(*this, game::Text("day"_sym, "Day"), "Zhavarr14", {.color = Color::White})),
      dailyTotal(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Sky})),
      line(engine::AddBox(*this, {}, Color::White)),
      damageHeading(TrialsLook::AddHeading(*this, game::Text("trials_earn_damage_dps"_sym))),
      damage(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Sky})),
      additionalTotal(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Sky})),
      partyBonus(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Sky})),
      totalGround(engine::AddPanel(*this, "circle_16")),
      total(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true, .color = TrialsLook::Butter}))
{
    totalGround->SetNineRect(CenterNineRect);
    totalGround->SetTint(Color::FromHex(0x4A3557));
    // The number of tiles is fixed here; Init hides those for which the campaign has no bonus.
    for (std::int32_t i = 0; i < UserTrialsHandler::Days; ++i) {
        days.push_back(New<TrialsDayGoalItem>());
        addChild(days.back());
    }
}

void TrialsDPSBreakdown::Init(const TrialsCampaignDef& campaign)
{
    engine::ChangeText(*errand,
        game::Text("trials_campaign_complete_area_for_reward"_sym, "Complete area $value1 to earn $value2 DPS",
            {{"$value1", campaign.ResetGoalRequirement}, {"$value2", campaign.ResetGoalBonus}}));
    // The arrow marks the errand as done when its goal is no longer active although the week still
    // has time left.
    errandDone->SetVisible(campaign.TimeLeftWeek() > 0 && !campaign.ResetGoalActive);
    const std::vector<std::int32_t>& bonuses = campaign.WeekResetGoalBonuses;
    const std::vector<bool>& earned = campaign.WeekResetGoalBonusesEarned;
    for (std::size_t i = 0; i < days.size(); ++i) {
        days[i]->SetVisible(i < bonuses.size());
        // The list of earned bonuses may be shorter than the list of bonuses, and a day beyond its
        // end counts as not earned. Index 0 is day 1.
        if (i < bonuses.size())
            days[i]->Init(std::int32_t(i) + 1, campaign.CurrentDay, bonuses[i], i < earned.size() && earned[i]);
    }
    const TrialsPlayerDef* const player = campaign.ActivePlayer;
    // The texts below all come from the player; without one, they and the layout stay as they are.
    if (!player)
        return;
    const auto number = [](Quad value) { return engine::Utils::FormatBigNumber(value); };
    engine::ChangeText(*dailyTotal,
        game::Text("trials_campaign_daily_total"_sym, "Daily Total: $value DPS", {{"$value", player->ServerBonusDPS}}));
    engine::ChangeText(*damage,
        game::Text(
            "trials_campaign_damage"_sym, "Damage: $value", {{"$value", number(player->ActiveTotalAdventureDamage)}}));
    engine::ChangeText(*additionalTotal,
        game::Text("trials_campaign_additional_total"_sym, "Additional Total: $value DPS",
            {{"$value", player->ActiveAdventureDamageDPS}}));
    engine::ChangeText(*partyBonus,
        game::Text("trials_campaign_valdrun_scroll_bonus"_sym, "Valdrun and Scroll Bonus: $value%",
            {{"$value", number(player->ActiveAssaultEffectBonus)}}));
    partyBonus->SetVisible(player->ActiveAssaultEffectBonus > 0);
    engine::ChangeText(*total,
        game::Text("trials_campaign_combined_total"_sym, "Combined Total: $value DPS", {{"$value", player->DPS()}}));
    // The width is 0 until the owner has called Layout, and there is nothing to arrange by before
    // that.
    if (width > 0)
        Layout(width);
}

void TrialsDPSBreakdown::Layout(std::int32_t wide)
{
    width = wide;
    const float inner = float(width) - 2 * edge;
    errand->SetTextAreaWidth(inner - 40);
    line->Sprite().SetAsBox(std::int32_t(inner) - 24, 1, Color{1, 1, 1, 0.15f});
    // No gap follows the last tile: five tiles would take 5 * 36 - 2 = 178.
    const float weekWidth = float(days.size()) * (TrialsDayGoalItem::TileSize.x + dayGap) - dayGap;
    // The tiles are not part of the row. An empty space of their size holds their place beside the
    // title, and they are set into it below.
    const engine::Arrangement week
        = engine::Row(6, {daysTitle, engine::Space({weekWidth, TrialsDayGoalItem::TileSize.y})});
    const engine::Arrangement upper = engine::Column(6, {errandHeading, errand, week}, engine::Across::Middle);
    float y = edge;
    upper.PlaceAt({std::floor((float(width) - upper.Size().x) / 2), y});
    // The text is centred in its area, so it ends half the spare room before the area does: 200 of
    // text in an area of 300 ends at 250.
    const float endOfErrand = errand->X() + std::ceil((errand->TextAreaWidth() + errand->TextWidth()) / 2);
    errandDone->SetPosition({endOfErrand + 4, errand->Y() + std::floor((errand->TextHeight() - doneSize) / 2)});
    y += upper.Size().y;
    // The centred row ends with the tiles, so their left end is its right end less their width. In
    // a panel of 400 with a title of 30 and tiles of 178, the row is 214 wide and ends at 307, and
    // the tiles start at 129.
    float x = std::floor((float(width) + week.Size().x) / 2 - weekWidth);
    for (const Ref<TrialsDayGoalItem>& day : days) {
        // The week is the last row of the upper column, so y is now its bottom and the tiles reach
        // up from there.
        day->SetPosition({x, y - TrialsDayGoalItem::TileSize.y});
        x += TrialsDayGoalItem::TileSize.x + dayGap;
    }
    const engine::Arrangement lower = engine::Column(
        4, {dailyTotal, line, damageHeading, damage, additionalTotal, partyBonus}, engine::Across::Middle);
    y += 6;
    lower.PlaceAt({std::floor((float(width) - lower.Size().x) / 2), y});
    y += lower.Size().y + 8;
    totalGround->SetPosition({edge, y});
    totalGround->SetWidth(inner);
    totalGround->SetHeight(totalHeight);
    engine::Arrangement(total).PlaceInMiddleOf({edge, y, inner, totalHeight});
    // The height is known only after everything else is placed, so the frame behind it is sized
    // last.
    height = y + totalHeight + edge;
    frame->SetWidth(float(width));
    frame->SetHeight(height);
}

}
