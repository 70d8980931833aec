/*
 * Collects cards that fly in, stacks them and counts them. Init sets the loot, sizes and expected
 * total; UpdateBitmapData supplies the picture, and may come later, as it reloads cards already
 * flying or stacked. FlyCard borrows an idle flying card, whose arrival calls CardLanded, which
 * stacks a picture, may flash it and reports through OnCardDone. The pointer brings up a full card
 * in the dialog layer, outside this slot, so it has to be taken away explicitly.
 */
#include "game/dialogs/multi_chest/multi_chest_slot.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/effect_glow_box_flash.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/multi_chest/multi_chest_slot_fly_card.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/chest_card_bg.h"

namespace game
{

MultiChestSlot::MultiChestSlot() : countText(New<engine::DropShadowText>()), flash(New<engine::EffectGlowBoxFlash>())
{
    SetMouseChildren(false);
    addChild(countText);
    flash->OnFinish = Bind<&MultiChestSlot::Flashed>(this);
    Events().MouseEnter.Add(Bind<&MultiChestSlot::RollOver>(this));
    Events().MouseClick.Add(Bind<&MultiChestSlot::RollOver>(this));
    Events().MouseExit.Add(Bind<&MultiChestSlot::HideRollOver>(this));
}

void MultiChestSlot::Init(OstvarsGameController* of, ChestLootDetails& shown, const Size& toSize, std::int32_t willCome)
{
    Clear();
    controller = of;
    loot = &shown;
    size = toSize;
    totalCount = willCome;
    // Lower stacks are spread wider: up to 3 cards lie 3 apart, up to 8 lie 2 apart, more lie 1
    // apart.
    offsetAmount = totalCount <= 3 ? 3 : totalCount <= 8 ? 2 : 1;
    SetAdditionalMouseRect(Rect{0, 0, size.total.x, size.total.y});
}

void MultiChestSlot::Clear()
{
    // Comes first: once hoverCard is dropped, nothing here could take the old card out of the
    // dialog layer.
    HideRollOver();
    hoverCard = nullptr;
    numCards = 0;
    countText->SetText("", "Verdana12");
    flash->RemoveFromParent();
    for (const Ref<Drawable>& card : std::exchange(cardGraphics, {}))
        card->RemoveFromParent();
    for (const Ref<MultiChestSlotFlyCard>& card : flyCards)
        card->Stop();
    picture.clear();
}

void MultiChestSlot::UpdateBitmapData(std::string_view to)
{
    picture = to;
    for (const Ref<Drawable>& card : cardGraphics)
        card->LoadFromGraphicName(picture);
    for (const Ref<MultiChestSlotFlyCard>& card : flyCards)
        if (card->InUse)
            card->UpdateBitmapData(picture);
}

// --- Cards that come

void MultiChestSlot::FlyCard(Vector2 from)
{
    // Flying cards become siblings of the slot, so without a parent no flight starts and no
    // OnCardDone follows.
    if (!HasParent())
        return;
    // Takes the first card not in use; the list grows only when all of them are in the air.
    auto free = std::ranges::find(flyCards, false, [](const Ref<MultiChestSlotFlyCard>& card) { return card->InUse; });
    if (free == flyCards.end()) {
        const auto made = New<MultiChestSlotFlyCard>();
        made->OnComplete = Bind<&MultiChestSlot::CardLanded>(this);
        free = flyCards.insert(flyCards.end(), made);
    }
    Parent()->addChild(*free);
    (*free)->Init(picture, from, Position() + size.total / 2, 0.3f, size.card);
}

void MultiChestSlot::CardLanded(MultiChestSlotFlyCard& flown)
{
    flown.RemoveFromParent();
    StackCard();
    if (loot->CardRarity > Rarity::Common)
        FlashTopCard();
    OnCardDone();
}

// High stacks show only some of their cards.
bool MultiChestSlot::ShowsNextCard() const
{
    // With a total of 20, the cards that find 0, 2, 4 and so on to 14 on the stack are drawn, then
    // the one that finds 18: 9 pictures. Any total above 10 draws at most 8 + 5 = 13.
    return numCards <= 31 && (totalCount <= 10 || (numCards < 16 ? numCards % 2 == 0 : numCards % 3 == 0));
}

void MultiChestSlot::StackCard()
{
    if (ShowsNextCard()) {
        const auto card = New<Drawable>(std::string_view(picture));
        const float offset = offsetAmount * float(cardGraphics.size());
        card->SetPosition((size.total - size.card) / 2 + Vector2{offset, offset});
        // Just under the count, which stays on top of the pictures.
        addChildAt(card, getChildIndex(countText));
        cardGraphics.push_back(card);
    }
    ++numCards;
    countText->SetText(base::Concat("x", numCards), "Zhavarr16");
    PositionCount();
}

// In the lower right corner of the top card.
void MultiChestSlot::PositionCount()
{
    // The top card lies offsetAmount further right and down for each picture below it, so the
    // inset shrinks by as much. With 5 pictures 2 apart it is padding + 15 - 8. The max keeps an
    // empty stack from wrapping below zero in unsigned arithmetic.
    const float inset = size.padding + 15 - offsetAmount * float(std::max<std::size_t>(cardGraphics.size(), 1) - 1);
    countText->SetPosition(size.total - (size.total - size.card) / 2
        - Vector2{countText->TextWidth() + inset, countText->TextHeight() + inset});
}

void MultiChestSlot::FlashTopCard()
{
    if (cardGraphics.empty())
        return;
    const std::int32_t feathering = std::max(10, std::int32_t(size.card.x / 220 * 30));
    flash->Init(0.9f, std::int32_t(size.card.x), std::int32_t(size.card.y),
        ChestCardBG::GetRarityColor(loot->CardRarity), feathering, feathering);
    flash->SetPosition(cardGraphics.back()->Position());
    addChild(flash);
    flash->Go();
}

void MultiChestSlot::Flashed()
{
    flash->RemoveFromParent();
}

// --- The full card

void MultiChestSlot::RollOver()
{
    if (cardGraphics.empty())
        return;
    if (!hoverCard) {
        hoverCard = New<ChestCard>();
        hoverCard->Init(controller, *loot, true);
        hoverCard->SetMouseEnabled(false);
        hoverCard->SetMouseChildren(false);
        if (loot->CardLootAction == "disenchant"_sym)
            hoverCard->ShowDuplicateStamp(true);
    }
    // Enter and click both lead here; removing first keeps the handler from being added twice.
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&MultiChestSlot::HideRollOver>(this));
    engine::MouseUpdater::Instance().MouseDown.Add(Bind<&MultiChestSlot::HideRollOver>(this));
    Drawable& layer = *engine::DialogManager::Instance().GetDialogLayer();
    layer.addChild(hoverCard);
    layer.setChildIndex(hoverCard, -1);
    hoverCard->SetPosition(layer.GlobalToLocal(LocalToGlobal({}))
        + Vector2{float(hoverCard->FullWidth()), float(hoverCard->FullHeight())} / 2);
}

void MultiChestSlot::HideRollOver()
{
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&MultiChestSlot::HideRollOver>(this));
    if (hoverCard)
        hoverCard->RemoveFromParent();
}

}
