/*
 * Puts a day's vote above a row of columns: one or two rewards, the reminder about tokens and
 * perhaps an offer. Init fills the parts and decides which of them are visible, and Layout counts
 * its columns from that, so it has to come after Init. While a day is shown, its end is listened
 * for, and ShowInfo then changes the line at the top. Clear ends this and empties the parts.
 */
#include "game/dialogs/stream/stream_day_panel.h"

#include "engine/core/util/utils_time.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_day_premium_panel.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"
#include "game/dialogs/stream/stream_reward_display.h"
#include "game/dialogs/stream/stream_vote_display.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float gap = 8, voteShare = 0.64f, tokenSize = 48, infoHeight = 26, narrowColumn = 124;

}

StreamDayPanel::StreamDayPanel()
    : info(engine::AddLabel(*this, "", "Verdana14", {.align = "center", .color = Color::FromHex(0xCDBFE0)})),
      voteBox(New<StreamGenericContentPanel>()),
      vote(New<StreamVoteDisplay>()),
      reward(New<StreamRewardDisplay>()),
      otherReward(New<StreamRewardDisplay>()),
      reminderBox(New<StreamGenericContentPanel>()),
      offer(New<StreamDayPremiumPanel>())
{
    IsGamepadTraversible = true;
    // The order matters: each box is added before what stands in it, and the token and its text
    // follow later, above reminderBox.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{voteBox, vote, reward, otherReward, reminderBox, offer})
        addChild(part);
    token = engine::AddIcon(*this, "", {tokenSize, tokenSize});
    reminder = engine::AddLabel(*this,
        game::Text("remember_vote_tokens"_sym, "Remember you can spend Vote Tokens to unlock rewards in the Shop!"),
        "Verdana14");
}

void StreamDayPanel::Init(StreamDayDef& shown)
{
    // Ends the subscription to the day before, whose end would otherwise still change the info
    // line.
    Clear();
    day = &shown;
    programme(day->OnEnd, Bind<&StreamDayPanel::ShowInfo>(this));
    ShowInfo();
    vote->Init(*day);
    reward->Init(*day, 0);
    // A second reward text means a second reward; with one text or none, otherReward is hidden and
    // not filled.
    otherReward->SetVisible(day->RewardTexts.size() > 1);
    if (otherReward->Visible())
        otherReward->Init(*day, 1);
    // Init itself tells whether there is an offer, and the whole column depends on the answer.
    offer->SetVisible(offer->Init(*day->Week->Stream));
    token->SetGraphicByID(day->Week->Stream->VoteGraphicID);
}

void StreamDayPanel::Clear()
{
    programme.Clear();
    vote->Clear();
    reward->Clear();
    otherReward->Clear();
    offer->Clear();
    day = nullptr;
}

bool StreamDayPanel::ClaimReward()
{
    // The second reward is tried if the first had nothing waiting, so one call claims one reward
    // at most.
    return reward->ClaimWaiting() || otherReward->ClaimWaiting();
}

void StreamDayPanel::ShowInfo()
{
    const std::int32_t untilStream = day->Week->TimeToStream();
    // A day still open invites to vote. A past one shows the time until the stream, but not once
    // that time has run out or the clip is there.
    info->SetVisible(!day->Past() || (untilStream > 0 && !day->HasClip()));
    engine::ChangeText(*info,
        day->Past() ? game::Text("check_back_to_see_your_influence"_sym,
                          "Check back after $time to see how your votes influenced the stream!",
                          {{"$time", engine::Utils::TimeUntilToWeekdayMonthDay(float(untilStream))}})
                    : game::Text("STREAMDAYPANEL_VOTE_TO_TEXT"_sym,
                          "Vote to influence the outcome streaming live Mondays 4PM Pacific!"));
}

void StreamDayPanel::Layout(float width, float height)
{
    info->SetTextAreaWidth(width);
    // A height of 486 gives the vote floor(460 * 0.64) = 294. The lower row then starts at 26 +
    // 294 + 8 = 328 and has 158 left.
    const float high = std::floor((height - infoHeight) * voteShare), top = infoHeight + high + gap;
    const float below = height - top;
    // The reminder always takes a column, so there are two to four, and four means two rewards and
    // an offer.
    const float rewards = otherReward->Visible() ? 2 : 1, count = rewards + (offer->Visible() ? 2 : 1);
    // There is one gap fewer than there are columns, so a gap is added to the width before
    // dividing and taken off each share.
    const float each = std::floor((width + gap) / count) - gap;
    // With four columns the rewards' pictures would have no room: the other two give them some.
    const bool isCrowded = count > 3;
    // For a width of 992 and four columns, each is 242, narrow 124 and wide 484 - 124 = 360; 2 *
    // 360 + 2 * 124 + 3 * 8 is 992 again. With fewer columns, narrow and wide are both equal to
    // each.
    const float narrow = isCrowded ? std::min(each, narrowColumn) : each, wide = 2 * each - narrow;
    voteBox->SetPosition({0, infoHeight});
    voteBox->LayoutWidth(std::int32_t(width));
    voteBox->LayoutTotalHeight(std::int32_t(high));
    vote->SetPosition({0, infoHeight});
    vote->Layout(width, high);
    reward->SetPosition({0, top});
    reward->Layout(wide, below);
    otherReward->SetPosition({wide + gap, top});
    otherReward->Layout(wide, below);
    // The reminder follows the visible rewards: in the example above at 2 * 368 = 736, with the
    // offer at 868.
    const Rect last{rewards * (wide + gap), top, narrow, below};
    reminderBox->SetPosition({last.x, last.y});
    reminderBox->LayoutWidth(std::int32_t(narrow));
    reminderBox->LayoutTotalHeight(std::int32_t(below));
    // Set before the arrangement, which depends on the size of the text. In a narrow column the
    // token stands above the text; otherwise the text also leaves room for the token, the gap of
    // 10 and 30 for the sides.
    reminder->SetTextAreaWidth(isCrowded ? narrow - 20 : narrow - tokenSize - 40);
    (isCrowded ? engine::Column(4, {token, reminder}, engine::Across::Middle) : engine::Row(10, {token, reminder}))
        .PlaceInMiddleOf(last);
    offer->SetPosition({last.Right() + gap, top});
    offer->Layout(std::int32_t(narrow), std::int32_t(below));
}

}
