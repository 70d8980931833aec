/*
 * Turns attacks that stun enough monsters into timed stacks and keeps one buff on the hero whose
 * amount is the sum of those stacks. An ended attack may add a stack, and the frame update counts
 * the stacks down and drops the expired ones; both then use the same refresh, which begins,
 * changes or ends the buff. Total, countdown and description are computed from the stack list on
 * demand, so there is no second count to keep in step.
 */
#include "game/effects/heroes/mhurradin/mhurradins_will_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t flagBearerUpgrade = 1512; // stunned bosses count more
constexpr std::int32_t bossWeight = 4;

}

void MhurradinsWillHandler::AddEffect()
{
    // Reset before the check for a hero, so nothing is left over from an earlier run of the
    // effect.
    stacks.clear();
    buff = nullptr;
    if (!hero)
        return;
    listen(hero->OnAttackEnded, Bind<&MhurradinsWillHandler::AttackEnded>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&MhurradinsWillHandler::Update>(this));
}

void MhurradinsWillHandler::AttackEnded(HeroAttackInstance& attack)
{
    if (!attack.IsRegularHeroAttack())
        return;
    const bool bossesCountMore = hero->IsUpgradePurchased(flagBearerUpgrade);
    std::int32_t stunned = 0;
    for (const Ref<MonsterTarget>& target : attack.StunnedMonsters()) {
        const Monster* const monster = target->GetMonster();
        // With the upgrade a stunned boss counts as 4, so he alone passes the default minimum of
        // 3. A target without a monster still counts as 1.
        stunned += bossesCountMore && monster && monster->Def().Boss ? bossWeight : 1;
    }
    if (stunned < SafeRead::Int(Data(), "min_stunned"_sym, 3))
        return;
    // The amount is fixed at the attack: with an amount of 10, four stunned monsters give a stack
    // of 40. A later attack doesn't prolong this one.
    stacks.push_back(
        {SafeRead::Float(Data(), "buff_time"_sym), SafeRead::Double(Data(), "amount"_sym) * double(stunned)});
    UpdateBuff();
}

void MhurradinsWillHandler::Update(float elapsed)
{
    if (stacks.empty() || !controller->ShouldGameTimersRun())
        return;
    // Compared in whole seconds, rounded up, so that the text isn't rebuilt at each frame: going
    // from 4.1 to 3.9 changes 5 to 4, going from 4.9 to 4.2 changes nothing.
    const std::int32_t before = SecondsLeft();
    for (Stack& stack : stacks)
        stack.timeLeft -= elapsed;
    if (std::erase_if(stacks, [](const Stack& stack) { return stack.timeLeft <= 0; }) > 0)
        UpdateBuff();
    else if (SecondsLeft() != before)
        effect->FireDescriptionUpdated();
}

void MhurradinsWillHandler::UpdateBuff()
{
    const double total = Total();
    // The buff ends when no amount is left, and also when it has become inactive by itself though
    // stacks remain.
    if (total <= 0 || (buff && !buff->EffectActive()))
        End(buff);
    if (buff)
        buff->BaseEffectKey().SetEffectAmount(total);
    else if (total > 0)
        buff = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["buff_effect"_sym]), *hero, {.Amount = total});
    activeCampaign->DisplayValuesUpdated();
    effect->FireDescriptionUpdated();
}

double MhurradinsWillHandler::Total() const
{
    double total = 0;
    for (const Stack& stack : stacks)
        total += stack.amount;
    return total;
}

std::int32_t MhurradinsWillHandler::SecondsLeft() const
{
    // For an empty list min_element gives the end, which must not be dereferenced.
    const auto next = std::ranges::min_element(stacks, {}, &Stack::timeLeft);
    return next == stacks.end() ? 0 : base::ToInt32(std::ceil(next->timeLeft));
}

std::string MhurradinsWillHandler::GetDescription() const
{
    const double total = Total(), each = SafeRead::Double(Data(), "amount"_sym);
    // The count is the total divided by the amount for one monster, so stacks from 3 and 5 stunned
    // monsters show 8, not 2. The bonus multiplier is applied here for the text; the buff itself
    // is given the plain total.
    std::string text = base::Concat(Text("current_stacks"_sym, "Current Stacks"), ": ",
        each != 0 ? base::ToInt32(total / each) : 0, "\n", Text("current_bonus"_sym, "Total Bonus"), ": ",
        engine::Utils::FormatBigNumber(effectKey->BonusMult() * total, false, 4, 4, 3), "%");
    if (!stacks.empty())
        text += base::Concat("\n", Text("time_remaining"_sym, "Time Remaining"), ": ",
            engine::Utils::FormatTime(SecondsLeft(), true, true));
    return text;
}

}
