/*
 * Keeps three bonus effects for one hero and switches them as the campaign reports attacks, slot
 * moves and area changes. Two flags carry the state: isAttacked follows the healing, while
 * wasAttacked gathers what happened in the area until AreaChanged reads it, picks the next bonus
 * and clears both. AddEffect makes the effects before it creates the echo, and RemoveEffect takes
 * the echo as the sign that there is something to end. The values of Resolution and Amplification
 * are worked out anew before they are used or described. Each frame Update turns the same flags
 * into the echo's mood.
 */
#include "game/effects/heroes/obrix/obrix_echo_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

// Ids for the definition lookup in MakeBonus. An id without a definition leaves its bonus empty,
// and then only the Active flag is tracked.
constexpr std::int32_t resolutionEffect = 495, amplificationEffect = 496, healingEffect = 494;

// Reads the shared data, while the updates write to the effect's own copy. A buff is thus worked
// out from the defined value and doesn't build on an earlier result.
Quad Defined(const Effect& bonus, Symbol value)
{
    return bonus.BaseEffectKey().GetEffectKeyParams().SharedData().GetQuad(value);
}

}

void ObrixEchoHandler::AddEffect()
{
    using H = ObrixEchoHandler;
    if (!hero)
        return;
    // Resolution is put on the whole campaign, the other two on the hero herself. They begin to
    // work only with Start.
    resolution = MakeBonus(resolutionEffect, *activeCampaign);
    amplification = MakeBonus(amplificationEffect, *hero);
    healing = MakeBonus(healingEffect, *hero);
    atFrontier = IsAtFrontier(activeCampaign->CurrentAreaID());
    isAttacked = wasAttacked = false;
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::HeroAttacked>(this));
    listen(campaignEvents->NumAttackersChanged, Bind<&H::AttackersChanged>(this));
    listen(campaignEvents->AreaQuestRequirementsChanged, Bind<&H::QuestChanged>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompleted>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->NumMonstersChanged, Bind<&H::NumMonstersChanged>(this));
    listen(hero->OnHeroAliveStatusChanged, Bind<&H::AliveChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    echo = New<ObrixEcho>(*hero);
    if (hero->Alive())
        echo->Appear(CompanionWay::Leaping);
}

void ObrixEchoHandler::RemoveEffect()
{
    if (!echo)
        return;
    echo->End();
    for (Bonus* const bonus : {&resolution, &amplification, &healing}) {
        End(bonus->Given);
        bonus->Active = false;
    }
}

// --- Her bonuses

ObrixEchoHandler::Bonus ObrixEchoHandler::MakeBonus(std::int32_t id, IEffectOwner& on) const
{
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(id);
    if (!def)
        return {};
    const auto given = New<Effect>(controller, hero, def, &on);
    given->OverrideOwnerName("Echo");
    // The values are overwritten later, so the key needs data of its own. Otherwise her buffs
    // would change the definition that other effects share.
    given->BaseEffectKey().EnsureCopiedEffectData();
    return {given};
}

// Also while she is dead: an area's bonus begins before the heroes are healed.
EffectKeyQueryParams ObrixEchoHandler::OwnKeys() const
{
    return {.Controller = controller, .AlwaysAllowFrom = hero};
}

void ObrixEchoHandler::UpdateResolution() const
{
    if (!resolution.Given)
        return;
    EffectKeyHandler& key = resolution.Given->BaseEffectKey();
    const auto buffed = [&](Symbol value, Symbol by) {
        return hero->EffectKeys().GetEffectKeyValue(
            by, "amount"_sym, Defined(*resolution.Given, value), EffectKeyCombineMode::Additive, OwnKeys());
    };
    // Amount and chance are buffed by separate keys. Each result goes both to the key, which works
    // with it, and to the description data, so the two must be set together or the text would
    // differ from the effect.
    const Quad amount = buffed("amount"_sym, "buff_resolution_amount"_sym);
    const Quad chance = buffed("chance"_sym, "buff_resolution_chance"_sym);
    key.SetEffectAmount(amount);
    key.SetKeyValue("chance"_sym, chance);
    Json& shown = resolution.Given->CustomDescriptionData();
    shown.Set("amount"_sym, amount.ToString());
    shown.Set("chance"_sym, static_cast<double>(chance));
}

void ObrixEchoHandler::UpdateAmplification() const
{
    if (!amplification.Given)
        return;
    const Quad amount = hero->EffectKeys().GetEffectKeyValue("buff_amplification_amount"_sym, "amount"_sym,
        Defined(*amplification.Given, "amount"_sym), EffectKeyCombineMode::Multiplicative, OwnKeys());
    amplification.Given->BaseEffectKey().SetEffectAmount(amount);
    amplification.Given->CustomDescriptionData().Set("amount"_sym, amount.ToString());
}

void ObrixEchoHandler::Start(Bonus& bonus)
{
    // The flag changes even if there is no effect, and a second call does nothing. So several
    // monsters that attack one after another apply the healing once.
    if (!std::exchange(bonus.Active, true) && bonus.Given)
        bonus.Given->CheckRequirementsAndApply();
}

void ObrixEchoHandler::Stop(Bonus& bonus)
{
    // Undoes only what Start began, so a caller may stop a bonus that isn't running, as
    // AreaChanged does.
    if (std::exchange(bonus.Active, false) && bonus.Given)
        bonus.Given->UnApply();
}

// --- What happens to her

bool ObrixEchoHandler::IsAtFrontier(std::int32_t level) const
{
    return level == activeCampaign->HighestAvailableAreaLevel();
}

