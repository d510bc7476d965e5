/*
 * Turns one stored entry of a string table into pieces, then picks and fills the piece that a
 * caller's arguments lead to. `read` settles the shape from the stored form and lets the reader
 * fill `texts`, `lists` and `portrait`; `text` switches on that shape to know which arguments
 * choose the piece and which fill it. Faults in the stored form are reported while reading, which
 * then goes on with an empty or partial piece, so a lookup has only misses to deal with and
 * answers them with the empty text.
 */
#include "src/UI/Language/LanguageEntry.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "src/Common/DataFile.h"
#include "src/Common/FormatText.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace ravo {

namespace {

/// Reads the parts of one entry. It knows the names that the entry gives to its values.
class EntryReader {
public:
    EntryReader(const DataPlace& place, Value valueNames) : _place(place), _valueNames(std::move(valueNames)) {}

    LanguagePiece piece(const Value& stored) const {
        if (stored.isText()) return {.text = stored.asText()};
        if (!stored.isMap()) {
            _place.fault("a piece is a text or a record");
            return {};
        }
        Fields fields(stored, _place);
        LanguagePiece read = piece(fields);
        fields.done();
        return read;
    }

    // Leaves `done()` to the caller, because the record can hold keys that are not the piece's
    // own: a whole entry is read through here together with its "values".
    LanguagePiece piece(Fields& fields) const {
        LanguagePiece read;
        if (fields.has("one") != fields.has("several")) _place.fault("\"one\" and \"several\" go together");
        if (fields.has("one")) read.one = fields.text("one");
        read.text = fields.text(fields.has("several") ? "several" : "text");
        for (const Value& name : fields.list("takes").items()) read.takes.push_back(valueNamed(name));
        return read;
    }

    std::vector<LanguagePiece> list(const Value& stored) const {
        std::vector<LanguagePiece> pieces;
        if (!stored.isList()) {
            _place.fault("expected a list of pieces");
            return pieces;
        }
        // A faulty element still adds an empty piece, so the pieces after it keep their index.
        for (const Value& each : stored.items()) pieces.push_back(piece(each));
        return pieces;
    }

    LanguageEntry::Lists lists(const Value& stored) const {
        LanguageEntry::Lists read;
        for (const auto& [name, pieces] : stored.fields()) read.emplace(name, list(pieces));
        return read;
    }

private:
    // Turns a name into its position among the entry's values, counted after the arguments that
    // choose the piece. An unknown name gives the position just past the last one, which
    // `argumentAt` answers with none unless the caller passes more values than the entry names.
    size_t valueNamed(const Value& name) const {
        for (size_t i = 0; i < _valueNames.size(); ++i)
            if (_valueNames[i] == name) return i;
        _place.fault("takes \"{}\", which is not among its values", name.asText());
        return _valueNames.size();
    }

    // Held by reference, so a reader must not outlive the place it was made with.
    const DataPlace& _place;
    Value _valueNames;
};

Value argumentAt(std::span<const Value> arguments, size_t index) {
    return index < arguments.size() ? arguments[index] : Value();
}

// The start is held to the span's size, because `subspan` with a start beyond the end is
// undefined. Too few arguments thus give an empty span.
std::span<const Value> argumentsFrom(std::span<const Value> arguments, size_t first) {
    return arguments.subspan(std::min(first, arguments.size()));
}

// The index counts from 1 and must be whole: in a list of three, 3 gives the element at 2, while
// 0, 4 and 2.5 give nullptr. The range is tested on the double, before the cast, so no negative or
// huge number is cast to `size_t`. The result points into `lists` and lives no longer than they
// do.
const LanguagePiece* findPiece(const LanguageEntry::Lists& lists, const Value& name, const Value& index) {
    const auto list = lists.find(name.asText());
    if (list == lists.end()) return nullptr;
    const double number = index.asNumber();
    const bool isInList = number >= 1 && number <= static_cast<double>(list->second.size());
    return isInList && number == std::floor(number) ? &list->second[static_cast<size_t>(number) - 1] : nullptr;
}

/// The day on which that moment lies in the device's time zone.
std::string localDateText(int64_t moment, std::string_view language) {
    const std::time_t seconds = moment;
    // `localtime_r` need not read the time zone settings by itself, hence the `tzset` before it.
    std::tm local{};
    ::tzset();
    if (!::localtime_r(&seconds, &local) || local.tm_year > 9999) return {};
    // `tm_year` counts from 1900 and `tm_mon` from 0, so 124 and 0 become the year 2024 and month
    // 1.
    return LanguageController::getLanguageDateString(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, language);
}

}

// Picks the values by `takes` first, so `one` is judged by the first value taken, not the first
// one passed: with `takes` {1, 0}, the values (3, 1) become (1, 3) and choose `one`. Only trailing
// empty values are dropped; one in the middle stays, so that those after it keep their places.
std::string LanguagePiece::filled(std::span<const Value> values) const {
    std::vector<Value> taken(values.begin(), values.end());
    if (!takes.empty()) {
        taken.clear();
        for (const size_t index : takes) taken.push_back(argumentAt(values, index));
    }
    while (!taken.empty() && !taken.back()) taken.pop_back();  // none and false count as not given
    // Returned without formatting, so placeholders stay in it, and `one` is not considered.
    if (taken.empty()) return text;
    return formatText(one && taken.front().asNumber() == 1 ? *one : text, taken);
}

