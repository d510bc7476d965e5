/*
 * Packs images onto one page and writes lists of where each ended up. arrange() cuts the images
 * out, merges equal cut-outs, tries a range of page widths with pack() and keeps the cheapest
 * result. It stores each image's box and position in the SheetImage itself, so it has to run
 * before frameList() or partList(), which only print those values.
 */
#include "tools/respack/Sheet.h"

#include <fmt/format.h>
#include <algorithm>
#include <map>
#include <stdexcept>

namespace {

constexpr int kLargestPage = 4096;
constexpr int kMargin = 2;  // on each side, so that filtering meets no neighbour

struct Packed {
    int width = 0, height = 0;
    std::vector<std::pair<int, int>> places;
};

// Skyline packing: each image goes where its top ends highest on the page.
Packed pack(const std::vector<std::pair<int, int>>& sizes, int pageWidth) {
    struct Step {
        int x, y, width;
    };
    // The steps run from left to right and cover the page's width without gaps. Each tells how far
    // down its stretch is filled. No image may be wider than the page, or no step would take it.
    std::vector<Step> skyline{{0, 0, pageWidth}};
    Packed packed{pageWidth, 0, {}};
    for (const auto& [width, height] : sizes) {
        size_t best = skyline.size();
        int bestY = 0;
        for (size_t i = 0; i < skyline.size() && skyline[i].x + width <= pageWidth; ++i) {
            int y = 0;
            // The image rests on the lowest-reaching step beneath it. On a page 10 wide that holds
            // a 6 x 4 and a 4 x 3 image side by side, one 5 wide can only start at x = 0 and lands
            // at y = 4.
            for (size_t j = i; j < skyline.size() && skyline[j].x < skyline[i].x + width; ++j)
                y = std::max(y, skyline[j].y);
            if (best == skyline.size() || y < bestY) best = i, bestY = y;
        }
        const int x = skyline[best].x, end = x + width;
        packed.places.emplace_back(x, bestY);
        packed.height = std::max(packed.height, bestY + height);

        // Steps that end under the new image vanish, and one that sticks out to the right is cut
        // to what remains. The new step then takes their place, which keeps the row sorted and
        // gapless.
        size_t covered = best;
        while (covered < skyline.size() && skyline[covered].x + skyline[covered].width <= end) ++covered;
        if (covered < skyline.size() && skyline[covered].x < end) {
            skyline[covered].width -= end - skyline[covered].x;
            skyline[covered].x = end;
        }
        skyline.erase(skyline.begin() + long(best), skyline.begin() + long(covered));
        skyline.insert(skyline.begin() + long(best), {x, bestY + height, width});
    }
    return packed;
}

// Repeats the edge pixels `edge` times.
void copy(const SheetImage& from, int edge, Image& page) {
    // The edge must not exceed kMargin, or it would write over a neighbour or off the page.
    const Box& box = from.visible;
    for (int y = -edge; y < box.height + edge; ++y)
        for (int x = -edge; x < box.width + edge; ++x)
            page.at(from.x + x, from.y + y) =
                from.image.at(box.x + std::clamp(x, 0, box.width - 1), box.y + std::clamp(y, 0, box.height - 1));
}

}

