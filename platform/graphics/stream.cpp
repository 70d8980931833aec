/*
 * Hands a frame's geometry to OpenGL through one vertex array and three buffers that all streams
 * share. The vectors are filled first, Send uploads them, and then BindLooks and Draw select parts
 * by index. The OpenGL objects are created by the first Send and again by the first one after
 * Drop, so both need a current context.
 */
#include "platform/graphics/stream.h"

#include <epoxy/gl.h>

namespace platform
{

namespace
{

// OpenGL objects of the open window; 0 without one.
GLuint layout = 0, vertexBuffer = 0, indexBuffer = 0, lookBuffer = 0;

void Ensure()
{
    if (layout)
        return;
    glGenVertexArrays(1, &layout);
    glBindVertexArray(layout);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glGenBuffers(1, &lookBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    // The vertex array remembers this binding, so Send doesn't repeat it.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto floats = [](GLuint location, GLint count, std::size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(
            location, count, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    floats(0, 2, offsetof(Vertex, x));
    floats(1, 2, offsetof(Vertex, u));
    floats(2, 4, offsetof(Vertex, r));
    floats(3, 1, offsetof(Vertex, depth));
    glEnableVertexAttribArray(4);
    glVertexAttribIPointer(
        4, 1, GL_UNSIGNED_INT, sizeof(Vertex), reinterpret_cast<const void*>(offsetof(Vertex, mode)));
}

}

void Stream::Clear()
{
    vertices.clear();
    indices.clear();
    looks.clear();
}

void Stream::Send()
{
    Ensure();
    glBindVertexArray(layout);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    // Allocates new storage each time, so the driver needn't wait for draws that still use the old
    // data.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
    glBufferData(
        GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof indices[0]), indices.data(), GL_STREAM_DRAW);
    if (looks.empty())
        return;
    // Shaders read whole blocks.
    looks.resize((looks.size() + LookValues::Most - 1) / LookValues::Most * LookValues::Most);
    glBindBuffer(GL_UNIFORM_BUFFER, lookBuffer);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(looks.size() * sizeof looks[0]), looks.data(), GL_STREAM_DRAW);
}

void Stream::BindLooks(std::uint32_t first) const
{
    // The range must lie inside the buffer, which Send pads to whole blocks, and OpenGL demands an
    // aligned offset. A multiple of LookValues::Most as first stays inside.
    glBindBufferRange(GL_UNIFORM_BUFFER, 0, lookBuffer, GLintptr(first * sizeof looks[0]),
        GLsizeiptr(LookValues::Most * sizeof looks[0]));
}

void Stream::Draw(std::uint32_t firstIndex, std::uint32_t count)
{
    // With an index buffer bound, the pointer is an offset in bytes: index 6 becomes 24.
    glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT,
        reinterpret_cast<const void*>(std::size_t(firstIndex) * sizeof(std::uint32_t)));
}

void Stream::Drop()
{
    if (!layout)
        return;
    glDeleteVertexArrays(1, &layout);
    for (GLuint* buffer : {&vertexBuffer, &indexBuffer, &lookBuffer}) {
        glDeleteBuffers(1, buffer);
        *buffer = 0;
    }
    // Zero makes Ensure create everything anew.
    layout = 0;
}

}
