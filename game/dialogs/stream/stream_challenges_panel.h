#pragma once

#include "base/subscriptions.h"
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
    void Clear();
    void Layout(float width, float height);

private:
    void Fill();
    void SetsReloaded();
    void ShowTime(const ChallengeWeek* time);
    void ShowExpired();

    Ref<engine::Drawable> title; // the time that is left, or that there are none yet
    CountdownText timeLeft;
    std::vector<Ref<ChallengeListItem>> rows;
    std::int32_t weekID = 0;
    Vector2 size;
    base::Subscriptions listen;
};

}
