#include "game/dialogs/stream/stream_day_panel.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"
#include "game/dialogs/stream/stream_reward_display.h"
#include "game/dialogs/stream/stream_vote_display.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float gap = 8, voteShare = 0.64f, tokenSize = 48;

}

StreamDayPanel::StreamDayPanel()
    : voteBox(New<StreamGenericContentPanel>()),
      vote(New<StreamVoteDisplay>()),
      reward(New<StreamRewardDisplay>()),
      reminderBox(New<StreamGenericContentPanel>())
{
    IsGamepadTraversible = true;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{voteBox, vote, reward, reminderBox})
        addChild(part);
    token = engine::AddIcon(*this, "", {tokenSize, tokenSize});
    reminder = engine::AddLabel(*this,
        game::Text("remember_vote_tokens"_sym, "Remember you can spend Vote Tokens to unlock rewards in the Shop!"),
        "Verdana14");
}

void StreamDayPanel::Init(StreamDayDef& day)
{
    vote->Init(day);
    reward->Init(day);
    token->SetGraphicByID(day.Week->Stream->VoteGraphicID);
}

void StreamDayPanel::Clear()
{
    vote->Clear();
    reward->Clear();
}

void StreamDayPanel::Layout(float width, float height)
{
    const float high = std::floor(height * voteShare), half = std::floor((width - gap) / 2),
                below = height - high - gap;
    voteBox->LayoutWidth(std::int32_t(width));
    voteBox->LayoutTotalHeight(std::int32_t(high));
    vote->Layout(width, high);
    reward->SetPosition({0, high + gap});
    reward->Layout(half, below);
    reminderBox->SetPosition({half + gap, high + gap});
    reminderBox->LayoutWidth(std::int32_t(half));
    reminderBox->LayoutTotalHeight(std::int32_t(below));
    reminder->SetTextAreaWidth(half - tokenSize - 40);
    engine::Row(10, {token, reminder}).PlaceInMiddleOf({half + gap, high + gap, half, below});
}

}
