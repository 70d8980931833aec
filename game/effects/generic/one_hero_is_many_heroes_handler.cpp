/*
 * Turns one hero into another of his listed persons by rereading his definition, looks and
 * upgrades in place. Events and the trigger don't switch at once: they leave a wish in `next` or
 * ask for an upgrade check, and Pass carries it out on a frame event. A switch runs from SwitchTo
 * through BecomeActive to UpdateUpgrades, which applies the effects of the active person and takes
 * back those of the others. `active` stays -1 until the first switch.
 */
#include "game/effects/generic/one_hero_is_many_heroes_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_trigger_handler.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t mirrickAndWeffel = 64; // the account remembers who of them was active

}

void OneHeroIsManyHeroesHandler::AddEffect()
{
    using H = OneHeroIsManyHeroesHandler;
    // Leaves the trigger null, which is why RemoveEffect checks it.
    if (!hero || hero->Def().AllHeroes.empty())
        return;
    effectsOf = SafeRead::ListListInt(Data(), "hero_effect_ids"_sym);
    listen(UserEvents().HeroClaimed, Bind<&H::HeroClaimed>(this));
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::EffectKeyAdded>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::HeroSkinChanged>(this));
    listen(campaignEvents->UpgradePurchased, Bind<&H::UpgradePurchased>(this));
    trigger = New<EffectTriggerHandler>(controller, *effect, parentEffectKeyHandler);
    trigger->OnTrigger.Add(Bind<&H::Triggered>(this));
    trigger->Activate(SafeRead::GetSymbol(Data(), "effect_trigger"_sym));
    // `active` outlives RemoveEffect, so a hero whose effect is added again returns to his last
    // person. The first time, max turns -1 into 0.
    if (hero->Owned)
        SwitchSoon(hero->Def().ID == mirrickAndWeffel ? StatHandler().MirrickWeffelActiveIndex : std::max(active, 0));
}

void OneHeroIsManyHeroesHandler::RemoveEffect()
{
    // Drops the waiting wish as well, so no switch happens after the effect is gone.
    untilPass.Clear();
    next.reset();
    if (trigger)
        trigger->Deactivate();
}

// --- Wishes

void OneHeroIsManyHeroesHandler::SwitchSoon(std::int32_t to)
{
    if (next)
        return;
    // A remembered index may not fit the list: with two persons, 5 becomes 1.
    next = std::clamp(to, 0, static_cast<std::int32_t>(hero->Def().AllHeroes.size()) - 1);
    UpdateUpgradesSoon();
}

void OneHeroIsManyHeroesHandler::UpdateUpgradesSoon()
{
    // Several requests before the next pass share one subscription and so one update.
    if (untilPass.IsEmpty())
        untilPass(engine::EnterFrameManager::Instance(), Bind<&OneHeroIsManyHeroesHandler::Pass>(this));
}

void OneHeroIsManyHeroesHandler::Pass()
{
    // A wish for the person who is already active takes the other branch and just checks the
    // upgrades. A real switch needs no extra check, as BecomeActive does it.
    if (next && *next != active) {
        SwitchTo(*next);
        next.reset(); // only now: a switch can't ask for another one
    } else {
        next.reset();
        UpdateUpgrades(); // may ask for a switch
    }
    // If the upgrade check asked for a switch, the subscription stays and the next pass performs
    // it.
    if (!next)
        untilPass.Clear();
}

void OneHeroIsManyHeroesHandler::Triggered()
{
    // With three persons the order is 0, 1, 2, 0. Before the first switch, -1 leads to 0.
    SwitchSoon((active + 1) % static_cast<std::int32_t>(hero->Def().AllHeroes.size()));
}

void OneHeroIsManyHeroesHandler::HeroClaimed(Hero& claimed)
{
    if (claimed.Def().ID == hero->Def().ID)
        SwitchSoon(0);
}

void OneHeroIsManyHeroesHandler::EffectKeyAdded(EffectKeyCollection&, EffectKey& key)
{
    // A listed effect may belong to a person who isn't active, so its arrival calls for a check
    // that can take it back.
    if (key.ParentEffect().Owner() == hero && IsListed(key.ParentEffect().Def().ID))
        UpdateUpgradesSoon();
}

void OneHeroIsManyHeroesHandler::UpgradePurchased(ActiveCampaignData&, UpgradeDef& upgrade)
{
    // One effect outside the lists is enough to ask for a check. An upgrade with listed effects
    // alone asks for nothing here, as their keys arrive through EffectKeyAdded.
    if (upgrade.HeroID == hero->Def().ID
        && std::ranges::any_of(upgrade.EffectDefs, [this](const Ref<EffectDef>& def) { return !IsListed(def->ID); }))
        UpdateUpgradesSoon();
}

