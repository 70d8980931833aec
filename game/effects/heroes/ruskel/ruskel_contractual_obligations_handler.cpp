/*
 * Counts attacks by the heroes in the column next to Ruskel's and, when enough have ended, gives
 * him a gold buff for some seconds. Init prepares the buff's definition, CountPartners keeps the
 * column up to date, and AttackEnded checks attackers against it. The number of heroes in that
 * column becomes the buff's stack count, through ShowPartners. The description shows the progress
 * and, while the timer runs, the time left and the bonus.
 */
#include "game/effects/heroes/ruskel/ruskel_contractual_obligations_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"

namespace game
{

RuskelContractualObligationsHandler::RuskelContractualObligationsHandler()
{
    // The description contains the seconds left, so it has to be renewed each time they change.
    buffTimer.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void RuskelContractualObligationsHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
    // The stacks are set by hand in ShowPartners, hence manual_stacking.
    const Json data = *Json::Parse(R"({"manual_stacking": true, "stacks_multiply": true, "show_bonus": true,
        "targets": ["self"], "active_graphic_id": 8365, "active_graphic_y": -35})");
    buffDef = EffectDef::GetEffectDefFromString(
        base::Concat("gold_multiplier_mult,", SafeRead::Int(Data(), "amount"_sym)), data);
    buffDef->IsFormationAbility = true;
    buffDef->UseOutgoingDescriptionForOwner = true;
}

void RuskelContractualObligationsHandler::AddEffect()
{
    using H = RuskelContractualObligationsHandler;
    listen(campaignEvents->HeroSlotChanged, Bind<&H::CountPartners>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    CountPartners();
}

void RuskelContractualObligationsHandler::RemoveEffect()
{
    buff = nullptr;
}

std::int32_t RuskelContractualObligationsHandler::Required() const
{
    return SafeRead::Int(Data(), "req_stacks"_sym);
}

void RuskelContractualObligationsHandler::CountPartners()
{
    // Without a slot he has no next column; clearing it first leaves no partners and lets no
    // attack count.
    column.clear();
    if (hero->Slot())
        column = formation->ProcessTargetsFromKey(nullptr, "next_col"_sym, hero->Slot(), {}, true, true);
    // The column keeps its empty slots too, but only those with a hero count as partners.
    partners = static_cast<std::int32_t>(std::ranges::count_if(column, &FormationSlot::HasHero));
    ShowPartners();
}

void RuskelContractualObligationsHandler::ShowPartners()
{
    // Without a buff there is nothing to write to; partners keeps the number until AttackEnded
    // begins one.
    if (buff)
        for (const Ref<EffectKeyHandler>& key : buff->EffectKeyHandlers())
            if (key->Stacks())
                key->Stacks()->SetStackCount(partners);
}

void RuskelContractualObligationsHandler::AttackEnded(ActiveCampaignData&, Hero& attacker)
{
    // The increment stands last so that it runs only for attackers in the column. If 100 are
    // required, the first 99 return here and the 100th goes on, after which the count begins again
    // at 0.
    if (!attacker.Slot() || !engine::Utils::Contains(column, attacker.Slot()) || ++fulfilled < Required())
        return;
    fulfilled = 0;
    // A buff that is still running is kept and only its time starts anew, so a second one isn't
    // laid over it.
    if (!buff)
        buff = Begin(buffDef, *hero, {.Owner = hero});
    // A buff just begun doesn't know the number of partners yet.
    ShowPartners();
    StartTimer(buffTimer, static_cast<float>(SafeRead::Int(Data(), "seconds"_sym)), Bind(this, [this] {
        End(buff);
        effect->FireDescriptionUpdated();
    }));
}

std::string RuskelContractualObligationsHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm)
        return {};
    std::string text = base::Concat(
        "\n\n", Text("obligations_fulfilled"_sym, "Obligations Fulfilled"), ": ", fulfilled, "/", Required());
    if (!buffTimer.Active())
        return text;
    text += base::Concat("\n", Text("remaining_seconds"_sym, "Remaining Seconds"), ": ", buffTimer.TimeSecondsLeft(),
        Text("second_word_abbreviated"_sym, "s"));
    // The bonus text is taken from the buff's first key, so the list must not be empty.
    if (buff && !buff->AllOwnedEffectKeys().empty())
        text += "\n\n"
            + buff->AllOwnedEffectKeys().front()->GetBonusString(
                controller, true, HeroMultipliers::Included, false, false);
    return text;
}

}
