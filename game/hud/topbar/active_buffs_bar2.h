#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/names.h"
#include "game/user/forward.h"

#include <map>

namespace game
{

class AllActiveBuffsBox;

// The columns' order.
struct BuffBoxKeyOrder {
    bool operator()(const BuffBoxKey&, const BuffBoxKey&) const;
};

// The effects on the party on the screen: a column for each key, its boxes overlapping. The bar owns the boxes; keep a
// Weak.
class ActiveBuffsBar2 : public engine::Drawable
{
public:
    explicit ActiveBuffsBar2(OstvarsGameController&);
    void Init(); // whenever the top bar is; boxes that others added stay
    void Layout(); // after OnBuffBoxesUpdated
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    // Always another one.
    ActiveBuffBox& AddBuffBox(BuffBoxKey, Callback<void(ActiveBuffBox&)> init = {}, base::Object* owner = nullptr);
    void RemoveBuffBox(ActiveBuffBox*, base::Object* owner = nullptr); // only with the owner that added it
    void RemoveBuffBox(BuffBoxKey, base::Object* owner = nullptr);
    void RemoveBuffBoxes(BuffBoxType, base::Object* owner = nullptr);
    ActiveBuffBox* FindBuffBox(BuffBoxKey) const;
    std::vector<ActiveBuffBox*> GetAllBuffBoxes() const;
    Vector2 GetBuffTargetPosition(BuffBoxKey) const;
    Event<void()> OnBuffBoxesUpdated;

private:
    struct Entry {
        Ref<ActiveBuffBox> Box;
        Weak<base::Object> Owner;
    };

    void AddPartysBoxes();
    void Listen(bool);
    void RemoveOwnBoxes();
    void Changed();
    void TakeOut(ActiveBuffBox&);
    void BuffActivated(QuellaneGameInstance&, BuffDef&);
    void BuffDeactivated(QuellaneGameInstance&, BuffDef&);
    void AddBuff(BuffDef&);
    void AddAllBuffsBox();
    void AddEvent(SpecialEventHandler&);
    void EventEffectsAdded(ActiveCampaignData&, SpecialEventHandler&);
    void EventEffectsRemoved(ActiveCampaignData&, SpecialEventHandler&);
    void CoreSwapped();
    void CoreRecalculated(std::int32_t coreID);
    void ShowCore();
    void GameStarted();
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void ShowAreaConditions(const AreaLevel* from, const AreaLevel* to);
    void ShowAreaCondition(Symbol tag, std::int32_t effectID, bool before, bool now);

    OstvarsGameController& controller;
    std::map<BuffBoxKey, std::vector<Entry>, BuffBoxKeyOrder> columns; // the newest first; empty ones stay
    Ref<AllActiveBuffsBox> allBuffs;
    TikkorCoreData* core = nullptr; // works for the party
    Vector2 size;
    bool listens = false;
    bool quiet = false; // while several boxes come and go
    bool changedQuietly = false;
};

}
