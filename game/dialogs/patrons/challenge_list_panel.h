#pragma once

#include "engine/core/simple_tween.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChallengeListItem;

// The challenges of a set, week by week. Those of weeks to come stay secret; of a patron's set there is only one week.
class ChallengeListPanel : public engine::Drawable
{
public:
    explicit ChallengeListPanel(bool showBackground);
    void Init(ChallengeSet& set); // scrolls to the week that lasts longest
    void Layout(std::int32_t width, std::int32_t height);
    std::int32_t FullHeight() const;

private:
    struct Row {
        Ref<ChallengeWeek> week;
        Ref<ChallengeDef> challenge; // none: the week's title
        bool operator==(const Row&) const = default;
    };

    ChallengeSet* GetSet() const;
    std::span<const Ref<ChallengeWeek>> GetWeeks() const;
    void Fill();
    void ScrollToStart();
    Ref<ChallengeListItem> GetRow(const Row& row);
    void ReturnRow(ChallengeListItem* row);

    bool AreAllTracked() const;
    std::string TrackAllText() const;
    void TrackAllClicked();
    void TrackingChanged();

    void SetsReloaded();
    void Scrolled();

    Ref<engine::Drawable> frame;
    Ref<engine::ScrollWindow<Row, ChallengeListItem>> list;
    Ref<engine::Drawable> olderNotice; // a week above can still be finished
    engine::SimpleTween noticeFade;
    std::int32_t setID = 0;
    std::vector<ChallengeDef*> listed; // of the set, which the rows keep
    std::vector<ChallengeListItem*> titles; // in view
    std::int32_t rowWidth = 0;
    float startPercent = 0;
};

}
