/*
 * Keeps the points and costs of forging and the legendary state of the slots, as the server
 * reports them. Account data and forge answers go through the same ReadData, which ends in
 * SetLegendaryLoot, where a slot's state is linked to the item worn there. Loot has to be read
 * before that, or the state finds no item. Craft, upgrade and change only send a request; Answered
 * then takes over items, points and favor. A timer counts down to the next cost reduction and asks
 * again through RefreshData, which lets one request run at a time.
 */
#include "game/user/features/user_legendary_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/legendary_effect_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::Moment;

namespace
{

// Seconds to wait when the request for a reduced cost got no answer.
constexpr float secondsToNextTry = 60;

}

// --- Points and costs

std::string UserLegendaryHandler::PointsName()
{
    return Text("multiplayer_points_name"_sym, "Scales of Zhavarr");
}

Quad UserLegendaryHandler::Points() const
{
    return ParentUser().StatHandler().GetStatValue("multiplayer_points"_sym);
}

void UserLegendaryHandler::SetPoints(Quad to)
{
    // Sets the total, not a gain. The event fires even when the amount stays the same.
    ParentUser().StatHandler().SetStatValue("multiplayer_points"_sym, to);
    ParentUser().EventDispatcher().FireLegendaryCurrencyChanged();
}

Quad UserLegendaryHandler::GetCostByHeroID(std::int32_t heroID) const
{
    // With a Cost of 50 and an entry of 20 for hero 7, hero 7 pays 20 and a hero without an entry
    // pays 50.
    const std::int32_t* const cost = costByHero.Find(heroID);
    return cost ? Quad(*cost) : Cost;
}

// The hero's effects, without those that are already on as many of his items as allowed.
std::vector<LegendaryEffectDef*> UserLegendaryHandler::GetHeroPossibleEffects(std::int32_t heroID) const
{
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID);
    std::vector<LegendaryEffectDef*> effects = hero ? hero->LegendaryEffectDefs() : std::vector<LegendaryEffectDef*>();
    const std::vector<LootDef*>& worn = ParentUser().LootHandler().GetLootByHeroID(heroID);
    std::erase(effects, nullptr); // without a definition
    // An effect drops out once three worn legendary items have it; with two it stays, as one more
    // is allowed.
    std::erase_if(effects, [&worn](const LegendaryEffectDef* effect) {
        return std::ranges::count_if(worn, [effect](const LootDef* item) {
            return item->IsLegendary() && item->Legendary->GetEffectDef() == effect;
        }) >= MaxNumberOfLegendaryEffectOnHeroLoot;
    });
    return effects;
}

float UserLegendaryHandler::TimeToReduction() const
{
    return reductionTimer.Active() ? reductionTimer.TimeLeft() : 0;
}

void UserLegendaryHandler::TimerUpdated(std::int32_t seconds)
{
    OnReductionTimerUpdated(seconds);
}

void UserLegendaryHandler::CostReduced()
{
    // Stays set until an answer has come, so that OnCostReduced waits for it. The timer nextTry
    // comes back here too.
    reductionIsDue = true;
    RefreshData();
}

// --- Reading

void UserLegendaryHandler::ReadData(const Json& details)
{
    // Without legendary details nothing is read, not even the recent heroes, and the known state
    // stays.
    if (!details.Has("legendary_details"_sym))
        return;
    if (details.Has("recent_legendary_heroes"_sym))
        RecentlyCraftedHeroIDs = SafeRead::ListInt(details, "recent_legendary_heroes"_sym);
    ReadDetails(details["legendary_details"_sym]);
}

void UserLegendaryHandler::ReadDetails(const Json& details)
{
    // A missing key keeps the old cost, whereas costs_by_hero replaces the whole table when it is
    // there.
    Cost = SafeRead::Quad(details, "cost"_sym, Cost);
    NextCost = SafeRead::Quad(details, "next_cost"_sym, NextCost);
    if (details.Has("costs_by_hero"_sym))
        costByHero = SafeRead::DictIntInt(details, "costs_by_hero"_sym);
    ReadReductionTime(details);
    if (!details.Has("legendary_items"_sym))
        return;
    // Slot keys are texts: "4" becomes slot 4, and a key that is no number is passed over.
    for (const auto& [hero, slots] : SafeRead::DictIntObj(details, "legendary_items"_sym))
        if (const Json::Dictionary* const records = slots->AsDictionary())
            for (const auto& [slot, record] : *records)
                if (const auto id = Json(slot.Text()).As<std::int32_t>())
                    SetLegendaryLoot(hero, *id, record);
}

