#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"

namespace engine
{
class DropShadowText;
class EffectGlowBoxFlash;
}

namespace game
{

class MultiChestSlotFlyCard;

// A place for equal loot of many chests: cards fly to it, and lie on a stack with their number. The full card shows
// under the pointer. Reused.
// Nothing in the game makes one yet.
class MultiChestSlot : public engine::Drawable
{
public:
    struct Size {
        Vector2 total;
        Vector2 card;
        float padding = 0;
    };
    MultiChestSlot();
    void Init(OstvarsGameController*, ChestLootDetails& loot, const Size& size, std::int32_t totalCount);
    void Clear();
    void UpdateBitmapData(std::string_view picture); // of its card
    bool HasPicture() const { return !picture.empty(); }
    void FlyCard(Vector2 from); // in the parent's coordinates
    Callback<void()> OnCardDone; // one has landed

private:
    void CardLanded(MultiChestSlotFlyCard& flown);
    void StackCard();
    void PositionCount();
    bool ShowsNextCard() const;
    void FlashTopCard();
    void Flashed();
    void RollOver();
    void HideRollOver();

    Ref<engine::DropShadowText> countText;
    Ref<engine::EffectGlowBoxFlash> flash;
    std::vector<Ref<MultiChestSlotFlyCard>> flyCards; // reused
    std::vector<Ref<engine::Drawable>> cardGraphics; // the lowest first
    Ref<ChestCard> hoverCard;
    OstvarsGameController* controller = nullptr;
    Ref<ChestLootDetails> loot;
    Size size;
    std::string picture;
    std::int32_t numCards = 0;
    std::int32_t totalCount = 0;
    float offsetAmount = 0; // between stacked cards
};

}
