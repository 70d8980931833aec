/*
 * Draws track ids from a shuffled round and keeps a short history of what was played. Next takes
 * from the round and fills it again from the list once it is empty, while Previous steps back
 * through the history. Next doesn't record what it returns: only ids passed to Played can come
 * back.
 */
#include "game/hud/boxes/track_shuffle.h"

#include "engine/core/util/looks_random.h"

namespace game
{

namespace
{

constexpr std::size_t mostPlayed = 50;

}

std::int32_t TrackShuffle::Next(std::span<const std::int32_t> tracks, std::int32_t current)
{
    // Ids that have left the list go first, so a round can't return them; new ids wait for the
    // next refill.
    std::erase_if(waiting, [tracks](std::int32_t id) { return std::ranges::find(tracks, id) == tracks.end(); });
    if (waiting.empty())
        for (const std::int32_t id : tracks)
            waiting.insert(waiting.begin() + engine::LooksRandom().Next(0, std::int32_t(waiting.size()) + 1), id);
    if (waiting.empty())
        return 0;
    // A new round holds the current track too; passing over it avoids a direct repeat and leaves
    // it waiting for later.
    auto next = std::ranges::find_if(waiting, [current](std::int32_t id) { return id != current; });
    if (next == waiting.end())
        next = waiting.begin();
    const std::int32_t id = *next;
    waiting.erase(next);
    return id;
}

std::int32_t TrackShuffle::Previous()
{
    if (played.empty())
        return 0;
    const std::int32_t id = played.back();
    played.pop_back();
    return id;
}

void TrackShuffle::Played(std::int32_t track)
{
    played.push_back(track);
    if (played.size() > mostPlayed)
        played.erase(played.begin());
}

void TrackShuffle::Forget(std::int32_t track)
{
    std::erase(played, track);
}

}
