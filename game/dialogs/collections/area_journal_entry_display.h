#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The story of an area: speeches with the speakers at alternating sides, and what there was to do.
class AreaJournalEntryDisplay : public engine::Drawable, public engine::IGamepadElement
{
public:
    AreaJournalEntryDisplay();
    base::Object& AsObject() override { return *this; }
    void Init(const CinematicDef& scene, std::int32_t area);
    void Layout(float width);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    bool CanBeSelected() const override { return false; } // may be higher than its list, which the stick scrolls

private:
    // A quest has an icon and a text only.
    struct Line {
        Ref<engine::Drawable> node;
        Ref<engine::UniformScaledGraphic> picture;
        Ref<engine::Drawable> frame;
        Ref<engine::Drawable> bubble;
        Ref<engine::Drawable> pointer; // from the bubble to the portrait
        Ref<engine::Drawable> speaker;
        Ref<engine::Drawable> text;
    };
    static Line MakeSpeech(const CinematicSequenceItem& item);
    static Line MakeQuest(const CinematicSequenceItem& item);
    static float PlaceSpeech(const Line& line, float width, bool speakerIsLeft); // these return its height
    static float PlaceQuest(const Line& line, float width);

    Ref<engine::Drawable> titlePlate;
    Ref<engine::Drawable> title;
    std::vector<Line> lines;
    Vector2 size;
};

}
