#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class StreamFeaturedClipsPanel;
class StreamGenericContentPanel;
class StreamNewsPanel;

// An introduction to the programme, the time of its next part, and the way to the question of the day.
class StreamOverviewTab : public DialogPanel
{
public:
    StreamOverviewTab();
    void Init(StreamDef& shown) { stream = &shown; } // before each Show
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    Callback<void()> OnVoteNow;

private:
    struct Step { // of how it works
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> text;
    };

    void ShowNext();
    void AddStep(Symbol key, std::string_view english);

    Ref<StreamDef> stream;
    Ref<engine::UniformScaledGraphic> logo;
    Ref<StreamNewsPanel> news;
    Ref<engine::Drawable> welcome;
    Ref<StreamGenericContentPanel> stepsBox;
    std::vector<Step> steps;
    Ref<StreamGenericContentPanel> nextBox;
    Ref<engine::Drawable> next;
    CountdownText countdown;
    Ref<StreamGenericContentPanel> voteBox;
    Ref<engine::Drawable> question;
    Ref<engine::DrawableButton> voteButton;
    Ref<StreamFeaturedClipsPanel> clips;
};

}
