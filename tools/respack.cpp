// respack SOURCE TARGET [FONTMAKER [CACHE]]: makes what the client reads of the packages' drawings. docs/resources.md.
//
// Only what changed is made again: TARGET/.built holds a key for each output, taken from everything that goes into it.

#include "tools/respack/Cache.h"
#include "tools/respack/Image.h"
#include "tools/respack/Named.h"
#include "tools/respack/Panel.h"
#include "tools/respack/Sheet.h"

#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>
#include <algorithm>
#include <atomic>
#include <fstream>
#include <iostream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;

extern char** environ;

namespace {

enum class Form : uint8_t { Picture, Sheet, Skeleton, Font };

struct Drawing {
    std::string name;    ///< what the client calls the image
    std::string origin;  ///< for messages
    std::string svg;
};

// One thing to make, with all its files. plan() fills in the upper part; images, left and failed
// belong to make(). The atomics keep it from being copied or moved, so it is built in place in
// _outputs and passed on by pointer.
struct Output {
    Form form = Form::Picture;
    std::string path;  ///< without extension
    std::string text;  ///< a font's description, a skeleton's bones
    std::vector<Drawing> drawings;
    uint64_t key = 0;

    std::vector<SheetImage> images;
    // Drawings not yet finished; the thread that brings it to 0 puts the output together.
    std::atomic<size_t> left = 0;
    // While this is set, writeList() leaves the output out, so the next run makes it again.
    std::atomic<bool> failed = false;

    std::vector<std::string> files() const {
        if (form == Form::Picture) return {path + ".png"};
        if (form == Form::Skeleton) return {path + ".png", path + ".atlas", path + ".json"};
        return {path + ".png", path + (form == Form::Sheet ? ".plist" : ".fnt")};
    }
};

std::string readFile(const fs::path& path) {
    std::stringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return std::move(bytes).str();
}

// Flushing here makes a full disk show up as an exception; the stream's destructor would swallow
// the error.
void writeFile(const fs::path& path, const std::string& bytes) {
    if (!(std::ofstream(path, std::ios::binary) << bytes).flush()) throw std::runtime_error("can't be written");
}

// FNV-1a, with the length mixed in at the end. Calls are chained through the seed, and the length
// keeps "ab" then "c" apart from "a" then "bc".
uint64_t hash(std::string_view bytes, uint64_t seed) {
    for (const char c : bytes) seed = (seed ^ uint8_t(c)) * 0x100000001b3;
    return (seed ^ bytes.size()) * 0x100000001b3;
}

// Takes off one extension only, so double ones need two calls: "a/x.font.json" becomes "a/x.font",
// then "a/x".
std::string stem(const std::string& path) { return path.substr(0, path.rfind('.')); }

class Packer {
public:
    Packer(fs::path source, fs::path target, fs::path fontmaker, fs::path cache)
        : _source(std::move(source)),
          _target(std::move(target)),
          _fontmaker(std::move(fontmaker)),
          _cache(std::move(cache)) {}

    // The steps build on each other and can't be swapped. A fault in a single output doesn't end
    // the run: the others are still made and listed, and the result is 1.
    int run() {
        scan();
        plan();
        const auto changed = forgetChanged();
        make(changed);
        finish(changed);
        for (const std::string& fault : _faults) std::cerr << "respack: " << fault << '\n';
        return _faults.empty() ? 0 : 1;
    }

private:
    void scan() {
        _inputs.push_back(_source);
        for (const auto& entry : fs::recursive_directory_iterator(_source)) {
            const std::string path = entry.path().lexically_relative(_source);
            // Folders count as inputs as well, because a new or deleted file shows only in its
            // folder's time.
            if (entry.is_directory()) _inputs.push_back(entry.path());
            // Kept under the name of the image, not of the drawing: "a/b.svg" is found as
            // "a/b.png".
            if (path.ends_with(".svg")) _svgs[stem(path) + ".png"] = readFile(entry.path());
            if (path.ends_with(".font.json")) _fonts[stem(stem(path))] = readFile(entry.path());
            if (path.ends_with(".ttf") || path.ends_with(".otf")) _typefaces.insert(entry.path());
            if (path.ends_with(".sheet.json")) readSheet(stem(stem(path)), entry.path());
            if (isSkeleton(path)) _skeletons[stem(path)] = readFile(entry.path());
            if (path.ends_with(".svg") || path.ends_with(".font.json") || path.ends_with(".sheet.json") ||
                isSkeleton(path))
                _inputs.push_back(entry.path());
        }
        _named = readNamedImages(_source);
        _inputs.insert(_inputs.end(), _named.read.begin(), _named.read.end());
        _faults.insert(_faults.end(), _named.faults.begin(), _named.faults.end());
    }

