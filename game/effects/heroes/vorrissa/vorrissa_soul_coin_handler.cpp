/*
 * Keeps a coin from an ultimate until a boss area is completed. TakeCoin and GiveCoin are
 * opposites: they switch the buff keys, the frame callback that places the graphic, and the use of
 * the ultimate. The boss level is in a stat instead of a member, with 0 for none, so
 * UltimateChanged can bring the coin back from it.
 */
#include "game/effects/heroes/vorrissa/vorrissa_soul_coin_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/node/drawable.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/ui_controller.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t coinGraphic = 22014;
const Symbol& lastLevelStat = "vorrissa_soul_coin_active"_sym;

}

void VorrissaSoulCoinHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->HeroUltimateAttackChanged, Bind<&VorrissaSoulCoinHandler::UltimateChanged>(this));
    listen(campaignEvents->VorrissaSoulCoinPowerup, Bind<&VorrissaSoulCoinHandler::TakeCoin>(this));
    listen(campaignEvents->AreaCompleted, Bind<&VorrissaSoulCoinHandler::AreaCompleted>(this));
    // Covers an ultimate that she already has, for which no event may come.
    UltimateChanged(*activeCampaign, *hero);
}

void VorrissaSoulCoinHandler::RemoveEffect()
{
    GiveCoin();
}

std::int32_t VorrissaSoulCoinHandler::LastLevel()
{
    return static_cast<std::int32_t>(StatHandlerInstanced().GetStatValue(lastLevelStat));
}

void VorrissaSoulCoinHandler::SetLastLevel(std::int32_t to)
{
    StatHandlerInstanced().SetStatValue(lastLevelStat, to);
}

void VorrissaSoulCoinHandler::TakeCoin()
{
    if (hasCoin)
        return;
    ApplyBuffEffectKeys();
    withCoin(engine::EnterFrameManager::Instance(), Bind<&VorrissaSoulCoinHandler::PlaceCoin>(this));
    constexpr std::int32_t levelsPerBoss = 5;
    // Goes up to the next multiple of 5: area 12 gives (2 + 1) * 5 = 15, and area 15 gives 20.
    SetLastLevel((activeCampaign->CurrentAreaID() / levelsPerBoss + 1) * levelsPerBoss);
    // Comes last because it fires the event: listeners such as the rage handler then find the keys
    // already switched.
    SetHasCoin(true);
}

void VorrissaSoulCoinHandler::GiveCoin()
{
    if (!hasCoin)
        return;
    UnapplyBuffEffectKeys();
    // Stopped before the graphic is removed, or PlaceCoin could put it back at the next frame.
    withCoin.Clear();
    if (const Ref<engine::Drawable> shown = std::exchange(coin, nullptr))
        shown->RemoveFromParent();
    SetHasCoin(false);
}

void VorrissaSoulCoinHandler::SetHasCoin(bool to)
{
    hasCoin = to;
    SetUltimateEnabled(!to);
    campaignEvents->FireVorrissaSoulCoinChanged(to);
}

void VorrissaSoulCoinHandler::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    if (!area.IsBossArea())
        return;
    // Cleared before GiveCoin, since UltimateChanged takes the coin again for a level that isn't
    // behind the party.
    if (LastLevel() != 0 && area.Level() >= LastLevel())
        SetLastLevel(0);
    GiveCoin();
}

// Gives her the coin again after loading, if the boss that she has kept it for is still to come.
void VorrissaSoulCoinHandler::UltimateChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero && hero->UltimateAttack() && !hero->UltimateAttack()->Ready() && LastLevel() != 0
        && LastLevel() >= activeCampaign->CurrentAreaID())
        TakeCoin();
}

void VorrissaSoulCoinHandler::PlaceCoin()
{
    const OstvarsGameScreen& screen = controller->GameScreen();
    const UIController* const hud = screen.GetUIController();
    const engine::Drawable* const button = hud ? hud->FindUltimate(*hero) : nullptr;
    if (!button) {
        // The graphic is only detached, and is used again once the button is back.
        if (coin)
            coin->RemoveFromParent();
        return;
    }
    if (!coin) {
        coin = New<engine::Drawable>(coinGraphic);
        coin->SetMouseEnabled(false);
        coin->SetScale(0.4f);
        coin->gotoAndPlay(0);
    }
    if (!coin->HasParent())
        screen.UILayer().addChild(coin);
    // Computed at each frame, so the coin follows the button. The way over screen coordinates is
    // needed because button and layer have their own.
    coin->SetPosition(screen.UILayer().GlobalToLocal(button->ScreenBounds().Center()) - Vector2{0, 10});
}

}
