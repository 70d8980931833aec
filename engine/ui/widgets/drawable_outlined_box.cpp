/*
 * Lines the edges of a box, or a path, with pooled drawables that blink together between two
 * frames. Each Init returns the former items to the pool, places new ones and starts the blinking;
 * an empty list of graphics leaves everything as it was. Outside the root no blinking starts, and
 * the Activated event makes up for that later.
 */
#include "engine/ui/widgets/drawable_outlined_box.h"

#include "engine/core/path.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/object_pool.h"

namespace engine
{

using ItemPool = SharedPool<Drawable, DrawableOutlinedBox>;

DrawableOutlinedBox::DrawableOutlinedBox()
{
    Events().Activated.Add(Bind<&DrawableOutlinedBox::StartBlinking>(this));
    Events().Deactivated.Add(Bind<&DrawableOutlinedBox::StopBlinking>(this));
}

void DrawableOutlinedBox::Init(std::int32_t width, std::int32_t height, std::int32_t spacing,
    std::span<const std::int32_t> graphics, std::int32_t backgroundID)
{
    if (graphics.empty())
        return;
    ClearItems();
    if (background)
        removeChild(background);
    if (backgroundID != -1) {
        background = New<Drawable>(backgroundID);
        background->SetNineRect(DefaultNineRect);
        background->SetWidth(float(width));
        background->SetHeight(float(height));
        addChildAt(background, 0);
    }
    // Clockwise; each edge begins at its corner.
    const Vector2 size{float(width), float(height)};
    // As many items as whole spacings fit: a width of 100 and a spacing of 30 give 3, which the
    // loop spreads evenly at 0, 33.3 and 66.7. The corner at 100 belongs to the next edge, so none
    // gets two items. An edge shorter than the spacing gets none.
    const std::int32_t across = width / std::max(spacing, 1), down = height / std::max(spacing, 1);
    const struct {
        std::int32_t count;
        Vector2 start, way;
    } edges[]{{across, {0, 0}, {size.x, 0}}, {down, {size.x, 0}, {0, size.y}}, {across, size, {-size.x, 0}},
        {down, {0, size.y}, {0, -size.y}}};
    for (const auto& [count, start, way] : edges)
        for (std::int32_t i = 0; i < count; ++i) {
            Drawable& item = AddItem(start + way * (float(i) / float(count)));
            // The count runs on over all four edges, so the sequence of graphics doesn't begin
            // again at a corner.
            item.LoadFromGraphicID(graphics[(items.size() - 1) % graphics.size()]);
        }
    StartBlinking();
}

void DrawableOutlinedBox::Init(Path& path, std::int32_t spacing, std::span<const std::int32_t> graphics)
{
    if (!graphics.empty())
        FollowPath(path, spacing,
            [&](Drawable& item, std::size_t n) { item.LoadFromGraphicID(graphics[n % graphics.size()]); });
}

void DrawableOutlinedBox::Init(Path& path, std::int32_t spacing, std::span<const std::string> names)
{
    if (!names.empty())
        FollowPath(
            path, spacing, [&](Drawable& item, std::size_t n) { item.LoadFromGraphicName(names[n % names.size()]); });
}

void DrawableOutlinedBox::FollowPath(
    Path& path, std::int32_t spacing, const std::function<void(Drawable&, std::size_t)>& load)
{
    ClearItems();
    // A spacing of 0 or less becomes 1, so each step asks for a move forward; only the path's own
    // state ends the loop.
    while (path.HasPath() && !path.Complete)
        load(AddItem(path.Move(float(std::max(spacing, 1)))), items.size() - 1);
    StartBlinking();
}

Drawable& DrawableOutlinedBox::AddItem(Vector2 at)
{
    const Ref<Drawable>& item = items.emplace_back(ItemPool::Instance().GetNextObject());
    item->SetPosition(at);
    addChild(item);
    return *item;
}

void DrawableOutlinedBox::ClearItems()
{
    // The list is emptied first, and each item leaves this parent before the pool can hand it to
    // another user.
    for (const Ref<Drawable>& item : std::exchange(items, {})) {
        removeChild(item);
        ItemPool::Instance().ReturnObject(item);
    }
}

void DrawableOutlinedBox::StartBlinking()
{
    if (AttachedToRoot())
        blinkTimer.Start(1, Bind<&DrawableOutlinedBox::Blink>(this));
}

void DrawableOutlinedBox::Blink()
{
    for (const Ref<Drawable>& item : items)
        item->gotoAndStop(frame);
    // Swaps 0 and 1 for the next call, which this one has to schedule itself to keep the blinking
    // going.
    frame = 1 - frame;
    blinkTimer.Start(0.5f, Bind<&DrawableOutlinedBox::Blink>(this));
}

}
