/*
 * Builds small trees of nodes under a root and checks what can be seen from outside: the order of
 * children, bounds, drawn pixels and what lies under the pointer. Box() makes coloured rectangles
 * at known places, Draw() renders the tree, and At() gives a pixel as hex text with y counted from
 * the top. Many tests are about state that goes down the tree or outlives a frame, such as
 * colours, masks, effects, baked pictures and pooled nodes. Settings shared by the whole program
 * are put back before a test ends, as later tests rely on them.
 */
#include "base/log.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/effects/bake_handler.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/material_cache.h"
#include "engine/display/quad_buffer_builder.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/masked_info.h"
#include "engine/ui/dialogs/dialog_layer.h"
#include "platform/graphics/texture_2d.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using base::New;

// Reads the order of children as text: with names of one letter, "abc" means that a is drawn first
// and c is in front.
class DisplayNode : public DisplayScene
{
protected:
    std::string Order(const Drawable& of)
    {
        std::string names;
        for (const Drawable* child : of.GetAllChildren())
            names += child->Name();
        return names;
    }
    base::Ref<Drawable> Named(std::string name)
    {
        auto node = New<Drawable>();
        node->SetName(std::move(name));
        return node;
    }
};

TEST_F(DisplayNode, ChildrenKeepTheirPlaces)
{
    const auto a = Named("a"), b = Named("b"), c = Named("c"), d = Named("d");
    for (Drawable* node : {a.Get(), b.Get(), c.Get()})
        root->addChild(node);
    root->addChild(a); // stays where it is
    EXPECT_EQ(Order(*root), "abc");
    // Places out of range become the nearest end: -5 puts d first, and 100 moves a, which is a
    // child already, to the end.
    root->addChildAt(d, -5);
    root->addChildAt(a, 100);
    EXPECT_EQ(Order(*root), "dbca");
    root->setChildIndex(c, 0);
    root->removeChild(b);
    root->removeChildAt(7);
    EXPECT_EQ(Order(*root), "cda");
    EXPECT_EQ(root->getChildIndex(a), 2);
    EXPECT_EQ(root->getChildIndex(nullptr), -1);
    root->setChildIndex(c, -1); // in front
    // b is no longer a child, so this adds it at place 1. With c sent to the end before, the order
    // is d, b, a, c.
    root->setChildIndex(b, 1);
    EXPECT_EQ(Order(*root), "dbac");
    root->removeChild(b);
    root->setChildIndex(c, 0);

    // A new parent takes the node out of the old one. getChildIndex then answers for the parent
    // the node has, even if another one is asked.
    d->addChild(a);
    EXPECT_EQ(root->getChildIndex(a), 0) << "its place in its own parent";
    EXPECT_EQ(Order(*root), "cd");
    // Both calls would make a node its own ancestor. They are refused with a warning each and
    // leave the parents as they were.
    a->addChild(root); // a circle
    a->addChild(d);
    EXPECT_EQ(root->Parent(), nullptr);
    EXPECT_EQ(d->Parent(), root);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 2u);

    d->RemoveFromParent();
    // Being attached depends on the whole chain: a still has its parent d, but d hangs nowhere.
    EXPECT_FALSE(a->AttachedToRoot());
    root->addChild(d);
    EXPECT_TRUE(a->AttachedToRoot());
}

TEST_F(DisplayNode, DepthDecidesInContainersThatAskForIt)
{
    const auto box = New<Drawable>();
    root->addChild(box);
    box->SetContainerSortMode(Drawable::SortMode::Z);
    const auto a = Named("a"), b = Named("b"), c = Named("c");
    // Smaller z comes first, and the additional sort settles ties: c (1, 0.25), b (1, 0.5), a (5).
    a->SetZ(5);
    b->SetZ(1);
    b->SetAdditionalSort(0.5f);
    c->SetZ(1);
    c->SetAdditionalSort(0.25f);
    for (Drawable* node : {a.Get(), b.Get(), c.Get()})
        box->addChild(node);
    EXPECT_EQ(Order(*box), "cba");
    c->SetZ(9);
    EXPECT_EQ(Order(*box), "bac");

    // With the delay on, a new z waits for a full pass; a pass with false leaves the order alone.
    box->SetDelayedZUpdateContainer(true);
    c->SetZ(0);
    Pass(0.1f, false);
    EXPECT_EQ(Order(*box), "bac");
    Pass(0.1f);
    EXPECT_EQ(Order(*box), "cba");
}

TEST_F(DisplayNode, LaterChildrenAreInFrontAndParentsBehind)
{
    const auto parent = Box(0, 0, 60, 60, red), child = Box(10, 10, 30, 30, green), front = Box(20, 20, 30, 30, blue);
    parent->addChild(child);
    root->addChild(parent);
    root->addChild(front);
    auto picture = Draw();
    EXPECT_EQ(At(picture, 5, 5), "FF0000");
    EXPECT_EQ(At(picture, 15, 15), "00FF00");
    EXPECT_EQ(At(picture, 25, 25), "0000FF");
    EXPECT_EQ(At(picture, 70, 70), "000000");

    // The front box goes behind the parent, whose child moves to x 45 to 75, so (25, 25) shows the
    // parent's own red.
    root->setChildIndex(front, 0);
    child->SetX(45);
    picture = Draw();
    EXPECT_EQ(At(picture, 25, 25), "FF0000");
    EXPECT_EQ(At(picture, 50, 15), "00FF00");

    parent->SetVisible(false);
    EXPECT_EQ(At(Draw(), 25, 25), "0000FF");
}

