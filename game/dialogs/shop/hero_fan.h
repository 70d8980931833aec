#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Heroes of an offer side by side, the first one in the middle. Those whom the player doesn't have lie there, grey.
// Nothing in the game makes one yet.
class HeroFan : public engine::Drawable
{
public:
    enum class Missing : bool { KnockedOut, Alive };

    HeroFan();
    void Init(std::span<const std::int32_t> heroIDs, Missing missing); // unknown ones leave no gap
    void Layout(float scale);
    void Clear();

private:
    Ref<Arc> arc;
    std::vector<Ref<engine::Drawable>> figures;
};

}
