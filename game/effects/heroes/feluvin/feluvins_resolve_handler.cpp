/*
 * Finds an escort in the formation, puts three effects on it and scales them by resolve, a count
 * of boss respawns. FollowEscort does the search when the effect is added and again when an escort
 * changes slots; Accompany takes the escort over and LeaveEscort undoes that. Respawns and area
 * changes alter resolve, and UpdateBonuses then carries it to the effects and to the escort's
 * health. ownHealth is the base of that health, so it is read before the first update and written
 * back at the end.
 */
#include "game/effects/heroes/feluvin/feluvins_resolve_handler.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/hud/active_hero_ui_overlay.h"

namespace game
{

using engine::Utils::FormatBigNumber;

namespace
{

constexpr std::int32_t healthEffect = 538, protectionEffect = 539, damageEffect = 540;
constexpr std::int32_t portrait = 7104;
constexpr std::int32_t areasPerRespawn = 50; // a boss respawns once more after each of them

}

void FeluvinsResolveHandler::AddEffect()
{
    using H = FeluvinsResolveHandler;
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->MonsterRespawned, Bind<&H::MonsterRespawned>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    respawnIteration = currentIteration = 0;
    // resolve has to be counted first: FollowEscort may reach UpdateBonuses through Accompany, and
    // that scales the new effects by it.
    CountResolve();
    FollowEscort();
}

void FeluvinsResolveHandler::RemoveEffect()
{
    LeaveEscort();
}

// --- The escort. Each area may bring another one.

void FeluvinsResolveHandler::SlotChanged(ActiveCampaignData&, Hero& moved, FormationSlot*, FormationSlot*)
{
    if (moved.IsEscort())
        FollowEscort();
}

// Keeps the current escort as long as it has a slot. Otherwise it is dropped and the first one in
// slot order is taken; if there is none, escort stays null and UpdateBonuses returns early.
void FeluvinsResolveHandler::FollowEscort()
{
    if (escort && escort->Slot())
        return WatchSlot(); // the escort may have changed slots
    LeaveEscort();
    for (FormationSlot* const slot : formation->Slots())
        if (Hero* const found = slot->GetHero(); found && found->IsEscort() && found->Slot())
            return Accompany(*found);
}

void FeluvinsResolveHandler::Accompany(Hero& found)
{
    escort = &found;
    // Saved before UpdateBonuses writes a raised value into EscortHealth. Read any later, the
    // bonus would count as the escort's own health.
    ownHealth = found.EscortHealth;
    found.SetOverrideHeroPortraitGraphic(portrait);
    WatchSlot();
    const auto begin = [&](std::int32_t id) {
        return Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(id), found, {.Owner = &found, .Source = &found});
    };
    health = begin(healthEffect);
    protection = begin(protectionEffect);
    damage = begin(damageEffect);
    UpdateBonuses();
}

void FeluvinsResolveHandler::WatchSlot()
{
    // Without this an escort that has moved would leave a subscription behind on its former slot.
    atEscort.Clear();
    atEscort(escort->Slot()->OnSlotHeroChange, Bind<&FeluvinsResolveHandler::ShowAttackBar>(this));
}

void FeluvinsResolveHandler::LeaveEscort()
{
    atEscort.Clear();
    for (Ref<Effect>* const effect : {&health, &protection, &damage})
        End(*effect);
    const Weak<Hero> left = std::exchange(escort, nullptr);
    if (!left || !left->Controller())
        return;
    left->SetOverrideHeroPortraitGraphic({});
    left->EscortHealth = ownHealth;
    // The current health may still include the bonus, so it is cut down: with an own health of
    // 600, 900 becomes 600 while 400 stays.
    if (left->Health() > ownHealth && left->Type() == HeroType::Escort)
        left->SetHealth(ownHealth);
}

void FeluvinsResolveHandler::ShowAttackBar(FormationSlot& slot) const
{
    if (slot.GetHero() == escort && !gameInstance->IsHeadless())
        slot.HeroUIOverlay().ShowAttackBar();
}

