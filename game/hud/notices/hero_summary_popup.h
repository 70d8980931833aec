#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Who a hero is, beside the battle: name, attacks, and what its upgrades do. The owner adds and removes it.
class HeroSummaryPopup : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 500;
    static constexpr std::int32_t FixedHeight = 445;

    explicit HeroSummaryPopup(UIController&);
    void Init(Hero*); // none or an escort: the last one stays
    void Layout(std::int32_t width, std::int32_t height);
    std::int32_t GetHeight() const;
    void FadeIn();
    void FadeOut(Callback<void()> done); // never calls back when it isn't shown
};

}
