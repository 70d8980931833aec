// Laying out texts, as every SetText does, and drawing new letters. The baseline walks the same characters.
#include "base/text.h"
#include "platform/text/distance_field.h"
#include "platform/text/fonts.h"
#include "platform/text/text_part.h"

#include <benchmark/benchmark.h>

using namespace platform;

namespace
{

constexpr const char* button = "Recruit Ysvel";
constexpr const char* tooltip = "Increases the damage of all Champions in the column behind the leader by 100%. The "
                                "effect is doubled for every ally who was knocked out in this area.";

base::Ref<TextPart> MakeText(const char* font, float width)
{
    auto text = base::New<TextPart>();
    text->SetFont(Fonts::Instance().Get(font));
    text->Set(&TextPart::Settings::size, 14);
    text->Set(&TextPart::Settings::area, {width, 0});
    return text;
}

// A new text each time, measured at once.
void SetAndMeasure(benchmark::State& state, const char* words)
{
    const auto text = MakeText("ZhavarrBold", 200);
    // The two differ by a full stop, so SetText never receives the text that is already there.
    // Since i is raised before use, the first pass takes the longer one.
    const std::string texts[2] = {words, base::Concat(words, ".")};
    std::size_t i = 0;
    for (auto _ : state) {
        text->SetText(texts[++i & 1]);
        benchmark::DoNotOptimize(text->Bounds());
    }
}
// The first button becomes part of the benchmark's name, the second is the constant passed as
// words.
BENCHMARK_CAPTURE(SetAndMeasure, button, button);
BENCHMARK_CAPTURE(SetAndMeasure, tooltip, tooltip);

// Four line spacings for each of 14 sizes, until a text fits.
void TryAllFonts(benchmark::State& state)
{
    // One iteration is 56 layouts: sizes 36 down to 23, each with spacings 0, -8, -16 and -24.
    // Nothing ends the loops early, so this is the cost of a text that fits only at the very last
    // try, or not at all.
    const auto text = MakeText("ZhavarrBold", 200);
    text->SetText(tooltip);
    for (auto _ : state)
        for (int size = 36; size > 22; --size)
            for (int spacing = 0; spacing > -32; spacing -= 8) {
                text->Set(&TextPart::Settings::size, float(size));
                text->Set(&TextPart::Settings::lineSpacing, float(spacing));
                benchmark::DoNotOptimize(text->Bounds());
            }
}
BENCHMARK(TryAllFonts)->Unit(benchmark::kMicrosecond);

// The alphabet on its first use.
void DrawLetters(benchmark::State& state, const char* font, char32_t first)
{
    for (auto _ : state) {
        state.PauseTiming();
        // Without this, only the first iteration would meet letters that are new. The face has to
        // be fetched again afterwards, because the Fonts instance it came from is gone; all of
        // that happens while the clock is paused.
        base::AnySingleton::DropAll();
        base::Object::Sweep();
        FontFace* face = Fonts::Instance().Get(font);
        state.ResumeTiming();
        // Covers a to z for the Latin font and U+4E00 to U+4E19 for the Chinese one. Looking a
        // letter up is timed along with drawing it.
        for (char32_t c = first; c < first + 26; ++c) {
            const FontFace::Letter& letter = face->Find(c);
            letter.file->Draw(*letter.letter);
        }
    }
}
BENCHMARK_CAPTURE(DrawLetters, latin, "ZhavarrBold", U'a')->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawLetters, chinese, "NotoSansBold", U'\u4E00')->Unit(benchmark::kMillisecond);

void Baseline_ReadCharacters(benchmark::State& state)
{
    const std::string_view text = tooltip;
    // The loop has no step of its own: NextCharacter moves the position on by as many bytes as the
    // character takes.
    for (auto _ : state)
        for (std::size_t at = 0; at < text.size();)
            benchmark::DoNotOptimize(base::NextCharacter(text, at));
}
BENCHMARK(Baseline_ReadCharacters);

}

BENCHMARK_MAIN();
