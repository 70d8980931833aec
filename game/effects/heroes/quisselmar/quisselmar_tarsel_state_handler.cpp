#include "game/effects/heroes/quisselmar/quisselmar_tarsel_state_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/game_text.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::Utils::FormatBigNumber;

namespace
{

constexpr std::int32_t auraID = 520;
const Symbol& roastedVegetables = "scent_roasted_vegetables_attacking"_sym;

}

void QuisselmarTarselStateHandler::AddEffect()
{
    using H = QuisselmarTarselStateHandler;
    if (!hero)
        return;
    listen(effect->OnBonusesChanged, Bind<&H::Update>(this));
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::ScentChanged>(this));
    listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::ScentChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::ScentChanged>(this));
    listen(campaignEvents->HeroUpgradeAdded, Bind<&H::UpgradeAdded>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    StartTimer(timer, 0.5f, Bind<&H::AttackersMayHaveChanged>(this), engine::Repeat::Loop);
    SlotChanged();
}

void QuisselmarTarselStateHandler::RemoveEffect()
{
    listenToSlot.Clear();
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    aura = nullptr;
}

// --- Scents

Quad QuisselmarTarselStateHandler::Scent(Symbol key, Quad input, EffectKeyCombineMode mode) const
{
    return hero->EffectKeys().GetEffectKeyValue(key, {}, input, mode, controller->ControllerQueryParams());
}

double QuisselmarTarselStateHandler::RoastedVegetables() const
{
    return static_cast<double>(Scent(roastedVegetables, 0, EffectKeyCombineMode::Additive)
        * Scent("scent_roasted_vegetables_tank"_sym, 1, EffectKeyCombineMode::Multiplicative));
}

QuisselmarTarselStateHandler::Amounts QuisselmarTarselStateHandler::MeatSauceAmounts() const
{
    Amounts amounts = hero->CheckHasEffect("scent_roasted_chicken"_sym, false) ? Amounts{75, 100, 125, 150, 200}
                                                                               : Amounts{50, 150, 100, 50, 25};
    const auto rate = static_cast<double>(Scent("scent_meat_sauce"_sym, 0, EffectKeyCombineMode::Additive)) / 100;
    for (double& amount : amounts)
        amount *= rate;
    return amounts;
}

double QuisselmarTarselStateHandler::MeatSauce() const
{
    const Amounts amounts = MeatSauceAmounts();
    const FormationDef::Distances& distances = formation->Def()->GetSlotDistances(*hero->Slot()->SlotDef());
    double sum = 0;
    for (const Hero* const other : formation->GetHeroes())
        if (const std::int32_t steps = distances.Get(other->Slot()->SlotDef());
            steps > 0 && other->HasTag("support"_sym))
            sum += amounts[std::min<std::size_t>(steps, amounts.size()) - 1];
    return sum;
}

void QuisselmarTarselStateHandler::ScentChanged(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key().Text().starts_with("scent_"))
        Update();
}

// The amount of a scent depends on the number of attackers, and no event tells when it changes.
void QuisselmarTarselStateHandler::AttackersMayHaveChanged()
{
    if (!hero->Slot())
        return;
    const double now = RoastedVegetables();
    if (std::exchange(lastRoastedVegetables, now) == now)
        return;
    Update();
    effect->FireDescriptionUpdated();
    if (aura)
        aura->FireDescriptionUpdated();
    for (const EffectKey* const key :
        hero->EffectKeys().GetEffectsByKey(roastedVegetables, ParentMode::DontIncludeParents))
        key->ParentEffect().FireDescriptionUpdated();
}

// --- The aura

void QuisselmarTarselStateHandler::UpgradeAdded(ActiveCampaignData&, Hero& bought)
{
    if (&bought == hero)
        Update();
}

void QuisselmarTarselStateHandler::SlotChanged()
{
    listenToSlot.Clear();
    if (FormationSlot* const slot = hero->Slot())
        listenToSlot(slot->OnAttackingMonstersChanged, Bind<&QuisselmarTarselStateHandler::Update>(this));
    Update();
}

