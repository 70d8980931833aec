/*
 * Makes the quest log when it is first wanted, places it with its tab, and slides it open and
 * shut. The flag questLogMinimized tells where the log belongs: opening and closing flip it and
 * give SlideQuestLog a target, and LayoutQuestLog ends a running slide and puts the log straight
 * where the flag says. Once the log is made, the mask's existence tells the console form from the
 * other.
 */
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "game/app/game_settings.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

// The quest log slides in from the right edge of the screen. On consoles it slides down from below the top bar, inside
// a mask, with its tab above it.
namespace game
{

namespace
{

// On a screen 1080 high
constexpr float logWidth = 390, logHeight = 470, tabSize = 42;
constexpr float consoleLogWidth = 370, consoleLogHeight = 440; // ends above the menu

constexpr float mostOfTab = 0.8f; // that the star fills

constexpr float slideTime = 0.3f; // of the whole way

float Whole(float size)
{
    return std::trunc(size);
}

}

// Can run again and again: a log that is no longer wanted is only taken off the layer, and the
// same one is added and initialised again later.
void UIController::InitQuestLog()
{
    if (!QuestLog::ShouldShowQuestLog()) {
        if (questLog)
            questLog->RemoveFromParent();
        if (questLogMask) { // on consoles its tab stands beside it
            questLogTab->RemoveFromParent();
            questLogHint->RemoveFromParent();
        }
        return;
    }
    if (!questLog)
        MakeQuestLog();
    questLog->Init();
    if (questLogMask) {
        // Each goes in just below the mask, and only if it was taken off before. The log then goes
        // directly above the mask.
        for (engine::Drawable* const node : {questLogTab.Get(), questLogHint.Get()})
            if (!node->HasParent())
                uiLayer->addChildAt(node, uiLayer->getChildIndex(questLogMask));
        uiLayer->addChildAt(questLog, uiLayer->getChildIndex(questLogMask) + 1);
    } else
        uiLayer->addChild(questLog);
    inventoryButton->KeepInfoNotificationReadable();
}

void UIController::MakeQuestLog()
{
    const bool isConsole = engine::IsConsole();
    Callback<void()> close;
    if (!isConsole)
        close = Bind(this, [this] { MinimizeQuestLog(false); });
    questLog = New<QuestLog>(true, close, isConsole ? 1 : 920, !isConsole);
    questLogTab = New<engine::Drawable>(isConsole ? "UI_Event_CurrencyIconBox" : "UI_CharacterSheet_Tab");
    questLogTab->SetName("quest log tab");
    questLogTab->SetNineRect(engine::Drawable::CenterNineRect);
    questLogTab->Events().MouseClick.Add(Bind<&UIController::QuestLogTabClicked>(this));
    questLogIcon = New<engine::Drawable>("WeeklyChallenge_Star");
    // The star lies over the tab, so it must let clicks through to it.
    questLogIcon->SetMouseEnabled(false);
    questLogTween.UseRealTime = true;
    questLog->OnPoppedOut.Add(Bind<&UIController::QuestLogPoppedOut>(this));
    questLog->OnPoppedIn.Add(Bind<&UIController::QuestLogPoppedIn>(this));
    if (!isConsole) {
        // The notice may lie over its lower end.
        questLog->Events().AddMouseRollOver(Bind<&InventoryButton::HideInfoNotification>(inventoryButton.Get()));
        // As children of the log they move with it. The tab sticks out on the left, so it stays in
        // reach while the log is beyond the screen's edge.
        questLog->addChild(questLogTab);
        questLog->addChild(questLogIcon);
        return;
    }
    // Needed only here: the closed place depends on the log's height on consoles, but on the
    // screen's width elsewhere.
    questLog->OnLayedOut.Add(Bind<&UIController::QuestLogLaidOut>(this));
    questLogHint = New<engine::Drawable>(
        engine::GamepadUtils::GetGamepadButtonIconsGraphic(engine::GamepadManager::Instance().GetGamepadDevice()));
    questLogHint->gotoAndStop(engine::GamepadUtils::GetIconSequence(engine::GamepadButton::L3));
    questLogMask = New<engine::Drawable>();
    questLogMask->SetMask(3);
    questLog->SetMaskedBy(questLogMask);
    questLogTab->addChild(questLogIcon);
    // The top bar's index is read anew each time, as every insertion moves the bar up by one. The
    // order becomes tab, hint, mask, top bar.
    for (engine::Drawable* const node : {questLogTab.Get(), questLogHint.Get(), questLogMask.Get()})
        uiLayer->addChildAt(node, uiLayer->getChildIndex(topBar));
}

void UIController::QuestLogPoppedOut()
{
    // While the log is popped out there is nothing for the tab to slide. The star is hidden
    // separately because it is the tab's child only on consoles.
    questLogTab->SetVisible(false);
    questLogIcon->SetVisible(false);
}

void UIController::QuestLogPoppedIn()
{
    questLogTab->SetVisible(true);
    questLogIcon->SetVisible(true);
}

// --- Places

void UIController::LayoutQuestLog(float scale)
{
    if (!QuestLogVisible())
        return;
    if (questLogTween.Active()) { // to a place on the old screen
        // Without its update the slide can't move the log to the old target when it is finished.
        // OnFinish stays set, because on consoles it carries the change of depth from
        // MaximizeQuestLog.
        questLogTween.OnUpdate = nullptr;
        questLogTween.ForceFinish();
    }
    const auto right = static_cast<float>(width);
    const float size = Whole(tabSize * scale);
    const bool isConsole = engine::IsConsole();
    questLog->Layout(static_cast<std::int32_t>((isConsole ? consoleLogWidth : logWidth) * scale),
        static_cast<std::int32_t>((isConsole ? consoleLogHeight : logHeight) * scale), true);
    questLogTab->SetWidth(size);
    questLogTab->SetHeight(size);
    // At scale 1 a star 50 wide would get 0.75, but 0.8 * 42 / 50 = 0.672 is less and wins. The
    // lower bound of 1 avoids dividing by a width of zero.
    questLogIcon->SetScale(std::min(0.75f * scale, mostOfTab * size / std::max(1.f, questLogIcon->OriginalWidth())));
    const Vector2 aroundIcon = (Vector2{size, size} - questLogIcon->Size()) / 2;
    if (!isConsole) {
        // Closed, the log begins exactly at the screen's right edge, so only the tab outside its
        // left side is seen.
        questLog->SetPosition({questLogMinimized ? right : right - questLog->Width(),
            (static_cast<float>(height) - logHeight * scale) / 2});
        questLog->KeepOnScreen();
        questLogTab->SetRotation(90);
        // The turned tab lies above its origin, hence the added size here and the size taken off
        // for the star. With size 42 and scale 1 the origin is at (-40, 52), and the tab covers y
        // from 10 to 52 and overlaps the log by 2 pixels.
        questLogTab->SetPosition({2 - size, 10 * scale + size});
        questLogIcon->SetPosition(questLogTab->Position() + aroundIcon - Vector2{0, size});
        return;
    }
    const float safeRight = right - static_cast<float>(GameSettings::Instance().UnsafeSpaceSide());
    questLogHint->SetScale(0.9f * scale);
    // Centres the hint over the tab: with a tab of 42 and a hint of 30 it starts 36 left of
    // safeRight, and both centres are 21 left of it. The scale is set first because the size is
    // read here.
    questLogHint->SetPosition(
        {safeRight - (size + questLogHint->Width()) / 2, float(topBar->ActiveBuffBar().ScreenY())});
    questLogTab->SetPosition({safeRight - size, questLogHint->Y() + questLogHint->Height() + 4});
    questLogIcon->SetPosition(aroundIcon - Vector2{0, 1});
    questLog->SetX(safeRight - questLog->Width());
    // Open, the log hangs from the tab's lower edge. Closed, it is raised by its own height, so
    // that its lower end is there and all of it lies above the mask, out of sight.
    questLog->SetY(questLogTab->Y() + size - (questLogMinimized ? questLog->Height() : 0));
    questLogMask->Sprite().SetAsBox(static_cast<std::int32_t>(consoleLogWidth * scale),
        static_cast<std::int32_t>(consoleLogHeight * scale), Color::Clear);
    questLogMask->SetPosition({questLog->X(), questLogTab->Y() + size});
}

// Its height may have changed.
void UIController::QuestLogLaidOut()
{
    // A closed log that grew would reach down into the mask. An open one keeps its top edge
    // whatever its height, and a running slide sets Y itself.
    if (questLogMinimized && !questLogTween.Active())
        questLog->SetY(questLogTab->Y() + questLogTab->Height() - questLog->Height());
}

// True for a minimized log too: it asks whether the log is on the layer, not whether it is open.
bool UIController::QuestLogVisible() const
{
    return questLog && questLog->HasParent();
}

// --- Opening and closing

void UIController::ToggleQuestLog(bool instant)
{
    if (questLogMinimized)
        MaximizeQuestLog(instant);
    else
        MinimizeQuestLog(instant);
}

void UIController::QuestLogTabClicked()
{
    ToggleQuestLog(false);
}

void UIController::MaximizeQuestLog(bool instant)
{
    // The order matters: without a log on the layer the flag stays as it is. The exchange returns
    // the old value, so a log that is already open isn't slid again.
    if (!QuestLogVisible() || !std::exchange(questLogMinimized, false))
        return;
    // The log comes above the top bar only when the slide has ended; until then it passes beneath
    // the bar.
    if (engine::IsConsole())
        SlideQuestLog(Whole(questLogTab->Y() + questLogTab->Height()), instant,
            Bind(this, [this] { uiLayer->setChildIndex(questLog, uiLayer->getChildIndex(topBar)); }));
    else
        SlideQuestLog(static_cast<float>(width) - Whole(questLog->Width()), instant);
}

void UIController::MinimizeQuestLog(bool instant)
{
    if (!QuestLogVisible() || std::exchange(questLogMinimized, true))
        return;
    questLog->PopIn(); // off its place it would only move aside
    if (engine::IsConsole()) {
        // Undoes the raise at the end of opening before the log moves up. If that slide hasn't
        // ended, the log is still below the bar and nothing changes.
        if (const std::int32_t bar = uiLayer->getChildIndex(topBar); uiLayer->getChildIndex(questLog) > bar)
            uiLayer->setChildIndex(questLog, bar); // below it
        SlideQuestLog(Whole(questLogTab->Y() + questLogTab->Height() - questLog->Height()), instant);
    } else
        SlideQuestLog(static_cast<float>(width), instant);
}

void UIController::SlideQuestLog(float to, bool instant, Callback<void()> done)
{
    const bool down = engine::IsConsole();
    Callback<void(float)> move = Bind<&engine::Drawable::SetX>(questLog.Get());
    if (down)
        move = Bind<&engine::Drawable::SetY>(questLog.Get());
    if (instant) {
        // A slide still running would otherwise go on moving the log away from its new place.
        questLogTween.Stop();
        move(to);
        return done();
    }
    const float from = down ? questLog->Y() : questLog->X();
    const float wholeWay = std::max(1.f, down ? questLog->Height() : questLog->Width());
    // The time follows the distance, so a log turned back half way keeps its speed: 195 of 390
    // pixels take 0.15 seconds.
    questLogTween.Init(
        std::move(move), engine::SimpleTween::EaseLinear, from, to, std::abs(to - from) / wholeWay * slideTime);
    // Set even when empty, so closing during an opening slide also drops the raise above the top
    // bar that was waiting for its end.
    questLogTween.OnFinish = std::move(done);
}

void UIController::ShowQuestLogConsoleToggleButton()
{
    FadeQuestLogHint(1);
}

void UIController::HideQuestLogConsoleToggleButton()
{
    FadeQuestLogHint(0);
}

void UIController::FadeQuestLogHint(float to)
{
    // Starts from the present alpha, so a fade that reverses another doesn't jump. Does nothing
    // where there is no hint or the log is off the layer.
    if (QuestLogVisible() && questLogHint)
        questLogHintTween.Init(Bind<&engine::Drawable::SetAlpha>(questLogHint.Get()), engine::SimpleTween::EaseLinear,
            questLogHint->Alpha(), to, 0.25f);
}

}
