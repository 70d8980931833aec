/*
 * Draws a small scene of boxes in perspective with nothing but flat meshes. In each frame Update
 * advances the movements, Add turns the boxes of a model into faces seen from the eye, and Draw
 * sorts the collected faces and writes them into a mesh. The list of faces is shared by both
 * meshes: everything added since the last Draw goes into the next one, which then empties the
 * list. The ground is finished before the bodies, which lie on top of it.
 */
#include "engine/foundation/engine_settings.h"
#include "game/debug/screen_test.h"

namespace game
{

using base::Vector3;

namespace
{

// x to the right, y up, z away from the viewer.
struct Box {
    Vector3 Middle;
    // Half the size along each axis, so a box reaches from Middle - Half to Middle + Half.
    Vector3 Half;
    Color Tint;
};

constexpr Color skin{0.95f, 0.76f, 0.6f, 1}, coat{0.2f, 0.5f, 0.55f, 1}, boots{0.35f, 0.2f, 0.15f, 1},
    wool{0.8f, 0.25f, 0.2f, 1};
constexpr Color gold{1, 0.8f, 0.3f, 1}, paper{0.9f, 0.85f, 0.7f, 1};
// The figures look to the right.
constexpr Box figure[]{{{-1, 1.5f, 0}, {0.7f, 1.5f, 1}, boots}, {{1, 1.5f, 0}, {0.7f, 1.5f, 1}, boots},
    {{0, 5, 0}, {2, 2, 1.5f}, coat}, {{0, 9, 0}, {2, 2, 2}, skin}, {{2, 9.3f, -1}, {0.2f, 0.5f, 0.3f}, Color::Black},
    {{2, 9.3f, 1}, {0.2f, 0.5f, 0.3f}, Color::Black}, {{0, 11.5f, 0}, {2.3f, 0.5f, 2.3f}, wool},
    {{0, 13, 0}, {1, 1, 1}, wool}};
constexpr Box card[]{{{0, 0, 0.1f}, {3, 4.2f, 0.1f}, wool}, {{0, 0, -0.1f}, {3, 4.2f, 0.1f}, paper},
    {{0, 0, -0.3f}, {1.2f, 1.2f, 0.1f}, gold}};
constexpr float tileLength = 100;
// The two boxes cover x from 0 to 50 and from 50 to 100, together just tileLength, so tiles join
// without a gap. Their top is at y = 0, where the feet of the figures stand.
constexpr Box tile[]{
    {{25, -1, -10}, {25, 1, 40}, {0.45f, 0.65f, 0.35f, 1}}, {{75, -1, -10}, {25, 1, 40}, {0.5f, 0.7f, 0.4f, 1}}};

constexpr Vector3 eye{60, 30, -100};
constexpr float lookDown = 0.2f, focus = 1.1f; // radians; in screen heights
const Vector3 light = Vector3{-0.4f, 0.8f, -0.5f}.Normalized(); // where it comes from

Vector3 TurnZ(Vector3 v, float angle)
{
    return {v.x * std::cos(angle) - v.y * std::sin(angle), v.x * std::sin(angle) + v.y * std::cos(angle), v.z};
}

Vector3 TurnY(Vector3 v, float angle)
{
    return {v.x * std::cos(angle) + v.z * std::sin(angle), v.y, v.z * std::cos(angle) - v.x * std::sin(angle)};
}

Vector3 TurnX(Vector3 v, float angle)
{
    return {v.x, v.y * std::cos(angle) - v.z * std::sin(angle), v.y * std::sin(angle) + v.z * std::cos(angle)};
}

// Ten figures that rock on ground that passes below them, and five cards that turn, in perspective: one mesh, made anew
// in each frame with what is far first.
class GameStage : public ScreenTest
{
public:
    // An update without elapsed time fills both meshes, so the scene is there before the first
    // frame.
    GameStage() { Update(0); }

    void Update(float elapsed) override
    {
        constexpr float degree = 0.017453292f, mostRocked = 5 * degree, turnSpeed = 50 * degree, groundSpeed = 10;
        // The ground repeats after one tile, so taking off a whole tile cannot be seen.
        distance = std::fmod(distance + groundSpeed * elapsed, tileLength);
        turned += turnSpeed * elapsed;
        rocked += rockDirection * turnSpeed * elapsed;
        // Set back to the limit before turning round, so that a long frame cannot carry the angle
        // beyond 5 degrees. From one side to the other it takes 10 / 50 = 0.2 seconds.
        if (std::abs(rocked) > mostRocked) {
            rocked = rockDirection * mostRocked;
            rockDirection = -rockDirection;
        }

        // Four tiles, shifted by less than one, cover at least x from -100 to 200 at any moment.
        for (std::int32_t i = -1; i < 3; ++i)
            Add(tile, {tileLength * float(i) - distance, 0, 0}, 0, 0);
        Draw(*ground);
        // Rows of 4, 3, 2 and 1 form a triangle. Each row is 10 further right, and 5 further back,
        // half the distance between neighbours.
        for (std::int32_t row = 0; row < 4; ++row)
            for (std::int32_t place = 0; place < 4 - row; ++place)
                Add(figure, {20 + 10.f * float(row), 0, 5.f * float(row) + 15.f * float(place) - 35}, rocked, 0);
        for (std::int32_t i = 0; i < 5; ++i)
            Add(card, {70 + 8.f * float(i), 10, -10}, 0, turned);
        Draw(*bodies);
    }

private:
    struct Face {
        std::array<Vector2, 4> Corners;
        Color Tint;
        float Distance;
    };