void UserLegendaryHandler::ReadReductionTime(const Json& details)
{
    // Stopped first, so that details without a remaining time leave no timer running and
    // TimeToReduction gives 0.
    reductionTimer.Stop();
    const float seconds = SafeRead::Float(details, "reforge_reduction_time"_sym);
    if (seconds <= 0)
        return;
    reductionTimer.Start(
        seconds, Bind<&UserLegendaryHandler::CostReduced>(this), engine::Repeat::Once, engine::FrameTime::Real);
    reductionTimer.OnSecondsChanged = Bind<&UserLegendaryHandler::TimerUpdated>(this);
}

void UserLegendaryHandler::SetLegendaryLoot(std::int32_t heroID, std::int32_t slotID, const Json& record)
{
    lastChange = Moment::Now();
    // The state object of a slot is reused, so an item that already holds it sees the new record,
    // and a newly read copy of the item gets the same one.
    Ref<LegendaryLootDef>& state = items[heroID][slotID];
    if (!state)
        state = New<LegendaryLootDef>(*this);
    state->ReadData(record);
    for (LootDef* const item : ParentUser().LootHandler().GetLootByHeroID(heroID))
        if (item->SlotID == slotID) {
            item->Legendary = state;
            state->SetLootDef(*item);
            ParentUser().EventDispatcher().FireLootChanged(*item);
            return;
        }
}

// --- The forge

bool UserLegendaryHandler::Answered(const Json& answer)
{
    if (answer.IsNothing())
        return false;
    // The contents are taken over before success is looked at, so a refusal updates them too.
    ReadData(answer);
    ParentUser().ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
    if (answer.Has("points"_sym))
        SetPoints(SafeRead::Quad(answer, "points"_sym));
    // A favor of 1000 with new levels that cost 300 leaves a CurrentAmount of 700.
    if (answer.Has("favor_id"_sym) && answer.Has("favor"_sym))
        if (ResetCurrencyDef* const currency
            = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(SafeRead::Int(answer, "favor_id"_sym)))
            currency->CurrentAmount = SafeRead::Double(answer, "favor"_sym)
                - ParentUser().ResetUpgradeHandler().CostOfNewLevels(currency->ID);
    // An answer without "okay" isn't refused for that.
    return SafeRead::Bool(answer, "success"_sym) && SafeRead::Bool(answer, "okay"_sym, true);
}

void UserLegendaryHandler::RefreshData()
{
    // A call during a running request only notes that another one is wanted; the call that starts
    // a request clears the note.
    wantedAgain = refreshing;
    if (std::exchange(refreshing, true))
        return;
    ServerRequests::Instance().GetLegendaryDetails(Bind(this, [this](const Json& answer) {
        // Cleared before anything else, because the repeat below goes through RefreshData, which
        // would return at once otherwise.
        refreshing = false;
        if (answer.IsNothing()) { // the player didn't ask
            // Only a due reduction is tried again by itself.
            if (reductionIsDue)
                nextTry.Start(secondsToNextTry, Bind<&UserLegendaryHandler::CostReduced>(this), engine::Repeat::Once,
                    engine::FrameTime::Real);
            return;
        }
        if (wantedAgain) // the answer may not know yet what has happened
            return RefreshData();
        if (Moment::OfAnswer >= lastChange && !Answered(answer)) // items that were forged or read since are newer
            return;
        if (std::exchange(reductionIsDue, false)) // whoever has asked
            OnCostReduced();
    }));
}

engine::RequestResponse UserLegendaryHandler::WhenForged(LootDef& item, Callback<void()> done)
{
    return Bind(this, [this, id = item.ID, done](const Json& answer) {
        if (!Answered(answer))
            return;
        UserLootHandler& loot = ParentUser().LootHandler();
        // Answered has put the new legendary state on the item by now, so RefreshLoot builds the
        // running effects from it.
        if (LootDef* const worn = loot.GetLootByID(id)) // another object, if the account was read meanwhile
            loot.RefreshLoot(*worn);
        done();
    });
}

void UserLegendaryHandler::CraftLegendaryEquipment(LootDef& item, Callback<void()> done)
{
    // No points are taken off here: they change when the answer brings a new total.
    ServerRequests::Instance().CraftLegendaryItem(item.HeroID, item.SlotID, WhenForged(item, std::move(done)));
}

void UserLegendaryHandler::UpgradeLegendaryEquipment(LootDef& item, Callback<void()> done)
{
    ServerRequests::Instance().UpgradeLegendaryItem(item.HeroID, item.SlotID, WhenForged(item, std::move(done)));
}

void UserLegendaryHandler::ChangeLegendaryEquipment(LootDef& item, Callback<void()> done)
{
    ServerRequests::Instance().ChangeLegendaryItem(item.HeroID, item.SlotID, WhenForged(item, std::move(done)));
}

}
