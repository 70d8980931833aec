/*
 * Ties a buff's definition to a count and reports a fixed size, so that a row can place it
 * whatever its graphic measures.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Potions of a kind, with their number.
class BuffItem : public engine::Drawable
{
public:
    static constexpr float FixedSize = 50;

    explicit BuffItem(BuffDef& buff);
    BuffDef& Def() const { return *def; }
    std::int32_t Count() const { return count; }
    void SetCount(std::int32_t to);
    float Width() const override { return FixedSize; }
    float Height() const override { return FixedSize; }

private:
    // Set from a reference, so Def can dereference it without a test.
    Ref<BuffDef> def;
    std::int32_t count = 1;
    Ref<engine::Drawable> countText;
};

}
