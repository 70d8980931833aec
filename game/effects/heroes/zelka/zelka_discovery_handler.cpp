/*
 * Begins one buff on each of the heroes with the highest "int" stat and scales it by the collected
 * hearts and brains. Init builds the definition of the buff, Retarget ends the old buffs and
 * begins new ones on the heroes from ChooseTargets, and PartsChanged sets the multiplier on those
 * in place. Changes of slots, ability scores, parts and two other effects of the hero lead into
 * these steps. They read hero without a check, which holds because AddEffect listens to nothing
 * when there is none.
 */
#include "game/effects/heroes/zelka/zelka_discovery_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

// massAppeal brings its own number of targets. cosmicResonance lets heroes tagged "quessan" in on
// top of that number.
constexpr std::int32_t massAppeal = 631, cosmicResonance = 751; // effects

}

void ZelkaDiscoveryHandler::Init(EffectKey& key)
{
    ZelkaMonsterParts::Init(key);
    buffDef = EffectDef::GetEffectDefFromString(base::Concat(
        SafeRead::GetString(Data(), "discovery_buff_effect_key"_sym), ",", SafeRead::Double(Data(), "amount"_sym)));
    buffDef->Name = effect->Name();
    buffDef->GraphicId = effect->Def().GraphicId;
    buffDef->IsFormationAbility = true;
    buffDef->ShowOutgoingDescription = false;
}

void ZelkaDiscoveryHandler::AddEffect()
{
    using H = ZelkaDiscoveryHandler;
    if (!hero)
        return;
    listen(campaignEvents->ZelkaMonsterPartsChanged, Bind<&H::PartsChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::Retarget>(this));
    listen(UserEvents().HeroAbilityScoreChanged, Bind<&H::Retarget>(this));
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::KeysChanged>(this));
    listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::KeysChanged>(this));
    Retarget();
    // KeysChanged hears only of later changes, so a key that is already there has to be reported
    // here.
    if (KeyOfEffect(massAppeal))
        TellTargetCount();
}

void ZelkaDiscoveryHandler::RemoveEffect()
{
    buffs.clear();
}

const EffectKey* ZelkaDiscoveryHandler::KeyOfEffect(std::int32_t effectID) const
{
    // The match is on the id of the effect that a key belongs to, so whichever key of that effect
    // is found will do.
    return hero->EffectKeys().FindEffectKey(ParentMode::DontIncludeParents,
        [effectID](const EffectKey& key) { return key.ParentEffect().Def().ID == effectID; });
}

void ZelkaDiscoveryHandler::KeysChanged(EffectKeyCollection& holder, EffectKey& key)
{
    const std::int32_t id = key.ParentEffect().Def().ID;
    if (&holder != &hero->EffectKeys() || (id != massAppeal && id != cosmicResonance))
        return;
    Retarget();
    TellTargetCount();
}

void ZelkaDiscoveryHandler::TellTargetCount()
{
    effect->CustomDescriptionData().Set("number_of_targets"_sym, TargetCount());
    effect->FireDescriptionUpdated();
}

// --- Whom she strengthens

std::int32_t ZelkaDiscoveryHandler::TargetCount() const
{
    // The number of massAppeal replaces the one in this effect's data; the two are not added.
    const EffectKey* const more = KeyOfEffect(massAppeal);
    return SafeRead::Int(more ? more->Data() : Data(), "number_of_targets"_sym);
}

