// A display tree of 10,000 nodes: what a pass costs, with and without drawing. The baseline walks as many numbers.
#include "bench/ten_thousand.h"
#include "engine/app/frame.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/sprite_sequence_def.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/scroll/scroll_pane_vh_recycling.h"

using engine::Drawable;

namespace
{

constexpr int groups = 100, nodes = 99; // and each group itself

// Boxes in groups; so many of each hundred play.
struct Tree {
    explicit Tree(int playing)
    {
        const auto sequence = base::New<engine::SpriteSequenceDef>();
        for (int frame = 0; frame < 10; ++frame)
            sequence->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 10, 10}, 1);
        root = base::New<Drawable>();
        Drawable::SetRoot(root);
        for (int i = 0; i < groups; ++i) {
            const auto group = base::New<Drawable>();
            root->addChild(group);
            for (int j = 0; j < nodes; ++j) {
                const auto node = base::New<Drawable>();
                node->Sprite().AddSequence(sequence);
                node->SetPosition({float(j), float(i)});
                group->addChild(node);
                if (j < playing)
                    node->gotoAndPlay(0);
                all.push_back(node);
            }
        }
    }
    ~Tree() { base::AnySingleton::DropAll(); }

    base::Ref<Drawable> root;
    std::vector<base::Ref<Drawable>> all;
};

void Passes(benchmark::State& state, int playing, bool draws)
{
    const Tree tree(playing);
    engine::RunPass({0, 0});
    for (auto _ : state)
        engine::RunPass({1.f / 60, 1.f / 60, draws});
}

void PassThatIsNotDrawn(benchmark::State& state)
{
    Passes(state, 10, false);
}
BENCHMARK(PassThatIsNotDrawn)->Unit(benchmark::kMicrosecond);

void PassThatIsDrawn(benchmark::State& state)
{
    Passes(state, 10, true);
}
BENCHMARK(PassThatIsDrawn)->Unit(benchmark::kMicrosecond);

void PassWhereAllMove(benchmark::State& state)
{
    const Tree tree(0);
    float x = 0;
    for (auto _ : state) {
        x += 0.5f;
        for (const auto& node : tree.all)
            node->SetXYUnrounded(x, 0);
        engine::RunPass({1.f / 60, 1.f / 60});
    }
}
BENCHMARK(PassWhereAllMove)->Unit(benchmark::kMicrosecond);

void NewOrder(benchmark::State& state)
{
    const Tree tree(0);
    for (auto _ : state) {
        tree.root->setChildIndex(tree.root->getChildAt(0), groups);
        engine::RunPass({1.f / 60, 1.f / 60});
    }
}
BENCHMARK(NewOrder)->Unit(benchmark::kMicrosecond);

// 200 pictures of small parts of the tree.
void NodesWithEffects(benchmark::State& state)
{
    engine::EngineSettings::Instance().ScreenWidth = engine::EngineSettings::Instance().ScreenHeight = 200;
    const Tree tree(0);
    for (std::size_t i = 0; i < tree.all.size(); i += tree.all.size() / 200) {
        tree.all[i]->Sprite().SetAsBox(10, 10);
        tree.all[i]->AddLiveEffect(base::New<engine::HighlightEffect>());
    }
    for (auto _ : state)
        Drawable::DoDrawableUpdate(1.f / 60, 1.f / 60, false, true);
}
BENCHMARK(NodesWithEffects)->Unit(benchmark::kMicrosecond);

// 10,000 children that show one graphic.
void DestroyChildren(benchmark::State& state)
{
    const auto graphic = base::New<engine::GraphicDef>();
    graphic->SetLoaded();
    const auto parent = base::New<Drawable>();
    for (auto _ : state) {
        state.PauseTiming();
        base::Object::Sweep();
        for (int i = 0; i < groups * groups; ++i)
            parent->addChild(base::New<Drawable>(graphic.Get()));
        state.ResumeTiming();
        parent->DestroyChildren();
    }
}
BENCHMARK(DestroyChildren)->Unit(benchmark::kMicrosecond);

// 10,000 children of one node come and go, at either end.
void Children(benchmark::State& state)
{
    const Tree tree(0);
    const auto parent = base::New<Drawable>();
    for (auto _ : state) {
        for (const auto& node : tree.all)
            parent->addChildAt(node, 0);
        for (Drawable* child : parent->GetAllChildren())
            parent->removeChild(child);
    }
}
BENCHMARK(Children)->Unit(benchmark::kMicrosecond);

// A frame of a list of 5,000 entries that moves.
void ScrollingList(benchmark::State& state)
{
    using Pane = engine::ScrollPaneVHRecycling<int>;
    const Tree tree(0);
    const auto pane = base::New<Pane>();
    tree.root->addChild(pane);
    pane->Init(600);
    std::vector<base::Ref<Drawable>> spare(50);
    for (base::Ref<Drawable>& row : spare)
        row = base::New<Drawable>();
    const auto lend = base::Bind(pane, [&](const int&) {
        base::Ref<Drawable> row = std::move(spare.back());
        spare.pop_back();
        return row;
    });
    const auto takeBack = base::Bind(pane, [&](Drawable* row) { spare.emplace_back(row); });
    for (int i = 0; i < 5000; ++i)
        pane->AddItem(base::New<Pane::Item>(i, 300, 30, lend, takeBack));
    for (auto _ : state) {
        if (pane->ScrollPercent >= 1)
            pane->ScrollToPercent(0, true);
        pane->SetScrollVelocity(2000);
        engine::RunPass({1.f / 60, 1.f / 60});
    }
    pane->ClearPane();
}
BENCHMARK(ScrollingList)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
