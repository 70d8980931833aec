/*
 * Keeps bought levels in three lists, waiting, sent and givenUp, and tells purchases apart by a
 * rising number. Add and Send move them forward, Answered takes them out of sent, SendAgain puts
 * them back to wait, and GiveUp stores them until the same id is bought again.
 */
#include "game/user/features/unsent_levels.h"

namespace game
{

std::vector<std::int32_t> UnsentLevels::Ids(const Batch& batch)
{
    std::vector<std::int32_t> ids;
    std::ranges::transform(batch, std::back_inserter(ids), &Level::id);
    return ids;
}

std::vector<std::int64_t> UnsentLevels::Numbers(const Batch& batch)
{
    std::vector<std::int64_t> numbers;
    std::ranges::transform(batch, std::back_inserter(numbers), &Level::number);
    return numbers;
}

void UnsentLevels::Add(std::int32_t id)
{
    const auto again = std::ranges::find(givenUp, id, &Level::id);
    if (again == givenUp.end()) {
        waiting.push_back({id, ++last});
        return;
    }
    waiting.push_back(*again);
    givenUp.erase(again);
}

void UnsentLevels::CountOnFrom(std::int64_t known)
{
    // An older answer must not lower the counter, or numbers would be handed out twice. Sent
    // levels stay until Answered or SendAgain.
    last = std::max(last, known);
    for (Batch* const levels : {&waiting, &givenUp}) // they had arrived, and only the answer got lost
        std::erase_if(*levels, [known](const Level& level) { return level.number <= known; });
}

std::int32_t UnsentLevels::CountWaiting(std::int32_t id) const
{
    return static_cast<std::int32_t>(std::ranges::count(waiting, id, &Level::id));
}

std::int32_t UnsentLevels::Count(std::int32_t id) const
{
    return CountWaiting(id) + static_cast<std::int32_t>(std::ranges::count(sent, id, &Level::id));
}

std::int32_t UnsentLevels::Missing(std::int32_t id, std::int32_t held, std::int32_t told) const
{
    const std::int32_t unsent = Count(id), underway = unsent - CountWaiting(id);
    // With 5 held, 1 waiting and 2 sent, unsent is 3 and 2 are settled. If told is 3, one sent
    // level is known and 2 are missing. The upper bound is underway because waiting levels can't
    // be known yet.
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
    for (const Level& level : batch)
        if (const auto found = std::ranges::find(sent, level.number, &Level::number); found != sent.end()) {
            sent.erase(found);
            known.push_back(level);
        }
    return known;
}

void UnsentLevels::SendAgain(const Batch& batch)
{
    // Levels forgotten in the meantime drop out here. The others go in front of the purchases
    // already waiting.
    const Batch lost = Answered(batch);
    waiting.insert(waiting.begin(), lost.begin(), lost.end());
}

void UnsentLevels::GiveUp(const Batch& batch)
{
    givenUp.insert(givenUp.end(), batch.begin(), batch.end());
}

void UnsentLevels::Forget(std::int32_t id)
{
    for (Batch* const levels : {&waiting, &sent, &givenUp})
        std::erase_if(*levels, [id](const Level& level) { return level.id == id; });
}

void UnsentLevels::Clear()
{
    waiting.clear();
    sent.clear();
    givenUp.clear();
}

}
