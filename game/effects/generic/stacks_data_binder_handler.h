#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

// Keeps an effect's stacks in a statistic: of the party, or of the account. Several parties may change the account's at
// a time, so each adds what it has won or lost; one in the background does so when its progress is saved.
class StacksDataBinderHandler : public ActiveEffectKeyHandler
{
public:
    StacksDataBinderHandler();
    void Init(EffectKey&) override;

    // Changes a statistic of the account: at once, or once the progress of a party without the player is saved. Then
    // challenges count `told`, mostly each change once, whatever its amount.
    static void AddToAccountStat(const QuellaneGameInstance& party, Symbol stat, Quad more, Quad told = 1);
    static void SetAccountStat(const QuellaneGameInstance& party, Symbol stat, Quad to); // likewise
    static Quad GetAccountStat(const QuellaneGameInstance& party, Symbol stat); // with what the party has yet to save
    // Writes what a background party has gathered into the account's statistics, once the party is saved.
    static void SaveBGStacksForGameInstance(std::int32_t partyID);
    static Json GetBGStacksOfGameInstance(std::int32_t partyID); // by the statistic's name in saves
    static void ForgetBGStacksOfGameInstance(std::int32_t partyID); // the party's background progress doesn't count

protected:
    explicit StacksDataBinderHandler(Tell whenLoaded) : whenLoaded(whenLoaded) { }
    void AddEffect() override;

private:
    EffectStacks* Stacks() const; // or none
    void Load();
    void MaximumRaised();
    std::int64_t ReadStat() const;
    void WriteStat(std::int64_t count) const; // of the party
    void StacksTriggered();

    const Tell whenLoaded;
    EffectKeyHandler* key = nullptr; // its owner
    Symbol stat;
    bool isPartyStat = true;
    bool usesStatDefs = false; // a party's statistic that the server defines
    std::int64_t told = 0; // stacks that the statistic knows of
    bool isLoading = false;
    bool isAsSaved = false; // unchanged since they were loaded
};

// Tells nobody of the stacks that it loads.
class StacksDataBinderHandlerSafe : public StacksDataBinderHandler
{
public:
    StacksDataBinderHandlerSafe();
};

}
