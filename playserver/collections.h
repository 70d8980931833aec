#pragma once

#include "playserver/world.h"

// The collections: what the account has seen and done, and quests that pay for it. The server alone counts them.
namespace playserver
{

// "guidequest" as a client reads it.
Json::List CollectionQuests(const World&, const Account&);

// Writes down which quests have been completed since the last time. True if there are any.
bool NoteCompletedQuests(const World&, Account&);

// Gives the rewards of a completed quest, or of all (-1). Returns them as a client is to be told.
Json::List ClaimQuests(const World&, Account&, std::int64_t quest);

// "data" of the completion data.
Json Collections(const World&, const Account&);

}
