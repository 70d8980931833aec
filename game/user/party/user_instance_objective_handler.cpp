/*
 * Keeps the state of the adventure that a party plays and turns it into effects and earnings.
 * ReadData takes over the server's answer, InitActive then applies the effects of the rules and of
 * the reset currency and watches the objective, and ResetActive undoes this. Completion is held
 * twice, as the server's word and as a local judgement, and each answer of the server sets both.
 * The data kept with the adventure lives in one Json dictionary, into which AddSaveData writes the
 * separate lists of hero ids.
 */
#include "game/user/party/user_instance_objective_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t secondAdventure = 2;
constexpr std::size_t innerCircleSize = 3;

// Keeps the order of the ids, which matters for the formation, where the position is the slot.
Json Write(std::span<const std::int32_t> ids)
{
    Json list = Json::List();
    for (const std::int32_t id : ids)
        list.Append(id);
    return list;
}

}

// --- Reading and saving

void UserInstanceObjectiveHandler::ReadData(const Json& details)
{
    starting = false;
    const std::int32_t id = SafeRead::Int(details, "current_adventure_id"_sym, -1);
    AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(id);
    currentAdventure = adventure ? &adventure->GetInstanceSpecificVersion(GameInstance().GameInstanceId()) : nullptr;
    if (currentAdventure && currentAdventure->BaseNumAreas() == 0)
        currentAdventure = nullptr; // nobody can play it
    // A missing id reads as -1 and, like 0, means no adventure. An id such as 7 without a playable
    // definition counts as unknown.
    isOnUnknownAdventure = id > 0 && !currentAdventure;
    // Comes after currentAdventure is settled, since ReadAdventureData also writes to that
    // definition.
    if (details.Has("adventure_data"_sym))
        ReadAdventureData(details["adventure_data"_sym]);

    if (currentAdventure) {
        UserData& user = ParentUser();
        // Add reports whether the state is new, so the user is marked dirty only then, and an
        // earlier mark isn't lost.
        if (currentAdventure->ID == secondAdventure)
            user.IsDirty |= user.CompletedProtipTutorialStates.Add("choose_adventure_1"_sym);
        // In any other adventure than the first one the player knows the map already.
        if (currentAdventure->ID != OstvarsGameDataSet::Instance().AdventureDefines().front()->ID)
            user.IsDirty |= user.CompletedProtipTutorialStates.Add("choose_adventure_b_1"_sym);
    }

    adventureSpecificData = details["adventure_specific_data"_sym];
    // Later calls set fields in this value, so anything that isn't a dictionary is replaced by an
    // empty one.
    if (!std::as_const(adventureSpecificData).AsDictionary())
        adventureSpecificData = Json::Dictionary();
    forceAllowFormation = SafeRead::ListInt(adventureSpecificData, "force_allow_hero_formation"_sym);
    innerCircleHeroIDs = SafeRead::ListInt(adventureSpecificData, "drusemara_inner_circle_hero_ids"_sym);
}

void UserInstanceObjectiveHandler::ReadAdventureData(const Json& data)
{
    // A rate that is missing or can't be reckoned with leaves the earlier one.
    const auto read = [&data](double& rate, Symbol key, double above) {
        // The bound itself is refused: a gold rate of 1 would have a logarithm of 0, by which the
        // steps to the reset currency couldn't be counted. NaN fails the comparison, infinity the
        // second check.
        if (const double value = SafeRead::Double(data, key); value > above && std::isfinite(value))
            rate = value;
    };
    read(rates.Gold, "gold_growth_rate"_sym, 1);
    read(rates.Currency, "currency_growth_rate"_sym, 0);
    read(rates.FirstCurrency, "first_currency"_sym, 0);
    objectiveCompleted = objectiveCompletedLocal = SafeRead::Bool(data, "completed"_sym);
    if (currentAdventure && !currentAdventure->IsTrials())
        currentAdventure->ServerPreviouslyCompleted = SafeRead::Bool(data, "previously_completed"_sym);
}

// Lists are copied into the data only here, so changes to them show up in it with the next save.
// An empty formation, or an inner circle without its full number, isn't written.
void UserInstanceObjectiveHandler::AddSaveData(Json& save, bool)
{
    if (!forceAllowFormation.empty())
        adventureSpecificData.Set("force_allow_hero_formation"_sym, Write(forceAllowFormation));
    if (HasInnerCircleHeroes())
        adventureSpecificData.Set("drusemara_inner_circle_hero_ids"_sym, Write(innerCircleHeroIDs));
    save.Set("adventure_specific_data"_sym, adventureSpecificData);
}

