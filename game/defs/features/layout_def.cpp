/*
 * Turns a dialog description in JSON into a tree of elements with their graphics, actions and
 * hover cards. LayoutDef::ReadData reads the dialog's own fields and then its elements; each
 * element reads its children through the same ReadElements, so nesting may go as deep as the
 * record does. Names of types are mapped to enum values here, and hover cards are looked up in the
 * game's data set while the element is being built.
 */
#include "game/defs/features/layout_def.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

// A name that is not in the table, "text" included, ends up as Text without a warning.
LayoutElementType TypeFromName(std::string_view name)
{
    using enum LayoutElementType;
    constexpr std::pair<std::string_view, LayoutElementType> types[] = {{"image", Image}, {"graphic", Graphic},
        {"button", Button}, {"progress_bar", ProgressBar}, {"console_region", ConsoleRegion}};
    for (const auto& [known, type] : types)
        if (known == name)
            return type;
    return Text;
}

// Finds the card of a definition from its type name and id. An unknown type is logged, while a
// known type with an id that isn't found gives a null pointer silently.
ChestCardDef* FindCard(std::string_view type, std::int32_t id)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Lets the lookups below pass on a missing definition as a missing card.
    const auto cardOf = [](const IChestCardSource* source) { return source ? source->GetChestCardDef() : nullptr; };
    if (type == "hero")
        return cardOf(definitions.GetHeroDefByID(id));
    if (type == "tikkorcore")
        return cardOf(definitions.GetTikkorCoreDefByID(id));
    if (type == "familiar")
        return cardOf(definitions.GetFamiliarDefByID(id));
    if (type == "buff")
        return cardOf(definitions.GetBuffDefByID(id));
    if (type == "familiar_skin")
        return cardOf(definitions.GetFamiliarSkinDefByID(id));
    if (type == "hero_skin")
        return cardOf(definitions.GetHeroSkinDefByID(id));
    if (type == "gear")
        return cardOf(definitions.GetLootDefByID(id));
    if (type == "feat")
        return cardOf(definitions.GetHeroFeatDefByID(id));
    if (type == "chest") {
        // Chests don't go through cardOf, because their getter hands out a reference, whose
        // address is taken here.
        const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(id);
        return chest ? &chest->GetChestCardDef() : nullptr;
    }
    base::Log::Error(base::Concat("LayoutDef: Couldn't load ChestCardDef for type '", type, "'"));
    return nullptr;
}

// Calls the element constructor, which calls this again for the element's own children; an element
// without any ends the recursion.
std::vector<Ref<LayoutElementData>> ReadElements(const Json& record)
{
    std::vector<Ref<LayoutElementData>> elements;
    for (const Json* element : SafeRead::ListDictStrObj(record, "elements"_sym))
        elements.push_back(New<LayoutElementData>(*element));
    return elements;
}

}

void LayoutDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("title"_sym, Title);
    read("dialog_name"_sym, DialogName);
    read("pause_controller"_sym, PauseController);
    // The mere presence of this key switches PauseController off, whatever its value: with
    // pause_controller true and new_game_pause_controller false, both end up false. It has to come
    // after the reading of pause_controller, which would otherwise set the flag again.
    if (record.Has("new_game_pause_controller"_sym)) {
        read("new_game_pause_controller"_sym, NewGamePauseController);
        PauseController = false;
    }
    Width = SafeRead::Int(record, "width"_sym);
    Height = SafeRead::Int(record, "height"_sym);
    Elements = ReadElements(record);
}

LayoutElementActionData::LayoutElementActionData(const Json& record)
{
    // Without a dictionary, as with the default argument, the action stays NOOP with no parameters
    // and no delay.
    if (!record.AsDictionary())
        return;
    Action = SafeRead::GetSymbol(record, "action"_sym);
    Params = record["params"_sym];
    Delay = SafeRead::Float(record, "delay"_sym);
}

