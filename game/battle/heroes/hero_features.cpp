/*
 * Decides what a hero may do, from the disable_hero_properties keys on it, a freeze, and blockers
 * set from outside. Blockers are kept by party and key, with one more group that holds for all
 * parties; UpdateBlocked changes them and ShowBlocker draws or undoes their graphics.
 * UpdateAllowedFeatures compares the present answers with the stored flags and switches attacks
 * and upgrades when they differ. Pauses of attacks are separate and work by tokens.
 */
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

// Restrictions of a hero by rules, monsters and effects.

// One reason why the hero is blocked, in one party or in all.
class Hero::Blocker : public base::Object
{
public:
    bool InHeroInstance = false; // applies in the party that the hero is in
    bool Shown = false; // in the party on the screen
    // What to draw for the blocker. Without it the hero can still be blocked, but ShowBlocker does
    // nothing.
    std::optional<BlockedSlotInfo> Info;
};

namespace
{

// Used as a key of the blockers beside real party ids, so no party may have this id.
constexpr std::int32_t allParties = -1;

}

bool Hero::AnyKeyForbids(Symbol flag) const
{
    // One key with the flag at exactly 1 is enough; keys can't outvote each other.
    for (EffectKey* key : effects->GetEffectsByKey("disable_hero_properties"_sym, ParentMode::IncludeParents))
        if (SafeRead::Int(key->Data(), flag) == 1)
            return true;
    return false;
}

bool Hero::ShouldApplyUpgrades() const
{
    return !IsBlocked(ActiveGameInstanceId) && !AnyKeyForbids("upgrades_flag"_sym);
}

bool Hero::ShouldApplyDPS() const
{
    // A freeze stops the damage but leaves the upgrades applied, as ShouldApplyUpgrades doesn't
    // ask for it.
    return !IsBlocked(ActiveGameInstanceId) && !Frozen() && !AnyKeyForbids("damage_flag"_sym);
}

bool Hero::ShouldApplyEquipment() const
{
    return !AnyKeyForbids("equipment_flag"_sym);
}

bool Hero::ShouldAllowUlts() const
{
    return !AnyKeyForbids("ults_flag"_sym);
}

bool Hero::Frozen() const
{
    return effects->HasEffect("freeze"_sym, ParentMode::IncludeParents);
}

void Hero::UpdateAllowedFeatures()
{
    // Attacks are settled before the party is looked at, so the flag is right even for a hero
    // without one.
    const bool enabled = !AnyKeyForbids("attacks_flag"_sym);
    if (std::exchange(attacksEnabled, enabled) != enabled && campaign) {
        campaign->EventDispatcher().FireHeroAttacksEnabledChanged(*this);
        if (FormationSlot* slot = Slot())
            slot->SetNormalGraphicState(false);
    }
    if (!controller)
        return ReportNoParty("UpdateAllowedFeatures");
    if (!controller->Inited())
        return;
    UpdateAllowUpgrades();
    UpdateAllowEquipment();
}

void Hero::UpdateAllowUpgrades()
{
    const bool allowed = ShouldApplyUpgrades();
    if (std::exchange(allowedUpgrades, allowed) == allowed)
        return;
    // Copied with references, because applying and unapplying effects may change the map or
    // release them.
    std::vector<Ref<Effect>> ofUpgrades;
    for (const auto& [id, applied] : effectsByUpgradeID)
        ofUpgrades.insert(ofUpgrades.end(), applied.begin(), applied.end());
    // Effects marked dont_disable are checked again instead of being taken off, so they can stay
    // while the other upgrades are out.
    for (const Ref<Effect>& effect : ofUpgrades)
        if (allowed || SafeRead::Bool(effect->Def().Properties, "dont_disable"_sym))
            effect->CheckRequirementsAndApply();
        else
            effect->UnApply();
}

void Hero::UpdateAllowEquipment()
{
    UserData::Instance().LootHandler().SetHeroLootState(*this, true);
}

void Hero::RemoveAllAttackBlockingEffects()
{
    // Destroying an effect takes its keys out of the collection, so the effects are gathered
    // before the first one goes.
    std::vector<Ref<Effect>> blocking;
    for (EffectKey* key : effects->GetEffectsByKey("disable_hero_properties"_sym, ParentMode::IncludeParents))
        if (SafeRead::Int(key->Data(), "attacks_flag"_sym) == 1)
            blocking.push_back(&key->ParentEffect());
    for (const Ref<Effect>& effect : blocking)
        effect->UnApplyDestroy();
    if (!blocking.empty())
        UpdateAllowedFeatures();
}

// --- Blocked as a whole

bool Hero::IsBlocked(const QuellaneGameInstance* party) const
{
    // Without a party the question is just about blockers that hold for all parties.
    return IsBlocked(party ? party->GameInstanceId() : allParties);
}

