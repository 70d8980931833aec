#pragma once

#include "game/effects/heroes/ophri/ophri_wild_magic.h"

namespace game
{

class OphriFlames;

// Patches of fire burn the monsters in them. Surges light them, and sometimes a hit of Ophri's ultimate. They lie on
// the ground, which stops scrolling before one reaches the party.
class OphriEngulfingFlamesHandler : public OphriWildMagic
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void Begins(Vector2 place, float seconds) override;

private:
    struct Patch : base::Object {
        Vector2 place;
        std::int32_t ticksLeft = 0;
        float untilTick = 0;
        Ref<OphriFlames> flames; // none in headless parties
    };

    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void HeroBenched(ActiveCampaignData&, Hero&);
    void PutOut(); // all
    void RemoveBurntOut();
    void Update(float elapsed);
    void Burn(const Patch&);
    void HoldScenery(bool);

    std::vector<Ref<Patch>> patches;
    float radius = 0;
    float interval = 0; // seconds between two burns
    bool holdsScenery = false;
};

}
