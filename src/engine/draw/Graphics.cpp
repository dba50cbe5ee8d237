/*
 * Draws a stream of quads with one vertex buffer, one fixed index buffer and a shader for pictures
 * and letters alike. SetVertices comes first: it makes what a new context lacks, chooses the
 * program and the blending, and uploads the corners. SetShade and DrawQuads then rely on that
 * state, the latter moving the attribute pointers along where 16-bit indices don't reach. While
 * paint is counted, a second program takes the place of the first, and MeanPaint reads the result
 * back from the pixels.
 */
#include "engine/draw/Graphics.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"

namespace {

// Position takes 8 bytes, the place in the texture 4, colour 4 and effect 4. The offsets in
// PointTo and the corners handed to SetVertices must agree with this.
constexpr std::size_t vertexBytes = 20;
constexpr std::size_t quadsPerCall = 65536 / 4;  // as many as 16-bit indices reach

// Positions arrive in clip space already, so there is no matrix to set. The colour is multiplied
// by its alpha here to match the textures.
constexpr const char* vertexShader = R"(
attribute vec2 position;
attribute vec2 place;
attribute vec4 color;
attribute vec4 effect;
varying mediump vec2 uv;
varying lowp vec4 tint;
varying lowp vec4 mixture;
void main() {
    uv = place;
    tint = vec4(color.rgb * color.a, color.a);
    mixture = effect;
    gl_Position = vec4(position, 0.0, 1.0);
})";

// Textures hold colours multiplied by alpha, so one blend rule serves plain and additive drawing:
// what adds light covers nothing.
constexpr const char* fragmentShader = R"(
precision mediump float;
uniform sampler2D image;
uniform vec4 shade;
varying mediump vec2 uv;
varying lowp vec4 tint;
varying lowp vec4 mixture;
vec4 Shaded(vec3 rgb, float alpha) { return vec4(rgb * shade.a + shade.rgb * alpha, alpha); }
void main() {
    vec4 texel = texture2D(image, uv);
    if (mixture.w > 0.5) {
        float ink = clamp((texel.a - mixture.x) * mixture.y * 64.0 + 0.5, 0.0, 1.0);
        gl_FragColor = Shaded(tint.rgb * ink, tint.a * ink * (1.0 - mixture.z));
        return;
    }
    float light = dot(texel.rgb, vec3(0.299, 0.587, 0.114));
    vec3 rgb = mix(texel.rgb, vec3(light), mixture.x);
    rgb = mix(rgb, vec3(texel.a), mixture.y);
    gl_FragColor = Shaded(rgb * tint.rgb, texel.a * tint.a * (1.0 - mixture.z));
})";

// Each painting adds one step of an 8-bit channel, given the additive blending that Prepare sets.
// Pixels stop at 255.
constexpr const char* countingShader = R"(
precision mediump float;
void main() { gl_FragColor = vec4(1.0 / 255.0); }
)";

unsigned program = 0;
unsigned countingProgram = 0;
int shadePlace = 0;
bool counts = false;
std::size_t vertexBytesHeld = 0;
unsigned vertices = 0;
unsigned indices = 0;
// The context that the programs and buffers belong to.
int madeFor = 0;

unsigned Compile(unsigned kind, const char* source) {
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled) {
        char reason[512] = {};
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        Log::Error("The shader does not compile: ", reason);
    }
    return shader;
}

unsigned MakeProgram(const char* colors) {
    const unsigned made = glCreateProgram();
    glAttachShader(made, Compile(GL_VERTEX_SHADER, vertexShader));
    glAttachShader(made, Compile(GL_FRAGMENT_SHADER, colors));
    constexpr const char* attributes[] = {"position", "place", "color", "effect"};
    // Locations take effect only when linking, so they are bound before it. Both programs thus
    // share the numbers that Prepare enables and PointTo fills.
    for (unsigned i = 0; i < 4; ++i) glBindAttribLocation(made, i, attributes[i]);
    glLinkProgram(made);
    return made;
}

// Every quad is the triangles 0 1 2 and 0 2 3.
void MakeIndices() {
    std::vector<std::uint16_t> corners;
    corners.reserve(quadsPerCall * 6);
    for (std::size_t quad = 0; quad < quadsPerCall; ++quad) {
        for (const std::size_t corner : {0, 1, 2, 0, 2, 3}) {
            // Quad 1 gives 4 5 6 4 6 7. The last quad, 16383, ends at corner 65535, the largest
            // number that 16 bits hold.
            corners.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
        }
    }
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * 2), corners.data(), GL_STATIC_DRAW);
}

