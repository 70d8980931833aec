/*
 * A tool that loads a graphic by name or number and shows its sequences, frames, size and offsets.
 * The text typed also drives a delayed search, whose hits can be clicked or walked through with
 * the arrow keys, and each choice goes through SetGraphic. When the graphic is ready its events
 * set up the slider, the info texts and a row of marks that slides along with the animation to
 * judge a stride. Init hooks the tool to the pointer and the frame updates, and Closed has to undo
 * the same hooks. The graphic can also be tried as a scrolling background, which then shares its
 * position and scale.
 */
#include "game/debug/test_graphic_box_contents.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/numeric_text_field.h"
#include "engine/ui/widgets/text_field.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/labeled_control.h"
#include "game/debug/tool_box.h"
#include "game/defs/battle/background_def.h"
#include "game/dialogs/widgets/slider.h"
#include "game/visuals/background/paralax_background.h"
#include "platform/input/input.h"

#include <numeric>

namespace game
{

using engine::Drawable;
using engine::MouseUpdater;
using engine::NumericTextField;

namespace
{

// The marks cover 106 * 10 = 1060. That must stay above the largest stride, because MoveMarks
// brings a mark back by one such length only.
constexpr std::int32_t marks = 106, markGap = 10, mostStride = 1000;
constexpr float searchDelay = 0.7f;
constexpr float mostSearchHeight = 720;
constexpr std::size_t wordLength = 3; // shorter texts must begin the name
constexpr std::int32_t resultWidth = 230, resultHeight = 32, maskLayer = 38;

}

void TestGraphicBoxContents::Show(OstvarsGameController& controller)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // A square as large as the shorter side of the screen allows.
    const float side = std::min(screen.x, screen.y);
    ShowTool<TestGraphicBoxContents>(controller, controller.GameScreen().UILayer(), "Test Graphic", {side, side});
}

// Builds the parts and connects the events between them, which stay for the life of the tool.
// Hooks into the shared updaters wait for Init.
TestGraphicBoxContents::TestGraphicBoxContents()
    : backgroundTest(New<ParalaxBackground>(nullptr)),
      graphic(New<Drawable>())
{
    addChild(graphic);
    for (std::int32_t i = 0; i < marks; ++i) {
        strideBoxes.push_back(engine::AddBox(*this, {0, 0, 3, 25}, Color::White));
        strideBoxes.back()->SetMouseEnabled(false); // the graphic below is dragged
    }
    graphic->OnGraphicReady.Add(Bind<&TestGraphicBoxContents::GraphicReady>(this));
    graphic->OnSequenceChanged.Add(Bind<&TestGraphicBoxContents::SequenceChanged>(this));
    graphic->OnFrameChanged.Add(Bind<&TestGraphicBoxContents::FrameChanged>(this));
    for (Drawable* const shown : std::initializer_list<Drawable*>{graphic, backgroundTest})
        shown->Events().MouseDown.Add(Bind<&TestGraphicBoxContents::Grab>(this));
    graphicInfo = engine::AddLabel(*this, "", "Verdana12");
    graphicDataInfo = engine::AddLabel(*this, "", "Verdana12");
    graphicOffsetInfo = engine::AddLabel(*this, "", "Verdana12");

    graphicNameOrId = New<engine::TextField>(0, "Graphic Name Or ID", 4);
    graphicNameOrId->OnEnterPressed = graphicNameOrId->OnTabPressed = Bind<&TestGraphicBoxContents::SetGraphic>(this);
    graphicNameOrId->OnTextChanged = Bind<&TestGraphicBoxContents::NameTyped>(this);
    addChild(graphicNameOrId);
    for (Ref<NumberRow>* const row : {&animSequence, &animSequenceStride, &graphicScale}) {
        *row = New<NumberRow>();
        addChild(*row);
    }
    frameSlider = New<Slider>();
    // While the graphic plays, FrameChanged moves the slider, and that must not stop the graphic
    // in return. Only in manual mode does the slider lead.
    frameSlider->OnChange = Bind(this, [this](std::int32_t frame) {
        if (isManualMode)
            graphic->gotoAndStop(frame);
    });
    frameSlider->OnRelease = Bind<&TestGraphicBoxContents::SliderReleased>(this);
    frameSlider->Init(0, 0, 1);
    addChild(frameSlider);
    testBackground = engine::AddButton(*this, "Button_SimpleGreen", "Test Background");
    testBackground->OnClick = Bind<&TestGraphicBoxContents::TestAsBackground>(this);

    searchBG = engine::AddPanel(*this, "BGStandard", {0, 0, 270, mostSearchHeight});
    searchBG->SetVisible(false);
    searchResultsDisplay = New<engine::ScrollWindow<std::int32_t, engine::DrawableButton>>(maskLayer);
    searchResultsDisplay->DisplayItemSource = Bind<&TestGraphicBoxContents::MakeResult>(this);
    // Nothing to take back: MakeResult makes a new button for each row.
    searchResultsDisplay->DisplayItemReturn = [](engine::DrawableButton*) { };
    searchResultsDisplay->SetPosition({10, 10});
    searchBG->addChild(searchResultsDisplay);
}

