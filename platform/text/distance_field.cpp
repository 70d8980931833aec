/*
 * Turns a letter's outline into a grid of bytes that hold the distance to the outline, larger
 * inside than outside. The curves are first flattened into segments, whose extent gives the size
 * and place of the grid. The segments are then counted along the pixel rows to tell inside from
 * outside, and where strokes overlap, the pieces buried inside the letter are dropped. Last, the
 * remaining segments lower the squared distances of the pixels near them, and both grids are
 * merged into bytes. Inside and outside must be settled before pieces are dropped, since the count
 * needs closed contours.
 */
#include "platform/text/distance_field.h"

#include <ft2build.h>
#include FT_OUTLINE_H

namespace platform
{

using base::Vector2;

namespace
{

// Four floats for SIMD. Nearly all time is spent here.
using Pack = float __attribute__((vector_size(16)));
Pack Least(Pack a, Pack b)
{
    // Comparing two packs gives a mask for each of the four lanes, so this selects lane by lane
    // without a branch.
    return a < b ? a : b;
}
Pack Most(Pack a, Pack b)
{
    return a > b ? a : b;
}

struct Segment {
    Vector2 from;
    Vector2 to;
};

// Converts the outline's curves into short lines.
class Flattener
{
public:
    Flattener(FT_Outline& outline, float scale) : scale(scale)
    {
        // The callbacks return 0, as any other value would stop the decomposition. The last two
        // fields leave the coordinates unshifted.
        const FT_Outline_Funcs steps{
            [](const FT_Vector* to, void* self) { return static_cast<Flattener*>(self)->Move(*to); },
            [](const FT_Vector* to, void* self) { return static_cast<Flattener*>(self)->Line(*to); },
            [](const FT_Vector* a, const FT_Vector* to, void* self) {
                return static_cast<Flattener*>(self)->Curve({*a, *to});
            },
            [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* self) {
                return static_cast<Flattener*>(self)->Curve({*a, *b, *to});
            },
            0, 0};
        FT_Outline_Decompose(&outline, &steps, this);
        // Closes the last contour. Earlier ones are closed by the Move that follows them.
        Add(start);
    }
    std::vector<Segment> segments;

private:
    static constexpr float tolerance = 0.08f; // largest distance between curve and lines, in pixels

    Vector2 Scaled(const FT_Vector& v) const { return Vector2{float(v.x), float(v.y)} * scale; }
    void Add(Vector2 to)
    {
        // Empty segments are left out, because Of divides by the squared length of a segment.
        if (to.x != pen.x || to.y != pen.y)
            segments.push_back({pen, to});
        pen = to;
    }
    int Move(const FT_Vector& to)
    {
        // Closes the previous contour before a new one begins, so the winding count never meets a
        // gap.
        Add(start);
        start = pen = Scaled(to);
        return 0;
    }
    int Line(const FT_Vector& to)
    {
        Add(Scaled(to));
        return 0;
    }
    int Curve(std::initializer_list<FT_Vector> points)
    {
        Vector2 p[4] = {pen};
        std::size_t degree = 0;
        for (const FT_Vector& point : points)
            p[++degree] = Scaled(point);
        // The second differences of the control points measure how far the curve is from a
        // straight line. The error of n equal steps is at most bend * 0.25 / n² for quadratic
        // curves and bend * 0.75 / n² for cubic ones, which is solved for n here. A quadratic
        // curve with a bend of 2 pixels gives sqrt(6.25) = 2.5 and so 3 steps; a straight one gets
        // a single step.
        float bend = 0;
        for (std::size_t i = 0; i + 2 <= degree; ++i)
            bend = std::max(bend, (p[i] - p[i + 1] * 2 + p[i + 2]).Length());
        const int steps = 1 + static_cast<int>(std::sqrt(bend * (degree == 2 ? 0.25f : 0.75f) / tolerance));
        for (int i = 1; i < steps; ++i) {
            // Evaluates the curve by repeated interpolation of its control points.
            Vector2 q[4] = {p[0], p[1], p[2], p[3]};
            const float t = float(i) / float(steps);
            for (std::size_t left = degree; left > 0; --left)
                for (std::size_t k = 0; k < left; ++k)
                    q[k] += (q[k + 1] - q[k]) * t;
            Add(q[0]);
        }
        // The end point is added as given, not interpolated, so that the next piece starts exactly
        // there.
        Add(p[degree]);
        return 0;
    }

