/*
 * Builds the overview, with logo and posts on the left and the welcome, the steps, the next
 * episode, the vote and the clips on the right. Init gives the stream, Show fills the parts from
 * it, and Layout has to follow, as it measures the posts and sizes the clips. While the tab is
 * shown, a countdown that ends renews itself through ShowNext. Hide stops it and clears the posts
 * and clips.
 */
#include "game/dialogs/stream/stream_overview_tab.h"

#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/ostvars_utils.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_featured_clips_panel.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"
#include "game/dialogs/stream/stream_news_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float edge = 14, gap = 10, leftShare = 0.36f, stepsHeight = 150, nextHeight = 44, voteHeight = 110;
const Color pale = Color::FromHex(0xCDBFE0);

}

StreamOverviewTab::StreamOverviewTab()
    : logo(engine::AddIcon(*this, "", {})),
      welcome(engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .outlined = true})),
      stepsBox(New<StreamGenericContentPanel>()),
      nextBox(New<StreamGenericContentPanel>()),
      next(engine::AddLabel(*this, "", "Verdana15", {.align = "center"})),
      countdown(*next),
      voteBox(New<StreamGenericContentPanel>())
{
    // Inserted at the front of the child list, so that the boxes lie behind the texts and icons.
    for (StreamGenericContentPanel* const box : {stepsBox.Get(), nextBox.Get(), voteBox.Get()})
        addChildAt(box, 0);
    // The order of these steps must match the icons array in Show.
    AddStep("vote_each_day_to_influence"_sym, "Vote each day to influence the next episode!");
    AddStep("spend_vote_tokens"_sym, "Spend Vote Tokens to claim rewards! Unlock Exclusive loot!");
    AddStep("watch_mondays_pacific"_sym, "Watch Mondays @4PM Pacific!");
    question = engine::AddLabel(*this, "", "Zhavarr20", {.align = "center", .outlined = true});
    voteButton = engine::AddButton(
        *this, "Button_SimpleGreen", game::Text("STREAMCURRENTVOTEPANEL_VOTE_NOW_TEXT"_sym, "Vote Now!"), {120, 48});
    // OnVoteNow is looked up at the click, so the owner may set it after construction.
    voteButton->OnClick = Bind(this, [this] { OnVoteNow(); });
    voteButton->SetHold(engine::IsConsole());
    countdown.Format = [](std::int32_t seconds) {
        return engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneHourInSeconds);
    };
    countdown.OnOver = Bind<&StreamOverviewTab::ShowNext>(this);
    news = New<StreamNewsPanel>();
    addChild(news);
    clips = New<StreamFeaturedClipsPanel>();
    addChild(clips);
}

void StreamOverviewTab::AddStep(Symbol key, std::string_view english)
{
    steps.push_back({engine::AddIcon(*this, "", {64, 64}),
        engine::AddLabel(*this, OstvarsUtils::SwitchSanitizeLinks(game::Text(key, english)), "Verdana13",
            {.align = "center", .color = pale})});
}

void StreamOverviewTab::Show()
{
    logo->SetGraphicByID(stream->LogoGraphicID);
    const StreamWeekDef* const week = stream->ActiveWeek();
    // Without an active week, or with one that has no name, the stream's own name is used.
    engine::ChangeText(*welcome,
        game::Text("welcome_to_stream_name"_sym, "Welcome to $streamName!",
            {{"$streamName", week && !week->Name.empty() ? week->Name : stream->Name}}));
    const std::int32_t icons[]{stream->VoteDailyIconID, stream->ClaimRewardsIconID, stream->WatchMondaysIconID};
    for (std::size_t i = 0; i < steps.size(); ++i)
        steps[i].icon->SetGraphicByID(icons[i]);
    ShowNext();
    const StreamDayDef* const today = stream->ActiveDay();
    engine::ChangeText(*question,
        today ? today->Question
              : game::Text("STREAMCURRENTVOTEPANEL_NO_CURRENT_TEXT"_sym, "No current vote available"));
    voteButton->SetEnabled(today != nullptr);
    news->Init(*stream);
    clips->Init(*stream);
}