// --- Opening and closing

void TestGraphicBoxContents::Init()
{
    graphicNameOrId->Init();
    animSequence->Init("Animation Sequence",
        Bind(this,
            [this](NumericTextField& field) {
                field.SetTextFieldType(engine::NumericTextFieldType::Int);
                // With four sequences a typed 9 becomes 3. The inner max keeps the upper limit at
                // 0 while there is no graphic, since clamp needs limits in order.
                field.SetCustomFieldValidator(Bind(this, [this](float typed) {
                    return std::clamp(typed, 0.f, float(std::max(graphic->NumSequences() - 1, 0)));
                }));
            }),
        Bind(this, [this](NumericTextField& field) {
            // Still needed after the validator: without a graphic the field holds 0 and there are
            // 0 sequences, so nothing is set.
            if (field.GetInt() < graphic->NumSequences()) {
                graphic->SetSequence(field.GetInt());
                graphic->gotoAndPlay(0);
            }
        }));
    animSequenceStride->Init(
        "Animation Stride",
        [](NumericTextField& field) {
            field.SetTextFieldType(engine::NumericTextFieldType::Int);
            field.SetCustomFieldValidator([](float typed) { return std::clamp(typed, 0.f, float(mostStride)); });
        },
        Bind(this, [this](NumericTextField& field) { stride = field.GetInt(); }));
    graphicScale->Init(
        "Graphic Scale",
        [](NumericTextField& field) {
            field.SetTextFieldType(engine::NumericTextFieldType::Float);
            // The lower limit keeps the graphic from shrinking to nothing or being mirrored.
            field.SetCustomFieldValidator([](float typed) { return std::clamp(typed, 0.1f, 10.f); });
        },
        Bind(this, [this](NumericTextField& field) {
            // Both get the scale, so that switching between graphic and background doesn't change
            // the size.
            graphic->SetScale(field.GetFloat());
            backgroundTest->SetScale(field.GetFloat());
        }));
    graphicScale->InputField().SetFloat(1);
    // These updaters are shared and outlive the tool's window. Each line here needs its
    // counterpart in Closed.
    MouseUpdater::Instance().MouseMove.Add(Bind<&TestGraphicBoxContents::PointerMoved>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&TestGraphicBoxContents::PointerReleased>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&TestGraphicBoxContents::Update>(this));
}

void TestGraphicBoxContents::Closed()
{
    MouseUpdater::Instance().MouseMove.Remove(Bind<&TestGraphicBoxContents::PointerMoved>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&TestGraphicBoxContents::PointerReleased>(this));
    engine::EnterFrameManager::Instance().Remove(this);
    graphicNameOrId->Clear();
    animSequence->Clear();
    animSequenceStride->Clear(); // not the scale: a graphic that is still loading sets it
}

