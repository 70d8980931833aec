#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class QuestLogItem;

// The goals that the player follows, as long as they aren't reached, and for a minute after that. It grows with them up
// to a height, then it scrolls. The player may take it off its place and drag it round.
class QuestLog : public engine::Drawable
{
public:
    QuestLog(bool showTitle, Callback<void()> onClose, std::int32_t scrollMaskLayer, bool allowPopout);
    void Init(); // follows the account until Clear
    void Clear();
    void Layout(std::int32_t width, std::int32_t maxHeight, bool addPaddingAboveScrollWindow = false);
    void Refresh(); // soon
    static bool ShouldShowQuestLog();
    bool ScrollByGamepad(Vector2 stick);
    void SetHideBackground(bool);
    float Width() const override;
    float Height() const override;

    void PopOut();
    void PopIn();
    void KeepOnScreen(); // after the window's size has changed
    Event<void()> OnPoppedOut;
    Event<void()> OnPoppedIn;
    Event<void()> OnLayedOut;

private:
    using Window = engine::ScrollWindow<Ref<TrackedGoal>, QuestLogItem>;

    Ref<QuestLogItem> MakeRow(const Ref<TrackedGoal>&);
    void ReturnRow(QuestLogItem*);
    void Fill();
    float MeasureRows(float width);
    void PlaceHeader(float& top);
    void Untrack(TrackedGoal&);
    void ChallengeChanged(ChallengeDef&);
    void AchievementUpdated(AchievementDef&);
    void GoalChanged(TrackedGoal&);
    bool StaysBetween(std::vector<Ref<TrackedGoal>>::const_iterator goal) const; // in the sort order
    void SortChosen(const ChallengeSortType&);
    void Update();
    void CloseClicked();
    void PopClicked();
    void BeginDrag();
    void Drag(Vector2);
    void MoveTo(Vector2 onScreen);
    void EndDrag() { dragging = false; }

    Ref<engine::Drawable> contents; // what the player drags
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> nothingText;
    Ref<engine::Drawable> title; // or none
    Ref<engine::Drawable> dragRegion; // or none
    Ref<engine::Drawable> dragIcon; // or none
    Ref<engine::DrawableButton> closeButton; // or none
    Ref<engine::DrawableButton> popButton; // or none
    Ref<engine::Drawable> popIcon; // or none
    Ref<Window> rows;
    Ref<engine::Drawable> sortTitle; // none on consoles
    Ref<engine::DropdownBox<ChallengeSortType>> sort; // none on consoles

    Callback<void()> onClose;
    std::vector<Ref<TrackedGoal>> goals;
    std::vector<Ref<QuestLogItem>> lent;
    static inline Set<std::string> dismissed; // reached goals that the player has put away, in any log
    base::Subscriptions listen;
    bool refreshQueued = false;
    std::int32_t width = 0;
    std::int32_t maxHeight = 0;
    bool padded = false;
    float rowWidth = 0;

    bool poppedOut = false;
    bool dragging = false;
    Vector2 grabbedAt;
};

}
