/*
 * Declares the data of a dialog as a tree: a LayoutDef holds elements, elements hold further
 * elements, and both kinds of action hang on the element they belong to. The constructors and
 * ReadData fill the tree from JSON, but the fields are public and have defaults, so a layout can
 * also be put together by hand.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Text comes first, so a value-initialised type is Text, the same as for an unknown name.
enum class LayoutElementType { Text, Image, Button, Graphic, ProgressBar, ConsoleRegion };

// A dialog that the server describes; filled in code as well.
class LayoutDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Symbol DialogName;
    std::string Title;
    std::int32_t Width = 0;
    std::int32_t Height = 0;
    // Reading a record that has the new_game_pause_controller key clears this flag, so the two are
    // not both set by a record.
    bool PauseController = false;
    bool NewGamePauseController = false;
    std::vector<Ref<LayoutElementData>> Elements;
};

// Its parts.
class LayoutElementData : public base::Object
{
public:
    explicit LayoutElementData(const Json& record); // with all that stands in it
    LayoutElementType Type{};
    std::int32_t X = 0;
    std::int32_t Y = 0;
    std::int32_t FontSize = 12;
    std::int32_t GraphicSequence = 0;
    std::int32_t GraphicFrame = 0;
    // Starts at -1, which tells a size that was not given from a real 0.
    std::int32_t Width = -1;
    std::int32_t Height = -1;
    std::int32_t GraphicID = -1;
    std::string Text;
    std::string URL;
    std::string Font;
    std::string TextAlign = "left";
    std::string GraphicName;
    std::string NineRectString;
    Symbol TimerResolution = "seconds"_sym;
    Symbol TimerMode = "abrv"_sym;
    std::int64_t Timer = 0;
    // A scale key in the record sets both factors together.
    float ScaleX = 1;
    float ScaleY = 1;
    float Percent = 0;
    Color FontColor = Color::Black;
    Color GetColor() const { return color; } // of a progress bar
    bool Enabled = true;
    bool IsInteractable = true;
    bool PlayGraphic = false;
    bool DisableButtonOnClick = true;
    std::vector<Ref<LayoutElementData>> Elements;
    // Empty unless the record has a single action; check it before use.
    Ref<LayoutElementActionData> Action;
    std::vector<Ref<LayoutElementActionData>> Actions;
    ChestCardDef* HoverCardDef = nullptr; // kept by its own definition
    std::int32_t BackgroundGraphicID = 0;
    std::int32_t BarGraphicID = 0;
    std::int32_t BorderGraphicID = 0; // below 1: by name
    std::string BackgroundGraphicName;
    std::string BarGraphicName;
    std::string BorderGraphicName;
    Symbol Button;
    Symbol ButtonPosition;
    std::string ButtonText;
    bool ButtonRibbon = false;

private:
    void ReadActions(const Json& record);
    // Called from the constructor, as is ReadActions, after the defaults are in place.
    void ReadGraphics(const Json& record);

    Color color{0, 1, 0, 1};
};

class LayoutElementActionData : public base::Object
{
public:
    // The default argument lets an action be made without a record and then filled in field by
    // field, as ReadActions does.
    explicit LayoutElementActionData(const Json& record = {});
    Symbol Action = "NOOP"_sym;
    Json Params;
    float Delay = 0;
};

}
