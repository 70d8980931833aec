#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of the abilities with which Rexa grows impatient while few monsters are there: another of the effect's keys
// counts, she attacks in another way, and shows it in all her poses.
class RexaImpatience : public BaseActiveEffectKeyHandler
{
public:
    bool IsImpatient() const { return impatient; }

protected:
    explicit RexaImpatience(Symbol spawnKey) : spawnKey(spawnKey) { }
    void RemoveEffect() override;
    bool SeesFewMonsters() const;
    void SetImpatient(bool);
    EffectKeyHandler* SpawnKey() const; // or none

private:
    const Symbol spawnKey;
    bool impatient = false;
};

}
