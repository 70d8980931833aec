#include "game/effects/heroes/kivessa/kivessa_last_resort_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/simple_effect_source.h"

namespace game
{

namespace
{

// The present amount of the buff. The party keeps it also while she lacks the ability.
struct LastAmount : base::Object {
    std::optional<Quad> Value;
};

}

void KivessaLastResortHandler::AddEffect()
{
    if (!hero)
        return;
    buff = nullptr;
    listen(KivessaDivineSenseHandler::StanceChanged(), Bind<&KivessaLastResortHandler::StanceChanged>(this));
    Update(GetHandler<KivessaDivineSenseHandler>(hero, "kivessa_divine_sense"_sym, ParentMode::DontIncludeParents,
        &controller->ControllerIncludeBenchedAndDeadHeroesQueryParams()));
}

Quad KivessaLastResortHandler::GetCurrentBuffAmount() const
{
    return controller->GetSimContext().Get<LastAmount>().Value.value_or(SafeRead::Quad(Data(), "max_amount"_sym));
}

void KivessaLastResortHandler::StanceChanged(KivessaDivineSenseHandler& sense)
{
    if (sense.GetHero() == hero && (buff != nullptr) != (sense.CurrentStance() == KivessaStance::LastResort))
        Update(&sense);
}

void KivessaLastResortHandler::Update(const KivessaDivineSenseHandler* sense)
{
    const bool acts = sense && sense->CurrentStance() == KivessaStance::LastResort;
    End(buff);
    if (acts)
        buff = Begin(EffectDef::GetEffectDefFromString(SafeRead::GetString(Data(), "buff_effect_string"_sym)), *hero,
            {.Amount = GetCurrentBuffAmount(), .Source = New<SimpleEffectSource>("Divine Sense (Last Resort)")});
    const float by
        = acts ? -SafeRead::Float(Data(), "reduce_amount"_sym) : SafeRead::Float(Data(), "increase_amount"_sym);
    StartTimer(change, SafeRead::Float(Data(), "update_time"_sym), Bind(this, [this, by] { ChangeAmount(by); }),
        engine::Repeat::Loop);
}

void KivessaLastResortHandler::ChangeAmount(Quad by)
{
    const Quad amount = Quad::Clamp(GetCurrentBuffAmount() + by, SafeRead::Quad(Data(), "min_amount"_sym),
        SafeRead::Quad(Data(), "max_amount"_sym));
    controller->GetSimContext().Get<LastAmount>().Value = amount;
    if (buff)
        buff->BaseEffectKey().SetEffectAmount(amount);
    if (auto* const sense = GetHandler<KivessaDivineSenseHandler>(hero))
        sense->FireDescriptionUpdated();
}

}
