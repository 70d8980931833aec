/*
 * Keeps a count of charges that a looping timer refills one at a time, and launches the ultimate
 * on demand. SetCharges is the one place where the count changes: it clamps, starts or stops the
 * timer, updates the statistics and only then tells the derived class and the description.
 */
#include "game/effects/heroes/gharvo/gharvo_charges.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

GharvoCharges::GharvoCharges()
{
    recharge.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void GharvoCharges::SetCharges(std::int32_t to)
{
    charges = std::clamp(to, 0, std::max(0, MaxCharges()));
    // A running timer is left alone, so spending a second charge doesn't restart the wait for the
    // first.
    if (charges >= MaxCharges())
        recharge.Stop();
    else if (!recharge.Active()) {
        StartTimer(recharge, RechargeTime(), Bind(this, [this] { SetCharges(charges + 1); }), engine::Repeat::Loop);
        recharge.PlayCondition = Bind<&GharvoCharges::Recharges>(this);
    }
    // Missing charges are stored, not those left: 1 of 3 is kept as 2, and 3 - 2 gives 1 again on
    // loading.
    StatHandlerInstanced().GharvoResurrectionChargesUsed = MaxCharges() - charges;
    StatHandlerInstanced().StatChanged("GharvoResurrectionChargesUsed"_sym);
    UserData::Instance().IsDirty = true;
    ChargesChanged();
    effect->FireDescriptionUpdated();
}

bool GharvoCharges::Recharges() const
{
    return controller->ShouldGameTimersRun();
}

std::string GharvoCharges::DescribeCharges() const
{
    std::string text = Text("charges_remaining"_sym, "$currentCharges/$maxCharges Remaining",
        {{"$currentCharges", charges}, {"$maxCharges", MaxCharges()}});
    if (recharge.Active())
        text += base::Concat(" (", Text("next_charge_in"_sym, "Next Charge In"), ": ",
            engine::Utils::FormatTime(recharge.TimeSecondsLeft(), true, true), ")");
    return text;
}

bool GharvoCharges::StrikeBack(Monster* first, AttackCallback done)
{
    // The monster is held weakly and tested when the targets are gathered; if it is gone by then,
    // none is added by hand.
    return Character()->Attack(*hero, *hero->UltimateAttack(), true, std::move(done), {},
        Bind(this, [first = Weak<Monster>(first)](MonsterTargetSource& targets) {
            if (first && first->Active() && first->IsAlive())
                targets.AddManualBaseTarget(*first, 1);
        }));
}

}
