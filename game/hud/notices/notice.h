#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class NoticeStack;

// A feature's message beside the battle: an event, a sale, a present. Its maker keeps a Ref; its stack holds it while
// it is shown or waits for room.
class Notice : public engine::Drawable
{
public:
    StackDisplayNotificationDef* NotificationDef() const { return def; } // none once its feature is gone
    NoticeStack* ParentStack() const { return parentStack; } // also while it waits there for room
    Callback<void(Notice&)> OnClosed; // by the player or its feature

    // For the stack
    void SetParentStack(NoticeStack*, bool isShown);
    void DisableClick(bool);
    const engine::Drawable& Picture() const { return *background; }
    Vector2 IconPosition() const; // on the screen

protected:
    explicit Notice(std::string_view closeGraphic);
    void SetNotificationDef(StackDisplayNotificationDef&);
    void Clicked();
    void CloseClicked();

    Weak<StackDisplayNotificationDef> def;
    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::UniformScaledGraphic> bigIcon;
    Ref<engine::Drawable> foreground; // of the big icon
    Ref<engine::DrawableButton> closeButton;

private:
    virtual void ShowParts() = 0; // shows the parts for the definition's type
    virtual void ShowCount(std::int32_t) = 0;
    virtual void TellClick() = 0;
    void CountChanged(StackDisplayNotificationDef&);

    Weak<NoticeStack> parentStack;
    bool allowClick = true;
};

}
