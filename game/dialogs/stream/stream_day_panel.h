#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class StreamDayPremiumPanel;
class StreamGenericContentPanel;
class StreamRewardDisplay;
class StreamVoteDisplay;

// A day of the programme: its question, its rewards, what the tokens are for, and an offer.
class StreamDayPanel : public engine::Drawable
{
public:
    StreamDayPanel();
    void Init(StreamDayDef& shown);
    void Clear();
    void Layout(float width, float height);
    bool ClaimReward(); // false: none is waiting

private:
    void ShowInfo();

    Ref<engine::Drawable> info; // what the votes are for
    Ref<StreamGenericContentPanel> voteBox;
    Ref<StreamVoteDisplay> vote;
    Ref<StreamRewardDisplay> reward;
    Ref<StreamRewardDisplay> otherReward; // only if each answer has its own reward
    Ref<StreamGenericContentPanel> reminderBox;
    Ref<engine::UniformScaledGraphic> token;
    Ref<engine::Drawable> reminder;
    Ref<StreamDayPremiumPanel> offer; // unseen without one
    Ref<StreamDayDef> day;
    base::Subscriptions programme; // while a day is shown
};

}
