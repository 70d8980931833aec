/*
 * Builds a hero from his definition, prepares him for play and moves him to and from saved data.
 * The constructor makes the lasting parts; Init or InitEscort then sets the type and runs Setup,
 * which renews the attacks and upgrades, connects the effect keys and ends with the health.
 * ReadUserData and GetSaveData share the names of the saved fields. A health below 0 isn't damage
 * but a wait in seconds that runs up towards 0, which is why time away is added to it.
 */
#include "game/battle/heroes/hero.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

namespace
{

constexpr std::int32_t valdrunHealer = 44; // keeps a list of whom it has healed

Hero* TargetHero(const EffectKey& key)
{
    return OstvarsObjects::GetThisAs<Hero>(key.Target());
}

}

AdditionalAttackDelay::AdditionalAttackDelay(float delay, bool nextAttackOnly)
    : Delay(delay),
      NextAttackOnly(nextAttackOnly)
{
}

Hero::Hero(HeroDef& def)
    : def(def),
      keptDef(&def),
      effects(New<EffectKeyCollection>(nullptr, this)),
      incomingFormationAbilities(Bind(this,
          [this](EffectKey& key) {
              // Picks the formation abilities aimed at this hero, whoever they come from; other
              // keys give null.
              Effect& effect = key.ParentEffect();
              return TargetHero(key) == this && effect.Def().IsFormationAbility ? &effect : nullptr;
          })),
      incomingTrackedEffects(Bind(this,
          [this](
              EffectKey& key) { return TargetHero(key) == this ? key.ParentEffect().Def().TrackingName : Symbol(); })),
      incomingUpgrades(Bind(this,
          [](EffectKey& key) -> UpgradeDef* {
              // Setup gives heroes copies of their upgrades, so the source is exchanged by its ID
              // for the data set's definition. Different copies of one upgrade then come out as
              // the same pointer.
              const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
              return upgrade ? OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgrade->ID) : nullptr;
          })),
      critHandler(*this),
      scaleHandler(*this),
      healthHandler(*this),
      trialsEffectSource(*this)
{
    // The hero changes his own copy of the frames, not the definition's.
    AnimationSequencesDef::CopyFromTo(def.AnimationFrames, animationFrames);
    baseAttack = OwnAttack(def.BaseAttackID);
    UpdateBaseAttackDamageTypes();
    if (def.ID == valdrunHealer)
        OnPerformedHeal.Add(Bind<&Hero::ValdrunHealed>(this));
}

ActiveCampaignData* Hero::ActiveCampaign() const
{
    return campaign;
}

const EffectKeyQueryParams* Hero::ControllerQueryParams() const
{
    // Null while the hero has no controller; callers must allow for that.
    return controller ? &controller->ControllerQueryParams() : nullptr;
}

AnimationSequencesDef& Hero::AnimationFrames() const
{
    return animationFrames;
}

HeroTrialsEffectSource& Hero::GetTrialsEffectSource()
{
    return trialsEffectSource;
}

bool Hero::IsInForeground() const
{
    return controller && controller->GameInstance().IsForgroundInstance();
}

void Hero::ReportNoParty(std::string_view operation) const
{
    // The order matters: a call during removal returns before the exchange, so it doesn't use up
    // the one warning that each hero gets.
    if (inRemoveCall || std::exchange(reportedNoParty, true))
        return;
    base::Log::Warning(base::Concat("hero ", def.ID, " is in no party: ", operation));
}

void Hero::Init(std::optional<std::int64_t> secondsSinceLastSave)
{
    type = HeroType::Hero;
    Setup(secondsSinceLastSave);
}

void Hero::InitEscort(std::int32_t escortHealth, std::vector<EffectDef*> effectDefs, std::int32_t attackID)
{
    // With 0 or less the escort is invincible and EscortHealth is 0: -5 gives 0, while 3 gives a
    // mortal escort with 3.
    type = escortHealth < 1 ? HeroType::InvincibleEscort : HeroType::Escort;
    escortEffectDefs.assign(effectDefs.begin(), effectDefs.end());
    EscortHealth = std::max(0, escortHealth);
    // An id of 0 or less means an escort without a base attack.
    baseAttack = attackID > 0 ? OwnAttack(attackID) : nullptr;
    UpdateBaseAttackDamageTypes();
    // An escort has no time away to make up for.
    Setup({});
}

