/*
 * Shows pooled copies of one graphic as a heap. Init fetches the copies and counts those still
 * loading; when the count falls to zero, the waiting callback runs. Layout splits the copies into
 * rows, places them and makes them children, so before it nothing is seen.
 */
#include "engine/ui/widgets/graphic_stack_display.h"

namespace engine
{

void GraphicStackDisplay::Init(std::int32_t graphicID, std::int32_t count)
{
    Clear();
    for (std::int32_t i = 0; i < count; ++i) {
        const Ref<Drawable>& copy = copies.emplace_back(GetPoolDrawable());
        copy->LoadFromGraphicID(graphicID);
        if (copy->Loaded())
            continue;
        ++loading;
        copy->OnGraphicReady.Add(Bind<&GraphicStackDisplay::GraphicReady>(this));
        // A failed graphic counts as done too, or one missing picture would hold the callback back
        // for good.
        copy->OnGraphicFailed.Add(Bind<&GraphicStackDisplay::GraphicReady>(this));
    }
}

void GraphicStackDisplay::Clear()
{
    loading = 0;
    for (const Ref<Drawable>& copy : std::exchange(copies, {})) {
        copy->RemoveFromParent();
        ReturnPoolDrawable(copy);
    }
}

void GraphicStackDisplay::GraphicReady()
{
    // A call that comes once the count is 0, as after Clear, is ignored.
    if (loading > 0 && --loading == 0)
        whenReady.CallOnce();
}

void GraphicStackDisplay::DoWhenAllGraphicsReady(Callback<void()> callback)
{
    if (loading == 0)
        callback();
    else
        whenReady = std::move(callback);
}

// Each row has fewer than the one below. The pile grows by rounds from the bottom: one more for each row, and a new row
// on top whenever a round has reached the top and there is room.
std::vector<std::int32_t> GraphicStackDisplay::GetRowAmounts(std::int32_t count)
{
    // For 6 the rows go 1, 2, 3, then 3 and 2, then 4 and 2. A new row needs a top row of at least
    // the number of rows plus 2, and starts with one less than that, or with what is left.
    std::vector<std::int32_t> rows;
    for (std::size_t row = 0; count > 0;) {
        if (row < rows.size()) {
            ++rows[row++];
            --count;
        } else if (!rows.empty() && rows.back() < std::int32_t(row) + 2) {
            row = 0;
        } else {
            const std::int32_t added = std::min(rows.empty() ? 1 : rows.back() - 1, count);
            rows.push_back(added);
            count -= added;
            row = 0;
        }
    }
    return rows;
}

void GraphicStackDisplay::Layout(float spacing)
{
    if (copies.empty())
        return;
    const std::vector<std::int32_t> rows = GetRowAmounts(std::int32_t(copies.size()));
    const Vector2 each = copies.front()->Size();
    TotalWidth = each.x + spacing * float(rows.front() - 1);
    TotalHeight = each.y + spacing * float(rows.size() - 1);
    // The lowest row comes first: two rows at spacing 10 get y 5 and -5, and three copies in a row
    // get x -10, 0 and 10.
    float y = (TotalHeight - each.y) / 2;
    std::size_t next = 0;
    for (const std::int32_t count : rows) {
        for (std::int32_t i = 0; i < count; ++i) {
            copies[next]->SetPosition({spacing * (float(i) - float(count - 1) / 2), y});
            addChild(copies[next++]);
        }
        y -= spacing;
    }
}

}
