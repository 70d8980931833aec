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
enum class MaskType : std::uint8_t { Mask, Cutout }; // drawn inside the mask, or outside it

// What a character looks like: its pieces by the keys that its avatar moves.
using PieceTable = base::Dictionary<std::string, base::Ref<PieceBitmapInfo>>;

}
