// When an effect asks its requirements again, and when it looks for other targets.
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/quomp/quomp_wagon_handler.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_stack_watcher.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

// The slots that a requirement looks at, as a target of the formation.
struct WatchedSlots {
    Symbol target;
    bool attackers = false; // the slots' attackers count, not their heroes
};

// Gives the slots whose changes can alter the answer of a requirement, or nothing if it doesn't
// depend on slots listed here. ListenToSlots turns the result into subscriptions.
std::optional<WatchedSlots> SlotsOf(const EffectRequirement& requirement)
{
    // For example, "any_ostvars_in_col_under_attack" gives "col" with `attackers` set, so a change
    // of attackers is heard, while "num_in_column" gives the same slots but hears changes of
    // heroes.
    static const Dictionary<Symbol, WatchedSlots> table{
        {"ostvar_adjacent"_sym, {"adj"_sym}},
        {"has_adjacent"_sym, {"adj"_sym}},
        {"escort_adjacent"_sym, {"adj"_sym}},
        {"no_adjacent"_sym, {"adj"_sym}},
        {"num_adjacent"_sym, {"adj"_sym}},
        {"no_adjacent_humans"_sym, {"adj"_sym}},
        {"ostvar_same_col"_sym, {"col"_sym}},
        {"num_in_column"_sym, {"col"_sym}},
        {"any_ostvars_in_col_under_attack"_sym, {"col"_sym, true}},
        {"other_ostvars_in_col_under_attack"_sym, {"col"_sym, true}},
        {"ostvar_behind"_sym, {"prev_col"_sym}},
        {"no_front"_sym, {"next_col"_sym}},
        {"no_adjacent_behind"_sym, {"adj_behind"_sym}},
        {"no_adjacent_ahead"_sym, {"adj_ahead"_sym}},
        {"ostvars_under_attack"_sym, {"all_slots"_sym, true}},
        {"ostvar_ahead"_sym, {"all_slots"_sym}},
        {"num_in_formation"_sym, {"all_slots"_sym}},
        {"compare_targets"_sym, {"all_slots"_sym}},
        {"hero_in_formation"_sym, {"all_slots"_sym}},
        {"hero_not_in_formation"_sym, {"all_slots"_sym}},
        {"col_top"_sym, {"all_slots"_sym}},
        {"col_bottom"_sym, {"all_slots"_sym}},
        {"formation_full"_sym, {"all_slots"_sym}},
        {"formation_not_full"_sym, {"all_slots"_sym}},
    };
    const Symbol name = requirement.Requirement();
    // These three requirements name their slots in their own data. "in_target" with "target" set
    // to "adj" watches "adj"; if the entry is absent, nothing is watched and the table isn't
    // tried.
    const Symbol key = name == "in_target"_sym || name == "not_in_target"_sym ? "target"_sym
        : name == "num_in_target_slots"_sym                                   ? "targets"_sym
                                                                              : Symbol();
    if (!key.IsEmpty())
        return requirement.Data().Has(key) ? std::optional(WatchedSlots{SafeRead::GetSymbol(requirement.Data(), key)})
                                           : std::nullopt;
    const WatchedSlots* const found = table.Find(name);
    return found ? std::optional(*found) : std::nullopt;
}

}

// Starts from nothing each time, so a repeated call doesn't leave subscriptions for old slots
// behind. The retarget listeners are kept apart and stay as they are.
void Effect::AddListeners()
{
    RemoveRequirementListeners();
    // Set before subscribing, so that an event raised while the listeners are being added already
    // gets through AskAgain.
    listens = true;
    for (const Ref<EffectRequirement>& requirement : def->Requirements) {
        ListenToSlots(*requirement);
        ListenForRequirement(*requirement);
    }
}

void Effect::RemoveListeners()
{
    RemoveRequirementListeners();
    retargetListeners.Clear();
}

