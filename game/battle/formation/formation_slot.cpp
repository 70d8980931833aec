/*
 * Runs one place in a party's formation: it holds a hero, draws the hero with companions and
 * overlays, and starts the hero's attacks. Init is the way in for a hero; it removes whoever stood
 * here, builds the figures, and lets HeroAddedToSlot subscribe to the hero and hang the hero's
 * effect keys beneath the slot's. HeroRemovedFromSlot and ClearHero undo this, so a subscription
 * added in one needs its removal in the other. Update then drives the hero and the attacks on each
 * pass. In headless mode the displays are not made until ClearHeadlessGameMode, hence the null
 * checks on the overlay and console display.
 */
#include "game/battle/formation/formation_slot.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot_arrow_generator.h"
#include "game/battle/formation/formation_slot_console_display.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/parry_damage_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/hud/active_hero_ui_overlay.h"
#include "game/hud/ui_settings.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_slot_run_handler.h"
#include "game/visuals/effects/outline_effect.h"

namespace game
{

using engine::Drawable;

FormationSlot::FormationSlot(Formation& formation, bool isRealSlot)
    : parentFormation(formation),
      isRealSlot(isRealSlot),
      effects(New<EffectKeyCollection>(&formation.ActiveCampaign(), this, &formation.ActiveCampaign().EffectKeys())),
      heroGraphic(New<FormationCharacter>(formation.GameController())),
      slotExtrasOver(New<Drawable>()),
      slotExtrasOverAlwaysShow(New<Drawable>()),
      slotExtrasUnder(New<Drawable>()),
      heroExtrasOver(New<Drawable>()),
      extrasUnderHeroOverSlot(New<Drawable>()),
      heroExtrasUnder(New<Drawable>()),
      selectUnder(New<Drawable>()),
      formationCircle(New<Drawable>()),
      blockedGraphic(New<Drawable>()),
      dragClip(New<Drawable>()),
      formationAbilityArrows(New<FormationSlotArrowGenerator>())
{
    heroGraphic->SetParentSlot(this);
    heroGraphic->HeroGraphic().SetFlattenedAlpha(true);
    formationCircle->SetAlpha(0.7f);
    uiShown = !engine::IsConsole(); // there it is seen only while the left trigger is held
    if (UISettings::MobileFormation)
        dragClip->SetScale(1.7f);
    formationAbilityArrows->Init(*this, true);

    // The number is the depth, with higher clips in front: the hero stands at 1, the circle at -1
    // beneath, the selection at -5 below that. Clips marked AddedWithHero depend on a hero being
    // present, so UpdateClipsVisibility has to run again after one comes or goes.
    RegisterClip({blockedGraphic, ClipState::StartRemoved, 1, "BlockedGraphic", ClipLayer::Battlefield, {0, -40}});
    RegisterClip({slotExtrasOverAlwaysShow, ClipState::AlwaysAdded, 4, "SlotExtrasOverAlwaysShow"});
    RegisterClip({slotExtrasOver, ClipState::AddedWithHero, 3, "SlotExtrasOver"});
    RegisterClip({heroExtrasOver, ClipState::AddedWithHero, 2, "HeroExtrasOver"});
    RegisterClip({heroGraphic, ClipState::AddedWithHero, 1});
    RegisterClip({extrasUnderHeroOverSlot, ClipState::AddedWithHero, 0, "ExtrasUnderHeroOverSlot"});
    RegisterClip({formationCircle, ClipState::AlwaysAdded, -1, "FormationCircle"});
    RegisterClip({heroExtrasUnder, ClipState::AddedWithHero, -3, "HeroExtrasUnder"});
    RegisterClip({slotExtrasUnder, ClipState::AddedWithHero, -4, "SlotExtrasUnder"});
    RegisterClip({selectUnder, ClipState::AlwaysAdded, -5, "SelectUnder"});
    formationCircle->SetMouseEnabled(false);
    for (const Ref<Drawable>& extras :
        {slotExtrasOver, slotExtrasOverAlwaysShow, slotExtrasUnder, heroExtrasOver, heroExtrasUnder}) {
        extras->SetMouseEnabled(false);
        extras->SetMouseChildren(false);
    }

    OstvarsGameController& controller = Controller();
    controller.OnPause.Add(Bind<&FormationSlot::GamePaused>(this));
    controller.OnResume.Add(Bind<&FormationSlot::GameResumed>(this));
    ActiveCampaignEventDispatcher& events = Campaign().EventDispatcher();
    events.AreaChanged.Add(Bind<&FormationSlot::AreaChanged>(this));
    events.HeroSkinChanged.Add(Bind<&FormationSlot::HeroSkinChanged>(this));
    // Keys on the slot's own collection can carry a permanent overlay, so it is added and removed
    // along with the key, whichever hero stands here.
    effects->EffectKeyAdded.Add(Bind<&FormationSlot::CheckAddPermanentEffectOverlay>(this));
    effects->EffectKeyRemoved.Add(Bind<&FormationSlot::CheckRemovePermanentEffectOverlay>(this));
    MakeOverwhelmedDebuff();

    // A headless party skips the graphics and the overlay. ClearHeadlessGameMode makes them later
    // if somebody starts to watch.
    if (controller.GameInstance().IsHeadless())
        SetHeadlessGameMode();
    else
        EnsureDisplays();
    UpdateClipsVisibility();
}

OstvarsGameController& FormationSlot::Controller() const
{
    return parentFormation.GameController();
}

ActiveCampaignData& FormationSlot::Campaign() const
{
    return parentFormation.ActiveCampaign();
}

// Displays that only a party on the screen needs, made when the slot is first drawn.
void FormationSlot::EnsureDisplays()
{
    // Both the constructor and ClearHeadlessGameMode come here. Without this guard a second call
    // would subscribe to the background twice and build a second console display.
    if (hasDisplays)
        return;
    hasDisplays = true;
    formationCircle->LoadFromGraphicName("HeroCircleHover");
    blockedGraphic->LoadFromGraphicName("AdventureIncompleteX");
    ParalaxBackground& background = Controller().GetArea().GetParalaxBackground();
    background.OnPause.Add(Bind<&FormationSlot::BackgroundPaused>(this));
    background.OnResume.Add(Bind<&FormationSlot::BackgroundResumed>(this));
    // Called for its side effect: the first call creates the overlay and registers its two layers.
    HeroUIOverlay();
    if (!engine::IsConsole())
        return;
    const auto outline = New<OutlineEffect>();
    outline->Passes = 2;
    outline->AlphaCutoff = 0.5f;
    dragClip->AddLiveEffect(outline);
    if (isRealSlot) {
        consoleDisplay = New<FormationSlotConsoleDisplay>(*this);
        // When the displays are made late, the hero may have arrived while there was no console
        // display to tell, so HeroAddedToSlot skipped this call.
        if (hero)
            consoleDisplay->HeroAdded(*hero);
    }
}

ActiveHeroUIOverlay& FormationSlot::HeroUIOverlay()
{
    if (!heroUIOverlay) {
        heroUIOverlay = New<ActiveHeroUIOverlay>(Campaign(), *this);
        const ClipLayer layer = engine::IsConsole() ? ClipLayer::UI : ClipLayer::Battlefield;
        // Above every figure: the heroes in front of this one stand where its damage is written.
        RegisterClip({&heroUIOverlay->OverLayer(), ClipState::StartRemoved, 1000, "HeroUIOver", layer});
        RegisterClip({&heroUIOverlay->UnderLayer(), ClipState::StartRemoved, -2, "HeroUIUnder"});
        heroUIOverlay->SetDPSMode(parentFormation.CurrentDPSDisplayMode());
        // The overlay may be made after the hero was placed. Init on the slot left it out while it
        // was null, so the hero and the DPS callback are hooked up here instead.
        heroUIOverlay->Init(hero, hero ? Campaign().Gold() : 0);
        if (hero)
            hero->OnDPSChanged.Add(Bind<&ActiveHeroUIOverlay::UpdateDPS>(heroUIOverlay));
        SetUIAlpha(uiShown ? 1 : 0); // consoles may have hidden it before it was made
    }
    return *heroUIOverlay;
}

// Ties the slot to its definition and, if the current rules list this slot, prepares one extra
// effect for it. The effect is only created here. HeroAddedToSlot gives it an owner and applies
// it.
void FormationSlot::InitFormation(FormationSlotDef& definition)
{
    slotDef = &definition;
    slotID = definition.SlotID();
    // The member is emptied before the old effects are destroyed, so code reached from
    // UnApplyDestroy finds an empty list, and nothing from an earlier definition survives a second
    // call.
    for (const Ref<Effect>& effect : std::exchange(additionalEffects, {}))
        effect->UnApplyDestroy();
    const GameRules* rules = Controller().CurrentRules();
    const SlotFormationAbilities* abilities = rules ? rules->AddedSlotFormationAbilities.Get() : nullptr;
    if (!abilities || std::ranges::find(abilities->SlotIDs, slotID) == abilities->SlotIDs.end())
        return;
    EffectDef* ability = OstvarsGameDataSet::Instance().GetEffectDefByID(abilities->FormationAbilityID);
    // An ability ID without a matching effect is logged, and the slot simply goes without the
    // extra effect.
    if (!ability) {
        base::Log::Warning(base::Concat("No effect ", abilities->FormationAbilityID, " for slot ", slotID));
        return;
    }
    additionalEffects.push_back(New<Effect>(&Controller(), &Campaign(), ability, this, abilities->IsUserActionEffect));
}

std::int32_t FormationSlot::Column() const
{
    // Before InitFormation there is no definition, and -1 stands for no column.
    return slotDef ? slotDef->Column : -1;
}

// Adjacent holds slot IDs that serve as indexes into the formation's slots. IDs out of range are
// dropped: with 10 slots, {3, 10, -1} yields only slot 3. Without a definition the result is
// empty.
std::vector<FormationSlot*> FormationSlot::Neighbors() const
{
    std::vector<FormationSlot*> neighbors;
    const std::vector<FormationSlot*>& slots = parentFormation.Slots();
    if (!slotDef)
        return neighbors;
    neighbors.reserve(slotDef->Adjacent.size());
    for (const std::int32_t id : slotDef->Adjacent)
        if (id >= 0 && id < static_cast<std::int32_t>(slots.size()))
            neighbors.push_back(slots[static_cast<std::size_t>(id)]);
    return neighbors;
}

HeroDef* FormationSlot::GetHeroDef() const
{
    return hero ? &hero->Def() : nullptr;
}

// The lowest collection in the chain. In a real slot the hero's keys have the slot's collection as
// parent, so the hero's collection comes first, and an empty slot falls back to its own.
EffectKeyCollection& FormationSlot::GetEffectCollectionLeaf()
{
    return hero ? hero->EffectKeys() : *effects;
}

void FormationSlot::SetLock(Symbol key, bool locked)
{
    // Locks are kept by key, so releasing one key leaves a lock held under another key in place.
    if (locked)
        locks.Add(key);
    else
        locks.Remove(key);
}

// --- The hero comes and goes

void FormationSlot::Init(Hero* newHero)
{
    // Init replaces the occupant, and null empties the slot. The reference is taken first because
    // clearing the hero's former slot below could otherwise drop the last one.
    const Ref<Hero> coming = newHero;
    if (coming) {
        stickFormationCircleUntilDraggedInto = false;
        // Saved formations may name a hero twice.
        FormationSlot* const before = isRealSlot ? coming->Slot() : nullptr;
        // The hero's recorded slot counts only if it still holds this hero. The nested call passes
        // null, so it empties that slot and goes no deeper.
        if (before && before != this && before->hero == coming)
            before->Init(nullptr);
    }
    Sort = FormationSlotSorting::Default;
    // The previous hero has to be taken off while the member still points to them, since the
    // removal reads it to find whom to unsubscribe from.
    if (hero)
        HeroRemovedFromSlot(true);

    hero = coming;
    heroGraphic->ClearIsAttackingManually();
    ClearCompanions();
    ClearFakeCharacters();
    heroGraphicOffset = hero ? hero->Def().SlotOffset : Vector2();
    PlaceClip(*FindClip(*heroGraphic), slotBasePosition); // an escort before may have stood beside it
    RememberPlace(*heroGraphic);
    heroGraphic->SetScale(1);
    if (hero) {
        HeroDef& definition = hero->Def();
        UpdateFormationSlotClips();
        SetGraphic();
        // ClearCompanions has emptied the list above, so the figures are built anew from the
        // definition for each hero who arrives.
        for (const game::Companion& companion : definition.CompanionGraphics) {
            FormationCharacter& figure
                = AddCompanionGraphic(companion.OffsetX, companion.OffsetY, companion.OverrideDepth);
            figure.SetHeroGraphicByID(companion.GraphicId, companion.Visible);
            figure.SetScaleMod(companion.Scale, true);
            if (companion.Sequences)
                figure.SetAnimationFrames(*companion.Sequences);
            UpdateCharacterHeroShown(figure);
            figure.SetNormalGraphicState();
        }
        // The handler of the skin event is called directly, so that a hero who already wears a
        // skin gets it on the figures just made.
        HeroSkinChanged(Campaign(), *hero);
        HeroAddedToSlot();
        UserData::Instance().EventDispatcher().FireHeroChanged(*hero);
        SetNormalGraphicState(false);
        SetHeroAlpha();
    } else {
        ClearGraphic();
    }
    UpdateOverwhelmedDebuff();
    parentFormation.ClearFormationArrows(*formationAbilityArrows);
    // If the overlay does not exist yet, HeroUIOverlay does this same hookup when it creates it.
    // The old hero's DPS callback was already removed in HeroRemovedFromSlot or ClearHero.
    if (heroUIOverlay) {
        heroUIOverlay->Init(hero, Campaign().Gold());
        if (hero)
            hero->OnDPSChanged.Add(Bind<&ActiveHeroUIOverlay::UpdateDPS>(heroUIOverlay));
    }
    FireSlotHeroChanged();
    UpdateClipsVisibility();
    heroAlphaLocked = false;
}

// Connects the hero to the slot. A slot that isn't real only shows a hero, so it returns at once
// and leaves the hero's parent collection, callbacks and recorded place alone. Every callback
// added here must be removed in ClearHero or HeroRemovedFromSlot, or a departed hero would go on
// calling this slot.
void FormationSlot::HeroAddedToSlot()
{
    if (!isRealSlot)
        return;
    hero->HealthChanged.Add(Bind<&FormationSlot::HealthChanged>(this));
    hero->TempHPChanged.Add(Bind<&FormationSlot::TempHPChanged>(this));
    hero->OnAttackStarted.Add(Bind<&FormationSlot::HeroAttackStarted>(this));
    hero->OnAttackEnded.Add(Bind<&FormationSlot::HeroAttackEnded>(this));

    ShowBubbles();
    hero->IncomingFormationAbilities().OnSourceAdded.Add(Bind<&FormationSlot::AddEffectBubble>(this));
    hero->IncomingFormationAbilities().OnSourceRemoved.Add(Bind<&FormationSlot::RemoveEffectBubble>(this));
    // Overlays the hero already carries raise no event any more, so they are added by hand before
    // the slot listens for later ones.
    for (OverlayGraphic* overlay : hero->OverlayGraphics())
        AddHeroOverlayGraphic(*overlay);
    hero->OnAddEffectOverlay.Add(Bind<&FormationSlot::AddHeroOverlayGraphic>(this));
    hero->OnRemoveEffectOverlay.Add(Bind<&FormationSlot::RemoveHeroOverlayGraphic>(this));
    hero->OnEffectOverlayChanged.Add(Bind<&FormationSlot::UpdateOverlayGraphicFrame>(this));
    // These two keys feed the overwhelm debuff, so a change in either recalculates it.
    for (const Symbol key : {"overwhelm_start_reduction"_sym, "reduce_overwhelm_effect"_sym})
        hero->EffectKeys().AddCallback(key, Bind<&FormationSlot::UpdateOverwhelmedDebuff>(this));
    hero->OnHeroGraphicChanged.Add(Bind<&FormationSlot::SetHeroGraphic>(this));

    Campaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
    // From here on the slot's effect keys stand above the hero's. HeroRemovedFromSlot puts the
    // campaign's collection back as the parent.
    hero->EffectKeys().SetParent(effects);
    hero->SlotUpdated(this);
    heroAlive = hero->Alive();
    for (const Ref<Effect>& effect : additionalEffects) {
        // The owner is set before the requirements are checked, since the effect was created
        // without a hero. On removal the order is reversed: unapplied first, then the owner is
        // dropped.
        effect->SetOwner(hero);
        effect->CheckRequirementsAndApply();
    }
    if (consoleDisplay)
        consoleDisplay->HeroAdded(*hero);
}

// Takes the hero off the slot. The bench flag is false when two slots trade heroes, as both stay
// in the formation. For a slot that isn't real, the hero member stays set and the caller has to
// overwrite it.
void FormationSlot::HeroRemovedFromSlot(bool bench)
{
    // ClearHero sets the member to null, so this reference keeps the hero reachable for the steps
    // after it.
    const Ref<Hero> leaving = hero;
    heroGraphicOffset = {};
    Sort = FormationSlotSorting::Default;
    if (isRealSlot) {
        for (const Ref<Effect>& effect : additionalEffects) {
            effect->UnApply();
            effect->SetOwner(nullptr);
        }
        leaving->EffectKeys().SetParent(&Campaign().EffectKeys());
        ClearHero();
        Campaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
        leaving->OnHeroGraphicChanged.Remove(Bind<&FormationSlot::SetHeroGraphic>(this));
    } else if (heroUIOverlay) {
        leaving->OnDPSChanged.Remove(Bind<&ActiveHeroUIOverlay::UpdateDPS>(heroUIOverlay));
    }
    // A slot that isn't real may keep a hero who has been placed elsewhere since.
    const FormationSlot* const place = leaving->Slot();
    // The hero is benched only if no slot still holds them. ClearHero has already emptied a real
    // slot, so a recorded place that points back here does not count. If a preview slot lets go of
    // a hero who now stands in real slot 4, that slot still holds the hero and no benching
    // follows.
    if (bench && !(place && place->hero == leaving))
        leaving->HeroBeingBenched();
}

// Disconnects the hero without benching them. It also works on an empty slot, where it still
// resets the circle, the arrow timer and any dragging.
void FormationSlot::ClearHero()
{
    formationCircleShown = false;
    heroAlive = false;
    hideToggledArrowsTimer.Stop();
    StopDragging(false);
    if (hero) {
        const Ref<Hero> leaving = hero;
        if (consoleDisplay)
            consoleDisplay->HeroRemoved();
        if (heroUIOverlay) {
            leaving->OnDPSChanged.Remove(Bind<&ActiveHeroUIOverlay::UpdateDPS>(heroUIOverlay));
            heroUIOverlay->Init(nullptr, 0);
        }
        leaving->HealthChanged.Remove(Bind<&FormationSlot::HealthChanged>(this));
        leaving->TempHPChanged.Remove(Bind<&FormationSlot::TempHPChanged>(this));
        leaving->OnAttackStarted.Remove(Bind<&FormationSlot::HeroAttackStarted>(this));
        leaving->OnAttackEnded.Remove(Bind<&FormationSlot::HeroAttackEnded>(this));
        ClearBubbles();
        leaving->IncomingFormationAbilities().OnSourceAdded.Remove(Bind<&FormationSlot::AddEffectBubble>(this));
        leaving->IncomingFormationAbilities().OnSourceRemoved.Remove(Bind<&FormationSlot::RemoveEffectBubble>(this));
        leaving->OnAddEffectOverlay.Remove(Bind<&FormationSlot::AddHeroOverlayGraphic>(this));
        leaving->OnRemoveEffectOverlay.Remove(Bind<&FormationSlot::RemoveHeroOverlayGraphic>(this));
        leaving->OnEffectOverlayChanged.Remove(Bind<&FormationSlot::UpdateOverlayGraphicFrame>(this));
        for (const Symbol key : {"overwhelm_start_reduction"_sym, "reduce_overwhelm_effect"_sym})
            leaving->EffectKeys().RemoveCallback(key, Bind<&FormationSlot::UpdateOverwhelmedDebuff>(this));
        // The slot has stopped listening for overlay events by now, so the overlays still shown
        // have to be taken down one by one. Those without a definition are passed over.
        for (OverlayGraphic* overlay : leaving->OverlayGraphics())
            if (OverlayDef definition; OverlayDefOf(*overlay, definition))
                RemoveOverlay(definition, true);
        heroGraphic->StopAnimation(); // its end asks for the hero on the slot
        // OnAttackEnded was unsubscribed above, so finishing the running attack here does not come
        // back through HeroAttackEnded.
        if (HeroAttackInstance* attack = leaving->CurrentAttack())
            leaving->AttackDone(attack);
        hero = nullptr;
    }
    UpdateClipsVisibility();
}

// Trades heroes with another slot, and either side may be empty. Both heroes are taken off before
// either is placed. With A here and B there, other.Init(A) then finds this slot empty, so it
// neither clears it again nor benches B, and Init(B) follows. It returns false only for a swap
// with itself.
bool FormationSlot::SwapIn(FormationSlot& other)
{
    if (&other == this)
        return false;
    const Ref<Hero> theirs = other.hero, mine = hero;
    if (mine)
        HeroRemovedFromSlot(false);
    if (theirs)
        other.HeroRemovedFromSlot(false);
    // A slot that isn't real keeps its hero until another comes, who wouldn't bench him here.
    hero = nullptr;
    other.hero = nullptr;
    other.Init(mine);
    Init(theirs);
    Campaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
    return true;
}

// Returns the slot to its empty state, including its own effect keys, attackers, overlays, locks
// and position. The hero is disconnected but not benched.
void FormationSlot::Clear()
{
    ClearHero();
    ClearGraphic();
    formationAbilityEffects.Clear();
    effects->ClearEffectKeys();
    if (!attackingMonsters.IsEmpty()) {
        // One attacker is enough for the report, and a single change event covers the whole
        // emptied list.
        ReportBlocked(**attackingMonsters.begin());
        attackingMonsters.Clear();
        AttackersChanged(AttackingMonsterChangeType::MonsterStoppedAttacking);
    }
    RemoveOverlays();
    Sort = FormationSlotSorting::Default;
    stickFormationCircleUntilDraggedInto = false;
    SetLocked(false);
    if (runHandler && runHandler->Active())
        runHandler->Stop();
    lastAttackedTime = 0;
    MoveSlot(slotBasePosition);
}

// Monsters should have left before. The server may ask for reports of those that haven't.
void FormationSlot::ReportBlocked(Monster& monster) const
{
    // The counter is static, so all slots share it: at most five reports are sent during one run
    // of the program.
    static std::int32_t reportsLeft = 5;
    if (!UserData::Instance().DebugBlockedSlots || reportsLeft < 1)
        return;
    --reportsLeft;
    if (!slotDef) {
        ServerRequests::Instance().ReportException(
            "stuck_slots", "Tried to report stuck slots but SlotDef Was null, ", {});
        return;
    }
    std::vector<std::string> targets;
    for (const FormationSlot* slot : monster.CurrentAttackTargets().Targets())
        targets.push_back(base::Concat(slot->SlotID()));
    // Slots 3 and 5 as targets give "(targets:3,5)", and an empty list gives "(notarget)".
    const std::string aims
        = targets.empty() ? std::string("(notarget)") : base::Concat("(targets:", base::Join(targets, ","), ")");
    const auto truth = [](bool value) { return value ? "True" : "False"; };
    ServerRequests::Instance().ReportException("stuck_slots",
        base::Concat("(", GameSettings::Instance().InstanceID(), ") FormationSlot.Clear() (slot ", slotID,
            ") Blocked Slot w/ Monster: (", monster.Def().ID, ") ", monster.X(), ",", monster.Y(), " ",
            truth(monster.Active()), " ", static_cast<std::int32_t>(monster.State()), " ", aims, " health:",
            monster.Health(), " tr:", truth(monster.Transitioning()), " st:", truth(monster.IsStaticMonster()),
            " stun:", truth(monster.Stunned()), " p:", truth(monster.Paused())),
        {});
}

// Tells listeners that the occupant changed. While the formation blocks events, the first change
// registers this method for the unblocking and later ones only find the flag set, so three changes
// during one block lead to one registration and not three.
void FormationSlot::FireSlotHeroChanged()
{
    if (parentFormation.TempBlockFormationEvents()) {
        if (!needsSlotHeroChangedEvent)
            parentFormation.OnUnblockFormationEvents.Add(Bind<&FormationSlot::FireSlotHeroChanged>(this));
        needsSlotHeroChangedEvent = true;
        return;
    }
    needsSlotHeroChangedEvent = false;
    ForceFireSlotHeroChanged();
}

// --- Each pass

bool FormationSlot::Update(float elapsed, bool attackAllowed)
{
    // Update returns true if an attack began in this pass. Ranged attackers expire even when the
    // slot is empty or its hero is dead, so this stands outside the check below.
    ExpireRangedAttackers(elapsed);
    bool started = false;
    if (hero && hero->Alive() && !Controller().Transitioning()) {
        hero->Update(elapsed);
        // Without anybody who looks the attack needs no graphic. The update may have taken the hero away.
        const bool canAttack = hero
            && (inHeadlessMode || Controller().GameInstance().InOfflineMode() || heroGraphic->HeroGraphic().Loaded());
        // canAttack is tested before the hero is used again, because it is false when the update
        // has emptied the slot.
        if (attackAllowed && canAttack && !hero->Attacking() && hero->AttackReady())
            if (AttackDef* attack = hero->ReadyAttack()) {
                // The attack can run code that takes the hero off the slot, so the reference keeps
                // the attacker for the tutorial event after it.
                const Ref<Hero> attacker = hero;
                started = AttackingCharacter(*attack).Attack(*attacker, *attack, true);
                if (attack->IsUltimate())
                    Controller().GetTutorialEvents().FireUltimateUsed(*attacker);
            }
        if (heroUIOverlay && !inHeadlessMode)
            heroUIOverlay->UpdateAttackTime();
        // The seconds are cut to a whole number and raised by one, which leaves 0 for a slot that
        // has not attacked since it was cleared: 0.4 seconds is stored as 1, and 12.9 as 13.
        if (started)
            lastAttackedTime = 1 + static_cast<std::uint32_t>(parentFormation.PlayedSeconds());
    }
    if (!inHeadlessMode) {
        // The extras are separate clips, not children of the figure, so they have to be moved
        // after it on each pass.
        UpdateClipPosition(*heroExtrasOver, heroGraphic->Position());
        UpdateClipPosition(*heroExtrasUnder, heroGraphic->Position());
        if (heroUIOverlay)
            heroUIOverlay->MoveFlare(heroGraphic->Position() - heroGraphicOffset - slotPosition);
    }
    return started;
}

// Picks the figure that performs the attack: the hero, unless the animation asks for a companion
// and there is one. The index is clamped to the list, so with two companions 5 becomes 1 and -1
// becomes 0.
FormationCharacter& FormationSlot::AttackingCharacter(const AttackDef& attack) const
{
    const AttackAnimationInfo* info = attack.AnimationInfo();
    if (!info || info->Character != AttackCharacter::Companion || companionGraphics.empty())
        return *heroGraphic;
    const auto last = static_cast<std::int32_t>(companionGraphics.size()) - 1;
    return *companionGraphics[static_cast<std::size_t>(std::clamp(info->CompanionIndex, 0, last))];
}

void FormationSlot::HeroAttackStarted(HeroAttackInstance& attack, StartParams&)
{
    // Passes the hero's event on as the slot's own, so listeners can stay subscribed to the slot
    // while heroes change.
    OnHeroAttackStarted(*this, attack);
}

void FormationSlot::HeroAttackEnded(HeroAttackInstance& attack)
{
    OnHeroAttackEnded(*this, attack);
}

// --- Areas and pauses

void FormationSlot::AreaChanged()
{
    if (!hero || !hero->Alive())
        return;
    // An ultimate that is queued but not yet begun is dropped, so it isn't carried over into the
    // new area. Other ready attacks stay.
    if (AttackDef* attack = hero->AttackReady() ? hero->ReadyAttack() : nullptr; attack && attack->IsUltimate())
        attack->Dequeue();
    if (Controller().GameInstance().InOfflineMode())
        heroGraphic->Idle();
    if (consoleDisplay)
        consoleDisplay->ShowHealth(*hero);
}

void FormationSlot::StartingAreaTransition()
{
    // Ends any hover first, as the pointer may not leave the slot by itself when the party starts
    // to move.
    MouseExit();
    UpdateClipsVisibility();
    if (consoleDisplay)
        selectUnder->SetAlpha(0);
}

void FormationSlot::AreaTransitionDone()
{
    UpdateClipsVisibility();
    if (hero)
        hero->AreaTransitionDone();
    // Brings back the selection that StartingAreaTransition hid on consoles.
    selectUnder->SetAlpha(1);
}

void FormationSlot::AreaActivated()
{
    heroGraphic->SetNormalGraphicState();
}

void FormationSlot::GamePaused()
{
    // The figures freeze where they are, unlike in BackgroundPaused, which returns them to their
    // normal state. A companion may have no graphic, which is why it is checked first.
    heroGraphic->PauseAnimation();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic())
            companion->PauseAnimation();
    if (runHandler && runHandler->Active())
        runHandler->Pause();
}

