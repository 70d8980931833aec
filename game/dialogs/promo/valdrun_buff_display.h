/*
 * Declares a drawable that pairs a hero's graphic with a tooltip, which stays closed until Init
 * has run.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// A hero whom a promotion strengthens; a tooltip tells how.
class ValdrunBuffDisplay : public engine::Drawable
{
public:
    explicit ValdrunBuffDisplay(OstvarsGameController* controller);
    void Init(SpecialEventHandler&, HeroDef&);

private:
    void PlayGraphicOnLoad();
    void ShowToolTip();
    void HideToolTip();

    Ref<engine::Drawable> figure;
    ToolTipData toolTip;
    // Not owned: Init stores the addresses of its arguments, so both objects must outlive their
    // use in ShowToolTip.
    SpecialEventHandler* specialEvent = nullptr;
    HeroDef* hero = nullptr;
};

}