TEST_F(DisplayNode, PlacesAndBounds)
{
    const auto parent = New<Drawable>(), a = Box(10, 5, 20, 10, red), b = Box(40, 0, 10, 30, red);
    root->addChild(parent);
    parent->addChild(a);
    parent->addChild(b);
    // The same numbers go in uncut first, so SetPosition must not skip them as unchanged. It cuts
    // toward zero: -3.9 becomes -3, not -4.
    parent->SetXYUnrounded(10.7f, -3.9f);
    parent->SetPosition({10.7f, -3.9f}); // cut to whole pixels
    EXPECT_EQ(parent->Position(), (base::Vector2{10, -3}));
    // The children span x 10 to 50 and y 0 to 30. GetBoundsInParent adds the place of the parent:
    // 10 + 10 and 0 - 3.
    EXPECT_EQ(parent->GetBounds(), (base::Rect{10, 0, 40, 30}));
    EXPECT_EQ(parent->GetBoundsInParent(), (base::Rect{20, -3, 40, 30}));
    parent->SetScale(2);
    EXPECT_EQ(parent->Width(), 80);
    // 10 + 2 * (10 + 1) = 32 and -3 + 2 * (5 + 1) = 9: the child's place is scaled along with the
    // point. GlobalToLocal goes the same way back.
    EXPECT_EQ(a->LocalToGlobal({1, 1}), (base::Vector2{10 + 22, -3 + 12}));
    EXPECT_EQ(a->GlobalToLocal({32, 9}), (base::Vector2{1, 1}));
    EXPECT_EQ(b->ScreenBounds(), (base::Rect{90, -3, 20, 60}));
    b->SetVisible(false);
    EXPECT_EQ(parent->GetBounds(), (base::Rect{10, 5, 20, 10}));
    // A scale that isn't a number is not taken over, as it would spoil the bounds of the parent. b
    // is still 10 wide, from 40 to 50.
    b->SetScaleX(std::numeric_limits<float>::quiet_NaN());
    b->SetVisible(true);
    EXPECT_EQ(parent->GetBounds().width, 40);
}

TEST_F(DisplayNode, ColoursComeDownTheTree)
{
    const auto parent = New<Drawable>(), child = Box(0, 0, 50, 50, base::Color::White);
    root->addChild(parent);
    parent->addChild(child);
    parent->SetAlpha(0.5f);
    child->SetAlpha(0.5f);
    EXPECT_EQ(At(Draw(), 5, 5), "404040");
    child->SetAlpha(1);
    parent->SetTint(base::Color{0, 1, 0, 1});
    EXPECT_EQ(At(Draw(), 5, 5), "008000");
    // Red multiplied by the parent's green would be black. The tint of the child replaces the
    // parent's, while the parent's alpha still halves it.
    child->SetTint(base::Color{1, 0, 0, 1}); // its own instead
    EXPECT_EQ(At(Draw(), 5, 5), "800000");
    parent->SetAlpha(7);
    EXPECT_EQ(parent->Alpha(), 1);
}

TEST_F(DisplayNode, BoxesKeepTheirColoursToThemselves)
{
    const auto node = Box(0, 0, 10, 10, red);
    root->addChild(node);
    // Red left over in the corners would colour this white picture, so a new box has to set the
    // colours anew.
    node->Sprite().SetSimpleBox({0, 0, 10, 10},
        New<platform::Texture2D>(
            platform::Picture{4, 4, std::vector<base::Color32>(16, base::Color32{255, 255, 255, 255})}),
        {0, 1, 1, 1});
    EXPECT_EQ(At(Draw(), 5, 5), "FFFFFF");
    node->Sprite().SetAsBox(5, 5, green, green);
    EXPECT_EQ(At(Draw(), 3, 3), "00FF00");
    // The sprite was the last owner of the white picture, so turning into a plain box has to let
    // go of it.
    base::Object::Sweep();
    EXPECT_EQ(base::Object::Count<platform::Texture2D>(), 0u); // nothing else keeps the picture

    const auto plain = New<QuadBufferBuilder>();
    plain->AddQuad({0, 0, 5, 5}, {}, {}, -1);
    const platform::Picture blues{4, 4, std::vector<base::Color32>(16, base::Color32{0, 0, 255, 255})};
    const std::int32_t id = GraphicFactory::Instance().GetTextureManager().AddTextureToCache(
        New<platform::Texture2D>(blues), "blue", 1, true);
    node->Sprite().SetSimpleBox({0, 0, 10, 10}, id, {0, 1, 1, 1});
    EXPECT_EQ(At(Draw(), 3, 3), "0000FF");
    // The quad came with texture -1, so the blue picture has to go; if it stayed, the pixel would
    // be blue and not white.
    node->Sprite().SetFrom(*plain);
    EXPECT_EQ(At(Draw(), 3, 3), "FFFFFF");
}

