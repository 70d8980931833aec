#pragma once

#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

namespace game
{

class ConsoleUltimateDisplay;
class ConsoleUltimateItem;

// The familiars that wander along the strip of ultimates, and fire those that are ready.
class ConsoleUltimatesFamiliarSlots : public UltimateBarFamiliarSlots
{
public:
    ConsoleUltimatesFamiliarSlots(FamiliarDisplay&, ConsoleUltimateDisplay&);
    void Update(float elapsed) override;
    void MoveToAndActivateRandomSlot(FamiliarSlot&) override;

private:
    void Arrived(FamiliarSlot&, ConsoleUltimateItem*);

    ConsoleUltimateDisplay& strip;
};

}
