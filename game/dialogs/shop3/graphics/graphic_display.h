#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/shop3/lent.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ColorPalette;
class ScalingText;
}

namespace game
{

class ChestCard;
class FamiliarArcGraphicDisplay;
class HeroChestArcGraphicDisplay;
class ItemArcGraphicDisplay;

// The picture of an item: one graphic with its companions, or fans of what a pack holds.
//
// Its sources are split: graphic_display.cpp (what is shown) and graphic_display_layout.cpp.
class GraphicDisplay : public engine::Drawable
{
public:
    GraphicDisplay();
    void Init(const ShopDisplayItemDef& shown);
    // Once for each Init, when the main graphic is there: its colours, or none.
    Callback<void(const engine::ColorPalette*)> OnColorFound;
    // `restingHeight`: that of the area while nobody points at the card; `zoom` comes with pointing at it.
    void Layout(float width, float height, float scale, float restingHeight, float zoom);
    void Clear();

private:
    using Loots = std::vector<ChestLootDetails*>;
    enum class Part : bool { Companion, Main };
    static constexpr std::string_view ChestCountFont = "Zhavarr26";

    void ShowChest(const ChestTypeDef& chest, bool gemsOnly);
    void ShowPack(const PremiumItemDef& pack);
    void ShowLoot(ChestLootDetails& loot, Part part);
    void ShowGraphic(std::int32_t id, std::string_view style, Part part);
    void ShowUserOffer(std::span<const std::int32_t> ids);
    void ShowCard(ChestCardDef& card);
    void ShowHeroFan(Loots heroes, const Loots& skins, const Loots& chests);
    void ShowFamiliarFan(
        Loots familiars, const Loots& skins, const ChestLootDetails* shownFamiliar, const ChestLootDetails* shownSkin);

    void Place(float atScale);
    struct Anchor;
    void PlaceWithCompanions(const Anchor& at);
    void PlaceCard(float cardScale, Vector2 at);
    void PlaceChestCount();
    void TryFindColors();

    Ref<engine::Drawable>& SlotOf(std::string_view style);

    Lent<ItemArcGraphicDisplay> itemFan;
    Lent<HeroChestArcGraphicDisplay> heroFan;
    Lent<FamiliarArcGraphicDisplay> familiarFan;
    Ref<engine::Drawable> chest;
    Ref<engine::Drawable> hero;
    Ref<engine::Drawable> familiar;
    Ref<engine::Drawable> clickSkin;
    Ref<engine::Drawable> generic;
    std::vector<Ref<engine::Drawable>> offer; // the middle one first
    Ref<engine::Drawable> pedestal; // below the familiar
    Ref<engine::ScalingText> chestCount;
    Lent<ChestCard> card;

    const ShopDisplayItemDef* shown = nullptr;
    Ref<engine::Drawable> main; // one of the pictures, or none
    std::string mainStyle;
    bool colorsFound = false;
    float width = 0;
    float height = 0;
    float scale = 1;
    float zoom = 1;
};

}
