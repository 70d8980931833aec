/*
 * Carries an effect's stack count between the battle and a saved statistic. Init reads the key's
 * data and loads the statistic into the stacks; later changes arrive in StacksTriggered, which
 * writes a party's statistic as a total but adds only the difference to one of the account. `told`
 * is the count already passed on, so a gain isn't added twice. The static functions route account
 * changes: a foreground party writes to UserData at once, a background party gathers them under
 * its ID until they are saved or forgotten.
 */
#include "game/effects/generic/stacks_data_binder_handler.h"

#include "base/scoped.h"
#include "base/singleton.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_field.h"

namespace game
{

namespace
{

struct Change {
    Quad Amount;
    Quad Told; // what challenges count
};

// How parties in the background will change the account's statistics.
struct BackgroundStacks : base::Object, base::Singleton<BackgroundStacks> {
    Dictionary<std::int32_t, Dictionary<Symbol, Change>> ByParty;
};

}

StacksDataBinderHandler::StacksDataBinderHandler() : StacksDataBinderHandler(Tell::Listeners) { }
StacksDataBinderHandlerSafe::StacksDataBinderHandlerSafe() : StacksDataBinderHandler(Tell::Nobody) { }

void StacksDataBinderHandler::Init(EffectKey& effectKey)
{
    key = &effectKey.ParentEffectKeyHandler();
    const Json& data = effectKey.Data();
    stat = SafeRead::GetSymbol(data, "stat_name"_sym);
    isPartyStat = SafeRead::Bool(data, "is_instanced_stat"_sym, true);
    // Only a handler that tells nobody, such as StacksDataBinderHandlerSafe, heeds
    // "use_stat_defs".
    usesStatDefs = whenLoaded == Tell::Nobody && SafeRead::Bool(data, "use_stat_defs"_sym);
    Load();
}

EffectStacks* StacksDataBinderHandler::Stacks() const
{
    const EffectKeyHandler* const bound
        = key->Parent().GetEffectKeyAtIndex(SafeRead::Int(key->EffectData(), "index"_sym));
    return bound ? bound->Stacks() : nullptr;
}

void StacksDataBinderHandler::Load()
{
    EffectStacks* const stacks = Stacks();
    if (!stacks)
        return;
    // Setting the count can trigger StacksTriggered, which returns while this is set; otherwise
    // the load would be booked as a gain.
    const base::Scoped loading(isLoading, true);
    stacks->SetStackCount(double(ReadStat()), whenLoaded);
    // Reads the count back, as a maximum may have cut it. With 80 saved and a maximum of 50, told
    // is 50; a loss of 10 then leaves 70 in an account statistic, not 40.
    told = stacks->StackCount();
    isAsSaved = true;
}

// What raises the maximum, be it a later key of the effect or another ability, may begin after the stacks were loaded.
void StacksDataBinderHandler::MaximumRaised()
{
    // After a gain or loss, loading again would overwrite the present stacks with the statistic.
    if (isAsSaved)
        Load();
}

std::int64_t StacksDataBinderHandler::ReadStat() const
{
    if (stat.IsEmpty())
        return 0;
    if (!isPartyStat)
        return static_cast<std::int64_t>(GetAccountStat(*gameInstance, stat));
    const UserInstanceStatHandler& stats = gameInstance->StatHandler();
    return usesStatDefs ? static_cast<std::int64_t>(stats.GetStatValue(stat)) : stats.GetFieldValue(stat);
}

void StacksDataBinderHandler::AddEffect()
{
    if (EffectStacks* const stacks = Stacks()) {
        listen(stacks->OnStacksTriggered, Bind<&StacksDataBinderHandler::StacksTriggered>(this));
        listen(stacks->OnMaxStacksRaised, Bind<&StacksDataBinderHandler::MaximumRaised>(this));
    }
}

void StacksDataBinderHandler::StacksTriggered()
{
    const Hero* const owner = key->Parent().Owner();
    const EffectStacks* const stacks = Stacks();
    if (isLoading || !owner || !stacks || !stacks->Active())
        return;
    // Stands before the slot check so that MaximumRaised doesn't load over a gain made on the
    // bench. told stays as it is: with told at 10 and 13 stacks gained there, a trigger at 14 back
    // in the formation passes on 4.
    isAsSaved &= stacks->StackCount() <= told; // what he gains on the bench is saved later
    if (!owner->Slot())
        return;
    // Returns before told changes, so stacks lost at this point aren't taken from the statistic.
    if (!controller->Inited())
        return; // the party ends, and with it what raises the maximum
    // With told at 10 and a count of 13, more is 3 and told becomes 13.
    const std::int64_t count = stacks->StackCount(), more = count - std::exchange(told, count);
    isAsSaved &= more == 0;
    if (isAsSaved)
        return; // the statistic may hold more than the present maximum
    if (!isPartyStat)
        AddToAccountStat(*gameInstance, stat, more); // another party may have changed it since it was loaded
    else if (gameInstance->IsForgroundInstance() && !stat.IsEmpty() && count != ReadStat())
        WriteStat(count);
}

void StacksDataBinderHandler::WriteStat(std::int64_t count) const
{
    UserInstanceStatHandler& stats = gameInstance->StatHandler();
    if (usesStatDefs) {
        stats.SetStatValue(stat, count);
        return;
    }
    stats.SetFieldValue(stat, count);
    stats.StatChanged(stat);
}

void StacksDataBinderHandler::AddToAccountStat(const QuellaneGameInstance& party, Symbol stat, Quad more, Quad told)
{
    if (stat.IsEmpty() || more == 0)
        return;
    // Amounts add up with their signs, while Told counts the changes: 5, -2 and 4 give an Amount
    // of 7 and, at the default, a Told of 3.
    if (!party.IsForgroundInstance()) {
        Change& change = BackgroundStacks::Instance().ByParty[party.GameInstanceId()][stat];
        change.Amount += more;
        change.Told += told;
        return;
    }
    UserStatHandler& stats = UserData::Instance().StatHandler();
    // A loss greater than the saved value ends at 0.
    stats.SetStatValue(stat, Quad::Max(0, stats.GetStatValue(stat) + more));
}

void StacksDataBinderHandler::SetAccountStat(const QuellaneGameInstance& party, Symbol stat, Quad to)
{
    // The present value includes what the party has gathered: with 10 saved and 4 gathered,
    // setting 20 gathers 6 more.
    AddToAccountStat(party, stat, to - GetAccountStat(party, stat));
}

Quad StacksDataBinderHandler::GetAccountStat(const QuellaneGameInstance& party, Symbol stat)
{
    const Quad saved = UserData::Instance().StatHandler().GetStatValue(stat);
    const Dictionary<Symbol, Change>* const unsaved
        = party.IsForgroundInstance() ? nullptr : BackgroundStacks::Instance().ByParty.Find(party.GameInstanceId());
    const Change* const gathered = unsaved ? unsaved->Find(stat) : nullptr;
    return gathered ? saved + gathered->Amount : saved;
}

void StacksDataBinderHandler::SaveBGStacksForGameInstance(std::int32_t partyID)
{
    auto& byParty = BackgroundStacks::Instance().ByParty;
    // Works on a copy and removes the entry first, so whatever reacts to the writes below doesn't
    // find the same amounts still waiting.
    const Dictionary<Symbol, Change> stacks = byParty.Get(partyID);
    byParty.Remove(partyID);
    UserStatHandler& stats = UserData::Instance().StatHandler();
    for (const auto& [name, change] : stacks) {
        stats.SetStatValue(name, Quad::Max(0, stats.GetStatValue(name) + change.Amount));
        // The write above stands for the first change, so a Told of 3 reports 2 more.
        if (change.Told > 1)
            stats.StatChanged(name, change.Told - 1);
    }
}

Json StacksDataBinderHandler::GetBGStacksOfGameInstance(std::int32_t partyID)
{
    Json stacks;
    for (const auto& [name, change] : BackgroundStacks::Instance().ByParty.Get(partyID)) {
        const UserStatField* const field = UserStatField::Find(name);
        // A field with an empty Key is left out; a statistic without a field goes under its own
        // name, as text.
        if (const Symbol key = field ? field->Key : name; !key.IsEmpty())
            stacks.Set(key, field ? field->WriteIncrease(change.Amount) : Json(change.Amount.ToString()));
    }
    return stacks;
}

void StacksDataBinderHandler::ForgetBGStacksOfGameInstance(std::int32_t partyID)
{
    BackgroundStacks::Instance().ByParty.Remove(partyID);
}

}
