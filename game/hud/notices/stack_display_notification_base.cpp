#include "game/hud/notices/stack_display_notification_base.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/hud/notices/notification_stack_display.h"

namespace game
{

StackDisplayNotificationBase::StackDisplayNotificationBase()
    : background(engine::AddGraphic(*this, "")),
      closeButton(New<engine::DrawableButton>("UI_CloseButton")),
      description(engine::AddLabel(
          *this, "", "Zhavarr14", {.at = {-129, 2}, .width = 122, .align = "center", .color = Color::White})),
      count(New<engine::DropShadowText>()),
      icon(engine::AddIcon(*this, "", {50, 50}, {-169, 4})),
      bigIcon(engine::AddIcon(*this, "", {80, 80})),
      foreground(engine::AddGraphic(*this, ""))
{
    background->Events().MouseClick.Add(Bind<&StackDisplayNotificationBase::Clicked>(this));
    background->OnGraphicLoaded.Add(Bind<&StackDisplayNotificationBase::PictureLoaded>(this));
    count->SetTextAreaWidth(100);
    count->SetPosition({-195, 14});
    addChild(count);
    closeButton->SetX(-13);
    closeButton->OnClick = Bind<&StackDisplayNotificationBase::CloseClicked>(this);
    addChild(closeButton);
    for (engine::Drawable* const picture : std::initializer_list<engine::Drawable*>{icon, bigIcon, foreground})
        picture->SetMouseEnabled(false);
}

void StackDisplayNotificationBase::SetNotificationDef(StackDisplayNotificationDef& to)
{
    using Type = StackDisplayNotificationType;
    if (def)
        def->OnChange.Remove(Bind<&StackDisplayNotificationBase::CountChanged>(this));
    def = &to;
    def->OnChange.Add(Bind<&StackDisplayNotificationBase::CountChanged>(this));
    const Type type = to.NotificationType;
    const bool tells = type == Type::Golden || type == Type::Friend;
    description->SetVisible(tells);
    icon->SetVisible(tells);
    count->SetVisible(type == Type::Event);
    bigIcon->SetVisible(type == Type::FlashSale);
    foreground->SetVisible(type == Type::FlashSale);
    closeButton->SetVisible(tells || type == Type::FlashSale);
    if (to.BackgroundGraphicID > 1 || !(tells || type == Type::Event))
        background->LoadFromGraphicID(to.BackgroundGraphicID);
    else
        background->LoadFromGraphicName(tells ? "GoldNotificationBoxBackground" : "Event_NotificationBackground");
    background->SetX(type == Type::Sale ? -100 : 0);
    (type == Type::FlashSale ? bigIcon : icon)->SetGraphicByID(to.IconGraphicID);
    if (type == Type::FlashSale)
        foreground->LoadFromGraphicID(to.ForegroundGraphicID);
    ShowDescription();
    CountChanged();
}

void StackDisplayNotificationBase::ShowDescription()
{
    description->SetText(def->Description, "Zhavarr14", "center");
    if (description->NumTextLines() == 3)
        description->SetText(def->Description, "Zhavarr14", "center", 0.8f);
    description->SetY((52 - description->TextHeight()) / 2);
}

void StackDisplayNotificationBase::CountChanged()
{
    count->SetText(base::Concat('x', def->Count()), "Zhavarr16", "center");
}

void StackDisplayNotificationBase::PictureLoaded()
{
    if (parentStack)
        parentStack->Restack();
}

Vector2 StackDisplayNotificationBase::IconPosition() const
{
    return LocalToGlobal(icon->Position() + Vector2{icon->MaxWidth(), icon->MaxHeight()} / 2);
}

void StackDisplayNotificationBase::Clicked()
{
    if (allowClick)
        TellClick();
}

void StackDisplayNotificationBase::CloseClicked()
{
    if (def)
        def->Dismissed = true;
    if (parentStack)
        parentStack->RemoveNotification(this, true);
}

void StackDisplayNotificationBase::DisableClick(bool disabled)
{
    allowClick = !disabled;
    SetAlpha(disabled ? 0.7f : 1);
}

void StackDisplayNotificationBase::SetParentStack(NotificationStackDisplay* to)
{
    parentStack = to;
    SetParent(to);
}

}
