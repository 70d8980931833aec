#include "game/user/features/unsent_levels.h"

namespace game
{

std::int32_t UnsentLevels::CountWaiting(std::int32_t id) const
{
    return static_cast<std::int32_t>(std::ranges::count(waiting, id));
}

std::int32_t UnsentLevels::Count(std::int32_t id) const
{
    return CountWaiting(id) + static_cast<std::int32_t>(std::ranges::count(sent, id));
}

std::int32_t UnsentLevels::Missing(std::int32_t id, std::int32_t held, std::int32_t told) const
{
    const std::int32_t unsent = Count(id), underway = unsent - CountWaiting(id);
    return unsent - std::clamp(told - (held - unsent), 0, underway);
}

UnsentLevels::Batch UnsentLevels::Send()
{
    sent.insert(sent.end(), waiting.begin(), waiting.end());
    return std::exchange(waiting, {});
}

UnsentLevels::Batch UnsentLevels::Answered(const Batch& batch)
{
    Batch known;
    for (const std::int32_t id : batch)
        if (const auto found = std::ranges::find(sent, id); found != sent.end()) {
            sent.erase(found);
            known.push_back(id);
        }
    return known;
}

void UnsentLevels::SendAgain(const Batch& batch)
{
    const Batch lost = Answered(batch);
    waiting.insert(waiting.begin(), lost.begin(), lost.end());
}

void UnsentLevels::Forget(std::int32_t id)
{
    std::erase(waiting, id);
    std::erase(sent, id);
}

void UnsentLevels::Clear()
{
    waiting.clear();
    sent.clear();
}

}
