#pragma once

#include "game/names.h"

namespace game
{

// Levels bought here, paid and in force, that the server may not know yet: of blessings, of patron perks.
//
// Bought ones wait until Send. Sent ones are on their way until Answered or SendAgain. An answer that the server wrote
// before it heard of them lacks them; Missing says how many to add to what it tells.
class UnsentLevels
{
public:
    struct Level {
        std::int32_t id;
        std::int64_t number; // of the purchase
    };
    using Batch = std::vector<Level>;
    static std::vector<std::int32_t> Ids(const Batch&);
    static std::vector<std::int64_t> Numbers(const Batch&);

    void Add(std::int32_t id);
    // The server knows purchases up to this number. Numbers go on behind it, also in the next run: it books none twice.
    void CountOnFrom(std::int64_t known);
    const Batch& Waiting() const { return waiting; }
    std::int32_t Count(std::int32_t id) const; // waiting and on their way
    // How many of the `held` levels an answer doesn't know that tells of `told`.
    std::int32_t Missing(std::int32_t id, std::int32_t held, std::int32_t told) const;

    Batch Send();
    Batch Answered(const Batch&); // those of them that weren't forgotten meanwhile: refund them after a refusal
    void SendAgain(const Batch&); // the batch hasn't arrived
    // They are refunded, but if only the answer got lost, the server has booked them. Bought again they have the same
    // numbers, and are paid once.
    void GiveUp(const Batch&);

    void Forget(std::int32_t id);
    void Clear();

private:
    std::int32_t CountWaiting(std::int32_t id) const;

    std::int64_t last = 0;
    Batch waiting;
    Batch sent;
    Batch givenUp;
};

}