// Updates the aura also while it rests, because it acts again only after he has come back.
void QuisselmarTarselStateHandler::Update()
{
    if (!hero->Slot())
        return;
    if (!aura) {
        aura = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(auraID), *hero, {.Owner = hero, .Source = hero});
        if (!aura)
            return;
        baseAmount = aura->BaseEffectKey().Amount();
        aura->BaseEffectKey().EnsureCopiedEffectData();
    }
    aura->BaseEffectKey().SetEffectAmount(baseAmount * (1 + RoastedVegetables() / 100) * (1 + MeatSauce() / 100));
    aura->SetStaticBonusAdditive(effect->GetBonusAdditive());
    aura->SetStaticBonusMult(effect->GetBonusMult());
    SetReach(1 + static_cast<std::int32_t>(Scent("scent_pie_crust"_sym, 0, EffectKeyCombineMode::Additive)));
    CountSmells();
}

void QuisselmarTarselStateHandler::SetReach(std::int32_t steps)
{
    EffectKeyHandler& key = aura->BaseEffectKey();
    const EffectTargetParams* const targets = key.TargetParams();
    reach = steps;
    if (!targets || SafeRead::Int(targets->Data(), "distance"_sym) == steps)
        return;
    Json data = targets->Data();
    if (!data.Has("type"_sym))
        data.Set("type"_sym, targets->TargetName().Text());
    data.Set("distance"_sym, steps);
    key.SetTargetParams(New<EffectTargetParams>(data));
    engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&QuisselmarTarselStateHandler::Retarget>(this));
}

// Runs after the pass: at the moment of the change the keys may still be on their way.
void QuisselmarTarselStateHandler::Retarget()
{
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    if (aura && aura->EffectActive())
        aura->BaseEffectKey().RetargetEffects();
}

void QuisselmarTarselStateHandler::CountSmells()
{
    UserStatHandler& stats = StatHandler();
    if (stats.QuisselmarSmellOVision || !aura->EffectActive() || hero->Slot()->NumAttackers() <= 14
        || !formation->IsFull() || aura->GetAllTargets().size() + 1 < formation->Slots().size())
        return;
    stats.QuisselmarSmellOVision = 1;
    stats.StatChanged("QuisselmarSmellOVision"_sym);
}

// --- Texts

std::string QuisselmarTarselStateHandler::GetEffectDescription(bool) const
{
    const std::string amount = aura ? FormatBigNumber(aura->GetSampleEffectAmount()) : "0";
    if (reach == 1)
        return Text("quisselmar_tarsel_state_desc"_sym,
            "Quisselmar increases the damage of Valdruns within 1 slot by $amount%", {{"$amount", amount}});
    return Text("quisselmar_tarsel_state_desc_plural"_sym,
        "Quisselmar increases the damage of Valdruns within $distance slots by $amount%",
        {{"$distance", reach}, {"$amount", amount}});
}

std::string QuisselmarTarselStateHandler::GetMeatSauceEffectDescription(bool shortForm) const
{
    if (!hero || !hero->Slot())
        return "";
    std::string text;
    if (!shortForm) {
        const Amounts amounts = MeatSauceAmounts();
        for (std::size_t i = 0; i < amounts.size(); ++i) {
            const std::string steps = i == 0 ? Text("1_slot_away"_sym, "1 slot away")
                : i + 1 < amounts.size()     ? Text("num_slots_away"_sym, "$num slots away", {{"$num", i + 1}})
                                             : Text("5_or_more_slots_away"_sym, "5 or more slots away");
            text += base::Concat(i == 0 ? "" : "\n", steps, ": ", FormatBigNumber(amounts[i]), "%");
        }
    }
    return base::Concat(
        text, "\n\n", Text("current_bonus"_sym, "Total Bonus"), ": ", FormatBigNumber(MeatSauce()), "%");
}

std::string QuisselmarTarselStateHandler::GetRoastedVegetablesEffectDescription(bool) const
{
    if (!hero || !hero->Slot())
        return "";
    const auto tanks = std::ranges::count_if(
        formation->GetHeroes(), [this](const Hero* other) { return other != hero && other->HasTag("tanking"_sym); });
    return base::Concat(Text("current_attackers_enrage_stacks"_sym, "Current Attackers and Enrage Stacks"), ": ",
        hero->Slot()->GetNumAttackingMonstersWithStacks(), "\n",
        Text("current_additional_tanks"_sym, "Current Additional Tanks"), ": ", tanks, "\n",
        Text("current_bonus"_sym, "Total Bonus"), ": ", FormatBigNumber(RoastedVegetables()), "%");
}

}
