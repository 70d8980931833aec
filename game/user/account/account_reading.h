#pragma once

#include "game/names.h"

namespace game
{

// Tells whether the account has been read anew since this was made. A refusal that comes after that takes nothing back:
// the account was read as the server has it.
class AccountReading
{
public:
    AccountReading();
    bool IsLatest() const;

private:
    std::int32_t number;
};

}
