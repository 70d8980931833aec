/*
 * Turns the rules of the adventure and area into what a hero may do: whether he is allowed,
 * whether he is blocked, which graphics lie over his portrait and which extra effects he carries.
 * UpdateFromGameRules settles the allowed heroes and upgrades; UpdateHeroBlocked compares a hero's
 * old and new state, acts on a change and passes it on to heroes who depend on him. SetNewArea
 * runs blocks first, then forced heroes, then added effects. The records portraitOverlays and
 * addedEffects remember what was put on a hero, so that it can be taken off again.
 */
#include "engine/core/util/utils_collections.h"
#include "engine/display/graphic_factory.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"

// The adventure's and its areas' rules for heroes: who is blocked, what portraits show, which effects heroes get.
namespace game
{

using engine::Utils::Contains;

namespace
{

// The result of all restrictions for a hero in general, and the portrait graphics for both cases.
struct Verdict {
    bool Allowed = true;
    std::vector<std::int32_t> AllowedPortraits;
    std::vector<std::int32_t> BlockedPortraits;

    // Returns whether the entry admits the hero and notes the graphic that the entry has for that
    // answer, if it has one. The two lists are kept apart because the final verdict, not the
    // single answer, decides which of them is shown.
    bool Ask(const AllowedHeroesInfo& entry, const Hero& hero)
    {
        const bool admits = entry.IsHeroAvailable(hero);
        if (const auto& portrait = admits ? entry.AllowedPortrait : entry.BlockedPortrait)
            (admits ? AllowedPortraits : BlockedPortraits).push_back(*portrait);
        return admits;
    }
};

// WithoutSlots leaves out the entries that are bound to certain slots.
enum class Entries { All, WithoutSlots };

// One entry of the allowed heroes must admit the hero, and all of the blocked ones.
Verdict Judge(const GameRules& rules, const Hero& hero, Entries which)
{
    Verdict verdict;
    const auto counts = [&](const AllowedHeroesInfo& entry) { return which == Entries::All || !entry.SlotTargets; };
    if (!rules.AllowedHeroes.empty()) {
        // An empty list allows everyone, but once it has entries a hero needs one that admits him,
        // so the verdict starts at false here.
        verdict.Allowed = false;
        // The loop goes on after the first entry that admits the hero, since later ones may add
        // graphics too.
        for (const Ref<AllowedHeroesInfo>& entry : rules.AllowedHeroes)
            if (counts(*entry) && verdict.Ask(*entry, hero))
                verdict.Allowed = true;
        // The blocked entries are not asked for a hero who has failed already, so they add no
        // graphics for him.
        if (!verdict.Allowed)
            return verdict;
    }
    // IsHeroAvailable has the same sense here as above: true lets the hero pass. If one of two
    // entries passes him and the other doesn't, he is blocked.
    for (const Ref<AllowedHeroesInfo>& entry : rules.BlockedHeroes)
        if (counts(*entry) && !verdict.Ask(*entry, hero))
            verdict.Allowed = false;
    return verdict;
}

// Adding and removing each build their own source, so both sides must pass the same graphic and
// the same party.
OverlaySource PortraitOverlay(std::int32_t graphicID, QuellaneGameInstance* party)
{
    OverlaySource source(Json{}, party);
    source.Graphic = engine::GraphicFactory::Instance().GetGraphicDefByID(graphicID);
    source.ShowFlags = OverlayShowFlags::Portrait;
    return source;
}

}

// --- Who may be bought

// The hero, and all heroes who may be allowed because he is.
std::vector<Hero*> UserInstanceHeroHandler::WithDependants(Hero& hero) const
{
    std::vector<Hero*> heroes{&hero};
    // The list grows while it is walked, so it is read by index; push_back may move the elements.
    // Contains ends cycles: if 1 names 2 and 2 names 1, the walk from 1 stops with two heroes.
    for (std::size_t i = 0; i < heroes.size(); ++i)
        for (const std::int32_t id : HeroDef::ForceAllowDependants(heroes[i]->Def().ID))
            if (Hero* const dependant = Account().GetHeroByID(id); dependant && !Contains(heroes, dependant))
                heroes.push_back(dependant);
    return heroes;
}

// Works in two passes over the same heroes: the first brings allowedHeroes and allowedUpgrades up
// to date, the second asks CanPurchaseHero and changes slots and portraits. Without a hero it
// covers the whole account, otherwise the changed one and his dependants.
void UserInstanceHeroHandler::UpdateFromGameRules(Hero* changed)
{
    const GameRules* const rules = GameInstance().Controller() ? Rules() : nullptr;
    if (!rules)
        return;
    // The verdicts come first, since some heroes are allowed because of others.
    const std::vector<Hero*> heroes = changed ? WithDependants(*changed) : Account().Heroes();
    std::vector<Verdict> verdicts;
    for (const Hero* const hero : heroes) {
        const std::int32_t id = hero->Def().ID;
        // One verdict is pushed for each hero, so that verdicts[i] belongs to heroes[i] in the
        // second pass.
        verdicts.push_back(Judge(*rules, *hero, Entries::All));
        if (verdicts.back().Allowed)
            allowedHeroes.Add(id);
        else
            allowedHeroes.Remove(id);
        // A disabled upgrade stays out even if it is on by default or also listed as enabled.
        for (const UpgradeDef* const upgrade : OstvarsGameDataSet::Instance().GetUpgradesByHeroId(id))
            if ((upgrade->IsDefaultEnabled || Contains(rules->EnabledUpgrades, upgrade->ID))
                && !Contains(rules->DisabledUpgrades, upgrade->ID))
                allowedUpgrades.Add(upgrade->ID);
            else
                allowedUpgrades.Remove(upgrade->ID);
    }
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        Hero& hero = *heroes[i];
        // This answer may differ from the hero's own verdict, and it is the one that decides about
        // the slot and the choice of portraits.
        const bool allowed = CanPurchaseHero(hero.Def().ID, true);
        ParentUser().EventDispatcher().FireHeroChanged(hero);
        FormationSlot* const slot = allowed ? nullptr : SlotHere(&hero);
        // A hero who isn't allowed any more leaves his slot empty.
        if (slot)
            slot->Init(nullptr);
        // Everything recorded is taken off first, so graphics from earlier rules don't stay
        // behind.
        ClearPortraitOverlays(hero);
        for (const std::int32_t graphic : allowed ? verdicts[i].AllowedPortraits : verdicts[i].BlockedPortraits)
            AddPortraitOverlay(hero, graphic);
    }
}

