#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MirrorImageHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetMirrorEffectDetailsDesc() const;
    std::int32_t CountActiveEffectsOn(const Hero&) const; // of the image that stands with the hero

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
