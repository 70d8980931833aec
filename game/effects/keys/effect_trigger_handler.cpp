/*
 * Turns game events, timers and stack counts into hits of one named trigger on behalf of an
 * effect. Activate stores the name with its parameters and details, and a table picks what to
 * subscribe to. The methods subscribed then test each event against that stored state and pass a
 * count to Hit, which may rescale it before raising OnTrigger and telling the campaign. Several
 * names often share one method, which therefore branches on the trigger name again. Subscriptions,
 * timer and stack watchers last until Deactivate, which Activate also runs first.
 */
#include "game/effects/keys/effect_trigger_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stack_watcher.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/drops/goober_payload.h"

namespace game
{

using Events = ActiveCampaignEventDispatcher;

// An entry of "required_stacks": how many stacks of another upgrade it takes.
class EffectTriggerHandler::RequiredStacks : public base::Object
{
public:
    // Only builds the watcher; WatchStacks subscribes to it and activates it, and Deactivate ends
    // it. "effect_index" may be missing, and the watcher is then given no index.
    RequiredStacks(OstvarsGameController* controller, const Json& entry)
        : Watcher(controller, SafeRead::Int(entry, "upgrade_id"_sym), SafeRead::NullableInt(entry, "effect_index"_sym)),
          Amount(SafeRead::Int(entry, "amount"_sym)),
          ConsumeAll(SafeRead::Bool(entry, "consume_all"_sym))
    {
    }
    EffectStackWatcher Watcher;
    // The threshold in RequiredStacksUpdated and, unless ConsumeAll is set, also the number that
    // SpendRequiredStacks takes.
    std::int32_t Amount;
    bool ConsumeAll;
};

// --- What each trigger listens to

struct EffectTriggerHandler::Row {
    // Plain text, which a compile-time table can hold; FindRow makes a Symbol of it for its index.
    std::string_view Trigger;
    // Called by Activate once name, parameters and details are stored, so it may read them and may
    // even hit at once.
    void (*Listen)(EffectTriggerHandler&);

