/*
 * Builds the stack of layers that a party's battle is drawn in and passes frames and sizes on to
 * the controller and the interface. Init attaches the layers and gives the active party an
 * interface, any other party a black blocker, so it has to run before the screen is shown. The
 * foreground screen keeps a list of background screens and forwards showing, updates, sizes and
 * the end of the transition to them. Headless mode takes layers out of the tree and later puts
 * them back in the same order.
 */
#include "game/battle/ostvars_game_screen.h"

#include "base/random.h"
#include "engine/app/screen_controller.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/simple_tween.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/loading_screen.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/bloom_effect.h"
#include "game/visuals/effects/blur_effect.h"

namespace game
{

// The layers are only created here. They have no parent until Init.
OstvarsGameScreen::OstvarsGameScreen(
    engine::GameBase& game, QuellaneGameInstance& gameInstance, engine::ScreenController& controller)
    : GameScreen(game, controller),
      gameInstance(gameInstance),
      gameWorldLayer(New<engine::Drawable>()),
      areaBackgroundLayer(New<engine::Drawable>()),
      gooberLayer(New<engine::Drawable>()),
      clickLayer(New<engine::Drawable>()),
      characterLayer(New<engine::Drawable>()),
      popTextLayer(New<engine::Drawable>()),
      areaForegroundLayer(New<engine::Drawable>()),
      fullScreenEffectLayer(New<engine::Drawable>()),
      transitionLayer(New<engine::Drawable>()),
      uiLayer(New<engine::Drawable>()),
      gooberFlyLayer(New<engine::Drawable>()),
      unscaledUpperUILayer(New<engine::Drawable>()),
      bloom(New<BloomEffect>()),
      blur(New<BlurEffect>(true, 1.0f))
{
}

// The order of the calls is the order of drawing: a layer added later covers the earlier ones.
void OstvarsGameScreen::Init()
{
    const auto add = [](engine::Drawable& parent, engine::Drawable& layer, std::string_view name) {
        layer.SetName(std::string(name));
        parent.addChild(&layer);
    };
    add(*this, *gameWorldLayer, "Game World Layer");
    add(*gameWorldLayer, *areaBackgroundLayer, "Area Background Layer");
    add(*gameWorldLayer, *gooberLayer, "Goober Layer");
    add(*gameWorldLayer, *clickLayer, "Click Layer");
    add(*gameWorldLayer, *characterLayer, "Character Layer");
    add(*gameWorldLayer, *popTextLayer, "PopText Layer");
    add(*gameWorldLayer, *areaForegroundLayer, "Area foreground layer");
    add(*gameWorldLayer, *fullScreenEffectLayer, "Full Screen Effect Layer");
    add(*this, *transitionLayer, "Transition Layer");
    add(*this, *uiLayer, "Game UI Layer");
    add(*this, *gooberFlyLayer, "Goober Fly Layer");
    add(*this, *unscaledUpperUILayer, "Unscaled Upper UI Layer");
    // In these two layers depth comes from z, not from the order in which things were added.
    for (engine::Drawable* layer : {characterLayer.Get(), popTextLayer.Get()})
        layer->SetContainerSortMode(SortMode::Z);
    // Texts, foreground and weather lie above the characters and would otherwise catch the clicks
    // meant for what is below.
    for (engine::Drawable* layer : {popTextLayer.Get(), areaForegroundLayer.Get(), fullScreenEffectLayer.Get()}) {
        layer->SetMouseEnabled(false);
        layer->SetMouseChildren(false);
    }
    SetPlayAreaScale(float(engine::EngineSettings::Instance().ScreenHeight) / 1080);
    if (gameInstance.IsActiveInstance())
        uiController = New<UIController>(*uiLayer, gameInstance.Controller());
    else {
        EnsureBlocker();
        // Added last, so it covers every layer of this screen.
        addChild(blocker);
        ResizeBlocker();
    }
}

// --- Passes and sizes

void OstvarsGameScreen::Show()
{
    GameScreen::Show();
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // Sizes this screen and those in its list before the loop below places them beneath it.
    Resize(settings.ScreenWidth, settings.ScreenHeight);
    for (const Ref<OstvarsGameScreen>& screen : backgroundScreens)
        screen->FakeShow(*this);
}

void OstvarsGameScreen::TransitionComplete()
{
    GameScreen::TransitionComplete();
    // The loading pictures are needed until the transition has ended.
    Game::Instance().GetLoadingScreen().UnloadGraphics();
    if (uiController)
        uiController->GameScreenShown();
    for (const Ref<OstvarsGameScreen>& screen : backgroundScreens)
        screen->TransitionComplete();
}

void OstvarsGameScreen::Update(float elapsed)
{
    // Gates only the battle and its interface. The base screen and the background screens are
    // updated even in frames that this party sits out.
    if (gameInstance.RunsThisFrame) {
        // A battle that fails stops neither the interface nor the other parties.
        engine::EnterFrameManager::Instance().Guarded([&] { gameInstance.Controller()->Update(elapsed); });
        // Comes after the battle, so the interface shows the state of this frame.
        if (uiController)
            uiController->Update(elapsed);
    }
    GameScreen::Update(elapsed);
    // Runs over a copy, because an update may add or clear background screens. The copied
    // references also keep each screen alive until the loop ends.
    for (const Ref<OstvarsGameScreen>& screen : std::vector(backgroundScreens))
        screen->Update(elapsed);
}

void OstvarsGameScreen::Resize(std::int32_t width, std::int32_t height)
{
    GameScreen::Resize(width, height);
    // Set before the interface and the controller are told, so whatever they size by PlayAreaScale
    // uses the new value.
    SetPlayAreaScale(float(engine::EngineSettings::Instance().ScreenHeight) / 1080);
    if (uiController)
        uiController->Layout(width, height);
    gameInstance.Controller()->Resize(width, height);
    ResizeBlocker();
    for (const Ref<OstvarsGameScreen>& screen : backgroundScreens)
        screen->Resize(width, height);
    // Background screens are resized by the loop above, and the gamepad's owner needs refreshing
    // only once, by the foreground.
    if (!isBackground)
        engine::GamepadManager::Instance().RefreshOwner();
    // Listeners come last, when everything here has its new size.
    OnResized(width, height);
}

// Both layers get the same scale, so a drop keeps its size when it passes from the world to the
// flying layer. The interface layers stay unscaled.
void OstvarsGameScreen::SetPlayAreaScale(float scale)
{
    playAreaScale = scale;
    gameWorldLayer->SetScale(scale);
    gooberFlyLayer->SetScale(scale);
}

// --- Parties in the background

void OstvarsGameScreen::AddBGGameInstance(OstvarsGameScreen& screen)
{
    screen.isBackground = true;
    backgroundScreens.push_back(&screen);
    // A screen that is already up takes the new one in at once. Otherwise Show does it later.
    if (Active())
        screen.FakeShow(*this);
}

// Stands in for Show on a background screen. Inserting at the index of the real screen pushes that
// one up, so this one lies directly beneath it. If the index is negative, it goes to the bottom.
void OstvarsGameScreen::FakeShow(OstvarsGameScreen& real)
{
    Drawable& clip = GetScreenController().GetScreenClip();
    clip.addChildAt(this, std::max(0, clip.getChildIndex(&real)));
    CheckResize();
}

void OstvarsGameScreen::ClearBGGameInstances()
{
    // The list is emptied first, while the temporary keeps the screens alive until all are
    // detached. Resetting the flag lets a screen serve as the foreground later.
    for (const Ref<OstvarsGameScreen>& screen : std::exchange(backgroundScreens, {})) {
        screen->isBackground = false;
        screen->RemoveFromParent();
    }
}

// --- Without being drawn

void OstvarsGameScreen::EnsureBlocker()
{
    // One blocker is made per screen and used again by Init and both headless calls.
    if (blocker)
        return;
    blocker = New<engine::Drawable>();
    blocker->SetName(gameInstance.IsActiveInstance() ? "Headless Blocker" : "BG Blocker");
}

void OstvarsGameScreen::ResizeBlocker()
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // Resize calls this for every screen, also for one that never needed a blocker.
    if (blocker)
        blocker->Sprite().SetAsBox(settings.ScreenWidth, settings.ScreenHeight, Color::Black);
}