TEST_F(DisplayNode, MeshesAreBuiltWhole)
{
    const auto node = New<Drawable>();
    root->addChild(node);
    // Room for exactly three corners and one triangle. A corner too many, a triangle whose corner
    // isn't there yet, or an early finish is answered with false, and building can go on after it.
    node->StartCustomMesh(3, 1);
    EXPECT_TRUE(node->Vertex({0, 0}, {}, red) && node->Vertex({20, 0}, {}, red));
    EXPECT_FALSE(node->Triangle(0, 1, 2)); // there is no such corner yet
    EXPECT_TRUE(node->Vertex({0, -20}, {}, red));
    EXPECT_FALSE(node->Vertex({0, 0}));
    EXPECT_FALSE(node->DoneCustomMesh());
    EXPECT_TRUE(node->Triangle(0, 1, 2));
    EXPECT_TRUE(node->DoneCustomMesh());
    // Negative y is down. The slanted edge runs where x + y is 20, so (5, 5) is inside and (18,
    // 18) outside.
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
    EXPECT_EQ(At(Draw(), 18, 18), "000000");
}

TEST(QuadBuffers, MakeMeshes)
{
    const auto buffer = New<QuadBufferBuilder>();
    // Writes the corners in the order in which the indices use them, so the text shows which way
    // the triangles turn, too.
    const auto corners = [&] {
        std::string text;
        for (const std::int32_t i : buffer->GetMesh()->Indices()) {
            const base::Vector3 v = buffer->GetMesh()->Vertices()[std::size_t(i)];
            text += base::Concat(v.x, ",", v.y, " ");
        }
        return text;
    };
    buffer->AddQuad({10, 20, 30, 40}, {0, 1, 1, 1}, {}, 7);
    EXPECT_EQ(buffer->Dimentions(), base::Vector2(40, 60)); // with the corner of those that may still come
    // Room for two quads: once both are filled, no unused corner at (0, 0) stretches the bounds.
    // They then reach from 10 to 140 and from -60 to -20, which gives 130 by 40 around (75, -40).
    buffer->Clear(2);
    buffer->AddQuad({10, 20, 30, 40}, {0, 1, 1, 1}, {}, 7);
    EXPECT_EQ(corners(), "10,-20 40,-20 10,-60 40,-20 40,-60 10,-60 ");
    // Moved 100 to the right and turned the other way: top left, bottom left, top right, where the
    // first quad goes top left, top right, bottom left.
    buffer->AddQuad({10, 20, 30, 40}, {0, 1, 1, 1}, base::Matrix::FromTransform({100, 0, 5}, 0, {1, 1, 1}), 8, true);
    EXPECT_EQ(buffer->Center(), base::Vector2(75, -40));
    EXPECT_EQ(buffer->Dimentions(), base::Vector2(130, 40));
    EXPECT_EQ(buffer->TextureID, 8);
    EXPECT_TRUE(corners().ends_with("110,-20 110,-60 140,-20 110,-60 140,-60 140,-20 "));
    buffer->AddQuad({}, {}, {}, 9);
    EXPECT_EQ(buffer->QuadCount(), 2);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    buffer->Clear(1);
    // The corners are given as top left, bottom left, top right, bottom right. So the x values 1,
    // 3, 2, 4 come out as 1 2 3 and 2 4 3, turning like a plain quad.
    buffer->AddSkewedQuad({1, 0, 9}, {3, 0}, {2, 0}, {4, 0}, {}, {}, {}, {}, 1);
    EXPECT_EQ(corners(), "1,0 2,0 3,0 2,0 4,0 3,0 ");
}

TEST_F(DisplayNode, SharesMaterialsWithItsLikes)
{
    MaterialCache& cache = MaterialCache::Instance();
    MaterialParameters parameters;
    parameters.Texture = New<platform::Texture2D>(2, 2);
    // The reference keeps the old material alive after the cache has forgotten it. Otherwise a new
    // one might get the same address and pass for it in the comparison below.
    const base::Ref<platform::Material> shared = &cache.GetCachedMaterial(parameters);
    EXPECT_EQ(&cache.GetCachedMaterial(parameters), shared);
    cache.TextureUnloaded(parameters.Texture);
    EXPECT_NE(&cache.GetCachedMaterial(parameters), shared);

    // Those of pictures that come and go are used again, for whatever comes next.
    const base::Ref<platform::Material> lent = cache.GetCachedTempMaterial(parameters);
    // This count of misses stays the same if the returned material is really used again. Its type
    // and stencil test have to be set for the new use, though.
    const std::int32_t made = cache.NotFoundCount();
    cache.ReturnTempMaterial(lent);
    parameters.Type = MaterialType::MaskedSprite;
    parameters.MaskCompOp = platform::Compare::Equal;
    EXPECT_EQ(cache.GetCachedTempMaterial(parameters), lent);
    EXPECT_EQ(lent->GetState().stencil.compare, platform::Compare::Equal);
    EXPECT_TRUE(MaterialCache::MatchesMaterialType(*lent, MaterialType::MaskedSprite));
    EXPECT_FALSE(MaterialCache::MatchesMaterialType(*shared, MaterialType::MaskedSprite));
    EXPECT_EQ(cache.NotFoundCount(), made);
}

