#pragma once

#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class PortraitHandler : public base::Object
{
public:
    PortraitHandler(engine::Drawable& portrait, engine::Drawable& holder,
        Callback<void(engine::Drawable&)> positionOverlay,
        Callback<void(Hero&, engine::GraphicDef* other)> setHeroGraphic = {},
        Callback<void(engine::Drawable&)> positionFeatIcon = {});
    // Follows the hero until the next or ClearHero(bool removeGraphic = false).
    void Init(QuellaneGameInstance*, Hero*);
    void SetHeroGraphic();
    void Layout(Callback<void(engine::Drawable&)> overlay = {}, Callback<void(engine::Drawable&)> icon = {});
};

}