void OstvarsGameScreen::SetHeadlessGameMode()
{
    // The members still hold the detached layers, so ClearHeadlessGameMode can put the same ones
    // back.
    for (engine::Drawable* layer :
        {areaBackgroundLayer.Get(), uiLayer.Get(), gooberFlyLayer.Get(), unscaledUpperUILayer.Get()})
        layer->RemoveFromParent();
    if (OstvarsGameController* controller = gameInstance.Controller())
        controller->GetFormation().SetHeadlessGameMode();
    // Other parties have had their blocker since Init. The active party's goes into the dialog
    // layer, outside this screen, so it covers dialogs that are already open, too.
    if (gameInstance.IsActiveInstance()) {
        EnsureBlocker();
        if (Drawable* dialogs = engine::DialogManager::Instance().GetDialogLayer())
            dialogs->addChild(blocker);
        ResizeBlocker();
    }
}

void OstvarsGameScreen::ClearHeadlessGameMode(bool ignoreBlocker)
{
    // Index 0 puts the background beneath the rest of the world again.
    gameWorldLayer->addChildAt(areaBackgroundLayer, 0);
    // Each call appends, so this order restores the one from Init, above the transition layer.
    for (engine::Drawable* layer : {uiLayer.Get(), gooberFlyLayer.Get(), unscaledUpperUILayer.Get()})
        addChild(layer);
    if (!gameInstance.IsActiveInstance()) {
        EnsureBlocker();
        // Added once more, because the layers just put back would otherwise lie above it.
        addChild(blocker);
    }
    if (OstvarsGameController* controller = gameInstance.Controller())
        controller->GetFormation().ClearHeadlessGameMode();
    // With ignoreBlocker the picture is restored but stays covered.
    if (gameInstance.IsActiveInstance() && blocker && !ignoreBlocker)
        blocker->RemoveFromParent();
}

