#include "game/user/account/user_options.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/effects/blur_effect.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT CinematicSpeeds UserOptions::CinematicSpeed() const
{
    return CinematicSpeeds::Instant;
}
UNBUILT bool UserOptions::ShouldAutoProgress(const QuellaneGameInstance*) const
{
    return true;
}
UNBUILT void UserStatHandler::RunLootStatVerification() { }
UNBUILT TikkorCoreData* UserTikkorHandler::GetTikkorCoreDataByInstance(std::int32_t) const
{
    return nullptr;
}
UNBUILT bool UserTimeGateHandler::ForceResetRequired(QuellaneGameInstance*)
{
    return false;
}
UNBUILT BlurEffect::BlurEffect(bool, float) { }

}
