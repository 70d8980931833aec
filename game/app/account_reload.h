#pragma once

#include "base/singleton.h"
#include "engine/core/simple_timer.h"
#include "game/names.h"

namespace game
{

// Reads the account anew while somebody plays: after an event, a sale or a season has begun or ended, since only an
// account that was read since then has it, and when nobody has heard what became of a purchase.
//
// The reload takes a moment and begins the area again. So it waits until
// - the player does nothing: no key is pressed, for a minute if a box over the battle is open; no dialog or lesson is
//   open, and nothing that he pays for is on its way,
// - the party enters an area; after a while any moment will do,
// - the server has just taken a save: without a server nobody could play on.
class AccountReload : public base::Object, public base::Singleton<AccountReload>
{
public:
    // Saves what was played until then (as Utils::NowTime()), so that the parties catch up from there on, and reads the
    // account anew even if that fails. Meanwhile nothing is played.
    static void SaveAndReload(std::int64_t playedUntil);

    void Plan(); // when the account has been read
    void ReloadSoon(); // the server may know of a purchase that the game doesn't
    void Update(); // in each pass of play

private:
    std::int64_t SecondsToNextChange() const;
    bool IsDisturbing() const;
    void Begin();
    void Saved(bool success);
    void Reload();

    // As Utils::NowTime()
    std::int64_t dueAt = 0;
    std::int64_t waitsForAreaUntil = 0;
    std::int64_t lastPress = 0;

    std::optional<std::int32_t> lastArea; // since it is due
    bool saves = false;
    engine::SimpleTimer untilCollected; // the drops that still fly to the player
};

}
