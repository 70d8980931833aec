/*
 * Checks two searches in graphs and two kinds of path through points, with small cases whose
 * answers can be worked out by hand. The searches ask the types defined here for neighbours and
 * give their paths from the goal back to the start. A spline turns its control points into a list
 * of points on a curve. A Path is walked by distance, keeps its place between calls and calls back
 * when it is finished.
 */
#include "engine/core/a_star.h"
#include "engine/core/bfs_path_finder.h"
#include "engine/core/path.h"
#include "engine/core/spline_path.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using base::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{

struct Slot : AStar::INode {
    Vector2 position;
    std::vector<const Slot*> neighbors;

    Vector2 Position() const override { return position; }
    void Neighbors(Nodes& found) const override
    {
        for (const Slot* slot : neighbors)
            found.Add(slot);
    }
};

TEST(AStar, FindsTheShortestWay)
{
    // A row of five, and a detour that has fewer nodes but is longer.
    Slot row[5], detour, far;
    for (int i = 0; i < 5; ++i) {
        row[i].position = {float(i), 0};
        if (i > 0) {
            row[i].neighbors.push_back(&row[i - 1]);
            row[i - 1].neighbors.push_back(&row[i]);
        }
    }
    detour.position = {2, 9};
    detour.neighbors = {&row[4]};
    // Put first in the list, the detour reaches the goal in two steps of about 9.2 each, against 4
    // for the whole row.
    row[0].neighbors.insert(row[0].neighbors.begin(), &detour);
    far.position = {50, 0};

    EXPECT_THAT(AStar::FindPath(row[0], row[4]), ElementsAre(&row[4], &row[3], &row[2], &row[1], &row[0]));
    EXPECT_THAT(AStar::FindPath(row[2], row[2]), ElementsAre(&row[2]));
    EXPECT_THAT(AStar::FindPath(row[0], far), IsEmpty());
    far.position = {3.000001f, 0}; // as good as there
    // No node has far as its neighbour, but its place matches row[3] closely enough for the search
    // to end there, after 4 nodes.
    EXPECT_EQ(AStar::FindPath(row[0], far).size(), 4u);

    // A node whose place isn't a number is left out, so only the detour remains.
    row[1].position = {std::numeric_limits<float>::quiet_NaN(), 0};
    EXPECT_THAT(AStar::FindPath(row[0], row[4]), ElementsAre(&row[4], &detour, &row[0]));
    far.position = {3, 4};
    row[0].position = {};
    // The larger of the differences 3 and 4, and not more than the real distance of 5. An estimate
    // above the real distance could make the search miss the shortest way.
    EXPECT_EQ(AStar::Heuristic(row[0], far), 4);
    EXPECT_EQ(AStar::Distance(row[0], far), 5);
}

struct Graph : BFSPathFinder {
    std::vector<std::vector<std::int32_t>> adjacent;

    std::span<const std::int32_t> GetAdjacentNodes(std::int32_t node) const override
    {
        // A negative number turns into a huge size_t, so it too gets the empty list. The span
        // points into adjacent, which must not change while it is in use.
        return std::size_t(node) < adjacent.size() ? adjacent[std::size_t(node)] : std::span<const std::int32_t>();
    }
};

TEST(BFSPathFinder, FindsEveryShortestPath)
{
    Graph graph;
    // Node 3 names 2 twice, and the path from 3 to 5 is still found once.
    graph.adjacent = {{1, 2}, {0, 3}, {0, 3, 5}, {1, 2, 2, 4}, {3}, {2, 9}};
    for (int i = 0; i < 2; ++i) {
        EXPECT_THAT(graph.FindPaths(0, 4), ElementsAre(ElementsAre(4, 3, 1, 0), ElementsAre(4, 3, 2, 0)));
        EXPECT_THAT(graph.FindPaths(3, 5), ElementsAre(ElementsAre(5, 2, 3)));
    }
    EXPECT_THAT(graph.FindPaths(0, 0), IsEmpty());
    EXPECT_THAT(graph.FindPaths(0, 7), IsEmpty());
    EXPECT_THAT(graph.FindPaths(8, 0), IsEmpty());
}