// Can run again on a hero who is already set up, so it first resets what an earlier run left
// behind.
void Hero::Setup(std::optional<std::int64_t> secondsSinceLastSave)
{
    overrideGraphic.reset();
    isAnyUpgradePositional = false;
    AnimationSequencesDef::CopyFromTo(def.AnimationFrames, animationFrames);
    for (const auto& [id, attack] : attacks) { // the definitions may be newer
        // The assignment below overwrites the whole attack, its timer included. Without this a new
        // setup would end a running cooldown. The object itself stays, so pointers to it remain
        // valid.
        const float rest = attack->CooldownTimer();
        *attack = *OstvarsGameDataSet::Instance().GetAttackDefByID(id)->Copy();
        attack->SetCooldownTimer(rest);
    }
    // The damage types have to follow the definitions that were just renewed.
    UpdateBaseAttackDamageTypes();
    upgradesByParty.Clear(); // its entries point at the upgrades that are replaced below
    for (const UpgradeDef* upgrade : OstvarsGameDataSet::Instance().GetUpgradesByHeroId(def.ID)) {
        allUpgrades[upgrade->ID] = upgrade->Copy();
        // Stays true once one upgrade has a positional ability; it was reset above so that old
        // upgrades don't count.
        isAnyUpgradePositional |= std::ranges::any_of(upgrade->EffectDefs, &EffectDef::IsPositionalFormationAbility);
    }
    lastAdditionalBaseAttackDelay = 0;
    lastHeroSpecializationID = -1;
    attacksEnabled = true;
    AnimationsLocked = false;
    lawReplacements.Clear();
    goodReplacements.Clear();

    // Without a campaign the hero's keys have no parent collection.
    effects->Init(campaign, campaign ? &campaign->EffectKeys() : nullptr);
    ClearTags();
    // Ties one method to several keys. A key that a method's result depends on must be in its
    // list, or a change of that key leaves the old result in place.
    const auto listen = [this]<auto Method>(base::BoundMethod<Method> bound, std::initializer_list<Symbol> keys) {
        for (const Symbol key : keys)
            effects->AddCallback(key, bound);
    };
    listen(Bind<&Hero::HeroTagsEffectAddedRemoved>(this), {"add_hero_tags"_sym});
    listen(Bind<&Hero::MaxHealthKeysChanged>(this),
        {"max_health_mod"_sym, "max_health_mod_share"_sym, "set_max_health"_sym, "dark_helper_effect"_sym});
    listen(Bind<&Hero::UpdateOutgoingAbilities>(this),
        {"outgoing_effect_bonuses_mod"_sym, "positional_effect_bonuses_mod"_sym});
    listen(Bind<&Hero::ChangeUpgradeBaseAmount>(this), {"change_upgrade_base_amount"_sym});
    listen(Bind<&Hero::UpdateAllowedFeatures>(this), {"disable_hero_properties"_sym});
    listen(Bind<&Hero::RetargetFormationAbilities>(this),
        {"receive_all_formation_abilities"_sym, "receive_all_formation_abilities_for"_sym, "observance"_sym,
            "buff_upgrade_to_targets"_sym});
    listen(Bind<&Hero::CalculateAttackCooldownReduction>(this),
        {"base_attack_speed_mod"_sym, "base_cooldown_reduce_mod"_sym, "base_cooldown_override"_sym});
    listen(Bind<&Hero::CalculateUltimateCooldownReduction>(this),
        {"ult_attack_speed_mod"_sym, "ultimate_cooldown_reduce_mod"_sym, "ultimate_cooldown_overrides"_sym});
    listen(Bind<&Hero::UpdateBaseAttack>(this), {"change_base_attack_mod"_sym});
    listen(Bind<&Hero::UpdateUltimateAttack>(this), {"set_ultimate_attack"_sym, "set_random_ultimate_attack"_sym});
    listen(Bind<&Hero::UpdateOverwhelm>(this), {"overwhelm_mod"_sym, "overwhelm_other"_sym, "base_overwhelm"_sym});
    listen(Bind<&Hero::ClampHealth>(this), {"clamp_valdrun_health"_sym});
    scaleHandler.Setup(*effects);
    healthHandler.Setup(*effects);
    critHandler.Setup();
    // Comes last, since the maximum health is worked out from the attacks, upgrades and keys
    // prepared above.
    InitHealth(secondsSinceLastSave);
}

void Hero::InitHealth(std::optional<std::int64_t> secondsSinceLastSave)
{
    if (controller) {
        // The adventure can list heroes who stay dead. They get 0 and leave here, before they
        // could regenerate or be filled up.
        const Json& data = controller->GameInstance().ObjectiveHandler().AdventureSpecificData();
        if (SafeRead::Lists(data, "perma_dead_heroes"_sym, def.ID))
            return SetHealth(0);
    }
    if (health < 0) {
        // A hero saved at -30 who was away for 20 seconds goes on at -10. An unknown time counts
        // as 0.
        health += static_cast<double>(secondsSinceLastSave.value_or(0));
        if (controller) // without a controller the regeneration starts when the hero comes into play
            RegenHealth();
    } else {
        // From 0 upwards the old health is not kept: the hero starts with his full maximum. It is
        // worked out as if he were alive, so that a health of 0 can't influence it.
        const auto maxIfAlive = [this] {
            // Lasts only for this lambda; the former health is back before SetHealth runs.
            const base::Scoped alive(health, 1);
            // Both stored values are dropped, or MaxHealth() could return one from before the
            // setup.
            maxHealthDirty = true;
            cachedHPAtLevel.reset();
            return MaxHealth();
        };
        SetHealth(maxIfAlive());
        // A fielded hero with a level should have some health by now.
        if (campaign && !benched && level > 0)
            ReportZeroHealth("InitHealth()");
    }
    if (campaign && !benched)
        campaign->DisplayValuesUpdated();
}

