/*
 * Turns binary or JSON data into graphics whose clips hold sequences, their pieces and a pose per
 * frame. A binary file starts with the sheet, whose size is needed to turn the pixel boxes of
 * pieces into texture coordinates. Reading is sequential, so the order of the calls is the file
 * format. Errors stay in the reader: loops stop at Failed, and Read reports it at the end. Both
 * formats sort a sequence with AllPiecesAdded before it joins the clip.
 */
#include "engine/display/assets/skeletal_animation_loader.h"

#include "base/text.h"

namespace engine
{

using namespace base::literals;

namespace
{

// Flips y, because boxes count from the top of the sheet: on a sheet of 200 by 100, the box {50,
// 25, 100, 50} gives {0.25, 0.75, 0.5, 0.5}, where 0.75 is the top edge.
base::Rect ToUV(const base::Rect& box, base::Vector2 sheet)
{
    return {box.x / sheet.x, 1 - box.y / sheet.y, box.width / sheet.x, box.height / sheet.y};
}

std::string SequenceKey(std::int32_t number)
{
    return base::Concat("simple_", number);
}

}

SkeletalAnimationLoader::SkeletalAnimationLoader()
    : GraphicLoader({true, 0.75f, [](ByteReader& file) { return ReadSheet(file).pages; }})
{
}

bool SkeletalAnimationLoader::Read(ByteReader& file)
{
    // Only the size is used here, but ReadSheet also moves the reader past the images to the
    // number of characters.
    const base::Vector2 sheetSize = ReadSheet(file).size;
    for (std::int32_t left = file.ReadCount(6, sizeof(GraphicDef)); left > 0 && !file.Failed(); --left) {
        GraphicDef& graphic = AddGraphic(file.ReadText<std::int16_t>());
        graphic.SkelAnim = ReadCharacterExport(file, sheetSize);
    }
    return !file.Failed();
}

SkeletalAnimationLoader::Sheet SkeletalAnimationLoader::ReadSheet(ByteReader& file)
{
    Sheet sheet;
    sheet.size.x = float(file.Read<std::uint32_t>());
    sheet.size.y = float(file.Read<std::uint32_t>());
    // ToUV divides by both sides, so neither may be 0.
    if (sheet.size.x <= 0 || sheet.size.y <= 0)
        file.Fail();
    for (std::int32_t left = file.ReadCount(4); left > 0 && !file.Failed(); --left)
        sheet.pages.push_back(file.Take(file.Read<std::uint32_t>()));
    return sheet;
}

base::Ref<SkeletalAnimationClipData> SkeletalAnimationLoader::ReadCharacterExport(
    ByteReader& file, base::Vector2 sheetSize)
{
    auto clip = base::New<SkeletalAnimationClipData>();
    const std::int32_t sequences = file.ReadCount(8, sizeof(SkeletalAnimationSequenceData));
    for (std::int32_t i = 0; i < sequences && !file.Failed(); ++i) {
        const std::int32_t length = ReadLength(file);
        auto sequence = base::New<SkeletalAnimationSequenceData>(SequenceKey(i), length);
        constexpr std::size_t piece = sizeof(SkeletalAnimationPieceSequenceData) + sizeof(PieceBitmapInfo);
        // 28 bytes are the seven four-byte values that ReadPiece takes.
        for (std::int32_t pieces = file.ReadCount(28, piece); pieces > 0 && !file.Failed(); --pieces) {
            // Read in its own statement, because the image precedes the poses in the file and C++
            // doesn't specify the order in which arguments of one call are evaluated.
            const auto bitmap = ReadPiece(file, sheetSize);
            sequence->AddPiece({bitmap, {}}, ReadFrames(file, length));
        }
        sequence->AllPiecesAdded();
        clip->AddSequence(sequence);
    }
    return clip;
}

base::Ref<PieceBitmapInfo> SkeletalAnimationLoader::ReadPiece(ByteReader& file, base::Vector2 sheetSize)
{
    const auto page = std::int32_t(file.Read<std::uint32_t>());
    std::uint32_t box[4];
    for (std::uint32_t& value : box)
        value = file.Read<std::uint32_t>();
    const auto centerX = float(file.Read<std::int32_t>()), centerY = float(file.Read<std::int32_t>());
    return base::New<PieceBitmapInfo>(page,
        ToUV({float(box[0]), float(box[1]), float(box[2]), float(box[3])}, sheetSize), std::int32_t(box[2]),
        std::int32_t(box[3]), base::Vector2{centerX, centerY});
}

// Frames without visible pieces take no space in the file, so their number needs a limit.
std::int32_t SkeletalAnimationLoader::ReadLength(ByteReader& file)
{
    const auto length = file.Read<std::int32_t>();
    if (length < 0 || length > 1 << 16) // 65,536 frames are about half an hour
        file.Fail();
    return file.Failed() ? 0 : length;
}

std::vector<std::optional<SkeletalAnimationFrameData>> SkeletalAnimationLoader::ReadFrames(
    ByteReader& file, std::int32_t count)
{
    using Frame = std::optional<SkeletalAnimationFrameData>;
    // Each frame has at least its flag in the file, so there can't be more frames than bytes left.
    // This is checked before the vector is allocated.
    if (std::size_t(count) > file.Left() || !file.Allow(std::size_t(count), sizeof(Frame))) {
        file.Fail();
        return {};
    }
    std::vector<std::optional<SkeletalAnimationFrameData>> frames(count);
    for (auto& frame : frames) {
        if (!file.ReadBool())
            continue;
        frame.emplace();
        frame->Depth = std::int32_t(file.Read<std::uint32_t>());
        for (double* value : {&frame->Rotation, &frame->ScaleX, &frame->ScaleY, &frame->X, &frame->Y})
            *value = file.Read<double>();
    }
    return frames;
}

namespace
{

base::Ref<SkeletalAnimationSequenceData> ReadSequence(
    const base::Json& record, std::int32_t number, base::Vector2 sheetSize)
{
    // The length is -1 until a piece is read; a sequence without pieces keeps it.
    auto sequence = base::New<SkeletalAnimationSequenceData>(SequenceKey(number), -1);
    for (const base::Json& piece : record.Items()) {
        const auto value = [&piece](base::Symbol key) { return piece.Read(key, 0.f); };
        const base::Rect box{value("x"_sym), value("y"_sym), value("w"_sym), value("h"_sym)};
        std::vector<std::optional<SkeletalAnimationFrameData>> frames;
        for (const base::Json& frame : piece["sequence"_sym].Items()) {
            const auto number = [&frame](base::Symbol key) { return frame.Read(key, 0.0); };
            frames.emplace_back();
            if (frame.Read("used"_sym, false))
                frames.back() = {frame.Read("z"_sym, 0), number("rot"_sym), number("sx"_sym), number("sy"_sym),
                    number("tx"_sym), number("ty"_sym)};
        }
        // Set before AddPiece, which drops a piece whose number of frames differs from Length.
        sequence->Length = std::int32_t(frames.size());
        sequence->AddPiece(
            {base::New<PieceBitmapInfo>(piece.Read("texture_index"_sym, 0), ToUV(box, sheetSize),
                 std::int32_t(box.width), std::int32_t(box.height), base::Vector2{value("cx"_sym), value("cy"_sym)}),
                {}},
            std::move(frames));
    }
    // The last piece determines the length. Others are hidden after their last frame.
    for (auto& piece : sequence->Pieces) {
        // With pieces of 10 and then 6 frames, Length is 6 and the first piece is cut; in the
        // other order, the shorter one gets 4 empty frames.
        piece.Frames.resize(std::size_t(sequence->Length));
        // In that example, a first pose at frame 8 is gone, and AllPiecesAdded uses FirstFrame as
        // an index.
        if (piece.FirstFrame >= sequence->Length)
            piece.FirstFrame = 0;
    }
    sequence->AllPiecesAdded();
    return sequence;
}

}

bool SkeletalAnimationLoaderJSON::ReadJSON(const base::Json& file)
{
    // Boxes are converted with the size of page 0, so at least one page is needed.
    if (textures.empty())
        return false;
    for (const base::Json& character : file["characters"_sym].Items()) {
        GraphicDef& graphic = AddGraphic(character.Read("name"_sym, std::string()));
        graphic.SkelAnim = base::New<SkeletalAnimationClipData>();
        // Counts anew for each character, so that the keys in a clip start at simple_0, as in
        // binary files.
        std::int32_t number = 0;
        for (const base::Json& sequence : character["sequences"_sym].Items())
            graphic.SkelAnim->AddSequence(ReadSequence(sequence, number++, PageSize(0)));
    }
    return true;
}

}
