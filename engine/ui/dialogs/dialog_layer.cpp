/*
 * Keeps coloured sheets in step with the dialogs among its children. Adding or removing a child
 * other than a sheet ends in UpdateBlockers, which walks the dialogs from the top, places one
 * sheet behind the first dialog of each colour, and returns sheets without a dialog to a shared
 * pool.
 */
#include "engine/ui/dialogs/dialog_layer.h"

#include "engine/foundation/object_pool.h"
#include "engine/ui/dialogs/dialog.h"
#include "platform/graphics/scene_object.h"

#include <ranges>

namespace engine
{

using BlockerPool = SharedPool<DialogBlocker, DialogLayer>;

void DialogLayer::addChild(Drawable* child)
{
    Drawable::addChild(child);
    ChildrenChanged(child);
}

void DialogLayer::addChildAt(Drawable* child, std::int32_t index)
{
    Drawable::addChildAt(child, index);
    ChildrenChanged(child);
}

void DialogLayer::removeChild(Drawable* child)
{
    Drawable::removeChild(child);
    ChildrenChanged(child);
}

// Lists of all dialogs, and what plays behind them, share a few mask layers.
void DialogLayer::ChildrenChanged(const Drawable* child)
{
    child->SceneObj().SetKeepsMasks(true);
    // UpdateBlockers adds and removes blockers through these same methods; without this test it
    // would call itself again.
    if (!dynamic_cast<const DialogBlocker*>(child))
        UpdateBlockers();
}

void DialogLayer::UpdateBlockers()
{
    const std::vector<Drawable*> children = GetAllChildren();
    for (Drawable* child : children | std::views::reverse) {
        const auto* dialog = dynamic_cast<const Dialog*>(child);
        if (!dialog || !dialog->BlockerInfo)
            continue;
        const std::int32_t index = getChildIndex(dialog);
        const auto found = std::ranges::find(blockers, *dialog->BlockerInfo, [](const auto& b) { return b->Info; });
        if (found == blockers.end()) {
            AddBlocker(*dialog->BlockerInfo, index).Used = true;
        } else if (DialogBlocker& blocker = **found; !blocker.Used) {
            const std::int32_t now = getChildIndex(&blocker);
            // Moving the blocker shifts the dialog. From 1 to a dialog at 4, taking it out leaves
            // the dialog at 3, so the blocker goes in at 3. From 5 to a dialog at 2, it goes in at
            // 2.
            if (now + 1 != index)
                addChildAt(&blocker, now > index ? index : index - 1);
            blocker.Used = true;
        }
    }
    for (const Ref<DialogBlocker>& blocker : std::exchange(blockers, {}))
        if (std::exchange(blocker->Used, false)) {
            blockers.push_back(blocker);
        } else {
            removeChild(blocker);
            BlockerPool::Instance().ReturnObject(blocker);
        }
}

DialogBlocker& DialogLayer::AddBlocker(const DialogBlockerInfo& info, std::int32_t index)
{
    // This reference into the list stays valid because addChildAt doesn't change the list when the
    // child is a blocker.
    const Ref<DialogBlocker>& blocker = blockers.emplace_back(BlockerPool::Instance().GetNextObject());
    blocker->Info = info;
    blocker->DrawFullScreen();
    addChildAt(blocker, index);
    return *blocker;
}

void DialogLayer::ResolutionChanged()
{
    for (const Ref<DialogBlocker>& blocker : blockers)
        blocker->DrawFullScreen();
}

Dialog* DialogLayer::GetTopDialog() const
{
    for (std::int32_t i = NumChildren() - 1; i >= 0; --i)
        if (auto* dialog = dynamic_cast<Dialog*>(getChildAt(i)); dialog && !dialog->PlayGoesOn)
            return dialog;
    return nullptr;
}

}
