/*
 * Puts a progress bar, circles and an area change indicator in place of the base bar's contents,
 * while the base's level fields still decide what they show.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/hud/topbar/area_level_bar.h"

namespace game
{

class ConsoleAreaLevelBarMarker;
class ConsoleChangeAreaIndicator;

// On consoles: the areas without buttons. The gamepad leads to another one.
class ConsoleAreaLevelBar : public AreaLevelBar
{
public:
    explicit ConsoleAreaLevelBar(OstvarsGameController&);
    // No default for firstLevel here: a call through the base type may leave it out, a call
    // through this type can't.
    void Init(AreaLevel* current, std::int32_t highestAvailableLevel, std::optional<std::int32_t> firstLevel) override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

private:
    Ref<engine::ConsoleProgressBar> progress;
    // PageSize of them, from left to right, made once in the constructor.
    std::vector<Ref<ConsoleAreaLevelBarMarker>> circles;
    Ref<ConsoleChangeAreaIndicator> changeIndicator;
};

}