    // Both arguments are member pointers fixed at compile time, so each pair yields a plain
    // function whose address fits Listen. The subscription goes into handler.listen, where
    // Deactivate can end it.
    template <auto Event, auto Method>
    static void To(EffectTriggerHandler& handler)
    {
        handler.listen(handler.controller->ActiveCampaign().EventDispatcher().*Event, Bind<Method>(&handler));
    }
    // The same for events of the account. They don't come from this campaign's dispatcher, so a
    // method that cares which game instance raised one must compare it, as BuffActivated does.
    template <auto Event, auto Method>
    static void ToAccount(EffectTriggerHandler& handler)
    {
        handler.listen(UserData::Instance().EventDispatcher().*Event, Bind<Method>(&handler));
    }
    // For triggers that need more than one subscription, or a first check right away: the method
    // named here does its own listening.
    template <auto Method>
    static void Start(EffectTriggerHandler& handler)
    {
        (handler.*Method)();
    }
};

// Gives null for a name without a row. Activate then subscribes to nothing, though Active() still
// says true.
const EffectTriggerHandler::Row* EffectTriggerHandler::FindRow(Symbol trigger)
{
    using H = EffectTriggerHandler;
    constexpr auto attack = &Row::To<&Events::HeroAttackEnded, &H::AttackEnded>;
    constexpr auto monsterKilled = &Row::To<&Events::MonsterKilled, &H::MonsterKilled>;
    constexpr auto killedByHero = &Row::To<&Events::MonsterKilledPreDeactivate, &H::KilledByHero>;
    constexpr auto goobers = &Row::To<&Events::GooberCollected, &H::GooberCollected>;
    constexpr auto offlineKills = &Row::To<&Events::OfflineSimulatedMonstersKilled, &H::OfflineMonstersKilled>;
    constexpr auto broadcast = &Row::To<&Events::BroadcastStacks, &H::BroadcastStacks>;
    constexpr auto buffActivated = &Row::ToAccount<&UserEventDispatcher::BuffActivated, &H::BuffActivated>;
    // Areas finish singly or in batches, so one trigger needs three events. AreaCompleted keeps
    // quiet in offline mode, or areas reported there in a batch would count twice.
    constexpr auto areaComplete = +[](H& handler) {
        Row::To<&Events::AreaCompleted, &H::AreaCompleted>(handler);
        Row::To<&Events::OfflineAreasCompleted, &H::AreasPassed>(handler);
        Row::To<&Events::AreasSkipped, &H::AreasPassed>(handler);
    };
    // Static because the index below keeps pointers to the rows after this call returns. A new
    // name that shares a method usually needs its own branch in that method as well as a row here.
    static constexpr Row rows[] = {
        {"monster_killed", monsterKilled},
        {"num_monster_killed", monsterKilled},
        {"monsters_cleared", monsterKilled},
        {"monster_killed_with_tag", monsterKilled},
        {"favored_foe_killed", &Row::To<&Events::MonsterKilled, &H::FavoredFoe>},
        {"favored_foe_spawned", &Row::To<&Events::MonsterSpawned, &H::FavoredFoe>},
        {"monster_spawned", &Row::To<&Events::MonsterSpawned, &H::MonsterSpawned>},
        {"adj_kill", killedByHero},
        {"owner_kill", killedByHero},
        {"kill_within_slots", killedByHero},
        {"killed_by_hero", killedByHero},
        {"killed_not_by_hero", killedByHero},
        {"killed_by_hero_affected_by_upgrade", killedByHero},
        {"owner_hit_would_kill", &Row::To<&Events::AttemptedMonsterHit, &H::AttemptedMonsterHit>},
        {"monster_damaged_percent", &Row::To<&Events::MonsterDamaged, &H::MonsterDamaged>},
        {"monster_pushed_back", &Row::To<&Events::MonsterPushedBack, &H::HitOnce>},
        {"monster_stunned", &Row::To<&Events::MonsterStunnedChanged, &H::MonsterStunned>},
        {"click_monster", &Row::To<&Events::MonsterClicked, &H::HitOnce>},
        {"wave_spawned", &Row::To<&Events::WaveSpawned, &H::HitOnce>},
        {"distraction_clicked", &Row::To<&Events::DistractionClicked, &H::HitOnce>},
        {"things_transformed", &Row::To<&Events::ThingsTransformed, &H::ThingsTransformed>},
        {"dulver_spirit_attack", &Row::To<&Events::DulverSpiritAttackEnded, &H::HitOnce>},
        {"gold_collected", goobers},
        {"num_gold_goobers_collected", goobers},
        {"offline_monsters_killed", offlineKills},
        {"offline_monsters_killed_by_owner", offlineKills},
        {"owner_attack", attack},
        {"owner_attack_with_id", attack},
        {"owner_base_attack", attack},
        {"owner_ultimate_attack", attack},
        {"owner_attack_crit", attack},
        {"pre_owner_attack_crit", attack},
        {"owner_attack_no_kill", attack},
        {"owner_attack_any_survived", attack},
        {"owner_attack_failed_break_armor", attack},
        {"pre_target_attack", attack},
        {"pre_target_attack_crit", attack},
        {"other_valdrun_attack", attack},
        {"valdrun_affected_by_upg_attacked", attack},
        {"monster_attacked", attack},
        {"ult_used", attack},
        {"hero_attack_ended_no_kill", attack},
        {"hero_attacked", &Row::To<&Events::HeroAttacked, &H::HeroAttacked>},
        {"any_death", &Row::To<&Events::HeroKilled, &H::HitOnce>},
        {"on_columns_from", &Row::Start<&H::WatchHeroSlot>},
        {"area_changed", &Row::To<&Events::AreaChanged, &H::AreaChanged>},
        {"post_area_changed", &Row::To<&Events::PostAreaChanged, &H::HitOnce>},
        {"area_complete", areaComplete},
        {"on_broadcast_stacks", broadcast},
        {"on_broadcast_trigger", broadcast},
        {"any_ostvar_level_purchase", &Row::ToAccount<&UserEventDispatcher::HeroLeveled, &H::HitOnce>},
        {"activate_buff", buffActivated},
        {"bounty_contract_used", buffActivated},
        {"on_timer", &Row::Start<&H::StartTimer>},
        {"stack_from_stacks", &Row::Start<&H::WatchStacks>},
    };
    // Built once, on the first call; later calls only look the name up.
    static const Dictionary<Symbol, const Row*> byName = [] {
        Dictionary<Symbol, const Row*> found;
        for (const Row& row : rows)
            found.Add(Symbol(row.Trigger), &row);
        return found;
    }();
    return byName.Get(trigger);
}

// Goes by the name alone, so no handler is needed to ask. The list is separate from FindRow's
// table: a new trigger is no user action until it is named here too.
bool EffectTriggerHandler::IsUserActionTrigger(Symbol trigger)
{
    return trigger == "area_changed"_sym || trigger == "any_ostvar_level_purchase"_sym || trigger == "activate_buff"_sym
        || trigger == "bounty_contract_used"_sym || trigger == "click_monster"_sym;
}

// Subscribes to nothing yet. Controller, effect and the optional pointers are borrowed, so they
// must outlive the time the trigger is active.
EffectTriggerHandler::EffectTriggerHandler(OstvarsGameController* controller, Effect& owner,
    EffectKeyHandler* ownerHandler, IEffectOwner* buffOwner, EffectStacks* stackOwner)
    : controller(controller),
      owner(owner),
      ownerHandler(ownerHandler),
      buffs(buffOwner),
      stackOwner(stackOwner)
{
}

void EffectTriggerHandler::Activate(
    Symbol newTrigger, std::span<const std::string> newParameters, const Json& newDetails)
{
    // Without this a second Activate would keep the old subscriptions, and events would be heard
    // for both.
    Deactivate();
    active = true;
    trigger = newTrigger;
    parameters.assign(newParameters.begin(), newParameters.end());
    // Kept at the same indexes as the parameters: "25", "front" becomes 25 and an empty entry.
    // Number and NumbersContain rely on this.
    numbers.clear();
    for (const std::string& parameter : parameters)
        numbers.push_back(Json(parameter).As<std::int32_t>());
    details = newDetails;
    if (const Row* const row = FindRow(trigger))
        row->Listen(*this);
}

void EffectTriggerHandler::Deactivate()
{
    // Makes a second call harmless and lets Activate call this on a handler that was never active.
    if (!std::exchange(active, false))
        return;
    listen.Clear();
    // The loop walks a list of its own, so a callback that touches the member can't upset it, and
    // each watcher lives until its Deactivate has returned.
    for (const Ref<RequiredStacks>& required : std::exchange(requiredStacks, {}))
        required->Watcher.Deactivate();
    if (timer)
        timer->Stop();
    // ResetStackOnTimerTime and SecondsWorthOfPlay take null to mean that no timer runs.
    timer = nullptr;
}

// --- Hits

void EffectTriggerHandler::Hit(std::int32_t count)
{
    // AllowsKey dereferences ownerHandler untested, so this is where its absence must be caught.
    // Without either pointer the count goes on unchanged.
    if (buffs && ownerHandler) {
        const EffectKeyQueryParams query{
            .Controller = controller, .FilterFunc = Bind<&EffectTriggerHandler::AllowsKey>(this)};
        // The result replaces the count whatever it is; it isn't tested again, so listeners can be
        // handed a count that differs from what the event gave.
        count = static_cast<std::int32_t>(
            buffs->EffectKeys().GetEffectChainValue("effect_stacks_trigger_mod"_sym, count, query));
    }
    // The effect's own listeners run before the campaign hears of it. They may activate or
    // deactivate this handler, so code that goes on after Hit shouldn't count on the state it had
    // before.
    OnTrigger(count);
    controller->ActiveCampaign().EventDispatcher().FireEffectTriggerTriggered(owner, count);
}

// A key may be meant for one of the effect's keys only.
bool EffectTriggerHandler::AllowsKey(EffectKey& key) const
{
    // A key without the index reads as -1, and any negative index applies to all. An index of 1
    // lets the key change only the hits of the handler whose index is 1.
    const std::int32_t index = SafeRead::Int(key.Data(), "optional_effect_index"_sym, -1);
    return index < 0 || index == ownerHandler->EffectHandlerIndex();
}

// Empty both for a parameter that isn't there and for one that isn't an integer.
std::optional<std::int32_t> EffectTriggerHandler::Number(std::size_t parameter) const
{
    return parameter < numbers.size() ? numbers[parameter] : std::nullopt;
}

bool EffectTriggerHandler::NumbersContain(std::int32_t id, std::size_t from) const
{
    // The start is clamped to the size, or a short list would put the iterator past the end.
    // Entries without a number are empty optionals and never equal an id.
    return std::find(numbers.begin() + std::min(from, numbers.size()), numbers.end(), std::optional(id))
        != numbers.end();
}

// With a first parameter of 3, two calls give false, the third gives true and the count starts
// over. Without a number nothing is counted. A call has this side effect, so callers must make
// their other tests first.
bool EffectTriggerHandler::CountsEach()
{
    if (!Number(0) || ++counter < *Number(0))
        return false;
    counter = 0;
    return true;
}

// Can be null. Comparing it with a hero's address then just fails, but whoever dereferences it has
// to test it.
Hero* EffectTriggerHandler::OwnerHero() const
{
    return owner.Owner();
}

std::vector<FormationSlot*> EffectTriggerHandler::SlotsFromOwner(Symbol target, const Json& options) const
{
    const Hero* const hero = OwnerHero();
    // Targets are found relative to the owner's slot, so an owner who is absent or benched has
    // none and nobody matches.
    if (!hero || hero->Benched())
        return {};
    return controller->GetFormation().ProcessTargetsFromKey(nullptr, target, hero->Slot(), options, true, true);
}

// --- Attacks of heroes

void EffectTriggerHandler::AttackEnded(ActiveCampaignData&, Hero& hero, HeroAttackInstance& attack)
{
    if (trigger == "monster_attacked"_sym) {
        std::int32_t monsters = attack.HitMonsterCount(); // those it has killed, too, which may be gone
        if (SafeRead::Bool(details, "is_source_favored_foe"_sym))
            monsters = static_cast<std::int32_t>(std::ranges::count_if(attack.HitMonsters(),
                [this](const auto& hit) { return IsSourceFavoredFoe(*hit.key->GetMonsterDef()); }));
        // One hit for each monster, not one hit with the number: an attack on 4 monsters raises
        // OnTrigger four times with 1. The other attack triggers raise it once with their whole
        // count.
        for (; monsters > 0; --monsters)
            Hit(1);
        return;
    }
    if (const std::int32_t count = CountAttack(hero, attack); count > 0)
        Hit(count);
}

// Gives the number to hit with, where 0 means no hit; conditions return their bool as 0 or 1. The
// order matters: names tested before the comparison with the owner accept attacks of other heroes,
// those after it don't.
std::int32_t EffectTriggerHandler::CountAttack(Hero& hero, HeroAttackInstance& attack)
{
    if (trigger == "ult_used"_sym)
        return attack.GetAttackDef() && attack.IsUltimate();
    if (trigger == "hero_attack_ended_no_kill"_sym)
        return attack.KilledMonsterCount() == 0;
    if (trigger == "valdrun_affected_by_upg_attacked"_sym)
        return IsAffectedByUpgrade(hero);
    if (trigger == "pre_target_attack"_sym || trigger == "pre_target_attack_crit"_sym) {
        // The attacker must stand in a slot that the owner's key targets, so a handler without a
        // key never counts here.
        if (!ownerHandler || !hero.Slot() || !ownerHandler->DoesTarget(*hero.Slot()))
            return 0;
        return trigger == "pre_target_attack"_sym ? 1 : attack.CritMonsterCount();
    }
    if (trigger == "other_valdrun_attack"_sym) {
        if (&hero == OwnerHero())
            return 0;
        // Only exactly two parameters, the first being "target", narrow this down to certain
        // slots. In any other form each attack by another hero counts.
        if (parameters.size() != 2 || parameters[0] != "target")
            return 1;
        const std::vector<FormationSlot*> slots = SlotsFromOwner(Symbol(parameters[1]));
        return hero.Slot() && std::ranges::find(slots, hero.Slot()) != slots.end();
    }

    // From here on only the owner's own attacks count, and none do when the effect has no hero.
    if (&hero != OwnerHero())
        return 0;
    if (trigger == "owner_attack"_sym)
        return 1;
    if (trigger == "owner_attack_with_id"_sym)
        return attack.GetAttackDef() && Number(0) == attack.GetAttackDef()->ID;
    if (trigger == "owner_base_attack"_sym)
        return !attack.IsUltimate();
    if (trigger == "owner_ultimate_attack"_sym)
        return attack.IsUltimate();
    // This is 1 at most, while the "pre" form below gives the number: 3 monsters hit critically
    // make 1 here and 3 there.
    if (trigger == "owner_attack_crit"_sym)
        return attack.CritMonsterCount() > 0;
    if (trigger == "pre_owner_attack_crit"_sym)
        return attack.CritMonsterCount();
    // An attack that hit nothing has killed nothing, so it counts here, but not for "any_survived"
    // below, where 0 < 0 fails.
    if (trigger == "owner_attack_no_kill"_sym)
        return attack.KilledMonsterCount() == 0;
    if (trigger == "owner_attack_any_survived"_sym)
        return attack.KilledMonsterCount() < attack.HitMonsterCount();
    if (trigger == "owner_attack_failed_break_armor"_sym)
        return static_cast<std::int32_t>(std::ranges::count_if(attack.HitMonsters(), [&attack](const auto& hit) {
            return attack.GetArmorHitStatus(*hit.key) == ArmorHitStatus::FailedToBreakArmor;
        }));
    return 0;
}

bool EffectTriggerHandler::IsAffectedByUpgrade(Hero& hero) const
{
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(Number(0).value_or(0));
    return upgrade && std::ranges::any_of(upgrade->EffectDefs, [&hero](const Ref<EffectDef>& def) {
        // Compares the IDs of definitions, as the upgrade lists definitions while the hero carries
        // effects made from them.
        const auto comesFrom = [id = def->ID](const Effect& effect) { return effect.Def().ID == id; };
        // Looks in two places, the hero's active formation abilities and the keys on the hero and
        // its parents; one match in either is enough.
        return std::ranges::any_of(
                   hero.ActiveFormationAbilities(), [&comesFrom](const Effect* ability) { return comesFrom(*ability); })
            || hero.EffectKeys().FindEffectKey(ParentMode::IncludeParents,
                [&comesFrom](const EffectKey& key) { return comesFrom(key.ParentEffect()); });
    });
}

void EffectTriggerHandler::AttemptedMonsterHit(
    ActiveCampaignData&, Hero& hero, Monster& monster, HeroAttackInstance&, const DamageResult& result)
{
    // The blow must be worth the full health, not just what was left: with a maximum of 100 and 10
    // remaining, a killing blow of 50 doesn't count and one of 100 does.
    if (result.Killed && monster.MaxHealth() > 0 && monster.MaxHealth() <= result.FinalAmount && &hero == OwnerHero())
        Hit(1);
}

// --- Monsters

void EffectTriggerHandler::KilledByHero(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    Hero* const killer = blow.Hero;
    const Hero* const hero = OwnerHero();
    // Holds for all names that come here, so a killer or an owner without a slot never counts,
    // even where positions don't matter.
    if (!killer || !killer->Slot() || !hero || !hero->Slot())
        return;
    const std::int32_t number = Number(0).value_or(0);
    bool counts = false;
    if (trigger == "owner_kill"_sym)
        counts = killer == hero;
    else if (trigger == "adj_kill"_sym) {
        // These are slot IDs taken from the owner's slot, so adjacency is seen from the owner's
        // side.
        const std::vector<std::int32_t>& adjacent = hero->Slot()->SlotDef()->Adjacent;
        counts = std::ranges::find(adjacent, killer->Slot()->SlotID()) != adjacent.end();
    } else if (trigger == "kill_within_slots"_sym) {
        const std::int32_t* const distance = controller->GetFormation()
                                                 .Def()
                                                 ->GetSlotDistances(*hero->Slot()->SlotDef())
                                                 .Find(killer->Slot()->SlotDef());
        // A parameter of 2 accepts distances 0 to 2. Without exactly one parameter, or with one
        // that isn't a number, only 0 passes; a slot missing from the table never does.
        counts = distance && *distance <= (parameters.size() == 1 ? number : 0);
    } else if (Number(0)) {
        // Two names share the comparison below. With the number 12, a killer with ID 12 makes its
        // left side true, which suits "killed_by_hero"; a killer with ID 15 makes it false, which
        // suits "killed_not_by_hero".
        if (trigger == "killed_by_hero_affected_by_upgrade"_sym)
            counts = killer->EffectKeys().FindEffectKeyOfUpgrade(number);
        else
            counts = (killer->Def().ID == number) == (trigger == "killed_by_hero"_sym);
    }
    if (counts)
        Hit(1);
}

void EffectTriggerHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // "monster_killed" without parameters takes any monster. For "num_monster_killed" the first
    // parameter is the count and ids start at the second, so "10", "7" hits on every tenth kill of
    // monster 7. The id is tested before CountsEach, or other kills would move the counter.
    bool counts = false;
    if (trigger == "monster_killed"_sym)
        counts = parameters.empty() || NumbersContain(monster.Def().ID);
    else if (trigger == "num_monster_killed"_sym)
        counts = (parameters.size() < 2 || NumbersContain(monster.Def().ID, 1)) && CountsEach();
    else if (trigger == "monsters_cleared"_sym)
        counts = controller->Inited() && controller->GetArea().NumMonstersOnScreen() == 0;
    else if (trigger == "monster_killed_with_tag"_sym)
        counts = !parameters.empty() && monster.Def().ParseTagExpression(parameters[0]);
    if (counts)
        Hit(1);
}

