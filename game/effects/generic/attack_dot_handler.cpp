/*
 * Turns the hero's landed hits into damage over time on the monster. AddEffect builds one shared
 * definition, wound, and AttackLanded makes a separate Effect from it for each hit, with its own
 * amount and duration.
 */
#include "game/effects/generic/attack_dot_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void AttackDOTHandler::AddEffect()
{
    Json look;
    if (Data().Has("graphic_id"_sym))
        look.Set("active_graphic_id"_sym, SafeRead::Int(Data(), "graphic_id"_sym));
    wound = EffectDef::GetEffectDefFromString("damage_over_time,0", look);
    listen(hero->OnAttackLanded, Bind<&AttackDOTHandler::AttackLanded>(this));
}

// Every hit adds another bleeding effect, which goes on when the ability ends.
void AttackDOTHandler::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target, const DamageResult&, Quad damage)
{
    Monster* const monster = target.GetMonster();
    const double seconds = SafeRead::Double(Data(), "time"_sym);
    // The time is a divisor below, so zero must stop here.
    if (!monster || !monster->HasHealth() || seconds <= 0)
        return;
    const auto added = New<Effect>(controller, attack.GetSourcePostAttack(), wound, monster);
    EffectKeyHandler& bleeding = added->BaseEffectKey();
    bleeding.EnsureCopiedEffectData(); // others of this definition keep their amount
    // The computed amount is a percentage of the hit, spread over the time. With 50 percent, 5
    // seconds and 200 damage it is 50 / 5 / 100 * 200 = 20, which over 5 seconds makes 100, half
    // the hit.
    bleeding.SetEffectAmount(effectKey->GetDefaultComputedAmount() / seconds / 100 * damage);
    added->SetOwner(hero);
    added->SetEffectTime(static_cast<float>(seconds));
    added->SetEffectTimeStack(EffectKeyTimeStacking::None);
    added->RequiresActiveOwner = false;
    added->RemoveOnFinish();
    // Comes last, so the amount, owner, time and flags are in place when the effect starts.
    added->CheckRequirementsAndApply();
}

}
