/*
 * Turns battle events and the state of the party into colours. StartDevice creates the effects
 * once the device is ready, Init supplies the controller, and SwitchOn needs both before it
 * subscribes to the events and paints the keys. From then on the handlers change effects, lamps
 * and keys, while Update runs the effects and sends the finished keyboard frame. The loading
 * screen is apart from this: it writes to the device directly and doesn't need isOn.
 */
#include "game/app/platform/razer_manager.h"

#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/account/user_options.h"

namespace game
{

using RazerEffects::Blend;
using RazerEffects::Breathe;
using Cycling = ChromaLinkManager::Cycling;

namespace
{

constexpr Color32 black{}, red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, yellow{255, 255, 0};
constexpr Color32 dead{20, 20, 20}, unlit = KeyboardFrame::IgnoreColor;

// A key is its row * 256 + its column.
constexpr std::int32_t firstDigit = 258, digits = 10; // 1 to 9, then 0
constexpr std::int32_t firstSave = 514, saves = 3; // Q, W, E
constexpr std::int32_t autoProgress = 774; // G
constexpr std::int32_t hotKeys[]{
    1,
    776,
    521,
    1033,
    771,
    770,
    1029,
    522,
    775,
    1031,
    517,
    1295,
    1297, // Escape J I M S A C O H B R Left Right
    1283,
    1291,
    1281,
    1294,
    1025,
    1038, // both Alt, Control and Shift
};

}

RazerManager::RazerManager(Ref<LightingDevice> to) : device(std::move(to)), keyboard(New<RazerKeyboardManager>(device))
{
    GameSettings::Instance().RazerSupportChanged.Add(Bind<&RazerManager::SupportChanged>(this));
    // LoadingScreenUpdate shows nothing until the effects exist, so the device is started without
    // waiting for Init.
    if (GameSettings::Instance().RazerSupport())
        StartDevice();
}

// --- On and off

void RazerManager::SupportChanged()
{
    if (GameSettings::Instance().RazerSupport())
        SwitchOn();
    else
        SwitchOff();
}

bool RazerManager::StartDevice()
{
    // A started device isn't started twice, and a missing one isn't asked again. After NotYet
    // neither is set, so the next SwitchOn tries once more.
    if (effects || isMissing)
        return !isMissing;
    const LightingDevice::State state = device->Start();
    isMissing = state == LightingDevice::State::Missing;
    if (state != LightingDevice::State::Ready)
        return false;
    effects = New<EffectManager>(device, keyboard, Breathe({51, 0, 0}, red, 2, RazerEffects::Endless, {}));
    return true;
}

void RazerManager::Init(OstvarsGameController& of)
{
    controller = &of;
    if (GameSettings::Instance().RazerSupport())
        SwitchOn();
}

void RazerManager::SwitchOn()
{
    if (!StartDevice() || !controller)
        return;
    isOn = true;
    // Init may come again while the lights are on. Without this each event would then be handled
    // twice.
    battle.Clear();
    currentAttack = nullptr; // its end may have passed unheard
    effects->ClearEffects();
    ActiveCampaignEventDispatcher& events = controller->GameInstance().Events();
    battle(events.AreaFailed, Bind<&RazerManager::AreaFailed>(this));
    battle(events.HeroTransitionOffComplete, Bind<&RazerManager::HeroTransitionOff>(this));
    battle(events.AreaQuestUpdated, Bind<&RazerManager::AreaQuestUpdated>(this));
    battle(events.AdventureReset, Bind<&RazerManager::GameReset>(this));
    battle(events.ResetScreenClosed, Bind<&RazerManager::ResetScreenClosed>(this));
    battle(events.HeroAttackStarted, Bind<&RazerManager::AttackStarted>(this));
    battle(events.HeroAttackEnded, Bind<&RazerManager::AttackEnded>(this));
    battle(UserOptions::Instance().OnAutoProgressChanged, Bind<&RazerManager::AutoProgressToggled>(this));
    PaintKeys();
}

void RazerManager::SwitchOff()
{
    isOn = false;
    battle.Clear();
    // Goes straight to the device. With isOn false Update no longer sends colours, so the black
    // stays.
    if (effects)
        device->ShowEverywhere(black);
}

// --- Passes

void RazerManager::LoadingScreenUpdate(float progress)
{
    if (!effects || !GameSettings::Instance().RazerSupport())
        return;
    const Color32 color = Blend(red, green, progress);
    const auto lit = std::int32_t(std::nearbyint(LightingDevice::Lamps * std::clamp(progress, 0.f, 1.f)));
    device->ShowKeyboard(KeyboardFrame(color));
    for (const auto part : {LightingDevice::Part::Headset, LightingDevice::Part::Mousepad, LightingDevice::Part::Mouse})
        device->Show(part, color);
    // With progress 0.6 lit is 3: lamps 1 and 2 take the colour, 3 and 4 go black. Lamp 0 isn't
    // written here.
    for (std::int32_t i = 1; i < LightingDevice::Lamps; ++i)
        device->ShowLamp(i, i < lit ? color : black);
}

void RazerManager::Update(float elapsed)
{
    if (!isOn || !controller)
        return;
    if (showsKeys) {
        UpdateUltimateKeys();
        UpdateFormationSaves();
    }
    // The effects write a keyboard layer that UpdateKeyboard reads, so they have to run first.
    effects->Update(elapsed);
    keyboard->UpdateKeyboard(elapsed);
}

// --- Keys

void RazerManager::PaintKeys()
{
    showsKeys = true;
    for (const std::int32_t key : hotKeys)
        keyboard->SetKey(key, KeyboardLayer::BaseKeyLayer, blue);
    QuellaneGameInstance& party = controller->GameInstance();
    // The event tells only of changes, so the present setting is painted by calling its handler.
    AutoProgressToggled(party, UserOptions::Instance().ShouldAutoProgress(&party));
}

void RazerManager::UpdateUltimateKeys()
{
    const std::vector<Hero*> heroes = UltimatesBar::HeroesWithUltimates(controller->GetFormation());
    for (std::int32_t i = 0; i < digits; ++i) {
        Color32 color = unlit;
        // A digit without a hero is set to unlit, which also wipes the colour left by a longer
        // list.
        if (const Hero* const hero = std::size_t(i) < heroes.size() ? heroes[std::size_t(i)] : nullptr)
            color = hero->Alive() ? Blend(red, green, hero->UltimateAttack()->CooldownPercent()) : dead;
        keyboard->SetKey(firstDigit + i, KeyboardLayer::MidKeyLayer, color);
    }
}

void RazerManager::UpdateFormationSaves()
{
    const UserInstanceFormationSaveHandler& handler = controller->GameInstance().FormationSaveHandler();
    for (std::int32_t i = 0; i < saves; ++i)
        keyboard->SetKey(
            firstSave + i, KeyboardLayer::BaseKeyLayer, handler.GetFavoriteFormation(i + 1) ? yellow : unlit);
}

void RazerManager::AutoProgressToggled(QuellaneGameInstance& party, bool on)
{
    // The event names its party; one that isn't the controller's must not change the key.
    if (controller && &party == &controller->GameInstance())
        keyboard->SetKey(autoProgress, KeyboardLayer::MidKeyLayer, on ? green : unlit);
}

// --- The battle

void RazerManager::Flash(Color32 color)
{
    // Six ways of 0.2 seconds make about three pulses. Then the effect calls ClearTopEffect and so
    // removes itself while it runs, which EffectManager::Update allows for.
    effects->SetTopEffect(Breathe(black, color, 0.2f, 1.2f, Bind<&EffectManager::ClearTopEffect>(effects.Get())));
}

void RazerManager::AreaFailed()
{
    Flash(red);
}

void RazerManager::AreaQuestUpdated(ActiveCampaignData&, AreaLevel& area)
{
    if (area.IsComplete())
        Flash(yellow);
}

void RazerManager::HeroTransitionOff()
{
    const Ref<ChromaLinkManager>& lamps = effects->Lamps;
    // Black is a colour and not unlit, so the band darkens the lower layers as it passes. The end
    // of the slide also ends the lamps' effects.
    keyboard->AddEffect(RazerEffects::KeyboardSlide(black, 20, 1.5f, Bind<&ChromaLinkManager::EndEffects>(lamps.Get())),
        KeyboardLayer::TopEffectLayer);
    lamps->Cycle(Cycling::One, 0.375f, black, ChromaLinkManager::End::Stop);
}

void RazerManager::GameReset()
{
    // ClearEffects wipes the key layers too, and Update must not fill them again before
    // ResetScreenClosed calls PaintKeys.
    showsKeys = false;
    effects->ClearEffects();
    effects->SetTopEffect(Breathe({100, 25, 0}, {255, 100, 0}, 2, RazerEffects::Endless, {}));
}

void RazerManager::ResetScreenClosed()
{
    effects->ClearTopEffect();
    if (controller)
        PaintKeys();
}

void RazerManager::AttackStarted(ActiveCampaignData&, Hero& hero, HeroAttackInstance& attack)
{
    if (!attack.IsUltimate())
        return;
    currentAttack = attack.OriginalAttackDef();
    std::vector<std::int32_t> own = SafeRead::ListInt(hero.Def().Properties, "ultimate_color"_sym);
    // A hero without a full colour gets red; numbers after the third are ignored.
    if (own.size() < 3)
        own = {red.r, red.g, red.b};
    const auto color = [&own](std::int32_t darker) {
        // Clamped before the cast, or a darkened channel would wrap: 0 - 100 has to give 0. Red
        // less 100 is 155, 0, 0.
        const auto channel = [&](std::size_t i) { return std::uint8_t(std::clamp(own[i] - darker, 0, 255)); };
        return Color32{channel(0), channel(1), channel(2)};
    };
    // Breathe keeps going after its 10 seconds, so the colour stays until AttackEnded or until
    // something else sets or clears the top effect.
    effects->SetTopEffect(Breathe(color(100), color(0), 0.3f, 10, {}));
    effects->Lamps->Cycle(Cycling::Several, 0.2f, {}, ChromaLinkManager::End::Loop);
}

void RazerManager::AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    // Only the end of the attack shown last may clear the colour. If ultimate B starts during A,
    // currentAttack is B's def, and A's end changes nothing.
    if (!currentAttack || currentAttack != attack.OriginalAttackDef())
        return;
    currentAttack = nullptr;
    effects->ClearTopEffect();
    effects->Lamps->EndEffects();
}

}
