/*
 * Checks that each row of the handler tables makes an inactive handler, and that a handler's Add
 * and Remove take effect only in turn.
 */
#include "game/effects/keys/active_effect_key_handler_table.h"

#include "game/effects/core/active_effect_key_handler.h"

#include <gtest/gtest.h>

using namespace game;

TEST(ActiveEffectKeyHandlerTable, MakesEveryHandler)
{
    Set<Symbol> keys;
    for (const std::span rows : {ActiveEffectKeyHandlerTable::Rows(), ActiveEffectKeyHandlerTable::RowsForData()}) {
        for (const auto& row : rows) {
            SCOPED_TRACE(row.Key.Text());
            EXPECT_TRUE(keys.Add(row.Key)) << "stands there twice";
            EXPECT_FALSE(row.Make()->Active());
        }
        // Keys must be unique within one table only; the other may use them again.
        keys.Clear();
    }
}

namespace
{

struct Recorder : ActiveEffectKeyHandler {
    std::string log;
    void AddEffect() override { log += '+'; }
    void RemoveEffect() override { log += '-'; }
};

}

TEST(ActiveEffectKeyHandler, AddsAndRemovesInTurn)
{
    Recorder handler;
    handler.Remove();
    handler.Add();
    handler.Add();
    EXPECT_TRUE(handler.Active());
    handler.Remove();
    handler.Remove();
    handler.Add();
    // The first Remove, the second Add and the repeated Remove change nothing, so they leave no
    // sign.
    EXPECT_EQ(handler.log, "+-+");
}
