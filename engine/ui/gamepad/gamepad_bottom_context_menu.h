#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

class GamepadBottomContextMenu : public Drawable
{
public:
    explicit GamepadBottomContextMenu(std::string_view backgroundGraphic = {}, bool hasOverhang = false);
    void Init(std::span<const ConsoleButtonData>);
    void Clear();
    // Right to left; 0 fits the background to the prompts.
    void Layout(std::int32_t width = 0, std::int32_t padding = 12);
    std::span<const Ref<ConsoleButton>> ActiveDisplays() const;
    std::int32_t BarWidth = 0;
    std::int32_t BarHeight = 52;
    bool HasOverHang = false;
};

}