void FormationSlot::GameResumed()
{
    // Shared with BackgroundResumed. The run handler is resumed only here, since only a pause of
    // the game stops it.
    RestoreAnimation();
    if (runHandler && runHandler->Active())
        runHandler->Resume();
}

void FormationSlot::BackgroundPaused()
{
    heroGraphic->SetNormalGraphicState();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        companion->SetNormalGraphicState();
}

void FormationSlot::BackgroundResumed()
{
    RestoreAnimation();
}

FormationSlotRunHandler& FormationSlot::RunHandler()
{
    // Made on the first run. Until then the pointer is null, so the pause, resume and clear code
    // tests it before use.
    if (!runHandler)
        runHandler = New<FormationSlotRunHandler>(*this);
    return *runHandler;
}

void FormationSlot::RunHero(TransitionDirection direction, Callback<void()> done)
{
    // All figures are set idle before the run begins, so that it does not start in the middle of
    // an attack animation. The callback is handed over to the run handler.
    heroGraphic->Idle();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic())
            companion->Idle();
    RunHandler().Start(direction, std::move(done));
}

// --- A party that isn't drawn

void FormationSlot::SetHeadlessGameMode()
{
    if (inHeadlessMode)
        return;
    inHeadlessMode = true;
    // Only the drawing is switched off. The hero, the callbacks and Update keep working, and
    // attacks no longer wait for a loaded graphic.
    EnableClips(false);
    UpdateFormationSlotClips();
}