void EffectTriggerHandler::FavoredFoe(ActiveCampaignData&, Monster& monster)
{
    // The flag on the monster is always needed; the detail further demands that it is a foe of the
    // hero this effect comes from.
    if (monster.IsFavoredFoe()
        && (!SafeRead::Bool(details, "is_source_favored_foe"_sym) || IsSourceFavoredFoe(monster.Def())))
        Hit(1);
}

bool EffectTriggerHandler::IsSourceFavoredFoe(const MonsterDef& monster) const
{
    // Asks for the effect's source, not its owner. A source that isn't a hero has no favored foes.
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(owner.Source());
    if (!hero)
        return false;
    const Set<Symbol> foes = controller->GetArea().GetHeroesFavoredFoeTags(*hero);
    // One tag in common is enough.
    return std::ranges::any_of(monster.Tags(), [&foes](Symbol tag) { return foes.Contains(tag); });
}

void EffectTriggerHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // Unlike "monster_killed", this needs ids: an empty list contains none, so nothing hits.
    if (NumbersContain(monster.Def().ID))
        Hit(1);
}

// Hits when a blow takes the monster's health from above a percentage to that percentage or below.
void EffectTriggerHandler::MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad, Quad taken)
{
    const std::optional<float> percent = parameters.empty() ? std::nullopt : Json(parameters[0]).As<float>();
    // Also keeps the divisions below from a maximum of zero.
    if (!percent || monster.MaxHealth() <= 0)
        return;
    const Quad share = *percent / 100;
    const Quad most = monster.MaxHealth();
    // Health is already reduced here, so adding what was taken gives the value before the blow.
    // With a maximum of 200 and 50 percent, a blow of 30 that leaves 90 goes from 0.6 to 0.45 and
    // hits; the next one starts below the line and doesn't.
    if ((monster.Health() + taken) / most > share && monster.Health() / most <= share)
        Hit(1);
}

