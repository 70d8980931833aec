/*
 * Turns the party's counts of hearts and brains into parts of 1, at rates that the effect's data
 * gives in percent. Hearts add up, while brains compound.
 */
#include "game/effects/heroes/zelka/zelka_monster_parts.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

double ZelkaMonsterParts::HeartBuff() const
{
    // At 2 percent each, 50 hearts give 1, which doubles an amount.
    return SafeRead::Double(Data(), "monster_heart_buff"_sym) / 100 * gameInstance->StatHandler().ZelkaMonsterHearts;
}

double ZelkaMonsterParts::BrainBuff() const
{
    const double each = 1 + SafeRead::Double(Data(), "monster_brain_buff"_sym) / 100;
    // At 10 percent each, 2 brains give 1.1 * 1.1 - 1 = 0.21, and none give 0.
    return std::pow(each, gameInstance->StatHandler().ZelkaMonsterBrains) - 1;
}

std::string ZelkaMonsterParts::Describe(Symbol text, std::string_view english, double buff)
{
    return base::Concat(Text(text, english), ": ", engine::Utils::FormatBigNumber(buff * 100), "%\n");
}

}
