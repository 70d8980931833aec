#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/hero/i_ability_stat_box.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// One ability score: its value and name, and the bonus on a tag that hangs from its edge.
class HeroInfoStatsBox : public engine::Drawable, public IAbilityStatBox
{
public:
    HeroInfoStatsBox();
    void Init(Symbol stat, std::string_view shortName, std::string_view value, std::string_view bonus,
        std::string_view toolTip) override;

protected:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> statName;
    Ref<engine::Drawable> statValue;
    Ref<engine::Drawable> statBonus;

private:
    HoverTip tip;
};

}