TEST(SplinePath, DrawsACurve)
{
    SplinePath spline(3);
    spline.Add(0, 0);
    spline.Add(10, 0);
    EXPECT_THAT(spline.Path(), IsEmpty());
    EXPECT_EQ(spline.GetPositionAlongPath_Accurate(0.5f), Vector2());
    spline.Add(10, 10);
    // The middle of the curve takes a quarter of each end and half of the control point: x = 5 +
    // 2.5 and y = 2.5.
    EXPECT_THAT(spline.Path(), ElementsAre(Vector2{0, 0}, Vector2{7.5f, 2.5f}, Vector2{10, 10}));
    spline.Insert(2, {20, 0});
    ASSERT_EQ(spline.Path().size(), 5u);
    // Four points make two curves, which meet halfway between the inner points (10, 0) and (20,
    // 0).
    EXPECT_EQ(spline.Path()[2], (Vector2{15, 0}));
    EXPECT_FALSE(spline.Remove({1, 1}));
    EXPECT_TRUE(spline.Remove({20, 0}));
    EXPECT_EQ(spline.Path().size(), 3u);
    spline.Set(2, {20, 0});
    EXPECT_EQ(spline.PathLength(), 20);

    spline.Clear();
    for (const float x : {0.0f, 1.0f, 10.0f})
        spline.Add(x, 0);
    EXPECT_THAT(spline.PathSegmentLengths(), ElementsAre(3, 7));
    EXPECT_EQ(spline.PathLength(), 10);
    // Accurate goes by length: a third of 10 is 3.33. The fast values fit an index of t times 3
    // points: 0.5 gives 1.5, halfway from 3 to 10, which is 6.5, and 0.9 gives 2.7, past the last
    // point. Outside 0 to 1 both stay at an end.
    const struct {
        float t, accurate, fast;
    } cases[]
        = {{-1, 0, 0}, {0, 0, 0}, {1 / 3.0f, 3.333333f, 3}, {0.5f, 5, 6.5f}, {0.9f, 9, 10}, {1, 10, 10}, {2, 10, 10}};
    for (const auto& [t, accurate, fast] : cases) {
        EXPECT_NEAR(spline.GetPositionAlongPath_Accurate(t).x, accurate, 1e-5) << t;
        EXPECT_NEAR(spline.GetPositionAlongPath_Fast(t).x, fast, 1e-5) << t;
    }
}

struct Walker : base::Object {
    Walker()
    {
        path.OnComplete = base::Bind<&Walker::Arrived>(this);
        // (10, 0) comes twice, so Move has to get across a stretch of length 0.
        for (const Vector2 node : {Vector2{0, 0}, Vector2{10, 0}, Vector2{10, 0}, Vector2{10, 10}})
            path.AddNode(node);
    }
    void Arrived() { ++arrivals; }

    Path path;
    int arrivals = 0;
};

TEST(Path, IsWalkedByDistance)
{
    Walker walker;
    Path& path = walker.path;
    EXPECT_EQ(path.Move(5), (Vector2{5, 0}));
    EXPECT_EQ(path.Move(0), (Vector2{5, 0}));
    EXPECT_EQ(path.GetPositionIn(100), (Vector2{10, 10}));
    EXPECT_EQ(path.Move(10), (Vector2{10, 5}));
    EXPECT_FLOAT_EQ(path.PercentAlongPath(), 0.75f);
    EXPECT_EQ(path.Move(5), (Vector2{10, 10}));
    // Standing exactly on the last node isn't the end yet; it takes a move that goes beyond it.
    EXPECT_FALSE(path.Complete);
    EXPECT_EQ(path.Move(1), (Vector2{10, 10}));
    EXPECT_TRUE(path.Complete);
    EXPECT_EQ(walker.arrivals, 1);

    path.AddNode(20, 10);
    path.MovePath({0, 1});
    EXPECT_EQ(path.Move(4), (Vector2{14, 11}));
    path.ResetPosition();
    // Half of the length of 30 is 15, which is (10, 5) before the shift by (0, 1).
    path.SetPercentAlongPath(0.5f);
    EXPECT_EQ(path.Move(0), (Vector2{10, 6}));
}

TEST(Path, GoesOnWhereItsEndSetsOut)
{
    Walker walker;
    Path& path = walker.path;
    // Clear completes an unfinished path, so this one must already count as complete when it calls
    // back, or Clear would call again. The rest of the 100 is dropped, and the new path begins at
    // (9, 9).
    path.OnComplete = base::Bind(&walker, [&path] {
        path.Clear();
        path.AddNode(9, 9);
        path.AddNode(0, 9);
    });
    EXPECT_EQ(path.Move(100), (Vector2{9, 9}));
    EXPECT_EQ(path.Move(2), (Vector2{7, 9}));
}

TEST(Path, CompletesOnceAtTheLatestWhenCleared)
{
    Walker walker;
    walker.path.Clear();
    walker.path.Clear();
    EXPECT_EQ(walker.arrivals, 1);
    EXPECT_FALSE(walker.path.HasPath());
    EXPECT_EQ(walker.path.Move(3), Vector2());
    // There is no length to take a part of, so the answer is not a number, and callers have to ask
    // HasPath first.
    EXPECT_TRUE(std::isnan(walker.path.PercentAlongPath()));
}

}
