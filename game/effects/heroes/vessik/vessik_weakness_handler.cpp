/*
 * Gives each slot of the formation a buff that grows with kills and shrinks with distance from the
 * hero. Kills and area changes go through SetStacks, which limits the count and refreshes the
 * buffs if it changed; a move of the hero or a new amount of the key refreshes them directly.
 * UpdateBuffs keeps one effect for each slot and changes its amount in place.
 */
#include "game/effects/heroes/vessik/vessik_weakness_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void VessikWeaknessHandler::AddEffect()
{
    using H = VessikWeaknessHandler;
    // The key's target is the hero here. The callbacks rely on it, so nothing listens without one.
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    if (!hero)
        return;
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::KeyChanged>(this));
    // Nothing is carried over if the effect is added again.
    stacks = 0;
    buffs.Clear();
    UpdateBuffs();
}

// The path finder counts also while he is dead, else a kill would take stacks away.
std::int32_t VessikWeaknessHandler::MaxStacks() const
{
    const EffectKey* const more
        = hero->EffectKeys()
              .GetEffectsByKey("vessik_weakness_path_finder"_sym, ParentMode::DontIncludeParents)
              .FirstOrDefault();
    // A negative amount counts as 0. The wide type keeps the product below from overflowing: 25
    // stacks with 30 percent more give 25 * 130 / 100, which is cut to 32.
    const std::int64_t percent = more ? std::max(0, SafeRead::Int(more->Data(), "amount"_sym, 100)) : 0;
    return static_cast<std::int32_t>(SafeRead::Int(Data(), "max_stacks"_sym, 25) * (100 + percent) / 100);
}

Quad VessikWeaknessHandler::GetTotalBuffPercent() const
{
    // Stacks multiply instead of adding up. With an amount of 100, 10 per stack and two stacks, 2
    // * 1.1 * 1.1 - 1 gives 142 percent.
    const Quad first = 1 + effectKey->GetDefaultComputedAmount() / 100;
    const Quad each = 1 + SafeRead::Quad(Data(), "amount_per_stack"_sym, 10) / 100;
    return 100 * (first * Quad::Pow(each, stacks) - 1);
}

void VessikWeaknessHandler::SetStacks(std::int32_t to)
{
    // The inner max keeps the upper limit from falling below the lower one, which std::clamp does
    // not allow.
    to = std::clamp(to, 0, std::max(0, MaxStacks()));
    // A kill at the maximum leaves the count as it was, and the buffs are then not touched.
    if (std::exchange(stacks, to) != to)
        UpdateBuffs();
}

void VessikWeaknessHandler::MonsterKilled()
{
    if (!hero->Benched())
        SetStacks(stacks + 1);
}

void VessikWeaknessHandler::SlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        UpdateBuffs();
}

void VessikWeaknessHandler::KeyChanged(EffectKeyCollection&, EffectKey& key)
{
    if (&key == effectKey)
        UpdateBuffs();
}

void VessikWeaknessHandler::UpdateBuffs()
{
    constexpr std::int32_t buffID = 756;
    if (!hero->Slot()) {
        // A benched hero has no slot to measure from, so all buffs end; the emptied map lets the
        // next refresh begin new ones.
        for (auto& [slot, buff] : std::exchange(buffs, {}))
            End(buff);
        return;
    }
    const FormationDef::Distances& distances = formation->Def()->GetSlotDistances(*hero->Slot()->SlotDef());
    constexpr std::int32_t unreachable = 10;
    const Quad total = GetTotalBuffPercent(), rest = 1 - SafeRead::Quad(Data(), "reduction_per_slot"_sym, 25) / 100;
    for (FormationSlot* const slot : formation->Slots()) {
        // The hero's own slot and those at distance 1 get the full amount. With a reduction of 25,
        // distance 2 gets 75 percent of it and distance 3 gets 56.25. A slot without a known
        // distance counts as 10 away, which leaves about 7.5 percent.
        const Quad percent = total * Quad::Pow(rest, std::max(0, distances.Get(slot->SlotDef(), unreachable) - 1));
        if (const Ref<Effect> buff = buffs.Get(slot))
            buff->BaseEffectKey().SetEffectAmount(percent);
        else
            buffs[slot] = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(buffID), *slot,
                {.Amount = percent, .Owner = hero, .Source = hero, .IsUserAction = true});
    }
}

}
