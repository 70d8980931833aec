/*
 * Forward declarations, so that headers can name these types without including their definitions.
 */
#pragma once

namespace game
{

class InventoryDataHandler;
class TwitchCommandParser;
class TwitchPlaysActiveButtonManager;
class TwitchPlaysCommand;
class TwitchPlaysHandler;
class TwitchPlaysInstrumentedWindow;
class TwitchPlaysVoteHandler;
struct VoteData;

}
