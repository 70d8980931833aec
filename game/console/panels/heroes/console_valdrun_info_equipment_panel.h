#pragma once

#include "game/console/panels/heroes/console_valdrun_info_panel.h"
#include "game/defs/forward.h"
#include "game/widgets/forward.h"

namespace game
{

// A hero's six slots as loot cards; those that are empty show their back.
class ConsoleValdrunInfoEquipmentPanel : public ConsoleValdrunInfoPanel
{
public:
    ConsoleValdrunInfoEquipmentPanel();
    void Init(OstvarsGameController& controller, Hero& hero) override;
    void Layout(std::int32_t width) override;

private:
    const Ref<engine::Drawable> holder; // keeps the items from the gamepad
    std::array<Ref<ChestCard>, 6> cards;
    const Ref<ChestCardDef> nothing;
};

}
