#pragma once

#include "playserver/world.h"

// Time gates: a door into the past event of one hero. Every weekend one can be opened for nothing, and for six pieces
// at any time. Behind it are two adventures, a variant and free play (1 to 4), all of them the same adventure with
// other terms.
namespace playserver
{

// Gates are there after the second adventure, and the pieces for the first one come with it.
constexpr std::int64_t resetsBeforeGates = 2;
void GiveFirstPieces(Account&, Json& given);

// "time_gates" as a client reads it, set on an answer.
void TellGates(const World&, const Account&, Json& answer);

// The definition of the open gate, or nothing.
const Json& CurrentGate(const World&, const Account&);
std::int64_t SecondsUntilGateCloses(const World&, const Account&); // 0 while none is open

// Opens the gate of a hero, or denies the call.
void OpenGate(const World&, Account&, std::int64_t hero);
void CloseGate(const World&, Account&);
// Gives pieces in place of rewards that weren't claimed in time, and returns the actions that tell of them. The
// objective of a run that goes on waits for its end.
Json::List ConsoleForClosedGates(const World&, Account&);
void CorrectGateTime(const World&, Account&); // of one that was opened, or has closed, while the clock was ahead

void KeepEarlierLevels(const World&, Account&); // of a gate that was opened before gates kept theirs

constexpr std::int64_t freePlay = 4;

// The area to complete for an objective, by the "objective_levels" of a gate.
std::int64_t GateLevel(const Json& gate, std::int64_t objective);

bool IsBehindGate(const World&, const Json& adventure);

// An adventure with the terms that a party has for it: another one than the definitions tell only behind a gate.
Json AsPlayed(const World&, const Json& adventure, const Party&);

// Whether the reward of this objective can still be had. Others than the first wait for it.
bool IsGateObjectiveOpen(const World&, const Account&, std::int64_t objective);

// A run belongs to the gate that was open when it began, and is paid even if that has closed since.
void EnterGate(const Account&, Party&, std::int64_t objective);
bool CanCompleteGateRun(Account&, const Party&);
void CompleteGateRun(Account&, const Party&, const Json& rewards);
void NoteGateArea(Account&, const Party&); // also when the run was in vain

// The history of each hero's gates, for the collections: how many were opened, the highest area, and chests.
const Json& GateHistory(const Account&);

}
