#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void KivessaStanceAbility::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    if (Hero* const target = OstvarsObjects::GetThisAs<Hero>(key.Target()))
        hero = target;
    switched = effect->GetEffectKeyByKey(SwitchedKey());
}

void KivessaStanceAbility::AddEffect()
{
    listen(KivessaDivineSenseHandler::StanceChanged(), Bind<&KivessaStanceAbility::StanceChanged>(this));
    Update(GetHandler<KivessaDivineSenseHandler>(hero, "kivessa_divine_sense"_sym, ParentMode::DontIncludeParents,
        &controller->ControllerIncludeBenchedAndDeadHeroesQueryParams()));
}

void KivessaStanceAbility::RemoveEffect()
{
    Update(nullptr);
}

void KivessaStanceAbility::StanceChanged(KivessaDivineSenseHandler& sense)
{
    if (sense.GetHero() != hero)
        return;
    StanceChanges();
    Update(&sense);
}

void KivessaStanceAbility::Update(const KivessaDivineSenseHandler* sense)
{
    const bool acts = sense && sense->CurrentStance() != KivessaStance::None && ActsIn(sense->CurrentStance());
    if (acts == std::exchange(applied, acts))
        return;
    Switch(acts);
    effect->FireDescriptionUpdated();
}

void KivessaStanceAbility::Switch(bool on)
{
    if (switched && on)
        switched->ApplyEffect();
    else if (switched)
        switched->UnapplyEffect(UnapplyReason::MayReturn);
}

}
