#pragma once

#include "game/app/forward.h"
#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/hud/notices/top_notification.h"
#include "game/names.h"

namespace game
{

// The notices that a feature has put into the top bar of the party on the screen.
class OfferNotices
{
public:
    template <class T>
    TopNotification<T>& Show(
        QuellaneGameInstance& party, StackDisplayNotificationDef& look, T data, Callback<void()> clicked)
    {
        const auto notice = New<TopNotification<T>>();
        notice->Init(look, std::move(data));
        notice->OnClick = Bind(notice.Get(), [clicked] { clicked(); });
        Add(party, look, *notice);
        return *notice;
    }
    void Remove(TopNotificationBase*); // none: does nothing
    void Clear();
    void PartyLeaves(const QuellaneGameInstance&);
    bool Holds(const TopNotificationBase*) const;
    bool AnyOnScreen() const; // players may close them

private:
    struct Notice {
        Ref<StackDisplayNotificationDef> look;
        Ref<TopNotificationBase> node;
    };
    void Add(QuellaneGameInstance& party, StackDisplayNotificationDef&, TopNotificationBase&);

    std::vector<Notice> shown;
    QuellaneGameInstance* shownIn = nullptr;
};

ConsoleMenuDisplay* ConsoleMenuOf(const QuellaneGameInstance& party); // consoles only

}
