/*
 * Declares a scrolling list of posts whose entries are indices into the stream's News. Init fills
 * it, Layout measures the posts and Clear empties it. Items are lent to entries and handed back,
 * so none belongs to one post.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/display_tree.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamNewsDisplayItem;

// The posts of a stream, one below the other.
class StreamNewsPanel : public engine::Drawable
{
public:
    StreamNewsPanel();
    void Init(StreamDef& stream);
    void Layout(std::int32_t width, std::int32_t height);
    void Clear();

private:
    using Posts = engine::ScrollWindow<std::int32_t, StreamNewsDisplayItem>; // by their places

    void FillItem(StreamNewsDisplayItem& item, const std::int32_t& index);
    static void ClearItem(StreamNewsDisplayItem& item);
    void ItemGraphicLoaded();
    void PlaceItems();

    Ref<engine::Drawable> background;
    Ref<Posts> posts;
    Ref<StreamDef> stream;
    // Set in Layout and read by FillItem.
    std::int32_t itemWidth = 0;
    engine::SimpleTimer placing; // in the next pass
};

}
