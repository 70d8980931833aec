/*
 * Fills the description of an overlay from data and gives the name by which it is identified.
 * Reads that pass a field's present value as the default keep it when the key is missing, so data
 * can be laid over a definition that is already filled. Clear takes it back to an empty overlay on
 * the slot, and Name finds the first source that has a name.
 */
#include "game/defs/battle/overlay_def.h"

#include "engine/core/util/utils_text.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"

namespace game
{

// Several keys may name one field: the last in this order wins.
void OverlayDef::ReadData(const Json& data)
{
    // One number sets both axes. Without the key Scale isn't touched, so it can stay empty, which
    // differs from a scale of 1.
    const auto readScale = [&](Symbol key) {
        if (data.Has(key)) {
            const float scale = SafeRead::Float(data, key, 1);
            Scale = Vector2{scale, scale};
        }
    };
    // A false value is not the same as a missing key: "overlay_play_mode" of "always" followed by
    // "play_on_stack" of false ends as Normal.
    const auto readPlayOnStack = [&](Symbol key) {
        if (data.Has(key))
            PlayMode = SafeRead::Bool(data, key) ? OverlayPlayMode::PlayOnce : OverlayPlayMode::Normal;
    };
    GraphicID = SafeRead::Int(data, "graphic_id"_sym, GraphicID);
    GraphicName = SafeRead::GetString(data, "graphic_name"_sym, GraphicName);
    ManualGraphic = SafeRead::GetString(data, "manual_graphic"_sym, ManualGraphic);
    OffsetX = SafeRead::Double(data, "x"_sym, OffsetX);
    OffsetY = SafeRead::Double(data, "y"_sym, OffsetY);
    readScale("scale"_sym);
    SortBottom = SafeRead::Bool(data, "bottom"_sym, SortBottom);
    SortOffset = SafeRead::Double(data, "sort_offset"_sym, SortOffset);
    const std::string location = SafeRead::GetString(data, "overlay_location"_sym);
    // Other texts, or none, leave Location as it was.
    if (location == "hero" || location == "portrait")
        Location = SlotOverlayLocation::Hero;
    if (location == "slot")
        Location = SlotOverlayLocation::Slot;
    UseStackAsFrame = SafeRead::Bool(data, "use_stack_as_frame"_sym);
    StackAsFrameOffset = SafeRead::Int(data, "stack_as_frame_offset"_sym);
    const std::string playMode = SafeRead::GetString(data, "overlay_play_mode"_sym);
    if (playMode == "always")
        PlayMode = OverlayPlayMode::PlayAlways;
    if (playMode == "stopped")
        PlayMode = OverlayPlayMode::Stopped;
    readPlayOnStack("play_on_stack"_sym);
    Sequence = SafeRead::NullableInt(data, "fixed_sequence"_sym, Sequence);

    GraphicID = SafeRead::Int(data, "active_graphic_id"_sym, GraphicID);
    OffsetX = SafeRead::Double(data, "active_graphic_x"_sym, OffsetX);
    OffsetY = SafeRead::Double(data, "active_graphic_y"_sym, OffsetY);
    readScale("active_graphic_scale"_sym);
    SortBottom = SafeRead::Bool(data, "active_graphic_under"_sym, SortBottom);
    SortOffset = SafeRead::Double(data, "active_graphic_sort_offset"_sym, SortOffset);
    readPlayOnStack("active_graphic_play_on_stack"_sym);
    Sequence = SafeRead::NullableInt(data, "active_graphic_fixed_sequence"_sym, Sequence);
    // This key holds a word, not a flag, and overrides "active_graphic_under": a word other than
    // "bottom" puts the overlay on top.
    if (data.Has("active_graphic_sort"_sym))
        SortBottom = SafeRead::GetString(data, "active_graphic_sort"_sym) == "bottom";
    SequenceFromCount = SafeRead::Bool(data, "active_graphic_use_count"_sym, SequenceFromCount);
    SequenceOffset = SafeRead::Int(data, "active_graphic_sequence_offset"_sym, SequenceOffset);
    // The minimum tint alone decides whether there is a tint; the maximum is read along with it. A
    // fresh set is made first, so a second reading doesn't add its colours to the old ones.
    if (data.Has("active_graphic_min_tint"_sym)) {
        TintFromCount.emplace();
        TintFromCount->Add(engine::Utils::HexToColor(SafeRead::GetString(data, "active_graphic_min_tint"_sym)), 0);
        TintFromCount->Add(engine::Utils::HexToColor(SafeRead::GetString(data, "active_graphic_max_tint"_sym)), 1);
    }
    // Last of three keys for this field: with "graphic_id" 5, "active_graphic_id" 7 and "graphic"
    // 9, the result is 9.
    GraphicID = SafeRead::Int(data, "graphic"_sym, GraphicID);
}

void OverlayDef::Clear()
{
    // Resets the whole object and then puts three fields back, so a field added to the class is
    // cleared unless it is restored here too.
    const OverlayDef before = std::exchange(*this, OverlayDef());
    UseStackAsFrame = before.UseStackAsFrame;
    StackAsFrameOffset = before.StackAsFrameOffset;
    AlwaysShowOnSlot = before.AlwaysShowOnSlot;
    // Differs from a new definition, which starts on the hero.
    Location = SlotOverlayLocation::Slot;
}

std::string OverlayDef::Name() const
{
    if (!ManualGraphic.empty())
        return ManualGraphic;
    if (!GraphicName.empty())
        return GraphicName;
    // An ID of 0 means no graphic and isn't looked up. Without a known graphic the name is empty,
    // so such overlays share one key.
    const engine::GraphicDef* graphic
        = GraphicID > 0 ? engine::GraphicFactory::Instance().GetGraphicDefByID(GraphicID) : nullptr;
    return graphic ? graphic->Name() : std::string();
}

}
