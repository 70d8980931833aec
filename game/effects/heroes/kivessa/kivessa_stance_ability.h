#pragma once

#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"

namespace game
{

// Base of Kivessa's abilities that act in some of her stances: then another key of their effect is applied.
class KivessaStanceAbility : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    bool IsManualEffectApplied() const { return applied; }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    virtual Symbol SwitchedKey() const = 0;
    EffectKeyHandler* Switched() const { return switched; } // or none
    virtual bool ActsIn(KivessaStance) const = 0;
    virtual void StanceChanges() { } // before it is asked
    virtual void Switch(bool on); // the key

private:
    void StanceChanged(KivessaDivineSenseHandler&);
    void Update(const KivessaDivineSenseHandler*);

    Weak<EffectKeyHandler> switched;
    bool applied = false;
};

}
