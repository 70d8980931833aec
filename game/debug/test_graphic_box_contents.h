#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/notices/draggable_ui_box_content.h"
#include "game/visuals/forward.h"

namespace game
{

template <class T>
class LabeledControl;

// Looks at any graphic, found by its name or id: its sequences, frames and measures, and how it does as scenery. Marks
// over it move by the stride of a walk.
class TestGraphicBoxContents : public DraggableUIBoxContent
{
public:
    static void Show(OstvarsGameController&);

    TestGraphicBoxContents();
    explicit TestGraphicBoxContents(OstvarsGameController&) : TestGraphicBoxContents() { } // as a party's tool
    Color GetBackgroundColor() const override { return {0.1f, 0.1f, 0.1f, 1}; }
    void Init() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override;

private:
    using NumberRow = LabeledControl<engine::NumericTextField>;

    void Update(float elapsed);
    void SetGraphic();
    void GraphicReady();
    void TellGraphic();
    void PlaceGraphic();
    void SequenceChanged();
    void FrameChanged();
    void SliderReleased(std::int32_t frame);
    void MoveMarks();
    void TestAsBackground();

    void NameTyped();
    void Search();
    void ShowResults();
    void Choose(std::int32_t result);
    Ref<engine::DrawableButton> MakeResult(std::int32_t result);

    void Grab();
    void PointerMoved(Vector2 pointer);
    void PointerReleased() { dragging = false; }

    Ref<ParalaxBackground> backgroundTest; // shown instead of the graphic
    Ref<BackgroundDef> scenery; // of that
    std::vector<Ref<engine::Drawable>> strideBoxes;
    Ref<engine::Drawable> graphic;
    Ref<engine::Drawable> graphicInfo;
    Ref<engine::Drawable> graphicDataInfo;
    Ref<engine::Drawable> graphicOffsetInfo;
    Ref<engine::TextField> graphicNameOrId;
    Ref<NumberRow> animSequence;
    Ref<NumberRow> animSequenceStride;
    Ref<NumberRow> graphicScale;
    Ref<Slider> frameSlider;
    Ref<engine::DrawableButton> testBackground;
    Ref<engine::Drawable> searchBG;
    Ref<engine::ScrollWindow<std::int32_t, engine::DrawableButton>> searchResultsDisplay;

    Vector2 size;
    std::int32_t stride = 0;
    bool isManualMode = false; // the slider decides the frame
    engine::SimpleTimer searchUpdate;
    std::vector<engine::GraphicDef*> searchResults;
    std::int32_t searchIndex = -1; // of the shown one; −1: none
    bool dragging = false;
    Vector2 grabbedAt;
};

}
