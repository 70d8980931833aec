#include "game/effects/generic/attack_dot_handler.h"

#include "base/text.h"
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

namespace game
{

void AttackDOTHandler::AddEffect()
{
    listen(hero->OnAttackLanded, Bind<&AttackDOTHandler::AttackLanded>(this));
}

// Every hit adds one, whatever the monster suffers already, and it goes on when the ability ends.
void AttackDOTHandler::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target, const DamageResult&, Quad damage)
{
    Monster* const monster = target.GetMonster();
    const double seconds = SafeRead::Double(Data(), "time"_sym);
    if (!monster || !monster->HasHealth() || seconds <= 0)
        return;
    Json look;
    if (Data().Has("graphic_id"_sym))
        look.Set("active_graphic_id"_sym, SafeRead::Int(Data(), "graphic_id"_sym));
    const Quad perSecond = effectKey->GetDefaultComputedAmount() / seconds / 100 * damage;
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(base::Concat("damage_over_time,", perSecond.ToString()), look);
    const auto wound = New<Effect>(controller, attack.GetSourcePostAttack(), def, monster);
    wound->SetOwner(hero);
    wound->SetEffectTime(static_cast<float>(seconds));
    wound->SetEffectTimeStack(EffectKeyTimeStacking::None);
    wound->RequiresActiveOwner = false;
    wound->RemoveOnFinish();
    wound->CheckRequirementsAndApply();
}

}
