/*
 * Turns the name of a target into the slots it stands for. ProcessTargetsFromKey bundles the def,
 * the live formation, an optional base slot and the parameters into a Question, and Resolve looks
 * the name up in the table of Targets() and calls the resolver found there. Many resolvers just
 * filter the slots through Question::Take; RandomSlot goes back to Resolve for the names in its
 * parameters. IsFormationTarget and NeedsBaseSlot read the same table, so a new entry takes effect
 * in all of them.
 */
#include "base/random.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

using Found = std::vector<FormationSlotDef*>;

// The context in which a target's name is resolved. The base slot may be none.
struct Question {
    // Holds references and a bare pointer, so a Question must not outlive the call it was made
    // for.
    const FormationDef& def;
    Formation& formation;
    FormationSlotDef* base;
    const Json& parameters;

    // Tests each slot once, so the result has no duplicates and keeps the order of Slots.
    template <class Test>
    Found Take(const Test& test) const
    {
        Found found;
        for (const Ref<FormationSlotDef>& slot : def.Slots)
            if (test(*slot))
                found.push_back(slot);
        return found;
    }
};

// Columns from the base slot's: −1 is the next one to the front. Nothing for a slot without a column.
template <std::int32_t... Ways>
Found ColumnsAt(const Question& ask)
{
    // A base column of −1 plus a way of 1 would otherwise select column 0, the front.
    if (!ask.base || ask.base->Column < 0)
        return {};
    // The fold compares with each way in turn: ColumnsAt<-1, 1> from column 2 takes columns 1 and
    // 3. The base's own column comes along only if 0 is among the ways.
    return ask.Take([&](const FormationSlotDef& slot) { return ((slot.Column == ask.base->Column + Ways) || ...); });
}

template <std::int32_t... Ways>
Found SelfAndColumnsAt(const Question& ask)
{
    if (!ask.base || ask.base->Column < 0)
        return {};
    return ask.Take([&](const FormationSlotDef& slot) {
        // The base slot is recognised by its address, so the others in its column stay out unless
        // 0 is among the ways.
        return &slot == ask.base || ((slot.Column == ask.base->Column + Ways) || ...);
    });
}

// What Beyond adds to the columns on the chosen side: nothing, the base slot alone, or its whole
// column.
enum class With { Nothing, Self, Column };

// All columns before (−1) or behind (1) the base slot's.
template <std::int32_t Way, With with = With::Nothing>
Found Beyond(const Question& ask)
{
    if (!ask.base || ask.base->Column < 0)
        return {};
    return ask.Take([&](const FormationSlotDef& slot) {
        // Multiplying by Way makes the wanted side positive: from column 2 with Way −1, column 0
        // gives −2 * −1 = 2 and passes, while column 3 gives −1 and doesn't.
        return (slot.Column - ask.base->Column) * Way > 0 || (with == With::Self && &slot == ask.base)
            || (with == With::Column && slot.Column == ask.base->Column);
    });
}

Found OtherColumns(const Question& ask)
{
    // Unlike in ColumnsAt, a base slot without a column is accepted and gets the slots that have
    // one. "non_col" checks the column before calling this.
    if (!ask.base)
        return {};
    return ask.Take([&](const FormationSlotDef& slot) { return slot.Column != ask.base->Column; });
}

// Follows the order of the base's own list, not that of Slots. Ids that the formation doesn't have
// are dropped.
Found Adjacent(const Question& ask)
{
    Found found;
    if (ask.base)
        for (const std::int32_t id : ask.base->Adjacent)
            if (FormationSlotDef* const slot = ask.def.SlotByID(id))
                found.push_back(slot);
    return found;
}

template <std::int32_t Way>
Found AdjacentColumn(const Question& ask)
{
    // Without a base slot this is empty, so the test below never runs and never reads through the
    // missing pointer.
    Found found = Adjacent(ask);
    std::erase_if(found, [&](const FormationSlotDef* slot) { return slot->Column != ask.base->Column + Way; });
    return found;
}

// Looks only at the base's list. Adjacency goes one way, so swapping the arguments can change the
// answer.
bool IsAdjacent(const FormationSlotDef& base, const FormationSlotDef& slot)
{
    return std::ranges::find(base.Adjacent, slot.ID) != base.Adjacent.end();
}

