#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Whoever makes one keeps a Ref; the stack holds it while it is shown.
class TopNotificationBase : public engine::Drawable, public engine::IGamepadElement
{
public:
    void ShowNotification(std::string_view, float seconds); // a message below it, 0: until hidden
    void HideNotification();
    void SetTimeRemainingText(std::string_view);
    void OnEventGemsChanged();
    TopNotificationStackDisplay* ParentStack() const;
    StackDisplayNotificationDef* NotificationDef() const;
};

template <class T>
class TopNotification : public TopNotificationBase
{
public:
    void Init(StackDisplayNotificationDef&, T data);
    T Data() const;
    Callback<void(TopNotification<T>&)> OnClick; // set after Init
};

}
