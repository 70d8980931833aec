#pragma once

#include "game/defs/items/i_chest_card_source.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

// For a definition that was read again: the card it made before is shown in places that keep it, and gets the new
// texts.
template <class Source>
void RenewCard(const Source& source, Ref<ChestCardDef>& card)
{
    if (const Ref<ChestCardDef> kept = std::exchange(card, nullptr)) {
        kept->CopyDetails(*source.GetChestCardDef());
        card = kept;
    }
}

template <class Source>
void RenewCards(const Source& source, Ref<ChestCardDef>& card, Ref<ChestLootDetails>& loot)
{
    RenewCard(source, card);
    if (card && loot)
        loot->CopyDetails(*card);
}

}
