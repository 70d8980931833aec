#pragma once

#include "engine/core/simple_timer.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

#include <deque>

namespace engine
{
class Drawable;
}

namespace game
{

class SeasonRewardPreviewBox;

// Streams of sparks that fly from a chest to cards, and uncover them in a flash. Owned by the panel of bonus rewards.
class BonusLootEffectsController : public base::Object
{
public:
    explicit BonusLootEffectsController(engine::Drawable& parent) : parent(parent) { }
    void Enqueue(Vector2 start, SeasonRewardPreviewBox& card, const SeasonRewardDef* reward);
    void Go(Callback<void()> finished); // once for each run; not after Cancel
    void Cancel();

private:
    struct Stream {
        Vector2 start;
        Ref<SeasonRewardPreviewBox> card;
        const SeasonRewardDef* reward;
    };
    struct Flight;

    void SendNext();
    void Landed(Flight& flight);
    void Uncover(const Stream& stream);

    engine::Drawable& parent;
    std::deque<Stream> waiting;
    std::vector<Ref<Flight>> flying;
    std::size_t total = 0;
    std::int32_t run = 0; // flashes of the one before uncover nothing more
    engine::SimpleTimer timer; // until the next one starts
    Callback<void()> onFinished;
};

}