void EffectTriggerHandler::MonsterStunned(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState state)
{
    // Only the end of a stun is left out; any other state reported hits.
    if (state != MonsterStunState::Finished)
        Hit(1);
}

void EffectTriggerHandler::OfflineMonstersKilled(ActiveCampaignData&, std::int32_t heroID, std::int32_t count)
{
    // A batch makes a single hit: 250 kills go to Hit as one count of 250.
    if (trigger == "offline_monsters_killed"_sym || (OwnerHero() && OwnerHero()->Def().ID == heroID))
        Hit(count);
}

void EffectTriggerHandler::GooberCollected(ActiveCampaignData&, GooberPayload& payload)
{
    // The order of tests keeps other goobers from moving the counter, which "gold_collected"
    // doesn't use at all.
    if (payload.Type == PayloadType::Gold && (trigger == "gold_collected"_sym || CountsEach()))
        Hit(1);
}

// --- Heroes

void EffectTriggerHandler::HeroAttacked(ActiveCampaignData&, Hero& hero, Monster& monster)
{
    if (!controller->Inited())
        return;
    // Without details the trigger means that the owner itself is attacked. With them the owner
    // plays no part except as the place from which targets are found.
    if (!details.AsDictionary() || details.AsDictionary()->IsEmpty()) {
        if (&hero == OwnerHero())
            Hit(1);
        return;
    }
    const Json& target = details["target"_sym];
    // The target is either a plain name or a dictionary with its name under "type"; the dictionary
    // is then also passed on as the options.
    const auto name = target.AsDictionary() ? target["type"_sym].AsText() : target.AsText();
    if (name && !hero.Benched()) {
        const std::vector<FormationSlot*> slots
            = SlotsFromOwner(Symbol(*name), target.AsDictionary() ? target : Json());
        if (std::ranges::find(slots, hero.Slot()) != slots.end())
            Hit(1);
    }
    // Stands apart from the slot test, so details with ids alone count attacks of those monsters
    // on any hero.
    if (std::ranges::any_of(details["trigger_by_monster_ids"_sym].Items(),
            [&monster](const Json& id) { return id.As<std::int32_t>() == monster.Def().ID; }))
        Hit(1);
}

