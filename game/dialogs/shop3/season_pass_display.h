#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/lent.h"

namespace game
{

class Arc;
class ChestCard;

// The contents of a season's pass: its buffs, a core or a familiar, potions in small fans, and the season's heroes
// dressed for it. What players want most comes first.
class SeasonPassDisplay : public engine::Drawable
{
public:
    SeasonPassDisplay();
    void Init(std::int32_t seasonID);
    void Layout(float width, float scale);
    void Clear();

private:
    using GraphicByHero = Dictionary<std::int32_t, std::int32_t>;
    void ShowRewards(const SeasonDef& season);
    void ShowHeroes(const SeasonDef& season, const GraphicByHero& skins, const GraphicByHero& chests);
    void ShowCore(const SeasonRewardDef& reward);
    void ShowFamiliar(const SeasonRewardDef& reward);
    void AddBuffFan(std::span<const std::int32_t> graphics);
    void LayoutBuffFans(float left, float right, float scale);

    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> bannerTitle; // none in English: the banner's picture has it
    Ref<engine::Drawable> bannerNote; // none in English: the banner's picture has it
    Ref<ChestCardDef> buffsCardDef;
    Ref<ChestCard> buffsCard;
    Ref<ChestCard> coreCard; // either the card is shown, or floor, stand and familiar
    Ref<engine::Drawable> floor;
    Ref<engine::Drawable> stand;
    Ref<engine::Drawable> familiar;
    std::vector<Ref<Arc>> buffFans;
    std::vector<Ref<engine::Drawable>> buffIcons;
    LentList<SeasonValdrunDisplayItem> heroes;
    Ref<Arc> heroFan;
};

}