// --- Looks

void OstvarsGameScreen::ShakeScreen(float strength, float seconds)
{
    if (UserOptions::Instance().DisableScreenShake)
        return;
    const auto move = [this, strength] {
        // Gives a random offset between -strength and strength. With strength 10, a random 0 gives
        // 10, 0.5 gives 0 and 0.75 gives -5.
        const auto aside = [&] { return strength - float(base::EngineRandom().NextDouble()) * 2 * strength; };
        const float x = aside();
        gameWorldLayer->SetPosition({x, -std::abs(aside())}); // nothing lies above the sky
    };
    // The lambda takes no value, so the range 0 to 1 plays no part. The tween only calls it again
    // and again for the given time.
    const auto shake = New<engine::SimpleTween>(Bind(this, move), engine::SimpleTween::EaseLinear, 0.0f, 1.0f, seconds);
    // Without this the world would stay at its last random offset.
    shake->OnFinish = Bind(this, [this] { gameWorldLayer->SetPosition({}); });
}

// Adds and removes the same member, so switching off finds what was switched on. Only the
// background glows, while BlurGameScreen covers the whole screen with its interface.
void OstvarsGameScreen::BloomBackground(bool on)
{
    if (on)
        areaBackgroundLayer->AddLiveEffect(bloom);
    else
        areaBackgroundLayer->RemoveLiveEffect(bloom);
}

void OstvarsGameScreen::BlurGameScreen(bool on)
{
    if (on)
        AddLiveEffect(blur);
    else
        RemoveLiveEffect(blur);
}

void OstvarsGameScreen::SetDropsBelowUI(bool below)
{
    // In headless mode the layers are detached and have no index to compare.
    if (!uiLayer->HasParent() || !gooberFlyLayer->HasParent())
        return;
    const std::int32_t ui = getChildIndex(uiLayer), drops = getChildIndex(gooberFlyLayer);
    // One move serves both directions. With the interface at 2 and the drops at 3, moving the
    // drops to 2 lifts the interface to 3, and the same call later swaps them back. If the order
    // is already right, nothing moves.
    if (below != (drops < ui))
        setChildIndex(gooberFlyLayer, ui);
}

// --- Accessors

QuellaneGameInstance& OstvarsGameScreen::GameInstance() const
{
    return gameInstance;
}

// Climbs from the node under the mouse to its ancestors. A button over the battle gives false,
// since the interface is not part of the world layer, and so does a mouse over nothing.
bool OstvarsGameScreen::MouseOverWorld() const
{
    const Drawable* under = engine::MouseUpdater::Instance().MouseOverTarget();
    while (under && under != gameWorldLayer)
        under = under->Parent();
    return under;
}

engine::Drawable& OstvarsGameScreen::GameWorldLayer() const
{
    return *gameWorldLayer;
}

engine::Drawable& OstvarsGameScreen::AreaBackgroundLayer() const
{
    return *areaBackgroundLayer;
}

engine::Drawable& OstvarsGameScreen::GooberLayer() const
{
    return *gooberLayer;
}

engine::Drawable& OstvarsGameScreen::ClickLayer() const
{
    return *clickLayer;
}

engine::Drawable& OstvarsGameScreen::PopTextLayer() const
{
    return *popTextLayer;
}

engine::Drawable& OstvarsGameScreen::AreaForegroundLayer() const
{
    return *areaForegroundLayer;
}

engine::Drawable& OstvarsGameScreen::FullScreenEffectLayer() const
{
    return *fullScreenEffectLayer;
}

engine::Drawable& OstvarsGameScreen::TransitionLayer() const
{
    return *transitionLayer;
}

// Also valid in headless mode: what is added then appears once the layer is back.
engine::Drawable& OstvarsGameScreen::UILayer() const
{
    return *uiLayer;
}

engine::Drawable& OstvarsGameScreen::GooberFlyLayer() const
{
    return *gooberFlyLayer;
}

engine::Drawable& OstvarsGameScreen::UnscaledUpperUILayer() const
{
    return *unscaledUpperUILayer;
}

}
