/*
 * Shows one picture of a hero skin at a time and lets the player step through the others by
 * arrows, dots, flicks or a gamepad button. These inputs end in the Selector, which keeps the
 * index, tints the dots and reports a change to ShowPicture; that loads the picture and places it.
 * Init picks the skin and attaches the controls if there is more than one picture. Layout stores
 * width and scale, which PlacePicture reuses at each change of picture.
 */
#include "game/dialogs/shop3/graphics/hero_skin_view_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Positions and sizes here are for scale 1 and are multiplied by the current scale when used.
constexpr float pictureScale = 4, groundY = 728, selectorY = 780;
constexpr Vector2 flickSize{950, 775};

}

// Dots between two arrows.
class HeroSkinViewDisplay::Selector : public engine::Drawable
{
public:
    // The loop's order matters: arrows[0] steps back and arrows[1] forward, and Init places them
    // by these indices. The forward one gets a horizontal scale of -1, which mirrors the same
    // graphic.
    Selector()
    {
        const bool console = engine::IsConsole();
        for (const std::int32_t way : {-1, 1}) {
            const Ref<engine::DrawableButton> arrow
                = engine::AddButton(*this, "UI_PickerArrow", "", {arrowSize, arrowSize});
            arrow->SetScaleX(float(-way));
            arrow->OnClick = Bind(this, [this, way] { Step(way); });
            arrow->SetVisible(!console);
            arrows.push_back(arrow);
        }
    }
    Callback<void(std::int32_t)> SelectionChanged;
    // Selects the first dot without calling SelectionChanged, so the owner shows the first picture
    // itself. A count of 0 leaves no dots, and Step then does nothing.
    void Init(std::int32_t count)
    {
        Clear();
        // For three dots x starts at 34, the dots stand at 34, 56 and 78, and x ends at 100. The
        // mirrored arrow extends left from its origin, so it is put at 126 to cover 100 to 126,
        // and the width is 126.
        float x = arrowSize + gap;
        for (std::int32_t i = 0; i < count; ++i) {
            const Ref<engine::Drawable> dot = engine::AddGraphic(*this, "ShopPagePip", {x, (arrowSize - dotSize) / 2});
            dot->Events().MouseClick.Add(Bind<&Selector::DotClicked>(this));
            dots.push_back(dot);
            x += dotSize + gap;
        }
        arrows[1]->SetX(x + arrowSize); // mirrored
        arrows[0]->SetX(0);
        width = x + arrowSize;
        selected = 0;
        Tint();
    }
    void Clear()
    {
        for (const Ref<engine::Drawable>& dot : std::exchange(dots, {}))
            dot->RemoveFromParent();
    }
    void Step(std::int32_t by)
    {
        // Adding count keeps the remainder from going negative: one step back from 0 of 3 gives (0
        // - 1 + 3) % 3 = 2. The test for dots also avoids a division by zero.
        if (const auto count = std::int32_t(dots.size()); count > 0)
            Select((selected + by + count) % count);
    }
    // Includes the scale, so the owner must set the scale before it centres the selector by this
    // width.
    float Width() const override { return width * ScaleX(); }
    float Height() const override { return arrowSize * ScaleY(); }

private:
    static constexpr float arrowSize = 26, dotSize = 14, gap = 8;

    void DotClicked(engine::Drawable& dot)
    {
        // The handler is attached to dots in this list, so the search finds the one that was
        // clicked.
        const auto clicked = std::ranges::find(dots, &dot, [](const auto& each) { return each.Get(); });
        Select(std::int32_t(clicked - dots.begin()));
    }
    void Select(std::int32_t to)
    {
        // Choosing the current dot again must not report a change, or the animation would start
        // over.
        if (std::exchange(selected, to) == to)
            return;
        Tint();
        SelectionChanged(selected);
    }
    void Tint() const
    {
        for (std::size_t i = 0; i < dots.size(); ++i)
            dots[i]->SetTint(std::int32_t(i) == selected ? Color::White : UIConstants::LighterDarkGrey);
    }

    std::vector<Ref<engine::DrawableButton>> arrows;
    std::vector<Ref<engine::Drawable>> dots;
    std::int32_t selected = 0;
    float width = 0;
};

