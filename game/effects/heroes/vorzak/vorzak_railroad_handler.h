#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// An area that the party completes quickly makes the quest of the next one shorter.
class VorzakRailroadHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetFormattedSeconds(Hero*); // the seconds that are left

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AreaBegins();
    void AreaCompleted();
    EffectKeyHandler* Reduction() const; // or none

    engine::SimpleTimer countdown;
};

}