    float scale;
    Vector2 start;
    Vector2 pen;
};

// Winding number of the outline around the point.
int Winding(const std::vector<Segment>& segments, Vector2 point)
{
    // Counts the crossings to the left of the point, upward ones as 1 and downward ones as -1. An
    // end at the point's own height counts as below it, so a corner shared by two segments isn't
    // counted twice, and horizontal segments are skipped before the division by their height.
    int winding = 0;
    for (const auto& [a, b] : segments)
        if ((a.y <= point.y) != (b.y <= point.y)) {
            const float x = a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x);
            if (x <= point.x)
                winding += a.y < b.y ? 1 : -1;
        }
    return winding;
}

// Removes segments inside the letter, which occur where strokes overlap.
void DropInnerSegments(std::vector<Segment>& segments)
{
    // Collected separately, because Winding needs the complete outline until the last piece is
    // tested.
    std::vector<Segment> outer;
    for (const Segment& whole : segments) {
        const Vector2 way = whole.to - whole.from;
        // Pieces are shorter than 2 pixels, as a segment may be partly inside another stroke: a
        // length of 5 gives 3 pieces. A piece is kept or dropped as a whole, judged at its middle.
        const int pieces = 1 + static_cast<int>(way.Length() / 2);
        const Vector2 aside = Vector2{way.y, -way.x}.Normalized() * 0.05f;
        for (int i = 0; i < pieces; ++i) {
            const Segment piece{
                whole.from + way * (float(i) / float(pieces)), whole.from + way * (float(i + 1) / float(pieces))};
            const Vector2 middle = (piece.from + piece.to) * 0.5f;
            // A piece belongs to the visible edge if one of its sides, probed 0.05 pixels away, is
            // outside the letter.
            if (Winding(segments, middle + aside) == 0 || Winding(segments, middle - aside) == 0)
                outer.push_back(piece);
        }
    }
    segments = std::move(outer);
}

}

