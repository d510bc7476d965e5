/*
 * Walks the format once and appends to the result, so inserted values are not searched for
 * placeholders again.
 */
#include "src/Common/FormatText.h"

namespace ravo {

std::string formatText(std::string_view format, std::span<const Value> values) {
    std::string text;
    for (size_t i = 0; i < format.size(); ++i) {
        // A percent sign at the very end has no kind and is copied as it is.
        const char kind = format[i] == '%' && i + 1 < format.size() ? format[i + 1] : '\0';
        if (kind == '%') {
            text += '%';
        } else if ((kind == 's' || kind == 'd') && !values.empty()) {
            text += kind == 's' ? values.front().asText() : std::to_string(values.front().asInt());
            values = values.subspan(1);
        } else {
            text += format[i];
            continue;
        }
        ++i;
    }
    return text;
}

}
