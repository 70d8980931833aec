#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/dialogs/trials/trials_status_item.h"
#include "game/names.h"

namespace game
{

class StreamNotification;
class TrialsSimpleBackground;

// The messages between the players of a campaign: a button, and the list that grows out of it. A press beside the list
// closes it, and then its messages have been read. Its place is the lower right corner.
class TrialsMessages : public engine::Drawable
{
public:
    static constexpr float ButtonSize = 56;

    TrialsMessages();
    void Init(TrialsCampaignDef& of);
    Callback<void()> OnRead; // the server knows of it, and has told the campaign anew
    void Open();
    void Close(bool instant = false);
    bool IsOpen() const { return isOpen; }
    bool ScrollByGamepad(Vector2 stick) { return list->ScrollByGamepad(stick); }

private:
    struct Entry {
        const TrialsSendingStoneDef* stone;
        bool isNew;
    };

    void FillRow(TrialsStatusItem& row, const std::int32_t& index);
    void Grow(float part);
    void ShowIfEmpty();
    void Pressed(Vector2 place);

    Ref<engine::DrawableButton> button;
    Ref<StreamNotification> notification;
    Ref<engine::Drawable> panel;
    Ref<TrialsSimpleBackground> frame;
    Ref<engine::ScrollWindow<std::int32_t, TrialsStatusItem>> list;
    Ref<engine::Drawable> emptyText;
    Ref<TrialsStatusItem> measure;
    TrialsCampaignDef* campaign = nullptr;
    std::vector<Entry> entries;
    engine::SimpleTween growth;
    float grown = 0; // from 0 to 1
    bool isOpen = false;
    base::Subscriptions pointer; // while it is open
};

}
