/*
 * Has a panther leap in beside the hero and strike shortly before each of the hero's base attacks.
 * Come brings her in, HasCome lets her strike, and Update waits for the right moment of the
 * cooldown. The flag hasStruck links these steps and holds her to one strike until it is cleared.
 * A newer use of the ability cancels the older ones before it calls her. At the end a Departure,
 * which outlives the ability, lets her finish her strike and leap away.
 */
#include "game/effects/heroes/tselvanyth/tselvanyth_pre_attack_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

constexpr std::int32_t herAttack = 69;
constexpr float speed = 3000, beyondEdge = -150;
constexpr Vector2 besideHero = {45, 40};

// The panther is the companion of the hero's slot. A result other than null also proves that the
// hero has a slot, which StartOfLeap needs.
FormationCharacter* PantherOf(const Hero& hero)
{
    FormationCharacter* const panther = hero.Slot() ? hero.Slot()->Companion() : nullptr;
    return panther && panther->HasGraphic() ? panther : nullptr;
}

Vector2 StartOfLeap(const Hero& hero)
{
    // Beyond the left edge and above the landing place: for a slot at 200, 300 she starts at -150,
    // 190 and lands at 245, 340.
    return {beyondEdge, hero.Slot()->SlotBasePosition().y + besideHero.y - 150};
}

void Hide(FormationCharacter& panther, bool visibleByDefault)
{
    // Come has made her visible by default, so the former setting must be put back, or she could
    // show up again later.
    panther.DefaultVisible = visibleByDefault;
    panther.SetShouldBeVisible(false);
    panther.RestoreDefaultPosition();
}

// Takes her away as soon as she has struck. The ability has ended by then.
class Departure : public base::Object
{
public:
    Departure(Hero& hero, bool visibleByDefault) : hero(hero), visibleByDefault(visibleByDefault) { }
    void Begin() { listen(engine::EnterFrameManager::Instance(), Bind<&Departure::Pass>(this)); } // keeps it alive

private:
    void Pass()
    {
        FormationCharacter* const panther = PantherOf(hero);
        // If the hero has the effect again by now, she stays for it, and this object just ends.
        if (panther && !hero.CheckHasEffect("tselvanyth_pre_attack"_sym, false)) {
            // Looks again in the next frame, so that her strike isn't cut short.
            if (panther->IsAttacking())
                return;
            auto* const leap = panther->GetAnimation<FormationCharacterAnimationLeap>();
            panther->SetAnimation(leap);
            // The flag is copied into the callback, because this object may be gone before the
            // leap ends.
            leap->Start(StartOfLeap(hero), speed, 0,
                Bind(panther,
                    [panther, visibleByDefault = visibleByDefault](bool) { Hide(*panther, visibleByDefault); }),
                {.JumpSequence = 0, .FollowAnimation = 2, .ShowBlur = true, .ShowDust = true, .Delay = 0.5f});
        }
        // Ends the frame subscription that kept this object alive, so it comes last.
        listen.Clear();
    }

    Hero& hero;
    const bool visibleByDefault;
    base::Subscriptions listen;
};

}

void TselvanythPreAttackHandler::AddEffect()
{
    attack = OstvarsGameDataSet::Instance().GetAttackDefByID(herAttack);
    if (!hero || !attack)
        return;
    timeBefore = SafeRead::Float(Data(), "pre_attack_time"_sym, 0.2f);
    cancelled = waits = false;
    // Holds Update back until HasCome reports that she has arrived.
    hasStruck = true;
    // Must come before Come: cancelling an older one restores the panther's default visibility,
    // which Come then remembers as her former state.
    ReplaceOthers();
    listen(engine::EnterFrameManager::Instance(), Bind<&TselvanythPreAttackHandler::Update>(this));
    listen(hero->OnAttackEnded, Bind<&TselvanythPreAttackHandler::AttackEnded>(this));
    listen(campaignEvents->HeroKilled, Bind<&TselvanythPreAttackHandler::Killed>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&TselvanythPreAttackHandler::SlotChanged>(this));
    Come();
}

void TselvanythPreAttackHandler::RemoveEffect()
{
    // Without a hero or an attack the ability never began. After Cancel she is already hidden and
    // needs no leap.
    if (hero && attack && !cancelled)
        New<Departure>(*hero, wasVisible)->Begin();
}

