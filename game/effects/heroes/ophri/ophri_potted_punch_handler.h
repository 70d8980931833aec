#pragma once

#include "game/effects/heroes/ophri/ophri_wild_magic.h"

namespace game
{

// Ophri is a potted plant for a while, and has no ultimate.
class OphriPottedPunchHandler : public OphriWildMagic
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void Begins(Vector2 place, float seconds) override;
    void BeginsAgain(Vector2, float) override { }
    void Ends() override;

private:
    void BecomePlant(bool);

    bool isPlant = false;
};

}