DistanceField DistanceField::Of(FT_Outline& outline, float scale, int spread)
{
    DistanceField field;
    std::vector<Segment> segments = std::move(Flattener(outline, scale).segments);
    if (segments.empty())
        return field;
    // The start points suffice for the extent, because in closed contours the end of a segment is
    // the start of another.
    Vector2 least = segments[0].from, most = least;
    for (const Segment& s : segments) {
        least = {std::min(least.x, s.from.x), std::min(least.y, s.from.y)};
        most = {std::max(most.x, s.from.x), std::max(most.y, s.from.y)};
    }
    // The margin of `spread` pixels leaves room for the distances outside. With x from 1.3 to 20.2
    // and a spread of 16, left is -15 and width is 21 + 16 + 15 = 52.
    field.left = static_cast<int>(std::floor(least.x)) - spread;
    field.bottom = static_cast<int>(std::floor(least.y)) - spread;
    field.width = static_cast<int>(std::ceil(most.x)) + spread - field.left;
    field.height = static_cast<int>(std::ceil(most.y)) + spread - field.bottom;
    // From here on in pixels of the field, with pixel centres at whole numbers.
    const Vector2 corner{float(field.left) + 0.5f, float(field.bottom) + 0.5f};
    for (Segment& s : segments)
        s = {s.from - corner, s.to - corner};

    constexpr int block = 4; // pixels in a Pack
    // Rows are padded to whole packs, 53 pixels to 56 for example, so that one index serves both
    // the winding numbers and the packs.
    const int stride = (field.width + block - 1) / block * block;
    const auto count = std::size_t(stride) * std::size_t(field.height);

    std::vector<std::int8_t> winding(count);
    bool overlaps = false;
    for (const auto& [a, b] : segments) {
        const int direction = a.y < b.y ? 1 : -1;
        const float low = std::min(a.y, b.y), high = std::max(a.y, b.y);
        // The upper end is excluded: a segment from 2 to 4 marks rows 2 and 3, and its successor
        // starts with row 4. Horizontal segments mark no row, which also avoids a division by 0.
        for (int y = static_cast<int>(std::ceil(low)); float(y) < high; ++y) {
            const float x = a.x + (float(y) - a.y) / (b.y - a.y) * (b.x - a.x);
            winding[std::size_t(y * stride + std::max(0, static_cast<int>(std::ceil(x))))] += std::int8_t(direction);
        }
    }
    // So far, a segment has marked just the first pixel right of it in each row. The running sum
    // turns these marks into winding numbers; beyond 1 or -1, strokes overlap.
    for (int y = 0; y < field.height; ++y)
        for (int x = 1; x < stride; ++x) {
            const auto at = std::size_t(y * stride + x);
            winding[at] += winding[at - 1];
            overlaps |= std::abs(winding[at]) > 1;
        }
    if (overlaps)
        DropInnerSegments(segments);

    const float reach = float(spread);
    // Starting at the full reach limits the distance of pixels that no segment comes near.
    std::vector<Pack> squares(count / block, Pack{} + reach * reach);
    for (const auto& [a, b] : segments) {
        const Vector2 way = b - a;
        const float perLength = 1 / way.SquareLength();
        const auto clampedTo = [](float value, int most) { return std::clamp(static_cast<int>(value), 0, most); };
        // Range of packs within reach of the segment. With x from 20 to 23.5 and a reach of 4,
        // left is 4 and right is 7, which covers pixels 16 to 27.
        const int left = clampedTo(std::min(a.x, b.x) - reach, stride) / block;
        const int right = (clampedTo(std::max(a.x, b.x) + reach + 1, stride) + block - 1) / block;
        const int bottom = clampedTo(std::min(a.y, b.y) - reach, field.height);
        const int top = clampedTo(std::max(a.y, b.y) + reach + 1, field.height);
        const Pack first = Pack{0, 1, 2, 3} + (float(left * block) - a.x);
        for (int y = bottom; y < top; ++y) {
            const float py = float(y) - a.y;
            Pack px = first;
            Pack* row = &squares[std::size_t(y * stride / block)];
            for (int k = left; k < right; ++k, px += float(block)) {
                // Share of the way at which the segment is nearest to the pixel. Limited to 0 and
                // 1, so that beyond the ends the distance to the end point counts.
                const Pack along = Least(Most((px * way.x + py * way.y) * perLength, Pack{}), Pack{} + 1);
                const Pack dx = px - along * way.x, dy = py - along * way.y;
                row[k] = Least(dx * dx + dy * dy, row[k]);
            }
        }
    }

    field.pixels.resize(std::size_t(field.width) * std::size_t(field.height));
    std::uint8_t* pixel = field.pixels.data();
    for (int y = 0; y < field.height; ++y)
        for (int x = 0; x < field.width; ++x) {
            const auto at = std::size_t(y * stride + x);
            // The root is taken here, once per pixel, instead of for each segment. At full reach
            // the values are 255.5 inside and 0.5 outside, which are cut to 255 and 0 and so still
            // fit into a byte. The padding of the rows is left out.
            const float distance = std::sqrt(squares[at / block][at % block]) / reach * 127.5f;
            *pixel++ = static_cast<std::uint8_t>(128 + (winding[at] ? distance : -distance));
        }
    return field;
}

}
