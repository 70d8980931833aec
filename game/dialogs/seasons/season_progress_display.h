/*
 * One display serves preview, running and ended seasons: Init can be called again for another one,
 * and should be followed by Layout, as text heights and visible parts change.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The player's progress in the season, and how long it still runs.
class SeasonProgressDisplay : public engine::Drawable
{
public:
    SeasonProgressDisplay();
    void Init(std::int32_t seasonID);
    void Layout(float width, float height);

private:
    void ShowTime(std::int32_t seasonID);

    Ref<engine::Drawable> ground;
    Ref<engine::Drawable> level;
    Ref<engine::ProgressBar> levelProgress;
    Ref<engine::UniformScaledGraphic> favorIcon;
    Ref<engine::Drawable> favor;
    Ref<engine::Drawable> rewardsClaimed;
    Ref<engine::Drawable> favorReward;
    Ref<engine::Drawable> time;
    // Has to stay below the time label: members are initialised in the order of declaration, and
    // this one is built from that label.
    CountdownText countdown;
};

}