// After a hero has moved, since some restrictions depend on places. Those of single slots don't show on portraits.
void UserInstanceHeroHandler::UpdateBlockedPortraits()
{
    const GameRules* const rules = Rules();
    if (!rules)
        return;
    for (Hero* const hero : Account().Heroes()) {
        const Verdict verdict = Judge(*rules, *hero, Entries::WithoutSlots);
        // Takes off both graphics of each entry without slots, whichever of them was shown.
        // Graphics are then added again by the new verdict; those that only entries with slots
        // have put there stay.
        for (const auto* const entries : {&rules->AllowedHeroes, &rules->BlockedHeroes})
            for (const Ref<AllowedHeroesInfo>& entry : *entries)
                if (!entry->SlotTargets)
                    for (const std::optional<std::int32_t> portrait : {entry->AllowedPortrait, entry->BlockedPortrait})
                        if (portrait)
                            RemovePortraitOverlay(*hero, *portrait);
        for (const std::int32_t graphic : verdict.Allowed ? verdict.AllowedPortraits : verdict.BlockedPortraits)
            AddPortraitOverlay(*hero, graphic);
    }
}

// Keeps at most one overlay for each graphic and hero, so two entries with the same graphic show
// it once.
void UserInstanceHeroHandler::AddPortraitOverlay(Hero& hero, std::int32_t graphicID)
{
    std::vector<std::int32_t>& shown = portraitOverlays[&hero];
    if (Contains(shown, graphicID))
        return;
    shown.push_back(graphicID);
    hero.AddOverlayGraphic(PortraitOverlay(graphicID, &GameInstance()));
}