void UserInstanceObjectiveHandler::SaveFinished(const Json& answer)
{
    const Json& completed
        = answer["instance_objective_completed"_sym][std::string_view(base::Concat(GameInstance().GameInstanceId()))];
    // An answer that doesn't mention this party leaves both flags as they are.
    if (completed.IsNothing())
        return;
    const bool before = std::exchange(objectiveCompleted, completed.To<bool>(false));
    // The local judgement gives way even if the server's word hasn't changed. With local true and
    // the server at false before and after, local becomes false and no event is fired.
    objectiveCompletedLocal = objectiveCompleted;
    if (objectiveCompleted != before && currentAdventure)
        GameInstance().Events().FireAdventureStatusChanged(*currentAdventure);
}

// --- Life cycle

void UserInstanceObjectiveHandler::InitActive()
{
    QuellaneGameInstance& party = GameInstance();
    GameRules* const rules = party.GetActiveCampaignData().CurrentRules();
    // The factor becomes a percentage on top: 1.5 gives 50, 0.75 gives -25. A factor of 1 needs no
    // effect.
    if (rules && rules->OstvarDPSAdjustment != 1)
        damageEffect = Apply(
            base::Concat("global_dps_multiplier_mult,", (rules->OstvarDPSAdjustment - 1) * 100), "GameRules"_sym);
    if (currentAdventure) {
        if (currentAdventure->HasCondition(ConditionType::NoEscortDeaths, party))
            listen(ParentUser().EventDispatcher().StatChanged, Bind<&UserInstanceObjectiveHandler::StatChanged>(this));
        currentAdventure->UpdateObjectiveCompleted(party);
    }
    ApplyEffects();
    if (rules)
        rules->InitActive(*party.Controller());
    // Time runs on without any stat changing, so such an objective is checked by a repeating
    // timer.
    if (currentAdventure && currentAdventure->HasCondition(ConditionType::TimeLimit, party))
        objectiveTimer.Start(1, Bind<&UserInstanceObjectiveHandler::CheckObjective>(this), engine::Repeat::Loop);
}

// Undoes InitActive and can be called twice: by then the timer and the listeners are stopped, the
// list of effects is empty and damageEffect is null.
void UserInstanceObjectiveHandler::ResetActive()
{
    objectiveTimer.Stop();
    listen.Clear();
    UnapplyEffects();
    if (damageEffect)
        std::exchange(damageEffect, nullptr)->UnApplyDestroy();
}

// Called by the timer, which may still run after EndAdventure has cleared the adventure. The event
// is fired at each call, whether or not the result has changed.
void UserInstanceObjectiveHandler::CheckObjective()
{
    if (!currentAdventure)
        return;
    currentAdventure->UpdateObjectiveCompleted(GameInstance());
    GameInstance().Events().FireAdventureStatusChanged(*currentAdventure);
}

void UserInstanceObjectiveHandler::StatChanged(Symbol name)
{
    if (name == "EscortDeathsThisReset"_sym && currentAdventure)
        GameInstance().Events().FireAdventureStatusChanged(*currentAdventure);
}

// --- Reset currency

ResetCurrencyDef* UserInstanceObjectiveHandler::ResetCurrency() const
{
    const CampaignDef* const campaign
        = currentAdventure ? OstvarsGameDataSet::Instance().GetCampaignDefByID(currentAdventure->CampaignID) : nullptr;
    return campaign ? campaign->GetResetCurrency() : nullptr;
}

Quad UserInstanceObjectiveHandler::ResetCurrencyEarnedThisReset() const
{
    const Quad earned = ResetCurrencyEarnedThisReset(GameInstance().StatHandler().GoldGained);
    // The bonus is added to the rounded amount, and it counts even if the gold alone has earned
    // nothing yet.
    return currentAdventure && objectiveCompletedLocal ? earned + currentAdventure->GetResetCurrencyBonus() : earned;
}

Quad UserInstanceObjectiveHandler::ResetCurrencyEarnedThisReset(Quad gold) const
{
    // This also keeps a gold of 0, which has no logarithm, away from the lines below.
    if (gold < rates.FirstCurrency)
        return 0;
    // Counts how often the gold has grown by its rate since the first unit. With the default
    // rates, 163840 gold gives 0 steps and 1 unit; 2621440 is 16 times that, so 4 steps, and 1.25
    // to the 4th is about 2.44, rounded down to 2.
    const double steps = Quad::Log(gold, rates.Gold) - Quad::Log(rates.FirstCurrency, rates.Gold);
    return Quad::Floor(Quad::Pow(rates.Currency, steps));
}

