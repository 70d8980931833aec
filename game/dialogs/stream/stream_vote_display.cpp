/*
 * Asks the question of a day with its two answers and tells how long the vote runs. Init fills the
 * texts and answers, and then ShowTime picks the countdown to the start, the one to the end, or
 * the closing words. ShowTime runs again when a countdown is over or the day ends, so the line
 * moves on by itself. Clear stops both sources before it lets go of the day.
 */
#include "game/dialogs/stream/stream_vote_display.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_vote_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr float gap = 20;

bool SwapsAnswers(const StreamDayDef& day)
{
    // The seed depends on player, day and week alone, so a player finds the answers in the same
    // order each time. The sum is unsigned because it may wrap around, which would be undefined
    // for signed numbers.
    const auto player = std::uint32_t(Json(UserData::Instance().UserID).To<std::int64_t>(0));
    const auto seed = std::int32_t(player + std::uint32_t(day.ID) + 7 * std::uint32_t(day.Week->ID));
    return engine::Utils::GetSeededNthRandomDouble(seed, 1) >= 0.5;
}

}

StreamVoteDisplay::StreamVoteDisplay()
    : question(engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .outlined = true})),
      answers{New<StreamVoteItem>(), New<StreamVoteItem>()},
      time(engine::AddLabel(*this, "", "Verdana15", {.align = "center", .color = Color::FromHex(0xCDBFE0)})),
      countdown(*time)
{
    IsGamepadTraversible = true;
    for (const Ref<StreamVoteItem>& answer : answers)
        addChild(answer);
    countdown.Format = [](std::int32_t seconds) {
        return engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneHourInSeconds);
    };
    countdown.OnOver = Bind<&StreamVoteDisplay::ShowTime>(this);
}

void StreamVoteDisplay::Init(StreamDayDef& asked)
{
    day = &asked;
    programme.Clear();
    programme(day->OnEnd, Bind<&StreamVoteDisplay::ShowTime>(this));
    isSwapped = SwapsAnswers(asked);
    // A day that is still to come shows its countdown only, and its answers aren't filled.
    const bool isKnown = !asked.Future();
    question->SetVisible(isKnown);
    engine::ChangeText(*question, asked.Question);
    for (std::int32_t i = 0; i < 2; ++i) {
        answers[std::size_t(i)]->SetVisible(isKnown);
        if (isKnown)
            answers[std::size_t(i)]->Init(asked, i);
    }
    ShowTime();
}

void StreamVoteDisplay::Clear()
{
    countdown.Stop();
    programme.Clear();
    for (const Ref<StreamVoteItem>& answer : answers)
        answer->Clear();
    day = nullptr;
}

void StreamVoteDisplay::ShowTime()
{
    if (!day)
        return;
    if (day->Future())
        countdown.Init(engine::SimpleTimeRemaining(day->TimeToDayStarts()),
            game::Text("STREAMVOTEDISPLAY_VOTE_STARTS_IN"_sym, "This vote starts in:") + " $time");
    else if (day->Active())
        countdown.Init(engine::SimpleTimeRemaining(day->TimeToDayEnds()),
            game::Text("STREAMVOTEDISPLAY_VOTE_ENDS_IN"_sym, "This vote ends in:") + " $time");
    else {
        // The countdown writes to this same label, so it has to stop before the closing words are
        // set.
        countdown.Stop();
        engine::ChangeText(*time, game::Text("STREAMVOTEDISPLAY_VOTE_ENDED"_sym, "This vote has ended!"));
    }
}

void StreamVoteDisplay::Layout(float width, float height)
{
    question->SetTextAreaWidth(width);
    time->SetTextAreaWidth(width);
    Ref<StreamVoteItem> left = answers[0], right = answers[1];
    // Only the places are swapped. Each item keeps the number it got in Init, so a vote still
    // counts for the answer that is shown on it.
    if (isSwapped)
        std::swap(left, right);
    engine::Column(gap, {question, engine::Row(gap, {left, right}), time}, engine::Across::Middle)
        .PlaceInMiddleOf({0, 0, width, height});
}

}