void TselvanythPreAttackHandler::ReplaceOthers()
{
    // Cancelling ends an effect and so may change the collection, hence the loop over a copy.
    for (const EffectKey* const key : engine::Utils::ToList(
             hero->EffectKeys().GetEffectsByKey("tselvanyth_pre_attack"_sym, ParentMode::DontIncludeParents)))
        if (auto* const other = key->GetActiveEffectKeyHandler<TselvanythPreAttackHandler>(); other && other != this)
            other->Cancel();
}

void TselvanythPreAttackHandler::Cancel()
{
    // Set before the effect is ended, so that RemoveEffect starts no Departure against the new
    // ability's panther.
    cancelled = true;
    if (FormationCharacter* const panther = PantherOf(*hero)) {
        panther->StopAnimation();
        Hide(*panther, wasVisible);
    }
    effect->UnApply();
}

void TselvanythPreAttackHandler::Come()
{
    // Too early in the game, or with the hero on the bench, there is no place to leap to.
    // SlotChanged then tries again.
    waits = !controller->Inited() || !hero->Slot();
    FormationCharacter* const panther = waits ? nullptr : PantherOf(*hero);
    if (!panther)
        return;
    panther->StopAnimation(); // the panther may still be leaving
    // Must be read before DefaultVisible is set below, or her former state would be lost.
    wasVisible = panther->DefaultVisible;
    panther->SetHeroPos(StartOfLeap(*hero), true);
    panther->DefaultVisible = true;
    panther->SetShouldBeVisible(true);
    auto* const leap = panther->GetAnimation<FormationCharacterAnimationLeap>();
    panther->SetAnimation(leap);
    leap->Start(hero->Slot()->SlotBasePosition() + besideHero, speed, 0,
        Bind<&TselvanythPreAttackHandler::HasCome>(this),
        {.JumpSequence = panther->AniFrames().Charge(), .ShowBlur = true, .ShowDust = true});
}

void TselvanythPreAttackHandler::HasCome(bool finished)
{
    // Cleared whether or not the leap finished, as otherwise an interrupted leap would keep her
    // from striking.
    hasStruck = false;
    if (FormationCharacter* const panther = PantherOf(*hero); panther && finished)
        panther->SetNormalCompanionState();
}

void TselvanythPreAttackHandler::Update()
{
    AttackDef* const base = hero->BaseAttack();
    // She strikes in the last moments of the cooldown: with the usual 0.2 seconds, at 0.15 but not
    // at 0.3. She also waits while the game's timers stand still or the hero is dead.
    if (hasStruck || !base || base->CooldownTimer() >= timeBefore || !hero->Alive()
        || !controller->ShouldGameTimersRun())
        return;
    FormationCharacter* const panther = PantherOf(*hero);
    if (!panther || panther->IsAttacking())
        return;
    // The key's amount is a percentage of the hero's own damage: 1000 at 150 percent makes 1500.
    const Quad damage = hero->AttackDamage(*base) * effectKey->GetDefaultComputedAmount() / 100;
    // A strike that doesn't come about leaves hasStruck unset, so the next frame tries again.
    if (!panther->Attack(*hero, *attack, false, {}, damage))
        return;
    hasStruck = true;
    // If she was late and the cooldown is already over, the hero is told to attack next.
    if (base->CooldownTimer() <= 0)
        hero->ForceAttackNext = true;
}

void TselvanythPreAttackHandler::SlotChanged(ActiveCampaignData&, Hero& changed)
{
    // Any hero's change of slot will do here, since Come itself checks whether this hero has one
    // now.
    if (waits)
        return Come();
    FormationCharacter* const panther = &changed == hero ? PantherOf(*hero) : nullptr;
    if (!panther)
        return;
    // The companion belongs to the slot, so after a move it may be another figure that is still
    // hidden.
    panther->DefaultVisible = true;
    panther->SetShouldBeVisible(true);
}

void TselvanythPreAttackHandler::Killed(ActiveCampaignData&, Hero& killed)
{
    if (&killed != hero)
        return;
    if (FormationCharacter* const panther = PantherOf(*hero))
        panther->Idle();
    // Unlike Cancel this leaves cancelled unset, so RemoveEffect lets her leap away instead of
    // vanishing.
    effect->UnApplyDestroy();
}

}
