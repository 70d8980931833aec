#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class TrackChallengeToggle;

// A row in a list of challenges: one of them, with its progress and what it is worth, or the title of a week.
class ChallengeListItem : public engine::Drawable
{
public:
    static constexpr std::int32_t BoxWidth = 530, BoxHeight = 70;

    ChallengeListItem();
    void Init(ChallengeDef& challenge, PatronDef* patron); // the one who set it, or none
    void InitAsHeader(ChallengeWeek& week, Callback<void()> onTrackAll = {});
    void Layout(std::int32_t width, std::int32_t height); // after either
    void SetTrackAllButtonText(std::string_view text);
    ChallengeDef* GetChallengeDef() const { return challenge; } // none for a title
    TrackChallengeToggle& TrackToggle() const { return *trackToggle; }

private:
    void ShowAsHeader(bool isHeader);
    void ShowState();
    void ShowWorth();
    void StartWeekTimer();
    void StopWeekTimer() { weekTimer.Stop(); }
    void ShowTimeLeft();
    void ChallengeChanged(ChallengeDef& changed);
    void PerkChanged();

    Ref<engine::Drawable> panel;
    Ref<engine::UniformScaledGraphic> openMark;
    Ref<engine::UniformScaledGraphic> completeMark;
    Ref<engine::Drawable> description;
    Ref<engine::ProgressBar> progress;
    Ref<TrackChallengeToggle> trackToggle;
    Ref<engine::UniformScaledGraphic> pointsIcon;
    Ref<engine::Drawable> points;
    Ref<engine::Drawable> weekTitle;
    Ref<engine::Drawable> weekLine;
    Ref<engine::Drawable> weekTime;
    Ref<engine::DrawableButton> trackAllButton;
    engine::SimpleTimer weekTimer;
    Ref<ChallengeDef> challenge;
    Ref<ChallengeWeek> week;
    PatronDef* patron = nullptr;
    Vector2 size{BoxWidth, BoxHeight};
};

}
