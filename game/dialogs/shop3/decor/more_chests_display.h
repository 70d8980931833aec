#pragma once

#include "game/dialogs/shop3/box.h"
#include "game/widgets/countdown_text.h"

namespace game
{

class BorderFlair;

// A sale that adds chests to packs, and how long it lasts.
class MoreChestsDisplay : public Box
{
public:
    MoreChestsDisplay();
    void Init(const Sale& sale);
    void LayoutWidth(float width, float scale); // as high as its texts
    void Clear() override;

private:
    Ref<BorderFlair> flair;
    Ref<engine::ScalingText> title;
    Ref<engine::ScalingText> description;
    Ref<engine::ScalingText> timeText;
    CountdownText countdown;
};

}
