/*
 * Puts up to four kinds of timed effect on monsters and scales each by the number of different
 * heroes who currently give it. MonsterHit decides the kinds, and Give starts or restarts one
 * timer per monster, kind and hero id. A new giver or an expired timer leads to Update, which
 * creates, rescales or ends the running effect, while Forget drops a monster's whole entry when it
 * is killed or deactivated. Strengths come from the effect's data and the hero's upgrade keys,
 * which the description reads too. Separately, areas completed with a blessed hero in every slot
 * are added to an account stat.
 */
#include "game/effects/generic/luck_of_hobvessa_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr float duration = 15; // seconds
// Both tables are indexed by Kind and must keep its order: Opportunity is 2, so it takes effect
// 637 and graphic 7959.
constexpr std::int32_t effectIDs[] = {635, 636, 637, 638}, graphicIDs[] = {7960, 7958, 7959, 7961};

const Symbol& moreRequisition = "lhb_requisition_inc_pre_stack"_sym;
const Symbol& moreOpportunity = "lhb_opportunity_inc_pre_stack"_sym;
const Symbol& moreOpportunityAtLast = "lhb_opportunity_inc_post_stack"_sym;

}

void LuckOfHobvessaHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void LuckOfHobvessaHandler::AddEffect()
{
    using H = LuckOfHobvessaHandler;
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->AttemptingMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    // A change to these keys only refreshes the text. A running Lucky Break keeps its amount until
    // its next Update.
    for (const Symbol name : {moreRequisition, moreOpportunity, moreOpportunityAtLast})
        listen(hero->EffectKeys(), name, Bind<&Effect::FireDescriptionUpdated>(effect));
}

// --- Who gives what

void LuckOfHobvessaHandler::MonsterHit(
    ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    if (!monster.IsAlive())
        return;
    // Ultimates are dealt with here alone: one by another hero gives nothing, even if that hero is
    // blessed.
    if (attack.IsUltimate()) {
        if (&attacker == hero)
            for (const Kind kind : {Requisition, FollowThrough, Opportunity, Stagger})
                Give(monster, attacker, kind);
    } else if (attack.IsRegularHeroAttack() && IsBlessed(attacker) && given[&attack].Add(&monster)) {
        // Reached once per attack and monster, since Add fails when the same attack hits the same
        // monster again. The blessing is tested before Add, so attacks by other heroes leave no
        // monsters in the record.
        Give(monster, attacker, Choose());
    }
}

void LuckOfHobvessaHandler::HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    // Without this, a record would stay behind for each blessed attack that has ended.
    given.Remove(&attack);
}

bool LuckOfHobvessaHandler::IsBlessed(Hero& one) const
{
    return one.EffectKeys()
        .GetEffectsByKey(
            "luck_of_hobvessa_blessing"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())
        .Any();
}

LuckOfHobvessaHandler::Kind LuckOfHobvessaHandler::Choose() const
{
    // In the order of Kind, because the index found below is cast straight to it.
    const std::int32_t chances[]
        = {SafeRead::Int(Data(), "requisition_chance"_sym), SafeRead::Int(Data(), "ft_chance"_sym),
            SafeRead::Int(Data(), "oppo_chance"_sym), SafeRead::Int(Data(), "stagger_chance"_sym)};
    // Negative chances count as zero, here and in the loop below, so that both agree on the total.
    std::int32_t sum = 0;
    for (const std::int32_t chance : chances)
        sum += std::max(0, chance);
    // With no positive chance there is nothing to weigh, and the four kinds become equally likely.
    if (sum == 0)
        return Kind(engine::Utils::GetRandom(0, KindCount));
    // A weighted draw. With chances 40, 30, 20 and 10 the sum is 100; a draw of 75 loses 40, then
    // 30, and the remaining 5 is below 20, so kind 2, Opportunity, is chosen. The loop relies on
    // the draw being below the sum, or the index would run past the table.
    std::int32_t drawn = engine::Utils::GetRandom(0, sum), kind = 0;
    while (drawn >= std::max(0, chances[kind]))
        drawn -= std::max(0, chances[kind++]);
    return Kind(kind);
}

// --- On monsters

