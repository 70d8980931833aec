#pragma once

namespace engine
{

class BakeHandler;
class Drawable;
class DrawableEventDispatcher;
class GraphicDef;
class LiveEffect;
class LiveEffectSet;
class PieceBitmapInfo;
class SimpleSprite;
class SkeletalAnimationClipData;
class SkeletalAnimationControllerBase;
class TMPText;
struct BakeInfo;
struct DrawableSettings;
struct MaskedInfo;
enum class MaskLevel : std::uint8_t;
enum class MaskType : std::uint8_t;

}
