/*
 * Tests a puzzle that marks formation slots, asks for heroes with certain tags on them and rewards
 * a solved one. The fixture prepares its own hero definitions before the battle begins. The tests
 * then grant the puzzle, change the formation or add further effects, and compare which slots
 * carry which key. Solving is counted in the user's statistics when an area is completed. Tests
 * with slots run watched and unwatched, and so does the plain check of label texts.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/obuna/obuna_celestial_puzzle_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

struct Obuna : BattleParty, testing::WithParamInterface<bool> {
    Obuna()
    {
        Define(platform::ReadFile("tests/game/heroes/obuna.json").value());
        // A fourth hero is made from the first one's definition, with an id and seat of its own.
        // All four then get the tag "human", so that each can match the expression in
        // HeroesSolveIt. This must be done before Begin, which names hero 1004.
        Json another = Definition("hero_defines"_sym, 1001);
        another.Set("id"_sym, 1004);
        another.Set("seat_id"_sym, 4);
        Define(base::Concat(R"({"hero_defines": [)", another.Write(), "]}"));
        for (const std::int32_t id : {1001, 1002, 1003, 1004})
            Define(base::Concat(R"({"hero_defines": [{"id": )", id, R"(, "tags": ["human"]}]})"));
        Begin({.heroes = {{1001, 5}, {1002}, {1003}, {1004}}, .watched = GetParam()});
    }
    Hero& Own() const { return GetHero(1001); }
    Area& GetArea() const { return Party().Controller()->GetArea(); }
    Ref<Effect> Grant(std::int32_t id) { return Apply(Own(), *OstvarsGameDataSet::Instance().GetEffectDefByID(id)); }

    // Looks at keys on the slot itself, leaving parents out. The result keeps the formation's
    // order, so two results can be compared directly.
    std::vector<FormationSlot*> SlotsWith(Symbol key) const
    {
        std::vector<FormationSlot*> found;
        for (FormationSlot* const slot : Party().Controller()->GetFormation().Slots())
            if (slot->EffectKeys().HasEffect(key, ParentMode::DontIncludeParents))
                found.push_back(slot);
        return found;
    }
    void EnterArea() const
    {
        Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    }
};

}

TEST_P(Obuna, PuzzleStaysTheSame)
{
    const Ref<Effect> puzzle = Grant(1784);
    const std::vector<FormationSlot*> slots = SlotsWith("moonlit"_sym), locked = SlotsWith("dark"_sym);
    EXPECT_EQ(slots.size(), 3u);
    ASSERT_EQ(locked.size(), 1u);
    // Entering an area must not deal the puzzle again: the same slots are expected, not just as
    // many.
    EnterArea();
    EXPECT_EQ(SlotsWith("moonlit"_sym), slots);
    EXPECT_EQ(SlotsWith("dark"_sym), locked);
    const auto& handler = *puzzle->BaseEffectKey().GetActiveEffectKeyHandler<ObunaCelestialPuzzleHandler>();
    EXPECT_EQ(handler.LockedSlotExprHard(), "elf|dwarf");
    // Unlocking turns the dark slot into a moonlit one, 3 + 1 = 4, and taking the effect away must
    // lock that same slot again.
    const Ref<Effect> unlocked = Grant(92240);
    EXPECT_TRUE(SlotsWith("dark"_sym).empty());
    EXPECT_EQ(SlotsWith("moonlit"_sym).size(), 4u);
    unlocked->UnApplyDestroy();
    EXPECT_EQ(SlotsWith("dark"_sym), locked);
    const Ref<Effect> larger = Grant(92241);
    EXPECT_EQ(SlotsWith("moonlit"_sym).size(), 4u);
    Own().KillHero(false);
    // Applying and removing the unlock makes the puzzle react once more, now with its owner dead.
    // The larger puzzle must still have 4 slots.
    Grant(92240)->UnApplyDestroy();
    EXPECT_EQ(SlotsWith("moonlit"_sym).size(), 4u) << "whether she lives or not";
    larger->UnApplyDestroy();
    puzzle->UnApplyDestroy();
    EXPECT_TRUE(SlotsWith("moonlit"_sym).empty() && SlotsWith("dark"_sym).empty());
}

TEST_P(Obuna, HeroesSolveIt)
{
    const std::int32_t& solved = UserData::Instance().StatHandler().ObunaMakeEmGlow;
    const std::int32_t before = solved;
    // Asks for 100 slots, more than the formation has, so every slot is moonlit and it doesn't
    // matter where the heroes stand.
    const Ref<Effect> puzzle
        = Apply(Own(), *Json::Parse(R"({"effect_string": "obuna_celestial_puzzle", "easy_slots": 100,
        "easy_expressions": ["human"], "slot_effect": {"effect_string": "moonlit,1"}, "match_slot_effect": {"effect_string": "glow,1"}})"));
    EXPECT_EQ(SlotsWith("moonlit"_sym).size(), Party().Controller()->GetFormation().Slots().size());
    const std::size_t glowing = SlotsWith("glow"_sym).size();
    EXPECT_GE(glowing, 4u);
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(solved, before + 1);
    // Empties glowing slots until three are left, which is too few to count as solved. The list is
    // fetched anew each time, because an emptied slot no longer glows.
    for (std::size_t left = glowing; left > 3; --left)
        SlotsWith("glow"_sym).front()->Init(nullptr);
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(solved, before + 1);
    puzzle->UnApplyDestroy();
}

TEST_P(Obuna, LabelsTellTheFirstTag)
{
    // An empty or blank expression gives no text. Of two alternatives, "dps|support", one label is
    // shown and not two.
    const struct {
        std::string_view expression, text;
    } cases[] = {{"", ""}, {" ", ""}, {"dps|support", "???"}, {"female", "??? / Nonbinary"}};
    for (const auto& [expression, text] : cases)
        EXPECT_EQ(ObunaCelestialPuzzleHandler::GetTagExpressionDisplayString(expression), text) << expression;
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Obuna, testing::Bool());