void LuckOfHobvessaHandler::Give(Monster& monster, const Hero& giver, Kind kind)
{
    // ToList copies the matches first, because destroying an effect can change the collection they
    // come from. This happens on each giving, also when it merely restarts a timer.
    for (EffectKey* const protection :
        engine::Utils::ToList(monster.EffectKeys().GetEffectsByKey("monster_reduce_damage_lindrow_remove"_sym,
            ParentMode::DontIncludeParents, &controller->ControllerQueryParams())))
        protection->ParentEffect().UnApplyDestroy();
    const Weak<Monster> on = &monster;
    // Hooked once, while the monster has no entry yet. Forget unhooks both and removes the entry,
    // so the two stay paired.
    if (!luckyBreaks.Contains(on)) {
        monster.OnKilled.Add(Bind<&LuckOfHobvessaHandler::Forget>(this));
        monster.OnDeactivate.Add(Bind<&LuckOfHobvessaHandler::Forget>(this));
    }
    const std::int32_t id = giver.Def().ID;
    // Indexing creates whatever is absent, so a hero who gives this kind for the first time finds
    // a null timer here.
    Ref<engine::SimpleTimer>& timer = luckyBreaks[on][kind].Givers[id];
    // The same hero giving the same kind again only renews the time. The number of givers, and
    // with it the strength, stays as it is.
    if (timer)
        return timer->Restart();
    // The callback holds copies of a weak monster reference, the id and the kind, as it runs long
    // after this call's own references are gone.
    timer = New<engine::SimpleTimer>(duration, Bind(this, [this, on, id, kind] { Expire(on, id, kind); }));
    Update(monster, kind);
}

void LuckOfHobvessaHandler::Expire(const Weak<Monster>& on, std::int32_t giver, Kind kind)
{
    // Asked before the lookup below, which would otherwise create a new entry for a monster
    // already forgotten.
    if (!on || !luckyBreaks.Contains(on))
        return;
    luckyBreaks[on][kind].Givers.Remove(giver);
    Update(*on, kind);
}

void LuckOfHobvessaHandler::Update(Monster& monster, Kind kind)
{
    LuckyBreak& luck = luckyBreaks[&monster][kind];
    const std::size_t givers = luck.Givers.Count();
    // The last giver has expired. The monster's entry and its hooks remain until Forget, ready for
    // the next hit.
    if (givers == 0)
        return End(luck.Running);
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(effectIDs[kind]);
    if (!def)
        return;
    const bool begins = !luck.Running;
    if (begins)
        luck.Running = New<Effect>(controller, hero, def, &monster);
    // A reference of its own keeps the effect alive through this method, even if applying it
    // changes the entry in luckyBreaks.
    const Ref<Effect> running = luck.Running;
    running->BaseEffectKey().EnsureCopiedEffectData();
    // Set before a new effect is applied, so that it starts at the right strength. For a running
    // one this is the whole change.
    running->BaseEffectKey().SetEffectAmount(Strength(kind, givers));
    if (begins)
        running->CheckRequirementsAndApply();
    OverlayDef look;
    look.GraphicID = graphicIDs[kind];
    if (Overlay* const shown = monster.GetOverlay(look, false)) {
        shown->Def.Sequence = 0;
        // Frames count from zero and show the number of givers: three givers give frame 2.
        shown->Def.Frame = static_cast<std::int32_t>(givers) - 1;
        shown->UpdateGraphic(); // its graphic may still load
    }
}

void LuckOfHobvessaHandler::Forget(Monster& monster)
{
    monster.OnKilled.Remove(Bind<&LuckOfHobvessaHandler::Forget>(this));
    monster.OnDeactivate.Remove(Bind<&LuckOfHobvessaHandler::Forget>(this));
    // The entry is copied out and removed before anything ends, so code that runs while the
    // effects end no longer finds this monster in the table.
    auto ended = luckyBreaks.Get(&monster);
    luckyBreaks.Remove(&monster);
    for (LuckyBreak& luck : ended) {
        End(luck.Running);
        // Stopped because the givers they stand for are gone with the entry.
        for (const auto& [giver, timer] : luck.Givers)
            timer->Stop();
    }
}

// --- How strong they are. What his upgrades add also counts while he is dead or benched.

Quad LuckOfHobvessaHandler::Number(Symbol name, Symbol increase) const
{
    // The number in the data is the starting value, and the upgrades are combined with it
    // multiplicatively.
    return hero->EffectKeys().GetEffectKeyValue(increase, {}, SafeRead::Double(Data(), name),
        EffectKeyCombineMode::Multiplicative, {.Controller = controller, .AlwaysAllowFrom = hero});
}

Quad LuckOfHobvessaHandler::OpportunityIncrease() const
{
    return hero->EffectKeys().GetEffectKeyValue(moreOpportunityAtLast, {}, 0, EffectKeyCombineMode::Additive,
        {.Controller = controller, .AlwaysAllowFrom = hero});
}

