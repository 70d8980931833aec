/*
 * Loads the game's graphics one after the other into a small preview, with a progress bar and a
 * tally by type. Events and timers drive the loop: LoadNextGraphic starts a load, GraphicAnswered
 * fits the picture and waits a moment, and the timer calls LoadNextGraphic again. A second timer
 * moves on when no answer comes. The battle is paused from Show until Close, whose button appears
 * once the list is done.
 */
#include "game/debug/admin_cache_graphics_display.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 550, height = 400, barWidth = 400, barHeight = 36;
// The 40 shifts the preview right of the middle, to x = 179 + 40 = 219, clear of the type counts
// at 112.
constexpr Rect preview{(width - 192) / 2 + 40, 25, 192, 192};
constexpr float pause = 0.01f, longestLoad = 15; // seconds

const std::vector<Ref<engine::GraphicDef>>& Graphics()
{
    return OstvarsGameDataSet::Instance().GraphicDefs();
}

}

void AdminCacheGraphicsDisplay::Show(OstvarsGameController& controller)
{
    // Remembers the last display without keeping it alive. It counts as open while it has a
    // parent, which Close takes away.
    static Weak<AdminCacheGraphicsDisplay> open;
    if (Graphics().empty() || (open && open->Parent()))
        return;
    const auto made = New<AdminCacheGraphicsDisplay>(controller);
    open = made;
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    made->SetPosition((screen - Vector2{width, height}) / 2);
    engine::DialogManager::Instance().OverLayer()->addChild(made);
    controller.Pause(true);
    made->LoadNextGraphic();
}

AdminCacheGraphicsDisplay::AdminCacheGraphicsDisplay(OstvarsGameController& controller)
    : controller(&controller),
      graphic(New<engine::Drawable>()),
      progressBar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar"))
{
    engine::AddPanel(*this, "BGThin", {0, 0, width, height});
    addChild(graphic);
    progressBar->Layout(barWidth, barHeight);
    const float barX = (width - barWidth) / 2, barY = height - barHeight - 40;
    progressBar->SetPosition({barX, barY});
    addChild(progressBar);
    loadingText = engine::AddLabel(
        *this, "", "Verdana12", {.at = {barX, barY + barHeight + 2}, .width = barWidth, .align = "center"});
    engine::AddLabel(*this,
        "---Export Types---\nSpriteSheet:\nCached:\nSkeletal:\nAnimSet:\nAnimPiece:\nScene:\nNone:", "Verdana12",
        {.at = {12, 6}});
    typeCounts = engine::AddLabel(*this, "", "Verdana12", {.at = {112, 6}});
    closeButton = engine::AddButton(*this, "Button_SimpleRed", "Close", {90, 35}, {(width - 90) / 2, barY - 45});
    closeButton->OnClick = Bind<&AdminCacheGraphicsDisplay::Close>(this);
    closeButton->SetVisible(false);
    // Success and failure go the same way, so a graphic that cannot be loaded does not stop the
    // run.
    graphic->OnGraphicLoaded.Add(Bind<&AdminCacheGraphicsDisplay::GraphicAnswered>(this));
    graphic->OnGraphicFailed.Add(Bind<&AdminCacheGraphicsDisplay::GraphicAnswered>(this));
}

// Shows the graphic for a moment, then loads the next.
void AdminCacheGraphicsDisplay::GraphicAnswered()
{
    FitGraphic();
    waitTimer.Start(
        pause, Bind<&AdminCacheGraphicsDisplay::LoadNextGraphic>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void AdminCacheGraphicsDisplay::LoadNextGraphic()
{
    // Either timer may have led here. Both are stopped, since a timeout left over from the former
    // graphic would cut the next one short.
    waitTimer.Stop();
    timeoutTimer.Stop();
    // Nothing else advances next: on the following call the ID just loaded is already in the set,
    // so the loop steps over it, as it does over duplicates.
    while (next < Graphics().size() && !loaded.Add(Graphics()[next]->ID))
        ++next;
    if (next == Graphics().size()) {
        base::Log::Info("Finished loading all graphics");
        closeButton->SetVisible(true);
        return;
    }
    engine::GraphicDef& def = *Graphics()[next];
    ShowProgress(def);
    timeoutTimer.Start(longestLoad, Bind<&AdminCacheGraphicsDisplay::LoadNextGraphic>(this), engine::Repeat::Once,
        engine::FrameTime::Real);
    graphic->LoadFromGraphicID(def.ID);
}

void AdminCacheGraphicsDisplay::ShowProgress(engine::GraphicDef& def)
{
    progressBar->UpdateBar(double(next + 1) / double(Graphics().size()), false);
    progressBar->OverrideText(base::Concat(next + 1, " / ", Graphics().size()), "Zhavarr14");
    engine::ChangeText(*loadingText, base::Concat("Loading ", def.Name()));
    ++counts[std::size_t(def.AssetType())];
    std::string lines; // below the heading, and those without a type last
    // Counts from 1 and wraps round: with seven counts the order is 1, 2, 3, 4, 5, 6, 0, which
    // matches the labels with None at the end.
    for (std::size_t type = 1; type <= counts.size(); ++type)
        lines += base::Concat("\n", counts[type % counts.size()]);
    engine::ChangeText(*typeCounts, lines);
}

void AdminCacheGraphicsDisplay::FitGraphic()
{
    // Reset before measuring, so that the fit of the former graphic does not enter into the
    // bounds.
    graphic->SetScale(1);
    graphic->SetPosition({});
    const Rect bounds = graphic->GetBounds();
    // The 1 keeps small graphics from being enlarged, and the lower limit of 1 avoids dividing by
    // zero for empty bounds. A graphic of 384 by 96 gets min(1, 0.5, 2) = 0.5.
    const float scale
        = std::min({1.f, preview.width / std::max(bounds.width, 1.f), preview.height / std::max(bounds.height, 1.f)});
    graphic->SetScale(scale);
    // Centres the scaled bounds, and takes off their own offset for graphics that do not start at
    // their origin. With a width of 384 from x = -192 at scale 0.5, x becomes 219 + 0 + 96 = 315.
    graphic->SetPosition({preview.x + (preview.width - scale * bounds.width) / 2 - scale * bounds.x,
        preview.y + (preview.height - scale * bounds.height) / 2 - scale * bounds.y});
}

void AdminCacheGraphicsDisplay::Close()
{
    if (controller)
        controller->Resume(true);
    RemoveFromParent();
}

}
