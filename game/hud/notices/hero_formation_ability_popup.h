#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// What a formation ability does for one hero. The owner adds and removes it.
class HeroFormationAbilityPopup : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 380;
    static constexpr std::int32_t FixedHeight = 110;

    HeroFormationAbilityPopup();
    void Init(Effect&, Hero& target);
    void Layout(std::int32_t width = FixedWidth, std::int32_t height = FixedHeight);
    void FadeIn();
    void FadeOut(Callback<void()> done);
};

}
