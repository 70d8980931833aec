/*
 * Makes interface nodes and lays them out in two passes. Building an Arrangement works from the
 * inside out: each row, column or frame adds up the sizes of its parts and stores the sum. Placing
 * works from the outside in: PlaceIn hands each part an area until the nodes get their positions.
 * Nothing is measured again in the second pass. All positions share one coordinate system, so the
 * contents of a frame have to be siblings of its panel, not its children.
 */
#include "engine/ui/kit.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"

namespace engine
{

namespace
{

const Color ink = Color::FromHex(0x35203f);

// The kinds of node are tested before the text, so that a button with a label still counts with
// its background. Text that isn't aligned left counts with its whole area, because it stands
// somewhere inside it: a centred text 120 wide in an area of 300 takes 300 at scale 1. Text is
// rounded up so that its last fraction isn't cut from the room.
Vector2 SizeOf(const Drawable& node)
{
    if (const auto* boxed = dynamic_cast<const UniformScaledGraphic*>(&node))
        return {boxed->MaxWidth(), boxed->MaxHeight()};
    if (const auto* button = dynamic_cast<const DrawableButton*>(&node))
        return button->Background().Size() * button->Scale();
    if (node.Text().empty() || node.TextWidth() == 0) // the text of some widgets is that of a part
        return node.Size();
    const bool fillsArea = !node.Alignment().starts_with("left");
    return {
        std::ceil(fillsArea ? node.TextAreaWidth() * node.ScaleX() : node.TextWidth()), std::ceil(node.TextHeight())};
}

// Rounds the middle down to whole units: room 101 and taken 40 give 30. A part larger than its
// room gets a negative offset for Middle and End, and so sticks out.
float Offset(Across across, float room, float taken)
{
    return across == Across::Start ? 0 : across == Across::End ? room - taken : std::floor((room - taken) / 2);
}

}

Ref<Drawable> AddGraphic(Drawable& to, std::string_view graphic, Vector2 at)
{
    const auto node = New<Drawable>(graphic);
    node->SetName(std::string(graphic));
    node->SetPosition(at);
    to.addChild(node);
    return node;
}

// The scale is the wanted size divided by the original one, so 200 stretched to 50 gives 0.25. The
// lower limit of 1 prevents a division by zero for a graphic without a size.
void StretchGraphic(Drawable& graphic, Vector2 size)
{
    graphic.SetScaleX(size.x / std::max(1.f, graphic.OriginalWidth()));
    graphic.SetScaleY(size.y / std::max(1.f, graphic.OriginalHeight()));
}

Ref<Drawable> AddPanel(Drawable& to, std::string_view graphic, const Rect& area)
{
    const Ref<Drawable> panel = AddGraphic(to, graphic, area.Position());
    panel->SetNineRect(Drawable::DefaultNineRect);
    // Each direction is decided by itself: a width or height of 0 keeps what the graphic has.
    if (area.width > 0)
        panel->SetWidth(area.width);
    if (area.height > 0)
        panel->SetHeight(area.height);
    return panel;
}

Ref<Drawable> AddBox(Drawable& to, const Rect& area, const Color& color)
{
    const auto box = New<Drawable>();
    box->Sprite().SetAsBox(std::int32_t(area.width), std::int32_t(area.height), color);
    box->SetPosition(area.Position());
    to.addChild(box);
    return box;
}

Ref<UniformScaledGraphic> AddIcon(Drawable& to, std::string_view graphic, Vector2 box, Vector2 at)
{
    const auto icon = New<UniformScaledGraphic>(graphic, box.x, box.y);
    icon->SetPosition(at);
    to.addChild(icon);
    return icon;
}

Ref<Drawable> AddLabel(Drawable& to, std::string_view text, std::string_view font, const LabelLook& look)
{
    const auto label = New<Drawable>();
    if (look.width > 0)
        label->SetTextAreaWidth(look.width);
    label->SetText(text, font, look.align);
    if (look.outlined)
        label->tmpText().SetOutline(ink, 0.35f);
    label->SetTint(look.color);
    label->SetMouseEnabled(false);
    label->SetPosition(look.at);
    to.addChild(label);
    return label;
}

// Font and alignment are passed as copies, so that SetText doesn't read them from the label it is
// changing.
void ChangeText(Drawable& label, std::string_view text)
{
    if (auto* const scaling = dynamic_cast<ScalingText*>(&label)) // its font may be a smaller one than it was given
        return scaling->ReplaceText(text);
    label.SetText(text, std::string(label.Font()), std::string(label.Alignment()), label.LineSpacing());
}

void ChangeLine(Drawable& label, std::string_view text)
{
    ChangeText(label, Drawable::WithoutMarkup(text));
    if (label.NumTextLines() <= 1)
        return;
    // Measures by trying: each call really changes the label, whose line count then tells whether
    // that many units and the dots fit.
    const auto show
        = [&](std::size_t units) { ChangeText(label, Drawable::WithoutMarkup(base::FirstUnits(text, units)) + "..."); };
    // A binary search between a count taken to fit and one that is too long. With 10 units of
    // which 6 fit, it tries 5, 7 and 6. If not even one unit fits, only the dots remain.
    std::size_t fits = 0, tooLong = base::CountUnits(text);
    while (fits + 1 < tooLong) {
        const std::size_t middle = (fits + tooLong) / 2;
        show(middle);
        (label.NumTextLines() > 1 ? tooLong : fits) = middle;
    }
    // Needed because the last count tried may have been one that was too long.
    show(fits);
}

Ref<DrawableButton> AddButton(Drawable& to, std::string_view graphic, std::string_view text, Vector2 size, Vector2 at)
{
    const auto button = New<DrawableButton>(graphic, text);
    button->MatchTextSize = size.x <= 0;
    button->SetDimensions(std::int32_t(size.x), std::int32_t(size.y));
    button->SetPosition(at);
    to.addChild(button);
    return button;
}

// --- Rows and columns

Arrangement::Arrangement(Drawable* shown)
{
    // Node and size stay empty, by which TakesRoom later recognises a part to leave out.
    if (!shown || !shown->Visible())
        return;
    node = shown;
    size = SizeOf(*node);
}

Arrangement::Arrangement(Kind kind, float gap, Across across, std::vector<Arrangement> all)
    : kind(kind),
      across(across),
      gap(gap),
      parts(std::move(all))
{
    // Has to come before the gaps are counted, or a hidden node would leave a double gap. Widths
    // of 40 and 60 with a gap of 10 make a row of 110, with or without a hidden node between them.
    // A spring stays in with size 0, so it has a gap on both sides.
    std::erase_if(parts, [](const Arrangement& part) { return !part.TakesRoom(); });
    if (parts.empty()) { // takes no room, and no gap, in the row around it
        this->kind = Kind::Node;
        return;
    }
    const float gaps = gap * float(parts.size() - 1);
    size = kind == Kind::Row ? Vector2{gaps, 0} : Vector2{0, gaps};
    for (const Arrangement& part : parts)
        size = kind == Kind::Row ? Vector2{size.x + part.size.x, std::max(size.y, part.size.y)}
                                 : Vector2{std::max(size.x, part.size.x), size.y + part.size.y};
}

Arrangement Row(float gap, std::vector<Arrangement> parts, Across across)
{
    return {Arrangement::Kind::Row, gap, across, std::move(parts)};
}

Arrangement Column(float gap, std::vector<Arrangement> parts, Across across)
{
    return {Arrangement::Kind::Column, gap, across, std::move(parts)};
}

// The panel must not be null, since PlaceIn sets its size without a test. A frame takes room even
// if its contents are empty or the panel is hidden. Contents of 200 by 80 with a padding of 24
// give 248 by 128.
Arrangement Framed(Drawable* panel, float padding, Arrangement contents, Vector2 least)
{
    Arrangement frame(nullptr);
    frame.kind = Arrangement::Kind::Frame;
    frame.node = panel;
    frame.gap = padding;
    frame.size = {std::max(least.x, contents.size.x + 2 * padding), std::max(least.y, contents.size.y + 2 * padding)};
    frame.parts.push_back(std::move(contents));
    return frame;
}

Arrangement Space(Vector2 size)
{
    Arrangement space(nullptr);
    space.kind = Arrangement::Kind::Space;
    space.size = size;
    return space;
}

Arrangement Spring()
{
    Arrangement spring(nullptr);
    spring.kind = Arrangement::Kind::Spring;
    return spring;
}

// Hidden parts are skipped together with their spring, as two springs in a row would double that
// gap. Parts of 50 and 70 in a width of 300 leave 180, so each of the three springs gets 60.
Arrangement Spread(std::vector<Arrangement> parts)
{
    std::vector<Arrangement> row{Spring()};
    for (Arrangement& part : parts)
        if (part.TakesRoom()) {
            row.push_back(std::move(part));
            row.push_back(Spring());
        }
    return Row(0, std::move(row));
}

// The area is exactly the measured size, so springs in the outermost row or column get nothing
// here; PlaceIn with a larger area opens them.
Vector2 Arrangement::PlaceAt(Vector2 corner) const
{
    PlaceIn({corner.x, corner.y, size.x, size.y});
    return size;
}

// Plain nodes are only moved. A frame also stretches its panel to the area, which may be larger
// than measured, and passes on what is left inside the padding.
void Arrangement::PlaceIn(const Rect& area) const
{
    if (node)
        node->SetPosition(area.Position());
    if (kind == Kind::Frame) {
        node->SetWidth(area.width);
        node->SetHeight(area.height);
        parts.front().PlaceIn({area.x + gap, area.y + gap, area.width - 2 * gap, area.height - 2 * gap});
    } else if (kind == Kind::Row || kind == Kind::Column) {
        PlaceParts(area);
    }
}

void Arrangement::PlaceInMiddleOf(const Rect& area) const
{
    PlaceAt(
        {area.x + Offset(Across::Middle, area.width, size.x), area.y + Offset(Across::Middle, area.height, size.y)});
}

// Doesn't look into frames, so a frame keeps its measured size across a row or column even when
// its contents have springs.
bool Arrangement::HasSpring() const
{
    return (kind == Kind::Row || kind == Kind::Column) && std::ranges::any_of(parts, [](const Arrangement& part) {
        return part.kind == Kind::Spring || part.HasSpring();
    });
}

// Only direct springs share the spare length, rounded down: 100 left for three gives 33 each, and
// 1 stays unused at the end. If the area is too small they get 0 and the parts run over its edge.
// Along the row, a nested part gets just its measured size, so its own springs open only across
// this one.
void Arrangement::PlaceParts(const Rect& area) const
{
    const bool isRow = kind == Kind::Row;
    const auto springs = std::ranges::count(parts, Kind::Spring, &Arrangement::kind);
    const float spare = isRow ? area.width - size.x : area.height - size.y;
    const float spring = springs ? std::max(0.f, std::floor(spare / float(springs))) : 0;
    float along = isRow ? area.x : area.y;
    for (const Arrangement& part : parts) {
        // Rows within columns, and columns within rows, get the whole room across, for their springs.
        const bool hasSpring = part.HasSpring();
        const float room = isRow ? area.height : area.width;
        const float taken = hasSpring ? room : isRow ? part.size.y : part.size.x;
        const float offset = Offset(across, room, taken);
        if (isRow)
            part.PlaceIn({along, area.y + offset, part.size.x, taken});
        else
            part.PlaceIn({area.x + offset, along, taken, part.size.y});
        along += gap + (part.kind == Kind::Spring ? spring : isRow ? part.size.x : part.size.y);
    }
}

}
