/*
 * Declares graphics types by name, so that headers can refer to them without their definitions.
 */
#pragma once

namespace platform
{

class Camera2D;
class FieldTexture;
class GlyphMesh;
class Material;
class Mesh;
class RenderTexture;
class SceneObject;
class Shader;
class Texture;
class Texture2D;
struct Glyph;
struct Picture;
struct DrawCache;
struct PixelRect;
struct StencilState;
struct TextLook;

}
