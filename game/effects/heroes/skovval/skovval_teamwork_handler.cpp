/*
 * Picks the kobold in charge from Skovval's column and keeps buffs, figure, ultimate and counted
 * bonuses in step with it. Place is the centre: it recounts, ends the buffs, chooses anew and
 * starts a timer, after which BeginBuffs starts those that Helps admits. His own move or a changed
 * upgrade goes through Place; another hero's move only recounts, and a changed amount restarts
 * just the buffs that use it. The static methods need no instance, so texts and statistics can be
 * made from a formation or a party.
 */
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/skovval/skovval_kobold_buff.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t secondVersionID = 1401; // of the ability's effect

// The properties of a kobold in charge.
struct InCharge {
    std::string_view name;
    std::string_view color = "#999999";
    std::int32_t graphic = 0;
    std::int32_t ultimate = 0;
    std::int32_t ultimateEffect = 0; // each use brings it about
};

// The rows are static, so the reference stays good. Kobolds that stand by have no row of their own
// and get nobody's, with zeros for the IDs.
const InCharge& Of(SkovvalKobold top)
{
    static const InCharge nobody{"Benched"}, vlorp{"Vlorp", "#955d81", 9742, 359, 775},
        tribb{"Tribb", "#992920", 9740, 361, 774}, ozzel{"Ozzel", "#d39322", 9741, 362, 773};
    switch (top) {
    case SkovvalKobold::Vlorp:
        return vlorp;
    case SkovvalKobold::Tribb:
        return tribb;
    case SkovvalKobold::Ozzel:
        return ozzel;
    default:
        return nobody;
    }
}

bool IsSkovval(const Hero& hero)
{
    return hero.Def().ID == 75 || hero.Def().ID == 134;
}

std::int32_t CountTag(const Formation& formation, Symbol tag)
{
    return static_cast<std::int32_t>(std::ranges::count_if(formation.Slots(), [tag](const FormationSlot* slot) {
        return slot->HasHero() && !IsSkovval(*slot->GetHero()) && slot->GetHero()->HasTag(tag);
    }));
}

// When one of these keys comes or goes, Place runs again. The key for the ultimate is among them
// so that the ultimate of the kobold in charge is set anew.
bool IsUpgrade(Symbol key)
{
    for (const Symbol upgrade : {"skovval_fellow_humans"_sym, "skovval_carefully_balanced"_sym,
             "skovval_please_stand_by"_sym, "skovval_did_we_say_humans"_sym, "skovval_law_vval"_sym,
             "skovval_hello_fellow_mercenaries"_sym, "set_ultimate_attack"_sym})
        if (key == upgrade)
            return true;
    return false;
}

}

void SkovvalTeamworkHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // Null when the target is no hero; AddEffect then does nothing, and the public counts return
    // 0.
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
    isSecondVersion = effect->Def().ID == secondVersionID;
}

void SkovvalTeamworkHandler::AddEffect()
{
    using H = SkovvalTeamworkHandler;
    if (!hero)
        return;
    // Made once and kept when the effect is removed, so a later return uses the same objects.
    if (buffs.empty())
        buffs = Buff::MakeAll(*this);
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::UpgradeChanged>(this));
    listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::UpgradeChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(campaignEvents->HeroTagsChanged, Bind<&H::CountFellows>(this));
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    Place();
}

void SkovvalTeamworkHandler::RemoveEffect()
{
    for (const Ref<Buff>& buff : buffs)
        buff->End();
    top = SkovvalKobold::Benched;
}

EffectKey* SkovvalTeamworkHandler::Upgrade(Symbol key) const
{
    return hero->EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault();
}

// --- Who is in charge

std::int32_t SkovvalTeamworkHandler::GetFrontColumns(const Formation& formation)
{
    // From five columns on, each end takes two: 4 columns are split 1, 2, 1 and 5 are split 2, 1,
    // 2.
    return formation.ColumnCount() < 5 ? 1 : 2;
}

std::int32_t SkovvalTeamworkHandler::GetBackColumns(const Formation& formation)
{
    return GetFrontColumns(formation);
}

std::int32_t SkovvalTeamworkHandler::GetMiddleColumns(const Formation& formation)
{
    // A single column would give 1 - 1 - 1 = -1, hence the limit.
    return std::max(0, formation.ColumnCount() - GetFrontColumns(formation) - GetBackColumns(formation));
}

void SkovvalTeamworkHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    // His own move can change who is in charge, and Place does both counts itself. Another hero's
    // move touches only the counts.
    if (&moved == hero)
        return Place();
    CountFellows();
    CountNeighbors();
}