TEST_F(DisplayNode, MasksCutWhatFollowsThem)
{
    const auto mask = Box(20, 20, 20, 20, base::Color::White), inner = Box(30, 0, 60, 60, base::Color::White);
    const auto box = Box(0, 0, 90, 70, red), hole = Box(0, 0, 90, 70, green);
    for (Drawable* node : {mask.Get(), hole.Get(), box.Get()})
        root->addChild(node);
    mask->SetMask(3);
    // The box is in front of the hole and would hide it; cut to 20 to 40 by the mask, it lets the
    // green show at (10, 10).
    box->SetMaskedBy(mask, MaskType::Mask);
    hole->SetMaskedBy(mask, MaskType::Cutout);
    auto picture = Draw();
    EXPECT_EQ(At(picture, 25, 25), "FF0000");
    EXPECT_EQ(At(picture, 10, 10), "00FF00");

    const auto part = Box(0, 0, 5, 5, green);
    box->addChild(part);
    // The part now follows the mask by itself and through its parent. Both ties end with
    // ClearMask, as (2, 2) is outside the mask and still shows the part.
    part->SetMaskedBy(mask, MaskType::Mask); // as it is already
    mask->ClearMask(); // whoever follows it is free again
    picture = Draw();
    EXPECT_EQ(At(picture, 10, 10), "FF0000");
    EXPECT_EQ(At(picture, 2, 2), "00FF00");
}

TEST_F(DisplayNode, MasksInsideOthersMayShareALayer)
{
    const auto picture = [&](std::int32_t around, float x, const base::Color& color) {
        const auto window = Box(x, 0, 40, 40, base::Color::White), mask = Box(x, 0, 20, 20, base::Color::White);
        const auto box = Box(0, 0, 90, 40, color);
        for (Drawable* node : {window.Get(), mask.Get(), box.Get()})
            root->addChild(node);
        // Both calls give the inner mask layer 1; the layers of the windows around them differ and
        // keep the two apart.
        window->SetMask(around);
        mask->SetMask(1);
        mask->SetMaskedBy(window);
        box->SetMaskedBy(mask);
    };
    picture(2, 0, red);
    picture(3, 50, green);
    const auto drawn = Draw();
    // The green box reaches from 0 to 90, so (10, 10) would turn green if it also passed through
    // the first mask. (30, 10) is in the first window but beside its mask, and masks don't show
    // themselves.
    EXPECT_EQ(At(drawn, 10, 10), "FF0000");
    EXPECT_EQ(At(drawn, 60, 10), "00FF00");
    EXPECT_EQ(At(drawn, 30, 10), "000000");
}

// A list in a dialog may use the layer of something in the battle behind it, or of another dialog's.
TEST_F(DisplayNode, MasksOfDialogsKeepApart)
{
    const auto dialogs = New<DialogLayer>("dialogs");
    root->addChild(dialogs);
    const auto show = [this](Drawable& in, float x, const base::Color& color) {
        const auto mask = Box(x, 0, 20, 20, base::Color::White), box = Box(0, 0, 90, 40, color);
        // Layer 3 is used three times, and the boxes cover the same 90 pixels. If an older mask
        // still held, a later box would paint over the earlier one.
        mask->SetMask(3);
        box->SetMaskedBy(mask);
        in.addChild(mask);
        in.addChild(box);
    };
    show(*root, 0, red);
    for (const auto& [x, color] : {std::pair(30.f, green), std::pair(60.f, base::Color::White)}) {
        const auto dialog = New<Drawable>();
        show(*dialog, x, color);
        dialogs->addChild(dialog);
    }
    const auto drawn = Draw();
    EXPECT_EQ(At(drawn, 10, 10), "FF0000");
    EXPECT_EQ(At(drawn, 40, 10), "00FF00");
    EXPECT_EQ(At(drawn, 70, 10), "FFFFFF");
}

// A card in a window has a picture in a frame of its own, and goes to another window.
TEST_F(DisplayNode, MasksInsideOthersFollowTheirWindow)
{
    const auto card = Box(0, 0, 40, 40, base::Color::White), frame = Box(0, 0, 20, 20, base::Color::White);
    const auto content = New<Drawable>(), picture = Box(0, 0, 40, 40, red);
    card->SetMask(7);
    frame->SetMask(14);
    content->SetMaskedBy(card);
    picture->SetMaskedBy(frame);
    content->addChild(frame);
    content->addChild(picture);
    for (const std::int32_t layer : {2, 3}) {
        const float x = float(layer - 2) * 50;
        const auto window = Box(x, 0, 40, 40, base::Color::White), page = New<Drawable>();
        root->addChild(window);
        root->addChild(page);
        page->SetX(x);
        window->SetMask(layer);
        page->SetMaskedBy(window);
        // addChild takes the card and its content out of the page of the round before, so the
        // masks inside have to be worked out again for the layer of the new window.
        page->addChild(card);
        page->addChild(content);
        const auto drawn = Draw();
        EXPECT_EQ(At(drawn, int(x) + 10, 10), "FF0000") << layer;
        EXPECT_EQ(At(drawn, int(x) + 30, 10), "000000") << layer;
    }
}

TEST_F(DisplayNode, MasksCutWhatHasEffects)
{
    const auto mask = Box(20, 20, 20, 20, base::Color::White), box = Box(0, 0, 90, 70, red);
    root->addChild(mask);
    root->addChild(box);
    mask->SetMask(3);
    // The effect is there before the mask, so the mask has to reach a node that is already drawn
    // by way of an effect.
    box->AddLiveEffect(New<BasicTintEffect>());
    EXPECT_EQ(At(Draw(), 10, 10), "FF0000");
    box->SetMaskedBy(mask, MaskType::Mask);
    const platform::Picture picture = Draw();
    EXPECT_EQ(At(picture, 25, 25), "FF0000");
    EXPECT_EQ(At(picture, 10, 10), "000000");
}

