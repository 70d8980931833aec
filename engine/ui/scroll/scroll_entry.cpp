/*
 * Keeps an entry's place while it has no node, so that a borrowed node starts at the stored x and
 * y.
 */
#include "engine/ui/scroll/scroll_entry.h"

namespace engine
{

void ScrollEntry::SetX(float to)
{
    x = to;
    if (clip)
        clip->SetX(x);
}

void ScrollEntry::SetY(float to)
{
    y = to;
    if (clip)
        clip->SetY(y);
}

Drawable* ScrollEntry::EnsureClip()
{
    if (!clip)
        clip = AskForClip();
    return clip;
}

void ScrollEntry::AddTo(Drawable& pane)
{
    Drawable* node = EnsureClip();
    if (!node)
        return;
    node->SetPosition({x, y});
    pane.addChild(node);
}

void ScrollEntry::Remove()
{
    // Emptied first, so HasClip is already false when GiveBack runs.
    if (const Ref<Drawable> lent = std::exchange(clip, nullptr)) {
        lent->RemoveFromParent();
        GiveBack(*lent);
    }
}

}