void SkovvalTeamworkHandler::Place()
{
    CountFellows();
    CountNeighbors();
    // Even if the same kobold stays in charge, the slots it reaches depend on his place, so its
    // buff has to start afresh.
    for (const Ref<Buff>& buff : buffs)
        buff->End();
    ChooseTop();
    // A timer still running must stop here, or BeginBuffs could start stand-by buffs for a benched
    // hero, since Helps doesn't ask whether he is benched.
    if (top == SkovvalKobold::Benched)
        return untilBuffs.Stop();
    using enum SkovvalKobold;
    const InCharge& with = Of(top);
    TakeForm(top == Vlorp  ? "vlorp_graphic_id"_sym
            : top == Tribb ? "tribb_graphic_id"_sym
                           : "ozzel_graphic_id"_sym,
        with.graphic);
    if (hero->UltimateAttack())
        hero->SetNewUltimateAttack(with.ultimate, true);
    StartTimer(untilBuffs, 0.1f, Bind<&SkovvalTeamworkHandler::BeginBuffs>(this));
}

// Columns count from 0. With 6 columns, 0 and 1 go to Vlorp, 2 and 3 to Tribb, 4 and 5 to Ozzel;
// with 4 columns it is 0, then 1 and 2, then 3.
void SkovvalTeamworkHandler::ChooseTop()
{
    const std::int32_t column = hero->SlotColumn();
    if (hero->Benched())
        top = SkovvalKobold::Benched;
    else if (column < GetFrontColumns(*formation))
        top = SkovvalKobold::Vlorp;
    else if (column < formation->ColumnCount() - GetBackColumns(*formation))
        top = SkovvalKobold::Tribb;
    else
        top = SkovvalKobold::Ozzel;
}

// True for the kobold in charge and, with the upgrade, for the stand-by buffs of the other two:
// under Tribb these are PleaseStandByVlorp and PleaseStandByOzzel. The comparison needs the
// stand-by values to come after the others in the enum.
bool SkovvalTeamworkHandler::Helps(SkovvalKobold kobold) const
{
    using enum SkovvalKobold;
    const SkovvalKobold standingBy = top == Vlorp ? PleaseStandByVlorp
        : top == Tribb                            ? PleaseStandByTribb
                                                  : PleaseStandByOzzel;
    return kobold == top
        || (kobold >= PleaseStandByVlorp && kobold != standingBy && Upgrade("skovval_please_stand_by"_sym));
}

void SkovvalTeamworkHandler::BeginBuffs()
{
    // The one in charge is described by this ability's own key, the others by the upgrade's. Its
    // pointer can be followed because Helps admits them only while he has the upgrade.
    for (const Ref<Buff>& buff : buffs)
        if (!buff->Active() && Helps(buff->Kobold()))
            buff->Begin(buff->Kobold() == top ? *effectKey : *Upgrade("skovval_please_stand_by"_sym));
}

// --- Keys on him

void SkovvalTeamworkHandler::UpgradeChanged(EffectKeyCollection& holder, EffectKey& key)
{
    if (&holder != &hero->EffectKeys())
        return;
    // An effect that brings extra fellows changes only a count, so the buffs run on.
    if (IsUpgrade(key.Key()))
        Place();
    else if (key.ParentEffect().GetEffectKeyByKey("additional_fellow_humans"_sym))
        CountFellows();
}

void SkovvalTeamworkHandler::AmountChanged(EffectKeyCollection& holder, EffectKey& key)
{
    if (&holder != &hero->EffectKeys())
        return;
    if (key.Key() == "skovval_fellow_humans"_sym)
        CountFellows();
    if (key.Key() == "skovval_carefully_balanced"_sym)
        CountNeighbors();
    // Effects already given keep their amount, so a buff that uses this key ends and begins again
    // to read the new one. The others stay active, and BeginBuffs leaves them alone.
    for (const Ref<Buff>& buff : buffs)
        if (buff->Active() && (buff->IsDescribedBy(key) || buff->AmountKey() == key.Key())) {
            buff->End();
            StartTimer(untilBuffs, 0.1f, Bind<&SkovvalTeamworkHandler::BeginBuffs>(this));
        }
}

// --- Others who strengthen him

