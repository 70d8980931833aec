#pragma once

#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"
#include "game/user/forward.h"

namespace game
{

// The live stream: weeks and days on which the player votes, claims rewards and buys things. Votes and claims show at
// once in the StreamDef and are taken back if refused; afterwards StreamDataRefreshed.
class UserStreamHandler : public UserDataHandler
{
public:
    explicit UserStreamHandler(UserData&);

    StreamDef* Def() const { return def; } // none until the server sends one
    bool IsOver() const; // not yet while the server may have the next week
    ChallengeSet* GetChallengeSet() const { return challengeSet; }
    // CastVote, ClaimReward and BuyReward are ignored while a request of the same kind is under way.
    void CastVote(StreamWeekDef&, StreamDayDef&, std::int32_t answer);
    void ClaimReward(StreamDayDef&); // shows the loot
    void BuyReward(StreamShopItemDef&, Callback<void()> bought = {});
    void RefreshData();
    bool RefreshDataOnDialogOpen = true;
    void OpenDialog();

    void ReadData(const Json& details) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    void ListenToDay();
    void ReadChallenges();
    void DayChanged();
    void ChallengeCompleted(ChallengeDef&);
    void TellVoteAvailable();
    void PopText(std::string_view);
    void Refreshed(const Json& answer);
    bool Accepted(const Json& answer); // else the player is told why
    void ShowClaimedLoot(const Json& answer);

    Ref<StreamDef> def;
    Weak<ChallengeSet> challengeSet;
    Weak<StreamDayDef> watchedDay; // the active one, else the next
    const Ref<StackDisplayNotificationDef> look;
    OfferNotices notices;
    Weak<TopNotificationBase> notice;
    Weak<ConsoleMenuItem> menuItem;
    std::int32_t readings = 0; // of the server's data: a refusal that comes after one takes nothing back
    bool castingVote = false;
    bool claimingReward = false;
    bool buyingReward = false;
    bool refreshing = false;
    bool refreshAgain = false;
};

}
