/*
 * Walks the same records in two ways: FindPages collects the images, and Read turns each named
 * entry into a graphic with its frame sequences. Both pass callbacks to ForEachRecord, one for
 * images and one for entries. Frames refer to their image by number, so the order of the pages
 * must stay that of the file. An entry holds one clip or a list of slots, and ReadCachedMovieClip
 * reads the clips of both.
 */
#include "engine/display/assets/cached_clip_loader.h"

#include "engine/display/assets/sprite_sheet_loader.h"

namespace engine
{

namespace
{

// Reads images and named entries, which come in any order.
template <class Picture, class Entry>
void ForEachRecord(ByteReader& file, Picture onPicture, Entry onEntry)
{
    // Each pass reads at least four bytes or fails, so the loop also ends with damaged input.
    while (file.Left() > 0 && !file.Failed()) {
        const auto kind = file.Read<std::int32_t>();
        if (kind == 1) {
            onPicture(file.Take(std::size_t(file.ReadCount())));
        } else if (kind == 0) {
            const std::string name = file.ReadText<std::int16_t>();
            onEntry(name, file.Take(std::size_t(file.ReadCount())));
        }
    }
}

}

std::vector<base::Bytes> CachedClipLoader::FindPages(ByteReader& file)
{
    std::vector<base::Bytes> pages;
    ForEachRecord(file, [&](base::Bytes page) { pages.push_back(page); }, [](const std::string&, base::Bytes) { });
    return pages;
}

bool CachedClipLoader::Read(ByteReader& file)
{
    bool sound = true;
    ForEachRecord(
        file, [](base::Bytes) { },
        [&](const std::string& entryName, base::Bytes data) {
            if (!file.Allow(1, sizeof(GraphicDef)))
                return;
            GraphicDef& graphic = AddGraphic("");
            graphic.SetName(entryName);
            // A separate reader keeps an entry within its own bytes. A broken entry makes the
            // result false, but the next ones are still read.
            ByteReader entry(data);
            const auto kind = entry.Read<std::int32_t>();
            if (kind == 1)
                graphic.Sequences.push_back(ReadCachedMovieClip(entry));
            // An empty slot is just a zero of four bytes, hence the least size.
            if (kind == 0)
                for (std::int32_t left = entry.ReadCount(4); left > 0 && !entry.Failed(); --left)
                    if (entry.Read<std::int32_t>() != 0) {
                        entry.Take(4);
                        graphic.Sequences.push_back(ReadCachedMovieClip(entry));
                    }
            sound = sound && !entry.Failed();
        });
    return sound;
}

base::Ref<SpriteSequenceDef> CachedClipLoader::ReadCachedMovieClip(ByteReader& clip) const
{
    auto sequence = base::New<SpriteSequenceDef>();
    clip.Take(5 * 8 + 4 + 1 + 4); // unused fields, like the layers
    // The shortest frame takes 5 bytes: a flag for no center and a page of -1.
    const std::int32_t frames = clip.ReadCount(5);
    for (std::int32_t layers = clip.ReadCount(6); layers > 0 && !clip.Failed(); --layers) {
        clip.ReadText<std::int16_t>();
        clip.Take(std::size_t(clip.ReadCount(4 + 6 * 8)) * (4 + 6 * 8));
    }
    for (std::int32_t i = 0; i < frames && !clip.Failed(); ++i) {
        base::Vector2 center;
        if (clip.ReadBool()) {
            const auto x = clip.Read<double>(), y = clip.Read<double>();
            center = {float(-x), float(-y)};
        }
        const auto page = clip.Read<std::int32_t>();
        // Such a frame has no box in the file, so the next frame starts here.
        if (page == -1)
            continue;
        double box[4];
        for (double& value : box)
            value = clip.Read<double>();
        if (!AddSheetFrame(
                *sequence, page, PageSize(page), {float(box[0]), float(box[1]), float(box[2]), float(box[3])}, center))
            clip.Fail();
    }
    return sequence;
}

}
