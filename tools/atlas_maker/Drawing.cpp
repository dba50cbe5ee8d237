/*
 * Turns an SVG file into pixels of @2x with librsvg and cairo, along with the size, scale, borders
 * and visible part that an atlas needs. LoadSharedParts comes first and gives the body of the
 * shared file as text. Draw inserts that text behind the root tag of a drawing, so that the
 * drawing can refer to the shared definitions, then parses, renders and trims it. Problems found
 * in a file go through Fail, which puts the path before the reason.
 */
#include "Drawing.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <string_view>

namespace {

using Handle = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;

[[noreturn]] void Fail(const std::filesystem::path& file, const std::string& reason) {
    throw std::runtime_error(file.string() + ": " + reason);
}

std::string ReadText(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) Fail(file, "cannot be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

// Gives the index just behind the root tag, where the shared parts can go in. A missing tag and an
// unclosed one both end as npos, so one check serves for the two.
size_t EndOfRootTag(const std::filesystem::path& file, const std::string& svg) {
    size_t root = svg.find("<svg");
    size_t end = root == std::string::npos ? root : svg.find('>', root);
    if (end == std::string::npos) Fail(file, "has no <svg> element");
    return end + 1;
}

// An absent attribute and an empty one both give an empty string, which Draw takes as not set. For
// data-scale="2" it skips the 10 letters of the name and the 2 signs after it, then reads up to
// the next quote.
std::string Attribute(const std::string& tag, const std::string& name) {
    size_t start = tag.find(name + "=\"");
    if (start == std::string::npos) return "";
    start += name.size() + 2;
    return tag.substr(start, tag.find('"', start) - start);
}

Handle Parse(const std::filesystem::path& file, const std::string& svg) {
    GError* error = nullptr;
    Handle handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error),
                  g_object_unref);
    if (!handle) {
        // Copied, because the error that owns the message is freed before Fail throws.
        std::string reason = error->message;
        g_error_free(error);
        Fail(file, reason);
    }
    return handle;
}

// A name that both define would quietly mean the shared part.
void CheckNames(const std::filesystem::path& file, const std::string& svg, const std::string& sharedParts) {
    // The space in front keeps out attributes that merely end in id, such as data-id. The
    // definition is compared with both of its quotes, so id="a" isn't found in id="ab", and its
    // leading space also parts the words of the message.
    constexpr std::string_view mark = " id=\"";
    for (size_t start = svg.find(mark); start != std::string::npos; start = svg.find(mark, start + 1)) {
        std::string definition = svg.substr(start, svg.find('"', start + mark.size()) + 1 - start);
        if (sharedParts.find(definition) != std::string::npos)
            Fail(file, "defines" + definition + ", which shared.svg has already");
    }
}

// Rounds the size at @1x, raises it to at least 1 and doubles it, so that it can be halved without
// a rest: 10.4 gives 20 pixels and 0.2 gives 2.
int EvenPixels(float units) { return 2 * std::max(1, int(std::lround(units))); }

Pixels Render(const std::filesystem::path& file, RsvgHandle* handle, int width, int height) {
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);
    // The viewport covers the whole surface and librsvg scales the drawing to it, which is how
    // data-scale takes effect.
    RsvgRectangle viewport{0, 0, double(width), double(height)};
    if (!rsvg_handle_render_document(handle, context.get(), &viewport, nullptr)) Fail(file, "cannot be drawn");
    // Cairo asks for a flush before the pixels are read directly.
    cairo_surface_flush(surface.get());

    Pixels pixels{width, height};
    const unsigned char* bytes = cairo_image_surface_get_data(surface.get());
    // A row may take more bytes than its pixels need, so rows are found by the stride and not by
    // the width.
    int stride = cairo_image_surface_get_stride(surface.get());
    for (int y = 0; y < height; y++) {
        auto row = reinterpret_cast<const uint32_t*>(bytes + size_t(y) * stride);
        for (int x = 0; x < width; x++) {
            uint32_t argb = row[x];
            // Cairo's pixels have blue in the lowest byte and Pixels has red there. Alpha and
            // green stay and the other two change places: 0xff102030 becomes 0xff302010. The
            // colours remain multiplied by alpha.
            pixels.At(x, y) = (argb & 0xff00ff00) | (argb >> 16 & 0xff) | (argb & 0xff) << 16;
        }
    }
    return pixels;
}