void UserInstanceHeroHandler::RemovePortraitOverlay(Hero& hero, std::int32_t graphicID)
{
    std::vector<std::int32_t>* const shown = portraitOverlays.Find(&hero);
    // Only a graphic that is in the record is taken off the hero. Overlays that
    // ApplyAddedHeroEffects has put on him are not in it and are left alone.
    if (shown && std::erase(*shown, graphicID) > 0)
        hero.RemoveOverlayGraphic(PortraitOverlay(graphicID, &GameInstance()));
}

void UserInstanceHeroHandler::ClearPortraitOverlays(Hero& hero)
{
    if (const std::vector<std::int32_t>* const shown = portraitOverlays.Find(&hero))
        for (const std::int32_t graphicID : std::vector(*shown))
            RemovePortraitOverlay(hero, graphicID);
}

// --- Who is blocked

void UserInstanceHeroHandler::UpdateHeroBlocked(Hero& hero)
{
    // Collects the dependants already visited in this run, so that heroes who depend on each other
    // don't recurse without end.
    Set<std::int32_t> updated;
    UpdateHeroBlocked(hero, updated);
}

void UserInstanceHeroHandler::UpdateHeroBlocked(Hero& hero, Set<std::int32_t>& updated)
{
    QuellaneGameInstance& party = GameInstance();
    const GameRules* const rules = Rules();
    if (!rules)
        return;
    // Has to be read before the two updates below, which change the blocks that it looks at.
    const bool wasBlocked = hero.IsBlocked(&party);
    const bool canPut = HeroCanPutInFormation(&hero, true);
    hero.UpdateBlocked(&party, "blocked_by_hero_handler"_sym, !canPut, nullptr, false);
    // The area has a key of its own, so its block is set and lifted apart from that of the
    // handler.
    if (AreaHeroesBlocked* const byArea = rules->HeroesBlockedByArea)
        hero.UpdateBlocked(&party, "blocked_by_area"_sym, byArea->HeroBlockedAtArea(*party.Controller(), hero),
            &byArea->BlockInfo, false);
    // The two flags are opposites, so unequal values mean no change: blocked before (true) and
    // still not placeable (false) returns here. Equal values mean a flip, such as blocked before
    // and placeable now, both true.
    if (wasBlocked != canPut)
        return; // as before
    if (InInstance(hero)) {
        if (canPut)
            ClearAddedEffects(hero.Def().ID, AddedEffectType::BlockedHeroEffect);
        else
            BecameBlocked(hero);
    }
    for (const std::int32_t id : HeroDef::ForceAllowDependants(hero.Def().ID))
        if (updated.Add(id))
            if (Hero* const dependant = Account().GetHeroByID(id)) {
                // The dependant's allowed state is renewed before his block is judged, since it
                // may rest on the hero who has just changed.
                UpdateFromGameRules(dependant);
                UpdateHeroBlocked(*dependant, updated);
            }
}

// Expects rules to exist and doesn't check; UpdateHeroBlocked has returned already if there are
// none. Empties the hero's slot unless the rules let blocked heroes stay, then gives him the
// effects meant for blocked heroes.
void UserInstanceHeroHandler::BecameBlocked(Hero& hero)
{
    const GameRules& rules = *Rules();
    FormationSlot* const slot = rules.CanFieldBlockedOstvars() ? nullptr : SlotHere(&hero);
    if (slot)
        slot->Init(nullptr);
    if (!rules.HeroesBlockedByArea)
        return;
    for (const std::int32_t id : rules.HeroesBlockedByArea->BlockedHeroEffects)
        if (EffectDef* const definition = OstvarsGameDataSet::Instance().GetEffectDefByID(id)) {
            const Ref<Effect> effect = New<Effect>(
                GameInstance().Controller(), &GameInstance().GetActiveCampaignData(), definition, &hero, true);
            effect->SetOwner(&hero);
            // The type lets UpdateHeroBlocked find and end just these effects once the hero can be
            // placed again.
            AddEffect(hero, effect, AddedEffectType::BlockedHeroEffect);
        }
}

