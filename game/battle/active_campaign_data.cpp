/*
 * Keeps a party's gold, area progress, crit values and click damage, and announces their changes
 * as events. Gold changes and requests from DisplayValuesUpdated are only noted at first; Update
 * then recomputes the shown values if asked to, and afterwards announces the summed gold.
 * Recomputing runs base values and hero contributions through the chains of effectKeys, within
 * what the adventure's rules allow. Init supplies adventure, rules and area. SetGameController
 * must come before the first computation of shown values, since the effect queries take their
 * parameters from the controller.
 */
#include "game/battle/active_campaign_data.h"

#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

// `this` goes to the dispatcher and the key collection while the members declared after them, such
// as the gold and the rules, are not built yet. Their constructors may keep it but must not read
// those members.
ActiveCampaignData::ActiveCampaignData(QuellaneGameInstance& gameInstance)
    : gameInstance(gameInstance),
      events(New<ActiveCampaignEventDispatcher>(*this)),
      effectKeys(New<EffectKeyCollection>(this, this)),
      instrumentation(New<InstrumentationHandler>())
{
}

// --- Accessors

QuellaneGameInstance& ActiveCampaignData::GameInstance() const
{
    return gameInstance;
}

OstvarsGameController* ActiveCampaignData::GameController() const
{
    return gameController;
}

EffectKeyCollection& ActiveCampaignData::EffectKeys()
{
    return *effectKeys;
}

InstrumentationHandler& ActiveCampaignData::GetInstrumentationHandler()
{
    return *instrumentation;
}

UserHeroHandler& ActiveCampaignData::HeroHandler() const
{
    return UserData::Instance().HeroHandler();
}

// Gives the heroes of this game instance only. HeroHandler() above leads to the account's handler
// instead, so the two are not interchangeable.
const std::vector<Hero*>& ActiveCampaignData::Heroes() const
{
    return gameInstance.HeroHandler().HeroesInInstance();
}

// --- The adventure

AdventureDef* ActiveCampaignData::GetAdventureDef() const
{
    return adventure;
}

AdventureDef* ActiveCampaignData::CurrentObjective() const
{
    return adventure;
}

AreaLevel* ActiveCampaignData::CurrentArea() const
{
    return currentArea;
}

void ActiveCampaignData::SetCurrentArea(AreaLevel& area)
{
    currentArea = &area;
    currentAreaID = area.Level();
}

FormationDef* ActiveCampaignData::GetFormationDef() const
{
    return rules ? rules->Formation.Get() : nullptr;
}

std::int32_t ActiveCampaignData::CurrentAreaID() const
{
    return currentAreaID;
}

// Changes the number alone: currentArea still refers to the previous level until SetCurrentArea is
// called.
void ActiveCampaignData::SetCurrentAreaID(std::int32_t to)
{
    currentAreaID = to;
}

std::int32_t ActiveCampaignData::HighestAvailableAreaLevel() const
{
    // The cap applies on reading only. With 60 stored and MaxAreaAllowed at 50 this gives 50,
    // while the member keeps 60.
    return rules ? std::min(highestAvailableAreaID, rules->MaxAreaAllowed) : highestAvailableAreaID;
}

void ActiveCampaignData::SetHighestAvailableAreaLevel(std::int32_t to)
{
    highestAvailableAreaID = to;
}

std::int32_t ActiveCampaignData::LoadTimeHighestAvailableAreaLevel() const
{
    return loadTimeHighestAvailableAreaID;
}

// --- A party's way through it

void ActiveCampaignData::Init(AdventureDef* toPlay, std::int32_t areaID, std::int32_t highestAreaID)
{
    if (!toPlay || toPlay->BaseNumAreas() == 0) // then the party waits on the map
        return;
    adventure = toPlay;
    adventure->ResetAreas(*this);
    rules = adventure->GetGameRules(&gameInstance);
    // Both start equal, but AreaCompleted and SetHighestAvailableAreaLevel change only
    // highestAvailableAreaID. After a start at 30 and progress to 35, the load-time value is still
    // 30.
    loadTimeHighestAvailableAreaID = highestAvailableAreaID = highestAreaID;
    currentAreaID = areaID;
    currentArea = adventure->GetAreaByLevel(*this, areaID);
    goldGainedThisSession = 0;
}

void ActiveCampaignData::SetGameController(OstvarsGameController& controller)
{
    gameController = &controller;
    if (GameSettings::Instance().BetterOfflineGold)
        instrumentation->Setup(controller);
}

void ActiveCampaignData::InitActive()
{
    AllowRateReports();
    StartDamageRates();
    if (!animateDPSLocked)
        animateDPS = std::max(animateDPS, AnimateDPSMode::DontAnimate);
    displayValuesNeedUpdate = true;
    userActionEffectUpdate = true;
}