TEST_F(DisplayNode, MayEndWhileItsEffectsRun)
{
    const auto effect = New<GreyscaleEffect>();
    auto box = Box(0, 0, 90, 70, red);
    root->addChild(box);
    box->AddLiveEffect(effect);
    Draw();
    EXPECT_TRUE(effect->Active());
    // The test keeps the effect but lets go of the node. One pass later the effect must be at rest
    // and point to nothing.
    box->RemoveFromParent();
    box = nullptr;
    Pass(0, false);
    EXPECT_FALSE(effect->Active());
    EXPECT_EQ(effect->Target(), nullptr);
    EXPECT_EQ(At(Draw(), 10, 10), "000000");
}

TEST_F(DisplayNode, FadesAsOnePicture)
{
    const auto parent = Box(10, 10, 40, 40, red), child = Box(10, 10, 20, 20, base::Color::White);
    parent->addChild(child);
    root->addChild(parent);
    parent->SetFlattenedAlpha(true);
    parent->SetAlpha(0.5f);
    EXPECT_EQ(parent->NumLiveEffects(), 1);
    auto picture = Draw();
    // Drawn one by one at half alpha, the red behind would add a quarter and bring red to 0.75. As
    // one picture, white is just halved to hex 80.
    EXPECT_EQ(At(picture, 25, 25), "808080"); // nothing shines through
    EXPECT_EQ(At(picture, 15, 15), "800000");
    EXPECT_EQ(At(picture, 55, 55), "000000");

    // An effect inside another.
    const auto grey = New<GreyscaleEffect>();
    // With weights of 1 the red tint counts as 1 + 0 + 0 = 1, which is white, and the fade of the
    // parent halves it to hex 80.
    grey->Greyscale = {1, 1, 1, 1};
    child->SetTint(base::Color{1, 0, 0, 1});
    child->AddLiveEffect(grey);
    EXPECT_EQ(At(Draw(), 25, 25), "808080");
    EXPECT_TRUE(grey->Active());

    parent->SetAlpha(1);
    child->RemoveAllLiveEffects();
    EXPECT_EQ(parent->NumLiveEffects(), 0);
    Draw();
    picture = Draw();
    EXPECT_EQ(At(picture, 25, 25), "FF0000");
    EXPECT_FALSE(grey->Active());

    child->SetText("a text fades, but has a look of its own", "Verdana14");
    child->AddLiveEffect(grey);
    child->SetFlattenedAlpha(true);
    child->SetAlpha(0.5f);
    EXPECT_EQ(child->NumLiveEffects(), 1);
    EXPECT_EQ(grey->Target(), nullptr);
}

TEST_F(DisplayNode, FadesAsOneWhenSomebodyLooksAgain)
{
    for (const auto& [alpha, color] : {std::pair{0.f, "000000"}, {0.5f, "808080"}, {1.f, "FFFFFF"}}) {
        const auto parent = Box(10, 10, 40, 40, red), child = Box(10, 10, 20, 20, base::Color::White);
        parent->addChild(child);
        root->addChild(parent);
        // In this mode the alpha is stored without the effect that flattens it. The next Draw has
        // to make up for that, for alpha 0 as well, but not for 1.
        Drawable::GlobalSettings().FastRenderMode = true; // no effects
        parent->SetFlattenedAlpha(true);
        parent->SetAlpha(alpha);
        Drawable::GlobalSettings().FastRenderMode = false;
        EXPECT_EQ(At(Draw(), 25, 25), color);
        EXPECT_EQ(parent->Alpha(), alpha);
        EXPECT_EQ(parent->NumLiveEffects(), alpha < 1 ? 1 : 0);
        parent->RemoveFromParent();
    }
}

TEST_F(DisplayNode, KnowsItsPlaceWhereverChildrenComeAndGo)
{
    std::vector<Drawable*> expected;
    std::vector<base::Ref<Drawable>> nodes;
    for (int i = 0; i < 30; ++i)
        nodes.push_back(New<Drawable>());
    base::SeededRandom random(7);
    for (int step = 0; step < 2000; ++step) {
        Drawable* node = nodes[std::size_t(random.Next(0, 30))];
        // Next leaves out its upper bound, so the + 1 lets the end of the list be drawn as well.
        // The fixed seed repeats the same steps in each run.
        const int places[] = {0, int(expected.size()), random.Next(0, int(expected.size()) + 1)};
        if (node->Parent()) {
            root->removeChild(node);
            std::erase(expected, node);
        } else {
            const int place = places[random.Next(0, 3)];
            root->addChildAt(node, place);
            expected.insert(expected.begin() + place, node);
        }
        ASSERT_EQ(root->GetAllChildren(), expected) << "step " << step;
        // An insertion or removal shifts the places of those behind it, so each child is asked
        // after each step.
        for (std::size_t i = 0; i < expected.size(); ++i)
            ASSERT_EQ(root->getChildIndex(expected[i]), int(i)) << "step " << step;
    }
}

