#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ChestCard;

// A reward of a season: its card, or the hero or familiar it is about, with a name. The middle of its upper edge is at
// its place.
class RewardDisplay : public engine::Drawable
{
public:
    RewardDisplay();
    void Init(const SeasonRewardDef* reward); // none: empty
    void Layout(float height, float scale);

private:
    void ShowFigure(engine::Drawable& figure, std::int32_t graphicID, std::string_view name);

    Ref<ChestCard> card;
    Ref<engine::Drawable> hero;
    Ref<engine::Drawable> pedestal;
    Ref<engine::Drawable> familiar;
    Ref<engine::Drawable> nameText;
};

}
