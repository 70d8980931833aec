/*
 * Keeps an effect running on one particular hero for as long as he has a slot, and sets its health
 * bonus from a formula in the data. LookForGruvik starts and ends the effect as slots change.
 * UpdateHealth works the bonus out again when the effect starts, an area is completed or this
 * effect's bonuses change, and does nothing while there is no effect to write to.
 */
#include "game/effects/heroes/solvessa/solvessa_loyal_bodyguard_handler.h"

#include "engine/foundation/mini_eval.h"
#include "engine/foundation/mini_expr.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/simple_effect_source.h"

namespace game
{

namespace
{

constexpr std::int32_t gruvik = 7;

}

void SolvessaLoyalBodyguardHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // Looked up once here and used again each time he comes back.
    guardDef = EffectDef::GetEffectDefFromString(SafeRead::GetString(Data(), "gruvik_effect"_sym));
}

void SolvessaLoyalBodyguardHandler::AddEffect()
{
    using H = SolvessaLoyalBodyguardHandler;
    LookForGruvik();
    listen(campaignEvents->HeroSlotChanged, Bind<&H::LookForGruvik>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::UpdateHealth>(this));
    listen(effect->OnBonusesChanged, Bind<&H::UpdateHealth>(this));
}

void SolvessaLoyalBodyguardHandler::LookForGruvik()
{
    FormationSlot* const slot = formation->GetSlotByHeroID(gruvik);
    if (!slot)
        return End(guard);
    // Slot changes of other heroes lead here as well. The running effect is kept, so they neither
    // start a second one nor restart the first.
    if (guard)
        return;
    const auto source = New<SimpleEffectSource>(
        "solvessa_loyal_bodyguard"); // a plain source: the formula already contains her bonuses
    // Gruvik is both target and owner, so the name of the hero with this ability has to be put in
    // by hand below.
    guard = Begin(guardDef, *slot->GetHero(), {.Owner = slot->GetHero(), .Source = source});
    if (guard && hero)
        guard->OverrideOwnerName(hero->Def().Name());
    UpdateHealth();
}

void SolvessaLoyalBodyguardHandler::UpdateHealth()
{
    const std::string formula = SafeRead::GetString(Data(), "gruvik_health_mult_amount_expr"_sym);
    EffectKeyHandler* const health = guard ? guard->GetEffectKeyByKey("health_mult"_sym) : nullptr;
    if (!health || formula.empty())
        return;
    // The callback supplies a value when the formula asks for a name. The highest completed area
    // is the one before the highest available: 51 available gives 50.
    const auto factor = engine::MiniEval::Eval(formula, [this](engine::MiniContext& context, Symbol name) {
        if (name == "base_amount"_sym)
            context.Write(name, static_cast<double>(effectKey->GetDefaultComputedAmount()));
        else if (name == "highest_completed_area"_sym)
            context.Write(name, activeCampaign->HighestAvailableAreaLevel() - 1);
    });
    // The formula yields a factor while the key takes a percentage: 1.5 becomes 50, and 1 becomes
    // 0.
    health->SetAmount((static_cast<double>(factor) - 1) * 100);
}

}