    static bool isSkeleton(const std::string& path) {
        return path.ends_with("/spine.json") || (path.ends_with(".json") && path.find("/spines") != std::string::npos);
    }

    // The file holds a list of folders whose images go on this sheet. The sheet is noted before
    // parsing, so a broken file is a fault but its folder is still known as one with a
    // ".sheet.json".
    void readSheet(const std::string& sheet, const fs::path& file) {
        try {
            _sheets.insert(sheet);
            for (const std::string folder : nlohmann::json::parse(std::ifstream(file))) _sheetOfFolder[folder] = sheet;
        } catch (const nlohmann::json::exception& fault) {
            _faults.push_back(file.string() + ": " + fault.what());
        }
    }

    // The sheet that an image lies on, or none: an override table says so, or a ".sheet.json", or the folder's name.
    std::string sheetOf(const std::string& image) const {
        if (const auto named = _named.frames.find(image); named != _named.frames.end() && !named->second.sheet.empty())
            return named->second.sheet;
        // Climbs from the image's folder outwards, and the first folder that decides wins.
        for (size_t end = image.rfind('/'); end != std::string::npos && end > 0; end = image.rfind('/', end - 1)) {
            const std::string folder = image.substr(0, end);
            if (const auto found = _sheetOfFolder.find(folder); found != _sheetOfFolder.end()) return found->second;
            // A folder beside a ".sheet.json" of its name doesn't become a sheet just by that
            // name. Unless a list has claimed it, the climb ends and its images stay single
            // pictures.
            if (_sheets.contains(folder)) return {};
            // Each folder directly in a "textures" folder is a sheet: "x/textures/icons/a.png"
            // lies on "x/textures/icons".
            if (_named.sheets.contains(folder) || folder.substr(0, folder.rfind('/')).ends_with("/textures"))
                return folder;
        }
        return {};
    }

    void plan() {
        // Sheets from the tables are entered first, so they are made even if no drawing ends up on
        // them.
        for (const std::string& sheet : _named.sheets) output(Form::Sheet, sheet);
        std::set<std::string> skeletonFolders;
        for (const auto& [path, bones] : _skeletons) {
            const std::string& folder = *skeletonFolders.insert(path.substr(0, path.rfind('/') + 1)).first;
            Output& made = output(Form::Skeleton, path);
            made.text = bones;
            // The map is sorted, so the drawings under a folder form one unbroken run from
            // lower_bound() on. Their names lose the folder and the extension. Two skeletons in
            // one folder each get all of its drawings.
            for (auto svg = _svgs.lower_bound(folder); svg != _svgs.end() && svg->first.starts_with(folder); ++svg)
                made.drawings.push_back(
                    {stem(svg->first.substr(folder.size())), stem(svg->first) + ".svg", svg->second});
        }
        for (const auto& [image, svg] : _svgs) {
            // These are already among the skeleton's parts.
            if (skeletonFolders.contains(image.substr(0, image.rfind('/') + 1))) continue;
            const std::string sheet = sheetOf(image);
            output(sheet.empty() ? Form::Picture : Form::Sheet, sheet.empty() ? stem(image) : sheet)
                .drawings.push_back({image, stem(image) + ".svg", svg});
        }
        for (const auto& [image, named] : _named.frames) {
            const std::string sheet = sheetOf(image);
            if (!_svgs.contains(image))
                standIn(sheet.empty() ? Form::Picture : Form::Sheet, sheet.empty() ? stem(image) : sheet, image, named);
        }
        // Has to follow the loops above: only a name that no output has taken yet gets a picture
        // of its own.
        for (const auto& [image, named] : _named.files)
            if (!_outputs.contains(stem(image))) standIn(Form::Picture, stem(image), image, named);
        for (const auto& [path, description] : _fonts) output(Form::Font, path).text = description;

        // This program's own bytes go into every key, so a rebuilt tool makes everything again.
        const uint64_t tool = hash(readFile("/proc/self/exe"), 0xcbf29ce484222325);
        uint64_t fontTool = _fontmaker.empty() ? 0 : hash(readFile(_fontmaker), tool);
        // The set is sorted by path, which keeps the key the same from run to run. One changed
        // typeface makes every font anew, since it isn't known here which font uses it.
        for (const fs::path& typeface : _typefaces) fontTool = hash(readFile(typeface), fontTool);
        for (auto& [path, made] : _outputs) {
            // Path, text, and each drawing's name and content all count, so a renamed image makes
            // its sheet anew even if no drawing changed.
            made.key = hash(made.text, hash(path, made.form == Form::Font ? fontTool : tool));
            for (const Drawing& drawing : made.drawings) made.key = hash(drawing.svg, hash(drawing.name, made.key));
        }
    }

