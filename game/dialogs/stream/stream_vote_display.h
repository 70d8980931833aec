#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace game
{

class StreamVoteItem;

// The question of a day with its two answers, and how long it can be answered.
class StreamVoteDisplay : public engine::Drawable
{
public:
    StreamVoteDisplay();
    void Init(StreamDayDef& asked);
    void Clear();
    void Layout(float width, float height);

private:
    void ShowTime();

    Ref<engine::Drawable> question;
    std::array<Ref<StreamVoteItem>, 2> answers;
    Ref<engine::Drawable> time;
    CountdownText countdown;
    Ref<StreamDayDef> day;
    base::Subscriptions programme;
    bool isSwapped = false; // depends on the player, so that neither answer has an advantage
};

}