bool Hero::IsBlockedIn(std::int32_t partyID) const
{
    for (const std::int32_t id : {allParties, partyID})
        if (const auto* ofParty = blockers.Find(id))
            for (const auto& [key, blocker] : *ofParty)
                if (blocker->InHeroInstance)
                    return true;
    return false;
}

void Hero::UpdateBlocked(
    QuellaneGameInstance* party, Symbol key, bool blocked, const BlockedSlotInfo* info, bool onlyVisual)
{
    Ref<Blocker>& kept = blockers[party ? party->GameInstanceId() : allParties][key];
    if (!kept)
        kept = New<Blocker>();
    // The name above refers into the map, which the calls below may change. This reference keeps
    // the blocker itself alive.
    const Ref<Blocker> blocker = kept;
    // Keep the info while it is shown: hiding must undo what showing did.
    if (!blocker->Shown || blocked)
        blocker->Info = info ? std::optional(*info) : std::nullopt;
    bool changed = false;
    // Graphics follow the party on the screen, wherever the hero is. Equal states are skipped, so
    // a repeated call doesn't add the overlay twice.
    if ((!party || party->IsActiveInstance()) && blocker->Shown != blocked) {
        blocker->Shown = blocked;
        changed = true;
        ShowBlocker(*blocker);
    }
    if (onlyVisual)
        return;
    // A blocker of a party that the hero isn't in may be drawn but doesn't restrict it. A hero
    // without a controller counts as affected.
    const bool isElsewhere = party && controller && &controller->GameInstance() != party;
    if (!isElsewhere && blocker->InHeroInstance != blocked) {
        blocker->InHeroInstance = blocked;
        // Stays true once the hero has been blocked; unblocking doesn't clear it.
        wasBlocked |= blocked;
        EffectKeyCollection::ValuesChanged();
        changed = true;
        UpdateAllowUpgrades();
        OnStatusChanged(*this);
    }
    if (changed)
        UserData::Instance().EventDispatcher().FireHeroChanged(*this);
}

void Hero::ShowBlocker(const Blocker& blocker)
{
    // The direction comes from Shown, so callers must set it before the call.
    if (!blocker.Info)
        return;
    const BlockedSlotInfo& info = *blocker.Info;
    const auto show = [&](std::int32_t graphic, std::initializer_list<OverlayShowFlags> places) {
        Json data;
        data.Set("active_graphic_id"_sym, graphic);
        OverlaySource source(data);
        // Cleared first, so that just the listed places are combined. Adding and removing build
        // the source the same way, which lets the removal find what was added.
        source.ShowFlags = {};
        for (const OverlayShowFlags place : places)
            source.ShowFlags
                = static_cast<OverlayShowFlags>(static_cast<int>(source.ShowFlags) | static_cast<int>(place));
        if (blocker.Shown)
            AddOverlayGraphic(source);
        else
            RemoveOverlayGraphic(source);
    };
    if (info.EffectGraphic)
        show(*info.EffectGraphic, {OverlayShowFlags::Hero, OverlayShowFlags::Portrait});
    if (info.BlockedPortraitGraphic)
        show(*info.BlockedPortraitGraphic, {OverlayShowFlags::Portrait});
    if (info.FormationReplaceGraphic)
        SetOverrideHeroGraphic(blocker.Shown ? info.FormationReplaceGraphic : std::nullopt);
    if (info.PortraitReplaceGraphic)
        SetOverrideHeroPortraitGraphic(blocker.Shown ? info.PortraitReplaceGraphic : std::nullopt);
    if (info.GreyscaleBlocked)
        ShowGreyscalePortrait(blocker.Shown);
}

void Hero::CleanupNonGlobalBlockers()
{
    // Each party's blockers are moved out before the walk, so ShowBlocker never runs on a map in
    // use. Clearing Shown first makes it undo the graphics.
    for (auto& [party, ofParty] : blockers)
        if (party != allParties)
            for (const auto& [key, blocker] : std::exchange(ofParty, {}))
                if (std::exchange(blocker->Shown, false))
                    ShowBlocker(*blocker);
}

// --- Pauses

std::uint32_t Hero::PauseAttacks(AttacksPausedFlags which)
{
    // Each pause has its own token. If two pauses overlap, ending one leaves the token of the
    // other in place.
    const std::uint32_t token = nextAttackPauseToken++;
    if (static_cast<int>(which) & static_cast<int>(AttacksPausedFlags::Base))
        baseAttackPauseTokens.Add(token);
    if (static_cast<int>(which) & static_cast<int>(AttacksPausedFlags::Ultimate))
        ultAttackPauseTokens.Add(token);
    return token;
}

void Hero::ResumeAttacks(std::uint32_t token)
{
    // The token doesn't tell which attacks it paused, so it is taken out of both sets.
    baseAttackPauseTokens.Remove(token);
    ultAttackPauseTokens.Remove(token);
}

}
