/*
 * Collects drawing as a sequence of runs over one shared stream, then joins neighbouring runs into
 * fewer draw calls. Continue and AddLook are used while the stream is filled; Plan follows when it
 * is complete. The order of runs is kept throughout, so what covers what doesn't change. Plan
 * appends its calls and alters vertices, so Clear must come before the next round.
 */
#include "platform/graphics/batch.h"

namespace platform
{

void Batches::Clear()
{
    stream.Clear();
    runs.clear();
    calls.clear();
    lookBlock = 0;
}

// Only the last run can be continued, as joining an earlier one would change the order. A run with
// an effect always stands alone.
Batches::Run& Batches::Continue(Texture* texture, std::uint32_t features, const DrawState& state, Material* effect)
{
    if (!runs.empty() && !effect) {
        Run& last = runs.back();
        // Letters number their looks within a block, and a run knows just one block. AddLook must
        // therefore come before Continue, so that the run records the right one.
        const bool letters = features & Programs::Letters;
        if (last.texture == texture && !last.effect && last.state == state
            && bool(last.features & Programs::Letters) == letters && (!letters || last.firstLook == lookBlock)) {
            last.features |= features;
            return last;
        }
    }
    Run& run = runs.emplace_back();
    run.firstVertex = std::uint32_t(stream.vertices.size());
    run.firstIndex = std::uint32_t(stream.indices.size());
    run.texture = texture;
    run.features = features;
    run.state = state;
    run.effect = effect;
    run.firstLook = lookBlock;
    return run;
}

// Returns the position within the current block, reusing a look whose bytes are equal.
std::uint32_t Batches::AddLook(const LookValues& look)
{
    std::vector<LookValues>& looks = stream.looks;
    for (std::size_t i = looks.size(); i-- > lookBlock;)
        if (std::memcmp(&looks[i], &look, sizeof look) == 0)
            return std::uint32_t(i) - lookBlock;
    // A full block starts the next one: if Most were 4, the fifth look would set lookBlock to 4
    // and return 0.
    if (looks.size() - lookBlock == LookValues::Most)
        lookBlock = std::uint32_t(looks.size());
    looks.push_back(look);
    return std::uint32_t(looks.size()) - 1 - lookBlock;
}

const std::vector<Batches::Call>& Batches::Plan(float smallRun)
{
    bool open = false; // whether the last call has room for more textures
    for (std::size_t i = 0; i < runs.size(); ++i) {
        const Run& run = runs[i];
        if (run.indexCount == 0)
            continue;
        const bool small = !run.effect && !run.state.isMask && run.pixels <= smallRun;
        // A call without letters can accept letters from any block and takes over their block
        // below; two runs of letters must agree.
        if (small && open && calls.back().state == run.state
            && (!(run.features & Programs::Letters) || !(calls.back().features & Programs::Letters)
                || calls.back().firstLook == run.firstLook)) {
            Call& call = calls.back();
            const auto end = call.textures.begin() + call.textureCount;
            auto slot = std::find(call.textures.begin(), end, run.texture);
            if (slot != end || call.textureCount < int(call.textures.size())) {
                if (slot == end) {
                    *slot = run.texture;
                    ++call.textureCount;
                }
                if (run.features & Programs::Letters)
                    call.firstLook = run.firstLook;
                call.features |= run.features;
                // Raising the count is enough, since the indices of this run directly follow those
                // of the call.
                call.indexCount += run.indexCount;
                // The texture's slot is merged into each vertex of the run, so those bits of
                // `mode` must still be unset. For slot 2, a run from vertex 40 with the next run
                // at 52 marks 40 to 51. Slot 0 needs no change.
                const std::uint32_t number(slot - call.textures.begin());
                const std::size_t last = i + 1 < runs.size() ? runs[i + 1].firstVertex : stream.vertices.size();
                for (std::size_t v = run.firstVertex; number > 0 && v < last; ++v)
                    stream.vertices[v].mode |= number;
                continue;
            }
        }
        Call& call = calls.emplace_back();
        call.firstIndex = run.firstIndex;
        call.indexCount = run.indexCount;
        call.features = run.features;
        call.firstLook = run.firstLook;
        call.textures[0] = run.texture;
        call.textureCount = 1;
        call.effect = run.effect;
        call.state = run.state;
        // A large run, a mask or an effect accepts no followers, so the next run begins another
        // call.
        open = small;
    }
    // Chosen once the counts are final: 3 textures need Slots4, 5 need Slots8, and a single one
    // needs no flag.
    for (Call& call : calls)
        if (call.textureCount > 1)
            call.features |= call.textureCount <= 2 ? Programs::Slots2
                : call.textureCount <= 4            ? Programs::Slots4
                                                    : Programs::Slots8;
    return calls;
}

}
