/*
 * A small icon that opens one of two panels above itself. The Init that takes a hero makes it
 * offer other heroes for his seat; the one without makes it offer click skins, and a null hero is
 * what tells MouseClicked which to open. Layout sizes the region that takes the pointer, while
 * icon and glow only show the hover effect. Place keeps either panel within the screen's side
 * margins.
 */
#include "game/hud/bottombar/swap_hero_icon.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/hero/hero_dialog_swap_seat_panel2.h"
#include "game/hud/bottombar/swap_click_damage_skin_panel.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float hoverTime = 0.1f, distanceToScreenEdge = 10, distanceToPanel = 17;

}

SwapHeroIcon::SwapHeroIcon()
    : clickRegion(engine::AddBox(*this, {}, Color::Clear)),
      icon(engine::AddGraphic(*this, "BottomBar_SwapIcon")),
      glow(engine::AddGraphic(*this, "BottomBar_SwapIcon"))
{
    icon->SetMouseEnabled(false);
    glow->SetMouseEnabled(false);
    glow->SetAdditive(true);
    // The glow is a second copy of the icon, unseen until Hover raises its alpha.
    glow->SetAlpha(0);
    clickRegion->Events().MouseEnter.Add(Bind<&SwapHeroIcon::MouseEntered>(this));
    clickRegion->Events().MouseExit.Add(Bind<&SwapHeroIcon::MouseLeft>(this));
    clickRegion->Events().MouseUp.Add(Bind<&SwapHeroIcon::MouseClicked>(this));
}

void SwapHeroIcon::Init(OstvarsGameController& of, Hero& to, engine::Drawable& parent)
{
    controller = &of;
    hero = &to;
    // Without anyone to swap in, the icon leaves the tree; a later Init with a choice puts it
    // back.
    if (of.GameInstance().HeroHandler().GetSwapHeroes(to).empty())
        RemoveFromParent();
    else
        parent.addChild(this);
}

void SwapHeroIcon::Init(OstvarsGameController& of)
{
    controller = &of;
    hero = nullptr;
}

void SwapHeroIcon::Layout(float scale)
{
    SetScale(std::min(1.f, scale));
    const Vector2 size{icon->OriginalWidth(), icon->OriginalHeight()};
    // An unseen box, 6 larger each way than the unscaled icon. It keeps its size while the icon
    // grows, so the hover effect doesn't move the edge under the pointer.
    clickRegion->Sprite().SetAsBox(std::int32_t(size.x) + 6, std::int32_t(size.y) + 6, Color::Clear);
    icon->SetPosition({size.x / 2 + 3, size.y / 2 + 5});
    glow->SetPosition(icon->Position());
}

// --- Pointer

void SwapHeroIcon::Hover(float scale, float glowAlpha)
{
    // Both tweens start from the present values, so a pointer that leaves early turns them back
    // without a jump.
    scaleTween.Init(
        Bind<&SwapHeroIcon::ShowScale>(this), engine::SimpleTween::EaseLinear, icon->ScaleX(), scale, hoverTime);
    glowTween.Init(
        Bind<&Drawable::SetAlpha>(glow.Get()), engine::SimpleTween::EaseLinear, glow->Alpha(), glowAlpha, hoverTime);
}

void SwapHeroIcon::ShowScale(float scale)
{
    icon->SetScale(scale);
    glow->SetScale(scale);
}

void SwapHeroIcon::MouseClicked()
{
    // Nothing to open before either Init has run.
    if (!controller)
        return;
    if (hero) {
        if (!swapPanel)
            swapPanel = New<HeroDialogSwapSeatPanel2>();
        // Asks for the choice again at each click, since the party may have changed after Init.
        swapPanel->Init(controller->GameInstance().HeroHandler().GetSwapHeroes(*hero), controller, *hero);
        Place(*swapPanel, swapPanel->Background());
        // Comes after Place, once the panel has its position.
        swapPanel->PositionBlocker();
        return;
    }
    if (!clickSwapPanel)
        clickSwapPanel = New<SwapClickDamageSkinPanel>();
    clickSwapPanel->UpdateSkins(*controller, controller->GetUserData().ClickSkinHandler().ClickSkins());
    Place(*clickSwapPanel, clickSwapPanel->Background());
    clickSwapPanel->PositionBlocker();
}

void SwapHeroIcon::ClosePanels()
{
    // Either panel may not exist yet, as each is made at its first use.
    if (swapPanel)
        swapPanel->Close();
    if (clickSwapPanel)
        clickSwapPanel->Close();
}

// Above the icon, in the middle of its box.
void SwapHeroIcon::Place(engine::Drawable& panel, const engine::Drawable& background) const
{
    engine::DialogManager::Instance().TooltipLayer()->addChild(&panel);
    const auto screenWidth = float(engine::EngineSettings::Instance().ScreenWidth);
    // On a screen 1280 wide, a panel 300 wide may start at 970 at most. A box centred at 1200 asks
    // for 1050 and gets 970; one centred at 100 asks for -50 and gets 10.
    const float most = screenWidth - background.Width() - distanceToScreenEdge;
    // Centres on the parent box; an icon outside the tree has none and uses itself.
    const float x = (Parent() ? Parent() : icon.Get())->ScreenBounds().Center().x - background.Width() / 2;
    panel.SetPosition({std::min(std::max(x, distanceToScreenEdge), most),
        float(icon->ScreenY()) - distanceToPanel - background.Height()});
}

}
