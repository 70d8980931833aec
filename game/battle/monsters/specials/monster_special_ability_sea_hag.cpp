/*
 * Answers the monster's attacks on heroes with a saving throw. A living hero who fails it is
 * stunned by effect 359, and one who fails while remembered as stunned is killed. Only one hero is
 * remembered at a time, so stunning another ends the earlier stun.
 */
#include "game/battle/monsters/specials/monster_special_ability_sea_hag.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

void MonsterSpecialAbilitySeaHag::Activate(const Json& details)
{
    if (controller->Inited())
        listen(controller->ActiveCampaign().EventDispatcher().HeroAttacked,
            Bind<&MonsterSpecialAbilitySeaHag::TryStunAndDeathStare>(this));
    minWisForSave = SafeRead::Float(details, "min_wis_save"_sym, 10);
    saveChangePerChunk = SafeRead::Float(details, "wis_save_multiplier"_sym, 10);
    saveChunkSize = SafeRead::Float(details, "wis_save_chunks"_sym, 2);
}

void MonsterSpecialAbilitySeaHag::Deactivate()
{
    listen.Clear();
    EndStun();
}

void MonsterSpecialAbilitySeaHag::EndStun()
{
    currentlyStunnedHero = nullptr;
    // Both members are emptied before the effect is destroyed, so a nested call finds nothing left
    // to end.
    if (const Ref<Effect> ended = std::exchange(activeStunEffect, nullptr))
        ended->UnApplyDestroy();
}

bool MonsterSpecialAbilitySeaHag::Resists(Hero& hero) const
{
    const float wisdom = std::max(0.f, float(hero.StatFromString("wis"_sym)) - minWisForSave);
    // With the defaults, wisdom 14 gives (14 − 10) / 2 = 2 chunks and a 20 percent chance to
    // resist; wisdom of 10 or less gives none. Parts of a chunk count too, and a chunk size of 0
    // means no resistance instead of a division by zero.
    const float chunks = saveChunkSize > 0 ? wisdom / saveChunkSize : 0;
    if (engine::Utils::RandomFloat() < (100 - saveChangePerChunk * chunks) / 100)
        return false;
    hero.PopSlotText(PopTextInfo::DefaultMiss());
    return true;
}

void MonsterSpecialAbilitySeaHag::TryStunAndDeathStare(ActiveCampaignData&, Hero& hero, Monster& attacker)
{
    if (&attacker != source)
        return;
    const bool stunned = currentlyStunnedHero == &hero;
    if (!hero.Alive()) { // the hit itself has killed the hero, who must not be stunned once revived
        if (stunned)
            EndStun();
        return;
    }
    if (Resists(hero))
        return;
    if (stunned) {
        // Forgotten before the kill, so that nothing set off by the death still finds this hero
        // marked as stunned.
        currentlyStunnedHero = nullptr;
        hero.KillHero(true, source.Get());
    }
    EndStun();
    EffectDef* const stun = OstvarsGameDataSet::Instance().GetEffectDefByID(359);
    if (stunned || !stun)
        return;
    activeStunEffect = New<Effect>(controller, source.Get(), stun, &hero);
    activeStunEffect->CheckRequirementsAndApply();
    currentlyStunnedHero = &hero;
}

}