// Everything is placed from the given size, so it can be called again after each resize.
// PlaceGraphic comes last because it reads the size stored here.
void TestGraphicBoxContents::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    graphicNameOrId->Layout(size.x, 30);
    float y = 0;
    for (const Ref<NumberRow>& row : {animSequence, animSequenceStride, graphicScale}) {
        // Raised before use, so the rows lie at 30, 60 and 90, below the name field and above the
        // button at 120.
        row->SetPosition({0, y += 30});
        row->Layout(std::min(500.f, size.x), 30);
    }
    testBackground->SetPosition({0, 120});
    graphicInfo->SetPosition({0, 160});
    frameSlider->SetPosition({0, size.y - 30});
    frameSlider->Layout(width - 20, 30);
    graphicDataInfo->SetPosition({0, size.y - 90});
    graphicOffsetInfo->SetPosition({0, size.y - 120});
    // The hits lie outside the tool, to the right of it. The list inside is 20 smaller both ways,
    // which leaves a margin of 10 all around.
    searchBG->SetPosition({size.x + 10, 0});
    const float searchHeight = std::min(mostSearchHeight, size.y);
    searchBG->SetHeight(searchHeight);
    searchResultsDisplay->Layout(250, searchHeight - 20);
    PlaceGraphic();
}

// The arrows work only once a hit has been chosen, since a new search sets the index to -1, and
// not while the name is being typed. At either end of the list they do nothing.
void TestGraphicBoxContents::Update(float elapsed)
{
    backgroundTest->Update(elapsed);
    if (graphicNameOrId->InFocus() || searchIndex == -1)
        return;
    if (platform::Input::GetKeyDown(platform::KeyCode::Up) && searchIndex > 0)
        Choose(searchIndex - 1);
    else if (platform::Input::GetKeyDown(platform::KeyCode::Down)
        && searchIndex + 1 < std::int32_t(searchResults.size()))
        Choose(searchIndex + 1);
}

// --- The graphic

void TestGraphicBoxContents::SetGraphic()
{
    const std::int32_t sequence = animSequence->InputField().GetInt();
    // Ends a background test, which had hidden the graphic and put the scenery in its place.
    backgroundTest->RemoveFromParent();
    graphic->SetVisible(true);
    graphic->ClearSprite();
    const std::string& wanted = graphicNameOrId->Text();
    // Text that is a whole number within 32 bits counts as an id; everything else, larger numbers
    // included, is looked up as a name.
    if (const auto id = base::ParseInteger(wanted); id && std::in_range<std::int32_t>(*id))
        graphic->LoadFromGraphicID(std::int32_t(*id));
    else
        graphic->LoadFromGraphicName(wanted);
    graphic->SetSequence(sequence);
    graphic->gotoAndPlay(0);
    ShowResults(); // marks the new choice
}

// Starts a freshly loaded graphic at scale 1 and sequence 0, then derives everything that depends
// on its size and length.
void TestGraphicBoxContents::GraphicReady()
{
    graphicScale->InputField().SetFloat(1);
    for (Drawable* const shown : std::initializer_list<Drawable*>{graphic, backgroundTest}) {
        // The whole rectangle takes the pointer, so the graphic can also be grabbed at its
        // transparent spots.
        shown->SetAdditionalMouseRect(Rect{0, 0, graphic->Width(), graphic->Height()});
        shown->SetMouseChildren(false);
    }
    graphic->SetSequence(0);
    graphic->gotoAndPlay(0);
    PlaceGraphic();
    TellGraphic();
    // Called directly as well, because the slider needs the new length even if the sequence was 0
    // before.
    SequenceChanged();
}