Quad LuckOfHobvessaHandler::Strength(Kind kind, std::size_t givers) const
{
    const auto count = static_cast<double>(givers);
    switch (kind) {
    case Requisition:
        return EffectKeyCollection::MultAmount(Number("amount"_sym, moreRequisition), count);
    case FollowThrough:
        // Grows linearly, as Stagger does below: an amount of 2 from three givers makes 6.
        return SafeRead::Double(Data(), "follow_through_amount"_sym) * count;
    case Opportunity:
        // This upgrade scales the stacked result and not each giver's share: an increase of 50
        // turns a stacked 80 into 80 * (1 + 50 / 100) = 120.
        return EffectKeyCollection::MultAmount(Number("opportunity_amount"_sym, moreOpportunity), count)
            * (1 + OpportunityIncrease() / 100);
    default:
        return SafeRead::Double(Data(), "stagger_amount"_sym) * count;
    }
}

void LuckOfHobvessaHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    // The event reports changes to other keys of the hero as well; only these three enter the
    // description.
    if (key.Key() == moreRequisition || key.Key() == moreOpportunity || key.Key() == moreOpportunityAtLast)
        effect->FireDescriptionUpdated();
}

std::string LuckOfHobvessaHandler::GetEffectDescription(bool shortForm) const
{
    const std::string head = Text("hobvessa_desc"_sym,
                                 "Each Valdrun that attacks with the Luck of Hobvessa applies a random Lucky Break to "
                                 "enemies they hit for 15 seconds")
        + ":";
    if (shortForm)
        return head + " "
            + Text("hobvessa_desc_short"_sym,
                "Opportunity (Cornucopia, more damage), Requisition (Fruit, more gold), Follow Through (Border, faster "
                "next attack), Stagger (Shield, stun chance)");
    const auto number = [](Quad value) { return engine::Utils::FormatBigNumber(value); };
    const Quad increase = OpportunityIncrease();
    // Figures are per application, so Follow Through and Stagger are asked for the strength of a
    // single giver. The sentence on the additional increase appears only when there is one.
    return base::Concat(head, "\n- ",
        Text("hobvessa_desc_opportunity_1"_sym,
            "Opportunity (Cornucopia): The target takes $amount% more damage per application (stacks "
            "multiplicitively).",
            {{"$amount", number(Number("opportunity_amount"_sym, moreOpportunity))}}),
        increase > 0 ? " "
                + Text("hobvessa_desc_opportunity_2"_sym, "The total effect is increased by an additional $amount%.",
                    {{"$amount", number(increase)}})
                     : "",
        "\n- ",
        Text("hobvessa_desc_requisition"_sym,
            "Requisition (Fruit): The target drops $amount% more gold per application (stacks multiplicitively).",
            {{"$amount", number(Number("amount"_sym, moreRequisition))}}),
        "\n- ",
        Text("hobvessa_desc_follow_through"_sym,
            "Follow Through (Border): Any Valdrun who attacks the target will have their next base attack cooldown "
            "reduced by $timeInSeconds per application.",
            {{"$timeInSeconds", number(Strength(FollowThrough, 1)) + Text("second_word_abbreviated"_sym, "s")}}),
        "\n- ",
        Text("hobvessa_desc_stagger"_sym,
            "Stagger (Shield): The target has $amount% per application (stacks additively) chance of being stunned "
            "when they are attacked by any valdrun.",
            {{"$amount", number(Strength(Stagger, 1))}}));
}

// --- Areas in which everybody was blessed

void LuckOfHobvessaHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // CatchUpAreas counts the areas of a catch-up
        CountAreas(1);
}

void LuckOfHobvessaHandler::CatchUpAreas(ActiveCampaignData&, std::int32_t areas)
{
    CountAreas(areas);
}

void LuckOfHobvessaHandler::CountAreas(std::int32_t areas)
{
    // One empty slot or one hero without the blessing means that nothing is counted. A catch-up is
    // judged as a whole by the formation at this moment: 40 areas add 40 or nothing. HasHero comes
    // first because the hero is dereferenced after it.
    if (!std::ranges::all_of(formation->Slots(),
            [this](const FormationSlot* slot) { return slot->HasHero() && IsBlessed(*slot->GetHero()); }))
        return;
    StatHandlerInstanced().CountForAccount("LindrowEveryoneLuckyAreas"_sym, areas);
}

}