Image arrange(std::vector<SheetImage>& images, Pack how) {
    // By name, so that the page doesn't depend on the order in which the images came. The pointers
    // taken below rely on the vector staying as it is from here on.
    std::ranges::sort(images, {}, &SheetImage::name);
    std::map<std::pair<int, std::vector<uint32_t>>, size_t> seen;  // cut-out -> index into the distinct ones
    std::vector<size_t> place(images.size());
    std::vector<SheetImage*> distinct;
    for (size_t i = 0; i < images.size(); ++i) {
        SheetImage& image = images[i];
        image.visible =
            how == Pack::Frames ? visibleBox(image.image) : Box{0, 0, image.image.width, image.image.height};
        // Changes colours but no alpha, so the box found just before remains right.
        bleedEdges(image.image);
        std::vector<uint32_t> cut;
        for (int y = 0; y < image.visible.height; ++y) {
            const uint32_t* row = &image.image.at(image.visible.x, image.visible.y + y);
            cut.insert(cut.end(), row, row + image.visible.width);
        }
        // The width is part of the key because the same pixels could form 2 x 3 or 3 x 2; the
        // height follows from their count. A repeated cut-out gets the index of the first one.
        const auto [found, isNew] = seen.try_emplace({image.visible.width, std::move(cut)}, distinct.size());
        place[i] = found->second;
        if (isNew) distinct.push_back(&image);
    }

    std::vector<size_t> order(distinct.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    // Tall images first, then wide ones; equal sizes keep the order of their names.
    std::ranges::stable_sort(order, std::greater{}, [&](size_t i) {
        return std::pair(distinct[i]->visible.height, distinct[i]->visible.width);
    });
    std::vector<std::pair<int, int>> sizes;
    int widest = 1;
    for (const size_t i : order) {
        sizes.emplace_back(distinct[i]->visible.width + 2 * kMargin, distinct[i]->visible.height + 2 * kMargin);
        widest = std::max(widest, sizes.back().first);
    }
    Packed best;
    // Widths are multiples of 4 and grow by about an eighth, but by at least 4: 100 is followed by
    // 112, and 20 by 24. If the widest image exceeds the largest page, no width is tried and the
    // error below is thrown.
    for (int width = (widest + 3) / 4 * 4; width <= kLargestPage; width = std::max(width + 4, width * 9 / 8 / 4 * 4)) {
        Packed packed = pack(sizes, width);
        if (packed.height > kLargestPage) continue;
        const auto cost = [](const Packed& p) {
            // Area plus a penalty for long shapes: 512 x 512 costs 262144, while 1024 x 256 with
            // the same area costs 299008.
            return int64_t(p.width) * p.height + int64_t(p.width - p.height) * (p.width - p.height) / 16;
        };
        if (!best.width || cost(packed) < cost(best)) best = std::move(packed);
    }
    if (!best.width) throw std::runtime_error(fmt::format("its images don't fit on a page of {0} x {0}", kLargestPage));

    // Without any images the packed height is 0, yet the page gets one row.
    Image page(best.width, std::max(best.height, 1));
    for (size_t i = 0; i < order.size(); ++i) {
        SheetImage& image = *distinct[order[i]];
        image.x = best.places[i].first + kMargin, image.y = best.places[i].second + kMargin;
        copy(image, how == Pack::Frames ? 1 : 0, page);
    }
    // Repeated images share the place of the first one but keep their own box, as their clear
    // borders may differ.
    for (size_t i = 0; i < images.size(); ++i) images[i].x = distinct[place[i]]->x, images[i].y = distinct[place[i]]->y;
    return page;
}

std::string xmlText(const std::string& text) {
    std::string result;
    // Enough for text between tags, but not for attribute values, as quotes stay as they are.
    for (const char c : text) result += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    return result;
}

std::string frameList(const std::vector<SheetImage>& images, const std::string& pageFile) {
    std::string list =
        "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n<dict>\n<key>frames</key>\n<dict>\n";
    for (const auto& [name, image, box, x, y] : images) {
        list += fmt::format(
            "<key>{}</key><dict><key>x</key><integer>{}</integer><key>y</key><integer>{}</integer>"
            "<key>w</key><integer>{}</integer><key>h</key><integer>{}</integer>",
            xmlText(name), x, y, box.width, box.height);
        // A trimmed image also gets its full size and the offset of the box's centre from the
        // image's centre, with y pointing up. A box of 40 x 20 at (10, 5) in a 100 x 50 image
        // gives ox = 10 - 30 = -20 and oy = 15 - 5 = 10.
        if (box.width != image.width || box.height != image.height)
            list += fmt::format(
                "<key>ox</key><real>{}</real><key>oy</key><real>{}</real>"
                "<key>fw</key><integer>{}</integer><key>fh</key><integer>{}</integer>",
                box.x + (box.width - image.width) / 2.0, (image.height - box.height) / 2.0 - box.y, image.width,
                image.height);
        list += "</dict>\n";
    }
    return list + fmt::format("</dict>\n<key>texture</key><string>{}</string>\n</dict>\n</plist>\n", pageFile);
}

std::string partList(const std::vector<SheetImage>& images) {
    std::string list;
    for (const auto& [name, image, box, x, y] : images)
        list +=
            fmt::format("{}\n  \"{}\": [{}, {}, {}, {}]", list.empty() ? "" : ",", name, x, y, box.width, box.height);
    return "{" + list + "\n}\n";
}
