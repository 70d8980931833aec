/*
 * Fills a small tile for one day of the campaign, with the day's number and a mark above and its
 * bonus below. Init picks the colours and the mark from where the day stands relative to today and
 * from whether it is completed, then centres both rows again for the new texts.
 */
#include "game/dialogs/trials/trials_day_goal_item.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/dialogs/trials/trials_simple_shapes.h"

namespace game
{

namespace
{

constexpr Color done = Color::FromHex(0x7FC257), missed = Color::FromHex(0xF0525A);
constexpr float markSize = 14, width = TrialsDayGoalItem::TileSize.x;

}

TrialsDayGoalItem::TrialsDayGoalItem()
    : border(New<TrialsSimpleBorder>()),
      number(engine::AddLabel(*this, "", "Verdana10")),
      amount(engine::AddLabel(*this, "", "Verdana10")),
      mark(engine::AddIcon(*this, "", {markSize, markSize}))
{
    addChild(border);
    border->Layout(std::int32_t(TileSize.x), std::int32_t(TileSize.y));
}

void TrialsDayGoalItem::Init(std::int32_t day, std::int32_t today, std::int32_t bonus, bool completed)
{
    const bool isToday = day == today, isLater = day > today;
    // The first match wins, so a day still to come is grey even if completed is set. With today at
    // 3, an unfinished day 3 is white and an unfinished day 2 has the missed colour.
    const Color tone = isLater ? TrialsLook::Grey : completed ? done : isToday ? Color::White : missed;
    border->SetTint(isToday ? TrialsLook::Honey : tone);
    amount->SetTint(tone);
    engine::ChangeText(*number, base::Concat(day));
    engine::ChangeText(*amount, base::Concat(bonus));
    mark->SetVisible(!isLater);
    mark->SetGraphicByName(completed ? "AdventureCompleteIcon" : isToday ? "AdventureQuestIcon" : "FormationX");
    engine::Row(2, {number, mark}).PlaceInMiddleOf({0, 2, width, 20});
    engine::Arrangement(amount).PlaceInMiddleOf({0, 21, width, 19});
}

}