std::vector<Hero*> ZelkaDiscoveryHandler::ChooseTargets() const
{
    std::vector<Hero*> heroes = formation->GetNonEscortHeroes(), quessan;
    if (KeyOfEffect(cosmicResonance)) {
        // The returned range is the tail of heroes, those with the tag. They are set aside before
        // the count applies and so take no place from the others: with a count of 2, heroes A, B,
        // C and a tagged D, the count picks among A, B and C, and D comes on top. The range points
        // into heroes, so it must be copied before the erase.
        const auto others = std::ranges::stable_partition(
            heroes, [](const Hero* one) { return !one->ParseTagExpression("quessan", false, false); });
        quessan.assign(others.begin(), others.end());
        heroes.erase(others.begin(), others.end());
    }
    const auto cleverness = [](const Hero* one) { return one->StatFromString("int"_sym); };
    std::ranges::stable_sort(heroes, std::greater(), cleverness);
    const auto count = static_cast<std::size_t>(std::max(0, TargetCount()));
    // A count of 0 has to leave here, since count - 1 below would wrap round to a huge index. A
    // negative number in the data has become 0 by now.
    if (count == 0 || heroes.empty())
        return {};
    if (count < heroes.size()) {
        // Heroes who tie with the last one chosen stay too, so there can be more than count. With
        // 18, 16, 16 and 12 and a count of 2, least is 16 and three heroes remain.
        const std::int32_t least = cleverness(heroes[count - 1]);
        std::erase_if(heroes, [&](const Hero* one) { return cleverness(one) < least; });
    }
    heroes.insert(heroes.end(), quessan.rbegin(), quessan.rend());
    return heroes;
}

void ZelkaDiscoveryHandler::Retarget()
{
    // The list is emptied before the first End, so whatever that sets off finds no ended buff in
    // it.
    for (Ref<Effect>& buff : std::exchange(buffs, {}))
        End(buff);
    if (hero->Slot())
        for (Hero* const target : ChooseTargets())
            if (const Ref<Effect> buff = Begin(buffDef, *target, {.Owner = hero}))
                buffs.push_back(buff);
    // The new buffs need the multiplier for the parts collected so far, and no event will bring
    // it.
    PartsChanged();
    EffectKeyCollection& campaign = activeCampaign->EffectKeys();
    // This comes after buffs is filled, so a listener that asks for BuffedHeroCount gets the new
    // number.
    for (EffectKey* const synergy : campaign.GetEffectsByKey("zelka_quessan_synergy_contribution"_sym,
             ParentMode::DontIncludeParents, &controller->ControllerQueryParams()))
        campaign.FireEffectKeyAmountChanged(*synergy);
}

// --- Amount

double ZelkaDiscoveryHandler::TotalBuff() const
{
    // The two buffs multiply: 0.5 from hearts and 0.21 from brains give 1.5 * 1.21 - 1 = 0.815.
    // The 1 comes off so that the result is a part of 1 like the other two; callers add it again
    // to get a factor.
    return (1 + HeartBuff()) * (1 + BrainBuff()) - 1;
}

void ZelkaDiscoveryHandler::PartsChanged()
{
    for (const Ref<Effect>& buff : buffs)
        buff->SetStaticBonusMult(1 + TotalBuff());
}

std::string ZelkaDiscoveryHandler::EffectDescription(bool shortForm) const
{
    if (shortForm)
        return {};
    std::vector<std::string> names;
    for (const Ref<Effect>& buff : buffs)
        if (const Hero* const target = OstvarsObjects::GetThisAs<Hero>(buff->DefaultTarget()))
            names.push_back(target->Def().Name());
    const std::string targets = names.empty() ? std::string()
                                              : base::Concat(Text("currently_targetting"_sym, "Currently targetting"),
                                                    ": ", base::Join(names, ", "), ".\n\n");
    // The amount is already a percentage, so it is not multiplied by 100: an amount of 100 with a
    // TotalBuff of 0.815 comes to 181.5.
    const Quad total = effectKey->GetDefaultComputedAmount() * (1 + TotalBuff());
    return base::Concat(targets, Describe("monster_heart_buff"_sym, "Monster Heart Buff", HeartBuff()),
        Describe("monster_brain_buff"_sym, "Monster Brain Buff", BrainBuff()),
        Describe("total_monster_part_buff"_sym, "Total Monster Part Buff", TotalBuff()),
        Text("current_bonus"_sym, "Total Bonus"), ": ", engine::Utils::FormatBigNumber(total), "%");
}

}
