#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class DistractionReward;

// Something in the scenery that rewards a click. The controller lends it from a pool and keeps it while it is there.
class Distraction : public base::Object
{
public:
    Distraction();
    DistractionDef& Def() const { return *def; }
    engine::Drawable& Graphic() const { return *graphic; }
    bool Active() const { return active; } // until its reward has dropped
    Callbacks<void()> OnClickedEvent;
    virtual bool SimulateClick(); // false: can't be clicked now

    virtual void Init(Area&, DistractionDef&, Callback<void(Distraction&)> completed);
    virtual void Update(float) { }
    virtual void Complete(); // takes it away
    virtual void OnMouseClick();

protected:
    void TellClicked(); // event and sound
    // Drops it at the node. `draw` (0 to 1) picks the amount; a negative one picks at random.
    void DropReward(engine::Drawable& from, double draw);
    bool InOfflineMode() const;
    OstvarsGameController& Controller() const;

    const Ref<engine::Drawable> graphic;
    Area* parentArea = nullptr;
    DistractionDef* def = nullptr;
    Callback<void(Distraction&)> onComplete;

private:
    std::optional<Vector2> DropPlace(engine::Drawable& from) const;
    void DropGold(const DistractionReward&, Vector2, double draw);
    void DropMonsters(const DistractionReward&, Vector2, double draw);

    bool active = false;
};

}
