/*
 * Runs chat play: it logs in to the chat, turns messages into queued commands and carries them out
 * one at a time. Update drives everything: it reconnects when due, passes each new line to
 * Receive, executes the oldest command and advances the vote. Receive answers pings and has the
 * parser make commands, and successful ones are written to a file for the stream. The queue isn't
 * tied to the connection, so waiting commands outlive a reconnect.
 */
#include "game/chatplay/twitch_plays_handler.h"

#include "base/clock.h"
#include "base/date.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/core/util/utils_text.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/inventory_data_handler.h"
#include "game/chatplay/twitch_command_parser.h"
#include "game/chatplay/twitch_plays_active_button_manager.h"
#include "game/chatplay/twitch_plays_command.h"
#include "game/chatplay/twitch_plays_vote_handler.h"
#include "platform/web/line_connection.h"

namespace game
{

namespace
{

constexpr std::int64_t untilReinit = 5000; // milliseconds, as all that is compared with the clock
// The count runs over the whole connection: good lines don't lower it, and only Init sets it back.
// The 51st such line leads to a reconnect.
constexpr std::int32_t mostInvalidMessages = 50;
// One command runs in each Update, so at about sixty updates a second 1000 take near 17 seconds.
constexpr std::size_t mostQueuedCommands = 1000; // a quarter of a minute
constexpr std::size_t mostExecutedCommands = 20;
constexpr std::string_view executedCommandsFile = "executed_commands_list.txt";

}

// The parser stores just a reference to this handler, which is why it can be made before the
// handler is complete. Nothing connects until Init.
TwitchPlaysHandler::TwitchPlaysHandler()
    : parser(New<TwitchCommandParser>(*this)),
      buttonManager(New<TwitchPlaysActiveButtonManager>()),
      inventory(New<InventoryDataHandler>()),
      voteHandler(New<TwitchPlaysVoteHandler>()),
      startSending(base::Clock::Now())
{
}

// --- The chat

void TwitchPlaysHandler::Init()
{
    const GameSettings& settings = GameSettings::Instance();
    // Cleared first, or Update would call Init again each time.
    reinitAt = {};
    joined = false;
    invalidMessagesReceived = 0;
    connection = New<platform::LineConnection>(Server);
    // The chat protocol wants the password before the nickname. The channels are joined later,
    // when the first line arrives.
    connection->Write(base::Concat("PASS oauth:", settings.TwitchPlaysOAuth));
    connection->Write(base::Concat("NICK ", settings.TwitchPlaysNickname));
    LogToFile("INIT LOG: Sent Login");
}

void TwitchPlaysHandler::Stop()
{
    if (connection)
        Disconnect(false);
    // Also drops a reconnect that is still waiting, when there is no connection to close.
    reinitAt = {};
}

void TwitchPlaysHandler::Disconnect(bool reinit)
{
    LogToFile(base::Concat("LOG: Disconnecting should reinit is: ", reinit ? "true" : "false"));
    connection = nullptr;
    if (reinit)
        reinitAt = base::Clock::Now() + untilReinit;
}

void TwitchPlaysHandler::Update(float elapsed)
{
    if (reinitAt && base::Clock::Now() >= *reinitAt)
        Init();
    if (connection) {
        // Read before the lines are taken, so that what arrived ahead of the failure is still
        // handled. A failure that comes in between is seen at the next Update.
        const std::optional<std::string> failure = connection->Failure();
        // Receive may disconnect after too many invalid lines; the lines left over are then
        // skipped.
        for (const std::string& line : connection->TakeLines())
            if (connection)
                Receive(line);
        // If Receive has already disconnected, its reconnect is planned and the failure needs no
        // second one.
        if (connection && failure) {
            LogToFile(base::Concat("UPDATE REINIT ERROR:\n", *failure));
            Disconnect(true);
        }
    }
    ExecuteAvailableCommand();
    voteHandler->Update(elapsed);
    CountDownToResetVote(elapsed);
}

void TwitchPlaysHandler::Receive(std::string_view line)
{
    // Whatever the first line of a connection says, it shows that the server answers, and the
    // channels are joined once.
    if (!std::exchange(joined, true))
        JoinChannels(line);
    // Has to come before the split: a ping has too few parts and would be counted as invalid. The
    // server expects the rest of the line back.
    if (line.starts_with("PING ")) {
        connection->Write(base::Concat("PONG ", line.substr(5)));
        return;
    }
    // ":somebody!… PRIVMSG #channel :message", as far as to the message's first colon
    const std::vector<std::string_view> parts = base::Split(line, ":");
    // ":ann!ann@host PRIVMSG #channel :!level nobel 10" gives an empty part, the head and the
    // message, so three is the least.
    if (parts.size() < 3) {
        LogToFile(base::Concat("WARNING: Non Ping Non Command Message Received: ", line));
        if (++invalidMessagesReceived > mostInvalidMessages)
            Disconnect(true);
        return;
    }
    const std::vector<std::string_view> head = base::Split(parts[1], " ");
    // Other notices of the server are passed over without counting as invalid. With a full queue
    // new messages are dropped before they are parsed.
    if (head.size() < 2 || head[1] != "PRIVMSG" || queuedCommands.size() >= mostQueuedCommands)
        return;
    // "ann!ann@host" gives "ann"; without a mark the whole word is the name.
    const std::string_view user = head[0].substr(0, head[0].find('!'));
    if (Ref<TwitchPlaysCommand> command = parser->Parse(base::Trim(parts[2]), user))
        queuedCommands.push_back(std::move(command));
}

void TwitchPlaysHandler::JoinChannels(std::string_view welcome)
{
    LogToFile(base::Concat("INIT LOG: Received WELCOME: ", welcome));
    for (const std::string& channel : GameSettings::Instance().TwitchPlaysListenChannels) {
        connection->Write(base::Concat("JOIN #", channel));
        LogToFile(base::Concat("INIT LOG: Sent channel ", channel, "join."));
    }
}

void TwitchPlaysHandler::SendMessageToChat(std::string_view message)
{
    constexpr std::int32_t mostMessages = 19; // the service blocks senders of more messages
    constexpr std::int64_t window = 30'000;
    const std::vector<std::string>& channels = GameSettings::Instance().TwitchPlaysListenChannels;
    // Messages go to the first channel of the list only, and are dropped while there is no
    // connection.
    if (!connection || channels.empty())
        return;
    // A new window starts with the first message after the old one has run out, not at fixed
    // times.
    if (const std::int64_t now = base::Clock::Now(); now - startSending >= window) {
        startSending = now;
        numSent = 0;
    }
    // Messages over the limit are dropped, not kept for the next window.
    if (numSent >= mostMessages)
        return;
    ++numSent;
    connection->Write(base::Concat("PRIVMSG #", channels.front(), " :", message));
}

// --- Commands

void TwitchPlaysHandler::ExecuteAvailableCommand()
{
    if (queuedCommands.empty())
        return;
    const Ref<TwitchPlaysCommand> command = queuedCommands.front();
    // Taken off before it runs, so a command that throws isn't tried again; the Ref above keeps it
    // alive meanwhile.
    queuedCommands.pop_front();
    try {
        // A command that returns false is dropped without a trace in the list.
        if (command->Execute())
            AddSuccessfulCommand(command->ToString());
    } catch (const std::exception& error) {
        LogToFile(
            base::Concat("ERROR: Exception while processing a command ", engine::Utils::ExceptionFormatter(error)));
    }
}

void TwitchPlaysHandler::AddSuccessfulCommand(std::string command)
{
    executedCommands.push_back(std::move(command));
    if (executedCommands.size() > mostExecutedCommands)
        executedCommands.pop_front();
    // The whole list is written each time, oldest first, so the file never holds more than the
    // last 20.
    engine::LocalFiles::Instance().SaveFileContentsToCache(executedCommandsFile, base::Join(executedCommands, "\n"));
}

void TwitchPlaysHandler::SetGameController(OstvarsGameController* to)
{
    // While this is null, the parser accepts votes only.
    controller = to;
}

void TwitchPlaysHandler::RunFirstTimeStartCleanup()
{
    engine::LocalFiles::Instance().SaveFileContentsToCache(executedCommandsFile, "");
    // Until this first count the inventory is empty and follows no events, so "use" finds nothing.
    inventory->SetInventoryData();
    voteHandler->StopActiveVote();
}

void TwitchPlaysHandler::LogToFile(std::string_view message)
{
    // Clock counts milliseconds and Date seconds. The local offset is asked for this very moment,
    // as it can change over the year.
    const std::int64_t now = base::Clock::Now() / 1000;
    const std::string time = base::Date::FromSeconds(now + base::Clock::LocalOffset(now)).Format("h:mm tt");
    engine::LocalFiles::Instance().AppendToFile(
        "TwitchPlaysLog.txt", base::Concat(time, " ", time, ": ", message, "\n"));
    base::Log::Info(message);
}

}