void EffectTriggerHandler::WatchHeroSlot()
{
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    listen(campaign.EventDispatcher().HeroSlotChanged, Bind<&EffectTriggerHandler::HeroSlotChanged>(this));
    // The event tells of later moves only, so the present slot is counted at once.
    if (Hero* const hero = OwnerHero())
        HeroSlotChanged(campaign, *hero);
}

// As many stacks as there are columns between the hero and the front or the back.
void EffectTriggerHandler::HeroSlotChanged(ActiveCampaignData&, Hero& hero)
{
    if (!stackOwner || &hero != OwnerHero() || parameters.empty())
        return;
    // Clears what the last position gave, so that moves don't pile up. It is also the final result
    // for a benched hero, who returns just below.
    stackOwner->SetStackCount(0);
    if (hero.Benched() || !hero.Slot())
        return;
    // Columns count from 0 at the front. In a formation of 4, a hero in column 1 gets 1 from
    // "front" and 4 - 1 - 1 = 2 from "back"; any other word leaves 0.
    std::int32_t columns = 0;
    if (parameters[0] == "front")
        columns = hero.Slot()->Column();
    else if (parameters[0] == "back")
        columns
            = static_cast<std::int32_t>(controller->GetFormation().Def()->Columns.Count()) - hero.Slot()->Column() - 1;
    Hit(std::max(0, columns));
}

