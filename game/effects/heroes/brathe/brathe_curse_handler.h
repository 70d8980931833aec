#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of the abilities that curse monsters. A curse is an effect in the key's data: its first key has stacks,
// "increase_monster_damage" an amount. It leaves with the monster.
class BratheCurseHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    explicit BratheCurseHandler(Symbol curse) : name(curse) { }
    EffectKey* FirstKey() const; // of the ability, on the hero; or none
    std::int32_t Stacks(const Monster&) const; // 0 without a curse
    std::int32_t AllStacks() const;
    bool IsCursed(const Monster&) const;
    void Curse(Monster&); // the curse begins without stacks
    void SetAmount(Monster&, Quad);
    void SetStacks(Monster&, std::int32_t);
    void Release(Monster&);
    void ReleaseAll();

private:
    void MonsterLeft(ActiveCampaignData&, Monster&);
    Effect* Find(const Monster&) const;
    static std::int32_t StacksOf(const Effect*);

    const Symbol name;
    Ref<EffectDef> def; // or none
    Dictionary<Weak<const Monster>, Weak<Effect>> curses;
};

}
