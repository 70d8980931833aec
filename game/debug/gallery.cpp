/*
 * Fills one sheet with a grid of titled cells, each showing another ability of the display layer.
 * StartGame reads the demo graphics, makes the sheet and then calls one method per cell. Those
 * methods get their place from Cell, which counts the cells handed out, so the order of the calls
 * is the order on the screen. ResolutionChanged derives the size of the sheet from that count and
 * fits it into the window. After StartGame only events change the sheet: clicks, and a frame
 * handler that marks the way of the hopping picture until it arrives.
 */
#include "game/debug/gallery.h"

#include "engine/core/lerp_sets.h"
#include "engine/core/spline_path.h"
#include "engine/display/assets/skeletal_animation_piece_follower.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_web_graphic.h"
#include "engine/display/effect_generic_flash.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/display/outlined_shaped_container_drawable.h"
#include "engine/display/render_to_texture_utils.h"
#include "engine/display/scaling_text.h"
#include "engine/display/shape_drawer.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/bitmap_text.h"
#include "engine/display/text/color_palette.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/debug/demo_graphics.h"

namespace game
{

using base::Color;
using base::New;
using engine::Drawable;

namespace
{

// The distance from one cell to the next. The panel that Cell adds is 12 smaller in both
// directions, which leaves the gaps.
constexpr float cellWidth = 240, cellHeight = 200;
constexpr std::int32_t columns = 5;

// The 40 in both methods belongs together: the outline refers to vertices of the mesh by index, so
// a change of one count needs the same change in the other.
struct OutlinedRing : engine::OutlinedShapeDrawable {
    OutlinedRing() : OutlinedShapeDrawable("ring") { }
    void CreateMesh(Drawable& into) override { engine::ShapeDrawer::DrawCircle(into, 28, 22, 6, 40); }
    std::vector<std::vector<std::int32_t>> GetOutlineIndices() override
    {
        return engine::ShapeDrawer::GetOutlineIndices(40);
    }
};

// A shaft from x = 0 to 34 that is 8 high, and a head from x = 34 to 56 that is 28 high at its
// base.
struct OutlinedArrow : engine::OutlinedShapeDrawable {
    OutlinedArrow() : OutlinedShapeDrawable("arrow") { }
    void CreateMesh(Drawable& into) override
    {
        // Seven vertices and three triangles are announced here, and exactly as many have to
        // follow before DoneCustomMesh.
        into.StartCustomMesh(7, 3);
        for (const base::Vector2 corner :
            {base::Vector2{0, 4}, {34, 4}, {34, 14}, {56, 0}, {34, -14}, {34, -4}, {0, -4}})
            into.Vertex(corner);
        // Corners 0, 1, 5 and 6 form the shaft, which takes two triangles; corners 2, 3 and 4 are
        // the head.
        into.Triangle(0, 1, 5);
        into.Triangle(0, 5, 6);
        into.Triangle(2, 3, 4);
        into.DoneCustomMesh();
    }
    // One closed loop through all seven corners in the order in which CreateMesh adds them.
    // Corners added in another order would need other indices here.
    std::vector<std::vector<std::int32_t>> GetOutlineIndices() override { return {{0, 1, 2, 3, 4, 5, 6}}; }
};

}

// A new cell needs a method of its own and a call here, before ResolutionChanged. Its place in
// this list decides where it appears.
void Gallery::StartGame()
{
    // Comes first because the cells below ask for graphics by name.
    ReadDemoGraphics(server);
    sheet = New<Drawable>();
    rootDrawable->addChild(sheet);
    Sprites();
    NineSlices();
    Characters();
    Masks();
    Texts();
    PaintedTexts();
    FittedTexts();
    Effects();
    Fading();
    Baked();
    HitAreas();
    Glows();
    Palettes();
    Figures();
    Scenes();
    Shapes();
    Boxes();
    Movements();
    // Called by hand once all cells are there: the number of rows, and with it the scale, depends
    // on their final count.
    ResolutionChanged();
}

// Scales the sheet down until it fits the window, and centres it.
void Gallery::ResolutionChanged()
{
    GameManager::ResolutionChanged();
    // Before StartGame has made the sheet there is nothing to fit.
    if (!sheet)
        return;
    const base::Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // The number of rows is rounded up, so that a last row that is not full counts too: 18 cells
    // in 5 columns give (18 + 4) / 5 = 4 rows, and a sheet of 1200 by 800.
    const base::Vector2 size{columns * cellWidth, float((cells + columns - 1) / columns) * cellHeight};
    // The tighter direction decides, and the 1 keeps the sheet from growing beyond its natural
    // size. In a window of 1024 by 768 the width gives 1024 / 1220 = 0.84 and the height 768 / 820
    // = 0.94, so 0.84 is taken. The 20 leaves a small margin.
    const float scale = std::min({1.f, screen.x / (size.x + 20), screen.y / (size.y + 20)});
    sheet->SetScale(scale);
    sheet->SetPosition((screen - size * scale) / 2);
}

// Takes the next free place, row by row from the left, and returns the panel there. The eighth
// call finds cells at 7, so it gets column 2 and row 1, at (480, 200). What callers add to the
// panel is placed relative to its corner.
Drawable& Gallery::Cell(std::string_view name)
{
    const auto cell = AddPanel(*sheet, "BGThin",
        {float(cells % columns) * cellWidth, float(cells / columns) * cellHeight, cellWidth - 12, cellHeight - 12});
    cell->SetName(std::string(name));
    ++cells;
    // The title starts at y = 162 of a panel that is 188 high, so the contents of a cell should
    // stay above that.
    AddLabel(*cell, name, "Zhavarr14", {.at = {12, cellHeight - 38}});
    return *cell;
}

void Gallery::Sprites()
{
    // The same picture six times, the first one unchanged as a measure for the others.
    Drawable& cell = Cell("Sprites and their switches");
    AddGraphic(cell, "Icon_GoldFind", {10, 16});
    AddGraphic(cell, "Icon_GoldFind", {80, 16})->SetTint(Color{0.5f, 1, 0.6f, 1});
    AddGraphic(cell, "Icon_GoldFind", {150, 16})->SetGreyscale(true);
    AddGraphic(cell, "Icon_GoldFind", {10, 86})->SetHighlight(true);
    AddGraphic(cell, "Icon_GoldFind", {80, 86})->SetAdditive(true);
    Drawable& turned = *AddGraphic(cell, "Icon_GoldFind", {152, 96});
    turned.SetRotation(-20);
    turned.SetScaleY(0.7f);
}

void Gallery::NineSlices()
{
    Drawable& cell = Cell("Stretched panels");
    const auto panel = [&](std::string_view graphic, const base::Rect& area) {
        Drawable& node = *AddPanel(cell, graphic, area);
        // Shows the second frame where a graphic has one. With a single frame the minimum is 0, so
        // the first is shown.
        node.gotoAndStop(std::min(1, node.TotalFrames() - 1));
    };
    panel("BGThick", {14, 14, 90, 130});
    panel("Button_SimpleGreen", {114, 14, 98, 36});
    panel("Button_SimpleBlue", {114, 56, 98, 36});
    panel("HealthBarBG", {114, 102, 98, 16});
    // Lies 3 inside the background at the left and at the top. Of the 92 that remain between both
    // edges it takes 60, so the bar looks about two thirds full.
    panel("HealthBarRed", {117, 105, 60, 10});
    // Added after the thick panel and within its area, so it lies on top of it.
    panel("SpeechBubble", {24, 40, 70, 70});
}

void Gallery::Characters()
{
    Drawable& cell = Cell("Moving pieces");
    // The negative scale mirrors the second lantern about its own position, which is why the two
    // need different x values.
    for (const float scale : {1.f, -1.f}) {
        Drawable& lantern = *AddGraphic(cell, "lantern", {scale > 0 ? 66.f : 160.f, 10});
        lantern.SetScaleX(scale * 0.42f);
        lantern.SetScaleY(0.42f);
        lantern.gotoAndPlay(0);
    }
}

void Gallery::Masks()
{
    Drawable& cell = Cell("Masks inside masks, cut-outs");
    // Returns the node, because each disc is afterwards used as a mask.
    const auto disc = [&](Drawable& in, float x, float y, float radius) {
        const auto node = New<Drawable>();
        engine::ShapeDrawer::DrawSector(*node, radius, 0, 360, 0, 10);
        node->SetPosition({x, y});
        in.addChild(node);
        return node;
    };
    const auto outer = disc(cell, 70, 80, 56);
    outer->SetMask(11);
    Drawable& inside = *AddBox(cell, {10, 20, 120, 120}, Color::FromHex(0x2c9a96));
    inside.SetMaskedBy(outer, engine::MaskType::Mask);
    const auto inner = disc(cell, 96, 80, 34);
    // This disc is masked and a mask at once. It reaches to x = 96 + 34 = 130, while the outer one
    // ends at 70 + 56 = 126, so the box below shows only where both discs overlap.
    inner->SetMaskedBy(outer, engine::MaskType::Mask);
    inner->SetMask(2);
    Drawable& inmost = *AddBox(cell, {10, 20, 120, 120}, Color::FromHex(0xf2b33d));
    inmost.SetMaskedBy(inner, engine::MaskType::Mask);

    const auto hole = disc(cell, 176, 80, 24);
    hole->SetMask(12);
    // The other way round: the box shows everywhere but in the disc, which sits at its middle
    // (176, 80).
    AddBox(cell, {136, 40, 80, 80}, Color::FromHex(0xcf4a3c))->SetMaskedBy(hole, engine::MaskType::Cutout);
}

void Gallery::Texts()
{
    Drawable& cell = Cell("Texts");
    AddLabel(cell, "Outlined", "Zhavarr26", {.at = {14, 12}})->tmpText().SetOutline(Color::FromHex(0x35203f), 0.3f);
    AddLabel(cell, "Shadowed", "Zhavarr20", {.at = {14, 46}})->tmpText().SetDropShadow(Color::Black, {0.5f, 0.5f});
    // The words in braces take the colour that stands behind them.
    AddLabel(cell, "Plain, with {gold}#F2B33D and {leaves}#7FAE45", "Verdana11", {.at = {14, 76}});
    // Latin letters with umlauts, Cyrillic and Chinese in one line, to see whether the font has
    // them all.
    AddLabel(cell, "Grüße · Привет · 你好 · 1.50M", "Verdana12", {.at = {14, 96}});
    Drawable& tinted = *AddLabel(cell, "Tinted and fading", "Verdana15", {.at = {14, 118}});
    tinted.SetTint(Color::FromHex(0x8fdcff));
    tinted.SetAlpha(0.6f);
}

void Gallery::PaintedTexts()
{
    Drawable& cell = Cell("Letters that are pictures");
    const auto write = [&](std::string_view text, float y, float scale) {
        const auto node = New<engine::BitmapText>();
        node->SetPosition({14, y});
        node->SetScale(scale);
        // The width is measured before scaling, so dividing by the scale gives each text the same
        // 200 in the cell: at 0.8 the area is 250 wide, and 250 * 0.8 = 200.
        node->SetTextAreaWidth(200 / scale);
        node->SetText(text, "Embers40", "center");
        cell.addChild(node);
        return node;
    };
    write("{LEVEL}#F2B33D {UP!}#FF8A5A", 12, 0.8f);
    write("+1.25M", 54, 0.6f)->SetTint(Color::FromHex(0xa6e05e));
    write("SEVEN LAMPS BURN ALONG THE ROAD", 88, 0.42f);
}

void Gallery::FittedTexts()
{
    Drawable& cell = Cell("Texts that fit their box");
    const char* words = "Seven lamps burn along the road until the morning comes";
    float y = 14;
    // The same words in three boxes of different shape. The boxes start at y = 14, 82 and 134,
    // each 8 below the end of the one before, and the last ends at 152, above the title.
    for (const base::Vector2 size : {base::Vector2{200, 60}, {120, 44}, {200, 18}}) {
        // Added before the label so that it lies behind it and shows the room the text has.
        AddBox(cell, {14, y, size.x, size.y}, Color::FromHex(0x2a2142));
        const auto label = New<engine::ScalingText>();
        label->SetPosition({14, y});
        cell.addChild(label);
        label->SetText(words, "Verdana18", "left");
        label->LayoutSize(size.x, size.y);
        y += size.y + 8;
    }
}

void Gallery::Effects()
{
    Drawable& cell = Cell("Live effects");
    // Gives each effect a portrait of its own, so that they do not mix.
    const auto with = [&](float x, float y, engine::LiveEffect* effect) {
        Drawable& group = *AddGraphic(cell, "portrait_hedda", {x, y});
        group.SetScale(0.36f);
        group.AddLiveEffect(effect);
    };
    const auto tint = New<engine::BasicTintEffect>();
    tint->HSVPreAdd = {0.4f, 0, 0};
    with(14, 14, tint);
    with(84, 14, New<engine::GreyscaleEffect>());
    with(154, 14, New<engine::HighlightEffect>());
    const auto swirl = New<engine::SwirlEffect>();
    swirl->Radius = 34;
    swirl->Offset = {30, 30};
    swirl->MaxRotation = 3;
    with(14, 84, swirl);
    const auto both = New<engine::GreyscaleEffect>();
    with(84, 84, both);
    const auto sepia = New<engine::BasicTintEffect>();
    sepia->Tint = Color::FromHex(0xffd79a);
    // Target() is the portrait that the greyscale effect was attached to, so this has to come
    // after the call of with. Both effects then sit on one drawable.
    both->Target()->AddLiveEffect(sepia);
}

void Gallery::Fading()
{
    Drawable& cell = Cell("Fading: each alone, all as one");
    // The boxes overlap in an area of 30 by 20. At the left each box fades alone, so the red one
    // shines through the yellow one there; at the right the group fades as one picture, and the
    // overlap looks like the rest of the yellow box.
    for (const bool flattened : {false, true}) {
        const auto group = New<Drawable>();
        group->SetPosition({flattened ? 120.f : 14.f, 20});
        cell.addChild(group);
        AddBox(*group, {0, 0, 60, 60}, Color::FromHex(0xcf4a3c));
        AddBox(*group, {30, 40, 60, 60}, Color::FromHex(0xf2b33d));
        group->SetFlattenedAlpha(flattened);
        group->SetAlpha(0.5f);
    }
}

void Gallery::Baked()
{
    Drawable& cell = Cell("Live and baked");
    for (const bool baked : {false, true}) {
        const auto group = AddPanel(cell, "BGStandard", {baked ? 116.f : 14.f, 16, 96, 110});
        AddGraphic(*group, "Icon_IncreaseHealth", {16, 10});
        AddLabel(*group, baked ? "Baked" : "Live", "Zhavarr16", {.at = {18, 76}});
        // Baking comes last, when icon and label are already in the group. The live group beside
        // it is there for comparison.
        if (baked)
            group->BakeLiveEffects();
    }
}

void Gallery::HitAreas()
{
    Drawable& cell = Cell("Areas that take a click");
    const auto button = AddButton(cell, "Button_SimpleGreen", "A button", {110, 34}, {14, 16});
    // The button keeps this handler, so a strong reference to the button in it would close a
    // circle and keep the button alive.
    button->OnClick
        = base::Bind(this, [button = base::Weak<engine::DrawableButton>(button)] { button->SetButtonText("Clicked"); });

    const auto triangle = New<Drawable>();
    triangle->StartCustomMesh(3, 1);
    const std::vector<base::Vector2> corners{{0, 0}, {80, 0}, {40, -60}};
    for (const base::Vector2 corner : corners)
        triangle->Vertex(corner);
    triangle->Triangle(0, 1, 2);
    triangle->DoneCustomMesh();
    triangle->SetTint(Color::FromHex(0x3f72b8));
    const auto area = New<Drawable>(); // the mesh itself would take its whole box
    // Clicks are meant for the polygon of the parent, not for the box of this mesh.
    triangle->SetMouseEnabled(false);
    // The same corners as the mesh. They cover each other because the triangle stays at the origin
    // of the area; moving it would need other corners here.
    area->SetAdditionalMousePoly(corners);
    area->SetPosition({40, 70});
    area->SetName("triangle");
    area->addChild(triangle);
    area->Events().MouseClick.Add(base::Bind<&Gallery::AreaClicked>(this));
    cell.addChild(area);
}

void Gallery::Glows()
{
    Drawable& cell = Cell("Glow and flash");
    const auto chest = New<Drawable>("Icon_GoldFind");
    cell.addChild(chest);
    chest->SetPosition({20, 40});
    // Made from the chest alone, with room of 20 on each side for the blur to spread.
    const auto glow = engine::RenderToTextureUtils::GetBlurredBackground(*chest, 8, {20, 20, 20, 20});
    glow->SetPosition(chest->Position());
    // Index 0 puts the glow behind the chest, which is already a child of the cell.
    cell.addChildAt(glow, 0);
    Drawable& flashed = *AddGraphic(cell, "Icon_GoldFind", {120, 40});
    const auto flash = New<engine::EffectGenericFlash>();
    flash->Init(flashed, 4, Color::FromHex(0xf2b33d)); // shines the most when pictures are taken
    // The flash is a sibling of the picture and not its child, so it needs the position of the
    // picture itself.
    flash->SetPosition(flashed.Position());
    cell.addChild(flash);
    flash->Go();
}

void Gallery::Palettes()
{
    Drawable& cell = Cell("Colours of a picture");
    const auto palette = New<engine::ColorPalette>();
    const auto portrait = New<Drawable>("portrait_hedda");
    // The portrait only supplies the colours. It is not added to the cell; only the view of the
    // palette is.
    palette->FindColors(*portrait, 0.2f, 2);
    Drawable& view = palette->GetDebugView();
    view.SetScale(0.5f);
    view.SetPosition({14, 14});
    cell.addChild(&view);
}

// The same hero twice: with movements of her own, and turned round with those that all avatars share. There a light
// stays in her hand.
void Gallery::Figures()
{
    Drawable& cell = Cell("Figures and avatars");
    Drawable& own = *AddGraphic(cell, "greta", {62, 145});
    own.SetScale(0.75f);
    // Chosen by number here, while the shared movements below are chosen by name.
    own.SetSequence(3);
    own.gotoAndPlay(0);
    Drawable& shared = *AddGraphic(cell, "greta_parts", {162, 145});
    shared.SetUseSkeletalScaleXFakeFlip(true);
    shared.SetScaleX(-0.75f);
    shared.SetScaleY(0.75f);
    shared.SetSequence("Walk");
    shared.gotoAndPlay(0);
    const auto hand = New<engine::SkeletalAnimationPieceFollower>();
    cell.addChild(hand);
    // The piece is found by its size of 49 by 116, so a piece redrawn in another size needs new
    // numbers here.
    hand->Init(&shared, New<engine::FindBySize>(49, 116)); // what she holds
    // A child of the follower at its origin, so the light moves along with the piece.
    Drawable& light = *AddGraphic(*hand, "glimmer", {0, 0});
    light.SetAdditive(true);
    light.gotoAndPlay(0);
}

void Gallery::Scenes()
{
    Drawable& cell = Cell("A scene and a clip");
    AddGraphic(cell, "lamps", {10, 14})->SetScale(0.64f);
    Drawable& light = *AddGraphic(cell, "glimmer", {196, 130});
    light.SetAdditive(true);
    light.gotoAndPlay(0);
}

void Gallery::Shapes()
{
    Drawable& cell = Cell("Shapes and a curve");
    const auto merged = New<engine::OutlinedShapedContainerDrawable>();
    cell.addChild(merged);
    // Adds a shape to the common container instead of the cell, so that the shapes are outlined
    // together.
    const auto outlined = [&](engine::OutlinedShapeDrawable* shape, base::Vector2 position, float turned) {
        shape->Create();
        shape->SetPosition(position);
        shape->SetRotation(turned);
        shape->ColorLayer().SetTint(Color::FromHex(0x2c9a96));
        merged->AddComponent(shape);
    };
    outlined(New<OutlinedRing>(), {48, 46}, 0);
    outlined(New<OutlinedRing>(), {78, 78}, 0);
    outlined(New<OutlinedArrow>(), {66, 44}, 10);

    // Makes an empty node with a place and a colour; the caller draws the mesh into it.
    const auto drawn = [&](base::Vector2 position, const Color& color) {
        const auto node = New<Drawable>();
        node->SetPosition(position);
        node->SetTint(color);
        cell.addChild(node);
        return node;
    };
    // Five pieces of 72 degrees each close the ring, 5 * 72 = 360. Only the second one is yellow,
    // which shows where each piece begins and ends.
    for (int i = 0; i < 5; ++i) {
        const auto piece = drawn({176, 60}, Color::FromHex(i == 1 ? 0xf2b33d : 0x3f72b8));
        engine::ShapeDrawer::DrawWedge(*piece, 40, 18, 360, 5, 8);
        piece->SetRotation(float(i) * 72);
    }
    engine::ShapeDrawer::DrawSector(*drawn({176, 60}, Color::FromHex(0xcf4a3c)), 16, 0, 250, -90);

    engine::SplinePath curve;
    for (const base::Vector2 point : {base::Vector2{16, 140}, {70, 110}, {115, 180}, {160, 90}, {212, 146}})
        curve.Add(point);
    // Both ends are included, so 25 dots mark the curve: i = 0 gives part 0, i = 12 the middle and
    // i = 24 part 1.
    for (int i = 0; i <= 24; ++i)
        engine::ShapeDrawer::DrawCircle(
            *drawn(curve.GetPositionAlongPath_Accurate(float(i) / 24), Color::FromHex(0x7fae45)), 3, 3, 12);
}

// The last one comes from an address.
void Gallery::Boxes()
{
    Drawable& cell = Cell("Boxes for any picture");
    // The debug region makes the box visible, so that one can see how the picture sits in it.
    const auto put = [&](std::string_view graphic, const base::Rect& box, float upScale) {
        const auto holder = New<engine::UniformScaledGraphic>(graphic, box.width, box.height, upScale);
        holder->AddDebugRegion();
        holder->SetPosition(box.Position());
        cell.addChild(holder);
    };
    put("Icon_GoldFind", {14, 14, 100, 40}, 1);
    put("Icon_GoldFind", {14, 64, 30, 80}, 1);
    put("Icon_GoldFind", {54, 64, 60, 80}, 1);
    put("Icon_GoldFind", {124, 14, 90, 90}, 2);
    // The path is appended as it is, so the server text has to end with a slash.
    const auto fetched = New<engine::DrawableWebGraphic>(server + "mobile_assets/News/night.png");
    fetched->SetPosition({124, 110});
    fetched->SetScale(0.28f);
    cell.addChild(fetched);
}

// Every curve that data may name, and the way of a coin that hops.
void Gallery::Movements()
{
    Drawable& cell = Cell("Curves of movement, a hop");
    engine::ColorLerpSet colors;
    for (const unsigned color : {0x8fdcffu, 0x7fae45u, 0xf2b33du})
        colors.Add(Color::FromHex(color));
    float x = 14, y = 40;
    for (const std::string& name : engine::SimpleTween::TweenFunctionNames()) {
        const auto curve = engine::SimpleTween::GetTweenFunctionByName(name);
        // Time runs to the right and the value upwards, which is why it is subtracted from y. A
        // linear curve would have its middle dot 15 to the right and 14 up.
        for (float part = 0; part <= 1; part += 0.05f)
            AddBox(cell, {x + 30 * part, y - curve(part, 0, 28, 1), 3, 3}, colors.Get(part));
        x += 42;
        // Five curves fit into a row: x goes 14, 56, 98, 140, 182, and the next value, 224, starts
        // a new row.
        if (x > 200) {
            x = 14;
            y += 40;
        }
    }
    const auto ground = New<Drawable>();
    ground->SetPosition({14, 140});
    // The hop is 400 long in these units, so it takes 400 * 0.45 = 180 in the cell.
    ground->SetScale(0.45f);
    cell.addChild(ground);
    // A plain pointer: the ground, as its parent, holds the picture.
    hopping = AddGraphic(*ground, "Icon_GoldFind", {0, 0});
    hopping->SetScale(0.6f);
    hop.Init(hopping, {0, 0}, {400, 0});
    engine::EnterFrameManager::Instance().Add(this, base::Bind<&Gallery::MarkHop>(this));
}

// Runs in each frame and leaves a white box where the picture is. The boxes go to its parent, so
// they stay behind when it moves on.
void Gallery::MarkHop()
{
    // The 400 is the end given to hop.Init. With a nearer end there this would never turn false,
    // and boxes would be added without end.
    if (hopping->X() < 400)
        AddBox(*hopping->Parent(), {hopping->X(), hopping->Y(), 6, 6}, Color::White);
    else
        engine::EnterFrameManager::Instance().Remove(this);
}

// The triangle is the only child of the area. A second click sets the same colour and name again.
void Gallery::AreaClicked(Drawable& area)
{
    area.getChildAt(0)->SetTint(Color::FromHex(0xf2b33d));
    area.SetName("triangle, clicked");
}

}
