/*
 * Starts fireworks with Pobbin's ultimate and, when they call back, gives him a timed buff with a
 * floating title. Strengthen begins both, Weaken ends them when the time is up, and EndAtOnce
 * clears them for a new buff or when the effect is removed.
 */
#include "game/effects/heroes/pobbin/pobbin_ultimate_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/heroes/pobbin_fireworks.h"

namespace game
{

void PobbinUltimateHandler::AddEffect()
{
    if (hero)
        listen(hero->OnAttackStarted, Bind<&PobbinUltimateHandler::AttackStarted>(this));
}

void PobbinUltimateHandler::RemoveEffect()
{
    EndAtOnce();
}

void PobbinUltimateHandler::AttackStarted(HeroAttackInstance& attack)
{
    AttackDef* const def = attack.GetAttackDef();
    // Recognises the ultimate by comparing the attack's ID with the one in the hero's definition.
    if (!def || def->ID != hero->Def().UltimateAttackID || hero->Benched())
        return;
    // The callback runs later, so it takes the attack's source along instead of the attack itself.
    New<PobbinFireworks>(attack, SafeRead::Int(Data(), "firework_graphic_id"_sym, 6092), std::nullopt,
        Bind(this, [this, source = attack.GetSourcePostAttack()] { Strengthen(*source); }))
        ->Go(0.5f);
}

void PobbinUltimateHandler::Strengthen(AttackSource& source)
{
    // The effect may have been removed while the fireworks were still going.
    if (!Active())
        return;
    // Clears the last buff and title first, so that a second ultimate replaces them and doesn't
    // add another pair.
    EndAtOnce();
    buff = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["buff_effect_data"_sym]), *hero,
        {.Source = &source, .IsUserAction = true});
    StartTimer(timer, SafeRead::Float(Data(), "buff_time"_sym, 15), Bind<&PobbinUltimateHandler::Weaken>(this));
    if (gameInstance->IsHeadless())
        return;
    title = New<PobbinTitle>(*controller, SafeRead::Int(Data(), "pobbin_text_graphic_id"_sym, 6091));
    title->Hover();
}

void PobbinUltimateHandler::Weaken()
{
    End(buff);
    // The member is emptied before the title leaves, so an EndAtOnce during its exit no longer
    // finds it.
    if (const Ref<PobbinTitle> last = std::exchange(title, nullptr))
        last->Leave();
}

void PobbinUltimateHandler::EndAtOnce()
{
    End(buff);
    if (const Ref<PobbinTitle> last = std::exchange(title, nullptr))
        last->Vanish();
}

}
