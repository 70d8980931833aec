/*
 * Gathers the size variants that share a name and picks among them. Definitions come in through a
 * record, a placeholder or a loaded file, and Merge matches them by size, so that a size has one
 * definition in the set. After a merge, ShareRecord fills in variants that lack a record, and Sort
 * restores the order on which GetDefaultSize relies. Merging also raises events and registers
 * textures with the factory.
 */
#include "engine/display/graphic_def_name_set.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/display/assets/texture_manager.h"
#include "engine/display/graphic_factory.h"

namespace engine
{

using namespace base::literals;

void GraphicDefNameSet::ReadData(const base::Json& record)
{
    std::vector<SizingInfo> sizes;
    if (const auto* listed = record["export_params"_sym]["available_sizes"_sym].AsList())
        for (const base::Json& entry : *listed) {
            // "default" gives a default size and "128x64" a variant of 128 by 64; other texts are
            // skipped. If nothing usable remains, one default size is made, so the list below has
            // a first element.
            const std::string text = entry.To(std::string());
            const auto parts = base::Split(text, "x");
            if (text == "default") {
                sizes.emplace_back();
            } else if (parts.size() == 2) {
                const auto width = base::ParseInteger(parts[0]), height = base::ParseInteger(parts[1]);
                if (width && height)
                    sizes.push_back({false, false, base::ToInt32(double(*width)), base::ToInt32(double(*height))});
            }
        }
    if (sizes.empty())
        sizes.emplace_back();
    std::vector<base::Ref<GraphicDef>> definitions;
    for (const SizingInfo& size : sizes) {
        definitions.push_back(base::New<GraphicDef>());
        definitions.back()->Size = size;
        definitions.back()->ReadData(record);
    }
    Name = definitions.front()->Name();
    MergeDefs(definitions);
}

namespace
{

// Sizes that only the file names are loaded again from where the others are.
void ShareRecord(std::span<const base::Ref<GraphicDef>> sizes)
{
    // A type or an asset id shows that a record was read. Without one, a variant has no loader to
    // choose, so it takes the record and the id of the first variant that has them.
    const auto isRecorded
        = [](const auto& size) { return size->Type != GraphicDef::ExportType::None || size->AssetID != 0; };
    const auto recorded = std::ranges::find_if(sizes, isRecorded);
    if (recorded == sizes.end())
        return;
    for (const auto& size : sizes)
        if (!isRecorded(size)) {
            size->TakeRecord(**recorded);
            size->ID = (*recorded)->ID;
        }
}

}

void GraphicDefNameSet::MergeDef(GraphicDef* definition)
{
    Merge(definition);
    ShareRecord(Defs);
    Sort();
}

void GraphicDefNameSet::MergeDefs(std::span<const base::Ref<GraphicDef>> definitions)
{
    for (const auto& definition : definitions)
        Merge(definition);
    ShareRecord(Defs);
    Sort();
}

namespace
{

void AppendGlyphs(GraphicDef& to, const GraphicDef& from)
{
    // Merge has checked that both are fonts, so both have a first sequence. Frames and lists are
    // extended in the same order, that of the added font.
    for (std::int32_t frame = 0; frame < from.Sequences[0]->Length; ++frame)
        if (!to.Sequences[0]->AddFrameCopy(*from.Sequences[0], frame))
            return;
    for (const base::Symbol key : {"codepoints"_sym, "advances"_sym})
        if (const auto* more = from.AdditionalData[key].AsList()) {
            base::Json all = to.AdditionalData[key];
            for (const base::Json& entry : *more)
                all.Append(entry);
            to.AdditionalData.Set(key, std::move(all));
        }
    GraphicFactory::Instance().OnFontGlyphsAdded(to);
}

void TakeContent(GraphicDef& to, GraphicDef& from)
{
    // Additional data is merged even into a loaded definition, and the newer value wins where a
    // key exists in both.
    if (const auto* more = from.AdditionalData.AsDictionary())
        for (const auto& [key, value] : *more)
            to.AdditionalData.Set(key.Text(), value);
    if (to.SceneElements.empty())
        to.SceneElements = from.SceneElements;
    if (to.Size.Default && to.Size.Width == -1 && to.Size.Height == -1)
        to.Size = from.Size;
    // Contents in use are not exchanged. Otherwise the sequences or the clip are shared with the
    // other definition by reference, and SetLoaded informs the users.
    if (to.IsLoaded())
        return;
    if (from.SkelAnim)
        to.SkelAnim = from.SkelAnim;
    else if (!from.AnimationSetPieces.IsEmpty())
        to.AnimationSetPieces = from.AnimationSetPieces;
    else
        to.Sequences = from.Sequences;
    to.SetLoaded();
}

}

void GraphicDefNameSet::Merge(GraphicDef* definition)
{
    GraphicFactory& factory = GraphicFactory::Instance();
    // Becomes the definition that stays in the set: the new one if its size is new or if it
    // replaces a placeholder, otherwise the existing one.
    base::Ref<GraphicDef> member = definition;
    const auto known = std::find_if(
        Defs.begin(), Defs.end(), [&](const auto& other) { return other->Size.SizeEquals(definition->Size); });
    if (known == Defs.end()) {
        Defs.push_back(member);
    } else {
        GraphicDef& existing = **known;
        if (definition->ID > 0 && existing.ID < 1)
            existing.ID = definition->ID;
        // A definition with neither type, asset id nor contents is a placeholder, made because
        // somebody asked before the graphic was known.
        const bool real = existing.Type != GraphicDef::ExportType::None || existing.AssetID != 0 || existing.IsLoaded();
        if (!real) {
            // Nodes that use the placeholder are informed and look up the graphic again.
            const base::Ref<GraphicDef> placeholder = *known;
            *known = member;
            placeholder->ReplacedBy(*definition);
        } else {
            member = &existing;
            // Packaged graphics get the address of their file, so that they can be loaded again after unloading.
            if (existing.Type == GraphicDef::ExportType::None && definition->Type != GraphicDef::ExportType::None)
                existing.TakeRecord(*definition);
            if (definition->IsLoaded() && existing.IsFont() && definition->IsFont())
                AppendGlyphs(existing, *definition);
            else if (definition->IsLoaded())
                TakeContent(existing, *definition);
        }
    }
    // If the existing definition kept its own contents, the textures of the new one are not shown
    // by it and must not be registered for it. Textures that the factory does not have are
    // skipped.
    const base::Set<std::int32_t> shown = member->TextureIDs();
    for (const std::int32_t id : definition->TextureIDs())
        if (platform::Texture* texture = factory.GetTextureByID(id); texture && shown.Contains(id))
            factory.AddToTextureLookup(texture, *member);
}

void GraphicDefNameSet::Sort()
{
    std::stable_sort(Defs.begin(), Defs.end(), [](const auto& a, const auto& b) {
        if (a->Size.Default != b->Size.Default)
            return a->Size.Default;
        // Larger variants come first. The product is computed in 64 bits, since 65536 x 65536 does
        // not fit into 32.
        return std::int64_t(a->Size.Width) * a->Size.Height > std::int64_t(b->Size.Width) * b->Size.Height;
    });
}

GraphicDef* GraphicDefNameSet::GetBestSize(std::int32_t width, std::int32_t height) const
{
    if (width == -1 || height == -1)
        return nullptr;
    // Prefers scaling down to scaling up.
    const auto cost = [](double have, double want) {
        // Being twice too large costs 2, being half the wanted size costs 5 / 0.5 = 10. For
        // 100x100, a variant of 128x128 scores 1.28 * 1.28 = 1.64 and one of 64x64 scores 7.81 *
        // 7.81 = 61, so the larger is taken.
        const double ratio = have / want;
        return ratio > 0 && ratio < 1 ? 5 / ratio : ratio;
    };
    GraphicDef* best = nullptr;
    double least = 0;
    for (const auto& definition : Defs) {
        const SizingInfo& size = definition->Size;
        if (size.Width == -1 || size.Height == -1)
            continue;
        if (size.PriorityOverride)
            return definition;
        const double score = cost(size.Width, width) * cost(size.Height, height);
        // On equal scores the earlier variant stays, which is the larger one among those that are
        // not the default.
        if (!best || score < least) {
            best = definition;
            least = score;
        }
    }
    return best;
}

}
