/*
 * Lets an attack of the hero repeat by chance, with falling odds, and makes him pay with a longer
 * cooldown. AttackStarted picks the attack to follow; PartFinished settles the part that has just
 * ended and then rolls for another. Added parts that hit put an AdditionalAttackDelay on the hero,
 * kept in delays until it is removed. When the attack ends, restedAt marks where in the cooldown
 * those delays are worked off, and Update hides the overlay there.
 */
#include "game/effects/heroes/feswick/feswick_multi_attack_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/feswick/feswick_extra_attacks_handler.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void FeswickMultiAttackHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // AddEffect subscribes to this hero without a check, so the target of the key has to be one.
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void FeswickMultiAttackHandler::AddEffect()
{
    listen(hero->OnAttackStarted, Bind<&FeswickMultiAttackHandler::AttackStarted>(this));
    listen(hero->OnAttackEnded, Bind<&FeswickMultiAttackHandler::AttackEnded>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&FeswickMultiAttackHandler::Update>(this));
}

void FeswickMultiAttackHandler::RemoveEffect()
{
    whileAttacking.Clear();
    attack = nullptr;
    // delays is emptied before the loop because DelayUsedUp, bound to OnRemoved, changes that set;
    // the loop runs over its own copy.
    for (const Ref<AdditionalAttackDelay>& delay : std::exchange(delays, {}))
        hero->RemoveAdditionalBaseAttackDelay(*delay);
    hero->UpdateAttackCooldown();
}

void FeswickMultiAttackHandler::AttackStarted(HeroAttackInstance& started)
{
    // Without a list of IDs an attack with any definition qualifies; with one, its original
    // definition must be in the list.
    const AttackDef* const first = started.OriginalAttackDef();
    if (attack == &started || !first
        || (Data().Has("optional_attack_ids"_sym) && !SafeRead::Lists(Data(), "optional_attack_ids"_sym, first->ID)))
        return;
    attack = &started;
    addedParts = hitsBefore = 0;
    whileAttacking.Clear();
    whileAttacking(started.OnAnimationSequenceFinished, Bind<&FeswickMultiAttackHandler::PartFinished>(this));
}

void FeswickMultiAttackHandler::PartFinished(HeroAttackInstance& running)
{
    // The total only grows within an attack, so a rise since the last call means that this part
    // has hit. addedParts is still the number of the part just finished, and 0 stands for the
    // original one, which costs no delay.
    const bool hit = hitsBefore < running.TotalHits();
    hitsBefore = running.TotalHits();
    if (addedParts > 0 && hit) {
        campaignEvents->FireFeswickExtraAttacks(addedParts);
        AddDelay();
    }
    // The odds are read once per attack, then shrink by a factor. From 50 percent with a
    // reduce_odds of 60 they go 0.5, 0.3, 0.18. The first failed roll ends the chain.
    if (addedParts == 0)
        odds = static_cast<double>(hero->EffectKeys().GetEffectKeyValue("buff_feswick_multi_attack_chance"_sym, {},
                   SafeRead::Quad(Data(), "base_odds"_sym), EffectKeyCombineMode::Multiplicative,
                   controller->ControllerQueryParams()))
            / 100;
    if (engine::Utils::RandomDouble() >= odds)
        return whileAttacking.Clear();
    ++addedParts;
    odds *= SafeRead::Double(Data(), "reduce_odds"_sym) / 100;
    FeswickExtraAttacksHandler::AddPart(running, effectKey->GetDefaultComputedAmount());
}

void FeswickMultiAttackHandler::AddDelay()
{
    const auto delay = New<AdditionalAttackDelay>(SafeRead::Float(Data(), "cooldown_added"_sym), true);
    // Bound before the hero gets the delay, so that its removal can't be missed.
    delay->OnRemoved = Bind<&FeswickMultiAttackHandler::DelayUsedUp>(this);
    delays.Add(delay);
    hero->AddAdditionalBaseAttackDelay(delay);
    hero->UpdateAttackCooldown();
}

void FeswickMultiAttackHandler::DelayUsedUp(AdditionalAttackDelay& delay)
{
    delays.Remove(&delay);
    if (delays.IsEmpty())
        HideOverlay(winded);
}

void FeswickMultiAttackHandler::AttackEnded(HeroAttackInstance& ended)
{
    if (attack != &ended)
        return;
    attack = nullptr;
    whileAttacking.Clear();
    const std::int32_t graphic = SafeRead::Int(Data(), "winded_graphic_id"_sym);
    if (delays.IsEmpty() || graphic < 1 || !hero->BaseAttack())
        return;
    // The delays count as the first stretch of the cooldown. With 8 seconds left and two delays of
    // 1.5, restedAt is 5, and the overlay shows until the timer falls to that.
    restedAt = hero->BaseAttack()->CooldownTimer();
    for (const Ref<AdditionalAttackDelay>& delay : delays)
        restedAt -= delay->Delay;
    OverlayDef look;
    look.OffsetY = -80;
    if (!winded)
        winded = &ShowOverlay(*hero, graphic, look);
}

// He rests with his cooldown, which stands still while he can't attack.
void FeswickMultiAttackHandler::Update()
{
    if (winded && hero->BaseAttack() && hero->BaseAttack()->CooldownTimer() <= restedAt)
        HideOverlay(winded);
}

}
