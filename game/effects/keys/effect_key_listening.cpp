/*
 * Subscribes a key to the events that can change its amount, and reacts when they come. The
 * ListenFor methods pick the events by the function that gives the amount, by the stack function,
 * by the key's name and data, or by the names in "amount_updated_listeners". Where a table is
 * used, its entries are small functions that get a Listening, a bundle of the current battle's
 * objects. The handlers below them check whether an event concerns this key where that isn't
 * given; the outcome is usually AmountUpdated, sometimes with a refresh of the display or
 * description, while some retarget abilities or remove the effect.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/merovin/merovin_weather_stacks_handler.h"
#include "game/effects/heroes/tobrand/tobrand_howl_at_the_moon_handler.h"
#include "game/effects/heroes/torvika/torvika_explosive_arrow_handler_v2.h"
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

// Which keys of another kind count as stacks for a stack function.
Symbol StackChainOf(Symbol stackFunction)
{
    // Serves both ListenForStackFunction, which subscribes if the result isn't empty, and
    // AffiliationStacksChanged, which checks arriving stacks against it. A new pair here is enough
    // for both.
    static const Dictionary<Symbol, Symbol> chains{{"per_quessan_synergy"_sym, "quessan_synergy_stacks"_sym},
        {"per_gharmundel_stacks"_sym, "gharmundel_stacks"_sym},
        {"per_thulvarance_stacks"_sym, "thulvarance_stacks"_sym}};
    return chains.Get(stackFunction);
}

}

// The events that a key may listen to: "on(event)" computes its amount anew.
struct EffectKey::Listening {
    // References only, used up within the call that made them. The subscriptions bind the key, not
    // this bundle, so the bundle may be a temporary.
    EffectKey& key;
    ActiveCampaignData& campaign;
    ActiveCampaignEventDispatcher& events;
    UserEventDispatcher& account;
    Area& area;
    Formation& formation;
    Hero* owner; // the effect's, or none

    // Handlers needn't take what the event passes: OwnerOverrideChanged has no parameters, though
    // HeroSlotChangedFromTo hands four to SlotChangedRetargetAbilities.
    template <auto Method = &EffectKey::AmountUpdated, class E>
    void On(E& event) const
    {
        key.whileAdded(event, Bind<Method>(&key));
    }
    void OnPowerBoosts() const
    {
        // Both end in PowerBoostChanged, which ignores them unless the target is a hero with a
        // slot who isn't benched.
        On<&EffectKey::PowerBoostHappened>(events.PowerBoostHappened);
        On<&EffectKey::PowerBoostCleared>(events.PowerBoostCleared);
    }
};

EffectKey::Listening EffectKey::Listen()
{
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    // Built anew for each use. The owner may be null, so entries that use it check first.
    return {*this, campaign, campaign.EventDispatcher(), UserData::Instance().EventDispatcher(), controller->GetArea(),
        controller->GetFormation(), effect->Owner()};
}

// --- By the function that gives the amount

void EffectKey::ListenForAmountFunction(Symbol function)
{
    // Constants, so that the lambdas below can use them as template arguments without a capture.
    // With a capture they would no longer convert to the plain function pointers that the table
    // holds.
    constexpr auto quietly = &EffectKey::AmountAndDisplayUpdated<AnimateDPSMode::DontAnimate>;
    constexpr auto described = &EffectKey::AmountAndDescriptionUpdated;

    // Static for the same reason: a lambda without captures may call a static local, as
    // "percent_of_targets_max_health" does with two of them.
    static const auto heroesInSlots = [](const Listening& listen) {
        listen.On(listen.events.HeroSlotChanged);
        // Keys of this name among the effect's bonuses matter as well; an effect without bonuses
        // just has nothing to watch.
        if (EffectKeyCollection* const bonuses = listen.key.effect->EffectBonuses())
            listen.key.whileAdded(
                *bonuses, "add_upgrade_bonus_by_target"_sym, Bind<&EffectKey::AmountUpdated>(&listen.key));
    };
    static const auto monstersOnScreen = [](const Listening& listen) {
        listen.On<quietly>(listen.area.OnMonsterOnscreen);
        listen.On<quietly>(listen.area.OnMonsterOffscreen);
    };
    static const auto killsInArea = [](const Listening& listen) {
        listen.On<&EffectKey::MonsterKilled>(listen.events.MonsterKilled);
        listen.On<&EffectKey::AreaChanged>(listen.events.AreaChanged);
    };
    static const auto targetsMaxHealth = [](const Listening& listen) {
        listen.On<&EffectKey::HeroMaxHealthChanged>(listen.events.HeroMaxHealthChanged);
    };
    static const auto ownersHealth = [](const Listening& listen) {
        // An effect without an owner gets no subscription here.
        if (listen.owner) {
            listen.On<quietly>(listen.owner->HealthChanged);
            listen.On<quietly>(listen.owner->OnMaxHealthUpdated);
        }
    };
    static const auto temporaryHealth = [](const Listening& listen) {
        // Watched on the target, not on the effect's owner as in ownersHealth.
        if (Hero* const hero = OstvarsObjects::GetThisAs<Hero>(listen.key.Target()))
            listen.On(hero->TempHPChanged);
    };
    static const auto reserveSpores
        = [](const Listening& listen) { listen.On<described>(listen.events.OmbriscaReserveSporesChanged); };

    // Built once for all keys, which is why the functions take the key from their argument. A
    // function without an entry gets no listener on this path.
    static const Dictionary<Symbol, void (*)(const Listening&)> table{
        {"per_ostvar"_sym, heroesInSlots},
        {"per_ostvar_mult"_sym, heroesInSlots},
        {"per_tagged_ostvar"_sym, heroesInSlots},
        {"per_tagged_ostvar_mult"_sym, heroesInSlots},
        {"reduce_per_tagged_ostvar"_sym, heroesInSlots},
        {"per_any_tagged_ostvar"_sym, heroesInSlots},
        {"per_any_tagged_ostvar_mult"_sym, heroesInSlots},
        {"per_any_tagged_ostvar_where"_sym, heroesInSlots},
        {"per_any_tagged_ostvar_where_mult"_sym, heroesInSlots},
        {"per_any_ostvar_where"_sym, heroesInSlots},
        {"per_any_ostvar_where_mult"_sym, heroesInSlots},
        {"per_target_ostvar"_sym, heroesInSlots},
        {"per_target_ostvar_mult"_sym, heroesInSlots},
        {"additional_per_any_tagged_ostvar"_sym, heroesInSlots},
        {"per_active_upgrade_tag_add"_sym, heroesInSlots},
        {"per_active_upgrade_tag_mult"_sym, heroesInSlots},
        {"per_any_ostvar_where_all_mult"_sym, heroesInSlots},
        {"if_target_tagged_ostvar"_sym, heroesInSlots},
        {"per_good_evil_pair"_sym, heroesInSlots},
        {"percent_of_targets_max_health"_sym,
            [](const Listening& listen) {
                heroesInSlots(listen);
                targetsMaxHealth(listen);
            }},
        {"plus_percent_targets_tag_health"_sym, targetsMaxHealth},
        {"distribute_amongst_targets"_sym,
            [](const Listening& listen) {
                heroesInSlots(listen);
                // Targets can change without a hero changing slots.
                listen.On(listen.key.effect->OnRetargeted);
            }},
        {"monsters_on_screen"_sym,
            [](const Listening& listen) {
                monstersOnScreen(listen);
                // OnPowerBoosts would not do here, as its handlers demand a hero as target; these
                // just compute anew.
                listen.On<quietly>(listen.events.PowerBoostHappened);
                listen.On<quietly>(listen.events.PowerBoostCleared);
            }},
        {"per_tagged_monster"_sym, monstersOnScreen},
        {"if_tagged_monster"_sym, monstersOnScreen},
        {"monsters_killed"_sym, killsInArea},
        {"area_or_boss_monsters_killed"_sym, killsInArea},
        {"if_area_tags"_sym, killsInArea},
        {"monsters_killed_this_adventure"_sym,
            [](const Listening& listen) { listen.On<&EffectKey::MonsterKilled>(listen.events.MonsterKilled); }},
        {"attacking_monsters"_sym, [](const Listening& listen) { listen.key.ListenForAttackers(listen); }},
        {"attacking_monsters_col"_sym, [](const Listening& listen) { listen.key.ListenForAttackersOfColumn(listen); }},
        {"unique_targets_attacking_monsters"_sym,
            [](const Listening& listen) { listen.On(listen.formation.OnAttackingMonstersChanged); }},
        {"if_formation_under_attack"_sym,
            [](const Listening& listen) {
                // Told of each change in the number of attackers; the handler lets through just
                // those between none and some.
                listen.On<&EffectKey::FormationUnderAttackChanged>(listen.formation.OnAttackingMonstersChanged);
            }},
        {"from_quessan_synergy"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::CampaignKeyAmountChanged>(listen.campaign.EffectKeys().EffectKeyAmountChanged);
            }},
        {"per_dead_valdrun"_sym,
            [](const Listening& listen) {
                listen.On(listen.events.HeroKilled);
                listen.On(listen.events.HeroAppearsDeadChanged);
            }},
        {"if_has_attack"_sym,
            [](const Listening& listen) {
                listen.On(listen.events.HeroUltimateAttackChanged);
                listen.On(listen.events.HeroAttackChanged);
            }},
        {"per_stunned_enemy"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::MonsterStunnedChanged>(listen.events.MonsterStunnedChanged);
            }},
        {"hero_health_below_percent_amount"_sym, ownersHealth},
        {"if_hero_health_below"_sym, ownersHealth},
        {"source_percent_health"_sym,
            [](const Listening& listen) {
                // Just the maximum, unlike ownersHealth, which follows current health as well.
                if (listen.owner)
                    listen.On<quietly>(listen.owner->OnMaxHealthUpdated);
            }},
        {"per_temp_hp"_sym, temporaryHealth},
        {"if_no_temp_hp"_sym, temporaryHealth},
        {"per_monsters_with_effect"_sym,
            [](const Listening& listen) {
                listen.On(listen.events.MonsterSpawned);
                listen.On(listen.events.MonsterDeactivated);
            }},
        {"davrienne_marked_and_ever_stunned_mult"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::AmountAndDisplayUpdated<AnimateDPSMode::Default>>(
                    listen.events.DavrienneMarkedForDeathOrStunnedChanged);
            }},
        {"percent_of_lifelong_enemies_total"_sym,
            [](const Listening& listen) { listen.On(listen.events.TumbekLifelongEnemiesUpdated); }},
        {"per_mark_of_ki"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::KiHit>(listen.events.AttemptedMonsterHit);
                listen.On<&EffectKey::KiMonsterDeactivated>(listen.events.MonsterDeactivated);
            }},
        {"paid_up_front_bonus_from_gold"_sym,
            [](const Listening& listen) { listen.key.ListenForStat("TotalPaidUpFrontGold"_sym, listen); }},
        {"per_dead_valdrun_this_run"_sym,
            [](const Listening& listen) { listen.key.ListenForStat("ThisResetDeaths"_sym, listen); }},
        {"per_ombrel_haunted_death"_sym,
            [](const Listening& listen) { listen.key.ListenForStat("OmbrelHauntedDeaths"_sym, listen); }},
        {"if_power_boost_stacks"_sym, [](const Listening& listen) { listen.OnPowerBoosts(); }},
        {"per_ombrisca_reserve_spore"_sym, reserveSpores},
        {"if_ombrisca_reserve_at_max_spores"_sym, reserveSpores},
        {"per_ombrisca_spore_used"_sym,
            [](const Listening& listen) { listen.On<described>(listen.events.OmbriscaSporesUsedChanged); }},
        {"per_any_valdrun_fessali"_sym,
            [](const Listening& listen) { listen.On<described>(listen.events.NumValdrunsOfFessaliChanged); }},
        {"per_zealot_stack"_sym,
            [](const Listening& listen) { listen.On<described>(listen.events.NumZealotStacksChanged); }},
        {"per_tarvu_steelbones"_sym,
            [](const Listening& listen) { listen.On<described>(listen.events.TarvuSteelbonesChanged); }},
        {"plus_attack_speed_diff"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::AttackTimeChanged>(listen.events.HeroAttackTimeChanged);
            }},
        {"per_upgrades_targetting"_sym,
            [](const Listening& listen) { listen.On(listen.events.FormationAbilityTargetsChanged); }},
    };
    if (const auto* const begin = table.Find(function))
        (*begin)(Listen());
}

void EffectKey::ListenForStackFunction(Symbol function)
{
    if (!StackChainOf(function).IsEmpty())
        Listen().On<&EffectKey::AffiliationStacksChanged>(
            controller->ActiveCampaign().EventDispatcher().EffectStacksChanged);
}

void EffectKey::ListenForAttackers(const Listening& listen)
{
    // By default the key's own target. An "id" names another hero to watch, but for keys that an
    // upgrade owns it is left alone.
    IEffectOwner* watched = Target();
    if (Data().Has("id"_sym) && handler->Def().Owner != EffectKeyOwner::Upgrade)
        watched = HeroOfParty(SafeRead::Int(Data(), "id"_sym));
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(watched);
    if (!slot)
        return;
    listen.On<&EffectKey::AmountAndDisplayUpdated<AnimateDPSMode::DontAnimate>>(slot->OnAttackingMonstersChanged);
    if (SafeRead::Bool(Data(), "count_power_boost_stacks"_sym))
        listen.OnPowerBoosts();
}

void EffectKey::ListenForAttackersOfColumn(const Listening& listen)
{
    // The named hero sets the column; without an "id" there is no fallback to the target as in
    // ListenForAttackers.
    const Hero* const hero = Data().Has("id"_sym) ? HeroOfParty(SafeRead::Int(Data(), "id"_sym)) : nullptr;
    if (!hero || !hero->Slot())
        return;
    for (FormationSlot* const slot : listen.formation.GetSlotsForColumn(hero->Slot()->Column()))
        listen.On<&EffectKey::AmountAndDisplayUpdated<AnimateDPSMode::DontAnimate>>(slot->OnAttackingMonstersChanged);
}

void EffectKey::ListenForStat(Symbol stat, const Listening& listen)
{
    // One subscription serves all watched stats, with StatChanged filtering by the set. The test
    // has to come before Add, or the set would never be empty and nothing would be subscribed.
    if (watchedStats.IsEmpty())
        listen.On<&EffectKey::StatChanged>(listen.account.StatChanged);
    watchedStats.Add(stat);
}

Hero* EffectKey::HeroOfParty(std::int32_t id) const
{
    // The handler may know heroes of other parties; one who isn't active in this game instance
    // counts as absent.
    Hero* const hero = controller->ActiveCampaign().HeroHandler().GetHeroByID(id);
    return hero && hero->ActiveGameInstanceId == controller->GameInstance().GameInstanceId() ? hero : nullptr;
}

// --- By the key itself

void EffectKey::ListenForOwnKey()
{
    // Such a key changes what its target gets from the abilities of others, so it is those
    // abilities that must choose their targets again, rather than this key that needs a new
    // amount.
    static const auto otherAbilities = [](const Listening& listen) {
        listen.On<&EffectKey::RetargetAllAbilities>(listen.key.effect->OnBonusesChanged);
        listen.On<&EffectKey::SlotChangedRetargetAbilities>(listen.events.HeroSlotChangedFromTo);
    };
    static const auto slotActions = [](const Listening& listen) { listen.key.SetUpSlotActions(); };
    static const Dictionary<Symbol, void (*)(const Listening&)> table{
        {"apply_feats_positionally"_sym,
            [](const Listening& listen) { listen.On<&EffectKey::RetargetFeats>(listen.events.HeroSlotChanged); }},
        {"transfer_dps"_sym,
            [](const Listening& listen) {
                // The slot change matters only if the data has both "transfer" and "buff";
                // CreateTransferEffect is called in any case.
                FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(listen.key.Target());
                if (slot && listen.key.Data().Has("transfer"_sym) && listen.key.Data().Has("buff"_sym))
                    listen.On<&EffectKey::TransferSlotChanged>(slot->OnSlotHeroChange);
                listen.key.CreateTransferEffect();
            }},
        {"time_scale"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::TimeScaleBonusesChanged>(listen.key.effect->OnBonusesChanged);
            }},
        {"change_base_attack_per_num_attacking"_sym,
            [](const Listening& listen) {
                // Attackers are counted for a hero, so other targets need no such events.
                if (OstvarsObjects::IsThis<Hero>(listen.key.Target())) {
                    listen.On<&EffectKey::HeroSlotUpdateNumAttackers>(listen.events.HeroSlotChanged);
                    listen.On<&EffectKey::NumAttackersChanged>(listen.events.NumAttackersChanged);
                }
                if (SafeRead::Bool(listen.key.Data(), "count_power_boost_stacks"_sym))
                    listen.OnPowerBoosts();
            }},
        {"receive_all_formation_abilities"_sym, otherAbilities},
        {"receive_all_formation_abilities_for"_sym, otherAbilities},
        {"observance"_sym, otherAbilities},
        {"add_effect_under_health_percent"_sym,
            [](const Listening& listen) {
                if (OstvarsObjects::IsThis<Monster>(listen.key.effect->DefaultTarget()))
                    listen.events.MonsterDamaged.Add(Bind<&EffectKey::MonsterDamaged>(&listen.key));
            }},
        {"absorb_and_buff_dps_percent"_sym, [](const Listening& listen) { listen.key.CreateAbsorbEffect(); }},
        {"dot_all_ostvars"_sym, slotActions},
        {"heal"_sym, slotActions},
        {"heal_per_ombrisca_reserve_spore"_sym, slotActions},
        {"heal_per_ombrisca_spore_used"_sym, slotActions},
        {"percent_damage_per_second"_sym, slotActions},
        {"heal_if_damaged_below"_sym, slotActions},
        {"heal_by_distance_from_source"_sym, slotActions},
        {"self_heal_reduced_by_attackers"_sym, slotActions},
    };
    if (const auto* const begin = table.Find(Key()))
        (*begin)(Listen());

    // What follows goes by data, target and source, and keys with a table entry come through here
    // as well.
    const Json& data = Data();
    const auto inChain = [this](Symbol chain) { return EffectKeyCollection::EffectInChain(Key(), chain); };
    // A plain key isn't asked for the flags below or for "amount_updated_listeners".
    const bool isPlain = handler->HasPlainData();
    if (!isPlain && SafeRead::Bool(data, "remove_on_area_change"_sym))
        Listen().On<&EffectKey::AreaChanged>(controller->ActiveCampaign().EventDispatcher().AreaChanged);
    if (Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
        hero && !isPlain && SafeRead::Bool(data, "remove_on_hero_death"_sym))
        whileAdded(hero->OnHeroAliveStatusChanged, Bind<&EffectKey::TargetAliveChanged>(this));
    if (Hero* const source = OstvarsObjects::GetThisAs<Hero>(Source())) {
        // SourceAliveChanged reacts to a return to life alone, while keys of the two max health
        // chains below are computed anew on death too.
        if (inChain("upgrade_targets_mod"_sym))
            whileAdded(source->OnHeroAliveStatusChanged, Bind<&EffectKey::SourceAliveChanged>(this));
        if (inChain("max_health_mod"_sym) || inChain("max_health_mod_share"_sym))
            whileAdded(source->OnHeroAliveStatusChanged, Bind<&EffectKey::AmountUpdated>(this));
    }
    // This is a property of the effect's definition, so each key of such an effect subscribes.
    // Both a move and a changed ability score lead to a request for retargeting rather than a new
    // amount.
    if (SafeRead::Bool(effect->Def().Properties, "use_owner_override"_sym)) {
        const Listening listen = Listen();
        listen.On<&EffectKey::OwnerOverrideChanged>(listen.events.HeroSlotChangedFromTo);
        listen.On<&EffectKey::OwnerOverrideChanged>(listen.account.HeroAbilityScoreChanged);
    }
    if (!isPlain)
        for (const std::string& entry : SafeRead::ListString(data, "amount_updated_listeners"_sym))
            ListenForNamedChange(entry);
}

// --- By the names in "amount_updated_listeners"

void EffectKey::ListenForNamedChange(std::string_view entry)
{
    // "stat_changed" is missing from the table because it takes a parameter and is handled below
    // it. The weather, arrow, atonement and moon events come from a class, not from this battle's
    // dispatcher, so they need handlers that compare the campaign.
    static const Dictionary<Symbol, void (*)(const Listening&)> table{
        {"ability_score_changed"_sym,
            [](const Listening& listen) { listen.On(listen.account.HeroAbilityScoreChanged); }},
        {"active_potions_changed"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::BuffChanged>(listen.account.BuffActivated);
                listen.On<&EffectKey::BuffChanged>(listen.account.BuffDeactivated);
            }},
        {"area_changed"_sym,
            [](const Listening& listen) { listen.On<&EffectKey::AreaChanged>(listen.events.AreaChanged); }},
        {"area_completed"_sym, [](const Listening& listen) { listen.On(listen.events.AreaCompleted); }},
        {"attack_changed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroAttackChanged); }},
        {"base_attack_cooldown_changed"_sym,
            [](const Listening& listen) { listen.On(listen.events.HeroAttackTimeChanged); }},
        {"effect_key_changed"_sym,
            [](const Listening& listen) { listen.On<&EffectKey::EffectKeyChanged>(listen.events.EffectKeyChanged); }},
        {"familiar_changed"_sym, [](const Listening& listen) { listen.On(listen.events.FamiliarsChanged); }},
        {"feat_changed"_sym,
            [](const Listening& listen) {
                listen.On(listen.account.HeroFeatUnlocked);
                listen.On(listen.account.HeroFeatAssigned);
                listen.On(listen.account.HeroFeatUnassigned);
            }},
        {"gold_mult_changed"_sym, [](const Listening& listen) { listen.On(listen.events.GoldMultiplierChanged); }},
        {"hero_appears_dead"_sym, [](const Listening& listen) { listen.On(listen.events.HeroAppearsDeadChanged); }},
        {"hero_killed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroKilled); }},
        {"hero_level_changed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroLevelChanged); }},
        {"hero_tags_changed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroTagsChanged); }},
        {"loot_changed"_sym, [](const Listening& listen) { listen.On(listen.account.LootChanged); }},
        {"max_health_changed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroMaxHealthChanged); }},
        {"merovin_weather_stacks_changed"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::ChangedInSomeParty>(MerovinWeatherStacksHandler::OnWeatherStacksChanged());
            }},
        {"moon_phase_changed"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::MoonPhaseChanged>(TobrandHowlAtTheMoonHandler::MoonPhaseChanged());
            }},
        {"ombrisca_spores_used_changed"_sym,
            [](const Listening& listen) { listen.On(listen.events.OmbriscaSporesUsedChanged); }},
        {"positional_formation_ability_changed"_sym,
            [](const Listening& listen) {
                listen.On(listen.events.ActivePositionalAbilityAdded);
                listen.On(listen.events.ActivePositionalAbilityRemoved);
            }},
        {"season_level_changed"_sym, [](const Listening& listen) { listen.On(listen.account.SeasonLevelChanged); }},
        {"skin_changed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroSkinChanged); }},
        {"slot_changed"_sym, [](const Listening& listen) { listen.On(listen.events.HeroSlotChangedFromTo); }},
        {"stacks_changed"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::EffectStacksChanged>(listen.events.EffectStacksChanged);
                listen.On<&EffectKey::EffectTriggerTriggered>(listen.events.EffectTriggerTriggered);
            }},
        {"torvika_explosive_arrow_enemies_hit_changed"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::ChangedInSomeParty>(
                    TorvikaExplosiveArrowHandlerV2::OnLargestNumEnemiesHitChanged());
            }},
        {"tuppard_atonement_changed"_sym,
            [](const Listening& listen) {
                listen.On<&EffectKey::AtonementPointsChanged>(
                    TuppardAtonementForThePastHandler::AtonementPointsChanged());
            }},
        {"trabaskin_favored_foe_count_changed"_sym,
            [](const Listening& listen) { listen.On(listen.events.TrabaskinFavoredFoeCountChanged); }},
        {"upgrade_unlocked"_sym,
            [](const Listening& listen) { listen.On<&EffectKey::HeroUpgradeAdded>(listen.events.HeroUpgradeAdded); }},
        {"vorzak_zombie_count_changed"_sym,
            [](const Listening& listen) { listen.On(listen.events.VorzakZombieCountChanged); }},
    };
    // In "stat_changed,ThisResetDeaths" the comma is at 12, so the name is "stat_changed" and the
    // stat starts at 13. Without a comma, find gives npos and substr takes the whole entry.
    const std::size_t comma = entry.find(',');
    const Symbol name(entry.substr(0, comma));
    if (name == "stat_changed"_sym) {
        // Text after a second comma is cut off: for "stat_changed,X,5" the length is 14 - 12 - 1 =
        // 1. With no second comma the length gets huge and substr stops at the end. "stat_changed"
        // alone subscribes nothing.
        if (comma != std::string_view::npos)
            ListenForStat(Symbol(entry.substr(comma + 1, entry.find(',', comma + 1) - comma - 1)), Listen());
    } else if (const auto* const begin = table.Find(name))
        (*begin)(Listen());
}

// --- What happened

template <AnimateDPSMode mode>
void EffectKey::AmountAndDisplayUpdated()
{
    // The amount comes first, so that the refreshed display can show the new one.
    AmountUpdated();
    controller->ActiveCampaign().DisplayValuesUpdated(mode);
}

void EffectKey::AmountAndDescriptionUpdated()
{
    AmountUpdated();
    effect->FireDescriptionUpdated();
}

// Once after the pass, however many monsters die in it.
void EffectKey::MonsterKilled()
{
    // Each kill asks for the same callback; MonstersWereKilled removes it again when it runs.
    engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&EffectKey::MonstersWereKilled>(this));
}

void EffectKey::MonstersWereKilled()
{
    // Taken off before anything else, or it would stay registered for later frames.
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    // The key may have been removed between the kill and the end of the pass.
    if (isAdded)
        AmountAndDisplayUpdated<AnimateDPSMode::DontAnimate>();
}

void EffectKey::AreaChanged()
{
    // The flag holds for whichever path subscribed this handler, so a key that counts kills in the
    // area is removed as well. The effect is finished with after UnApplyDestroy, so the method
    // returns without touching the key again.
    if (SafeRead::Bool(Data(), "remove_on_area_change"_sym)) {
        effect->UnApplyDestroy();
        return;
    }
    AmountUpdated();
    controller->ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::DontAnimate, false, handler->IsUserActionEffect);
}

void EffectKey::HeroMaxHealthChanged(ActiveCampaignData&, Hero& hero)
{
    if (&hero != OstvarsObjects::GetThisAs<Hero>(Target()))
        AmountAndDisplayUpdated<AnimateDPSMode::DontAnimate>();
}

void EffectKey::FormationUnderAttackChanged(
    std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged)
{
    // Only the step between none and some counts: 0 to 1 or 3 to 0 computes anew, 2 to 5 doesn't.
    // Both kinds of attackers are added up first, so a change from one reached to one ranged
    // doesn't either.
    if ((reached + ranged > 0) != (oldReached + oldRanged > 0))
        AmountUpdated();
}

void EffectKey::CampaignKeyAmountChanged(EffectKeyCollection&, EffectKey& changed)
{
    // The campaign's collection reports changes of other keys too; those outside this chain are of
    // no concern.
    if (EffectKeyCollection::EffectInChain(changed.Key(), "quessan_synergy_pool"_sym))
        AmountUpdated();
}

void EffectKey::AffiliationStacksChanged(ActiveCampaignData&, EffectStacks& stacks)
{
    // Stacks may belong to no handler, and then there is no key to compare. Otherwise the chain of
    // this key's own stack function decides, so keys with different stack functions ignore each
    // other's stacks.
    const EffectKeyHandler* const counted = stacks.EffectHandler();
    if (counted && EffectKeyCollection::EffectInChain(counted->Key(), StackChainOf(handler->StackFuncName())))
        AmountUpdated();
}

void EffectKey::MonsterStunnedChanged(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState state)
{
    // Just the start and the end of a stun change how many there are; other states are passed
    // over.
    if (state == MonsterStunState::Added || state == MonsterStunState::Finished)
        AmountUpdated();
}

void EffectKey::KiHit(ActiveCampaignData&, Hero& hero, Monster&, HeroAttackInstance&, const DamageResult& result)
{
    // Only hits by the effect's owner count, and one that kills is left to KiMonsterDeactivated.
    if (&hero == effect->Owner() && !result.Killed)
        AmountUpdated();
}

void EffectKey::KiMonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // A monster without the mark leaves the amount as it is. The mark is looked for on the monster
    // itself, not in parent collections.
    if (monster.EffectKeys().HasEffect("mark_of_ki"_sym, ParentMode::DontIncludeParents))
        AmountUpdated();
}

void EffectKey::StatChanged(Symbol stat)
{
    if (!watchedStats.Contains(stat))
        return;
    AmountUpdated();
    if (stat == "ThisResetDeaths"_sym || stat == "OmbrelHauntedDeaths"_sym)
        effect->FireDescriptionUpdated(); // which names the number of deaths
}

void EffectKey::AttackTimeChanged(ActiveCampaignData&, Hero& hero, AttackDef* attack)
{
    // Either end of the key will do, source or target; a change that names no attack or an
    // ultimate one is passed over.
    if (attack && !attack->IsUltimate()
        && (&hero == OstvarsObjects::GetThisAs<Hero>(Source()) || &hero == OstvarsObjects::GetThisAs<Hero>(Target())))
        AmountAndDescriptionUpdated();
}

void EffectKey::BuffChanged(QuellaneGameInstance& party, BuffDef& buff)
{
    // The event comes from the account and so may mean another party's potion or a buff that is no
    // potion.
    if (&party == &controller->GameInstance() && buff.IsBuffPotion)
        AmountUpdated();
}

void EffectKey::EffectKeyChanged(ActiveCampaignData&, EffectKey& changed)
{
    // Without a list any key's change computes anew; with one, just the keys it names do.
    if (!Data().Has("changing_effect_keys"_sym)
        || engine::Utils::Contains(SafeRead::ListSymbol(Data(), "changing_effect_keys"_sym), changed.Key()))
        AmountUpdated();
}

void EffectKey::EffectStacksChanged(ActiveCampaignData& campaign, EffectStacks& stacks)
{
    // Passed on, so that a change of stacks and a trigger go through the same filter of upgrades.
    EffectTriggerTriggered(campaign, stacks.GetEffect());
}

void EffectKey::EffectTriggerTriggered(ActiveCampaignData&, Effect& changed)
{
    // With a list of upgrades, an effect from another upgrade or from something that isn't one is
    // ignored. Without the list each change counts.
    if (const Symbol ids = "changing_stack_upgade_ids"_sym; Data().Has(ids)) {
        const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(changed.Source());
        if (!upgrade || !SafeRead::Lists(Data(), ids, upgrade->ID))
            return;
    }
    AmountUpdated();
}

// Events of a class come from all parties.
void EffectKey::ChangedInSomeParty(ActiveCampaignData& campaign)
{
    if (&campaign == &controller->ActiveCampaign())
        AmountUpdated();
}

void EffectKey::AtonementPointsChanged(ActiveCampaignData& campaign)
{
    if (&campaign == &controller->ActiveCampaign())
        AmountAndDescriptionUpdated();
}

void EffectKey::MoonPhaseChanged(ActiveCampaignData& campaign, Symbol phase)
{
    // The phase's name is itself the entry that holds the amount. A phase without an entry leaves
    // the last amount in force.
    if (&campaign != &controller->ActiveCampaign() || !Data().Has(phase))
        return;
    const double amount = SafeRead::Double(Data(), phase);
    handler->SetEffectAmount(amount);
    const std::int32_t index = handler->EffectHandlerIndex();
    // The description counts the amounts of an effect's keys from one and leaves the first without
    // a number: index 0 sets "amount", index 1 sets "amount___2".
    effect->CustomDescriptionData().Set(
        index == 0 ? "amount"_sym : Symbol(base::Concat("amount___", index + 1)), amount);
    effect->FireDescriptionUpdated();
}

void EffectKey::TargetAliveChanged(Hero& hero)
{
    // A return to life arrives here as well and changes nothing.
    if (!hero.Alive())
        effect->UnApplyDestroy();
}

void EffectKey::SourceAliveChanged(Hero& hero)
{
    if (hero.Alive())
        AmountUpdated();
}

void EffectKey::RetargetFeats()
{
    UserData::Instance().FeatHandler().RetargetFeatsOnSource(Source());
}

void EffectKey::OwnerOverrideChanged()
{
    effect->ReceiveAllFormationAbilitiesRequestsRetarget();
}

void EffectKey::RetargetAllAbilities()
{
    // Which abilities this key draws on isn't known here, so the formation effects of the battle
    // choose anew together.
    Hero::RetargetAllFormationEffects(*controller);
}

void EffectKey::SlotChangedRetargetAbilities(ActiveCampaignData&, Hero& moved, FormationSlot* from, FormationSlot* to)
{
    // Until the controller is ready, moves are ignored, which spares a retarget of everything for
    // each of them.
    if (!controller->Inited())
        return;
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(Target());
    // Read just as in EffectKeyHandler::GiversFor, and the two must stay alike: a slot that may
    // give there has to be noticed here.
    const Symbol relation(Data()["targets"_sym].AsText().value_or("all_slots")); // of those who may give abilities
    // A move matters if the target hero himself moved, or if a slot that may give was left or
    // entered. A key whose target has no slot has just the first case.
    bool concerned = &moved == OstvarsObjects::GetThisAs<Hero>(Target());
    if (!concerned && slot)
        for (const FormationSlot* const other :
            controller->GetFormation().ProcessTargetsFromKey(effect, relation, slot, {}, true, true))
            concerned |= other == from || other == to;
    if (concerned)
        RetargetAllAbilities();
}

void EffectKey::TimeScaleBonusesChanged()
{
    QuellaneGameInstance& party = controller->GameInstance();
    // The new multiplier is added only if there was an old one to remove; a source without a
    // multiplier doesn't get one here.
    if (scalesTime && party.RemoveTimeScaleMultiplier(*Source()))
        party.AddTimeScaleMultiplier(*Source(), static_cast<float>(GetDefaultComputedAmount("mult"_sym)));
}

void EffectKey::HeroSlotUpdateNumAttackers(ActiveCampaignData&, Hero& hero)
{
    // No direction is known for a move, so the empty change makes the check update the attack
    // whatever the number of attackers.
    if (&hero == OstvarsObjects::GetThisAs<Hero>(Target()))
        CheckTargetUpdateBaseAttack({});
}

void EffectKey::NumAttackersChanged(
    ActiveCampaignData&, Hero* hero, FormationSlot&, std::int32_t, AttackingMonsterChangeType change)
{
    // The slot may have no hero; without the null test it would match a key whose target isn't a
    // hero, as both are null then.
    if (hero && hero == OstvarsObjects::GetThisAs<Hero>(Target()))
        CheckTargetUpdateBaseAttack(change);
}

void EffectKey::PowerBoostHappened()
{
    // A boost is treated like an attacker that arrives, its end like one that leaves, so the same
    // check of the threshold serves both.
    PowerBoostChanged(AttackingMonsterChangeType::MonsterStartedAttacking);
}

void EffectKey::PowerBoostCleared()
{
    PowerBoostChanged(AttackingMonsterChangeType::MonsterStoppedAttacking);
}

void EffectKey::PowerBoostChanged(AttackingMonsterChangeType change)
{
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
    if (!hero || hero->Benched() || !hero->Slot())
        return;
    AmountUpdated();
    CheckTargetUpdateBaseAttack(change);
}

// The hero attacks differently while so many monsters attack it.
void EffectKey::CheckTargetUpdateBaseAttack(std::optional<AttackingMonsterChangeType> change)
{
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
    if (hero && Data().Has("min_attackers"_sym)) {
        // A benched hero or one without a slot has no attackers.
        const std::int32_t attackers
            = hero->Benched() || !hero->Slot() ? 0 : hero->Slot()->GetNumAttackingMonstersWithStacks();
        const bool enough = attackers >= SafeRead::Int(Data(), "min_attackers"_sym);
        // Traced with "min_attackers" 3: an arrival that makes 3 updates the attack, one that
        // makes 2 doesn't; a departure that leaves 2 updates it, one that leaves 3 doesn't.
        // Further arrivals above the threshold update it again.
        if (!change || enough == (*change == AttackingMonsterChangeType::MonsterStartedAttacking))
            hero->UpdateBaseAttack();
    }
    // Runs even if there is no hero or no threshold.
    effect->FireDescriptionUpdated();
}

void EffectKey::HeroUpgradeAdded(ActiveCampaignData&, Hero& hero)
{
    // The hero who gained the upgrade must be the key's source.
    if (&hero == OstvarsObjects::GetThisAs<Hero>(Source()))
        AmountUpdated();
}

}