void ActiveCampaignData::SetNewArea(AreaLevel& area, OstvarsGameController& controller)
{
    // The rule effects are chosen by currentAreaID, not by `area`, so that number must already be
    // the new one when this is called.
    SetupGameChangeGlobalEffects();
    gameInstance.HeroHandler().SetNewArea(area, controller);
}

void ActiveCampaignData::AreaCompleted(AreaLevel& area)
{
    highestAvailableAreaID = area.Level() + 1;
}

void ActiveCampaignData::Update(float elapsed)
{
    // Values come first, so listeners to the gold events below already find the new multiplier and
    // click damage.
    if (displayValuesNeedUpdate)
        DoDisplayValuesUpdate();
    DoGoldUpdates();
    secondsSinceAdminReset += elapsed;
    events->Update(elapsed);
    if (gameController && gameController->ShouldGameTimersRun())
        UpdateTimeSinceHighestHit(elapsed);
}

void ActiveCampaignData::ResetActive()
{
    ClearGlobalEffectBoxes();
    modifiedDPSTimer.Stop();
    RemoveGameChangeGlobalEffects();
}

void ActiveCampaignData::Clear()
{
    adventure = nullptr;
    currentAreaID = -1;
    // Amounts that were not announced yet are dropped, so the next DoGoldUpdates doesn't report
    // gold from the adventure that was left.
    goldGained = goldChanged = goldGainedThisSession = 0;
    if (rules)
        rules->Clear();
    rules = nullptr;
    effectKeys->ClearEffectKeys();
}

// --- Gold

Quad ActiveCampaignData::Gold() const
{
    return gold;
}

void ActiveCampaignData::SetGold(Quad to)
{
    // Sums the differences, so changes within one pass can cancel out: plus 50 and then minus 50
    // leaves 0, and DoGoldUpdates raises no change event.
    goldChanged += to - gold;
    gold = to;
}

void ActiveCampaignData::AddGold(Quad amount, bool)
{
    SetGold(gold + amount);
    if (amount != 0)
        gameInstance.IsDirty = true; // also when paying: what was bought must not be saved without the payment
    // Payments lower goldChanged but leave goldGained alone. After adding 100 and paying 30 in one
    // pass, the change is 70 and the gain is 100.
    if (amount > 0) {
        goldGained += amount;
        goldGainedSinceAdminReset += amount;
    }
}

void ActiveCampaignData::DoGoldUpdates()
{
    // The sums are zeroed before their events go out, so gold that a listener adds is counted
    // afresh instead of being wiped after the call.
    if (goldChanged != 0)
        events->FireGoldChanged(std::exchange(goldChanged, 0));
    if (goldGained != 0) {
        const Quad gained = std::exchange(goldGained, 0);
        goldGainedThisSession += gained;
        events->FireGoldGained(gained, true);
    }
}

Quad ActiveCampaignData::GoldMultiplier() const
{
    return goldMultiplier;
}

Quad ActiveCampaignData::GoldGainedThisSession() const
{
    return goldGainedThisSession;
}

void ActiveCampaignData::SetGoldGainedThisSession(Quad to)
{
    goldGainedThisSession = to;
}

Quad ActiveCampaignData::AdminGoldRatePerMinute() const
{
    // 300 gold in 90 seconds gives 300 / 90 * 60 = 200 per minute. Until time has passed the
    // result is zero, which avoids dividing by zero.
    return secondsSinceAdminReset > 0 ? goldGainedSinceAdminReset / secondsSinceAdminReset * 60 : Quad();
}

// --- Values that are shown

void ActiveCampaignData::DisplayValuesUpdated(AnimateDPSMode mode, bool forceAnimateDPSValue, bool userActionEffect)
{
    // A mode can only be raised, in the order Default, DontAnimate, Animate, and a forced one
    // stays until the next computation. A forced request that doesn't raise the mode sets no lock.
    if (animateDPS < mode && !animateDPSLocked) {
        animateDPS = mode;
        animateDPSLocked = forceAnimateDPSValue;
    }
    displayValuesNeedUpdate = true;
    userActionEffectUpdate |= userActionEffect;
}

void ActiveCampaignData::ForceDisplayValuesUpdate()
{
    DoDisplayValuesUpdate();
}

namespace
{

// Keeps a new value unless it is the old one or no number.
template <class T>
bool Take(T& value, T to)
{
    // NaN differs from everything, so the finite check is what keeps it out. The old value then
    // stays, and the callers raise no event.
    const bool good = value != to && Quad(to).IsFinite();
    if (good)
        value = to;
    return good;
}

}

