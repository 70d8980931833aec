/*
 * Turns the data of a key into effects and puts them on the campaign, on formation slots or on
 * monsters. Begin reads the effects, their chance and how they spread, then picks the kind of
 * target; Give makes the effects for one target, and Adjust writes in the amount before they are
 * applied. Lasting ones are held until End or, on a monster, until it dies or is deactivated. A
 * running effect keeps its amount, so a new amount needs End and then Begin.
 */
#include "game/effects/heroes/skovval/skovval_kobold_buff.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_target_params.h"

namespace game
{

struct SkovvalTeamworkHandler::Buff::Kind {
    SkovvalKobold kobold;
    Symbol data; // of the key that describes it
    Symbol amountKey;
    Symbol adjusted; // the key of its effects that gets the amount
    // The field of that key which takes the number. Rows that name none keep this default, while
    // Vlorp's writes to "chance".
    Symbol value = "amount"_sym;
};

std::vector<Ref<SkovvalTeamworkHandler::Buff>> SkovvalTeamworkHandler::Buff::MakeAll(SkovvalTeamworkHandler& crew)
{
    using enum SkovvalKobold;
    // Static because each Buff keeps only a reference to its row.
    static const Kind kinds[] = {
        {Vlorp, "vlorp"_sym, "buff_kobold_vlorp"_sym, "chance_multiply_monster_quest_rewards"_sym, "chance"_sym},
        {Tribb, "tribb"_sym, "buff_kobold_tribb"_sym, "increase_monster_damage"_sym},
        {Ozzel, "ozzel"_sym, "buff_kobold_ozzel"_sym, "hero_dps_multiplier_mult"_sym},
        {PleaseStandByVlorp, "vlorp"_sym, "buff_kobold_pleasestandbyvlorp"_sym, "monster_speed_reduce"_sym},
        {PleaseStandByTribb, "tribb"_sym, "buff_kobold_pleasestandbytribb"_sym, {}},
        {PleaseStandByOzzel, "ozzel"_sym, "buff_kobold_pleasestandbyozzel"_sym, "reduce_attack_cooldown"_sym},
    };
    std::vector<Ref<Buff>> all;
    for (const Kind& kind : kinds)
        all.push_back(New<Buff>(crew, kind));
    return all;
}

SkovvalTeamworkHandler::Buff::Buff(SkovvalTeamworkHandler& crew, const Kind& kind) : crew(crew), kind(kind) { }

SkovvalKobold SkovvalTeamworkHandler::Buff::Kobold() const
{
    return kind.kobold;
}

Symbol SkovvalTeamworkHandler::Buff::AmountKey() const
{
    return kind.amountKey;
}

void SkovvalTeamworkHandler::Buff::Begin(EffectKey& key)
{
    // Effects of an earlier start go first, or they would stay on beside the new ones.
    End();
    described = &key;
    const Json& data = key.Data()[kind.data];
    effects.clear();
    for (const Ref<EffectDef>& def : EffectDef::GetEffectDefsFromJSONObjectList(data["effects"_sym].Items()))
        if (def)
            effects.push_back(def);
    // Percent to fraction: 25 becomes 0.25, and a missing entry becomes 1.
    chance = SafeRead::Double(data, "chance_to_apply"_sym, 100) / 100;
    spreads = SafeRead::Bool(data, "target_self"_sym);
    switch (kind.kobold) {
    case SkovvalKobold::Vlorp:
        return Give(*crew.activeCampaign);
    case SkovvalKobold::Ozzel:
    case SkovvalKobold::PleaseStandByOzzel:
        return GiveToSlots();
    default:
        GiveToMonsters();
    }
}

void SkovvalTeamworkHandler::Buff::End()
{
    if (!std::exchange(described, nullptr))
        return;
    listen.Clear();
    // The list is emptied before the effects are destroyed, so whatever this sets off finds
    // nothing held.
    for (const Held& one : std::exchange(held, {}))
        one.effect->UnApplyDestroy();
}

// --- Whom it reaches

void SkovvalTeamworkHandler::Buff::GiveToSlots()
{
    const FormationSlot* const own = crew.hero->Slot();
    if (!own)
        return;
    // One effect on him is enough here, since Adjust gives it the targets.
    if (spreads)
        return Give(*crew.hero);
    if (kind.kobold == SkovvalKobold::PleaseStandByOzzel) {
        for (FormationSlot* const slot : own->Neighbors())
            Give(*slot);
        return;
    }
    // Lower columns are ahead. From column 4 the first version reaches 3 and 2, the second 2 to 6,
    // his own column included.
    for (FormationSlot* const slot : crew.formation->Slots()) {
        const std::int32_t ahead = own->Column() - slot->Column();
        if (crew.isSecondVersion ? std::abs(ahead) <= 2 : slot->Column() > 0 && (ahead == 1 || ahead == 2))
            Give(*slot);
    }
}

void SkovvalTeamworkHandler::Buff::GiveToMonsters()
{
    listen(crew.campaignEvents->MonsterSpawned, Bind<&Buff::MonsterSpawned>(this));
    listen(crew.campaignEvents->MonsterKilledPreDeactivate, Bind<&Buff::MonsterGone>(this));
    listen(crew.campaignEvents->MonsterDeactivated, Bind<&Buff::MonsterGone>(this));
    if (kind.kobold == SkovvalKobold::PleaseStandByTribb)
        return; // the effect is only for monsters to come
    Area& area = crew.controller->GetArea();
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters())
        MonsterSpawned(*crew.activeCampaign, *monster);
}

