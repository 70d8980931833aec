#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class HeroLootClip;

// All epic equipment of a hero and its golden form, his feats and his large pictures, over the whole screen.
class LootDebug : public engine::Drawable
{
public:
    static bool Show(OstvarsGameController&, std::int32_t heroID); // false: it is open already

    LootDebug(OstvarsGameController&, std::int32_t heroID);

private:
    Ref<engine::ScrollWindow<std::int32_t, engine::Drawable>> window; // with one page
    Ref<HeroLootClip> page;
};

}