    // Finds or makes the output with this name; the first caller sets the form. A second form
    // would overwrite the first one's files: "a/b.font.json" and a single "a/b.svg" both make
    // "a/b.png". The exception isn't caught in plan(), so it ends the whole run before anything is
    // written.
    Output& output(Form form, const std::string& path) {
        const auto [entry, isNew] = _outputs.try_emplace(path);
        Output& made = entry->second;
        if (isNew) made.form = form, made.path = path;
        if (made.form != form) throw std::runtime_error(path + ": two different things would have this name");
        return made;
    }

    void standIn(Form form, const std::string& path, const std::string& image, const NamedImage& named) {
        // Takes the image's own drawing if there is one, then the one that the table names, and at
        // last a plain panel of the right size. Only the last case is reported as undrawn. The
        // first arises when an image is drawn for a sheet but also wanted as a file.
        const auto drawn = _svgs.find(_svgs.contains(image) ? image : named.standIn);
        if (drawn == _svgs.end()) _undrawn.push_back(fmt::format("{} {}x{}", image, named.width, named.height));
        output(form, path)
            .drawings.push_back(
                {image, image, drawn == _svgs.end() ? panelDrawing(image, named.width, named.height) : drawn->second});
    }

    // Whatever is made anew is struck off the list first: a run that is cut short leaves nothing that looks finished.
    std::vector<Output*> forgetChanged() {
        std::map<std::string, uint64_t> built;
        std::ifstream list(_target / ".built");
        // Each line is a key in hex, one space and a path. Only the first space splits, so paths
        // may contain spaces. Without a list nothing is known, and everything counts as changed.
        for (std::string path, key; std::getline(list, key, ' ') && std::getline(list, path);)
            built[path] = std::stoull(key, nullptr, 16);
        std::vector<Output*> changed;
        for (auto& [path, made] : _outputs)
            for (const std::string& file : made.files()) {
                const auto known = built.find(file);
                const bool fresh = known != built.end() && known->second == made.key && fs::exists(_target / file);
                // Struck off once an output claims it; what remains at the end are files that
                // nothing makes any more.
                if (known != built.end()) built.erase(known);
                // One missing or outdated file makes the whole output anew. Its files come one
                // after the other, so looking at the last entry is enough to avoid adding it
                // twice.
                if (!fresh && (changed.empty() || changed.back() != &made)) changed.push_back(&made);
            }
        for (Output* made : changed) made->failed = true;  // until it is made
        fs::create_directories(_target);
        // Before the deletions below, for two reasons: the list no longer names what is about to
        // go, and .built itself keeps the target from being empty, so the climb that removes empty
        // folders stops there.
        writeList();
        for (const auto& [file, key] : built) {
            fs::remove(_target / file);
            for (fs::path folder = (_target / file).parent_path(); fs::exists(folder) && fs::is_empty(folder);
                 folder = folder.parent_path())
                fs::remove(folder);
        }
        return changed;
    }

    void writeList() const {
        std::string list;
        for (const auto& [path, made] : _outputs)
            if (!made.failed)
                for (const std::string& file : made.files()) list += fmt::format("{:016x} {}\n", made.key, file);
        writeFile(_target / ".built", list);
    }

    // Each drawing is a task of its own; whoever ends the last one of an output puts it together.
    void make(const std::vector<Output*>& changed) {
        std::vector<std::pair<Output*, size_t>> tasks;
        for (Output* made : changed) {
            // Cleared again after forgetChanged(). An output restored from the cache gets no tasks
            // and counts as made from here on.
            made->failed = false;
            fs::create_directories((_target / made->path).parent_path());
            if (_cache.restore(made->key, made->files(), _target)) continue;
            // Sized before any thread starts, so that each one can fill its own element without a
            // lock.
            made->images.resize(made->drawings.size());
            // A font has no drawings but needs one task all the same, as assembling happens at the
            // end of a task. That task skips the drawing, because index 0 isn't below 0.
            made->left = std::max<size_t>(made->drawings.size(), 1);
            for (size_t i = 0; i < made->left; ++i) tasks.emplace_back(made, i);
        }
        std::atomic<size_t> next = 0;
        const auto work = [&] {
            for (size_t i; (i = next++) < tasks.size();) {
                const auto [made, index] = tasks[i];
                if (index < made->drawings.size())
                    attempt(*made, made->drawings[index].origin, [&] { draw(*made, index); });
                // The counter goes down even after a failed drawing, otherwise the last task
                // couldn't be told. A single failure leaves the output unassembled.
                if (--made->left == 0 && !made->failed) attempt(*made, made->path, [&] { assemble(*made); });
            }
        };
        std::vector<std::jthread> workers;
        // Starts at 1 because this thread works too; if the number of cores is unknown and given
        // as 0, it does everything alone. The workers are joined when the function returns, before
        // the tasks and the counter they refer to are gone.
        for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) workers.emplace_back(work);
        work();
    }

