/*
 * Marks a monster for a limited time, during which it takes more damage and is stunned once after
 * enough hits. Execute adds the mark to a list kept in the party's simulation context and starts
 * it; from then on the timer and the monster's events drive it through Hit and End. The list keeps
 * running marks alive and is also what the two static counts read. Each change to the list or to a
 * stun is followed by an event, so listeners that count again get the new numbers.
 */
#include "game/effects/actions/mark_for_death.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

// The marks of a party's monsters.
struct MarkForDeath::Marks : base::Object {
    std::vector<Ref<MarkForDeath>> All;
};

MarkForDeath::Marks& MarkForDeath::MarksOf(OstvarsGameController& party)
{
    return party.GetSimContext().Get<Marks>();
}

// Counts running marks, which equals the marked monsters because Execute refuses a second mark on
// the same target. Without a controller the count is 0.
std::int32_t MarkForDeath::GetNumMarkedForDeathMonsters(ActiveCampaignData& campaign)
{
    OstvarsGameController* const party = campaign.GameController();
    return party ? static_cast<std::int32_t>(MarksOf(*party).All.size()) : 0;
}

// The flag stays set after the stun has worn off, but the monster drops out of this count when its
// mark ends.
std::int32_t MarkForDeath::GetNumMarkedForDeathMonstersEverStunned(ActiveCampaignData& campaign)
{
    OstvarsGameController* const party = campaign.GameController();
    return party ? static_cast<std::int32_t>(std::ranges::count_if(
                       MarksOf(*party).All, [](const Ref<MarkForDeath>& mark) { return mark->stunned; }))
                 : 0;
}

MarkForDeath::MarkForDeath(Monster& target, EffectKeyHandler& key)
    : target(&target),
      key(&key),
      hero(OstvarsObjects::GetThisAs<Hero>(key.Parent().Source())),
      attackID(AttackOf(key.Parent().Source()))
{
}

std::int32_t MarkForDeath::AttackOf(IEffectSource* source)
{
    const AttackDef* const attack = OstvarsObjects::GetThisAs<AttackDef>(source);
    return attack ? attack->ID : 0;
}

bool MarkForDeath::Execute(OstvarsGameController& party, bool)
{
    controller = &party;
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    std::vector<Ref<MarkForDeath>>& marks = MarksOf(party).All;
    const bool isMarked
        = std::ranges::any_of(marks, [this](const Ref<MarkForDeath>& mark) { return mark->target == target; });
    // The target is held weakly and may be gone by now. A monster that already bears a mark keeps
    // it unchanged: neither its time nor its hits start over.
    if (!isMarked && target) {
        marks.push_back(this);
        Start();
    }
    return true;
}

void MarkForDeath::Start()
{
    const Json& data = key->EffectData();
    // The bonus is an ordinary effect built from a string with the sampled amount. It is kept in
    // damageBonus so that End can take it back.
    damageBonus = New<Effect>(controller, hero,
        EffectDef::GetEffectDefFromString("increase_monster_damage," + key->GetSampleEffectAmount().ToString()),
        target);
    damageBonus->SetOwner(hero);
    damageBonus->CheckRequirementsAndApply();
    timer.Start(SafeRead::Float(data, "seconds"_sym), Bind<&MarkForDeath::End>(this));
    toMonster(target->OnDeactivate, Bind<&MarkForDeath::End>(this));
    toMonster(target->OnMonsterHit, Bind<&MarkForDeath::Hit>(this));

    // Each mark makes its own definition, which later serves to find and remove exactly this
    // overlay on the monster.
    overlay = New<OverlayDef>();
    overlay->GraphicID = SafeRead::Int(data, "graphic"_sym);
    overlay->OffsetY = -70;
    overlay->SequenceFromCount = true;
    target->AddOverlay(*overlay);
    ShowHits();
    TellOfChange();
}

void MarkForDeath::ShowHits()
{
    // Frames count from 0 and stop one short of the needed hits. With 3 hits needed, the overlay
    // shows frame 0 at the start, 1 after the first hit and 2 after the second; the third stuns
    // instead.
    if (Overlay* const shown = target->GetOverlay(*overlay, false))
        shown->Graphic().gotoAndStop(std::min(SafeRead::Int(key->EffectData(), "hits"_sym) - 1, hits));
}

void MarkForDeath::HideHits()
{
    if (overlay && target)
        target->RemoveOverlay(*overlay, false);
    overlay = nullptr;
}

void MarkForDeath::Hit(IEffectSource* by)
{
    const Json& data = key->EffectData();
    // Hits count only up to the stun, so a mark stuns once. The mark itself runs on afterwards
    // with its damage bonus.
    if (!stunned) {
        ++hits;
        if (hits < SafeRead::Int(data, "hits"_sym))
            ShowHits();
        else {
            stunned = true;
            target->Stun(
                SafeRead::Float(data, "stun_time"_sym), SafeRead::Int(data, "stun_graphic"_sym), true, by, true);
            HideHits();
            TellOfChange();
        }
    }
    // A hit by the attack that gave the mark sets the time back to its full length, even after the
    // stun. A mark whose timer has stopped isn't revived.
    if (timer.Active() && AttackOf(by) == attackID)
        timer.SetTime(SafeRead::Double(data, "seconds"_sym));
}

void MarkForDeath::End()
{
    // The list may hold the last reference to this mark, so without this one, erasing it would
    // destroy the object before TellOfChange runs.
    const Ref<MarkForDeath> kept = this;
    timer.Stop();
    toMonster.Clear();
    if (damageBonus)
        std::exchange(damageBonus, nullptr)->UnApplyDestroy();
    HideHits();
    std::erase(MarksOf(*controller).All, kept);
    TellOfChange();
}

void MarkForDeath::TellOfChange()
{
    controller->ActiveCampaign().EventDispatcher().FireDavrienneMarkedForDeathOrStunnedChanged();
}

}
