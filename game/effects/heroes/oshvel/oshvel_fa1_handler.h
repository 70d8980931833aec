#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

class OshvelFA1Handler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetActiveCardOnHero(Hero*);
    static bool GetActiveCardHasObjectiveOnHero(Hero*);
    static std::string GetObjectiveNameForCurrentCardOnHero(Hero*);
    static std::int32_t GetAreasTillNextCardDrawForHero(Hero*);
    static std::int32_t GetSessionStacksOnHero(Hero*);
    static std::int32_t GetStacksByCardTypeOnHero(Hero*, OshvelCardType);
    static std::int32_t GetObjectivesTillNextCurrentCardStackOnHero(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