void Effect::RemoveRequirementListeners()
{
    // Lowered first: a call that still reaches AskAgain from here on does nothing.
    listens = false;
    listeners.Clear();
    // The member is emptied before the loop, so code run by Deactivate cannot change the list
    // being walked.
    for (const Ref<EffectStackWatcher>& watcher : std::exchange(stackWatchers, {}))
        watcher->Deactivate();
}

// The common end of the requirement listeners. It takes no arguments, so it can be bound to events
// of different signatures, and it is silent unless AddListeners has run since the last removal.
void Effect::AskAgain()
{
    if (listens)
        Evaluate(ApplyReason::Refresh);
}

// The slots are worked out from the owner's place at this moment. If he moves, the subscriptions
// keep to the old slots until AddListeners runs again.
void Effect::ListenToSlots(const EffectRequirement& requirement)
{
    const std::optional<WatchedSlots> watched = SlotsOf(requirement);
    FormationSlot* const ownerSlot = GetOwnerFormationSlot();
    if (!watched || !FormationDef::BaseSlotIsOK(ownerSlot, watched->target))
        return;
    for (FormationSlot* const slot :
        GetFormation()->ProcessTargetsFromKey(this, watched->target, ownerSlot, {}, true, true)) {
        if (watched->attackers)
            listeners(slot->OnAttackingMonstersChanged, Bind<&Effect::AskAgain>(this));
        else
            listeners(slot->OnSlotHeroChange, Bind<&Effect::AskAgain>(this));
    }
}

void Effect::ListenToHeroOn(FormationSlot& slot, bool escortsToo)
{
    // Hears the hero who stands here now; an empty slot gives only the slot's own event. Without
    // `escortsToo` an escort's death is not heard, though his coming and going still is.
    if (Hero* const hero = slot.GetHero(); hero && (escortsToo || !hero->IsEscort()))
        listeners(hero->OnHeroAliveStatusChanged, Bind<&Effect::AskAgain>(this));
    listeners(slot.OnSlotHeroChange, Bind<&Effect::AskAgain>(this));
}

