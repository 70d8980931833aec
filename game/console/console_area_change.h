#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class AreaStep { None, Next, Previous };

// The right stick, held to one side, leads to other areas: to the right to the farthest one, to the left back by more
// areas the longer it is held. With the right trigger it is the next area, or the first one.
class ConsoleAreaChange : public base::Object
{
public:
    explicit ConsoleAreaChange(QuellaneGameInstance&);
    void Hold(float x); // of the stick: −1 … 1
    void Release(); // goes back as many areas as were counted
    void LoseStick(); // somebody else hears it now
    void GoOn(); // to the farthest area without the stick, after the same time
    void Cancel();
    void SetTrigger(bool held) { trigger = held; }
    void Update(float elapsed);

    AreaStep Direction() const { return direction; } // none: the party stays
    float Progress() const { return secondsHeld / secondsNeeded; } // to the next step
    std::int32_t AreasBack() const { return areasBack; } // counted so far
    bool TriggerHeld() const { return trigger; }

private:
    void Start(AreaStep);
    void Go();

    QuellaneGameInstance& party;
    AreaStep direction{};
    float secondsHeld = 0, secondsNeeded = 1;
    std::int32_t areasBack = 0;
    bool trigger = false;
    bool wentThere = false; // nothing more happens until the stick is let go
    bool goesOn = false; // without the stick
};

}
