#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/widgets/button_glow_effect.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class ConsoleButton;
class TabBar;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class GuideQuestHandler;
class GuideQuestItem;

// The page of the guide quests: those to do, those whose rewards wait, and those that are claimed. It keeps its tab
// from opening to opening.
class GuideQuestPage : public engine::Drawable
{
public:
    explicit GuideQuestPage(GuideQuestHandler& quests); // owns the page
    void Refresh(); // the quests have changed
    void ShowRewards(); // shows the rewards that wait to be claimed
    void Layout(std::int32_t width, std::int32_t height);
    bool ButtonPressed(engine::GamepadButton button, engine::GamepadButtonMode mode); // whether it was used

private:
    enum class Tab { ToDo, ToClaim, Claimed };

    void TabChosen();
    void AddLegend();
    void PlaceLegend(Vector2 corner);
    void FillItem(GuideQuestItem& item, GuideQuestDef* const& quest);
    void ClaimAll();

    GuideQuestHandler& quests;
    Ref<engine::Drawable> frame;
    Ref<engine::TabBar> tabs;
    std::vector<engine::DrawableButton*> tabButtons;
    engine::DrawableButton* claimTab;
    std::vector<Ref<engine::ConsoleButton>> tabPrompts; // left and right of the tabs, only on consoles
    Ref<engine::ButtonGlowEffect> claimGlow; // while rewards wait
    Ref<engine::ConsoleScrollWindow<GuideQuestDef*, GuideQuestItem>> list;
    Ref<engine::Drawable> emptyText;
    Ref<engine::DrawableButton> claimAllButton;
    Ref<engine::Drawable> legend; // what the frames mean
    Ref<engine::Drawable> legendBox;
    std::vector<Ref<engine::Drawable>> legendMarks;
    std::vector<Ref<engine::Drawable>> legendTexts;
    std::vector<Ref<HoverTip>> legendTips;
    Vector2 itemSize;
};

}