// The columns by number, each in the order of the slots.
std::vector<Found> ColumnsOf(const FormationDef& def)
{
    std::vector<Found> columns;
    for (std::int32_t number = def.LowestColumn; number <= def.HighestColumn; ++number) {
        Found column;
        for (const Ref<FormationSlotDef>& slot : def.Slots)
            if (slot->Column == number)
                column.push_back(slot);
        // Numbers without slots are left out, since Highest and Lowest dereference what they find
        // and need at least one slot.
        if (!column.empty())
            columns.push_back(std::move(column));
    }
    return columns;
}

// Rows grow with y, so the least row is the top of a column. On a tie the slot listed first wins,
// here and in Lowest.
FormationSlotDef* Highest(const Found& column)
{
    return *std::ranges::min_element(column, {}, &FormationSlotDef::Row);
}

FormationSlotDef* Lowest(const Found& column)
{
    return *std::ranges::max_element(column, {}, &FormationSlotDef::Row);
}

// One slot per column. A column with a single slot gives the same one here and in LowestOfColumns.
Found HighestOfColumns(const Question& ask)
{
    Found found;
    for (const Found& column : ColumnsOf(ask.def))
        found.push_back(Highest(column));
    return found;
}

Found LowestOfColumns(const Question& ask)
{
    Found found;
    for (const Found& column : ColumnsOf(ask.def))
        found.push_back(Lowest(column));
    return found;
}

// Takes what lies between the ends: rows 0, 2 and 4 leave the slot in row 2, and a column with a
// single slot leaves nothing.
Found InnerOfColumns(const Question& ask)
{
    Found found;
    for (const Found& column : ColumnsOf(ask.def))
        std::ranges::copy_if(column, std::back_inserter(found),
            [&](FormationSlotDef* slot) { return slot != Highest(column) && slot != Lowest(column); });
    return found;
}

Found Edge(const Question& ask)
{
    return ask.Take([&](const FormationSlotDef& slot) {
        // Not checked for null because FormationDef::ReadData enters the edges for the column of
        // each slot, including column −1.
        const auto* const edges = ask.def.ColumnYEdges.Find(slot.Column);
        return slot.Column == ask.def.LowestColumn || slot.Column == ask.def.HighestColumn || slot.ID == edges->first
            || slot.ID == edges->second;
    });
}

Found FrontWithHeroes(const Question& ask)
{
    // If there is no such column the optional is empty and equals no number, so nothing is taken.
    const std::optional<std::int32_t> front = ask.formation.GetFrontmostTargetableColumn();
    return ask.Take([&](const FormationSlotDef& slot) { return slot.Column == front; });
}

Found RandomRow(const Question& ask)
{
    // Drawn once before the filter, so all slots are compared with the same row. Without a hero to
    // pick the result is empty.
    const FormationSlot* const one = ask.formation.GetRandomSlotWithHero(true);
    return one ? ask.Take([&](const FormationSlotDef& slot) { return slot.Row == one->SlotDef()->Row; }) : Found();
}

Found Snowflake(const Question& ask)
{
    if (!ask.base || ask.base->Column < 0)
        return {};
    return ask.Take([&](const FormationSlotDef& slot) {
        const Vector2 way = slot.Location - ask.base->Location;
        // Besides the base's column this takes the diagonals that go 10 along for each 20 across:
        // an offset of (40, −20) passes as 20 * 2 == 40, one of (40, 10) doesn't. Locations are
        // whole numbers, so the floats compare exactly.
        return &slot != ask.base && (slot.Column == ask.base->Column || std::abs(way.y) * 2 == std::abs(way.x));
    });
}

Found ByDistance(const Question& ask)
{
    Found found;
    if (!ask.base || !ask.parameters.Has("distance"_sym))
        return found;
    const std::int32_t wanted = SafeRead::Int(ask.parameters, "distance"_sym);
    // With the default, "distance" is an upper limit: 2 takes everything up to two steps away, and
    // the base slot at 0 unless "self" is false.
    const auto comparison = engine::Utils::GetComparisonOp(SafeRead::GetString(ask.parameters, "comparison"_sym, "<="));
    const bool withSelf = SafeRead::Bool(ask.parameters, "self"_sym, true);
    // Unreachable slots have no entry here, so even a "greater than" comparison leaves them out.
    for (const auto& [slot, steps] : ask.def.GetSlotDistances(*ask.base))
        if ((withSelf || slot != ask.base) && engine::Utils::MakeComparison(steps, comparison, wanted))
            found.push_back(slot);
    return found;
}

