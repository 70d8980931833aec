#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/chatplay/twitch_plays_instrumented_window.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A hero has come to a fork, and the player chooses one of the ways. Closed without a choice, it calls nobody.
class SpecializationDialog : public engine::Dialog
{
public:
    explicit SpecializationDialog(engine::Drawable* parentClip);
    void Show(
        std::span<UpgradeDef* const> choices, Callback<void(UpgradeDef*)> selected, OstvarsGameController* controller);
    void Hide(bool instant = false) override;
    HeroDef* GetHeroDef() const { return hero; } // the hero who chooses
    static bool IsOpenFor(const HeroDef&); // several heroes may wait for a choice

    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;

private:
    void ShowOptions(std::span<UpgradeDef* const> choices, OstvarsGameController* controller);
    void ShowHero(const UpgradeDef& choice);
    void Layout();
    void ItemSelected(UpgradeDef& upgrade);
    bool Offers(const UpgradeDef&) const;
    void MoveSelection(std::int32_t by);
    void StopWaiting();
    void Close() { Hide(); }

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> portrait;
    Ref<engine::Drawable> question;
    Ref<engine::Drawable> panel;
    std::vector<Ref<SpecializationOption>> options; // reused
    std::size_t optionsShown = 0;
    HeroDef* hero = nullptr;
    Callback<void(UpgradeDef*)> callback;
    TwitchPlaysInstrumentedWindow chatWindow;
    bool waiting = false; // selections are ignored
    engine::SimpleTimer inputDelay;
};

}
