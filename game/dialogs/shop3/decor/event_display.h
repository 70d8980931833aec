#pragma once

#include "game/dialogs/shop3/box.h"
#include "game/widgets/countdown_text.h"

namespace game
{

// When the next event comes in which a hero can be had.
class EventDisplay : public Box
{
public:
    EventDisplay();
    void Init(std::int32_t logoGraphicID, const engine::SimpleTimeRemaining& left);
    void Layout(float width, float height, float scale) override;
    void Clear() override;

private:
    Ref<engine::UniformScaledGraphic> logo;
    Ref<engine::ScalingText> heading;
    Ref<engine::ScalingText> timeText;
    CountdownText countdown;
};

}