void ObrixEchoHandler::AreaChanged(ActiveCampaignData&, AreaLevel&, AreaLevel& to)
{
    // All three end first, so at most one of the two area bonuses runs afterwards, and its values
    // are updated while it is not applied.
    for (Bonus* const bonus : {&healing, &resolution, &amplification})
        Stop(*bonus);
    // Must come before atFrontier is overwritten below, as it needs both the area left and the one
    // entered. Say 51 is the highest available: after a fall back from 51 to 50, neither that step
    // nor the return to 51 gives Resolution, because one of the two areas was not the frontier.
    const bool staysAtFrontier = IsAtFrontier(to.Level()) && atFrontier;
    if (hero->Slot() && wasAttacked) {
        UpdateAmplification();
        Start(amplification);
    } else if (hero->Slot() && staysAtFrontier) {
        UpdateResolution();
        Start(resolution);
    }
    atFrontier = IsAtFrontier(to.Level());
    isAttacked = wasAttacked = false;
}

void ObrixEchoHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked)
{
    wasAttacked |= &attacked == hero;
}

void ObrixEchoHandler::AttackersChanged(
    ActiveCampaignData&, Hero* attacked, FormationSlot&, std::int32_t count, AttackingMonsterChangeType change)
{
    if (attacked != hero)
        return;
    // wasAttacked outlasts the attack: when the last attacker is gone the healing stops, but the
    // next area still brings Amplification.
    if (change == AttackingMonsterChangeType::MonsterStartedAttacking) {
        isAttacked = wasAttacked = true;
        Start(healing);
    } else if (count == 0) {
        isAttacked = false;
        Stop(healing);
    }
}

void ObrixEchoHandler::QuestChanged(ActiveCampaignData&, AreaLevel&, const std::vector<EffectKey*>& by)
{
    // Counts only changes that came from her own Resolution effect, told by the parent effect of
    // the keys.
    if (!resolution.Active
        || std::ranges::none_of(by, [this](const EffectKey* key) { return &key->ParentEffect() == resolution.Given; }))
        return;
    StatHandlerInstanced().CountForAccount("ObrixResolutionTriggers"_sym);
    echo->PlayColors();
}

void ObrixEchoHandler::AreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    if (!resolution.Given)
        return;
    // Estimates the triggers by taking the amount as a percentage: 25 over 10 areas gives 2.5,
    // counted as 2. The update comes first so that present buffs are in the amount.
    UpdateResolution();
    const auto part = static_cast<float>(resolution.Given->GetSampleEffectAmount()) * 0.01f;
    StatHandlerInstanced().CountForAccount(
        "ObrixResolutionTriggers"_sym, static_cast<std::int32_t>(part * static_cast<float>(count)));
}

void ObrixEchoHandler::AliveChanged()
{
    if (hero->Alive())
        echo->Appear(CompanionWay::Leaping);
    else
        echo->Leave();
}

void ObrixEchoHandler::SlotChanged(ActiveCampaignData&, Hero& moved, FormationSlot*, FormationSlot* to)
{
    if (&moved != hero)
        return;
    // The new slot may already have attackers, so healing follows the slot and not the attack
    // events alone. A move between slots keeps Resolution or Amplification; leaving the formation
    // ends them.
    isAttacked = to && to->NumAttackers() > 0;
    if (isAttacked)
        Start(healing);
    else
        Stop(healing);
    if (!to)
        for (Bonus* const bonus : {&resolution, &amplification})
            Stop(*bonus);
    if (to && hero->Alive())
        echo->Appear(CompanionWay::AtOnce);
    else
        echo->Vanish();
}

void ObrixEchoHandler::Update(float elapsed)
{
    // The event only sets a flag, so however many monsters come or go between two frames, the
    // synergy keys are refreshed once.
    if (std::exchange(monstersChanged, false))
        for (EffectKey* const key : engine::Utils::ToList(activeCampaign->EffectKeys().GetEffectsByKey(
                 "obrix_quessan_synergy_contribution"_sym, ParentMode::DontIncludeParents)))
            key->AmountUpdated();
    using enum ObrixEcho::Mood;
    // The first flag that is set wins: a present attack outranks a past one, and either outranks
    // the frontier.
    echo->Update(elapsed, isAttacked ? Alert : wasAttacked ? Cautious : atFrontier ? Focus : Wander);
}

std::string ObrixEchoHandler::GetEchoEffectDetailsDesc(bool shortForm) const
{
    if (shortForm || !echo)
        return "";
    UpdateResolution();
    UpdateAmplification();
    std::string all, active;
    for (const Bonus* const bonus : {&resolution, &amplification, &healing}) {
        if (!bonus->Given)
            continue;
        all += base::Concat("\n", bonus->Given->Name(), ":  ", bonus->Given->GetDescription());
        if (bonus->Active)
            active += base::Concat(active.empty() ? "" : ", ", bonus->Given->Name());
    }
    // A forecast in the same order of precedence as AreaChanged. Resolution is named from the
    // present area alone, and it comes only if the next area is the frontier too.
    const Effect* const next = wasAttacked ? amplification.Given.Get() : atFrontier ? resolution.Given.Get() : nullptr;
    std::string text = "\n" + all;
    if (!active.empty() || next)
        text += "\n";
    if (!active.empty())
        text += base::Concat("\n", Text("ACTIVE_TEXT"_sym, "Active"), ":  ", active);
    if (next)
        text += base::Concat("\n", Text("next_area"_sym, "Next area"), ":  ", next->Name());
    return text;
}

}
