#pragma once

#include "game/hud/topbar/objective_progress_box.h"

namespace game
{

// On consoles: the adventure and the quest of the area, in the upper right corner. The areas have a box of their own.
class ConsoleObjectiveProgressBox : public ObjectiveProgressBox
{
public:
    static constexpr std::int32_t BaseWidth = 600, BaseHeight = 154; // on a screen 1080 high

    explicit ConsoleObjectiveProgressBox(OstvarsGameController&);
    void Layout(std::int32_t width, std::int32_t height) override;
    void AllowBaking() override { }

private:
    Ref<engine::Drawable> mirror; // the panel stands in the other corner too
    Ref<engine::Drawable> panel;
};

}
