/*
 * Keeps the debuff's amount equal to the hero's critical damage and shows a sign on each marked
 * monster. The base class gives the debuffs; when one is added to a target, Marked sets its
 * amount, adds the sign and fires an event, and Unmarked does the reverse. The wounds handler
 * listens to both events and answers with stack counts, which WoundsChanged turns into frames of
 * the sign.
 */
#include "game/effects/heroes/davrienne/davrienne_mark_for_death_handler.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t signGraphic = 5838;

}

void DavrienneMarkForDeathHandler::AddEffect()
{
    using H = DavrienneMarkForDeathHandler;
    GenericDebuffOnAttackActiveEffectKeyHandler::AddEffect();
    // None of the listeners below exist without a hero, so Marked and HeroLeaves may use the
    // pointer unchecked.
    if (!hero)
        return;
    // The event tells only of changes, so the present value is set by hand once. Otherwise the
    // amount would stay wrong until the next change.
    CritChanged(*activeCampaign, "base_crit_damage_mod"_sym, hero, hero->CritDamagePercent());
    listen(campaignEvents->CritChanged, Bind<&H::CritChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroLeaves>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroLeaves>(this));
    // These listeners also hear of marks that end with the ability.
    listenForMonsters(EffectCollectionHandler::EffectAddedToTarget(), Bind<&H::Marked>(this));
    listenForMonsters(EffectCollectionHandler::EffectRemovedFromTarget(), Bind<&H::Unmarked>(this));
    listenForMonsters(campaignEvents->DavrienneGrievousWoundsStackCountChanged, Bind<&H::WoundsChanged>(this));
}

void DavrienneMarkForDeathHandler::CritChanged(ActiveCampaignData&, Symbol chain, IEffectOwner* owner, Quad percent)
{
    if (chain == "base_crit_damage_mod"_sym && owner == hero)
        parentEffectKeyHandler->SetEffectAmount(percent, Tell::Nobody);
}

void DavrienneMarkForDeathHandler::HeroLeaves(ActiveCampaignData&, Hero& changed)
{
    // A change of slot may be a mere move within the formation. The marks fall only if she is now
    // benched or dead.
    if (&changed == hero && (hero->Benched() || !hero->Alive()))
        DebuffCollectionHandler().RemoveAllActiveEffects();
}

// --- Marks

OverlayDef DavrienneMarkForDeathHandler::LookOn(const Monster& monster)
{
    OverlayDef look;
    look.ManualGraphic = "davrienne_mark_debuff";
    look.PlayMode = OverlayPlayMode::Stopped;
    // A third of the height, but at most 150: a monster 300 high gets -100, one 600 high gets
    // -150.
    look.OffsetY = -std::min(monster.Height() / 3, 150.f);
    return look;
}

void DavrienneMarkForDeathHandler::Marked(EffectCollectionHandler& by, IEffectOwner& target, Effect& mark)
{
    // The listener hears of effects from other collections too, and only those of this ability's
    // own debuff are marks.
    if (&by != &DebuffCollectionHandler())
        return;
    // This comes before the check for a monster, so a mark on another kind of target gets its
    // amount as well.
    mark.BaseEffectKey().SetEffectAmount(hero->CritDamagePercent());
    Monster* const monster = target.AsMonster();
    if (!monster)
        return;
    // Headless games have no signs, and a monster that already has one keeps it. The event below
    // is fired in either case, because the wounds depend on it.
    if (!gameInstance->IsHeadless() && !signs.Contains(monster)) {
        const auto sign = New<engine::Drawable>(signGraphic);
        sign->SetMouseEnabled(false);
        sign->gotoAndStop(0);
        monster->AddOverlay(LookOn(*monster)).SetManualGraphic(*sign);
        signs[monster] = sign;
    }
    campaignEvents->FireDavrienneMarkedMonster(*monster, mark);
}

void DavrienneMarkForDeathHandler::Unmarked(EffectCollectionHandler& by, IEffectOwner& target, Effect& mark)
{
    Monster* const monster = &by == &DebuffCollectionHandler() ? target.AsMonster() : nullptr;
    if (!monster)
        return;
    // Remove tells whether there was a sign, so no overlay is touched in headless games. LookOn
    // has to describe the same overlay here as it did when the sign was added.
    if (signs.Remove(monster))
        monster->RemoveOverlay(LookOn(*monster), false);
    campaignEvents->FireDavrienneUnmarkedMonster(*monster, mark);
}

void DavrienneMarkForDeathHandler::WoundsChanged(ActiveCampaignData&, Monster& monster, std::int32_t count)
{
    // In headless games there is no sign to find, and the count changes nothing here.
    if (const Ref<engine::Drawable>* const sign = signs.Find(&monster))
        (*sign)->gotoAndStop(count);
}

// --- Questions of other classes

Quad DavrienneMarkForDeathHandler::GetDebuffAmount(Hero* of)
{
    const auto* const handler = GetHandler<DavrienneMarkForDeathHandler>(of);
    return handler ? handler->effectKey->GetDefaultComputedAmount() : Quad::Zero;
}

bool DavrienneMarkForDeathHandler::IsMonsterMarkedForDeath(Hero* by, Monster& monster)
{
    auto* const handler = GetHandler<DavrienneMarkForDeathHandler>(by);
    return handler && handler->DebuffCollectionHandler().IsTargetEffected(monster);
}

}
