/*
 * Replaces the figure of a dead hero with a doppelganger that slides over to the monsters' side.
 * ActivateRanged subscribes to the events, hides the hero, creates the doppelganger and starts the
 * slide. Later graphic or slot changes hide him again. A new area, the death of the source or a
 * cancel leads to Finish, which restores the hero, dismisses the doppelganger and reports the
 * attack as done.
 */
#include "game/battle/monsters/specials/monster_special_attack_reanimate.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/doppelganger_handler.h"
#include "game/battle/monsters/specials/summoning.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float jumpTime = 0.5f, betrayalPositionX = 750;

}

bool MonsterSpecialAttackReanimate::ActivateRanged(const Json&, Projectile&)
{
    // A living hero, an escort or one without a slot is refused, and the attack ends at once.
    if (!HasFighters() || target->IsEscort() || !target->Slot() || target->Health() > 0) {
        CallOnDone();
        return true;
    }
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    listen(target->OnHeroGraphicChanged, Bind<&MonsterSpecialAttackReanimate::HideHero>(this));
    listen(events.HeroSlotChanged, Bind<&MonsterSpecialAttackReanimate::SlotChanged>(this));
    listen(events.AreaChanged, Bind<&MonsterSpecialAttackReanimate::Finish>(this));
    listen(source->OnKilled, Bind<&MonsterSpecialAttackReanimate::Finish>(this));
    HideHero();
    doppelganger = CreateDoppelganger(*source, *target,
        {.Place = target->Slot()->HeroGraphic().Position(),
            .DamageMod = 2.5,
            .HealthBarOffsetX = 3000,
            .OverlayOffsetX = -3015,
            .OfDeadHero = true});
    if (!doppelganger)
        return true;
    doppelgangerMovementX.Init(Bind(this,
                                   [this](float x) {
                                       // The doppelganger may be gone before the slide ends, so
                                       // the weak pointer is tested at every step.
                                       if (doppelganger)
                                           doppelganger->SetX(x);
                                   }),
        engine::SimpleTween::QuadEaseOut, doppelganger->X(), betrayalPositionX, jumpTime);
    doppelgangerMovementX.OnFinish = Bind(this, [this] {
        // Set on arrival, so the static position is the end of the slide and not the hero's place.
        if (doppelganger)
            doppelganger->StaticPosition = doppelganger->Position();
    });
    return true;
}

void MonsterSpecialAttackReanimate::ShowHero(bool visible) const
{
    if (const FormationSlot* const slot = target ? target->Slot() : nullptr)
        slot->HeroGraphic().SetShouldBeVisible(visible);
}

void MonsterSpecialAttackReanimate::SlotChanged(ActiveCampaignData&, Hero& hero)
{
    // The event reports slot changes of other heroes too.
    if (&hero != target)
        return;
    // The new slot shows him whenever his graphic changes. It began to listen before this line, so he is hidden again.
    listen(hero.OnHeroGraphicChanged, Bind<&MonsterSpecialAttackReanimate::HideHero>(this));
    HideHero();
}

void MonsterSpecialAttackReanimate::Finish()
{
    // Cleared first, so that nothing done below can call HideHero or Finish again. ShowHero
    // follows while target is still set, since it finds the slot through it.
    listen.Clear();
    ShowHero(true);
    doppelgangerMovementX.Stop();
    // The member is emptied before the dismissal, so the slide's callbacks find no monster.
    if (const Weak<Monster> ended = std::exchange(doppelganger, nullptr))
        Dismiss(*ended);
    source = nullptr;
    target = nullptr;
    CallOnDone();
}

}
