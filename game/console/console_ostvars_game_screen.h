#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/visuals/forward.h"

namespace game
{

class ConsoleAreaChange;
class DistractionQuicktimeHandler;
class GamepadFormationSlot;
class LevelupChanger;

// The row or grid that the left stick moves along: the places of the formation, the cards, or the row above them.
enum class ScreenMode { Formation, Card, CardTop };

// The battle with a gamepad. While no dialog has it, all buttons and sticks come here: first to what is selected below,
// then to the battle.
//
//     A  picks a hero up and puts him down    B  attacks    X  buys levels    Y  details, or to the bench
//     right stick  other areas    left trigger  what the party holds    right trigger  catches passers-by, with another
class ConsoleOstvarsGameScreen : public OstvarsGameScreen, public engine::IGamepadElementOwner
{
public:
    ConsoleOstvarsGameScreen(engine::GameBase&, QuellaneGameInstance&, engine::ScreenController&);
    void InitConsoleScreen(); // once the party has its controller
    void Update(float elapsed) override;
    void SwitchMode(ScreenMode);
    ScreenMode Mode() const { return mode; }
    bool HasGamepad() const { return hasGamepad; } // false while a banner or a dialog has it
    bool Hears(engine::GamepadButton) const; // false also while a lesson keeps the button
    const ConsoleAreaChange& AreaChange() const { return *areaChange; }
    bool DetailsShown() const { return detailsShown; } // while the left trigger is held
    bool FamiliarSetAutoProgress(bool on); // false while the details show

    // A hero on his way
    bool CanPickUp(const Hero&) const; // false while he must stay
    bool PickUp(Hero&); // whether he could be
    bool CanPutDown() const; // false where the carried hero may not stand, as while enemies are there
    void StopDragHero(); // back to where he was
    Hero* CarriedHero() const;
    bool WaitsOnCard() const; // a hero from the bench was picked up, and the left stick takes him to the formation

    // For the places of the formation
    void SelectHero(Hero*); // the pointer pressed the hero
    void CarryOver(FormationSlot&);
    bool OnSlotButton(FormationSlot&, engine::GamepadButton, engine::GamepadButtonMode);

    base::Object& AsObject() override { return *this; }
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    engine::GamepadPriority GetGamepadPriority() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) override;

private:
    BottomBar& Bar() const;
    ConsoleCardPanel& Panel() const;
    void GameStarted();
    void FocusChanged();
    void ShowWhoHasGamepad();
    void SeatChanged();
    void DistractionSpawned(ActiveCampaignData&, Distraction&);
    void DistractionRemoved(ActiveCampaignData&, Distraction&);
    bool Pressed(engine::GamepadButton);
    void Released(engine::GamepadButton);
    void MoveSelection(Vector2 direction);
    void LevelUp();
    void ToggleAutoProgress();
    void ClickAttackCollect();
    void ShowDetails(bool);
    const FormationSlot* SlotOfCard() const; // where the selected card's hero stands, or null
    void LightHeroOfCard();
    void FollowSlots();
    void ShowMenuNotices();
    GamepadFormationSlot* PlaceOf(const FormationSlot*) const;
    void CarryToFormation();
    bool Takes(const FormationSlot&) const; // the carried hero
    void ShowIfPlaceTakesHim();
    void Bench(FormationSlot&);
    bool PutDown(FormationSlot&);
    static void StartPressed();

    const Ref<ConsoleAreaChange> areaChange;
    const Ref<DistractionQuicktimeHandler> quicktimes;
    const Ref<LevelupChanger> levelupChanger;
    std::vector<Ref<GamepadFormationSlot>> places;
    ScreenMode mode = ScreenMode::Card;
    const FormationSlot* litSlot = nullptr; // only compared
    Weak<FormationSlot> carriedFrom; // a place of the formation, or one for heroes from the bench
    Weak<FormationSlot> carriedOver; // the place below him
    Ref<FormationSlot> fromBench; // a slot for a benched hero until he is placed
    Ref<FormationSlotDef> fromBenchDef;
    bool detailsShown = false;
    bool areaChanges = false;
    bool hasGamepad = true; // as shown
    engine::SimpleTimer attackTimer; // while B is held
};

}