// Runs at Show and whenever a countdown ends, so a finished one gives way to the next week or to
// the closing text. The old countdown is stopped first, since it writes to the same label.
void StreamOverviewTab::ShowNext()
{
    countdown.Stop();
    constexpr std::int32_t early = 1; // at the end of a countdown, which tells whole seconds
    if (const StreamWeekDef* const coming = stream->NextStreamWeek(early))
        countdown.Init(engine::SimpleTimeRemaining(coming->TimeToStream()),
            game::Text("STREAMNEXTEPISODEPANEL_NEXT_EPISODE_TEXT"_sym, "Next episode in:") + " $time");
    else
        engine::ChangeText(*next, game::Text("STREAMNEXTEPISODEPANEL_NO_NEXT_TEXT"_sym, "No next episode"));
}

void StreamOverviewTab::Hide()
{
    // A countdown left running would call ShowNext on a hidden tab.
    countdown.Stop();
    news->Clear();
    clips->Clear();
}

void StreamOverviewTab::Layout(std::int32_t width, std::int32_t height)
{
    const float left = std::floor(float(width) * leftShare), high = float(height) - 2 * edge;
    // At a width of 1000 the left column is 360 wide, the right one starts at 14 + 360 + 10 = 384
    // and has 1000 - 384 - 14 = 602.
    const float x = edge + left + gap, room = float(width) - x - edge;
    logo->SetSize(left, std::floor(high * 0.3f), 2);
    logo->SetPosition({edge, edge});
    const float top = edge + std::floor(high * 0.3f) + gap;
    news->SetPosition({edge, top});
    news->Layout(std::int32_t(left), std::int32_t(float(height) - top - edge));

    welcome->SetTextAreaWidth(room);
    welcome->SetPosition({x, edge});
    float y = edge + welcome->TextHeight() + gap;
    // Returns the area of the box and moves y below it: a box 150 high at y 54 ends at 204, and
    // the next starts at 214.
    const auto place = [&](StreamGenericContentPanel& box, float boxHeight) {
        box.SetPosition({x, y});
        box.LayoutWidth(std::int32_t(room));
        box.LayoutTotalHeight(std::int32_t(boxHeight));
        return Rect{x, std::exchange(y, y + boxHeight + gap), room, boxHeight};
    };
    const Rect stepsArea = place(*stepsBox, stepsHeight);
    // A room of 602 gives floor(592 / 3) = 197 for each step: 187 for its area and 10 for the gap
    // after it.
    const float each = std::floor((room - gap) / float(steps.size()));
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const Rect area{x + gap + float(i) * each, stepsArea.y, each - gap, stepsArea.height};
        steps[i].text->SetTextAreaWidth(area.width);
        engine::Column(8, {steps[i].icon, steps[i].text}, engine::Across::Middle).PlaceInMiddleOf(area);
        // The text is centred inside its own text area, so that area must begin at the step's left
        // edge, whatever place the column gave it.
        steps[i].text->SetX(area.x);
    }
    const Rect nextArea = place(*nextBox, nextHeight);
    next->SetTextAreaWidth(room);
    next->SetPosition({x, nextArea.y + std::floor((nextHeight - next->TextHeight()) / 2)});
    const Rect voteArea = place(*voteBox, voteHeight);
    question->SetTextAreaWidth(room);
    engine::Column(gap, {question, voteButton}, engine::Across::Middle).PlaceInMiddleOf(voteArea);
    question->SetX(x);
    clips->SetPosition({x, y});
    // The clips get the height that is left: with 600 in all and y at 388, 600 - 388 - 14 = 198.
    clips->Layout(std::int32_t(room), std::int32_t(float(height) - y - edge));
}

}
