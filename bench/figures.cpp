// A battle's figures: ten heroes of twenty pieces from two textures, thirty monsters of one. What a pass costs that
// isn't drawn, and one that is. In most passes somebody begins another movement. The baseline is a tree without
// figures.
#include "engine/app/frame.h"
#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"

#include <benchmark/benchmark.h>

using engine::Drawable;

namespace
{

constexpr int heroes = 10, monsters = 30, pieces = 20, frames = 24;

base::Ref<engine::GraphicDef> Figure(int textures)
{
    const auto graphic = base::New<engine::GraphicDef>();
    graphic->SkelAnim = base::New<engine::SkeletalAnimationClipData>();
    for (int number = 0; number < 4; ++number) {
        const auto sequence = base::New<engine::SkeletalAnimationSequenceData>("simple", frames);
        for (int i = 0; i < pieces; ++i) {
            const auto bitmap = base::New<engine::PieceBitmapInfo>(
                -1 - i % textures, base::Rect{0, 1, 0.1f, 0.1f}, 10, 10, base::Vector2{5, 5});
            std::vector<std::optional<engine::SkeletalAnimationFrameData>> poses;
            for (int frame = 0; frame < frames; ++frame)
                poses.push_back({{i, frame * 0.1, 1, 1, double(i), double(frame)}});
            sequence->AddPiece({bitmap, {}}, poses);
        }
        sequence->AllPiecesAdded();
        graphic->SkelAnim->AddSequence(sequence);
    }
    graphic->SetLoaded();
    return graphic;
}

struct Battle {
    explicit Battle(bool withFigures)
    {
        root = base::New<Drawable>();
        Drawable::SetRoot(root);
        const auto hero = Figure(2), monster = Figure(1);
        for (int i = 0; i < heroes + monsters && withFigures; ++i) {
            all.push_back(base::New<Drawable>(i < heroes ? hero.Get() : monster.Get()));
            root->addChild(all.back());
            all.back()->SetFrameEvent(1, 12, [](Drawable& node) { benchmark::DoNotOptimize(&node); });
            all.back()->gotoAndPlay(i % frames);
        }
    }
    ~Battle() { base::AnySingleton::DropAll(); }

    void Pass(bool draws)
    {
        if (!all.empty()) {
            Drawable& next = *all[std::size_t(++passes) % all.size()];
            next.SetSequence(next.GetSequence() == 0 ? 1 : 0);
        }
        engine::RunPass({0.2f, 0, draws});
    }

    base::Ref<Drawable> root;
    std::vector<base::Ref<Drawable>> all;
    int passes = 0;
};

void Passes(benchmark::State& state, bool withFigures, bool draws)
{
    Battle battle(withFigures);
    battle.Pass(true);
    for (auto _ : state)
        battle.Pass(draws);
}

void Baseline_Empty(benchmark::State& state)
{
    Passes(state, false, false);
}
BENCHMARK(Baseline_Empty);

void PassThatIsNotDrawn(benchmark::State& state)
{
    Passes(state, true, false);
}
BENCHMARK(PassThatIsNotDrawn);

void PassThatIsDrawn(benchmark::State& state)
{
    Passes(state, true, true);
}
BENCHMARK(PassThatIsDrawn);

// Places and heights of monsters, asked in every pass.
void BoundsInAPassThatIsNotDrawn(benchmark::State& state)
{
    Battle battle(true);
    battle.Pass(true);
    for (auto _ : state) {
        battle.Pass(false);
        for (int i = heroes; i < heroes + monsters; ++i)
            benchmark::DoNotOptimize(battle.all[std::size_t(i)]->GetBounds());
    }
}
BENCHMARK(BoundsInAPassThatIsNotDrawn);

// A character comes on the screen, as another one goes.
void AnotherHero(benchmark::State& state)
{
    Battle battle(false);
    const auto one = Figure(2), other = Figure(2);
    const auto node = base::New<Drawable>();
    battle.root->addChild(node);
    for (auto _ : state) {
        node->SetGraphicDef(node->Graphic() == one ? other : one);
        battle.Pass(true);
    }
}
BENCHMARK(AnotherHero)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
