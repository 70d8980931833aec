#pragma once

#include "engine/display/node/drawable.h"
#include "game/hud/topbar/area_level_bar_marker.h"
#include "game/names.h"

namespace game
{

// On consoles: one area, as a circle. Its middle is the node's place.
class ConsoleAreaLevelBarMarker : public engine::Drawable
{
public:
    ConsoleAreaLevelBarMarker();
    void Init(const AreaLevelBarMarker::Look&);
    void Layout(std::int32_t width);

private:
    void ShowNumber();

    std::string font = "Zhavarr18"; // before the number, which begins with it
    Ref<engine::Drawable> circle;
    Ref<engine::Drawable> mark; // completed, or where the party is
    Ref<engine::Drawable> icon; // open lock, lock, skull
    Ref<engine::Drawable> number;
};

}
