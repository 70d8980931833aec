#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/byarea/hero_changes_by_area.h"

namespace game
{

// Blocks a hero in this party. Unless that is only shown, it also leaves the formation.
void BlockInParty(QuellaneGameInstance&, Hero&, Symbol key, const BlockedSlotInfo&, bool onlyVisual);

// The heroes that a rule has taken from a party until the end of the adventure. Their ids are saved with the party,
// where rules of the same kind share one list.
class LostHeroes
{
public:
    LostHeroes(const Json& looks, Symbol blockKey, Symbol savedAs);

    void Begin(QuellaneGameInstance&, bool onlyVisual); // blocks those that the party has lost before
    void End(); // frees them, but they stay saved
    void Add(Hero&);
    std::vector<Hero*> FreeAll(); // for good
    static std::vector<std::int32_t> GetSaved(QuellaneGameInstance&, Symbol savedAs);

private:
    std::vector<Hero*> Free();

    BlockedSlotInfo looks;
    const Symbol blockKey;
    const Symbol savedAs;
    QuellaneGameInstance* party = nullptr;
    bool onlyVisual = false;
    std::vector<std::int32_t> ids;
};

}
