/*
 * Feeds target keys to a hand-made formation of ten slots and compares the ids that come back with
 * an expected string. The fixture's helper looks up the base slot, parses the parameters and asks
 * the definition; the test fills that definition once and then walks through a table of cases.
 * Since ids are joined in the order returned, the order of the targets is checked too.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "tests/game/battle/battle_party.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

class FormationTargets : public BattleParty
{
protected:
    // The slots that a target means, by their ids: "1 2 3".
    std::string Slots(std::string_view key, std::int32_t base, std::string_view parameters = "{}")
    {
        std::string slots;
        // A base of -1 matches no slot, so such a case asks for targets without a base.
        for (const FormationSlotDef* const slot : def->ProcessTargetsFromKey(Party().Controller()->GetFormation(),
                 Symbol(key), def->SlotByID(base), Json::Parse(parameters).value()))
            slots += base::Concat(slots.empty() ? "" : " ", slot->ID);
        return slots;
    }

    // Empty until ReadData fills it, which must happen before Slots is called.
    const Ref<FormationDef> def = New<FormationDef>();
};

TEST_F(FormationTargets, NameSlotsAroundOne)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    // The data holds no ids: a slot's id is its place in this list, counted from 0. Column 0 is
    // the front.
    def->ReadData(Json::Parse(R"({"formation": [
        {"x": 60, "y": 30, "col": 0, "adj": [1, 2]}, {"x": 40, "y": 20, "col": 1, "adj": [0, 2, 3, 4]},
        {"x": 40, "y": 40, "col": 1, "adj": [0, 1, 4, 5]}, {"x": 20, "y": 10, "col": 2, "adj": [1, 4, 6, 7]},
        {"x": 20, "y": 30, "col": 2, "adj": [1, 2, 3, 5, 7, 8]}, {"x": 20, "y": 50, "col": 2, "adj": [2, 4, 8, 9]},
        {"x": 0, "y": 0, "col": 3, "adj": [3, 7]}, {"x": 0, "y": 20, "col": 3, "adj": [3, 4, 6, 8]},
        {"x": 0, "y": 40, "col": 3, "adj": [4, 5, 7, 9]}, {"x": 0, "y": 60, "col": 3, "adj": [5, 8]}]})")
            .value());
    // From slot 0, slots 1 and 2 are one step away, 3 to 5 two and 6 to 9 three, so a distance of
    // ">=" 3 gives 6 to 9. The random_slot case is predictable because front_column holds slot 0
    // alone; "include" puts its neighbours 1 and 2 before it.
    const struct {
        std::string_view key;
        std::int32_t base;
        std::string_view slots;
        std::string_view parameters = "{}";
    } cases[] = {
        {"behind", 4, "6 7 8 9"},
        {"ahead", 4, "0 1 2"},
        {"col_and_ahead", 4, "0 1 2 3 4 5"},
        {"self_and_ahead", 4, "0 1 2 4"},
        {"next_col", 4, "1 2"},
        {"prev_col", 4, "6 7 8 9"},
        {"next_three_col", 9, "0 1 2 3 4 5"},
        {"self_and_behind_and_ahead", 1, "0 3 4 5 1"},
        {"adj_ahead", 4, "1 2"},
        {"adj_behind", 4, "7 8"},
        {"adj_above_and_below", 4, "3 5"},
        {"snowflake", 4, "1 2 3 5 7 8"},
        {"top_row", -1, "9"},
        {"bottom_row", -1, "6"},
        {"top_row_of_each_column", -1, "0 1 3 6"},
        {"bottom_row_of_each_column", -1, "0 2 5 9"},
        {"not_top_or_bottom_row_of_each_column", -1, "4 7 8"},
        {"edge", -1, "0 1 2 3 5 6 7 8 9"},
        {"middle_columns", -1, "1 2 3 4 5"},
        {"distance", 0, "0 1 2", R"({"distance": 1})"},
        {"distance", 0, "1 2", R"({"distance": 1, "self": false})"},
        {"distance", 0, "6 7 8 9", R"({"distance": 3, "comparison": ">="})"},
        {"distance", 0, ""},
        {"slot_if_expr", -1, "1 2 3 5", R"({"if_expr": "num_adj_slots == wanted && col < 3", "wanted": 4})"},
        {"random_slot", -1, "1 2 0", R"({"within": ["front_column"], "include": ["adj"]})"},
        {"random_slot", -1, "", R"({"within": ["random_slot"]})"}, // it names itself: no endless recursion
        {"adj", -1, ""},
        {"nowhere", 4, ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Slots(c.key, c.base, c.parameters), c.slots) << c.key << " of " << c.base;
}

}
