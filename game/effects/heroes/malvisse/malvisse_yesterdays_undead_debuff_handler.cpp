/*
 * Puts tags and a faint colour on the monster while the effect lasts, and takes them off again at
 * its end.
 */
#include "game/effects/heroes/malvisse/malvisse_yesterdays_undead_debuff_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/visuals/effects/flash_effect.h"

namespace game
{

void MalvisseYesterdaysUndeadDebuffHandler::AddEffect()
{
    monster = OstvarsObjects::GetThisAs<Monster>(effect->DefaultTarget());
    if (!monster)
        return;
    for (const Symbol tag : SafeRead::ListSymbol(Data(), "tags"_sym))
        monster->AddDynamicTag(tag, *this);
    pallor = New<FlashEffect>();
    pallor->SetColor(Color::FromHsv({0.2f + 0.5f * engine::LooksPart(), 0.2f, 1}));
    pallor->SetPercent(0.3f);
    monster->AddLiveEffect(pallor);
}

void MalvisseYesterdaysUndeadDebuffHandler::RemoveEffect()
{
    // The flash may have lost its target and the monster may be gone, so each is checked by
    // itself.
    const Ref<FlashEffect> ended = std::exchange(pallor, nullptr);
    if (ended && ended->Target())
        ended->Target()->RemoveLiveEffect(ended);
    // Reads the list again, as AddEffect keeps no copy: a tag that was no longer in it would stay
    // on the monster.
    if (monster)
        for (const Symbol tag : SafeRead::ListSymbol(Data(), "tags"_sym))
            monster->RemoveDynamicTag(tag, *this);
}

}