std::pair<Symbol, std::int32_t> SkovvalTeamworkHandler::GetMostPopulousRace(const Formation& formation)
{
    Dictionary<Symbol, std::int32_t> counts; // in the order of the heroes: the first of equal ones wins
    // A hero with two race tags counts for both races.
    for (const FormationSlot* const slot : formation.Slots())
        if (slot->HasHero() && !IsSkovval(*slot->GetHero()))
            for (const Symbol race : Hero::AllRaceTags())
                if (slot->GetHero()->HasTag(race))
                    ++counts[race];
    std::pair<Symbol, std::int32_t> most{"none"_sym, 0};
    for (const auto& [race, count] : counts)
        if (count > most.second)
            most = {race, count};
    return most;
}

std::int32_t SkovvalTeamworkHandler::GetLawfulValdrunsCount(const Formation& formation)
{
    return CountTag(formation, "lawful"_sym);
}

std::int32_t SkovvalTeamworkHandler::GetUnaffiliatedValdrunsCount(const Formation& formation)
{
    return CountTag(formation, "unaffiliated"_sym);
}

// The fellows that count for skovval_fellow_humans, or 0 without that key. The upgrades are asked
// in a fixed order and the first he has decides what is counted; without them it is the tag human.
// Extra fellows come on top, cut to a whole number: 3 heroes and 2.5 extra make 5.
std::int32_t SkovvalTeamworkHandler::GetValdrunCountForHelloFellowHumans() const
{
    if (!hero || !Upgrade("skovval_fellow_humans"_sym))
        return 0;
    std::int32_t count;
    if (Upgrade("skovval_did_we_say_humans"_sym))
        count = GetMostPopulousRace(*formation).second;
    else if (Upgrade("skovval_law_vval"_sym))
        count = GetLawfulValdrunsCount(*formation);
    else if (Upgrade("skovval_hello_fellow_mercenaries"_sym))
        count = GetUnaffiliatedValdrunsCount(*formation);
    else
        count = CountTag(*formation, "human"_sym);
    return count
        + static_cast<std::int32_t>(hero->EffectKeys().GetEffectKeyValue("additional_fellow_humans"_sym, {}, 0,
            EffectKeyCombineMode::Additive, {.Controller = controller, .AlwaysAllowFrom = hero}));
}

// Looks up the bonus for the count and hands it to keys beside the upgrade. With 4 fellows and the
// ranges 1 to 3 for 100, 4 to 6 for 200 and 4 to 10 for 150, the last two apply and 200 wins.
void SkovvalTeamworkHandler::CountFellows()
{
    const EffectKey* const key = Upgrade("skovval_fellow_humans"_sym);
    if (!key)
        return;
    const std::int32_t count = GetValdrunCountForHelloFellowHumans();
    std::optional<Quad> amount; // the greatest that applies
    for (const Json* const bonus : SafeRead::ListDictStrObj(key->Data(), "other_human_bonuses"_sym)) {
        const std::vector<std::int32_t> range = SafeRead::ListInt(*bonus, "range"_sym);
        // The ends may stand in either order, and a range of one number fits that number alone.
        if (!range.empty() && count >= std::ranges::min(range) && count <= std::ranges::max(range))
            amount = std::max(amount, std::optional(SafeRead::Quad(*bonus, "amount"_sym)));
    }
    // Both keys get the same amount, and 0 when no range fits, so an earlier bonus doesn't linger.
    // The count shows as stacks on the key at index 1 alone.
    for (const std::int32_t index : {1, 2})
        if (EffectKeyHandler* const buff = key->ParentEffect().GetEffectKeyAtIndex(index)) {
            if (index == 1 && buff->Stacks())
                buff->Stacks()->SetStackCount(count);
            buff->SetEffectAmount(amount.value_or(0));
        }
}

// Neighbouring slots count if they hold a hero who is no escort; without a slot of his own the
// result is 0.
std::int32_t SkovvalTeamworkHandler::GetAdjacentValdruns() const
{
    const FormationSlot* const slot = hero ? hero->Slot() : nullptr;
    return !slot ? 0
                 : static_cast<std::int32_t>(std::ranges::count_if(slot->Neighbors(), [](const FormationSlot* beside) {
                       return beside->HasHero() && !beside->GetHero()->IsEscort();
                   }));
}

Quad SkovvalTeamworkHandler::GetCarefullyBalancedBuffAmount() const
{
    const EffectKey* const key = hero ? Upgrade("skovval_carefully_balanced"_sym) : nullptr;
    // An amount of 20 with 3 neighbours gives 60.
    return key ? key->GetDefaultComputedAmount() * GetAdjacentValdruns() : 0;
}

