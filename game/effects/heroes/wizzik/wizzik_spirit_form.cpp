/*
 * Holds the hero in a form where he appears dead, his base attacks are paused and his figure is
 * changed, while two watched upgrades each decide whether he has a further buff. AddEffect sets
 * this up and then Update runs each frame, either calling GoOn for the derived version or
 * destroying the effect once the ultimate's cooldown is low enough. The numbers for all of this
 * come from the derived class through GetVersion.
 */
#include "game/effects/heroes/wizzik/wizzik_spirit_form.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/upgrade_effect_watcher.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

void WizzikSpiritForm::AddEffect()
{
    using H = WizzikSpiritForm;
    if (!hero)
        return;
    const Version version = GetVersion();
    packTactics = {New<UpgradeEffectWatcher>(controller, version.PackTactics.ID), nullptr};
    centipedeNet = {New<UpgradeEffectWatcher>(controller, version.CentipedeNet.ID), nullptr};
    for (const Buff* const buff : {&packTactics, &centipedeNet}) {
        listen(buff->watcher->OnUpgradeAvailableChanged, Bind<&H::UpdateBuffs>(this));
        buff->watcher->Activate(false);
    }
    // Needed once by hand for upgrades that he already has; later changes come through the
    // listeners.
    UpdateBuffs();
    hero->AppearDead();
    EndOtherSpirits();
    ChangeGraphic(version);
    PauseAttacks(AttacksPausedFlags::Base);
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void WizzikSpiritForm::RemoveEffect()
{
    if (!hero)
        return;
    for (const Buff* const buff : {&packTactics, &centipedeNet})
        buff->watcher->Deactivate();
    packTactics = centipedeNet = {};
    hero->CancelAppearDead();
}

void WizzikSpiritForm::EndOtherSpirits()
{
    // Works on a copy, because destroying an effect takes its keys out of the collection being
    // searched. The effect of this handler has the same key and must be spared.
    for (const Ref<EffectKey> key :
        engine::Utils::ToList(hero->EffectKeys().GetEffectsByKey(effectKey->Key(), ParentMode::DontIncludeParents)))
        if (&key->ParentEffect() != effect)
            key->ParentEffect().UnApplyDestroy();
}

// Changes the figure without ending the ultimate that is running.
void WizzikSpiritForm::ChangeGraphic(const Version& version)
{
    // Null both when he has no animation and when the active one is not an attack.
    auto* const played
        = dynamic_cast<FormationCharacterAnimationAttack*>(Character() ? Character()->ActiveAnimation() : nullptr);
    const HeroAttackInstance* const attack = played ? played->AttackInstance() : nullptr;
    const bool isUltimate = attack && attack->GetAttackDef() && attack->GetAttackDef()->ID == version.Ultimate;
    // The flag covers just the change of form below, so that the running attack expects it; it is
    // taken back right after.
    if (isUltimate)
        played->SetExpectingHeroGraphicChange(true);
    TakeForm("spirit_graphic"_sym, version.Graphic);
    if (isUltimate)
        played->SetExpectingHeroGraphicChange(false);
}

void WizzikSpiritForm::UpdateBuffs()
{
    const Version version = GetVersion();
    UpdateBuff(packTactics, version.PackTactics);
    UpdateBuff(centipedeNet, version.CentipedeNet);
}

void WizzikSpiritForm::UpdateBuff(Buff& buff, const Upgrade& upgrade)
{
    if (!buff.watcher->UpgradeActive())
        End(buff.given);
    else if (!buff.given)
        buff.given = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(upgrade.Effect), *hero,
            {.Owner = hero, .Source = New<SimpleEffectSource>("Spirit Wizzik")});
}

void WizzikSpiritForm::Update()
{
    const AttackDef* const ultimate = hero->UltimateAttack();
    // With a limit of 10 the spirit ends when 10 seconds of cooldown are left, and on the first
    // pass if the timer is already there. Without an ultimate it goes on.
    if (ultimate && ultimate->CooldownTimer() <= static_cast<float>(GetVersion().SecondsLeft))
        effect->UnApplyDestroy();
    else
        GoOn();
}

}