void UserInstanceHeroHandler::ClearBlocks(Hero& hero)
{
    // These are the keys that UpdateHeroBlocked sets. A further key there has to be lifted here as
    // well.
    for (const Symbol key : {"blocked_by_hero_handler"_sym, "blocked_by_area"_sym})
        hero.UpdateBlocked(&GameInstance(), key, false, nullptr, false);
    // Drops the record as a whole instead of graphic by graphic; the next AddPortraitOverlay for
    // this hero starts with an empty list.
    portraitOverlays.Remove(&hero);
    if (UserInstanceData* const record = GameInstance().InstanceUserData())
        hero.RemoveOverlaysForInstance(*record);
}

// --- A new area

void UserInstanceHeroHandler::SetNewArea(AreaLevel& area, OstvarsGameController& controller)
{
    const GameRules* const rules = Rules();
    if (!rules)
        return;
    // An active party checks all heroes of the account, another one only those in it. The loop
    // runs over a copy, so it holds even if an update changes the list.
    for (Hero* const hero : std::vector(GameInstance().IsActiveInstance() ? Account().Heroes() : heroesInInstance))
        UpdateHeroBlocked(*hero);
    controller.ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);

    if (ForceUseHeroes* const forced = rules->ForceUseHeroesInfo; forced && forced->GetChangeAtArea(area.Level()))
        for (const std::int32_t id : forced->GetHeroIDs(&GameInstance())) {
            Hero* const hero = Account().GetHeroByID(id);
            // A hero who already holds his seat is not swapped in again.
            if (hero && GetHeroInSeat(hero->Def().SeatID) != hero)
                SwapInHero(*hero, false);
        }
    if (HeroEffectsByArea* const added = rules->AddedHeroEffects;
        added && added->SetNewAreaAndCheckForChange(area.Level()))
        ApplyAddedHeroEffects(*added, controller);
}

