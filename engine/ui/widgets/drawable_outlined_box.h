#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class Path;

// A row of small graphics round a rectangle or along a path, which blink while they are on the screen.
// Nothing in the game makes one yet.
class DrawableOutlinedBox : public Drawable
{
public:
    DrawableOutlinedBox();
    // The graphics, by id, follow each other. The spacing is at least 1; a background of -1 is none.
    void Init(std::int32_t width, std::int32_t height, std::int32_t spacing, std::span<const std::int32_t> graphics,
        std::int32_t background = -1);
    // Moves the path to its end.
    void Init(Path& path, std::int32_t spacing, std::span<const std::int32_t> graphics);
    void Init(Path& path, std::int32_t spacing, std::span<const std::string> graphicNames);

private:
    void ClearItems();
    Drawable& AddItem(Vector2 at);
    void FollowPath(Path& path, std::int32_t spacing, const std::function<void(Drawable&, std::size_t)>& load);
    void StartBlinking();
    void StopBlinking() { blinkTimer.Stop(); }
    void Blink();

    std::vector<Ref<Drawable>> items;
    Ref<Drawable> background;
    SimpleTimer blinkTimer;
    std::int32_t frame = 0;
};

}
