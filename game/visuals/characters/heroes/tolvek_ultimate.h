#pragma once

#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

class TolvekShrinking;

// Tolvek grows, and all monsters become small. Nothing happens as long as the last one isn't over.
class FormationCharacterAnimationTolvekUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    Weak<TolvekShrinking> shrinking;
};

// Small monsters are weak and slow. The hero strikes them in another way until they have grown back.
class TolvekShrinking : public Aftermath
{
public:
    TolvekShrinking(HeroAttackInstance&, Quad damage);
    void ExchangeAttack();
    void GrowBack(); // also before its time

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    enum class Phase { Shrinking, Small, Growing };

    void Turn(Phase);
    void EndIfGrown(); // unless he is striking
    void Strike();
    void SetMonsterScale(float);
    void FlashAll();
    void Flash(engine::Drawable&);
    void EndFlashes();
    void HeroSlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void MonsterSpawned();

    const Weak<Hero> hero;
    const Quad damage;
    const float seconds; // small
    Phase phase{};
    float passed = 0; // seconds of the phase
    float scale = 1; // of monsters
    float scaleBefore = 1; // this phase
    Ref<Effect> weakness;
    Ref<Effect> slowness;
    Dictionary<Ref<engine::Drawable>, Ref<FlashEffect>> flashes;
};

}
