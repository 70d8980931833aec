#pragma once

#include "engine/data/data_def.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/hud/forward.h"
#include "game/tutorial/condition_tree.h"

namespace game
{

enum class BlockerMode { All, Top, Bottom, Formation, Right };
enum class TutorialDirection;

// A place on one axis of the screen: "100%", "-20" from the far edge, "center:-20", "bottom_ui:-10".
struct PositionElement {
    enum class Type { Pixels, Percentage, FromCenter, FromBottomUI };
    double Value = 100;
    Type Kind = Type::Percentage;

    enum class Axis { X, Y };
    static PositionElement Parse(std::string_view text, Axis axis);
    // The position of a thing of that size; the interface may be none.
    double GetPosition(double screen, double least, double most, double size, UIController* ui) const;
};

// A step of the tutorial: when it begins and ends, what it says, points at, keeps away and does. The table holds the
// steps; controllers change only what stands first.
class TutorialStateDef : public engine::DataDef
{
public:
    bool HasEverBeenStarted = false;
    bool ChangedAreaSinceLastRan = true;
    bool CompletedAsProTipStyle = false; // the account has done it
    Set<std::int32_t> StickyCompletedDoneConditions; // places in DoneConditions

    std::string Name; // the account remembers it by this
    std::int32_t Order = 0;
    std::int32_t Index = 0; // by the order, from 1

    // When
    std::optional<ConditionTree> PreSkipConditions; // the state waits while these hold
    std::optional<ConditionTree> SkipConditions; // the state counts as done if these hold
    std::optional<ConditionTree> StartConditions;
    std::optional<ConditionTree> DoneConditions;
    std::optional<ConditionTree> BreakOffConditions; // if these hold it ends, isn't done, and comes again later
    bool Interrupts = false; // it also begins while another state runs, which comes again later
    bool DoneConditionsSticky = false; // what was true once stays true
    bool CompletedWhenDone = true;
    std::string ProtipGotoStateWhenDone;
    std::string ProtipAlwaysGotoStateWhenDone; // also when it was found done

    // Its speech
    std::string DialogText; // empty: nothing
    bool IsOffered = true; // false on consoles for a speech that is left empty for them: it is about the mouse
    std::int32_t DialogHeroID = 0;
    std::int32_t PortraitID = 0; // instead of the hero's
    std::string SpeakerName; // instead of the hero's
    PositionElement DialogX;
    PositionElement DialogY;
    std::int32_t DialogSizeX = 0; // 0: the usual one
    std::int32_t DialogSizeY = 0;
    bool PopWizard = true;
    bool ShowCloseButton = false;
    std::optional<std::int32_t> CloseButtonWaitTimer; // seconds
    bool ContinueOnCloseButton = true; // false: closing drops what follows and runs QuitEarlyActions

    // Its arrows
    std::optional<NameAndParams> ArrowTarget;
    TutorialDirection ArrowDirection{};
    float TargetOffsetX = 0;
    bool TargetIsCircled = false;
    bool ArrowHighlight = false; // all else is darkened
    std::vector<std::pair<std::int32_t, std::int32_t>> FormationArrows; // slots

    // Its restrictions and actions
    bool PauseGame = true;
    std::vector<BlockerMode> Blockers;
    std::optional<float> BlockerDelay; // seconds
    std::vector<NameAndParams> AllowedUI; // within what is blocked
    std::optional<std::vector<engine::GamepadButton>> AllowedGamepadButtons; // none: all
    std::optional<std::vector<engine::GamepadAxis>> AllowedGamepadAxes; // none: all
    std::vector<Symbol> AddOptions;
    std::vector<Symbol> RemoveOptions;
    std::vector<Symbol> RemoveAfterOptions;
    std::vector<NameAndParams> Actions;
    std::vector<NameAndParams> QuitEarlyActions;

    void ReadData(const Json& record) override;
    void ReadFrom(const Json& details); // all but id, order and the record's name
};

}
