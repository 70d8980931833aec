// Abilities with keys, targets, filters and requirements at random. Whoever moves, leaves or falls: their keys lie
// where they would lie if the abilities were applied anew, and none is left in the end.
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "tests/game/battle/battle_party.h"

#include <random>

using namespace game;

namespace
{

// The ids run from 900000 to 900059. The one just below, 899999, is the ability that always brings
// the tracked "x".
constexpr std::int32_t firstAbility = 900000, abilities = 60;

class RandomAbilities : public BattleParty, public testing::WithParamInterface<int>
{
protected:
    // The seed decides both the abilities and, later, the moves, as the test goes on drawing from
    // the same generator. An extra draw anywhere changes everything after it.
    RandomAbilities() : random(GetParam())
    {
        UseDemoContent();
        std::string all = R"({"id": 899999, "effect_keys": [{"effect_string": "heal,1", "targets": ["self_slot"]}],
            "properties": {"tracking_name": "x"}})";
        for (std::int32_t id = firstAbility; id < firstAbility + abilities; ++id)
            all += "," + AnyAbility(id);
        // All abilities are defined in one go before the battle begins, and the rounds then pick
        // them by id.
        Define(base::Concat(R"({"effect_defines": [)", all, "]}"));
        Logs = false;
        Start start = TenHeroes(40, 3);
        start.watched = true;
        Begin(start);
    }

    // The views returned point at the text passed in, which outlives the call because it is always
    // a literal. A temporary string would be gone. The list must not be empty, since its size is
    // the divisor.
    std::string_view Pick(std::initializer_list<std::string_view> from)
    {
        return std::data(from)[random() % from.size()];
    }
    // True once in so many draws on average; the argument must not be 0.
    bool Sometimes(int in) { return random() % in == 0; }

    // Builds one key from a random effect and target, with a filter in one of three cases and each
    // further option in one of eight. The filter is drawn even if it isn't used. Upgrade 10013
    // turns up among effects, targets, filters and requirements, so one ability can touch what
    // another one looks at.
    std::string AnyKey()
    {
        const std::string filter(Pick({R"({"type": "tags", "tags": "female"})",
            R"({"type": "stat", "stat": "str", "comparison": ">", "value": 11})",
            R"({"type": "by_seat", "seats": [1, 2, 3, 4, 5]})",
            R"({"type": "exclude_heroes", "hero_ids": [1002, 1005]})", R"({"type": "attack_type", "attack": "ranged"})",
            R"({"type": "affected_by_upgrade", "upgrade_id": 10013})", R"({"type": "no_temp_hp"})"}));
        const std::string targets(Pick({R"("adj")", R"("col")", R"("self_slot")", R"("self")", R"("next_col")",
            R"("prev_col")", R"("ahead")", R"("behind")", R"("other")", R"("all")", R"("all_slots")", R"("adj_behind")",
            R"("adj_ahead")", R"("front_col")", R"("highest_dps")", R"("active_campaign")", R"("area")",
            R"("evergreen")", R"("non_dominant_gender")", R"({"type": "by_tags", "tags": "male"})",
            R"({"type": "heroes", "hero_ids": [1003]})", R"({"type": "except_heroes", "hero_ids": [1003]})",
            R"({"type": "ostvar", "param1": 1004})", R"({"type": "ostvars_col", "param1": 1004})",
            R"({"type": "slots", "slot_ids": [0, 4, 77]})", R"({"type": "has_neighbour_with_tag", "tags": "female"})",
            R"({"type": "affected_by_upgrade", "upgrade_id": 10013})",
            R"({"type": "cascade", "cascade_type": "adj", "cascade_target_filter": {"type": "tags", "tags": "female"}})"}));
        const std::string_view key = Pick({"hero_dps_multiplier_mult,30", "health_mult,20",
            "reduce_attack_cooldown,0.1", "damage_reduction,5", "buff_ultimate,30", "heal,1",
            "increase_monster_attack_priority,1", "buff_upgrade,50,10013", "taunt,1"});
        // The compiler may choose the order in which these draws are made, so a seed is only sure
        // to give the same abilities within one build.
        return base::Concat(R"({"effect_string": ")", key, R"(", "targets": [)", targets, "]",
            Sometimes(3) ? R"(, "filter_targets": [)" + filter + "]" : "", Sometimes(8) ? R"(, "split": true)" : "",
            Sometimes(8) ? R"(, "target_dead": true)" : "", Sometimes(8) ? R"(, "target_empty_slots": true)" : "",
            Sometimes(8) ? R"(, "off_when_benched": true)" : "",
            Sometimes(8) ? R"(, "retarget_when_any_hero_slot_changed": true)" : "",
            Sometimes(8) ? R"(, "visual_effect": "greyscale")" : "", Sometimes(8) ? R"(, "active_graphic_id": 1)" : "",
            "}");
    }
    // Only what the game follows: it doesn't look at the filters of neighbours, or at a death, until somebody moves.
    std::string AnyRequirement()
    {
        // The tracked "x" is also in the list below, so it comes up in somewhat more than one of
        // three draws.
        if (Sometimes(3))
            return R"({"requirement": "num_in_formation", "greater_than": 0, "with_tracked_effect": "x"})";
        return std::string(Pick({R"({"requirement": "ostvar_adjacent", "tag": "female"})",
            R"({"requirement": "has_adjacent"})", R"({"requirement": "no_adjacent"})", R"({"requirement": "no_front"})",
            R"({"requirement": "num_in_column", "greater_than": 1})",
            R"({"requirement": "num_adjacent", "greater_than": 1})",
            R"({"requirement": "in_target", "target": "front_col"})",
            R"({"requirement": "not_in_target", "target": "front_col"})",
            R"({"requirement": "num_in_target_slots", "targets": "adj", "greater_than": 1})",
            R"({"requirement": "slot_dead", "slot_id": 2})",
            R"({"requirement": "slots_alive", "slot_ids": [0, 1, 99]})",
            R"({"requirement": "dead_hero_in_target_slots", "targets": ["adj"]})",
            R"({"requirement": "has_upgrade", "upgrade_id": 10013})",
            R"({"requirement": "hero_in_formation", "hero_id": 1003})", R"({"requirement": "formation_full"})",
            R"({"requirement": "ostvar_behind", "tag": "male"})",
            R"({"requirement": "num_in_formation", "greater_than": 0, "with_tracked_effect": "x"})"}));
    }
    std::string AnyAbility(std::int32_t id)
    {
        // There is at least one key, and each further one has an even chance, which makes two on
        // average. Requirements start from none and average one.
        std::string keys = AnyKey(), requirements;
        while (Sometimes(2))
            keys += "," + AnyKey();
        while (Sometimes(2))
            requirements += (requirements.empty() ? "" : ",") + AnyRequirement();
        // An ability that asks for the tracked "x" is never given that name itself, so it can't be
        // what keeps its own requirement fulfilled. The property "x": 1 is mere filling: the parts
        // after it begin with a comma and need something before them.
        return base::Concat(R"({"id": )", id, R"(, "effect_keys": [)", keys, "]",
            requirements.empty() ? "" : R"(, "requirements": [)" + requirements + "]", R"(, "properties": {)",
            Sometimes(2) ? R"("is_formation_ability": true)" : R"("x": 1)",
            requirements.find("tracked") == requirements.npos && Sometimes(2) ? R"(, "tracking_name": "x")" : "",
            Sometimes(4) ? R"(, "retain_on_slot_change": true)" : "", "}}");
    }

    // Writes down every key on the party, the area and the occupied slots with their heroes, one
    // line each. Keys on empty slots are not looked at.
    std::vector<std::string> Look() const
    {
        std::vector<std::string> seen;
        const auto keysOf = [&](std::string_view name, IEffectOwner& owner) {
            // Parents are left out, so a key is listed where it lies and not again for everyone
            // who inherits it. The line holds both amounts and the ability's id, so a wrong
            // strength shows up as well as a wrong place.
            for (const EffectKey* const key : owner.EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents))
                seen.push_back(base::Concat(name, " has ", key->Key(), " ", double(key->GetBaseAmount()), " -> ",
                    double(key->GetDefaultComputedAmount()), " of ", key->ParentEffect().Def().ID));
        };
        keysOf("the party", Party().GetActiveCampaignData());
        keysOf("the area", Party().Controller()->GetArea());
        for (FormationSlot* const slot : Party().Controller()->GetFormation().Slots()) {
            if (Hero* const one = slot->GetHero()) {
                keysOf(base::Concat("slot ", slot->SlotID()), *slot);
                keysOf(base::Concat("hero ", one->Def().ID), *one);
                // Overlays are no keys, so they are counted separately; otherwise a visual effect
                // left behind would go unnoticed.
                seen.push_back(
                    base::Concat("hero ", one->Def().ID, " under ", one->OverlayGraphics().size(), " overlays"));
            }
        }
        // Applying abilities again may change the order of their keys, which doesn't matter here.
        // ExpectSame also needs both lists sorted.
        std::ranges::sort(seen);
        return seen;
    }
    // Compares in both directions and counts duplicates: a line found twice before and once now is
    // reported missing once.
    void ExpectSame(const std::vector<std::string>& before, const std::vector<std::string>& now, std::string_view what)
    {
        std::vector<std::string> left, missing;
        std::ranges::set_difference(now, before, std::back_inserter(left));
        std::ranges::set_difference(before, now, std::back_inserter(missing));
        EXPECT_EQ(left, std::vector<std::string>()) << what;
        EXPECT_EQ(missing, std::vector<std::string>()) << what;
    }

    std::mt19937 random;
};

}