    // Goes through the six sides of each box, two per axis, and keeps those that face the eye.
    void Add(std::span<const Box> model, Vector3 at, float aroundZ, float aroundY)
    {
        for (const Box& box : model)
            for (std::int32_t axis = 0; axis < 3; ++axis)
                for (const float side : {-1.f, 1.f}) {
                    const auto turn = [&](Vector3 v) { return TurnY(TurnZ(v, aroundZ), aroundY); };
                    // Puts the first value on the given axis and the others on the next two in
                    // turn: axis 1 gives (third, first, second). So one piece of code serves all
                    // three pairs of sides.
                    const auto along = [axis](float first, float second, float third) { // from the axis on
                        const float parts[]{first, second, third};
                        return Vector3{parts[(3 - axis) % 3], parts[(4 - axis) % 3], parts[(5 - axis) % 3]};
                    };
                    const Vector3 normal = turn(along(side, 0, 0));
                    // The turn comes after the offset of the box but before the place of the
                    // model, so a whole figure rocks about its feet and not each box about itself.
                    const auto corner = [&](float a, float b) {
                        const Vector3 c = along(side, a, b);
                        return at + turn(box.Middle + Vector3{c.x * box.Half.x, c.y * box.Half.y, c.z * box.Half.z})
                            - eye;
                    };
                    const Vector3 corners[]{corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)};
                    // One corner is enough, since all corners of a flat side give the same sign.
                    // The brightness goes from 0.65 without light to 1 in full light.
                    if (Dot(normal, corners[0]) < 0) // the face is turned to the eye
                        AddFace(corners, box.Tint, 0.65f + 0.35f * std::max(Dot(normal, light), 0.f));
                }
    }

    void AddFace(std::span<const Vector3, 4> corners, const Color& tint, float brightness)
    {
        const float height = float(engine::EngineSettings::Instance().ScreenHeight);
        Face face{{}, {tint.r * brightness, tint.g * brightness, tint.b * brightness, 1}, 0};
        for (std::size_t i = 0; i < 4; ++i) {
            const Vector3 seen = TurnX(corners[i], -lookDown);
            // What is twice as far appears half as large: with a height of 1000, one unit at
            // distance 110 takes 1.1 * 1000 / 110 = 10 pixels. The lower limit of 1 prevents a
            // division by zero or a negative depth.
            face.Corners[i] = seen.XY() * (focus * height / std::max(seen.z, 1.f));
            // The sum serves as well as the mean, since each face has four corners.
            face.Distance += seen.z;
        }
        faces.push_back(face);
    }

    void Draw(engine::Drawable& into)
    {
        // The triangles are painted in this order, so near faces have to come later to cover far
        // ones. Being stable, the sort keeps faces of equal distance in the order they were added.
        std::ranges::stable_sort(faces, std::greater(), &Face::Distance);
        into.StartCustomMesh(std::int32_t(faces.size()) * 4, std::int32_t(faces.size()) * 2);
        std::int32_t first = 0;
        for (const Face& face : faces) {
            for (const Vector2 corner : face.Corners)
                into.Vertex(corner, {}, face.Tint);
            // Each face is cut along the diagonal from its first to its third corner.
            into.Triangle(first, first + 1, first + 2);
            into.Triangle(first, first + 2, first + 3);
            first += 4;
        }
        into.DoneCustomMesh();
        faces.clear();
    }

    Ref<engine::Drawable> AddPart()
    {
        const auto part = New<engine::Drawable>();
        // The projection has its origin in the middle of the picture, so the part is placed in the
        // middle of the screen.
        part->SetPosition(engine::EngineSettings::Instance().ScreenSize() / 2);
        addChild(part);
        return part;
    }

    // Declared before bodies and therefore added first, which puts the ground behind them.
    Ref<engine::Drawable> ground = AddPart();
    Ref<engine::Drawable> bodies = AddPart();
    std::vector<Face> faces;
    float distance = 0; // how far the ground has scrolled, less than one tile
    float turned = 0; // radians
    float rocked = 0;
    // Either 1 or -1.
    float rockDirection = 1;
};

}

Ref<ScreenTest> MakeStageTest()
{
    return New<GameStage>();
}

}
