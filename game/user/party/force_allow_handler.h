#pragma once

#include "engine/foundation/keys_with_source.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Heroes that may play in a party whatever its adventure says of them. The party's hero handler owns it.
class ForceAllowHandler : public base::Object
{
public:
    explicit ForceAllowHandler(UserInstanceHeroHandler& heroes) : heroes(heroes) { }

    // The hero is allowed while any source holds it.
    void AddForceAllowHero(base::Object& source, std::int32_t heroID);
    void RemoveForceAllowHero(base::Object& source, std::int32_t heroID);
    // Whether a source or the adventure allows the hero, or another allowed hero brings him along.
    bool HasForceAllowHero(std::int32_t heroID) const;
    bool HasForceAllowHero(const HeroDef&) const;

private:
    bool CanPutInFormation(std::int32_t heroID) const;
    void HeroChanged(std::int32_t heroID);

    UserInstanceHeroHandler& heroes;
    engine::KeysWithSource<std::int32_t, Weak<base::Object>> heldHeroes;
    mutable Set<const Hero*> inQuestion; // heroes may allow each other
};

}
