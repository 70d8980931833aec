/*
 * Covers parts of the screen with transparent regions that catch the pointer, and steps aside
 * where a cut-out lies. The regions have no real holes: whenever the pointer is in a cut-out, or
 * the blocker is paused, mouse handling is switched off for the whole blocker. Activate builds the
 * regions and subscribes to resizes, screen transitions, clip changes and pointer updates, which
 * lay out regions and cut-outs again; Deactivate undoes this. Cut-outs are kept apart from the
 * regions, so they can be added before Activate, and their rectangles also tell the chat box what
 * to avoid.
 */
#include "game/tutorial/tutorial_blocker.h"

#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/boxes/chat_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/hud/ui_settings.h"
#include "game/tutorial/tutorial_clips.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_state_def.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr float besideFormation = 32;
constexpr Rect heroOnSlot{-75, -150, 150, 190}; // from the hero's feet

}

TutorialBlocker::TutorialBlocker(OstvarsGameController& controller) : controller(controller) { }

UIController* TutorialBlocker::Hud() const
{
    return controller.GameScreen().GetUIController();
}

// --- What is blocked

void TutorialBlocker::Activate(std::span<const BlockerMode> modes)
{
    // Modes passed while it is already active are ignored; Deactivate has to come first.
    if (std::exchange(active, true))
        return;
    for (const BlockerMode mode : modes) {
        const Ref<engine::Drawable> region = New<engine::Drawable>();
        region->SetAlpha(0);
        addChild(region);
        regions.emplace_back(mode, region);
    }
    LayoutRegions();
    // At the bottom of the layer, so that the arrow and speech there stay above the regions.
    engine::DialogManager::Instance().TutorialLayer()->addChildAt(this, 0);
    Listen(true);
    if (std::ranges::find(modes, BlockerMode::All) != modes.end())
        if (TutorialController* const tutorial = controller.GetTutorialController())
            tutorial->AddOption("no_area_clicks"_sym);
}

void TutorialBlocker::Deactivate()
{
    ClearCutouts(); // a step may end before its blocker has come
    if (!std::exchange(active, false))
        return;
    Listen(false);
    RemoveFromParent();
    RemoveAllChildren();
    // Has to be read before the regions are cleared, as their modes are the record of what
    // Activate was given.
    const bool wasAll
        = std::ranges::any_of(regions, [](const auto& region) { return region.first == BlockerMode::All; });
    regions.clear();
    if (TutorialController* const tutorial = wasAll ? controller.GetTutorialController() : nullptr)
        tutorial->RemoveOption("no_area_clicks"_sym);
}

void TutorialBlocker::Listen(bool to)
{
    // One list for both directions, so that what is added on activation is also what gets removed.
    const auto listen = [to](auto& event, auto method) { to ? void(event.Add(method)) : void(event.Remove(method)); };
    listen(controller.OnResize, Bind<&TutorialBlocker::LayoutRegions>(this));
    listen(controller.GameScreen().OnTransitionComplete, Bind<&TutorialBlocker::LayoutRegions>(this));
    listen(controller.GetTutorialEvents().OnTutorialClipChanged, Bind<&TutorialBlocker::ClipChanged>(this));
    listen(MouseUpdater::Instance().MousePreUpdate, Bind<&TutorialBlocker::PointerMoved>(this));
}

void TutorialBlocker::LayoutRegions()
{
    for (const auto& [mode, region] : regions) {
        const Rect area = RegionOf(mode);
        region->SetPosition(area.Position());
        region->Sprite().SetAsBox(std::int32_t(area.width), std::int32_t(area.height));
    }
    UpdateCutouts();
}

Rect TutorialBlocker::RegionOf(BlockerMode mode) const
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    UIController* const hud = Hud();
    switch (mode) {
    case BlockerMode::All:
        return {0, 0, screen.x, screen.y};
    case BlockerMode::Top:
        return hud ? Rect{0, 0, screen.x, hud->GetTopBar().GetScreenHeightUsed()} : Rect();
    case BlockerMode::Bottom: {
        if (!hud)
            return {};
        // The tabs on top of the bar stay free: with 200 used and tabs of 40, the region is the
        // lowest 160 of the screen.
        const float height = hud->GetBottomBar().GetScreenHeightUsed() - UISettings::BottomBarTabHeight();
        return {0, screen.y - height, screen.x, height};
    }
    case BlockerMode::Formation:
        return HeroesOnScreen();
    // Everything from 32 beyond the rightmost hero's box to the screen's edge, at full height.
    case BlockerMode::Right: {
        const float left = HeroesOnScreen().Right() + besideFormation;
        return {left, 0, screen.x - left, screen.y};
    }
    }
    return {};
}

