/*
 * Changes a hero's graphic for a while and applies an effect to him, counting the time down in
 * Update. The changed looks are kept in the simulation context, shared by these attacks, so that
 * several on one hero restore him only with the last. Running out of time adds a hit, while a
 * cancel, an area change or the loss of a fighter before then doesn't. EndPolymorph must come
 * before Finish, which clears the target but doesn't restore the look.
 */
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
#include "game/battle/sim_context.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/polymorph_poof.h"

namespace game
{

namespace
{

struct PolymorphedHeroes : base::Object {
    struct Look {
        std::int32_t Attacks = 0; // on the hero at once
        std::int32_t Graphic = 0;
        std::optional<std::int32_t> Before; // none: the usual one
    };
    Dictionary<Weak<Hero>, Look> Looks; // of the party
};

void ChangeLook(OstvarsGameController& controller, Hero& hero, std::int32_t graphic)
{
    PolymorphedHeroes::Look& look = controller.GetSimContext().Get<PolymorphedHeroes>().Looks[&hero];
    // Only the first attack records the earlier look. A hero with graphic 5 who wears 9 and is
    // turned into 20 and then 21 keeps 9 as Before, with 21 as Graphic and 2 attacks.
    if (look.Attacks++ == 0 && hero.HeroGraphic() != hero.GraphicID())
        look.Before = hero.HeroGraphic();
    look.Graphic = graphic;
    hero.SetOverrideHeroGraphic(graphic);
}

// With the last attack. A look that the hero got meanwhile, with a skin or a form, stays.
void RestoreLook(OstvarsGameController& controller, Hero& hero)
{
    auto& looks = controller.GetSimContext().Get<PolymorphedHeroes>().Looks;
    PolymorphedHeroes::Look& look = looks[&hero];
    if (--look.Attacks > 0)
        return;
    // Copied because Remove ends the entry that look refers to.
    const PolymorphedHeroes::Look ended = look;
    looks.Remove(&hero);
    if (hero.HeroGraphic() == ended.Graphic)
        hero.SetOverrideHeroGraphic(ended.Before);
}

}

bool MonsterSpecialAttackPolymorph::ActivateRanged(const Json& details, Projectile&)
{
    const std::int32_t graphic = SafeRead::Int(details, "polymorph_graphic_id"_sym);
    // These checks come before ChangeLook, because it raises a count that a later RestoreLook has
    // to lower.
    if (!HasFighters() || !target->Slot() || graphic == -1 || TargetResists(details)) {
        CallOnDone();
        return true;
    }
    ChangeLook(*controller, *target, graphic);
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
    // The poof is kept for later activations, which attach it to the new target's figure.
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
    if (controller->ShouldGameTimersRun())
        timeRemaining -= elapsed;
    // Unlike the countdown, this timer also runs while the game timers are stopped, so the poof
    // gets its 0.2 seconds regardless of a pause.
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
    // With the target taken out, a nested Cancel finds no hero, so RestoreLook lowers the count
    // once.
    const Weak<Hero> hero = std::exchange(target, nullptr); // the hit may end the monster, and this attack with it
    if (!hero)
        return;
    // The hit needs the monster and its current attack, but the look is restored without them.
    if (withHit && source && source->CurrentAttack())
        source->DamageHeroByMonsterDamagePercent(hero, 2, false);
    RestoreLook(*controller, *hero);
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