// --- The switch

void OneHeroIsManyHeroesHandler::SwitchTo(std::int32_t to)
{
    // The first switch has no person to leave, so neither switch event is fired for it.
    const std::int32_t from = std::exchange(active, to);
    if (from >= 0)
        campaignEvents->FireOneHeroIsManyHeroesPreSwitch(*hero, from, to);
    BecomeActive();
    if (from >= 0)
        campaignEvents->FireOneHeroIsManyHeroesPostSwitch(*hero, from, to);
    if (hero->Def().ID != mirrickAndWeffel)
        return;
    StatHandler().MirrickWeffelActiveIndex = active;
    StatHandler().StatChanged("MirrickWeffelActiveIndex"_sym);
}

void OneHeroIsManyHeroesHandler::BecomeActive()
{
    HeroDef& def = hero->Def();
    const Json common = def.BaseHeroDef->Data, own = def.AllHeroes[static_cast<std::size_t>(active)]->Data;
    def.ReadData(common); // what the last one had of his own
    // Has to follow the common data, so that this person's own values win where both set the same
    // one.
    def.ReadData(own);
    def.AllDataLoaded();
    AnimationSequencesDef::CopyFromTo(def.AnimationFrames, hero->AnimationFrames());
    hero->ClearTags();
    UserEvents().FireHeroChanged(*hero);
    ShowLooks();
    if (FormationSlot* const slot = hero->Slot())
        slot->Init(hero);
    hero->UpdateBaseAttack();

    // Read before the upgrades change, because they may replace the ultimate attack. The attack is
    // fetched again afterwards, and the remaining time is carried over to it, so switching doesn't
    // shorten the wait.
    const float cooldown = hero->UltimateAttack() ? hero->UltimateAttack()->CooldownTimer() : 0;
    UpdateUpgrades();
    AttackDef* const ultimate = hero->UltimateAttack();
    if (cooldown <= 0 || !ultimate)
        return;
    ultimate->Activate(cooldown);
    campaignEvents->FireHeroUltimateAttackTimerChanged(*hero, ultimate);
}

void OneHeroIsManyHeroesHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        ShowLooks();
}

void OneHeroIsManyHeroesHandler::ShowLooks()
{
    const HeroSkinDef* const skin = hero->SkinDef();
    if (!skin) {
        hero->SetOverrideHeroGraphic({});
        hero->SetOverrideHeroPortraitGraphic({});
        return;
    }
    const auto looks = SafeRead::ListDictStrObj(skin->Properties, "many_heros_is_one_graphics"_sym);
    // A skin can change before the first switch, while `active` is still -1, and it may list fewer
    // looks than there are persons.
    if (active < 0 || active >= std::ssize(looks))
        return;
    const Json* const look = looks[static_cast<std::size_t>(active)];
    hero->SetOverrideHeroGraphic(SafeRead::Int(look, "base_graphic_id"_sym));
    hero->SetOverrideHeroPortraitGraphic(SafeRead::Int(look, "portrait_graphic_id"_sym));
}

bool OneHeroIsManyHeroesHandler::IsListed(std::int32_t id, std::optional<std::int32_t> person) const
{
    // With the lists {10} and {20}, id 20 is found for person 1 and for no given person, but not
    // for person 0. cmp_equal compares signed with unsigned correctly, so a person of -1 matches
    // no index.
    for (std::size_t i = 0; i < effectsOf.size(); ++i)
        if ((!person || std::cmp_equal(*person, i)) && engine::Utils::Contains(effectsOf[i], id))
            return true;
    return false;
}

void OneHeroIsManyHeroesHandler::UpdateUpgrades()
{
    if (active < 0)
        return;
    // Collected first and held by reference, since applying or removing an effect may change the
    // hero's collections during the walk.
    std::vector<Ref<Effect>> effects;
    for (const std::int32_t upgrade : hero->PurchasedUpgradeIDs())
        for (Effect* const granted : hero->GetEffectsForUpgradeId(upgrade, true))
            effects.push_back(granted);
    for (const Ref<Effect>& granted : effects) {
        const std::int32_t id = granted->Def().ID;
        // With the lists {10} and {20} and person 1 active, 20 is applied if it wasn't, 10 is
        // taken back if it was active, and an unlisted 30 is left alone.
        const bool isOwn = IsListed(id, active);
        if (isOwn && !granted->EffectActive())
            granted->CheckRequirementsAndApply();
        else if (!isOwn && granted->EffectActive() && IsListed(id))
            granted->UnApply();
    }
}

}
