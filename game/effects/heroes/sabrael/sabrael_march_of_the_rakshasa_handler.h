#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Some monsters that spawn are rakshasas in disguise: they get the debuffs, and each hit of Sabrael's shows their true
// form for a moment.
class SabraelMarchOfTheRakshasaHandler : public GenericDebuffOnSpawnActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void CampaignEvents_MonsterSpawned(ActiveCampaignData&, Monster&) override;

private:
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void ShowTrueForm(Monster&);
    void Fade(engine::Drawable& form);
    void HideTrueForm();

    Dictionary<Weak<Monster>, std::int32_t> trueForms; // graphics
    Ref<engine::Drawable> shown; // the last one, or none
    engine::SimpleTween fade;
};

}
