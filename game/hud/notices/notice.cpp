/*
 * Base of a notice in a stack: it follows the count of its definition and passes clicks and
 * closing on. SetNotificationDef ties it to a definition, whose changes then reach ShowCount.
 * Closing goes through the parent stack, which the notice knows even while it isn't shown there.
 */
#include "game/hud/notices/notice.h"

#include "engine/ui/kit.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/notice_stack.h"

namespace game
{

Notice::Notice(std::string_view closeGraphic)
    : background(engine::AddGraphic(*this, "")),
      icon(New<engine::UniformScaledGraphic>(1, 1)),
      bigIcon(New<engine::UniformScaledGraphic>(1, 1)),
      foreground(New<engine::Drawable>()),
      closeButton(New<engine::DrawableButton>(closeGraphic))
{
    // The pictures let the pointer through, so they don't take clicks from what lies beneath.
    for (engine::Drawable* const picture : std::initializer_list<engine::Drawable*>{icon, bigIcon, foreground})
        picture->SetMouseEnabled(false);
    closeButton->OnClick = Bind<&Notice::CloseClicked>(this);
}

void Notice::SetNotificationDef(StackDisplayNotificationDef& to)
{
    // Leaves the old definition first, so its count can't appear here; setting the same one again
    // still gives one subscription.
    if (def)
        def->OnChange.Remove(Bind<&Notice::CountChanged>(this));
    def = &to;
    def->OnChange.Add(Bind<&Notice::CountChanged>(this));
    ShowParts();
    ShowCount(def->Count());
}

void Notice::CountChanged(StackDisplayNotificationDef& changed)
{
    ShowCount(changed.Count());
}

Vector2 Notice::IconPosition() const
{
    // The middle of the icon's area: at {10, 10} with 40 by 40 it is {30, 30}, before the change
    // to global coordinates.
    return LocalToGlobal(icon->Position() + Vector2{icon->MaxWidth(), icon->MaxHeight()} / 2);
}

// --- Clicks

void Notice::Clicked()
{
    if (allowClick)
        TellClick();
}

void Notice::CloseClicked()
{
    if (def)
        def->Dismissed = true;
    if (parentStack)
        parentStack->CloseNotification(this);
}

void Notice::DisableClick(bool disabled)
{
    // Only Clicked heeds this; the close button goes on working.
    allowClick = !disabled;
    SetAlpha(disabled ? 0.7f : 1);
}

void Notice::SetParentStack(NoticeStack* to, bool isShown)
{
    parentStack = to;
    SetParent(isShown ? to : nullptr);
}

}
