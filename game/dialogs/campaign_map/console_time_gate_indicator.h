#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
}

namespace game
{

// A picture with a title and the button that leads there, for the map of consoles.
class ConsoleMapEntrance : public engine::Drawable
{
public:
    static constexpr float FixedWidth = 276;
    static constexpr float FixedHeight = 173;

protected:
    ConsoleMapEntrance(std::string_view picture, std::string_view title, engine::GamepadButton button);
};

class ConsoleTimeGateIndicator : public ConsoleMapEntrance
{
public:
    ConsoleTimeGateIndicator();
    void Init(const std::vector<Ref<CampaignDef>>&);
};

}
