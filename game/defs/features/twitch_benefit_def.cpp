/*
 * Fills a benefit from its record; a key that is absent leaves its field unchanged.
 */
#include "game/defs/features/twitch_benefit_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void TwitchBenefitDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("benefit_id"_sym, ID);
    read("twitch_benefit_id"_sym, BenefitID);
    read("rewards"_sym, Rewards);
}

}
