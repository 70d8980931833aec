#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

class UserInstancePatronHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    // Local, no call.
    PatronDef* ActivePatron() const;
    void SetActivePatron(PatronDef* to);
    bool HasPatronActive() const;
    std::int32_t ActivePatronID() const;
    std::int32_t ActiveTier() const; // 1 or 0
    std::vector<PatronDef*> InactivePatrons() const;
    void ApplyPerk(PatronPerkDef&);
    void RemovePerk(PatronPerkDef&);
    void PerkLevelChanged(PatronPerkDef&);
};

}
