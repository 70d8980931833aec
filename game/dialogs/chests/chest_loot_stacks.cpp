/*
 * Groups loot entries into stacks of equal kind and decides the order of the stacks. The
 * constructor first assigns each entry to a stack in order of appearance, then gives the stacks
 * their final places, and last translates the entries to those places and counts them. Places
 * index both Representatives and Counts.
 */
#include "game/dialogs/chests/chest_loot_stacks.h"

#include "game/defs/items/rarity.h"
#include "game/user/features/chest_loot_details.h"

#include <map>

namespace game
{

namespace
{

// The properties that the items of a stack have in common.
struct Kind {
    CardType type;
    Symbol action;
    std::int32_t id; // gold: its rarity
    // Views into the entry, which must outlive the Kind. Stack::first holds on to it.
    std::string_view name, title; // of what has none of these ids, such as the components of cores
    bool operator==(const Kind&) const = default;
};

Kind KindOf(const ChestLootDetails& entry)
{
    if (entry.ChestCardType == CardType::Gold)
        return {CardType::Gold, {}, std::int32_t(entry.CardRarity), {}, {}};
    // The sum yields whichever id is set while the others are 0. So new equipment and a duplicate
    // of the same item get the same id and differ in their action, which putPartner relies on.
    if (const std::int32_t id = entry.AddLootID + entry.DisenchantLootID + entry.AddBuffID)
        return {entry.ChestCardType, entry.CardLootAction, id, {}, {}};
    return {entry.ChestCardType, entry.CardLootAction, 0, entry.CardName, entry.CardTitle};
}

}

ChestLootStacks::ChestLootStacks(const ChestLootList& loot)
{
    struct Stack {
        Kind kind;
        Ref<ChestLootDetails> first;
        std::int32_t place = -1;
    };
    std::vector<Stack> stacks; // as they are met
    std::vector<std::size_t> met; // for each entry
    for (const Ref<ChestLootDetails>& entry : loot) {
        const Kind kind = KindOf(*entry);
        const auto known = std::ranges::find(stacks, kind, &Stack::kind);
        // For a new kind this is stacks.size(), the index it gets just below. It has to be taken
        // before push_back, which may invalidate the iterator.
        met.push_back(std::size_t(known - stacks.begin()));
        if (known == stacks.end())
            stacks.push_back({kind, entry});
    }

    const auto put = [&](Stack& stack) {
        if (stack.place >= 0)
            return;
        stack.place = std::int32_t(Representatives.size());
        Representatives.push_back(stack.first);
    };
    const auto putPartner = [&](const Stack& of, Symbol action) {
        Kind kind = of.kind;
        kind.action = action;
        if (const auto partner = std::ranges::find(stacks, kind, &Stack::kind); partner != stacks.end())
            put(*partner);
    };
    // Loot of duplicate A, gold, new A gives the places 1, 2, 0: the duplicate first pulls its new
    // partner forward, and gold follows both. Stacks that were placed as a partner are skipped by
    // put when their turn comes.
    for (Stack& stack : stacks) {
        if (stack.place < 0 && stack.kind.action == "disenchant"_sym)
            putPartner(stack, "equip"_sym);
        put(stack);
        if (stack.kind.action == "equip"_sym)
            putPartner(stack, "disenchant"_sym);
    }

    Counts.resize(stacks.size());
    for (const std::size_t stack : met) {
        StackOf.push_back(stacks[stack].place);
        ++Counts[std::size_t(stacks[stack].place)];
    }
}

}
