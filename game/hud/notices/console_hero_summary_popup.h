#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Who a hero is, on consoles. The owner adds and removes it.
class ConsoleHeroSummaryPopup : public engine::Drawable
{
public:
    static constexpr std::int32_t BaseWidth = 720; // on a screen 1080 high, as the next one
    static std::int32_t BaseHeight();

    ConsoleHeroSummaryPopup();
    void Init(OstvarsGameController&, Hero*); // none or an escort: the last one stays
    void Layout(std::int32_t width, std::int32_t height);
};

}
