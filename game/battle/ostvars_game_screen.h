#pragma once

#include "engine/app/game_screen.h"
#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class OstvarsGameScreen : public engine::GameScreen
{
public:
    QuellaneGameInstance& GameInstance() const;
    UIController* GetUIController() const; // only the active party's
    engine::Drawable& GameWorldLayer() const; // scaled, shaken, takes the battlefield's live effects
    engine::Drawable& AreaBackgroundLayer() const;
    engine::Drawable& GooberLayer() const;
    engine::Drawable& ClickLayer() const;
    engine::Drawable& CharacterLayer() const; // heroes, monsters, attacks; sorted by z
    engine::Drawable& PopTextLayer() const;
    engine::Drawable& AreaForegroundLayer() const;
    engine::Drawable& FullScreenEffectLayer() const;
    engine::Drawable& TransitionLayer() const;
    engine::Drawable& UILayer() const;
    engine::Drawable& GooberFlyLayer() const;
    engine::Drawable& UnscaledUpperUILayer() const;
    float PlayAreaScale() const; // screen height / 1080
    bool MouseOverWorld() const;
    void ShakeScreen(float strength, float seconds); // not if the player switched it off
    void BlurGameScreen(bool);
    void BloomBackground(bool);
    Event<void(std::int32_t width, std::int32_t height)> OnResized;
    void Init();
    void AddBGGameInstance(OstvarsGameScreen&);
    void ClearBGGameInstances();
    virtual void SetHeadlessGameMode();
    virtual void ClearHeadlessGameMode(bool ignoreBlocker);
};

}
