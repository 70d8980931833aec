/*
 * Takes a hero through his time in a party: binding to a controller, activation, entering and
 * leaving slots, and removal. BindTo keeps controller, campaign and the parent of his effect keys
 * in step. InitActive needs that controller and then does its work once, until Remove clears the
 * inited flag. SlotUpdated and HeroBeingBenched switch the benched flag, on which Slot depends,
 * and report moves through FireSlotChanged. Remove undoes effects while the party is still
 * reachable, then cuts the ties and resets the state for the next activation.
 */
#include "base/random.h"
#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/hero_do_t_manager.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_permanent_effect.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

// How a hero comes into a party, a slot and into play, and leaves them.

namespace
{

// What a hero brings for the whole party counts only while he stands in the formation.
void TellOfKeysFrom(const Hero& hero, EffectKeyCollection& ofParty)
{
    // Both callers have already switched benched, so whoever recalculates an amount on this event
    // sees the new state. Keys of other owners are left alone.
    for (EffectKey* const key : ofParty.GetAllEffectKeys(ParentMode::DontIncludeParents))
        if (key->ParentEffect().Owner() == &hero)
            ofParty.FireEffectKeyAmountChanged(*key);
}

}

void Hero::BindTo(OstvarsGameController* to, QuellaneGameInstance* told, bool isInitTime)
{
    controller = to;
    // A null controller clears the campaign and leaves the effect keys without a parent, so the
    // three can't point to different parties.
    campaign = to ? &to->ActiveCampaign() : nullptr;
    effects->SetParent(campaign ? &campaign->EffectKeys() : nullptr);
    // The party named to listeners may be null even though the hero is bound to one; see
    // SetGameInstanceByID.
    if (UserData::Instance().Inited())
        UserData::Instance().EventDispatcher().FireHeroInstanceChanged(*this, told, isInitTime);
}

void Hero::SetGameInstance(QuellaneGameInstance& party, bool isInitTime)
{
    // Stored first, so listeners called from BindTo already find the new id.
    ActiveGameInstanceId = party.GameInstanceId();
    BindTo(party.Controller(), &party, isInitTime);
}

void Hero::SetGameInstanceByID(std::int32_t id, bool isInitTime, std::optional<std::int32_t> toLevel)
{
    ActiveGameInstanceId = id;
    QuellaneGameInstance* const party = Game::Instance().GameInstanceById(id);
    // If no party has this id, the hero borrows the controller of the active one, but listeners
    // are told null. With neither, he ends up unbound.
    QuellaneGameInstance* const bound = party ? party : Game::Instance().ActiveValdrunsInstance();
    BindTo(bound ? bound->Controller() : nullptr, party, isInitTime);
    if (toLevel)
        SetLevel(*toLevel);
}

void Hero::SetControllerNotInInstance(OstvarsGameController& to, bool isInitTime)
{
    // ActiveGameInstanceId is left alone. Where it differs from this party's id, InitActive
    // applies neither permanent effects nor upgrades.
    BindTo(&to, &to.GameInstance(), isInitTime);
}

void Hero::InitInactive(bool initTime, bool clearInstanceId, std::int32_t atLevel)
{
    invincibilitySources.Clear();
    if (clearInstanceId)
        ClearFromActiveInstance(atLevel);
    MarkAsDirty();
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // After a clear that went through Remove the controller is null, so the hero is bound to the
    // active party here, before InitActive, which refuses to run without one. For a hero who is
    // still active, InitActive returns at once.
    if (party && controller != party->Controller()) {
        controller = party->Controller();
        campaign = &party->GetActiveCampaignData();
        effects->SetParent(&campaign->EffectKeys());
        InitActive(false, initTime);
        UserData::Instance().EventDispatcher().FireHeroInstanceChanged(*this, nullptr, false);
    } else
        InitActive(false, initTime);
    UserData::Instance().EventDispatcher().FireHeroChanged(*this);
}

