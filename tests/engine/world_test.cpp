#include "engine/display/drawable_world_attachment.h"
#include "engine/foundation/center_point_transform_helper.h"
#include "platform/graphics/mesh.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using base::New;
using platform::SceneObject;

class World : public DisplayScene
{
protected:
    // How many pixels of a colour there are in the middle row, and which is the first.
    std::string Row(const char* color)
    {
        const platform::Picture picture = Draw();
        int count = 0, first = -1;
        for (int x = 0; x < width; ++x)
            if (At(picture, x, height / 2) == color && ++count == 1)
                first = x;
        return std::to_string(count) + " from " + std::to_string(first);
    }
};

TEST_F(World, NodesStandInItAndShrinkWithDistance)
{
    const auto camera = New<WorldCamera>();
    camera->FieldOfView = 90; // 40 pixels a unit at distance 1
    const auto attached = New<DrawableWorldAttachment>();
    const auto node = Box(-50, -50, 100, 100, red); // a unit
    attached->Position = {0, 0, 4};
    attached->SetClip(node, camera);
    EXPECT_EQ(Row("FF0000"), "10 from 45");
    attached->Position = {1, 0, 2};
    EXPECT_EQ(Row("FF0000"), "20 from 60");

    // Turned to the right, the camera sees what was there in its middle.
    camera->Forward = {1, 0, 0};
    attached->Position = {4, 0, 0};
    EXPECT_EQ(Row("FF0000"), "10 from 45");

    const auto nearer = New<DrawableWorldAttachment>();
    nearer->Position = {2, 0, 0};
    nearer->NeedsRecache = true;
    const auto other = Box(-25, -25, 50, 50, blue);
    nearer->SetClip(other, camera);
    EXPECT_EQ(Row("0000FF"), "10 from 45");
    nearer->DepthOffset = 3; // behind the other, as large as before
    other->SetScaleX(3);
    EXPECT_EQ(Row("0000FF"), "0 from -1"); // its picture is kept
    nearer->NeedsRecache = true;
    EXPECT_EQ(Row("0000FF"), "20 from 55");
    nearer->Position = {-2, 0, 0};
    EXPECT_EQ(Row("0000FF"), "0 from -1");
    nearer->Position = {2, 0, 0};
    EXPECT_EQ(Row("0000FF"), "20 from 55"); // the same picture again

    attached->Position = {-4, 0, 0};
    EXPECT_EQ(Row("FF0000"), "0 from -1"); // behind who looks
    nearer->Clear();
    EXPECT_EQ(Row("0000FF"), "0 from -1");
    EXPECT_FALSE(other->Parent());
    attached->Clear();
}

TEST_F(World, ModelsHaveAMiddle)
{
    const auto model = New<SceneObject>("Model"), spine = New<SceneObject>("Spine"), hips = New<SceneObject>("Hips");
    const auto helper = New<CenterPointTransformHelper>(*model);
    EXPECT_EQ(helper->CenterPoint().Parent(), model);
    EXPECT_NEAR(helper->Radius, 0.419f, 0.001f);
    spine->SetParent(model);
    hips->SetParent(spine);
    hips->SetLocalPosition({3, 0, 0});
    hips->OwnMesh().SetVertices(std::array<base::Vector3, 2>{{{-4, -1, -6}, {4, 1, 6}}});
    helper->GenerateCenterPoint();
    EXPECT_EQ(helper->CenterPoint().WorldPosition(), (base::Vector3{3, 0, 0}));
    EXPECT_FLOAT_EQ(helper->Radius, 3.75f);
}

}
