/*
 * Tracks the gems that an event has yielded, works out how many a drop may give, and reconciles
 * both numbers with the server. GetAmountForDrop only proposes an amount; nothing is counted until
 * ConfirmDroppedAmount. Building a save already marks the gems as told, so a failed save has to be
 * followed by SaveFailed, which takes that back.
 */
#include "game/user/features/corrupted_gem_info.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

CorruptedGemInfo::CorruptedGemInfo()
{
    Name = Text("corrupted_gems_singular"_sym, "Corrupted Gem");
    NamePlural = Text("corrupted_gems_plural"_sym, "Corrupted Gems");
    UserData& user = UserData::Instance();
    const Json& graphics = user.CorruptedGemGraphicData;
    GraphicID = SafeRead::Int(graphics, "graphic_id"_sym);
    DoodadGraphicID = SafeRead::Int(graphics, "doodad_graphic_id"_sym);
    InventoryGraphicID = SafeRead::Int(graphics, "inventory_graphic_id"_sym);
    PileGraphicID = SafeRead::Int(graphics, "gem_pile_graphic_id"_sym);
    MerchantGraphicID = SafeRead::Int(graphics, "merchant_graphic_id"_sym);
    user.EventDispatcher().ChallengeCompleted.Add(Bind<&CorruptedGemInfo::ChallengeCompleted>(this));
    user.EventDispatcher().CorruptedGemsChanged.Add(Bind<&CorruptedGemInfo::TellCount>(this));
}

CorruptedGemInfo::CorruptedGemInfo(SpecialEventHandler& event, const Json& record, const Json& userRecord)
    : CorruptedGemInfo()
{
    FromEvent = &event;
    TotalExpectedEventGems = SafeRead::Int(record, "event_total"_sym);
    dropPercent = SafeRead::Float(record, "drop_percent"_sym);
    largestDrop = SafeRead::Int(record, "maximum_drop_unit"_sym);
    // The field is its own fallback: the delegated constructor has already run and left it at 900.
    EndEarlyBySeconds = SafeRead::Int(record, "end_event_early_by_seconds"_sym, EndEarlyBySeconds);
    MonsterDropTag = SafeRead::GetSymbol(record, "monster_tag"_sym);
    // Both start at the same number, so no gems count as untold yet.
    CorruptedGemsEarnedFromThisEvent = earnedWhenSaved = SafeRead::Int(userRecord, "gems_dropped"_sym);
}

CorruptedGemInfo& CorruptedGemInfo::EventIndependent()
{
    return UserData::Instance().SpecialEvents().GemsWithoutEvent();
}

// With 100 earned, 7 found since and 40 spent this gives 67. The result never drops below 0.
Quad CorruptedGemInfo::InventoryCount() const
{
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    return Quad::Max(
        stats.GetStatValue("corrupted_gems_earned"_sym) + found - stats.GetStatValue("corrupted_gems_spent"_sym), 0);
}

void CorruptedGemInfo::TellCount()
{
    OnUpdateInventoryCount(InventoryCount());
}

// --- Drops

std::int32_t CorruptedGemInfo::GetAmountForDrop()
{
    if (!FromEvent || !FromEvent->IsEmergenceActive() || FromEvent->TotalDuration <= 0)
        return 0;
    // The share of time left, reckoned to the early end. With a duration of 10000, 5900 left and
    // 900 cut off, it is 0.5. Of 200 expected gems 100 are then due, and with 80 earned the drop
    // is worked out from 20.
    const float left
        = std::clamp(float(FromEvent->TimeLeft() - EndEarlyBySeconds) / float(FromEvent->TotalDuration), 0.0f, 1.0f);
    CurrentEligibleForAmount = (1 - left) * float(TotalExpectedEventGems) - float(CorruptedGemsEarnedFromThisEvent);
    // Rounding up makes small debts pay out: 2.5 percent of 20 is 0.5 and gives 1. A debt of 400
    // would give 10, which the default largest drop cuts to 5.
    return CurrentEligibleForAmount < 0.5f
        ? 0
        : std::int32_t(std::min(std::ceil(CurrentEligibleForAmount * dropPercent / 100), float(largestDrop)));
}

void CorruptedGemInfo::ConfirmDroppedAmount(std::int32_t count)
{
    CorruptedGemsEarnedFromThisEvent += count;
    found += count;
    UserData::Instance().EventDispatcher().FireCorruptedGemsChanged();
}

void CorruptedGemInfo::ChallengeCompleted(ChallengeDef& challenge)
{
    if (challenge.ChallengeSet && challenge.ChallengeSet->IsEmergenceChallengeSet)
        ++questsCompleted;
}

// --- Server

void CorruptedGemInfo::ReadAction(const Json& action)
{
    // Must be taken before the fields below are overwritten. With 50 earned here and 44 told, 6
    // are untold; if the server then says 48, the total becomes 54.
    const std::int32_t untold
        = CorruptedGemsEarnedFromThisEvent - earnedWhenSaved; // the server doesn't count these yet
    if (action.Has("owned"_sym)) {
        UserData::Instance().StatHandler().UpdateStatByStatKey("corrupted_gems_earned", action["owned"_sym]);
        found = untold;
    }
    if (action.Has("earned"_sym)) {
        earnedWhenSaved = SafeRead::Int(action, "earned"_sym);
        CorruptedGemsEarnedFromThisEvent = earnedWhenSaved + untold;
    }
    TellCount();
    // The record without an event has no FromEvent, so the forwarding ends there.
    if (FromEvent)
        EventIndependent().ReadAction(action);
}

void CorruptedGemInfo::AddSaveData(Json& event)
{
    questsInSave = std::exchange(questsCompleted, 0);
    earnedInSave = CorruptedGemsEarnedFromThisEvent - earnedWhenSaved;
    earnedWhenSaved = CorruptedGemsEarnedFromThisEvent;
    event.Set("event_gems_earned"_sym, CorruptedGemsEarnedFromThisEvent);
    event.Set("event_gems_owned"_sym,
        (UserData::Instance().StatHandler().GetStatValue("corrupted_gems_earned"_sym) + found).ToString());
    event.Set("quests_completed"_sym, questsInSave);
}

// Puts back what the last AddSaveData moved out, while keeping whatever was earned since. The
// exchanges leave zeros, so a second call changes nothing.
void CorruptedGemInfo::SaveFailed()
{
    questsCompleted += std::exchange(questsInSave, 0);
    earnedWhenSaved -= std::exchange(earnedInSave, 0);
}

}