// --- Areas, broadcasts, buffs

void EffectTriggerHandler::AreaCompleted()
{
    if (!controller->GameInstance().InOfflineMode()) // AreasPassed counts those areas
        Hit(1);
}

void EffectTriggerHandler::AreaChanged(ActiveCampaignData& campaign, AreaLevel& from, AreaLevel& to)
{
    // With 100 as the highest available area and a value of 5, areas below 96 are turned away, so
    // leaving 96 to 100 counts. It is the area left that is tested, not the one entered.
    if (const auto highest = SafeRead::NullableInt(details, "only_from_highest_areas"_sym);
        highest && from.Level() < campaign.HighestAvailableAreaLevel() - *highest + 1)
        return;
    // The direction doubles as the key into the details. A missing key reads as true, so each
    // direction counts until the details switch it off.
    const Symbol direction = to.Level() > from.Level() ? "on_area_change_forward"_sym
        : to.Level() < from.Level()                    ? "on_area_change_backward"_sym
                                                       : "on_area_change_same"_sym;
    if (SafeRead::Bool(details, direction, true))
        Hit(1);
}

void EffectTriggerHandler::BroadcastStacks(ActiveCampaignData&, Symbol name, std::int32_t count)
{
    // The first parameter names the broadcast to wait for; without one nothing matches.
    if (!parameters.empty() && parameters[0] == name.Text())
        Hit(count);
}