// --- His resolve

void FeluvinsResolveHandler::CountResolve()
{
    // Subtracting one leaves the highest area itself out: at 150, 149 / 50 gives 2 bosses, at 151
    // it gives 3. The first boss stands for one respawn, the second for two and so on, so 3 bosses
    // make 3 * 4 / 2 = 6.
    const std::int32_t bosses = std::max(0, activeCampaign->HighestAvailableAreaLevel() - 1) / areasPerRespawn;
    respawnArea = areasPerRespawn * bosses;
    resolve = bosses * (bosses + 1) / 2 + respawnIteration;
}

void FeluvinsResolveHandler::UpdateBonuses()
{
    if (!escort)
        return;
    if (health) {
        health->SetStaticBonusMult(resolve);
        // Starts from ownHealth, not from the present EscortHealth, so repeated updates replace
        // the bonus instead of piling it up.
        escort->EscortHealth = ownHealth + static_cast<std::int32_t>(health->GetSampleEffectAmount());
    }
    if (protection)
        protection->SetStaticBonusMult(resolve + 1);
    // This multiplier compounds: 1 at resolve 0, 1.25 at 1 and 1.5625 at 2, while the other two
    // grow by one per respawn.
    if (damage)
        damage->SetStaticBonusMult(Quad::Pow(1.25, resolve));
    effect->FireDescriptionUpdated();
}

void FeluvinsResolveHandler::MonsterRespawned(ActiveCampaignData&, Monster&, std::int32_t iteration)
{
    if (!escort)
        return;
    currentIteration = iteration;
    effect->FireDescriptionUpdated();
    FormationSlot* const slot = escort->Slot();
    const std::int32_t area = activeCampaign->CurrentAreaID();
    if (area == activeCampaign->HighestAvailableAreaLevel() && (respawnArea < area || respawnIteration < iteration)) {
        respawnArea = area;
        respawnIteration = iteration;
        ++resolve;
        UpdateBonuses();
        if (slot && escort->Alive())
            slot->DoLevelUpFlare();
    }
    // Comes after UpdateBonuses, so that MaxHealth is read with the new bonus in place. Respawns
    // that raised nothing heal him, too.
    if (slot && escort->Alive())
        slot->HealHero(escort->MaxHealth() - escort->Health());
}

void FeluvinsResolveHandler::AreaChanged()
{
    currentIteration = 0;
    CountResolve();
    UpdateBonuses();
    // UpdateBonuses returns before its own notice when there is no escort, but the line about
    // respawns left changes even then.
    effect->FireDescriptionUpdated();
}

std::string FeluvinsResolveHandler::GetEffectDescription() const
{
    std::string text;
    if (escort && protection && damage)
        text = base::Concat(Text("total_repawns"_sym, "Total Respawns"), ": ", FormatBigNumber(resolve), "\n",
            Text("quisselmars_total_health"_sym, "Quisselmar's Total Health"), ": ",
            FormatBigNumber(escort->MaxHealth()), "\n",
            Text("quisselmars_damage_reduction"_sym, "Quisselmar's Damage Reduction"), ": ",
            FormatBigNumber(protection->GetSampleEffectAmount()), "\n",
            Text("quisselmars_global_damage_buff"_sym, "Quisselmar's Global Damage Buff"), ": ",
            FormatBigNumber(damage->GetSampleEffectAmount()), "%");
    const AreaLevel* const area = activeCampaign->CurrentArea();
    // In area 150 there are 150 / 50 = 3 respawns; with a current iteration of 1, the text says 2.
    if (area && area->IsBossArea() && area->Level() == activeCampaign->HighestAvailableAreaLevel())
        text += base::Concat("\n", Text("respawns_left_this_encounter"_sym, "Respawns Left This Encounter"), ": ",
            area->Level() / areasPerRespawn - currentIteration);
    return text;
}

}
