#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Puts random words before everything that is said in the adventure's cinematics.
class PrependCinematicText : public base::Object, public IActiveGameChange
{
public:
    explicit PrependCinematicText(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    std::vector<std::string> options;
    std::vector<std::pair<Ref<CinematicSequenceItem>, std::string>> added; // the words before each text
};

}
