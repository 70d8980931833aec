#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The current area's task, and how much of it is done. Its owner calls Update in each pass.
class QuestObjectiveDisplay : public engine::Drawable
{
public:
    explicit QuestObjectiveDisplay(OstvarsGameController&);
    void Init(AreaLevel*); // another area, or none
    void UpdateDisplay(); // the same one has gone on
    virtual void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);

    virtual Vector2 QuestIconPosition() const; // on the screen, where drops fly
    engine::UniformScaledGraphic& QuestIcon() const { return *questIcon; }
    engine::Drawable& QuestText() const { return *questText; }

protected:
    QuestObjectiveDisplay(OstvarsGameController&, Ref<engine::ProgressBar>, std::string_view progressFont);
    virtual void FitDescription();

    Ref<engine::ProgressBar> progress;
    Ref<engine::Drawable> questText;

private:
    void TutorialOptionChanged(Symbol option);
    void SetIcon(const QuestDef*);
    std::string ProgressText(const QuestDef*, std::int32_t done) const;
    void Flash();
    void IconLoaded();
    void BarAnimates(bool);

    OstvarsGameController& controller;
    const std::string_view progressFont;
    Ref<AreaLevel> areaLevel;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> questIcon;
    Ref<engine::Drawable> iconFrame;
    Ref<engine::UniformScaledGraphic> completedArrow;
    float textHeight = 60;
    std::int32_t lastProgress = 0;
    engine::SimpleTween glowTween;
};

}
