#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

// A field of the node's owner. Tells what a node is while the pointer is over it or its children, and is gone with the
// node.
class HoverTip : public base::Object
{
public:
    explicit HoverTip(engine::Drawable& node, ToolTipPosition position = ToolTipPosition::Above);
    HoverTip(const HoverTip&) = delete;
    void SetText(std::string_view description); // empty: no tooltip
    Callback<void(ToolTipData&)> OnShow; // fills it instead, each time
    Callback<bool()> MayShow; // asked each time, if set
    ToolTipPosition Position; // of the next showing; OnShow may still change it
    bool HasArrow = false; // that points at the node
    bool CentresText = false;

    void Show(); // for gamepads
    void Hide(); // for gamepads
    bool IsShown() const { return isPointedAt && HasContents(); }

private:
    bool HasContents() const { return (OnShow || !text.empty()) && (!MayShow || MayShow()); }
    void NodeHidden();
    void NodeShown();

    engine::Drawable& node;
    std::string text;
    Ref<ToolTipData> data; // made for the first use
    bool isPointedAt = false;
    std::optional<std::uint64_t> hiddenIn; // the pass in which the node was hidden below the pointer
};

}
