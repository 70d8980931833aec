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
    void FitScreen(float scale); // the button's icon keeps its size

protected:
    ConsoleMapEntrance(std::string_view picture, std::string_view title, engine::GamepadButton button);

private:
    const Ref<engine::ConsoleButton> prompt;
};

class ConsoleTimeGateIndicator : public ConsoleMapEntrance
{
public:
    ConsoleTimeGateIndicator();
    void Init(const std::vector<Ref<CampaignDef>>&);
};

}