TEST_F(DisplayNode, ShowsItsPictureInPlaceOfItself)
{
    const auto parent = Box(10, 10, 40, 40, red), child = Box(30, 30, 20, 20, green);
    parent->addChild(child);
    root->addChild(parent);
    Draw();
    parent->BakeLiveEffects();
    EXPECT_TRUE(parent->HasTempFrame());
    EXPECT_FALSE(child->AttachedToRoot());
    child->SetX(0); // isn't seen
    auto picture = Draw();
    EXPECT_EQ(At(picture, 12, 12), "FF0000");
    EXPECT_EQ(At(picture, 55, 55), "00FF00");
    // The picture moves with its node: the green that was at x 55 is now at 65, although the child
    // itself has been moved.
    parent->SetX(20);
    EXPECT_EQ(At(Draw(), 65, 55), "00FF00");

    parent->RemoveBakedFrame();
    picture = Draw();
    // With the picture gone, the child's own x counts again: it covers 20 to 40, so (25, 55) is
    // green and (65, 55) is empty.
    EXPECT_EQ(At(picture, 65, 55), "000000");
    EXPECT_EQ(At(picture, 25, 55), "00FF00");
}

TEST_F(DisplayNode, PicturesOfNodesLookLikeTheNodes)
{
    const auto parent = New<Drawable>(), node = Box(-20, 10, 40, 40, red);
    root->addChild(parent);
    parent->addChild(node);
    parent->SetVisible(false);
    Draw();
    node->BakeLiveEffects();
    EXPECT_FALSE(node->HasTempFrame()) << "hidden";
    parent->SetVisible(true);
    node->SetAlpha(0.5f);
    const std::string color = At(Draw(), 5, 15);
    node->BakeLiveEffects();
    EXPECT_TRUE(node->HasTempFrame());
    // The alpha must not go into the picture and then be applied once more when the picture is
    // drawn.
    EXPECT_EQ(At(Draw(), 5, 15), color);
    for (const auto shade : {&Drawable::SetGreyscale, &Drawable::SetHighlight}) {
        (node->*shade)(true);
        const std::string shaded = At(Draw(), 5, 15);
        node->BakeLiveEffects();
        EXPECT_EQ(At(Draw(), 5, 15), shaded);
        (node->*shade)(false);
    }
    node->BakeLiveEffects();
    node->SetAlpha(1);
    node->SetX(20);
    const auto picture = Draw();
    // This point was at x -18, off the screen, when the picture was made, so the picture has to
    // hold more than the screen showed. Full red at alpha 1 shows that the half alpha wasn't baked
    // in.
    EXPECT_GT(picture.At(22, height - 15).r, 250) << "was beside the screen";
    EXPECT_GT(picture.At(58, height - 15).r, 250);
}

// Lines one pixel wide, on a screen with two and a half pixels for each logical one.
TEST_F(PictureScene, EffectsAndKeptPicturesAreAsSharpAsTheScreen)
{
    OrthoCamera& camera = *EngineSettings::Instance().Default2DCamera;
    camera.SetScale(2.5f);
    const auto stripes = New<Drawable>();
    // Fifty columns on 20 logical units at scale 2.5 are 50 pixels, so one line is one pixel. The
    // box begins at pixel 4 * 2.5 = 10 and ends at 60, the size that is read.
    platform::Picture lines{50, 50, std::vector<base::Color32>(2500, {255, 255, 255, 255})};
    for (int x = 0; x < 50; x += 2)
        for (int y = 0; y < 50; ++y)
            lines.At(x, y) = {0, 0, 0, 255};
    stripes->Sprite().SetSimpleBox({0, 0, 20, 20}, New<platform::Texture2D>(lines), {0, 1, 1, 1});
    stripes->SetPosition({4, height - 24}); // whole pixels of the screen
    root->addChild(stripes);
    const auto draw = [&] {
        Pass(0);
        camera.Render();
        platform::Graphics::SetActive(camera.target);
        const platform::Picture picture = platform::Graphics::ReadPicture({0, 0, 60, 60});
        platform::Graphics::SetActive(nullptr);
        return picture.pixels;
    };
    const auto plain = draw();
    const auto effect = New<HighlightEffect>();
    stripes->AddLiveEffect(effect);
    const auto changed = draw();
    // Sharp lines give about 49 big jumps in each of 50 rows, some 2450. If the lines were
    // blurred, neighbours would differ less and the sum would fall short.
    int sharp = 0;
    for (std::size_t i = 1; i < changed.size(); ++i)
        sharp += std::abs(changed[i].r - changed[i - 1].r) > 150;
    EXPECT_GT(sharp, 2000);
    stripes->RemoveLiveEffect(effect);
    stripes->BakeLiveEffects();
    EXPECT_TRUE(draw() == plain);
}