std::int32_t Hero::Level() const
{
    return level;
}

void Hero::SetLevel(std::int32_t to)
{
    // Setting the same level again fires no event.
    if (level == to)
        return;
    level = to;
    // Marked before the event, so a listener that asks for the maximum health gets it for the new
    // level.
    maxHealthDirty = true;
    if (campaign)
        campaign->EventDispatcher().FireHeroLevelChanged(*this, level);
}

void Hero::ReadUserData(const Json& data)
{
    invincibilitySources.Clear();
    ClearTags();
    // A missing entry leaves the health as it is; one that can't be read as a number counts as 0.
    health = SafeRead::Double(data, "health"_sym, data.Has("health"_sym) ? 0 : health);
    SetLevel(SafeRead::Int(data, "level"_sym, level));
    purchasedUpgradeIDs = SafeRead::IntSet(data, "upgrades"_sym);
    for (const UpgradeDef* upgrade : def.Upgrades()) { // what needs no level is there from the start
        // Relies on the upgrades being ordered by required level: one without a level behind one
        // that has it would not be added.
        if (upgrade->RequiredLevel > 0)
            break;
        purchasedUpgradeIDs.Add(upgrade->ID);
    }
    specializationChoices = SafeRead::ListInt(data, "specialization_choices"_sym);
    if (level > 0)
        ReportZeroHealth("ReadUserData()");
    // A missing entry keeps the present state; of the numbers only 1 means owned.
    Owned = SafeRead::Int(data, "owned"_sym, Owned) == 1;
    SetSkinID(SafeRead::Int(data, "skin_id"_sym, skinID));
    const std::int32_t mode = SafeRead::Int(data, "use_random_skin"_sym, static_cast<std::int32_t>(randomSkin));
    // Checked before the cast, so a saved 7 becomes None and not a value outside the enum.
    randomSkin = mode == 1 || mode == 2 ? static_cast<RandomSkinMode>(mode) : RandomSkinMode::None;
}

Json Hero::GetSaveData() const
{
    Json upgrades = Json::List(), choices = Json::List(), feats = Json::List();
    // Which upgrades are bought depends on the party. A hero without one of his own is saved by
    // the active party, and if there is none either, the list stays empty.
    QuellaneGameInstance* party = Game::Instance().GameInstanceById(ActiveGameInstanceId);
    if (!party)
        party = Game::Instance().ActiveValdrunsInstance();
    if (party)
        for (const UpgradeDef* upgrade : UpdateUpgrades(*party).Ordered)
            if (upgrade->IsPurchased)
                upgrades.Append(upgrade->ID);
    for (const std::int32_t choice : specializationChoices)
        choices.Append(choice);
    for (const std::int32_t feat : UserData::Instance().FeatHandler().GetSavedFeatIDs(def.ID))
        if (feat != -1)
            feats.Append(feat);
    // JSON has no NaN. The health is mended in the hero too, not just in the data, so the next
    // save finds a number.
    if (std::isnan(health)) {
        base::Log::Error(base::Concat("the health of hero ", def.ID, " is no number; 0 is saved"));
        ReportHealth("GetSaveData()", " had health NaN (only reporting once this session)",
            Symbol(base::Concat("NaN of ", def.ID)), 1);
        health = 0;
    }

    // ReadUserData looks for level, upgrades, specialization_choices, health, skin_id and
    // use_random_skin under these names, so change them in both places.
    Json data;
    data.Set("hero_id"_sym, def.ID);
    data.Set("level"_sym, level);
    data.Set("upgrades"_sym, std::move(upgrades));
    data.Set("specialization_choices"_sym, std::move(choices));
    data.Set("health"_sym, health);
    data.Set("grind_time"_sym, 0);
    data.Set("skin_id"_sym, skinID);
    data.Set("use_random_skin"_sym, static_cast<std::int32_t>(randomSkin));
    data.Set("game_instance_id"_sym, ActiveGameInstanceId);
    data.Set("active_feats"_sym, std::move(feats));
    return data;
}

void Hero::MarkAsDirty()
{
    // Escorts aren't saved.
    if (type != HeroType::Hero)
        return;
    // Both are needed: the hero's flag tells who changed, the handler's that there is something to
    // save.
    SaveDataDirty = true;
    UserData::Instance().HeroHandler().MarkAsDirty();
}

void Hero::SetOverrideHeroName(std::string_view name)
{
    // The override is set even without a campaign; only the event needs one, and it fires only if
    // the definition accepted the name.
    if (def.SetNameOverride(name) && campaign)
        campaign->EventDispatcher().FireHeroNameChanged(*this);
}

}
