#pragma once

#include "game/effects/heroes/zelka/zelka_monster_parts.h"

namespace game
{

// Strengthens the cleverest heroes, the more the more parts of monsters she has. Two of her other effects choose more
// of them.
class ZelkaDiscoveryHandler : public ZelkaMonsterParts
{
public:
    void Init(EffectKey&) override;
    std::string EffectDescription(bool shortForm) const;
    std::int32_t BuffedHeroCount() const { return static_cast<std::int32_t>(buffs.size()); }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void PartsChanged();
    const EffectKey* KeyOfEffect(std::int32_t effectID) const; // on her, or none
    void KeysChanged(EffectKeyCollection& holder, EffectKey&);
    void TellTargetCount(); // in the effect's description
    std::int32_t TargetCount() const;
    std::vector<Hero*> ChooseTargets() const;
    void Retarget();
    double TotalBuff() const;

    Ref<EffectDef> buffDef;
    std::vector<Ref<Effect>> buffs; // one for each hero
};

}
