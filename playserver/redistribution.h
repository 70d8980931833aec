#pragma once

#include "playserver/world.h"

// One hero each week may hand back what he has learned and how far his things were raised. The hidden table
// "redistribute" says whose turn it is.
namespace playserver
{

// "redistribute_hero": the offer by the hero's id, with what he would lose and gain; empty while he has nothing.
Json Redistributions(const World&, const Account&);

// Carries out an offer. Returns the actions that tell a client of it.
Json::List Redistribute(const World&, Account&, const Json& offer);

}