void Effect::ListenForRequirement(const EffectRequirement& requirement)
{
    const Symbol name = requirement.Requirement();
    const Json& data = requirement.Data();
    ActiveCampaignEventDispatcher& events = ActiveCampaign()->EventDispatcher();
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    const auto askOn = [this](auto& event) { listeners(event, Bind<&Effect::AskAgain>(this)); };

    // Tested apart from the name, so a requirement can listen for a tracked effect and also for
    // one of the events below.
    if (data.Has("with_tracked_effect"_sym)) {
        listeners(events.TrackedEffectActivated, Bind<&Effect::TrackedEffectChanged>(this));
        listeners(events.TrackedEffectDeactivated, Bind<&Effect::TrackedEffectChanged>(this));
    }
    // A name that matches no branch adds nothing here; its slots, if it has any, are already
    // covered by ListenToSlots. A branch that also tests the data is passed over when its entry is
    // absent.
    if (name == "has_upgrade"_sym)
        askOn(events.UpgradePurchased);
    else if (name == "upgrade_stacks"_sym && data.Has("upgrade_id"_sym)) {
        // The list holds the watcher, so that RemoveRequirementListeners can deactivate it later.
        stackWatchers.push_back(New<EffectStackWatcher>(
            controller, SafeRead::Int(data, "upgrade_id"_sym), SafeRead::NullableInt(data, "effect_index"_sym)));
        // Subscribed before activation, so an update raised by Activate is not missed.
        askOn(stackWatchers.back()->OnStacksUpdated);
        stackWatchers.back()->Activate(false);
    } else if (name == "hero_alive"_sym || name == "hero_killed"_sym) {
        // A hero who is saved from his death loses his health for a moment, but neither dies nor revives.
        for (auto* const event : {&events.HeroKilled, &events.HeroRevived})
            listeners(*event, Bind<&Effect::SourceMayHaveDied>(this));
    } else if (name == "yembra_weretiger"_sym)
        askOn(events.YembraWeretiger);
    else if (name == "quomp_active"_sym && data.Has("quomp_type"_sym))
        askOn(QuompWagonHandler::OnActiveQuompsChanged());
    else if (name == "skelv_gold_piece_changed"_sym && data.Has("if_has_gold_piece"_sym))
        askOn(SkelvOneGoldPieceHandler::OnGoldPieceChanged());
    else if (name == "current_weather"_sym && data.Has("weather_expr"_sym))
        askOn(events.AreaWeatherChanged);
    else if (name == "last_season_quest_completed"_sym)
        askOn(account.ChallengeCompleted);
    else if (name == "tagged_monster"_sym) {
        askOn(controller->GetArea().OnMonsterOnscreen);
        askOn(controller->GetArea().OnMonsterOffscreen);
    } else if (name == "velthorna_is_duplicity_target"_sym) {
        askOn(events.HeroSlotChangedFromTo);
        askOn(account.HeroAbilityScoreChanged);
    } else if (name == "sleeping"_sym && owner)
        askOn(owner->OnStatusChanged);
    else if (name == "formation_not_moving"_sym) {
        // Both directions are needed, since pausing and resuming each can change the answer.
        askOn(controller->GetArea().GetParalaxBackground().OnPause);
        askOn(controller->GetArea().GetParalaxBackground().OnResume);
    } else if (name == "formation_not_under_attack"_sym)
        askOn(GetFormation()->OnAttackingMonstersChanged);
    else if (name == "slot_dead"_sym || name == "slots_alive"_sym) {
        // The ids are indices into this list. With 10 slots, 0 to 9 are used, and -1 or 10 from
        // the data is passed over.
        const std::vector<FormationSlot*>& slots = GetFormation()->Slots();
        for (const std::int32_t id : name == "slot_dead"_sym ? std::vector{SafeRead::Int(data, "slot_id"_sym)}
                                                             : SafeRead::ListInt(data, "slot_ids"_sym))
            if (id >= 0 && id < std::ssize(slots))
                ListenToHeroOn(*slots[id]);
    } else if (name == "dead_hero_in_target_slots"_sym) {
        FormationSlot* const ownerSlot = GetOwnerFormationSlot();
        // Each target is checked against the owner's slot on its own, so one that doesn't fit
        // leaves the others in force. Escorts' deaths are left out.
        for (const Symbol target : SafeRead::ListSymbol(data, "targets"_sym))
            if (FormationDef::BaseSlotIsOK(ownerSlot, target))
                for (FormationSlot* const slot :
                    GetFormation()->ProcessTargetsFromKey(this, target, ownerSlot, {}, true, true))
                    ListenToHeroOn(*slot, false);
    }
}

void Effect::SourceMayHaveDied(ActiveCampaignData&, Hero& hero)
{
    // The events come for every hero of the campaign. A source that isn't a hero gives null here
    // and matches none of them.
    if (&hero == OstvarsObjects::GetThisAs<Hero>(Source()))
        AskAgain();
}

void Effect::TrackedEffectChanged(ActiveCampaignData&, Effect& other)
{
    // Hears other effects too and picks out those whose tracking name a requirement mentions.
    // Several matching requirements still lead to one evaluation.
    if (std::ranges::any_of(def->Requirements, [&](const Ref<EffectRequirement>& requirement) {
            return requirement->Data().Has("with_tracked_effect"_sym)
                && SafeRead::GetSymbol(requirement->Data(), "with_tracked_effect"_sym) == other.Def().TrackingName;
        }))
        AskAgain();
}

// --- Targets

