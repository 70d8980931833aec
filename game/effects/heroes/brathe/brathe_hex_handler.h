#pragma once

#include "game/effects/heroes/brathe/brathe_curse_handler.h"

namespace game
{

// Hexes the monsters that he attacks.
class BratheHexHandler : public BratheCurseHandler
{
public:
    BratheHexHandler() : BratheCurseHandler("hex"_sym) { }
    // Adds a hex, up to the limit. The amount then holds for all hexes on the monster.
    void ApplyHex(Monster&, Quad amount);
    std::int32_t GetMaxHexStacks() const; // on one monster
    Quad GetHexDebuffAmount() const;
    std::int32_t MostHexes() const { return mostHexes; } // at once, in this area
    static std::int32_t CountHexKeys(Monster&); // also of other sources

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void BeforeHit(ActiveCampaignData&, Hero&, Monster&);
    void RemoveAllHexes();

    std::int32_t mostHexes = 0;
};

}