void EffectTriggerHandler::BuffActivated(QuellaneGameInstance& party, BuffDef& buff)
{
    // The account's event can concern another game instance, so the party is compared first.
    // "bounty_contract_used" further needs the tag on the buff.
    if (&party == &controller->GameInstance()
        && (trigger == "activate_buff"_sym || buff.Tags.Contains("bounty_contract"_sym)))
        Hit(1);
}

// --- Timers

void EffectTriggerHandler::StartTimer()
{
    const std::optional<float> seconds = parameters.empty() ? std::nullopt : Json(parameters[0]).As<float>();
    // The handler stays active but has no timer, so it never hits.
    if (!seconds) {
        base::Log::Error(base::Concat("effect ", owner.Def().ID, ": the trigger on_timer names no seconds"));
        return;
    }
    timer = New<engine::SimpleTimer>();
    // Set before Start, so the timer is bound from its first moment to whether the game's timers
    // may run.
    timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    timer->Start(*seconds, Bind<&EffectTriggerHandler::HitOnce>(this), engine::Repeat::Loop,
        SafeRead::Bool(details, "real_time"_sym) ? engine::FrameTime::Real : engine::FrameTime::Game);
    // Subscribed for every timer, though SecondsWorthOfPlay ignores the event unless a parameter
    // asks for it.
    listen(controller->ActiveCampaign().EventDispatcher().OnSecondsWorthOfPlay,
        Bind<&EffectTriggerHandler::SecondsWorthOfPlay>(this));
}

