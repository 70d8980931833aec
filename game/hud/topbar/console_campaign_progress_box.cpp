/*
 * Reduces the objective box to its area bar and slides it between its shown place and a place
 * above the screen. SetShownY and SetMinimized share the minimized flag and the slide, so that
 * neither disturbs a movement the other relies on.
 */
#include "game/hud/topbar/console_campaign_progress_box.h"

#include "game/hud/topbar/console_area_level_bar.h"
#include "game/hud/topbar/quest_objective_display.h"

namespace game
{

namespace
{

constexpr float minimizedY = -200;

}

ConsoleCampaignProgressBox::ConsoleCampaignProgressBox(OstvarsGameController& controller)
    : ObjectiveProgressBox(controller, New<QuestObjectiveDisplay>(controller), New<ConsoleAreaLevelBar>(controller))
{
    RemoveAllChildren();
    addChild(areaBar);
}

void ConsoleCampaignProgressBox::Layout(std::int32_t width, std::int32_t height)
{
    areaBar->Layout(width, height);
}

void ConsoleCampaignProgressBox::SetShownY(float to)
{
    shownY = to;
    // A hidden or sliding box only notes the new place, so that it doesn't jump.
    if (!minimized && !slide.Active())
        SetY(to);
}

void ConsoleCampaignProgressBox::SetMinimized(bool to, bool fast, float hideTime)
{
    if (std::exchange(minimized, to) == to)
        return;
    const float target = minimized ? minimizedY : shownY;
    if (fast) {
        // A slide still running would move the box away from the target again.
        slide.Stop();
        return SetY(target);
    }
    // hideTime is for a way of 200, so the speed stays the same when a slide is turned round. From
    // -100 back to 0 it takes half of it, 0.375 of the default 0.75.
    slide.Init(Bind<&engine::Drawable::SetY>(this), engine::SimpleTween::EaseLinear, Y(), target,
        std::abs((target - Y()) / minimizedY) * hideTime);
}

}
