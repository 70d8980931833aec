#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

class OshvelFA1Handler : public ActiveEffectKeyHandler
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
