#pragma once

namespace game
{

// Writes every text about upgrades and abilities of all heroes who play into a file and opens it: for proofreading. At
// its end stands which ability handlers the texts asked for.
void ListEffectDescriptions();

}