Found FarthestAway(const Question& ask)
{
    Found found;
    if (!ask.base)
        return found;
    const FormationDef::Distances& distances = ask.def.GetSlotDistances(*ask.base);
    // The greatest distance is taken over all reachable slots, with or without a hero. If the
    // farthest ones are empty or hold only escorts the result is empty; nearer slots aren't tried.
    std::int32_t most = 0;
    for (const auto& [slot, steps] : distances)
        most = std::max(most, steps);
    for (const auto& [slot, steps] : distances) {
        const Hero* const hero = steps == most ? ask.formation.GetHeroBySlotID(slot->ID) : nullptr;
        if (hero && !hero->IsEscort())
            found.push_back(slot);
    }
    return found;
}

Found ByPixelDistance(const Question& ask)
{
    if (!ask.base || !ask.parameters.Has("distance"_sym))
        return {};
    const float wanted = SafeRead::Float(ask.parameters, "distance"_sym);
    const float scaleX = SafeRead::Float(ask.parameters, "scale_x"_sym, 1),
                scaleY = SafeRead::Float(ask.parameters, "scale_y"_sym, 1);
    return ask.Take([&](const FormationSlotDef& slot) {
        const Vector2 way = slot.Location - ask.base->Location;
        // Measured in the units of Location, before the scale of the battlefield. An offset of
        // (30, 40) is 50 away, or 30 with a scale_y of 0, which makes the test ignore height.
        return std::hypot(way.x * scaleX, way.y * scaleY) <= wanted;
    });
}

Found BetweenHeroes(const Question& ask)
{
    const FormationSlot* const dragging = ask.formation.DraggingSlot();
    const Hero* const dragged = dragging ? dragging->GetHero() : nullptr;
    // A dragged hero stands where it may be dropped.
    const auto slotOf = [&](Symbol key) {
        const std::int32_t heroID = SafeRead::Int(ask.parameters, key, -1);
        // The slot the hero is dragged from is passed over in favour of the base slot; without a
        // base slot the hero has no place, and −1 says so.
        if (dragged && dragged->Def().ID == heroID)
            return ask.base ? ask.base->ID : -1;
        const FormationSlot* const slot = ask.formation.GetSlotByHeroID(heroID);
        return slot ? slot->SlotID() : -1;
    };
    // With −1 for either hero, IsSlotOnPath finds no slot and refuses everything, so the result is
    // empty. The same goes for two equal ids.
    const std::int32_t first = slotOf("first_hero"_sym), second = slotOf("second_hero"_sym);
    const bool inclusive = SafeRead::Bool(ask.parameters, "inclusive"_sym);
    return ask.Take([&](const FormationSlotDef& slot) {
        // IsSlotOnPath accepts both ends of the path, so they have to be removed here unless
        // "inclusive" is set.
        return (inclusive || (slot.ID != first && slot.ID != second)) && ask.def.IsSlotOnPath(first, second, slot.ID);
    });
}

Found ByExpression(const Question& ask)
{
    const Ref<engine::MiniExpr> expression
        = engine::MiniEval::Compile(SafeRead::GetString(ask.parameters, "if_expr"_sym));
    // One context serves all slots. The parameters go in once, before the loop, and the three
    // numbers of the slot are written again before each evaluation.
    engine::MiniContext context;
    engine::MiniUtils::TryInitFieldsFromDict(context, *expression, ask.parameters);
    return ask.Take([&](const FormationSlotDef& slot) {
        context.Write("num_adj_slots"_sym, double(slot.Adjacent.size()));
        context.Write("row"_sym, double(slot.Row));
        context.Write("col"_sym, double(slot.Column));
        return static_cast<bool>(expression->Invoke(context));
    });
}

// Declared ahead because RandomSlot calls it, while the table it reads contains RandomSlot.
Found Resolve(const Question& ask, Symbol key);