HeroSkinViewDisplay::HeroSkinViewDisplay()
    : picture(New<engine::Drawable>()),
      flickArea(New<engine::Drawable>()),
      selector(New<Selector>())
{
    picture->UseRealTime = true;
    // Keeps the picture from taking mouse input meant for the flick area.
    picture->SetMouseEnabled(false);
    addChild(picture);
    flickArea->Events().MouseFlick.Add(Bind<&HeroSkinViewDisplay::Flicked>(this));
    selector->SelectionChanged = Bind<&HeroSkinViewDisplay::ShowPicture>(this);
    // Elsewhere prompt stays null, so its uses test for it.
    if (!engine::IsConsole())
        return;
    prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::X, "$", "Zhavarr20", 22));
}

void HeroSkinViewDisplay::Init(HeroSkinDef& to)
{
    Clear();
    // Kept as a plain pointer: the definition has to live until Clear or the next Init. It must be
    // set before ShowPicture, which reads it.
    skin = &to;
    ShowPicture(0);
    const auto more = std::int32_t(skin->AdditionalShopGraphics.size());
    // With a single picture there is nothing to step through, so the controls are taken out of the
    // scene.
    for (engine::Drawable* const part :
        {flickArea.Get(), static_cast<engine::Drawable*>(selector.Get()), static_cast<engine::Drawable*>(prompt.Get())})
        if (part && more > 0)
            addChild(part);
        else if (part)
            part->RemoveFromParent();
    // One dot more than there are additional graphics, for the walking picture at index 0.
    selector->Init(more > 0 ? more + 1 : 0);
}

// Needs a skin. Index 0 is the walking picture, so index 1 reads additional graphic 0. Placing
// follows at once because offset, scale and rotation differ between pictures.
void HeroSkinViewDisplay::ShowPicture(std::int32_t index)
{
    shown = index;
    if (index == 0) {
        const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(skin->HeroID);
        picture->LoadFromGraphicID(skin->XLGraphicID());
        picture->SetSequence(hero ? hero->AnimationFrames.Walk() : 0);
    } else {
        const AdditionalShopGraphicData& more = skin->AdditionalShopGraphics[std::size_t(index - 1)];
        picture->LoadFromGraphicID(more.GraphicID);
        picture->SetSequence(more.Sequence);
    }
    picture->gotoAndPlay(0);
    PlacePicture();
}

// The offset grows with the display's scale but not with the picture's own. At scale 0.5, an
// offset of 10 and a picture scale of 1.5 give a shift of 5 and a size of 4 * 0.5 * 1.5 = 3.
// Rotation is set for index 0 too, or the last picture's turn would remain.
void HeroSkinViewDisplay::PlacePicture()
{
    Vector2 at{width / 2, groundY * scale};
    float size = pictureScale * scale, turn = 0;
    if (shown > 0) {
        const AdditionalShopGraphicData& more = skin->AdditionalShopGraphics[std::size_t(shown - 1)];
        at += more.Offset * scale;
        size *= more.Scale;
        turn = more.Rotation;
    }
    picture->SetPosition(at);
    picture->SetScale(size);
    picture->SetRotation(turn);
}

void HeroSkinViewDisplay::Flicked(engine::Drawable&, Vector2 velocity)
{
    // Mainly vertical flicks are ignored. Going through the selector keeps the dots in step with
    // the picture.
    if (std::abs(velocity.x) > std::abs(velocity.y))
        selector->Step(velocity.x > 0 ? 1 : -1);
}

void HeroSkinViewDisplay::Layout(float toWidth, float toScale)
{
    width = toWidth;
    scale = toScale;
    if (skin)
        PlacePicture();
    selector->SetScale(scale);
    selector->SetPosition({(width - selector->Width()) / 2, selectorY * scale});
    const Vector2 area = flickSize * scale;
    // The clear box gives the area its extent without showing anything.
    flickArea->Sprite().SetAsBox(std::int32_t(area.x), std::int32_t(area.y), Color::Clear);
    flickArea->SetPosition({(width - area.x) / 2, 0});
    if (!prompt)
        return;
    prompt->Layout();
    // Stands below the selector, whose scale and position must therefore be set first.
    prompt->SetPosition({(width - prompt->Width()) / 2, selector->Y() + selector->Height() + 6 * scale});
}

void HeroSkinViewDisplay::Clear()
{
    picture->stop();
    // Without dots the selector can no longer step, so late input does not reach ShowPicture while
    // skin is null.
    selector->Clear();
    skin = nullptr;
    shown = 0;
}

bool HeroSkinViewDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down)
        return false;
    // The press counts as handled even if there is one picture and the step changes nothing.
    selector->Step(1);
    return true;
}

}