void ActiveCampaignData::DoDisplayValuesUpdate()
{
    SetClickDamage(CalculateClickDamage());
    if (Take(critChance, CalculateCritChance()))
        events->FireCritChanceChanged();
    if (Take(critMultiplier, CalculateCritMultiplier()))
        events->FireCritMultiplierChanged();
    if (Take(goldMultiplier, CalculateGoldMultiplier()))
        events->FireGoldMultiplierChanged();
    UpdateDPS();
    if (userActionEffectUpdate)
        UpdateStaticDPS();
    needsOfflineDPSUpdate = true;
    animateDPS = AnimateDPSMode::Default;
    events->FireDisplayValuesUpdated();
    displayValuesNeedUpdate = userActionEffectUpdate = animateDPSLocked = false;
}

double ActiveCampaignData::CalculateCritChance() const
{
    const EffectKeyQueryParams& query = gameController->ControllerQueryParams();
    // The chain works in percent and starts from 1, so if no effect changes it the chance is 1 /
    // 100 = 0.01, like the field's initial value.
    return double(effectKeys->GetEffectChainValue("crit_chance_mod"_sym, 1, query)) / 100;
}

double ActiveCampaignData::CalculateCritMultiplier() const
{
    const EffectKeyQueryParams& query = gameController->ControllerQueryParams();
    return double(effectKeys->GetEffectChainValue("crit_multiplier_mod"_sym, 2, query));
}

Quad ActiveCampaignData::CalculateGoldMultiplier() const
{
    const GoldBonusAdjustment* change = rules ? rules->GoldBonusAdjustmentChange.Get() : nullptr;
    // A Set rule states the bonus on top of 1 and shuts out the effects: Value 3 makes 4.
    // Otherwise the effects count first; a multiplier of 10 with Value 4 becomes 2.5 as Divisor
    // and 40 with other types.
    if (change && change->Type == AdjustmentType::Set)
        return change->Value + 1;
    const EffectKeyQueryParams& query = gameController->ControllerQueryParams();
    const Quad multiplier = effectKeys->GetEffectChainValue("gold_mod"_sym, 1, query);
    if (!change)
        return multiplier;
    return change->Type == AdjustmentType::Divisor ? multiplier / change->Value : multiplier * change->Value;
}

double ActiveCampaignData::CritChance() const
{
    return critChance;
}

double ActiveCampaignData::CritMultiplier() const
{
    return critMultiplier;
}

// --- Clicks

Quad ActiveCampaignData::ClickDamage() const
{
    return clickDamage;
}

void ActiveCampaignData::SetClickDamage(Quad to)
{
    if (Take(clickDamage, to))
        events->FireClickDamageChanged();
}

Quad ActiveCampaignData::CalculateClickDamage() const
{
    // The limit is inclusive: with ClickDamageAreaLimit at 100, area 100 still has click damage
    // and area 101 has none.
    if (!rules || !rules->ClickDamageData || currentAreaID > rules->ClickDamageAreaLimit)
        return 0;
    Quad damage = rules->ClickDamageData->DamageAtLevel(gameInstance.ClickLevel);
    // The heroes' shares are added before the chain runs, so global effects act on them together
    // with the damage of the click level.
    for (const Hero* hero : Heroes())
        damage += hero->ClickDamage();
    const EffectKeyQueryParams& query = gameController->ControllerQueryParams();
    return effectKeys->GetEffectChainValue("global_click_damage_mod"_sym, damage, query);
}

Quad ActiveCampaignData::FutureClickLevelCost(std::int32_t levels) const
{
    Quad cost;
    // Sums the price of each step from the present level on. At ClickLevel 4, three levels cost
    // the prices at 4, 5 and 6.
    if (rules && rules->ClickDamageData)
        for (std::int32_t i = 0; i < levels; ++i)
            cost += rules->ClickDamageData->CostAtLevel(gameInstance.ClickLevel + i);
    return cost;
}

bool ActiveCampaignData::BuyClickLevels(std::int32_t levels)
{
    // The cost must be read before ClickLevel rises, since it counts from the current level. Gold
    // equal to the cost is enough.
    const Quad cost = FutureClickLevelCost(levels);
    if (cost > gold)
        return false;
    gameInstance.ClickLevel += levels;
    AddGold(-cost, false);
    // Computed at once rather than in the next pass, so listeners to the level change already see
    // the new damage.
    SetClickDamage(CalculateClickDamage());
    events->FireClickLevelChanged(gameInstance.ClickLevel);
    return true;
}

void ActiveCampaignData::AddStoredClick(Quad amount)
{
    storedClick += amount;
}

Quad ActiveCampaignData::ConsumeStoredClick()
{
    // Takes only the share that effects grant: of 200 stored at 25 percent, 50 is released and 150
    // stays. At the default of 0 nothing leaves the store.
    const Quad released = storedClick * PercentOfStoredClicks("released"_sym);
    storedClick -= released;
    return released;
}

Quad ActiveCampaignData::PercentOfStoredClicks(Symbol amountKey) const
{
    return effectKeys->GetEffectKeyValue("store_dps_for_clk_dmg"_sym, amountKey, 0, EffectKeyCombineMode::Additive,
               gameController->ControllerQueryParams())
        / 100;
}

}