// A bare text or list is the short form of an entry with a single text or list, kept under "". In
// a record the first known key in the order below decides the shape.
LanguageEntry LanguageEntry::read(const Value& stored, const DataPlace& place) {
    if (stored.isText()) return {.texts = {{"", LanguagePiece{.text = stored.asText()}}}};
    // A bare list has no "values", so its pieces have no names to take from.
    if (stored.isList()) return {.shape = Shape::Pieces, .lists = {{"", EntryReader(place, {}).list(stored)}}};
    LanguageEntry entry;
    if (!stored.isMap()) {
        place.fault("unknown shape");
        return entry;
    }

    Fields fields(stored, place);
    // Made before any piece is read, since each "takes" is looked up among these names.
    const EntryReader reader(place, fields.list("values"));
    if (fields.has("text") || fields.has("several")) {
        // The record is itself the piece here, so it is read through the same `fields` as the
        // entry.
        entry.texts[""] = reader.piece(fields);
    } else if (fields.has("pieces")) {
        entry.shape = Shape::Pieces;
        entry.lists[""] = reader.list(fields.any("pieces"));
        entry.fallsBack = fields.flag("else_first");
    } else if (fields.has("lines")) {
        entry.shape = Shape::Lines;
        entry.lists = reader.lists(fields.record("lines"));
    } else if (fields.has("tasks")) {
        entry.shape = Shape::Tasks;
        entry.lists = reader.lists(fields.record("tasks"));
        entry.portrait = reader.lists(fields.record("portrait"));
    } else if (fields.has("fields")) {
        entry.shape = Shape::Fields;
        for (const auto& [name, field] : fields.record("fields").fields()) {
            if (field.isList())
                entry.lists.emplace(name, reader.list(field));
            else
                entry.texts.emplace(name, reader.piece(field));
        }
    } else if (fields.has("variants")) {
        entry.shape = Shape::Variants;
        entry.lists = reader.lists(fields.record("variants"));
    } else if (fields.has("days_hours")) {
        entry.shape = Shape::DayHour;
        for (const char* name : {"days", "days_hours"}) entry.texts[name] = reader.piece(fields.any(name));
    } else if (fields.has("date")) {
        entry.shape = Shape::Date;
        entry.texts[""] = reader.piece(fields.any("date"));
    } else {
        place.fault("unknown shape");
        return entry;
    }
    fields.done();
    return entry;
}

// The arguments that choose the piece are cut off before the rest fill it. For Lines, (2, 1, 50)
// takes the first piece of the list "2" and fills it with (50).
std::string LanguageEntry::text(std::span<const Value> arguments, std::string_view language) const {
    const auto fillText = [this](std::string_view name, std::span<const Value> values) {
        const auto found = texts.find(name);
        return found == texts.end() ? std::string() : found->second.filled(values);
    };
    const auto fillPiece = [arguments](const LanguagePiece* piece, size_t firstValue) {
        return piece ? piece->filled(argumentsFrom(arguments, firstValue)) : std::string();
    };
    const Value first = argumentAt(arguments, 0);
    const Value second = argumentAt(arguments, 1);

    switch (shape) {
        case Shape::Text:
            return fillText("", arguments);
        case Shape::Pieces: {
            const LanguagePiece* piece = findPiece(lists, "", first);
            // The fallback replaces only the piece: index 9 in a list of three gives the first
            // piece, still filled with the values after the index.
            return fillPiece(!piece && fallsBack ? findPiece(lists, "", 1) : piece, 1);
        }
        case Shape::Lines:
            return fillPiece(findPiece(lists, first, second), 2);
        case Shape::Tasks: {
            // The orientation is asked at each call, so a text fetched before the screen turns has
            // to be fetched again. Once `portrait` has any list it stands in for `lists` entirely:
            // a task it lacks yields the empty text.
            const bool isUpright = !portrait.empty() && app().view().portrait();
            return fillPiece(findPiece(isUpright ? portrait : lists, first, second), 2);
        }
        case Shape::Fields:
            // Without an index only `texts` is searched, and the text comes back unfilled.
            return second ? fillPiece(findPiece(lists, first, second), 2) : fillText(first.text(), {});
        case Shape::Variants:
            // Here the index comes first and the list's name second, the reverse of the shapes
            // above.
            return fillPiece(findPiece(lists, second, first), 2);
        case Shape::DayHour:
            // Both arguments are passed on in either case; the hours only decide which text is
            // used.
            return fillText(second.asNumber() > 0 ? "days_hours" : "days", arguments);
        case Shape::Date:
            // Without a moment the stored text comes back unfilled.
            if (!first) return fillText("", {});
            return fillText("", std::vector<Value>{localDateText(first.asInt(), language)});
    }
    return {};
}

}