// With the free places between them.
Rect TutorialBlocker::HeroesOnScreen() const
{
    std::optional<Rect> all;
    for (const FormationSlot* slot : controller.GetFormation().Slots()) {
        // A slot based at (300, 400) gives a box from (225, 250) to (375, 440). It counts whether
        // or not a hero stands there.
        Rect hero = heroOnSlot;
        hero.x += slot->SlotBasePosition().x;
        hero.y += slot->SlotBasePosition().y;
        all = all ? all->Around(hero) : hero;
    }
    return all ? controller.GameScreen().CharacterLayer().LocalRectToGlobal(*all) : Rect();
}

// --- What stays usable

void TutorialBlocker::AddCutoutFromClip(std::string_view clip, engine::Drawable& node, const std::optional<Rect>& part)
{
    UIController* const hud = Hud();
    if (!hud)
        return;
    // The region is shared with the chat box, so later updates of its rectangle are seen there
    // without adding it again.
    Cutout& cutout = cutouts.emplace_back(Cutout{std::string(clip), &node, part, New<ChatAvoidRegion>()});
    UpdateCutout(cutout);
    hud->GetChatBox().AddChatAvoidRegion(*cutout.region);
    // The pointer may already be over the new cut-out, and no movement would tell.
    PointerMoved(MouseUpdater::Instance().MousePos);
}

bool TutorialBlocker::LetsThrough(const engine::Drawable& node) const
{
    return std::ranges::any_of(cutouts, [&node](const Cutout& cutout) { return cutout.node == &node; });
}

void TutorialBlocker::UpdateCutout(Cutout& cutout)
{
    // A detached node keeps its cut-out, but with an empty rectangle; it opens again once the node
    // is back under the root.
    if (!IsIn(cutout.node, *engine::Drawable::Root())) // what lies in a baked box doesn't count as attached
        cutout.region->Rectangle = {};
    else
        cutout.region->Rectangle
            = cutout.part ? cutout.node->LocalRectToGlobal(*cutout.part) : cutout.node->ScreenBounds();
}

void TutorialBlocker::UpdateCutouts()
{
    for (Cutout& cutout : cutouts)
        UpdateCutout(cutout);
    if (UIController* const hud = Hud(); hud && !cutouts.empty())
        hud->GetChatBox().CheckAvoidRegions();
}

void TutorialBlocker::ClipChanged(std::string_view clip)
{
    // One match is enough to measure all cut-outs again, since a change in one clip can shift
    // others.
    if (std::ranges::find(cutouts, clip, &Cutout::clip) != cutouts.end())
        UpdateCutouts();
}

void TutorialBlocker::ClearCutouts()
{
    // The regions are taken from the chat box while the list still holds them.
    if (UIController* const hud = Hud())
        for (const Cutout& cutout : cutouts)
            hud->GetChatBox().RemoveChatAvoidRegion(*cutout.region);
    cutouts.clear();
    // With no cut-outs left this resets inCutout, or the blocker would go on letting the pointer
    // through.
    PointerMoved(MouseUpdater::Instance().MousePos);
}

// --- The pointer

// Comes before the press of the same pass. What is left usable may have moved since, as dialogs do.
void TutorialBlocker::PointerMoved(Vector2 to)
{
    for (Cutout& cutout : cutouts)
        UpdateCutout(cutout);
    inCutout
        = std::ranges::any_of(cutouts, [to](const Cutout& cutout) { return cutout.region->Rectangle.Contains(to); });
    UpdateMouse();
}

void TutorialBlocker::SetPaused(bool to)
{
    paused = to;
    UpdateMouse();
}

void TutorialBlocker::UpdateMouse()
{
    // Either reason is enough to let the pointer through, so ending a pause over a cut-out still
    // blocks nothing.
    SetMouseEnabled(!inCutout && !paused);
    SetMouseChildren(!inCutout && !paused);
}

}
