#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A notice at the side of the battle screen. Whoever makes one keeps a Ref; its column holds it while it is shown.
class StackDisplayNotificationBase : public engine::Drawable
{
public:
    StackDisplayNotificationBase();
    StackDisplayNotificationDef* NotificationDef() const { return def; } // none once its feature is gone
    Callback<void(StackDisplayNotificationBase&)> OnClosed;

    // For the column
    NotificationStackDisplay* ParentStack() const { return parentStack; }
    void SetParentStack(NotificationStackDisplay*);
    void DisableClick(bool);
    float PictureHeight() const { return background->Height(); }
    Vector2 IconPosition() const; // on the screen

protected:
    void SetNotificationDef(StackDisplayNotificationDef&);

private:
    virtual void TellClick() = 0;
    void Clicked();
    void CloseClicked();
    void PictureLoaded();
    void ShowDescription();
    void CountChanged();

    Weak<StackDisplayNotificationDef> def;
    Weak<NotificationStackDisplay> parentStack;
    bool allowClick = true;
    Ref<engine::Drawable> background;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> count;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::UniformScaledGraphic> bigIcon;
    Ref<engine::Drawable> foreground;
};

}