    // Turns an exception into a fault of this one output. If it left a worker thread, it would end
    // the program. The list of faults is shared by all threads, hence the lock.
    template <class F>
    void attempt(Output& made, const std::string& what, F action) {
        try {
            action();
        } catch (const std::exception& fault) {
            made.failed = true;
            const std::scoped_lock lock(_faultsMutex);
            _faults.push_back(what + ": " + fault.what());
        }
    }

    static void draw(Output& made, size_t index) {
        const Drawing& drawing = made.drawings[index];
        made.images[index] = {drawing.name, rasterize(drawing.svg), {}};
    }

    void assemble(Output& made) const {
        const fs::path path = _target / made.path;
        if (made.form == Form::Picture) {
            bleedEdges(made.images[0].image);
            savePng(made.images[0].image, path.string() + ".png");
        } else if (made.form == Form::Sheet) {
            savePng(arrange(made.images, Pack::Frames), path.string() + ".png");
            writeFile(path.string() + ".plist", frameList(made.images, path.filename().string() + ".png"));
        } else if (made.form == Form::Skeleton) {
            savePng(arrange(made.images, Pack::Parts), path.string() + ".png");
            writeFile(path.string() + ".atlas", partList(made.images));
            writeFile(path.string() + ".json", made.text);
        } else {
            // The font maker reads the description from the source folder itself; made.text only
            // serves the key.
            makeFont(_source / (made.path + ".font.json"), path);
        }
        // The pixels are on disk now; freeing them here keeps memory from growing with the number
        // of outputs.
        made.images.clear();
        // Reached only when every file was written, since a failure above throws past it. So the
        // cache gets nothing half-made.
        _cache.keep(made.key, made.files(), _target);
    }

    // Both strings are copies because the argument list wants char pointers that may be written
    // to.
    void makeFont(std::string description, std::string target) const {
        if (_fontmaker.empty()) throw std::runtime_error("no font maker was given");
        std::string program = _fontmaker;
        char* arguments[] = {program.data(), description.data(), target.data(), nullptr};
        pid_t process = 0;
        int status = 0;
        // posix_spawn() takes the path as it is and doesn't search PATH. A status other than 0
        // covers both an exit code and an end by a signal.
        if (posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments, environ) ||
            waitpid(process, &status, 0) < 0 || status)
            throw std::runtime_error("the font can't be made");
    }

    void finish(const std::vector<Output*>& changed) {
        std::string undrawn, depends = (_target / ".built").string() + ":";
        // Sorted so that the file changes only when its contents do, not with the order of the
        // tables.
        std::ranges::sort(_undrawn);
        for (const std::string& line : _undrawn) undrawn += line + '\n';
        writeFile(_target / "undrawn.txt", undrawn);
        for (const fs::path& input : _inputs) {
            depends += " \\\n ";
            for (const char c : input.string()) depends += c == ' ' ? "\\ " : std::string(1, c);
        }
        writeFile(_target / ".depends", depends + '\n');
        // The second writing: outputs that were made or restored are listed now, while failed ones
        // stay out and are tried again.
        writeList();
        if (!_faults.empty()) fs::last_write_time(_target / ".built", {});  // the next build tries again
        std::cout << fmt::format(
            "resources: {} drawings, {} images still to draw (res/undrawn.txt), {} of {} files made\n", _svgs.size(),
            _undrawn.size(), changed.size(), _outputs.size());
    }

    const fs::path _source, _target, _fontmaker;
    const Cache _cache;
    std::set<fs::path> _typefaces;
    std::map<std::string, std::string> _svgs;               // by the image's name
    std::map<std::string, std::string> _fonts, _skeletons;  // by path without extension
    std::set<std::string> _sheets;                          // those with a ".sheet.json"
    std::map<std::string, std::string> _sheetOfFolder;
    NamedImages _named;
    // A map doesn't move its elements, so the pointers in `changed` and in the tasks hold for the
    // whole run.
    std::map<std::string, Output> _outputs;
    std::vector<std::string> _undrawn, _faults;
    std::vector<fs::path> _inputs;
    std::mutex _faultsMutex;
};

}

int main(int count, char** arguments) {
    if (count < 3 || count > 5) {
        std::cerr << "usage: respack SOURCE TARGET [FONTMAKER [CACHE]]\n";
        return 2;
    }
    try {
        // Left-out arguments become empty paths. Without a font maker only the fonts fail, each
        // with a fault of its own.
        return Packer(arguments[1], arguments[2], count > 3 ? arguments[3] : "", count > 4 ? arguments[4] : "").run();
    } catch (const std::exception& fault) {
        std::cerr << "respack: " << fault.what() << '\n';
        return 1;
    }
}
