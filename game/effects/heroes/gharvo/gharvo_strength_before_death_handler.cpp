/*
 * Saves a dying hero for one of Gharvo's charges and answers with his ultimate. HeroDies leaves
 * the hero with 1 health, an invulnerability effect and, if Gharvo has that handler, the Fighting
 * Spirit shield. Retaliate then strikes at once, or queues the strike while he is attacking or no
 * target is found. The end of an attack releases one queued strike, and a change of area drops
 * them all.
 */
#include "game/effects/heroes/gharvo/gharvo_strength_before_death_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/gharvo/gharvo_fighting_spirit_handler.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

void GharvoStrengthBeforeDeathHandler::AddEffect()
{
    using H = GharvoStrengthBeforeDeathHandler;
    if (!hero)
        return;
    // Kept in a field so that RemoveEffect names the same priority as was registered here.
    priority = SafeRead::Int(Data(), "resurrection_priority"_sym);
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&H::HeroDies>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(hero->OnAttackEnded, Bind<&H::AttackEnded>(this));
    OverlayDef look;
    look.OffsetY = -60;
    look.Frame = 0;
    overlay = &ShowOverlay(*hero, SafeRead::Int(Data(), "overlay_graphic_id"_sym), look);
    // Comes after the overlay is made, since ChargesChanged does nothing without one and the first
    // count would not be shown.
    SetCharges(MaxCharges());
}

void GharvoStrengthBeforeDeathHandler::RemoveEffect()
{
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&GharvoStrengthBeforeDeathHandler::HeroDies>(this));
    waiting.clear();
}

std::string GharvoStrengthBeforeDeathHandler::GetDescription(Hero* hero)
{
    const auto* const handler = GetHandler<GharvoStrengthBeforeDeathHandler>(hero);
    return handler ? handler->DescribeCharges() : "";
}

std::int32_t GharvoStrengthBeforeDeathHandler::MaxCharges() const
{
    return SafeRead::Int(Data(), "max_charges"_sym);
}

float GharvoStrengthBeforeDeathHandler::RechargeTime() const
{
    return SafeRead::Float(Data(), "recharge_time"_sym);
}

void GharvoStrengthBeforeDeathHandler::ChargesChanged()
{
    if (!overlay)
        return;
    // The count itself picks the frame: 2 charges show frame 2, none shows frame 0.
    overlay->Properties.Frame = Charges();
    hero->OverlayUpdated(*overlay);
}

void GharvoStrengthBeforeDeathHandler::HeroDies(ActiveCampaignData&, Hero& dying, IEffectSource* source, bool canRevive)
{
    // Charges and the bench test are Gharvo's, whoever is dying; he may be the dying hero himself.
    if (!canRevive || Charges() <= 0 || hero->Benched())
        return;
    SetCharges(Charges() - 1);
    dying.SetHealth(1);
    Begin(EffectDef::GetEffectDefFromJSONObject(Data()["invulnerable_effect_data"_sym]), dying);
    if (auto* const spirit = GetHandler<GharvoFightingSpiritHandler>(hero))
        spirit->ApplyTempHpTo(dying);
    Retaliate(OstvarsObjects::GetThisAs<Monster>(source));
}

void GharvoStrengthBeforeDeathHandler::Retaliate(Monster* first)
{
    if (!hero->Alive() || !hero->UltimateAttack() || hero->Benched() || !Character())
        return;
    // A replacement is picked only when he is free to strike. While he attacks, the given monster
    // is queued as it is and tested again on its turn.
    if (!hero->Attacking() && (!first || !first->Active() || !first->IsAlive()))
        first = controller->GetArea().GetRandomActiveMonster();
    // An entry without a monster still stands for one strike owed. Two rescues during one attack
    // queue two entries, and each later end of an attack takes one.
    if (hero->Attacking() || !first)
        return waiting.push_back(first);
    StrikeBack(first, Bind(this, [this](bool, HeroAttackInstance& attack) {
        // One boss among the killed is enough, so a strike fires the event once even if it kills
        // two.
        if (std::ranges::any_of(attack.KilledMonsters(), [](const Ref<MonsterTarget>& killed) {
                return killed->GetMonster() && killed->GetMonster()->Def().Boss;
            }))
            UserEvents().FireSimpleEvent(*gameInstance, "GharvoStrengthBeforeDeathKilledBoss"_sym);
    }));
}

void GharvoStrengthBeforeDeathHandler::AttackEnded()
{
    if (waiting.empty())
        return;
    const Weak<Monster> first = waiting.front();
    // Taken off before the call, because Retaliate may put the strike back at the end of the
    // queue.
    waiting.pop_front();
    Retaliate(first);
}

void GharvoStrengthBeforeDeathHandler::AreaChanged()
{
    waiting.clear();
}

}
