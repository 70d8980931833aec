#pragma once

#include "base/singleton.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/node/drawable.h"

#include <deque>

namespace engine
{

// Callbacks of a frame, as a list from the newest to the oldest. Lists are never modified, so a queued event calls the
// callbacks that were there when the frame was reached.
struct Drawable::FrameCallbacks : base::Object {
    FrameCallback newest; // null if all were removed
    base::Ref<FrameCallbacks> before;

    void Tell(Drawable& node) const
    {
        if (before)
            before->Tell(node);
        newest(node);
    }
};

// State shared by all nodes; only for the sources of Drawable.
class DisplayTree : public base::Object, public base::Singleton<DisplayTree>
{
public:
    static constexpr std::int32_t MaxOrderRange = 231072; // draw order of the root

    base::Ref<Drawable> root;
    base::Ref<DrawableSettings> globalSettings = base::New<DrawableSettings>();
    bool orderStale = true;
    bool updating = false;
    bool drawn = false; // whether the last pass was drawn
    std::uint64_t frameCounter = 0;

    // Delivered at the start of the next pass.
    struct FrameEvent {
        base::Ref<Drawable> node;
        base::Ref<Drawable::FrameCallbacks> callbacks; // null: the animation is complete
        base::Identity life; // identifies the node's life, since pooled nodes are reused
    };
    std::vector<FrameEvent> queuedFrameEvents;

    // Graphics whose loading is started one after another.
    struct LoadData {
        base::Weak<Drawable> node;
        base::Ref<GraphicDef> graphic;
        std::int32_t width;
        std::int32_t height;
    };
    std::deque<LoadData> loadQueue;

    std::vector<base::Ref<LiveEffectSet>> drawnEffects; // in this frame, inner nodes first
    void UpdateDrawnEffects(float timeElapsed);
};

}