void FormationSlot::ClearHeadlessGameMode()
{
    if (!inHeadlessMode)
        return;
    inHeadlessMode = false;
    // Must come before the hero block below, which uses heroUIOverlay without a check and relies
    // on it having been created here or earlier.
    EnsureDisplays();
    EnableClips(true);
    UpdateFormationSlotClips();
    // The hero may have been placed while nothing was drawn, so the graphic, bubbles, alpha,
    // health and DPS are brought up to date now.
    if (hero) {
        SetGraphic();
        ShowBubbles();
        SetHeroAlpha();
        heroUIOverlay->UpdateHealth();
        heroUIOverlay->UpdateDPS();
    }
    UpdateClipsVisibility();
}

// --- Where arrows and texts begin

Vector2 FormationSlot::GetSourceLocationGlobal() const
{
    // During a drag the arrows start from the dragged clip. Otherwise they start from the slot's
    // base position and not from the figure, so they stay still while the hero moves in an attack.
    // A base of (100, 50) gives (98, 50.2) in the character layer.
    if (isDragging)
        return dragClip->LocalToGlobal({});
    return heroGraphic->CharacterLayer()->LocalToGlobal(slotBasePosition + Vector2{-2, 0.2f});
}

// Uses the base position even during a drag, because an arrow aimed at this slot should end at the
// place and not at the dragged hero.
Vector2 FormationSlot::GetTargetLocationGlobal() const
{
    return heroGraphic->CharacterLayer()->LocalToGlobal(slotBasePosition);
}

// Follows the figure itself, so unlike the two methods above the result changes as the hero moves.
Vector2 FormationSlot::GetHeroGlobalPosition() const
{
    return heroGraphic->HeroGraphic().LocalToGlobal({});
}

}