// Needs a loaded graphic, as the def is read without a check; GraphicReady is where it is called.
void TestGraphicBoxContents::TellGraphic()
{
    const engine::GraphicDef& def = *graphic->Graphic();
    std::string lines = base::Concat("Sequence Lengths for ", def.Name(), " [id: ", def.ID, "]");
    for (std::int32_t i = 0; i < graphic->NumSequences(); ++i)
        lines += base::Concat("\n[", i, "] = ", graphic->GetSequenceLength(i));
    engine::ChangeText(*graphicInfo, lines);
    // Attackers stand at the middle of its first frame.
    const Rect bounds = graphic->GetBounds();
    // Half the width, and for a skeleton also the distance of its middle from the origin. With
    // bounds from -40 and 100 wide that is 50 + (-40 + 50) = 60, without a skeleton 50.
    const float offset = bounds.width / 2 + (graphic->HasSkelAnim() ? bounds.x + bounds.width / 2 : 0);
    engine::ChangeText(*graphicDataInfo,
        base::Concat("Graphic Width: ", bounds.width, "\n",
            WithoutMarkup(base::Concat("{ \"damage_frame\":6, \"attack_offset_x\":", offset, "}"))));
}

void TestGraphicBoxContents::PlaceGraphic()
{
    // A skeleton is placed by its origin, in the middle and two thirds down. Other graphics are
    // placed by their upper left corner, so half of the free space goes before them: 300 wide in
    // 900 starts at 300.
    graphic->SetPosition(graphic->HasSkelAnim() ? Vector2{size.x / 2, size.y / 3 * 2}
                                                : (size - Vector2{graphic->Width(), graphic->Height()}) / 2);
    // Only the height matters here, as MoveMarks sets each x anew.
    for (const Ref<Drawable>& mark : strideBoxes)
        mark->SetPosition(graphic->Position());
    MoveMarks();
}

// A new sequence ends manual mode, so the slider follows the animation again. The range runs to
// the last frame but is at least 1, even for a sequence of a single frame.
void TestGraphicBoxContents::SequenceChanged()
{
    isManualMode = false;
    frameSlider->Init(0, 0, std::max(graphic->GetSequenceLength(graphic->GetSequence()) - 1, 1));
}

void TestGraphicBoxContents::FrameChanged()
{
    if (!isManualMode)
        frameSlider->SetValue(graphic->CurrentFrame());
    MoveMarks();
}

// From the first release on the graphic stands still and dragging shows each frame at once. This
// lasts until the sequence changes.
void TestGraphicBoxContents::SliderReleased(std::int32_t frame)
{
    graphic->gotoAndStop(frame);
    isManualMode = true;
}

// Moves them by one stride in each run of the sequence. Those that leave at the left come back at the right.
void TestGraphicBoxContents::MoveMarks()
{
    // At least 1, as it is divided by. At frame 5 of a last frame 10 and with a stride of 100, the
    // way is 50.
    const float last = float(std::max(graphic->GetSequenceLength(graphic->GetSequence()) - 1, 1)),
                way = float(graphic->CurrentFrame()) / last * float(stride);
    float x = -way;
    for (const Ref<Drawable>& mark : strideBoxes) {
        // With a way of 50 the first five marks go to 1010 up to 1050 and the sixth to 0, so the
        // row stays evenly spaced.
        const float at = x < 0 ? x + marks * markGap : x;
        mark->SetXYUnrounded({at, mark->Y()});
        // The row may be longer than the tool is wide; what sticks out is hidden.
        mark->SetVisible(at < size.x);
        x += markGap;
    }
}

// Gives the scenery the current graphic as its near layer and puts it at the very back, so the
// controls stay above it. The graphic is only hidden, because dragging still reads and moves its
// position.
void TestGraphicBoxContents::TestAsBackground()
{
    scenery = New<BackgroundDef>();
    scenery->NearGraphicID = graphic->GraphicID();
    backgroundTest->Clear();
    backgroundTest->InitBackground(*scenery);
    backgroundTest->SetPosition(graphic->Position());
    addChildAt(backgroundTest, 0);
    graphic->SetVisible(false);
}