// A new window has a new context, in which nothing of the old one is left.
void Prepare() {
    if (madeFor != Window::ContextNumber()) {
        madeFor = Window::ContextNumber();
        program = MakeProgram(fragmentShader);
        shadePlace = glGetUniformLocation(program, "shade");
        // Forgets the old context's program; a new one is made once counting needs it.
        countingProgram = 0;
        MakeIndices();
        glGenBuffers(1, &vertices);
    }
    if (counts && !countingProgram) countingProgram = MakeProgram(countingShader);
    glUseProgram(counts ? countingProgram : program);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    for (unsigned i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
    glEnable(GL_BLEND);
    // Colours are multiplied by alpha beforehand, so the source counts in full. Counting adds up
    // and lets nothing cover what lies below.
    glBlendFunc(GL_ONE, counts ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
}

// ES 2 can't add a base to the indices, so the pointers themselves move: from quad 16384 on they
// begin at byte 16384 * 4 * 20 = 1310720. Whole numbers are normalized, so 65535 in a texture
// coordinate means 1.
void PointTo(std::size_t firstQuad) {
    const auto at = [firstQuad](std::size_t offset) {
        return reinterpret_cast<const void*>(firstQuad * 4 * vertexBytes + offset);
    };
    constexpr int stride = vertexBytes;
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, stride, at(0));
    glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, GL_TRUE, stride, at(8));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, at(12));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, at(16));
}

// The quad that index 0 stands for at present. It must change together with the pointers, or
// DrawQuads draws the wrong corners.
std::size_t pointedTo = 0;

}  // namespace

namespace Graphics {

void FitWindow() {
    const Vec2 size = Window::Size();
    glViewport(0, 0, static_cast<int>(size.x), static_cast<int>(size.y));
}

void Fill(Color color) {
    // Counts must start from zero, whatever the ground's colour.
    if (counts) color = {0, 0, 0, 0};
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void SetVertices(const void* corners, std::size_t bytes) {
    Prepare();
    vertexBytesHeld = bytes;
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes), corners, GL_STREAM_DRAW);
    // New corners begin at quad 0, wherever the last drawing left the pointers.
    pointedTo = 0;
    PointTo(0);
}

void DrawQuads(unsigned texture, std::size_t first, std::size_t count) {
    glBindTexture(GL_TEXTURE_2D, texture);
    while (count > 0) {
        // A range may cross the reach of the indices: 1000 quads from 16000 on, pointed to 0, are
        // drawn as 384, then the pointers move to 16384 for the other 616.
        if (first < pointedTo || first >= pointedTo + quadsPerCall) {
            pointedTo = first;
            PointTo(first);
        }
        const std::size_t now = std::min(count, pointedTo + quadsPerCall - first);
        // The offset is in bytes: six indices of two bytes for each quad since the one pointed to.
        glDrawElements(GL_TRIANGLES, static_cast<int>(now * 6), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>((first - pointedTo) * 6 * 2));
        first += now;
        count -= now;
    }
}

// The uniform belongs to the program in use, so SetVertices must have run before. It starts as
// zeros, which turns all colours black; black with alpha 1 leaves them as they are. The counting
// program has no shade.
void SetShade(Color shade) {
    if (!counts) glUniform4f(shadePlace, shade.r, shade.g, shade.b, shade.a);
}

void DrawInto(unsigned texture, Vec2 size, const std::function<void()>& draw) {
    int window = 0;
    unsigned target = 0;
    // The window's framebuffer isn't number 0 on every platform, so the bound one is asked for and
    // put back. This also lets calls nest.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);
    glGenFramebuffers(1, &target);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glViewport(0, 0, static_cast<int>(size.x), static_cast<int>(size.y));
    draw();
    // The viewport keeps the texture's size; FitWindow has to follow before drawing into the
    // window again.
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(window));
    glDeleteFramebuffers(1, &target);
}

// Fill heeds this at once, but the program and the blending change only with the next SetVertices.
void CountPaint(bool isCounting) { counts = isCounting; }

// All channels hold the same count, so only red is summed. There are four bytes to a pixel, hence
// the factor: two pixels painted 3 and 1 times give 4 * 4 / 8 = 2.
float MeanPaint() {
    const auto width = static_cast<int>(Window::Size().x);
    const auto height = static_cast<int>(Window::Size().y);
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    double sum = 0;
    for (std::size_t i = 0; i < pixels.size(); i += 4) sum += pixels[i];
    return static_cast<float>(sum * 4 / static_cast<double>(pixels.size()));
}

int MemoryInMegabytes() {
    constexpr unsigned ownKilobytes = 0x9047;  // GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    // Without a current context there is no list of extensions.
    if (!extensions) return 0;
    // The query is an error where the extension is missing, so the device's own figure is used
    // there.
    if (std::string_view(extensions).find("GL_NVX_gpu_memory_info") == std::string_view::npos)
        return Device::MemoryInMegabytes();
    int kilobytes = 0;
    glGetIntegerv(ownKilobytes, &kilobytes);
    return kilobytes / 1024;
}

std::size_t HeldBytes() { return vertexBytesHeld + quadsPerCall * 6 * sizeof(std::uint16_t); }

void SetClip(int x, int y, int width, int height, float share) {
    // Fractions are cut off: at a share of 0.5 a width of 51 becomes 25.
    const auto scaled = [share](int pixels) { return static_cast<int>(static_cast<float>(pixels) * share); };
    glEnable(GL_SCISSOR_TEST);
    glScissor(scaled(x), scaled(y), scaled(width), scaled(height));
}

void ClearClip() { glDisable(GL_SCISSOR_TEST); }

}  // namespace Graphics
