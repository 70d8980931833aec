#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class StreamGenericContentPanel;
class StreamRewardDisplay;
class StreamVoteDisplay;

// A day of the programme: its question, its rewards, and what the tokens are for.
class StreamDayPanel : public engine::Drawable
{
public:
    StreamDayPanel();
    void Init(StreamDayDef& day);
    void Clear();
    void Layout(float width, float height);

private:
    Ref<StreamGenericContentPanel> voteBox;
    Ref<StreamVoteDisplay> vote;
    Ref<StreamRewardDisplay> reward;
    Ref<StreamRewardDisplay> otherReward; // where each answer has its own
    Ref<StreamGenericContentPanel> reminderBox;
    Ref<engine::UniformScaledGraphic> token;
    Ref<engine::Drawable> reminder;
};

}
