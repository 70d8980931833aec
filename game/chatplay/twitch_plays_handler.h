#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/chatplay/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

#include <deque>

namespace platform
{
class LineConnection;
}

namespace game
{

// The viewers of a live stream play the party on the screen: they write commands into the stream's chat, and vote when
// it resets its adventure and which one comes next. The stream's overlay reads what happens from files.
//
// Game owns one while a chat plays. Its sources are split: twitch_plays_handler.cpp (the chat and its commands) and
// _votes.
class TwitchPlaysHandler : public base::Object
{
public:
    TwitchPlaysHandler();

    std::string Server = "tls://irc.chat.twitch.tv:6697";
    void Init(); // connects; when the connection ends, Update makes a new one
    void Update(float elapsed); // carries out one command at most
    void Stop();
    OstvarsGameController* GameController() const { return controller; } // none before a start
    void SetGameController(OstvarsGameController* to);
    void RunFirstTimeStartCleanup(); // of the overlay's files

    void SendMessageToChat(std::string_view message); // to the first channel; too many in a short time are dropped
    TwitchPlaysActiveButtonManager& ButtonManager() const { return *buttonManager; }

    void StartCampaignVote(); // votes on the next adventure
    void StartResetVote();
    void CastVote(std::string_view voter, std::int32_t option); // from 0; does nothing while no vote runs

    // For commands
    TwitchCommandParser& Parser() const { return *parser; }
    const InventoryDataHandler& Inventory() const { return *inventory; }

private:
    static constexpr float TimeBetweenResetVotes = 1200; // seconds of the game

    void Disconnect(bool reinit);
    void Receive(std::string_view line);
    void JoinChannels(std::string_view welcome);
    void ExecuteAvailableCommand();
    void AddSuccessfulCommand(std::string command);
    static void LogToFile(std::string_view message);

    // _votes
    bool IsOnAdventure() const;
    void CountDownToResetVote(float elapsed);
    std::string DescribeReset() const;
    void ResetVoteComplete(const VoteData* winner);
    void RealStartCampaignVote(const std::vector<Ref<CampaignDef>>& campaigns);
    std::vector<VoteData> ChooseAdventures(const std::vector<Ref<CampaignDef>>& campaigns) const;
    void ShowAdventureDialog(const VoteData& winner);
    void AdventureVoteCompleted(const VoteData* winner);

    const Ref<TwitchCommandParser> parser;
    const Ref<TwitchPlaysActiveButtonManager> buttonManager;
    const Ref<InventoryDataHandler> inventory;
    const Ref<TwitchPlaysVoteHandler> voteHandler;
    Weak<OstvarsGameController> controller; // a restart for another input device ends it
    base::Subscriptions untilReset; // the vote on it ends when its adventure does
    std::vector<Ref<CampaignDef>> votedCampaigns; // those that the last vote on the next adventure chose from

    Ref<platform::LineConnection> connection;
    std::optional<std::int64_t> reinitAt; // by the clock, while there is no connection
    bool joined = false;
    std::int32_t invalidMessagesReceived = 0;
    std::int32_t numSent = 0;
    std::int64_t startSending = 0;

    std::deque<Ref<TwitchPlaysCommand>> queuedCommands;
    std::deque<std::string> executedCommands; // the last ones
    float timeToResetVote = TimeBetweenResetVotes;
};

}
