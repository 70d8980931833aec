#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The panel with all familiars, from which the player drags them onto the battle screen. The owner adds and removes it.
class FamiliarPopup2 : public engine::Drawable
{
public:
    explicit FamiliarPopup2(UIController&);
    void Init(std::int32_t maxWidth, std::int32_t height); // as wide as whole tiles allow
    std::int32_t DialogWidth() const;
    std::int32_t DialogHeight() const;
    void FadeIn();
    void FadeOut(Callback<void()> done);
};

}
