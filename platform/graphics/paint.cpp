/*
 * Turns batched calls into OpenGL draw calls. Begin prepares a target and its blending; Draw then
 * chooses textures, program and uniforms for each call, either from an effect material or from the
 * call's feature bits. Draw leaves the blending as it finds it, which lets Masks combine shapes
 * with a blend equation of its own. Fill needs no Begin: it binds its target and draws one
 * rectangle over all of it.
 */
#include "platform/graphics/paint.h"

#include "platform/graphics/device.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/shader.h"

#include <epoxy/gl.h>

namespace platform
{

namespace
{

void Switch(GLenum what, bool on)
{
    if (on)
        glEnable(what);
    else
        glDisable(what);
}

// Smaller texture levels are only enabled where needed: they make software rendering a fifth slower.
void BindTexture(int slot, Texture* texture, bool small = false)
{
    const bool hasLevels = texture && texture->GetFilter() == Texture::Filter::Trilinear;
    // Sampler 0 means that the texture's own filter settings apply.
    glBindSampler(GLuint(slot), small && hasLevels ? Device::LevelSampler() : 0);
    glActiveTexture(GL_TEXTURE0 + GLenum(slot)); // first, since creating a texture also binds it
    glBindTexture(GL_TEXTURE_2D, texture ? texture->Handle() : Device::White());
}

void SetState(const DrawState& state)
{
    // OpenGL writes no depth while the test is off, so it is also on for calls that always pass
    // but have to leave their depth behind.
    Switch(GL_DEPTH_TEST, state.depth != DrawState::Depth::Off);
    glDepthFunc(state.depth == DrawState::Depth::LeaveCovered ? GL_LESS : GL_ALWAYS);
}

void UseEffect(Material& material, Texture* main)
{
    const Shader& shader = *material.GetShader();
    const ShaderProgram& program = Programs::Get(shader);
    // Slot 0 belongs to the main texture. The others follow in the order of the shader's
    // properties, and a missing one is replaced by the main texture.
    int slot = 1;
    for (const Shader::Property& p : shader.Properties())
        if (p.isTexture) {
            Texture* texture = material.GetTexture(p.name);
            BindTexture(slot++, texture ? texture : main);
        }
    BindTexture(0, main);
    glUseProgram(program.id);
    if (program.texel >= 0) {
        // The size of a texture's pixel in texture coordinates, times its pixels per unit: 200
        // pixels wide with 100 per unit gives 0.5. Without a texture it is 1.
        const float unit = main ? main->PixelsPerUnit : 1;
        glUniform2f(program.texel, main ? unit / float(main->Width()) : 1, main ? unit / float(main->Height()) : 1);
    }
    // The program's locations are indexed like the shader's properties, textures included. A
    // negative location means that there is no such uniform to set.
    for (std::size_t i = 0; i < shader.Properties().size(); ++i)
        if (!shader.Properties()[i].isTexture && program.properties[i] >= 0)
            glUniform4fv(program.properties[i], 1, material.GetVector(shader.Properties()[i].name).data());
}

}

void Paint::Begin(RenderTexture* target, Camera2D::Clear clear, const base::Color& background)
{
    Device::Bind(target);
    Switch(GL_BLEND, true);
    // Colours arrive already multiplied by alpha, so the source isn't scaled again. The background
    // is multiplied below for the same reason: red 1 with alpha 0.5 is cleared to 0.5.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (clear == Camera2D::Clear::Nothing)
        return;
    glClearColor(background.r * background.a, background.g * background.a, background.b * background.a, background.a);
    glClear(GL_DEPTH_BUFFER_BIT | GL_COLOR_BUFFER_BIT);
}

void Paint::Draw(
    const Batches& batches, const Batches::Call& call, const std::array<float, 4>& view, const MaskCover& mask)
{
    SetState(call.state);
    const ShaderProgram* program = nullptr;
    if (call.effect) {
        UseEffect(*call.effect, call.textures[0]);
        program = &Programs::Get(*call.effect->GetShader());
    } else {
        for (int slot = 0; slot < call.textureCount; ++slot)
            BindTexture(slot, call.textures[std::size_t(slot)], call.features & Programs::Small);
        // Masking and depth are separate program variants, so calls without them don't pay for
        // them. Effects have no such variants and ignore the mask.
        program = &Programs::Get(call.features | (mask.texture ? std::uint32_t(Programs::Masked) : 0u)
            | (call.state.depth != DrawState::Depth::Off ? std::uint32_t(Programs::Depth) : 0u));
        glUseProgram(program->id);
        if (mask.texture) {
            glActiveTexture(GL_TEXTURE0 + Programs::MaskSlot);
            glBindTexture(GL_TEXTURE_2D, mask.texture);
            glUniform4f(program->maskArea, mask.x, mask.y, mask.width, mask.height);
            glUniform1f(program->cutout, mask.cutout);
        }
        if (call.features & Programs::Letters)
            batches.stream.BindLooks(call.firstLook);
    }
    // Uniforms go to the program in use, so this has to follow glUseProgram in both branches.
    glUniform4fv(program->view, 1, view.data());
    Stream::Draw(call.firstIndex, call.indexCount);
}

void Paint::Fill(RenderTexture& target, Texture& from, Material* material)
{
    static Stream whole;
    whole.Clear();
    const std::uint32_t mode = material ? (material->GetState().greyscale ? Vertex::Greyscale : 0)
            | (material->GetState().highlight ? Vertex::Highlight : 0)
                                        : 0;
    // The corners already span -1 to 1, OpenGL's whole range, and are paired with texture
    // coordinates 0 to 1. The view below therefore neither scales nor moves them.
    whole.vertices = {{-1, 1, 0, 1, 1, 1, 1, 1, 0, mode}, {-1, -1, 0, 0, 1, 1, 1, 1, 0, mode},
        {1, -1, 1, 0, 1, 1, 1, 1, 0, mode}, {1, 1, 1, 1, 1, 1, 1, 1, 0, mode}};
    whole.indices = {0, 3, 1, 3, 2, 1};
    Device::Bind(&target);
    SetState({});
    // Transparent pixels must replace what was there. Blending stays off afterwards until Begin
    // turns it on.
    Switch(GL_BLEND, false);
    const ShaderProgram* program = nullptr;
    // Materials of other kinds contribute only greyscale and highlight, through the vertices'
    // mode; their shader isn't used.
    if (material && material->GetShader()->GetKind() == Shader::Kind::Effect) {
        UseEffect(*material, &from);
        program = &Programs::Get(*material->GetShader());
    } else {
        BindTexture(0, &from);
        program = &Programs::Get(Programs::Sprites | (mode ? std::uint32_t(Programs::Shades) : 0u));
        glUseProgram(program->id);
    }
    const float everything[4] = {1, 1, 0, 0};
    glUniform4fv(program->view, 1, everything);
    whole.Send();
    Stream::Draw(0, 6);
}

}
