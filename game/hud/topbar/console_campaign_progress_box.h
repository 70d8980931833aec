#pragma once

#include "engine/core/simple_tween.h"
#include "game/hud/topbar/objective_progress_box.h"

namespace game
{

// On consoles: the areas, in the middle of the upper edge. It slides out of the screen when it is minimized.
class ConsoleCampaignProgressBox : public ObjectiveProgressBox
{
public:
    explicit ConsoleCampaignProgressBox(OstvarsGameController&);
    void Init(AdventureDef*) override { }
    void Layout(std::int32_t width, std::int32_t height) override;
    void UpdateObjective(AdventureDef*) override { }
    void AllowBaking() override { }

    void SetShownY(float); // the box's place while it is shown
    bool Minimized() const { return minimized; }
    void SetMinimized(bool, bool fast = false, float hideTime = 0.75f);

private:
    float shownY = 0;
    bool minimized = false;
    engine::SimpleTween slide;
};

}