void SkovvalTeamworkHandler::CountNeighbors()
{
    const EffectKey* const key = Upgrade("skovval_carefully_balanced"_sym);
    EffectKeyHandler* const buff = key ? key->ParentEffect().GetEffectKeyAtIndex(1) : nullptr;
    if (!buff)
        return;
    buff->SetEffectAmount(GetCarefullyBalancedBuffAmount());
    if (buff->Stacks())
        buff->Stacks()->SetStackCount(GetAdjacentValdruns());
}

// --- Attacks and areas

void SkovvalTeamworkHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.GetAttackDef())
        return;
    // Each of the three ultimates is compared, not just the current one, so the effect follows the
    // attack that was started and not the kobold now in charge.
    for (const SkovvalKobold kobold : {SkovvalKobold::Vlorp, SkovvalKobold::Tribb, SkovvalKobold::Ozzel})
        if (attack.GetAttackDef()->ID == Of(kobold).ultimate)
            if (EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(Of(kobold).ultimateEffect)) {
                const auto brought = New<Effect>(controller, attack.Source(), def, nullptr, true);
                // Owner and removal are settled before the effect is applied, since it isn't kept
                // here and has to end by itself.
                brought->SetOwner(hero);
                brought->RemoveOnFinish();
                brought->CheckRequirementsAndApply();
            }
}

// Before he has the ability his areas are Vlorp's.
void SkovvalTeamworkHandler::CountAreas(ActiveCampaignData& campaign, const AreaLevel& from, const AreaLevel& to)
{
    constexpr std::int32_t most = 100; // of each kobold
    SkovvalKobold top = SkovvalKobold::Benched;
    for (Hero* const one : campaign.GameController()->GetFormation().GetHeroes())
        if (const auto* const crew = GetHandler<SkovvalTeamworkHandler>(one))
            top = crew->top;
        else if (IsSkovval(*one))
            top = SkovvalKobold::Vlorp;
    UserInstanceStatHandler& party = campaign.GameInstance().StatHandler();
    // Only a level above SkovvalCombineAreas() counts, so lower areas passed again add nothing.
    if (top == SkovvalKobold::Benched || to.Level() <= party.SkovvalCombineAreas())
        return;
    // The pointer leads to the party's own number, so the change below is stored there, and the
    // name tells which stat changed.
    const auto [name, areas] = top == SkovvalKobold::Vlorp
        ? std::pair("SkovvalVlorpAreas"_sym, &party.SkovvalVlorpAreas)
        : top == SkovvalKobold::Tribb ? std::pair("SkovvalTribbAreas"_sym, &party.SkovvalTribbAreas)
                                      : std::pair("SkovvalOzzelAreas"_sym, &party.SkovvalOzzelAreas);
    std::int32_t gained = std::max(0, to.Level() - from.Level());
    if (*areas < most) {
        // With 98 areas and a step of 5 only 2 are added.
        gained = std::min(gained, most - *areas);
        *areas += gained;
        party.StatChanged(name);
    }
    UserStatHandler& account = UserData::Instance().StatHandler();
    // The party's figure is asked for again after its number may have grown; the account gains
    // only while it is behind.
    if (account.SkovvalMaxAreas < party.SkovvalCombineAreas()) {
        account.SkovvalMaxAreas += gained;
        account.StatChanged("SkovvalMaxAreas"_sym);
    }
}

// --- Texts

std::string SkovvalTeamworkHandler::DescribeRace(Symbol race, std::int32_t count)
{
    // The race human is looked up as tag_human, with the bare tag for want of a text.
    const std::string name = Text(Symbol(base::Concat("tag_", race)), race.Text());
    return Text("race_valdruns_count"_sym, "$race Valdruns: $count", {{"$race", name}, {"$count", count}});
}

std::string SkovvalTeamworkHandler::GetStyledTopKoboldName() const
{
    return base::Concat("{", Of(top).name, "}", Of(top).color);
}

// Tells whether the kobold's buff is running now, not merely chosen: no party, no handler and the
// wait before BeginBuffs all give the red word. The space at the end parts it from what follows.
std::string SkovvalTeamworkHandler::IsInactive(
    IEffectSource* source, OstvarsGameController* party, SkovvalKobold kobold)
{
    const auto* const handler = party
        ? GetHandler<SkovvalTeamworkHandler>(OstvarsObjects::GetThisAs<Hero>(source), "skovval_teamwork"_sym,
              ParentMode::DontIncludeParents, &party->ControllerQueryParams())
        : nullptr;
    if (handler)
        for (const Ref<Buff>& buff : handler->buffs)
            if (buff->Kobold() == kobold && buff->Active())
                return "";
    return base::Concat("{[", Text("inactive"_sym, "Inactive"), "]}#F00 ");
}

}
