#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// The rule that heroes may change their skin from adventure to adventure, and what marks that choice. Ask for it only
// once the definitions are there: it keeps what they say.
class RandomSkinGameRule : public base::Object, public base::Singleton<RandomSkinGameRule>
{
public:
    RandomSkinGameRule();

    bool IsRandomSkinEnabled = false;
    std::int32_t RandomSkinOverlayGraphicId = 0;
    Vector2 RandomSkinOverlayOffset;
    Vector2 RandomSkinOverlayScale{1, 1};
};

}
