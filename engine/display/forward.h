#pragma once

#include "base/forward.h"

#include <cstdint>
#include <string>

namespace engine
{

class AnimationAvatar;
class BakeHandler;
class BasicTintEffect;
class Drawable;
class DrawableButton;
class DrawableEventDispatcher;
class DrawableSettings;
class GraphicDef;
class LiveEffect;
class LiveEffectSet;
class PieceBitmapInfo;
class SimpleSprite;
class SkeletalAnimationClipData;
class SkeletalAnimationControllerBase;
class SkeletalAnimationSequenceData;
class TMPText;
struct BakeInfo;
struct HighlightedText;
struct InheritedProperties;
struct MaskedInfo;
enum class MaskLevel : std::uint8_t;
enum class MaskType : std::uint8_t { Mask, Cutout }; // what is drawn: the inside of the mask, or the outside

// Images of a character's pieces, by the keys that the avatar uses.
using PieceTable = base::Dictionary<std::string, base::Ref<PieceBitmapInfo>>;

}