TEST_F(DisplayNode, BoxesMayHaveHolesAndTiles)
{
    // Counts exact matches on the whole screen, so pixels blended at an edge would be missing from
    // the sum.
    const auto count = [&](const char* color) {
        const auto picture = Draw();
        int pixels = 0;
        for (int x = 0; x < width; ++x)
            for (int y = 0; y < height; ++y)
                pixels += At(picture, x, y) == color;
        return pixels;
    };
    const auto box = New<Drawable>();
    root->addChild(box);
    const struct {
        std::vector<base::Rect> holes;
        int left;
    } cases[] = {{{{20, 20, 10, 10}}, 3500}, {{{0, 0, 60, 60}}, 0}, {{{-5, 10, 200, 5}, {10, -5, 5, 200}}, 3025},
        {{{20, 20, 10, 10}, {25, 25, 10, 10}}, 3425}, {{{70, 0, 5, 5}}, 3600},
        {{{5.46f, 29.52f, 0.51f, 23.16f}, {4.08f, 4.2f, 18.84f, 7.17f}}, 3444}};
    for (const auto& [holes, left] : cases) {
        // A pixel is gone if its centre is in a hole. The cross takes 300 + 300 - 25 = 575 of
        // 3600. In the last case x 5.46 to 5.97 holds one centre and y 29.52 to 52.68 holds 23;
        // the other hole takes 19 * 7 = 133, which leaves 3600 - 156 = 3444.
        box->Sprite().SetAsBox(60, 60, nullptr, {.startColor = red, .endColor = red, .holes = holes});
        EXPECT_EQ(count("FF0000"), left) << "case " << holes[0].x;
    }

    // A tile of two colours, 10 by 10.
    platform::Picture tile{10, 10, std::vector<base::Color32>(100, {0, 255, 0, 255})};
    for (int y = 0; y < 10; ++y)
        std::fill_n(&tile.At(0, y), 5, base::Color32{0, 0, 255, 255});
    const auto texture = New<platform::Texture2D>(tile);
    // 45 is four and a half tiles: blue, the left half of a tile, comes five times, 25 pixels, and
    // green four times, 20.
    box->Sprite().SetAsBox(45, 20, texture, {.tile = true, .uv = {0, 1, 1, 1}, .pad = false});
    EXPECT_EQ(count("0000FF"), 25 * 20); // the last tile shows its first half only
    EXPECT_EQ(count("00FF00"), 20 * 20);
    const auto copy = New<Drawable>();
    copy->Sprite().CopyTextureFrom(box->Sprite());
    copy->Sprite().CopyBuffersFrom(box->Sprite());
    copy->SetY(40);
    root->addChild(copy);
    EXPECT_EQ(count("0000FF"), 2 * 25 * 20);

    // Without the last argument the colour runs from red at the bottom to blue at the top, with it
    // from left to right.
    box->Sprite().SetAsBox(40, 40, red, blue);
    copy->Sprite().SetAsBox(40, 40, red, blue, true);
    const auto picture = Draw();
    EXPECT_GT(picture.At(5, height - 1 - 2).b, 230); // from the top
    EXPECT_GT(picture.At(5, height - 1 - 38).r, 230);
    EXPECT_GT(picture.At(2, height - 1 - 50).r, 230);
    EXPECT_GT(picture.At(37, height - 1 - 50).b, 230);
}

TEST_F(DisplayNode, PanelsAreBakedWhileNothingMoves)
{
    const auto panel = Box(0, 0, 40, 40, red), part = Box(10, 10, 10, 10, green);
    panel->addChild(part);
    root->addChild(panel);
    panel->AddUIBakeHandler();
    // Gives the number of frames drawn until the state is reached, 0 if it is there already; 100
    // means that it wasn't reached.
    const auto framesUntil = [&](bool baked) {
        for (int frames = 0; frames < 100; ++frames) {
            if (panel->HasTempFrame() == baked)
                return frames;
            Draw(0.02f);
        }
        return 100;
    };
    Draw();
    EXPECT_EQ(framesUntil(true), 100);
    panel->AllowUIBake(true);
    // The wait is thirty frames of 0.02, and it has to begin anew after an interruption, as the
    // later checks expect the full 30 again.
    EXPECT_EQ(framesUntil(true), 30);
    EXPECT_EQ(At(Draw(), 15, 15), "00FF00");
    part->IncrementUnbakeableComponents();
    EXPECT_FALSE(panel->HasTempFrame());
    part->SetX(20);
    EXPECT_EQ(At(Draw(), 25, 15), "00FF00");
    EXPECT_EQ(framesUntil(true), 100);
    part->DecrementUnbakeableComponents();
    // The count must stop at zero. From -1 the next increment would only bring it back to 0, and
    // the panel would keep its picture.
    part->DecrementUnbakeableComponents(); // once too often
    EXPECT_EQ(framesUntil(true), 30);
    part->IncrementUnbakeableComponents();
    EXPECT_FALSE(panel->HasTempFrame());
    part->DecrementUnbakeableComponents();
    BakeHandler::SetBakingAllowed(false);
    EXPECT_EQ(framesUntil(true), 100);
    BakeHandler::SetBakingAllowed(true);
    EXPECT_EQ(framesUntil(true), 30);
    panel->SetVisible(false);
    BakeHandler::BakeAnew();
    EXPECT_EQ(framesUntil(true), 100);
    panel->SetVisible(true);
    EXPECT_LE(framesUntil(true), 30);
    EXPECT_EQ(At(Draw(), 25, 15), "00FF00");
    panel->AllowUIBake(false);
    EXPECT_FALSE(panel->HasTempFrame());
}

TEST_F(DisplayNode, NothingBakesAPanelThatIsGone)
{
    base::Ref<Drawable> panel = Box(0, 0, 40, 40, red);
    root->addChild(panel);
    panel->AddUIBakeHandler();
    panel->AllowUIBake(true);
    // The wait for baking has begun when the last references go. The handler has to go with its
    // panel and must not bake it later.
    Draw(0.02f);
    panel->RemoveFromParent();
    panel = nullptr;
    for (int frame = 0; frame < 3; ++frame)
        Draw(0.02f);
    EXPECT_EQ(base::Object::Count<BakeHandler>(), 0);
}

