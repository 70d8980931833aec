#include "game/battle/monsters/specials/monster_special_attack_polymorph.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/polymorph_poof.h"

namespace game
{

bool MonsterSpecialAttackPolymorph::ActivateRanged(const Json& details, Projectile&)
{
    const std::int32_t graphic = SafeRead::Int(details, "polymorph_graphic_id"_sym);
    if (!HasFighters() || !target->Slot() || graphic == -1 || TargetResists(details)) {
        CallOnDone();
        return true;
    }
    savedHeroGraphic = target->HeroGraphic();
    target->SetOverrideHeroGraphic(graphic);
    if (EffectDef* const stun = OstvarsGameDataSet::Instance().GetEffectDefByID(1145))
        ApplyToTarget(*stun);
    timeRemaining = SafeRead::Float(details, "polymorph_duration"_sym);
    progressBarOffsetY = SafeRead::Float(details, "progress_bar_offset_y"_sym);
    progressBar.Show(*controller, target->Slot()->HeroGraphic(), timeRemaining, 75);
    MakePoof();
    listen(
        controller->ActiveCampaign().EventDispatcher().AreaChanged, Bind<&MonsterSpecialAttackPolymorph::Cancel>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&MonsterSpecialAttackPolymorph::Update>(this));
    return true;
}

void MonsterSpecialAttackPolymorph::MakePoof()
{
    if (controller->GameInstance().IsHeadless())
        return;
    if (!poof) {
        poof = MakePolymorphPoof(200, {200, 200});
        poof->SetY(-50);
    }
    poofTimer = 0.2f;
    engine::Drawable& figure = target->Slot()->HeroGraphic();
    figure.addChild(&poof->ParticleLayer());
    figure.addChild(poof);
    poof->Activate(&controller->GameInstance());
}

void MonsterSpecialAttackPolymorph::Update(float elapsed)
{
    timeRemaining -= elapsed;
    if (poof && (poofTimer -= elapsed) <= 0)
        poof->Deactivate();
    const bool over = timeRemaining <= 0;
    if (over || !HasFighters() || !source->IsAlive()) {
        EndPolymorph(over);
        return Finish();
    }
    progressBar.Update(timeRemaining, {0, progressBarOffsetY}, source->Z() + 1);
}

void MonsterSpecialAttackPolymorph::EndPolymorph(bool withHit)
{
    if (!target)
        return;
    if (withHit && source && source->CurrentAttack())
        source->DamageHeroByMonsterDamagePercent(target, 2, false);
    target->SetOverrideHeroGraphic(
        savedHeroGraphic == target->GraphicID() ? std::nullopt : std::optional(savedHeroGraphic));
}

void MonsterSpecialAttackPolymorph::Cancel()
{
    EndPolymorph(false);
    Finish();
}

void MonsterSpecialAttackPolymorph::Finish()
{
    listen.Clear();
    engine::EnterFrameManager::Instance().Remove(this);
    progressBar.Hide();
    if (poof)
        poof->Deactivate();
    source = nullptr;
    target = nullptr;
    CallOnDone();
}

}
