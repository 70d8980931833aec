/*
 * Reads animation records, each naming an avatar, and hands the finished sequence to that avatar,
 * which must exist already. An unknown avatar or a failed read ends the load with false, but the
 * sequences of earlier records have then been handed over already.
 */
#include "engine/display/assets/animation_set_loader.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/graphic_factory.h"

namespace engine
{

bool AnimationSetLoader::Read(ByteReader& file)
{
    if (file.Read<std::uint32_t>() < 2)
        return false;
    // A record takes at least 12 bytes, so with 120 bytes left a count of 11 fails before anything
    // is allocated.
    const std::int32_t records = file.ReadCount(12, sizeof(SkeletalAnimationSequenceData));
    for (std::int32_t i = 0; i < records && !file.Failed(); ++i) {
        const std::string avatarName = file.ReadText<std::int16_t>();
        const std::string animation = file.ReadText<std::int16_t>();
        const std::int32_t length = SkeletalAnimationLoader::ReadLength(file);
        const auto sequence = base::New<SkeletalAnimationSequenceData>(base::Concat("avatar_", animation), length);
        for (std::int32_t pieces = file.ReadCount(2, sizeof(SkeletalAnimationPieceSequenceData));
            pieces > 0 && !file.Failed(); --pieces) {
            std::string key = file.ReadText<std::int16_t>();
            // The file gives only the key, so the piece has no bitmap of its own.
            sequence->AddPiece({nullptr, std::move(key)}, SkeletalAnimationLoader::ReadFrames(file, length));
        }
        sequence->AllPiecesAdded();
        AnimationAvatar* avatar = GraphicFactory::Instance().GetAnimationAvatar(avatarName);
        // Checked before the handover, so that an avatar never receives a sequence cut short.
        if (file.Failed() || !avatar)
            return false;
        AnimationSequence* loaded = avatar->SequenceLoaded(animation, sequence);
        // Several animations may come from one graphic, which is listed once.
        if (loaded && std::find(graphicDefs.begin(), graphicDefs.end(), loaded->Source) == graphicDefs.end())
            graphicDefs.push_back(loaded->Source);
    }
    if (graphicDefs.size() > 1)
        base::Log::Error("More than 1 GraphicDef represented in an AnimationSet resource!");
    return !file.Failed();
}

}
