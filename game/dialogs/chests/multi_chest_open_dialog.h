#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/chests/chest_loot_stacks.h"
#include "game/names.h"

namespace game
{

class ChestExplosion;
class MultiChestSlot;
class MultiChestSpinAnimation;

// The loot of many chests: they fly by, open, and their cards pile up in a grid of slots, one for each kind of loot.
// Nothing in the game makes one yet.
class MultiChestOpenDialog : public engine::Dialog
{
public:
    explicit MultiChestOpenDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController*, const ChestTypeDef&, std::int32_t amount, const ChestLootList& loot,
        Callback<void()> closed);
    void Hide(bool instant = false) override; // however it is closed, the caller hears of it
    void FinishSlide() override;
    void Update(float elapsed) override;

private:
    void PlaceSlots();
    void ReadyToSpin();
    void CheckStart();
    void DoMoreCards();
    void FlyCard(std::size_t entry);
    void CacheCard(std::int32_t slot);
    void CardDone();
    void SpinDone();
    void CheckDone();
    void ShowGlow();

    Ref<engine::Drawable> background;
    Ref<engine::DrawableButton> closeButton;
    Ref<ChestExplosion> chestGlow;
    Ref<MultiChestSpinAnimation> chestSpin;
    std::vector<Ref<MultiChestSlot>> slots; // reused
    OstvarsGameController* controller = nullptr;
    Callback<void()> callbackFunction;
    ChestLootStacks stacks{{}};
    float cardScale = 1;
    std::size_t lootShown = 0;
    std::int32_t lootPerChest = 0;
    std::int32_t chestsLeft = 0;
    std::size_t cardsLeft = 0; // in the chests or in the air
    std::vector<Ref<engine::SimpleTimer>> timers; // of cards that are about to leave a chest
    static inline std::int32_t pictures = 0; // made so far, by all of them: a picture keeps its name
    bool slideDone = false;
    bool readyDone = false;
    bool spinDone = false;
};

}