void Effect::AddRetargetListeners()
{
    // Unlike AddListeners, a second call keeps what is there. These subscriptions outlast a
    // renewal of the requirement listeners and go with RemoveListeners.
    if (!retargetListeners.IsEmpty())
        return;
    ActiveCampaignEventDispatcher& events = ActiveCampaign()->EventDispatcher();
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    // All are added whatever the definition says; the handlers read the key's parameters when an
    // event comes and decide then.
    retargetListeners(events.HeroBenched, Bind<&Effect::OwnerBenchedChanged>(this));
    retargetListeners(events.HeroSlotChanged, Bind<&Effect::HeroSlotChanged>(this));
    retargetListeners(events.UpgradePurchased, Bind<&Effect::UpgradePurchased>(this));
    retargetListeners(account.HeroFeatAssigned, Bind<&Effect::FeatChanged>(this));
    retargetListeners(account.HeroFeatUnassigned, Bind<&Effect::FeatChanged>(this));
    retargetListeners(account.HeroAbilityScoreChanged, Bind<&Effect::AbilityScoreChanged>(this));
}

void Effect::Retarget()
{
    // An inactive effect has no targets to give up, so the handlers below may call this without
    // checking. An active one is taken off before it is evaluated, not evaluated in place.
    if (!effectActive)
        return;
    UnApply(UnapplyReason::MayReturn);
    Evaluate(ApplyReason::Refresh);
}

void Effect::OwnerBenchedChanged(ActiveCampaignData&, Hero& hero)
{
    // Goes straight to Evaluate, so it works even while the requirement listeners are off.
    if (owner == &hero)
        Evaluate(ApplyReason::Refresh);
}

void Effect::HeroSlotChanged(ActiveCampaignData&, Hero& hero)
{
    // Retarget would do nothing for an inactive effect, so its owner's move has to go through the
    // requirements instead.
    if (owner == &hero && !effectActive)
        return AskAgain(); // its requirements may hold at the new place
    const EffectKeyParams& params = BaseEffectKey().GetEffectKeyParams();
    // An active effect follows its owner's move, any hero's move if the flag is set, or that of a
    // listed hero: with 7 in the list, hero 7 changing slot is enough. A benched hero doesn't
    // count, and the owner's benching has its own handler.
    if (!hero.Benched()
        && (params.RetargetWhenAnyHeroSlotChanged || owner == &hero
            || engine::Utils::Contains(params.RetargetWhenSlotChangedHeroIds, hero.Def().ID)))
        Retarget();
}

void Effect::UpgradePurchased(ActiveCampaignData&, UpgradeDef& upgrade)
{
    if (engine::Utils::Contains(BaseEffectKey().GetEffectKeyParams().RetargetWhenUpgradePurchasedIds, upgrade.ID))
        Retarget();
}

// Serves both assigning and unassigning, as either can change a score. The hero need not be the
// owner, only stand in this formation.
void Effect::FeatChanged(std::int32_t heroID, std::int32_t, std::int32_t featID)
{
    const Set<Symbol>& stats = BaseEffectKey().GetEffectKeyParams().RetargetWhenASIFeatChangedStatNames;
    if (stats.IsEmpty() || !IsHeroInFormation(heroID))
        return;
    const HeroFeatDef* const feat = OstvarsGameDataSet::Instance().GetHeroFeatDefByID(featID);
    // An unknown feat, or one without such information, leaves this empty and the targets as they
    // are.
    const auto raised = feat ? feat->GetASIInfo() : std::nullopt;
    if (raised && stats.Contains(raised->StatName))
        Retarget();
}

void Effect::AbilityScoreChanged(std::int32_t heroID, Symbol score)
{
    if (BaseEffectKey().GetEffectKeyParams().RetargetWhenAbilityScoreChangedStatNames.Contains(score)
        && IsHeroInFormation(heroID))
        Retarget();
}

// Account events carry only a hero's id, so being in a slot isn't enough: his active game instance
// must also be the one that this controller runs.
bool Effect::IsHeroInFormation(std::int32_t heroID) const
{
    const Hero* const hero = ActiveCampaign()->HeroHandler().GetHeroByID(heroID);
    return hero && hero->Slot() && hero->ActiveGameInstanceId == controller->GameInstance().GameInstanceId();
}

}
