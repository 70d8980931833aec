#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

enum class MultiPartyBannerMode { Banner, Icon };

class MultiPartyBanner : public engine::Drawable
{
public:
    explicit MultiPartyBanner(MultiPartyBannerMode, engine::Drawable* hoverNode = nullptr);
    void Init(Hero&);
    Callback<void()> OnClick;
};

}
