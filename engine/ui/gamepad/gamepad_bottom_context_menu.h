#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

// The strip below a dialog that tells what the buttons of the gamepad do.
class GamepadBottomContextMenu : public Drawable
{
public:
    // The overhang is the left part of the background, beside the prompts.
    explicit GamepadBottomContextMenu(std::string_view backgroundGraphic = {}, bool hasOverhang = false);

    void Init(std::span<const ConsoleButtonData> prompts);
    void Clear();
    // The last prompt ends at the right; 0 fits the background to the prompts.
    void Layout(std::int32_t width = 0, std::int32_t padding = 12);
    std::span<const Ref<ConsoleButton>> ActiveDisplays() const { return displays; }

    float Width() const override { return float(BarWidth) * ScaleX(); }
    std::int32_t BarWidth = 0; // of the last layout
    std::int32_t BarHeight = 52;
    bool HasOverHang = false;

private:
    Ref<Drawable> background; // or none
    std::vector<Ref<ConsoleButton>> displays;
};

}