void UserInstanceHeroHandler::ApplyAddedHeroEffects(HeroEffectsByArea& rule, OstvarsGameController& controller)
{
    // The effects of the previous change end first. If the rule has no current change, nothing
    // follows them.
    ClearAddedEffects(AddedEffectType::SeatOrHeroAdditionalEffect);
    Dictionary<std::int32_t, std::vector<std::int32_t>> effectsByHero;
    // Appends without looking for duplicates. If a hero gets 10 and 11 through his seat and 11 by
    // his own id, his list is 10, 11, 11, and 11 is applied twice.
    const auto give = [&](std::int32_t heroID, const std::vector<std::int32_t>& effects) {
        std::vector<std::int32_t>& given = effectsByHero[heroID];
        given.insert(given.end(), effects.begin(), effects.end());
    };
    if (const HeroEffects* const change = rule.CurrentChange()) {
        // Effects by seat reach only owned heroes who are in this party, while those by hero id
        // below are given without that check.
        for (const auto& [seat, effects] : change->EffectsBySeat)
            for (const Hero* const hero : Account().GetHeroesOwnedBySeatID(seat))
                if (InInstance(*hero))
                    give(hero->Def().ID, effects);
        for (const auto& [heroID, effects] : change->EffectsByHero)
            give(heroID, effects);
    }
    for (const auto& [heroID, effects] : effectsByHero) {
        Hero* const hero = Account().GetHeroByID(heroID);
        // An id without a hero in the account yields an empty list and is passed over.
        for (const std::int32_t id : hero ? effects : std::vector<std::int32_t>()) {
            EffectDef* const definition = OstvarsGameDataSet::Instance().GetEffectDefByID(id);
            if (!definition)
                continue;
            // The owner's name and the owner are set before AddEffect, because that applies the
            // effect at once.
            const Ref<Effect> effect = New<Effect>(&controller, &controller.ActiveCampaign(), definition, hero, true);
            if (!rule.FromName.empty())
                effect->OverrideOwnerName(rule.FromName);
            // This overlay carries no party and isn't recorded in portraitOverlays.
            // ClearAddedEffects takes it off with the same null party.
            if (rule.PortraitOverlay)
                hero->AddOverlayGraphic(PortraitOverlay(definition->GraphicId, nullptr));
            if (rule.OwnedByHero)
                effect->SetOwner(hero);
            AddEffect(*hero, effect, AddedEffectType::SeatOrHeroAdditionalEffect);
        }
    }
    controller.ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void UserInstanceHeroHandler::AddEffect(Hero& hero, Ref<Effect> effect, AddedEffectType type)
{
    // Recorded under the hero's id before it is applied, so that ClearAddedEffects can find it
    // later.
    addedEffects[hero.Def().ID].push_back({effect, type});
    effect->CheckRequirementsAndApply();
}

void UserInstanceHeroHandler::ClearAddedEffects(AddedEffectType type)
{
    // The other overload shortens a hero's list but keeps his key, so the dictionary itself isn't
    // changed by it during this loop.
    for (const auto& [heroID, effects] : addedEffects)
        ClearAddedEffects(heroID, type);
}

void UserInstanceHeroHandler::ClearAddedEffects(std::int32_t heroID, AddedEffectType type)
{
    std::vector<AddedEffect>* const effects = addedEffects.Find(heroID);
    if (!effects)
        return;
    // Moves the effects to keep to the front, in their order, and returns the rest. Clearing type
    // A from A, B, A leaves B in front and two entries to remove.
    const auto ended
        = std::ranges::stable_partition(*effects, [&](const AddedEffect& added) { return added.Type != type; });
    // The ended effects are copied and erased from the record before they are unapplied, so
    // whatever that sets off no longer finds them there.
    const std::vector<AddedEffect> removed(ended.begin(), ended.end());
    effects->erase(ended.begin(), ended.end());
    Hero* const hero = Account().GetHeroByID(heroID);
    const GameRules* const rules = Rules();
    // Only this type comes with overlays, and the current rules tell whether it has them; that
    // isn't stored with the effect.
    const bool hasOverlays = type == AddedEffectType::SeatOrHeroAdditionalEffect && rules && rules->AddedHeroEffects
        && rules->AddedHeroEffects->PortraitOverlay;
    for (const AddedEffect& added : removed) {
        added.Effect->UnApplyDestroy();
        if (hero && hasOverlays)
            hero->RemoveOverlayGraphic(PortraitOverlay(added.Effect->Def().GraphicId, nullptr));
    }
}

// --- Heroes who stand in the formation

std::vector<Hero*> UserInstanceHeroHandler::GetHeroesWithEffectKey(Symbol key) const
{
    std::vector<Hero*> heroes;
    // Benched heroes don't count, and the result keeps the order of heroesInInstance.
    std::ranges::copy_if(heroesInInstance, std::back_inserter(heroes),
        [&](Hero* hero) { return !hero->Benched() && hero->EffectKeys().HasEffect(key, ParentMode::IncludeParents); });
    return heroes;
}

// Returns null if no hero in the formation besides the excepted one has a base attack. With equal
// damage the first one stays: 50, 20, 20 gives the second hero.
Hero* UserInstanceHeroHandler::GetLowestDamageHeroInFormation(const Hero* except) const
{
    Hero* lowest = nullptr;
    Quad least;
    for (Hero* const hero : heroesInInstance)
        if (hero != except && !hero->Benched() && hero->BaseAttack())
            if (const Quad damage = hero->AttackDamage(*hero->BaseAttack()); !lowest || damage < least) {
                lowest = hero;
                least = damage;
            }
    return lowest;
}

// Heroes that take over the highest damage don't count themselves.
Hero* UserInstanceHeroHandler::GetHighestDamageHeroInFormation() const
{
    // If every candidate is such a taker, the result is null, so callers have to expect that.
    const std::vector<Hero*> takers = GetHeroesWithEffectKey("use_highest_formation_dmg"_sym);
    Hero* highest = nullptr;
    Quad most;
    for (Hero* const hero : heroesInInstance)
        if (!hero->Benched() && hero->BaseAttack() && !Contains(takers, hero))
            if (const Quad damage = hero->AttackDamage(*hero->BaseAttack()); !highest || damage > most) {
                highest = hero;
                most = damage;
            }
    return highest;
}

}
