#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Brings a special guest along: an owned hero whom the adventure doesn't allow. Each party has one, who stays as long
// as he needs the invitation.
class DS1 : public BaseActiveEffectKeyHandler
{
public:
    static Hero* GetSpecialGuestHeroByGameInstance(QuellaneGameInstance&); // or none
    static void InitSpecialGuestValdrunsForGameInstance(QuellaneGameInstance&); // call when the party begins to play

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::optional<std::int32_t> usualIcon; // while the guest's portrait replaces it
};

}