// With the same parameters a random slot among random slots would have no end.
Found ResolveOther(const Question& ask, Symbol key)
{
    return key == "random_slot"_sym ? Found() : Resolve(ask, key);
}

// The same slot as long as the party's seed stays, and what else is named from there.
Found RandomSlot(const Question& ask)
{
    const std::int32_t seed = ask.formation.GameController().GameInstance().StatHandler().StaticRandomSeed;
    // Added as unsigned numbers, which wrap around, since overflow of a signed sum is undefined:
    // 2147483647 + 1 becomes −2147483648.
    base::SeededRandom random(
        static_cast<std::int32_t>(std::uint32_t(seed) + std::uint32_t(SafeRead::Int(ask.parameters, "seed"_sym))));
    Found choice;
    if (ask.parameters.Has("within"_sym)) {
        // A slot named by several keys is entered once, so it doesn't get a greater chance. The
        // order of the keys matters, as the draw is an index into this list.
        for (const Symbol key : SafeRead::ListSymbol(ask.parameters, "within"_sym))
            for (FormationSlotDef* const slot : ResolveOther(ask, key))
                if (std::ranges::find(choice, slot) == choice.end())
                    choice.push_back(slot);
        // Applies only to a choice limited by "within". Slots without a hero remain in the choice.
        if (!SafeRead::Bool(ask.parameters, "can_target_escorts"_sym))
            std::erase_if(choice, [&](const FormationSlotDef* slot) {
                const Hero* const hero = ask.formation.GetHeroBySlotID(slot->ID);
                return hero && hero->IsEscort();
            });
    } else
        choice.assign(ask.def.Slots.begin(), ask.def.Slots.end());
    // An empty choice has no index to draw.
    if (choice.empty())
        return {};
    FormationSlotDef* const chosen = choice[std::size_t(random.Next(0, static_cast<std::int32_t>(choice.size())))];
    Found found;
    // The chosen slot becomes the base for these names, so "adj" means its neighbours. They come
    // first and the chosen slot last, and a slot may appear more than once.
    for (const Symbol key : SafeRead::ListSymbol(ask.parameters, "include"_sym)) {
        const Found more = ResolveOther({ask.def, ask.formation, chosen, ask.parameters}, key);
        found.insert(found.end(), more.begin(), more.end());
    }
    found.push_back(chosen);
    return found;
}

// Makes a plain function pointer of a test, as Meaning stores one. The unary plus converts only a
// lambda without captures, so the test is passed for its type alone and built again inside with
// Test(); it can't have captures either.
template <class Test>
constexpr auto Where(Test)
{
    return +[](const Question& ask) {
        return ask.Take([&](const FormationSlotDef& slot) { return Test()(ask, slot); });
    };
}

// Like Where, but gives nothing without a base slot, so tests passed to it may dereference
// ask.base unchecked.
template <class Test>
constexpr auto FromBase(Test)
{
    return +[](const Question& ask) {
        return ask.base ? ask.Take([&](const FormationSlotDef& slot) { return Test()(ask, slot); }) : Found();
    };
}

// Only informs callers through NeedsBaseSlot. Resolve doesn't enforce it, so resolvers have to
// cope with a missing base slot themselves.
enum class Base { Needed, NotNeeded };

struct Meaning {
    Found (*resolve)(const Question&);
    // Entries in the table that leave this out count as needing a base slot.
    Base base = Base::Needed;
};

using Slot = const FormationSlotDef&;
using Ask = const Question&;

