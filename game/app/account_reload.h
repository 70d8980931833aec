#pragma once

#include "base/singleton.h"
#include "engine/core/simple_timer.h"
#include "game/names.h"

namespace game
{

// Reads the account anew when the server may know of something that the game doesn't: nobody has heard what became of a
// purchase. Everything goes on until a save has arrived, so that nothing that was played gets lost.
class AccountReload : public base::Object, public base::Singleton<AccountReload>
{
public:
    void Start();

private:
    void Save();
    void SaveSoon(float seconds);
    void Saved(bool success);
    bool IsOver() const; // the account has been read since

    engine::SimpleTimer nextSave;
    std::int32_t startCount = 0; // of the game
};

}
