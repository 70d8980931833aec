/*
 * Sets up the OpenGL state that the other graphics code relies on, and creates two small shared
 * objects when they are first requested. Start gives the context a nonzero number; Stop and
 * EndFrame do nothing while that number is 0. Stop releases what depends on the context before
 * clearing the number.
 */
#include "platform/graphics/device.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/app/window.h"
#include "platform/graphics/masks.h"
#include "platform/graphics/programs.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/stream.h"

#include <epoxy/gl.h>

#ifdef OSTVARS_SANITIZE
// Keeps libraries loaded in sanitizer builds, so that leaks inside the graphics driver and the desktop's services can
// be recognised and ignored.
extern "C" int dlclose(void*)
{
    // Reports success without unloading, so the leak report can still name the library.
    return 0;
}

extern "C" const char* __lsan_default_suppressions()
{
    return "leak:_dri.so\nleak:libLLVM\nleak:libEGL\nleak:libGLX\nleak:libgallium\nleak:libdbus";
}
#endif

namespace platform
{

std::uint32_t Device::current = 0;
int Device::largestTexture = 0;
bool Device::software = false;
std::uint32_t Device::white = 0;
std::uint32_t Device::levelSampler = 0;

bool Device::Start()
{
    // Keeps counting across restarts, so that an object made in an earlier context can be told
    // from a current one by its number.
    static std::uint32_t started = 0;
    // The version is ten times the major number plus the minor one: 33 is 3.3.
    if (epoxy_gl_version() < 33) {
        base::Log::Error(
            base::Concat("OpenGL 3.3 is needed, there is ", epoxy_gl_version() / 10, ".", epoxy_gl_version() % 10));
        return false;
    }
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    software = renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos
        || renderer.find("SwiftShader") != renderer.npos;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largestTexture);
    // Clamps depth instead of cutting off what lies beyond the near and far planes.
    glEnable(GL_DEPTH_CLAMP);
    // Rows are packed without padding. The default of 4 would misread one-byte pixels in textures
    // whose width isn't a multiple of 4.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    current = ++started;
    base::Log::Info(base::Concat("graphics: ", renderer));
    return true;
}

void Device::Stop()
{
    if (!current)
        return;
    Masks::Drop();
    Programs::Drop();
    Stream::Drop();
    if (white)
        glDeleteTextures(1, &white);
    if (levelSampler)
        glDeleteSamplers(1, &levelSampler);
    // Zero makes White and LevelSampler create new objects in the next context.
    white = levelSampler = 0;
    current = 0;
}

void Device::EndFrame()
{
    if (current)
        Programs::EndFrame();
}

// The first call also leaves the new texture bound to the active texture unit.
std::uint32_t Device::White()
{
    if (!white) {
        const std::uint32_t pixel = ~0u;
        glGenTextures(1, &white);
        glBindTexture(GL_TEXTURE_2D, white);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
        // With a single level the texture is complete without smaller ones.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    }
    return white;
}

// While bound to a unit, a sampler replaces the filter and wrap settings of the texture there, so
// the texture itself needn't change.
std::uint32_t Device::LevelSampler()
{
    if (!levelSampler) {
        glGenSamplers(1, &levelSampler);
        glSamplerParameteri(levelSampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glSamplerParameteri(levelSampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glSamplerParameteri(levelSampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(levelSampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    return levelSampler;
}

void Device::Bind(RenderTexture* target)
{
    // llvmpipe begins a list of drawings with each target, and reuses the first one that is done. More lists would
    // each keep the textures that they drew last, even deleted ones: 60 MB after a blurred dialog.
    if (software)
        glFinish();
    // Framebuffer 0 is the window. The viewport must follow the target, since OpenGL doesn't
    // adjust it when the framebuffer changes.
    glBindFramebuffer(GL_FRAMEBUFFER, target ? target->Framebuffer() : 0);
    if (target)
        glViewport(0, 0, target->Width(), target->Height());
    else
        glViewport(0, 0, Window::Width(), Window::Height());
}

}
