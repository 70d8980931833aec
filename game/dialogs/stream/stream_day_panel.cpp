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
      otherReward(New<StreamRewardDisplay>()),
      reminderBox(New<StreamGenericContentPanel>())
{
    IsGamepadTraversible = true;
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{voteBox, vote, reward, otherReward, reminderBox})
        addChild(part);
    token = engine::AddIcon(*this, "", {tokenSize, tokenSize});
    reminder = engine::AddLabel(*this,
        game::Text("remember_vote_tokens"_sym, "Remember you can spend Vote Tokens to unlock rewards in the Shop!"),
        "Verdana14");
}

void StreamDayPanel::Init(StreamDayDef& day)
{
    vote->Init(day);
    reward->Init(day, 0);
    otherReward->SetVisible(day.RewardTexts.size() > 1);
    if (otherReward->Visible())
        otherReward->Init(day, 1);
    else
        otherReward->Clear();
    token->SetGraphicByID(day.Week->Stream->VoteGraphicID);
}

void StreamDayPanel::Clear()
{
    vote->Clear();
    reward->Clear();
    otherReward->Clear();
}

void StreamDayPanel::Layout(float width, float height)
{
    const float high = std::floor(height * voteShare), below = height - high - gap;
    const float count = otherReward->Visible() ? 3 : 2, each = std::floor((width + gap) / count) - gap;
    voteBox->LayoutWidth(std::int32_t(width));
    voteBox->LayoutTotalHeight(std::int32_t(high));
    vote->Layout(width, high);
    reward->SetPosition({0, high + gap});
    reward->Layout(each, below);
    otherReward->SetPosition({each + gap, high + gap});
    otherReward->Layout(each, below);
    const Rect last{(count - 1) * (each + gap), high + gap, each, below};
    reminderBox->SetPosition({last.x, last.y});
    reminderBox->LayoutWidth(std::int32_t(each));
    reminderBox->LayoutTotalHeight(std::int32_t(below));
    reminder->SetTextAreaWidth(each - tokenSize - 40);
    engine::Row(10, {token, reminder}).PlaceInMiddleOf(last);
}

}