// Built on the first call and kept, so pointers to its entries stay valid.
const Dictionary<Symbol, Meaning>& Targets()
{
    static const Dictionary<Symbol, Meaning> targets{
        {"all_slots"_sym, {Where([](Ask, Slot) { return true; }), Base::NotNeeded}},
        {"self_slot"_sym, {FromBase([](Ask ask, Slot slot) { return &slot == ask.base; })}},
        {"other"_sym, {Where([](Ask ask, Slot slot) { return &slot != ask.base; })}},

        {"col"_sym, {ColumnsAt<0>}},
        {"next_col"_sym, {ColumnsAt<-1>}},
        {"prev_col"_sym, {ColumnsAt<1>}},
        {"prev_and_next_col"_sym, {ColumnsAt<-1, 1>}},
        {"col_and_next_col"_sym, {ColumnsAt<0, -1>}},
        {"col_and_prev_col"_sym, {ColumnsAt<0, 1>}},
        {"next_two_col"_sym, {ColumnsAt<-1, -2>}},
        {"next_three_col"_sym, {ColumnsAt<-1, -2, -3>}},
        {"prev_two_col"_sym, {ColumnsAt<1, 2>}},
        {"prev_three_col"_sym, {ColumnsAt<1, 2, 3>}},
        {"self_and_next_col"_sym, {SelfAndColumnsAt<-1>}},
        {"self_and_prev_col"_sym, {SelfAndColumnsAt<1>}},
        {"self_and_behind_and_ahead"_sym, {[](Ask ask) {
             // Only the two neighbouring columns, not all before and behind; the base slot is put
             // last.
             Found found = ColumnsAt<-1, 1>(ask);
             if (ask.base && ask.base->Column >= 0)
                 found.push_back(ask.base);
             return found;
         }}},
        {"ahead"_sym, {Beyond<-1>}},
        {"behind"_sym, {Beyond<1>}},
        {"col_and_ahead"_sym, {Beyond<-1, With::Column>}},
        {"col_and_behind"_sym, {Beyond<1, With::Column>}},
        {"self_and_ahead"_sym, {Beyond<-1, With::Self>}},
        {"self_and_behind"_sym, {Beyond<1, With::Self>}},
        {"non_col"_sym, {[](Ask ask) { return ask.base && ask.base->Column >= 0 ? OtherColumns(ask) : Found(); }}},
        {"other_columns"_sym, {OtherColumns}},
        {"within_x_columns"_sym, {FromBase([](Ask ask, Slot slot) {
             // With num_cols 1 and the base in column 2 this takes columns 1 to 3. Without the
             // parameter nothing matches.
             return ask.parameters.Has("num_cols"_sym)
                 && std::abs(slot.Column - ask.base->Column) <= SafeRead::Int(ask.parameters, "num_cols"_sym);
         })}},
        {"col_and_back_x"_sym, {FromBase([](Ask ask, Slot slot) {
             // Counts from the back: with HighestColumn 5 and num_back_cols 2 the columns above 3
             // pass, which are 4 and 5, besides the base's own.
             return ask.parameters.Has("num_back_cols"_sym)
                 && (slot.Column == ask.base->Column
                     || slot.Column > ask.def.HighestColumn - SafeRead::Int(ask.parameters, "num_back_cols"_sym));
         })}},

        {"front_column"_sym, {Where([](Ask, Slot slot) { return slot.Column == 0; }), Base::NotNeeded}},
        {"front_2_columns"_sym, {Where([](Ask, Slot slot) { return slot.Column < 2; }), Base::NotNeeded}},
        {"front_3_columns"_sym, {Where([](Ask, Slot slot) { return slot.Column < 3; }), Base::NotNeeded}},
        {"back_column"_sym,
            {Where([](Ask ask, Slot slot) { return slot.Column == ask.def.HighestColumn; }), Base::NotNeeded}},
        {"back_2_columns"_sym,
            {Where([](Ask ask, Slot slot) { return slot.Column >= ask.def.HighestColumn - 1; }), Base::NotNeeded}},
        {"back_3_columns"_sym,
            {Where([](Ask ask, Slot slot) { return slot.Column >= ask.def.HighestColumn - 2; }), Base::NotNeeded}},
        {"middle_columns"_sym,
            {Where([](Ask ask, Slot slot) { return slot.Column != 0 && slot.Column != ask.def.HighestColumn; }),
                Base::NotNeeded}},
        {"col_num"_sym,
            {Where([](Ask ask, Slot slot) {
                 // The check for the key keeps a missing number from being read as a column.
                 return ask.parameters.Has("column"_sym) && slot.Column == SafeRead::Int(ask.parameters, "column"_sym);
             }),
                Base::NotNeeded}},
        {"front"_sym, {FrontWithHeroes}},
        {"edge"_sym, {Edge, Base::NotNeeded}},
        {"col_top"_sym, {HighestOfColumns, Base::NotNeeded}},
        {"col_bottom"_sym, {LowestOfColumns, Base::NotNeeded}},

        // The top row is the one with the greatest y, the top of a column its slot with the least.
        {"top_row"_sym, {Where([](Ask ask, Slot slot) { return slot.Row == ask.def.TopRow; }), Base::NotNeeded}},
        {"bottom_row"_sym, {Where([](Ask ask, Slot slot) { return slot.Row == ask.def.BottomRow; }), Base::NotNeeded}},
        {"random_row"_sym, {RandomRow, Base::NotNeeded}},
        {"top_row_of_each_column"_sym, {HighestOfColumns, Base::NotNeeded}},
        {"bottom_row_of_each_column"_sym, {LowestOfColumns, Base::NotNeeded}},
        {"not_top_or_bottom_row_of_each_column"_sym, {InnerOfColumns, Base::NotNeeded}},

        {"adj"_sym, {Adjacent}},
        {"self_and_adj"_sym, {[](Ask ask) {
             // A slot isn't expected in its own adjacency list, so the base is added by hand, at
             // the end.
             Found found = Adjacent(ask);
             if (ask.base)
                 found.push_back(ask.base);
             return found;
         }}},
        {"adj_ahead"_sym, {AdjacentColumn<-1>}},
        {"adj_behind"_sym, {AdjacentColumn<1>}},
        {"adj_above_and_below"_sym, {FromBase([](Ask ask, Slot slot) {
             // Both conditions are needed: neighbours may stand in other columns, and a column may
             // hold slots that aren't neighbours.
             return slot.Column == ask.base->Column && IsAdjacent(*ask.base, slot);
         })}},
        {"non_adj"_sym,
            {FromBase([](Ask ask, Slot slot) { return &slot != ask.base && !IsAdjacent(*ask.base, slot); })}},
        {"snowflake"_sym, {Snowflake}},
        {"distance"_sym, {ByDistance}},
        {"farthest_away"_sym, {FarthestAway}},
        {"pixel_distance"_sym, {ByPixelDistance}},
        {"by_paths_between"_sym, {BetweenHeroes}},
        {"slot_if_expr"_sym, {ByExpression, Base::NotNeeded}},
        {"random_slot"_sym, {RandomSlot, Base::NotNeeded}},
    };
    return targets;
}

