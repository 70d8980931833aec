#pragma once

#include "game/hud/notices/stack_display_notification_base.h"

namespace game
{

// With what its feature wants to know at a click.
// Nothing in the game makes one yet.
template <class T>
class StackDisplayNotification : public StackDisplayNotificationBase
{
public:
    void Init(StackDisplayNotificationDef& look, T about)
    {
        SetNotificationDef(look);
        data = std::move(about);
    }
    T Data() const { return data; }
    Callback<void(StackDisplayNotification<T>&)> OnClick;

private:
    void TellClick() override { OnClick(*this); }

    T data{};
};

}