void UserInstanceObjectiveHandler::ApplyEffects()
{
    const ResetCurrencyDef* const currency = ResetCurrency();
    const GameRules* const rules = GameInstance().GetActiveCampaignData().CurrentRules();
    if (!currency || (rules && rules->NoIdolBonuses))
        return;
    // The current amount is written into the effect's text and set as its amount, so the effects
    // don't follow later changes until ReapplyEffects is called.
    for (const Ref<EffectDef>& def : currency->Effects) {
        const Ref<Effect> effect = Apply(base::Replace(def->BaseEffectKeyParams->OriginalEffectString,
                                             "$(reset_currency_count)", base::Concat(currency->CurrentAmount)),
            "ResetCurrency"_sym);
        effect->SetName("Reset Currency");
        effect->BaseEffectKey().SetEffectAmount(currency->CurrentAmount);
        resetCurrencyEffects.push_back(effect);
    }
}

// Applies the effect at once. The caller keeps the returned reference, as it is needed to end the
// effect later.
Ref<Effect> UserInstanceObjectiveHandler::Apply(std::string_view text, Symbol source)
{
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromString(text);
    const Ref<Effect> effect = New<Effect>(GameInstance().Controller(), New<SimpleEffectSource>(source.Text()).Get(),
        def.Get(), &GameInstance().GetActiveCampaignData());
    effect->CheckRequirementsAndApply();
    return effect;
}

void UserInstanceObjectiveHandler::UnapplyEffects()
{
    // The member is emptied before the effects end, so a second call finds nothing to end.
    for (const Ref<Effect>& effect : std::exchange(resetCurrencyEffects, {}))
        effect->UnApplyDestroy();
}

void UserInstanceObjectiveHandler::ReapplyEffects()
{
    // The old effects have to end first, or the bonuses would count twice.
    UnapplyEffects();
    ApplyEffects();
}

// --- What others keep with the adventure

std::int32_t UserInstanceObjectiveHandler::GetAdventureSpecificIntData(Symbol key, std::int32_t fallback) const
{
    return SafeRead::Int(adventureSpecificData["dict_str_int"_sym], key, fallback);
}

void UserInstanceObjectiveHandler::SetAdventureSpecificIntData(Symbol key, std::int32_t value)
{
    // Changes a copy of the inner dictionary and puts it back as a whole, which also creates it on
    // first use.
    Json values = std::as_const(adventureSpecificData)["dict_str_int"_sym];
    values.Set(key, value);
    adventureSpecificData.Set("dict_str_int"_sym, std::move(values));
    GameInstance().IsDirty = true;
}

void UserInstanceObjectiveHandler::AddOrIncrementAdventureSpecificDataField(std::string_view field, double by)
{
    // A missing field counts as 0, so adding 2.5 twice gives 5. Unlike SetAdventureSpecificIntData
    // this doesn't mark the party dirty; that is left to the caller.
    adventureSpecificData.Set(field, std::as_const(adventureSpecificData)[field].To<double>(0) + by);
}

std::vector<std::int32_t>& UserInstanceObjectiveHandler::ForceAllowHeroFormation()
{
    if (const FormationDef* const formation = GameInstance().GetActiveCampaignData().GetFormationDef())
        if (forceAllowFormation.size() != formation->Slots.size() && !TakeFormationOfCore())
            forceAllowFormation.assign(formation->Slots.size(), -1);
    return forceAllowFormation;
}

// Returns false and leaves the list alone if the party has no core, the core can't load a
// formation, there is no adventure, or no save is found.
bool UserInstanceObjectiveHandler::TakeFormationOfCore()
{
    QuellaneGameInstance& party = GameInstance();
    const UserTikkorHandler& cores = ParentUser().TikkorHandler();
    const TikkorCoreData* const core = cores.GetTikkorCoreDataByInstance(party.GameInstanceId());
    const AdventureDef* const adventure = party.GetActiveCampaignData().GetAdventureDef();
    const FormationSaveV2Def* const save = core && core->CanLoadFormation() && adventure
        ? cores.GetFormationSaveFromCoreSave(adventure->GetFormationSavesCampaignId(), party)
        : nullptr;
    if (save)
        forceAllowFormation = save->Formation;
    return save;
}

bool UserInstanceObjectiveHandler::HasInnerCircleHeroes() const
{
    // Only the exact number counts; two or four ids are no inner circle, and AddSaveData then
    // doesn't write them.
    return innerCircleHeroIDs.size() == innerCircleSize;
}

void UserInstanceObjectiveHandler::SetInnerCircleHeroIds(std::span<const std::int32_t> ids)
{
    innerCircleHeroIDs.assign(ids.begin(), ids.end());
}

}
