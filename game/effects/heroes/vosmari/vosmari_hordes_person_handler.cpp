/*
 * Counts in two stages. Gold goobers add to the drops until one of them brings a coin, which flies
 * to Vosmari; coins that reach her add up until a buff begins on the hero with the lowest damage,
 * and the count starts again. Both thresholds are read afresh at each use, so changed keys take
 * effect at once.
 */
#include "game/effects/heroes/vosmari/vosmari_hordes_person_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/devrinna/devrinna_wild_shape_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

const Symbol& fewerCoins = "reduce_hordesperson_drops"_sym;
const Symbol& fewerDrops = "reduce_hoardsperson_goobers_required"_sym; // spelled so

// Starts from the usual value and combines the key's amounts with it additively, as seen by her
// controller.
Quad Changed(const EffectKeyCollection& keys, Symbol key, Hero* vosmari, Quad usual)
{
    return keys.GetEffectKeyValue(key, {}, usual, EffectKeyCombineMode::Additive,
        {.Controller = vosmari->Controller(), .AlwaysAllowFrom = vosmari});
}

}

void VosmariHordesPersonHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    vosmari = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void VosmariHordesPersonHandler::AddEffect()
{
    coins = 0;
    if (!vosmari)
        return;
    for (const Symbol key : {fewerCoins, fewerDrops})
        listen(vosmari->EffectKeys(), key, Bind<&VosmariHordesPersonHandler::Describe>(this));
    listen(controller->GetGooberManager().OnGooberActivated, Bind<&VosmariHordesPersonHandler::GoldDropped>(this));
}

std::int32_t VosmariHordesPersonHandler::CoinsNeeded() const
{
    // Rounded up, so a need of 7.2 means 8 coins.
    return static_cast<std::int32_t>(std::ceil(
        static_cast<double>(Changed(vosmari->EffectKeys(), fewerCoins, vosmari, SafeRead::Int(Data(), "drops"_sym)))));
}

std::int32_t VosmariHordesPersonHandler::DropsPerCoin() const
{
    // Cut down to a whole number, so 2.5 means every second drop. The campaign's keys are asked
    // here, not her own.
    return static_cast<std::int32_t>(Changed(activeCampaign->EffectKeys(), fewerDrops, vosmari, 3));
}

void VosmariHordesPersonHandler::GoldDropped(Goober& drop)
{
    // The increment comes last, so other goobers, and gold that falls while she has no slot, are
    // not counted. With 3 drops for a coin the first two return here and the third goes on.
    if (!drop.IsGold() || !vosmari->Slot() || ++drops < DropsPerCoin())
        return;
    drops = 0;
    DropCoin(drop);
}

void VosmariHordesPersonHandler::DropCoin(Goober& beside)
{
    const GameRules* const rules = controller->CurrentRules();
    const std::int32_t small = rules ? rules->VosmariGoldIcon : 4788,
                       large = rules ? rules->VosmariGoldIconLarge : 4790;
    const Vector2 place{std::trunc(beside.X()), std::trunc(beside.Y())};
    // Asks for her slot at each call, so a coin can follow her to another place.
    const Callback<Vector2()> toHer = Bind(this,
        [this] { return vosmari->Slot() ? vosmari->Slot()->GetHeroGlobalPosition() - Vector2{0, 60} : Vector2(); });
    const Callback<void(GooberPayload&)> collected = Bind<&VosmariHordesPersonHandler::CoinCollected>(this);
    GooberManager& goobers = controller->GetGooberManager();
    // Beside a goober that was dropped, the coin is dropped too, with the same range; otherwise it
    // is simply added at the place.
    if (beside.IsDrop())
        goobers.DropGenericGoober(small, large, place, beside.Data().XRange, toHer, 0, collected);
    else
        goobers.AddGenericGoober(small, large, place, toHer, collected);
}

void VosmariHordesPersonHandler::CoinCollected()
{
    // A coin may still be in flight when the effect ends; it then counts for nothing.
    if (!Active())
        return;
    // Not a test for equality, because the need can fall below what she has: with 5 coins and a
    // need lowered from 8 to 4, the next coin summons.
    if (++coins >= CoinsNeeded())
        SummonDemon();
    Describe();
}

void VosmariHordesPersonHandler::SummonDemon()
{
    constexpr std::int32_t druid = 101, wizard = 43, buffEffect = 271;
    coins = 0;
    // The earlier buff ends before the choice, so two never run side by side, even if the new one
    // falls to another hero.
    End(buff);
    const UserHeroHandler& heroes = UserData::Instance().HeroHandler();
    const auto* const shape = GetHandler<DevrinnaWildShapeHandler>(heroes.GetHeroByID(druid));
    // The shape is looked up once, before the search, and holds for each hero tested.
    const auto isLeftOut = [this, isBeast = shape && shape->IsWildShape()](const Hero& hero) {
        return hero.Controller() != controller || hero.Benched() || !hero.Alive() || (hero.Def().ID == druid && isBeast)
            || (hero.Def().ID == wizard && hero.UltimateAttack() && hero.UltimateAttack()->CooldownTime() > 0);
    };
    // If all heroes are left out no buff begins, but the coins are spent all the same.
    if (Hero* const weakest = heroes.GetLowestDamageHeroInFormation(Bind(this, isLeftOut)))
        buff = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(buffEffect), *weakest,
            {.Seconds = SafeRead::Float(Data(), "time"_sym)});
}

void VosmariHordesPersonHandler::Describe()
{
    effect->FireDescriptionUpdated();
}

std::string VosmariHordesPersonHandler::GetDescription() const
{
    const std::int32_t left = vosmari ? CoinsNeeded() - coins : 0;
    return left == 1 ? Text("summoning_demon_1_coin"_sym, "Summoning Demon in: 1 Coin")
                     : Text("summoning_demon_x_coins"_sym, "Summoning Demon in: $amount Coins", {{"$amount", left}});
}

}
