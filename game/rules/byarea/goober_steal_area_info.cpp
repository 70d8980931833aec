/*
 * Reads who steals and what, and turns the quest share into a reduced fraction that can be counted
 * in whole drops. A target other than "escorts" leaves ByEscorts off.
 */
#include "game/rules/byarea/goober_steal_area_info.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"

#include <numeric>

namespace game
{

GooberStealAreaInfo::GooberStealAreaInfo(const Json& details)
    : MinAreaChange(details),
      GoldSteal(SafeRead::Bool(details, "gold"_sym))
{
    const std::string target = SafeRead::GetString(details, "target"_sym);
    ByEscorts = target == "escorts";
    if (!ByEscorts && !target.empty())
        base::Log::Warning(base::Concat("GooberSteal does not yet implement ", target, " as a target"));
    const double fraction = std::clamp(SafeRead::Double(details, "quest"_sym), 0.0, 1.0);
    const auto percent = static_cast<std::int32_t>(base::RoundEven(fraction * 100));
    // A share of 0.25 gives 25 / 100 with divisor 25, so 1 of 4. For 0 the divisor is 100, which
    // gives 0 of 1; it is never 0.
    const std::int32_t divisor = std::gcd(percent, 100);
    QuestFractionNumer = percent / divisor;
    QuestFractionDenom = 100 / divisor;
}

}
