/*
 * Lays out three red boxes of known size with rows, columns, frames and springs, and compares the
 * resulting places as text. SetUp makes the boxes and a stretchable frame below the root, so the
 * tests start from equal sizes. Placing moves these shared nodes, so Places has to be read before
 * the next layout call. Pictures and labels are measured separately.
 */
#include "base/text.h"
#include "engine/ui/kit.h"
#include "tests/engine/display_scene.h"

namespace engine
{

// A box that can be stretched.
struct Panel : Drawable {
    // The box is drawn anew with the other side as it stands, so width and height can be set in
    // either order.
    void SetWidth(float to) override { Sprite().SetAsBox(std::int32_t(to), std::int32_t(Height()), Color::White); }
    void SetHeight(float to) override { Sprite().SetAsBox(std::int32_t(Width()), std::int32_t(to), Color::White); }
};

class Kit : public DisplayScene
{
protected:
    // The places of the boxes, as "x,y width x height".
    static std::string Places(std::initializer_list<Drawable*> boxes)
    {
        // Fractions are cut off by the int casts, so a box at 2.5 reads as 2.
        std::string places;
        for (const Drawable* box : boxes)
            places += base::Concat(
                int(box->X()), ",", int(box->Y()), " ", int(box->Width()), "x", int(box->Height()), "; ");
        return places;
    }
    Ref<Drawable> Part(float w, float h) { return AddBox(*root, {0, 0, w, h}, red); }

    Ref<Drawable> a = nullptr, b = nullptr, c = nullptr, frame = nullptr;
    void SetUp() override
    {
        DisplayScene::SetUp();
        frame = New<Panel>();
        root->addChild(frame);
        a = Part(40, 10);
        b = Part(20, 20);
        c = Part(10, 6);
    }
};

TEST_F(Kit, RowsAndColumnsPlaceTheirParts)
{
    // Width 40 + 20 + 10 and two gaps of 5 make 80. Lower boxes are centred by default: a starts
    // at 50 + (20 - 10) / 2 = 55.
    EXPECT_EQ(Row(5, {a, b, c}).PlaceAt({100, 50}), Vector2(80, 20));
    EXPECT_EQ(Places({a, b, c}), "100,55 40x10; 145,50 20x20; 170,57 10x6; ");
    // The inner row is 20 + 2 + 10 = 32 wide and is centred in 40, hence x 4. End puts c at y 20 -
    // 6 = 14.
    EXPECT_EQ(Column(4, {Row(2, {b, c}, Across::End), a}, Across::Middle).PlaceAt({}), Vector2(40, 34));
    EXPECT_EQ(Places({a, b, c}), "0,24 40x10; 4,0 20x20; 26,14 10x6; ");
    EXPECT_EQ(Column(0, {}).PlaceAt({}), Vector2());
}

TEST_F(Kit, FramesFitTheirContents)
{
    // The column is 40 x 33, and a border of 7 on both sides makes 54 x 47.
    EXPECT_EQ(Framed(frame, 7, Column(3, {a, b})).PlaceAt({10, 10}), Vector2(54, 47));
    EXPECT_EQ(Places({frame, a, b}), "10,10 54x47; 17,17 40x10; 17,30 20x20; ");
    // The least width of 100 wins over 54, and a is centred at (100 - 40) / 2 = 30.
    Framed(frame, 7, Column(3, {a, b}, Across::Middle), {100, 0}).PlaceAt({});
    EXPECT_EQ(Places({frame, a, b}), "0,0 100x47; 30,7 40x10; 40,20 20x20; ");
}

TEST_F(Kit, PicturesAreStretched)
{
    MakeGraphics({"meadow"}, 40, 20);
    const Ref<Drawable> meadow = AddGraphic(*root, "meadow");
    for (const Vector2 screen : {Vector2{100, 60}, {80, 10}}) {
        StretchGraphic(*meadow, screen);
        EXPECT_EQ(meadow->Size(), screen);
    }
}

TEST_F(Kit, HiddenNodesTakeNoRoomAndSpringsTheRest)
{
    b->SetVisible(false);
    // Neither the hidden b nor the row holding just b adds a gap: 40 + 5 + 10 = 55.
    EXPECT_EQ(Row(5, {a, Row(5, {b}), b, c}).Size(), Vector2(55, 10));
    // The spring takes 200 - 40 - 10 = 150, which pushes c to 190.
    Column(0, {Row(0, {a, Spring(), c})}).PlaceIn({0, 0, 200, 30});
    EXPECT_EQ(Places({a, c}), "0,0 40x10; 190,2 10x6; ");
}

TEST_F(Kit, LabelsKeepTheirFontWhenTheirTextChanges)
{
    const Ref<Drawable> label = AddLabel(*root, "", "Zhavarr20", {.width = 90, .align = "center"});
    ChangeText(*label, "Lamps");
    EXPECT_EQ(label->Font(), "Zhavarr20");
    EXPECT_EQ(label->Alignment(), "center");
    EXPECT_EQ(Row(0, {label}).Size().x, 90);
}

TEST_F(Kit, TextsThatHadToShrinkKeepTheirWidth)
{
    const std::vector<std::string> fonts{"Zhavarr20"};
    const Ref<Drawable> label = AddLabel(*root, "All the lamps", fonts[0], {.align = "center"});
    label->ScaleTextToFit(90, 8, fonts);
    EXPECT_LT(label->ScaleX(), 1);
    // The row has to count the scaled width, not the width of the unscaled text.
    EXPECT_NEAR(Row(0, {label}).Size().x, 90, 1);
}

}
