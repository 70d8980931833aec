#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

enum class OshvelCardType { None, Knight, Moon, Gem, The_Fates, Flames };

using CardCallback = Callback<void(OshvelCardType)>;

class FormationCharacterAnimationOshvelCardAnimator : public FormationCharacterAnimation
{
public:
    void Start(OshvelCardType discard, OshvelCardType draw, CardCallback onDiscardStarted,
        CardCallback onDiscardComplete, CardCallback onDrawStarted, CardCallback onDrawComplete);
};

}