TEST_F(DisplayNode, FindsWhatIsUnderThePointer)
{
    const auto back = Box(0, 0, 60, 60, red), front = Box(20, 20, 20, 20, green), area = New<Drawable>();
    for (Drawable* node : {back.Get(), front.Get(), area.Get()})
        root->addChild(node);
    area->SetAdditionalMouseRect(base::Rect{70, 0, 20, 20});
    Pass(0);
    // The tree counts the y of the pointer from the bottom, the test from the top.
    const auto under = [&](int x, int y) { return root->GetTopDrawableUnderCoord(x, height - y); };
    EXPECT_EQ(under(25, 25), front);
    EXPECT_EQ(under(5, 5), back);
    EXPECT_EQ(under(75, 5), area);
    EXPECT_EQ(under(65, 65), nullptr);
    front->SetScale(0); // as lessons and notices begin when they pop up
    EXPECT_EQ(under(5, 5), back);
    front->SetScale(1);
    front->SetAlpha(0); // is still there
    EXPECT_EQ(under(25, 25), front);
    front->SetMouseEnabled(false);
    EXPECT_EQ(under(25, 25), back);
    back->SetVisible(false);
    EXPECT_EQ(under(25, 25), nullptr);
    area->SetAdditionalMouseRect({});
    // Down is negative here. The slanted side runs where x and the distance down add up to 30, so
    // (5, 5) is inside and (25, 25) outside.
    area->SetAdditionalMousePoly({{0, 0}, {30, 0}, {0, -30}});
    EXPECT_EQ(under(5, 5), area);
    EXPECT_EQ(under(25, 25), nullptr);
}

struct RollCounter : base::Object {
    int over = 0, out = 0;
    void Over() { ++over; }
    void Out() { ++out; }
};

TEST_F(DisplayNode, RollsOverAsAWhole)
{
    const auto parent = New<Drawable>(), a = New<Drawable>(), b = New<Drawable>();
    parent->addChild(a);
    const auto counter = New<RollCounter>();
    parent->Events().AddMouseRollOver(base::Bind<&RollCounter::Over>(counter));
    parent->Events().AddMouseRollOut(base::Bind<&RollCounter::Out>(counter));
    parent->addChild(b); // joins
    a->Events().FireMouseOver();
    b->Events().FireMouseOver();
    // The pointer enters b before it leaves a, so the parent was never without it: still one over
    // and no out.
    a->Events().FireMouseExit();
    EXPECT_EQ(counter->over, 1);
    EXPECT_EQ(counter->out, 0);
    b->Events().FireMouseExit();
    EXPECT_EQ(counter->out, 1);
    b->Events().FireMouseOver();
    // A node that is taken away gets no exit of its own here, so removing it has to count as
    // leaving.
    parent->removeChild(b); // from under the pointer
    EXPECT_EQ(counter->out, 2);
}

TEST_F(DisplayNode, DevelopersSeeWhatNodesThereAre)
{
    const auto holder = Named("holder"), plain = New<Drawable>(), text = New<Drawable>();
    text->SetText("Seven lamps burn along the road", "Verdana14");
    root->addChild(holder);
    holder->addChild(text);
    holder->addChild(New<Drawable>("lamp"));
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    const std::string generation = base::Concat(" gen: ", Drawable::CurrentResetNumber, "\n");
    // A node is listed by its name, its text cut to 25 characters or its graphic, with one more
    // tab for a child.
    EXPECT_EQ(holder->ConsoleWriteDrawableTree(),
        base::Concat("holder", generation, "\tText - Seven lamps burn along th", generation, "\tlamp", generation));

    auto counts = Drawable::DrawableCountsByName();
    EXPECT_EQ(counts["Drawable"], 2) << "the root and the one that hangs nowhere";
    EXPECT_EQ(counts["lamp"], 1);
    EXPECT_EQ(counts.Count(), 4);
}

TEST_F(DisplayNode, PooledNodesAreAsNew)
{
    const auto parent = Drawable::GetPoolDrawable();
    const auto child = Drawable::GetPoolDrawable();
    root->addChild(parent);
    parent->addChild(child);
    child->SetX(20);
    child->SetZ(20);
    child->SetAlpha(0.3f);
    child->SetName("x");
    child->SetText("old", "Verdana12");
    child->SetMouseEnabled(false);
    const base::Weak<Drawable> before = child;
    // Returning the parent returns the child as well. Weak references to the child end although
    // the test still holds it, so whoever kept one can't reach the node in its next use.
    Drawable::ReturnPoolDrawable(parent);
    EXPECT_EQ(root->NumChildren() + parent->NumChildren(), 0);
    EXPECT_EQ(before.Get(), nullptr);
    EXPECT_EQ(child->X(), 0);
    EXPECT_EQ(child->Z(), 0) << "flashes on the floor covered heroes";
    EXPECT_EQ(child->Alpha(), 1);
    EXPECT_EQ(child->Name(), "");
    EXPECT_EQ(child->Text(), "");
    EXPECT_TRUE(child->MouseEnabled());
    EXPECT_EQ(child->TotalFrames(), 1) << "without a graphic its animation would never end";
    EXPECT_EQ(Drawable::GetPoolDrawable(), child);
    // The highlight is on before the child comes, so adding a child has to pass down what its
    // parent has already.
    root->SetHighlight(true);
    root->addChild(child);
    EXPECT_TRUE(child->Inherited().Highlight.RealValue()) << "a pile of chests was lit only in part";
}

}
