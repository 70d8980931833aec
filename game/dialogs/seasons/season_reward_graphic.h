#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class Arc;
class ChestCard;
class SeasonBuffItem;

// The picture of a reward, as large as fits into a box, and how much of it there is. Takes no clicks.
class SeasonRewardGraphic : public engine::Drawable
{
public:
    enum class Style : bool { Tile, Card }; // cards show more of it: a loot card, all buffs, the hero's equipment

    explicit SeasonRewardGraphic(Style style);
    void Init(const SeasonRewardDef& reward);
    void Clear();
    void Layout(float width, float height);

private:
    void ShowIcon(std::int32_t graphicID, std::string_view amount = {});
    void ShowFigure(std::int32_t graphicID, std::int32_t sequence = 0); // shows a moving figure
    void MoveFigure();
    void ShowCard(ChestCardDef& card);
    void ShowHeroWithCard(std::int32_t heroID, ChestCardDef* card);
    void ShowChests(std::int32_t chestTypeID, std::int32_t count, bool isNarrow);
    void ShowBuffs(const SeasonRewardDef& reward);
    void ShowSeasonBuffs(const SeasonRewardDef& reward);
    void ShowArrows(); // behind what is shown next
    void ShowItemLevels(std::int32_t heroID, std::int32_t count);
    void ShowEquipment(std::int32_t heroID);
    void PlaceStack();

    const Style style;
    Ref<ParticleSystem> arrows; // made when needed, like all below
    Ref<Arc> equipment;
    std::vector<Ref<ChestCard>> equipmentCards;
    Ref<engine::UniformScaledGraphic> picture;
    bool isFigure = false;
    Ref<engine::GraphicStackDisplay> stack;
    Ref<Arc> arc;
    std::vector<Ref<engine::Drawable>> arcGraphics;
    Ref<ChestCard> card;
    std::vector<Ref<SeasonBuffItem>> buffs;
    Ref<engine::Drawable> amount;
    Vector2 size;
};

}
