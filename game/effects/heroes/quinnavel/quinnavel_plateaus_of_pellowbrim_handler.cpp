#include "game/effects/heroes/quinnavel/quinnavel_plateaus_of_pellowbrim_handler.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_skip_handler.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr auto rush = AreaSkipSourceFlag::Quinnavel_PlateausOfPellowbrim;
const Symbol& rushStacks = "quinnavel_plateaus_of_pellowbrim_areas"_sym; // of the account
const Symbol& hasRushed = "quinnavel_plateaus_of_pellowbrim_has_triggered"_sym; // of the party

// The whole part. Three thirds add up to a little less than one.
double Whole(double number)
{
    return std::floor(number + 1e-6);
}

}

void QuinnavelPlateausOfPellowbrimHandler::AddEffect()
{
    using H = QuinnavelPlateausOfPellowbrimHandler;
    if (!hero)
        return;
    const ResetCurrencyDef* const favor = gameInstance->ObjectiveHandler().ResetCurrency();
    favorExponent
        = favor && favor->CurrentAmount >= 1 ? static_cast<std::int32_t>(std::log10(favor->CurrentAmount)) : 0;
    listen(campaignEvents->AreaSkippedWithSource, Bind<&H::AreaSkipped>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::OfflineAreasCompleted>(this));
    listen(campaignEvents->HeroAttackDamageCalculated, Bind<&H::AttackBegins>(this));
}

// --- Length of the skip

double QuinnavelPlateausOfPellowbrimHandler::RushStacks() const
{
    return static_cast<double>(StacksDataBinderHandler::GetAccountStat(*gameInstance, rushStacks));
}

double QuinnavelPlateausOfPellowbrimHandler::AreasPerStack() const
{
    return static_cast<double>(effectKey->GetDefaultComputedAmount());
}

double QuinnavelPlateausOfPellowbrimHandler::ExponentBonus() const
{
    const EffectKeyHandler* const bonus = effect->GetEffectKeyByKey("max_exponent_mult"_sym);
    return bonus ? static_cast<double>(bonus->GetSampleEffectAmount()) / 100 : 1;
}

double QuinnavelPlateausOfPellowbrimHandler::MaxRushArea() const
{
    return ExponentBonus() * favorExponent;
}

std::int32_t QuinnavelPlateausOfPellowbrimHandler::AvailableRushArea() const
{
    return static_cast<std::int32_t>(Whole(std::min(RushStacks(), MaxRushArea())));
}

// --- Areas

void QuinnavelPlateausOfPellowbrimHandler::AreasPassed(std::int32_t count)
{
    if (hero->Slot() && AreasPerStack() > 0)
        StatHandler().AddToStatValue(rushStacks, count / AreasPerStack(), gameInstance);
}

void QuinnavelPlateausOfPellowbrimHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // OfflineAreasCompleted counts those areas
        AreasPassed(1);
}

void QuinnavelPlateausOfPellowbrimHandler::OfflineAreasCompleted(
    ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total)
{
    AreasPassed(total);
}

void QuinnavelPlateausOfPellowbrimHandler::AreaSkipped(
    ActiveCampaignData&, AreaSkipSourceFlag source, std::int32_t area)
{
    AreaCompleted();
    if (hero->Slot() && AreaSkipSourceFlags::IsSet(source, rush))
        GainGoldOfBosses(area);
}

void QuinnavelPlateausOfPellowbrimHandler::GainGoldOfBosses(std::int32_t area)
{
    const AdventureDef* const adventure = activeCampaign->GetAdventureDef();
    if (!AreaLevel::IsBossLevel(area) || !adventure)
        return;
    const Ref<AreaLevel> level = adventure->GetAreaByLevel(*activeCampaign, area);
    const AreaDef& def = level->GetAreaDef();
    Quad gold;
    const auto add = [&](const Ref<MonsterDef>& monster) {
        if (monster && monster->Boss)
            gold += controller->GetArea().GetMonsterDefBaseGoldValue(*monster);
    };
    for (const std::int32_t id : def.Monsters)
        add(level->CreateMonsterDef(id));
    for (std::int32_t wave = 1; wave <= def.NumBossWaves(); ++wave)
        for (const Ref<MonsterDef>& boss :
            level->GetBossWave(wave, def.FlagLastBossWaveAsBosses && wave == def.NumBossWaves()))
            add(boss);
    activeCampaign->AddGold(gold, true);
}

// --- The rush

void QuinnavelPlateausOfPellowbrimHandler::AttackBegins(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.IsBaseAttack() || StatHandlerInstanced().GetStatValue(hasRushed) != 0)
        return;
    const MonsterList targets = attack.TargetSource() ? attack.TargetSource()->GetMonsters() : MonsterList();
    if (targets.empty() || std::ranges::any_of(targets, [&](const Monster* monster) {
            return monster->Health() <= attack.CalculatedDamage();
        }))
        Rush();
}

void QuinnavelPlateausOfPellowbrimHandler::Rush()
{
    const AreaLevel* const level = controller->GetArea().GetAreaLevel();
    if (!level || level->IsBossArea())
        return;
    StatHandlerInstanced().SetStatValue(hasRushed, 1);
    const std::int32_t distance = AvailableRushArea() - level->Level();
    if (distance <= 0)
        return;
    StatHandler().AddToStatValue("quinnavel_superior_horsepower"_sym, distance, gameInstance);
    StacksDataBinderHandler::SetAccountStat(*gameInstance, rushStacks, 0);
    controller->GetAreaSkipHandler().DoImmediateSkip(rush, distance, {});
}

// --- Its text

std::string QuinnavelPlateausOfPellowbrimHandler::GetDescriptionBreakdown(Hero* of)
{
    const auto* const handler = GetHandler<QuinnavelPlateausOfPellowbrimHandler>(of);
    if (!handler)
        return "";
    std::string text;
    const auto add = [&text](Symbol key, std::string_view english, const auto& value) {
        text += base::Concat(Text(key, english), ": ", value, "\n");
    };
    const double stacks = handler->RushStacks(), bonus = handler->ExponentBonus();
    add("current_rush_stacks"_sym, "Current Rush Stacks", Whole(stacks));
    add("areas_until_next_stack"_sym, "Areas until next Stack",
        std::ceil((Whole(stacks) - stacks + 1) * handler->AreasPerStack() - 1e-6));
    if (bonus != 1) {
        add("favor_exponent"_sym, "Favor exponent", handler->favorExponent);
        add("bonus_multiplier"_sym, "Bonus Multiplier", engine::Utils::FormatBigNumber(bonus * 100) + "%");
    }
    add("max_rush_area"_sym, "Max Rush area", Whole(handler->MaxRushArea()));
    add("approx_rush_area"_sym, "Approx. Rush area", handler->AvailableRushArea());
    return text;
}

}
