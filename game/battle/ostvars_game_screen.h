#pragma once

#include "engine/app/game_screen.h"
#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The screen that draws a party's battle and drives its passes. The party owns it. The screens of parties in the
// background lie beneath that of the foreground, which updates them.
class OstvarsGameScreen : public engine::GameScreen
{
public:
    OstvarsGameScreen(engine::GameBase&, QuellaneGameInstance&, engine::ScreenController&);

    QuellaneGameInstance& GameInstance() const;
    UIController* GetUIController() const { return uiController; } // only the active party's
    engine::Drawable& GameWorldLayer() const; // scaled, shaken, takes the battlefield's live effects
    engine::Drawable& AreaBackgroundLayer() const;
    engine::Drawable& GooberLayer() const;
    engine::Drawable& ClickLayer() const;
    engine::Drawable& CharacterLayer() const { return *characterLayer; } // heroes, monsters, attacks; sorted by z
    engine::Drawable& PopTextLayer() const;
    engine::Drawable& AreaForegroundLayer() const;
    engine::Drawable& FullScreenEffectLayer() const;
    engine::Drawable& TransitionLayer() const;
    engine::Drawable& UILayer() const;
    engine::Drawable& GooberFlyLayer() const;
    engine::Drawable& UnscaledUpperUILayer() const;
    float PlayAreaScale() const { return playAreaScale; } // screen height / 1080
    bool MouseOverWorld() const;
    void ShakeScreen(float strength, float seconds); // not if the player switched it off
    void BlurGameScreen(bool);
    void SetDropsBelowUI(bool); // while a window is open; else they fly over the interface to their counters
    void BloomBackground(bool);
    Event<void(std::int32_t width, std::int32_t height)> OnResized;

    // For the party and the game
    void Init(); // once the party has its controller
    void Show() override;
    void Resize(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;
    void TransitionComplete() override;
    void AddBGGameInstance(OstvarsGameScreen&);
    void ClearBGGameInstances();
    virtual void SetHeadlessGameMode();
    virtual void ClearHeadlessGameMode(bool ignoreBlocker);

private:
    void SetPlayAreaScale(float);
    void FakeShow(OstvarsGameScreen& real);
    void EnsureBlocker();
    void ResizeBlocker();

    QuellaneGameInstance& gameInstance;
    Ref<UIController> uiController;
    const Ref<engine::Drawable> gameWorldLayer, areaBackgroundLayer, gooberLayer, clickLayer, characterLayer,
        popTextLayer, areaForegroundLayer, fullScreenEffectLayer, transitionLayer, uiLayer, gooberFlyLayer,
        unscaledUpperUILayer;
    Ref<engine::Drawable> blocker; // hides a party that plays in the background or without being drawn
    float playAreaScale = 0.75f;
    bool isBackground = false; // lies beneath another party's
    std::vector<Ref<OstvarsGameScreen>> backgroundScreens;
    const Ref<BloomEffect> bloom;
    const Ref<BlurEffect> blur;
};

}
