#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// Reads the account anew after an event, a sale or a season has begun or ended: only an account that was read since
// then has it.
//
// The reload takes a moment and begins the area again. So it waits until the party enters an area while the player does
// nothing else and the server answers; after a while any moment without a dialog will do.
class ScheduledReload : public base::Object, public base::Singleton<ScheduledReload>
{
public:
    void Plan(); // when the account has been read
    void Update(); // in each pass of play

private:
    std::int64_t SecondsToNextChange() const;
    bool IsDisturbing() const;
    void Begin();
    void Saved(bool success);

    std::int64_t dueAt = 0; // as Utils::NowTime()
    std::int64_t lastPress = 0;
    std::optional<std::int32_t> lastArea; // since it is due
    bool saves = false;
};

}
