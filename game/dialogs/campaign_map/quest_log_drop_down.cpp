/*
 * Puts a quest log under a title bar that folds it away. The arrow and the title area lead to the
 * same toggle, and Show keeps the log's visibility, the arrow's state and the background's height
 * in step. Layout sets the width and the title's height, from which Place sizes the background, so
 * Place gives a useful result only after Layout has run.
 */
#include "game/dialogs/campaign_map/quest_log_drop_down.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/game_text.h"
#include "game/hud/notices/quest_log.h"

namespace game
{

namespace
{

constexpr float leastTitleHeight = 40, arrowSize = 26, padding = 7;
constexpr std::int32_t maskLayer = 2;

std::string TitleFont()
{
    const std::int32_t screen = engine::EngineSettings::Instance().ScreenHeight;
    const GameLanguage language = GameSettings::Instance().Language();
    const bool isLong
        = language == GameLanguage::German || language == GameLanguage::Russian || language == GameLanguage::Portuguese;
    // A German game on a screen 800 high gets 16 - 2 = 14. The results are even sizes from 12 to
    // 18, and each needs its font.
    const std::int32_t size = (screen <= 720 ? 14 : screen <= 900 ? 16 : 18) - (isLong ? 2 : 0);
    return "Zhavarr" + std::to_string(size);
}

}

QuestLogDropDown::QuestLogDropDown()
    : background(engine::AddPanel(*this, "BGThin")),
      questLog(New<QuestLog>(false, Callback<void()>(), maskLayer, false)),
      title(engine::AddLabel(*this, "", "Zhavarr16", {.width = 100, .align = "center", .outlined = true})),
      titleArea(engine::AddBox(*this, {}, Color::Clear)),
      arrow(engine::AddButton(*this, "UI_DropDownArrow", "", {arrowSize, arrowSize}))
{
    questLog->SetHideBackground(true);
    // The log can change its height without a call of Layout here, and the background has to
    // follow.
    questLog->OnLayedOut.Add(Bind<&QuestLogDropDown::Place>(this));
    questLog->SetVisible(false);
    addChild(questLog);
    arrow->OnClick = Bind<&QuestLogDropDown::ToggleQuestLog>(this);
    arrow->SetIsTwoStateToggle(true);
    arrow->SetName("quest log");
    titleArea->Events().MouseClick.Add(Bind<&QuestLogDropDown::ToggleQuestLog>(this));
}

void QuestLogDropDown::Init()
{
    questLog->Init();
    Show(false);
}

void QuestLogDropDown::Clear()
{
    questLog->Clear();
}

bool QuestLogDropDown::QuestLogShowing() const
{
    return questLog->Visible();
}

bool QuestLogDropDown::ScrollByGamepad(Vector2 stick)
{
    return questLog->ScrollByGamepad(stick);
}

void QuestLogDropDown::Show(bool expanded)
{
    questLog->SetVisible(expanded);
    // A click on the title doesn't go through the arrow, so the arrow's state is set here for both
    // ways.
    arrow->SetToggled(expanded);
    Place();
}

void QuestLogDropDown::Layout(std::int32_t newWidth, std::int32_t newHeight)
{
    width = newWidth;
    height = newHeight;
    // Room for the arrow with padding on both its sides, 40 in all. It is left free at the right
    // too, which keeps the title in the middle: a width of 300 leaves 220 for the text.
    const float left = 2 * padding + arrowSize;
    title->SetTextAreaWidth(float(width) - 2 * left);
    title->SetText(game::Text("quest_challenge_tracker"_sym, "Quest/Challenge Tracker"), TitleFont(), "center");
    // Measured after SetText, as the text may wrap. A text 20 high would need 34 and gets the
    // least height of 40, one of 30 gets 44.
    titleHeight = std::max(title->TextHeight() + 2 * padding, leastTitleHeight);
    title->SetPosition({left, (titleHeight - title->TextHeight()) / 2});
    titleArea->Sprite().SetAsBox(float(width), titleHeight, Color::Clear);
    arrow->SetPosition({padding, (titleHeight - arrowSize) / 2});
    questLog->SetY(titleHeight);
    questLog->Layout(width, height - std::int32_t(titleHeight));
    Place();
}

// The log grows and shrinks with its goals.
void QuestLogDropDown::Place()
{
    background->SetWidth(float(width));
    background->SetHeight(titleHeight + (questLog->Visible() ? questLog->Height() : 0));
}

}