TEST_P(RandomAbilities, FollowWhatHappens)
{
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    const std::vector<FormationSlot*>& slots = Party().Controller()->GetFormation().Slots();
    // The fixture has already begun the battle, so monsters may have come before the waves were
    // turned off.
    Party().Controller()->GetArea().KillAllMonsters();
    Run(5);
    // Without it, requirements that ask for "x" would fail for a moment whenever the ability that brings it moves.
    const Ref<Effect> always = Apply(GetHero(1009), *OstvarsGameDataSet::Instance().GetEffectDefByID(firstAbility - 1));
    for (int round = 0; round < 20 && !HasFailure(); ++round) {
        // Taken with the lasting ability in place and before any of this round's, so it is what
        // the end of the round must get back to.
        const std::vector<std::string> before = Look();
        std::vector<Ref<Effect>> effects;
        // Collects the definitions and every move, so that a failure prints all it takes to follow
        // the round.
        std::string told;
        for (int i = 0; i < 3; ++i) { // of two heroes, so that some abilities end and begin while others look
            Hero& owner = GetHero(1001 + std::int32_t(random() % 2));
            const std::int32_t id = firstAbility + std::int32_t(random() % abilities);
            told += base::Concat("\nhero ", owner.Def().ID, ": ", Definition("effect_defines"_sym, id).Write());
            effects.push_back(Apply(owner, *OstvarsGameDataSet::Instance().GetEffectDefByID(id)));
        }
        // Each change of places leaves its opposite here. They run from last to first, as each one
        // only fits the formation its own move had left.
        std::vector<std::function<void()>> undo;
        for (int step = 0; step < 6 && !HasFailure(); ++step) {
            FormationSlot* const one = slots[random() % slots.size()];
            FormationSlot* const other = slots[random() % slots.size()];
            switch (random() % 4) {
            // Swaps get two of the four numbers and so are twice as likely as benching or killing.
            // The other slot may be empty, in which case the hero simply moves.
            case 0:
            case 1:
                if (one != other && one->GetHero()) {
                    told += base::Concat("\nswap ", one->SlotID(), " ", other->SlotID());
                    other->SwapIn(*one);
                    // Swapping the same two slots again puts them back. The pointers are captured
                    // by value, because the variables end with this step.
                    undo.push_back([=] { other->SwapIn(*one); });
                }
                break;
            case 2:
                if (Hero* const hero = one->GetHero()) {
                    told += base::Concat("\nbench ", one->SlotID());
                    one->Init(nullptr);
                    undo.push_back([=] { one->Init(hero); });
                }
                break;
            case 3:
                if (Hero* const hero = one->GetHero(); hero && hero->Alive()) {
                    told += base::Concat("\nkill ", one->SlotID());
                    // His health is restored at once, so there is nothing to undo later; the test
                    // is whether the moment of death leaves the keys as they should be.
                    hero->KillHero(true);
                    hero->SetHealth(hero->MaxHealth());
                    Party().GetActiveCampaignData().ForceDisplayValuesUpdate(); // tells "highest_dps" of it
                }
                break;
            }
            const std::vector<std::string> now = Look();
            // All abilities are taken off before the first is applied again, so none starts with
            // leftovers of the others. The result is what the keys should have been after the move
            // without any of this, and the next step goes on from there.
            for (const Ref<Effect>& effect : effects)
                effect->UnApply();
            for (const Ref<Effect>& effect : effects)
                effect->CheckRequirementsAndApply();
            // Here a line reported as left exists only after applying anew, and a missing one only
            // in what the game had made by following the move.
            ExpectSame(now, Look(), told);
        }
        while (!undo.empty()) {
            undo.back()();
            undo.pop_back();
        }
        // The exchange empties the list and hands its effects to the loop, so these references are
        // gone before the last look.
        for (const Ref<Effect>& effect : std::exchange(effects, {}))
            effect->UnApplyDestroy();
        // The moves are undone and the abilities destroyed, so any difference is something they
        // left behind or took away.
        ExpectSame(before, Look(), "afterwards" + told);
    }
    always->UnApplyDestroy();
}

// The end is not included: the seeds are 0 to 39, each with sixty abilities of its own and up to
// twenty rounds.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomAbilities, testing::Range(0, 40));
