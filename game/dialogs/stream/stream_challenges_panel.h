#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace game
{

class ChallengeListItem;

// The challenges of a week, which bring votes.
class StreamChallengesPanel : public engine::Drawable
{
public:
    StreamChallengesPanel();
    void Init(const StreamWeekDef& week);
    void Clear() { timeLeft.Stop(); }
    void Layout(float width, float height);

private:
    void ShowTime(const ChallengeWeek* time);
    void ShowExpired();

    Ref<engine::Drawable> title; // the time that is left, or that there are none yet
    CountdownText timeLeft;
    std::vector<Ref<ChallengeListItem>> rows;
};

}
