#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The patron under whom a party plays, and the effects of the account's patron perks in that party.
class UserInstancePatronHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    void ReadData(const Json& details) override;
    void ResetData(bool gameWasActive) override;

    // These don't call the server.
    PatronDef* ActivePatron() const;
    void SetActivePatron(PatronDef* to);
    bool HasPatronActive() const;
    std::int32_t ActivePatronID() const;
    std::int32_t ActiveTier() const; // 1 or 0
    std::vector<PatronDef*> InactivePatrons() const;
    void ApplyPerk(PatronPerkDef&); // in the foreground party only, and with its level as it is now
    void RemovePerk(PatronPerkDef&);
    void PerkLevelChanged(PatronPerkDef&);

private:
    bool TakesPerks() const;

    PatronDef* activePatron = nullptr;
    Dictionary<Ref<LevelEffect>, Ref<Effect>> activeEffects;
};

}