// --- Search

void TestGraphicBoxContents::NameTyped()
{
    // Each change starts the wait over, so the search through all graphics runs once the typing
    // pauses.
    searchUpdate.Start(searchDelay, Bind<&TestGraphicBoxContents::Search>(this));
}

// Compares in lower case. A short text must begin the name: "ar" finds "archer" but not "warrior",
// while "arr" finds "warrior" too. An empty text finds nothing, which closes the list.
void TestGraphicBoxContents::Search()
{
    // The old index would point into the old list.
    searchIndex = -1;
    searchResults.clear();
    const std::string wanted = base::ToLower(graphicNameOrId->Text());
    if (!wanted.empty())
        for (engine::GraphicDef* const def : engine::GraphicFactory::Instance().AllGraphics())
            if (const std::size_t at = base::ToLower(def->Name()).find(wanted);
                at == 0 || (at != std::string::npos && wanted.size() >= wordLength))
                searchResults.push_back(def);
    ShowResults();
}

// A single hit needs no choice, so the panel appears from two on. The list gets only the places 0,
// 1, 2 and so on, and MakeResult looks each up in searchResults. All rows are made anew, which is
// how the mark moves to the shown graphic.
void TestGraphicBoxContents::ShowResults()
{
    searchBG->SetVisible(searchResults.size() > 1);
    std::vector<std::int32_t> places(searchBG->Visible() ? searchResults.size() : 0);
    std::iota(places.begin(), places.end(), 0);
    searchResultsDisplay->SetItems(places, resultWidth, resultHeight);
    if (searchIndex != -1)
        searchResultsDisplay->ScrollPane().ScrollToItemIndex(searchIndex);
}

Ref<engine::DrawableButton> TestGraphicBoxContents::MakeResult(std::int32_t result)
{
    const engine::GraphicDef& def = *searchResults[std::size_t(result)];
    // There may be no graphic yet, so that is asked before its name is compared.
    const bool isShown = graphic->Graphic() && graphic->Graphic()->Name() == def.Name();
    const auto row = New<engine::DrawableButton>(
        isShown ? "Button_SimpleBlue" : "Button_SimpleGreen", base::Concat(def.ID, ": ", def.Name()));
    row->MatchTextSize = false;
    // Two less than the row's height, which leaves a gap between the buttons.
    row->SetDimensions(resultWidth, resultHeight - 2);
    row->OnClick = Bind(this, [this, result] { Choose(result); });
    return row;
}

// Takes an index that must lie within searchResults. It is stored first, because SetGraphic ends
// in ShowResults, which scrolls to it.
void TestGraphicBoxContents::Choose(std::int32_t result)
{
    searchIndex = result;
    graphicNameOrId->SetText(searchResults[std::size_t(result)]->Name());
    SetGraphic();
}

// --- Dragging

void TestGraphicBoxContents::Grab()
{
    // Remembers where the graphic was taken hold of, so it doesn't jump to the pointer. Grabbed at
    // {500, 400} while it stands at {300, 300} gives {200, 100}, and a pointer at {520, 410} then
    // puts it at {320, 310}.
    grabbedAt = MouseUpdater::Instance().MousePos - graphic->Position();
    dragging = true;
}

void TestGraphicBoxContents::PointerMoved(Vector2 pointer)
{
    if (dragging) {
        graphic->SetPosition(pointer - grabbedAt);
        backgroundTest->SetPosition(graphic->Position());
    }
    // Measured after the move and also without dragging, so the text shows the pointer within the
    // graphic as it now lies.
    const Vector2 offset = graphic->GlobalToLocal(pointer);
    engine::ChangeText(*graphicOffsetInfo,
        base::Concat("Offset: [", std::int32_t(std::round(offset.x)), ", ", std::int32_t(std::round(offset.y)), "]"));
}

}
