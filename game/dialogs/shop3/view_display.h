#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
class SimpleTimeRemaining;
}

namespace game
{

class ChestCard;
class HeroSkinViewDisplay;
class Shop2ChestDropDisplay;

// The large picture beside an item's card: whom or what the player gets, with the chests that come with it.
//
// Each Init adds to the picture until Clear. Its sources are split: view_display.cpp (what is shown) and
// view_display_layout.cpp.
class ViewDisplay : public engine::Drawable
{
public:
    ViewDisplay();
    void Init(ShopDisplayItemDef& shown, PremiumItemDef& pack);
    void Init(ChestLootDetails& loot, ShopDisplayItemDef& shown, PremiumItemDef* pack); // or none
    void InitWildOfferDisplay(ShopDisplayItemDef& shown);
    Callback<void(std::string_view itemKey)> OnViewItem; // the player wants to see another item
    void Purchased(ChestTypeDef* chest, std::int32_t amount); // none: those of the view
    void Layout(float width, float height, float scale);
    void Clear();
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void ShowOffer(UserOfferDef& offer, const PremiumItemDef& pack);
    void ShowChests(const ChestLootDetails& loot, const PremiumItemDef* pack);
    void ShowFamiliar(std::int32_t graphicID);
    void ShowHero(const ChestLootDetails& loot);
    void HeroLoaded();
    void ShowPacksWith(const HeroDef& hero);
    void ShowCorners(const PremiumItemDef* pack);
    void ShowLimitedTime(const engine::SimpleTimeRemaining& left);
    void AddCard(ChestCardDef& card);
    void AddSparks();
    void Breathe(float to);
    void ScaleGround();

    void LayoutCards(float y);
    void LayoutCorners(float top);

    Ref<engine::Drawable> ground;
    Ref<engine::Drawable> pedestal;
    Ref<engine::Drawable> familiar;
    Ref<engine::Drawable> hero;
    std::vector<Ref<ParticleSystem>> sparks; // behind and before the hero
    Ref<HeroSkinViewDisplay> skin;
    std::vector<Ref<Shop2ChestDropDisplay>> piles; // the first alone, or all for an offer
    Ref<SeasonPassDisplay> seasonPass;
    Ref<WildOfferDisplay> wildOffer;
    Ref<ChestCard> bigCard;
    Ref<engine::Drawable> cardRow; // at the top
    Ref<ShinyDisplay> shinyCards; // at the left of cards
    std::vector<Ref<ChestCard>> cards;
    std::size_t cardCount = 0;
    bool showsOffer = false;
    Ref<LimitedTimeDisplay> limitedTime;
    Ref<BannerDisplay> message;
    Ref<BannerDisplay> percentOff;
    Ref<MoreChestsDisplay> moreChests;
    Ref<EventDisplay> nextEvent; // below the banners
    Ref<SpotlightDisplay> spotlight; // below the banners
    Ref<CornerDisplay> cornerGraphic; // below the banners
    Ref<ShopCurrencyDisplay> corruptedGems; // below the banners
    Ref<AvailablePacksDisplay> morePacks;
    std::vector<Ref<AddChestsDisplay>> added; // one for each pile

    ShopDisplayItemDef* shown = nullptr;
    engine::SimpleTween breath;
    float groundScale = 1;
    Vector2 size;
    float scale = 1;
};

}
