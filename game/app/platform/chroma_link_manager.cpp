/*
 * Moves a lighting effect along the lamps from 1 up, by at most one lamp per Update, or shows the
 * common colour on lamp 0 while no cycle runs.
 */
#include "game/app/platform/chroma_link_manager.h"

namespace game
{

void ChromaLinkManager::Cycle(Cycling how, float seconds, std::optional<Color32> with, End then)
{
    cycling = how;
    secondsPerLamp = seconds;
    color = with;
    end = then;
    lamp = 1;
    secondsOnLamp = 0;
}

void ChromaLinkManager::Update(float elapsed, Color32 shownElsewhere)
{
    if (cycling == Cycling::None)
        return device->ShowLamp(0, shownElsewhere);
    secondsOnLamp += elapsed;
    if (secondsOnLamp > secondsPerLamp) {
        secondsOnLamp = 0;
        ++lamp;
        // With Stop the count runs on past the last lamp: One then shows its own colour nowhere,
        // and Several keeps them all lit.
        if (lamp == LightingDevice::Lamps && end == End::Loop)
            lamp = 1;
    }
    const Color32 own = color.value_or(shownElsewhere);
    for (std::int32_t i = 1; i < LightingDevice::Lamps; ++i)
        if (cycling == Cycling::Several)
            device->ShowLamp(i, i <= lamp ? own : Color32{});
        else
            device->ShowLamp(i, i == lamp ? own : shownElsewhere);
}

}
