#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

enum class OshvelCardType { None, Knight, Moon, Gem, The_Fates, Flames };

using CardCallback = Callback<void(OshvelCardType)>;

// Oshvel puts one card away and takes another. It runs beside the figure's active animation, and ends when the figure
// is made to do something else.
class FormationCharacterAnimationOshvelCardAnimator : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    // Each callback comes once, in this order, however it ends. They may change the figure's graphic.
    void Start(OshvelCardType discard, OshvelCardType draw, CardCallback onDiscardStarted,
        CardCallback onDiscardComplete, CardCallback onDrawStarted, CardCallback onDrawComplete);

protected:
    void Deactivate(bool finished) override;

private:
    struct Part {
        std::int32_t sequence;
        OshvelCardType card; // none: nothing is shown
        CardCallback started;
        CardCallback ended;
    };

    void Play(std::size_t part);
    void PartEnded(std::size_t part, bool played);

    std::vector<Part> parts; // discards, then draws
    bool interrupted = false;
};

}