// The visible part with one clear pixel of @1x around it, for soft edges.
PixelRect VisiblePart(const Pixels& pixels) {
    // right and bottom lie one past the last visible pixel, so a right of 0 at the end means that
    // none was found.
    int left = pixels.width, top = pixels.height, right = 0, bottom = 0;
    for (int y = 0; y < pixels.height; y++) {
        for (int x = 0; x < pixels.width; x++) {
            // An alpha of 1 out of 255 counts as clear.
            if (pixels.At(x, y) >> 24 < 2) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    }
    if (right == 0) return {};
    // Each edge moves out by at least 2 pixels, goes on to an even number and is held inside the
    // picture: a left of 7 becomes 4 and a right of 21 becomes 24. Even edges fall on whole pixels
    // of @1x. The mask rounds negative numbers down as well, so a left of 1 gives -2 and then 0.
    left = std::max(0, (left - 2) & ~1);
    top = std::max(0, (top - 2) & ~1);
    right = std::min(pixels.width, (right + 3) & ~1);
    bottom = std::min(pixels.height, (bottom + 3) & ~1);
    return {left, top, right - left, bottom - top};
}

// The part must lie inside the picture and must not be empty; Draw refuses an empty one before it
// calls this.
Pixels Cut(const Pixels& whole, const PixelRect& part) {
    Pixels result{part.width, part.height};
    for (int y = 0; y < part.height; y++) {
        std::copy_n(&whole.data[size_t(part.y + y) * whole.width + part.x], part.width, &result.At(0, y));
    }
    return result;
}

}  // namespace

std::string LoadSharedParts(const std::filesystem::path& file) {
    std::string svg = ReadText(file);
    // Parsed only for its errors, so that a broken shared file is reported under its own name and
    // not under that of the first drawing.
    Parse(file, svg);
    size_t start = EndOfRootTag(file, svg);
    std::string parts = svg.substr(start, svg.rfind("</svg>") - start);
    // On one line they leave the line numbers in error messages about the drawings right.
    std::replace(parts.begin(), parts.end(), '\n', ' ');
    return parts;
}

Drawing Draw(const std::filesystem::path& file, const std::string& sharedParts) {
    std::string svg = ReadText(file);
    CheckNames(file, svg, sharedParts);
    size_t body = EndOfRootTag(file, svg);
    // Attributes are looked up in the root tag alone, so the same names on elements further inside
    // don't count.
    std::string root = svg.substr(0, body);
    Handle handle = Parse(file, svg.insert(body, sharedParts));

    Drawing drawing;
    drawing.name = file.stem().string();
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height) || width <= 0 || height <= 0) {
        Fail(file, "needs a width and a height in pixels");
    }
    drawing.width = float(width);
    drawing.height = float(height);
    if (std::string scale = Attribute(root, "data-scale"); !scale.empty()) {
        // The negated form also refuses nan, which sscanf accepts as a number. Without the
        // attribute, the scale keeps the value that Drawing starts with.
        if (std::sscanf(scale.c_str(), "%f", &drawing.scale) != 1 || !(drawing.scale > 0 && drawing.scale <= 4)) {
            Fail(file, "data-scale must be a number above 0 and up to 4, not \"" + scale + "\"");
        }
    }
    if (std::string slice = Attribute(root, "data-slice"); !slice.empty()) {
        // The names refer to the new value inside drawing.slice, so sscanf writes straight into
        // it. Borders may meet but not overlap: 10 4 10 4 just fits a picture of 20 by 8.
        auto& [left, top, right, bottom] = drawing.slice.emplace();
        if (std::sscanf(slice.c_str(), "%f %f %f %f", &left, &top, &right, &bottom) != 4 ||
            left + right > drawing.width || top + bottom > drawing.height) {
            Fail(file, "data-slice must be four borders that fit into the picture, not \"" + slice + "\"");
        }
    }

    drawing.pixels = Render(file, handle.get(), EvenPixels(drawing.width * drawing.scale),
                            EvenPixels(drawing.height * drawing.scale));
    drawing.trim = {0, 0, drawing.pixels.width, drawing.pixels.height};
    PixelRect visible = VisiblePart(drawing.pixels);
    if (visible.width == 0) Fail(file, "draws nothing");
    // The borders of a sliced picture are measured from its full size, so it keeps its clear
    // margins and a trim that covers everything.
    if (!drawing.slice) {
        drawing.pixels = Cut(drawing.pixels, visible);
        drawing.trim = visible;
    }
    return drawing;
}
