#pragma once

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

// A goal in the quest log: its icon and description, and how far it is.
class QuestLogItem : public engine::Drawable
{
public:
    QuestLogItem();
    void Init(TrackedGoal&);
    void Layout(float width);
    float Height() const override;
    TrackedGoal* Data() const { return goal; }
    Callback<void(TrackedGoal&)> OnUntrack;

private:
    std::string RoomForIcon();
    void ShowSeason();
    void Untrack();
    void MouseEntered() { SetHovered(true); }
    void MouseLeft() { SetHovered(false); }
    void SetHovered(bool);

    Ref<TrackedGoal> goal;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> seasonBox; // behind the icon of a season's goal, with its letter
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> seasonLetter;
    Ref<engine::ProgressBar> progress;
    Ref<engine::Drawable> untrackGlow;
    Ref<engine::Drawable> untrackButton; // none on consoles
};

}