void Hero::ClearFromActiveInstance(std::int32_t atLevel)
{
    invincibilitySources.Clear();
    // Remove empties the slot too, but the check below returns before it for a hero without a
    // party id. At level 0 such a hero still has to leave his slot.
    if (atLevel == 0)
        if (FormationSlot* const slot = Slot())
            slot->Init(nullptr);
    if (ActiveGameInstanceId <= 0)
        return;
    // Remove(false) keeps the level and the purchased upgrades, so they are reset after it. The id
    // goes last, so the steps before it still see the old party.
    Remove(false);
    SetLevel(atLevel);
    purchasedUpgradeIDs.Clear();
    ActiveGameInstanceId = 0;
}

void Hero::InitActive(bool willBeInFormation, bool)
{
    if (inited)
        return;
    reportedNoParty = false;
    // Checked before inited is set, so a failed call can be repeated once a controller is bound.
    if (!controller)
        return ReportNoParty("InitActive");
    inited = true;
    invincibilitySources.Clear();
    CleanupNonGlobalBlockers();
    allowedUpgrades = ShouldApplyUpgrades(); // the trials may have the hero
    scaleHandler.InitActive();
    critHandler.InitActive(*controller);
    QuellaneGameInstance& party = controller->GameInstance();
    if (baseAttack) {
        // Offline the first attack waits a random part of the cooldown: a draw of 0.25 turns 6
        // seconds into 1.5. Otherwise it waits the full 6.
        const double part = party.InOfflineMode() ? base::SharedRandom().NextDouble() : 1;
        baseAttack->SetCooldownTimer(baseAttack->BaseCooldownTime * static_cast<float>(part));
    }
    WatchEffectKeys(*effects);
    initTimeWillBeInFormation = willBeInFormation;
    EffectKeyCollection::ValuesChanged();
    ValidateUnlockedUpgrades();
    InitHealth();
    UpdateOverwhelm();
    // Keys that were in the collection before the watch began are passed on by hand.
    for (EffectKey* const key : effects->GetAllEffectKeys(ParentMode::DontIncludeParents)) // of feats and items
        EffectKeyAdded(*effects, *key);
    ApplyOwnEffects();
    // Upgrades count only in the hero's own party. The list is copied because adding an upgrade
    // may change the original.
    if (party.GameInstanceId() == ActiveGameInstanceId)
        for (UpgradeDef* upgrade : std::vector(UpdateUpgrades(party).Ordered)) {
            if (upgrade->IsPurchased)
                AddUpgrade(*upgrade, false);
            WatchEffectKeys(upgrade->EffectKeys());
        }
    CalculateAttackCooldownReduction();
    CalculateUltimateCooldownReduction();
    AddOtherBaseAttackCooldownListeners();

    // Placed after the upgrades because Remove leaves ultimateAttack null and the steps above may
    // have set it. Without a minimum, anything above 0 will do: 3 left on the timer passes, 0 does
    // not.
    if (!def.EffectWhenLoadedWithUltCooldown.IsNothing() && ultimateAttack
        && ultimateAttack->CooldownTimer() > def.EffectWhenLoadedWithUltMinCooldown.value_or(0)) {
        const Ref<EffectDef> loaded = EffectDef::GetEffectDefFromJSONObject(def.EffectWhenLoadedWithUltCooldown);
        const Ref<Effect> effect = New<Effect>(controller, this, loaded, this, true);
        effect->SetOwner(this);
        // This effect is not kept in ownEffects; Remove finds any keys it still has by this mark.
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    // A random choice made while there was no controller is carried out now. A plain skin is
    // already on and is only announced to the campaign.
    if (randomSkin != RandomSkinMode::None)
        TryPickRandomSkin();
    else if (SkinDef())
        campaign->EventDispatcher().FireHeroSkinChanged(*this);
}

void Hero::ApplyOwnEffects()
{
    const auto apply = [this](IEffectSource* source, EffectDef* effectDef) {
        const Ref<Effect> effect = New<Effect>(controller, source, effectDef, this, true);
        effect->SetOwner(this);
        // Kept before it is applied, so that Remove can find it and undo it.
        ownEffects.push_back(effect);
        effect->CheckRequirementsAndApply();
    };
    // Permanent effects are tied to the hero's own party, while escort effects apply wherever he
    // is activated.
    if (controller->GameInstance().GameInstanceId() == ActiveGameInstanceId)
        for (const Ref<HeroPermanentEffect>& permanent : def.PermanentEffects)
            if (permanent->GetEffectDef())
                apply(permanent, permanent->GetEffectDef());
    for (const Ref<EffectDef>& effectDef : escortEffectDefs)
        apply(this, effectDef);
}

// Level, upgrades, skin and overlays stay, unless it is a full clear.
void Hero::Remove(bool fullClearForGameReset)
{
    // The flag stays set for the whole call and is restored on leaving.
    const base::Scoped removing(inRemoveCall, true);
    invincibilitySources.Clear();
    inited = false;
    scaleHandler.Remove();
    critHandler.Remove();
    // Has to happen while the controller is set and the hero is not benched, since Slot returns
    // null otherwise.
    if (FormationSlot* const slot = Slot())
        slot->Init(nullptr);
    if (dots)
        dots->Clear();

    // The member is emptied before its effects are undone, so a callback that reaches back into
    // the hero finds it empty and can't disturb the loop. The exchanges below work the same way.
    for (auto& [id, applied] : std::exchange(effectsByUpgradeID, {}))
        for (const Ref<Effect>& effect : applied)
            effect->UnApplyDestroy();
    for (EffectKey* key : effects->GetAllEffectKeys(ParentMode::DontIncludeParents))
        if (key->ParentEffect().IsRemoveOnFinish()) {
            effects->RemoveEffectKey(*key);
            key->Removed();
        }
    for (const Ref<Effect>& effect : std::exchange(ownEffects, {}))
        effect->UnApplyDestroy();
    for (const auto& [key, visual] : std::exchange(effectKeyVisuals, {}))
        visual->Stop();
    for (const auto& [key, shown] : std::exchange(activeGraphicEffects, {}))
        if (shown) // the hero won't hear when this key is removed
            RemoveOverlayGraphic(OverlaySource(key->Data()));
    ClearReflectingSourceMonsters();
    RemoveTempHP(temporaryHP);

    if (fullClearForGameReset) {
        effects->Remove();
        incomingFormationAbilities.ClearSources();
        incomingTrackedEffects.ClearSources();
        incomingUpgrades.ClearSources();
        SetLevel(0);
        purchasedUpgradeIDs.Clear();
        allUpgrades.Clear();
        // Set directly and not through SetSkinID, so no skin event goes out.
        skin = nullptr;
        skinID = -1;
        // One removal call for each visible overlay, whatever its count, because the whole list
        // goes.
        for (const Ref<OverlayGraphic>& overlay : std::exchange(overlays, {}))
            if (overlay->Count > 0)
                OnRemoveEffectOverlay(*overlay);
        CleanupNonGlobalBlockers();
    }
    // Unwatching changes the set, so the loop walks a copy.
    for (const Ref<EffectKeyCollection>& watched : Set(watchedEffectKeys))
        UnwatchEffectKeys(*watched);
    effects->SetParent(nullptr);
    lawReplacements.Clear();
    goodReplacements.Clear();
    ClearTags();
    RemoveOtherBaseAttackCooldownListeners();
    // Cut only after the slot was emptied and the effects undone, as those steps may still need
    // the party.
    controller = nullptr;
    campaign = nullptr;
    reportedNoParty = true; // the effects of items end after their hero has left

    escortEffectDefs.clear();
    EscortHealth = 0;
    SaveDataDirty = false;
    initTimeWillBeInFormation = needsSlotChangedEvent = false;
    activeSlot = nullptr;
    benched = true;
    skinOverrides.clear();
    overrideGraphic.reset();
    overridePortraitGraphic.reset();
    graphicOfEffect.reset();
    overrideSkinKey = {};
    attackAnimationChangers.Clear();
    activeFormationAbilities.Clear();
    activePositionalFormationAbilities.Clear();

    appearDeadCounter = 0;
    maxTemporaryHP = 0;
    lastMaxHealth = 0;
    health = 0;
    EffectKeyCollection::ValuesChanged();
    // UnbenchHero multiplies MaxHealth by this share, so unless something changes it in between, a
    // returning hero starts with full health.
    lastHealthPercent = 1;
    regenTimer.Stop();
    recentHeals.Clear();
    lastNumHeals = 0;

    attacksEnabled = allowedUpgrades = true;
    baseAttackPauseTokens.Clear();
    ultAttackPauseTokens.Clear();
    upgradesByParty.Clear();
    lastSpecializationLevelShown = 0;
    lastHeroSpecializationID = -1;

    cachedDPS = cachedStaticBaseAttackDPS = totalRunningDamage = 0;
    needsDPSUpdate = true;
    attacking = false;
    currentAttackId = 0;
    currentAttack = nullptr;
    asyncAttacks.Clear();
    removeBeforeAttack.clear();
    removeAfterAttack.clear();
    additionalBaseAttackDelays.Clear();
    lastAdditionalBaseAttackDelay = 0;
    baseCooldown = ultimateCooldown = {};
    ultimateAttack = nullptr;
    ultimateAttackIsFromRandom = false;
    // Back to the attack named in the definition, replacing whatever was in use. The damage types
    // are updated after it because they belong to the new attack.
    baseAttack = OwnAttack(def.BaseAttackID);
    UpdateBaseAttackDamageTypes();
    DefaultAlpha = 1;
    AnimationsLocked = false;
}

// --- Slots

FormationSlot* Hero::Slot() const
{
    // Tested before slotID, so a hero on his way out has no slot even while the old number is
    // still stored.
    if (benched)
        return nullptr;
    if (!controller) {
        ReportNoParty("Slot");
        return nullptr;
    }
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    // A number outside the present formation, -1 included, gives null.
    return slotID >= 0 && slotID < std::ssize(slots) ? slots[slotID] : nullptr;
}

std::int32_t Hero::SlotID() const
{
    return slotID;
}

std::int32_t Hero::SlotColumn() const
{
    const FormationSlot* slot = Slot();
    return slot && slot->SlotDef() ? slot->Column() : -1;
}

std::int32_t Hero::SaveSlotID() const
{
    // Without an override the current slot is saved, or -1 for a hero who stands nowhere.
    return saveSlotID.value_or(slotID);
}

void Hero::SetOverrideSaveSlotID(std::optional<std::int32_t> id)
{
    saveSlotID = id;
}

const std::vector<FormationSlot*>& Hero::AdjSlots() const
{
    return adjSlots;
}

bool Hero::InitTimeWillBeInFormation() const
{
    return initTimeWillBeInFormation;
}

void Hero::ClearInitTimeWillBeInFormationFlag()
{
    initTimeWillBeInFormation = false;
    EffectKeyCollection::ValuesChanged();
}

void Hero::SetActiveSlot(FormationSlot* slot)
{
    // A hero without a party joins the slot's party first, so that the campaign needed for the
    // events below is there.
    if (slot && ActiveGameInstanceId < 1)
        SetGameInstance(slot->ParentFormation().GameController().GameInstance(), false);
    activeSlot = slot;
    EffectKeyCollection::ValuesChanged();
    const std::int32_t id = slot ? slot->SlotID() : -1;
    // The same number again sends no event, but the neighbours further down are rebuilt anyway,
    // since the slot may belong to another formation.
    if (id != slotID) {
        slotID = id;
        if (type == HeroType::Hero && campaign) {
            if (id == -1) {
                campaign->EventDispatcher().FireHeroBenched(*this);
                UserData::Instance().EventDispatcher().FireHeroBenched(*this);
            }
            UserData::Instance().HeroHandler().MarkAsDirty();
            campaign->GameInstance().IsDirty = true; // it keeps the places
        }
    }
    adjSlots.clear();
    if (slot && slot->SlotDef()) {
        const std::vector<FormationSlot*>& slots = slot->ParentFormation().Slots();
        // Neighbours outside the formation are dropped: with 9 slots, numbered 0 to 8, the list 1,
        // 4, 9 leaves slots 1 and 4.
        for (const std::int32_t neighbour : slot->SlotDef()->Adjacent)
            if (neighbour >= 0 && neighbour < std::ssize(slots))
                adjSlots.push_back(slots[neighbour]);
    }
    UpdateOverwhelm();
}

void Hero::SlotUpdated(FormationSlot* slot)
{
    // Read before SetActiveSlot overwrites it, because the event needs the slot he came from.
    FormationSlot* const before = activeSlot;
    SetActiveSlot(slot);
    incomingFormationAbilities.Recheck();
    incomingUpgrades.Recheck();
    // A hero from the bench has no starting slot, so UnbenchHero reports the move itself, with
    // null in its place.
    if (benched)
        UnbenchHero();
    else
        FireSlotChanged(before, activeSlot);
    for (const auto& [key, visual] : effectKeyVisuals) { // they hang on the slot, and some have just come with it
        visual->Stop();
        visual->Start(*this);
    }
}

void Hero::UnbenchHero()
{
    // Comes first because Slot returns null while this is set, and the events below may ask for
    // it.
    benched = false;
    EffectKeyCollection::ValuesChanged();
    needsDPSUpdate = true;
    FireSlotChanged(nullptr, activeSlot);
    // Health is carried over as a share: 0.5 with a maximum of 200 gives 100, even if the maximum
    // changed on the bench.
    SetHealth(MaxHealth() * lastHealthPercent);
    if (campaign) {
        campaign->EventDispatcher().FireHeroUnbenched(*this);
        UserData::Instance().EventDispatcher().FireHeroUnbenched(*this);
        campaign->DisplayValuesUpdated();
    }
    CalculateAttackCooldownReduction();
    CalculateUltimateCooldownReduction();
    if (campaign)
        TellOfKeysFrom(*this, campaign->EffectKeys());
}

void Hero::HeroBeingBenched()
{
    FormationSlot* const from = activeSlot;
    // Set before SetActiveSlot, so listeners told of the benching already get null from Slot.
    benched = true;
    SetActiveSlot(nullptr);
    if (from)
        FireSlotChanged(from, nullptr);
    incomingFormationAbilities.Recheck();
    incomingTrackedEffects.Recheck();
    incomingUpgrades.Recheck();
    UserData::Instance().EventDispatcher().FireHeroChanged(*this);
    // Stopped but kept in the map, because SlotUpdated starts them again; Remove is what drops
    // them.
    for (const auto& [key, visual] : effectKeyVisuals)
        visual->Stop();
    for (EffectKey* key : effects->GetAllEffectKeys(ParentMode::DontIncludeParents))
        if (SafeRead::Bool(key->ParentEffect().Def().Properties, "remove_when_benched"_sym))
            key->ParentEffectKeyHandler().RemoveEffectKey(*key);
    if (campaign)
        TellOfKeysFrom(*this, campaign->EffectKeys());
    ClearReflectingSourceMonsters();
}

void Hero::FireSlotChanged(FormationSlot* from, FormationSlot* to)
{
    if (!controller)
        return ReportNoParty("FireSlotChanged");
    Formation& formation = controller->GetFormation();
    // While events are blocked, the flag lets one call queue and turns later ones away. Once the
    // block is lifted the queued call comes back through here and clears the flag. The hero may
    // have left the party by then, hence its check of the controller.
    if (!formation.TempBlockFormationEvents()) {
        needsSlotChangedEvent = false;
        campaign->EventDispatcher().FireHeroSlotChanged(*this, from, to);
    } else if (!std::exchange(needsSlotChangedEvent, true))
        formation.OnUnblockFormationEvents.Add(Bind(this, [this, from, to] {
            if (controller)
                FireSlotChanged(from, to);
        }));
}

void Hero::AreaTransitionDone()
{
    // Benching and Remove do this too; a transition leaves the rest of the hero's state alone.
    ClearReflectingSourceMonsters();
}

}
