/*
 * Turns a notification definition into a side notice: the definition's type decides which of the
 * parts made in the constructor are visible and which graphics are loaded. The parts stay children
 * and are only switched on and off. When the background picture has loaded, the parent stack
 * places its notices again.
 */
#include "game/hud/notices/stack_display_notification_base.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/notice_stack.h"

namespace game
{

StackDisplayNotificationBase::StackDisplayNotificationBase()
    : Notice("UI_CloseButton"),
      description(engine::AddLabel(
          *this, "", "Zhavarr14", {.at = {-129, 2}, .width = 122, .align = "center", .color = Color::White})),
      count(New<engine::DropShadowText>())
{
    background->Events().MouseClick.Add(Bind<&StackDisplayNotificationBase::Clicked>(this));
    background->OnGraphicLoaded.Add(Bind<&StackDisplayNotificationBase::PictureLoaded>(this));
    count->SetTextAreaWidth(100);
    count->SetPosition({-195, 14});
    icon->SetSize(50, 50);
    icon->SetPosition({-169, 4});
    bigIcon->SetSize(80, 80);
    closeButton->SetX(-13);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{count, icon, bigIcon, foreground, closeButton})
        addChild(part);
}

void StackDisplayNotificationBase::ShowParts()
{
    using Type = StackDisplayNotificationType;
    const Type type = def->NotificationType;
    const bool tells = type == Type::Golden || type == Type::Friend;
    description->SetVisible(tells);
    icon->SetVisible(tells);
    count->SetVisible(type == Type::Event);
    bigIcon->SetVisible(type == Type::FlashSale);
    foreground->SetVisible(type == Type::FlashSale);
    closeButton->SetVisible(tells || type == Type::FlashSale);
    // For Golden, Friend and Event, an ID of 0 or 1 counts as unset and a named stock background
    // is used. The other types load by ID whatever it is.
    if (def->BackgroundGraphicID > 1 || !(tells || type == Type::Event))
        background->LoadFromGraphicID(def->BackgroundGraphicID);
    else
        background->LoadFromGraphicName(tells ? "GoldNotificationBoxBackground" : "Event_NotificationBackground");
    background->SetX(type == Type::Sale ? -100 : 0);
    (type == Type::FlashSale ? bigIcon : icon)->SetGraphicByID(def->IconGraphicID);
    if (type == Type::FlashSale)
        foreground->LoadFromGraphicID(def->ForegroundGraphicID);
    ShowDescription();
}

void StackDisplayNotificationBase::ShowDescription()
{
    // The line count and height are known only once the text is set, so three lines are set again
    // at 0.8 before centring in a height of 52: a text 20 high gets a y of 16.
    description->SetText(def->Description, "Zhavarr14", "center");
    if (description->NumTextLines() == 3)
        description->SetText(def->Description, "Zhavarr14", "center", 0.8f);
    description->SetY((52 - description->TextHeight()) / 2);
}

void StackDisplayNotificationBase::ShowCount(std::int32_t to)
{
    count->SetText(base::Concat('x', to), "Zhavarr16", "center");
}

void StackDisplayNotificationBase::PictureLoaded()
{
    // The picture can finish loading while the notice is in no stack.
    if (ParentStack())
        ParentStack()->Restack();
}

}