void EffectTriggerHandler::ResetStackOnTimerTime()
{
    if (timer)
        timer->SetTime(timer->Duration());
}

void EffectTriggerHandler::SecondsWorthOfPlay(ActiveCampaignData&, std::int32_t seconds)
{
    // The word may stand anywhere among the parameters. The timer is then moved on by all the
    // seconds in one step, on top of its normal running.
    if (timer && std::ranges::find(parameters, "use_bounty_time") != parameters.end())
        timer->Update(static_cast<float>(seconds));
}

// --- Stacks of others

void EffectTriggerHandler::WatchStacks()
{
    // Leaves before any subscription: with no requirements the test in RequiredStacksUpdated would
    // hold for an empty list, and each change of a key would hit.
    if (!details.Has("required_stacks"_sym))
        return;
    if (buffs) {
        EffectKeyCollection& keys = buffs->EffectKeys();
        listen(keys.EffectKeyAdded, Bind<&EffectTriggerHandler::RequiredStacksUpdated>(this));
        listen(keys.EffectKeyRemoved, Bind<&EffectTriggerHandler::RequiredStacksUpdated>(this));
        listen(keys.EffectKeyAmountChanged, Bind<&EffectTriggerHandler::RequiredStacksUpdated>(this));
    }
    // All entries join the list before the first watcher is activated. Otherwise an update from
    // the first could find a list of one, satisfied, and hit while later requirements were still
    // unchecked.
    for (const Json& entry : details["required_stacks"_sym].Items()) {
        requiredStacks.push_back(New<RequiredStacks>(controller, entry));
        requiredStacks.back()->Watcher.OnStacksUpdated.Add(Bind<&EffectTriggerHandler::RequiredStacksUpdated>(this));
    }
    for (const Ref<RequiredStacks>& required : std::vector(requiredStacks)) // a hit may change the trigger
        required->Watcher.Activate(true);
}

void EffectTriggerHandler::RequiredStacksUpdated()
{
    // All must be met together: amounts of 5 and 3 with counts of 6 and 2 don't hit, 6 and 3 do.
    // Nothing remembers an earlier hit, so each update hits again while they hold.
    if (std::ranges::all_of(requiredStacks,
            [](const Ref<RequiredStacks>& required) { return required->Watcher.StackCount() >= required->Amount; }))
        Hit(1);
}

std::vector<EffectStacks*> EffectTriggerHandler::WatchedStacks() const
{
    std::vector<EffectStacks*> found;
    // Entries whose stacks can't be found are left out, so the result may be shorter than the list
    // and its positions don't match the entries.
    for (const Ref<RequiredStacks>& required : requiredStacks)
        if (EffectStacks* const stacks = required->Watcher.EffectStack())
            found.push_back(stacks);
    return found;
}

void EffectTriggerHandler::SpendRequiredStacks()
{
    // Walks a copy, as removing stacks can set off updates that change the member. Of 7 stacks an
    // amount of 5 leaves 2, and "consume_all" leaves none; a count below 1 is skipped.
    for (const Ref<RequiredStacks>& required : std::vector(requiredStacks))
        if (EffectStacks* const stacks = required->Watcher.EffectStack())
            if (const std::int64_t count = required->ConsumeAll ? stacks->StackCount() : required->Amount; count >= 1)
                stacks->RemoveStacks(count);
}

}
