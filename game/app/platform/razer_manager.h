#pragma once

#include "base/singleton.h"
#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/app/platform/effect_manager.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/user/forward.h"

namespace game
{

// Coloured lights around the computer show how the foreground party fares: keys that do something, ultimates that are
// ready, and events of the battle as flashes. It exists only where there may be such lights, and is off until the
// player switches it on.
class RazerManager : public base::Object, public base::Singleton<RazerManager>
{
public:
    explicit RazerManager(Ref<LightingDevice>);
    bool ShowInSettingsPanel() const { return !isMissing; }

    void LoadingScreenUpdate(float progress); // 0 to 1
    void Init(OstvarsGameController&); // whenever play begins
    void Update(float elapsed);

private:
    void SupportChanged();
    bool StartDevice();
    void SwitchOn();
    void SwitchOff();

    void PaintKeys(); // those that stay the same
    void UpdateUltimateKeys();
    void UpdateFormationSaves();

    // The battle
    void AreaFailed();
    void AreaQuestUpdated(ActiveCampaignData&, AreaLevel&);
    void HeroTransitionOff();
    void GameReset();
    void ResetScreenClosed();
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void AutoProgressToggled(QuellaneGameInstance&, bool on);
    void Flash(Color32);

    Ref<LightingDevice> device;
    Ref<RazerKeyboardManager> keyboard;
    Ref<EffectManager> effects; // none until the device has started
    Weak<OstvarsGameController> controller; // of the foreground party
    AttackDef* currentAttack = nullptr; // the attack whose colour is shown, or none
    bool isMissing = false;
    bool isOn = false;
    bool showsKeys = false; // not while a reset is shown
    base::Subscriptions battle;
};

}