// Type and the children are set in the initialiser list; the other fields start from their
// defaults in the class and are then read from the record.
LayoutElementData::LayoutElementData(const Json& record)
    : Type(TypeFromName(SafeRead::GetString(record, "type"_sym))),
      Elements(ReadElements(record))
{
    const FieldReader read(record);
    read("text"_sym, Text);
    read("enabled"_sym, Enabled);
    read("url"_sym, URL);
    read("font"_sym, Font);
    read("font_size"_sym, FontSize);
    read("x"_sym, X);
    read("y"_sym, Y);
    read("width"_sym, Width);
    read("height"_sym, Height);
    // Converted only if present, so that black stays the default.
    if (record.Has("font_color"_sym))
        FontColor = engine::Utils::HexColor(SafeRead::GetString(record, "font_color"_sym));
    read("text_align"_sym, TextAlign);
    ReadGraphics(record);
    Timer = SafeRead::Long(record, "timer"_sym);
    read("timer_resolution"_sym, TimerResolution);
    read("timer_mode"_sym, TimerMode);
    ReadActions(record);
    read("interactable"_sym, IsInteractable);
    // A value that isn't a dictionary leaves HoverCardDef null. The pointer is looked up just this
    // once, so the definition it names has to be in the data set by now.
    if (const Json& card = record["on_hover_chest_card"_sym]; card.AsDictionary())
        HoverCardDef = FindCard(SafeRead::GetString(card, "type"_sym), SafeRead::Int(card, "id"_sym));
}

void LayoutElementData::ReadGraphics(const Json& record)
{
    const FieldReader read(record);
    read("graphic_id"_sym, GraphicID);
    read("graphic_name"_sym, GraphicName);
    read("nine_rect"_sym, NineRectString);
    read("scale_x"_sym, ScaleX);
    read("scale_y"_sym, ScaleY);
    // Read after scale_x and scale_y so that a common scale wins over both: scale_x 2 with scale
    // 0.5 gives 0.5 on both axes.
    read("scale"_sym, ScaleX);
    read("scale"_sym, ScaleY);
    read("graphic_sequence"_sym, GraphicSequence);
    read("graphic_frame"_sym, GraphicFrame);
    read("play_graphic"_sym, PlayGraphic);
    read("percent"_sym, Percent);
    if (record.Has("color"_sym))
        color = engine::Utils::HexColor(SafeRead::GetString(record, "color"_sym));
    // An id in digits, or a name.
    const auto readGraphic = [&read](Symbol key, std::int32_t& id, std::string& name) {
        // The text is kept as the name even when it is a number: "57" gives id 57 and name "57",
        // while "blue_bar" gives id 0 and so is to be found by name.
        read(key, name);
        id = static_cast<std::int32_t>(base::ParseInteger(name).value_or(0));
    };
    readGraphic("background_graphic"_sym, BackgroundGraphicID, BackgroundGraphicName);
    readGraphic("bar_graphic"_sym, BarGraphicID, BarGraphicName);
    readGraphic("border_graphic"_sym, BorderGraphicID, BorderGraphicName);
}

void LayoutElementData::ReadActions(const Json& record)
{
    // The short form, a bare action name, goes into Action with default parameters and no delay;
    // without the key, Action stays empty. The long form below goes into Actions, and a record may
    // have both.
    if (record.Has("action"_sym)) {
        Action = New<LayoutElementActionData>();
        Action->Action = SafeRead::GetSymbol(record, "action"_sym);
    }
    for (const Json* action : SafeRead::ListDictStrObj(record, "actions"_sym))
        Actions.push_back(New<LayoutElementActionData>(*action));
    const FieldReader read(record);
    read("disable_button_on_click"_sym, DisableButtonOnClick);
    // These four describe a button with its ribbon and come from a nested record, unlike the
    // element's other fields.
    const Json& ribbon = record["ribbon_details"_sym];
    Button = SafeRead::GetSymbol(ribbon, "button"_sym);
    ButtonPosition = SafeRead::GetSymbol(ribbon, "position"_sym);
    ButtonText = SafeRead::GetString(ribbon, "text"_sym);
    ButtonRibbon = SafeRead::Bool(ribbon, "ribbon"_sym);
}

}
