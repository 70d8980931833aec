#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class BorderFlair;
class StreamNotification;

// The player's reward for answering the question of a day, or once a certain answer has won.
class StreamRewardDisplay : public engine::Drawable
{
public:
    StreamRewardDisplay();
    void Init(StreamDayDef& shown, std::int32_t number); // `number` of the day's reward, from 0
    void Clear();
    void Layout(float width, float height);
    bool ClaimWaiting(); // false: there is nothing to claim

private:
    void ShowState();
    std::string StateText(bool isForAnswer, bool hasLost) const;
    void Place();
    void Claim();

    Ref<engine::Drawable> frame;
    Ref<BorderFlair> stars; // of the answer that won
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> state;
    Ref<engine::DrawableButton> claimButton;
    Ref<StreamNotification> notification;
    Ref<StreamDayDef> day;
    std::int32_t index = 0;
    Vector2 size;
    base::Subscriptions programme; // while a day is shown
};

}
