/*
 * Builds the program for a look from GLSL text. The looks share a vertex shader, which scales
 * world points into the picture and multiplies the tint by its alpha, and differ in the fragment
 * body put after a common head. makeProgram compiles and links them and looks up the uniforms; a
 * refusal by the driver ends in an exception.
 */
#include "engine/render/Shaders.h"

#include <epoxy/gl.h>

#include <stdexcept>
#include <string>

namespace ravo {

namespace {

const char* const vertexCode = R"(
#version 330 core
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texturePoint;
layout(location = 2) in vec4 color;
uniform vec4 view;
out vec2 point;
out vec4 tint;
void main() {
    gl_Position = vec4(position * view.xy + view.zw, 0, 1);
    point = texturePoint;
    tint = vec4(color.rgb * color.a, color.a);
}
)";

const char* const fragmentHead = R"(
#version 330 core
uniform sampler2D image;
in vec2 point;
in vec4 tint;
out vec4 result;
)";

const char* fragmentBody(Look look) {
    switch (look) {
        case Look::Gray:
            return R"(
void main() {
    vec4 c = texture(image, point) * tint;
    result = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);
}
)";
        // The value across runs from 0 at the lower left to 1.25 at the upper right. The band's
        // centre is at phase * 1.61 - 0.18, so it goes from -0.18 to 1.43 and, reaching 0.18 each
        // way, starts and ends just off the image. The min keeps colours within their alpha.
        case Look::Sweep:
            return R"(
uniform vec2 origin;
uniform vec4 axes;
uniform float phase;
void main() {
    vec4 c = texture(image, point) * tint;
    vec2 d = point - origin;
    // 0..1 across the image, leaning to the right
    float across = dot(d, axes.xy) / dot(axes.xy, axes.xy) + 0.25 * dot(d, axes.zw) / dot(axes.zw, axes.zw);
    float light = 1.0 - smoothstep(0.0, 0.18, abs(across - phase * 1.61 + 0.18));
    result = vec4(min(c.rgb + light * 0.6 * c.a, c.a), c.a);
}
)";
        // A discarded pixel leaves the stencil buffer untouched; alpha equal to the threshold is
        // discarded too.
        case Look::Stencil:
            return R"(
uniform float threshold;
void main() {
    if (texture(image, point).a * tint.a <= threshold) discard;
    result = vec4(1);
}
)";
        default:
            return "void main() { result = texture(image, point) * tint; }";
    }
}

GLuint compile(GLenum kind, const std::string& code) {
    const GLuint shader = glCreateShader(kind);
    const char* text = code.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint ready = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ready);
    if (ready) return shader;
    char error[512] = "";
    glGetShaderInfoLog(shader, sizeof error, nullptr, error);
    throw std::runtime_error(std::string("the graphics driver refuses a shader: ") + error);
}

}

Program makeProgram(Look look) {
    const GLuint vertex = compile(GL_VERTEX_SHADER, vertexCode + 1);
    const GLuint fragment = compile(GL_FRAGMENT_SHADER, std::string(fragmentHead + 1) + fragmentBody(look));
    Program program;
    program.id = glCreateProgram();
    glAttachShader(program.id, vertex);
    glAttachShader(program.id, fragment);
    glLinkProgram(program.id);
    // An attached shader lives on until its program goes, so these can be given up already.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint ready = 0;
    glGetProgramiv(program.id, GL_LINK_STATUS, &ready);
    if (!ready) throw std::runtime_error("the graphics driver can't link a shader");
    // A uniform that this look lacks gives -1, which glUniform calls ignore.
    const auto uniform = [&](const char* name) { return glGetUniformLocation(program.id, name); };
    program.view = uniform("view");
    program.threshold = uniform("threshold");
    program.origin = uniform("origin");
    program.axes = uniform("axes");
    program.phase = uniform("phase");
    return program;
}

}
