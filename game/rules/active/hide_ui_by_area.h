/*
 * Declares a rule that joins settings chosen by area, from ChangeByArea, with the applying and
 * removing of a game change.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Hides the bars and the quest log in some areas.
class HideUIByArea : public ChangeByArea<HideUIInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    base::Object& AsObject() override { return *this; }

private:
    void Hide(bool);
    void Update();

    // None until ApplyEffects, so removing a rule that was never applied does nothing.
    OstvarsGameController* controller = nullptr;
    // The state last asked for, which Update may read later.
    bool hides = false;
};

}
