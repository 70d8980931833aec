#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The automation core that works for the party: a light for each of its tasks, and the area of the automatic reset. A
// click opens its settings.
class TikkorInfoBuffBox : public engine::Drawable
{
public:
    explicit TikkorInfoBuffBox(OstvarsGameController&);
    void Init(TikkorCoreData&);
    void HideToolTip(); // before it goes away, too

private:
    void Update();
    void CheckedOn(std::int32_t coreID);
    void ShowToolTip();
    void Clicked();

    OstvarsGameController& controller;
    TikkorCoreData* core = nullptr;
    Ref<engine::Drawable> background;
    std::array<Ref<engine::Drawable>, 3> lights; // formation, reset, buffs
    Ref<engine::Drawable> targetArea;
    Ref<engine::Drawable> hoverHighlight; // none on consoles
    Ref<TikkorAutomationStatusTooltip> toolTip;
    bool listens = false;
};

}
