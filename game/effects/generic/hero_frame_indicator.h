#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows a number on the key's target as the frame of a picture. On a slot it follows the hero who stands there.
class HeroFrameIndicator : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    virtual std::int32_t GraphicID() const = 0;
    virtual std::optional<std::int32_t> Frame() const = 0; // none: as it is
    void UpdateFrame();
    Hero* ShownOn() const { return shownOn; } // or none

private:
    void SlotHeroChanged(FormationSlot&);
    void ShowOn(Hero*);

    Weak<Hero> shownOn;
    Weak<OverlayGraphic> overlay;
};

}