Found Resolve(const Question& ask, Symbol key)
{
    // A name without an entry gives an empty list, not an error. That includes "cascade", which
    // IsFormationTarget accepts.
    const Meaning* const target = Targets().Find(key);
    return target ? target->resolve(ask) : Found();
}

}

std::vector<FormationSlotDef*> FormationDef::ProcessTargetsFromKey(
    Formation& formation, Symbol key, FormationSlotDef* baseSlot, const Json& parameters)
{
    return Resolve({*this, formation, baseSlot, parameters}, key);
}

bool FormationDef::IsFormationTarget(Symbol target)
{
    // Effects resolve "cascade" themselves, and take "front" for the front of the monsters.
    return target == "cascade"_sym || (target != "front"_sym && Targets().Contains(target));
}

bool FormationDef::NeedsBaseSlot(Symbol name)
{
    // Unknown names count as needing a base slot. "all" has no entry in the table, so it is
    // exempted by name.
    const Meaning* const target = Targets().Find(name);
    return name != "all"_sym && (!target || target->base == Base::Needed);
}

bool FormationDef::BaseSlotIsOK(const FormationSlotDef* slot, Symbol target)
{
    // Checks only that a slot is there when the target needs one, not whether the target will find
    // anything from it.
    return slot || !NeedsBaseSlot(target);
}

bool FormationDef::BaseSlotIsOK(const FormationSlot* slot, Symbol target)
{
    // Passes a missing slot on as a missing def, so both overloads follow the same rule.
    return BaseSlotIsOK(slot ? slot->SlotDef() : nullptr, target);
}

const Set<Symbol>& FormationDef::NoBaseSlotRequirements()
{
    // Made on the first call and shared afterwards, so the returned reference stays valid.
    static const Set<Symbol> names{"hero_in_formation"_sym, "hero_not_in_formation"_sym, "num_in_formation"_sym,
        "formation_full"_sym, "formation_not_full"_sym};
    return names;
}

}
