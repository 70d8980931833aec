#pragma once

#include "base/singleton.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/node/drawable.h"

#include <deque>

namespace engine
{

// What is called when a frame is reached: a list from the newest back. It is never changed, so one that waits to be
// told is as it was when its frame was reached.
struct Drawable::FrameCallbacks : base::Object {
    FrameCallback newest; // none where all have left
    base::Ref<FrameCallbacks> before;

    void Tell(Drawable& node) const
    {
        if (before)
            before->Tell(node);
        newest(node);
    }
};

// What the nodes share, for their own sources.
class DisplayTree : public base::Object, public base::Singleton<DisplayTree>
{
public:
    static constexpr std::int32_t MaxOrderRange = 231072; // the root's place in the order of drawing

    base::Ref<Drawable> root;
    base::Ref<DrawableSettings> globalSettings = base::New<DrawableSettings>();
    bool orderStale = true;
    bool updating = false;
    bool drawn = false; // whether the last pass was
    std::uint64_t frameCounter = 0;

    // Told at the beginning of the next pass.
    struct FrameEvent {
        base::Ref<Drawable> node;
        base::Ref<Drawable::FrameCallbacks> callbacks; // none: its animation is complete
        base::Identity life; // of the node, which may have been pooled and lent again since
    };
    std::vector<FrameEvent> queuedFrameEvents;

    // Graphics that begin to load one after another.
    struct LoadData {
        base::Weak<Drawable> node;
        base::Ref<GraphicDef> graphic;
        std::int32_t width;
        std::int32_t height;
    };
    std::deque<LoadData> loadQueue;

    std::vector<base::Ref<LiveEffectSet>> drawnEffects; // in this frame, inner ones first
    void UpdateDrawnEffects(float timeElapsed);
};

}