void SkovvalTeamworkHandler::Buff::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // PleaseStandByTribb takes each living monster; the other kinds that work on monsters take
    // bosses alone.
    if (monster.IsAlive() && (monster.Def().Boss || kind.kobold == SkovvalKobold::PleaseStandByTribb))
        Give(monster);
}

void SkovvalTeamworkHandler::Buff::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    // Taken out of the list first and destroyed afterwards, because destroying may call back and
    // change the list during the search. When both events come for one monster, the later finds
    // nothing left.
    std::vector<Ref<Effect>> ended;
    std::erase_if(held, [&](const Held& one) {
        const bool isIts = one.on == static_cast<IEffectOwner*>(&monster);
        if (isIts)
            ended.push_back(one.effect);
        return isIts;
    });
    for (const Ref<Effect>& effect : ended)
        effect->UnApplyDestroy();
}

// --- What it gives

void SkovvalTeamworkHandler::Buff::Give(IEffectOwner& to)
{
    // One roll decides for all effects on this target together.
    if (engine::Utils::RandomFloat() > chance)
        return;
    // A copy, since applying an effect may lead to Begin, which clears the list.
    for (const Ref<EffectDef>& def : std::vector(effects)) {
        if (std::ranges::any_of(held, [&](const Held& one) { return one.on == &to && &one.effect->Def() == def; }))
            continue;
        const auto effect = New<Effect>(crew.controller, crew.hero, def, &to, true);
        effect->SetOwner(crew.hero);
        Adjust(*effect);
        // An instant effect removes itself when done. Others are held before they are applied, so
        // that an End during the application still destroys them.
        if (effect->BaseEffectKey().Def().IsInstantAction)
            effect->RemoveOnFinish();
        else
            held.push_back({&to, effect});
        effect->CheckRequirementsAndApply();
    }
}

void SkovvalTeamworkHandler::Buff::Adjust(Effect& effect) const
{
    EffectKeyHandler* const key = effect.GetEffectKeyByKey(kind.adjusted);
    if (!key)
        return;
    if (spreads && kind.kobold == SkovvalKobold::PleaseStandByOzzel)
        key->SetTargetParams(New<EffectTargetParams>(Json("adj")));
    if (spreads && kind.kobold == SkovvalKobold::Ozzel)
        key->SetTargetParams(New<EffectTargetParams>(crew.isSecondVersion
                ? *Json::Parse(R"({"type": "within_x_columns", "num_cols": 2})")
                : Json("next_two_col")));
    // The data is copied first so that the number goes to this effect and not to others of the
    // same definition.
    key->EnsureCopiedEffectData();
    key->SetKeyValue(kind.value, Amount(), Tell::Nobody);
}

Quad SkovvalTeamworkHandler::Buff::Amount() const
{
    // The amount key sits in the same effect as the describing key. If its parts come to 50 and
    // 20, the result is 70.
    const EffectKeyHandler* const buff = described->ParentEffect().GetEffectKeyByKey(kind.amountKey);
    Quad amount;
    if (buff)
        for (const Ref<EffectKey>& key : buff->AllEffectKeys())
            amount += key->GetDefaultComputedAmount();
    return amount;
}

}
