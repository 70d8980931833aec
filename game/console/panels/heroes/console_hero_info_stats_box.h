#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/hero/i_ability_stat_box.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// One ability score: value and name, and the bonus on a tag that hangs from its edge.
class ConsoleHeroInfoStatsBox : public engine::Drawable, public IAbilityStatBox
{
public:
    ConsoleHeroInfoStatsBox();
    void Init(Symbol stat, std::string_view shortName, std::string_view value, std::string_view bonus,
        std::string_view toolTip) override;
    void Layout(float width, float height);

private:
    const Ref<engine::Drawable> frame, value, name, tag, bonus;
    HoverTip tip;
    Vector2 size; // of the last layout
};

}
